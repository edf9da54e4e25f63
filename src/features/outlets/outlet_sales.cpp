/*
 * Reads what each outlet sold from the server's report, adds the outlets up and lays the result
 * out as three sheets. OutletSales::fromJson makes one entry per outlet, chainTotals() sums the
 * entries through OutletFigures::add, and outletSheets() shows both, with the sentences of
 * outletsLeftOut() as footer. Amounts are whole paise until a sheet's cell is written. Reading
 * leaves `symbol` empty, so an outlet with another currency must get its symbol before anything is
 * summed, or it is counted with the rest.
 */
#include "features/outlets/outlet_sales.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "core/sheets/write_xlsx.h"
#include "features/data/money_models.h"

namespace {

using Amounts = QList<std::pair<QString, qint64>>;

// Keeps one entry per label, in the order in which the labels first came.
void add(Amounts &amounts, const QString &label, qint64 amount)
{
    const auto found = std::ranges::find(amounts, label, &std::pair<QString, qint64>::first);
    if (found == amounts.end())
        amounts.append({label, amount});
    else
        found->second += amount;
}

// What stands under other keys than texts and numbers doesn't count.
template <class Label>
Amounts amountsAt(const JsonObject &json, std::string_view key, Label label)
{
    Amounts amounts;
    // Several keys may get the same label, and their amounts then become one: two accounts of the
    // same kind with 100 and 250 give a single entry of 350.
    for (const auto &entry : groupAt(json, key))
        if (const auto amount = wholeOf(entry.value()))
            add(amounts, label(fromJsonText(entry.key())), *amount);
    return amounts;
}

// Only a list of exactly 24 elements is used. With any other length the loop doesn't start and all
// hours stay 0, as nobody could tell which hour an element belongs to.
std::array<qint64, 24> hoursIn(const JsonArray &list)
{
    std::array<qint64, 24> hours = {};
    for (size_t hour = 0; hour < hours.size() && list.size() == hours.size(); ++hour)
        hours[hour] = maybeWhole(list, hour).value_or(0);
    return hours;
}

// Keys are day numbers and the first element of each list is that day's net sales. Other keys, and
// values that aren't lists, are passed over.
QMap<int, qint64> netByDay(const JsonObject &json)
{
    QMap<int, qint64> days;
    for (const auto &entry : json) {
        bool isDay = false;
        const int day = fromJsonText(entry.key()).toInt(&isDay);
        if (!isDay || !entry.value().is_array())
            continue;
        const auto net = maybeWhole(entry.value().get_array(), 0);
        // This ends the reading of the whole outlet: OutletSales::fromJson catches it and returns
        // an entry with an error instead of figures with a gap.
        if (!net)
            throw JsonProblem("a day has no sales");
        days[day] = *net;
    }
    return days;
}

std::optional<ItemSales> dishIn(const Json &value)
{
    // A dish is a list of name, quantity and amount. Another length gives no dish, but an empty
    // element among the three only gives an empty name or 0.
    const JsonArray &list = elementsOf(&value);
    return list.size() == 3 ? std::optional(ItemSales{.name = maybeText(list, 0).value_or(QString()), .qty = maybeNumber(list, 1).value_or(0), .amount = maybeWhole(list, 2).value_or(0)})
                            : std::nullopt;
}

}

// Worked out from the sums each time, so for several outlets it weighs by bills: one bill of 100
// and three that make 900 give 1000 / 4 = 250, not the 200 between the averages 100 and 300.
qint64 OutletFigures::average() const
{
    return shareOf(net, 1, double(bills));
}

void OutletFigures::add(const OutletFigures &other)
{
    // Each plain amount of the struct has to be named in this list; one that isn't would silently
    // stay out of the totals.
    for (const auto member : {&OutletFigures::bills, &OutletFigures::net, &OutletFigures::cancelled, &OutletFigures::cancelledAmount, &OutletFigures::unpaid,
                              &OutletFigures::unpaidAmount, &OutletFigures::expenses})
        this->*member += other.*member;
    for (const auto member : {&OutletFigures::payments, &OutletFigures::orderTypes})
        for (const auto &[label, amount] : other.*member)
            ::add(this->*member, label, amount);
    for (size_t hour = 0; hour < hours.size(); ++hour)
        hours[hour] += other.hours[hour];
    // Only strung together: the same dish of two outlets stands here twice until chainTotals()
    // merges them by name.
    dishes += other.dishes;
}

static OutletSales salesIn(const QString &id, const JsonObject &json)
{
    const JsonObject &sum = groupAt(json, "sum"), &accounts = groupAt(json, "acc"), &moved = groupAt(json, "xfer");
    const auto amount = [](const JsonObject &of, const char *key) { return maybeWhole(of, key).value_or(0); };
    // The sums know payments by account id only; what kind of account that is comes from "acc" in
    // the same record.
    const auto paymentKind = [&accounts](const QString &account) { return paymentKindOf(account, accounts.if_contains(account.toStdString())); };
    return OutletSales{
        .id = id,
        .name = maybeText(json, "name").value_or(QString()),
        .figures = {.bills = amount(sum, "n"), .net = amount(sum, "net"), .cancelled = amount(sum, "vd"), .cancelledAmount = amount(sum, "vda"),
                    .unpaid = amount(sum, "un"), .unpaidAmount = amount(sum, "una"), .expenses = amount(json, "exp"),
                    .payments = amountsAt(sum, "pay", paymentKind),
                    .orderTypes = amountsAt(sum, "typ", [](const QString &code) { return orderTypeLabel(orderTypeFromCode(code)); }),
                    .hours = hoursIn(maybeList(sum, "hr")), .dishes = readEach(maybeList(sum, "it"), &dishIn)},
        .days = netByDay(groupAt(sum, "days")),
        .sent = amount(moved, "out"),
        .received = amount(moved, "in"),
        .missing = amount(moved, "short"),
        .inTransit = amount(moved, "transit"),
        .error = maybeText(json, "err"),
    };
}

// Without an id there is no entry at all. With one there is always an entry once the id is read,
// so that an outlet with unreadable figures can still be named as left out.
std::optional<OutletSales> OutletSales::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto id = textAt(json, "id");
    if (!id)
        return std::nullopt;
    try {
        return salesIn(*id, json);
    } catch (const JsonProblem &problem) {
        // The figures stay at 0 and add nothing to a sum. The id stands in for a missing name, as
        // outletsLeftOut() needs something to call the outlet.
        return OutletSales{.id = *id, .name = textAt(json, "name").value_or(*id), .error = problem.what()};
    }
}

// Amounts of different currencies can't be added. An outlet that is alone in the list has nothing
// to be mixed with, so it counts whatever its currency.
static bool isInSums(const OutletSales &outlet, const QList<OutletSales> &outlets)
{
    return outlet.symbol.isEmpty() || outlets.size() == 1;
}

OutletFigures chainTotals(const QList<OutletSales> &outlets)
{
    OutletFigures totals;
    for (const OutletSales &outlet : outlets)
        if (isInSums(outlet, outlets))
            totals.add(outlet.figures);
    QHash<QString, ItemSales> byName;
    for (const ItemSales &dish : totals.dishes) {
        ItemSales &sum = byName[dish.name];
        // A new name starts from zeros, and the old sums are read before the entry is overwritten.
        sum = {.name = dish.name, .qty = sum.qty + dish.qty, .amount = sum.amount + dish.amount};
    }
    totals.dishes = byName.values();
    // Rounded once, after adding, so that the small errors of fractional quantities don't show:
    // 0.1 + 0.2 becomes 0.3 again.
    for (ItemSales &dish : totals.dishes)
        dish.qty = round3(dish.qty);
    // The hash gives its values in no fixed order. Sorting by the negated amount puts the largest
    // first, and the name decides between equal amounts, so the same report always looks the same.
    std::ranges::sort(totals.dishes, {}, [](const ItemSales &dish) { return std::pair(-dish.amount, dish.name); });
    return totals;
}

QString outletsLeftOut(const QList<OutletSales> &outlets)
{
    QStringList unread, abroad, sentences;
    // An outlet with both reasons is named once, as unread.
    for (const OutletSales &outlet : outlets)
        if (outlet.error || !isInSums(outlet, outlets))
            (outlet.error ? unread : abroad) << outlet.name;
    if (!unread.isEmpty())
        sentences << unread.join(", ") + " could not be read and " + (unread.size() == 1 ? "is" : "are") + " missing here.";
    if (!abroad.isEmpty())
        sentences << abroad.join(", ") + (abroad.size() == 1 ? " has" : " have") + " another currency and " + (abroad.size() == 1 ? "is" : "are") + " not in these sums.";
    return sentences.join(' ');
}

QString paymentKindOf(const QString &accountId, const Json *account)
{
    // Of the accounts with a system id, cash and credit have their own kinds and the others count
    // as cards. "pay" and "tds" are left to the lookup below, like accounts without a system id.
    if (MoneyAccount::isSystemId(accountId) && accountId != u"pay" && accountId != u"tds")
        return accountKindLabel(accountId == u"cash" ? AccountKind::Cash : accountId == u"credit" ? AccountKind::Credit : AccountKind::Card);
    const JsonArray &list = elementsOf(account);
    const auto code = list.size() > 1 ? textOf(list[1]) : std::nullopt;
    const auto kind = code ? accountKindFromCode(*code) : std::nullopt;
    // Both Dc and Cc are shown as Card, so their amounts end up under one label. An account
    // without a known kind becomes Other.
    return accountKindLabel(kind == AccountKind::Dc || kind == AccountKind::Cc ? AccountKind::Card : kind.value_or(AccountKind::Other));
}

QList<XlsxSheet> outletSheets(const QList<OutletSales> &outlets, DayRange range)
{
    const auto text = [](int day) { return dayDate(day).toString(u"dd-MM-yyyy"); };
    const auto money = [](qint64 paise) { return double(paise) / 100; };
    const QString period = text(range.from) + " to " + text(range.to), leftOut = outletsLeftOut(outlets);
    const OutletFigures totals = chainTotals(outlets);
    using enum XlsxFormat;
    // Formats go by column, counted from 0; column 0 holds the names and needs none.
    XlsxSheet all{.name = "Outlets", .columns = {"Outlet", "Net sales", "Bills", "Average bill", "Expenses", "Unpaid", "Cancelled", "Stock sent", "Stock received"},
                  .title = "Combined report", .subtitle = period,
                  .formats = {{1, Money}, {2, Count}, {3, Money}, {4, Money}, {5, Money}, {6, Money}, {7, Money}, {8, Money}}, .footer = leftOut};
    // Fills the first seven of the nine columns, for an outlet as for the totals. The two for
    // stock are appended by whoever calls it.
    const auto row = [&](const QString &name, const OutletFigures &of) {
        return XlsxRow{name, money(of.net), of.bills, money(of.average()), money(of.expenses), money(of.unpaidAmount), money(of.cancelledAmount)};
    };
    XlsxSheet days{.name = "Days", .columns = {"Day"}, .title = "Net sales by day", .subtitle = period, .footer = leftOut};
    for (const OutletSales &outlet : outlets) {
        // Outlets with another currency keep their row and column; the symbol after the name tells
        // that their amounts aren't in the report's currency.
        const QString name = outlet.symbol.isEmpty() ? outlet.name : outlet.name + " (" + outlet.symbol.trimmed() + ')';
        all.add(row(name, outlet.figures) << money(outlet.sent) << money(outlet.received));
        days.columns << name;
    }
    // Two empty cells keep the row as wide as the columns: stock that moves between outlets gets
    // no total.
    all.totals = row("All outlets", totals) << XlsxCell() << XlsxCell();
    days.columns << "Total";
    // Runs after the last column is added, since there are as many columns as outlets, plus the
    // day and the total.
    for (qsizetype column = 1; column < days.columns.size(); ++column)
        days.formats[column] = Money;
    for (const int day : daysIn(range)) {
        XlsxRow cells{text(day)};
        qint64 sum = 0;
        // The same order as the loop that named the columns, or amounts would stand under the
        // wrong outlet. A day without sales gives 0.
        for (const OutletSales &outlet : outlets) {
            cells << money(outlet.days.value(day));
            // Another currency is shown in its own column but left out of the day's total, by the
            // same rule as in chainTotals().
            sum += isInSums(outlet, outlets) ? outlet.days.value(day) : 0;
        }
        days.add(cells << money(sum));
    }
    XlsxSheet dishes{.name = "Dishes", .columns = {"Dish", "Qty", "Amount"}, .title = "Dishes across outlets", .subtitle = period, .formats = {{1, General}, {2, Money}}, .footer = leftOut};
    for (const ItemSales &dish : totals.dishes)
        dishes.add({dish.name, dish.qty, money(dish.amount)});
    return {all, days, dishes};
}
