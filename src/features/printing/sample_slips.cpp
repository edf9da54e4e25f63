/*
 * Puts together a made-up KOT and a paid bill for test prints, showing at most three dishes. Both
 * sampleKot and sampleBill get their lines from sampleLines, which asks dishesToShow for dishes
 * and relies on getting at least one. The KOT can be narrowed to some stations, while the bill
 * draws on the whole menu and takes its rounding, number format and business day from the
 * restaurant.
 */
#include "features/printing/sample_slips.h"
#include "features/billing/bill_math.h"
#include "features/billing/billing_settings.h"
#include "features/money/business_day.h"
#include <algorithm>

namespace {

Dish dish(const QString &name, qint64 price)
{
    Dish dish;
    dish.name = name;
    dish.price = price;
    return dish;
}

// The result is never empty: where the stations make nothing the whole menu counts, and where that
// has nothing to sell either, three invented dishes step in.
QList<Dish> dishesToShow(const Menu &menu, const std::optional<QSet<QString>> &stations)
{
    QList<Dish> dishes = menu.dishes.all();
    dishes.removeIf([](const Dish &dish) { return !dish.active || dish.price <= 0 || dish.unit; });
    // The name decides between dishes of equal order, so that repeated test prints show the same
    // ones.
    std::ranges::sort(dishes, {}, [](const Dish &dish) { return std::pair(dish.order, dish.name); });
    if (stations) {
        QList<Dish> ofStations = dishes;
        ofStations.removeIf([&](const Dish &dish) { return !stations->contains(menu.stationForDish(dish).id); });
        if (!ofStations.isEmpty())
            dishes = ofStations;
    }
    if (dishes.isEmpty())
        return {dish("Masala Dosa", 12000), dish("Filter Coffee", 4000), dish("Veg Biryani", 18000)};
    return dishes.first(std::min<qsizetype>(dishes.size(), 3));
}

QList<BillLine> sampleLines(const Menu &menu, const std::optional<QSet<QString>> &stations = {})
{
    QList<BillLine> lines;
    for (const Dish &dish : dishesToShow(menu, stations)) {
        const DishTax tax = dish.tax.value_or(DishTax());
        // The size is read before the line is added, so the ids run T1, T2, T3. A dish without a
        // tax of its own gets the values of a default DishTax.
        lines.append({.id = 'T' + QString::number(lines.size() + 1), .dishId = dish.id, .name = dish.name, .qty = 1, .price = dish.price,
                      .taxRate = tax.rate, .taxInclusive = tax.inclusive, .kotNo = 1});
    }
    // first() needs a line to be there, which dishesToShow guarantees. This has to happen before
    // sampleBill computes its totals, or they would not match the printed quantity.
    lines.first().qty = 2;
    lines.first().note = "Less spicy";
    return lines;
}

}

KotSlip sampleKot(const Menu &menu, const QString &sender, qint64 at, const std::optional<QSet<QString>> &stations)
{
    return {.no = 1, .at = at, .type = OrderType::DineIn, .lines = sampleLines(menu, stations),
            .by = sender.isEmpty() ? std::nullopt : std::optional(sender), .customer = "Sample Customer", .table = "T1", .token = 1, .orderNote = "Test print"};
}

Bill sampleBill(const Restaurant &restaurant, const Menu &menu, const QString &accountId, const QString &sender, qint64 at)
{
    const QDateTime time = QDateTime::fromSecsSinceEpoch(at);
    const BillingSettings settings = BillingSettings::of(restaurant);
    const QList<BillLine> lines = sampleLines(menu);
    const BillTotals totals = computeTotals(lines, {}, settings.rounding);
    // The series is given with nothing but its letter, so the number doesn't depend on bills
    // already made.
    const InvoiceNumber invoice = nextInvoice({.letter = "A"}, settings.numberFormat, time).invoice;
    // Without a sender there is no actor at all, rather than one with an empty name.
    const auto actor = sender.isEmpty() ? std::nullopt : std::optional(Actor{{}, sender});
    // One payment covers the whole total, in keeping with the status Paid. Cash received is set
    // for the account "cash" alone and equals the total, so there is no change to give.
    return {.id = "test", .number = invoice.text, .seriesLetter = invoice.series, .seriesNo = invoice.number, .type = OrderType::DineIn,
            .businessDay = businessDay(time, restaurant.dayStartMinutes()), .createdAt = at, .savedAt = at,
            .status = BillStatus::Paid, .token = 1, .note = "Test print", .lines = lines, .payments = {{accountId, totals.total}},
            .cashReceived = accountId == u"cash" ? std::optional(totals.total) : std::nullopt,
            .customer = BillCustomer{.id = {}, .name = "Sample Customer", .phone = "9876543210", .address = "Sample address"},
            .total = totals.total, .roundOff = totals.roundOff, .tableLabel = "T1", .servedBy = actor, .billedBy = actor};
}
