/*
 * Declares the controller of a list that grows page by page: the nested History fetches payments,
 * m_history keeps them, and m_rows holds what QML shows of them. The payments stay the source, and
 * the rows are only derived from them in update(). A tap on a row comes back as openBill() and, if
 * the bill is found on the device, goes out as billWanted().
 */
#pragma once
// What guests have paid online, the newest first, and whether the payment is on its bill.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/money_models.h"
#include "features/money/online_payments.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/paged_history.h"

// All texts are ready to show, so QML formats nothing. The key is the payment's id and stays the
// same when a refund or a new state changes the texts, while == compares every field.
struct OnlinePayRow {
    Q_GADGET
    Q_PROPERTY(QString payId MEMBER id FINAL)
    Q_PROPERTY(QString billId MEMBER billId FINAL)           // empty: there is nothing to open
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString state MEMBER state FINAL)
    Q_PROPERTY(int tone MEMBER tone FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
public:
    QString id, billId, title, amount, state, note, detail;
    int tone = 0;
    const QString &key() const { return id; }
    bool operator==(const OnlinePayRow &) const = default;
};

class OnlinePaymentsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool canSetUp READ canSetUp NOTIFY changed FINAL)                 // the gateway: only the owner
    Q_PROPERTY(QAbstractItemModel *payments READ payments CONSTANT FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(PagedHistory *history READ history CONSTANT FINAL)
public:
    explicit OnlinePaymentsController(QObject *parent = nullptr);
    bool canSetUp() const { return restaurant() && restaurant()->isOwner(); }
    QAbstractItemModel *payments() { return &m_rows; }
    // Judged by the rows shown, so it is also true before the first payments have come in.
    bool isEmpty() const { return m_rows.rows().empty(); }
    PagedHistory *history() { return &m_history; }
    Q_INVOKABLE void openBill(const QString &payId);

signals:
    void billWanted(const QString &billId);

protected:
    void start() override;
    void fetch() override { m_history.catchUp(); }
    void update() override;

private:
    // The bare pointer to the page is fine because the history is a member of that page and cannot
    // outlive it.
    struct History : HistoryOf<OnlinePay> {
        explicit History(OnlinePaymentsController *page) : HistoryOf(page), m_page(page) {}
        // The body hands on the Task of loadOnlinePays() and is no coroutine itself. The attribute
        // tells clang that this is intended.
        [[clang::coro_wrapper]] Task<QList<OnlinePay>> fetch(std::optional<OnlinePay> last) override;
        qsizetype fullPage() const override { return onlinePaysInPage; }
        OnlinePaymentsController *m_page;
    };
    OnlinePayRow rowOf(const OnlinePay &payment) const;
    static Task<> open(QPointer<OnlinePaymentsController> self, OnlinePay payment);

    Shown<ById<MoneyAccount>> m_accounts;
    History m_history{this};
    RowList<OnlinePayRow> m_rows{this};
};
