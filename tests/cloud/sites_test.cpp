// The guests' website, as guests and the restaurant's people meet it.
#include "cloud/cloud_test.h"
#include "cloud/demo/demo.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/guests.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/sites.h"
#include "features/delivery/web_orders.h"
#include "features/feedback/guest_feedback.h"
#include "features/menu/menu_models.h"
#include "features/menu/menu_patch.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include "features/tables/guest_orders.h"

namespace {

// Each test starts with a fresh demo restaurant. The base class is constructed first, so its
// server can be used in the initialisers here. m_changes comes last and isn't set yet while demo
// is initialised, so that initialiser must not call set or newCode.
struct Sites : CloudTest {
    const cloud::Demo demo = server.store.transaction([](Tx &tx) {
        const cloud::Demo demo = cloud::addDemo(tx);
        cloud::claimSite(tx, demo.restaurantId, "spiceroute");
        cloud::changeSettings(tx, demo.restaurantId, {{.id = "site", .at = 1, .patch = {{"qr.on", 1}, {"qr.ord", 1}, {"qr.cw", 1}, {"qr.fb", 1}}}});
        return demo;
    });
    const QString site = "/v1/restaurants/" + demo.restaurantId + "/site";

    // A null in the patch clears a setting. The counter is shared with newCode, so changes made by
    // these two helpers have different ids within a test.
    void set(const JsonObject &patch)
    {
        server.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.restaurantId, {{.id = QString::number(++m_changes), .at = 2, .patch = patch}}); });
    }
    // Asks for a new code and gives it.
    QString newCode(const QString &person, const JsonObject &entry)
    {
        // Changes table TBT4 on the floor as the given person, so that person's rights apply and a
        // refusal throws. The server makes a new code only if the entry has nq; without it the
        // table keeps its code and that one is returned, which makes this a way to edit the table
        // too.
        return server.store.transaction([&](Tx &tx) {
            const cloud::Colleague sender{.restaurant = cloud::restaurantOf(tx, person, demo.restaurantId).value(), .actor = {person, "Farah"}, .session = {}};
            cloud::takeOrderChange(tx, sender, {{"id", jsonText(QString::number(++m_changes))}, {"k", "floor"}, {"op", "patch"}, {"doc", "floor"}, {"at", now}, {"patch", {{"t.TBT4", entry}}}});
            return table(tx).qrKey.value_or(QString());
        });
    }
    // Expects TBT4 to be on the stored floor.
    DiningTable table(Tx &tx) const
    {
        return *Floor::fromJson(groupAt(storedBoard(tx, demo.restaurantId, "floor"), "floor")).tables.find("TBT4");
    }
    // What requests have left on the restaurant's board, as records of one kind. Each document is
    // expected to parse.
    template <class Record>
    QList<Record> left(const char *kind)
    {
        return server.store.transaction([&](Tx &tx) {
            QList<Record> records;
            for (const auto &document : storedBoard(tx, demo.restaurantId, kind))
                records << *Record::fromJson(fromJsonText(document.key()), document.value());
            return records;
        });
    }
    // A dish that can be ordered by its quantity alone, so that a form needs nothing but q. and
    // its id. One with groups, a unit or a price set at billing would need more. The demo menu
    // must have such a dish.
    Dish simpleDish()                        // without questions
    {
        const Menu menu = server.store.transaction([&](Tx &tx) { return Menu::fromJson(parseJsonObject(getDoc(tx, demo.restaurantId, "menu", "menu")->data)); });
        return *std::ranges::find_if(menu.dishes, [](const Dish &dish) { return dish.active && dish.groups.isEmpty() && !dish.unit && !dish.priceAtBilling; });
    }
    // The s parameter tells the server whose website is meant. It is joined with & if the path has
    // a query already, as in /t/KEY?o=7.
    std::string page(const QString &path) { return get(path + (path.contains('?') ? "&s=" : "?s=") + "spiceroute").body.toStdString(); }
    // The form must be encoded already, with + for a blank and %3C for <. Only the page's text is
    // returned, so tests recognise a refusal by its words.
    std::string submit(const QString &path, const QByteArray &form)
    {
        return send("POST", path + (path.contains('?') ? "&s=" : "?s=") + "spiceroute", form, {}, "application/x-www-form-urlencoded").body.toStdString();
    }

private:
    int m_changes = 0;
};

using testing::Test;
bool has(const std::string &text, const char *part) { return text.find(part) != std::string::npos; }

}

TEST_F(Sites, ANameBelongsToOneRestaurant)
{
    const QString owner = signIn(demo.ownerId).accessToken, cashier = signIn(demo.cashierId).accessToken;
    const QString stranger = signIn(addOwner("26AAAAAAAA", "919000000001")).accessToken, theirs = "/v1/restaurants/26AAAAAAAA/site";
    // A cashier may see the website's name, but the next line shows that they can't change it.
    EXPECT_EQ(get(site, cashier).json(), (JsonObject{{"slug", "spiceroute"}, {"suggestions", JsonArray()}}));
    EXPECT_EQ(post(site, {{"slug", "other"}}, cashier).code(), "not-allowed");
    // The plain spiceroute is not among the suggestions, being taken by the demo restaurant.
    EXPECT_EQ(get(theirs, stranger).json(), (JsonObject{{"slug", nullptr}, {"suggestions", {"spice-route", "spiceroute-menu", "spiceroute-restaurant"}}}));

    // Each name is paired with the problem the server should report, where null means it is free.
    // www has three letters, so it is refused for being reserved and not for its length; %0A is a
    // line break, which must not slip through as the end of a valid name.
    const std::pair<const char *, Json> names[] = {{"spiceroute", "Another restaurant has this name."}, {"sp", "Use at least 3 letters."}, {"www", "This name is not available."},
                                                   {"-spice", "Use up to 30 letters and digits, with hyphens only between them."}, {"spice%0Aroute", "Use up to 30 letters and digits, with hyphens only between them."},
                                                   {"spice-2", nullptr}};
    for (const auto &[name, problem] : names)
        EXPECT_EQ(get(QStringLiteral("/v1/site/check?rid=26AAAAAAAA&slug=") + name, stranger).json(), (JsonObject{{"available", problem.is_null()}, {"problem", problem}})) << name;
    EXPECT_EQ(post(theirs, {{"slug", "spiceroute"}}, stranger).code(), "name-taken");

    // Taking another name gives the old one up at once. page still asks for spiceroute, and finds
    // nobody there until the stranger claims it.
    EXPECT_EQ(post(site, {{"slug", "spice-2"}}, owner).status, 200);
    EXPECT_TRUE(has(page("/menu"), "There is no restaurant at this address"));
    EXPECT_EQ(post(theirs, {{"slug", "spiceroute"}}, stranger).status, 200);      // free again
}

TEST_F(Sites, ATablesOldCodeIsDeadOnceItHasANewOne)
{
    const QString first = newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"c", 4}, {"nq", 1}});
    EXPECT_TRUE(has(page("/t/" + first), "Table T4"));
    // The same entry once more: nq alone makes the second code and kills the first, for reading as
    // well as for ordering.
    const QString second = newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"c", 4}, {"nq", 1}});
    EXPECT_TRUE(has(page("/t/" + first), "no longer valid"));
    EXPECT_TRUE(has(submit("/t/" + first, "q.x=1"), "no longer valid"));
    EXPECT_TRUE(has(page("/t/" + second), "Table T4"));
    // Without nq the table is renamed and its code stays, so a printed one goes on working.
    EXPECT_EQ(newCode(demo.ownerId, {{"n", "Window"}, {"s", "HALL"}}), second);
    newCode(demo.ownerId, {{"n", "Window"}, {"s", "HALL"}, {"x", 1}});
    EXPECT_TRUE(has(page("/t/" + second), "This table is not in use at the moment.")) << "there is no new code to ask for";
    // Puts the table back into use, as the entry no longer has x. Its code is still the second
    // one.
    newCode(demo.ownerId, {{"n", "Window"}, {"s", "HALL"}});

    // Who may only manage the website gets a new code, and changes nothing else by it.
    const QString helper = addStaff(demo.restaurantId, "cashier", QStringList{"site"});
    // The helper also sends another name and section. The comparison below shows that just the
    // code was taken over and the rest is as the owner left it.
    const QString third = newCode(helper, {{"n", "Mine now"}, {"s", "TERRACE"}, {"nq", 1}});
    EXPECT_NE(third, second);
    const DiningTable after = server.store.transaction([&](Tx &tx) { return table(tx); });
    EXPECT_EQ(after, (DiningTable{.id = "TBT4", .name = "Window", .sectionId = "HALL", .qrKey = third}));
    // Without nq the entry has nothing in it that the helper may do, so it is refused and not
    // quietly ignored.
    EXPECT_THROW(newCode(helper, {{"n", "Mine now"}, {"s", "HALL"}}), ApiException);
}

TEST_F(Sites, AGuestReadsThatTheirOrderWasRejected)
{
    const QString path = "/t/" + newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"nq", 1}});
    for (const char *op : {"accept", "reject"}) {
        server.store.transaction([&](Tx &tx) {
            // The order has its time in seconds, while the operation that answers it below has
            // milliseconds.
            cloud::addGuestOrder(tx, demo.restaurantId, {.id = op, .tableId = "TBT4", .at = now / 1000, .lines = {{.id = "L1", .dishId = "D1", .name = "Masala Chai", .price = 4000}}});
            const cloud::Colleague sender{.restaurant = cloud::restaurantOf(tx, demo.ownerId, demo.restaurantId).value(), .actor = {demo.ownerId, "Farah"}, .session = {}};
            cloud::takeGuestOrder(tx, sender, {{"doc", op}, {"op", op}, {"at", now}, {"no", 1}, {"dy", 20270102}});
        });
        // The accepted order comes first and must show no apology; the rejected one in the second
        // round must.
        EXPECT_EQ(has(page(path), "Our staff could not take this order. Please ask them."), op == std::string("reject"));
    }
}

TEST_F(Sites, TheNextGuestsReadNothingOfAnOrderBeforeThem)
{
    const QString path = "/t/" + newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"nq", 1}});
    // Whether the page shows a waiting order, and whether it shows a rejected one.
    const auto reads = [&] { return std::pair(has(page(path), "Waiting for our staff"), has(page(path), "could not take this order")); };
    // Seats a party by storing the table's running order. Null clears the table, and an object
    // with to sends its guests on to another one.
    const auto sit = [&](const char *table, const Json &order) { server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, demo.restaurantId, "run", table, order); }); };
    // The number serves as the order's number and as the time it began.
    const auto party = [](qint64 no) { return JsonObject{{"o", no}, {"by", {"om", "Om"}}, {"at", no}}; };
    // In the first round nobody is known to sit at the table when the orders are sent; in the
    // second they belong to party 7.
    const std::optional<Guests> parties[] = {std::nullopt, Guests{"TBT4", 7, "om"}};
    for (const auto &guests : parties) {
        const QString waits = guests ? "W2" : "W1", rejected = guests ? "R2" : "R1";
        sit("TBT4", guests ? Json(party(7)) : nullptr);
        server.store.transaction([&](Tx &tx) {
            for (const QString &id : {waits, rejected})
                cloud::addGuestOrder(tx, demo.restaurantId, {.id = id, .tableId = "TBT4", .at = now / 1000, .lines = {{.id = "L1", .dishId = "D1", .name = "Masala Chai"}}, .guests = guests});
            const cloud::Colleague sender{.restaurant = cloud::restaurantOf(tx, demo.ownerId, demo.restaurantId).value(), .actor = {demo.ownerId, "Farah"}, .session = {}};
            cloud::takeGuestOrder(tx, sender, {{"doc", jsonText(rejected)}, {"op", "reject"}, {"at", now}});
        });
        EXPECT_EQ(reads(), std::pair(true, true));
        sit("TBT4", party(now / 1000 + 60));
        // A party begun a minute later still sees the waiting order of unknown guests, as it may
        // be their own, but no rejection. Of party 7 it sees neither. The pairs are thus true and
        // false, then false and false.
        EXPECT_EQ(reads(), std::pair(!guests, false));
        // Clears the waiting order away, so that the next round sees only its own.
        server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, demo.restaurantId, "qr", waits, nullptr); });
    }
    sit("TBT9", party(7));                   // they were moved, and another table joined them there
    sit("TBT4", JsonObject{{"to", "TBT9"}});
    // Party 7 now sits at TBT9 and TBT4 points there, so the old code shows their rejection again.
    // Their waiting order was removed at the end of the loop.
    EXPECT_EQ(reads(), std::pair(false, true));
}

TEST_F(Sites, GuestsWhoWereMovedGoOnAtTheirNewTable)
{
    // The second address names the party by its order number, so the server can tell them from
    // whoever sits at T4 later.
    const QString path = "/t/" + newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"nq", 1}}), theirs = path + "?o=7";
    const auto sit = [&](const char *table, const Json &order) { server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, demo.restaurantId, "run", table, order); }); };
    const auto party = [](qint64 no) {
        const JsonArray om{"om", "Om"}, kot{36, no, om, jsonList(QList{BillLine{.id = "L1", .dishId = "D1", .name = "Gobi 65"}}), nullptr, 2};
        return JsonObject{{"o", no}, {"by", om}, {"k", JsonArray{Json(kot)}}};
    };
    const Dish simple = simpleDish();
    const auto order = [&] { return submit(theirs, "q." + simple.id.toUtf8() + "=1"); };
    sit("TBT4", party(7));
    EXPECT_TRUE(has(page(path), "?o=7")) << "its links tell whose page it is";
    EXPECT_TRUE(has(page(path), "Our kitchen has it</b><br>1 × Gobi 65"));
    sit("TBT9", party(7));
    sit("TBT4", party(99));
    // One code now leads to two tables: with o=7 to the party at T9, and without it to the new
    // party at T4.
    EXPECT_TRUE(has(page(theirs), "Table T9") && has(page(path), "Table T4"));
    EXPECT_TRUE(has(order(), "Thank you!"));
    // The order is stored for the table where the party sits now, not for the one whose code they
    // scanned.
    EXPECT_EQ(left<QrOrder>("qr").value(0).tableId, "TBT9");
    // Party 7 has left, and T4 is party 99's. An order under o=7 must not fall back to T4, so
    // nothing is added to the one order already stored.
    sit("TBT9", nullptr);
    EXPECT_TRUE(has(order(), "Please scan the code on yours.")) << "or others pay for it";
    EXPECT_EQ(left<QrOrder>("qr").size(), 1);
}

TEST_F(Sites, GuestsOrderAtTheMenusPriceAndOnce)
{
    const QString path = "/t/" + newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"nq", 1}});
    const Dish simple = simpleDish();
    // The id makes the form recognisable when it is sent twice. The price of 1 is there to be
    // ignored: the amount below is twice the menu's price.
    const QByteArray form = "id=0b0e6e62-64c1-4f0b-8f0a-1f2b3c4d5e6f&n=Priya+%3Cb%3E&ph=98450+12345&nt=Less+spicy&q." + simple.id.toUtf8() + "=2&price=1";
    EXPECT_TRUE(has(submit(path, "n=Priya"), "Choose something from the menu first."));
    EXPECT_TRUE(has(submit(path, form), "Thank you!"));
    // A guest who taps again gets the same thanks, but just one order is stored.
    EXPECT_TRUE(has(submit(path, form), "Thank you!"));
    const auto orders = left<QrOrder>("qr");
    ASSERT_EQ(orders.size(), 1);
    EXPECT_EQ(orders[0].tableId, "TBT4");
    // The name is kept as it was typed, so whoever puts it on a page has to escape it.
    EXPECT_EQ(orders[0].name, "Priya <b>");
    EXPECT_EQ(orders[0].amount(), 2 * simple.price);
    EXPECT_TRUE(has(submit(path + "/call", {}), "Somebody is coming"));
    EXPECT_TRUE(has(page(path), "Waiting for our staff to accept"));
    // Seven hours on, the order is still unanswered, but the page no longer shows it.
    now += 7 * 3'600'000;
    EXPECT_FALSE(has(page(path), "Waiting for our staff")) << "others sit there by now";

    set({{"qr.run", 1}});                    // only tables that a waiter has opened
    // Nobody has opened TBT4, since no running order was stored for it, so the form that was taken
    // before is now refused.
    EXPECT_TRUE(has(submit(path, form), "takes no orders yet"));
    set({{"qr.on", nullptr}});
    EXPECT_TRUE(has(page(path), "not open yet"));
}

// The page lies open on the table while the restaurant changes its menu.
TEST_F(Sites, GuestsHearThatTheMenuHasChangedSinceTheyOpenedIt)
{
    const QString path = "/t/" + newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"nq", 1}});
    const auto isSimple = [](const Dish &dish) { return dish.active && dish.groups.isEmpty() && !dish.unit && !dish.priceAtBilling; };
    const auto menu = [&](Tx &tx) { return parseJsonObject(getDoc(tx, demo.restaurantId, "menu", "menu")->data); };
    QList<Dish> simple = Menu::fromJson(server.store.transaction(menu)).dishes.all();
    simple.removeIf(std::not_fn(isSimple));
    // Replaces one dish of the stored menu. Null takes it off the menu altogether.
    const auto change = [&](const Dish &dish, const Json &to) {
        server.store.transaction([&](Tx &tx) { putDoc(tx, demo.restaurantId, "menu", "menu", writeJson(applyMenuPatch(menu(tx), {{"d." + dish.id.toStdString(), to}}))); });
    };
    const std::string shown = page(path);
    QByteArray form;                         // what the page sends: one of each of the first four dishes
    // The page sends the price it showed along with each quantity, so the server can compare it
    // with the present one. The demo menu must have at least four simple dishes.
    for (const Dish &dish : simple.first(4)) {
        const std::string price = "name=\"p." + dish.id.toStdString() + "\" value=\"" + std::to_string(dish.price) + '"';
        ASSERT_TRUE(has(shown, price.c_str()));
        form += "&q." + dish.id.toUtf8() + "=1&p." + dish.id.toUtf8() + '=' + QByteArray::number(dish.price);
    }
    // Sends the same form and cuts the sentence out of the answer, up to the next tag. Empty if
    // the menu was not complained about.
    const auto told = [&] {
        const std::string answer = submit(path, form);
        const size_t at = answer.find("Our menu has changed");
        return at == answer.npos ? std::string() : answer.substr(at, answer.find('<', at) - at);
    };
    Dish gone = simple[0], dearer = simple[1];
    gone.active = false;
    dearer.price += 2000;
    change(gone, gone.toJson());
    change(dearer, dearer.toJson());
    // The names follow the order of the form and are escaped, since they stand in a page.
    EXPECT_EQ(told(), ("Our menu has changed since you opened it: " + gone.name + ", " + dearer.name + ". Please open it again.").toHtmlEscaped().toStdString());
    // A dish that is gone from the menu has no name left to tell, so the sentence comes without
    // one. The other dish has its old price back and is no longer mentioned.
    change(gone, nullptr);
    change(dearer, simple[1].toJson());
    EXPECT_EQ(told(), "Our menu has changed since you opened it. Please open it again.");
    // One changed dish holds up the whole order, so the unchanged ones were not stored either.
    EXPECT_TRUE(left<QrOrder>("qr").isEmpty());
    // With the menu as it was shown, the very same form goes through with its four lines.
    change(gone, simple[0].toJson());
    EXPECT_EQ(told(), "");
    EXPECT_EQ(left<QrOrder>("qr").value(0).lines.size(), 4);
}

TEST_F(Sites, GuestsOrderNothingWhosePriceIsKnownOnlyAtTheCounter)
{
    // The first option has no price of its own, the second has one.
    const JsonArray coatings{JsonObject{{"id", "G1"}, {"n", "Coating"}, {"o", {JsonObject{{"id", "O1"}, {"n", "Rawa fried"}}, JsonObject{{"id", "O2"}, {"n", "Tandoori"}, {"p", 3000}}}}}};
    // The last column is what the menu page must say. Amounts are in hundredths of a rupee, so
    // 9000 reads ₹90. A dish without a price takes its option's, 4000 or ₹40. With pb or a unit in
    // su guests are sent to the staff, even where a price is given.
    const std::tuple<const char *, JsonObject, const char *> dishes[] = {
        {"Rasam", {{"p", 9000}}, "₹90"},
        {"Rasam, of two kinds", {{"p", 9000}, {"vg", coatings}}, "₹90"},
        {"Sol Kadhi, by sizes", {{"vg", {JsonObject{{"id", "G1"}, {"n", "Size"}, {"o", {JsonObject{{"id", "O1"}, {"n", "Half"}, {"p", 4000}}}}}}}}, "₹40"},
        {"Surmai", {{"pb", 1}}, "Ask our staff"},
        {"Surmai, of two kinds", {{"pb", 1}, {"vg", coatings}}, "Ask our staff"},
        {"Prawns by weight", {{"p", 90000}, {"su", "kg"}}, "Ask our staff"},
        {"Prawns by weight, of two kinds", {{"p", 90000}, {"su", "kg"}, {"vg", coatings}}, "Ask our staff"},
    };
    for (const auto &[name, json, told] : dishes) {
        JsonObject dish = json;
        dish.insert({{"n", name}, {"c", ""}});
        // The dish replaces the whole menu, so no other dish can supply the expected text.
        server.store.transaction([&](Tx &tx) { putDoc(tx, demo.restaurantId, "menu", "menu", writeJson(JsonObject{{"d", {{"DSH1", dish}}}})); });
        const std::string menu = page("/menu");
        // A missing price must not be shown as nothing to pay.
        EXPECT_TRUE(has(menu, told) && !has(menu, "₹0")) << name;
    }
}

TEST_F(Sites, ARatingSaysWhereItComesFrom)
{
    const QByteArray key = newCode(demo.ownerId, {{"n", "T4"}, {"s", "HALL"}, {"nq", 1}}).toUtf8();
    EXPECT_TRUE(has(page("/f?b=SR-12"), "value=\"SR-12\""));
    EXPECT_TRUE(has(submit("/f", "r=9"), "one to five stars"));
    // Of the four tags only slow and cold are kept. The table is given by its code, from which the
    // server finds the name T4 and the source, so guests don't state either themselves.
    EXPECT_TRUE(has(submit("/f", "r=2&n=Ravi&ph=98450&ok=1&tg=slow&tg=tasty&tg=cold&tg=%3Cb%3E&tx=Cold+naan&t=" + key), "We are sorry."));
    const JsonObject stored = server.store.transaction([&](Tx &tx) { return storedBoard(tx, demo.restaurantId, "gfb"); });
    // Must hold before going on, as the first document is read next.
    ASSERT_EQ(stored.size(), 1u);
    const GuestFeedback rating = GuestFeedback::fromData("x", stored.begin()->value().as_object());
    EXPECT_EQ(rating, (GuestFeedback{.key = "x", .rating = 2, .name = "Ravi", .at = now, .tags = {"slow", "cold"}, .text = "Cold naan", .phone = "98450", .wantsCall = true,
                                     .source = "table", .table = "T4"}));
    set({{"qr.fb", nullptr}});
    EXPECT_TRUE(has(submit("/f", "r=5"), "We take no ratings here at the moment."));
}

TEST_F(Sites, AGuestFollowsADeliveryFromTheOrderToTheDoor)
{
    EXPECT_TRUE(has(page("/order"), "We take no delivery orders here."));
    set({{"dl.on", 1}, {"dl.rad", 50}, {"dl.cb", {50, 4000}}, {"rp.loc", {18.5362, 73.8939}}, {"qr.dl", 1}, {"qr.dlh", {0, 1440}}});
    const Dish simple = simpleDish();
    // Ends with an empty loc, to which each submit adds its own location.
    const QByteArray form = "n=Meera&ph=9845012345&ad=Lane+7&q." + simple.id.toUtf8() + "=1&loc=";
    EXPECT_TRUE(has(submit("/order", form + "somewhere"), "share your location"));
    // Nearly one degree of latitude north of rp.loc, which is over 100 km. The next one is about
    // 300 m away, and has an encoded comma and a blank that must be read too.
    EXPECT_TRUE(has(submit("/order", form + "19.5,73.9"), "km away"));
    EXPECT_TRUE(has(submit("/order", form + "18.5389%2C+73.8939"), "Waiting for our staff to accept it"));
    const auto orders = left<WebDeliveryOrder>("qrd");
    ASSERT_EQ(orders.size(), 1);
    EXPECT_EQ(orders[0].charge, 4000);
    // This key makes up the link by which the guest follows the order, with no sign-in.
    const QString key = server.store.transaction([&](Tx &tx) { return needText(storedBoard(tx, demo.restaurantId, "qrd").begin()->value().as_object(), "tkey"); });
    EXPECT_TRUE(has(page("/o/" + key), "Waiting for our staff"));

    const auto change = [&](JsonObject operation) {
        server.store.transaction([&](Tx &tx) {
            const cloud::Colleague owner{.restaurant = cloud::restaurantOf(tx, demo.ownerId, demo.restaurantId).value(), .actor = {demo.ownerId, "Asha"}, .session = {}};
            const Json op = operation.at("op");              // the object moves as it grows
            // insert leaves a key alone that is there already, so an id given by the caller stays
            // and the operation's name is just the default. Three puts follow, and they need ids
            // of their own to count as different changes.
            operation.insert({{"id", op}, {"k", "dlv"}, {"doc", "B1"}, {"at", now}});
            cloud::takeOrderChange(tx, owner, operation);
        });
    };
    // webOrderId ties the delivery to the guest's order, which is how the old link comes to show
    // the delivery.
    const Delivery delivery{.id = "B1", .billNo = "SR-1", .total = orders[0].total, .due = orders[0].total, .pay = DeliveryPay::Prepaid, .webOrderId = orders[0].id};
    change({{"op", "put"}, {"data", delivery.toPut()}});
    const auto follow = [&] { return page("/o/" + key); };
    EXPECT_TRUE(has(follow(), "Order SR-1") && has(follow(), "To pay"));           // by the same link
    set({{"op.qr", 1}});
    EXPECT_FALSE(has(follow(), "Pay now")) << "nobody could take it";
    server.store.transaction([&](Tx &tx) { cloud::saveGateway(tx, demo.restaurantId, JsonObject{{"pv", "razorpay"}}); });
    EXPECT_TRUE(has(follow(), "Pay now"));
    const auto hasSaidPaid = [&] { return server.store.transaction([&](Tx &tx) { return Delivery::fromJson("B1", storedBoard(tx, demo.restaurantId, "dlv").at("B1"))->customerPaidAt.has_value(); }); };
    // Looking at the page must not record a payment; only the button's form below does.
    EXPECT_TRUE(has(follow(), "I have paid by UPI") && !hasSaidPaid());
    const std::string checking = submit("/o/" + key, "do=paid");
    EXPECT_TRUE(has(checking, "We are checking it") && !has(checking, "I have paid by UPI") && !has(checking, "Pay now")) << "or they pay twice";
    // This put knows nothing of the guest's word that they have paid, and must not wipe it out.
    change({{"id", "late"}, {"op", "put"}, {"data", delivery.toPut()}});     // of a till that hasn't heard of it
    EXPECT_TRUE(hasSaidPaid());
    server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, demo.restaurantId, "rdr", "sagar", {{"on", 1}, {"n", "Sagar"}, {"ph", "+919845011111"}}); });
    Delivery given = delivery;
    given.status = DeliveryStatus::Assigned;
    given.rider = Actor{"sagar", "Sagar"};
    // Once assigned, the rider's name is shown, but the number is held back until the step below
    // sends them off.
    change({{"id", "given"}, {"op", "put"}, {"data", given.toPut()}});
    EXPECT_TRUE(has(follow(), "Sagar brings it") && !has(follow(), "+919845011111"));
    change({{"id", "out"}, {"op", "step"}, {"s", "p"}});
    EXPECT_TRUE(has(follow(), "tel:+919845011111")) << "they may call while it is on the way";
    // A cancelled delivery asks for no money, although its full amount was still due.
    change({{"op", "cancel"}});
    EXPECT_TRUE(has(follow(), "Cancelled") && !has(follow(), "To pay") && !has(follow(), "Pay now"));
    EXPECT_TRUE(has(page("/o/nobody"), "There is no such order."));
}

TEST_F(Sites, DeliveriesAreTakenWhileTheEveningLasts)
{
    set({{"dl.on", 1}, {"dl.rad", 50}, {"dl.cb", {50, 4000}}, {"rp.loc", {18.5362, 73.8939}}, {"qr.dl", 1}, {"hr.wk", {"1800-0200", "", "", "", "1800-0200", "", ""}}});   // Monday and Friday
    // 1 January 2027 is a Friday. Half past midnight on Saturday still belongs to Friday's
    // evening, and at 2:00 sharp it is over. Monday at 0:30 is closed because Sunday has no hours,
    // while Tuesday at 1:59 is the end of Monday's.
    const std::pair<const char *, bool> moments[] = {{"2027-01-01T17:59", false}, {"2027-01-01T18:00", true}, {"2027-01-02T00:30", true}, {"2027-01-02T02:00", false},
                                                     {"2027-01-02T18:30", false}, {"2027-01-04T00:30", false}, {"2027-01-04T18:30", true}, {"2027-01-05T01:59", true}};
    for (const auto &[time, isOpen] : moments) {
        // The text has no zone, so it is read as local time; the server has to reckon opening
        // hours in the same zone.
        now = QDateTime::fromString(time, Qt::ISODate).toMSecsSinceEpoch();
        EXPECT_EQ(has(page("/order"), "Where to?"), isOpen) << time;
    }
    set({{"hr.wk", {"1800-0200", "", "", "", "1800-0200", "", ""}}, {"qr.dlh", {1200, 60}}});       // hours of their own: 20:00 to 1:00
    // The hours are minutes after midnight: 1200 is 20:00, and 60 is 1:00 on the next day. The
    // days still come from the week, so Saturday at 20:00 is closed, yet 0:59 that morning is open
    // as part of Friday.
    for (const auto &[time, isOpen] : {std::pair("2027-01-01T19:59", false), {"2027-01-01T20:00", true}, {"2027-01-02T00:59", true}, {"2027-01-02T20:00", false},
                                       {"2027-01-04T00:30", false}, {"2027-01-04T20:00", true}}) {
        now = QDateTime::fromString(time, Qt::ISODate).toMSecsSinceEpoch();
        EXPECT_EQ(has(page("/order"), "Where to?"), isOpen) << time;
    }
    set({{"qr.dlh", nullptr}});
    set({{"hr.wk", {"0000-0000", "", "", "", "", "", ""}}});                  // all Monday
    // With its own hours cleared, delivery follows the week again. Equal start and end mean the
    // whole day and not an empty one: Monday is open from 0:00 to 23:59, and Tuesday's midnight is
    // closed.
    for (const auto &[time, isOpen] : {std::pair("2027-01-04T00:00", true), {"2027-01-04T23:59", true}, {"2027-01-05T00:00", false}}) {
        now = QDateTime::fromString(time, Qt::ISODate).toMSecsSinceEpoch();
        EXPECT_EQ(has(page("/order"), "Where to?"), isOpen) << time;
    }
}
