#pragma once
// What the kitchen has in hand, on the board of a phone's or tablet's home: a slip for each order, from the moment the kitchen has it
// until its guests have it.
#include "core/widgets/row_list.h"
#include "features/billing/bill_list.h"
#include "features/data/customer.h"
#include "features/data/money_models.h"
#include "features/delivery/deliveries.h"
#include "features/kitchen/kitchen_tickets.h"
#include "features/selling/held_carts.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct SlipRow {
    Q_GADGET
    Q_PROPERTY(QVariantMap slip MEMBER slip FINAL)       // ticketId, ready, busy, type, kind, elapsed, late, title, detail, lines, more, amount, done …
public:
    QString id;
    QVariantMap slip;
    const QString &key() const { return id; }
    bool operator==(const SlipRow &) const = default;
};

class TicketBoard : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool splits MEMBER m_splits NOTIFY changed FINAL)             // what is ready has a strip of its own
    Q_PROPERTY(QAbstractItemModel *ready READ ready CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *cooking READ cooking CONSTANT FINAL)      // without that strip: all that runs. The first ones: see showMore
    Q_PROPERTY(int inKitchen MEMBER m_inKitchen NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap details READ details NOTIFY changed FINAL)        // of the order that was asked for; see ticket_details.h
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *ready() { return &m_ready; }
    QAbstractItemModel *cooking() { return &m_cooking; }
    QVariantMap details() const;

    Q_INVOKABLE void showMore();                                             // somebody nears the end of `cooking`: a busy evening has hundreds
    Q_INVOKABLE void open(const QString &ticketId);                          // what stands behind it
    Q_INVOKABLE void ask(const QString &ticketId);                           // for its details
    Q_INVOKABLE void markReady(const QString &ticketId);
    Q_INVOKABLE void serve(const QString &ticketId);                         // asks which, where several are ready: serving() follows
    Q_INVOKABLE void serveLines(const QString &ticketId, const QStringList &lineIds);    // none: all that are ready
    Q_INVOKABLE void advance(const QString &lineId);                         // of the order whose details show

signals:
    void asked();                                                            // the details are there
    void billing(const QVariant &start);                                     // for the counter
    void tableWanted(const QString &tableId);
    void billWanted(const QString &billId);
    void serving(const QVariantMap &choice);                                 // ticketId, title, detail, handsOver, lines: {lineId, text, detail}

protected:
    void start() override;
    void update() override;
    void fetch() override;

private:
    static constexpr qsizetype slipsAtOnce = 20;

    static Task<> move(QPointer<TicketBoard> self, KitchenTicket ticket, QString slipId, QStringList lineIds, LineStatus to);
    bool mayMove() const;                                                    // dishes on, for whoever does it
    void followDay();
    const KitchenTicket *ticketWith(const QString &id) const;
    const Bill *billOf(const KitchenTicket &ticket) const;
    SlipRow slipOf(const KitchenTicket &ticket, bool isReady) const;
    std::vector<SlipRow> slips(const QList<KitchenTicket> &tickets, bool (*isShown)(const KitchenTicket &), bool (*isReady)(const KitchenTicket &), qsizetype most) const;

    Shown<Floor> m_floor;
    Shown<TableStates> m_tables;
    Shown<BillList> m_bills;
    Shown<JsonObject> m_stages;                                              // of counter bills and saved carts
    Shown<QList<HeldCart>> m_carts;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<ById<Customer>> m_customers;
    Shown<Deliveries> m_deliveries;
    QList<KitchenTicket> m_tickets;
    std::optional<KitchenTicket> m_asked;                                    // it may be gone by now
    RowList<SlipRow> m_ready, m_cooking;
    QHash<QString, QSet<QString>> m_leaving;                                 // by slip the dishes that go; it is hidden until they have gone
    QSet<QString> m_busy;
    int m_day = 0, m_inKitchen = 0;
    qsizetype m_reach = slipsAtOnce;                                         // of `cooking`
    bool m_splits = true;
};
