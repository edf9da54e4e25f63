// An owner buys paper rolls, while the payment page, the line and their own impatience do what they like.
#include "cloud/cloud_test.h"
#include "cloud/store/shop.h"
#include "core/db/key_values.h"
#include "features/shop/shop.h"
#include "features/shop/shop_payments.h"
#include "support/device.h"
#include "support/wait.h"
#include "support/wire.h"
#include <QRandomGenerator>

namespace {

const ShopGoods wanted{{{"rolls", 2}, {"printer", 1}}};
const ShipTo home{.name = "Asha", .phone = "9876543210", .line1 = "14 North Main Road", .city = "Pune", .state = "27", .pin = "411001"};

// The program on the owner's phone; it may be closed at any time.
struct Phone {
    // The tokens are written to the store before anything asks the server, and the cart is
    // replaced before cart() is first called, so that everybody shares this one.
    Phone(const QUrl &server, const QString &file, const AuthTokens &tokens) : wire(server), device(wire.url(), file)
    {
        waitFor(device.get<TokenStore>()->write(tokens));
        device.providers.use(std::make_shared<ShopCart>(device.get<SessionDatabase>(), device.get<ShopRepository>(), std::chrono::milliseconds(1)));
    }
    // Members are built in this order, and device needs the address of wire. They end in reverse,
    // so the program is gone before its line is.
    Wire wire;
    Device device;
    std::shared_ptr<ShopCart> cart() { return device.get<ShopCart>(); }
};

// The owner's phone against the fixture's server. The program's requests pass through its Wire and
// may fail, while press(), paidOrders() and serversCart() go straight to the server and so tell
// what is true there. The folder outlives every Phone, which lets a restarted program find its old
// database.
struct ShopPaymentsTest : CloudTest {
    const QString owner = addOwner("26K3M9XQ7T", "919000000001");
    const AuthTokens tokens = signIn(owner);
    QTemporaryDir folder;
    std::optional<Phone> phone;
    std::optional<ShopCheckout> open;                // whose page the owner sees
    QStringList pages;                               // all that ever opened

    void SetUp() override
    {
        // The products must exist before start(), which fetches the catalogue. The paid orders of
        // the forty rounds below take 80 rolls, far fewer than the 1000 in stock.
        server.store.transaction([](Tx &tx) {
            cloud::addShopProduct(tx, {{"id", "rolls"}, {"title", "Paper rolls"}, {"price", 114900}, {"mrp", 149900}, {"stock", 1000}});
            cloud::addShopProduct(tx, {{"id", "printer"}, {"title", "Printer"}, {"price", 649900}, {"mrp", 899900}});
        });
        start();
    }
    // Closes the program and opens it again on the same database file. The page in view is lost
    // with it, but pages still knows its session, so money can arrive for it later.
    void start()
    {
        phone.reset();
        open.reset();
        phone.emplace(server.url(), folder.filePath("tillora.sqlite"), tokens);
        waitFor(phone->device.get<Shop>()->refresh());
    }
    // Other than the program, the browser has a good line.
    void press(const QString &button, const QString &session)
    {
        send("POST", "/shop/pay/" + session, "do=" + button.toUtf8(), {}, "application/x-www-form-urlencoded");
    }
    // Both ways of hearing about a payment end here: begin() in tapPay() and confirm() in check().
    // The goods come from the order and not from the cart, which may have changed since.
    void read(const ShopOrder &order)                // "Payment successful"
    {
        phone->cart()->takePaid(order.goods());
        open.reset();
    }
    // Asks for a quote, then begins a purchase at the quoted total. The answer is either a new
    // checkout, whose page opens, or an order that is already paid, which is taken off the cart
    // without opening a page. After an AppException open and pages stay as they were.
    void tapPay(bool twice = false)
    {
        if (phone->cart()->goods().isEmpty())
            return;
        try {
            const ShopQuote quote = waitFor(phone->device.get<ShopRepository>()->quote(phone->cart()->goods()));
            const ShopPurchase purchase{.goods = phone->cart()->goods(), .expectTotal = quote.sums.total, .ship = home};
            // The first begin is not waited for yet, so a second tap meets it still under way and
            // must be turned down.
            auto first = phone->device.get<ShopPayments>()->begin(purchase);
            if (twice)
                EXPECT_THROW(waitFor(phone->device.get<ShopPayments>()->begin(purchase)), ValidationException);
            const ShopPayments::Start begun = waitFor(std::move(first));
            if (begun.paid)
                return read(*begun.paid);
            open = begun.checkout;
            pages << open->paymentSessionId;
        } catch (const AppException &) {             // a notice says so
        }
    }
    // Asks the server whether the open checkout is paid. If it is not, or the answer gets lost,
    // the page stays open and a later call can ask again.
    void check()
    {
        if (!open)
            return;
        try {
            if (const ShopConfirmation now = waitFor(phone->device.get<ShopRepository>()->confirm(open->id)); now.paid)
                read(now.order);
        } catch (const AppException &) {
        }
    }
    // Read from the server's store, so it counts payments that the phone has not heard of.
    QList<ShopOrder> paidOrders()
    {
        const JsonArray all = server.store.transaction([&](Tx &tx) { return cloud::shopOrders(tx, owner); });
        QList<ShopOrder> paid;
        for (const Json &order : all)
            if (const ShopOrder read = ShopOrder::fromJson(order.get_object()); read.paid())
                paid << read;
        return paid;
    }
    ShopGoods serversCart()
    {
        return server.store.transaction([&](Tx &tx) { return cloud::savedShopCart(tx, owner); });
    }
};

}

TEST_F(ShopPaymentsTest, WhateverHappensThereIsOneOrderAndOnePayment)
{
    // Each seed plays a different but repeatable course of events, and the trace names the seed
    // when a check fails. Phone, cart and orders carry over from round to round, which is why the
    // paid orders are counted before each one.
    for (unsigned seed = 0; seed < 40; ++seed) {
        SCOPED_TRACE(seed);
        QRandomGenerator chance(seed);
        const qsizetype before = paidOrders().size();
        pages.clear();
        for (const ShopItem &item : wanted.items)
            phone->cart()->set(item.productId, item.quantity);
        // Money may arrive in the very moment in which another checkout begins.
        server.watch = [&](const cloud::Request &request) {
            // From the second checkout of a round on, about one in three finds that the latest
            // page has just been paid.
            if (request.path == u"/v1/shop/checkout" && !pages.isEmpty() && chance.bounded(3) == 0)
                server.store.transaction([&](Tx &tx) { cloud::payShopOrder(tx, pages.last()); });
        };
        for (int step = 0; step < 14 && !phone->cart()->goods().isEmpty(); ++step) {
            // Three draws in five leave the line whole, one cuts it, and one loses replies, so
            // that the server has acted and the phone does not know it.
            phone->wire.set(std::array{Wire::Whole, Wire::Whole, Wire::Whole, Wire::Cut, Wire::LosesReplies}[chance.bounded(5)]);
            // Out of eight draws two tap once, one taps twice, two ask for the result and two
            // press a button on some page of this round. The remaining one restarts the program in
            // a third of cases.
            switch (chance.bounded(8)) {
            case 0: case 1: tapPay(); break;
            case 2: tapPay(true); break;
            case 3: case 4: check(); break;
            case 5: if (chance.bounded(3) == 0) start(); break;
            default:
                if (!pages.isEmpty())                // perhaps one that was left long ago
                    press(QStringList{"pay", "fail", "cancel"}[chance.bounded(3)], pages[chance.bounded(int(pages.size()))]);
            }
        }
        // The watcher refers to chance, which ends with this round, and the calm finish below must
        // not get surprise payments.
        server.watch = [](const cloud::Request &) {};
        phone->wire.set(Wire::Whole);
        if (!phone->device.get<Shop>()->catalogue())         // it was started without a line
            waitFor(phone->device.get<Shop>()->refresh());
        // With a whole line the purchase has to come to an end. If tapPay() finds an earlier page
        // already paid, it empties the cart and opens none, so there is nothing to press and
        // check() returns at once.
        for (int tries = 0; tries < 5 && !phone->cart()->goods().isEmpty(); ++tries) {
            tapPay();
            if (open)
                press("pay", open->paymentSessionId);
            check();
        }

        const QList<ShopOrder> paid = paidOrders();
        // No new order would mean that the purchase was lost, two that it was paid twice. ASSERT
        // stops the test here because the next round builds on this state.
        ASSERT_EQ(paid.size(), before + 1);
        ASSERT_EQ(paid.first().goods(), wanted);
        ASSERT_TRUE(phone->cart()->goods().isEmpty());
        start();
        ASSERT_TRUE(phone->cart()->goods().isEmpty()) << "the server's older cart came back";
        // The phone sends its cart to the server in its own time, so the server's copy is waited
        // for, not read once.
        ASSERT_TRUE(spinUntil([&] { return serversCart().isEmpty(); }));
        now += 1000;
    }
}

// What was added since stays: only what is paid is gone.
TEST_F(ShopPaymentsTest, MoneyThatArrivesLateTakesItsGoodsAlone)
{
    phone->cart()->set("rolls", 2);
    tapPay();
    // A failed attempt does not close the page: the same session can still be paid.
    press("fail", open->paymentSessionId);
    press("pay", open->paymentSessionId);
    start();
    EXPECT_EQ(phone->cart()->goods().of("rolls"), 2) << "nobody was told yet";
    phone->cart()->set("rolls", 3);
    phone->cart()->set("printer", 1);
    // The server reports the earlier payment instead of opening a checkout. Its two rolls are
    // taken from the three in the cart, which leaves one, and the printer was never part of that
    // order.
    tapPay();
    EXPECT_EQ(open, std::nullopt) << "no other page opens";
    EXPECT_EQ(phone->cart()->goods(), (ShopGoods{{{"rolls", 1}, {"printer", 1}}}));
    EXPECT_EQ(paidOrders().size(), 1);
}

// The server's copy of the cart still has what is paid.
TEST_F(ShopPaymentsTest, WhoSignsInAgainPaysNothingTwice)
{
    phone->cart()->set("rolls", 2);
    // The server must have the cart before it is paid and the phone is wiped, or there would be
    // nothing to come back after signing in.
    ASSERT_TRUE(spinUntil([&] { return serversCart().count() == 2; }));
    tapPay();
    press("pay", open->paymentSessionId);
    waitFor(phone->device.get<AppDatabase>()->transaction(&wipeAccountData));
    start();
    // The phone's own data was wiped, so these two rolls come from the server's copy. The next tap
    // learns that they are paid and clears them.
    EXPECT_EQ(phone->cart()->goods().count(), 2);
    tapPay();
    EXPECT_EQ(open, std::nullopt);
    EXPECT_TRUE(phone->cart()->goods().isEmpty());
    EXPECT_EQ(paidOrders().size(), 1);
}

TEST_F(ShopPaymentsTest, APageThatTookMoneySaysSoForGood)
{
    phone->cart()->set("rolls", 1);
    tapPay();
    press("pay", open->paymentSessionId);
    check();
    phone->cart()->set("printer", 1);
    tapPay();
    // The second purchase must get a page of its own; only then does pages[0] still stand for the
    // paid one.
    ASSERT_EQ(pages.size(), 2);
    EXPECT_TRUE(get("/shop/pay/" + pages[0]).body.contains("Thank you!"));
}

TEST_F(ShopPaymentsTest, OddQuantitiesCostNoOddSums)
{
    const auto quote = [&](const char *quantity) {
        // The body is put together as text so that each quantity arrives exactly as written, be it
        // a string, a fraction or a number too large for an integer.
        const Answer answer = send("POST", "/v1/shop/quote", QByteArray(R"({"cart":[{"pid":"printer","qty":)") + quantity + "}]}", tokens.accessToken);
        return ShopQuote::fromJson(answer.json());
    };
    for (const char *none : {"0", "-3", "\"2\"", "null", "0.9", "1e300"})
        EXPECT_TRUE(quote(none).lines.isEmpty()) << none;
    for (const char *many : {"11", "9000000000000000000"}) {
        const ShopQuote asked = quote(many);
        ASSERT_EQ(asked.lines.size(), 1) << many;
        // The total is compared with the quantity in the returned line, whatever the server made
        // of the one asked for. 9000000000000000000 times 649900 does not fit into 64 bits, hence
        // the doubles.
        EXPECT_EQ(double(asked.sums.total), double(asked.lines[0].quantity) * 649900) << many;
        EXPECT_EQ(asked.problemOf("printer"), "At most 10 in one order") << many;
    }
}

TEST_F(ShopPaymentsTest, WhoBuysTheLastOnesLeavesNoneToBuy)
{
    server.store.transaction([](Tx &tx) { cloud::addShopProduct(tx, {{"id", "stand"}, {"title", "Table stand"}, {"price", 89000}, {"mrp", 89000}, {"stock", 2}}); });
    // The catalogue is fetched anew each time, as the one held by the phone would still show the
    // old stock.
    const auto isThere = [this] {
        waitFor(phone->device.get<Shop>()->refresh());
        return phone->device.get<Shop>()->catalogue()->product("stand")->inStock;
    };
    EXPECT_TRUE(isThere());
    phone->cart()->set("stand", 2);
    tapPay();
    press("pay", open->paymentSessionId);
    // The phone has not called check(): what happened on the server is enough to make the stand
    // run out.
    EXPECT_FALSE(isThere());
}

TEST_F(ShopPaymentsTest, OnlyOwnersBuyAndNobodySeesTheOrdersOfOthers)
{
    phone->cart()->set("rolls", 1);
    tapPay();
    // The stranger is an owner too, so the role is no obstacle there. The order belongs to someone
    // else and is answered with 404, as if it did not exist.
    const QString cashier = signIn(addStaff("26K3M9XQ7T", "cashier")).accessToken, stranger = signIn(addOwner("26OTHER001", "919000000002")).accessToken;
    EXPECT_EQ(get("/v1/shop", cashier).status, 403);
    EXPECT_EQ(get("/v1/shop").status, 401);
    EXPECT_EQ(get("/v1/shop/orders/" + open->id, stranger).status, 404);
    EXPECT_EQ(post("/v1/shop/confirm", {{"id", jsonText(open->id)}}, stranger).status, 404);
    // One roll costs 114900, so an expected total of 1 cannot match and the checkout is refused,
    // even for the owner.
    EXPECT_EQ(post("/v1/shop/checkout", {{"cart", {{{"pid", "rolls"}, {"qty", 1}}}}, {"ship", home.toJson()}, {"expectTotal", 1}}, tokens.accessToken).code(), "cart-changed");
}
