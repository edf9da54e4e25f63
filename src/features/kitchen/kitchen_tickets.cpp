/*
 * Turns a snapshot of tables, bills, stages and deliveries into the tickets that the kitchen sees,
 * and answers questions about them. kitchenTickets takes the running orders first and then the
 * bills in hand from old to new, keeps the lines of the watched station, takes out dishes that an
 * older bill has sold, lets deliveries change the stages and sorts by age. Sums and statistics
 * work on the finished tickets. KitchenArrivals remembers the line ids of earlier lists, so that
 * check() can tell new tickets from known ones; unheard() relies on what the last check() has set.
 */
#include "features/kitchen/kitchen_tickets.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/billing/bill_numbers.h"
#include "features/billing/billing_settings.h"
#include "features/kitchen/kitchen_status.h"
#include "features/orders/billed_twice.h"
#include "features/tables/running_tables.h"

namespace {

QList<BillLine> linesOfStation(const KitchenNow &now, const QList<BillLine> &lines)
{
    if (now.station.isEmpty())
        return lines;
    QList<BillLine> own;
    for (const BillLine &line : lines) {
        const auto dish = std::ranges::find(now.menu.dishes, line.dishId, &Dish::id);
        // A dish that is no longer on the menu goes to the station that stationFor gives for none,
        // so its line isn't lost.
        const Station &station = dish == now.menu.dishes.end() ? now.menu.stationFor(nullptr) : now.menu.stationForDish(*dish);
        if (station.id == now.station)
            own << line;
    }
    return own;
}

LineStatus stageWith(qint64 code)
{
    // Every other code, also the 0 of a line without an entry, is Queued.
    return code == 1 ? LineStatus::Ready : code == 2 ? LineStatus::Served : code == 3 ? LineStatus::Cooking : LineStatus::Queued;
}

void readStages(KitchenTicket &ticket, const JsonObject &all)
{
    const JsonObject &stages = groupAt(groupAt(all, ticket.billId.toStdString()), "ks");
    for (const BillLine &line : ticket.lines)
        ticket.stages.insert(line.id, stageWith(wholeAt(stages, line.id.toStdString()).value_or(0)));
}

// `head`: what the tickets have in common.
void addKots(QList<KitchenTicket> &tickets, const KitchenNow &now, const RunOrder &order, const KitchenTicket &head)
{
    QSet<QString> ids;
    for (const Kot &kot : order.kots) {
        const QList<BillLine> lines = kot.addedToBill ? QList<BillLine>() : linesOfStation(now, kot.lines);
        if (lines.isEmpty())
            continue;
        KitchenTicket ticket = head;
        ticket.id = QStringLiteral("%1/%2/%3").arg(head.id).arg(order.no).arg(kot.no);
        ticket.type = kot.takeaway ? OrderType::Takeaway : OrderType::DineIn;
        ticket.kotNo = kot.no;
        ticket.order = order.no;
        ticket.at = kot.at;
        ticket.by = kot.by;
        ticket.lines = lines;
        ticket.note = kot.note;
        ticket.orderNote = order.note;
        ticket.fromQr = kot.fromQr;
        ticket.takeaway = kot.takeaway;
        // For head.id `t4`, order 812 and KOT 7 the id is `t4/812/7`; a second such KOT gets
        // `t4/812/7+`, a third `t4/812/7++`.
        while (ids.contains(ticket.id))          // merged tables may have a number twice
            ticket.id += '+';
        ids << ticket.id;
        for (const BillLine &line : lines)
            ticket.stages.insert(line.id, order.statusOf(line.id));
        tickets << ticket;
    }
}

void addTable(QList<KitchenTicket> &tickets, const KitchenNow &now, const QString &tableId, RunOrder order)
{
    // The order came by value, so leaving dishes out changes this copy and not the tables of the
    // snapshot.
    if (order.hasBill())
        leaveOut(order, leftToCook(groupAt(now.stages, lessKey(order.printed->billId).toStdString())));
    QStringList names{now.floor.nameOf(tableId)};
    for (const QString &joined : order.joined)
        names << now.floor.nameOf(joined);
    // billId stays empty, by which moveKitchenLines knows a running table.
    addKots(tickets, now, order, {.id = tableId, .label = names.join(" + "), .tableId = tableId});
}

// What wasn't ready when the guests of a table paid.
void addPaidTable(QList<KitchenTicket> &tickets, const KitchenNow &now, const Bill &bill)
{
    // Only what the stored document holds counts here, not the bill's lines. With billId set,
    // later moves go to that document.
    const JsonObject &kept = groupAt(now.stages, bill.id.toStdString());
    if (const auto order = RunOrder::fromJson(kept))
        addKots(tickets, now, *order, {.id = "bill/" + bill.id, .label = paidTableLabel(bill, kept), .billId = bill.id});
}

// Last night's dishes may still be in hand when the new day begins, but not in the morning.
bool isInHand(const Bill &bill, const KitchenNow &now, int today)
{
    // In seconds. A bill of the last business day from 23:30 is still there at 02:00 (9,000 s) and
    // gone at 02:31 (10,860 s, more than 10,800).
    constexpr qint64 overnight = 3 * 3600;
    return now.seconds - bill.createdAt <= (bill.businessDay == today ? counterTicketLasts : overnight);
}

void addBill(QList<KitchenTicket> &tickets, const KitchenNow &now, const QString &tokenPrefix, const Bill &bill)
{
    if (bill.status == BillStatus::Voided)
        return;
    if (bill.tableId)
        return addPaidTable(tickets, now, bill);
    const JsonObject &status = groupAt(now.stages, bill.id.toStdString());
    const bool wasEaten = bill.type == OrderType::DineIn && status.empty();      // else the guests have changed their mind about taking it along
    const QList<BillLine> lines = wasEaten ? QList<BillLine>() : linesOfStation(now, bill.lines);
    if (lines.isEmpty())
        return;
    const QString token = bill.token ? tokenText(tokenPrefix, *bill.token) : QString();
    const QString number = "#" + QString::number(bill.seriesNo), app = bill.platform ? bill.platform->label() : QString();
    const auto joined = [](QStringList parts) {
        parts.removeAll(QString());
        return parts.join(" · ");
    };
    // Without a KOT the token serves as its number, and without a token the series number. `at` is
    // stored in milliseconds; if it is missing, the bill's own time comes out unchanged.
    KitchenTicket ticket{.id = "bill/" + bill.id, .label = joined({token, bill.typeLabel()}), .billId = bill.id, .type = bill.type,
                         .kotNo = bill.kotNos.isEmpty() ? bill.token.value_or(bill.seriesNo) : bill.kotNos.first(),
                         .at = std::min(bill.createdAt, wholeAt(status, "at").value_or(bill.createdAt * 1000) / 1000),     // a saved cart's KOT is older
                         .by = bill.billedBy.value_or(Actor()), .lines = lines, .platform = bill.platform ? bill.platform->name : QString()};
    // With KOT 7 and token A5 the heading is `KOT 7` and below it stands `Token A5`, or `Bill #12`
    // if there is no token. A bill without KOTs has its token or `#12` as the heading.
    if (bill.kotNos.isEmpty()) {
        ticket.heading = token.isEmpty() ? number : token;
        ticket.subheading = app;
    } else {
        ticket.heading = "KOT " + QString::number(bill.kotNos.first());
        ticket.subheading = joined({app, token.isEmpty() ? "Bill " + number : "Token " + token});
    }
    readStages(ticket, now.stages);
    tickets << ticket;
}

// The dishes of a bill that older ones have sold already, by line id. `sold`: as these name them; this one's are added.
QSet<QString> soldBefore(const Bill &bill, QSet<QString> &sold)
{
    QSet<QString> names, lines;
    // One line can have several names, and one known name is enough to count it as sold.
    for (const BillLine &line : bill.lines)
        for (const QString &name : soldAs(bill, line)) {
            names << name;
            if (sold.contains(name))
                lines << line.id;
        }
    // Added only after the loop: two lines of this bill with the same name must not rule each
    // other out.
    sold += names;
    return lines;
}

// Its rider may have left before all was ready: that is still to be made. Once they were at the door, nobody waits for it.
void followRider(KitchenTicket &ticket, const Delivery &delivery)
{
    const bool wasAtDoor = delivery.times.contains("d") || delivery.times.contains("f");
    ticket.isOut = wasAtDoor || delivery.status == DeliveryStatus::PickedUp;
    // Picked up with one dish Ready and one Cooking: the first becomes Served, the second stays to
    // be made. Once at the door, both become Served.
    for (LineStatus &stage : ticket.stages)
        if (wasAtDoor || (ticket.isOut && stage == LineStatus::Ready))
            stage = LineStatus::Served;
}

}

QList<BillLine> KitchenTicket::linesAt(LineStatus stage) const
{
    QList<BillLine> at;
    std::ranges::copy_if(lines, std::back_inserter(at), [&](const BillLine &line) { return stageOf(line.id) == stage; });
    return at;
}

bool KitchenTicket::isReady() const
{
    return std::ranges::all_of(lines, [this](const BillLine &line) { return stageOf(line.id) == LineStatus::Ready || stageOf(line.id) == LineStatus::Served; });
}

QString paidTableLabel(const Bill &bill, const JsonObject &kept)
{
    // The label from the moment of payment, which stillToCook has kept, goes before the one the
    // bill has now.
    return textAt(kept, "tb").value_or(bill.tableLabel.value_or(QString())) + QStringLiteral(" · Paid");
}

QList<KitchenTicket> kitchenTickets(const KitchenNow &now)
{
    QList<KitchenTicket> tickets;
    for (auto table = now.tables.begin(); table != now.tables.end(); ++table)
        if (const auto *running = std::get_if<RunningTable>(&table.value()))
            addTable(tickets, now, table.key(), running->order);
    const QString tokenPrefix = BillingSettings::of(now.restaurant).tokenPrefix;
    const int today = businessDay(QDateTime::fromSecsSinceEpoch(now.seconds), now.restaurant.dayStartMinutes());
    std::vector<const Bill *> bills;
    for (const Bill &bill : now.bills)
        if (isInHand(bill, now, today))
            bills.push_back(&bill);
    // Old before new decides who keeps a dish that two bills have: the first to name it. Equal
    // times fall back on the id, so the result doesn't hang on the order of the list.
    std::ranges::sort(bills, {}, [](const Bill *bill) { return std::pair(bill->createdAt, bill->id); });
    QSet<QString> sold;
    for (const Bill *bill : bills) {
        const qsizetype first = tickets.size();
        addBill(tickets, now, tokenPrefix, *bill);
        const QSet<QString> before = soldBefore(*bill, sold);    // two devices have billed one order: it is cooked once
        for (qsizetype i = first; i < tickets.size(); ++i)
            tickets[i].lines.removeIf([&before](const BillLine &line) { return before.contains(line.id); });
    }
    tickets.removeIf([](const KitchenTicket &ticket) { return ticket.lines.isEmpty(); });
    for (KitchenTicket &ticket : tickets)
        if (const Delivery *delivery = now.deliveries.find(ticket.billId))
            followRider(ticket, *delivery);
    std::ranges::sort(tickets, {}, [](const KitchenTicket &ticket) { return std::tuple(ticket.at, ticket.kotNo, ticket.id); });
    return tickets;
}

KitchenTicket heldTicket(const QString &cartId, OrderType type, qint64 at, const QList<BillLine> &kitchen, const JsonObject &stages)
{
    // The cart's id takes the place of a bill's: moves and readStages use the document under it,
    // from which carryKitchenStatus later takes over the stages. value(0) is 0 without a KOT, and
    // then the type is the heading.
    const QList<qint64> kots = kotNosOf(kitchen);
    KitchenTicket ticket{.id = "hold/" + cartId, .label = orderTypeLabel(type), .billId = cartId, .type = type, .kotNo = kots.value(0), .at = at, .lines = kitchen};
    ticket.heading = ticket.kotNo ? "KOT " + QString::number(ticket.kotNo) : ticket.label;
    readStages(ticket, stages);
    return ticket;
}

QList<KitchenTicket> ticketsAt(const QList<KitchenTicket> &tickets, LineStatus stage)
{
    const auto isThere = [stage](const KitchenTicket &ticket) {
        return std::ranges::any_of(ticket.lines, [&](const BillLine &line) { return ticket.stageOf(line.id) == stage; });
    };
    QList<KitchenTicket> at;
    std::ranges::copy_if(tickets, std::back_inserter(at), isThere);
    // From a list sorted by age, served tickets come out newest first. A ticket with lines at
    // several stages is in the result for each of these.
    if (stage == LineStatus::Served)
        std::ranges::reverse(at);
    return at;
}

TicketAge ticketAge(qint64 seconds)
{
    return seconds < 600 ? TicketAge::Fresh : seconds < 1200 ? TicketAge::Waiting : TicketAge::Late;
}

QString waitText(qint64 seconds)
{
    // Kept between 0 and 99 hours, so a time that lies ahead gives `0m`. 3,900 seconds are 65
    // minutes and give `1h 05m`.
    const qint64 minutes = std::clamp(seconds / 60, 0LL, 5940LL);
    return minutes < 60 ? QStringLiteral("%1m").arg(minutes) : QStringLiteral("%1h %2m").arg(minutes / 60).arg(minutes % 60, 2, 10, QChar('0'));
}

QString kitchenDeliveryText(const Delivery &delivery, qint64 now)
{
    if (delivery.status == DeliveryStatus::Cancelled)
        return {};
    const bool isWaiting = delivery.status == DeliveryStatus::Waiting;
    QStringList parts{QStringLiteral("Delivery"), isWaiting || !delivery.rider ? QStringLiteral("no rider yet") : delivery.rider->name};
    if ((isWaiting || delivery.status == DeliveryStatus::Assigned) && delivery.isReady())
        parts << "ready " + waitText(now - delivery.times["k"]) + ", not picked up";
    else if (delivery.status == DeliveryStatus::PickedUp)
        parts << QStringLiteral("picked up");
    return parts.join(QStringLiteral(" · "));
}

QString kitchenQty(const BillLine &line)
{
    return line.unit ? qtyText(line.qty) + ' ' + *line.unit : qtyText(line.qty);
}

LineStatus kitchenStepFrom(LineStatus stage)
{
    // Served has no next stage: it falls into the last case and steps back to Ready.
    return stage == LineStatus::Queued ? LineStatus::Cooking : stage == LineStatus::Ready ? LineStatus::Served : LineStatus::Ready;
}

QList<AllDayItem> allDay(const QList<KitchenTicket> &tickets)
{
    QList<AllDayItem> items;
    for (const KitchenTicket &ticket : tickets) {
        for (const BillLine &line : ticket.lines) {
            const LineStatus stage = ticket.stageOf(line.id);
            if (stage != LineStatus::Queued && stage != LineStatus::Cooking)
                continue;
            const QString variant = line.variant.value_or(QString());
            auto item = std::ranges::find_if(items, [&](const AllDayItem &known) { return known.name == line.name && known.variant == variant; });
            // insert may move the list's storage, so the iterator that it returns is used from
            // here on.
            if (item == items.end())
                item = items.insert(items.end(), {.name = line.name, .variant = variant});
            (stage == LineStatus::Queued ? item->fresh : item->cooking) += line.qty;
        }
    }
    std::ranges::sort(items, {}, [](const AllDayItem &item) { return std::tuple(-(item.fresh + item.cooking), item.name.toLower(), item.variant); });
    return items;
}

KitchenStats kitchenStats(const QList<KitchenTicket> &tickets, qint64 now)
{
    KitchenStats stats;
    qint64 sum = 0;
    for (const KitchenTicket &ticket : tickets) {
        if (ticket.isReady())
            continue;
        const qint64 wait = now - ticket.at;
        ++stats.open;
        sum += wait;
        stats.longest = std::max(stats.longest, wait);
        stats.late += ticketAge(wait) == TicketAge::Late;
    }
    // Waits of 700 and 1,301 seconds give open 2, late 1, longest 1,301 and average 1,000, as the
    // half is cut off. Without open tickets the average is 0.
    stats.average = stats.open > 0 ? sum / stats.open : 0;
    return stats;
}

// Guests who move, join others or pay take their dishes along. Lines of the counter have their ids on each bill.
static QStringList linesOf(const KitchenTicket &ticket)
{
    // One entry for each line, in the order of ticket.lines: check() pairs the two by index.
    QStringList lines;
    for (const BillLine &line : ticket.lines)
        lines << (ticket.isOfTable() ? line.id : ticket.id + '/' + line.id);
    return lines;
}

// What the kitchen makes for it follows from the bill alone. No other one can have the same dishes, nor can it be sent there later.
static bool standsAlone(const Bill &bill)
{
    return bill.type != OrderType::DineIn && !bill.tableId && !bill.webOrderId && !bill.heldCartId && std::ranges::all_of(bill.lines, [](const BillLine &line) { return line.kotNo == 0; });
}

BillList KitchenArrivals::unheard(const BillList &bills, const QString &watched)
{
    // Done before any return, so the next call compares with this list. `heard` holds the old one
    // until the end, so its bills stay in place while their addresses are compared.
    const BillList heard = std::exchange(m_heard, bills);
    if (!m_seen || m_watched != watched)
        return bills;
    QSet<const Bill *> known;
    for (const Bill &bill : heard)
        known << &bill;
    // Bills are compared by address, not by id, so this relies on an unchanged bill being the same
    // object in both lists.
    return bills.where([&known](const Bill &bill) { return !known.contains(&bill) || !standsAlone(bill); });
}

void KitchenArrivals::beginDay()
{
    lookAtAll();
    m_isNewDay = true;
}

qsizetype KitchenArrivals::check(const QList<KitchenTicket> &tickets, const QString &watched, const KitchenHearing &hearing)
{
    const bool isSame = m_seen && m_watched == watched;
    const QSet<QString> before = isSame ? *m_seen : QSet<QString>();
    // Starts with all that was known, so lines that unheard() left out stay known. On the first
    // check of a new day it starts empty and forgets what is on no ticket, while `before` still
    // tells news from known lines.
    QSet<QString> now = std::exchange(m_isNewDay, false) ? QSet<QString>() : before;
    qsizetype fresh = 0;
    for (const KitchenTicket &ticket : tickets) {
        const QStringList lines = linesOf(ticket);
        const auto isKnown = [&before](const QString &line) { return before.contains(line); };
        bool hasNews = false;
        for (qsizetype i = 0; i < lines.size(); ++i)
            hasNews |= ticket.stageOf(ticket.lines[i].id) == LineStatus::Queued && !isKnown(lines[i]);
        fresh += hasNews;
        // With since 1,000, atOnce 60 and now 1,200, a ticket of 1,100 was on its way (100 > 60);
        // one of 1,150 came at once, and one of 900 is from before.
        const bool wasOnItsWay = ticket.at >= hearing.since && hearing.now - ticket.at > hearing.atOnce;
        const bool isAllNew = std::ranges::none_of(lines, isKnown) && ticket.linesAt(LineStatus::Queued).size() == lines.size();
        if (isSame && hasNews && wasOnItsWay && isAllNew)        // else somebody has added to it, or to the saved cart that it was
            m_late += QSet<QString>(lines.begin(), lines.end());
        now += QSet<QString>(lines.begin(), lines.end());
    }
    // Marks go with the lines that are forgotten, or the set would keep growing.
    m_late &= now;
    m_seen = now;
    m_watched = watched;
    // A first look, or one at another station, only learns what is there and reports nothing new.
    return isSame ? fresh : 0;
}

bool KitchenArrivals::isLate(const KitchenTicket &ticket) const
{
    // One late line is enough. Lines of a table keep their mark when the guests move, as their ids
    // don't name the ticket.
    return std::ranges::any_of(linesOf(ticket), [this](const QString &line) { return m_late.contains(line); });
}
