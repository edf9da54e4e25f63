// A bill is printed at the counter and open there, while the tablet takes its payment. One of the two may be offline.
#include "cloud/two_tills.h"
#include "core/async/async.h"
#include "features/billing/scripted_host.h"

namespace {

enum Hears { BeforeItAsks, WhileTheGuestPays, Afterwards };      // of the payment: the counter

struct PrintedBills : TwoTills {
    // Returns the first unpaid bill in the counter's own store, or an empty one. That is the right
    // bill only because each round ends with its bill paid.
    Bill unpaid()
    {
        return counter.device.run([](Tx &tx) {
            for (const DocRow &row : docsOfKind(tx, cafeId, "order"))
                if (const auto bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq); bill->status == BillStatus::Unpaid)
                    return *bill;
            return Bill();
        });
    }
    // One round is not enough: if the counter syncs before the tablet has sent the payment, it
    // hears of it only in the second round.
    void sync(const std::vector<BillingTill *> &order)
    {
        for (int round = 0; round < 2; ++round)
            for (BillingTill *till : order)
                till->trySync();
    }
};

}

TEST_F(PrintedBills, ArePaidOnceWhicheverTillHearsFirst)
{
    // Two tills to be offline, two orders of syncing and three moments make twelve runs, each with
    // its own bill on the same two tills.
    for (BillingTill *offline : {&counter, &tablet})
        for (const std::vector<BillingTill *> &order : {std::vector{&counter, &tablet}, {&tablet, &counter}})
            for (const Hears hears : {BeforeItAsks, WhileTheGuestPays, Afterwards}) {
                ScriptedHost screen;
                const auto flow = BillFlow::open(counter.device.providers, screen, counter.restaurant);
                ASSERT_TRUE(waitFor(flow->addDish(*counter.menu.dishes.find("tea"))));
                waitFor(flow->secondary());
                const Bill printed = unpaid();
                // The tablet must know the bill before a connection is cut, as it settles this
                // very bill below.
                expectSameEverywhere();
                // Drops what the screen has said so far, so that the later comparison sees only
                // what saving says.
                screen.told();

                offline->wire.set(Wire::Cut);
                pass(1000);
                waitFor(tablet.billing->settle(tablet.restaurant, printed, {.payments = {{"upi", printed.total}}}, asha));
                // Brings the cut till back and lets both sync. When this happens, relative to the
                // counter's own payment, is what the three cases vary.
                const auto meet = [&] {
                    offline->wire.set(Wire::Whole);
                    sync(order);
                };
                if (hears == BeforeItAsks)
                    meet();
                screen.takesLong = hears == WhileTheGuestPays;
                // Started but not awaited, so that the payment can arrive while the counter's
                // dialog is still open.
                auto saving = flow->save();
                if (hears == WhileTheGuestPays) {
                    ASSERT_TRUE(spinUntil([&] { return screen.dialog != nullptr; }));
                    // The tablet's payment comes in between the question and the answer, so what
                    // the flow knew when it asked is out of date by the time it is answered.
                    meet();
                    screen.dialog->answer({});
                }
                waitFor(std::move(saving));
                // A counter that already knows of the payment must not even ask for the money.
                EXPECT_EQ(screen.asked.has_value(), hears != BeforeItAsks);
                if (hears == Afterwards)
                    meet();                  // it has taken the money, too, and could not know
                else
                    EXPECT_EQ(screen.told(), "! This bill is already settled.");
                expectAgreement();
                const Bill paid = counter.bill(printed.id).value();
                // In the last case both tills have taken the money, and still the bill must end
                // with one payment and not two.
                EXPECT_EQ(std::pair(paid.status, paid.payments.size()), std::pair(BillStatus::Paid, 1LL));
            }
}
