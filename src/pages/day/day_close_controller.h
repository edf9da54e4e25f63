#pragma once
// The end of a business day: what was sold, how much cash should be in the drawer, and how much is.
#include "core/async/shared_work.h"
#include "features/data/live_records.h"
#include "features/day/shifts.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class DayCloseController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int day MEMBER m_day FINAL)
    Q_PROPERTY(bool withShifts MEMBER m_withShifts FINAL)                        // knows how the day began, and who is still on shift
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantName READ restaurantName NOTIFY changed FINAL)
    Q_PROPERTY(QString closedBefore READ closedBefore NOTIFY changed FINAL)
    Q_PROPERTY(QString onShift READ onShift NOTIFY changed FINAL)
    Q_PROPERTY(QVariant sales READ sales NOTIFY changed FINAL)                   // these: {label, value}
    Q_PROPERTY(QString net READ net NOTIFY changed FINAL)
    Q_PROPERTY(QVariant open READ open NOTIFY changed FINAL)
    Q_PROPERTY(QVariant payments READ payments NOTIFY changed FINAL)
    Q_PROPERTY(QVariant tips READ tips NOTIFY changed FINAL)
    Q_PROPERTY(QVariant moves READ moves NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QString opening MEMBER m_opening NOTIFY changed FINAL)            // as typed
    Q_PROPERTY(QString openingHint READ openingHint NOTIFY changed FINAL)
    Q_PROPERTY(QString counted MEMBER m_counted NOTIFY changed FINAL)
    Q_PROPERTY(QString note MEMBER m_note NOTIFY changed FINAL)
    Q_PROPERTY(QString expected READ expected NOTIFY changed FINAL)
    Q_PROPERTY(QString result READ result NOTIFY changed FINAL)
    Q_PROPERTY(int tone READ tone NOTIFY changed FINAL)                          // of the result, a Tint
    Q_PROPERTY(bool reading MEMBER m_reading NOTIFY changed FINAL)               // what moved the cash, for the first time or as somebody asked
    Q_PROPERTY(bool offline READ isOffline NOTIFY changed FINAL)                 // it could not be read
    Q_PROPERTY(QString remark READ remark NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString title() const;
    QString restaurantName() const { return restaurant() ? restaurant()->name : QString(); }
    QString closedBefore() const;
    QString onShift() const;
    QVariantList sales() const;
    QString net() const { return money(m_sales->netSales); }
    QVariantList open() const;
    QVariantList payments() const;
    QVariantList tips() const;
    QVariantList moves() const;
    QString symbol() const;
    QString openingHint() const;
    QString expected() const { return money(now().expected); }
    QString result() const;
    int tone() const;
    bool isOffline() const { return !m_reading && !m_ledger; }
    QString remark() const;

    Q_INVOKABLE void readCash();
    Q_INVOKABLE void close();

    bool isUnsaved() const { return !m_isStored && (!m_note.isEmpty() || !m_counted.isEmpty() || m_opening != m_offered); }
    QString unsavedWork() const override { return isUnsaved() ? QStringLiteral("The cash that you counted is not saved yet.") : QString(); }

signals:
    void finished();

protected:
    void start() override;
    void fetch() override;
    void update() override;

private:
    DayClose now() const;                    // with what can be read of the typed amounts
    bool hasEnded() const;
    QString changedExpenses(const CashDay &cash) const;
    void followCash();
    QList<MoneyTxn> unbooked() const { return m_sent + *m_pending + *m_others; }     // what the ledger lacks
    void offerOpening();
    static Task<> offerStart(QPointer<DayCloseController> page, DayOpen start);
    static Task<> catchUp(QPointer<DayCloseController> page);
    static Task<> readFirst(QPointer<DayCloseController> page);
    static Task<> read(QPointer<DayCloseController> page);
    static Task<> store(QPointer<DayCloseController> page);
    static Task<> print(QPointer<DayCloseController> page, DayClose close);

    int m_day = 0;
    bool m_withShifts = false, m_reading = false, m_saving = false, m_isOpeningOffered = false, m_isStored = false;
    bool m_isOfPast = false, m_hasAsked = false, m_awaitsMoney = false;
    QString m_opening, m_offered, m_counted, m_note;
    Shown<SalesSummary> m_sales;
    Shown<std::optional<JsonObject>> m_closed;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<QList<Expense>> m_expenses;
    Shown<QList<MoneyTxn>> m_pending, m_others;
    Shown<qint64> m_lastTold;
    Shown<QList<DayOpen>> m_opens;
    Shown<QList<Shift>> m_shifts;
    std::optional<CashLedger> m_ledger;
    std::optional<qint64> m_told;            // what the account had last told of the cash
    std::optional<qint64> m_soldInCash;
    bool m_isBehind = false;                 // there is more in the ledger than was read
    SharedWork<> m_reads;
    QList<MoneyTxn> m_unsent, m_sent;        // m_sent: since the ledger was read; it lacks them
};

// What somebody typed as cash; nothing where they typed nothing. Throws ValidationException with the complaint when it is none.
std::optional<qint64> typedCash(const QString &text, const char *complaint);
inline constexpr const char *needOpening = "Enter the cash in the drawer.", *needCount = "Enter the counted cash, or leave it empty.";

QString cashResult(std::optional<qint64> difference, const std::function<QString(qint64)> &money);   // "₹40 short"
