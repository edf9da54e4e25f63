#include "cloud/cloud_test.h"
#include "cloud/demo/demo.h"
#include "core/db/docs.h"
#include "features/menu/menu_models.h"
#include "features/settings/settings_patch.h"
#include <QElapsedTimer>
#include <QTemporaryDir>

using CloudServer = CloudTest;

TEST_F(CloudServer, FailsAsItIsTold)
{
    // Signing in comes before watch is set, so its requests are not in the count below.
    const QString token = signIn(addOwner("26K3M9XQ7T", "919876543210")).accessToken;
    const auto bootstrap = [&] { return get("/v1/bootstrap", token); };
    int arrived = 0;
    server.watch = [&arrived](const cloud::Request &) { ++arrived; };

    // This one matches bootstrap through the wildcard and is good for two requests, so it answers
    // the first two calls; the four added after it then serve one call apiece, in turn.
    server.services.faults.add("/v1/*", {.status = 503}, 2);
    server.services.faults.add("/v1/bootstrap", {.status = 422, .code = "closed", .message = "We are closed."});
    server.services.faults.add("/v1/bootstrap", {.portal = true});
    server.services.faults.add("/v1/bootstrap", {.cut = true});
    server.services.faults.add("/v1/bootstrap", {.delay = std::chrono::milliseconds(50)});
    EXPECT_EQ(bootstrap().status, 503);
    EXPECT_EQ(bootstrap().status, 503);
    EXPECT_EQ(bootstrap().json(), (JsonObject{{"error", {{"code", "closed"}, {"message", "We are closed."}}}}));
    EXPECT_TRUE(bootstrap().body.startsWith("<html>"));
    EXPECT_THROW(bootstrap(), NetworkException);
    // Five requests have been made by now, but watch ran for four of them: one of the faults
    // strikes before a request gets that far.
    EXPECT_EQ(arrived, 4);
    QElapsedTimer timer;
    timer.start();
    EXPECT_EQ(bootstrap().status, 200);
    // The delay fault only holds the answer back, the status is still the ordinary 200. The timer
    // starts before the request, so the whole wait is measured.
    EXPECT_GE(timer.elapsed(), 50);

    // Faults can be set over HTTP too. With times at -1 the fault is not used up: both calls that
    // follow get 500, until the DELETE clears it.
    EXPECT_EQ(post("/test/faults", {{"path", "/v1/bootstrap"}, {"times", -1}, {"status", 500}}).status, 200);
    EXPECT_EQ(bootstrap().status, 500);
    EXPECT_EQ(bootstrap().status, 500);
    EXPECT_EQ(send("DELETE", "/test/faults", {}, {}).status, 200);
    EXPECT_EQ(bootstrap().status, 200);
}

TEST_F(CloudServer, LetsNobodyPlayTheOutsideUnlessAsked)
{
    // A server with default options answers 404 for /phone, whereas the fixture's own server
    // serves it. The request goes through http directly because get() asks the fixture's server.
    const cloud::Server strict;
    const HttpClient::Reply reply = waitFor(http->send("GET", QNetworkRequest(strict.url().toString() + "/phone"), {}, std::chrono::seconds(10)));
    EXPECT_EQ(reply.status, 404);
    EXPECT_EQ(get("/phone").status, 200);
}

TEST(CloudFile, KeepsSessionsAndRestaurantsOverARestart)
{
    const QTemporaryDir folder;
    const cloud::Server::Options options{.file = folder.filePath("cloud.sqlite")};
    AuthTokens tokens;
    {
        // The inner block ends the first server, and with it its hold on the file, before the
        // second one opens the same path. Only the tokens are carried out of it.
        cloud::Server server(options);
        server.store.transaction([&](Tx &tx) { tokens = server.services.sessions.start(tx, cloud::addDemo(tx).ownerId); });
    }
    cloud::Server server(options);
    // The access token was handed out by the first server; the second must still lead from it to
    // the same person, and from that person to the restaurant.
    const QString person = server.store.transaction([&](Tx &tx) { return server.services.sessions.personWith(tx, tokens.accessToken); });
    EXPECT_EQ(server.store.transaction([&](Tx &tx) { return cloud::restaurantsOf(tx, person).at(0).name; }), "Spice Route");
}

TEST(CloudDemo, IsARestaurantThatTillsCanRead)
{
    cloud::Store store(":memory:");
    store.transaction([](Tx &tx) {
        const cloud::Demo demo = cloud::addDemo(tx);
        // The value() calls here throw when something is missing, which ends the test at once
        // instead of checking an empty restaurant, menu or floor.
        const Restaurant restaurant = cloud::restaurantOf(tx, demo.ownerId, demo.restaurantId).value();
        EXPECT_EQ(settingsPatchProblem(cloud::demoSettings()), std::nullopt);
        EXPECT_EQ(restaurant.invoicePrefix(), "SR-");
        EXPECT_TRUE(restaurant.taxEnabled());

        const Menu menu = Menu::fromJson(parseJsonObject(getDoc(tx, demo.restaurantId, "menu", "menu").value().data));
        EXPECT_EQ(menu.categories.size(), 8);
        EXPECT_EQ(menu.dishes.size(), 60);
        EXPECT_TRUE(menu.uncategorised().isEmpty());
        for (const MenuCategory &category : menu.categories)
            EXPECT_TRUE(menu.stations.contains(category.stationId.value())) << category.name.toStdString();
        for (const Dish &dish : menu.dishes) {
            // A price of zero is accepted only for a dish whose first group sets the sizes.
            EXPECT_TRUE(dish.price > 0 || dish.sizedByFirstGroup()) << dish.name.toStdString();
            for (const QString &item : dish.linkedItemIds())
                EXPECT_TRUE(getDoc(tx, demo.restaurantId, "inv", item)) << item.toStdString();
        }
        EXPECT_EQ(docsOfKind(tx, demo.restaurantId, "cus").size(), 400u);
        const JsonObject floor = parseJsonObject(getDoc(tx, demo.restaurantId, "floor", "floor").value().data);
        EXPECT_EQ(groupAt(floor, "t").size(), 20u);
        // Tables refer to their section by key, so each table's "s" must be found among the keys
        // of the floor's own "s" group.
        for (const auto &table : groupAt(floor, "t"))
            EXPECT_TRUE(groupAt(floor, "s").contains(needText(table.value().as_object(), "s").toStdString()));
    });
}

TEST(Store, AFileOfAnEarlierVersionGoesOn)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath("account.sqlite");
    // The Database is a temporary and closes at the end of this statement, before a server opens
    // the file. Asha is put into R2 before R1, against the order of both ids and names, so that
    // the order of joining can be told apart from sorting.
    SQLite::Database(file.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE).exec(
        "CREATE TABLE people (id TEXT PRIMARY KEY, full_name TEXT, phone TEXT UNIQUE, email TEXT UNIQUE, google TEXT UNIQUE);"
        "CREATE TABLE restaurants (id TEXT PRIMARY KEY, name TEXT NOT NULL, country TEXT NOT NULL, state TEXT, agent TEXT,"
        " v INTEGER NOT NULL DEFAULT 1, settings TEXT NOT NULL DEFAULT '{}', seq INTEGER NOT NULL DEFAULT 0);"
        "CREATE TABLE staff (restaurant_id TEXT NOT NULL, person_id TEXT NOT NULL, role TEXT NOT NULL, perms TEXT, PRIMARY KEY (restaurant_id, person_id));"
        "CREATE TABLE sessions (id TEXT PRIMARY KEY, person_id TEXT NOT NULL, device TEXT, started_at INTEGER NOT NULL,"
        " issued INTEGER NOT NULL DEFAULT 0, seen INTEGER NOT NULL DEFAULT 0);"
        "CREATE TABLE shop_offers (place INTEGER PRIMARY KEY, data TEXT NOT NULL);"
        "INSERT INTO people (id, full_name) VALUES ('asha', 'Asha'), ('om', 'Om');"
        "INSERT INTO restaurants (id, name, country) VALUES ('R2', 'Panaji', 'IN'), ('R1', 'Cafe', 'IN');"
        "INSERT INTO staff VALUES ('R2', 'asha', 'owner', NULL), ('R1', 'asha', 'owner', NULL);"
        "INSERT INTO sessions (id, person_id, device, started_at) VALUES ('S', 'asha', 'Counter PC', 5000);"
        "INSERT INTO shop_offers (data) VALUES ('{}');");
    // The first start meets the old tables, the second a file that a server has already opened and
    // brought up to date. Both must work.
    for (int start = 0; start < 2; ++start) {
        cloud::Server server({.file = file});
        server.store.transaction([&](Tx &tx) {
            const AuthTokens tokens = server.services.sessions.start(tx, "asha");
            EXPECT_EQ(server.services.sessions.personWith(tx, tokens.accessToken), "asha");
            // Session S from the old file plus one for each start so far: 1 + 1 = 2 on the first
            // pass, 1 + 2 = 3 on the second.
            EXPECT_EQ(server.services.sessions.of(tx, "asha", tokens.accessToken).size(), 2u + start);
            EXPECT_EQ(cloud::restaurantsOf(tx, "asha").front().id, "R2");
            // On the second pass om is already on the staff of R1, so adding the same person again
            // must not fail.
            cloud::addStaff(tx, "R1", "om", "cashier");
            // The staff table created above has no column for the time of joining; a zero or
            // another small filler would fail here.
            EXPECT_GT(cloud::joinedAt(tx, "R1", "om"), 1'700'000'000);
        });
    }
}
