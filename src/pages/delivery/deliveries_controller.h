#pragma once
// The board of own delivery: who waits for a rider, what is on its way, and which orders of the website want an answer.
#include "core/widgets/row_list.h"
#include "features/delivery/delivery_board.h"
#include "features/delivery/delivery_money.h"
#include "features/data/money_models.h"
#include "features/menu/menu_models.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct HeldCart;

struct DeliveryCardRow {
    Q_GADGET
    Q_PROPERTY(QVariantMap card MEMBER card FINAL)       // id and what it shows: see cardOf() in the source
public:
    QString id;
    QVariantMap card;
    const QString &key() const { return id; }
    bool operator==(const DeliveryCardRow &) const = default;
};

class DeliveriesController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString focus MEMBER m_focus FINAL)                           // the delivery or order that it was opened for
    Q_PROPERTY(bool off READ isOff NOTIFY changed FINAL)                     // own delivery is switched off
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(bool takesWeb READ takesWeb NOTIFY changed FINAL)             // the website takes orders, unless they are paused
    Q_PROPERTY(QString pausedTill READ pausedTill NOTIFY changed FINAL)      // "9:30 PM"; empty: they aren't
    Q_PROPERTY(bool pauseWaits READ pauseWaits NOTIFY changed FINAL)         // the website hasn't heard yet of that, or of its end
    Q_PROPERTY(QString stage READ stage WRITE setStage NOTIFY changed FINAL) // that a phone shows
    Q_PROPERTY(QVariant stages READ stages NOTIFY changed FINAL)             // {value, text, count, alert}
    Q_PROPERTY(QVariantMap titles READ titles NOTIFY changed FINAL)          // by stage: {title, note, empty}
    Q_PROPERTY(QAbstractItemModel *waiting READ waiting CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *kitchen READ kitchen CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *out READ out CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *done READ done CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *web READ web CONSTANT FINAL)
    Q_PROPERTY(int webCount READ webCount NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    bool isOff() const { return restaurant() && !settings().on; }
    bool isEmpty() const { return m_board.isEmpty(); }
    bool takesWeb() const { return settings().webOn; }
    QString pausedTill() const;
    bool pauseWaits() const { return *m_isPauseUnsent; }
    QString stage() const;
    void setStage(const QString &stage);
    QVariantList stages() const;
    QVariantMap titles() const;
    QAbstractItemModel *waiting() { return &m_waiting; }
    QAbstractItemModel *kitchen() { return &m_kitchen; }
    QAbstractItemModel *out() { return &m_out; }
    QAbstractItemModel *done() { return &m_done; }
    QAbstractItemModel *web() { return &m_web; }
    int webCount() const { return int(m_board.web.size()); }

    Q_INVOKABLE void pause();                                                // asks for how long
    // One thing at a time is done with each delivery or order: until then a second tap does nothing.
    Q_INVOKABLE void assign(const QString &id);
    Q_INVOKABLE void markDelivered(const QString &id);
    Q_INVOKABLE void requestPayment(const QString &id);
    Q_INVOKABLE void act(const QString &id, const QString &action);          // of a card's menu
    Q_INVOKABLE void call(const QString &id);
    Q_INVOKABLE void accept(const QString &id);                              // of the website, and bills it
    Q_INVOKABLE void reject(const QString &id);
    Q_INVOKABLE void bill(const QString &id);
    Q_INVOKABLE void dismiss(const QString &id);
    Q_INVOKABLE void returned();                                             // the page is in front again: what was billed is done

signals:
    void billWanted(const QString &billId);
    void deliveryWanted(const QString &deliveryId);                          // as its rider sees it
    void billing(const QVariant &start);                                     // for the counter

protected:
    void start() override;
    void update() override;

private:
    using Action = Task<> (*)(QPointer<DeliveriesController> self, Delivery delivery);
    using WebAction = Task<> (*)(QPointer<DeliveriesController> self, WebDeliveryOrder order);
    void run(const QString &id, Action action);
    void run(const QString &id, WebAction action);
    static Task<> guarded(QPointer<DeliveriesController> self, QString id, Task<> action);
    static Task<> assignNow(QPointer<DeliveriesController> self, Delivery delivery);
    static Task<> deliverNow(QPointer<DeliveriesController> self, Delivery delivery);
    static Task<> requestNow(QPointer<DeliveriesController> self, Delivery delivery);
    static Task<> cancelNow(QPointer<DeliveriesController> self, Delivery delivery);
    static Task<bool> hasTaken(QPointer<DeliveriesController> self, QString orderId);
    static Task<> acceptNow(QPointer<DeliveriesController> self, WebDeliveryOrder order);
    static Task<> rejectNow(QPointer<DeliveriesController> self, WebDeliveryOrder order);
    static Task<> billNow(QPointer<DeliveriesController> self, WebDeliveryOrder order);
    static Task<std::optional<HeldCart>> savedCart(QPointer<DeliveriesController> self, QString orderId);    // on which it was put aside
    static Task<> pauseNow(QPointer<DeliveriesController> self);
    void shareTracking(const Delivery &delivery);
    void tellSurprises();

    DeliverySettings settings() const { return restaurant() ? DeliverySettings::of(*restaurant()) : DeliverySettings(); }
    const QList<Delivery> &listOf(const QString &stage) const;
    QVariantMap cardOf(const Delivery &delivery, const QDateTime &now) const;
    QVariantMap cardOf(const WebDeliveryOrder &order, const QDateTime &now) const;

    Shown<Deliveries> m_deliveries;
    Shown<QList<WebDeliveryOrder>> m_orders;
    Shown<QString> m_site;
    Shown<Menu> m_menu;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<bool> m_isPauseUnsent;
    DeliveryBoard m_board;
    QString m_focus, m_stage;
    QString m_billing;                       // the website order that is on the counter now
    QSet<QString> m_busy, m_told;
    struct {
        QString change, told;                // the last one, while the account hasn't got it, and what is told then
    } m_pause = {};
    RowList<DeliveryCardRow> m_waiting, m_kitchen, m_out, m_done, m_web;
};
