// Sales in spite of a program that is closed or killed, a network that is gone, or a printer that is off.
#include "journeys/sales.h"
#include "core/env.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "features/printing/print_stations.h"
#include "features/printing/printer_store.h"
#include "core/storage/token_store.h"
#include "features/auth/sync_controller.h"
#include "features/data/operations.h"
#include "features/desktop/desktop_shell.h"
#include "support/child.h"
#include <QTest>

// The cart has to come back from the database file, with its dishes and its customer. The printer
// is switched off only for the payment, so the bill is saved first and its slip is still owed when
// the next guest begins.
TEST_F(Sales, ASavedCartIsPaidAfterARestart)
{
    add("gobi");
    cashier.type("pakoda");
    cashier.press("Return");
    cashier.click("Save for later");
    cashier.sees("Save cart for");
    cashier.type("neha s");
    cashier.press("Return");
    cashier.sees("Cart saved for later");
    demo.restart();
    open();
    cashier.click("Saved carts");
    cashier.click("Neha Sathe");
    cashier.sees("Items · 2");
    paper.switchOff();
    payExactly();
    cashier.sees("Could not print the bill");
    seesNextBill();                      // the page of the saved cart has gone by now
    paper.switchOn();
    // Return answers the question about the printer, which is still open over the next bill, and
    // prints again. The sale isn't repeated: there is one bill at the end.
    cashier.press("Return");
    cashier.seesNo("Could not print the bill");
    cashier.click("Saved carts");
    cashier.sees("No saved carts");
    // 210 + 140 = 350, with 5% 367.50, saved as 368.
    expectSold({"SR-001: 1 Gobi 65, 1 Onion Pakoda = 368; cash 368; Neha Sathe"});
}

// The cart is stored while carts are shared and paid after the setting is off. It must still be
// found, and it must be gone once it is paid, or the same food could be billed twice.
TEST_F(Sales, ASharedCartIsPaidThoughNothingIsSharedAnyMore)
{
    change({{"bl.shc", 1}});
    add("gobi");
    cashier.click("Send KOT, bill later");
    cashier.sees("KOT #1 sent · bill it from Saved carts");
    change({{"bl.shc", 0}});
    cashier.click("Saved carts");
    cashier.click("Gobi 65");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    cashier.click("Saved carts");
    cashier.sees("No saved carts");
    expectSold({"SR-001: 1 Gobi 65 = 221; cash 221"});
}

TEST_F(Sales, ACartFromBeforeTheyWereSharedSaysThatOthersMissIt)
{
    add("chai");
    cashier.click("Save for later");
    cashier.click("Save as guest");
    cashier.sees("Cart saved for later");
    // The cart was put away before sharing began, so other devices don't have it. Switching the
    // setting on must not hide that.
    change({{"bl.shc", 1}});
    cashier.click("Saved carts");
    cashier.sees("Billing · on this device only · 1 item · just now");
}

// The sale has to be complete on this device alone: number, token and change are there while
// neither cloud nor printer answers. 50 - 42 leaves 8. The cut holds for all requests until
// faults.clear().
TEST_F(Sales, WithoutNetworkAndPrinter)
{
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    paper.switchOff();
    add("chai");
    cashier.press("Return");
    cashier.sees("Payment");
    cashier.type("50");
    cashier.press("Return");
    cashier.sees("Could not print the bill");
    cashier.sees("Counter: Could not reach the printer at " + paper.address() + ". Check it is on and on the same Wi-Fi.\nBill SR-001 is saved.");
    cashier.sees("Saved SR-001 · Token T001 · Change ₹8");
    cashier.press("Return");             // tries again
    cashier.sees("Could not print the bill");
    // This gives up the slip but not the bill, which is printed later from the list of bills.
    cashier.click("Save without printing");
    cashier.seesNo("Could not print the bill");
    cashier.type("coffee");              // the next guest waits
    cashier.press("Return");
    cashier.sees("Items · 1");
    // The label tells how many changes wait. Clicking it tries to sync at once, and only then does
    // it say that the till is offline.
    cashier.click("3 to sync");
    cashier.sees("Offline");

    demo.cloud.services.faults.clear();
    paper.switchOn();
    cashier.sees("Synced");              // by itself
    reprint(bills().first());
    // The coffee is still in an open cart, so it isn't among the sold bills.
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42 of 50"});
}

// Sells a tea at the till of this database, as far as its program gets.
static const Child seller("seller", [](const QStringList &arguments) {
    const auto now = &QDateTime::currentMSecsSinceEpoch;
    // The second function counts from the demo computer's start and the first one from the epoch,
    // but both go by the real time here.
    Till till(arguments[0], Clock(now, [now] { return now() - DemoTill::computerStarted; }));
    till.providers.use(std::make_shared<Env>(Env{.server = QUrl(arguments[1]), .smsServer = QUrl(arguments[1])}));
    till.providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
    // The store in memory starts empty in each process, so the tokens must be written before the
    // till opens, or nobody would be signed in.
    waitFor(till.providers.get<TokenStore>()->write(AuthTokens::fromJson(parseJsonObject(arguments[2].toStdString()))));
    till.open();
    Person cashier(till, "seller");
    cashier.click("Counter");
    cashier.sees("60 dishes");
    cashier.press("F2");
    cashier.type("chai");
    cashier.press("Return");
    cashier.click("Save");
    cashier.click("Exact");
    cashier.press("Return");
    return QCoreApplication::exec();
});

// The bill must survive a program that ends without any chance to tidy up. The printer stalls
// before the child starts, so the child stays between the saved order and the finished slip, and
// the kill falls into that gap.
TEST_F(Sales, ThePowerFailsBetweenPaymentAndPrint)
{
    // The tokens are read while the first till still runs; the child signs in with them.
    const AuthTokens tokens = waitFor(get<TokenStore>()->read()).value();
    demo.close();
    paper.stall();
    QProcess program;
    startChild(program, "seller", {demo.databaseFile(), demo.cloud.url().toString(), QString::fromStdString(writeJson(tokens.toJson()))});
    {
        AppDatabase file(demo.databaseFile());
        const auto isSold = [&](Tx &tx) { return !docsOfKind(tx, restaurantId, "order").empty(); };
        // Waits up to a minute for the order to be in the file. Killing the child any earlier
        // would test a sale that was never made.
        ASSERT_TRUE(QTest::qWaitFor([&] { return waitFor(file.read(isSold)); }, 60000));
    }
    program.kill();
    // The child must have ended before the till opens the same database file again.
    program.waitForFinished();
    paper.switchOff();

    paper.switchOn();
    paper.resume();
    demo.restart();
    open();
    // Exactly one: the sale is neither lost nor made a second time after the restart.
    ASSERT_EQ(bills().size(), 1);
    reprint(bills().first());
    add("chai");                         // the next one has the next number
    payExactly();
    cashier.sees("Saved SR-002 · Token T002");
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42", "SR-002: 1 Masala Chai = 42; cash 42"});
}

TEST_F(Sales, ACartOutlastsAProgramThatIsClosed)
{
    add("gobi");
    cashier.sees("Items · 1");
    bool ended = false;
    // Connected before the click, so that the signal can't come too early to be noticed.
    QObject::connect(get<DesktopShell>().get(), &DesktopShell::ended, [&] { ended = true; });
    cashier.click("Close");
    cashier.until([&] { return ended; }, "the program has ended");
    demo.restart();
    open();
    // Nobody has put this cart away. Closing the program has to do it, and the cart is then found
    // among the saved ones.
    cashier.click("Saved carts");
    cashier.click("Gobi 65");
    cashier.sees("Items · 1");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    expectSold({"SR-001: 1 Gobi 65 = 221; cash 221"});
}

TEST_F(Sales, TheProgramIsClosedWhileItAsksAboutAPrinter)
{
    paper.switchOff();
    add("chai");
    payExactly();
    cashier.sees("Could not print the bill");
    // The notice of the sale goes by itself, while the question about the printer has to stay
    // until somebody answers it.
    cashier.seesNo("Saved SR-001 · Token T001");
    cashier.click("Maximise");           // the window can be used meanwhile
    cashier.until([&] { return demo.till().window().visibility() == QWindow::Maximized; }, "the window fills the screen");
    cashier.sees("Could not print the bill");
    bool ended = false;
    QObject::connect(get<DesktopShell>().get(), &DesktopShell::ended, [&] { ended = true; });
    cashier.click("Close");
    cashier.until([&] { return ended; }, "the program has ended");
    paper.switchOn();
    demo.restart();
    open();
    // The printer is on again before the restart, but the slip's fate is told to the cashier, who
    // prints it again from the bills. The bill itself was saved before the question came up.
    cashier.sees("Bill SR-001 was still waiting for a printer when Tillora was closed. Print again from Orders or the table, and tell the kitchen.");
    cashier.click("OK");
    cashier.seesNo("Not printed");
    reprint(bills().first());
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42"});
}

// Two answers with status 401 that must not be treated alike. A bare one leaves the cashier signed
// in and the till merely offline; one that carries the server's code ends the session. The open
// cart has to outlast both, and the new sign-in as well.
TEST_F(Sales, ACartOutlastsASessionThatEnds)
{
    add("gobi");
    cashier.sees("Items · 1");
    demo.cloud.services.faults.add("/v1/bootstrap", {.status = 401});   // somebody else's on the way
    cashier.click("Synced");
    cashier.sees("Offline");
    cashier.sees("Items · 1");
    demo.cloud.services.faults.add("/v1/bootstrap", {.status = 401, .code = "device-removed"});
    cashier.click("Offline");
    cashier.sees("Your session has ended. Please sign in again.");
    demo.restart();
    // The restart comes up without a session, so somebody has to sign in before the counter can
    // open.
    demo.signIn(demo.demo.cashierId);
    open();
    cashier.click("Saved carts");
    cashier.click("Gobi 65");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    expectSold({"SR-001: 1 Gobi 65 = 221; cash 221"});
}

TEST_F(Sales, NothingIsSoldIntoAFileThatIsGone)
{
    add("chai");
    // The file is moved while the till has it open. Writing on could seem to succeed although the
    // next start would find nothing, so the sale must be refused and the cart kept.
    ASSERT_TRUE(QFile::rename(demo.databaseFile(), demo.databaseFile() + ".old"));
    payExactly();
    cashier.sees("Nothing can be saved: Tillora's data file was moved or deleted. Before you close Tillora, put it back to " + demo.databaseFile() + '.');
    cashier.sees("Items · 1");
    ASSERT_TRUE(QFile::rename(demo.databaseFile() + ".old", demo.databaseFile()));
    payExactly();
    // The refused attempt has used up no number: the first bill that is saved is SR-001.
    cashier.sees("Saved SR-001 · Token T001");
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42"});
}

TEST_F(Sales, OneUnreadableDishCostsNoOther)
{
    demo.cloud.store.transaction([&](Tx &tx) {
        JsonObject menu = storedMenu(tx, restaurantId);
        JsonObject &dishes = menu["d"].as_object();
        const auto chai = std::ranges::find_if(dishes, [](const auto &dish) { return textAt(dish.value().as_object(), "n") == u"Masala Chai"; });
        // A text where the price should be a number makes this one dish unreadable. The search
        // before it relies on the demo menu having a Masala Chai.
        chai->value().as_object()["p"] = "42 rupees";
        // The menu is stored one version above the present one, so that the till takes it as news.
        putDoc(tx, restaurantId, "menu", "menu", writeJson(menu), {.v = getDoc(tx, restaurantId, "menu", "menu")->v + 1});
    });
    waitFor(get<SyncController>()->syncNow());
    // One dish fewer than the 60 of the demo menu; the others can still be sold.
    cashier.sees("59 dishes");
    cashier.sees("“Masala Chai” can't be read and is left out of the menu. Please contact support.");
    add("gobi");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    expectSold({"SR-001: 1 Gobi 65 = 221; cash 221"});
}

// Nobody reads "sent" while no paper, screen or person has it.
TEST_F(Sales, AKotThatNothingShowsIsLeftToTheCashier)
{
    waitFor(get<PrinterStore>()->save(restaurantId, {}));
    // First without anybody in the kitchen, then with a team member who has the kitchen role.
    // Neither may turn an order from the counter into "sent". KOT numbers run on over the rounds:
    // #1 and #2, then #3 and #4.
    for (const bool hasScreen : {false, true}) {
        const QString first = hasScreen ? "KOT #3" : "KOT #1", next = hasScreen ? "KOT #4" : "KOT #2";
        const auto store = [&](Tx &tx) {                         // the team; and last evening's answer is forgotten
            setValue(tx, "team." + restaurantId, hasScreen ? std::optional(QString(R"([{"id":"U7","name":"Kitchen","role":"kitchen"}])")) : std::nullopt);
            // The answer "Save without printing" is remembered, which is why the second order of a
            // round isn't asked about a printer. It has to be cleared for the next round to ask
            // again.
            setValue(tx, "printers.none-for-kots." + restaurantId, std::nullopt);
        };
        waitFor(get<AppDatabase>()->transaction(store));
        add("gobi");
        cashier.press("F6");
        cashier.sees("Connect a KOT printer");
        cashier.click("Save without printing");
        cashier.sees("No printer here. Tell the kitchen: " + first + ".");
        EXPECT_FALSE(cashier.find(first + " sent · bill it from Saved carts"));
        seesNextBill();
        add("chai");
        cashier.press("F6");
        cashier.sees("No printer here. Tell the kitchen: " + next + ".");
        EXPECT_FALSE(cashier.find(next + " sent · bill it from Saved carts"));
        seesNextBill();
    }
    cashier.click("Tables");                 // these the kitchen's screen shows
    cashier.click("Table T3");
    add("chai");
    sendKot();
    cashier.sees("KOT #5 sent · T3");
    // Without the network the order can't get to the kitchen's screen either, so the same step at
    // the next table has to end in a warning.
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    cashier.click("Table T4");
    add("chai");
    sendKot();
    cashier.sees("No connection. Tell the kitchen: KOT #6.");
}

// Nobody may look while other notices come and go.
TEST_F(Sales, ThatASlipStillWaitsStaysToBeRead)
{
    const QString warning = "Not printed yet. Tell the kitchen: KOT #5.", saved = "Saved SR-001 · Token T001";
    // The signal is sent by hand, so no printer is needed. The job's name ties the warning to the
    // empty text that takes it back further down.
    emit get<PrintStations>()->asked("a job", warning);
    add("chai");
    payExactly();
    cashier.sees(saved);
    // Waits until the notice of the sale has come and gone; the warning must still be there after
    // it.
    cashier.seesNo(saved);
    cashier.sees(warning);
    emit get<PrintStations>()->asked("a job", {});      // it has printed
    cashier.seesNo(warning);
}

TEST_F(Sales, SigningOutWithoutNetworkLosesNoSale)
{
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    add("chai");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    cashier.goTo("help");
    cashier.click("Sign out");
    // The single sale is more than one change, and all of them are still waiting when the cashier
    // leaves.
    cashier.sees("3 changes on this device have not synced yet and will be sent when you sign in here again. To come back you will need a new join code from the owner.");
    cashier.click("Sign out anyway");
    cashier.sees("You have been signed out.");
    demo.cloud.services.faults.clear();
    demo.restart();
    demo.signIn(demo.demo.cashierId);
    open();
    add("gobi");
    payExactly();
    // The bill made without the network keeps its number and counts: the next one is SR-002, also
    // after signing out and in again.
    cashier.sees("Saved SR-002 · Token T002");
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42", "SR-002: 1 Gobi 65 = 221; cash 221"});
}

TEST_F(Sales, SigningOutNamesTheCartsThatStayHere)
{
    add("gobi");
    cashier.click("Send KOT, bill later");
    cashier.sees("KOT #1 sent · bill it from Saved carts");
    add("chai");
    cashier.goTo("help");
    cashier.click("Sign out");
    // The chai was never put away, yet it is named too, as "Guest": what is open at the counter is
    // warned of like a saved cart.
    cashier.sees("Saved carts that are not billed yet stay on this device: Guest (₹42), KOT #1 (₹221). To come back you will need a new join code from the owner.");
    cashier.click("Stay");
    cashier.goTo("counter");
    cashier.sees("Items · 1");
    payExactly();
    cashier.click("Saved carts");
    cashier.click("Gobi 65");
    payExactly();
    cashier.click("Saved carts");
    cashier.sees("No saved carts");
    // Bills are numbered in the order they are paid. The chai gets SR-001 although the Gobi 65
    // went to the kitchen first.
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42", "SR-002: 1 Gobi 65 = 221; cash 221"});
}


TEST_F(Sales, TheGuestNeedNotWaitForTheKitchensPrinter)
{
    // With this setting a payment at the counter sends a KOT as well. The counter's printer works
    // and only the kitchen's is off.
    change({{"bl.sv", "bk"}});
    kitchenPaper.switchOff();
    add("chai");
    payExactly();
    cashier.sees("Could not send KOT #1 to the kitchen");
    // Checked while the question about the kitchen is still open: the sale doesn't depend on its
    // answer.
    expectSold({"SR-001: 1 Masala Chai = 42; cash 42"});
    kitchenPaper.switchOn();
    cashier.press("Return");
    EXPECT_TRUE(kotSlips(1)[0].contains("KOT #1"));
}
