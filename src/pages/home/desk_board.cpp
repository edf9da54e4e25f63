/*
 * Fills the desktop's home with rows for running tables, latest bills, guest orders and the duties
 * of this PC, and with the figures above them. start() hooks up the print station and the local
 * network, whose signals call update(); arrange() then rebuilds each part from the live data. Each
 * show method makes its complete list anew and hands it to a RowList. The count of open tables
 * passes from showTables() to showFigures() through m_open.
 */
#include "pages/home/desk_board.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/bill_numbers.h"
#include "features/billing/billing_settings.h"
#include "features/data/live_records.h"
#include "features/lan/lan_controller.h"
#include "features/orders/bill_texts.h"
#include "features/printing/print_station_worker.h"
#include "features/selling/cart_notes.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include "pages/widgets/tint.h"
#include <QLocale>
#include <cmath>

namespace {

constexpr qsizetype latest = 5;
// The position is the filter's number, in setFilter() as in filters() and nothingOpen().
// showTables() relies on All and Dine-in being 0 and 1.
const QStringList filterNames{"All", "Dine-in", "Takeaway", "Delivery"};

// What stands out about a bill; most have nothing.
std::pair<QString, Tint::Kind> badgeOf(const Bill &bill)
{
    // The first match wins, so the order is the rank: a cancelled bill that is also not synced yet
    // reads Cancelled.
    if (bill.status == BillStatus::Voided)
        return {"Cancelled", Tint::Danger};
    if (bill.status == BillStatus::Unpaid)
        return {"Payment pending", Tint::Warning};
    if (bill.pending)
        return {"Not synced yet", Tint::Info};
    // Without an edit the badge is empty.
    return {bill.editCount > 0 ? "Edited" : "", Tint::Neutral};
}

QString dishesOf(const QrOrder &order)
{
    QStringList dishes;
    // Whole quantities have no decimals, others have two: 2 gives "2 ×" and 1.5 gives "1.50 ×".
    for (const BillLine &line : order.lines)
        dishes << QString::number(line.qty, 'f', line.qty == std::trunc(line.qty) ? 0 : 2) + " × " + line.name + (line.variant ? " (" + *line.variant + ')' : QString());
    return dishes.join(" · ");
}

}

void DeskBoard::start()
{
    // Both services must be there before the base starts, because arrange() uses them without a
    // test for null.
    m_station = providers().get<PrintStationWorker>();
    connect(m_station.get(), &PrintStationWorker::changed, this, &DeskBoard::update);
    m_lan = providers().get<LanController>();
    connect(m_lan.get(), &LanController::changed, this, &DeskBoard::update);
    HomeBoard::start();
}

void DeskBoard::arrange()
{
    // Remembers the current restaurant and compares it with the one before, so the menu is
    // followed anew only when the restaurant changes and not on each update.
    if (std::exchange(m_menuOf, m_restaurantId) != m_restaurantId)
        follow(m_menu, menuProvider(providers(), m_restaurantId));
    // Must come before showFigures(), which shows the m_open counted here.
    showTables();
    showBills();
    showGuests();
    showDuties();
    showFigures();
}

void DeskBoard::showFigures()
{
    const auto figure = [](const char *label, const QString &value) { return QVariantMap{{"label", label}, {"value", value}}; };
    // While data is still being fetched, a count would look final though it is not, so dots take
    // its place.
    const auto known = [this](const QString &value) { return isFetching() ? QStringLiteral("…") : value; };
    const QString running = known(QString::number(m_open));
    QVariantList figures{figure("Running tables", running)};
    // Those who may not see sales keep the single figure for running tables.
    if (seesSales())
        figures = {figure("Today's sales", sales()), figure("Bills", known(QString::number(billCount()))), figure("Running", running), figure("Avg bill", known(averageBill()))};
    // Stores the new figures and compares them with the old, so the signal is sent only when a
    // label or value differs.
    if (std::exchange(m_figures, figures) != figures)
        emit figuresChanged();
}

void DeskBoard::showTables()
{
    const auto running = runningOrders(*m_tables);
    const qint64 now = providers().get<Clock>()->seconds();
    const Rounding rounding = BillingSettings::of(*restaurant()).rounding;
    std::vector<HomeRow> rows;
    for (const auto &[tableId, order] : running) {
        const auto kots = order->kots.size();
        // The plural follows the count: 1 gives "1 KOT" and 3 gives "3 KOTs", followed by the time
        // since the order was opened. The total is rounded by the restaurant's billing settings.
        rows.push_back({.id = tableId,
                        .initials = tableInitials(*m_floor, tableId),
                        .title = tableTitle(*m_floor, tableId, *order),
                        .detail = QStringLiteral("%1 KOT%2 · %3").arg(QString::number(kots), kots == 1 ? "" : "s", elapsedText(now - order->opened())),
                        .badge = order->isBilled() ? "Bill printed" : "",
                        .tone = Tint::Success,
                        .amount = money(order->currentTotal(rounding))});
    }
    // Counted before the filter empties the rows, so the figure stays the same under Takeaway and
    // Delivery, which are 2 and 3.
    m_open = int(rows.size());
    if (m_filter > 1)                        // tables have neither
        rows.clear();
    m_tableRows.show(std::move(rows));
}

void DeskBoard::showBills()
{
    const QString tokenPrefix = BillingSettings::of(*restaurant()).tokenPrefix;
    std::vector<HomeRow> rows;
    // The filter does not apply to bills.
    for (const Bill &bill : m_bills->first(latest)) {
        const auto [badge, tone] = badgeOf(bill);
        QStringList details{billTime(bill.createdAt), bill.typeLabel()};
        if (bill.token)
            details << tokenText(tokenPrefix, *bill.token);
        details << itemsText(bill.itemCount());
        // A cancelled bill stays in the list with its amount struck through.
        rows.push_back({.id = bill.id, .initials = {}, .title = bill.number, .detail = details.join(" · "), .badge = badge, .tone = tone,
                        .amount = money(bill.total), .struck = bill.status == BillStatus::Voided});
    }
    m_billRows.show(std::move(rows));
}

void DeskBoard::showGuests()
{
    std::vector<GuestRow> rows;
    for (const QrOrder &order : m_orders) {
        QStringList who{order.name, order.phoneText()};
        // An empty text equals QString(), so missing parts are removed here and leave no stray dot
        // when the rest is joined. The notes below are handled alike.
        who.removeAll(QString());
        QStringList notes{outOfStockText(order.lines, *m_menu), order.note ? "Note: " + *order.note : QString()};
        notes.removeAll(QString());
        // Until the tables have loaded, the plain name from the floor has to do.
        const QString where = m_tables.isReady() ? order.whereText(*m_floor, *m_tables) : "Table " + m_floor->nameOf(order.tableId);
        rows.push_back({.id = order.id, .table = where, .who = who.join(" · "), .dishes = dishesOf(order),
                        .note = notes.join(" · "), .amount = money(order.amount())});
    }
    m_guestRows.show(std::move(rows));
}

static DutyRow networkDuty(const LanState &lan)
{
    // Begins as the row for a network that is off; the branches replace tone, title and detail,
    // while id and setting stay. Hosting is tested first, then an error in hosting, and the link
    // to another host last.
    DutyRow duty{.id = "network", .tone = Tint::Neutral, .title = "Local network is off", .detail = "Keep devices in sync over Wi-Fi, even without internet", .setting = "network"};
    if (lan.isHosting) {
        // One peer reads "1 device", two read "2 devices"; the first address follows if there is
        // one.
        const QString devices = QStringLiteral("%1 %2").arg(lan.peers.size()).arg(lan.peers.size() == 1 ? "device" : "devices");
        std::tie(duty.tone, duty.title, duty.detail) = std::tuple(Tint::Success, "Local network host", lan.addresses.isEmpty() ? devices : devices + " · " + lan.addresses.first());
    } else if (!lan.hostError.isEmpty()) {
        std::tie(duty.tone, duty.title, duty.detail) = std::tuple(Tint::Danger, "Other devices can’t connect", lan.hostError);
    } else if (lan.link == LanLink::Connecting) {
        std::tie(duty.tone, duty.title, duty.detail) = std::tuple(Tint::Warning, "Looking for the host…", "Same Wi-Fi as the host?");
    } else if (lan.link == LanLink::Connected) {
        std::tie(duty.tone, duty.title, duty.detail) = std::tuple(Tint::Success, "Connected to the host", "Keeps billing over Wi-Fi without internet");
    }
    return duty;
}

void DeskBoard::showDuties()
{
    const StationStatus &station = m_station->status();
    // Off unless the status says otherwise. An error goes before active, so a station that is
    // active but has a problem shows the problem.
    DutyRow duty{.id = "station", .tone = Tint::Neutral, .title = "Print station off", .detail = "This PC prints only its own bills", .setting = "printers"};
    if (station.error)
        std::tie(duty.tone, duty.title, duty.detail) = std::tuple(Tint::Danger, "Print station problem", *station.error);
    else if (station.active)
        std::tie(duty.tone, duty.title, duty.detail) = std::tuple(Tint::Success, "Print station on",
            station.waiting > 0 ? QString::number(station.waiting) + " waiting to print" : QStringLiteral("Printing for other devices"));
    // The ids are fixed, so each duty keeps its key while its text changes.
    m_dutyRows.show({networkDuty(m_lan->state()), duty});
}

// The day that the figures belong to: after midnight it is still last evening's.
QString DeskBoard::date() const
{
    // The C locale gives English names for day and month, whatever the system's language. Empty
    // until there is a restaurant.
    return restaurant() ? QLocale::c().toString(dayDate(today()), u"dddd, d MMMM") : QString();
}

void DeskBoard::setFilter(int filter)
{
    m_filter = filter;
    // A signal alone would not do, as the table rows have to be built again for the new filter.
    update();
}

QVariantList DeskBoard::filters() const
{
    QVariantList all;
    for (int i = 0; i < filterNames.size(); ++i)
        all << QVariantMap{{"value", i}, {"text", filterNames[i]}};
    return all;
}

QString DeskBoard::nothingOpen() const
{
    // Filter 2 gives "No open takeaway orders". Any number other than 0 is used as an index into
    // the names.
    return m_filter == 0 ? QStringLiteral("No open orders") : "No open " + filterNames[m_filter].toLower() + " orders";
}

void DeskBoard::closeDay()
{
    // Closes nothing itself: once permission is given it only emits the day, and the receiver goes
    // on from there.
    if (may("day", "close the day"))
        emit closing(today());
}

TILLORA_QML_TYPE("Tillora.Pages", DeskBoard)
#include "moc_desk_board.cpp"
