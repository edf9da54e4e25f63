/*
 * Turns a finished report into the maps that the reports page draws: figures, bars, and cards with
 * rows, captions and shares. The methods read m_report, write amounts through m_money and change
 * neither, so they can be called in any order. Where a breakdown would tell nothing new, some
 * return an empty map and others an empty list of rows, so the page has to cope with both. The
 * small helpers on top hold the rounding and the guards against dividing by zero.
 */
#include "pages/reports/report_rows.h"
#include "pages/accounts/account_icons.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/billing/platform_setup.h"
#include <QLocale>
#include <algorithm>
#include <cmath>

namespace {

// The most rows shown of dishes sold and of margins.
constexpr qsizetype mostDishes = 10;

double shareIn(qint64 part, qint64 whole)
{
    // A fraction, not a percentage: 250 of 1000 is 0.25. A whole of zero gives 0 instead of a
    // division by zero.
    return whole == 0 ? 0 : double(part) / double(whole);
}

QString percentIn(qint64 part, qint64 whole)
{
    // Rounded to whole percents, halves away from zero: 125 of 1000 is 12.5 and reads "13%".
    return QString::number(std::llround(100 * shareIn(part, whole))) + '%';
}

QString joined(const QStringList &parts)
{
    return parts.join(QStringLiteral(" · "));
}

int hour12(int hour)
{
    // Midnight and noon both become 12, and 13 becomes 1.
    return (hour + 11) % 12 + 1;
}

QString shortDate(int day)
{
    // A day is a number of the form yyyymmdd: for 20240305 the last two digits give 5 and the two
    // before them 3, hence "5/3".
    return QStringLiteral("%1/%2").arg(day % 100).arg(day / 100 % 100);
}

// std::invoke lets the amount be a pointer to a member, a function, or std::identity for plain
// numbers.
template <class Rows, class Amount>
qint64 sumOf(const Rows &rows, Amount amount)
{
    qint64 sum = 0;
    for (const auto &row : rows)
        sum += std::invoke(amount, row);
    return sum;
}

}

QString countOf(qint64 count, const char *what)
{
    // The plural is a mere "s", so this suits words such as "bill" or "order". Zero takes the
    // plural: "0 bills".
    return QStringLiteral("%1 %2%3").arg(QString::number(count), QLatin1String(what), count == 1 ? QString() : QStringLiteral("s"));
}

QString accountName(const ById<MoneyAccount> &accounts, const QString &id)
{
    const QList<MoneyAccount> all = accountList(accounts);
    const auto account = std::ranges::find(all, id, &MoneyAccount::id);
    // The id "pay" gets the label of payables if no account has it; any other unknown id is shown
    // as it is, so that its amount does not lose its row.
    return account != all.end() ? account->name : id == u"pay" ? accountKindLabel(AccountKind::Payables) : id;
}

QString accountSign(const ById<MoneyAccount> &accounts, const QString &id)
{
    const MoneyAccount *account = accounts.find(id);
    // The ids "cash" and "credit" serve as names of icons themselves when there is no such
    // account. Other unknown ids get the card.
    return account ? accountIcon(account->kind) : id == u"cash" || id == u"credit" ? id : QStringLiteral("card");
}

QVariantList ReportRows::figures() const
{
    const SalesSummary &sales = m_report.sales;
    const auto &before = m_report.before;
    QString caption = sales.bills == 0 ? QStringLiteral("Bills you make will be counted here.") : countOf(sales.bills, "bill");
    if (sales.unpaidBills > 0)
        caption += QStringLiteral(" · %1 unpaid (%2)").arg(QString::number(sales.unpaidBills), m_money(sales.unpaidValue));
    QString compared;
    // Left empty when there is no earlier period, or when both periods are zero and there is
    // nothing to compare.
    if (before && (before->amount != 0 || sales.netSales != 0))
        compared = QStringLiteral("%1 %2 (%3)").arg(changeText(sales.netSales, before->amount), reportComparisonLabel(m_report.period), m_money(before->amount));
    // The arguments are worked out before this check runs, which is why the calls below guard
    // "before" once more.
    const auto change = [&](qint64 now, qint64 then) { return before ? changeText(now, then) : QString(); };
    // The first map is the main figure, with a caption and a badge. "metric" names the figure it
    // stands for; the cancelled bills further down have none.
    QVariantList all{
        QVariantMap{{"label", "Net sales · " + reportPeriodLabel(m_report.period).toLower()}, {"value", m_money(sales.netSales)}, {"caption", caption},
                    {"badge", compared}, {"metric", "net"}},
        QVariantMap{{"label", "Bills"}, {"value", QString::number(sales.bills)}, {"change", change(sales.bills, before ? before->bills : 0)},
                    {"metric", "bills"}, {"icon", "receipt"}},
        QVariantMap{{"label", "Average bill"}, {"value", m_money(sales.average())}, {"change", change(sales.average(), before ? before->average() : 0)},
                    {"metric", "average"}, {"icon", "reports"}},
        QVariantMap{{"label", "GST collected"}, {"value", m_money(sales.gst)}, {"metric", "gst"}, {"icon", "bank"}},
        QVariantMap{{"label", "Discounts"}, {"value", m_money(sales.discounts)}, {"metric", "discount"}, {"icon", "discount"}}};
    if (sales.voidedBills > 0)
        all << QVariantMap{{"label", "Cancelled: " + countOf(sales.voidedBills, "bill")}, {"value", m_money(sales.voidedValue)}, {"lost", true}};
    return all;
}

QVariantList ReportRows::payments(const ById<MoneyAccount> &accounts) const
{
    const QList<Payment> all = m_report.sales.payments();
    // The shares are of what was paid, not of net sales, so together they make up the whole.
    const qint64 sum = sumOf(all, &Payment::amount);
    QVariantList rows;
    for (const auto &[id, amount] : all)
        rows << QVariantMap{{"label", accountName(accounts, id)}, {"value", m_money(amount)}, {"share", shareIn(amount, sum)}, {"icon", accountSign(accounts, id)}};
    if (rows.isEmpty())
        rows << QVariantMap{{"label", "No payments yet"}, {"value", m_money(0)}};
    return rows;
}

QVariantList ReportRows::hours() const
{
    const auto &hours = m_report.sales.byHour;
    // The window can widen but not shrink: a sale at 8 makes it 8 to 22, one at 23 makes it 10 to
    // 23, and a day without sales shows 10 to 22.
    int first = 10, last = 22;               // of a usual day
    for (int hour = 0; hour < 24; ++hour) {
        // An hour at or below zero does not widen the window, though inside it the hour still gets
        // its bar.
        if (hours[size_t(hour)] <= 0)
            continue;
        first = std::min(first, hour);
        last = std::max(last, hour);
    }
    QVariantList bars;
    for (int hour = first; hour <= last; ++hour) {
        const qint64 amount = hours[size_t(hour)];
        // Even hours alone are labelled, to leave room between the labels; the tip is there for
        // every bar.
        bars << QVariantMap{{"value", amount}, {"label", hour % 2 == 0 ? QString::number(hour12(hour)) : QString()},
                            {"tip", QStringLiteral("%1 %2: %3").arg(QString::number(hour12(hour)), hour < 12 ? "AM" : "PM", m_money(amount))}};
    }
    return bars;
}

QVariantMap ReportRows::days() const
{
    const QList<DaySales> &days = m_report.days;
    const qsizetype count = days.size();
    // One day makes no chart. The keys are there all the same, with -1 for no best day.
    if (count < 2)
        return {{"bars", QVariantList()}, {"best", -1}, {"note", QString()}};
    const auto best = std::ranges::max_element(days, {}, &DaySales::netSales);   // the earliest of them
    // Up to 7 days each bar is labelled, up to 14 every second, beyond that every fifth: 30 days
    // get labels at the places 0, 5, 10, 15, 20 and 25.
    const int step = count <= 7 ? 1 : count <= 14 ? 2 : 5;
    QVariantList bars;
    for (qsizetype i = 0; i < count; ++i) {
        const QDate date = dayDate(days[i].day);
        // Within a week the name of the weekday is enough to tell the days apart; longer periods
        // show the day of the month.
        const QString label = count <= 7 ? QLocale::c().toString(date, u"ddd") : QString::number(date.day());
        bars << QVariantMap{{"value", days[i].netSales}, {"label", i % step == 0 ? label : QString()},
                            {"tip", shortDate(days[i].day) + ": " + m_money(days[i].netSales)}};
    }
    // Divided by the number of entries in the list, so a day listed with no sales lowers the
    // average: 100, 0 and 200 give 100.
    const qint64 average = shareOf(sumOf(days, &DaySales::netSales), 1, double(count));
    const QString note = QStringLiteral("Best day %1: %2 · %3-day average %4").arg(shortDate(best->day), m_money(best->netSales), QString::number(count), m_money(average));
    // The bars follow the days one to one, so the place of the best day is also that of its bar.
    return {{"bars", bars}, {"best", int(best - days.begin())}, {"note", note}};
}

QVariantMap ReportRows::gst(bool mayExport) const
{
    const auto hasTax = [](const RateTotals &rate) { return rate.tax > 0; };
    // If no rate carries tax there is no card at all, not even for nil rated sales.
    if (std::ranges::none_of(m_report.rates, hasTax))
        return {};
    QVariantList rows;
    for (const RateTotals &rate : m_report.rates) {
        // SGST takes the remainder, so the halves add up to the tax even with an odd paisa: 101
        // becomes 50 and 51.
        const QString caption = rate.rate == 0 ? "Value " + m_money(rate.taxable)
            : joined({"Taxable " + m_money(rate.taxable), "CGST " + m_money(rate.tax / 2), "SGST " + m_money(rate.tax - rate.tax / 2)});
        rows << QVariantMap{{"label", rate.rate == 0 ? QStringLiteral("No GST (nil rated)") : numberText(rate.rate) + "% GST"}, {"value", m_money(rate.tax)}, {"caption", caption}};
    }
    const QVariantMap sum{{"label", "Total GST"}, {"value", m_money(m_report.sales.gst)}, {"caption", "On " + m_money(m_report.sales.taxable) + " taxable value"}};
    return {{"title", "GST"}, {"rows", rows}, {"sum", sum}, {"note", mayExport ? "GST inside tax-inclusive prices is counted. Export → GSTR-1 or GSTR-3B for the returns." : ""}};
}

QVariantMap ReportRows::orderTypes() const
{
    const auto &types = m_report.sales.byOrderType;
    // A single order type would be the whole of the sales, which the figures tell already.
    if (types.size() < 2)
        return {};
    // Going through a QMap yields its values, so std::identity passes on the amounts themselves.
    const qint64 sum = sumOf(types, std::identity());
    QVariantList rows;
    for (const auto &[type, amount] : types.asKeyValueRange())
        rows << QVariantMap{{"label", orderTypeLabel(type)}, {"value", m_money(amount)}, {"share", shareIn(amount, sum)}};
    return {{"title", "Order types"}, {"rows", rows}};
}

QVariantMap ReportRows::platforms() const
{
    QVariantList rows;
    for (const PlatformSummary &platform : m_report.platforms) {
        const PlatformFees &all = platform.fees;
        // TDS and the GST that the platform pays are not counted among the fees; they get their
        // own parts of the caption.
        const qint64 fees = all.commission + all.fixed + all.gateway + all.gstOnFees;
        QStringList caption{"Sales " + m_money(platform.amount), "fees " + m_money(fees)};
        // Appends to the last part, which has to be the fees still: this must come before the
        // parts below are added. Without sales there is no percentage.
        if (platform.amount != 0)
            caption.back() += " (" + percentIn(fees, platform.amount) + ')';
        if (all.tds != 0)
            caption << "TDS " + m_money(all.tds);
        if (all.gstKept != 0)
            caption << "GST paid by " + platform.name + ' ' + m_money(all.gstKept);
        rows << QVariantMap{{"label", joined({platform.name, countOf(platform.orders, "order")})}, {"value", m_money(all.payout)}, {"caption", joined(caption)}};
    }
    // Returned even when no platform has a row, unlike the card of order types, so it is the empty
    // rows that tell of it.
    return {{"title", "Online platforms"}, {"rows", rows},
            {"note", "Right: the payout to expect. Estimates from each platform's terms; its payout statement is final."}};
}

QVariantMap ReportRows::staff(bool isOwner) const
{
    // The owner gets the card from one person on, others from two.
    if (m_report.staff.size() < (isOwner ? 1 : 2))
        return {};
    QVariantList rows;
    for (const StaffSales &person : m_report.staff)
        rows << QVariantMap{{"label", person.name}, {"value", m_money(person.netSales)},
                            {"caption", joined({countOf(person.bills, "bill"), "avg " + m_money(shareOf(person.netSales, 1, double(person.bills)))})}};
    return {{"title", "Sales by staff"}, {"rows", rows}};
}

QVariantMap ReportRows::categories() const
{
    // The total is that of the categories themselves, so their shares relate to it and not to net
    // sales.
    const qint64 sum = sumOf(m_report.categories, &CategorySales::amount);
    QVariantList rows;
    for (const CategorySales &category : m_report.categories)
        rows << QVariantMap{{"label", category.name}, {"value", m_money(category.amount)}, {"share", shareIn(category.amount, sum)},
                            {"caption", joined({qtyText(category.qty) + " sold", percentIn(category.amount, sum)})}};
    return {{"title", "Sales by category"}, {"rows", rows}};
}

QVariantList ReportRows::dishes() const
{
    QVariantList rows;
    // first() must not be asked for more than there is, hence the smaller of the two. The rank is
    // taken before the row is added: an empty list gives 1.
    for (const ItemSales &item : m_report.sales.items.first(std::min(mostDishes, m_report.sales.items.size())))
        rows << QVariantMap{{"label", QStringLiteral("%1. %2 × %3").arg(QString::number(rows.size() + 1), qtyText(item.qty), item.name)}, {"value", m_money(item.amount)},
                            {"name", item.name}, {"count", qtyText(item.qty) + " ×"}};
    return rows;
}

QVariantMap ReportRows::margins(bool lowestFirst) const
{
    // A copy, so that sorting leaves the order within the report alone.
    QList<DishMargin> dishes = m_report.margins.dishes;
    // Taken over the full list before it is cut, so the intro speaks of every dish with a margin
    // and not just of the rows shown.
    const qint64 sales = sumOf(dishes, &DishMargin::sales), cost = sumOf(dishes, &DishMargin::cost), uncosted = m_report.margins.uncosted;
    // Sorted before the cut, so these are the lowest of the full list; equal margins go by name.
    // Otherwise the order of the report stands.
    if (lowestFirst)
        std::ranges::sort(dishes, {}, [](const DishMargin &dish) { return std::pair(dish.percent(), dish.name); });
    QVariantList rows;
    for (const DishMargin &dish : dishes.first(std::min(mostDishes, dishes.size())))
        rows << QVariantMap{{"label", dish.name}, {"value", m_money(dish.profit())},
                            {"caption", joined({qtyText(dish.qty) + " sold", "cost " + m_money(dish.cost), QString::number(std::llround(dish.percent())) + "% margin"})}};
    // The margin is what is left of the sales: 1000 sold at a cost of 300 gives "70%". Without
    // sales it reads "0%".
    const QString intro = QStringLiteral("Dishes with a recipe: %1 sales, %2 ingredient cost, %3 margin. Before tax and bill discounts, at today's item costs.")
                              .arg(m_money(sales), m_money(cost), percentIn(sales - cost, sales));
    // Sales that the figures above leave out are named here, so that the totals are not taken for
    // those of the whole menu.
    const QString note = uncosted <= 0 ? QString()
        : m_money(uncosted) + QStringLiteral(" of sales are dishes without a recipe. Link stock items to a dish (Menu → dish → Stock used) to see its margin.");
    return {{"intro", intro}, {"rows", rows}, {"note", note}};
}
