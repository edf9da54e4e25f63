#pragma once
// What the kitchen has to make: a ticket for each KOT of a table and for each bill of the counter. Tickets are never stored; they
// follow from the running orders, the day's bills and how far each dish is. What a table has paid before it was ready stays, as a takeaway does.
#include "core/json/json.h"
#include "features/account/account.h"
#include "features/billing/bill_list.h"
#include "features/delivery/deliveries.h"
#include "features/menu/menu_models.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

inline constexpr std::array kitchenStages{LineStatus::Queued, LineStatus::Cooking, LineStatus::Ready, LineStatus::Served};

inline constexpr qint64 counterTicketLasts = 12 * 3600;   // seconds; longer nobody waits for a dish of the counter

struct KitchenTicket {
    QString id;                              // unique among the tickets of a moment
    QString label, heading = {}, subheading = {};   // the last two of counter bills alone
    QString tableId = {}, billId = {};       // one of them: where the stages are kept
    OrderType type = OrderType::DineIn;
    qint64 kotNo = 0, order = 0, at = 0;     // `order`: the number of the running order
    Actor by = {};
    QList<BillLine> lines = {};
    std::optional<QString> note = {}, orderNote = {};            // of the KOT, and of all that its table orders
    bool fromQr = false, takeaway = false;
    QHash<QString, LineStatus> stages = {};
    QString platform = {};
    bool isOut = false;                      // its rider has what is served

    bool isOfTable() const { return order != 0; }                // also once its guests have paid: then `billId` has the stages
    LineStatus stageOf(const QString &lineId) const { return stages.value(lineId, LineStatus::Queued); }
    QList<BillLine> linesAt(LineStatus stage) const;
    bool isReady() const;                    // nothing is left to cook
    bool isGone(const QString &lineId) const { return isOut && stageOf(lineId) == LineStatus::Served; }
    bool operator==(const KitchenTicket &) const = default;
};

inline const Deliveries noDeliveries;

struct KitchenNow {
    Restaurant restaurant;
    const Menu &menu;
    const Floor &floor;
    const TableStates &tables;
    BillList bills;                          // see kitchen_bills.h; only those of tables where the counter isn't shown
    const JsonObject &stages;                // of these bills, by their id
    QString station = {};                    // empty: all
    qint64 seconds = 0;
    const Deliveries &deliveries = noDeliveries;     // what was ready when their riders left is served
};
QList<KitchenTicket> kitchenTickets(const KitchenNow &now);      // the oldest first
QString paidTableLabel(const Bill &bill, const JsonObject &kept);    // "T9 · Paid"; `kept`: with the bill, for the kitchen
// Of a saved cart that was sent to the kitchen, with what that has of it. `stages`: as in KitchenNow.
KitchenTicket heldTicket(const QString &cartId, OrderType type, qint64 at, const QList<BillLine> &kitchen, const JsonObject &stages);
QList<KitchenTicket> ticketsAt(const QList<KitchenTicket> &tickets, LineStatus stage);   // what was served last comes first

enum class TicketAge { Fresh, Waiting, Late };
TicketAge ticketAge(qint64 seconds);
QString waitText(qint64 seconds);            // "45m", "1h 05m"
QString kitchenDeliveryText(const Delivery &delivery, qint64 now);   // who takes it, and whether they are late; empty when nobody does
QString kitchenQty(const BillLine &line);    // "2", "0.5 kg"
LineStatus kitchenStepFrom(LineStatus stage);

struct AllDayItem {                          // what is left to make of a dish, on all tickets
    QString name, variant;
    double fresh = 0, cooking = 0;
};
QList<AllDayItem> allDay(const QList<KitchenTicket> &tickets);   // the most first

struct KitchenStats {
    qint64 open = 0, average = 0, longest = 0, late = 0;         // waits in seconds
};
KitchenStats kitchenStats(const QList<KitchenTicket> &tickets, qint64 now);

// From when on a kitchen's screen hears of each KOT at once, in seconds. If one takes longer than `atOnce`, its waiter was asked to tell it.
struct KitchenHearing {
    qint64 since = 0, now = 0, atOnce = 0;
};

// Tells how many tickets with something to begin came in since the last look. The first look at a station tells nothing. What has been seen
// stays known for the day: while a table is paid, its dishes are on no ticket for a moment.
class KitchenArrivals {
public:
    qsizetype check(const QList<KitchenTicket> &tickets, const QString &watched, const KitchenHearing &hearing = {});   // `watched`: station and what else decides
    bool isLate(const KitchenTicket &ticket) const;          // perhaps the kitchen has heard of it by word of mouth

    // For who doesn't see the tickets: only these bills can have news since the last look.
    BillList unheard(const BillList &bills, const QString &watched);
    void lookAtAll() { m_heard = {}; }                       // next time: other dishes may be made here now
    void beginDay();                                         // and forgets what has gone

private:
    std::optional<QSet<QString>> m_seen;
    BillList m_heard;
    bool m_isNewDay = false;
    QSet<QString> m_late;
    QString m_watched;
};
