// The phone that most people have, held in one hand: 360 × 740, also with large text.
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/session_database.h"
#include "core/money/money.h"
#include "features/data/live_records.h"
#include "features/data/money_models.h"
#include "features/money/money_commands.h"
#include "features/orders/bill_documents.h"
#include "journeys/person.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "support/screens/demo_till.h"
#include <QFontMetricsF>
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Each TEST_P below runs on a fresh till of its own, once for each text size in the suite. The
// till is signed in and waits at "Start a bill" when the test begins.
class SmallPhone : public testing::TestWithParam<double> {
protected:
    SmallPhone()
    {
        demo.signIn();
        demo.till().openTouch({360, 740});
        // The size of the text is set on the open window, so the wait below also proves that the
        // first page still shows its button at that size.
        demo.till().singleton("Tillora.Touch", "Type").setProperty("scale", GetParam());
        cashier.sees("Start a bill");
    }
    void offerEightWaysToPay()
    {
        const auto add = [id = demo.demo.restaurantId](Tx &tx) {
            // The name serves as the id too, which is why the wait below can look for "Card
            // machine" among the keys.
            for (const char *name : {"PhonePe", "Paytm", "Card machine"})
                saveAccount(tx, id, {.id = name, .kind = AccountKind::Upi, .name = name, .handle = "spice@okbank"});
        };
        waitFor(demo.till().providers.get<SessionDatabase>()->transaction(add));
        const auto accounts = moneyAccountsProvider(demo.till().providers, demo.demo.restaurantId);
        // The list counts as empty while it is loading, so the wait goes on until the last of the
        // three accounts is there and a payment page opened later offers them.
        cashier.until([&] { return accounts->valueOr({}).contains("Card machine"); }, "the accounts are there");
    }
    // Leaves the payment open with ₹221 due: 5% on ₹210 makes ₹220.50, which is rounded to whole
    // rupees.
    void pay()
    {
        cashier.tap("New bill");
        cashier.tap("Gobi 65, ₹210");
        cashier.tap("Cart, 1 item, ₹221");
        cashier.tap("Save");
        cashier.sees("Payment");
    }
    // Gives the top left corner in the coordinates of the window, so that items with different
    // parents can be compared. The item must be on the screen, as nothing checks what was found.
    QPointF placeOf(const QString &name) { return cashier.find(name)->mapToScene({}); }
    QList<Bill> bills()
    {
        const auto today = [this](Tx &tx) { return billsOfDay(tx, demo.demo.restaurantId, businessDay(QDateTime::currentDateTime(), 240)); };
        return waitFor(demo.till().providers.get<AppDatabase>()->read(today));
    }

    // Stands before the cashier, who is built from its till: members are made in this order and
    // destroyed in the reverse one.
    DemoTill demo;
    Person cashier{demo.till(), "small-phone"};
};

// What is drawn in an entry of a list; it begins so.
const QQuickItem *textIn(const QQuickItem &entry, const QString &text)
{
    // The class of a QML Text has no public header, so it is asked for by name.
    if (entry.inherits("QQuickText") && entry.property("text").toString().startsWith(text))
        return &entry;
    // Goes depth first in the order of the children and stops at the first match. Callers check
    // for null, which means that no text in the entry begins so.
    for (const QQuickItem *child : entry.childItems())
        if (const QQuickItem *found = textIn(*child, text))
            return found;
    return nullptr;
}

INSTANTIATE_TEST_SUITE_P(TextOf, SmallPhone, testing::Values(1, 1.3));

}

TEST_P(SmallPhone, CashIsTypedWithEightWaysToPay)
{
    offerEightWaysToPay();
    pay();
    const double foot = placeOf("Save bill").y();
    // y grows downwards: the lower edge of a key, its y plus its height, may touch the upper edge
    // of "Save bill" but not pass it.
    for (const char *key : {"1", "5", "9", ".", "0", "Delete"})
        EXPECT_LE(placeOf(key).y() + cashier.find(key)->height(), foot) << key << " lies below what stays";
    // ₹1 against ₹221 leaves the payment short, the state in which none of the three presses below
    // may end it.
    cashier.tap("1");
    for (const char *place : {"Save bill", "Short by", "Payment"}) {     // none of them does anything now
        cashier.poke(place);
        ASSERT_TRUE(cashier.find("Short by")) << place << " has closed the payment";
    }
    // Takes the 1 away again, so the next keys make 500 and not 1500. The change is 500 − 221 =
    // 279.
    cashier.tap("Delete");
    cashier.tap("5");
    cashier.tap("0");
    cashier.tap("0");
    cashier.sees("₹279");
    cashier.type(".5");                      // a tablet may have a keyboard
    cashier.sees("₹279.50");
    cashier.tap("Save bill");
    cashier.sees("Start a bill");
    // Stops here if there is no bill, because the next line reads the first one.
    ASSERT_EQ(bills().size(), 1);
    // In paise: ₹500.50 as it was handed over, not the ₹221 that was due.
    EXPECT_EQ(bills()[0].cashReceived, 50050);
}

// A thumb that aims at "Save bill" may be 2 mm off.
TEST_P(SmallPhone, TheChangeIsNoTipByMistake)
{
    offerEightWaysToPay();
    pay();
    const auto places = [this] {
        QList<QPointF> places;
        for (const char *name : {"Save bill", "1", "0", "Exact"})
            places << placeOf(name);
        return places;
    };
    // Exactly ₹221 leaves no change and so no question about a tip. The places are noted in this
    // state, and ₹500 then brings the question up.
    cashier.tap("Exact");
    const QList<QPointF> before = places();
    cashier.tap("₹500");
    // The button turns into its opposite when tapped: keeping the tip offers "No tip", and that
    // offers to keep it again, as the last line of the test checks.
    for (const char *name : {"Keep ₹279 as tip", "No tip"}) {
        cashier.sees(name);
        EXPECT_EQ(places(), before) << name;
        const QQuickItem *tip = cashier.find(name);
        // The strip reaches over the width of the phone, from the top of "Exact" to 2 below the
        // top of key "1". The tip has to fit into it, away from "Save bill".
        EXPECT_TRUE(QRectF(0, placeOf("Exact").y(), 360, placeOf("1").y() - placeOf("Exact").y() + 2).contains(tip->mapRectToScene(tip->boundingRect()))) << name;
        EXPECT_GE(tip->width(), 44);
        cashier.tap(name);
    }
    cashier.sees("Keep ₹279 as tip");
}

TEST_P(SmallPhone, AWayToPayStaysUnderTheFinger)
{
    offerEightWaysToPay();
    pay();
    cashier.tap("Cash");
    const QPointF way = placeOf("Debit card"), foot = placeOf("Save bill");
    // The second tap hits a way that is chosen already, and "Cash" goes back to where the places
    // were measured. None of the three may shift the rows.
    for (const char *tapped : {"Debit card", "Debit card", "Cash"}) {
        cashier.tap(tapped);
        // Gives a movement that the tap has started time to show before the places are compared.
        QTest::qWait(300);
        EXPECT_EQ(placeOf("Debit card").y(), way.y()) << tapped;
        EXPECT_EQ(placeOf("Save bill").y(), foot.y()) << tapped;
    }
}

TEST_P(SmallPhone, ADishGetsANote)
{
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.sees("Add item note");
    EXPECT_GE(cashier.find("Add item note")->height(), 44);
    cashier.tap("Add item note");
    cashier.sees("Item note");
    EXPECT_FALSE(cashier.find("Save")->isEnabled()) << "there is no text yet";
    cashier.type("no onion");
    cashier.press("Return");
    cashier.sees("no onion");
    cashier.tap("no onion");
    cashier.fill("e.g. less spicy, no onion", "");
    cashier.press("Backspace");
    // Saving an empty text takes the note off the dish, so the offer to add one comes back.
    cashier.tap("Save");
    cashier.sees("Add item note");
}

TEST_P(SmallPhone, TheKitchenReadsHowManyAreLeftToMake)
{
    cashier.tap("Tables");
    cashier.tap("Table T3");
    // Twelve taps make one line of 12, so the cart still says 1 item: 12 × 210 = 2520, and with 5%
    // on top 2646. The total needs two digits, which is what might be cut off in large type.
    for (int i = 0; i < 12; ++i)
        cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹2646");
    cashier.tap("Send KOT");
    cashier.tap("Save without printing");
    cashier.tap("More");
    cashier.tap("Kitchen display");
    cashier.tap("All day: what is left to make");
    cashier.sees("Gobi 65");
    const QQuickItem *total = textIn(*cashier.find("12"), "12");
    ASSERT_TRUE(total);
    EXPECT_FALSE(total->property("truncated").toBool());
}

TEST_P(SmallPhone, BackIsPressedThroughANotice)
{
    cashier.tap("More");
    cashier.tap("Audit log");
    cashier.sees("Nothing yet");
    const auto navigation = demo.till().providers.get<Navigation>();
    showToast(navigation->host(), "Something has been saved and lies over the whole bar", ToastKind::Success);
    // The notice must be up before "Back" is pressed, or the press would prove nothing about going
    // through it.
    cashier.sees("Something has been saved and lies over the whole bar");
    cashier.poke("Back");
    cashier.seesNo("Nothing yet");
    cashier.seesNo("Something has been saved and lies over the whole bar");
}

TEST(SmallPhoneOrders, TellWhichTableOwesWhat)
{
    DemoTill demo;
    demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
    demo.liveMonth();
    demo.signIn();
    demo.till().openTouch({360, 740});
    Person waiter(demo.till(), "small-phone-orders");
    const auto today = [&](Tx &tx) { return billsOfDay(tx, demo.demo.restaurantId, businessDay(QDateTime(QDate(2026, 12, 31), QTime(21, 12)), 240)); };
    const QList<Bill> bills = waitFor(demo.till().providers.get<AppDatabase>()->read(today));
    // Both conditions matter: the label of the table is read further down without another check.
    const auto owed = std::ranges::find_if(bills, [](const Bill &bill) { return bill.status == BillStatus::Unpaid && bill.tableLabel; });
    ASSERT_NE(owed, bills.end());
    waiter.tap("Orders");
    waiter.tap("Payment pending");
    // The same open page changes its size of text, so the entry has to lay itself out anew.
    for (const double scale : {1.0, 1.3}) {
        demo.till().singleton("Tillora.Touch", "Type").setProperty("scale", scale);
        const QString name = owed->number + ", " + formatPaise(owed->total, "₹");
        waiter.sees(name);
        const QQuickItem *number = textIn(*waiter.find(name), owed->number), *detail = textIn(*waiter.find(name), *owed->tableLabel);
        ASSERT_TRUE(number && detail) << scale;
        EXPECT_FALSE(number->property("truncated").toBool()) << scale;
        // The detail may be cut at its end, but it must be wider than the table's label with an
        // ellipsis, measured in its own font. So the table can be read at both sizes.
        EXPECT_GT(detail->width(), QFontMetricsF(detail->property("font").value<QFont>()).horizontalAdvance(*owed->tableLabel + " …")) << scale;
    }
}
