/*
 * Gives QML one order as ready texts and lists. QML sets orderId and, where it has one, the order
 * itself; start() takes that one over, and fetch() goes through refresh() to load(), which asks
 * for it by its id. Both write m_order, from which the other properties are worked out, loading
 * and the fixed steps aside.
 */
#pragma once
// One order of the shop: where it is, and what it was.
#include "features/shop/shop_orders.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class ShopOrderController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString orderId MEMBER m_id FINAL)
    Q_PROPERTY(QVariant order MEMBER m_known FINAL)                          // a ShopOrder, where somebody has it already
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(bool isThere READ isThere NOTIFY changed FINAL)
    Q_PROPERTY(QString number READ number NOTIFY changed FINAL)
    Q_PROPERTY(QString status READ status NOTIFY changed FINAL)
    Q_PROPERTY(QString detail READ detail NOTIFY changed FINAL)              // what it means, or by when it comes
    Q_PROPERTY(int tone READ tone NOTIFY changed FINAL)                      // Danger: it won't come
    Q_PROPERTY(int step READ step NOTIFY changed FINAL)                      // of those on its way; below 0: it isn't on its way
    Q_PROPERTY(QVariant steps READ steps CONSTANT FINAL)
    Q_PROPERTY(bool isTracked READ isTracked NOTIFY changed FINAL)
    Q_PROPERTY(QString courier READ courier NOTIFY changed FINAL)
    Q_PROPERTY(QString trackingNumber READ trackingNumber NOTIFY changed FINAL)
    Q_PROPERTY(bool canTrack READ canTrack NOTIFY changed FINAL)
    Q_PROPERTY(QVariant items READ items NOTIFY changed FINAL)               // {title, detail, amount, picture}
    Q_PROPERTY(QVariant sums READ sums NOTIFY changed FINAL)                 // {text, value, good}
    Q_PROPERTY(QString totalLabel READ totalLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)
    Q_PROPERTY(QString tax READ tax NOTIFY changed FINAL)
    Q_PROPERTY(QString receiver READ receiver NOTIFY changed FINAL)
    Q_PROPERTY(QString address READ address NOTIFY changed FINAL)
    Q_PROPERTY(QVariant events READ events NOTIFY changed FINAL)             // the newest first: {text, value, detail}
public:
    using RestaurantPage::RestaurantPage;
    bool isThere() const { return m_order.has_value(); }
    // Three cases: "Order" while nothing is loaded, "Unpaid order" where it has no number, else
    // the number.
    QString number() const { return m_order ? m_order->no.value_or(QStringLiteral("Unpaid order")) : QStringLiteral("Order"); }
    QString status() const;
    QString detail() const;
    int tone() const;
    int step() const;
    QStringList steps() const;
    // Either a tracking number or a usable link is enough, so trackingNumber() may be empty while
    // this is true.
    bool isTracked() const { return m_order && (m_order->awb || canTrack()); }
    QString courier() const { return m_order ? m_order->courier.value_or(QStringLiteral("Courier")) : QString(); }
    QString trackingNumber() const { return m_order ? m_order->awb.value_or(QString()) : QString(); }
    bool canTrack() const;
    QVariantList items() const;
    QVariantList sums() const;
    QString totalLabel() const;
    QString total() const;
    QString tax() const;
    // The address is optional even in an order that is there, so both are checked before it is
    // used.
    QString receiver() const { return m_order && m_order->ship ? m_order->ship->name + QStringLiteral(" · ") + m_order->ship->phone : QString(); }
    QString address() const { return m_order && m_order->ship ? shipLines(*m_order->ship) : QString(); }
    QVariantList events() const;

    Q_INVOKABLE void refresh();
    Q_INVOKABLE void track();
    Q_INVOKABLE void help();

protected:
    void start() override;
    void fetch() override { refresh(); }

private:
    // Static, with a QPointer, because the page can be destroyed while the load waits; self has to
    // be checked after each co_await.
    static Task<> load(QPointer<ShopOrderController> self);

    QString m_id;
    // Looked at in start() only, so it has to be set before that; a later change has no effect on
    // m_order.
    QVariant m_known;
    // Once filled it is only ever replaced, never emptied, so a failed load leaves the page as it
    // was.
    std::optional<ShopOrder> m_order;
    // Shown to QML, and also what keeps refresh() from starting a second load.
    bool m_loading = false;
};
