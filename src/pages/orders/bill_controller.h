#pragma once
// One saved bill as its page shows it, and all that can be done with it. It is drawn from what is stored: a payment taken on
// another device shows at once.
#include "core/by_id.h"
#include "features/billing/bill_models.h"
#include "features/data/customer.h"
#include "features/data/money_models.h"
#include "features/delivery/deliveries.h"
#include "features/loyalty/loyalty_board.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class BillController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString billId READ billId WRITE setBillId NOTIFY changed FINAL)
    Q_PROPERTY(bool isThere READ isThere NOTIFY changed FINAL)
    Q_PROPERTY(bool isMissing READ isMissing NOTIFY changed FINAL)             // this device has no such bill
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)                   // one of the commands runs

    Q_PROPERTY(QString number READ number NOTIFY changed FINAL)
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)
    Q_PROPERTY(QString due READ due NOTIFY changed FINAL)                      // what is left of it: some may have come in ahead, or at the door
    Q_PROPERTY(QString status READ status NOTIFY changed FINAL)
    Q_PROPERTY(int tone READ tone NOTIFY changed FINAL)
    Q_PROPERTY(bool unsent READ isUnsent NOTIFY changed FINAL)
    Q_PROPERTY(bool cancelled READ isCancelled NOTIFY changed FINAL)
    Q_PROPERTY(bool unpaid READ isUnpaid NOTIFY changed FINAL)
    Q_PROPERTY(QString edited READ edited NOTIFY changed FINAL)                // "Edited 2 times"
    Q_PROPERTY(QString lastEdit READ lastEdit NOTIFY changed FINAL)
    Q_PROPERTY(QString cancelledBy READ cancelledBy NOTIFY changed FINAL)
    Q_PROPERTY(QString reason READ reason NOTIFY changed FINAL)

    Q_PROPERTY(QVariant facts READ facts NOTIFY changed FINAL)                 // {label, value, leads}: to the customer
    Q_PROPERTY(QVariant lines READ lines NOTIFY changed FINAL)                 // {name, detail, note, amount}
    Q_PROPERTY(QVariant sums READ sums NOTIFY changed FINAL)                   // {label, value, strong}
    Q_PROPERTY(QVariant payments READ payments NOTIFY changed FINAL)           // these: {label, value}
    Q_PROPERTY(QVariant paidOnline READ paidOnline NOTIFY changed FINAL)       // {label, detail, value}
    Q_PROPERTY(QVariant loyalty READ loyalty NOTIFY changed FINAL)
    Q_PROPERTY(QVariant customerNow READ customerNow NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap platform READ platform NOTIFY changed FINAL)        // these: see delivery_cards.h
    Q_PROPERTY(QVariantMap delivery READ delivery NOTIFY changed FINAL)
    Q_PROPERTY(bool isTracked READ isTracked NOTIFY changed FINAL)             // the customer can follow the rider
    Q_PROPERTY(QString customer READ customer NOTIFY changed FINAL)
    Q_PROPERTY(QString customerId READ customerId NOTIFY changed FINAL)

    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed FINAL)
    Q_PROPERTY(bool canCancel READ canCancel NOTIFY changed FINAL)
    Q_PROPERTY(bool canPay READ canPay NOTIFY changed FINAL)
    Q_PROPERTY(QString billHint READ billHint NOTIFY changed FINAL)            // what comes out of the printer
    Q_PROPERTY(QString kotLabel READ kotLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString kotHint READ kotHint NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString billId() const { return m_billId; }
    void setBillId(const QString &id);
    bool isThere() const { return bill() != nullptr; }
    bool isMissing() const { return m_bill.isReady() && !bill(); }

    QString number() const { return shown().number; }
    QString total() const { return money(shown().total); }
    QString due() const;
    QString status() const;
    int tone() const;
    bool isUnsent() const { return shown().pending; }
    bool isCancelled() const { return shown().status == BillStatus::Voided; }
    bool isUnpaid() const { return shown().status == BillStatus::Unpaid; }
    QString edited() const;
    QString lastEdit() const;
    QString cancelledBy() const;
    QString reason() const { return shown().voidReason.value_or(QString()).trimmed(); }

    QVariantList facts() const;
    QVariantList lines() const;
    QVariantList sums() const;
    QVariantList payments() const;
    QVariantList paidOnline() const;
    QVariantList loyalty() const;
    QVariantList customerNow() const;
    QVariantMap platform() const;
    QVariantMap delivery() const;
    bool isTracked() const { return trackingLink().has_value(); }
    QString customer() const { return shown().customer ? shown().customer->name : QString(); }
    QString customerId() const { return shown().customer ? shown().customer->id : QString(); }

    bool canEdit() const;
    bool canCancel() const;
    bool canPay() const;
    QString billHint() const;
    QString kotLabel() const;
    QString kotHint() const;

    // Each asks what it has to know, and tells how it went. Meanwhile others wait.
    Q_INVOKABLE void share();
    Q_INVOKABLE void choosePaper();          // papersAsked() follows
    Q_INVOKABLE void printBill();
    Q_INVOKABLE void printKots();
    Q_INVOKABLE void edit();                 // editing() follows
    Q_INVOKABLE void takePayment();
    Q_INVOKABLE void cancel();
    Q_INVOKABLE void showEdits();
    Q_INVOKABLE void shareTracking();

signals:
    void papersAsked();
    void editing(const QVariant &start);     // for the counter

protected:
    void start() override;

private:
    using Command = Task<> (*)(QPointer<BillController> page, Restaurant restaurant, Bill bill);
    void run(Command command);
    static Task<> shareNow(QPointer<BillController> page, Restaurant restaurant, Bill bill);
    static Task<> choosePaperNow(QPointer<BillController> page, Restaurant restaurant, Bill bill);
    static Task<> editNow(QPointer<BillController> page, Restaurant restaurant, Bill bill);
    static Task<> takePaymentNow(QPointer<BillController> page, Restaurant restaurant, Bill bill);
    static Task<> cancelNow(QPointer<BillController> page, Restaurant restaurant, Bill bill);

    const Bill *bill() const { return *m_bill ? &**m_bill : nullptr; }
    const Bill &shown() const;               // an empty one while it isn't there
    Bill seated() const;                     // where its guests are by now
    QString accountName(const QString &id) const;
    std::optional<QString> trackingLink() const;
    void followBill();
    Payments paidAlready() const;            // though it isn't settled yet

    QString m_billId;
    bool m_busy = false;
    Shown<std::optional<Bill>> m_bill;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<ById<Customer>> m_customers;
    Shown<LoyaltyBoard> m_points;
    Shown<Deliveries> m_deliveries;
    Shown<TableStates> m_tables;
    Shown<Floor> m_floor;
    Shown<QString> m_site;                   // the name of the guest website; empty: there is none
};
