// Stock between outlets: what leaves one arrives in another or is written down as short, whoever presses what at the same time and
// whichever answers get lost.
#include "cloud/kept_books.h"
#include "cloud/cloud_test.h"
#include "cloud/store/transfers.h"
#include "core/money/money.h"
#include "features/outlets/outlets_repository.h"
#include "support/device.h"
#include <random>

namespace {

// Three outlets of one owner get their stock written straight into the server's store, and the
// tests then move it through the repositories of separate devices or by plain requests. Results
// are read from the store again, not from the devices. The random test checks that stock, goods on
// the way and shortfalls still add up to the amounts at the start. The others follow single
// transfers through changed units, deleted items, lost answers, ids already taken and missing
// rights.
struct Transfers : CloudTest {
    // Has to stay above owner, whose initializer already creates the first outlet.
    const QStringList outlets{"26AAAAAAAA", "26BBBBBBBB", "26CCCCCCCC"};
    const QString owner = addOwner(outlets[0], "919000000001");
    std::map<QString, StockUse> atFirst;

    void SetUp() override
    {
        // Only the second and third outlet are added here; addOwner has made the first.
        server.store.transaction([this](Tx &tx) {
            for (const QString &id : outlets.mid(1))
                cloud::addRestaurant(tx, owner, {.id = id, .name = "Another", .country = "IN"});
        });
        // The same gravy in another unit, under another id, and eggs that one outlet weighs.
        put(0, {.id = "gravy", .name = "Gravy", .unit = "kg", .qty = 40, .cost = 20000});
        put(1, {.id = "gravy", .name = "Gravy", .unit = "g", .qty = 9000, .cost = 21});
        put(2, {.id = "sauce", .name = "Gravy", .unit = "kg", .qty = 5, .cost = 19000});
        put(0, {.id = "eggs", .name = "Eggs", .unit = "pcs", .qty = 90, .cost = 700});
        put(2, {.id = "eggs", .name = "Eggs", .unit = "kg", .qty = 6, .cost = 12000});
        put(1, {.id = "oil", .name = "Oil", .unit = "l", .qty = 30, .cost = 15000});
    }
    // Sets a quantity without a transfer, replacing what the item had, and remembers it as the
    // opening amount for the check of the history.
    void put(int outlet, const InventoryItem &item)
    {
        server.store.transaction([&](Tx &tx) { putRecord(tx, outlets[outlet], item, cloud::nextSeq(tx, outlets[outlet])); });
        atFirst[outlets[outlet]][item.id] = item.qty;
    }
    ById<InventoryItem> stock(int outlet)
    {
        return server.store.transaction([&](Tx &tx) { return allRecords<InventoryItem>(tx, outlets[outlet]); });
    }
    // Expects the id to exist, and returns a copy because the list it comes from is temporary.
    InventoryItem item(int outlet, const QString &id) { return *stock(outlet).find(id); }

    // By name and measure: kilos and grams of one thing are added, and never with pieces.
    using Amounts = QMap<QString, double>;
    static void add(Amounts &amounts, const QString &name, const QString &unit, double qty)
    {
        for (const char *measure : {"g", "ml", "pcs"})
            if (const auto each = unitsIn(unit, measure))
                amounts[name + '/' + measure] += qty * *each;
    }
    // At the start gravy gives 40 kg + 9000 g + 5 kg = 54000 under "Gravy/g". Eggs give 90 under
    // "Eggs/pcs" and, apart from that, 6000 under "Eggs/g".
    Amounts everywhere()
    {
        Amounts amounts;
        for (int outlet = 0; outlet < 3; ++outlet)
            for (const InventoryItem &item : stock(outlet))
                add(amounts, item.name, item.unit, item.qty);
        return amounts;
    }
};

// Signs in by writing tokens into the device's store. The outlet is only a default for the random
// test: the repository takes one with each call, and an owner's device acts for several.
struct Manager {                             // of one outlet, with a device
    Manager(CloudTest &test, const QString &restaurantId, const QString &personId) : device(test.server.url()), restaurantId(restaurantId)
    {
        waitFor(device.get<TokenStore>()->write(test.signIn(personId)));
    }
    Device device;
    QString restaurantId;
    // Comes from device, so it has to be declared after it.
    std::shared_ptr<OutletsRepository> outlets = device.get<OutletsRepository>();
};

// What somebody wanted may come too late, or its answer gets lost: they look at how things stand.
Task<> tried(Task<Transfer> step)
{
    try {
        // Only AppException is swallowed; anything else still reaches waitFor and fails the test.
        co_await step;
    } catch (const AppException &) {
    }
}

}

TEST_F(Transfers, NothingIsLostOrComesTwice)
{
    std::vector<std::unique_ptr<Manager>> managers;
    for (const QString &outlet : outlets)
        managers.push_back(std::make_unique<Manager>(*this, outlet, addStaff(outlet, "manager")));
    // Taken once for all seeds. The stock is not reset between them, so every seed goes on from
    // where the last one ended.
    const Amounts before = everywhere();
    std::map<TransferStatus, int> ended;
    for (unsigned seed = 1; seed <= 8; ++seed) {
        std::mt19937 random(seed);
        const auto below = [&random](int end) { return int(random() % unsigned(end)); };
        // Starts empty for each seed, so people act only on transfers of the current one.
        QStringList ids;
        for (int turn = 0; turn < 40; ++turn) {
            now += 1000;
            if (below(4) == 0)
                server.services.faults.add("/v1/restaurants/*/transfers*", {.dropReply = true});
            // Never the same outlet twice: from 2, the sum is 3 or 4, which gives 0 or 1.
            const int from = below(3), to = (from + 1 + below(2)) % 3;
            if (ids.isEmpty() || below(3) == 0) {
                OutletsRepository::NewTransfer wish{.id = QStringLiteral("%1-%2").arg(seed).arg(turn), .outletId = outlets[to], .markup = double(below(3) * 10)};
                // Pieces are whole, 0 to 4; grams go from 0 to 899 and other units from 0 to
                // 0.899, so kilos and grams cover the same range. A zero or an empty wish can come
                // up, and tried lets a refusal pass.
                for (const InventoryItem &item : stock(from))
                    if (below(2) == 0)
                        wish.quantities.append({item.id, round3(below(item.unit == u"pcs" ? 5 : 900) / (item.unit == u"pcs" ? 1.0 : item.unit == u"g" ? 1 : 1000))});
                // The outlet in the wish is the other side. For goods going from 0 to 2, either
                // manager 2 requests with outlet 0, or manager 0 sends with outlet 2.
                const bool asks = below(2) == 0;
                const Manager &by = *managers[size_t(asks ? to : from)];
                wish.outletId = outlets[asks ? from : to];
                // Both attempts carry the same id, so together they may move the stock only once.
                for (int attempt = 0; attempt < 2; ++attempt)          // an impatient finger, or no answer
                    waitFor(tried(asks ? by.outlets->request(by.restaurantId, wish) : by.outlets->send(by.restaurantId, wish)));
                // Kept even if both attempts failed, so a later lookup may find no such transfer.
                ids << wish.id;
                continue;
            }
            // Two people act on the same transfer at once.
            const QString id = ids[below(int(ids.size()))];
            std::vector<Task<>> steps;
            for (int person = 0; person < 2; ++person) {
                const Manager &by = *managers[size_t(below(3))];
                // Read straight from the store, so lost replies don't matter here. Both people see
                // the state before either step is waited for, and whoever cannot get at the
                // transfer sits this turn out.
                const auto transfer = server.store.transaction([&](Tx &tx) -> std::optional<Transfer> {
                    try {
                        return cloud::transferWith(tx, by.restaurantId, id);
                    } catch (const ApiException &) {
                        return std::nullopt;
                    }
                });
                if (!transfer)
                    continue;
                OutletsRepository::Quantities sent;
                QList<OutletsRepository::Receipt> came;
                // Dispatches nothing, the amount asked or twice that; receives everything sent or,
                // one time in four, half. A missing amount counts as 0.
                for (const TransferLine &line : transfer->lines) {
                    sent.append({line.itemId, line.asked.value_or(0) * below(3)});
                    came << OutletsRepository::Receipt{line.itemId, round3(line.sent.value_or(0) * (below(4) == 0 ? 0.5 : 1))};
                }
                // 0 cancels, 1 and 2 dispatch, 3 and 4 receive. The choice ignores the transfer's
                // status, so many steps come too late or from the wrong side.
                const int act = below(5);
                steps.push_back(tried(act == 0 ? by.outlets->cancel(by.restaurantId, id, "Wrong") : act < 3 ? by.outlets->dispatch(by.restaurantId, id, sent, 0)
                                                                                                             : by.outlets->receive(by.restaurantId, id, came, {})));
            }
            // Waiting starts only when both steps have been collected, so that they can meet.
            for (Task<> &step : steps)
                waitFor(std::move(step));
        }
        Amounts after = everywhere();
        for (const QString &outlet : outlets)
            server.store.transaction([&](Tx &tx) {
                for (const Transfer &transfer : cloud::allTransfers(tx, outlet)) {
                    // Counting at the source alone takes each transfer once, though two outlets
                    // are part of it.
                    if (transfer.source != outlet)
                        continue;
                    // Transfers of earlier seeds are still in the books and are counted again
                    // after each later seed.
                    ++ended[transfer.status];
                    // What was sent is in nobody's stock yet, and a shortfall stays missing after
                    // receipt. Requested goods have not left and cancelled ones are back, so both
                    // add 0.
                    for (const TransferLine &line : transfer.lines)
                        add(after, line.name, line.unit, transfer.status == TransferStatus::Sent ? *line.sent : transfer.status == TransferStatus::Received ? line.shortfall() : 0);
                }
                EXPECT_EQ(mistakesInHistory(tx, outlet, atFirst[outlet]), "") << "seed " << seed;
            });
        // Amounts are compared in g, ml or pieces, and the tolerance only leaves room for
        // rounding.
        for (const auto &[what, qty] : before.asKeyValueRange())
            EXPECT_NEAR(after.value(what), qty, 0.0005) << qPrintable(what) << ", seed " << seed;
        // No thing may turn up in a measure it didn't have before, such as oil in pieces.
        EXPECT_EQ(after.size(), before.size());
    }
    // Shows that the random steps led to every outcome often enough for the sums above to mean
    // something.
    for (const TransferStatus status : {TransferStatus::Requested, TransferStatus::Sent, TransferStatus::Received, TransferStatus::Cancelled})
        EXPECT_GT(ended[status], 20) << int(status);
}

TEST_F(Transfers, EachThingArrivesInItsOwnMeasureAndAtItsPrice)
{
    Manager sender(*this, outlets[0], owner);
    // Sends 2 of each item whatever the receipts say, so a smaller receipt leaves a shortfall. The
    // owner's device acts for both sides.
    const auto carry = [&](int to, const QList<OutletsRepository::Receipt> &receipts) {
        OutletsRepository::Quantities quantities;
        for (const auto &receipt : receipts)
            quantities.append({receipt.itemId, 2});
        const QString id = QStringLiteral("to %1").arg(to);
        waitFor(sender.outlets->send(outlets[0], {.id = id, .outletId = outlets[to], .quantities = quantities, .markup = 10}));
        return waitFor(sender.outlets->receive(outlets[to], id, receipts, "  "));
    };
    // 2 kg arrive as 2000 g on top of 9000 g. The price of 20000 a kilo plus 10 percent is 22000,
    // or 22 a gram, and it replaces the old 21 instead of being averaged with it.
    carry(1, {{"gravy", 2}});
    EXPECT_EQ(item(1, "gravy").qty, 11000);          // grams
    EXPECT_EQ(item(1, "gravy").cost, 22);            // 220 rupees a kilo
    // The third value names the receiver's own item, as gravy is kept there under the id sauce: 5
    // + 1.5 = 6.5.
    const Transfer transfer = carry(2, {{"gravy", 1.5, "sauce"}, {"eggs", 2}});
    EXPECT_EQ(item(2, "sauce").qty, 6.5);
    EXPECT_EQ(item(2, "sauce").cost, 22000);
    EXPECT_EQ(item(2, "eggs").qty, 6);               // kilos: pieces are something else
    // The missing 0.5 kg at 22000 a kilo; the eggs arrived in full.
    EXPECT_EQ(transfer.shortValue(), 11000);
    const ById<InventoryItem> there = stock(2);
    // The 2 pieces can't join eggs kept in kilos, so they become an item of their own, found here
    // by its unit.
    const auto pieces = std::ranges::find_if(there, [](const InventoryItem &item) { return item.unit == u"pcs"; });
    EXPECT_EQ(pieces->name, "Eggs");
    EXPECT_EQ(pieces->qty, 2);
}

TEST_F(Transfers, AnItemThatChangedMeanwhileLosesNothing)
{
    Manager person(*this, outlets[0], owner);
    const auto send = [&](const QString &id) { waitFor(person.outlets->send(outlets[0], {.id = id, .outletId = outlets[1], .quantities = {{"gravy", 2}}})); };
    send("unit");
    // The same 38 kg that were left, now kept in grams. Cancelling has to bring the 2 kg back as
    // 2000 g, not as 2.
    put(0, {.id = "gravy", .name = "Gravy", .unit = "g", .qty = 38000, .cost = 20});
    waitFor(person.outlets->cancel(outlets[0], "unit", {}));
    EXPECT_EQ(item(0, "gravy").qty, 40000);

    // Exactly the amount that is sent next, so what shows up after the cancellation can only be
    // what came back.
    put(0, {.id = "gravy", .name = "Gravy", .unit = "kg", .qty = 2, .cost = 20000});
    send("gone");
    waitFor(person.outlets->request(outlets[1], {.id = "wish", .outletId = outlets[0], .quantities = {{"eggs", 5}}}));
    put(0, {.id = "gravy", .name = "Gravy", .unit = "kg", .cost = 20000, .deleted = true});
    put(0, {.id = "eggs", .name = "Eggs", .unit = "pcs", .qty = 90, .deleted = true});
    // Cancelled by the receiving outlet this time, while the sender's item is marked as deleted.
    waitFor(person.outlets->cancel(outlets[1], "gone", {}));
    const ById<InventoryItem> here = stock(0);
    // Looks by name, because the returned goods need not be under the old id.
    const auto again = std::ranges::find_if(here, [](const InventoryItem &item) { return item.name == u"Gravy" && !item.deleted; });
    ASSERT_NE(again, here.end());
    EXPECT_EQ(std::tuple(again->qty, again->unit, again->cost), std::tuple(2, "kg", 20000));
    // A request made while the eggs existed can't be dispatched once they are deleted, even though
    // the record still says 90.
    EXPECT_THROW(waitFor(person.outlets->dispatch(outlets[0], "wish", {{"eggs", 5}}, 0)), ApiException);
}

TEST_F(Transfers, AStepIsDoneThoughItsAnswerGotLost)
{
    Manager person(*this, outlets[0], owner);
    waitFor(person.outlets->send(outlets[0], {.id = "t", .outletId = outlets[1], .quantities = {{"gravy", 2}}}));
    const auto receive = [&](cloud::Fault fault) {
        server.services.faults.add("/v1/restaurants/*/receive", fault);
        return waitFor(person.outlets->receive(outlets[1], "t", {{"gravy", 2}}, {})).status;
    };
    // A cut connection reaches the caller as an exception. When only the reply is dropped, the
    // same call has to come back with the transfer's real status.
    EXPECT_THROW(receive({.cut = true}), NetworkException);
    EXPECT_EQ(receive({.dropReply = true}), TransferStatus::Received);
}

// A till says which id its change has, and one that is known already counts no more.
TEST_F(Transfers, NobodyKeepsWhatArrivesOutOfTheBooks)
{
    Manager person(*this, outlets[0], owner);
    // Takes the transfer's id and the same id with ":in" for stock operations of the receiving
    // outlet, before the transfer exists.
    server.store.transaction([this](Tx &tx) {
        for (const char *id : {"t", "t:in"})
            cloud::takeOperation(tx, {outlets[1], "Asha", now}, "stock", {{"id", id}, {"at", now}, {"op", "move"}, {"t", "in"}, {"lines", JsonArray{JsonArray{"gravy", 1}}}});
    });
    waitFor(person.outlets->send(outlets[0], {.id = "t", .outletId = outlets[1], .quantities = {{"gravy", 2}}}));
    // Read after those two operations, so the difference is the receipt alone: 2 kg, or 2000 g.
    const double before = item(1, "gravy").qty;
    waitFor(person.outlets->receive(outlets[1], "t", {{"gravy", 2}}, {}));
    EXPECT_EQ(item(1, "gravy").qty, before + 2000);
}

TEST_F(Transfers, OnlyWhoMayMovesStockAndOnlyItsOwn)
{
    const QString manager = signIn(addStaff(outlets[1], "manager")).accessToken, cashier = signIn(addStaff(outlets[0], "cashier", QStringList("bill"))).accessToken;
    // The stranger has an outlet of their own, so their request below is turned down because of
    // the transfer, not for lack of access to the outlet.
    const QString stranger = signIn(addOwner("26DDDDDDDD", "919000000002")).accessToken, asha = signIn(owner).accessToken;
    const auto path = [this](int outlet, const QString &rest = {}) { return "/v1/restaurants/" + outlets[outlet] + "/transfers" + rest; };
    const auto lines = [](const char *json) { return JsonObject{{"lines", parseJson(json).value()}}; };
    JsonObject gravy = lines(R"([["gravy", 2]])");
    gravy["id"] = "t1";
    gravy["to"] = jsonText(outlets[1]);
    // Changes a copy, so that the cases don't affect each other's body.
    const auto with = [&gravy](const char *key, const Json &value) {
        JsonObject changed = gravy;
        changed[key] = value;
        return changed;
    };
    // The order matters: the refused sends come before t1 exists, and the receipts and the
    // cancellation rely on the steps above them. The code "none" stands for success.
    const struct {
        QString what, path, token;
        JsonObject body;
        std::string code;
    } cases[] = {
        {"A cashier sends", path(0), cashier, gravy, "not-allowed"},
        {"Somebody of another outlet sends", path(0), manager, gravy, "no-access"},
        {"To another owner", path(0), asha, with("to", "26DDDDDDDD"), "not-allowed"},
        {"To itself", path(0), asha, with("to", jsonText(outlets[0])), "not-allowed"},
        {"Less than nothing", path(0), asha, with("lines", parseJson(R"([["gravy", -2]])").value()), "invalid-input"},
        {"What isn't there", path(0), asha, with("lines", parseJson(R"([["gold", 2]])").value()), "no-item"},
        {"Where nobody can find it again", path(0), asha, with("id", ""), "invalid-input"},
        {"Sent", path(0), asha, gravy, "none"},
        {"Sent again", path(0), asha, gravy, "none"},
        {"Received by the sender", path(0, "/t1/receive"), asha, lines(R"([["gravy", 2]])"), "not-allowed"},
        {"By a stranger", "/v1/restaurants/26DDDDDDDD/transfers/t1/receive", stranger, lines(R"([["gravy", 2]])"), "not-found"},
        {"Into an item of another kind", path(1, "/t1/receive"), manager, lines(R"([["gravy", 2, "oil"]])"), "no-item"},
        {"Without a word on what came", path(1, "/t1/receive"), manager, {}, "invalid-input"},
        {"Received", path(1, "/t1/receive"), manager, lines(R"([["gravy", 2]])"), "none"},
        {"Received again", path(1, "/t1/receive"), manager, lines(R"([["gravy", 2]])"), "too-late"},
        {"Called back afterwards", path(0, "/t1/cancel"), asha, {}, "too-late"},
    };
    for (const auto &one : cases)
        EXPECT_EQ(post(one.path, one.body, one.token).code(), one.code) << qPrintable(one.what);
    // 40 - 2 and 9000 + 2000: neither the refused requests nor the repeated send and receipt moved
    // anything more.
    EXPECT_EQ(item(0, "gravy").qty, 38);
    EXPECT_EQ(item(1, "gravy").qty, 11000);
    // Asked through the owner's own outlet, the items of another owner's outlet stay closed too.
    EXPECT_EQ(get("/v1/restaurants/" + outlets[0] + "/outlets/26DDDDDDDD/items", asha).code(), "not-allowed");
}
