/*
 * Opens the counter's dialogs one by one and plays the person who answers them. Each askX call
 * gives a task for the dialog's result; answer runs it together with a lambda of clicks and keys
 * and returns what the dialog gave, where an empty optional means it was closed without an answer.
 * The tests compare that result, often as a short text made by shown, and some also read the
 * database through stored. Data put in with store must be there before the dialog that needs it
 * opens. Within one test the database is kept from dialog to dialog, so later steps see what
 * earlier ones saved.
 */
#include "journeys/asking_page.h"
#include "core/db/app_database.h"
#include "core/storage/token_store.h"
#include "core/money/money.h"
#include "features/billing/scripted_host.h"
#include "features/customers/customer_picking.h"
#include "features/data/records.h"
#include "features/media/read_qr.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/counter/dialogs/held_cart_form.h"

namespace {

class CounterDialogs : public AskingPage {
protected:
    void SetUp() override                    // signed in: without tokens the first sync would end the session
    {
        AskingPage::SetUp();
        // The last value is the expiry in seconds, ten hours ahead, so the tokens stay valid for
        // the whole test.
        waitFor(till.providers.get<TokenStore>()->write({"access", "refresh", QDateTime::currentSecsSinceEpoch() + 36000}));
    }
    // Waits until the transaction has ended, so a dialog opened next finds the data. It can also
    // be called while a dialog is open, to change the data under it.
    template <class Store>
    void store(Store write) { waitFor(till.providers.get<AppDatabase>()->transaction(write)); }
    // Takes a plain function that reads by restaurant, such as recentCustomerIds, and gets its
    // return type from it. It reads "R1", the id of the restaurant below, so data put in under
    // another id would not be found.
    template <class Value>
    Value stored(Value (*read)(Tx &, const QString &)) { return waitFor(till.providers.get<AppDatabase>()->transaction([=](Tx &tx) { return read(tx, "R1"); })); }

    // An owner, who may do what a cashier may not. Tests about permissions change a copy.
    const Restaurant restaurant{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .settings = {}};
};

// Prices are in paise, so 8000 is ₹80. A dish has one size but may have several extras.
const VariantGroup size{.id = "g1", .name = "Size", .options = {{.id = "half", .name = "Half", .price = 8000}, {.id = "full", .name = "Full", .price = 12000}}};
// "No bread" costs less than nothing, and more than Half: 8000 − 9000 is −1000, a price below
// zero. With Full it leaves 3000, which is ₹30.
const VariantGroup extra{.id = "g2", .name = "Extra", .options = {{.id = "cheese", .name = "Cheese", .price = 2000}, {.id = "less", .name = "No bread", .price = -9000}}};

// The open bill of a page that asks for customers as the counter does.
struct OpenBill : ScriptedHost {
    // Becomes null when the page is destroyed, instead of pointing at a page that is gone.
    QPointer<QObject> page;
    Restaurant restaurant;
    // The request is taken by value, because the coroutine still needs it while the person is
    // choosing.
    Task<std::optional<CustomerChoice>> customerPicker(CustomerRequest request) override { co_return co_await askCustomer(page, restaurant, request); }
};

// "Half, Cheese ×1.5 ₹100"
std::string shown(const std::optional<BillLine> &line)
{
    // A line without options shows "-", which keeps it apart from "nothing", a dialog closed
    // without a line.
    return line ? (line->variant.value_or("-") + " ×" + qtyText(line->qty) + " " + formatPaise(line->price, "₹")).toStdString() : "nothing";
}

// ₹450 to pay by a customer who owes ₹100 already, so putting the bill on credit gives 10000 +
// 45000 = 55000, the ₹550 the dialog warns of.
PaymentRequest payment()
{
    return {.total = 45000,
            .accounts = {{.id = "cash", .kind = AccountKind::Cash, .name = "Cash"}, {.id = "card", .kind = AccountKind::Card, .name = "Card"},
                         {.id = "gpay", .kind = AccountKind::Upi, .name = "GPay", .handle = "spice@okbank"}},
            .symbol = "₹",
            .customer = Customer{.id = "c1", .name = "Asha", .balance = 10000},
            .payee = "Spice Route"};
}

// "cash 200, card 250; received 500"
std::string shown(const std::optional<PaymentResult> &result)
{
    // The amounts are what goes towards the bill, and the cash handed over stands apart. A ₹500
    // note for ₹450 gives "cash 450; received 500"; exact cash has no received part at all.
    if (!result)
        return "nothing";
    QStringList parts;
    for (const Payment &payment : result->payments)
        parts << payment.account + ' ' + paiseText(payment.amount);
    return (parts.join(", ") + (result->cashReceived ? "; received " + paiseText(*result->cashReceived) : QString())).toStdString();
}

}

TEST_F(CounterDialogs, ABillIsPaidByMouseOrKeyboard)
{
    // Each case opens a dialog of its own, so the order of the cases doesn't matter. The texts
    // looked for in between also make a step wait until the dialog has got there.
    const struct { const char *what; std::function<void()> act; const char *payment; } cases[] = {
        {"typed cash", [&] {
            person.sees("Enter the cash received, or tap Exact, to save.");
            // Nothing has been received yet, so Return must leave the dialog open. The same holds
            // at ₹400, which is ₹50 short.
            person.press("Return");
            person.type("400");
            person.sees("Short by");
            person.press("Return");
            // Two Backspaces turn 400 into 4, and the 50 typed next makes 450.
            person.press("Backspace");
            person.press("Backspace");
            person.type("50");
            person.sees("Change to return");
            person.sees("₹0");
            person.press("Return");
            // In later cases one Return is enough to save. This second one must not spoil the
            // payment or add another.
            person.press("Return");
        }, "cash 450"},
        {"a note", [&] { person.click("₹500"); person.sees("₹50"); person.click("Save bill"); }, "cash 450; received 500"},
        {"more than that note", [&] { person.click("₹500"); person.type("1000"); person.press("Return"); }, "cash 450; received 1000"},
        {"more than exact, by the keypad", [&] { person.click("Exact"); person.click("5"); person.click("00"); person.press("Return"); }, "cash 450; received 500"},
        {"exact", [&] { person.click("Exact"); person.press("Return"); }, "cash 450"},
        {"exact by keyboard", [&] { person.press("Tab"); person.press("Return"); person.sees("Change to return"); person.press("Return"); }, "cash 450"},
        {"the keypad", [&] { person.click("9"); person.click("Clear"); person.click("5"); person.click("00"); person.press("Return"); }, "cash 450; received 500"},
        {"another method by keyboard", [&] { person.sees("Card"); person.press("Down"); person.press("Down"); person.sees("Scan to pay ₹450"); person.press("Up"); person.press("Return"); }, "card 450"},
        {"a code to scan", [&] {
            person.click("GPay");
            person.sees("UPI QR code for ₹450 to spice@okbank");
            // Read back from a picture of the window, so the code must be drawn well enough to
            // scan. The amount is in rupees with two decimals, the @ becomes %40 and spaces become
            // plus signs.
            EXPECT_EQ(readQr(till.window().grabWindow()), "upi://pay?pa=spice%40okbank&pn=Spice+Route&am=450.00&cu=INR");
            person.press("Return");
        }, "gpay 450"},
        {"Enter on another method", [&] { person.click("GPay"); person.press("Tab"); person.press("Return"); person.sees("Asha will owe ₹550."); person.press("Return"); }, "credit 450"},
        {"credit", [&] { person.click("Udhar · Asha"); person.sees("Asha will owe ₹550."); person.press("Return"); }, "credit 450"},
        {"split", [&] {
            person.click("Split payment");
            // The first field has the focus at once, so this is cash. It exceeds the bill, and a
            // split has no change to give back.
            person.type("500");
            person.sees("₹50 more than the bill");
            person.fill("Cash", "200");
            person.sees("₹250 left to pay");
            // Must not save, as ₹250 is still open.
            person.press("Return");
            // A small wrong amount on purpose. The rest is 45000 − 20000 = 25000, counted without
            // Card's own 0.50, and replaces it: the result is card 250.
            person.fill("Card", "0.50");
            person.press("Shift+Tab");            // to its "Rest here"
            person.press("Space");
            person.sees("Fully paid");
            person.press("Return");
        }, "cash 200, card 250"},
        {"the rest by Enter", [&] {
            person.click("Split payment");
            person.type("200");
            person.press("Tab");
            // This Return fills in the missing ₹250 and must not save yet. The one after "Fully
            // paid" saves.
            person.press("Return");
            person.sees("Fully paid");
            person.press("Return");
        }, "cash 200, card 250"},
        {"split with the arrows", [&] {
            person.click("Split payment");
            // The arrows go from amount to amount, so Card is filled first and Cash second. The
            // result still lists cash first.
            person.press("Down");
            person.type("250");
            person.press("Up");
            person.type("200");
            person.press("Return");
        }, "cash 200, card 250"},
        {"after a change of mind", [&] {
            person.type("70");
            person.click("Card");
            person.click("Cash");
            // Starts afresh: the 70 typed before the visit to Card must not remain in front, which
            // would make 70500.
            person.type("500");
            person.sees("₹50");
            person.press("Return");
        }, "cash 450; received 500"},
        {"held down", [&] { person.click("Exact"); person.hold(Qt::Key_Return); }, "cash 450"},
        {"cancelled", [&] { person.click("Exact"); person.press("Escape"); }, "nothing"},
    };
    // payment() is built anew for each case, and what names the case in a failure.
    for (const auto &[what, act, paid] : cases)
        EXPECT_EQ(shown(answer(askPayment(page, payment()), act)), paid) << what;
}

TEST_F(CounterDialogs, AFailedPrintWaitsUntilTheNextGuestHasPaid)
{
    // The coroutine holds the host as its own parameter, so the host lives until the question is
    // answered. The answer itself doesn't matter here.
    const auto fail = [](std::shared_ptr<PrintHost> host) -> Task<> { (void)co_await host->ask({.title = "Could not print the bill", .message = {}, .main = "Try again"}); };
    const auto pay = [&, printing = pagePrintHost(page)] {
        person.sees("Payment");
        // Started while the payment is open and not waited for. The 500 and Return that follow
        // must still reach the payment; if the print question took the keyboard, the result would
        // differ.
        launch("The last bill", fail(printing));
        person.type("500");
        person.press("Return");
    };
    EXPECT_EQ(shown(answer(askPayment(page, payment()), pay)), "cash 450; received 500");
    // Only now, with the payment answered, does the question have to be on the page.
    person.sees("Could not print the bill");
}

TEST_F(CounterDialogs, TheLastBillsChangeStandsBesideTheNextPayment)
{
    // A window wide enough for the notice to stand beside the dialog.
    till.window().resize(1280, 720);
    const auto look = [&] {
        person.sees("Payment");
        showToast(page, "Saved SR-001 · Token T001 · Change ₹1979", ToastKind::Success);
        person.sees("Saved SR-001 · Token T001 · Change ₹1979");
        const QQuickItem *notice = person.find("Saved SR-001 · Token T001 · Change ₹1979"), *title = person.find("Payment");
        // Guards the two pointers used below. When it fails it leaves only this lambda, not the
        // whole test.
        ASSERT_TRUE(notice && title);
        // The notice's right edge has to lie left of where the title starts, so neither covers the
        // other.
        EXPECT_LT(notice->mapToScene({notice->width(), 0}).x(), title->mapToScene({}).x());
        person.press("Escape");
    };
    EXPECT_EQ(shown(answer(askPayment(page, payment()), look)), "nothing");
}

TEST_F(CounterDialogs, SomebodyNewPaysLater)
{
    // Declared before the flow that uses it, so it is destroyed after it.
    OpenBill screen;
    screen.page = page;
    screen.restaurant = restaurant;
    const auto flow = BillFlow::open(till.providers, screen, restaurant);
    PaymentRequest request = payment();
    // With no customer on the bill, but leave to pick one, Udhar has to ask who will owe the
    // money.
    request.customer.reset();
    request.canPickCustomer = true;
    const auto act = [&] {
        person.click("Udhar");
        person.sees("No customers yet");
        person.press("Escape");
        person.seesNo("No customers yet");
        person.type("400");                       // still the cash received
        person.sees("Short by");
        // From Cash over Card and GPay to Udhar. Arriving there by arrow asks nothing yet; Return
        // opens the list of customers.
        for (int methods = 0; methods < 3; ++methods)
            person.press("Down");
        person.press("Return");
        person.sees("No customers yet");
        person.press("Escape");
        person.seesNo("No customers yet");
        person.press("Up");                       // back to the last of the others
        person.sees("Scan to pay ₹450");
        person.click("Udhar");
        person.sees("No customers yet");
        // Nobody has this number, so the dialog offers to add it. The new customer's form then has
        // the phone already and takes the name.
        person.type("9876543210");
        person.click("Add “9876543210”");
        person.sees("Add customer");
        person.type("Meera");
        person.press("Return");
        // A new customer owes nothing so far, so this is the bill's ₹450 alone.
        person.sees("Meera will owe ₹450.");
        person.press("Return");
    };
    EXPECT_EQ(shown(answer(askPayment(page, request, flow), act)), "credit 450");
    // The customer picked during the payment is on the bill as well, not only in the payment.
    EXPECT_EQ(flow->cart().customer->name, "Meera");
}

TEST_F(CounterDialogs, AQuickDishIsANameAndAPrice)
{
    // The category "gone" isn't on the menu, as when it was deleted after it was last used.
    QuickDishRequest request{.menu = Menu::empty(), .symbol = "₹", .canSaveToMenu = true, .categoryId = "gone"};
    const auto type = [&] {
        person.sees("Dish name");
        // A dish needs a name, so this Return must not get past the empty field.
        person.press("Return");
        person.type(" Ragi  dosa ");
        person.press("Return");
        person.type("0");
        // A price of zero isn't accepted, so the form is still open for the 110.
        person.press("Return");
        person.type("110");
        person.click("Egg");
        person.click("Add to bill · ₹110");
    };
    const auto quick = answer(askQuickDish(page, request), type);
    ASSERT_TRUE(quick);
    // Spaces at both ends are cut off, but the two in the middle stay.
    EXPECT_EQ(quick->name, "Ragi  dosa");
    EXPECT_EQ(quick->price, 11000);
    EXPECT_EQ(quick->foodType, FoodType::Egg);
    // Without "Add to menu" the dish is for this bill only and has no category. That differs from
    // the empty category below, which means it goes on a menu that has none.
    EXPECT_EQ(quick->categoryId, std::nullopt);

    const auto keep = [&] {
        person.fill("Dish name", "Tea");
        person.fill("Price", "15");
        person.click("Add to menu");
        person.press("Return");
    };
    EXPECT_EQ(answer(askQuickDish(page, request), keep)->categoryId, "");       // there are no categories
    request.menu.categories.add({.id = "b", .name = "Breads", .order = 2});
    // Added second but with the lower order. The unknown "gone" falls back to the first category
    // by order, so "a" is taken and not "b".
    request.menu.categories.add({.id = "a", .name = "Drinks", .order = 1});
    EXPECT_EQ(answer(askQuickDish(page, request), keep)->categoryId, "a");
    // A category that does exist is kept, even though it isn't the first.
    request.categoryId = "b";
    const auto choose = [&] {
        person.fill("Dish name", "Tea");
        person.fill("Price", "15");
        person.click("Add to menu");
        person.press("Tab");
        person.press("Space");
        person.press("Escape");                   // closes the list alone
        person.press("Return");
    };
    EXPECT_EQ(answer(askQuickDish(page, request), choose)->categoryId, "b");
}

TEST_F(CounterDialogs, ACustomerIsFoundOrAdded)
{
    // Asha owes ₹120 and Bharat has ₹50 in advance, which is what the sign of the balance tells.
    // Only Bharat is among the recent customers, so that heading has something under it.
    store([](Tx &tx) {
        putRecord(tx, "R1", Customer{.id = "a", .name = "Asha", .phone = "9876500001", .balance = 12000}, 1);
        putRecord(tx, "R1", Customer{.id = "b", .name = "Bharat", .phone = "9876500002", .balance = -5000}, 2);
        rememberRecentCustomer(tx, "R1", "b");
    });
    const CustomerRequest request{.title = "Save cart for", .noneLabel = "Save as guest"};
    // Tells three endings apart: no choice at all is "closed", a choice without a customer is
    // "nobody", as after "Save as guest", and otherwise it is the name.
    const auto picked = [&](const std::function<void()> &act) {
        const auto choice = answer(askCustomer(page, restaurant, request), act);
        return !choice ? "closed" : !choice->customer ? "nobody" : choice->customer->name.toStdString();
    };
    EXPECT_EQ(picked([&] { person.sees("Recent"); person.sees("due"); person.sees("₹120"); person.sees("advance"); person.click("Asha"); }), "Asha");
    // The end of a phone number is enough to find somebody: 00002 is the tail of 9876500002. While
    // a search is on, the recent customers are hidden.
    EXPECT_EQ(picked([&] { person.sees("Recent"); person.press("Return"); person.type("00002"); person.seesNo("Recent"); person.press("Return"); }), "Bharat");
    EXPECT_EQ(picked([&] { person.sees("Recent"); person.press("Down"); person.press("Down"); person.press("Return"); }), "Asha");
    const auto searchAndSeeAll = [&] {
        person.sees("Recent");
        person.type("Ash");
        person.seesNo("Recent");
        // One Backspace for each letter of "Ash", which empties the search and brings the full
        // list back.
        for (int letter = 0; letter < 3; ++letter)
            person.press("Backspace");
        // The headings may come back one after the other, so the first is checked for null and the
        // condition is tried until it holds.
        const auto isAbove = [&] { return person.find("Recent") && person.find("Recent")->y() < person.find("All customers")->y(); };
        person.until(isAbove, "the recent customers are above all others");
        person.press("Down");
        person.press("Up");                       // back to the search
        person.type("Ash");
        person.press("Return");
    };
    EXPECT_EQ(picked(searchAndSeeAll), "Asha");
    EXPECT_EQ(picked([&] { person.click("Save as guest"); }), "nobody");
    // Escape closes the dialog at once, even with letters in the search.
    EXPECT_EQ(picked([&] { person.sees("Recent"); person.type("Ash"); person.press("Escape"); }), "closed");
    const auto add = [&] {
        person.sees("Recent");
        person.type("98450 12345");
        person.click("Add “98450 12345” as a new customer");
        person.sees("New customer");
        person.type("Chitra");                    // the number is there already
        person.press("Return");
    };
    EXPECT_EQ(picked(add), "Chitra");
    // The offer shows the number as typed, with its space, but only the digits are stored.
    EXPECT_EQ(stored(allRecords<Customer>).all().last().phone, "9845012345");
    // Just one customer was remembered at the start. The others got there by being picked or added
    // in the dialog.
    EXPECT_EQ(stored(recentCustomerIds).size(), 3);
}

TEST(HeldCartForm, SaysForHowLongACartHasWaited)
{
    // The current time is passed in, so the result doesn't depend on when the test runs.
    const QDateTime noon(QDate(2026, 3, 5), QTime(12, 0));
    // Each case sits at an edge. A cart from 30 seconds in the future, as from a till whose clock
    // is ahead, counts as just now. Parts of a unit are dropped, so 3 hours and 59 seconds are 3
    // h, and after a full day the date is shown instead.
    const struct { int seconds; const char *text; } cases[] = {
        {-30, "just now"}, {59, "just now"}, {60, "1 min ago"}, {59 * 60, "59 min ago"}, {3 * 3600 + 59, "3 h ago"}, {24 * 3600, "Mar 4"},
    };
    for (const auto &[seconds, text] : cases)
        EXPECT_EQ(heldAgo(noon.toMSecsSinceEpoch() - seconds * 1000LL, noon), text) << seconds;
}

TEST_F(CounterDialogs, ASavedCartIsTakenUpOrDeleted)
{
    const auto carts = till.providers.get<HeldCartsStore>();
    // The number of a KOT marks a line the kitchen has. tea has none and can simply go, while sent
    // needs a cancellation.
    const BillLine tea{.id = "L1", .dishId = "d", .name = "Tea", .price = 1500}, sent{.id = "L2", .dishId = "d", .name = "Coffee", .price = 2000, .kotNo = 12};
    const QString waiting = waitFor(carts->put(HeldPlace::of(restaurant), {.cart = {.lines = {tea}}})).id;
    // The same line is in the cart and in kitchen, so nothing has changed since it was sent.
    waitFor(carts->put(HeldPlace::of(restaurant), {.cart = {.lines = {sent}}, .kitchen = {sent}}));

    // May make bills, but not change what the kitchen has without an owner's or manager's PIN.
    Restaurant cashiers = restaurant;
    cashiers.role = "cashier";
    cashiers.perms = {"bill"};
    const auto cancel = [&] {
        person.sees("KOT #12");
        // Down and Up end where they began, so Delete is meant for the cart with the KOT.
        person.press("Down");
        person.press("Up");
        person.press("Delete");
        person.sees("1 item, ₹20. The kitchen has KOT #12: a CANCELLED slip is printed. It cannot be brought back.");
        person.click("Cancel order");
        person.sees("Connect a KOT printer");     // the kitchen isn't told yet
        person.press("Escape");
    };
    const auto mayNot = [&] {
        person.sees("KOT #12");
        person.press("Delete");
        person.click("Cancel order");
        person.sees("Changing a KOT the kitchen has needs the owner or a manager. Ask them to type their PIN.");
        // Leaves the PIN question. The cart must still be there to be taken up, with its one
        // kitchen line.
        person.press("Escape");
        person.click("KOT #12");
    };
    // This has to come first, since the owner's turn below removes the cart for good.
    EXPECT_EQ(answer(askHeldCart(page, cashiers), mayNot)->kitchen.size(), 1);
    const auto may = [&] {
        cancel();
        person.seesNo("KOT #12");
        // With the cancelled cart gone, Return takes the one that is left, the cart with the tea.
        person.press("Return");
    };
    EXPECT_EQ(answer(askHeldCart(page, restaurant), may)->id, waiting);
}

// The question is open while another till sends the cart to the kitchen.
TEST_F(CounterDialogs, ASavedCartThatTheKitchenGotMeanwhileIsNotSimplyDeleted)
{
    const auto carts = till.providers.get<HeldCartsStore>();
    const BillLine tea{.id = "L1", .dishId = "d", .name = "Tea", .price = 1500};
    // The whole cart is kept, not just its id, because send below needs it.
    const HeldCart waiting = waitFor(carts->put(HeldPlace::of(restaurant), {.cart = {.lines = {tea}}}));
    Restaurant cashiers = restaurant;
    cashiers.role = "cashier";
    cashiers.perms = {"bill"};
    const auto act = [&] {
        person.sees("Guest");
        person.press("Delete");
        person.sees("Delete this saved cart?");
        // Gives the cart KOT #1 while the question about deleting it is still on the screen.
        waitFor(carts->send(HeldPlace::of(restaurant), waiting));
        person.sees("KOT #1");
        person.press("Tab");
        // Agrees to a question that no longer fits. Instead of deleting the cart, the dialog has
        // to ask again, now about cancelling an order.
        person.press("Return");
        person.sees("Cancel this order?");
        person.click("Cancel order");
        person.sees("Changing a KOT the kitchen has needs the owner or a manager. Ask them to type their PIN.");
        person.press("Escape");
        person.click("KOT #1");
    };
    // The cart has survived the attempt and is the same one, with its id unchanged by the sending.
    EXPECT_EQ(answer(askHeldCart(page, cashiers), act)->id, waiting.id);
}

TEST_F(CounterDialogs, APriceIsTypedOverTheMenus)
{
    // Results are in paise. A third decimal is cut and not rounded, so 12.345 gives 1234, and
    // letters are ignored. Ten million rupees is the highest price, so one paisa more is refused,
    // and so is zero. Typing nothing keeps the menu's 4000.
    const struct { const char *typed; std::optional<qint64> price; } cases[] = {
        {"12.5", 1250}, {"0.01", 1}, {"1,250", 125000}, {"12.345", 1234}, {"12a", 1200}, {"10000000", 1'000'000'000},
        {"0", {}}, {"10000000.01", {}}, {"", 4000},
    };
    for (const auto &[typed, price] : cases) {
        const auto act = [&] {
            person.sees("Price");
            person.type(typed);
            person.press("Return");
            // A refused price leaves the dialog open, so it has to be closed here to get an
            // answer, which is then empty.
            if (!price)
                person.press("Escape");
        };
        EXPECT_EQ(answer(askAmount(page, "Fish of the day", "₹", 4000), act), price) << typed;
    }
}

TEST_F(CounterDialogs, AQuantityHasThreeDecimals)
{
    // The fourth decimal is cut, not rounded: 1.2345 becomes 1.234.
    EXPECT_EQ(answer(askQuantity(page, "Rice", "kg"), [&] { person.sees("Quantity (kg)"); person.type("1.2345"); person.click("Add"); }), 1.234);
    // With a quantity given the dialog changes an existing one, so its button says Update and the
    // 2 stands unless typed over.
    EXPECT_EQ(answer(askQuantity(page, "Rice", "kg", 2), [&] { person.click("Update"); }), 2);
    const auto scanMeanwhile = [&] {
        person.sees("Quantity (kg)");
        // A scanner types like a keyboard. Its digits must not end up in the quantity, which is
        // why 0.5 is expected.
        person.scan("8901030865278");
        person.sees("Finish this dish, then scan the next one again.");
        person.type("0.5");
        person.press("Return");
    };
    EXPECT_EQ(answer(askQuantity(page, "Rice", "kg"), scanMeanwhile), 0.5);
}

TEST_F(CounterDialogs, ATextIsTypedOrPutTogetherFromSuggestions)
{
    // With appends set, a suggestion is added after a comma instead of replacing the text.
    const TextQuestion note{.title = "Tea", .label = "Note", .initial = "less spicy", .suggestions = {"No onion", "Less Spicy", "Please serve it after the main course"}, .appends = true};
    const auto choose = [&] {
        person.click("No onion");
        // Already there as "less spicy". Capitals don't count, so it isn't added twice.
        person.click("Less Spicy");
        person.press("Return");
    };
    EXPECT_EQ(answer(askText(page, note), choose), "less spicy, No onion");
    const auto cut = [&] {
        person.click("Please serve it after the main course");
        person.click("Save");
    };
    // A note ends at 40 characters: "less spicy, " takes 12, which leaves 28 for the suggestion.
    EXPECT_EQ(answer(askText(page, note), cut), "less spicy, Please serve it after the ma");
    const auto type = [&] {
        // Spaces alone are no answer, so the first Return does nothing. In the real answer the
        // spaces inside are reduced to one and the last is cut.
        person.fill("Points", "  ");
        person.press("Return");
        person.type("40   in all ");
        person.press("Return");
    };
    EXPECT_EQ(answer(askText(page, {.title = "Points", .label = "Points", .action = "Use", .suggestions = {"120"}}), type), "40 in all");
}

TEST_F(CounterDialogs, ADishAsksOnlyWhatItNeeds)
{
    const Dish tea{.id = "d", .name = "Tea", .categoryId = {}, .price = 1500}, sweets{.id = "d", .name = "Kaju katli", .categoryId = {}, .price = 90000, .unit = "kg"};
    // The price is asked first, with the menu's ₹40 filled in, so Return alone accepts it. The
    // weight comes second.
    const Dish fish{.id = "d", .name = "Fish", .categoryId = {}, .price = 4000, .priceAtBilling = true, .unit = "kg"};
    // A group without options has nothing to choose and must not get in the way of the arrows
    // between size and extra.
    const Dish biryani{.id = "d", .name = "Biryani", .categoryId = {}, .groups = {size, {.id = "g0", .name = "Nothing"}, extra}};
    const Dish thali{.id = "d", .name = "Thali", .categoryId = {}, .price = 5000, .priceAtBilling = true, .unit = "kg", .groups = {{.id = "g0", .name = "Nothing"}, extra}};
    // The price of a line is for one unit: a quarter kilo at ₹900 stays ₹900 with quantity 0.25.
    // Arrows choose a size in passing, but an extra needs Space, so five Downs give Full and no
    // extra. A second click keeps a size but takes an extra away. While the total is below zero,
    // as with Half and "No bread", Return doesn't add the dish.
    const struct { const char *what; const Dish &dish; std::function<void()> act; const char *line; } cases[] = {
        {"nothing", tea, [] {}, "- ×1 ₹15"},
        {"weight", sweets, [&] { person.sees("Quantity (kg)"); person.type("0.25"); person.press("Return"); }, "- ×0.25 ₹900"},
        {"price and weight", fish, [&] { person.sees("Price"); person.press("Return"); person.sees("Quantity (kg)"); person.type("2"); person.press("Return"); }, "- ×2 ₹40"},
        {"no weight", fish, [&] { person.sees("Price"); person.press("Return"); person.sees("Quantity (kg)"); person.press("Escape"); }, "nothing"},
        {"the first size", biryani, [&] { person.sees("Add · ₹80"); person.press("Return"); }, "Half ×1 ₹80"},
        {"by keyboard", biryani, [&] { person.sees("Half"); person.press("Down"); person.press("Down"); person.press("Space"); person.press("Return"); }, "Full, Cheese ×1 ₹140"},
        {"beyond the last option", biryani, [&] { person.sees("Half"); for (int i = 0; i < 5; ++i) person.press("Down"); person.press("Return"); }, "Full ×1 ₹120"},
        {"by mouse", biryani, [&] { person.click("Full"); person.click("Full"); person.click("Cheese"); person.click("Cheese"); person.click("Add · ₹120"); }, "Full ×1 ₹120"},
        {"options worth more than the size", biryani, [&] { person.click("No bread"); person.sees("Add · -₹10"); person.press("Return"); person.click("Full"); person.click("Add · ₹30"); }, "Full, No bread ×1 ₹30"},
        {"all of it", thali, [&] {
            person.sees("Cheese");
            person.press("Space");
            person.hold(Qt::Key_Return);          // asks for the price, and doesn't take the menu's unseen
            person.type("60");
            person.press("Return");
            person.sees("Quantity (kg)");
            // Goes back to the options instead of closing everything. The price typed is kept:
            // 6000 and 2000 for the cheese make the ₹80 on the button.
            person.press("Escape");
            person.click("Add · ₹80");
            person.sees("Quantity (kg)");
            person.type("2");
            person.press("Return");
        }, "Cheese ×2 ₹80"},
        {"closed", thali, [&] { person.click("Enter price"); person.sees("Price"); person.press("Escape"); person.click("Close"); }, "nothing"},
    };
    for (const auto &[what, dish, act, line] : cases)
        EXPECT_EQ(shown(answer(askDish(page, dish, restaurant), act)), line) << what;
}

TEST_F(CounterDialogs, ADiscountIsOneClickOrANumber)
{
    // The same "v" is read in two ways: Staff's 50 is a percentage, while Packing, marked "f", is
    // an amount of ₹20 and comes back as 2000 paise.
    const Restaurant withPresets = restaurant.withSettings({{"dc", {{"d1", {{"n", "Staff"}, {"v", 50}}}}}, {"ch", {{"c1", {{"n", "Packing"}, {"a", "f"}, {"v", 20}}}}}});
    const auto discount = AdjustSource::Discount, charge = AdjustSource::Charge;
    // value depends on percent: 10 means ten percent, but an amount is in paise, so a tip of ₹20
    // is 2000. Only the restaurant's own presets carry an id.
    const struct { AdjustSource source; std::function<void()> act; BillAdjust adjust; } cases[] = {
        {discount, [&] { person.sees("Percent"); person.type("10"); person.press("Return"); }, {.source = discount, .percent = true, .value = 10, .name = "Discount"}},
        {discount, [&] { person.click("Staff · 50.0%"); }, {.source = discount, .percent = true, .value = 50, .name = "Staff", .id = "d1"}},
        {discount, [&] {
            person.fill("Reason (e.g. Regular customer)", " Old   friend ");
            person.click("Percent");
            person.press("Return");
            person.sees("Enter an amount.");
            person.fill("Percent", "100.5");
            person.press("Return");
            person.sees("A percentage is 100 at most.");
            // The number typed stays when the kind changes. As a percentage 100.5 was too much, as
            // an amount it is ₹100.50, or 10050 paise. The old complaint has to go with the
            // switch.
            person.click("Amount ₹");
            person.seesNo("A percentage is 100 at most.");
            person.press("Return");
        }, {.source = discount, .value = 10050, .name = "Old friend"}},
        {charge, [&] { person.sees("Percent"); for (int i = 0; i < 4; ++i) person.press("Tab"); person.press("Return"); }, {.source = charge, .percent = true, .value = 10, .name = "Service charge"}},
        {charge, [&] { person.click("Service 10%"); }, {.source = charge, .percent = true, .value = 10, .name = "Service charge"}},
        {charge, [&] { person.click("Packing · ₹20"); }, {.source = charge, .value = 2000, .name = "Packing", .id = "c1"}},
        {charge, [&] { person.click("Tip"); person.type("20"); person.press("Return"); }, {.source = charge, .value = 2000, .name = "Tip"}},
    };
    for (const auto &[source, act, adjust] : cases)
        EXPECT_EQ(answer(askAdjust(page, withPresets, source), act), adjust) << adjust.name.toStdString();
}

TEST_F(CounterDialogs, ATableIsPickedWhateverGoesOnThere)
{
    store([](Tx &tx) {
        // "R1" is the restaurant here, and also the name of the table with id d. No table stands
        // in the Garden, so the dialog leaves that section out.
        putDoc(tx, "R1", "floor", "floor", R"({"s":{"H":{"n":"Hall"},"G":{"n":"Garden"},"R":{"n":"Roof","o":1}},"t":{"a":{"n":"T1","s":"H","c":4},"b":{"n":"T2","s":"H"},"c":{"n":"T3","s":"H"},"d":{"n":"R1","s":"R"}}})", {.seq = 1});
        putDoc(tx, "R1", "run", "a", R"({"o":5,"k":[]})", {.seq = 1});
        // T2 has been joined to T1, which the dialog shows as "With T1". It can be picked all the
        // same.
        putDoc(tx, "R1", "run", "b", R"({"to":"a"})", {.seq = 1});
    });
    const auto watch = [&] {
        person.sees("T1, Running");
        person.sees("T3, Free");
        person.seesNo("Garden");
        // Ends the order on T1 while the dialog is open. Its label must change by itself, from
        // Running to the number of its seats.
        store([](Tx &tx) { deleteDoc(tx, "R1", "run", "a"); });
        person.sees("T1, 4 seats");
        person.click("T2, With T1");
    };
    EXPECT_EQ(answer(askTable(page, "R1"), watch), "b");
    // T1 stays free from here on, as its order was deleted for the rest of the test. The arrows
    // start there: two steps right is T3, while right and down leads to the Roof's only table.
    EXPECT_EQ(answer(askTable(page, "R1"), [&] { person.sees("T3, Free"); person.press("Right"); person.press("Right"); person.press("Return"); }), "c");
    EXPECT_EQ(answer(askTable(page, "R1"), [&] { person.sees("T3, Free"); person.press("Right"); person.press("Down"); person.press("Return"); }), "d");
    EXPECT_EQ(answer(askTable(page, "R1"), [&] { person.sees("T3, Free"); person.press("Escape"); }), std::nullopt);
}

TEST_F(CounterDialogs, ANewCustomerIsAddedOnce)
{
    const auto wrong = [&] {
        // The form starts without a name and with 12345, one digit short of the least allowed, so
        // both fields complain at once.
        person.click("Add customer");
        person.sees("Enter the customer’s name");
        person.sees("Enter a phone number (6–15 digits)");
        person.fill("Name", " Asha   Kulkarni ");
        // Only the digits count: these are ten, and 9876543210 is what gets stored.
        person.fill("Phone", "98765 (43) 210");
        person.seesNo("Enter a phone number (6–15 digits)");
        person.press("Return");
        // A second Return right after the first, as from an impatient person. It must not save the
        // customer twice, which the count of 1 below checks.
        person.press("Return");
    };
    const std::optional<Customer> asha = answer(askNewCustomer(page, "R1", {}, "12345"), wrong);
    ASSERT_TRUE(asha);
    EXPECT_EQ(asha->name, "Asha Kulkarni");
    EXPECT_EQ(asha->phone, "9876543210");
    EXPECT_EQ(stored(allRecords<Customer>).size(), 1);

    const auto same = [&] {
        person.sees("Phone");
        person.type("9876543210");               // the number has the focus when the name is known
        person.press("Return");
        person.sees("Asha Kulkarni has this number");
        // The first Escape closes only the warning about the number and the second the form, so
        // nobody is added.
        person.press("Escape");
        person.seesNo("Asha Kulkarni has this number");
        person.press("Escape");
    };
    EXPECT_EQ(answer(askNewCustomer(page, "R1", "Ravi"), same), std::nullopt);
    EXPECT_EQ(stored(allRecords<Customer>).size(), 1);
    // Two people may share a number, once the person has confirmed it. The number is given with a
    // space here and must still be recognised as the same.
    const auto anyway = [&] { person.click("Add customer"); person.click("Add anyway"); };
    EXPECT_TRUE(answer(askNewCustomer(page, "R1", "Ravi", "98765 43210"), anyway));
    EXPECT_EQ(stored(allRecords<Customer>).size(), 2);
}
