// One owner's outlets: the menu that they share, and what they took together.
#include "cloud/cloud_test.h"
#include "cloud/demo/demo.h"
#include "core/business_day.h"
#include "features/billing/bill_math.h"
#include "features/billing/cart.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/menu/menu_models.h"
#include "features/menu/menu_patch.h"
#include "features/outlets/outlets_repository.h"
#include "support/device.h"

namespace {

// A fresh server with the demo restaurant and its further outlets, and one device of the owner.
// The tests act through the device's repository and check what the server has stored.
struct Chain : CloudTest {
    const cloud::Demo demo = server.store.transaction([](Tx &tx) {
        const cloud::Demo demo = cloud::addDemo(tx);
        cloud::addOutlets(tx, demo);
        return demo;
    });
    const QString goa = "26SPCRTE02", kitchen = "26SPCRTE03";
    Device device{server.url()};
    std::shared_ptr<OutletsRepository> outlets = device.get<OutletsRepository>();

    // The repository's requests need a token; with the owner's, they reach all outlets of the
    // chain.
    void SetUp() override { waitFor(device.get<TokenStore>()->write(signIn(demo.ownerId))); }
    // Reads the server's store directly, so an expectation cannot be met by something that only
    // the device remembers.
    Menu menu(const QString &restaurantId)
    {
        return server.store.transaction([&](Tx &tx) { return Menu::fromJson(storedMenu(tx, restaurantId)); });
    }
    // Edits one dish in place, or starts a new one that has its id as its name and no category.
    // The read and the write share a transaction.
    void change(const QString &restaurantId, const QString &dishId, const std::function<void(Dish &)> &change)
    {
        server.store.transaction([&](Tx &tx) {
            const Menu menu = Menu::fromJson(storedMenu(tx, restaurantId));
            const Dish *stored = menu.dishes.find(dishId);
            Dish dish = stored ? *stored : Dish{.id = dishId, .name = dishId, .categoryId = {}};
            change(dish);
            // A callback that clears the name deletes the dish: for DISH02 the patch is then
            // d.DISH02 with null. Otherwise the whole dish is written.
            applyToMenu(tx, restaurantId, {{"d." + dishId.toStdString(), dish.name.isEmpty() ? Json() : Json(dish.toJson())}});
        });
    }
};

}

TEST_F(Chain, SharesAMenuAndLeavesWhatIsLocal)
{
    // These four fields are the outlet's own business. The rename at the master below touches the
    // same dish, so publishing has to merge the two, not copy one over the other.
    change(goa, "DISH01", [](Dish &dish) {
        dish.active = false;
        dish.favourite = true;
        dish.stationId = "BAR";
        dish.price = 25500;
    });
    change(goa, "XACUTI", [](Dish &dish) { dish.categoryId = "CURRIES"; });
    change(demo.restaurantId, "DISH01", [](Dish &dish) { dish.name = "Manchurian, dry"; });
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa, "26ELSEWHERE"}}));

    // With true nothing is written, only counted, as the missing DISH40 shows. The same call with
    // false writes and must report the same numbers.
    const MenuChanges planned = waitFor(outlets->publishMenu(true)).value(0);
    EXPECT_EQ(planned.added, 8);                     // dosas and the like
    // This is the renamed DISH01. That its price, station and flags differ from the master's is
    // not a change to publish.
    EXPECT_EQ(planned.changed, 1);
    EXPECT_FALSE(menu(goa).dishes.contains("DISH40"));
    EXPECT_EQ(waitFor(outlets->publishMenu(false)).value(0), planned);
    const Dish dish = *menu(goa).dishes.find("DISH01");
    ASSERT_EQ(dish.name, "Manchurian, dry");
    EXPECT_TRUE(!dish.active && dish.favourite && dish.stationId == u"BAR");
    EXPECT_EQ(dish.price, 25500);
    EXPECT_TRUE(menu(goa).dishes.contains("XACUTI"));
    // Publishing again would do nothing: apart from the outlet's id, the result equals an empty
    // one.
    EXPECT_EQ(waitFor(outlets->publishMenu(true)).value(0), MenuChanges{.outletId = goa});

    // What the master no longer has goes, too; with the master's prices the others follow.
    change(demo.restaurantId, "DISH02", [](Dish &dish) { dish.name.clear(); });
    // Here the outlet gives up its own prices, so its 25500 for DISH01 has to yield to the
    // master's price.
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}, .keepsPrices = false}));
    // The one removed dish is DISH02, which came from the master. XACUTI is missing at the master
    // as well, but the outlet added it itself, so it stays and is not counted.
    const MenuChanges last = waitFor(outlets->publishMenu(false)).value(0);
    EXPECT_EQ(last.removed, 1);
    EXPECT_EQ(menu(goa).dishes.find("DISH01")->price, menu(demo.restaurantId).dishes.find("DISH01")->price);
    EXPECT_TRUE(menu(goa).dishes.contains("XACUTI"));

    // Once nothing is shared, what an outlet has is its own.
    waitFor(outlets->setSharedMenu({}));
    // The order matters: the master loses DISH03 while nothing is shared. When sharing starts
    // again, the outlet's DISH03 counts as its own and is not removed.
    change(demo.restaurantId, "DISH03", [](Dish &dish) { dish.name.clear(); });
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}}));
    EXPECT_EQ(waitFor(outlets->publishMenu(false)).value(0).removed, 0);
    EXPECT_TRUE(menu(goa).dishes.contains("DISH03"));
}

TEST_F(Chain, KeepsWhatAnOutletHasLinkedItself)
{
    const auto addItem = [&](const QString &restaurantId, const char *id, const char *name) {
        server.store.transaction([&](Tx &tx) { putRecord(tx, restaurantId, InventoryItem{.id = id, .name = name, .unit = "kg"}); });
    };
    const auto links = [&](const char *dish) { return menu(goa).dishes.find(dish)->links; };
    const auto link = [&](const QString &restaurantId, const char *dish, const QList<StockLink> &links) { change(restaurantId, dish, [&](Dish &changed) { changed.links = links; }); };
    addItem(goa, "PAPAD", "Papad");
    // The trailing space and the capital are deliberate: the two outlets' stock items have
    // different ids and are matched by name, whatever the case and outer spaces.
    addItem(goa, "GOAPAN", "Smoked paneer ");
    addItem(demo.restaurantId, "MAINPAN", "smoked paneer");
    // The master links nothing to DISH01 while the outlet links two PAPAD. An empty list at the
    // master must not wipe out the outlet's own links.
    link(demo.restaurantId, "DISH01", {});
    link(goa, "DISH01", {{"PAPAD", 2}});
    link(demo.restaurantId, "DISH02", {{"MAINPAN", 0.2}});
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}}));
    waitFor(outlets->publishMenu(false));
    EXPECT_EQ(links("DISH01"), (QList<StockLink>{{"PAPAD", 2}}));
    // The master's 0.2 of MAINPAN arrives as 0.2 of GOAPAN, since an id from the master's stock
    // would mean nothing in the outlet's.
    EXPECT_EQ(links("DISH02"), (QList<StockLink>{{"GOAPAN", 0.2}}));
    // Now both dishes have no links at the master, but only the link of DISH02 came from there. So
    // that one goes and PAPAD remains.
    link(demo.restaurantId, "DISH02", {});
    waitFor(outlets->publishMenu(false));
    EXPECT_EQ(links("DISH01"), (QList<StockLink>{{"PAPAD", 2}}));
    EXPECT_EQ(links("DISH02"), QList<StockLink>()) << "the master took it out";
}

TEST_F(Chain, GetsNoDishTwiceAndKeepsItsOwn)
{
    // Replaces a restaurant's whole menu within one transaction. Dishes go before their categories
    // and come after them, so no dish is without its category between two patches.
    const auto serve = [this](const QString &restaurantId, const std::vector<MenuCategory> &categories, const std::vector<Dish> &dishes) {
        server.store.transaction([&](Tx &tx) {
            const auto put = [&](const QString &key, const Json &value) { applyToMenu(tx, restaurantId, {{key.toStdString(), value}}); };
            const Menu before = Menu::fromJson(storedMenu(tx, restaurantId));
            for (const Dish &dish : before.dishes)
                put(MenuKeys::dish(dish.id), nullptr);
            for (const MenuCategory &category : before.categories)
                put(MenuKeys::category(category.id), nullptr);
            for (const MenuCategory &category : categories)
                put(MenuKeys::category(category.id), category.toJson());
            for (const Dish &dish : dishes)
                put(MenuKeys::dish(dish.id), dish.toJson());
        });
    };
    const std::vector<MenuCategory> ours{{.id = "ST", .name = "Starters"}, {.id = "DR", .name = "Drinks"}, {.id = "SW", .name = "Sweets"}};
    // Two dishes are called Lassi, one among the drinks and one among the sweets. They must stay
    // two, so a name alone does not tell whether an outlet already has a dish.
    std::vector<Dish> dishes{{.id = "TIKKA", .name = "Paneer Tikka", .categoryId = "ST", .price = 22000, .tax = DishTax{5}},
                             {.id = "GOBI", .name = "Gobi 65", .categoryId = "ST", .price = 21000, .tax = DishTax{5}},
                             {.id = "LASSI", .name = "Lassi", .categoryId = "DR", .price = 8000},
                             {.id = "SWEET", .name = "Lassi", .categoryId = "SW", .price = 9000}};
    const VariantGroup sizes{.id = "size", .name = "Size", .options = {{.id = "half", .name = "Half", .price = 14000}, {.id = "full", .name = "Full", .price = 24000}}};
    const struct {
        const char *what;
        std::vector<MenuCategory> categories;
        std::vector<Dish> dishes;
        // How many dishes the outlet should end with. "typed" has its own paneer tikka, which
        // stands for TIKKA, and Xacuti, which the master lacks: 4 + 1 = 5. "imported" keeps its
        // tikka under Tandoor and its Lassi under Drinks and gets only Gobi 65 and the sweet
        // Lassi: 4.
        qsizetype inAll;
    } outletsToTry[] = {
        {"empty", {}, {}, 4},
        {"typed", {{.id = "S1", .name = "starters "}}, {{.id = "T1", .name = "paneer tikka", .categoryId = "S1", .price = 24000}, {.id = "X1", .name = "Xacuti", .categoryId = "S1", .price = 30000}}, 5},
        {"imported", {{.id = "S2", .name = "Tandoor"}, {.id = "D2", .name = "Drinks"}},
         {{.id = "T2", .name = "Paneer Tikka", .categoryId = "S2", .tax = DishTax{5, true}, .links = {{"PANEER", 0.2}}, .groups = {sizes}}, {.id = "L2", .name = "Lassi", .categoryId = "D2", .price = 7000}}, 4},
    };
    for (const auto &outlet : outletsToTry) {
        SCOPED_TRACE(outlet.what);
        serve(demo.restaurantId, ours, dishes);
        serve(goa, outlet.categories, outlet.dishes);
        // Compares names without regard to case, and dishes together with their category, so the
        // two Lassis differ while "starters " and "Starters" would be the same.
        const auto expectOnce = [&] {
            const Menu now = menu(goa);
            QStringList names, categories;
            for (const MenuCategory &category : now.categories)
                categories << category.name.trimmed().toLower();
            for (const Dish &dish : now.dishes) {
                // The assertion leaves only this lambda, but it does keep the next line from
                // dereferencing a category that was not found.
                ASSERT_TRUE(now.categories.contains(dish.categoryId)) << qPrintable(dish.name);
                names << now.categories.find(dish.categoryId)->name.trimmed().toLower() + '/' + dish.name.toLower();
            }
            // removeDuplicates returns how many entries it took out, so zero means that nothing is
            // there twice.
            EXPECT_EQ(names.removeDuplicates() + categories.removeDuplicates(), 0) << qPrintable(names.join(", "));
            EXPECT_EQ(names.size(), outlet.inAll) << qPrintable(names.join(", "));
            for (const Dish &own : outlet.dishes)        // offers, open tables and the stock know it by this
                EXPECT_TRUE(now.dishes.contains(own.id) && *now.dishes.find(own.id) == own) << qPrintable(own.name);
        };
        waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}}));
        waitFor(outlets->publishMenu(false));
        expectOnce();
        // A dish matched by name must not be seen as new or changed the next time.
        EXPECT_EQ(waitFor(outlets->publishMenu(false)).value(0), MenuChanges{.outletId = goa});
        expectOnce();

        // The master's dishes and its starters category get new ids under the old names: GOBI in
        // ST becomes GOBI9 in S9. An outlet that went by ids alone would now have them twice.
        std::vector<MenuCategory> anew = ours;           // deleted and typed again
        anew[0].id = "S9";
        std::vector<Dish> typedAnew = dishes;
        for (Dish &dish : typedAnew)
            dish.id += "9", dish.categoryId = dish.categoryId == u"ST" ? "S9" : dish.categoryId;
        serve(demo.restaurantId, anew, typedAnew);
        waitFor(outlets->publishMenu(false));
        expectOnce();
        // Ending the sharing must leave the outlet with the same dishes. It also lets the next
        // outlet in the list begin with nothing shared.
        waitFor(outlets->setSharedMenu({}));
        expectOnce();
    }
}

TEST_F(Chain, LosesACategoryWhoseDishesTheMasterHasMoved)
{
    // Null in place of a category deletes it.
    const auto put = [this](const Json &category) {
        server.store.transaction([&](Tx &tx) { applyToMenu(tx, demo.restaurantId, {{MenuKeys::category("MONSOON").toStdString(), category}}); });
    };
    const auto serveIn = [this](const QString &category) { change(demo.restaurantId, "DISH01", [&](Dish &dish) { dish.categoryId = category; }); };
    // Remembered so that the dish can go back to a category that still exists.
    const QString before = menu(demo.restaurantId).dishes.find("DISH01")->categoryId;
    put(MenuCategory{.id = "MONSOON", .name = "Monsoon"}.toJson());
    serveIn("MONSOON");
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}}));
    waitFor(outlets->publishMenu(false));
    EXPECT_TRUE(menu(goa).categories.contains("MONSOON"));
    // The dish leaves before the category is deleted, so at no time does the master have a dish in
    // a category that is gone. The outlet learns of both steps in one publishing.
    serveIn(before);
    put(nullptr);
    waitFor(outlets->publishMenu(false));
    EXPECT_FALSE(menu(goa).categories.contains("MONSOON")) << "nothing is left in it";
}

TEST_F(Chain, WhetherAPriceIncludesTaxStaysWithIt)
{
    VariantGroup sizes{.id = "size", .name = "Size", .options = {{.id = "half", .name = "Half", .price = 10000}}};
    // What a guest pays for one portion by the outlet's stored menu, with tax switched on in the
    // settings. The total shows whether the tax was added to the price or was already in it.
    const auto pays = [this](const char *option) {
        const Dish dish = *menu(goa).dishes.find("DISH01");
        const Restaurant charging{.id = goa, .name = "Goa", .country = "IN", .role = "owner", .settings = parseJsonObject(R"({"tx": {"on": 1}})")};
        return computeTotals({lineForDish(dish, charging, {.optionIds = {option}})}, {}, Rounding::Off).total;
    };
    const auto serve = [&](const QString &restaurantId, qint64 half, bool isInclusive) {
        // Changes the shared list of sizes, so options added between two calls are served by the
        // second one, too.
        sizes.options[0].price = half;
        change(restaurantId, "DISH01", [&](Dish &dish) { dish.groups = {sizes}, dish.price = 0, dish.tax = DishTax{5, isInclusive}; });
    };
    serve(demo.restaurantId, 10000, false);
    serve(goa, 12000, false);
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}}));
    waitFor(outlets->publishMenu(false));
    // The outlet's own 12000 plus 5% tax. The master's 10000 would have given 10500.
    EXPECT_EQ(pays("half"), 12600);
    sizes.options.append({.id = "full", .name = "Full", .price = 21000});
    serve(demo.restaurantId, 10500, true);
    waitFor(outlets->publishMenu(false));
    // The master's prices now include tax, but the outlet's 12000 does not: it still comes to
    // 12600. Had the master's tax setting come along without its price, the guest would pay 12000.
    EXPECT_EQ(pays("half"), 12600);
    // The outlet never had this size, so the price is the master's and already includes tax. With
    // 5% on top it would be 22050. Both sizes belong to one dish, so the difference has to be kept
    // for each.
    EXPECT_EQ(pays("full"), 21000) << "what the master's menu says";
}

TEST_F(Chain, TellsWhatEachOutletTook)
{
    server.store.transaction([this](Tx &tx) { cloud::liveOutlets(tx, demo); });
    // The day comes from the server's clock, not from that of the machine running the test.
    const int today = businessDay(server.services.clock.now(), 240);
    const QList<OutletSales> sales = waitFor(outlets->report(reportRange(ReportPeriod::Week, today)));
    // Must hold before going on, as the expectations below reach into the list by position.
    ASSERT_EQ(sales.size(), 3);
    // The first outlet is left out here and checked for its transfers further down. For the
    // others, the sums by payment kind and by day must both come to the same net.
    for (const OutletSales &outlet : sales.mid(1)) {
        qint64 paid = 0, byDay = 0;
        for (const auto &[kind, amount] : outlet.figures.payments)
            paid += amount;
        for (const qint64 net : outlet.days)
            byDay += net;
        EXPECT_GT(outlet.figures.bills, 30) << qPrintable(outlet.name);
        EXPECT_EQ(byDay, outlet.figures.net);
        EXPECT_EQ(paid, outlet.figures.net);
        EXPECT_GT(outlet.figures.expenses, 0);
    }
    EXPECT_GT(sales[0].received, 0);
    EXPECT_GT(sales[0].inTransit, 0);
    EXPECT_GT(sales[1].missing, 0);

    // A cashier gets an empty list and not an error, even though the restaurant of that cashier is
    // among the outlets.
    const QString cashier = signIn(demo.cashierId).accessToken;    // of one of them: none are theirs
    EXPECT_EQ(get("/v1/outlets/report?from=20260101&to=20271231", cashier).json(), parseJsonObject(R"({"outlets":[]})"));
}
