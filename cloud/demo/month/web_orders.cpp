// What guests at home have just ordered on the restaurant's website.
#include "cloud/demo/month/month.h"
#include "cloud/store/changed_docs.h"
#include "features/billing/bill_math.h"
#include "features/billing/cart.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_distance.h"

namespace cloud {

namespace {

// Three lines of one or two each. A dish may be drawn twice, so the lines are told apart by their
// ids, W1 to W3.
QList<BillLine> somethingFor(const Month &month, Chance &chance)
{
    QList<Dish> dishes = month.menu.dishes.all();
    // Nobody is there to answer a question about a dish, so only active ones that need no prompt
    // are left to choose from.
    dishes.removeIf([](const Dish &dish) { return !dish.active || promptFor(dish) != DishPrompt::None; });
    QList<BillLine> lines;
    for (int i = 0; i < 3; ++i) {
        BillLine line = lineForDish(chance.oneOf(dishes), month.owner.restaurant, {.qty = double(chance.between(1, 2))});
        line.id = 'W' + QString::number(i + 1);
        lines << line;
    }
    return lines;
}

JsonObject orderOf(const Month &month, const Customer &guest, Chance &chance, qint64 at)
{
    const DeliverySettings settings = DeliverySettings::of(month.owner.restaurant);
    const QList<BillLine> lines = somethingFor(month, chance);
    // Both places must be known. orderFromHome() sees to the guest's by choosing only customers
    // with a location.
    const double km = roadKm(*settings.pin, *guest.location);
    // The charge depends on the subtotal without it, so the lines are added up once before, and
    // again with the charge for the final total. Without a fee it counts as 0.
    const qint64 charge = deliveryCharge(settings, computeTotals(lines, {}).subtotal, km).fee.value_or(0);
    return {{"s", "w"}, {"at", at}, {"n", jsonText(guest.name)}, {"ph", jsonText(guest.phone.value_or(QString()).right(10))},
            {"ad", jsonText(guest.address.value_or(QString()))}, {"loc", latLngJson(*guest.location)}, {"i", jsonList(lines)}, {"py", chance.inHundred(50) ? "u" : "c"},
            {"dc", charge}, {"km", km}, {"tt", computeTotals(lines, {deliveryChargeAdjust(charge)}).total}};
}

}

void orderFromHome(Month &month)
{
    Chance chance(30);                       // of its own: the evening stays as it is
    std::vector<Customer> placed;
    std::ranges::copy_if(month.customers, std::back_inserter(placed), [](const Customer &customer) { return customer.location && customer.address; });
    int number = 0;
    // The number is raised before it is used as a name, which gives WEB1 and WEB2. Only the first
    // has a note.
    for (const int minutesAgo : {6, 2}) {
        JsonObject order = orderOf(month, chance.oneOf(placed), chance, month.present - 60 * minutesAgo);
        if (number++ == 0)
            order["nt"] = "Less spicy, please";
        // Written at the account and not by a command of the till, which hears of it with its next
        // command.
        const auto send = [&](Tx &account) { storeBoardDoc(account, month.owner.restaurant.id, DocKind::webOrder, "WEB" + QString::number(number), order); };
        month.atAccount(send);
    }
}

}
