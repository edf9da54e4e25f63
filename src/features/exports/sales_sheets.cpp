/*
 * Builds the sheets on sales, one function for each, from the bills themselves, from a
 * SalesSummary already added up, or from both. Where a function takes both, they have to cover the
 * same bills, or its counts and amounts disagree. Sums stay in whole paise until rupees() turns
 * them into cells. Column numbers in formats and addTotals() start at 0, so moving a column means
 * changing them too; shares, averages and counts that overlap are kept out of the totals.
 */
#include "features/exports/sales_sheets.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/exports/sheet_cells.h"
#include <algorithm>

using enum XlsxFormat;

XlsxSheet summarySheet(const SalesSummary &sales, const ExportContext &context)
{
    XlsxSheet sheet{.name = "Summary", .columns = {"Figure", "Count", "Amount"}};
    // The amount comes before the count here, although the count's column is first, so that
    // figures without a count can leave it out and get a blank cell.
    const auto add = [&sheet](const char *figure, qint64 paise, XlsxCell count = {}) { sheet.add({figure, count, rupees(paise)}); };
    add("Items subtotal", sales.subtotal);
    add("Discounts and offers", sales.discounts);
    add("Charges", sales.charges);
    add("Taxable value (GST)", sales.taxable);
    add("Nil rated / exempt value", sales.exempt);
    add("GST collected", sales.gst);
    add("  of which added on top of prices", sales.tax);
    add("Round off", sales.roundOff);
    add("Net sales", sales.netSales, sales.bills);
    add("Average bill", sales.average());
    add("Unpaid bills", sales.unpaidValue, sales.unpaidBills);
    add("Cancelled bills", sales.voidedValue, sales.voidedBills);
    if (context.gstin.isEmpty())
        sheet.add({"GSTIN not set (Settings → Restaurant)", {}, {}});
    return sheet;
}

QList<Payment> paymentsIn(const SalesSummary &sales)
{
    // Accounts whose payments come to nothing are dropped here, so the payments sheets have no row
    // or column for them. The order of the others is kept.
    QList<Payment> payments = sales.payments();
    payments.removeIf([](const Payment &payment) { return payment.amount == 0; });
    return payments;
}

XlsxSheet paymentsSheet(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context)
{
    QHash<QString, qint64> billsOn;              // one that is paid from two accounts counts for each
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        // A set, so that two payments into one account count the bill once there. A bill with two
        // cash payments and one by card adds 1 to cash and 1 to card.
        QSet<QString> accounts;
        for (const Payment &payment : bill.payments)
            accounts << payment.account;
        // What is owed is no payment in the list, so a credit bill is added to that account by its
        // status.
        if (bill.status == BillStatus::Credit)
            accounts << QStringLiteral("credit");
        for (const QString &account : accounts)
            ++billsOn[account];
    }
    qint64 sum = 0;
    for (const Payment &payment : paymentsIn(sales))
        sum += payment.amount;
    XlsxSheet sheet{.name = "Payments", .columns = {"Paid by", "Bills", "Amount", "Share %"}, .formats = {{3, Percent}}};
    for (const auto &[account, amount] : paymentsIn(sales))
        sheet.add({context.account(account), billsOn.value(account), rupees(amount), percentIn(amount, sum)});
    // Only the amounts are totalled: a bill paid from two accounts is in two rows, and adding up
    // the Bills column would count it twice.
    if (!sheet.rows.isEmpty())
        sheet.addTotals({2});
    return sheet;
}

XlsxSheet paymentsByDaySheet(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context)
{
    // The map keeps the days in order of date. A bill that isn't open creates the entry of its
    // day, so a day appears even when nothing was paid on it.
    QMap<qint64, SalesSummary> days;
    for (const Bill &bill : bills)
        if (bill.status != BillStatus::Open)
            addBill(days[bill.businessDay], bill);
    // The columns come from the whole period, not from each day, so the rows line up; an account
    // without payments on a day shows 0 there.
    const QList<Payment> accounts = paymentsIn(sales);
    XlsxSheet sheet{.name = "Payments by day", .columns = {"Date"}};
    QList<qsizetype> summed;
    for (const Payment &account : accounts) {
        // Notes the column's number before the column is added. The date is column 0, so two
        // accounts are 1 and 2, and the total is 3.
        summed << sheet.columns.size();
        sheet.columns << context.account(account.account);
    }
    summed << sheet.columns.size();
    sheet.columns << "Total";
    for (const auto &[day, sold] : days.asKeyValueRange()) {
        XlsxRow row{dmyText(int(day))};
        qint64 total = 0;
        for (const Payment &account : accounts) {
            const qint64 amount = sold.byAccount.value(account.account);
            row << rupees(amount);
            total += amount;
        }
        sheet.add(row << rupees(total));
    }
    sheet.addTotals(summed);
    return sheet;
}

XlsxSheet orderTypesSheet(const SalesSummary &sales)
{
    QList<std::pair<OrderType, qint64>> types(sales.byOrderType.constKeyValueBegin(), sales.byOrderType.constKeyValueEnd());
    // Negated amounts put the largest first, while equal amounts fall back to the order of the
    // order types: 900 and 500 sort as -900 and -500.
    std::ranges::sort(types, {}, [](const auto &type) { return std::pair(-type.second, type.first); });
    XlsxSheet sheet{.name = "Order types", .columns = {"Order type", "Net sales", "Share %"}, .formats = {{2, Percent}}};
    for (const auto &[type, amount] : types)
        sheet.add({orderTypeLabel(type), rupees(amount), percentIn(amount, sales.netSales)});
    sheet.addTotals({1});
    return sheet;
}

XlsxSheet gstByRateSheet(const QList<RateTotals> &rates)
{
    XlsxSheet sheet{.name = "GST by rate", .columns = {"Rate %", "Bills", "Taxable value", "CGST", "SGST", "Total GST"}, .formats = {{0, General}}};
    for (const RateTotals &rate : rates)
        sheet.add({rate.rate, rate.bills, rupees(rate.taxable), rupees(cgstOf(rate.tax)), rupees(sgstOf(rate.tax)), rupees(rate.tax)});
    if (!sheet.rows.isEmpty())
        sheet.addTotals({2, 3, 4, 5});
    return sheet;
}

XlsxSheet daysSheet(const QList<Bill> &bills)
{
    static constexpr const char *weekdays[] = {"Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"};
    XlsxSheet sheet{.name = "Day-wise",
                    .columns = {"Date", "Day", "Bills", "Net sales", "Average bill", "Discounts", "Value before GST", "GST", "Cancelled"}};
    // dayOfWeek() runs from 1 for Monday to 7 for Sunday, hence the 1 taken off for the array. It
    // gives 0 for an invalid date, so each day has to be a valid one.
    for (const DaySales &day : salesByDay(bills))
        sheet.add({dmyText(day.day), weekdays[dayDate(day.day).dayOfWeek() - 1], day.bills, rupees(day.netSales),
                   rupees(shareOf(day.netSales, 1, double(day.bills))), rupees(day.discounts), rupees(day.taxable), rupees(day.gst), day.voidedBills});
    // Column 4 is left out, since the averages of days don't add up to anything.
    sheet.addTotals({2, 3, 5, 6, 7, 8});
    return sheet;
}

XlsxSheet itemsSheet(const QList<Bill> &bills, const ExportContext &context)
{
    struct Item {
        QString name, variant, category, hsn;
        double qty = 0;
        qint64 amount = 0;
    };
    QHash<QString, Item> found;
    qint64 sum = 0;
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        for (const BillLine &line : bill.lines) {
            // The name is part of the key besides the dish and its variant, so a dish that was
            // renamed within the period gets a row for each name, as billed.
            Item &item = found[line.dishId + '|' + line.variant.value_or(QString()) + '|' + line.name];
            if (item.hsn.isEmpty()) {
                // The menu can be absent, and a dish on an old bill need not be in it; the
                // category is then left blank while name and variant still come from the bill.
                const Dish *dish = context.menu ? context.menu->dishes.find(line.dishId) : nullptr;
                const MenuCategory *category = dish ? context.menu->categories.find(dish->categoryId) : nullptr;
                item = {.name = line.name, .variant = line.variant.value_or(QString()), .category = category ? category->name : QString(), .hsn = context.hsnOf(line)};
            }
            item.qty += line.qty;
            item.amount += line.amount();
            sum += line.amount();
        }
    }
    QList<Item> items = found.values();
    // A hash gives its values in no fixed order. Name and variant settle equal amounts, so that
    // the same bills list the dishes alike each time.
    std::ranges::sort(items, [](const Item &a, const Item &b) {
        return a.amount != b.amount ? a.amount > b.amount : std::tie(a.name, a.variant) < std::tie(b.name, b.variant);
    });
    XlsxSheet sheet{.name = "Items", .columns = {"Dish", "Variant", "Category", "HSN/SAC", "Qty", "Amount", "Share %"}, .formats = {{4, General}, {6, Percent}}};
    for (const Item &item : items)
        sheet.add({item.name, item.variant, item.category, item.hsn, round3(item.qty), rupees(item.amount), percentIn(item.amount, sum)});
    sheet.addTotals({4, 5});
    return sheet;
}

XlsxSheet topDishesSheet(const SalesSummary &sales)
{
    XlsxSheet sheet{.name = "Top dishes", .columns = {"Dish", "Qty", "Amount"}, .formats = {{1, General}}};
    // first() must not be asked for more than there is, hence the smaller of 20 and the size. The
    // items are taken in the order the summary has them.
    for (const ItemSales &item : sales.items.first(std::min<qsizetype>(20, sales.items.size())))
        sheet.add({item.name, item.qty, rupees(item.amount)});
    return sheet;
}

XlsxSheet categoriesSheet(const QList<Bill> &bills, const Menu &menu)
{
    const QList<CategorySales> categories = salesByCategory(bills, menu);
    qint64 sum = 0;
    // Shares are parts of the categories' own sum, not of net sales, so they are measured against
    // what this sheet lists.
    for (const CategorySales &category : categories)
        sum += category.amount;
    XlsxSheet sheet{.name = "Categories", .columns = {"Category", "Qty", "Amount", "Share %"}, .formats = {{1, General}, {3, Percent}}};
    for (const CategorySales &category : categories)
        sheet.add({category.name, round3(category.qty), rupees(category.amount), percentIn(category.amount, sum)});
    sheet.addTotals({1, 2});
    return sheet;
}

XlsxSheet hoursSheet(const QList<Bill> &bills, const SalesSummary &sales)
{
    std::array<qint64, 24> billsAt{};
    // Bills are counted here, while the amounts come from the summary's byHour; both are indexed
    // by the hour, which has to be within 0 to 23.
    for (const Bill &bill : bills)
        if (counts(bill))
            ++billsAt[size_t(hourOf(bill.createdAt))];
    XlsxSheet sheet{.name = "Hours", .columns = {"Hour", "Bills", "Net sales", "Average bill", "Share %"}, .formats = {{4, Percent}}};
    for (int hour = 0; hour < 24; ++hour) {
        const qint64 count = billsAt[size_t(hour)], amount = sales.byHour[size_t(hour)];
        // Hours without bills get no row. The remainder by 24 lets the last hour read 23:00–00:00,
        // and single digits are padded, as in 09:00–10:00.
        if (count > 0)
            sheet.add({QStringLiteral("%1:00–%2:00").arg(hour, 2, 10, QChar('0')).arg((hour + 1) % 24, 2, 10, QChar('0')), count, rupees(amount),
                       rupees(shareOf(amount, 1, double(count))), percentIn(amount, sales.netSales)});
    }
    sheet.addTotals({1, 2});
    return sheet;
}
