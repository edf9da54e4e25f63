// What customers owe follows from their entries, whatever two devices do to them at once.
#include "cloud/store/history.h"
#include "cloud/store/points.h"
#include "cloud/two_tills.h"
#include "features/customers/customer_draft.h"
#include "features/customers/customer_money.h"
#include "features/customers/statement.h"
#include "features/customers/wallet.h"
#include "features/loyalty/bill_points.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/money_commands.h"
#include <random>

namespace {

// Adds a third till, signed in with fewer rights, to the two of the base fixture, and draws every
// random choice from one fixed seed, so a failing run can be repeated.
struct Regulars : TwoTills {
    // Who may change and cancel bills, but give nobody anything that no bill explains.
    const QStringList rights{"bill", "bill.edit", "bill.cancel", "customers", "collect"};
    const QString waiter = addStaff(cafeId, "cashier", rights);
    BillingTill phone{server.url(), signIn(waiter), {waiter, "Om"}};
    std::mt19937 random{20260711};
    // Gives 0 to end - 1. The end must be above zero, so callers check that a list has something
    // in it before picking from it.
    int below(int end) { return int(random() % unsigned(end)); }

    void SetUp() override
    {
        phone.restaurant.role = "cashier";
        phone.restaurant.perms = rights;
        for (BillingTill *till : {&counter, &tablet, &phone})
            till->restaurant.settings = {{"ly", {{"on", 1}, {"mr", 1}, {"ec", 1}, {"wo", 1}, {"wb", 10}}}};
        TwoTills::SetUp();
        // The base fixture knows nothing of this till, so it has to sync here.
        phone.trySync();
    }

    QList<MoneyTxn> historyOf(BillingTill &till, const QString &id)
    {
        QList<MoneyTxn> all;
        // Each page starts after the last entry of the one before. 65 entries come as 30, 30 and
        // 5, and the short page ends the loop; 60 need a third, empty page. The 30 has to match
        // the page size of the repository: with smaller pages, the loop would stop after the
        // first.
        for (std::optional<RestaurantDataRepository::PageEnd> after;;) {
            const QList<MoneyTxn> page = waitFor(till.data->customerTxns(cafeId, id, after));
            all += page;
            if (page.size() < 30)
                return all;
            after = {page.last().at, page.last().id};
        }
    }
    std::optional<Customer> customer(BillingTill &till, const QString &id) { return till.device.run([&](Tx &tx) { return recordWith<Customer>(tx, cafeId, id); }); }

    template <class Store, class Command, class... Arguments>
    void attempt(const Store &store, Command command, Arguments... arguments)      // what makes no sense is refused, and changes nothing
    {
        // Only a validation refusal is swallowed. Any other exception leaves the helper and fails
        // the test.
        try {
            (void)waitFor(store->change(cafeId, command, arguments...));
        } catch (const ValidationException &) {
        }
    }
};

}

TEST_F(Regulars, AThousandStepsLeaveTheSameBalancesAndHistories)
{
    QStringList ids{"asha"};
    QList<Bill> bills;                       // as whoever changes them may still see them
    for (int step = 0; step < 1000; ++step) {
        pass(1 + below(4000));
        BillingTill &till = *std::array{&counter, &tablet, &phone}[size_t(below(3))];
        const QString id = ids[below(int(ids.size()))];
        // This is the till's own view. A customer added on another till may not have arrived yet,
        // and then the step adds a guest instead.
        const auto now = customer(till, id);
        // One draw picks the action by range: 6 to 25, for instance, saves a bill in 20 of 100
        // steps. While there are no bills, 26 to 35 falls through to recording money.
        const int what = below(100);
        if (what < 6 || !now) {
            // With only 40 phone numbers, guests soon share one, and the customer that comes back
            // may be one already listed.
            const Customer guest{.id = {}, .name = "Guest " + QString::number(step), .phone = QString::number(9'000'000'000 + below(40))};
            // The opening balance is -5000, 0 or 5000, but always 0 on the phone, whose user may
            // not give money that no bill explains.
            const AddedCustomer added = waitFor(till.data->change(cafeId, addCustomer, guest, below(2) == 0, &till == &phone ? 0 : qint64(below(3) * 5000 - 5000)));
            if (!ids.contains(added.customer.id))
                ids << added.customer.id;
        } else if (what < 26) {
            BillContent content{.lines = {tea(1 + below(9))}, .customer = BillCustomer{id, now->name}};
            if (const qint64 held = till.device.run([&](Tx &tx) { return loyaltyNow(tx, cafeId); }).value(id).points; held > 0 && below(2))
                content.adjusts = {pointsAdjust(LoyaltySettings::of(till.restaurant), std::min(held, 9LL))};
            // Worked out after the points are taken off, so the payment equals the reduced total.
            // Three bills in four go on credit.
            content.payments = {{below(4) ? "credit" : "cash", computeTotals(content.lines, content.adjusts).total}};
            bills << till.save(content);
        } else if (what < 36 && !bills.isEmpty()) {
            const Bill bill = bills[below(int(bills.size()))];
            // A bill saved on another till may not be here yet; the step is then skipped.
            if (!till.bill(bill.id))
                continue;
            BillContent content = paid({tea(1 + below(5))}, below(2) ? "credit" : "cash");
            content.customer = bill.customer;
            try {
                if (what < 31)
                    waitFor(till.billing->cancel(till.restaurant, bill, {}, asha, "mistake"));
                else
                    waitFor(till.billing->edit(till.restaurant, till.menu, bill, content, asha));
            } catch (const ValidationException &) {          // it is cancelled
            }
        } else if (what < 60) {
            // The cast relies on the modes being numbered 0 to 2.
            const CustomerMoneyMode mode = CustomerMoneyMode(below(3));
            attempt(till.data, recordCustomerMoney, till.restaurant, id, CustomerMoney{.mode = mode, .paise = 100 * (1 + below(90)), .accountId = "cash", .add = below(2) == 0});
        } else if (what < 68) {
            try {                            // its entries come from the server, as the page shows them
                const QList<MoneyTxn> entries = historyOf(till, id);
                // The pick may be an entry that cannot be reversed, and the helper absorbs the
                // refusal.
                if (!entries.isEmpty())
                    attempt(till.data, &::reverse, till.restaurant, entries[below(int(entries.size()))]);
            } catch (const AppException &) {
            }
        } else if (what < 84) {
            // Before and after differ in one field, and the step number makes its value new each
            // time.
            CustomerDraft draft = CustomerDraft::of(*now);
            (below(2) ? draft.note : draft.address) = QString::number(step);
            attempt(till.data, editCustomer, id, CustomerDraft::of(*now).customer(), draft.customer());
        } else if (what < 86) {
            attempt(till.data, deleteCustomer, id);
        } else if (what < 90) {
            attempt(till.data, topUpWallet, till.restaurant, id, "cash", 100 * (100 + below(200)));
        } else if (what < 93) {
            // From -30 to 29, so points are also taken away, perhaps more than the customer has.
            attempt(till.orders, adjustPoints, till.restaurant, id, below(60) - 30, "gift");
        } else {
            // One sync step in three loses a reply. The till cannot tell whether its changes were
            // taken, and sending them again must not count them twice.
            if (below(3) == 0)
                server.services.faults.add(below(2) ? "/v1/restaurants/*/sync" : "/v1/restaurants/*/orders/sync", {.dropReply = true});
            till.trySync();
        }
    }
    // A fault still waiting would disturb the final comparison.
    server.services.faults.clear();
    expectSameEverywhere({&phone});
    // Other refusals may happen; only this one fails the test.
    EXPECT_FALSE((counter.refused + tablet.refused + phone.refused).contains("The bill does not say that this money goes back."));
    int entries = 0;
    for (const QString &id : ids) {
        const auto known = customer(counter, id);
        ASSERT_TRUE(known) << id.toStdString();
        for (BillingTill *till : {&counter, &tablet}) {
            // Summing from zero means that an opening balance needs an entry of its own. Both
            // tills' histories must give the balance the counter holds.
            qint64 balance = 0;
            for (const MoneyTxn &entry : historyOf(*till, id)) {
                balance += creditOf(entry);
                ++entries;
            }
            EXPECT_EQ(balance, known->balance) << id.toStdString();
        }
        // A deleted customer keeps a record, and must owe nothing and be owed nothing, even if a
        // delete on one till met a credit bill from another.
        EXPECT_FALSE(known->deleted && known->balance != 0) << id.toStdString();
        const qint64 points = counter.device.run([&](Tx &tx) { return loyaltyNow(tx, cafeId); }).value(id).points;
        qint64 told = 0;
        // The points the counter shows are checked against the sum of the entries in the server's
        // own store.
        for (const Json &entry : server.store.transaction([&](Tx &tx) { return cloud::entriesOf(tx, cafeId, cloud::pointsHistory(id), {}, -1); }))
            told += needWhole(entry.as_object(), "p");
        EXPECT_EQ(points, told) << id.toStdString();
    }
    // Guards against a run in which nearly everything was refused. Entries are counted once per
    // till, so 500 stands for about 250 different ones.
    EXPECT_GT(entries, 500);
}
