// One owner's outlets: the menu that they share, and what they took together.
#include "cloud/cloud_test.h"
#include "cloud/demo/demo.h"
#include "core/business_day.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/menu/menu_models.h"
#include "features/outlets/outlets_repository.h"
#include "support/device.h"

namespace {

struct Chain : CloudTest {
    const cloud::Demo demo = server.store.transaction([](Tx &tx) {
        const cloud::Demo demo = cloud::addDemo(tx);
        cloud::addOutlets(tx, demo);
        return demo;
    });
    const QString goa = "26SPCRTE02", kitchen = "26SPCRTE03";
    Device device{server.url()};
    std::shared_ptr<OutletsRepository> outlets = device.get<OutletsRepository>();

    void SetUp() override { waitFor(device.get<TokenStore>()->write(signIn(demo.ownerId))); }
    Menu menu(const QString &restaurantId)
    {
        return server.store.transaction([&](Tx &tx) { return Menu::fromJson(storedMenu(tx, restaurantId)); });
    }
    void change(const QString &restaurantId, const QString &dishId, const std::function<void(Dish &)> &change)
    {
        server.store.transaction([&](Tx &tx) {
            const Menu menu = Menu::fromJson(storedMenu(tx, restaurantId));
            const Dish *stored = menu.dishes.find(dishId);
            Dish dish = stored ? *stored : Dish{.id = dishId, .name = dishId, .categoryId = {}};
            change(dish);
            applyToMenu(tx, restaurantId, {{"d." + dishId.toStdString(), dish.name.isEmpty() ? Json() : Json(dish.toJson())}});
        });
    }
};

}

TEST_F(Chain, SharesAMenuAndLeavesWhatIsLocal)
{
    change(goa, "DISH01", [](Dish &dish) {
        dish.active = false;
        dish.favourite = true;
        dish.stationId = "BAR";
        dish.price = 25500;
    });
    change(goa, "XACUTI", [](Dish &dish) { dish.categoryId = "CURRIES"; });
    change(demo.restaurantId, "DISH01", [](Dish &dish) { dish.name = "Manchurian, dry"; });
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa, "26ELSEWHERE"}}));

    const MenuChanges planned = waitFor(outlets->publishMenu(true)).value(0);
    EXPECT_EQ(planned.added, 8);                     // dosas and the like
    EXPECT_EQ(planned.changed, 1);
    EXPECT_FALSE(menu(goa).dishes.contains("DISH40"));
    EXPECT_EQ(waitFor(outlets->publishMenu(false)).value(0), planned);
    const Dish dish = *menu(goa).dishes.find("DISH01");
    ASSERT_EQ(dish.name, "Manchurian, dry");
    EXPECT_TRUE(!dish.active && dish.favourite && dish.stationId == u"BAR");
    EXPECT_EQ(dish.price, 25500);
    EXPECT_TRUE(menu(goa).dishes.contains("XACUTI"));
    EXPECT_EQ(waitFor(outlets->publishMenu(true)).value(0), MenuChanges{.outletId = goa});

    // What the master no longer has goes, too; with the master's prices the others follow.
    change(demo.restaurantId, "DISH02", [](Dish &dish) { dish.name.clear(); });
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}, .keepsPrices = false}));
    const MenuChanges last = waitFor(outlets->publishMenu(false)).value(0);
    EXPECT_EQ(last.removed, 1);
    EXPECT_EQ(menu(goa).dishes.find("DISH01")->price, menu(demo.restaurantId).dishes.find("DISH01")->price);
    EXPECT_TRUE(menu(goa).dishes.contains("XACUTI"));

    // Once nothing is shared, what an outlet has is its own.
    waitFor(outlets->setSharedMenu({}));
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
    addItem(goa, "GOAPAN", "Smoked paneer ");
    addItem(demo.restaurantId, "MAINPAN", "smoked paneer");
    link(demo.restaurantId, "DISH01", {});
    link(goa, "DISH01", {{"PAPAD", 2}});
    link(demo.restaurantId, "DISH02", {{"MAINPAN", 0.2}});
    waitFor(outlets->setSharedMenu(SharedMenu{.master = demo.restaurantId, .followers = {goa}}));
    waitFor(outlets->publishMenu(false));
    EXPECT_EQ(links("DISH01"), (QList<StockLink>{{"PAPAD", 2}}));
    EXPECT_EQ(links("DISH02"), (QList<StockLink>{{"GOAPAN", 0.2}}));
    link(demo.restaurantId, "DISH02", {});
    waitFor(outlets->publishMenu(false));
    EXPECT_EQ(links("DISH01"), (QList<StockLink>{{"PAPAD", 2}}));
    EXPECT_EQ(links("DISH02"), QList<StockLink>()) << "the master took it out";
}

TEST_F(Chain, TellsWhatEachOutletTook)
{
    server.store.transaction([this](Tx &tx) { cloud::liveOutlets(tx, demo, server.services.clock); });
    const int today = businessDay(server.services.clock.now(), 240);
    const QList<OutletSales> sales = waitFor(outlets->report(reportRange(ReportPeriod::Week, today)));
    ASSERT_EQ(sales.size(), 3);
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

    const QString cashier = signIn(demo.cashierId).accessToken;    // of one of them: none are theirs
    EXPECT_EQ(get("/v1/outlets/report?from=20260101&to=20271231", cashier).json(), parseJsonObject(R"({"outlets":[]})"));
}
