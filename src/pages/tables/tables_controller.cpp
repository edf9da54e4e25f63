/*
 * Turns live data on the floor, its orders, waiter calls and bookings into the rows, counts and
 * texts of the tables page. start() subscribes to the data, and update() rebuilds what is derived
 * from it: first the waiting guest orders, then the floor with its guests, then the counts, rows
 * and sections. valuesOf() describes one table for its row and reads what the earlier steps of
 * update() left behind, so their order matters. A press comes in through open(), which picks one
 * way on from the table's state. Changes to stored orders run as coroutines that may outlive the
 * page.
 */
#include "pages/tables/tables_controller.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/billing_settings.h"
#include "features/orders/orders_repository.h"
#include "features/selling/bill_flow.h"
#include "features/tables/floor_commands.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_texts.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/tables/guest_orders_form.h"
#include "pages/widgets/tint.h"

namespace {

// The position in this array is the value that filters() hands out and setFilter() casts back to
// TableFilter, so the order here must match the numbers of the enum. m_counts has four slots in
// the same order and has to grow with it.
constexpr std::array allFilters{TableFilter::All, TableFilter::Free, TableFilter::Running, TableFilter::Billed};

QString joinedText(const Floor &floor, const TableState *state)
{
    // A joined table names the one it belongs to. A running table names those that joined it: with
    // T2 and T3 the text becomes "+ T2 + T3". A table without a state gets an empty text.
    if (const auto *joined = state ? std::get_if<JoinedTable>(state) : nullptr)
        return "with " + floor.nameOf(joined->to);
    QString text;
    if (const auto *running = state ? std::get_if<RunningTable>(state) : nullptr)
        for (const QString &id : running->order.joined)
            text += (text.isEmpty() ? "+ " : " + ") + floor.nameOf(id);
    return text;
}

}

void TablesController::start()
{
    // Until this is true, canBill(), canManage(), bookings() and subtitle() give neutral answers
    // without asking for the restaurant's rights, settings or bookings.
    m_isOpen = true;
    m_isTouch = providers().get<UserInterface>()->isTouch();
    followRestaurant();
    followMinutes();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    follow(m_allOrders, qrOrdersProvider(providers(), m_restaurantId));
    follow(m_calls, callsProvider(providers(), m_restaurantId));
    follow(m_bookings, bookingsProvider(providers(), m_restaurantId));
    // Comes after all subscriptions, because building the rows reads the floor, the tables, the
    // guest orders and the calls together.
    update();
}

void TablesController::update()
{
    if (!restaurant())
        return;                              // the program leaves this page at once
    // Who can't bill gets an empty list, so no table is marked as ordering and waiting() counts no
    // orders. The clock goes in too: the result may change with time alone.
    m_orders = restaurant()->canBill() ? stillWaiting(*m_allOrders, providers().get<Clock>()->seconds()) : QList<QrOrder>();
    m_ordering.clear();
    // Which table an order belongs to is worked out against the present table states, so the set
    // is rebuilt on each update. It must be complete before the rows are made, as valuesOf() takes
    // "qr" from it.
    for (const QrOrder &order : m_orders)
        m_ordering << order.tableNow(*m_tables);
    m_shown = withGuests(*m_floor, *m_tables);
    // Each filter is counted over the whole floor, whichever one is selected, so the numbers
    // beside the filters stay right while another is chosen.
    for (size_t i = 0; i < allFilters.size(); ++i)
        m_counts[i] = int(std::ranges::count_if(m_shown.tables, [&](const DiningTable &table) { return passes(table, *m_tables, allFilters[i], !m_isTouch); }));
    std::vector<FloorSectionRow> sections;
    for (const FloorSection &section : m_shown.shownSections()) {
        const QList<DiningTable> tables = m_shown.tablesIn(section.id);
        std::vector<TableRow> shown;
        // Counted before the filter applies, like the number of tables in the note: a section of
        // 14 tables with 8 running says so even if the filter leaves 6 rows.
        int running = 0;
        for (const DiningTable &table : tables) {
            const auto state = m_tables->constFind(table.id);
            running += state != m_tables->constEnd() && std::holds_alternative<RunningTable>(*state);
            if (passes(table, *m_tables, m_filter, !m_isTouch))
                shown.push_back({.id = table.id, .table = valuesOf(table)});
        }
        if (shown.empty())
            continue;
        // The section row keeps a pointer to this list. A std::map doesn't move its entries when
        // others are added, which a hash or a vector might do, so the pointer stays good as
        // sections come in.
        RowList<TableRow> &rows = m_rows[section.id];
        rows.show(std::move(shown));
        QString note = tableCountText(tables.size());
        if (running > 0)
            note += QStringLiteral(" · %1 running").arg(running);
        sections.push_back({.id = section.id, .name = section.name, .note = note, .tables = &rows});
    }
    m_sections.show(std::move(sections));
    emit changed();
}

bool TablesController::isClosed(const DiningTable &table) const
{
    // Only the touch interface treats a table as closed. One that is out of service but still has
    // a state doesn't count as closed, so its guests can be served and billed to the end.
    return m_isTouch && table.outOfService && !m_tables->contains(table.id);
}

QVariantMap TablesController::valuesOf(const DiningTable &table) const
{
    const auto found = m_tables->constFind(table.id);
    const TableState *state = found == m_tables->constEnd() ? nullptr : &*found;
    const auto *joined = state ? std::get_if<JoinedTable>(state) : nullptr;
    const RunOrder *order = orderAt(table.id, *m_tables);
    // An order outweighs being out of service. The tones below are indexed by Look, so they must
    // stay in the order of that enum: Free, Running, Billed, Closed.
    const Look look = order ? (order->isBilled() ? Billed : Running) : isClosed(table) ? Closed : Free;
    static constexpr Tint::Kind tones[] = {Tint::Neutral, Tint::Success, Tint::Warning, Tint::Neutral};
    QVariantMap values{{"tableId", table.id}, {"name", table.name}, {"look", look}, {"tone", tones[look]}, {"joined", joinedText(*m_floor, state)},
                       {"mainTable", joined ? joined->to : table.id}, {"seats", int(table.seats.value_or(0))}, {"called", m_calls->contains(table.id)},
                       {"qr", m_ordering.contains(table.id)}, {"merged", joined || (order && !order->joined.isEmpty())}};
    if (!order) {
        values["status"] = joined ? "" : look == Closed ? "Out of service" : "Free";
        values["detail"] = joined ? "" : table.seats ? QStringLiteral("%1 seats").arg(*table.seats) : " ";
        return values;
    }
    const Progress progress = Progress::of(*order);
    values["ready"] = progress.ready > 0 && !order->isBilled();
    values["saved"] = !joined && !order->held.isEmpty();
    // A joined table may come with an order as well. It stops here, so that the amount and the
    // progress stand at the main table and not twice on the floor.
    if (joined)
        return values;
    const Rounding rounding = BillingSettings::of(*restaurant()).rounding;
    const qint64 open = providers().get<Clock>()->seconds() - order->opened();
    QStringList details;
    // Worth telling only while the serving is under way: with 2 served and 3 to go it says "2
    // served", with nothing served or nothing left it says nothing.
    if (!order->isBilled() && progress.served > 0 && progress.toServe() > 0)
        details << QStringLiteral("%1 served").arg(progress.served);
    // Before the first KOT the status itself tells how many items are saved, so they are counted
    // here only once something has been sent.
    if (!order->isBilled() && !order->held.isEmpty() && !order->kots.isEmpty())
        details << QStringLiteral("%1 not sent").arg(heldCount(*order));
    values["amount"] = order->kots.isEmpty() && !order->isBilled() ? QStringLiteral("Not sent") : money(order->currentTotal(rounding));
    values["status"] = order->isBilled() ? QStringLiteral("Bill printed") : order->kots.isEmpty() ? itemsText(heldCount(*order)) + " saved" : progress.text();
    // Has to be joined before "detail", which appends the elapsed time to the same list: "2
    // served" here becomes "2 served · " and the time there.
    values["short"] = details.join(QStringLiteral(" · "));
    values["elapsed"] = elapsedText(open);
    values["since"] = shortElapsedText(open);
    values["detail"] = (details << elapsedText(open)).join(QStringLiteral(" · "));
    return values;
}

QString TablesController::subtitle() const
{
    qint64 running = 0, total = 0;
    const Restaurant *now = m_isOpen ? restaurant() : nullptr;
    const Rounding rounding = now ? BillingSettings::of(*now).rounding : Rounding();
    for (const TableState &state : *m_tables) {
        // Joined tables hold another kind of state and are passed over, so a party at three merged
        // tables counts as one running table and its total is added once.
        if (const auto *table = std::get_if<RunningTable>(&state)) {
            ++running;
            total += table->order.currentTotal(rounding);
        }
    }
    return running > 0 ? QStringLiteral("%1 running · %2").arg(QString::number(running), money(total)) : QStringLiteral("Seat guests and run dine-in bills");
}

void TablesController::setFilter(int filter)
{
    m_filter = TableFilter(filter);
    update();
}

QVariantList TablesController::filters() const
{
    QVariantList filters;
    for (size_t i = 0; i < allFilters.size(); ++i)
        filters << QVariantMap{{"value", int(i)}, {"text", QStringLiteral("%1 · %2").arg(tableFilterLabel(allFilters[i])).arg(m_counts[i])}};
    return filters;
}

int TablesController::bookings() const
{
    return m_isOpen ? int(bookingsToMind(*m_bookings, providers().get<Clock>()->now())) : 0;
}

QString TablesController::waiting() const
{
    QStringList calling;
    for (const QString &table : m_calls->keys())
        calling << m_floor->nameOf(table);
    // Sorted by name, so that the text doesn't depend on the order in which the calls are stored.
    // It is plain text order: "T10" comes before "T2".
    calling.sort();
    return guestsText(m_orders.size(), calling);
}

// Whoever presses a table goes to its guests, whatever opens then.
void TablesController::answerCall(const QString &tableId)
{
    // The lambda captures nothing and takes its arguments by value, because the coroutine can go
    // on after this function has returned and the page is gone. Captures would die with the
    // lambda, and a reference to the id with its owner.
    const auto answer = [](std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString table) -> Task<> {
        co_await orders->change(restaurantId, clearCall, table);
    };
    if (canBill() && m_calls->contains(tableId))
        launch(answer(providers().get<OrdersRepository>(), m_restaurantId, tableId));
}

void TablesController::open(const QString &tableId)
{
    answerCall(tableId);
    const DiningTable *table = m_floor->tables.find(tableId);
    const auto state = m_tables->constFind(tableId);
    // Whatever occupies the table comes first: a joined table leads to the main one, where the
    // order is. The later branches may therefore take the table to be empty.
    if (state != m_tables->constEnd()) {
        const auto *joined = std::get_if<JoinedTable>(&*state);
        emit chosen(joined ? joined->to : tableId);
    } else if (table && isClosed(*table)) {
        showToast(this, table->name + " is out of service. Long-press it to bring it back.");
    } else if (table && m_ordering.contains(tableId)) {          // its guests have
        review();
    } else if (table && may("bill", "take orders")) {
        emit ordering(QVariant::fromValue(BillStart{.mode = TableKot{.tableId = tableId, .title = table->name}}));
    }
}

QVariantMap TablesController::optionsOf(const QString &tableId) const
{
    const DiningTable *table = m_shown.tables.find(tableId);
    if (!table)
        return {};
    const auto state = m_tables->constFind(tableId);
    // A merged table is busy but has no running order of its own. That pair, busy without
    // `running`, is what yields "Merged" below.
    const bool isBusy = state != m_tables->constEnd(), closed = isClosed(*table), mayManage = canManage();
    const auto *running = isBusy ? std::get_if<RunningTable>(&*state) : nullptr;
    const RunOrder *order = orderAt(tableId, *m_tables);
    const FloorSection *section = m_floor->sections.find(table->sectionId);
    QStringList details;
    if (section)
        details << section->name;
    if (table->seats)
        details << QStringLiteral("%1 seats").arg(*table->seats);
    if (order)
        details << money(order->currentTotal(BillingSettings::of(*restaurant()).rounding));
    // "closed" is asked first and can't coincide with "busy", since isClosed() demands a table
    // without a state. Service can be changed for an empty table, not for one with guests or one
    // that is merged.
    QVariantMap options{{"tableId", tableId}, {"title", "Table " + table->name}, {"detail", details.join(QStringLiteral(" · "))}, {"closed", closed}, {"busy", isBusy},
                        {"state", closed ? "Out of service" : isBusy && !running ? "Merged" : running && running->order.isBilled() ? "Bill printed" : running ? "Running" : "Free"},
                        {"tone", closed || (isBusy && !running) ? Tint::Neutral : running && running->order.isBilled() ? Tint::Warning : Tint::Success},
                        {"mayChange", mayManage && (closed || !isBusy)}};
    options["serviceHint"] = !mayManage ? "Ask an owner or manager" : closed ? "Staff and guests can use it again"
                           : isBusy ? "Bill or move its order first" : "It can't be opened, and its QR takes no orders";
    return options;
}

void TablesController::setOutOfService(const QString &tableId, bool isOut)
{
    const DiningTable *table = m_floor->tables.find(tableId);
    if (table && may("floor", "change tables"))
        launch(changeService(this, *table, isOut));
}

Task<> TablesController::changeService(QPointer<TablesController> self, DiningTable table, bool isOut)
{
    const auto orders = self->providers().get<OrdersRepository>();
    // The leading :: picks the free function that makes the change, not the method of the same
    // name. The table was passed by value and the page is checked afterwards, as it may have
    // closed during the wait; the change is made regardless, only the toast is dropped.
    co_await orders->change(self->m_restaurantId, ::setOutOfService, table.id, isOut);
    if (self)
        showToast(self, table.name + (isOut ? " is out of service" : " is back in service"), ToastKind::Success);
}

void TablesController::review()
{
    if (restaurant())
        launch(reviewGuestOrders(this, *restaurant()));
}

TILLORA_QML_TYPE("Tillora.Pages", TablesController)
#include "moc_tables_controller.cpp"
