/*
 * Fills a KOT and a bill with sample data, so that a test print looks like a real order.
 * sellableDishes picks what can be shown, dishesFor narrows it to stations, and sampleLines makes
 * up to three order lines of it for both slips. The caller passes the time and the person, so
 * nothing here reads the clock.
 */
#include "features/printing/test_slips.h"
#include "core/business_day.h"
#include "features/billing/billing_settings.h"
#include <algorithm>

namespace {

// Of type qsizetype because std::min below needs two arguments of the same type.
constexpr qsizetype count = 3;
const QString customerName = QStringLiteral("Sample Customer"), note = QStringLiteral("Test print"), table = QStringLiteral("T1");

// Leaves out inactive dishes, those without a price above zero and those with a unit, as the lines
// below have a plain quantity of one or two.
QList<Dish> sellableDishes(const Menu &menu)
{
    QList<Dish> dishes = menu.dishes.all();
    dishes.removeIf([](const Dish &dish) { return !dish.active || dish.price <= 0 || dish.unit; });
    std::ranges::sort(dishes, {}, &Dish::order);
    return dishes;
}

// Stations narrow the choice but can't empty it: if none of their dishes can be sold, the whole
// list comes back. It is empty only if the menu has nothing to sell.
QList<Dish> dishesFor(const Menu &menu, const std::optional<QStringList> &stationIds)
{
    const QList<Dish> all = sellableDishes(menu);
    if (!stationIds)
        return all;
    QList<Dish> ofStations = all;
    ofStations.removeIf([&](const Dish &dish) { return !stationIds->contains(menu.stationForDish(dish).id); });
    return ofStations.isEmpty() ? all : ofStations;
}

QList<BillLine> sampleLines(const Menu &menu, const std::optional<QStringList> &stationIds = {})
{
    QList<Dish> dishes = dishesFor(menu, stationIds);
    // A new restaurant may have no dishes yet. The invented ones have empty ids, so they match
    // nothing on the menu.
    if (dishes.isEmpty()) {
        const auto dish = [](const char *name, qint64 price) { return Dish{.id = {}, .name = name, .categoryId = {}, .price = price}; };
        dishes = {dish("Masala Dosa", 12000), dish("Filter Coffee", 4000), dish("Veg Biryani", 18000)};
    }
    QList<BillLine> lines;
    // first() must not be asked for more than there is: a menu of two dishes gives two lines.
    for (const Dish &dish : dishes.first(std::min(count, dishes.size()))) {
        const DishTax tax = dish.tax.value_or(DishTax());
        // The kotNo of 1 matches the number of the KOT from sampleKot.
        lines.append({.id = 'T' + QString::number(lines.size() + 1), .dishId = dish.id, .name = dish.name, .qty = 1, .price = dish.price,
                      .taxRate = tax.rate, .taxInclusive = tax.inclusive, .kotNo = 1});
    }
    // The list has at least one line here, thanks to the invented dishes. The first then shows a
    // quantity of two and a note, two things that a plain line would leave untried.
    lines.first().qty = 2;
    lines.first().note = QStringLiteral("Less spicy");
    return lines;
}

}

// An empty name leaves out who sent the KOT, instead of printing a blank one.
KotSlip sampleKot(const Menu &menu, const QString &by, qint64 now, const std::optional<QStringList> &stationIds)
{
    return {
        .no = 1,
        .at = now,
        .type = OrderType::DineIn,
        .lines = sampleLines(menu, stationIds),
        .by = by.isEmpty() ? std::nullopt : std::optional(by),
        .customer = customerName,
        .table = table,
        .token = 1,
        .orderNote = note,
    };
}

// Lines come first, then totals, then the payment, each built on the one before, so the amounts on
// the bill agree. The bill is returned to the caller and not saved here.
Bill sampleBill(const Restaurant &restaurant, const Menu &menu, const QString &accountId, const QString &by, qint64 now)
{
    const auto settings = BillingSettings::of(restaurant);
    const QDateTime time = QDateTime::fromSecsSinceEpoch(now);
    // Starts a series from its letter alone, in the restaurant's own number format and for the
    // given time. No count of real bills goes in.
    const InvoiceNumber number = nextInvoice({.letter = "A"}, settings.numberFormat, time).invoice;
    const QList<BillLine> lines = sampleLines(menu);
    // Uses the restaurant's rounding, so total and roundOff belong together and both go on the
    // bill.
    const BillTotals totals = computeTotals(lines, {}, settings.rounding);
    // The same person serves and bills. The id stays empty, as just a name is known.
    const std::optional<Actor> person = by.isEmpty() ? std::nullopt : std::optional(Actor{{}, by});
    // The payment is the full total on the given account. If that is "cash", the same sum counts
    // as received, so no change is due.
    return {
        .id = QStringLiteral("test"),
        .number = number.text,
        .seriesLetter = number.series,
        .seriesNo = number.number,
        .type = OrderType::DineIn,
        .businessDay = businessDay(time, restaurant.dayStartMinutes()),
        .createdAt = now,
        .savedAt = now,
        .status = BillStatus::Paid,
        .token = 1,
        .note = note,
        .lines = lines,
        .payments = {{accountId, totals.total}},
        .cashReceived = accountId == u"cash" ? std::optional(totals.total) : std::nullopt,
        .customer = BillCustomer{.id = {}, .name = customerName, .phone = "9876543210", .address = "Sample address"},
        .total = totals.total,
        .roundOff = totals.roundOff,
        .tableLabel = table,
        .servedBy = person,
        .billedBy = person,
    };
}
