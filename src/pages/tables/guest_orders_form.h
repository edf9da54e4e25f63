#pragma once
// The orders that guests have sent from their tables, to be accepted or rejected one by one.
#include "features/account/account.h"
#include "features/menu/menu_models.h"
#include "features/tables/floor.h"
#include "features/tables/guest_orders.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

Task<> reviewGuestOrders(const QObject *page, Restaurant restaurant);    // ends when nobody looks at them any more

class GuestOrdersForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList orders READ orders NOTIFY changed FINAL)     // {orderId, table, time, guest, lines, note, total, busy}
public:
    explicit GuestOrdersForm(Restaurant restaurant) : m_restaurant(std::move(restaurant)) {}
    QString title() const;
    QVariantList orders() const;
    Q_INVOKABLE void accept(const QString &orderId);
    Q_INVOKABLE void reject(const QString &orderId);

signals:
    void changed();

protected:
    void start() override;

private:
    static Task<> decide(QPointer<GuestOrdersForm> self, QrOrder order, bool accepts);
    QList<QrOrder> waiting() const;
    void decided(const QString &orderId);

    const Restaurant m_restaurant;
    std::shared_ptr<Live<QList<QrOrder>>> m_orders;
    std::shared_ptr<Live<Floor>> m_floor;
    std::shared_ptr<Live<TableStates>> m_tables;
    std::shared_ptr<Live<Menu>> m_menu;
    QSet<QString> m_busy;
};
