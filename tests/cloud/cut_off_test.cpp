// Two devices do something to one bill or table, and neither knows of the other. Whoever is back first: the books have what was taken,
// each dish is on a bill or at a table, and whoever was overruled reads it.
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "core/db/restaurants.h"
#include "core/money/money.h"
#include "features/selling/table_bills.h"

namespace {

// PrintTo picks its words by the numbers of Deed and Place, so a value that is added or moved here
// has to follow there.
enum Deed { Pay, Cancel, Add };
enum Place { AtCounter, AtTable, WithoutBill };

struct Case {
    Place place;
    Deed first, second;                          // in the order in which they are back
    // left is compared letter for letter with what CutOff::left() writes. told is what the second
    // device reads: the test puts bill numbers for NEXT and FIRST, and the empty default means
    // that it reads nothing.
    const char *left, *told = "";
};
// GoogleTest finds this by the type of its argument, so it has to stay in the namespace of Case.
void PrintTo(const Case &one, std::ostream *out)
{
    static const char *const places[] = {"AtCounter", "AtTable", "WithoutBill"}, *const deeds[] = {"Pay", "Cancel", "Add"};
    *out << places[one.place] << deeds[one.first] << deeds[one.second];
}

const char *const paidTwice = "Bill INV-001 was paid on another device. Money that came twice is not in the books: give it back.";
const char *const isPaid = "Bill INV-001 was paid on another device. It is not cancelled.";
const char *const paidAnew = "Bill INV-001 was cancelled on another device. What was paid here is on bill NEXT.";
const char *const haveLeft = "KOT 2 of table T1 is not saved: The guests who ordered 1 × Coffee have left. It is on no bill.";

// Three places with three deeds on either side make 27 rows. The parts of left stand sorted,
// capitals before small letters: "T1 1 Coffee" comes before "paid 2 Tea".
const Case cases[] = {
    {AtCounter, Pay, Pay, "paid 2 Tea", paidTwice},
    {AtCounter, Pay, Cancel, "paid 2 Tea", isPaid},
    {AtCounter, Pay, Add, "due 1 Coffee; paid 2 Tea", "Bill INV-001 was paid on another device. What was added here is on bill NEXT: ₹20 is due."},
    {AtCounter, Cancel, Pay, "cancelled 2 Tea; paid 2 Tea", paidAnew},
    {AtCounter, Cancel, Cancel, "cancelled 2 Tea"},
    {AtCounter, Cancel, Add, "cancelled 2 Tea; due 1 Coffee", "Bill INV-001 was cancelled on another device. What was added here is on bill NEXT: ₹20 is due."},
    {AtCounter, Add, Pay, "due 1 Coffee; paid 2 Tea", "Bill INV-001 was paid without what was added on another device. That is on bill NEXT: ₹20 is still due."},
    {AtCounter, Add, Cancel, "due 2 Tea + 1 Coffee", "Bill INV-001 has more dishes from another device. It is not cancelled: look at it again."},
    {AtCounter, Add, Add, "due 1 Coffee; due 2 Tea + 1 Coffee", "Bill INV-001 was changed on another device. What was added here is on bill NEXT: ₹20 is due."},
    {AtTable, Pay, Pay, "paid 2 Tea", paidTwice},
    {AtTable, Pay, Cancel, "paid 2 Tea", isPaid},
    {AtTable, Pay, Add, "paid 2 Tea", haveLeft},
    {AtTable, Cancel, Pay, "cancelled 2 Tea; paid 2 Tea", paidAnew},
    {AtTable, Cancel, Cancel, "T1 2 Tea; cancelled 2 Tea"},
    {AtTable, Cancel, Add, "T1 2 Tea + 1 Coffee; cancelled 2 Tea"},
    {AtTable, Add, Pay, "T1 1 Coffee; paid 2 Tea", "More was ordered at T1 meanwhile: 1 × Coffee is still due there."},
    {AtTable, Add, Cancel, "T1 2 Tea + 1 Coffee; cancelled 2 Tea"},
    {AtTable, Add, Add, "T1 2 Tea + 1 Coffee + 1 Coffee billed; due 2 Tea"},
    {WithoutBill, Pay, Pay, "paid 2 Tea; paid 2 Tea", "Table T1 has two bills, FIRST and NEXT. Cancel one in Orders."},
    {WithoutBill, Pay, Cancel, "paid 2 Tea", "The guests at T1 have paid on another device. Their order is not cancelled."},
    {WithoutBill, Pay, Add, "paid 2 Tea", haveLeft},
    {WithoutBill, Cancel, Pay, "paid 2 Tea"},
    {WithoutBill, Cancel, Cancel, ""},
    {WithoutBill, Cancel, Add, "", haveLeft},
    {WithoutBill, Add, Pay, "T1 1 Coffee; paid 2 Tea", "More was ordered at T1 meanwhile: 1 × Coffee is still due there."},
    {WithoutBill, Add, Cancel, "T1 2 Tea + 1 Coffee", "More was ordered at T1 meanwhile. Look at the order again before you cancel it."},
    {WithoutBill, Add, Add, "T1 2 Tea + 1 Coffee + 1 Coffee"},
};

// The bool says whether the counter is back first, so each row runs twice, with the devices in
// either role: 54 tests.
struct CutOff : TwoTills, ::testing::WithParamInterface<std::tuple<Case, bool>> {
    // The bill that was there before the cut. It stays empty for WithoutBill, and act() goes by
    // that.
    std::optional<Bill> printed;

    // Starts with two teas, billed but unpaid, at a table, or both. Agreement has to come last:
    // the tablet's deed needs the table that the counter opened.
    void begin(Place place)
    {
        for (BillingTill *till : {&counter, &tablet})
            till->device.run([](Tx &tx) { replaceRestaurants(tx, {{.id = cafeId, .name = "Cafe", .country = "IN", .role = "owner", .settings = "{}"}}); });
        if (place == AtCounter)
            printed = counter.save({.lines = {tea(2)}, .type = OrderType::Takeaway}, {.payLater = true});
        else
            counter.sendKot("T1", {tea(2)});
        if (place == AtTable)
            printed = bill(counter, true);
        expectAgreement();
    }
    // Bills what this device sees at T1, which may lack what the other one added. value() throws
    // if the table is gone.
    Bill bill(BillingTill &till, bool payLater)
    {
        const SeenTable table = till.seen("T1").value();
        BillContent content = paid(table.order.unbilledLines(), &till == &counter ? "cash" : "upi");
        return waitFor(till.billing->billTable(till.restaurant, till.menu, table, content, till.actor, payLater));
    }
    void act(BillingTill &till, Place place, Deed deed)
    {
        pass(1000);
        const QString account = &till == &counter ? "cash" : "upi";
        // At a table the coffee goes out as a KOT, even when the bill is printed. A counter bill
        // is saved again with its teas and the coffee, whose line id differs by device, L2 or L3,
        // so two coffees are two lines.
        if (deed == Add && place != AtCounter)
            till.sendKot("T1", {coffee()});
        else if (deed == Add)
            till.save({.lines = {tea(2), coffee(1, &till == &counter ? "L2" : "L3")}}, {.payLater = true, .reuse = printed});
        else if (deed == Pay && printed)
            waitFor(till.billing->settle(till.restaurant, *printed, {.payments = {{account, printed->total}}}, till.actor));
        else if (deed == Pay)
            bill(till, false);
        else if (printed)
            waitFor(till.billing->cancel(till.restaurant, *printed, {}, till.actor, "mistake"));
        else
            waitFor(till.orders->change(cafeId, cancelTable, till.seen("T1").value(), std::optional<QString>(), till.actor));
    }
    static QString dishes(const QList<BillLine> &lines)
    {
        QStringList all;
        for (const BillLine &line : lines)
            all << qtyText(line.qty) + ' ' + line.name;
        return all.join(" + ");
    }
    // "paid 2 Tea; due 1 Coffee; T1 1 Coffee"
    std::string left()
    {
        // Reading the counter is enough once the devices agree. Voided is asked first, so a
        // cancelled bill reads as cancelled whatever was paid on it.
        QStringList all;
        for (const Bill &bill : counter.device.run([](Tx &tx) { return storedBills(tx, cafeId); }))
            all << (bill.status == BillStatus::Voided ? "cancelled " : bill.isSettled() ? "paid " : "due ") + dishes(bill.lines);
        if (const auto table = counter.seen("T1"))
            all << "T1 " + dishes(table->order.unbilledLines()) + (table->order.isBilled() ? " billed" : "");
        // One row has to fit both runs, so the order in which the bills are read must not show.
        all.sort();
        return all.join("; ").toStdString();
    }
};

}

INSTANTIATE_TEST_SUITE_P(TwoTills, CutOff, ::testing::Combine(::testing::ValuesIn(cases), ::testing::Bool()));

TEST_P(CutOff, LosesNeitherMoneyNorDishes)
{
    const auto &[one, isCounterFirst] = GetParam();
    // This is the order of coming back. The second one acts before the first below, so a rule by
    // which the earlier deed wins would fail here.
    BillingTill &first = isCounterFirst ? counter : tablet, &second = isCounterFirst ? tablet : counter;
    begin(one.place);
    for (BillingTill *till : {&counter, &tablet})
        till->wire.set(Wire::Cut);
    act(second, one.place, one.second);
    act(first, one.place, one.first);
    // The first device has had its tries before the second gets its network, so the second one's
    // deed meets what the first has done.
    for (BillingTill *till : {&first, &second}) {
        till->wire.set(Wire::Whole);
        for (int i = 0; i < 3; ++i)
            (void)till->trySync();
    }
    expectAgreement();
    EXPECT_EQ(left(), one.left);
    // NEXT is the second device's next number. The tablet counts its own bills, so its first is
    // INV-B/001. The counter used INV-001 in begin() and goes on with INV-002, except for
    // WithoutBill, where nothing was billed yet and INV-001 is free.
    const QString next = isCounterFirst ? "INV-B/001" : one.place == WithoutBill ? "INV-001" : "INV-002";
    EXPECT_EQ((second.refused + second.twice).join(" "), QString(one.told).replace("NEXT", next).replace("FIRST", isCounterFirst ? "INV-001" : "INV-B/001"));
    EXPECT_EQ((first.refused + first.twice).join(" "), "");
    const JsonObject log = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 100); });
    for (const Json &act : elementsOf(log.if_contains("rows")))
        EXPECT_NE(textAt(act.as_object(), "act"), u"bill.edit") << "nobody has made a bill smaller";
}
