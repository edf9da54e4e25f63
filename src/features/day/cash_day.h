#pragma once
// What came into the cash drawer on a business day and what left it, and so how much should be in it.
#include "features/data/expense.h"
#include "features/data/money_models.h"
#include "features/reports/sales_summary.h"
#include <QDateTime>

class ApiClient;
class AppDatabase;
template <class T>
class Task;

enum class CashKind { Bills, BillRefunds, Collected, TopUps, GivenBack, TransferIn, TransferOut, MoneyIn, MoneyOut, Expenses, Reversals };
QString cashKindCode(CashKind kind);
std::optional<CashKind> cashKindFromCode(const QString &code);
QString cashKindLabel(CashKind kind);

struct CashMove {
    QString id;
    TxnType type = TxnType::MoneyIn;
    qint64 at = 0;                           // milliseconds
    qint64 delta = 0;                        // plus: into the drawer
    std::optional<QString> peer = {}, note = {}, category = {};

    static std::optional<CashMove> fromJson(const Json &value);
    CashKind kind() const;
    bool operator==(const CashMove &) const = default;
};

// As the cloud account knows the drawer.
struct CashLedger {
    QList<CashMove> moves = {};
    bool complete = true;                    // else there were too many to send

    static CashLedger fromJson(const JsonObject &json);
};
Task<CashLedger> fetchCash(std::shared_ptr<ApiClient> api, QString restaurantId, qint64 from, qint64 to);   // milliseconds, the last one excluded

struct CashDay {
    QMap<CashKind, qint64> byKind = {};      // only those that come to something
    bool complete = true;

    qint64 of(CashKind kind) const { return byKind.value(kind); }
    qint64 total() const;
    bool operator==(const CashDay &) const = default;
};

struct DayWindow {
    QDateTime start, end;                    // the end no longer belongs to it
};
DayWindow dayWindow(int day, int dayStartMinutes);

// `pending`: what this device has recorded and the account may not know yet. Nothing counts twice.
CashDay cashDay(const CashLedger &ledger, const QList<MoneyTxn> &pending, const DayWindow &window);

// All that has moved the cash since then, by the clock that all devices share, at whichever till. Nothing where the account can't be asked.
Task<std::optional<qint64>> cashSince(std::shared_ptr<ApiClient> api, std::shared_ptr<AppDatabase> database, QString restaurantId, qint64 stamp);

// As far as this device can tell without the account: dues, transfers and bills settled on another day are not in it.
qint64 estimatedCash(int day, const SalesSummary &sales, const QList<Expense> &expenses);
