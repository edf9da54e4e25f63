/*
 * Explains one figure of a ReportDetail by breaking it up into cards: by day, by order type, by
 * status, by rate or by person. cards() picks the builder of the metric and afterwards drops the
 * cards without rows, so a builder may return an empty card where there is nothing to tell. Sums
 * are kept as whole paise and become text at the end, through the money function that the caller
 * supplies. ReportCards merely refers to its detail, which therefore has to outlive it.
 */
#include "pages/reports/report_cards.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "pages/reports/report_rows.h"
#include <QLocale>
#include <algorithm>
#include <cmath>

namespace {

using Bills = QList<BillFigures>;

QVariantMap row(const QString &label, const QString &value, const QString &caption = {}, const QString &icon = {})
{
    return {{"label", label}, {"value", value}, {"caption", caption}, {"icon", icon}};
}

QVariantMap card(const char *title, const QVariantList &rows)
{
    return {{"title", title}, {"rows", rows}};
}

// Adds up what each bill contributes to the metric, by default to net sales.
qint64 totalOf(const Bills &bills, ReportMetric metric = ReportMetric::Net)
{
    qint64 sum = 0;
    for (const BillFigures &bill : bills)
        sum += bill.valueOf(metric);
    return sum;
}

// Divides by the number of bills, so the list must not be empty. The lists from byType and byDay
// meet that, since a group there comes into being with its first bill.
qint64 averageOf(const Bills &bills)
{
    return shareOf(totalOf(bills), 1, double(bills.size()));
}

Bills with(const Bills &bills, BillStatus status)
{
    Bills found;
    std::ranges::copy_if(bills, std::back_inserter(found), [status](const BillFigures &bill) { return bill.status == status; });
    return found;
}

// The most first.
QList<std::pair<OrderType, Bills>> byType(const Bills &bills)
{
    QMap<OrderType, Bills> types;
    for (const BillFigures &bill : bills)
        types[bill.type] << bill;
    QList<std::pair<OrderType, Bills>> all;
    for (const auto &[type, ofType] : types.asKeyValueRange())
        all.append({type, ofType});
    // Equal counts fall back to the order of the enum, because the sort is not stable and would
    // otherwise leave their order open.
    std::ranges::sort(all, [](const auto &a, const auto &b) { return a.second.size() != b.second.size() ? a.second.size() > b.second.size() : a.first < b.first; });
    return all;
}

QString hourText(int hour)
{
    // Takes 24 as well, for the end of the last hour: 0 gives "12 am", 13 gives "1 pm", 24 gives
    // "12 am" again.
    return QString::number((hour + 11) % 12 + 1) + (hour % 24 < 12 ? " am" : " pm");
}

// The whole must not be zero. Small shares keep one decimal: 750 of 10000 is "7.5%", 1240 of 10000
// is "12%".
QString percentText(qint64 part, qint64 whole)
{
    const double percent = double(part) * 100 / double(whole);
    return QString::number(percent, 'f', percent < 10 ? 1 : 0) + '%';
}

// How often and how much, by name; the largest amount first.
struct Tally {
    QString name;
    qint64 count = 0, amount = 0;
};
QList<Tally> sorted(const QMap<QString, Tally> &tallies)
{
    QList<Tally> all = tallies.values();
    // Equal amounts are ordered by name, which keeps the order steady when the report refreshes.
    std::ranges::sort(all, [](const Tally &a, const Tally &b) { return a.amount != b.amount ? a.amount > b.amount : a.name < b.name; });
    return all;
}
void add(QMap<QString, Tally> &tallies, const QString &name, qint64 amount)
{
    // The first use of a name creates a tally of zeros. The name is stored inside it too, as
    // sorted() takes the values and leaves the keys behind.
    Tally &tally = tallies[name];
    tally.name = name;
    ++tally.count;
    tally.amount += amount;
}

}

QString reportDayText(int day)
{
    // The C locale keeps the names of days and months in English, whatever language the system
    // has.
    return QLocale::c().toString(dayDate(day), u"ddd, d MMM");
}

// Groups the bills by business day and lets the given function turn a day's bills into a value and
// a caption. Bills of a single day give an empty map, as the one row would repeat the figure above
// it.
template <class Text>
QVariantMap ReportCards::byDay(Text text) const
{
    QMap<int, Bills> days;
    for (const BillFigures &bill : detail.bills)
        days[bill.day] << bill;
    if (days.size() < 2)
        return {};
    QVariantList rows;
    for (const auto &[day, ofDay] : days.asKeyValueRange()) {
        const auto [value, caption] = text(ofDay);
        // The map runs from the earliest day on, so prepending puts the latest day on top.
        rows.prepend(row(reportDayText(day), value, caption));
    }
    return card("By day", rows);
}

QString ReportCards::value(ReportMetric metric) const
{
    const SalesSummary &sales = detail.sales;
    switch (metric) {
    case ReportMetric::Net: return money(sales.netSales);
    case ReportMetric::Bills: return QString::number(sales.bills);
    case ReportMetric::Average: return money(sales.average());
    case ReportMetric::Gst: return money(sales.gst);
    case ReportMetric::Discount: return money(sales.discounts);
    }
    return {};
}

QString ReportCards::remark(ReportMetric metric) const
{
    const SalesSummary &sales = detail.sales;
    switch (metric) {
    case ReportMetric::Net: return countOf(sales.bills, "bill");
    case ReportMetric::Bills: return sales.voidedBills == 0 ? "Net " + money(sales.netSales) : QString::number(sales.voidedBills) + " cancelled";
    case ReportMetric::Average: return money(sales.netSales) + " over " + countOf(sales.bills, "bill");
    case ReportMetric::Gst: return "On " + money(sales.taxable) + " taxable value";
    // The discount remark needs a count of bills first, so it leaves the switch and is put
    // together below.
    case ReportMetric::Discount: break;
    }
    const auto discounted = detail.behind(metric).size();
    if (discounted == 0)
        return QStringLiteral("No discounts given");
    // Without item value there is nothing to take a percentage of, and the division would be by
    // zero. Discounts of 7500 on a subtotal of 100000 paise read "7.5% of item value".
    return "On " + countOf(discounted, "bill") + (sales.subtotal == 0 ? QString() : QStringLiteral(" · ") + percentText(sales.discounts, sales.subtotal) + " of item value");
}

QVariantList ReportCards::cards(ReportMetric metric) const
{
    QVariantList all;
    switch (metric) {
    case ReportMetric::Net: all = net(); break;
    case ReportMetric::Bills: all = bills(); break;
    case ReportMetric::Average: all = average(); break;
    case ReportMetric::Gst: all = gst(); break;
    case ReportMetric::Discount: all = discount(); break;
    }
    // An empty map from byDay goes here as well: its missing "rows" reads as an empty list.
    all.removeIf([](const QVariant &card) { return card.toMap().value("rows").toList().isEmpty(); });
    return all;
}

QVariantList ReportCards::net() const
{
    const SalesSummary &sales = detail.sales;
    QVariantList rows{row("Item value", money(sales.subtotal))};
    // The flag tells whether a positive amount raises the total, and a negative amount turns the
    // sign round. Discounts of 500 with false give "− " and 500; a round off of -30 with true
    // gives "− " and 30.
    const auto addUnlessZero = [&](const char *label, qint64 paise, bool adds) {
        if (paise != 0)
            rows << row(label, (adds == (paise > 0) ? "+ " : QStringLiteral("− ")) + money(std::abs(paise)));
    };
    addUnlessZero("Discounts and offers", sales.discounts, false);
    addUnlessZero("Charges", sales.charges, true);
    addUnlessZero("GST added", sales.tax, true);
    addUnlessZero("Round off", sales.roundOff, true);
    QVariantMap sum = card("How it adds up", rows);
    // The total stands beside the rows, not among them, so that it can be shown apart from what it
    // sums up.
    sum["sum"] = row("Net sales", money(sales.netSales));

    // The amount comes first in the pair, so that sorting the pairs in descending order puts the
    // largest amount on top.
    QList<std::pair<qint64, OrderType>> amounts;
    for (const auto &[type, amount] : sales.byOrderType.asKeyValueRange())
        amounts.append({amount, type});
    std::ranges::sort(amounts, std::greater());
    QVariantList types;
    for (const auto &[amount, type] : amounts)
        types << row(orderTypeLabel(type), money(amount));
    // The placeholder row also keeps the card from being dropped by cards().
    if (types.isEmpty())
        types << row("No sales yet", money(0));
    return {sum, byDay([this](const Bills &ofDay) { return std::pair(money(totalOf(ofDay)), QString()); }), card("By order type", types), payments()};
}

QVariantMap ReportCards::payments() const
{
    const SalesSummary &sales = detail.sales;
    QVariantList rows;
    for (const Payment &payment : sales.payments())
        rows << row(accountName(payment.account), money(payment.amount), {}, accountSign(payment.account));
    // Decided before the unpaid row is added: with printed bills and no payment yet, both rows
    // appear.
    if (rows.isEmpty())
        rows << row("No payments yet", money(0));
    if (sales.unpaidBills > 0)
        rows << row("Not paid yet", money(sales.unpaidValue), countOf(sales.unpaidBills, "printed bill"));
    return card("Payments", rows);
}

QVariantList ReportCards::bills() const
{
    const SalesSummary &sales = detail.sales;
    // Paid and credit bills are counted from the list of bills, unpaid and cancelled ones from the
    // summary. The paid row is there even at zero, so this card stays.
    const Bills paid = with(detail.bills, BillStatus::Paid), credit = with(detail.bills, BillStatus::Credit);
    QVariantList status{row("Paid", QString::number(paid.size()), money(totalOf(paid)))};
    if (!credit.isEmpty())
        status << row("On credit", QString::number(credit.size()), money(totalOf(credit)));
    if (sales.unpaidBills > 0)
        status << row("Printed, not paid", QString::number(sales.unpaidBills), money(sales.unpaidValue));
    if (sales.voidedBills > 0)
        status << row("Cancelled", QString::number(sales.voidedBills), money(sales.voidedValue) + QStringLiteral(" · not counted in sales"));

    QVariantList types;
    // A single order type would repeat the total, so its card is left without rows.
    if (const auto all = byType(detail.bills); all.size() > 1)
        for (const auto &[type, ofType] : all)
            types << row(orderTypeLabel(type), QString::number(ofType.size()));

    QVariantList busiest;
    if (!detail.bills.isEmpty()) {
        // One counter for each hour of the day, over the whole period: bills at 1 pm on different
        // days count together. hourOf has to stay within 0 to 23.
        std::array<qint64, 24> hours{};
        for (const BillFigures &bill : detail.bills)
            ++hours[size_t(hourOf(bill.createdAt))];
        const auto hour = int(std::ranges::max_element(hours) - hours.begin());   // the earliest of them
        // If the busiest hour is 23, the row reads "11 pm – 12 am".
        busiest << row(hourText(hour) + QStringLiteral(" – ") + hourText(hour + 1), countOf(hours[size_t(hour)], "bill"));
    }
    return {card("By status", status), byDay([](const Bills &ofDay) { return std::pair(QString::number(ofDay.size()), QString()); }),
            card("By order type", types), card("Busiest hour", busiest)};
}

QVariantList ReportCards::average() const
{
    // Below, the first, last and middle totals are read from the list, which needs at least one
    // bill.
    if (detail.bills.isEmpty())
        return {};
    std::vector<qint64> totals;
    double items = 0;
    for (const BillFigures &bill : detail.bills) {
        totals.push_back(bill.total);
        items += bill.qty;
    }
    std::ranges::sort(totals);
    const size_t half = totals.size() / 2;
    // With an even number of bills the middle is the mean of the two inner totals. For 100, 200,
    // 300 and 900, half is 2, so it is the mean of 200 and 300: 250, where the average would be
    // 375.
    const qint64 middle = totals.size() % 2 ? totals[half] : shareOf(totals[half - 1] + totals[half], 1, 2);
    const QVariantList spread{row("Highest bill", money(totals.back())), row("Middle bill", money(middle), "Half the bills are above, half below"),
                              row("Lowest bill", money(totals.front())), row("Items per bill", QString::number(items / double(totals.size()), 'f', 1))};
    // Average and number of bills, in the pair that byDay expects; the rows by order type use it
    // too.
    const auto text = [this](const Bills &bills) { return std::pair(money(averageOf(bills)), countOf(bills.size(), "bill")); };
    QVariantList types, people;
    if (const auto all = byType(detail.bills); all.size() > 1)
        for (const auto &[type, ofType] : all)
            types << row(orderTypeLabel(type), text(ofType).first, text(ofType).second);
    if (detail.staff.size() > 1)
        for (const StaffSales &person : detail.staff)
            people << row(person.name, money(shareOf(person.netSales, 1, double(person.bills))), countOf(person.bills, "bill"));
    return {card("Spread", spread), byDay(text), card("By order type", types), card("By staff", people)};
}

QVariantList ReportCards::gst() const
{
    const SalesSummary &sales = detail.sales;
    // The second half is the remainder, not another division, so that the two add up to the tax:
    // 101 paise become 50 and 51.
    const auto halves = [this](qint64 tax) { return std::pair(money(tax / 2), money(tax - tax / 2)); };
    const auto [central, state] = halves(sales.gst);
    QVariantMap split = card("Split", {row("CGST", central), row("SGST", state)});
    split["sum"] = row("Total GST", money(sales.gst));
    QVariantList after{row("Taxable value", money(sales.taxable))};
    if (sales.exempt != 0)
        after << row("No GST (nil rated)", money(sales.exempt));
    split["after"] = after;

    QVariantList rates;
    // If no rate carries tax, the card stays empty and is dropped. The zero rate is skipped,
    // having no tax to split.
    if (std::ranges::any_of(detail.rates, [](const RateTotals &rate) { return rate.tax > 0; }))
        for (const RateTotals &rate : detail.rates)
            if (rate.rate != 0)
                rates << row(qtyText(rate.rate) + "% GST", money(rate.tax),
                             QStringLiteral("Taxable %1 · CGST %2 · SGST %3").arg(money(rate.taxable), halves(rate.tax).first, halves(rate.tax).second));
    QVariantMap byRate = card("By rate", rates);
    QVariantMap days = byDay([this](const Bills &ofDay) { return std::pair(money(totalOf(ofDay, ReportMetric::Gst)), QString()); });
    // The note belongs on the last card that will be seen. On an empty card by day it would be
    // dropped with it, so it then goes to the card by rate.
    if (mayExport)
        (days.isEmpty() ? byRate : days)["note"] = "GST inside tax-inclusive prices is counted. Export → GSTR-1 or GSTR-3B for the returns.";
    return {split, byRate, days};
}

QVariantList ReportCards::discount() const
{
    QMap<QString, Tally> offers, people;
    for (const BillFigures &bill : detail.bills) {
        // Counted by entry, so a name that stands twice on one bill counts as used twice. The
        // people below are counted once a bill.
        for (const auto &[name, amount] : bill.discounts)
            add(offers, name, amount);
        if (bill.byHand > 0)                 // offers and points are nobody's gift
            add(people, bill.billedBy, bill.byHand);
    }
    QVariantList byOffer, byPerson;
    for (const Tally &offer : sorted(offers))
        byOffer << row(offer.name, money(offer.amount), "Used " + countOf(offer.count, "time"));
    // A single giver is named to the owner alone; others see the names once there are two or more.
    if (people.size() > 1 || isOwner)
        for (const Tally &person : sorted(people))
            byPerson << row(person.name, money(person.amount), "On " + countOf(person.count, "bill"));
    return {card("By offer or discount", byOffer), card("Given by", byOffer.isEmpty() ? QVariantList() : byPerson)};
}
