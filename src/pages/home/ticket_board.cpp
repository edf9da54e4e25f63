/*
 * Builds the strips of kitchen slips on the home page and moves their dishes on. update() turns
 * the bills, held carts, tables and deliveries that are followed into m_tickets, sorts them and
 * fills m_ready and m_cooking. The actions find their ticket by id in that list, and those that
 * move dishes end in move(), which writes through OrdersRepository. move() records what is under
 * way in m_busy and m_leaving, and update() reads both, so it has to run after a change to either
 * before the screen shows it.
 */
#include "pages/home/ticket_board.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/billing/billing_settings.h"
#include "features/data/live_records.h"
#include "features/kitchen/kitchen_bills.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/orders_repository.h"
#include "features/selling/bill_flow.h"
#include "features/selling/kitchen_stages.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include "pages/home/ticket_details.h"
#include "pages/widgets/brand.h"
#include <QScopeGuard>
#include <QTimer>

namespace {

constexpr qint64 counterLasts = 3 * 3600;                // longer nobody waits for a dish of the counter

bool isWaiting(const KitchenTicket &ticket)              // here: the kitchen may still make what its rider left without
{
    return !ticket.isOut && !ticket.isReady();
}

bool hasReady(const KitchenTicket &ticket)
{
    return !ticket.linesAt(LineStatus::Ready).isEmpty();
}

// A ticket can be waiting and have ready dishes at once. It then has a slip in both strips when
// they are split, and a single slip when they are not.
bool isRunning(const KitchenTicket &ticket)
{
    return isWaiting(ticket) || hasReady(ticket);
}

QList<BillLine> linesOn(const KitchenTicket &ticket, bool isReady)
{
    // Queued dishes come before cooking ones, and slipOf shows the first few in this order. Served
    // dishes are on neither side.
    return isReady ? ticket.linesAt(LineStatus::Ready) : ticket.linesAt(LineStatus::Queued) + ticket.linesAt(LineStatus::Cooking);
}

QSet<QString> idsOf(const QList<BillLine> &lines)
{
    QSet<QString> ids;
    for (const BillLine &line : lines)
        ids << line.id;
    return ids;
}

// A ticket can have two slips, so the side is part of the key: ticket T1 gives "T1|ready" and
// "T1|cooking". m_leaving goes by this key, and so does m_busy when a whole slip moves.
QString slipId(const KitchenTicket &ticket, bool isReady)
{
    return ticket.id + (isReady ? "|ready" : "|cooking");
}

}

void TicketBoard::start()
{
    // The held carts are missing from this list because they depend on the business day;
    // followDay() follows them from within the update() at the end.
    followRestaurant();
    followMinutes();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    follow(m_stages, kitchenStagesProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    follow(m_deliveries, deliveriesProvider(providers(), m_restaurantId));
    follow(m_bills, kitchenBillsProvider(providers(), m_restaurantId));
    update();
}

void TicketBoard::followDay()
{
    const int day = businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes());
    // The exchange stores the new day and returns the old one, so the carts are followed anew when
    // the day turns, for a program left running overnight. m_day starts at 0, so the first call
    // follows them too, as long as the day's number is another.
    if (day != std::exchange(m_day, day))
        follow(m_carts, heldCartsProvider(providers(), *restaurant()));
}

void TicketBoard::fetch()
{
    RestaurantPage::fetch();
    update();                                // it has rested while a bill was made
}

void TicketBoard::update()
{
    if (!restaurant() || isHidden())
        return;                              // the program leaves a page without one at once
    // Needs the restaurant, hence after the check above, and comes before the test of the floor,
    // because m_carts is read further down.
    followDay();
    // Until the floor is there the strips keep the rows they have.
    if (!m_floor.isReady())
        return emit changed();
    static const Menu menu = Menu::empty();
    static const TableStates noTables;
    const BillingSettings settings = BillingSettings::of(*restaurant());
    const OrderTypes &types = settings.heroOrderTypes;
    const qint64 now = providers().get<Clock>()->seconds();
    // A bill counts if its type is on the board, it is recent and the kitchen knows it by a KOT
    // number or a stage. The limit is inclusive: created at second 1000, it stays until 11800 and
    // is gone at 11801.
    const BillList bills = m_bills->where([&](const Bill &bill) {
        return types.contains(bill.type) && now - bill.createdAt <= counterLasts && (!bill.kotNos.isEmpty() || m_stages->contains(bill.id.toStdString()));
    });
    m_tickets = kitchenTickets({.restaurant = *restaurant(), .menu = menu, .floor = *m_floor, .tables = types.contains(OrderType::DineIn) ? *m_tables : noTables,
                                .bills = bills, .stages = *m_stages, .seconds = now, .deliveries = *m_deliveries});
    // Carts sent to the kitchen before they are billed. sentAt() is divided by 1000 to be in
    // seconds like the other tickets, as the sort below compares them.
    for (const HeldCart &held : *m_carts)
        if (!held.kitchen.isEmpty() && held.cart.type != OrderType::DineIn && types.contains(held.cart.type))
            m_tickets << heldTicket(held.id, held.cart.type, held.sentAt() / 1000, held.kitchen, *m_stages);
    // The oldest come first. KOT number and id settle equal times, so slips do not change places
    // from one update to the next.
    std::ranges::sort(m_tickets, {}, [](const KitchenTicket &ticket) { return std::tuple(ticket.at, ticket.kotNo, ticket.id); });

    m_splits = settings.heroReadyRow;
    // Counted over the whole list, so the number does not depend on how far the strip has been
    // scrolled.
    m_inKitchen = int(std::ranges::count_if(m_tickets, isWaiting));
    // The plus turns each lambda into a plain function pointer. Both branches then have one type,
    // which is also the type slips() takes.
    const auto always = [](bool is) { return is ? +[](const KitchenTicket &) { return true; } : +[](const KitchenTicket &) { return false; }; };
    // Keeps a slip hidden while at least one of its leaving dishes is still on that side. With a
    // and b leaving, a ticket that still has b stays hidden; one that has just a new dish c loses
    // the entry and shows again. This has to come before slips(), which reads m_leaving.
    QHash<QString, QSet<QString>> leaving;
    std::swap(leaving, m_leaving);
    for (const KitchenTicket &ticket : m_tickets)
        for (const bool isReady : {true, false})
            if (const QString id = slipId(ticket, isReady); leaving.value(id).intersects(idsOf(linesOn(ticket, isReady))))
                m_leaving.insert(id, leaving.value(id));
    // The limit is the number of tickets, so the ready strip is not cut; the strip below grows by
    // m_reach instead.
    m_ready.show(slips(m_tickets, hasReady, always(true), m_tickets.size()));
    if (m_splits)
        m_cooking.show(slips(m_tickets, isWaiting, always(false), m_reach));
    else
        m_cooking.show(slips(m_tickets, isRunning, [](const KitchenTicket &ticket) { return ticket.isReady(); }, m_reach));
    // If the ticket has gone, the last copy stays, so details that are open do not turn empty.
    if (m_asked)
        if (const KitchenTicket *ticket = ticketWith(m_asked->id))
            m_asked = *ticket;
    emit changed();
}

std::vector<SlipRow> TicketBoard::slips(const QList<KitchenTicket> &tickets, bool (*isShown)(const KitchenTicket &), bool (*isReady)(const KitchenTicket &), qsizetype most) const
{
    std::vector<SlipRow> rows;
    // The limit counts rows that were added, not tickets looked at, so hidden slips take no place
    // from those behind them.
    for (const KitchenTicket &ticket : tickets)
        if (qsizetype(rows.size()) < most && isShown(ticket) && !m_leaving.contains(slipId(ticket, isReady(ticket))))
            rows.push_back(slipOf(ticket, isReady(ticket)));
    return rows;
}

SlipRow TicketBoard::slipOf(const KitchenTicket &ticket, bool isReady) const
{
    const bool isTable = ticket.isOfTable();
    const QList<BillLine> lines = linesOn(ticket, isReady);
    const QString detail = isTable ? (ticket.takeaway ? "Parcel · KOT " : "KOT ") + QString::number(ticket.kotNo) : ticket.subheading;
    // Without a detail line there is room for a third dish on a slip that is not ready. Five
    // dishes then show as three and "+2 more"; on a ready slip as two and "+3 more".
    const qsizetype room = isReady || !detail.isEmpty() ? 2 : 3;
    QStringList shown;
    for (const BillLine &line : lines.first(std::min(lines.size(), room)))
        shown << kitchenQty(line) + QStringLiteral(" × ") + line.name;
    const qint64 wait = providers().get<Clock>()->seconds() - ticket.at;
    // A table's slip gets no bill, so its amount is the number of items on this side rather than
    // money.
    const Bill *bill = isTable ? nullptr : billOf(ticket);
    const QString title = isTable ? ticket.label : ticket.heading, id = slipId(ticket, isReady);
    return {.id = id,
            .slip = {{"ticketId", ticket.id}, {"ready", isReady}, {"busy", m_busy.contains(id)}, {"type", int(ticketType(ticket))}, {"kind", ticketKind(ticket)},
                     {"brand", brandColour(ticket.platform)}, {"elapsed", elapsedText(wait)}, {"late", !isReady && ticketAge(wait) == TicketAge::Late}, {"title", title},
                     {"name", isTable ? title + " · " + detail : title + " · " + ticketKind(ticket)}, {"detail", detail}, {"lines", shown},
                     {"more", lines.size() > room ? QStringLiteral("+%1 more").arg(lines.size() - room) : QString()},
                     {"amount", bill ? money(bill->total) : lines.size() == 1 ? "1 item" : QString::number(lines.size()) + " items"},
                     {"done", !mayMove() ? "" : !isReady ? "Mark ready" : isTable ? "Served" : "Hand over"}}};
}

// The pointer leads into m_tickets and holds until the next update() builds that list anew. What
// has to last longer is copied, as ask() and move() do.
const KitchenTicket *TicketBoard::ticketWith(const QString &id) const
{
    const auto found = std::ranges::find(m_tickets, id, &KitchenTicket::id);
    return found == m_tickets.end() ? nullptr : &*found;
}

const Bill *TicketBoard::billOf(const KitchenTicket &ticket) const
{
    return ticket.billId.isEmpty() ? nullptr : m_bills->find(ticket.billId);
}

bool TicketBoard::mayMove() const
{
    return can("bill") || can("kds");
}

QVariantMap TicketBoard::details() const
{
    if (!m_asked || !restaurant())
        return {};
    const KitchenTicket &ticket = *m_asked;
    // The table may have new guests since the ticket was asked for. Its order is therefore passed
    // on below only if its number is still the ticket's.
    const RunOrder *order = ticket.billId.isEmpty() ? orderAt(ticket.tableId, *m_tables) : nullptr;
    // m_busy holds ids of slips as well as of single dishes; the details need those of the dishes.
    QSet<QString> busy;
    for (const BillLine &line : ticket.lines)
        if (m_busy.contains(line.id))
            busy << line.id;
    return ticketDetails({.ticket = ticket, .order = order && order->no == ticket.order ? order : nullptr, .bill = billOf(ticket), .delivery = m_deliveries->find(ticket.billId), .customers = &*m_customers,
                          .money = [this](qint64 paise) { return money(paise); },
                          .accountName = [this](const QString &id) { return accountNameIn(*m_accounts, id); },
                          .now = providers().get<Clock>()->seconds(), .busy = busy, .mayMove = mayMove()});
}

void TicketBoard::showMore()
{
    // With a reach of 20 and 20 rows it becomes 40. A second call before the queued update finds
    // 20 rows under 40 and does nothing, so the reach grows one step at a time.
    if (m_cooking.rowCount() < m_reach)      // all are there, or on their way
        return;
    m_reach += slipsAtOnce;
    QMetaObject::invokeMethod(this, &TicketBoard::update, Qt::QueuedConnection);      // the strip is laying itself out
}

void TicketBoard::ask(const QString &ticketId)
{
    const KitchenTicket *ticket = ticketWith(ticketId);
    if (!ticket)
        return;
    // The copy is in place and changed() is out before asked(), so whoever opens the details on
    // asked() finds them filled.
    m_asked = *ticket;
    emit changed();
    emit asked();
}

void TicketBoard::open(const QString &ticketId)
{
    const KitchenTicket *ticket = ticketWith(ticketId);
    if (!ticket)
        return;
    // A ticket from a held cart has the cart's id as its billId, so the carts are searched before
    // it is taken for a bill.
    const auto held = std::ranges::find(*m_carts, ticket->billId, &HeldCart::id);
    if (ticket->billId.isEmpty())
        emit tableWanted(ticket->tableId);
    else if (held != m_carts->end())
        emit billing(QVariant::fromValue(BillStart{.held = *held}));
    else
        emit billWanted(ticket->billId);
}

void TicketBoard::markReady(const QString &ticketId)
{
    if (const KitchenTicket *ticket = ticketWith(ticketId))
        launch(move(this, *ticket, slipId(*ticket, false), idsOf(linesOn(*ticket, false)).values(), LineStatus::Ready));
}

void TicketBoard::serve(const QString &ticketId)
{
    const KitchenTicket *ticket = ticketWith(ticketId);
    const QList<BillLine> lines = ticket ? ticket->linesAt(LineStatus::Ready) : QList<BillLine>();
    // With one ready dish there is nothing to choose. An unknown ticket also comes this way, and
    // serveLines does nothing with it.
    if (lines.size() < 2)
        return serveLines(ticketId, {});
    const auto waiting = linesOn(*ticket, false).size();
    QVariantList choice;
    for (const BillLine &line : lines) {
        QStringList detail{line.variant.value_or(QString()), line.note.value_or(QString())};
        detail.removeAll(QString());
        choice << QVariantMap{{"lineId", line.id}, {"text", kitchenQty(line) + QStringLiteral(" × ") + line.name}, {"detail", detail.join(QStringLiteral(" · "))}};
    }
    const QString title = ticket->isOfTable() ? ticket->label + " · KOT " + QString::number(ticket->kotNo) : ticket->label;
    emit serving({{"ticketId", ticketId}, {"title", title}, {"detail", waiting > 0 ? QStringLiteral("%1 still in the kitchen").arg(waiting) : QString()},
                  {"handsOver", !ticket->isOfTable()}, {"lines", choice}});
}

void TicketBoard::serveLines(const QString &ticketId, const QStringList &lineIds)
{
    if (const KitchenTicket *ticket = ticketWith(ticketId)) {
        // If no dish is ready this list is empty, and move() returns at once.
        const QStringList all = idsOf(ticket->linesAt(LineStatus::Ready)).values();
        launch(move(this, *ticket, slipId(*ticket, true), lineIds.isEmpty() ? all : lineIds, LineStatus::Served));
    }
}

void TicketBoard::advance(const QString &lineId)
{
    const KitchenTicket *ticket = m_asked ? ticketWith(m_asked->id) : nullptr;
    // The dish's own id is the busy key here, so two dishes of one order can move at the same
    // time. A ready dish goes to Served, one that is queued or cooking to Ready.
    if (ticket)
        launch(move(this, *ticket, lineId, {lineId}, ticket->stageOf(lineId) == LineStatus::Ready ? LineStatus::Served : LineStatus::Ready));
}

// A slip of which nothing is left goes at once, and comes back if that fails.
Task<> TicketBoard::move(QPointer<TicketBoard> self, KitchenTicket ticket, QString slipId, QStringList lineIds, LineStatus to)
{
    // The task can outlive the page, so it is static, owns copies of its arguments and tests self
    // after the wait. The busy check keeps a second tap from sending the same move twice.
    if (lineIds.isEmpty() || self->m_busy.contains(slipId))
        co_return;
    // The goal tells the side the dishes come from: what is served was ready, what becomes ready
    // was queued or cooking.
    const bool wasReady = to == LineStatus::Served;
    const QSet<QString> going(lineIds.begin(), lineIds.end()), shown = idsOf(linesOn(ticket, wasReady));
    const QString hidden = ::slipId(ticket, wasReady);
    // Hides the slip if the dishes that go cover what it shows. With a and b on it, moving both
    // hides it; moving a alone leaves it in place.
    if (going.contains(shown))
        self->m_leaving.insert(hidden, shown);
    self->m_busy << slipId;
    self->update();
    // Runs on success and on failure. After a failure the catch below has already removed the
    // hidden entry, so this update() brings the slip back.
    const auto done = qScopeGuard([&] {
        if (!self)
            return;
        self->m_busy.remove(slipId);
        self->update();
        // Somebody else may have moved one of them at the same moment, and it waits again.
        QTimer::singleShot(2000, self.data(), [self, hidden] {
            // remove() tells whether the entry was still there. If update() dropped it because the
            // dishes had left, nothing is drawn again.
            if (self->m_leaving.remove(hidden))
                self->update();
        });
    });
    // These are read before the wait, as self may be gone after it.
    const auto orders = self->providers().get<OrdersRepository>();
    const Actor actor = self->providers().get<SessionController>()->actor();
    const QString restaurantId = self->m_restaurantId;
    try {
        co_await orders->change(restaurantId, advanceKitchenLines, ticket, lineIds, to, actor);
    } catch (...) {
        if (self)
            self->m_leaving.remove(hidden);
        // Passed on so that launch() learns of the failure; the guard runs on the way out.
        throw;
    }
}

TILLORA_QML_TYPE("Tillora.Pages", TicketBoard)
#include "moc_ticket_board.cpp"
