/*
 * Fills the demo's shop with goods and gives one person a history of orders. One list holds the
 * products: it is written out as the shop's goods, and orders take their titles, pictures and
 * prices from it, so the two agree. Orders name a good by its place in that list, so its order has
 * to be kept. The tables are in rupees, and amounts are multiplied by 100 when they are written as
 * JSON.
 */
#include "cloud/demo/demo.h"
#include "cloud/store/shop.h"
#include "core/money/money.h"

namespace cloud {

namespace {

// Rows are filled by position, so the order of the fields must stay. The fields from badge on have
// defaults, and a row may stop early: the labels end at buyers and get 60 in stock and at most 10
// an order.
struct Good {
    const char *id, *kind, *title, *subtitle;
    int mrp, price;                          // rupees
    std::vector<const char *> pictures;
    const char *badge = nullptr;
    int buyers = 0, stock = 60, most = 10;
    bool trending = false;
    const char *description = "";
    std::vector<const char *> highlights = {};
    std::vector<std::pair<const char *, const char *>> specs = {};
};

// Built at the first call and then shared by reference, so orderOf() can ask for it for each item
// without building it again.
const std::vector<Good> &goods()
{
    // Places count from 0, the large printer, to 7, the labels. Add new goods at the end: one put
    // in between would change what the orders in addShopOrders() contain.
    static const std::vector<Good> all{
        {"p80", "printer", "80 mm kitchen and bill printer, Wi-Fi and USB", "For the counter and the kitchen", 8999, 6499, {"printer", "printer-side"}, "Bestseller", 412, 38, 5, true,
         "A printer that keeps up with a full house.\nIt finds your Wi-Fi by itself and prints KOTs and bills side by side.\n\n- Splash-proof cover for the kitchen\n- Rolls drop in, nothing to thread",
         {"Prints 250 mm a second, a bill in under a second", "Cutter that lasts for 1.5 million cuts", "Kitchen bell and light when a KOT comes"},
         {{"Paper", "80 mm, rolls up to 83 mm"}, {"Connections", "Wi-Fi, USB, Ethernet"}, {"Warranty", "1 year, replaced at your door"}}},
        {"roll80", "paper", "80 mm paper rolls, box of 24", "48 GSM, 50 m each", 1499, 1149, {"rolls"}, nullptr, 1260, 4, 10, false, "Crisp print that stays readable for five years.",
         {"Fits every 80 mm printer", "No dust on the print head"}, {{"Width", "79 mm"}, {"Length", "50 m"}, {"In the box", "24 rolls"}}},
        {"set", "combo", "Counter set: printer, cash drawer, 12 rolls", "All that a new counter needs", 6800, 4999, {"set", "printer", "drawer"}, nullptr, 97, 12, 1, false,
         "Set up in ten minutes: the drawer opens with each cash bill.", {"58 mm printer with Bluetooth and USB", "Drawer with 5 notes and 8 coins"}, {{"Warranty", "1 year"}}},
        {"p58", "printer", "58 mm pocket printer, Bluetooth", "For captains and riders", 3499, 2899, {"pocket-printer"}, nullptr, 64, 0},
        {"stand", "accessory", "Table QR stands, wood, set of 10", "", 890, 890, {"stands"}, "New"},
        {"roll58", "paper", "58 mm paper rolls, box of 50", "For pocket printers", 1250, 1049, {"small-rolls"}, nullptr, 318},
        {"drawer", "accessory", "Cash drawer, opened by the printer", "", 2999, 2450, {"drawer"}, nullptr, 41},
        {"label", "paper", "Barcode labels 50 × 25 mm, 4 rolls", "1,000 on each roll", 690, 620, {"labels"}, nullptr, 0},
    };
    return all;
}

template <class Texts>
JsonArray list(const Texts &texts, const QString &before = {})
{
    JsonArray all;
    // The prefix turns picture names into paths; highlights are passed without one and stay as
    // they are.
    for (const char *text : texts)
        all.push_back(jsonText(before + text));
    return all;
}

struct Bought {
    const char *no, *status, *payStatus;
    int daysAgo;
    std::vector<std::pair<int, int>> items;  // place among the goods, and how many
    std::vector<const char *> events;        // one a day
    const char *note = nullptr;              // of the last
};

// Works out an order from its short row: prices from goods(), times back from the clock. The row
// needs at least one event if it has a note, since the note is put on the last one.
JsonObject orderOf(const Bought &bought, const Clock &clock)
{
    constexpr qint64 day = 86'400'000;
    const qint64 at = clock.milliseconds() - bought.daysAgo * day;
    JsonArray items, events;
    qint64 total = 0;
    for (const auto &[place, count] : bought.items) {
        // The place must be within goods(), and the good needs a picture, because the first one
        // goes into the order.
        const Good &good = goods()[size_t(place)];
        items.push_back({{"pid", good.id}, {"title", good.title}, {"imageUrl", std::string("/shop/pictures/") + good.pictures[0]}, {"qty", count}, {"mrp", good.mrp * 100},
                         {"price", good.price * 100}, {"amount", good.price * count * 100}});
        // For the newest order this gives 2 × 1149 + 4999 = 7297 rupees, kept as 729700.
        total += good.price * count * 100;
    }
    // Events are a third of a day apart, so the third is 16 hours after the order. An order needs
    // enough daysAgo for its events: one of today with two of them would have the second eight
    // hours ahead.
    for (size_t i = 0; i < bought.events.size(); ++i)
        events.push_back({{"status", bought.events[i]}, {"at", at + qint64(i) * day / 3}});
    if (bought.note)
        events.back().get_object()["note"] = bought.note;
    // Discounts and shipping are 0, so total equals subtotal. Prices include 18 percent tax, which
    // is why its share is 18 of 118 and not 18 of 100.
    JsonObject order{{"id", std::string("demo-") + bought.no}, {"no", bought.no}, {"status", bought.status}, {"payStatus", bought.payStatus}, {"items", items}, {"subtotal", total},
                     {"discount", 0}, {"comebackOff", 0}, {"shipping", 0}, {"total", total}, {"gst", shareOf(total, 18, 118)}, {"createdAt", at}, {"paidAt", at}, {"eta", at + 5 * day}, {"events", events}};
    order["ship"] = {{"name", "Asha Kulkarni"}, {"phone", "9876543210"}, {"line1", "Spice Route, 14 North Main Road"}, {"line2", "Koregaon Park"}, {"city", "Pune"}, {"state", "27"}, {"pin", "411001"}};
    if (bought.events.size() > 2) {
        order["courier"] = "Sahyadri Couriers";
        order["awb"] = "1490826634512";
        order["trackUrl"] = "https://sahyadri.example/track/1490826634512";
    }
    return order;
}

}

void addShopGoods(Tx &tx)
{
    for (const Good &good : goods()) {
        JsonArray specs;
        // Each pair becomes an array of name and value, which keeps the specs in the order of the
        // table.
        for (const auto &[name, value] : good.specs)
            specs.push_back({name, value});
        // The percentage is cut to a whole number: (8999 - 6499) × 100 / 8999 gives 27. An mrp of
        // 0 would divide by zero. A stock of 0, as for the pocket printer, makes inStock false,
        // and a good without a badge gets null.
        addShopProduct(tx, {{"id", good.id}, {"kind", good.kind}, {"title", good.title}, {"subtitle", good.subtitle}, {"description", good.description}, {"highlights", list(good.highlights)},
                            {"specs", specs}, {"imageUrls", list(good.pictures, QStringLiteral("/shop/pictures/"))}, {"mrp", good.mrp * 100}, {"price", good.price * 100},
                            {"off", (good.mrp - good.price) * 100 / good.mrp}, {"inStock", good.stock > 0}, {"stock", good.stock}, {"maxQty", good.most}, {"badge", good.badge ? Json(good.badge) : Json()},
                            {"buyers", good.buyers}, {"trending", good.trending}});
    }
    // With "pct" the discValue is a percentage, while maxDisc is an amount: 10 percent, up to 500
    // rupees.
    addShopOffer(tx, {{"id", "welcome"}, {"kind", "welcome"}, {"title", "First order from the shop"}, {"body", ""}, {"discType", "pct"}, {"discValue", 10}, {"maxDisc", 50000}});
}

void addShopOrders(Tx &tx, const QString &personId)
{
    // With "flat" the discValue is an amount, so 20000 are the ₹200 of the text, from an order of
    // ₹2000 on. The text is not derived from the number; change both together. The offer ends
    // three days and one hour from now.
    addShopOffer(tx, {{"id", "rolls"}, {"title", "Paper for the festive days"}, {"body", "₹200 off when you stock up on rolls."}, {"discType", "flat"}, {"discValue", 20000}, {"minOrder", 200000},
                      {"products", {"roll80", "roll58"}}, {"endsAt", tx.clock().milliseconds() + 3 * 86'400'000LL + 3'600'000}});
    // The newest comes first. In each row the last event repeats the status, so the two have to be
    // changed together.
    for (const Bought &bought : std::vector<Bought>{
             {"TS-20319", "processing", "paid", 0, {{1, 2}, {2, 1}}, {"processing"}},
             {"TS-20312", "packed", "paid", 1, {{4, 1}}, {"processing", "packed"}},
             {"TS-20301", "dispatched", "paid", 2, {{1, 1}}, {"processing", "packed", "dispatched"}, "Left the Mumbai hub"},
             {"TS-20288", "out_for_delivery", "paid", 4, {{6, 1}}, {"processing", "packed", "dispatched", "out_for_delivery"}},
             {"TS-19877", "delivered", "paid", 40, {{0, 1}}, {"processing", "packed", "dispatched", "out_for_delivery", "delivered"}},
             {"TS-19640", "failed", "paid", 55, {{7, 3}}, {"processing", "packed", "dispatched", "failed"}},
             {"TS-19402", "returned", "paid", 70, {{5, 1}}, {"processing", "packed", "dispatched", "returned"}, "The box was damaged."},
             {"TS-19011", "cancelled", "paid", 96, {{3, 1}}, {"processing", "cancelled"}},
             {"TS-18220", "refunded", "refunded", 140, {{5, 1}}, {"processing", "cancelled", "refunded"}}})
        addShopOrder(tx, personId, orderOf(bought, tx.clock()));
}

}
