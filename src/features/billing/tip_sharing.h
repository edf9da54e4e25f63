#pragma once
// Who gets how much of the tips: the own ones of staff, and those of the pool, which is shared anew each business day.
#include "features/billing/bill_models.h"
#include "features/data/expense.h"
#include "features/staff/team.h"
#include <QMap>
#include <functional>

// By staff id. `points` are the parts of those who have not the usual one; owners usually have none. Nobody gets anything where
// nobody has points.
QMap<QString, qint64> splitPool(qint64 amount, const QList<TeamMember> &team, const QHash<QString, int> &points);

struct TipsSummary {
    struct Person {
        QString id, name;
        qint64 direct = 0, pool = 0;
        bool operator==(const Person &) const = default;
    };

    qint64 total = 0, bills = 0;
    qint64 pooled = 0, unsplit = 0;          // unsplit: of the pool, what nobody could be given
    QMap<QString, qint64> byAccount = {};    // "": on none
    QList<Person> people = {};               // who earned most comes first
    QHash<QString, QString> names = {};      // of all staff by their ids
    bool operator==(const TipsSummary &) const = default;
};
// Who has left shared the pool on the days for which they were paid more than their own tips: `expenses` tell.
TipsSummary summarizeTips(const QList<Bill> &bills, const QHash<QString, int> &points, const QList<TeamMember> &team, const QList<Expense> &expenses = {});

struct TipBalance {
    QString id, name;
    qint64 direct = 0, pool = 0, paid = 0;

    qint64 earned() const { return direct + pool; }
    qint64 due() const { return earned() - paid; }   // below 0: they have more than they earned
    bool operator==(const TipBalance &) const = default;
};
// Who is owed most comes first. Only payouts for days that all lie within these count.
QList<TipBalance> tipBalances(const TipsSummary &tips, const QList<Expense> &expenses, int firstDay, int lastDay);

// These days and those of the payouts that reach out of them, or out of the days of another one: no payout lies across the edge of what this
// gives. `staffId`: only payouts to them.
std::pair<int, int> daysPaidWith(const QList<Expense> &expenses, int firstDay, int lastDay, const QString &staffId = {});

// A payout for other days, too, has paid some of these: to whom it went is owed no more for them than for all days paid with them.
// `tipsOf` gives the tips of other days; nothing while some of them aren't here.
using TipsOfDays = std::function<std::optional<TipsSummary>(int firstDay, int lastDay)>;
void countWiderPayouts(QList<TipBalance> &balances, const QList<Expense> &expenses, int firstDay, int lastDay, const TipsOfDays &tipsOf);
