/*
 * Gives QML the paid orders as a row model, with flags for loading, failure and emptiness. fetch()
 * and refresh() lead to load(), which fills m_orders and m_rows from the same list; a row's id
 * leads back to the full order through orderWith().
 */
#pragma once
// What was bought in the shop, and how far it has come.
#include "core/widgets/row_list.h"
#include "features/shop/shop_orders.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct ShopOrderRow {
    Q_GADGET
    Q_PROPERTY(QString orderId MEMBER id FINAL)
    Q_PROPERTY(QString number MEMBER number FINAL)
    Q_PROPERTY(QString state MEMBER state FINAL)
    Q_PROPERTY(int tone MEMBER tone FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString picture MEMBER picture FINAL)
public:
    QString id, number, state, title, detail, picture;
    int tone = 0;
    const QString &key() const { return id; }
    // Defaulted, so a field added above is compared as well.
    bool operator==(const ShopOrderRow &) const = default;
};

class ShopOrdersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *orders READ orders CONSTANT FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(bool failed MEMBER m_failed NOTIFY changed FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *orders() { return &m_rows; }
    // Also true before the first load is done or when it failed, so it says "no orders" only
    // together with loading and failed.
    bool isEmpty() const { return m_rows.rows().empty(); }
    Q_INVOKABLE void refresh();
    Q_INVOKABLE QVariant orderWith(const QString &id) const;                 // a ShopOrder, for its page

protected:
    void start() override {}
    void fetch() override { refresh(); }

private:
    static Task<> load(QPointer<ShopOrdersController> self);
    ShopOrderRow rowOf(const ShopOrder &order) const;

    QList<ShopOrder> m_orders;
    // m_loading also keeps refresh() from starting twice; m_failed keeps its value until the next
    // load ends.
    bool m_loading = false, m_failed = false;
    RowList<ShopOrderRow> m_rows{this};
};
