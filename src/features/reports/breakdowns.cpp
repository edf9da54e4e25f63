/*
 * Goes through a list of bills and adds them up into rows by customer, staff member, GST rate,
 * category, day or dish. Each breakdown finds or creates the row for a key in a map, adds the bill
 * or its lines, and gives the rows as a sorted list. Hash maps are sorted by largestFirst at the
 * end, while QMap keeps rates and days in ascending order by itself. counts() decides which bills
 * take part, except by day, where cancelled ones are needed too. The margins also need unitCost,
 * which prices a dish from its recipe and the stock.
 */
#include "features/reports/breakdowns.h"
#include "core/money/money.h"
#include "features/data/inventory_item.h"
#include "features/menu/menu_models.h"
#include <algorithm>
#include <cmath>

namespace {

// Rows that are equal there stand by name, so that nothing jumps when a bill is added.
template <class Row, class Amount>
QList<Row> largestFirst(const QHash<QString, Row> &rows, Amount amount)
{
    QList<Row> all = rows.values();
    std::ranges::sort(all, [amount](const Row &a, const Row &b) {
        // std::invoke lets `amount` be a field such as spent or a method such as profit.
        const auto ofA = std::invoke(amount, a), ofB = std::invoke(amount, b);
        return ofA != ofB ? ofA > ofB : a.name < b.name;
    });
    return all;
}

QString keyOf(const BillCustomer &customer)
{
    // The id is the surest key, then the phone, then the name without regard to case. The prefixes
    // keep a typed phone and a typed name from meeting under one key.
    const QString phone = customer.phone.value_or(QString()).trimmed();
    if (!customer.id.isEmpty())
        return customer.id;
    return phone.isEmpty() ? "name:" + customer.name.trimmed().toLower() : "tel:" + phone;
}

qint64 withoutTax(const BillLine &line)
{
    // A price that includes 5 % tax is 105 parts, of which 100 are the sale: 10500 gives 10000.
    return line.taxInclusive ? shareOf(line.amount(), 100, 100 + line.taxRate) : line.amount();
}

}

QList<CustomerSales> salesByCustomer(const QList<Bill> &bills)
{
    QHash<QString, CustomerSales> rows;
    for (const Bill &bill : bills) {
        if (!bill.customer || !counts(bill))
            continue;
        const BillCustomer &customer = *bill.customer;
        CustomerSales &row = rows[keyOf(customer)];
        const QString name = customer.name.trimmed(), phone = customer.phone.value_or(QString()).trimmed();
        // The last name given in the list of bills wins. A bill without one doesn't wipe it, and
        // the phone stands in until a name turns up.
        if (!name.isEmpty() || row.name.isEmpty())
            row.name = name.isEmpty() ? phone : name;
        if (!phone.isEmpty())
            row.phone = phone;
        row.id = customer.id;
        // A new row has firstBill 0, which std::min would keep for good, so the first bill sets
        // it. This must come before ++row.bills.
        row.firstBill = row.bills == 0 ? bill.createdAt : std::min(row.firstBill, bill.createdAt);
        row.lastBill = std::max(row.lastBill, bill.createdAt);
        ++row.bills;
        row.spent += bill.total;
    }
    return largestFirst(rows, &CustomerSales::spent);
}

QString billOwnerName(const Bill &bill)
{
    // Whoever served goes before whoever billed. A blank name counts as missing.
    for (const std::optional<Actor> &person : {bill.servedBy, bill.billedBy})
        if (const QString name = person ? person->name.trimmed() : QString(); !name.isEmpty())
            return name;
    return QStringLiteral("Unknown");
}

QList<StaffSales> salesByStaff(const QList<Bill> &bills)
{
    QHash<QString, StaffSales> rows;
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        // The name itself is the key, so bills without a usable name share the row "Unknown".
        const QString name = billOwnerName(bill);
        StaffSales &row = rows[name];
        row.name = name;
        ++row.bills;
        row.netSales += bill.total;
        row.itemsSold += bill.qtyCount();
    }
    return largestFirst(rows, &StaffSales::netSales);
}

QList<RateTotals> gstByRate(const QList<Bill> &bills)
{
    QMap<double, RateTotals> rows;
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        // The bill is split with rounding off, so that rounding the total to pay doesn't shift the
        // tax figures. A bill with parts at 5 and 18 % counts once in both rows, so the bill
        // counts of the rows don't add up to the number of bills.
        for (const GstPart &part : gstParts(bill, computeTotals(bill.lines, bill.adjusts, Rounding::Off))) {
            RateTotals &row = rows[part.rate];
            row.rate = part.rate;
            ++row.bills;
            row.taxable += part.taxable;
            row.tax += part.tax;
        }
    }
    return rows.values();
}

QList<CategorySales> salesByCategory(const QList<Bill> &bills, const Menu &menu)
{
    QHash<QString, CategorySales> rows;
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        for (const BillLine &line : bill.lines) {
            // A dish or category that is no longer in the menu leads to the empty key, whose row
            // is "Other".
            const Dish *dish = menu.dishes.find(line.dishId);
            const MenuCategory *category = dish ? menu.categories.find(dish->categoryId) : nullptr;
            CategorySales &row = rows[category ? category->id : QString()];
            if (row.name.isEmpty()) {
                row.id = category ? category->id : QString();
                row.name = category ? category->name : QStringLiteral("Other");
            }
            row.qty += line.qty;
            row.amount += line.amount();
        }
    }
    return largestFirst(rows, &CategorySales::amount);
}

QList<DaySales> salesByDay(const QList<Bill> &bills)
{
    QMap<qint64, SalesSummary> days;
    // Cancelled bills must reach addBill, as the row reports voidedBills; counts() would drop
    // them.
    for (const Bill &bill : bills)
        if (bill.status != BillStatus::Open)
            addBill(days[bill.businessDay], bill);
    QList<DaySales> rows;
    // The values are matched by position, so they must keep the order of the fields in DaySales.
    for (const auto &[day, sales] : days.asKeyValueRange())
        rows.append({int(day), sales.bills, sales.netSales, sales.discounts, sales.taxable + sales.exempt, sales.gst, sales.voidedBills});
    return rows;
}

std::optional<qint64> unitCost(const QString &dishId, const QStringList &optionIds, const Menu &menu, const ById<InventoryItem> &stock)
{
    const Dish *dish = menu.dishes.find(dishId);
    if (!dish)
        return std::nullopt;
    QList<StockLink> links = dish->links;
    for (const VariantGroup &group : dish->groups)
        for (const VariantOption &option : group.options)
            if (optionIds.contains(option.id))
                links += option.links;
    // No recipe gives nothing rather than 0, so that dishMargins doesn't take the whole price for
    // profit.
    if (links.isEmpty())
        return std::nullopt;
    double cost = 0;
    for (const StockLink &link : links)
        if (const InventoryItem *item = stock.find(link.itemId))
            cost += link.qty * double(item->cost);
    // Rounded once at the end: parts of 60.3 and 0.4 make 61, where rounding them singly would
    // give 60.
    return std::llround(cost);
}

DishMargins dishMargins(const QList<Bill> &bills, const Menu &menu, const ById<InventoryItem> &stock)
{
    DishMargins margins;
    QHash<QString, DishMargin> rows;
    QHash<std::pair<QString, QStringList>, std::optional<qint64>> costs;   // of a dish with its options
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        for (const BillLine &line : bill.lines) {
            const std::pair key(line.dishId, line.optionIds);
            // A missing cost is stored as well, so a dish without a recipe is also worked out just
            // once for the same options.
            auto cost = costs.constFind(key);
            if (cost == costs.constEnd())
                cost = costs.insert(key, unitCost(line.dishId, line.optionIds, menu, stock));
            // This asks whether there is a cost at all. A cost of 0 is valid and goes on to the
            // row.
            if (!*cost) {
                margins.uncosted += withoutTax(line);
                continue;
            }
            DishMargin &row = rows[line.dishId];
            if (row.name.isEmpty())
                row.name = menu.dishes.find(line.dishId)->name;
            row.qty += line.qty;
            row.sales += withoutTax(line);
            row.cost += priceFor(line.qty, **cost);
        }
    }
    margins.dishes = largestFirst(rows, &DishMargin::profit);
    return margins;
}
