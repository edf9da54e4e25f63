// An owner connects a payment gateway, and guests pay their bills through it.
#include "cloud/store/audit.h"
#include "cloud/store/online_payments.h"
#include "cloud/two_tills.h"
#include "core/money/money.h"
#include "features/money/money_commands.h"
#include "features/money/online_payments.h"
#include "features/money/payment_gateway.h"
#include "features/tables/table_commands.h"

namespace {

struct OnlinePayments : TwoTills {
    const GatewayKeys keys{.provider = "razorpay", .keyId = " rzp_test_1 ", .secret = "s3cret-7f2a", .websiteName = "WEBSTAGING", .accountId = "ONLINE"};
    const QString path = "/v1/restaurants/" + cafeId + "/gateway";

    void SetUp() override
    {
        TwoTills::SetUp();
        waitFor(counter.data->change(cafeId, saveAccount, MoneyAccount{.id = "ONLINE", .name = "Razorpay"}, 0));
        expectAgreement();
    }
    std::optional<PayGateway> save(const GatewayKeys &typed) { return waitFor(saveGateway(counter.device.providers, cafeId, typed)); }
    std::string refusalOf(const GatewayKeys &typed)
    {
        try {
            save(typed);
        } catch (const ApiException &refusal) {
            return refusal.code.toStdString();
        }
        return "none";
    }
    // As the account does it while a guest looks at the page.
    template <class Action>
    auto atAccount(Action action)
    {
        return server.store.transaction([&](Tx &tx) { return action(tx, cloud::restaurantOf(tx, owner, cafeId).value(), server.services.clock); });
    }
    QString pay(const Bill &bill)
    {
        return atAccount([&](Tx &tx, const Restaurant &, const Clock &clock) {
            const QString id = cloud::beginOnlinePay(tx, clock, cafeId, *cloud::gatewayOf(tx, cafeId), bill, "t");
            cloud::confirmOnlinePay(tx, clock, cafeId, id, "upi");
            return id;
        });
    }
    void apply(const QString &id)
    {
        atAccount([&](Tx &tx, const Restaurant &restaurant, const Clock &clock) { cloud::applyOnlinePay(tx, clock, restaurant, id); });
    }
};

}

TEST_F(OnlinePayments, TheSecretIsKeptAndNeverShown)
{
    EXPECT_EQ(waitFor(loadGateway(counter.device.providers, cafeId)).gateway, std::nullopt);
    GatewayKeys wrong = keys, noSecret = keys, other = keys;
    wrong.keyId = "wrong-key";
    noSecret.secret = " ";
    other.provider = "paytm", other.secret = "";
    EXPECT_EQ(refusalOf(wrong), "gateway-keys");
    EXPECT_EQ(refusalOf(noSecret), "invalid-input") << "there is none to keep";
    const PayGateway saved = save(keys).value();
    EXPECT_EQ(saved, (PayGateway{.provider = "razorpay", .keyId = "rzp_test_1", .accountId = "ONLINE", .lastFour = "7f2a", .checkedAt = now / 1000}));
    EXPECT_EQ(save(noSecret), saved);
    EXPECT_EQ(refusalOf(other), "invalid-input") << "another gateway has another secret";

    const QString token = signIn(owner).accessToken, manager = signIn(addStaff(cafeId, "manager")).accessToken;
    EXPECT_FALSE(get(path, token).body.contains("s3cret"));
    for (const char *method : {"GET", "PUT", "DELETE"})
        EXPECT_EQ(send(method, path, QByteArray::fromStdString(writeJson(keys.toJson())), manager).status, 403) << method;
    waitFor(removeGateway(counter.device.providers, cafeId));
    EXPECT_EQ(waitFor(loadGateway(counter.device.providers, cafeId)).gateway, std::nullopt);
}

TEST_F(OnlinePayments, AGuestPaysTheirBillOnce)
{
    save(keys);
    counter.sendKot("T1", {tea(2)});
    const SeenTable table = counter.seen("T1").value();
    const Bill atTable = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, table, {.lines = table.order.unbilledLines(), .type = OrderType::DineIn, .tip = BillTip{.amount = 500}}, asha, true));
    const Bill taken = counter.save({.lines = {tea()}}, {.payLater = true}), cancelled = counter.save({.lines = {tea()}}, {.payLater = true});
    expectAgreement();

    const QStringList begun{pay(atTable), pay(taken), pay(cancelled)};
    waitFor(tablet.billing->settle(tablet.restaurant, taken, {.payments = {{"cash", taken.total}}}, asha));
    waitFor(tablet.billing->cancel(tablet.restaurant, cancelled, {}, asha, "mistake"));
    expectAgreement();
    for (const QString &id : begun)
        apply(id);
    expectAgreement();

    const Bill paid = tablet.bill(atTable.id).value();
    EXPECT_EQ(paid.status, BillStatus::Paid);
    EXPECT_EQ(paid.payments, (Payments{{"ONLINE", atTable.total}}));
    EXPECT_EQ(paid.onlinePayments, (QList<OnlinePayment>{{begun[0], atTable.total, "razorpay", "ONLINE"}}));
    EXPECT_EQ(counter.seen("T1"), std::nullopt) << "the guests have left";
    QStringList states;
    for (const OnlinePay &each : waitFor(loadOnlinePays(counter.device.providers, cafeId, {})))
        states << *each.billNumber + ' ' + onlinePayStateLabel(each.state) + ' ' + each.note.value_or("");
    states.sort();
    EXPECT_EQ(states, (QStringList{atTable.number + " Paid ", taken.number + " Refund due the bill was paid already", cancelled.number + " Refund due the bill was cancelled"}));
}

// They have moved since their bill was printed, ordered another tea, and asked for one more later.
TEST_F(OnlinePayments, TheTableRunsOnWithWhatIsNotOnThePaidBill)
{
    save(keys);
    for (const bool orderMore : {true, false}) {
        const QString table = orderMore ? "T1" : "T3", next = orderMore ? "T2" : "T4";
        counter.sendKot(table, {tea(2)});
        const SeenTable seen = counter.seen(table).value();
        const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, {.lines = seen.order.unbilledLines(), .type = OrderType::DineIn}, asha, true));
        waitFor(counter.orders->change(cafeId, changeTable, Guests{table, seen.order.no, asha.id}, JsonObject{{"op", "move"}, {"to", jsonText(next)}}, asha));
        if (orderMore)
            counter.sendKot(next, {tea(3)});
        waitFor(counter.billing->hold(counter.restaurant, next, {tea()}, asha, QString()));
        expectAgreement();
        apply(pay(bill));
        expectAgreement();
        EXPECT_EQ(tablet.seen(table), std::nullopt);
        const RunOrder order = tablet.seen(next).value().order;
        EXPECT_EQ(order.printed, std::nullopt);
        EXPECT_EQ(order.itemCount(), orderMore ? 3 : 0);
        EXPECT_EQ(order.held.size(), 1);
    }
    EXPECT_EQ(server.store.transaction([](Tx &tx) { return elementsOf(cloud::auditPage(tx, cafeId, 0, 10).if_contains("rows")).size(); }), 0u) << "nothing was taken off";
}

// The till has no internet, while the guests pay on their phone. What they pay there as well is told of, so that it goes back to them.
TEST_F(OnlinePayments, WhatTheGatewayHasStaysOnTheBill)
{
    save(keys);
    const auto settle = [&](const Bill &bill) { waitFor(tablet.billing->settle(tablet.restaurant, bill, {.payments = {{"upi", bill.total}}}, asha)); };
    const auto edit = [&](const Bill &bill, double qty) {
        BillContent content{.lines = bill.lines, .payments = {{"upi", totalOf({tea(qty)})}}};
        content.lines[0].qty = qty;
        waitFor(tablet.billing->edit(tablet.restaurant, tablet.menu, tablet.bill(bill.id).value(), content, asha));
    };
    const Bill settled = counter.save({.lines = {tea(2)}}, {.payLater = true}), editedToo = counter.save({.lines = {tea(2)}}, {.payLater = true});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    settle(settled);
    settle(editedToo);
    edit(editedToo, 1);
    for (const Bill &bill : {settled, editedToo})
        apply(pay(bill));
    tablet.wire.set(Wire::Whole);
    expectAgreement();
    for (const Bill &bill : {settled, editedToo}) {
        EXPECT_EQ(tablet.bill(bill.id)->payments, (Payments{{"ONLINE", bill.total}}));
        EXPECT_TRUE(tablet.refused.contains("Bill " + bill.number + " was paid on another device. Money that came twice is not in the books: give it back."));
    }

    edit(settled, 1);                        // by who knows how it was paid
    expectAgreement();
    EXPECT_EQ(counter.bill(settled.id)->total, totalOf({tea(1)}));
}

TEST_F(OnlinePayments, WhatWasPaidForACancelledBillGoesBackThroughTheGateway)
{
    save(keys);
    const Bill bill = counter.save({.lines = {tea(2)}}, {.payLater = true}), dearer = counter.save({.lines = {tea(2)}}, {.payLater = true});
    expectAgreement();
    for (const Bill &each : {bill, dearer})
        apply(pay(each));
    expectAgreement();
    BillContent less{.lines = {tea(1)}, .payments = {{"ONLINE", totalOf({tea(1)})}}};      // the rest was given back
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, counter.bill(dearer.id).value(), less, asha));
    expectAgreement();
    for (const Bill &each : {bill, dearer})
        waitFor(counter.billing->cancel(counter.restaurant, counter.bill(each.id).value(), {}, asha, "mistake"));
    expectAgreement();
    QStringList states;
    for (const OnlinePay &each : waitFor(loadOnlinePays(counter.device.providers, cafeId, {})))
        states << *each.billNumber + ' ' + onlinePayStateLabel(each.state) + ": " + each.note.value_or("");
    states.sort();
    EXPECT_EQ(states, (QStringList{bill.number + " Refund due: the bill was cancelled",
                                   dearer.number + " Refund due: the bill was cancelled, and " + formatPaise(less.payments[0].amount, "₹") + " of it is still due"}));
}

TEST_F(OnlinePayments, NoneIsLostWhereOnePageEndsWithinASecond)
{
    save(keys);
    const Bill bill = counter.save({.lines = {tea()}}, {.payLater = true});
    for (int i = 0; i < 70; ++i) {
        now += i % 35 == 0 ? 1000 : 0;
        pay(bill);
    }
    QSet<QString> seen;
    std::optional<OnlinePay> last;
    for (int page = 0; page < 2; ++page) {
        const QList<OnlinePay> loaded = waitFor(loadOnlinePays(counter.device.providers, cafeId, last));
        for (const OnlinePay &each : loaded)
            seen << each.id;
        last = loaded.last();
    }
    EXPECT_EQ(seen.size(), 70);
}
