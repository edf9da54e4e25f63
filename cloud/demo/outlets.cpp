// The other restaurants of the demo's owner. They sell simpler than the first one: at the counter, and paid at once.
#include "cloud/demo/month/month.h"
#include "cloud/store/outlets.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/transfers.h"
#include "core/db/docs.h"
#include "features/billing/billing_settings.h"
#include "features/data/records.h"
#include "features/inventory/stock_commands.h"
#include "features/money/expense_commands.h"
#include "features/selling/bill_commands.h"

namespace cloud {

namespace {

const QString goaId = QStringLiteral("26SPCRTE02"), kitchenId = QStringLiteral("26SPCRTE03");
// Counted back from today, which is included: live() runs from 21 down to 0 and so covers 22 days.
constexpr int days = 21;

// In Goa nobody asks for dosas yet, and a few dishes cost more.
JsonObject goanMenu()
{
    JsonObject menu = demoMenu();
    // stable_erase keeps the remaining entries in their order; a plain erase would move the last
    // one into the gap.
    menu["c"].as_object().stable_erase("SOUTH");
    JsonObject dishes;
    // The dishes of the erased category have to go with it, or they would point at a key that is
    // no longer there. The rest are copied into a new object, so nothing is erased from the one
    // being walked through.
    for (const auto &[id, dish] : menu["d"].as_object()) {
        JsonObject here = dish.as_object();
        if (textAt(here, "c") == u"SOUTH")
            continue;
        // Only starters for which wholeAt() finds a price are raised, by 2000: 24000 would become
        // 26000. A starter without one is kept as it is.
        if (const auto price = wholeAt(here, "p"); price && textAt(here, "c") == u"STARTERS")
            here["p"] = *price + 2000;
        dishes[id] = std::move(here);
    }
    menu["d"] = std::move(dishes);
    return menu;
}

// What the kitchen cooks for the others has the same ids as there; what it buys has its own.
std::vector<InventoryItem> kitchenStock()
{
    std::vector<InventoryItem> stock = demoStock();
    // Only the quantity doubles, lowAt stays. Paneer, for example, has 9.5 on the shelves and 6 in
    // reserve, so 15.5 becomes 31. The two mixes are added after this loop, so their quantities
    // are already final.
    for (InventoryItem &item : stock)
        item.qty *= 2;
    stock.push_back({.id = "TIKKAMIX", .name = "Tandoori marinade", .unit = "kg", .qty = 18, .cost = 21000, .lowAt = 5});
    stock.push_back({.id = "BIRYMIX", .name = "Biryani masala", .unit = "g", .qty = 6000, .cost = 85, .lowAt = 1500});
    return stock;
}

void open(Tx &account, const Demo &demo, const NewRestaurant &restaurant, const JsonObject &address, const JsonObject &menu, const std::vector<InventoryItem> &stock)
{
    // The restaurant is added first, since everything below is written under its id.
    addRestaurant(account, demo.ownerId, restaurant);
    // Both patches set rp.addr and inv.px, so the outlet's own carries the higher at. A key that
    // the address patch leaves out, such as rp.gst for the kitchen, is set by demoSettings()
    // alone.
    changeSettings(account, restaurant.id, {{.id = "demo", .at = 0, .patch = demoSettings()}, {.id = "address", .at = 1, .patch = address}});
    putDoc(account, restaurant.id, "menu", "menu", writeJson(menu), {.v = 1});
    for (const InventoryItem &item : stock)
        putRecord(account, restaurant.id, item, nextSeq(account, restaurant.id));
    for (const MoneyAccount &money : demoAccounts())
        putRecord(account, restaurant.id, money, nextSeq(account, restaurant.id));
}

void sell(Month &month, int guests)
{
    BillContent content{.lines = order(month, guests, 13)};
    // The payment is made from the total after the restaurant's rounding. Made from the bare sum
    // of the lines, it could differ from the bill by the rounding.
    content.payments = payment(month, computeTotals(content.lines, {}, BillingSettings::of(month.owner.restaurant).rounding).total);
    month.by(month.owner, [&](Tx &tx, const Desk &desk) { return saveBill(tx, desk, month.menu, content); });
}

void fillShelves(Month &month)
{
    // Buys only the shortfall: with 22 as the full mark and 15.5 left, the line is for 6.5. Items
    // at or above their mark, and those without a record in this restaurant, are passed over, so
    // no line has a zero or negative quantity. Stock is read inside the same transaction that adds
    // to it.
    month.by(month.owner, [&](Tx &tx, const Desk &desk) {
        QList<StockLine> missing;
        for (const InventoryItem &full : month.fullShelves)
            if (const auto item = recordWith<InventoryItem>(tx, desk.restaurantId(), full.id); item && item->qty < full.qty)
                missing << StockLine{full.id, full.qty - item->qty};
        stockInLines(tx, desk.restaurantId(), missing, "From the market", {});
    });
}

void live(Tx &account, const Demo &demo, const QString &restaurantId, int guests)
{
    // One person fills all five roles here, so whatever the month does in any of them is done
    // under the owner's id.
    Month month(account, {.restaurantId = restaurantId, .ownerId = demo.ownerId, .managerId = demo.ownerId, .cashierId = demo.ownerId, .captainId = demo.ownerId,
                          .riderId = demo.ownerId});
    // Work is handed to month.at() with its time, and month.live() is called once when all of it
    // is planned. The lambdas hold month by reference, so it has to outlive them.
    for (int ago = days; ago >= 0; --ago) {
        const QDate day = month.today.addDays(-ago);
        // Here guests is the middle number of bills a day: 12 gives between(9, 15). It is drawn
        // once a day, as the loop's starting value. The people on each bill are drawn while
        // planning too, because the capture is evaluated at that point.
        for (int bill = month.chance.between(guests - 3, guests + 3); bill > 0; --bill)
            month.at(Month::timeOn(day, month.chance.oneOf(std::initializer_list<int>{12, 13, 14, 19, 20, 21, 22}), month.chance.below(60)),
                     [&month, people = month.chance.between(1, 4)] { sell(month, people); });
        // True for 19, 16, 13, 10, 7, 4 and 1 days ago. Nine o'clock is before the first hour at
        // which bills are planned, so the day's sales find full shelves.
        if (ago % 3 == 1)
            month.at(Month::timeOn(day, 9), [&month] { fillShelves(month); });
        // True for 16, 9 and 2 days ago, which makes three gas expenses.
        if (ago % 7 == 2)
            month.at(Month::timeOn(day, 11), [&month] {
                month.by(month.owner, [&](Tx &tx, const Desk &desk) {
                    // Time and day both come from the desk at the moment this runs, so they agree
                    // with each other.
                    addExpense(tx, desk.restaurantId(), {.category = "gas", .amount = 384000, .paidAt = desk.clock.milliseconds(), .day = int(desk.today), .note = "2 cylinders",
                                                         .addedBy = desk.actor.name});
                });
            });
    }
    month.live();
}

JsonArray amounts(std::initializer_list<std::pair<const char *, double>> items)
{
    // Each line becomes an array of two, such as ["MAKHANI", 8], and not an object.
    JsonArray lines;
    for (const auto &[id, qty] : items)
        lines.push_back({id, qty});
    return lines;
}

// The newest last: what came, what is on its way, and what somebody waits for.
void moveStock(Tx &account, const Demo &demo)
{
    const QString &first = demo.restaurantId;
    // Hours are turned into milliseconds before now: 146 hours are 525,600,000. The hours fall
    // from call to call below, so each answer is later than the transfer it belongs to.
    const auto by = [&](const QString &restaurantId, const char *name, int hoursAgo) { return Sender{restaurantId, name, account.clock().milliseconds() - hoursAgo * 3'600'000LL}; };
    // The key given as way decides who gives: with "to" the sender hands goods to the outlet, with
    // "from" it asks the outlet for them.
    const auto add = [&](const Sender &sender, const char *id, const char *way, const QString &outlet, JsonArray lines, const char *note = "") {
        addTransfer(account, sender, {{"id", id}, {way, jsonText(outlet)}, {"lines", std::move(lines)}, {"nt", note}});
    };
    const auto receive = [&](const Sender &sender, const char *id, JsonArray lines, const char *note = "") {
        receiveTransfer(account, sender, id, {{"lines", std::move(lines)}, {"nt", note}});
    };
    add(by(kitchenId, "Sunita Jadhav", 146), "demo-1", "to", first, amounts({{"MAKHANI", 8}, {"MASALA", 10}}));
    receive(by(first, "Rohan Deshmukh", 143), "demo-1", amounts({{"MAKHANI", 8}, {"MASALA", 10}}));
    add(by(first, "Rohan Deshmukh", 98), "demo-2", "to", goaId, amounts({{"JAMUN", 40}, {"PAPAD", 60}}));
    // Only 36 of the 40 pieces sent are received, so this transfer shows a difference, and the
    // note gives the reason.
    receive(by(goaId, "Asha Kulkarni", 76), "demo-2", amounts({{"JAMUN", 36}, {"PAPAD", 60}}), "One box was crushed");
    add(by(goaId, "Asha Kulkarni", 52), "demo-3", "from", first, amounts({{"PRAWN", 2}}));
    // The request came from Goa, and it is the restaurant that was asked which turns it down.
    cancelTransfer(account, by(first, "Rohan Deshmukh", 50), "demo-3", {{"reason", "None left here either"}});
    add(by(first, "Rohan Deshmukh", 26), "demo-4", "from", kitchenId, amounts({{"MAKHANI", 10}, {"BIRYMIX", 1500}, {"TIKKAMIX", 4}}));
    // The kitchen answers a request and sends 1200 of the 1500 asked for. No receive() follows, so
    // demo-4 stays on its way, as does demo-5. The last two are requests that nobody has answered.
    sendTransfer(account, by(kitchenId, "Sunita Jadhav", 12), "demo-4", {{"lines", amounts({{"MAKHANI", 10}, {"BIRYMIX", 1200}, {"TIKKAMIX", 4}})}, {"mk", 5}});
    add(by(first, "Rohan Deshmukh", 8), "demo-5", "to", goaId, amounts({{"CASHEW", 1.5}, {"COFFEE", 0.5}}), "With the night bus");
    add(by(goaId, "Asha Kulkarni", 3), "demo-6", "from", first, amounts({{"RICE", 10}, {"GARAM", 0.5}}), "For the weekend");
    add(by(first, "Rohan Deshmukh", 2), "demo-7", "from", kitchenId, amounts({{"GREENCHT", 2}}));
}

}

void addOutlets(Tx &account, const Demo &demo)
{
    // The state is 30, and the tax number starts with the same two digits, as an Indian GST number
    // starts with its state's code. The kitchen is in state 27 and needs no number of its own
    // here: the one in demoSettings() starts with 27.
    open(account, demo, {.id = goaId, .name = "Spice Route Panaji", .country = "IN", .state = "30"},
         {{"rp.addr", "7 Rua de Ourem, Fontainhas\nPanaji, Goa 403001"}, {"rp.gst", "30AAKCS4821M1ZC"}, {"inv.px", "SG-"}}, goanMenu(), demoStock());
    open(account, demo, {.id = kitchenId, .name = "Spice Route Kitchen", .country = "IN", .state = "27"},
         {{"rp.addr", "Plot 22, Kharadi MIDC\nPune, Maharashtra 411014"}, {"inv.px", "SK-"}}, demoMenu(), kitchenStock());
    // Comes after both calls of open(), since the kitchen and the follower named here have to
    // exist. Only Goa follows the first restaurant's menu; the kitchen keeps its own copy.
    setKitchens(account, demo.ownerId, {kitchenId});
    shareMenu(account, demo.ownerId, SharedMenu{.master = demo.restaurantId, .followers = {goaId}});
}

void liveOutlets(Tx &account, const Demo &demo)
{
    // Needs addOutlets() to have run before, as sales and transfers are written for the
    // restaurants it adds.
    live(account, demo, goaId, 12);
    live(account, demo, kitchenId, 7);
    moveStock(account, demo);
}

}
