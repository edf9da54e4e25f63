/*
 * Draws up the combined report of the outlets for a period, and exports it as a workbook. update()
 * works out the range of days; when that changes, the old figures go and load fetches new ones
 * into m_sales, or a message into m_error. The texts and bars are computed from m_sales whenever
 * they are read, mostly through shown(), which narrows it to the chosen outlet. An outlet with
 * another currency than this restaurant carries its own symbol; an empty symbol means the currency
 * of the page.
 */
#include "pages/outlets/outlet_report_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/sheets/write_xlsx.h"
#include "core/sort_stably.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/home/summary_texts.h"
#include "features/outlets/outlets_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/choices.h"

namespace {

constexpr qsizetype topDishes = 15, busiestHours = 3;

QString percentText(qint64 part, qint64 whole)
{
    // The whole must not be zero, which the callers test first. 1 of 3 gives 33.3%.
    return QString::number(double(part) * 100 / double(whole), 'f', 1) + '%';
}

double shareOfLargest(qint64 amount, qint64 largest)
{
    // A negative amount gets no bar, and where even the largest isn't above zero none has one.
    return largest > 0 ? std::clamp(double(amount) / double(largest), 0.0, 1.0) : 0;
}

QString hourText(int hour)
{
    // Takes 24 as well, since a span ends at hour + 1: the last hour of the day reads "11 pm – 12
    // am".
    return QString::number(hour % 12 == 0 ? 12 : hour % 12) + (hour % 24 < 12 ? " am" : " pm");
}

// Of equal hours the earlier one comes first.
QList<std::pair<QString, qint64>> busiest(const std::array<qint64, 24> &hours)
{
    // Sorts the hours themselves and not their amounts, so each is still known when its label is
    // made. Hours without sales are left out, and fewer than three may remain.
    QList<int> order;
    for (int hour = 0; hour < 24; ++hour)
        if (hours[size_t(hour)] > 0)
            order << hour;
    sortStably(order.begin(), order.end(), [&](int a, int b) { return hours[size_t(a)] > hours[size_t(b)]; });
    QList<std::pair<QString, qint64>> amounts;
    for (const int hour : order.mid(0, busiestHours))
        amounts.append({hourText(hour) + " – " + hourText(hour + 1), hours[size_t(hour)]});
    return amounts;
}

}

void OutletReportController::start()
{
    followRestaurant();
    followMinutes();
    update();
}

// A page that is left open goes on with the next day.
void OutletReportController::update()
{
    const Restaurant *now = restaurant();
    // Without a restaurant the range stays as it was, so nothing is loaded.
    const DayRange range = now ? reportRange(m_period, businessDay(providers().get<Clock>()->now(), now->dayStartMinutes())) : m_range;
    if (range != m_range) {
        m_range = range;
        // Dropped before the new load, so the figures of one period never stand under another.
        // refresh() by itself leaves them on show until new ones come.
        m_sales.reset();
        refresh();
    }
    RestaurantPage::update();
}

void OutletReportController::refresh()
{
    launch(load(this, m_range));
}

Task<> OutletReportController::load(QPointer<OutletReportController> self, DayRange range)
{
    // Numbers this load, so that it can tell after the wait whether a later one has begun.
    const int load = ++self->m_load;
    self->m_loading = true;
    self->m_error.clear();
    emit self->changed();
    std::optional<QList<OutletSales>> sales;
    QString error;
    try {
        sales = co_await self->providers().get<OutletsRepository>()->report(range);
    } catch (...) {
        // Kept in a local, as the page may be gone by now. The failure ends here and becomes a
        // text on the page.
        error = messageOf(std::current_exception()) + " Combined reports need the internet.";
    }
    // If load 2 starts while load 1 waits, the answer to 1 finds m_load at 2 and is dropped. It
    // leaves m_loading alone too, which by then belongs to load 2.
    if (!self || self->m_load != load)
        co_return;
    const SignedIn *now = self->providers().get<SessionController>()->whoIsSignedIn();
    if (sales)
        for (OutletSales &outlet : *sales) {
            const Restaurant *of = now ? now->account.restaurantById(outlet.id) : nullptr;
            // The symbol is set only where the currencies differ. Sums by day, percentages and
            // bars rely on it being empty for outlets that can be compared.
            if (of && self->restaurant() && of->currencyCode() != self->restaurant()->currencyCode())
                outlet.symbol = currencySymbol(of->currencyCode());
        }
    // After a failure the earlier figures, if there are any, stay beside the message.
    if (sales)
        self->m_sales = std::move(sales);
    self->m_error = error;
    self->m_loading = false;
    emit self->changed();
}

QVariantList OutletReportController::periods() const
{
    // The leading colons are needed: inside the class, choices() would be found in place of the
    // function that makes the list.
    return ::choices(allReportPeriods, &reportPeriodLabel);
}

void OutletReportController::setPeriod(int period)
{
    m_period = ReportPeriod(period);
    update();
}

QVariantList OutletReportController::choices() const
{
    // With a single outlet there is nothing to choose between.
    if (!m_sales || m_sales->size() < 2)
        return {};
    QVariantList all{QVariantMap{{"value", ""}, {"text", "All outlets"}}};
    for (const OutletSales &outlet : *m_sales)
        all << QVariantMap{{"value", outlet.id}, {"text", outlet.name}};
    return all;
}

void OutletReportController::setOutlet(const QString &id)
{
    // Needs no new load, as m_sales holds every outlet; the views are only narrowed.
    m_outlet = id;
    emit changed();
}

QList<OutletSales> OutletReportController::shown() const
{
    // Works on a copy, so m_sales keeps the others. An id that isn't in the report leaves an empty
    // list.
    QList<OutletSales> outlets = m_sales.value_or(QList<OutletSales>());
    if (!m_outlet.isEmpty())
        outlets.removeIf([this](const OutletSales &outlet) { return outlet.id != m_outlet; });
    return outlets;
}

QString OutletReportController::money(qint64 paise) const
{
    // A single outlet is shown in its own currency, several together in that of the page.
    const QList<OutletSales> outlets = shown();
    return outlets.size() == 1 ? moneyOf(outlets.first(), paise) : RestaurantPage::money(paise);
}

QString OutletReportController::moneyOf(const OutletSales &outlet, qint64 paise) const
{
    return outlet.symbol.isEmpty() ? RestaurantPage::money(paise) : formatPaise(paise, outlet.symbol);
}

QString OutletReportController::nameOf(const QString &outletId) const
{
    for (const OutletSales &outlet : m_sales.value_or(QList<OutletSales>()))
        if (outlet.id == outletId)
            return outlet.name;
    return outletId;
}

QVariantMap OutletReportController::sum() const
{
    const OutletFigures totals = chainTotals(shown());
    QVariantList figures{QVariantMap{{"text", "Expenses"}, {"value", money(totals.expenses)}, {"detail", "Recorded at the outlets"}},
                         QVariantMap{{"text", "Sales less expenses"}, {"value", money(totals.net - totals.expenses)}, {"lost", totals.net < totals.expenses}}};
    if (totals.cancelled > 0)
        figures << QVariantMap{{"text", "Cancelled bills"}, {"value", money(totals.cancelledAmount)}, {"detail", QStringLiteral("%1 cancelled, not in sales").arg(totals.cancelled)}};
    return {{"text", m_outlet.isEmpty() ? QStringLiteral("All outlets") : nameOf(m_outlet)},
            {"value", money(totals.net)},
            {"detail", counted(totals.bills, "bill") + " · average " + money(totals.average())},
            {"figures", figures}};
}

QString OutletReportController::unpaid() const
{
    const OutletFigures totals = chainTotals(shown());
    return totals.unpaid > 0 ? QStringLiteral("Unpaid bills %1 · %2 printed, not paid yet").arg(money(totals.unpaidAmount)).arg(totals.unpaid) : QString();
}

QVariantList OutletReportController::parts() const
{
    if (!m_sales)
        return {};
    const OutletFigures totals = chainTotals(shown());
    QVariantList parts;
    // A comparison makes sense only while all outlets are shown, and a list by day only when the
    // range has more than one.
    if (m_outlet.isEmpty())
        parts << byOutlet(totals);
    if (!m_range.isDay())
        parts << byDay();
    parts << bars("Payments", totals.payments, "No payments.") << bars("Order types", totals.orderTypes, "No sales.") << dishes(totals);
    if (const auto hours = busiest(totals.hours); !hours.isEmpty())
        parts << bars("Busiest hours", hours, {});
    parts << stock();
    return parts;
}

QVariantMap OutletReportController::byOutlet(const OutletFigures &totals) const
{
    QList<OutletSales> outlets = *m_sales;                   // those with another currency come last, and have no bars
    // Pairs compare the symbol first, and an empty one sorts before the rest. The minus puts the
    // largest net first: -900 comes before -400.
    const auto place = [](const OutletSales &outlet) { return std::pair(outlet.symbol, -outlet.figures.net); };
    sortStably(outlets.begin(), outlets.end(), [&](const OutletSales &a, const OutletSales &b) { return place(a) < place(b); });
    QVariantList rows;
    for (const OutletSales &outlet : outlets) {
        const OutletFigures &figures = outlet.figures;
        // Hides the member of the same name, so that each row is in the currency of its own
        // outlet.
        const auto money = [&](qint64 paise) { return moneyOf(outlet, paise); };
        QStringList about{counted(figures.bills, "bill"), "avg " + money(figures.average())};
        if (totals.net > 0 && outlet.symbol.isEmpty())
            about << percentText(figures.net, totals.net);
        if (figures.expenses > 0)
            about << "spent " + money(figures.expenses);
        // If any outlet has no symbol, the first one has none either and is the largest of them,
        // so it is the measure for their bars. An outlet that couldn't be read shows a dash, as
        // zero would pass for a day without sales.
        rows << QVariantMap{{"opens", outlet.id}, {"label", outlet.name}, {"value", outlet.error ? QStringLiteral("—") : money(figures.net)},
                            {"caption", outlet.error ? QStringLiteral("Could not be read. Pull to try again.") : about.join(" · ")},
                            {"share", outlet.symbol.isEmpty() ? shareOfLargest(figures.net, outlets.first().figures.net) : 0}, {"lost", outlet.error.has_value()}};
    }
    return {{"title", "By outlet"}, {"rows", rows}};
}

QVariantMap OutletReportController::byDay() const
{
    const QList<OutletSales> outlets = shown();
    QVariantList rows;
    for (const int day : daysIn(m_range)) {
        qint64 sum = 0;
        QStringList each;
        // Amounts in another currency can't be added to the sum, so such an outlet counts only
        // when it is shown alone; money() then uses its symbol.
        for (const OutletSales &outlet : outlets)
            if (outlet.days.contains(day) && (outlet.symbol.isEmpty() || outlets.size() == 1)) {
                sum += outlet.days[day];
                each << outlet.name + ' ' + money(outlet.days[day]);
            }
        // Put in front, so the days run opposite to the order of daysIn. Days without an entry
        // leave no row, and the outlets are named only when more than one adds to the sum.
        if (!each.isEmpty())
            rows.prepend(QVariantMap{{"label", QLocale::c().toString(dayDate(day), u"ddd d/M")}, {"value", money(sum)}, {"caption", each.size() > 1 ? each.join(" · ") : QString()}});
    }
    return {{"title", "Day by day"}, {"rows", rows}, {"note", rows.isEmpty() ? "No sales in these days." : ""}};
}

QVariantMap OutletReportController::bars(const QString &title, QList<std::pair<QString, qint64>> amounts, const QString &whyEmpty) const
{
    // The list is a copy of the caller's and may be sorted here. The first is then the largest and
    // fills its bar: 6000, 3000 and 1000 give bars of 1, 0.5 and about 0.17, with 60.0%, 30.0% and
    // 10.0% as captions.
    sortStably(amounts.begin(), amounts.end(), [](const auto &a, const auto &b) { return a.second > b.second; });
    qint64 total = 0;
    for (const auto &[label, amount] : amounts)
        total += amount;
    QVariantList rows;
    for (const auto &[label, amount] : amounts)
        rows << QVariantMap{{"label", label}, {"value", money(amount)}, {"caption", total != 0 ? percentText(amount, total) : QString()},
                            {"share", shareOfLargest(amount, amounts.first().second)}};
    return {{"title", title}, {"rows", rows}, {"note", rows.isEmpty() ? whyEmpty : QString()}};
}

QVariantMap OutletReportController::dishes(const OutletFigures &totals) const
{
    QVariantList rows;
    // Keeps the order that the totals come in, and measures the bars against the first dish.
    for (const ItemSales &dish : totals.dishes.mid(0, topDishes))
        rows << QVariantMap{{"label", dish.name}, {"value", money(dish.amount)}, {"caption", qtyText(dish.qty) + " sold"},
                            {"share", shareOfLargest(dish.amount, totals.dishes.first().amount)}};
    return {{"title", "Top dishes"}, {"rows", rows}, {"note", rows.isEmpty() ? "No dishes sold." : ""}};
}

QVariantMap OutletReportController::stock() const
{
    QVariantList rows;
    for (const OutletSales &outlet : shown()) {
        // An outlet that neither sent nor received anything gets no row.
        if (outlet.sent + outlet.received < 1)
            continue;
        QStringList about{"sent " + moneyOf(outlet, outlet.sent)};
        if (outlet.inTransit > 0)
            about << "in transit " + moneyOf(outlet, outlet.inTransit);
        // Any difference on arrival is told, also a negative one, but only a positive one marks
        // the row as lost.
        if (outlet.missing != 0)
            about << "short on arrival " + moneyOf(outlet, outlet.missing);
        rows << QVariantMap{{"label", outlet.name}, {"value", "in " + moneyOf(outlet, outlet.received)}, {"caption", about.join(" · ")}, {"lost", outlet.missing > 0}};
    }
    return {{"title", "Stock between outlets"}, {"rows", rows}, {"note", rows.isEmpty() ? "No transfers. Send stock from Inventory → Transfers." : ""}};
}

void OutletReportController::exportReport()
{
    // The workbook holds all outlets of the range, also while the page shows just one.
    if (canExport())
        shareFile(this, buildXlsx(outletSheets(*m_sales, m_range), "Combined report"), QStringLiteral("Outlets %1-%2.xlsx").arg(m_range.from).arg(m_range.to));
}

TILLORA_QML_TYPE("Tillora.Pages", OutletReportController)
#include "moc_outlet_report_controller.cpp"
