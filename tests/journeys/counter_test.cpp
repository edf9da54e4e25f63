/*
 * Drives a real till window by keyboard, mouse and scanner, and checks what a cashier at the
 * counter then sees, prints and stores. Each test gets a fresh fixture with a signed-in demo
 * restaurant and the Counter page open. Where a test needs settings, customers, printers or menu
 * changes, it writes them through the till's own providers and waits for the write before it goes
 * on. Outcomes are read from the screen, from the virtual printer's jobs, or from the stored
 * orders by way of soldBills(). The last test skips the page and asks the bill flow directly for
 * its views.
 */
#include "core/async/async.h"
#include "core/db/docs.h"
#include "core/money/money.h"
#include "features/billing/scripted_host.h"
#include "features/data/menu_commands.h"
#include "features/data/operations.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_patch.h"
#include "features/money/party_commands.h"
#include "features/data/live_records.h"
#include "features/printing/printer_store.h"
#include "features/auth/session_controller.h"
#include "features/selling/cart_points.h"
#include "features/settings/settings_repository.h"
#include "journeys/person.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include "support/screens/bills_to_open.h"
#include "pages/counter/counter_controller.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QQuickItem>
#include <QScopeGuard>
#include <QTemporaryDir>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// GoogleTest builds a new Counter for each TEST_F, so bill numbers begin again at SR-001 and no
// cart or setting reaches the next test.
class Counter : public testing::Test {
protected:
    // The order counts: sign in, open the till, then size the window. The fixed width matters to
    // tests that tell controls apart by their place, such as the "New bill" button looked for
    // beyond x = 800. Seeing "60 dishes" last means the menu is there before a test clicks a dish.
    Counter()
    {
        demo.signIn();
        demo.till().open();
        demo.till().window().resize(1440, 900);
        cashier.click("Counter");
        cashier.sees("60 dishes");
    }

    // "2 Masala Chai, 1 Veg Pulao: ₹305 in cash, ₹500 received"
    std::string soldBills()
    {
        // Runs inside the database read, so it takes the restaurant's id by copy and returns plain
        // text rather than rows. With no orders stored the result is an empty string, which is how
        // tests assert that nothing was saved.
        const auto read = [id = demo.demo.restaurantId](Tx &tx) {
            QStringList bills;
            for (const DocRow &row : docsOfKind(tx, id, "order")) {
                // A stored order that can't be parsed has no value, so it fails the test here and
                // isn't silently left out of the text.
                const Bill bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
                QStringList lines;
                for (const BillLine &line : bill.lines)
                    lines << qtyText(line.qty) + ' ' + line.name;
                // Reports the first payment only, so a split bill would show just one part. The
                // amount is what was paid and "received" is the cash handed over. A bill without a
                // recorded sum reads "₹0 received", the same as a recorded zero.
                bills << lines.join(", ") + ": " + formatPaise(bill.payments.value(0).amount, "₹") + " in " + bill.payments.value(0).account + ", "
                             + formatPaise(bill.cashReceived.value_or(0), "₹") + " received";
            }
            return bills.join("; ");
        };
        // The read is asynchronous; waiting here lets tests compare the answer in one expression.
        return waitFor(demo.till().providers.get<AppDatabase>()->read(read)).toStdString();
    }

    // Has to stand before cashier: members are initialised in this order, and cashier is given
    // this till.
    DemoTill demo;
    Person cashier{demo.till(), "cashier"};
};

}

// Printing also saves the bill, so later presses of F8 are reprints of the same one. Both prints
// and the payment belong to a single order, as the last two checks show.
TEST_F(Counter, PrintsABillForAGuestWhoPaysLater)
{
    const VirtualPrinter printer;
    waitFor(demo.till().providers.get<PrinterStore>()->save(demo.demo.restaurantId, {{.id = "P1", .name = "Counter", .address = printer.address()}}));
    cashier.click("Veg Manchurian, ₹220");
    // Two presses 100 ms apart have to give one job. The check below waits for an idle printer as
    // well, so that it doesn't read a slip half sent.
    for (int press = 0; press < 2; ++press) {
        cashier.hurry("F8");             // a finger that bounces wants one bill
        QTest::qWait(100);
    }
    cashier.sees("Reprint bill");
    cashier.seesNo("Takeaway");          // it keeps its type
    cashier.until([&] { return printer.jobs().size() == 1 && !printer.isBusy(); }, "the bill is on paper");
    const QString slip = printedSlip(printer.jobs().first(), 80).text;
    // The total is on the paper too: ₹220 and 5% make ₹231.
    EXPECT_TRUE(slip.contains("Veg Manchurian") && slip.contains("231")) << qPrintable(slip);
    // Well beyond the 100 ms of the bouncing presses, so that the next one counts as a wish of its
    // own.
    waitFor(pause(400));
    cashier.hold(Qt::Key_F8);            // one more, however long it is held
    cashier.until([&] { return printer.jobs().size() == 2 && !printer.isBusy(); }, "it is printed again");
    cashier.press("Return");
    cashier.sees("Payment");
    cashier.type("231");
    cashier.press("Return");
    cashier.sees("Click dishes to add them to the bill");
    // The sum typed was exactly the total, and then no cash received is reported. In the scanner
    // test ₹2000 is typed for ₹945 and does show up.
    EXPECT_EQ(soldBills(), "1 Veg Manchurian: ₹231 in cash, ₹0 received");
    // Taking the payment must not print a third slip.
    EXPECT_EQ(printer.jobs().size(), 2);
}

// An unsaved cart makes "New bill" ask first; a saved bill doesn't, because it can be found in
// Orders. The same wish is tried before and after saving.
TEST_F(Counter, TheNextGuestNeedNotWaitForTheLastOne)
{
    cashier.click("Veg Manchurian, ₹220");
    cashier.press("Ctrl+N");
    cashier.sees("Leave this bill?");
    cashier.press("Escape");
    cashier.press("F8");
    cashier.click("Save without printing");
    cashier.sees("Reprint bill");
    cashier.click("New bill");
    cashier.sees("SR-001 is waiting for payment. Take it from Orders.");
    cashier.click("Gobi 65, ₹210");
    // Return has to act on the new bill, not on SR-001, which is still unpaid.
    cashier.press("Return");
    cashier.sees("Payment");
}

// Whoever begins a bill has the next guest before them, wherever they looked last. What is open at the counter is for somebody else.
TEST_F(Counter, ANewBillIsForTheNextGuestFromEveryPage)
{
    using Step = std::function<void()>;
    // Two sorts of steps are defined here: those that leave the counter, and those that begin a
    // bill from there. The table below pairs them.
    const Step home = [this] { cashier.click("Home"); }, orders = [this] { cashier.click("Orders"); };
    const Step table = [this] {
        cashier.click("Tables");
        cashier.click("Table T1");
    };
    // Works only after the step above has been taken once: it expects the Tables page to show the
    // KOT for T1 that was left open there, without a click on the table.
    const Step sameTable = [this] {
        cashier.click("Tables");
        cashier.sees("New KOT · T1");
    };
    const Step key = [this] { cashier.press("Ctrl+N"); }, pane = [this] { cashier.click("New bill"); };
    // Searches the window's item tree breadth first: each item's children are appended to the list
    // that is being walked. That's why it goes by index, since growing the list can invalidate
    // iterators. It clicks the centre of the first visible match. If there is none it clicks
    // nothing, and the next check for the waiting bill fails.
    const Step headButton = [this] {                     // that of the page: the other one stands in the pane
        QList<QQuickItem *> items{demo.till().window().contentItem()};
        for (qsizetype i = 0; i < items.size(); ++i) {
            items += items[i]->childItems();
            if (items[i]->isVisible() && items[i]->property("text") == "New bill" && items[i]->mapToScene({}).x() > 800)
                return QTest::mouseClick(&demo.till().window(), Qt::LeftButton, {}, items[i]->mapToScene({items[i]->width() / 2, items[i]->height() / 2}).toPoint());
        }
    };
    // The order matters: sameTable relies on the KOT that the pair before it has opened.
    const std::pair<Step, Step> ways[] = {{home, headButton}, {home, key}, {orders, pane}, {orders, key}, {table, pane}, {sameTable, key}};
    // Counts the bills saved so far, which gives the number expected in the message: SR-001 after
    // the first way, SR-006 after the sixth.
    int printed = 0;
    for (const auto &[goAway, begin] : ways) {
        cashier.click("Gobi 65, ₹210");
        cashier.press("F8");
        cashier.click("Save without printing");
        cashier.sees("Reprint bill");
        // The bill is saved but unpaid at this point and still open at the counter, which is what
        // the new bill must not pick up.
        goAway();
        begin();
        cashier.sees(QStringLiteral("SR-00%1 is waiting for payment. Take it from Orders.").arg(++printed));
        cashier.sees("Click dishes to add them to the bill");
    }
    cashier.click("Onion Pakoda, ₹140");     // a cart isn't lost
    home();
    key();
    // Unlike the saved bills above, this cart exists nowhere else yet, so it has to ask even
    // though the key was pressed on another page.
    cashier.sees("Leave this bill?");
    cashier.press("Escape");
    cashier.press("Return");
    cashier.sees("Payment");
    // ₹140 and 5% make ₹147, so the cart holds the pakoda alone. A Gobi 65 left over from an
    // earlier bill would raise the sum.
    cashier.sees("₹147");                    // nobody else's dishes
    cashier.press("Escape");
    key();
    cashier.click("Save for later");
    cashier.click("Save as guest");
    cashier.sees("Click dishes to add them to the bill");

    cashier.click("Gobi 65, ₹210");          // a saved cart that is taken up lies over the open bill
    cashier.press("F8");
    cashier.click("Save without printing");
    cashier.sees("Reprint bill");
    cashier.click("Saved carts");
    cashier.click("Onion Pakoda");
    cashier.sees("Items · 1");
    home();
    key();
    // Six bills came from the loop, and this is the seventh. The cart that was saved for later in
    // between used up no number. The cart on top is put back without a question, and the bill
    // under it is the one announced.
    cashier.sees("SR-007 is waiting for payment. Take it from Orders.");
    cashier.sees("Click dishes to add them to the bill");
}

// The counter keeps a saved bill open while the cashier visits other pages, so it has to notice
// when that bill is settled elsewhere. Going Home and back first shows that leaving alone doesn't
// drop it.
TEST_F(Counter, ABillThatWasPaidInOrdersMakesWay)
{
    cashier.click("Gobi 65, ₹210");
    cashier.press("F8");
    cashier.click("Save without printing");
    cashier.sees("Reprint bill");
    cashier.click("Home");
    cashier.click("Counter");
    cashier.sees("Reprint bill");
    cashier.click("Orders");
    cashier.click("Payment pending, 1");
    // ₹210 and 5% make ₹220.50, which is rounded to ₹221.
    cashier.click("Take payment · ₹221");
    cashier.sees("Payment");
    cashier.type("221");
    cashier.press("Return");
    cashier.sees("SR-001 settled");
    cashier.click("Counter");
    cashier.sees("Click dishes to add them to the bill");
}

TEST_F(Counter, ASavedBillIsOfferedToItsCustomer)
{
    // Written before the first dish is clicked, so that the bill is begun and paid under these
    // settings.
    waitFor(demo.till().providers.get<SettingsRepository>()->change(demo.demo.restaurantId, {{"bl.wa", 1}, {"bl.cc", 0}}));
    cashier.click("Veg Manchurian, ₹220");
    cashier.press("F3");
    cashier.type("Rahul Sharma");
    cashier.press("Return");
    cashier.sees("Rahul Sharma");
    cashier.press("Return");
    cashier.sees("Payment");
    // No amount is typed: with "bl.cc" at 0, Return alone settles the bill.
    cashier.press("Return");
    cashier.click("WhatsApp");
    cashier.until([] { return QGuiApplication::clipboard()->text().contains("SR-001"); }, "no program takes it here, and the text of the bill can be pasted");
}

// Their number is put right between the bill and its payment.
TEST_F(Counter, ABillIsSentToTheNumberThatItsCustomerHasByNow)
{
    const QTemporaryDir programs;
    QFile opener(programs.filePath("xdg-open"));
    ASSERT_TRUE(opener.open(QIODevice::WriteOnly));
    // The script writes its first argument, the link, into the file "opened" beside it, where the
    // test can read it.
    opener.write("#!/bin/sh\necho \"$1\" > " + programs.filePath("opened").toUtf8() + '\n');
    // Closed before it's run: Linux refuses to execute a file that is still open for writing.
    opener.close();
    opener.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    const QByteArray path = qgetenv("PATH");
    // Puts PATH back however the test ends, including by a failed ASSERT, which returns early. The
    // environment belongs to the whole process, so later tests would otherwise find the script
    // too.
    const auto before = qScopeGuard([&path] { qputenv("PATH", path); });
    // In front of the old value, so this xdg-open is found before a real one, while the script's
    // shell and other programs are still found.
    qputenv("PATH", programs.path().toUtf8() + ':' + path);

    const QString id = demo.demo.restaurantId;
    const auto data = demo.till().providers.get<RestaurantDataRepository>();
    waitFor(demo.till().providers.get<SettingsRepository>()->change(id, {{"bl.wa", 1}, {"bl.cc", 0}}));
    const VirtualPrinter paper;
    waitFor(demo.till().providers.get<PrinterStore>()->save(id, {{.id = "P1", .name = "Counter", .address = paper.address()}}));
    // One customer in two states: the same id and name, and only the phone differs.
    const Customer wrong{.id = "GUEST", .name = "Gauri Mistry", .phone = "9111100001"}, right{.id = "GUEST", .name = "Gauri Mistry", .phone = "9222200002"};
    waitFor(data->change(id, saveCustomer, wrong, 0));
    cashier.click("Veg Manchurian, ₹220");
    cashier.press("F3");
    cashier.type("Gauri Mistry");
    cashier.press("Return");
    cashier.sees("Gauri Mistry");
    cashier.click("Print bill");
    cashier.sees("Reprint bill");
    // The order is the point of the test. The bill was printed, and so saved, while the customer
    // still had the wrong number, and the payment follows after the correction.
    waitFor(data->change(id, editCustomer, wrong.id, wrong, right));
    cashier.click("Save");
    cashier.sees("Payment");
    cashier.press("Return");
    cashier.click("WhatsApp");
    QFile opened(programs.filePath("opened"));
    // Existing isn't enough: the shell creates the file for the redirection before echo has
    // written to it.
    cashier.until([&] { return opened.exists() && opened.size() > 0; }, "the chat opens");
    ASSERT_TRUE(opened.open(QIODevice::ReadOnly));
    const QByteArray link = opened.readAll();
    // The link has the country code 91 before the ten digits, so 9222200002 appears as
    // 919222200002. The old number is looked for without the prefix, so it would be found in
    // either form.
    EXPECT_TRUE(link.contains("919222200002") && !link.contains("9111100001")) << link.constData();
}

// As when a notification is pressed.
TEST_F(Counter, APaymentKeepsTheKeyboardWhileAPageOpensBelowIt)
{
    cashier.click("Veg Manchurian, ₹220");
    cashier.click("Save");
    cashier.sees("Cash received");
    // Changes the page under the open dialog without a click or a key, so the focus could move
    // only through the page itself.
    openBill(demo.till(), "settings", {});
    cashier.type("500");
    // The change for ₹500 on a bill of ₹231 (₹220 and 5%), which shows that the digits went into
    // the payment.
    cashier.sees("₹269");
    cashier.press("Escape");
    cashier.seesNo("Cash received");
    // No F2 before it: once the dialog is gone, plain typing has to reach the search of the page
    // below.
    cashier.type("dosa");
    cashier.sees("Masala Dosa, ₹140");
}

// A held key sends repeats, and each dialog or button that takes the focus could mistake them for
// an answer. The setting makes this stricter, since one Return would be enough to settle an open
// payment.
TEST_F(Counter, AHeldKeySavesNothing)
{
    waitFor(demo.till().providers.get<SettingsRepository>()->change(demo.demo.restaurantId, {{"bl.cc", 0}}));   // cash is taken uncounted
    cashier.press("F2");
    cashier.type("chai");
    cashier.hold(Qt::Key_Return);        // adds it; the repeated key must not pay
    cashier.click("One more");           // there is no dialog over it
    cashier.click("Counter");            // wherever the last click was, Enter saves
    cashier.hold(Qt::Key_Return);        // asks for the payment, and must not answer
    cashier.sees("Payment");
    // The payment is on screen and no order has been stored.
    EXPECT_EQ(soldBills(), "");
}

TEST_F(Counter, AScannerAddsTenDishesASecond)
{
    const char *dishes[] = {"Masala Chai", "Filter Coffee", "Sweet Lassi", "Mango Lassi", "Buttermilk", "Sol Kadhi", "Rasmalai", "Shrikhand", "Gulab Jamun", "Plain Dosa"};
    // A live view of the menu: the same object is read again further down to see when the change
    // has arrived.
    const auto menu = menuProvider(demo.till().providers, demo.demo.restaurantId);
    JsonObject patch;
    for (int i = 0; i < 10; ++i) {
        // Takes a copy, since the menu itself is changed only through the repository. The name has
        // to exist in the demo menu, as the result of the search is dereferenced unchecked.
        Dish dish = *std::ranges::find(menu->value().dishes, dishes[i], &Dish::name);
        // Gives the ten dishes the codes 8901000000 to 8901000009, in the order of the list.
        dish.barcodes = {QStringLiteral("890100000%1").arg(i)};
        patch[jsonText(MenuKeys::dish(dish.id))] = dish.toJson();
    }
    waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, changeMenu, patch));
    // The ten dishes go in as one patch, so the last one having its code stands for the rest.
    // Scanning earlier could meet a menu without codes.
    cashier.until([&] { return std::ranges::find(menu->value().dishes, dishes[9], &Dish::name)->barcodes.size() == 1; }, "the menu has the codes");

    for (int i = 0; i < 5; ++i)
        cashier.scan(QStringLiteral("890100000%1").arg(i));
    cashier.press("F2");                 // it may also type into the search
    for (int i = 5; i < 10; ++i)
        cashier.scan(QStringLiteral("890100000%1").arg(i));
    cashier.scan("8901999999");          // nobody's; and it must not save the bill
    cashier.sees("No dish has barcode 8901999999. Add it to the dish on a phone or tablet.");
    // Height in the window, so that places in different parts of the pane can be compared.
    const auto place = [this](const char *text) { return cashier.find(text)->mapToScene({}).y(); };
    cashier.sees("Total · 10 items");
    EXPECT_LT(place("Plain Dosa"), place("Total · 10 items"));   // the last one is in sight

    cashier.click("Save");
    cashier.sees("Payment");
    cashier.type("2000");
    cashier.press("Return");
    cashier.sees("Click dishes to add them to the bill");
    // The lines stand in the order of the scans, with none lost, doubled or swapped at that speed,
    // and the unknown code left no line.
    EXPECT_EQ(soldBills(), "1 Masala Chai, 1 Filter Coffee, 1 Sweet Lassi, 1 Mango Lassi, 1 Buttermilk, 1 Sol Kadhi, 1 Rasmalai, 1 Shrikhand, "
                           "1 Gulab Jamun, 1 Plain Dosa: ₹945 in cash, ₹2000 received");
}

// Return in the search adds a dish, and Return elsewhere saves the bill. Here it comes before the
// search has caught up with the typing, and has to wait for the dish that was meant.
TEST_F(Counter, ADishIsOnTheBillThoughItWasNotTypedIntoTheSearch)
{
    cashier.click("Gobi 65, ₹210");
    cashier.type("butter na");
    cashier.sees("1 dish");
    // Completes "butter naan", and Return follows without waiting for new results, unlike after
    // the first part.
    cashier.type("an");
    cashier.press("Return");             // must not save the bill without it
    cashier.sees("Total · 2 items");
    cashier.click("Save");               // which has the keys then
    cashier.click("Cancel");
    cashier.type("masala papad");
    cashier.press("Return");             // before the search has it
    cashier.sees("Total · 3 items");
    cashier.click("Save");
    cashier.click("Cancel");
    cashier.scan("chilli paneer");       // by hands as fast as a scanner
    cashier.sees("Total · 4 items");
    // The payment was opened twice and cancelled twice, which must store nothing.
    EXPECT_EQ(soldBills(), "");
}

// Input meant for the page must not get through to an open payment, and the second half of a
// double click must not land on what appears or disappears under the pointer.
TEST_F(Counter, NeitherAScannerNorASecondClickChangesWhatIsPaid)
{
    cashier.click("Gobi 65, ₹210");
    cashier.doubleClick("One more");         // means two
    cashier.doubleClick("Save");
    cashier.sees("Payment");
    cashier.scan("8901030865278");
    cashier.sees("Cancel the payment to add another dish.");
    // Still asks for an amount: neither the digits of the code nor the Enter after them were taken
    // as cash.
    cashier.sees("Enter the cash received, or tap Exact, to save.");
    cashier.click("Google Pay");
    cashier.scan("8901030865278");
    // One dish and two more make three: 3 × ₹210 is ₹630, and with 5% ₹661.50, rounded to ₹662.
    cashier.sees("Scan to pay ₹662");
    cashier.click("Cash");
    cashier.click("Exact");
    cashier.doubleClick("Save bill");        // there are dishes behind it
    cashier.sees("Click dishes to add them to the bill");
    // "Exact" records no separate sum received, just as typing the exact total doesn't.
    EXPECT_EQ(soldBills(), "3 Gobi 65: ₹662 in cash, ₹0 received");
}

// A saved cart that is taken up remains the same cart: leaving it by Back or Ctrl+N puts it back
// with its changes and without a question. The steps build on each other, from one dish to two to
// three.
TEST_F(Counter, ACartIsSavedForLaterAndTakenUpAgain)
{
    cashier.click("Gobi 65, ₹210");
    cashier.click("Save for later");
    cashier.click("Save as guest");
    cashier.sees("Click dishes to add them to the bill");
    cashier.click("Saved carts");
    cashier.click("Gobi 65");
    cashier.sees("Items · 1");
    cashier.click("Saved carts");
    cashier.sees("No saved carts");      // it is open already, and not a second time
    cashier.press("Escape");
    cashier.click("Onion Pakoda, ₹140");
    cashier.sees("Items · 2");
    cashier.click("Back");               // it is kept as it is by then
    cashier.sees("Click dishes to add them to the bill");
    cashier.fill("Search dishes", "samosa");
    cashier.sees("Results for “samosa”");
    cashier.click("Saved carts");
    cashier.click("Gobi 65, Onion Pakoda");
    cashier.click("Back");
    cashier.sees("Click dishes to add them to the bill");
    cashier.seesNo("Results for “samosa”");      // the next guest wants something else
    cashier.click("Saved carts");
    cashier.click("Gobi 65, Onion Pakoda");
    cashier.click("Chicken 65, ₹290");
    cashier.sees("Items · 3");
    cashier.press("Ctrl+N");             // so it is when the next guest comes first
    cashier.sees("Click dishes to add them to the bill");
    cashier.click("Saved carts");
    // The list names two dishes and counts the rest: three dishes give "+1 more". It also proves
    // that the third was kept on leaving by Ctrl+N.
    cashier.sees("Gobi 65, Onion Pakoda +1 more");
    cashier.press("Escape");
    cashier.seesNo("Gobi 65, Onion Pakoda +1 more");
    // One day in milliseconds: 24 × 60 × 60 × 1000. A cart from the day before is no longer
    // offered.
    demo.later = 86'400'000;             // the till stays on, and the next day begins
    cashier.click("Saved carts");
    cashier.sees("No saved carts");
}

// Both answers are tried on the same KOT. The dialog has to be gone before Ctrl+N is pressed
// again, or the second question couldn't be told from the first.
TEST_F(Counter, ABillThatIsLeftAsksAndHearsTheAnswer)
{
    openBill(demo.till(), "counter", {.mode = TableKot{.tableId = "TBT2", .title = "T2"}});
    cashier.sees("New KOT · T2");
    cashier.click("Gobi 65, ₹210");
    cashier.press("Ctrl+N");
    cashier.sees("Leave this KOT?");
    cashier.press("Escape");
    cashier.seesNo("Leave this KOT?");
    cashier.press("Ctrl+N");
    cashier.sees("Leave this KOT?");
    cashier.press("Return");
    cashier.sees("New bill");
}

// The same mistakes are made on five bills, each opened from another page, because Return does
// something different on each: it may send a KOT, save changes or settle.
TEST_F(Counter, EnterAfterADishThatIsNotFoundSavesNothing)
{
    // The bills come wrapped in a variant by name, and are unwrapped to what openBill() takes.
    const auto start = [this](const char *bill) { return BillsToOpen().start(&demo.till().window(), bill).value<BillStart>(); };
    const struct { const char *place; BillStart start; const char *title; } bills[] = {
        {"counter", {.mode = TableKot{.tableId = "TBT2", .title = "T2"}}, "New KOT · T2"},
        {"tables", {.mode = TableKot{.tableId = "TBT2", .title = "T2", .takeaway = true}}, "Takeaway · T2"},
        {"orders", start("edited"), "Edit SR-A/0042"}, {"bookings", start("table bill"), "Bill · T2"}, {"reports", {}, "New bill"}};
    for (const auto &bill : bills) {
        openBill(demo.till(), bill.place, bill.start);
        cashier.sees(bill.title);
        cashier.press("F2");
        cashier.type("gobi 65");
        cashier.press("Return");
        cashier.sees("Gobi 65");
        cashier.press("F2");
        cashier.type("panir");
        cashier.press("Return");
        cashier.sees("No dish is called “panir”");
        // Return found no dish, and must not fall through to the main action of the bill.
        cashier.seesNo("Payment");
        cashier.press("Escape");
        cashier.sees("Gobi 65");                 // on the bill, which is still open
        cashier.press("F2");
        cashier.type("8901030865278");
        cashier.press("Return");
        cashier.hurry("Return");                 // of a key that bounces
        cashier.sees("No dish has barcode 8901030865278. Add it to the dish on a phone or tablet.");
        cashier.sees("Gobi 65");
    }
}

// What the kitchen has can't be changed after the fact, so the increase becomes a line of its own.
// The heading counts lines, not portions: a quantity of 100 takes it from 4 to 5.
TEST_F(Counter, TypedMoreOfWhatTheKitchenHasIsStillToBeSent)
{
    openBill(demo.till(), "counter", BillsToOpen().start(&demo.till().window(), "sent").value<BillStart>());
    cashier.sees("Items · 4");
    cashier.click("Change quantity");        // of the first one, which the kitchen has
    cashier.sees("Quantity (qty)");
    cashier.type("100");
    cashier.press("Return");
    cashier.sees("Items · 5");
}

// Goes through the ways of taking something off: the bin, the discount, clearing the cart and a
// right click on a tile. Undo is offered after dishes are removed, and withdrawn once a question
// or the payment is open.
TEST_F(Counter, WhatIsTakenOffComesBack)
{
    cashier.click("Gobi 65, ₹210");
    cashier.click("Remove");
    cashier.sees("It will be taken off this bill.");
    cashier.press("Return");
    cashier.sees("Click dishes to add them to the bill");
    cashier.click("Undo");
    cashier.sees("Items · 1");
    cashier.press("F4");
    cashier.type("10");
    cashier.press("Return");
    // The 10 is a percentage: a tenth of ₹210 is ₹21.
    cashier.sees("You saved ₹21 on this bill");
    cashier.click("Remove this discount");
    cashier.sees("Remove this discount?");   // Enter before that answers nothing
    cashier.press("Return");
    cashier.seesNo("You saved ₹21 on this bill");
    cashier.click("Clear cart");
    cashier.click("Clear");
    cashier.sees("Click dishes to add them to the bill");
    cashier.click("Undo");
    cashier.sees("Items · 1");
    cashier.click("Chicken 65, ₹290");
    // A point just inside the tile's corner, kept because the same tile is clicked again further
    // down.
    const QPointF tile = cashier.find("Gobi 65, ₹210")->mapToScene({20, 20});
    QTest::mouseClick(&demo.till().window(), Qt::RightButton, {}, tile.toPoint());
    cashier.sees("Removed Gobi 65");
    cashier.click("Clear cart");
    cashier.seesNo("Undo");                  // whoever is asked answers for what is on the bill
    cashier.press("Escape");
    // Puts the dish back so that it can be removed a second time. The Chicken 65 stays throughout,
    // so there is something left to pay for.
    cashier.click("Gobi 65, ₹210");
    QTest::mouseClick(&demo.till().window(), Qt::RightButton, {}, tile.toPoint());
    cashier.sees("Removed Gobi 65");
    cashier.click("Save");
    cashier.sees("Payment");
    cashier.seesNo("Undo");                  // the guest is paying what is left
}

// The app's terms change the price of each dish as soon as the app is picked, and choosing another
// kind of delivery brings the menu price back.
TEST_F(Counter, AnAppsOrderCostsWhatTheAppAsks)
{
    const DeliveryPlatform app{.id = "a1", .name = "Foodie", .terms = {.markup = 10}, .accountId = "cash"};
    waitFor(demo.till().providers.get<SettingsRepository>()->change(demo.demo.restaurantId, {{jsonText(DeliveryPlatform::key(app.id)), jsonText(app.toJsonString())}}));
    cashier.click("Gobi 65, ₹210");
    cashier.click("Delivery");
    cashier.sees("Needed for delivery");
    cashier.click("Foodie");
    cashier.sees("Foodie order number");
    cashier.type("4471");
    cashier.press("Return");
    cashier.sees("F3 to pick");
    cashier.click("Foodie");             // it is picked already: nothing to ask, and its number stays
    cashier.sees("Foodie order #4471");
    cashier.seesNo("Foodie order number");
    // A markup of 10 is in percent: ₹210 and ₹21 make ₹231 for one. This is the price on the line,
    // not the total.
    cashier.sees("₹231 × 1");
    cashier.click("Own delivery");
    cashier.sees("₹210 × 1");
}

TEST_F(Counter, ASearchGoesOverAllCategoriesUntilEscape)
{
    cashier.click("Drinks · 8");
    cashier.press("F2");
    // The leading space and the capitals are deliberate: the heading shows the text trimmed, and
    // the dishes are found regardless of case.
    cashier.type(" PANEER");
    cashier.sees("Results for “PANEER”");
    cashier.sees("4 dishes");
    cashier.press("Escape");
    // Back to the eight drinks: the search set the category aside without unchoosing it.
    cashier.sees("8 dishes");
    cashier.press("F2");
    cashier.type("xyz");
    cashier.sees("No dishes here.");
    cashier.press("Ctrl+F");
    cashier.type("chai");                // in place of the last one
    // Had the text been added to the last one, "xyzchai" would have found nothing.
    cashier.sees("1 dish");
}

TEST_F(Counter, ShowsAllDishesOnceTheChosenCategoryIsDeleted)
{
    cashier.click("Drinks · 8");
    cashier.sees("8 dishes");
    const auto menu = menuProvider(demo.till().providers, demo.demo.restaurantId);
    const auto drinks = std::ranges::find(menu->value().categories, QStringLiteral("Drinks"), &MenuCategory::name);
    waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, deleteCategory, drinks->id));
    // As many as at the start: deleting the category leaves its dishes on the menu, and the page
    // goes back to showing the full list instead of an empty one.
    cashier.sees("60 dishes");
}

// Return takes the dish whose name fits exactly, even if others contain the same words. The arrows
// then move over the tiles, and Space or Return adds the one in focus.
TEST_F(Counter, TheKeyboardTakesTheDishThatIsMeant)
{
    cashier.press("F2");
    cashier.type("garlic naan");
    cashier.sees("2 dishes");
    cashier.press("Return");
    cashier.sees("Garlic Naan");         // on the bill
    cashier.seesNo("Cheese Garlic Naan");

    // Looks the tile up afresh on each try, since the focus may arrive a little after the key.
    const auto showsFocus = [&](const char *tile) {
        cashier.until([&] { return cashier.find(tile)->property("visualFocus").toBool(); }, QStringLiteral("it shows where the keys are"));
    };
    cashier.press("Down");               // from the search
    showsFocus("Veg Manchurian, ₹220");
    cashier.press("Right");
    showsFocus("Gobi 65, ₹210");
    cashier.press("Space");
    cashier.sees("Gobi 65");

    cashier.press("F2");
    cashier.type("biryani");
    cashier.sees("4 dishes");
    cashier.press("Down");
    cashier.press("Right");
    showsFocus("Egg Biryani, ₹260");
    cashier.press("Return");             // adds it, and goes back to the search
    cashier.sees("Egg Biryani");
    cashier.seesNo("Payment");
    // The search is empty and has the focus again, so this Return is for the bill.
    cashier.press("Return");
    cashier.sees("Payment");
}

TEST_F(Counter, AWrongDishIsTakenOffByKeyboard)
{
    cashier.click("Veg Manchurian, ₹220");
    cashier.click("Gobi 65, ₹210");
    cashier.sees("Items · 2");
    cashier.press("F2");
    // Tabs until the focus reaches a known place, so the test doesn't depend on how many controls
    // come before it. The limit of 20 stops it from running on forever, and the check for the
    // question then fails instead.
    for (int i = 0; i < 20 && !cashier.find("Add customer")->hasActiveFocus(); ++i)
        cashier.press("Tab");
    cashier.press("Tab");                // the first dish's note comes next, and then its bin
    cashier.press("Tab");
    cashier.press("Return");
    cashier.sees("Remove Veg Manchurian?");
    cashier.press("Return");
    cashier.sees("Items · 1");
}

// The list is filtered shortly after the typing, so a click can still meet a tile that is on its
// way out. Both buttons are tried, as the left one adds a dish and the right one takes it off.
TEST_F(Counter, ATileIsClickedInTheMomentInWhichItGoes)
{
    // Measured beforehand, while the tile is certain to be there.
    const QPoint place = cashier.find("Masala Papad, ₹60")->mapToScene({20, 20}).toPoint();
    for (const Qt::MouseButton button : {Qt::RightButton, Qt::LeftButton}) {
        cashier.press("F2");
        cashier.type("xyz");
        QTest::mouseClick(&demo.till().window(), button, {}, place);
        cashier.sees("No dishes here.");
        cashier.press("Escape");
        cashier.sees("60 dishes");
    }
    cashier.sees("Click dishes to add them to the bill");
}

// Compares each kind of bill as one line of text, so that a button too many or too few shows up in
// the failure message.
TEST_F(Counter, ShowsWhatEachKindOfBillNeeds)
{
    // The buttons at the head; what else there is; the main actions.
    const auto shown = [](const BillFlow &flow) {
        const CartHeadView head = cartHead(flow);
        const CartCustomerView customer = cartCustomer(flow, cartPoints(flow.cart(), {}, {}));
        const CartOptionsView options = cartOptions(flow);
        const SaveBarView bar = saveBar(flow);
        QStringList parts{head.title};
        // The first pair is spelled out because the compiler takes the type of the list from it;
        // the bare braces after it have none of their own.
        for (const auto &[isThere, name] : {std::pair(head.canPutAside, "put aside"), {head.hasClear, "clear"}, {head.hasType, "type"},
                                            {customer.canPick, "customer"}, {options.hasOptions, "note"}, {options.hasSums, "sums"}})
            parts << (isThere ? name : "-");
        // The two actions are added even when empty, so a bill without a second one ends in " | ".
        return (parts + QStringList{bar.save, bar.secondary}).join(" | ").toStdString();
    };
    const std::pair<const char *, const char *> cases[] = {
        {"lunch", "New bill | put aside | clear | type | customer | note | sums | Save | Print bill"},
        {"edited", "Edit SR-A/0042 | - | - | type | customer | note | sums | Save changes | "},
        {"table bill", "Bill · T2 | - | - | - | customer | note | sums | Settle | Print bill"},
        {"table KOT", "New KOT · T2 | - | clear | - | - | - | - | Send KOT | Save for later"},
    };
    // Takes the place of the page and answers what a flow asks of it, so no window has to be
    // operated here.
    ScriptedHost screen;
    const QObject *page = &demo.till().window();
    const Restaurant restaurant = demo.till().providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
    for (const auto &[bill, expected] : cases) {
        const auto flow = BillFlow::open(demo.till().providers, screen, restaurant, BillsToOpen().start(page, bill).value<BillStart>());
        EXPECT_EQ(shown(*flow), expected);
    }
    // The same bill as the first case, now switched to dining in. It keeps its title, but is sent
    // to the kitchen instead of being saved, and customer, note and sums go away until there is a
    // bill to pay.
    const auto flow = BillFlow::open(demo.till().providers, screen, restaurant, BillsToOpen().start(page, "lunch").value<BillStart>());
    // Set before the type is picked, so that the host has a table to answer with.
    screen.tableId = "TBT3";
    waitFor(flow->pickType(OrderType::DineIn));
    EXPECT_EQ(shown(*flow), "New bill | - | clear | type | - | - | - | Send KOT | ");
}
