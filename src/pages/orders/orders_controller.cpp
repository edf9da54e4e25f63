/*
 * Keeps the orders page on one business day: its bills are followed live, made into rows, and
 * narrowed by search and filter, while the running tables fill a second list. start() sets up the
 * live sources; after that update() settles the day, moves the queries to it through followDay,
 * and rebuilds both lists. showBills keeps the rows of the whole day, so a new search or filter
 * needs only showChosen. Opening a day also launches load, which asks the repository for it when
 * bills are missing; until the day is whole, sums read "…".
 */
#include "pages/orders/orders_controller.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/bill_numbers.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_repository.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/orders/bill_look.h"
#include "pages/widgets/brand.h"

namespace {

// The place of a filter here is also its place in m_counts, which has four entries; the two have
// to grow together.
constexpr std::array stateFilters{BillFilter::All, BillFilter::Paid, BillFilter::Unpaid, BillFilter::Cancelled};
constexpr std::array kindFilters{BillFilter::Billing, BillFilter::Takeaway, BillFilter::Delivery, BillFilter::DineIn};

QString countText(qint64 count, const char *what)
{
    // Only a count of exactly 1 goes without the s: "0 bills", "1 bill", "2 bills".
    return QStringLiteral("%1 %2%3").arg(QString::number(count), QLatin1String(what), count == 1 ? QString() : QStringLiteral("s"));
}

// Of days whose bills are all here.
std::shared_ptr<Live<QMap<int, BillSummary>>> sumsOf(Providers &providers, const QString &restaurantId, const QList<int> &days, int today)
{
    // Captures copies, since the query is run again after this function has returned. A missing
    // day gets no entry at all, which sumText tells apart from a day that is here with a count of
    // zero.
    const auto query = [=](Tx &tx) {
        const QList<int> missing = missingDays(tx, restaurantId, days, today);
        QMap<int, BillSummary> sums;
        for (const int day : days)
            if (!missing.contains(day))
                sums[day] = summarise(billsOfDay(tx, restaurantId, day));
        return sums;
    };
    // Two topics are watched because the answer rests on both: on the bills, and on which days are
    // whole.
    return providers.get<AppDatabase>()->watch({docsTopic(restaurantId, DocKind::bill), wholeDaysTopic(restaurantId)}, query);
}

std::shared_ptr<Live<bool>> isWhole(Providers &providers, const QString &restaurantId, int day, int today)
{
    const auto query = [=](Tx &tx) { return missingDays(tx, restaurantId, {day}, today).isEmpty(); };
    return providers.get<AppDatabase>()->watch({wholeDaysTopic(restaurantId)}, query);
}

QString detailOf(const RunOrder &order, qint64 now)
{
    QStringList parts{QStringLiteral("Dine-in"), countText(order.kots.size(), "KOT"), elapsedText(now - order.opened())};
    if (order.isBilled())
        parts << QStringLiteral("Bill printed");
    return parts.join(QStringLiteral(" · "));
}

}

static QString detailOf(const Bill &bill, const QString &tokenPrefix)
{
    QStringList parts;
    if (bill.tableLabel)                     // first: it says whose bill it is, and the line may be cut
        parts << *bill.tableLabel;
    parts << billTime(bill.createdAt) << bill.typeLabel();
    if (bill.token)
        parts << tokenText(tokenPrefix, *bill.token);
    parts << itemsText(bill.itemCount());
    return parts.join(QStringLiteral(" · "));
}

BillRow billRowOf(const Bill &bill, const QString &symbol, const QString &tokenPrefix)
{
    const BillState state = stateOf(bill);
    return {.billId = bill.id,
            .number = bill.number,
            .time = billTime(bill.createdAt),
            .order = billOrderText(bill, tokenPrefix, {}),
            .detail = detailOf(bill, tokenPrefix),
            .status = state.text,
            .total = formatPaise(bill.total, symbol),
            .brand = bill.platform ? brandColour(bill.platform->name) : QString(),
            .type = int(bill.type),
            .items = int(bill.itemCount()),
            .tone = tintOf(state.tone),
            .unsent = bill.pending,
            .cancelled = bill.status == BillStatus::Voided};
}

void OrdersController::start()
{
    m_today = m_day = todayNow();
    followRestaurant();
    followMinutes();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    // m_followed is still 0 here, so a real day differs from it and gets followed. m_day and
    // m_today have to be set before, as the queries are made with them.
    followDay();
    update();
}

int OrdersController::todayNow() const
{
    const Restaurant *now = restaurant();
    // Without a restaurant there is no start of day to reckon with, so the last known day stays.
    return now ? businessDay(providers().get<Clock>()->now(), now->dayStartMinutes()) : m_today;
}

void OrdersController::followDay()
{
    // update() comes by here each time; the queries are made anew only when the day is another
    // one.
    if (m_followed == m_day)
        return;
    m_followed = m_day;
    // A bill of the day before is not in the new list, so it is let go, unless the page is busy
    // with it.
    if (!m_keepsBill)
        m_shownBill.clear();
    follow(m_isWhole, isWhole(providers(), m_restaurantId, m_day, m_today));
    follow(m_bills, billsOfDayProvider(providers(), m_restaurantId, m_day));
}

void OrdersController::fetch()
{
    RestaurantPage::fetch();
    update();
}

void OrdersController::update()
{
    if (!restaurant() || isHidden())
        return;                              // the program leaves a page without one at once
    const int today = todayNow();
    // Has to be asked before m_today is overwritten, as isToday() compares the two old values.
    // When a new day begins, a page that showed the current day moves along, and one that showed
    // an older day stays there.
    if (isToday())
        m_day = today;                       // a page may stay open overnight
    m_today = today;
    followDay();
    showBills();
    showTables();
    RestaurantPage::update();
}

void OrdersController::showBills()
{
    const QString symbol = currencySymbol(restaurant()->currencyCode()), tokenPrefix = BillingSettings::of(*restaurant()).tokenPrefix;
    const SeatedBills places = placesOfBills(*m_tables, *m_floor);
    // Gathers what the rows depend on besides the bills themselves: symbol, prefix, and the title
    // of a table where it differs from the label saved on the bill. A table that is renamed, or a
    // party that moves, thus changes the look even though no bill did.
    QStringList look{symbol, tokenPrefix};
    for (const Bill &bill : *m_bills)
        if (const auto now = places.find(bill.id); now != places.end() && now->title != bill.tableLabel)
            look << bill.id << now->title;
    // The copy in m_rowsOf shares its data with the live list until a new result replaces that, so
    // this compares no bills one by one.
    if (!m_bills->shared().isSharedWith(m_rowsOf.shared()) || look != m_look) {   // else it was something else that changed
        m_rowsOf = *m_bills;
        m_look = look;
        m_all.clear();
        // One row for each bill, in the same order: showChosen finds the bill of row i at place i
        // of m_rowsOf.
        for (const Bill &bill : m_rowsOf)
            m_all.push_back(billRowOf(atItsTable(bill, places), symbol, tokenPrefix));
        // Summed over the whole day, so search and filter don't alter the amount in the titles.
        m_summary = summarise(m_rowsOf);
    }
    // Runs even when no row was rebuilt, since the bill on show may have to change after the page
    // has set it free.
    showChosen();
}

// Those that the search and the filter let through.
void OrdersController::showChosen()
{
    const BillSearch search(m_search);
    const BillList &bills = m_rowsOf;
    std::vector<BillRow> shown;
    m_counts = {};
    for (size_t i = 0; i < m_all.size(); ++i) {
        const Bill &bill = bills[qsizetype(i)];
        if (!search.finds(bill))
            continue;
        // Counted after the search but before the filter, so each state tells what choosing it
        // would show. With 3 paid and 2 unpaid bills found, the counts stay 3 and 2 while only the
        // unpaid ones are listed.
        for (size_t state = 0; state < stateFilters.size(); ++state)
            m_counts[state] += passes(bill, stateFilters[state]);
        if (passes(bill, m_filter))
            shown.push_back(m_all[i]);
    }
    const auto has = [&shown](const QString &id) { return std::ranges::find(shown, id, &BillRow::billId) != shown.end(); };
    // The bill that was chosen by hand wins whenever it is listed, and so comes back once a filter
    // that hid it is lifted. Next the one on show stays, and only then the first row is taken.
    if (has(m_chosen))
        m_shownBill = m_chosen;
    else if (!m_keepsBill && !has(m_shownBill))   // what is being read stays when new bills arrive
        m_shownBill = shown.empty() ? QString() : shown.front().billId;
    // Last, because it moves the rows away that the lookups above still read.
    m_rows.show(std::move(shown));
}

void OrdersController::showTables()
{
    // In seconds, and read anew at each update so that the elapsed times of the tables move on.
    const qint64 now = providers().get<Clock>()->seconds();
    const Rounding rounding = BillingSettings::of(*restaurant()).rounding;
    std::vector<RunningRow> rows;
    for (const auto &[tableId, order] : runningOrders(*m_tables))
        rows.push_back({.tableId = tableId,
                        .initials = tableInitials(*m_floor, tableId),
                        .title = tableTitle(*m_floor, tableId, *order),
                        .detail = detailOf(*order, now),
                        .due = money(order->currentTotal(rounding))});
    m_tableRows.show(std::move(rows));
}

QString OrdersController::subtitle() const
{
    // The sum is held back until the day is whole; a part of it would look like the takings of the
    // day.
    return m_running ? QStringLiteral("Running now") : billDayLabel(m_day, m_today) + QStringLiteral(" · ") + (*m_isWhole ? money(m_summary.sum) : QStringLiteral("…"));
}

QString OrdersController::runningLabel() const
{
    const auto count = m_tableRows.rows().size();
    return count == 0 ? QStringLiteral("Running") : QStringLiteral("Running · %1").arg(count);
}

QString OrdersController::day() const
{
    const QStringList sums = *m_isWhole ? QStringList{countText(m_summary.count, "bill"), money(m_summary.sum)} : QStringList("…");
    return (QStringList(billDayLabel(m_day, m_today)) + sums).join(QStringLiteral(" · "));
}

QVariantList OrdersController::states() const
{
    QVariantList all;
    // A count of -1 stands for a day that isn't whole, where the bills at hand would give too low
    // a number.
    for (size_t i = 0; i < stateFilters.size(); ++i)
        all << QVariantMap{{"value", int(stateFilters[i])}, {"text", billFilterLabel(stateFilters[i])}, {"count", *m_isWhole ? m_counts[i] : -1}};
    return all;
}

QVariantList OrdersController::kinds() const
{
    QVariantList all;
    for (const BillFilter filter : kindFilters)
        all << QVariantMap{{"value", int(filter)}, {"text", billFilterLabel(filter)}};
    return all;
}

QVariantList OrdersController::examples() const
{
    const auto example = [this](const char *what, qint64 paise, const char *detail) {
        return QVariantMap{{"title", what + QStringLiteral(" · ") + money(paise)}, {"detail", detail}};
    };
    if (m_running)
        return {example("Table 4", 64000, "Dine-in · 12 min"), example("Takeaway #12", 32000, "Takeaway · 5 min"), example("Delivery #3", 89000, "Delivery · 20 min")};
    // Examples would suggest an empty day, and that isn't known yet.
    if (!*m_isWhole)
        return {};
    return {example("INV-012", 64000, "Takeaway · 2:05 PM"), example("INV-011", 32000, "Billing · 1:48 PM"), example("INV-010", 89000, "Delivery · 1:30 PM")};
}

QString OrdersController::whyEmpty() const
{
    const QString typed = m_search.trimmed();
    // Gives the message that load kept for this day, or an empty text when nothing has failed.
    if (!*m_isWhole)
        return m_failures.value(m_day);
    return typed.isEmpty() ? QStringLiteral("Bills saved on any device of this restaurant show up here.") : "No bill of this day matches \"" + typed + "\".";
}

void OrdersController::setSearch(const QString &text)
{
    m_search = text;
    // Forgetting the shown bill lets the first match take its place. m_chosen is left alone, so a
    // bill chosen by hand stays on show if it still matches.
    m_shownBill.clear();
    showChosen();
    emit changed();
}

void OrdersController::setFilter(int filter)
{
    m_filter = BillFilter(filter);
    m_shownBill.clear();
    showChosen();
    emit changed();
}

void OrdersController::choose(const QString &billId)
{
    // Setting both shows the bill at once and lets showChosen prefer it later.
    m_chosen = m_shownBill = billId;
    emit changed();
}

// The page gives the bill free while its values change; what follows from that waits until they are told.
void OrdersController::setKeepsBill(bool keeps)
{
    // exchange stores the new value and hands back the old one, so an update is queued only on the
    // step from true to false.
    if (std::exchange(m_keepsBill, keeps) && !keeps)
        QMetaObject::invokeMethod(this, &OrdersController::update, Qt::QueuedConnection);
}

void OrdersController::go(int days)
{
    // Any other number counts from the day on show and not from today: -1 is the day before that
    // one.
    openDay(days == 0 ? m_today : shiftedDay(m_day, days));
}

void OrdersController::openDay(int day)
{
    m_day = day;
    m_chosen.clear();
    // What is already here shows at once; load then finds out whether bills are missing and asks
    // for them.
    update();
    launch(load(this, day));
}

// Static, and handed a QPointer, because the page may be closed during any wait; it has to be
// tested after each co_await before it is used again.
Task<> OrdersController::load(QPointer<OrdersController> page, int day)
{
    const auto isMissing = [id = page->m_restaurantId, today = page->m_today, day](Tx &tx) { return !missingDays(tx, id, {day}, today).isEmpty(); };
    // Ends when nothing is missing, when the page is gone, or when this day is being loaded
    // already. The page is tested before m_loading is touched.
    if (!co_await page->providers().get<AppDatabase>()->read(isMissing) || !page || page->m_loading.contains(day))
        co_return;
    // Marks the day as loading or not, and tells it. The casts give both branches the same type,
    // void.
    const auto turn = [page, day](bool on) {
        if (!page)
            return;
        on ? (void)page->m_loading.insert(day) : (void)page->m_loading.erase(day);
        emit page->changed();
    };
    page->m_failures.remove(day);
    turn(true);
    // Runs however the function is left. On a failure that is after the message has been stored,
    // so the signal that ends the loading also brings the reason.
    const auto loaded = qScopeGuard([turn] { turn(false); });
    try {
        co_await page->providers().get<OrdersRepository>()->loadDay(page->m_restaurantId, day);
    } catch (...) {
        if (page)
            page->m_failures[day] = messageOf(std::current_exception());
        // Thrown on, so whoever launched this learns of the failure too.
        throw;
    }
}

void OrdersController::pickDay()
{
    launch(askDay(this));
}

Task<> OrdersController::askDay(QPointer<OrdersController> page)
{
    const int today = page->m_today, weekAgo = shiftedDay(today, -7);
    page->follow(page->m_sums, sumsOf(page->providers(), page->m_restaurantId, {today, shiftedDay(today, -1), weekAgo}, today));
    // Not waited for, so the dialog opens at once; the caption of that day reads "…" until its
    // bills are here.
    page->launch(load(page, weekAgo));
    auto *form = new DayForm({.title = QStringLiteral("Show bills of"), .selected = dayDate(page->m_day), .today = dayDate(today),
                              .caption = [page](QDate day) { return page ? page->sumText(dayKey(day)) : QString(); }});
    // Sums that arrive while the dialog is open reach its captions through this.
    connect(page, &RestaurantPage::changed, form, &DayForm::changed);
    const auto day = co_await askForm<QDate>(page, "DayDialog", form);
    if (!page)
        co_return;
    // The sums are needed only while the dialog is open, so their query is let go whether or not a
    // day was picked.
    page->m_sums = {};
    if (day)
        page->openDay(dayKey(*day));
}

QString OrdersController::sumText(int day) const
{
    // No entry means that the sum isn't known; an entry with a count of zero is a day without
    // bills.
    const auto found = m_sums->constFind(day);
    if (found == m_sums->constEnd())
        return QStringLiteral("…");
    const BillSummary &sum = *found;
    return sum.count == 0 ? QStringLiteral("No bills\n—") : countText(sum.count, "bill") + '\n' + money(sum.sum);
}

TILLORA_QML_TYPE("Tillora.Pages", OrdersController)
#include "moc_orders_controller.cpp"
