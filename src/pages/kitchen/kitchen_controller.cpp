/*
 * Turns a restaurant's running table orders and bills into kitchen tickets and sorts them into
 * four row models, one for each stage. load() reads the saved choices once and then follows the
 * live records; their changes pass through update(), which gathers them, to refresh(), which
 * rebuilds m_tickets, tells of arrivals, fills the rows and emits changed. Taps run the other way:
 * they look a ticket up by id, copy it and hand the change to OrdersRepository, without touching
 * the rows themselves. The coroutines are static and hold the page by QPointer, as it may be gone
 * when they resume.
 */
#include "pages/kitchen/kitchen_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/db/key_values.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/desktop/desktop_toasts.h"
#include "features/kitchen/kitchen_bills.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/orders_repository.h"
#include "features/orders/server_docs.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/print_actions.h"
#include "features/printing/station_split.h"
#include "features/selling/kitchen_stages.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/brand.h"
#include "pages/widgets/tint.h"
#include "platform/bell.h"
#include "platform/keep_awake.h"

namespace {

// Both the number of cards a stage starts with and the step by which showMore() raises it.
constexpr qsizetype cardsAtOnce = 20;

Tint::Kind toneOf(qint64 wait)
{
    // ticketAge() gives the index, so these must stay in the order of its values, and a fourth age
    // would need a fourth tone here.
    static constexpr Tint::Kind tones[] = {Tint::Neutral, Tint::Warning, Tint::Danger};
    return tones[int(ticketAge(wait))];
}

QString wholeAction(LineStatus stage, qsizetype count)
{
    const QString n = QString::number(count);
    // Three queued dishes give "Start cooking all 3", a single one just "Start cooking". Served
    // leaves the switch for the text below it, since the only step from there goes back.
    switch (stage) {
    case LineStatus::Queued: return count == 1 ? "Start cooking" : "Start cooking all " + n;
    case LineStatus::Cooking: return count == 1 ? "Mark ready" : "Mark all " + n + " ready";
    case LineStatus::Ready: return count == 1 ? "Mark served" : "Mark all " + n + " served";
    case LineStatus::Served: break;
    }
    return QStringLiteral("Back to ready");
}

QString stageMix(const KitchenTicket &ticket)
{
    QStringList parts;
    for (const LineStatus stage : kitchenStages)
        if (const auto count = ticket.linesAt(stage).size())
            parts << QString::number(count) + ' ' + lineStatusLabel(stage).toLower();
    // With all lines at one stage there is a single part, and the text stays empty: a mix is only
    // worth telling from two stages on.
    return parts.size() > 1 ? parts.join(", ") : QString();
}

}

KitchenController::KitchenController(QObject *parent) : RestaurantPage(parent)
{
    // m_reach has no initial value in the class, so it must be filled before the first refresh()
    // reads it.
    m_reach.fill(cardsAtOnce);
    m_tick.setInterval(15'000);
    // Waiting times grow and the day turns without any record changing, so the page also refreshes
    // by the clock.
    m_tick.callOnTimeout(this, [this] {
        followDay();
        refresh();
    });
    m_gathered.setSingleShot(true);
    m_gathered.callOnTimeout(this, &KitchenController::refresh);
    m_alertEnds.setSingleShot(true);
    m_alertEnds.callOnTimeout(this, &KitchenController::closeAlert);
    m_undoEnds.setSingleShot(true);
    // Clearing the text is what ends the offer, as undo() does nothing while it is empty. m_undo
    // keeps its copy of the ticket until the next move replaces it.
    m_undoEnds.callOnTimeout(this, [this] {
        m_undoText.clear();
        emit changed();
    });
}

KitchenController::~KitchenController()
{
    // load() sets m_isLoaded right before it keeps the screen on, so a page that closes earlier
    // doesn't switch off what it never switched on.
    if (m_isLoaded)
        providers().get<KeepAwake>()->setScreen(false);
}

void KitchenController::start()
{
    launch(load(this));
}

Task<> KitchenController::load(QPointer<KitchenController> self)
{
    const QString id = self->m_restaurantId;
    // One read fetches all four choices. The keys must match those that keep() puts together, such
    // as "kds.sort." and the restaurant's id.
    const auto read = [id](Tx &tx) {
        return std::tuple(getValue(tx, "kds.station." + id), getValue(tx, "kds.counter." + id), getValue(tx, "kds.sort." + id), getValue(tx, "kds.allday." + id));
    };
    const auto database = self->providers().get<AppDatabase>();
    std::optional<QString> station, counter, sort, allDay;
    // When the read throws, all four stay empty and the defaults below apply: every station,
    // counter bills shown, oldest first, no all-day list.
    try {
        std::tie(station, counter, sort, allDay) = co_await database->read(read);
    } catch (const std::exception &problem) {                    // the kitchen works all the same, as on the first day
        qWarning("The kitchen's choices can't be read: %s", problem.what());
    }
    // The page may have closed during the read; from here on self is used without further checks,
    // as nothing below waits.
    if (!self)
        co_return;
    self->m_station = station.value_or(QString());
    // This is the one choice that is on by default, so hiding the counter has to be stored as "0",
    // while the others can go without a value when they are off.
    self->m_showsCounter = counter.value_or("1") == "1";
    self->m_newestFirst = sort == "new";
    self->m_showsAllDay = allDay == "1";
    // Has to be set before the records are followed: until then isReady() is false and refresh()
    // builds no tickets.
    self->m_isLoaded = true;
    self->providers().get<KeepAwake>()->setScreen(true);
    self->followRestaurant();
    self->follow(self->m_alerts, kitchenAlertsProvider(self->providers()));
    const auto menu = menuProvider(self->providers(), id);
    // A new menu can send a dish to another station, so m_arrivals is told to look at all tickets
    // again.
    connect(menu.get(), &LiveBase::changed, self, [self] { self->m_arrivals.lookAtAll(); });
    self->follow(self->m_menu, menu);
    self->follow(self->m_floor, floorProvider(self->providers(), id));
    self->follow(self->m_tables, tablesProvider(self->providers(), id));
    self->follow(self->m_counterStages, kitchenStagesProvider(self->providers(), id));
    self->follow(self->m_deliveries, deliveriesProvider(self->providers(), id));
    self->follow(self->m_bills, kitchenBillsProvider(self->providers(), id));
    // Read again whenever the topic of this restaurant's orders is announced. A value of 0 is
    // taken as nothing synced yet, which keeps the bell silent in tellArrivals().
    self->follow(self->m_synced, database->watch({ordersSeqTopic(id)}, [id](Tx &tx) { return ordersSeq(tx, id); }));
    connect(self->providers().get<OrdersRepository>().get(), &OrdersRepository::hearingChanged, self, &KitchenController::refresh);
    self->followDay();
    self->m_tick.start();
}

void KitchenController::followDay()
{
    const Restaurant *now = restaurant();
    const int day = now ? businessDay(providers().get<Clock>()->now(), now->dayStartMinutes()) : 0;
    // exchange() stores the new day and returns the old one, so the lines below run once for each
    // change. The first call counts as one too, as m_day starts at 0.
    if (day == std::exchange(m_day, day))
        return;
    m_reach.fill(cardsAtOnce);
    m_arrivals.beginDay();
}

void KitchenController::update()
{
    // A running timer is left alone rather than restarted, so a steady stream of changes can't put
    // the refresh off. Changes after 0, 10 and 20 ms all end in the one refresh at 25 ms.
    if (!m_gathered.isActive())
        m_gathered.start(isHidden() ? 1000 : 25);        // somebody who sells is only told of new tickets
}

void KitchenController::fetch()
{
    RestaurantPage::fetch();
    refresh();
}

// One that was made for its very KOT is cooked where its menu says, once that is here.
void KitchenController::learnDishes(const BillList &bills)
{
    // Dishes come from two places, the KOTs of running tables and the bills, and both are gathered
    // into one request.
    QStringList unknown;
    for (const auto &[table, order] : runningOrders(*m_tables))
        for (const Kot &kot : order->kots)
            unknown += unknownDishes(kot.lines, *m_menu);
    for (const Bill &bill : bills)
        unknown += unknownDishes(bill.lines, *m_menu);
    // The leading :: picks the free launch(); the page has a launch() of its own that would hide
    // it.
    if (!unknown.isEmpty())
        ::launch("Asking for new dishes", providers().get<RestaurantDataRepository>()->fetchDishes(m_restaurantId, unknown));
}

void KitchenController::refresh()
{
    const Restaurant *now = m_isLoaded ? restaurant() : nullptr;
    // Until everything needed is here the rows stay as they are; changed is still emitted, so that
    // ready and the texts are read again.
    if (!now || !isReady())
        return emit changed();
    // Without the counter, only bills that belong to a table remain.
    BillList bills = m_showsCounter ? *m_bills : m_bills->where([](const Bill &bill) { return bill.tableId.has_value(); });
    // A hidden page needs tickets for nothing but the bell, so it leaves out bills already heard.
    // Before the first sync it takes them all.
    if (isHidden() && *m_synced != 0)
        bills = m_arrivals.unheard(bills, watched());
    m_tickets = kitchenTickets({.restaurant = *now, .menu = *m_menu, .floor = *m_floor, .tables = *m_tables, .bills = bills,
                                .stages = *m_counterStages, .station = station(), .seconds = providers().get<Clock>()->seconds(), .deliveries = *m_deliveries});
    // station() rather than m_station: a saved station that the menu lacks counts as none, and
    // without one no dish has to be placed.
    if (!station().isEmpty())
        learnDishes(bills);
    // Must come before the return for hidden pages, which ring for new tickets as well.
    tellArrivals();
    if (isHidden()) {
        m_tickets = {};
        return;
    }
    const bool isTouch = providers().get<UserInterface>()->isTouch();          // where the cook chooses the order
    for (const LineStatus stage : kitchenStages) {
        QList<KitchenTicket> tickets = ticketsAt(m_tickets, stage);
        // Reverses the first three stages when the newest shall come first, and otherwise only the
        // served ones. This relies on ticketsAt() giving the served in the opposite order to the
        // rest.
        if (isTouch && m_newestFirst != (stage == LineStatus::Served))
            std::ranges::reverse(tickets);
        // Counted before the cut below, so that the headings show the full number and showMore()
        // knows whether any are left.
        m_counts[size_t(stage)] = tickets.size();
        std::vector<KitchenRow> rows;
        // first() must not be asked for more than there are, hence the min(): 53 tickets at a
        // reach of 40 give 40 rows, 12 tickets give 12.
        for (const KitchenTicket &ticket : tickets.first(std::min(tickets.size(), m_reach[size_t(stage)])))
            rows.push_back({.id = ticket.id, .ticket = valuesOf(ticket, stage)});
        m_rows[size_t(stage)].show(std::move(rows));
    }
    emit changed();
}

void KitchenController::showMore(int stage)
{
    qsizetype &reach = m_reach[size_t(stage)];
    // Fewer rows than the reach means that an earlier raise isn't drawn yet. With 53 tickets and
    // 20 rows the first call raises the reach to 40; a second one before the refresh sees 20 rows
    // under 40 and leaves it there.
    if (m_counts[size_t(stage)] <= reach || m_rows[size_t(stage)].rowCount() < reach)   // all are there, or on their way
        return;
    reach += cardsAtOnce;
    QMetaObject::invokeMethod(this, &KitchenController::refresh, Qt::QueuedConnection);   // the view is laying itself out
}

QVariantMap KitchenController::valuesOf(const KitchenTicket &ticket, LineStatus stage) const
{
    const auto valuesOfLine = [&ticket](const BillLine &line) {
        return QVariantMap{{"lineId", line.id}, {"qty", kitchenQty(line)}, {"name", line.name}, {"variant", line.variant.value_or(QString())},
                           {"note", line.note.value_or(QString())}, {"stage", int(ticket.stageOf(line.id))}, {"gone", ticket.isGone(line.id)}};
    };
    // The card's own dishes are those at the stage of its column; the rest of the ticket goes
    // along as others, each with its own stage.
    QVariantList dishes, others;
    for (const BillLine &line : ticket.lines)
        (ticket.stageOf(line.id) == stage ? dishes : others) << valuesOfLine(line);
    const qint64 now = providers().get<Clock>()->seconds(), wait = now - ticket.at;
    // restaurant() is dereferenced here, so callers must have checked it, as refresh() does. Only
    // tickets with a bill can have a delivery.
    const Delivery *delivery = ticket.billId.isEmpty() || !DeliverySettings::of(*restaurant()).on ? nullptr : m_deliveries->find(ticket.billId);
    const QString rider = delivery ? kitchenDeliveryText(*delivery, now) : QString();
    const auto done = ticket.linesAt(LineStatus::Ready).size() + ticket.linesAt(LineStatus::Served).size();
    // Empty parts are dropped first, or the text would show separators with nothing between them.
    const auto joined = [](QStringList parts) {
        parts.removeAll(QString());
        return parts.join(" · ");
    };
    const bool isOfTable = ticket.isOfTable();
    const QString kot = isOfTable || ticket.heading.startsWith("KOT ") ? "KOT " + QString::number(ticket.kotNo) : QString();
    // Ready and served both count as done: of three lines with one ready and one served, "2/3
    // done". A single line needs no progress.
    const QString progress = ticket.lines.size() > 1 ? QStringLiteral("%1/%2 done").arg(done).arg(ticket.lines.size()) : QString();
    // The age is whole minutes, so 95 seconds give "1 min"; the clamp turns a ticket stamped ahead
    // of this clock into 0. "all" is empty for a served ticket that is out, which leaves no step
    // back to offer.
    return {{"ticketId", ticket.id}, {"label", ticket.takeaway ? ticket.label + " · Takeaway" : ticket.label}, {"detail", joined({kot, ticket.by.name, stageMix(ticket), ticket.isOut && stage != LineStatus::Served ? rider : QString()})},
            {"age", QString::number(std::clamp(wait / 60, 0LL, 999LL)) + " min"}, {"wait", waitText(wait)}, {"tone", toneOf(wait)}, {"note", joinedNotes(ticket.note, ticket.orderNote).value_or(QString())},
            {"delivery", rider}, {"hasRider", delivery && delivery->rider},
            {"qr", ticket.fromQr}, {"bag", ticket.type != OrderType::DineIn}, {"dishes", dishes}, {"others", others}, {"all", ticket.isOut && stage == LineStatus::Served ? QString() : wholeAction(stage, dishes.size())},
            {"type", int(ticket.type)}, {"brand", brandColour(ticket.platform)}, {"title", ticket.heading.isEmpty() ? ticket.label : ticket.heading}, {"tag", ticket.fromQr ? "QR" : ticket.takeaway ? "PARCEL" : ""},
            {"details", joined({progress, isOfTable ? kot : QString(), ticket.subheading, ticket.by.name, billTime(ticket.at)})}, {"isReady", ticket.isReady()},
            {"late", m_arrivals.isLate(ticket) && !ticket.isReady() ? QStringLiteral("LATE, Perhaps told already") : QString()}};
}

void KitchenController::tellArrivals()
{
    if (*m_synced == 0)                      // what the first sync brings has waited before
        return;
    // leavesWithin is divided by 1000 because the other two values are in seconds.
    const KitchenHearing hearing{.since = providers().get<OrdersRepository>()->hearing().since, .now = providers().get<Clock>()->seconds(),
                                           .atOnce = OrdersRepository::leavesWithin / 1000};
    const auto count = m_arrivals.check(m_tickets, watched(), hearing);
    if (count == 0)
        return;
    m_alert = count == 1 ? QStringLiteral("A new ticket is waiting") : QString::number(count) + " new tickets are waiting";
    // Starting it again while an alert shows gives the newer text its full 12 seconds.
    m_alertEnds.start(12'000);
    ringBell(this);
    if (m_alerts->kot)
        providers().get<DesktopToasts>()->show("New KOT", m_alert);
}

QString KitchenController::watched() const
{
    // Names the choice of tickets, such as "bar/counter" for the station bar with the counter
    // shown. A change of either gives m_arrivals another name to check against.
    return station() + (m_showsCounter ? "/counter" : "");
}

const KitchenTicket *KitchenController::ticketWith(const QString &id) const
{
    // The pointer leads into m_tickets and ends with the next refresh(), so whatever waits must
    // take a copy of the ticket.
    const auto found = std::ranges::find(m_tickets, id, &KitchenTicket::id);
    return found == m_tickets.end() ? nullptr : &*found;
}

QString KitchenController::restaurantName() const
{
    const Restaurant *now = m_isLoaded ? restaurant() : nullptr;
    return now ? now->name : QString();
}

QString KitchenController::place() const
{
    const Station *chosen = m_menu->stations.find(station());
    return chosen ? restaurantName() + " · " + (chosen->name.isEmpty() ? chosen->id : chosen->name) : restaurantName();
}

bool KitchenController::isOwner() const
{
    const Restaurant *now = m_isLoaded ? restaurant() : nullptr;
    return now && now->isOwner();
}

QString KitchenController::station() const
{
    // A saved station missing from the menu is passed over but not forgotten; it applies again
    // once the menu has it.
    return m_menu->stations.contains(m_station) ? m_station : QString();
}

QVariantList KitchenController::stations() const
{
    const QList<Station> all = m_menu->sortedStations();
    QVariantList list{QVariantMap{{"value", ""}, {"text", "All stations"}}};
    for (const Station &station : all)
        list << QVariantMap{{"value", station.id}, {"text", station.name.isEmpty() ? station.id : station.name}};
    // With fewer than two stations there is nothing to choose, so not even "All stations" is
    // offered.
    return all.size() > 1 ? list : QVariantList();
}

QVariantList KitchenController::stages() const
{
    QVariantList list;
    for (const LineStatus stage : kitchenStages)
        list << QVariantMap{{"value", int(stage)}, {"text", lineStatusLabel(stage)}, {"count", m_counts[size_t(stage)]}};
    return list;
}

QVariantList KitchenController::tickets() const
{
    QVariantList list;
    for (const KitchenRow &row : m_rows[size_t(m_stage)].rows())
        list << row.ticket;
    return list;
}

QString KitchenController::cutOff() const
{
    const OrdersRepository::Hearing hearing = m_isLoaded ? providers().get<OrdersRepository>()->hearing() : OrdersRepository::Hearing();
    return hearing.isCutOff ? "No connection since " + billTime(hearing.since) + ". New KOTs may be missing." : QString();
}

QVariantList KitchenController::stats() const
{
    // Counted from m_tickets, so the figures follow the chosen station and the counter setting,
    // and include tickets beyond the rows shown.
    const KitchenStats now = kitchenStats(m_tickets, m_isLoaded ? providers().get<Clock>()->seconds() : 0);
    const QString none = QStringLiteral("–");
    return {QVariantMap{{"icon", "receipt"}, {"text", "Open"}, {"value", QString::number(now.open)}},
            QVariantMap{{"icon", "clock"}, {"text", "Avg wait"}, {"value", now.open ? waitText(now.average) : none}},
            QVariantMap{{"icon", "late"}, {"text", "Oldest"}, {"value", now.open ? waitText(now.longest) : none}, {"tone", now.open ? toneOf(now.longest) : Tint::Neutral}},
            QVariantMap{{"icon", "warning"}, {"text", "Late"}, {"value", QString::number(now.late)}, {"tone", now.late ? Tint::Danger : Tint::Neutral}}};
}

QVariantList KitchenController::allDayItems() const
{
    QVariantList list;
    const auto text = [](double qty) { return qtyText(qty); };
    // Three fresh and two cooking portions make a total of 5, split as 3 · 2.
    for (const AllDayItem &item : allDay(m_tickets))
        list << QVariantMap{{"total", text(item.fresh + item.cooking)}, {"name", item.name}, {"variant", item.variant}, {"split", text(item.fresh) + " · " + text(item.cooking)}};
    return list;
}

void KitchenController::keep(const QString &key, const std::optional<QString> &value)
{
    // The lambda captures nothing and takes everything as parameters, because those are copied
    // into the coroutine. Captures would go with the temporary lambda at the end of this
    // statement, before the transaction is through.
    launch([](std::shared_ptr<AppDatabase> database, QString key, std::optional<QString> value) -> Task<> {
        co_await database->transaction([=](Tx &tx) { setValue(tx, key, value); });
    }(providers().get<AppDatabase>(), "kds." + key + '.' + m_restaurantId, value));
}

void KitchenController::setCounterShown(bool shown)
{
    m_showsCounter = shown;
    keep("counter", shown ? "1" : "0");
    refresh();
}

void KitchenController::setStation(const QString &id)
{
    m_station = id;
    keep("station", id.isEmpty() ? std::nullopt : std::optional(id));
    refresh();
}

void KitchenController::setStage(int stage)
{
    // Used as an index into m_rows, so it must be 0 to 3. The choice isn't saved, and the reach of
    // every stage goes back to its start.
    m_stage = stage;
    m_reach.fill(cardsAtOnce);
    refresh();
}

void KitchenController::setNewestFirst(bool on)
{
    m_newestFirst = on;
    keep("sort", on ? std::optional(QStringLiteral("new")) : std::nullopt);
    refresh();
}

void KitchenController::setShowsAllDay(bool on)
{
    m_showsAllDay = on;
    keep("allday", on ? std::optional(QStringLiteral("1")) : std::nullopt);
    // No refresh is needed: allDayItems() works the list out from m_tickets whenever it is read.
    emit changed();
}

void KitchenController::advance(const QString &ticketId, int stage, const QStringList &lineIds)
{
    const KitchenTicket *ticket = ticketWith(ticketId);
    if (!ticket)
        return;
    const auto from = LineStatus(stage);
    QStringList ids = lineIds;
    // No ids means the whole stage. For single dishes without touch, the refresh is held for 800
    // ms; as update() leaves a running timer alone, a change that comes in after 100 ms waits for
    // the rest of that time too.
    if (ids.isEmpty())
        for (const BillLine &line : ticket->linesAt(from))
            ids << line.id;
    else if (!providers().get<UserInterface>()->isTouch())
        m_gathered.start(800);               // a quick second tap is for the dish that stands there now
    launch(move(this, *ticket, ids, from, kitchenStepFrom(from), true));
}

Task<> KitchenController::move(QPointer<KitchenController> self, KitchenTicket ticket, QStringList lineIds, LineStatus from, LineStatus to, bool canUndo)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const Actor actor = self->providers().get<SessionController>()->actor();
    co_await orders->change(self->m_restaurantId, moveKitchenLines, ticket, lineIds, from, to, actor);
    // Without ids there is no first() to name below. The move that undoes another passes canUndo
    // as false, so it doesn't offer an undo in turn.
    if (!self || !canUndo || lineIds.isEmpty())
        co_return;
    const auto line = std::ranges::find(ticket.lines, lineIds.first(), &BillLine::id);
    const QString what = lineIds.size() == 1 && line != ticket.lines.end() ? line->name : QString::number(lineIds.size()) + " items";
    self->m_undoText = what + " → " + lineStatusLabel(to);
    // The same lines with from and to swapped. Each new move replaces this one, so only the latest
    // can be taken back, and for 8 seconds.
    self->m_undo = [self, ticket, lineIds, from, to] { self->launch(move(self, ticket, lineIds, to, from, false)); };
    self->m_undoEnds.start(8000);
    emit self->changed();
}

void KitchenController::undo()
{
    if (m_undoText.isEmpty())
        return;
    m_undoText.clear();
    m_undoEnds.stop();
    emit changed();
    // The function is taken out before it runs, so it runs once and outlives any change to m_undo.
    // The text checked above is set together with it, so it isn't empty here.
    std::exchange(m_undo, {})();
}

void KitchenController::pickStage(const QString &ticketId, const QString &lineId)
{
    const KitchenTicket *ticket = ticketWith(ticketId);
    if (!ticket)
        return;
    const auto line = std::ranges::find(ticket->lines, lineId, &BillLine::id);
    if (line != ticket->lines.end())
        launch(ask(this, *ticket, *line));
}

Task<> KitchenController::ask(QPointer<KitchenController> self, KitchenTicket ticket, BillLine line)
{
    const LineStatus now = ticket.stageOf(line.id);
    const auto chosen = co_await askForm<int>(self, "StageDialog", new StageForm(line.name, now));
    // No answer, or the stage the dish had when the dialog opened, changes nothing. The page may
    // also have closed behind the dialog.
    if (chosen && self && LineStatus(*chosen) != now)
        co_await move(self, ticket, {line.id}, now, LineStatus(*chosen), false);
}

void KitchenController::markReady(const QString &ticketId)
{
    if (const KitchenTicket *ticket = ticketWith(ticketId))
        launch(finish(this, *ticket));
}

Task<> KitchenController::finish(QPointer<KitchenController> self, KitchenTicket ticket)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const Actor actor = self->providers().get<SessionController>()->actor();
    co_await orders->change(self->m_restaurantId, markTicketReady, ticket, actor);
    // Reached only after the change has gone through; if the page is gone by then, the change
    // stands and just the message is left out.
    if (self)
        showToast(self, ticket.label + ": all ready", ToastKind::Success);
}

void KitchenController::print(const QString &ticketId)
{
    const KitchenTicket *ticket = ticketWith(ticketId);
    const Restaurant *now = restaurant();
    if (!ticket || !now)
        return;
    // A ticket without a bill comes from a table's running order; only then is the table's id
    // passed to the printing below.
    const bool isTable = ticket->billId.isEmpty();
    // The slip knows two kinds here: whatever isn't dine-in, a delivery included, is printed as
    // takeaway.
    KotSlip slip{.no = ticket->kotNo, .at = ticket->at, .type = ticket->type == OrderType::DineIn ? OrderType::DineIn : OrderType::Takeaway, .lines = ticket->lines,
                 .by = ticket->by.name};
    (ticket->order ? slip.table : slip.customer) = ticket->label;
    slip.orderNote = ticket->note;
    launch([](std::shared_ptr<PrintActions> printing, Restaurant restaurant, KotSlip slip, std::shared_ptr<PrintHost> host, std::optional<QString> table) -> Task<> {
        (void)co_await printing->printKot(restaurant, slip, host, table, PrintActions::Reprint);
    }(providers().get<PrintActions>(), *now, slip, pagePrintHost(this), isTable ? std::optional(ticket->tableId) : std::nullopt));
}

void KitchenController::closeAlert()
{
    // The timer needn't be stopped when somebody closes the alert by hand: a new alert restarts
    // it, and a late timeout only clears an empty text.
    m_alert.clear();
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", KitchenController)
TILLORA_QML_TYPE("Tillora.Pages", StageForm)
#include "moc_kitchen_controller.cpp"
