// An owner connects a payment gateway, and guests pay their bills through it.
#include "cloud/store/audit.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/sites.h"
#include "cloud/two_tills.h"
#include "core/money/money.h"
#include "features/money/money_commands.h"
#include "features/money/online_payments.h"
#include "features/money/payment_gateway.h"
#include "features/selling/typed_kots.h"
#include "features/tables/table_commands.h"
#include <QRegularExpression>
#include <ranges>

namespace {

// Follows guests' money from the gateway to the bill, the accounts and the list the owner reads,
// while two tills change the same bills. A payment has two steps here: pay() begins and confirms
// it in the cloud, and apply() puts it on the bill, so a test can let something happen in between.
// Tests save the gateway's keys before the first payment. expectAgreement() brings tills and
// server to one state; where a test leaves it out, a till works on what it knew before.
struct OnlinePayments : TwoTills {
    const GatewayKeys keys{.provider = "razorpay", .keyId = " rzp_test_1 ", .secret = "s3cret-7f2a", .websiteName = "WEBSTAGING", .accountId = "ONLINE"};
    const QString path = "/v1/restaurants/" + cafeId + "/gateway";

    void SetUp() override
    {
        TwoTills::SetUp();
        // The keys below name ONLINE as their account, so it has to exist, and be known to the
        // server, before a test saves them.
        waitFor(counter.data->change(cafeId, saveAccount, MoneyAccount{.id = "ONLINE", .name = "Razorpay"}, 0));
        expectAgreement();
    }
    std::optional<PayGateway> save(const GatewayKeys &typed) { return waitFor(saveGateway(counter.device.providers, cafeId, typed)); }
    // Gives the code of a refusal, or "none" if the keys were accepted, in which case they are now
    // saved. Other exceptions pass through and fail the test.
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
        return server.store.transaction([&](Tx &tx) { return action(tx, cloud::restaurantOf(tx, owner, cafeId).value()); });
    }
    QString pay(const Bill &bill)
    {
        return atAccount([&](Tx &tx, const Restaurant &) {
            // Needs a saved gateway, as the optional is dereferenced unchecked. The bill is the
            // caller's copy, which may be older than the one in the cloud; what has happened to it
            // since is for apply() to find out.
            const QString id = cloud::beginOnlinePay(tx, cafeId, *cloud::gatewayOf(tx, cafeId), bill, "t");
            cloud::confirmOnlinePay(tx, cafeId, id, "upi");
            return id;
        });
    }
    void apply(const QString &id)
    {
        atAccount([&](Tx &tx, const Restaurant &restaurant) { cloud::applyOnlinePay(tx, restaurant, id); });
    }
};

}

TEST_F(OnlinePayments, TheSecretIsKeptAndNeverShown)
{
    EXPECT_EQ(waitFor(loadGateway(counter.device.providers, cafeId)).gateway, std::nullopt);
    GatewayKeys wrong = keys, noSecret = keys, other = keys;
    wrong.keyId = "wrong-key";
    // A blank secret means "keep the one you have". It is refused while none is saved, and the
    // very same keys are accepted further down, once there is one.
    noSecret.secret = " ";
    other.provider = "paytm", other.secret = "";
    EXPECT_EQ(refusalOf(wrong), "gateway-keys");
    EXPECT_EQ(refusalOf(noSecret), "invalid-input") << "there is none to keep";
    const PayGateway saved = save(keys).value();
    // The id has lost the spaces around it, and of the secret the last four characters remain. The
    // clock runs in milliseconds, checkedAt in seconds.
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

    // All three are paid while their bills are still open. The tablet then settles one bill and
    // cancels another before any payment is applied, so two of them come too late and have to be
    // refunded.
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

// The page of their bill lies open while somebody adds a tea to it.
TEST_F(OnlinePayments, GuestsPayWhatTheyHaveRead)
{
    save(keys);
    server.store.transaction([](Tx &tx) { cloud::claimSite(tx, cafeId, "cafe"); });
    const Bill printed = counter.save({.lines = {tea()}}, {.payLater = true});
    expectAgreement();
    const QString path = "/b/" + QString(printed.id).toLower().remove('-') + "?s=cafe";
    const auto payAs = [&](const QByteArray &page) {          // presses its button
        // The amount is taken from the page that is passed in, so an old page sends the old
        // amount, as a browser left open would.
        static const QRegularExpression field("name=\"due\" value=\"(\\d+)\"");
        return send("POST", path, "due=" + field.match(page).captured(1).toUtf8(), {}, "application/x-www-form-urlencoded").body;
    };
    // This page asks for one tea, 1500. The edit makes it two, 3000, so pressing the old button is
    // refused, and the page loaded afterwards is paid with 3000.
    const QByteArray before = get(path).body;
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, printed, {.lines = {tea(2)}}, asha));
    expectAgreement();
    EXPECT_TRUE(payAs(before).contains("This bill has changed since you opened it. Please open it again."));
    EXPECT_TRUE(payAs(get(path).body).contains("This bill is paid. Thank you!"));
    expectAgreement();
    EXPECT_EQ(counter.bill(printed.id)->payments, (Payments{{"ONLINE", 3000}}));
}

// They have moved since their bill was printed, ordered another tea, and asked for one more later.
TEST_F(OnlinePayments, TheTableRunsOnWithWhatIsNotOnThePaidBill)
{
    save(keys);
    // Each round has two tables of its own, because the order of the first round stays open on T2.
    for (const bool orderMore : {true, false}) {
        const QString table = orderMore ? "T1" : "T3", next = orderMore ? "T2" : "T4";
        counter.sendKot(table, {tea(2)});
        const SeenTable seen = counter.seen(table).value();
        const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, {.lines = seen.order.unbilledLines(), .type = OrderType::DineIn}, asha, true));
        waitFor(counter.orders->change(cafeId, moveGuests, Guests{table, seen.order.no, asha.id}, next, asha));
        if (orderMore)
            counter.sendKot(next, {tea(3)});
        waitFor(counter.billing->hold(counter.restaurant, {.tableId = next, .lines = {tea()}}, asha));
        expectAgreement();
        // The bill was made at the old table, but its two teas must leave the order that now
        // stands at the new one. What remains there is the three teas ordered later, or no items
        // at all. The held tea is not counted among the items, yet it keeps the order open.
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
        // These payments replace the bill's whole list, so they have to add up to the new total:
        // one tea gives 1500 where two gave 3000.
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
    // The cloud has the guests' payments before it hears of what the tablet did offline. So the
    // tablet's "upi" payment gives way to "ONLINE", and its edit to one tea is dropped too: both
    // bills end at their first total.
    for (const Bill &bill : {settled, editedToo})
        apply(pay(bill));
    tablet.trySync();
    EXPECT_FALSE(tablet.orders->isOnline()) << "what it prints has no link then";
    tablet.wire.set(Wire::Whole);
    expectAgreement();
    EXPECT_TRUE(tablet.orders->isOnline());
    for (const Bill &bill : {settled, editedToo}) {
        EXPECT_EQ(tablet.bill(bill.id)->payments, (Payments{{"ONLINE", bill.total}}));
        EXPECT_TRUE(tablet.refused.contains("Bill " + bill.number + " was paid on another device. Money that came twice is not in the books: give it back."));
    }

    edit(settled, 1);                        // by who knows how it was paid
    expectAgreement();
    EXPECT_EQ(counter.bill(settled.id)->total, totalOf({tea(1)}));
}

// Two teas were paid online. Then the bill changes, and at last it is cancelled: each account has what came in and went out there, and what
// the gateway still has of it is to be refunded.
TEST_F(OnlinePayments, AnEditMovesOnlyTheDifference)
{
    save(keys);
    // Take "cheaper, from the drawer". Two teas brought 3000 online; the edit leaves one, and 1500
    // is handed over in cash. The gateway may keep its 3000, so nothing is to be refunded. After
    // the cancelling, ONLINE goes down to 1500, the drawer stays at -1500, and the gateway owes
    // the guest the other 1500. The balances are changes since the case began.
    const struct {
        const char *what;
        double qty;
        Payments payments;                   // below 0: given back that way
        std::pair<qint64, qint64> online, cash;      // after the edit, and after cancelling
        std::pair<qint64, qint64> refund;
    } cases[] = {
        {"dearer", 3, {{"ONLINE", 3000}, {"cash", 1500}}, {3000, 0}, {1500, 0}, {0, 3000}},
        {"cheaper, by the gateway", 1, {{"ONLINE", 1500}}, {1500, 0}, {0, 0}, {1500, 3000}},
        {"cheaper, from the drawer", 1, {{"ONLINE", 3000}, {"cash", -1500}}, {3000, 1500}, {-1500, -1500}, {0, 1500}},
        {"paid in cash after all", 2, {{"cash", 3000}}, {0, 0}, {3000, 0}, {3000, 3000}},
    };
    const auto balances = [this] {
        return counter.device.run([](Tx &tx) {
            const auto balance = [&tx](const char *id) { return recordWith<MoneyAccount>(tx, cafeId, id).value_or(MoneyAccount()).balance; };
            return std::pair(balance("ONLINE"), balance("cash"));
        });
    };
    for (const auto &each : cases) {
        // The payment is read as the first of the list, so the clock moves on to set it apart from
        // that of the case before.
        pass(60'000);
        // The accounts carry over from case to case, so what is expected is added to what they
        // held here.
        const auto before = balances();
        const auto expect = [&](qint64 online, qint64 cash, qint64 refund) {
            expectAgreement();
            EXPECT_EQ(balances(), std::pair(before.first + online, before.second + cash)) << each.what;
            const OnlinePay shown = waitFor(loadOnlinePays(counter.device.providers, cafeId, {})).first();
            EXPECT_EQ(std::pair(shown.refund, shown.state), std::pair(refund, refund > 0 ? OnlinePayState::Extra : OnlinePayState::Applied)) << each.what;
        };
        const Bill bill = counter.save({.lines = {tea(2)}}, {.payLater = true});
        expectAgreement();
        apply(pay(bill));
        expect(3000, 0, 0);
        waitFor(tablet.billing->edit(tablet.restaurant, tablet.menu, tablet.bill(bill.id).value(), {.lines = {tea(each.qty)}, .payments = each.payments}, asha));
        expect(each.online.first, each.cash.first, each.refund.first);
        waitFor(counter.billing->cancel(counter.restaurant, counter.bill(bill.id).value(), {}, asha, "mistake"));
        expect(each.online.second, each.cash.second, each.refund.second);
    }
}

// Four teas were paid online: ₹60. Then the bill is edited, by one till after the other or by both at once, and perhaps cancelled.
TEST_F(OnlinePayments, TheOwnerReadsWhatIsToBeRefunded)
{
    save(keys);
    struct Step {
        double teas;                         // none: cancelled
        Payments payments = {};              // below 0: given back that way
    };
    // Both bring the bill down from 6000 to 3000. With the first, the gateway still has 3000 to
    // give back; with the second, the guest already got that in cash and the gateway keeps
    // everything.
    const Payments less{{"ONLINE", 3000}}, cashBack{{"ONLINE", 6000}, {"cash", -3000}};
    // The note names an amount when part of the payment is due, and leaves it out when all of it
    // is. Three teas, then two, make 1500 and then 3000 due: "₹30 of it". Back at four teas, it
    // depends on how they are paid: 6000 online leaves nothing due, but 3000 online and 3000 in
    // cash still leaves ₹30. In the pairs made at once, the second step, the tablet's, decides.
    const struct {
        std::vector<Step> steps;
        const char *told;
        bool atOnce = false;
    } cases[] = {
        {{{0}}, "Refund due: the bill was cancelled"},
        {{{3, {{"ONLINE", 4500}}}, {2, less}}, "Refund due: the bill was changed, and ₹30 of it is due back in all"},
        {{{2, less}, {4, {{"ONLINE", 6000}}}}, "Paid: "},
        {{{2, less}, {4, {{"ONLINE", 3000}, {"cash", 3000}}}}, "Refund due: the bill was changed, and ₹30 of it is due back in all"},
        {{{4, {{"upi", 6000}}}}, "Refund due: the bill was changed"},
        {{{2, less}, {0}}, "Refund due: the bill was cancelled"},
        {{{2, cashBack}}, "Paid: "},
        {{{2, cashBack}, {0}}, "Refund due: the bill was cancelled, and ₹30 of it is due back in all"},
        {{{2, less}, {2, less}}, "Refund due: the bill was changed, and ₹30 of it is due back in all", true},
        {{{2, cashBack}, {2, less}}, "Refund due: the bill was changed, and ₹30 of it is due back in all", true},
        {{{2, less}, {2, cashBack}}, "Paid: ", true},
        {{{2, less}, {0}}, "Refund due: the bill was cancelled", true},
    };
    for (const auto &each : cases) {
        pass(60'000);
        const bool isDelivered = (&each - cases) % 2;            // which makes no difference
        SaveOptions options{.payLater = true};
        if (isDelivered)
            options.delivery = [](const Bill &saved) { return Delivery{.id = saved.id, .total = saved.total, .due = saved.total}; };
        const Bill bill = counter.save({.lines = {tea(4)}, .type = isDelivered ? OrderType::Delivery : OrderType::Takeaway}, options);
        expectAgreement();
        apply(pay(bill));
        expectAgreement();
        for (size_t i = 0; i < each.steps.size(); ++i) {
            const Step &step = each.steps[i];
            BillingTill &till = i % 2 ? tablet : counter;        // the server hears of the counter first
            const Bill shown = till.bill(bill.id).value();
            if (step.teas == 0)
                waitFor(till.billing->cancel(till.restaurant, shown, {}, asha, "mistake"));
            else
                waitFor(till.billing->edit(till.restaurant, till.menu, shown, {.lines = {tea(step.teas)}, .type = bill.type, .payments = step.payments}, asha));
            // Without this the second till edits the bill as it was before the first till's step,
            // and the server has to reconcile the two.
            if (!each.atOnce)
                expectAgreement();
        }
        expectAgreement();
        const OnlinePay shown = waitFor(loadOnlinePays(counter.device.providers, cafeId, {})).first();
        EXPECT_EQ((onlinePayStateLabel(shown.state) + ": " + shown.note.value_or("")).toStdString(), each.told) << &each - cases;
    }
}

TEST_F(OnlinePayments, NoneIsLostWhereOnePageEndsWithinASecond)
{
    save(keys);
    const Bill bill = counter.save({.lines = {tea()}}, {.payLater = true});
    for (int i = 0; i < 70; ++i) {
        // The clock moves at 0 and at 35, so 35 payments share each of two seconds. A page that
        // continued by time alone would repeat or skip some of them where it ends among equals.
        now += i % 35 == 0 ? 1000 : 0;
        pay(bill);
    }
    QSet<QString> seen;
    std::optional<OnlinePay> last;
    for (int page = 0; page < 2; ++page) {
        const QList<OnlinePay> loaded = waitFor(loadOnlinePays(counter.device.providers, cafeId, last));
        // A set counts a payment once even if both pages bring it, so 70 means that none was left
        // out.
        for (const OnlinePay &each : loaded)
            seen << each.id;
        last = loaded.last();
    }
    EXPECT_EQ(seen.size(), 70);
}

// Tills bill, settle, edit and cancel, with and without internet, while guests pay by the links on their bills.
//   EVENINGS=100 STEPS=1000 build/dev/tests/cloud_tests --gtest_filter='*AnEveningOfLinks*'     as many, in place of a short one
TEST_F(OnlinePayments, AnEveningOfLinksEndsWithBooksThatAgree)
{
    save(keys);
    // Unset variables read as 0, which gives one evening of 150 steps. A smaller STEPS is raised
    // to 150.
    const int evenings = std::max(1, qEnvironmentVariableIntValue("EVENINGS")), steps = std::max(150, qEnvironmentVariableIntValue("STEPS"));
    for (int evening = 0; evening < evenings; ++evening) {
        // The evening's number is the seed, so its draws are the same in each run. The books are
        // not: they carry over from the evenings before, so to repeat a failure, start from
        // evening 0 again.
        std::mt19937 random{uint(evening)};
        const auto upTo = [&random](int most) { return int(random() % unsigned(most)); };
        const auto work = [&](BillingTill &till) {
            const QString table = "T" + QString::number(1 + upTo(3)), account = std::array{"cash", "upi", "ONLINE"}[size_t(upTo(3))];
            const std::optional<SeenTable> seen = till.seen(table);
            const auto bill = till.anyBill(random);
            // Of ten: 0 to 2 send a KOT, 3 and 4 bill a table that has something unbilled, 5 saves
            // a new bill, 6 cancels one, and 7 to 9 settle a bill that is unpaid or else edit it.
            // While there is no bill, 6 to 9 save a new one as well.
            const int what = upTo(10);
            if (what < 3) {
                till.sendKot(table, {tea(1 + upTo(3))});
            } else if (what < 5) {
                if (seen && !seen->order.unbilledLines().isEmpty())
                    waitFor(till.billing->billTable(till.restaurant, till.menu, *seen, {.lines = seen->order.unbilledLines(), .type = OrderType::DineIn}, asha, true));
            } else if (what < 6 || !bill) {
                till.save({.lines = {tea(1 + upTo(4))}}, {.payLater = true});
            } else if (what < 7) {
                waitFor(till.billing->cancel(till.restaurant, *bill, {}, asha, "mistake"));
            } else if (bill->status == BillStatus::Unpaid) {
                waitFor(till.billing->settle(till.restaurant, *bill, {.payments = {{account, bill->total}}}, asha));
            } else {
                const QList<BillLine> lines{tea(1 + upTo(4))};
                const qint64 more = totalOf(lines) - bill->total;
                BillContent content{.lines = lines, .type = bill->type, .payments = {{account, totalOf(lines)}}};
                // Twice in three, the old payments stay and the difference goes on the drawn
                // account, below 0 if the bill got cheaper. Otherwise the whole new total is on
                // that account, even if the guest had paid online.
                if (upTo(3) && more != 0)        // the difference alone
                    content.payments = paymentsWith(bill->payments, {account, more});
                waitFor(till.billing->edit(till.restaurant, till.menu, *bill, content, asha));
            }
        };
        for (int step = 0; step < steps; ++step) {
            pass(500 + upTo(20'000));
            BillingTill &till = upTo(2) ? counter : tablet;
            // The draws also pick acts that a bill or table does not allow at the moment. A
            // refusal is a fair answer to those; any other exception ends the test.
            try {
                work(till);
            } catch (const ValidationException &) {
            }
            if (upTo(4) == 0) {
                // The guest chooses from the bills the cloud knows, which a till without a line
                // may have changed already.
                const QList<Bill> waiting = atAccount([](Tx &tx, const Restaurant &) { return cloud::billsToPay(tx, cafeId); });
                if (!waiting.isEmpty())
                    apply(pay(waiting[upTo(int(waiting.size()))]));
            }
            if (upTo(8) == 0)
                till.wire.set(std::array{Wire::Whole, Wire::Cut, Wire::LosesReplies}[size_t(upTo(3))]);
            if (upTo(6) == 0)
                till.trySync();
        }
        for (BillingTill *till : {&counter, &tablet})
            till->wire.set(Wire::Whole);
        expectAgreement();
        for (const OnlinePay &each : waitFor(loadOnlinePays(counter.device.providers, cafeId, {}))) {
            const Bill bill = counter.bill(*each.billId).value();
            // This payment was not put on its bill, so the bill cannot tell how much of it should
            // stay.
            if (std::ranges::count(bill.onlinePayments, each.id, &OnlinePayment::id) == 0)
                continue;
            const auto online = [](const Json &payments) { return amountOn("ONLINE", readEach(payments.as_array(), Payment::fromJson)); };
            qint64 left = amountOn("ONLINE", bill.payments), stays = bill.status == BillStatus::Voided ? 0 : left;
            // Walks from the newest edit to the oldest. An entry holds the payments before the
            // edit in [1] and after it in [2]. If an edit left 3000 online but what follows begins
            // from 1500, the other 1500 went back in another way, such as cash, and the gateway
            // keeps it. It is therefore added to what stays.
            for (const BillEdit &edit : bill.edits | std::views::reverse)
                for (const JsonArray &change : edit.changes)
                    if (change[0] == "p") {      // what was given back for it in another way
                        stays += online(change[2]) - left;
                        left = online(change[1]);
                    }
            // With 6000 paid and 3000 staying, 3000 is due. The limits keep it from falling below
            // nothing when more stays on the account than this payment brought, or rising above
            // the payment.
            EXPECT_EQ(each.refund, std::clamp(each.amount - stays, 0LL, each.amount)) << "evening " << evening << ", " << bill.number.toStdString();
        }
        // Later evenings build on these books, so the first one that does not add up ends the
        // test.
        ASSERT_FALSE(HasFailure()) << "evening " << evening;
    }
}
