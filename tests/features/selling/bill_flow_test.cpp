/*
 * Runs whole sales at a till and checks three things afterwards: what the person was told, what
 * the database holds and what came out on paper. The fixture seeds a cafe in a temporary SQLite
 * file, signs in on it, and opens flows that talk to a scripted screen instead of real dialogs. A
 * test sets the screen's answers first, edits the cart, awaits a save or print, and then reads the
 * toasts and the stored bills. Those answers stay set until the test changes them, while reading
 * the toasts empties them, so the order of these calls matters. When a test ends, the books are
 * compared with its bills.
 */
#include "features/money/money_commands.h"
#include "features/printing/escpos.h"
#include "features/selling/bill_flow.h"
#include "features/account/account_repository.h"
#include "features/selling/billing_service.h"
#include "features/billing/billing_test.h"
#include "features/selling/cart_edits.h"
#include "features/selling/cart_notes.h"
#include "features/selling/cart_points.h"
#include "features/selling/payment_draft.h"
#include "features/selling/typed_kots.h"
#include "features/billing/scripted_host.h"
#include "features/data/live_records.h"
#include "features/delivery/deliveries.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/party_commands.h"
#include "features/offers/offer_models.h"
#include "features/auth/session_controller.h"
#include "features/orders/rider.h"
#include "features/orders/bill_documents.h"
#include "features/orders/billed_twice.h"
#include "features/tables/running_tables.h"
#include "features/website/site_slug.h"
#include "features/printing/print_actions.h"
#include "support/child.h"
#include "support/device.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <QGuiApplication>
#include <QRegularExpression>

namespace {

// The dishes are looked up in the menu, so the menu has to be defined first: objects in one source
// file are initialised from top to bottom. Money is counted in paise, and the totals below rely on
// a tea costing 1500 and a coffee 2000.
const Menu menu = cafeMenu();
const Dish teaDish = *menu.dishes.find("tea"), coffeeDish = *menu.dishes.find("coffee");

// Seeds restaurant R1. The stored menu starts from the empty one and gets the dishes alone, so
// whatever else the menu in memory holds is not in the database.
void storeCafe(Tx &tx)
{
    openCafe(tx, "R1");
    JsonObject dishes, stored = Menu::emptyJson();
    for (const Dish &dish : menu.dishes)
        dishes[jsonText(dish.id)] = dish.toJson();
    // The dishes are keyed by their id under "d". The test that changes a tax rewrites a dish
    // through the same path, so the two have to stay alike.
    stored["d"] = dishes;
    putDoc(tx, "R1", "menu", "menu", writeJson(stored));
}

// Om is signed in at a till with this database, whose menu is there.
void signIn(Device &till)
{
    // Tokens are held before the session starts. The wait further down ends only when both the
    // menu and the customers are loaded, so a flow opened afterwards finds its dishes at once.
    till.holdTokens();
    waitFor(till.get<SessionController>()->start());
    const auto menu = menuProvider(till.providers, "R1");
    const auto customers = customersProvider(till.providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return menu->isReady() && customers->isReady(); }));
}

// Sells tea for ever, and says each bill on its standard output as soon as the next guest is served.
const Child seller("seller", [](const QStringList &arguments) {
    // The parent process reads these lines through a pipe, where output is buffered in blocks.
    // Without the flush a killed child would take bills with it that it had already announced, and
    // the parent would count too few.
    class Teller : public ScriptedHost {
        void toast(BillToast, QString text) override
        {
            printf("%s\n", qPrintable(text));
            fflush(stdout);
        }
    };
    Device till(QUrl(), arguments.at(0));
    signIn(till);
    Teller screen;
    // The restaurant comes from the signed-in account in the database and not from the fixture,
    // because this code runs in a process of its own and gets nothing but the path of the file.
    const auto flow = BillFlow::open(till.providers, screen, *till.get<SessionController>()->whoIsSignedIn()->account.restaurantById("R1"));
    // The loop has no end of its own: the parent kills the process. No printing is awaited here,
    // so the kill can fall at whatever point a sale has reached.
    for (;;) {
        waitFor(flow->addDish(teaDish));
        waitFor(flow->save());
    }
    return 0;
});

// Om is at the till of the cafe, whose books have to agree with its bills in the end.
struct BillFlows : ::testing::Test {
    // Members are destroyed in reverse order, so the folder has to stand before the till: the
    // device that uses the database file goes first and the directory after it.
    const QTemporaryDir folder;
    std::unique_ptr<Device> till = std::make_unique<Device>(QUrl(), folder.filePath("tillora.sqlite"));
    ScriptedHost screen;
    // The fixture's own copy of the restaurant, which is handed to the flows and services. A test
    // that changes its role, rights or settings has to call work() afterwards, or the stored
    // account and this copy differ.
    Restaurant cafe{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};

    // The order counts: the cafe's documents come first, then the account that owns it, and the
    // sign-in last, because that waits for data the first two steps have written.
    void SetUp() override
    {
        till->run(&storeCafe);
        work(cafe);
        signIn(*till);
    }
    // Starts the program anew on the same file. The old device is destroyed before the new one
    // opens the database. Drop flows of the old till before calling this, as they were opened with
    // its providers.
    void restart()
    {
        till.reset();
        till = std::make_unique<Device>(QUrl(), folder.filePath("tillora.sqlite"));
        signIn(*till);
    }
    // Runs after each test of this fixture, so a test that changes money or stock has to leave
    // books that add up, even if it is about something else.
    void TearDown() override
    {
        till->run([](Tx &tx) { EXPECT_EQ(mistakesInBooks(tx, "R1"), ""); });
    }

    // With these settings and rights.
    void work(const Restaurant &restaurant)
    {
        // Saves the account and then waits until the provider shows exactly this restaurant.
        // Without the wait, a flow opened or already open could still go by the settings from
        // before.
        cafe = restaurant;
        waitFor(till->get<AccountRepository>()->save({.user = {.id = "U1", .fullName = "Om"}, .restaurants = {restaurant}}));
        const auto stored = restaurantProvider(till->providers, restaurant.id);   // screens hear of it a moment later
        ASSERT_TRUE(spinUntil([&] { return stored->isReady() && stored->value() == restaurant; }));
    }
    // Replaces the settings as a whole and merges nothing. A test that changes one rule halfway
    // has to repeat the others it still wants, as the one about changing charges does.
    void workWith(const char *settings)
    {
        cafe.settings = parseJsonObject(settings);
        work(cafe);
    }
    // Opens a flow as a screen would, but only once accounts and customers are loaded. The
    // providers are held in local variables during the wait, so that what they have loaded is not
    // dropped between two looks.
    std::shared_ptr<BillFlow> open(BillStart start = {})
    {
        const auto accounts = moneyAccountsProvider(till->providers, "R1");   // payment waits for both
        const auto customers = customersProvider(till->providers, "R1");
        EXPECT_TRUE(spinUntil([&] { return accounts->isReady() && customers->isReady(); }));
        return BillFlow::open(till->providers, screen, cafe, std::move(start));
    }
    // For dishes that go straight into the cart. addDish() answers whether the dish was added, so
    // a dish that needs a price and gets none fails here; tests of that case call addDish()
    // themselves.
    static void add(const std::shared_ptr<BillFlow> &flow, const Dish &dish) { EXPECT_TRUE(waitFor(flow->addDish(dish))); }
    std::shared_ptr<BillFlow> openWith(const QList<Dish> &dishes)
    {
        const auto flow = open();
        for (const Dish &dish : dishes)
            add(flow, dish);
        return flow;
    }

    // Reads the database and not a provider, so a bill counts as soon as its transaction is
    // through, with no delay until screens hear of it.
    QList<Bill> bills() { return till->run([](Tx &tx) { return storedBills(tx, "R1"); }); }
    Bill printedBill()                       // the one that waits for its payment
    {
        const QList<Bill> all = bills();
        // Some bill has to be unpaid, as the result is dereferenced unseen. With several unpaid
        // ones the first stored wins, which is why tests settle or cancel one before they look for
        // the next.
        return *std::ranges::find(all, BillStatus::Unpaid, &Bill::status);
    }
    QList<HeldCart> saved()
    {
        // The place is worked out before the transaction and captured by value, so the lambda
        // needs nothing of the fixture.
        return till->run([place = HeldPlace::of(cafe)](Tx &tx) { return heldCarts(tx, place); });
    }
    RunOrder orderOn(const QString &tableId)
    {
        const TableStates tables = till->run([](Tx &tx) { return runningTables(tx, "R1"); });
        // Only for a table with a running order: std::get throws if the state holds another
        // alternative. The result is a snapshot, so ask again after a KOT, a bill or a move, or
        // the next flow starts from an outdated order.
        return std::get<RunningTable>(tables.value(tableId)).order;
    }
    void connect(const VirtualPrinter &printer)
    {
        // The one printer has the bill role, and KOTs, tokens and bills alike come out of it in
        // these tests. That is why paper() can show the order of different slips in a single
        // string.
        till->run([address = printer.address()](Tx &tx) { storePrinters(tx, "R1", {{.id = "p", .name = "Counter", .role = PrinterRole::Bill, .address = address}}); });
    }
    // What the person read once the kitchen had it.
    std::string heard()
    {
        // The news of the kitchen slips arrives at the printer's own interface, apart from the
        // toasts in screen.told(). The exchange empties the list, so the next call waits for
        // something new.
        EXPECT_TRUE(spinUntil([&] { return !screen.printer->told.isEmpty(); }));
        return std::exchange(screen.printer->told, {}).join('\n').toStdString();
    }
    // The slips that have come out since the last call: "KOT #1, token T001, bill INV-001".
    std::string paper(const VirtualPrinter &printer, qsizetype slips)
    {
        // Waits for at least this many new jobs and an idle printer, and then takes whatever is
        // there, so a surplus slip shows up in the text. A slip that arrives after the call is
        // part of the next result.
        EXPECT_TRUE(spinUntil([&] { return printer.jobs().size() >= m_seen + slips && !printer.isBusy(); }));
        // Picks the telling words out of a slip in the order they are printed, joined by spaces,
        // while slips are joined by commas. An add-on that refers to its first KOT thus reads
        // "ADD-ON KOT #1 KOT #2".
        static const QRegularExpression telling("(ADD-ON|CANCELLED|CHANGED|KOT #\\d+|TOKEN \\w+|Bill No: \\S+|PAYMENT PENDING)");
        QStringList found;
        for (const QByteArray &job : printer.jobs().sliced(m_seen)) {
            for (const PrintedSlip &slip : printedSlips(job, 80)) {
                QStringList words;
                for (auto matches = telling.globalMatch(slip.text.simplified()); matches.hasNext();)
                    words << matches.next().captured();
                found << words.join(' ');
            }
        }
        m_seen = printer.jobs().size();
        return found.join(", ").toStdString();
    }
    // How many print jobs paper() has handed out so far. A test that wants to skip what was queued
    // earlier sets it to the present number of jobs.
    qsizetype m_seen = 0;

    // Builds the display from the database with the till's clock. Stages depend on the time that
    // has passed, so moving till->now changes the answer without anything being stored.
    std::string onKitchenDisplay()           // "Tea Ready, Coffee New"
    {
        return till->run([this](Tx &tx) {
            QStringList dishes;
            for (const KitchenTicket &ticket : ticketsNow(tx, Desk(cafe, {}, tx.clock()), menu))
                for (const BillLine &line : ticket.lines)
                    dishes << kitchenQty(line) + ' ' + line.name + ' ' + lineStatusLabel(ticket.stageOf(line.id));
            return dishes.join(", ").toStdString();
        });
    }
    // Marks the lines of today's bills as ready, bill by bill. The ticket is put together by hand
    // with just the bill, its time and its lines, so orders that have no bill yet are not touched.
    void cookAll()
    {
        till->run([this](Tx &tx) {
            for (const Bill &bill : billsOfDay(tx, "R1", Desk(cafe, {}, tx.clock()).today))
                markTicketReady(tx, "R1", {.id = {}, .label = {}, .billId = bill.id, .at = bill.createdAt, .lines = bill.lines}, {});
        });
    }

    // Sends a KOT past the flow, as a waiter's device would. Nothing is printed by it, so later
    // calls of paper() show just the slips that a flow has caused.
    void sendKot(const QList<BillLine> &lines) { waitFor(till->get<BillingService>()->sendKot(cafe, "T1", lines, {"U1", "Om"})); }
};

}

// Two teas come to 3000 and the guest hands over 50000, so the change is 47000, or ₹470. The bill
// books the 3000 that stay and not the note that was handed over.
TEST_F(BillFlows, TeaForCashAndTheNextOneIsServed)
{
    const auto flow = openWith({teaDish, teaDish});
    EXPECT_EQ(flow->title(), "New bill");
    EXPECT_EQ(flow->totals().total, 3000);
    screen.pays = [](const PaymentRequest &request) { return paymentResultOf("cash", 50'000, {}, request.total); };
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Saved INV-001 · Token T001 · Change ₹470");
    EXPECT_EQ(screen.bills, 1);
    ASSERT_EQ(bills().size(), 1);
    EXPECT_EQ(bills()[0].payments, (Payments{{"cash", 3000}}));

    // One flow serves guest after guest. A save empties the cart, line ids start at A1 again, and
    // the payment dialog begins with the account that was used last.
    EXPECT_TRUE(flow->cart().isEmpty());
    add(flow, coffeeDish);
    EXPECT_EQ(flow->cart().lines[0].id, "A1");
    waitFor(flow->save());
    EXPECT_EQ(screen.asked->initialAccount, "cash");
    EXPECT_EQ(bills().size(), 2);
}

// The dialog stays open while twenty more saves, a print and an attempt to leave come in. They
// have to return at once, as waitFor() would otherwise hang on a second dialog.
TEST_F(BillFlows, AHeldKeySavesOnce)
{
    const auto flow = openWith({teaDish});
    screen.takesLong = true;
    launch("first", flow->save());
    for (int i = 0; i < 20; ++i)
        waitFor(flow->save());
    waitFor(flow->secondary());
    EXPECT_FALSE(waitFor(flow->confirmLeave()));
    screen.dialog->answer({});
    // These fall into the time when the first bill is being written, or after it, when the cart is
    // empty. Neither may lead to a second bill.
    for (int i = 0; i < 20; ++i)
        launch("more", flow->save());
    ASSERT_TRUE(spinUntil([&] { return screen.bills == 1; }));
    EXPECT_EQ(bills().size(), 1);
}

// The extra shared pointer stands for work that still holds the flow. Giving up the screen's
// handle has to emit the closing signal at once, though the object lives on, and a later save must
// not speak to a screen that is gone.
TEST_F(BillFlows, ABillLeavesWithItsScreenThoughAnAnswerIsStillOnItsWay)
{
    BillOnScreen bill = BillFlow::open(till->providers, screen, cafe);
    const auto answering = bill->shared_from_this();
    bool isClosed = false;
    QObject::connect(bill.get(), &BillFlow::closed, [&] { isClosed = true; });
    bill.reset();
    EXPECT_TRUE(isClosed);
    waitFor(answering->save());
    EXPECT_EQ(screen.told(), "") << "nobody is there";
}

TEST_F(BillFlows, WhatIsScannedWhileABillIsSavedIsOnTheNextOne)
{
    const auto flow = openWith({teaDish});
    // The save runs up to its first wait inside launch(), so the flow is already busy on the next
    // line and the three dishes are added in the middle of it.
    launch("save", flow->save());
    ASSERT_TRUE(flow->busy());
    for (const Dish &dish : {coffeeDish, teaDish, coffeeDish})
        add(flow, dish);
    ASSERT_TRUE(spinUntil([&] { return screen.bills == 1; }));
    // The bill has the tea alone, 1500. The dishes scanned since then, 2000 + 1500 + 2000, make up
    // the 5500 of the next cart: a save takes away what it has billed and not the whole cart.
    EXPECT_EQ(bills()[0].total, 1500);
    EXPECT_EQ(flow->totals().total, 5500);
}

// Two ways to fail: a payment that is one paisa short, which is refused with a message, and a
// dialog that is dismissed, which is no error and says nothing. After both the cart is equal to
// the copy and the flow is free again.
TEST_F(BillFlows, ARefusedSaveLeavesEverythingAsItWas)
{
    const auto flow = openWith({teaDish, coffeeDish});
    const Cart cart = flow->cart();
    screen.pays = [](const PaymentRequest &request) { return paymentResultOf("cash", {}, {}, request.total - 1); };
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "! The payment does not add up to the bill total.");
    screen.pays = [](const PaymentRequest &) { return std::nullopt; };
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "");
    EXPECT_EQ(flow->cart(), cart);
    EXPECT_FALSE(flow->busy());
    EXPECT_EQ(bills().size() + screen.bills, 0);
}

TEST_F(BillFlows, AnOfferForTheCustomerChangesTheTotalWhileTheyPay)
{
    // The offer applies by itself on the customer's birthday, so the birthday is set from the
    // till's clock. Ten percent off two teas turns 3000 into 2700.
    workWith(R"({"of": {"o1": {"n": "Happy birthday", "t": "billDiscount", "v": 10, "au": "birthday"}}})");
    const QDate today = till->get<Clock>()->now().date();
    const Customer asha{.id = "asha", .name = "Asha", .birthday = DayOfYear{today.month(), today.day()}};
    till->run([asha](Tx &tx) { saveCustomer(tx, "R1", asha); });
    const auto customers = customersProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return customers->value().find("asha")->birthday.has_value(); }));
    const auto flow = openWith({teaDish, teaDish});
    screen.customer = CustomerChoice{asha};
    screen.takesLong = true;
    // The dialog was opened for 3000, and choosing the customer meanwhile brings the total down to
    // 2700. The answer then belongs to a total that no longer holds, so nothing is billed and the
    // person has to save again.
    launch("save", flow->save());
    EXPECT_TRUE(waitFor(flow->pickCreditCustomer()));
    screen.dialog->answer({});
    ASSERT_TRUE(spinUntil([&] { return screen.said.size() == 2; }));
    EXPECT_EQ(screen.told(), "Udhar for\nAn offer for this customer changed the total to ₹27. Check the bill and save again.");
    EXPECT_EQ(bills().size(), 0);
}

// Traces one bill through printing, an addition, a reprint, a removal and the payment. It stays
// INV-001 throughout, so there is a single stored bill at the end.
TEST_F(BillFlows, APrintedBillIsChangedAndThenPaidAsTheSameOne)
{
    workWith(R"({"bl": {"sv": "bk"}})");
    const auto flow = openWith({teaDish});
    waitFor(flow->secondary());
    EXPECT_EQ(screen.told(), "INV-001 · ₹15 · payment pending");
    EXPECT_EQ(flow->title(), "Bill INV-001");
    EXPECT_EQ(flow->secondaryLabel(), "Reprint bill");
    EXPECT_FALSE(flow->canPickType() || flow->canSendToKitchen());
    EXPECT_EQ(flow->cart().lines[0].kotNo, 1) << "the kitchen has it";
    // The second tea becomes a line of its own, because the first already carries a KOT number.
    // Joined into one line, the kitchen could not tell which of the two is new.
    add(flow, teaDish);
    EXPECT_EQ(flow->cart().lines.size(), 2);
    waitFor(flow->secondary());
    EXPECT_EQ(bills()[0].kotNos, (QList<qint64>{1, 2}));
    // Taking off what the kitchen has needs a PIN. Refused, the save ends before the payment and
    // the bill stays unpaid; the text about ₹30 is from the reprint before. Allowed, the one tea
    // left is paid with 1500.
    flow->edit(&Cart::remove, flow->cart().lines[0].id);
    screen.agrees = false;
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "INV-001 · ₹30 · payment pending\nPIN");
    screen.agrees = true;
    waitFor(flow->save());
    ASSERT_EQ(bills().size(), 1);
    EXPECT_EQ(bills()[0].total, 1500);
    EXPECT_EQ(bills()[0].status, BillStatus::Paid);
    EXPECT_EQ(flow->title(), "New bill");
}

// The increment arrives while the bill with one tea is being stored and printed. The surplus must
// not count as sent, so the next print gives it KOT 2 and the total is 3000.
TEST_F(BillFlows, MoreOfADishWhileItsBillIsPrintedIsCookedToo)
{
    workWith(R"({"bl": {"sv": "bk"}})");
    const auto flow = openWith({teaDish});
    launch("print", flow->secondary());
    ASSERT_TRUE(flow->busy());
    flow->edit(&Cart::increment, flow->cart().lines[0].id);
    ASSERT_TRUE(spinUntil([&] { return !flow->busy(); }));
    EXPECT_EQ(flow->totals().total, 3000);
    waitFor(flow->secondary());
    EXPECT_EQ(bills()[0].kotNos, (QList<qint64>{1, 2}));
}

TEST_F(BillFlows, NobodyIsAskedToPayABillThatIsPaidOrCancelled)
{
    // Each case sells a tea, prints the bill and then settles or cancels it behind the flow's
    // back. The message is expected twice, since both the save and the reprint have to look at the
    // stored bill first.
    const auto billing = till->get<BillingService>();
    const Actor om{"U1", "Om"};
    const std::pair<std::function<void(const Bill &)>, const char *> cases[] = {
        {[&](const Bill &bill) { waitFor(billing->settle(cafe, bill, {.payments = {{"upi", 1500}}}, om)); }, "! This bill is already settled."},
        {[&](const Bill &bill) { waitFor(billing->cancel(cafe, bill, {}, om, "mistake")); }, "! This bill was cancelled on another device."},
    };
    for (const auto &[happens, told] : cases) {
        const auto flow = openWith({teaDish});
        waitFor(flow->secondary());
        const Bill printed = printedBill();
        happens(printed);
        screen.told();
        waitFor(flow->save());
        waitFor(flow->secondary());
        EXPECT_EQ(screen.told(), std::string(told) + '\n' + told);
        // The payment dialog must not open, or the guest would pay twice. The cart stays for the
        // person to see, but leaving needs no question, because the bill waits for no money any
        // more.
        EXPECT_FALSE(screen.asked);
        EXPECT_EQ(flow->cart().lines.size(), 1);
        EXPECT_TRUE(waitFor(flow->confirmLeave()));
        EXPECT_EQ(screen.told(), "") << "it waits for no payment";
    }
}

// At the counter and at a table a printed bill is open, while somebody adds a coffee to it in Orders, and this till a tea.
TEST_F(BillFlows, APrintedBillThatWasCorrectedElsewhereIsPaidAsItIsNow)
{
    // The correction goes through the service with the stored bill, as Orders would do it, so the
    // open flow hears of it only by comparing its bill with the stored one.
    const auto billing = till->get<BillingService>();
    const auto correct = [&](const Bill &bill) {
        BillContent content{.lines = bill.lines + QList{coffee(1, "A8")}, .type = bill.type};
        waitFor(billing->edit(cafe, menu, bill, content, {"U1", "Om"}));
    };
    // The table's bill is printed by one flow and taken up by a second, which gets the order anew.
    // The order read before the print would not know that there is a printed bill.
    const auto atTable = [&] {
        sendKot({tea()});
        waitFor(open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}})->secondary());
        return open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}, .printed = printedBill()}});
    };
    for (const bool isOfTable : {false, true}) {
        const auto flow = isOfTable ? atTable() : openWith({teaDish});
        if (!isOfTable)
            waitFor(flow->secondary());
        add(flow, teaDish);
        correct(printedBill());
        screen.told();
        screen.asked.reset();
        waitFor(flow->save());
        // The stored bill has grown from 1500 to 3500 and the tea added here brings 1500 more, so
        // 5000 is shown. The first save just reports this and asks for no money, so that nobody
        // pays a total they haven't seen.
        EXPECT_EQ(screen.told(), "! This bill was changed meanwhile, and has another total.");
        EXPECT_FALSE(screen.asked);
        EXPECT_EQ(flow->totals().total, 5000) << "with what was added here";

        // The same change during the payment: another coffee raises the total to 7000 while the
        // dialog was opened for 5000. The answer is dropped with a message, and the next save
        // settles the bill at 7000.
        screen.takesLong = true;             // and again while the guest pays
        launch("save", flow->save());
        ASSERT_TRUE(spinUntil([&] { return screen.dialog != nullptr; }));
        correct(printedBill());
        screen.takesLong = false;
        screen.dialog->answer({});
        ASSERT_TRUE(spinUntil([&] { return !screen.said.isEmpty(); }));
        EXPECT_EQ(flow->totals().total, 7000);
        waitFor(flow->save());
        const QList<Bill> all = bills();
        // Both rounds end with a settled bill of 7000 in the same database, so there is one after
        // the counter's round and there are two after the table's.
        EXPECT_EQ(std::ranges::count_if(all, [](const Bill &bill) { return bill.isSettled() && bill.total == 7000; }), isOfTable ? 2 : 1);
    }
}

// What the guest's paper says is what the till asks for, whoever takes the bill up again.
TEST_F(BillFlows, APrintedBillKeepsItsPointsAndWhatWasTakenOff)
{
    workWith(R"({"ly": {"on": 1, "mr": 1}, "ch": {"s": {"n": "Service", "v": 10, "au": 1, "ot": ["billing", "dineIn"]}}})");
    till->run([](Tx &tx) { putDoc(tx, "R1", "loy", "asha", R"({"p":30})"); });
    const auto loyalty = loyaltyProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return loyalty->isReady(); }));
    const LoyaltySettings settings = LoyaltySettings::of(cafe);
    // What is agreed with the guest: the automatic service charge comes off by hand, and 20 points
    // are worth 2000 off the 5000 for two teas and a coffee.
    const auto agree = [&](BillFlow &flow) {
        flow.edit(&Cart::withCustomer, BillCustomer{"asha", "Asha"});
        ASSERT_EQ(flow.cart().adjusts.size(), 1) << "the service charge";
        flow.edit(&Cart::removeAdjustAt, 0);
        flow.setCart(usePoints(flow.cart(), settings, 20));
    };
    // Works the points out again with the balance of now. The points already on the bill are
    // passed along, because only 10 of 30 are left after the print and 20 would otherwise be cut
    // down.
    const auto expectAsAgreed = [&](const BillFlow &flow) {
        EXPECT_EQ(flow.totals().total, 5000 - 2000);
        EXPECT_EQ(cartPoints(flow.cart(), settings, loyalty->value().value("asha").points, flow.editingPoints()).adjusts, flow.cart().adjusts);
    };
    const auto counter = openWith({teaDish, teaDish, coffeeDish});
    agree(*counter);
    const Cart aside = counter->cart();
    waitFor(counter->secondary());
    ASSERT_TRUE(spinUntil([&] { return loyalty->value().value("asha").points == 10; })) << "less than half of them are left";
    expectAsAgreed(*counter);
    // The cancellation has to give the points back before the copy of the cart is opened. That
    // copy was made before the print and still has its 20 points, so it needs a balance that
    // covers them.
    waitFor(till->get<BillingService>()->cancel(cafe, printedBill(), {}, {"U1", "Om"}, "mistake"));
    ASSERT_TRUE(spinUntil([&] { return loyalty->value().value("asha").points == 30; }));

    expectAsAgreed(*open({.held = HeldCart{.id = "h", .cart = aside}}));

    sendKot({tea(2), coffee()});
    const auto table = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}});
    agree(*table);
    waitFor(table->secondary());
    ASSERT_TRUE(spinUntil([&] { return loyalty->value().value("asha").points == 10; }));
    // A new flow on the printed bill must not add the service charge again, also when a dish is
    // added: 6500 less the 2000 for the points is 4500.
    const auto again = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}, .printed = printedBill()}});
    expectAsAgreed(*again);
    add(again, teaDish);
    EXPECT_EQ(again->totals().total, 6500 - 2000) << "and stays off";
}

// Of 5000, 2000 are paid in cash and 3000 are owed. A part on credit is enough to make the whole
// bill a credit bill, and exactly that part goes to the customer's balance.
TEST_F(BillFlows, SplitPaymentsAndCreditAreBooked)
{
    const auto flow = openWith({teaDish, teaDish, coffeeDish});
    flow->edit(&Cart::withCustomer, BillCustomer{.id = "asha", .name = "Asha"});
    screen.pays = [](const PaymentRequest &request) {
        return paymentResultOf("cash", {}, Payments{{"cash", 2000}, {"credit", request.total - 2000}}, request.total);
    };
    waitFor(flow->save());
    EXPECT_EQ(screen.asked->customer->name, "Asha");
    EXPECT_EQ(bills()[0].status, BillStatus::Credit);
    EXPECT_EQ(till->run([](Tx &tx) { return recordWith<Customer>(tx, "R1", "asha")->balance; }), 3000);
}

// Without an account there is nowhere to book the app's money, so the save is refused. With one,
// the whole 1500 goes there and the payment dialog stays closed, as the guest has paid the app.
TEST_F(BillFlows, AnAppsOrderIsPaidToItsAccount)
{
    const BillPlatform app{.id = "z", .name = "Zomato", .orderNo = "7", .accountId = "zomato"};
    const auto flow = openWith({teaDish});
    BillPlatform without = app;
    without.accountId.clear();
    flow->edit(&Cart::withPlatform, without);
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "! Zomato has no money account. Open More → Online orders and save it again.");
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "zomato", .kind = AccountKind::Other, .name = "Zomato"}); });
    flow->edit(&Cart::withPlatform, app);
    waitFor(flow->secondary());
    EXPECT_FALSE(screen.asked);
    EXPECT_EQ(bills()[0].payments, (Payments{{"zomato", 1500}}));
    // The app stays chosen for its next order but the order number is cleared, since that belonged
    // to the order just saved.
    EXPECT_EQ(flow->cart().platform->name, "Zomato") << "more of its orders may follow";
    EXPECT_EQ(flow->cart().platform->orderNo, "");
}

// The counter goes from one of its orders to the next, all day.
TEST_F(BillFlows, AnAppsNextOrderGoesByItsNewTerms)
{
    // Changes the app's terms in the settings, where the platform is kept as JSON text and not as
    // an object, and returns what a cart would carry of it at that moment.
    const auto setUp = [this](double markup, const QString &account) {
        const DeliveryPlatform app{.id = "z", .name = "Zomato", .terms = {.markup = markup}, .accountId = account};
        cafe.settings = {{"pf", {{"z", jsonText(app.toJsonString())}}}};
        work(cafe);
        return app.onBill();
    };
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "zomato", .kind = AccountKind::Other, .name = "Zomato"}); });
    const auto flow = open();
    flow->edit(&Cart::withPlatform, setUp(0, {}));
    add(flow, coffeeDish);
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "! Zomato has no money account. Open More → Online orders and save it again.");
    // The dish was added without a markup, and the terms change before the second attempt to save.
    // The cart takes the account from the new terms, or it could not be booked, but keeps the
    // price of 2000.
    setUp(10, "zomato");
    waitFor(flow->save());
    EXPECT_EQ(bills()[0].payments, (Payments{{"zomato", 2000}})) << "its guest saw that price";
    // The next order begins with the new terms, so the coffee costs 2000 and 10 %. Later the cart
    // is given terms of 10 % while the settings go on to 20 %, and the first dish is priced at
    // 2400 by the latter.
    add(flow, coffeeDish);
    EXPECT_EQ(flow->totals().total, 2200);
    flow->edit(&Cart::cleared);
    flow->edit(&Cart::withPlatform, setUp(10, "zomato"));
    setUp(20, "zomato");
    add(flow, coffeeDish);
    EXPECT_EQ(flow->totals().total, 2400);
}

TEST_F(BillFlows, AnAppsOrderComesToWhatItsGuestHasPaid)
{
    workWith(R"({"bl": {"ro": "off"}, "of": {"o": {"n": "Weekend", "t": "billDiscount", "v": 10}}, "ch": {"p": {"n": "Packing", "a": "f", "v": 10, "au": 1, "ot": ["delivery"]}}})");
    // The dish covers the mixed case: its own price is typed at billing, while the option it comes
    // with has a fixed price in the menu. The markup has to touch just the second.
    const Dish fish{.id = "fish", .name = "Fish of the day", .categoryId = "drinks", .price = 9900, .priceAtBilling = true,
                    .groups = {{.id = "g", .name = "Add-ons", .options = {{.id = "rice", .name = "Rice", .price = 1000}}}}};
    const BillPlatform swiggy{.id = "s", .name = "Swiggy", .terms = {.markup = 10}, .accountId = "swiggy"};
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "swiggy", .kind = AccountKind::Other, .name = "Swiggy"}); });
    for (const bool isChosenFirst : {true, false}) {
        const auto flow = open();
        if (isChosenFirst)
            flow->edit(&Cart::withPlatform, swiggy);
        add(flow, teaDish);
        if (!isChosenFirst)
            flow->edit(&Cart::withPlatform, swiggy);
        // The scripted answer is needed for this dish alone and is cleared right after it, so that
        // it is not taken for the answer to a later question.
        screen.choice = {.optionIds = {"rice"}, .price = 55'000};
        add(flow, fish);
        screen.choice = {};
        screen.dish = QuickDish{.name = "Kokum soda", .price = 5500};
        waitFor(flow->quickDish({}));
        // The tea with 10 % is 1650 and the rice 1100. The typed prices of 55000 and 5500 are
        // taken as they stand, and packing adds 1000. That is 64250; the cafe's own weekend offer
        // has no place in it.
        const qint64 asTheAppSays = 1650 + 55'000 + 1100 + 5500 + 1000;
        EXPECT_EQ(flow->totals().total, asTheAppSays) << isChosenFirst;
        // Without the app there are two adjusts, packing and the weekend offer. Choosing the app
        // again removes the offer but must not note it as taken off by hand, or it would stay away
        // when the app is removed again.
        flow->edit(&Cart::withPlatform, std::nullopt);
        EXPECT_EQ(flow->cart().adjusts.size(), 2) << "our own riders bring it: the offer is back";
        flow->edit(&Cart::withPlatform, swiggy);
        EXPECT_EQ(flow->totals().total, asTheAppSays);
        EXPECT_EQ(flow->cart().takenOff, QStringList());
        waitFor(flow->save());
        // Both rounds pay into the same account, so the second finds twice the amount. The order
        // in which app and dishes are chosen makes no difference to the total.
        EXPECT_EQ(till->run([](Tx &tx) { return recordWith<MoneyAccount>(tx, "R1", "swiggy")->balance; }), isChosenFirst ? asTheAppSays : 2 * asTheAppSays);
    }
}

// Somebody notices only later who has brought it.
TEST_F(BillFlows, ASoldDeliveryThatWasAnAppsHasNoneOfOurOffers)
{
    workWith(R"({"bl": {"ro": "off"}})");
    // Two teas less 10 % are 2700, and with 3000 for the way the guest paid 5700. As an app's
    // order the bill has neither of the two adjusts but the markup, which gives 3300.
    const QList<BillAdjust> ours{{.source = AdjustSource::Offer, .percent = true, .value = 10, .name = "Weekend", .id = "o"}, deliveryChargeAdjust(3000)};
    const BillPlatform swiggy{.id = "s", .name = "Swiggy", .terms = {.markup = 10}, .accountId = "swiggy"};
    const Bill bill = waitFor(till->get<BillingService>()->save(cafe, menu, {.lines = {tea(2)}, .adjusts = ours, .type = OrderType::Delivery, .payments = {{"cash", 5700}}}, {"U1", "Om"}));
    const auto flow = open({.mode = EditBill{bill}});
    flow->edit(&Cart::withPlatform, swiggy);
    EXPECT_EQ(flow->totals().total, 3300);
    flow->edit(&Cart::withPlatform, std::nullopt);
    EXPECT_EQ(flow->cart().adjusts, ours);
    // From here on the offer is gone by the person's own hand. Switching the app on and off must
    // bring back just what the switch itself had removed, which is the delivery charge.
    removeAdjust(flow, 0, ours[0]);
    flow->edit(&Cart::withPlatform, swiggy);
    flow->edit(&Cart::withPlatform, std::nullopt);
    EXPECT_EQ(flow->cart().adjusts, ours.mid(1)) << "it was taken off by hand";
}

// The bill is unpaid and a rider is to collect 3000. Naming the app turns this round: the app owes
// the money, the bill counts as paid to its account, and the rider's delivery is cancelled.
TEST_F(BillFlows, AnUnpaidDeliveryThatWasAnAppsIsPaidToItsAccount)
{
    const BillPlatform swiggy{.id = "s", .name = "Swiggy", .accountId = "swiggy"};
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "swiggy", .kind = AccountKind::Other, .name = "Swiggy"}); });
    const auto brought = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    const Bill bill = waitFor(till->get<BillingService>()->save(cafe, menu, {.lines = {tea(2)}, .type = OrderType::Delivery}, {"U1", "Om"}, {.payLater = true, .delivery = brought}));
    const auto flow = open({.mode = EditBill{bill}});
    flow->edit(&Cart::withPlatform, swiggy);
    waitFor(flow->save());
    EXPECT_EQ(std::pair(bills()[0].status, bills()[0].payments), std::pair(BillStatus::Paid, Payments{{"swiggy", 3000}}));
    EXPECT_EQ(till->run([](Tx &tx) { return recordWith<MoneyAccount>(tx, "R1", "swiggy")->balance; }), 3000);
    EXPECT_EQ(till->run([](Tx &tx) { return deliveriesNow(tx, "R1").all()[0].status; }), DeliveryStatus::Cancelled);
}

// The dish has no price in the menu and is asked for at billing. Without an answer it is not
// added; with 80000 a kilo and a label for half a kilo the line comes to 40000, so the label gives
// the weight and not the price.
TEST_F(BillFlows, AWeighingLabelDoesNotSayThePriceOfToday)
{
    const Dish surmai{.id = "surmai", .name = "Surmai", .categoryId = "drinks", .priceAtBilling = true, .unit = "kg"};
    const auto flow = open();
    EXPECT_FALSE(waitFor(flow->addDish(surmai)));
    screen.choice.price = 80'000;
    EXPECT_TRUE(waitFor(flow->addDish(surmai, 0.5)));
    EXPECT_EQ(flow->totals().total, 40'000);
    EXPECT_EQ(flow->cart().lines[0].unit, "kg");
}

TEST_F(BillFlows, WhoWasShownThePaymentCodeHasPaidByIt)
{
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "gpay", .kind = AccountKind::Upi, .name = "Google Pay", .handle = "cafe@okbank"}); });
    // Sells one tea and returns the account that the payment dialog began with. The cart is empty
    // again afterwards, so the next call is the next guest.
    const auto shownFirst = [this](const std::shared_ptr<BillFlow> &flow, bool isShown) {
        add(flow, teaDish);
        if (isShown)
            flow->payCodeWasShown();
        waitFor(flow->save());
        return screen.asked->initialAccount.value_or("none").toStdString();
    };
    const auto flow = open();
    EXPECT_EQ(shownFirst(flow, true), "none") << "there was no code to show";
    // The flow is already open when the account for the code is set, so it has to follow the
    // settings. The note that a code was shown lasts for one sale: the third guest is offered cash
    // again.
    workWith(R"({"upi": {"ac": "gpay"}})");
    EXPECT_EQ(shownFirst(flow, true), "gpay");
    EXPECT_EQ(shownFirst(flow, false), "cash") << "the next guest";
}

TEST_F(BillFlows, AnAppsPricesGoWithTheApp)
{
    VirtualPrinter printer;
    connect(printer);
    const BillPlatform app{.id = "z", .name = "Zomato", .orderNo = "77", .terms = {.markup = 10}, .accountId = "zomato"};
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "zomato", .kind = AccountKind::Other, .name = "Zomato"}); });
    const auto sold = openWith({teaDish});
    sold->edit(&Cart::withPlatform, app);
    waitFor(sold->save());
    const auto flow = open({.mode = EditBill{bills()[0]}});
    // A counter sale can't belong to the app, so changing the type drops the app, its markup and
    // the payment it owed. The total falls to 1500 and no money counts as taken.
    waitFor(flow->pickType(OrderType::Billing));
    EXPECT_EQ(flow->totals().total, 1500) << "the guest pays at the counter";
    EXPECT_EQ(flow->moneyTaken(), 0) << "so there is a code to scan";
    waitFor(flow->pickType(OrderType::Delivery));
    // With 10 % the tea is 1650, which the usual rounding to whole rupees turns into 1700. That
    // the price rises again shows that the line still knows what it costs without the app.
    flow->edit(&Cart::withPlatform, app);
    EXPECT_EQ(flow->totals().total, 1700);
    waitFor(flow->pickType(OrderType::Billing));
    screen.pays = [](const PaymentRequest &request) { return PaymentDraft(request).result(); };
    waitFor(flow->save());
    EXPECT_EQ(bills()[0].payments, (Payments{{"cash", 1500}})) << "the app owes nothing for it";
    screen.told();

    // An empty choice means going on without naming anybody, which differs from having no answer
    // at all. A cart put aside loses its app, so the message gives its name and order number for
    // choosing it again.
    screen.customer = CustomerChoice{};
    const auto aside = openWith({teaDish});
    aside->edit(&Cart::withPlatform, app);
    waitFor(aside->saveForLater());
    EXPECT_EQ(screen.told(), "Save cart for\nCart saved for later. Choose Zomato #77 again when you bill it.");
    add(aside, teaDish);
    aside->edit(&Cart::withPlatform, app);
    waitFor(aside->sendToKitchen());
    EXPECT_EQ(heard(), "KOT #2 sent · bill it from Saved carts. Choose Zomato #77 again when you bill it.");
}

// Follows a table from the KOT to the last bill. Saving a KOT empties its cart, so a second save
// has nothing to send and stays silent.
TEST_F(BillFlows, ATableIsServedAndBilled)
{
    VirtualPrinter printer;
    connect(printer);
    const auto kot = open({.mode = TableKot{.tableId = "T1", .title = "Table 1"}});
    add(kot, teaDish);
    add(kot, coffeeDish);
    waitFor(kot->save());
    EXPECT_EQ(heard(), "KOT #1 sent · Table 1");
    EXPECT_EQ(paper(printer, 1), "KOT #1");
    waitFor(kot->save());
    EXPECT_EQ(screen.told(), "") << "nothing is left to send";

    const SeenTable table{"T1", "Table 1", orderOn("T1")};
    EXPECT_EQ(table.order.by.name, "Om");
    // A split bill gets its lines from the table's unbilled ones, here the tea. The bill for the
    // rest starts from an order read anew, so it finds just the coffee, 2000.
    const auto split = open({.mode = TableBill{.table = table, .lines = table.order.unbilledLines().first(1), .split = true}});
    waitFor(split->save());
    EXPECT_EQ(screen.told(), "Saved INV-001 · Table 1");

    QString billed;
    const auto rest = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}, .onBilled = [&](const QString &id) { billed = id; }}});
    EXPECT_EQ(rest->totals().total, 2000);
    waitFor(rest->save());
    EXPECT_EQ(bills().size(), 2);
    EXPECT_FALSE(billed.isEmpty());
    // The table is free once nothing on it is unbilled. A table that still appeared here would
    // look occupied after its guests have paid.
    EXPECT_TRUE(till->run([](Tx &tx) { return runningTables(tx, "R1"); }).isEmpty());
}

// The others shared that dish, and may have their bill already.
TEST_F(BillFlows, WhoeverTakesADishOffASplitBillHearsWhereItIsDue)
{
    // Two KOTs with line ids of their own keep the teas apart; under one id the split could not
    // take the first line without the other.
    for (const char *line : {"L1", "L2"})
        waitFor(till->get<BillingService>()->sendKot(cafe, "T1", {tea(2, line)}, {"U1", "Om"}));
    const SeenTable table{"T1", "Table 1", orderOn("T1")};
    waitFor(open({.mode = TableBill{.table = table, .lines = table.order.unbilledLines().first(1), .split = true}})->save());
    // Takes half a tea off the split bill on each call: 2, 1.5, 1 and 0.5 remain. So one bill can
    // go through the three situations without running empty.
    const auto takeOneOff = [this] {
        screen.told();
        const QList<Bill> saved = bills();
        const Bill part = *std::ranges::find_if(saved, &Bill::partBill);
        const auto flow = open({.mode = EditBill{part}});
        flow->edit(&Cart::setQty, part.lines[0].id, part.lines[0].qty - 0.5);
        waitFor(flow->save());
        return screen.told();
    };
    EXPECT_EQ(takeOneOff(), "Bill INV-001 updated. The dishes taken off are due at T1 again.");
    // The same edit has three outcomes, by the state of the table. It still has dishes to be
    // billed, its other bill is printed and waits for money, or it is paid and gone. In the last
    // case the question goes to the kitchen.
    waitFor(open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}})->secondary());
    EXPECT_EQ(takeOneOff(), "Bill INV-001 updated. The dishes taken off are not on the bill printed for T1: add them there if they are to be paid.");
    const auto printed = till->run([id = orderOn("T1").printed->billId](Tx &tx) { return storedBill(tx, "R1", id); });
    waitFor(open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}, .printed = printed}})->save());
    EXPECT_EQ(takeOneOff(), "Tell the kitchen?\nBill INV-001 updated") << "nobody is left who wants them";
}

// The table has two teas and a coffee from KOT 1. The flow adds a coffee, takes off a tea and
// grants 10 %, so 5500 becomes 4950, rounded to 5000.
TEST_F(BillFlows, ABillThatIsMadeAgainKeepsWhatWasAgreed)
{
    VirtualPrinter printer;
    connect(printer);
    sendKot({tea(2), coffee()});
    const auto bill = [this] {
        const RunOrder order = orderOn("T1");
        const auto printed = order.printed ? std::optional(bills()[0]) : std::nullopt;
        return open({.mode = TableBill{.table = {"T1", "Table 1", order}, .printed = printed}});
    };
    const auto first = bill();
    add(first, coffeeDish);                  // the kitchen gets it once the bill is printed
    first->edit(&Cart::decrement, first->cart().lines[0].id);
    first->edit(&Cart::addAdjust, BillAdjust{.percent = true, .value = 10, .name = "Regular"});
    waitFor(first->secondary());
    EXPECT_EQ(bills()[0].total, 5000);       // ₹15 + ₹20 + ₹20, less 10 %
    // One print sends three slips: the new coffee, the cancelled tea and the bill. Unless the
    // table's order itself changes with it, the tea would be on the next bill again.
    EXPECT_EQ(paper(printer, 3), "KOT #2, CANCELLED KOT #1, Bill No: INV-001 PAYMENT PENDING");
    EXPECT_EQ(orderOn("T1").unbilledLines().size(), 3) << "a tea has left the table";
    EXPECT_EQ(orderOn("T1").unbilledLines()[0].qty, 1);
    till->now += 60'000;
    sendKot({tea()});
    const auto again = bill();
    // A tea ordered after the print joins the bill that is made again, and the 10 % apply to it as
    // well: 7000 less 700. Its KOT has gone out already, so this print brings the bill alone.
    EXPECT_EQ(again->totals().total, 6300);
    waitFor(again->secondary());
    EXPECT_EQ(bills()[0].total, 6300);
    EXPECT_EQ(paper(printer, 1), "Bill No: INV-001 PAYMENT PENDING") << "the kitchen has heard of the tea";
}

TEST_F(BillFlows, APrintedBillKeepsTheOffersOfItsDay)
{
    // Ten minutes before the end of a Friday. The offer is for that weekday, and twenty minutes
    // later it is Saturday by the till's clock.
    till->now = QDateTime(QDate(2027, 1, 15), QTime(23, 50)).toMSecsSinceEpoch();
    workWith(R"({"of": {"o1": {"n": "Friday", "t": "billDiscount", "v": 10, "d": [5]}}})");
    sendKot({tea(2)});
    const auto atTheCounter = openWith({teaDish, teaDish}), atTheTable = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}});
    waitFor(atTheTable->secondary());
    const Bill printed = printedBill();
    waitFor(atTheCounter->secondary());
    EXPECT_EQ(printed.total, 2700);

    till->now += 20 * 60'000;                // they stay for a coffee
    const auto again = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}, .printed = printed}});
    for (const auto &flow : {atTheCounter, again}) {
        // Both bills were printed on Friday, so the coffee gets the discount as well: 5000 less 10
        // % is 4500. Bills begun after midnight pay the full 3000.
        add(flow, coffeeDish);
        EXPECT_EQ(flow->totals().total, 4500);
    }
    EXPECT_EQ(openWith({teaDish, teaDish})->totals().total, 3000) << "of the next guests";
}

// Happy hour ends, the service charge goes up, totals aren't rounded any more and tips aren't asked for while two bills wait for their money.
TEST_F(BillFlows, APrintedBillKeepsWhatWasAgreedWhenTheRulesChange)
{
    const char *const before = R"({"bl": {"ro": "n"}, "of": {"happy": {"n": "Happy hour", "t": "billDiscount", "v": 10}},
                                   "ch": {"s": {"n": "Service", "v": 5.25, "au": 1, "ot": ["billing", "dineIn"]}}})";
    workWith(before);
    sendKot({tea(2)});
    const auto atTheCounter = openWith({teaDish, teaDish}), atTheTable = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}});
    for (const auto &flow : {atTheTable, atTheCounter})
        flow->edit(&Cart::withTip, CartTip{.value = 500});
    // Two teas less 10 % are 2700, and 5.25 % service on that makes ₹28.42, rounded to ₹28. The
    // tip of 500 is kept apart and is no part of the total.
    waitFor(atTheTable->secondary());
    const Bill printed = printedBill();
    waitFor(atTheCounter->secondary());
    EXPECT_EQ(printed.total, 2800) << "₹28.42";

    // Each rule that went into the printed bills is changed at once. A new cart pays 3000 and 10 %
    // service without rounding, while the printed ones have to stay at 2800 even when a customer
    // is entered.
    workWith(R"({"bl": {"ro": "off"}, "tp": {"off": 1}, "of": {"happy": {"n": "Happy hour", "t": "billDiscount", "v": 10, "off": 1}},
                 "ch": {"s": {"n": "Service", "v": 10, "au": 1, "ot": ["billing", "dineIn"]}}})");
    const auto again = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}, .printed = printed}});
    EXPECT_EQ(openWith({teaDish, teaDish})->totals().total, 3300) << "of the next guests";
    for (const auto &flow : {atTheCounter, again}) {
        flow->edit(&Cart::withCustomer, BillCustomer{"asha", "Asha"});
        EXPECT_EQ(flow->totals().total, 2800);
        // A third tea is reckoned by the rules of the print: 4500 less 10 % is 4050, with 5.25 %
        // service ₹42.63, rounded to ₹43. The tip stays on both bills though tips are switched off
        // by now.
        add(flow, teaDish);
        waitFor(flow->save());
    }
    for (const Bill &bill : bills())
        EXPECT_EQ(bill.moneyIn(), (Payments{{"cash", 4300 + 500}})) << "₹42.63 and the tip";
}

// The person picks table 1, and before the order is sent another device moves its guests to table
// 2. The KOT has to follow the guests, so table 2 ends up with both.
TEST_F(BillFlows, ACounterOrderFollowsTheGuestsOfItsTable)
{
    sendKot({tea()});
    const auto tables = tablesProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return tables->isReady() && tables->value().contains("T1"); }));
    const auto flow = openWith({coffeeDish});
    screen.tableId = "T1";
    waitFor(flow->pickType(OrderType::DineIn));
    till->run([](Tx &tx) { queueTableCommand(tx, "R1", "T1", {{"op", "move"}, {"to", "T2"}}, {"U2", "Ravi"}); });
    waitFor(flow->save());
    EXPECT_EQ(orderOn("T2").kots.size(), 2);
}

// Three thousand five hundred less 10 % is 3150, rounded to 3200. A KOT for a table carries no
// discount, so the total shows 3500 while a table is chosen; the discount is set aside and returns
// with clearTable().
TEST_F(BillFlows, ATableGetsTheLinesWithoutDiscounts)
{
    const auto flow = openWith({teaDish, coffeeDish});
    flow->edit(&Cart::addAdjust, BillAdjust{.percent = true, .value = 10, .name = "Regular"});
    EXPECT_EQ(flow->totals().total, 3200);
    screen.tableId = "T1";
    waitFor(flow->pickType(OrderType::DineIn));
    EXPECT_EQ(flow->totals().total, 3500);
    flow->clearTable();
    EXPECT_EQ(flow->totals().total, 3200);
}

// Where a cart is kept depends on what it was for: an order at the counter goes among the saved
// carts, even with a table picked, while a KOT typed for a table waits at that table.
TEST_F(BillFlows, NothingIsLostWhenTheProgramIsClosed)
{
    const auto flow = openWith({teaDish});
    screen.tableId = "T1";
    waitFor(flow->pickType(OrderType::DineIn));
    waitFor(flow->keepForLater());
    ASSERT_EQ(saved().size(), 1);
    EXPECT_EQ(saved()[0].cart.lines, flow->cart().lines);

    const auto kot = open({.mode = TableKot{.tableId = "T1", .title = "Table 1"}});
    add(kot, coffeeDish);
    waitFor(kot->keepForLater());
    EXPECT_EQ(orderOn("T1").held.size(), 1);

    const RunOrder guests = orderOn("T1");
    // The guests are told apart by the table, the number of their order and who began it. With
    // that the KOT finds them after the move; by the table alone it would wait for whoever sits
    // there next.
    const auto more = open({.mode = TableKot{.tableId = "T1", .title = "Table 1", .guests = Guests{"T1", guests.no, guests.by.id}}});
    add(more, coffeeDish);
    till->run([](Tx &tx) { queueTableCommand(tx, "R1", "T1", {{"op", "move"}, {"to", "T2"}}, {"U2", "Ravi"}); });
    waitFor(more->keepForLater());
    EXPECT_EQ(orderOn("T2").held.size(), 2) << "it follows them";
}

TEST_F(BillFlows, WhatATableOrderedLeavesItsBillOnlyWithLeave)
{
    VirtualPrinter printer;
    connect(printer);
    // A cashier with the right to bill and no more. Taking off a tea that the table ordered needs
    // the approval of somebody else, for a print as well as for a payment.
    cafe.role = "cashier";
    cafe.perms = QStringList{"bill"};
    work(cafe);
    sendKot({tea(2), coffee()});
    const auto flow = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}});
    flow->edit(&Cart::decrement, flow->cart().lines[0].id);
    screen.agrees = false;
    waitFor(flow->secondary());
    EXPECT_EQ(screen.told(), "approval");
    EXPECT_EQ(bills().size(), 0);
    screen.agrees = true;
    waitFor(flow->secondary());
    EXPECT_EQ(bills()[0].total, 3500);
    // The cancellation is printed before the bill and names the table. The bill has one tea and
    // one coffee, 3500.
    EXPECT_EQ(paper(printer, 2), "CANCELLED KOT #1, Bill No: INV-001 PAYMENT PENDING");
    EXPECT_TRUE(printedSlips(printer.jobs()[0], 80)[0].text.contains("Table 1")) << "the cook has to know whose it is";
}

TEST_F(BillFlows, AManagerAllowsWhatIsTakenOffBeforeGuestsPay)
{
    cafe.role = "captain";
    cafe.perms = QStringList{"bill"};
    work(cafe);
    sendKot({tea(2), coffee()});
    waitFor(openWith({teaDish, coffeeDish})->sendToKitchen());
    // Both starting points are read once, before the loop begins: a table's order and a saved
    // cart. Neither round disturbs the other, as one bills the table and the other the cart.
    for (const BillStart &start : {BillStart{.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}}, BillStart{.held = saved().value(0)}}) {
        const qsizetype before = bills().size();
        const auto flow = open(start);
        flow->edit(&Cart::remove, flow->cart().lines[0].id);
        Cart wanted = flow->cart();
        screen.told();
        screen.asked.reset();
        screen.agrees = false;
        waitFor(flow->save());
        EXPECT_EQ(screen.told(), "approval");
        EXPECT_FALSE(screen.asked) << "nobody has paid";
        // The letter for line ids is loaded after the flow has opened and may arrive during the
        // save. It is copied over, so that the comparison is about what the person sees.
        wanted.linePrefix = flow->cart().linePrefix;         // this till's, once it is read
        EXPECT_EQ(std::pair(flow->cart(), bills().size()), std::pair(wanted, before));
        screen.agrees = true;
        waitFor(flow->save());
        // Approval comes before the payment, so a refusal costs the guest nothing. Once it is
        // given it holds for the whole save, and it is stored with the change to the order or the
        // cart.
        EXPECT_TRUE(screen.told().starts_with("approval\nSaved INV-")) << "one PIN, one payment";
        EXPECT_EQ(bills().size(), before + 1);
        const auto changes = till->run([&start](Tx &tx) { return pendingOrderChanges(tx, "R1", start.held ? "hold" : "run"); });
        EXPECT_TRUE(std::ranges::any_of(changes, [](const PendingOrderChange &one) { return textAt(one.change, "apv") == u"manager's"; })) << "the owner reads who has allowed it";
    }
}

// The bill comes to 5000, of which 3000 are owed, and a tip of 700 stands beside it. Adding a
// coffee makes 7000. The dialog has to see the customer without this bill's debt, or it would be
// counted twice.
TEST_F(BillFlows, AnEditedBillKeepsItsTipAndItsCredit)
{
    const QList<BillLine> lines{tea(2), coffee()};
    const BillTip tip{.amount = 700, .account = "upi", .split = {{"U2", "Ravi", 700}}};
    const BillContent content{.lines = lines, .customer = BillCustomer{.id = "asha", .name = "Asha"}, .payments = {{"upi", 2000}, {"credit", 3000}}, .tip = tip};
    const Bill bill = waitFor(till->get<BillingService>()->save(cafe, menu, content, {"U1", "Om"}));
    const auto customers = customersProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return customers->value().find("asha")->balance == 3000; }));

    const auto flow = open({.mode = EditBill{bill}});
    EXPECT_EQ(flow->title(), "Edit INV-001");
    add(flow, coffeeDish);
    screen.pays = [](const PaymentRequest &request) { return paymentResultOf("credit", {}, {}, request.total); };
    waitFor(flow->save());
    EXPECT_EQ(screen.asked->paid, bill.payments) << "without the tip, which stays";
    EXPECT_EQ(screen.asked->customer->balance, 0) << "without this bill she owes nothing";
    EXPECT_FALSE(screen.asked->allowTip) << "change that is kept would take the place of the tip that was paid";
    EXPECT_EQ(screen.told(), "Bill INV-001 updated");
    EXPECT_EQ(bills()[0].total, 7000);
    EXPECT_EQ(bills()[0].tip, tip);
}

// Also on accounts that take no payments here. The person confirms what the dialog begins with.
TEST_F(BillFlows, AnEditLeavesMoneyWhereItCameIn)
{
    till->run([](Tx &tx) {
        saveAccount(tx, "R1", {.id = "upi", .kind = AccountKind::Upi, .name = "UPI"});
        saveAccount(tx, "R1", {.id = "ravi", .kind = AccountKind::Rider, .name = "Cash with Ravi"});
        saveAccount(tx, "R1", {.id = "old", .kind = AccountKind::Upi, .name = "Old UPI", .archived = true});
    });
    const auto accounts = moneyAccountsProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return accounts->isReady() && accounts->value().contains("old"); }));
    screen.pays = [](const PaymentRequest &request) { return PaymentDraft(request).result(); };
    // The bill starts with 3000 on one account. With less to pay, the money goes back where it
    // came from; with more, an account that still takes payments gets the difference, while the
    // others keep their 3000 and cash takes the 1500.
    const struct { const char *account; double qty; Payments now; } cases[] = {
        {"upi", 3, {{"upi", 4500}}},
        {"ravi", 1, {{"ravi", 1500}}}, {"ravi", 2, {{"ravi", 3000}}}, {"ravi", 3, {{"ravi", 3000}, {"cash", 1500}}},
        {"old", 1, {{"old", 1500}}}, {"old", 2, {{"old", 3000}}}, {"old", 3, {{"old", 3000}, {"cash", 1500}}},
    };
    for (const auto &[account, qty, now] : cases) {
        const Bill bill = waitFor(till->get<BillingService>()->save(cafe, menu, {.lines = {tea(2)}, .payments = {{account, 3000}}}, {"U1", "Om"}));
        const auto flow = open({.mode = EditBill{bill}});
        flow->edit(&Cart::setQty, flow->cart().lines[0].id, qty);
        // One of the cases leaves the quantity at the two teas already billed. The note makes sure
        // that there is a change to save there, too.
        flow->edit(&Cart::setNote, "corrected");
        waitFor(flow->save());
        EXPECT_EQ(till->run([&](Tx &tx) { return storedBill(tx, "R1", bill.id)->payments; }), now) << account << qty;
    }
}

// The gateway refunds nothing by itself.
TEST_F(BillFlows, WhoeverEditsABillPaidOnlineReadsWhatIsToBeRefunded)
{
    till->run([](Tx &tx) { saveAccount(tx, "R1", {.id = "online", .name = "Razorpay"}); });
    const auto accounts = moneyAccountsProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return accounts->isReady() && accounts->value().contains("online"); }));
    // In the first case the bill keeps 1500 of the 3000 paid online, so the gateway has to return
    // the rest. In the second the guest got 1500 in cash, and nothing is left to refund there.
    const std::pair<Payments, const char *> cases[] = {{{{"online", 1500}}, "Bill INV-001 updated · Refund due ₹15 by Razorpay"},
                                                       {{{"online", 3000}, {"cash", -1500}}, "Bill INV-002 updated"}};
    for (const auto &[payments, told] : cases) {
        Bill bill = waitFor(till->get<BillingService>()->save(cafe, menu, {.lines = {tea(2)}, .payments = {{"online", 3000}}}, {"U1", "Om"}));
        // The online payment is written straight into the stored bill, as if the gateway had
        // reported it. The flow opened next needs it to know which money can't be returned by the
        // till.
        bill.onlinePayments = {{"pay1", 3000, "razorpay", "online"}};
        till->run([&bill](Tx &tx) { putBill(tx, "R1", bill); });
        const auto flow = open({.mode = EditBill{bill}});
        flow->edit(&Cart::decrement, flow->cart().lines[0].id);
        screen.pays = [&payments](const PaymentRequest &) { return PaymentResult{.payments = payments}; };
        waitFor(flow->save());
        EXPECT_EQ(screen.told(), told);
    }
}

// A dish of ₹200 is given back in cash.
TEST_F(BillFlows, AnEditTakesOneThingAfterTheOther)
{
    workWith(R"({"ly": {"on": 1}})");
    // A negative balance is money the customer has paid in ahead. The bill over 100000 uses up
    // those 30000 and takes 70000 by UPI, with a tip of 5000 on top.
    till->run([](Tx &tx) { adjustCustomer(tx, "R1", "asha", -30000, ""); });
    const auto customers = customersProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return customers->isReady() && customers->value().find("asha")->balance == -30000; }));
    const BillTip tip = *billTip(5000, {{"U1", "Om"}}, "upi");
    QList<BillLine> lines{tea(), coffee()};
    lines[0].price = 80000, lines[1].price = 20000;
    const auto billing = till->get<BillingService>();
    const Bill bill = waitFor(billing->save(cafe, menu, {.lines = lines, .customer = BillCustomer{"asha", "Asha"}, .payments = {{"credit", 30000}, {"upi", 70000}}, .tip = tip},
                                            {"U1", "Om"}));
    ASSERT_EQ(std::pair(bill.walletUsed, bill.loyalty), std::pair(30000LL, std::optional(BillPoints{.earned = 50})));
    ASSERT_TRUE(spinUntil([&] { return customers->value().find("asha")->balance == 0; }));

    const auto flow = open({.mode = EditBill{bill}});
    flow->edit(&Cart::remove, "L2");
    // Without the dish the bill is 80000, so 20000 go back, and the person chooses cash for it. A
    // negative amount to collect is thus a refund.
    screen.pays = [](const PaymentRequest &request) {
        PaymentDraft draft(request);
        draft.account = "cash";
        EXPECT_EQ(draft.toCollect(), -20000);
        return draft.result();
    };
    waitFor(flow->save());
    const Bill now = bills()[0];
    // The bill shows what the guest has paid in the end, so the refund lowers the UPI part to
    // 50000. The points follow the new total, 40 instead of 50, while the prepaid money and the
    // tip stay as they were.
    EXPECT_EQ(now.payments, (Payments{{"credit", 30000}, {"upi", 50000}}));
    EXPECT_EQ(std::tuple(now.walletUsed, now.loyalty, now.tip), std::tuple(30000LL, std::optional(BillPoints{.earned = 40}), std::optional(tip)));
    const auto balances = [&] {
        return till->run([](Tx &tx) {
            return std::tuple(recordWith<MoneyAccount>(tx, "R1", "upi")->balance, recordWith<MoneyAccount>(tx, "R1", "cash")->balance, recordWith<Customer>(tx, "R1", "asha")->balance);
        });
    };
    // The accounts tell how the money really moved: UPI still holds 70000 and the tip, and 20000
    // have left the cash. Cancelling returns 55000 by UPI, tip included, and puts the 30000 back
    // on the customer's balance.
    EXPECT_EQ(balances(), std::tuple(75000LL, -20000LL, 0LL));
    EXPECT_EQ(waitFor(billing->cancel(cafe, now, {}, {"U1", "Om"}, "")), (Payments{{"credit", 30000}, {"upi", 55000}}));
    EXPECT_EQ(balances(), std::tuple(20000LL, -20000LL, -30000LL));
}

// Half of the 3000 is owed. When one tea is taken off, the debt of 1500 goes first, so the money
// that came by UPI stays and nobody has to hand anything back.
TEST_F(BillFlows, WhatIsOwedGoesDownFirstAndTheRestIsNotOwedInstead)
{
    const BillContent content{.lines = {tea(2)}, .customer = BillCustomer{"asha", "Asha"}, .payments = {{"credit", 1500}, {"upi", 1500}}};
    const Bill bill = waitFor(till->get<BillingService>()->save(cafe, menu, content, {"U1", "Om"}));
    const auto customers = customersProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return customers->isReady() && customers->value().find("asha")->balance == 1500; }));
    const auto flow = open({.mode = EditBill{bill}});
    flow->edit(&Cart::setQty, flow->cart().lines[0].id, 1);
    screen.pays = [](const PaymentRequest &request) { return PaymentDraft(request).result(); };
    waitFor(flow->save());
    EXPECT_EQ(bills()[0].payments, (Payments{{"upi", 1500}}));
}

TEST_F(BillFlows, AnEditKeepsTheRoundingAndTheOffersOfThen)
{
    const auto set = [this](const Offer &offer, const char *rounding) {
        cafe.settings = {{"bl", {{"ro", rounding}}}, {"of", {{"free", writeJson(offer.toJson())}}}};
        work(cafe);
    };
    const Offer free{.id = "free", .name = "Free coffee", .type = OfferType::FreeItem, .minBill = 30, .items = {"coffee"}};
    Offer paused = free;
    // The offer is paused and its minimum raised from 30 to 900, and rounding is switched off.
    // Either change alone would alter the total if the edit went by the settings of now.
    paused.active = false, paused.minBill = 900;
    set(free, "n");
    Dish halfRupee = teaDish;
    halfRupee.price = 3350;
    const auto flow = openWith({halfRupee, coffeeDish});
    waitFor(flow->save());
    // The tea costs 3350 here and the free coffee adds and takes off 2000. Rounding makes 3400 of
    // it, so the difference between the two rounding rules shows.
    ASSERT_EQ(bills()[0].total, 3400);

    set(paused, "off");
    const auto editing = open({.mode = EditBill{bills()[0]}});
    EXPECT_EQ(editing->totals().total, 3400);
    const QString coffee = editing->cart().lines[1].id;
    // Removing the coffee has to remove the offer that made it free, and undoing has to restore
    // both. Otherwise the discount of 2000 would come off the tea.
    const Undo undo = removeLine(editing, editing->cart().lines[1]);
    EXPECT_EQ(editing->totals().total, 3400) << "it was free";
    undo();
    EXPECT_EQ(editing->cart().adjusts, bills()[0].adjusts);
    editing->edit(&Cart::remove, coffee);
    waitFor(editing->save());
    EXPECT_EQ(bills()[0].payments, (Payments{{"cash", 3400}}));
    EXPECT_TRUE(bills()[0].adjusts.isEmpty());
}

// Without internet: the server would have settled the bill by now.
TEST_F(BillFlows, AnOrderThatWasPaidAheadStaysPaid)
{
    const auto billing = till->get<BillingService>();
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    const Bill bill = waitFor(billing->save(cafe, menu, {.lines = {tea(3)}, .type = OrderType::Delivery, .customer = BillCustomer{"asha", "Asha"}}, {"U1", "Om"}, {.payLater = true, .delivery = delivery}));
    // The payment ahead is recorded, but the bill stays unpaid here. The edit has to count these
    // 4500 as paid, so that of 6000 for four teas just 1500 are left to go on credit.
    waitFor(billing->deliveryPrepaid(cafe, bill, {"upi", 4500}, {"U1", "Om"}));
    const auto flow = open({.mode = EditBill{bill}});
    flow->edit(&Cart::setQty, flow->cart().lines[0].id, 4);
    screen.pays = [](const PaymentRequest &request) {
        PaymentDraft draft(request);
        draft.account = "credit";
        return draft.result();
    };
    waitFor(flow->save());
    EXPECT_EQ(std::pair(bills()[0].status, bills()[0].payments), std::pair(BillStatus::Credit, Payments{{"upi", 4500}, {"credit", 1500}}));
    EXPECT_EQ(till->run([](Tx &tx) { return deliveriesNow(tx, "R1").all()[0].due; }), 0) << "the rider takes nothing";
}

TEST_F(BillFlows, WhoeverEditsADeliveryHearsWhatGoesBackOfThePaymentAhead)
{
    const auto billing = till->get<BillingService>();
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    const Bill bill = waitFor(billing->save(cafe, menu, {.lines = {tea(3)}, .type = OrderType::Delivery}, {"U1", "Om"}, {.payLater = true, .delivery = delivery}));
    // The guest paid 4000 of 4500 ahead, and the order shrinks to 3000. The dialog is told of the
    // 4000 and begins with the account they came in on, so the 1000 that are too much leave from
    // there.
    waitFor(billing->deliveryPrepaid(cafe, bill, {"upi", 4000}, {"U1", "Om"}));
    const auto flow = open({.mode = EditBill{bill}});
    flow->edit(&Cart::setQty, flow->cart().lines[0].id, 2);
    screen.pays = [](const PaymentRequest &request) { return paymentResultOf(*request.initialAccount, {}, {}, request.total); };
    waitFor(flow->save());
    EXPECT_EQ(std::pair(screen.asked->paid, screen.asked->total), std::pair(Payments{{"upi", 4000}}, 3000LL));
    EXPECT_EQ(bills()[0].payments, (Payments{{"upi", 3000}}));
}

TEST_F(BillFlows, ADeliveryThatIsFetchedAndThenBroughtAfterAllCostsWhatItDid)
{
    const BillContent content{.lines = {tea(2)}, .adjusts = {deliveryChargeAdjust(3000)}, .type = OrderType::Delivery, .payments = {{"cash", 6000}}};
    waitFor(till->get<BillingService>()->save(cafe, menu, content, {"U1", "Om"}));
    // The rounds edit one and the same bill, one after the other. The charge of 3000 disappears
    // with the first change of type and returns with the last, so the bill has to remember it in
    // between.
    for (const auto &[type, total] : {std::pair(OrderType::Takeaway, 3000LL), std::pair(OrderType::DineIn, 3000LL), std::pair(OrderType::Delivery, 6000LL)}) {
        const auto flow = open({.mode = EditBill{bills()[0]}});
        waitFor(flow->pickType(type));
        waitFor(flow->save());
        EXPECT_EQ(std::pair(bills()[0].type, bills()[0].total), std::pair(type, total));
    }
    const auto flow = open({.mode = EditBill{bills()[0]}});
    // Taken off by hand before the types change, the charge must not return with the delivery. The
    // bill remembers who removed it and not just that it is gone.
    flow->edit(&Cart::removeAdjustAt, 0);
    waitFor(flow->pickType(OrderType::Takeaway));
    waitFor(flow->pickType(OrderType::Delivery));
    EXPECT_EQ(flow->totals().total, 3000) << "it was taken off by hand";
}

TEST_F(BillFlows, OurRidersTakeItToTheCustomer)
{
    workWith(R"({"dl": {"on": 1, "min": 10000, "otp": 1, "pay": "u"}})");
    // This screen has fields for riders. The save asks for the customer first, then about the
    // minimum of 10000, which a tea for 1500 doesn't reach, and stores nothing until both are
    // answered.
    const auto flow = open({.ownDeliveryUi = true});
    add(flow, teaDish);
    waitFor(flow->pickType(OrderType::Delivery));
    EXPECT_EQ(flow->saveLabel(), "Save delivery");
    EXPECT_EQ(flow->secondaryLabel(), std::nullopt);
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Deliver to\n! Pick the customer to deliver to");
    screen.customer = CustomerChoice{Customer{.id = "asha", .name = "Asha", .phone = "9876543210", .address = "12 MG Road\nIndiranagar"}};
    screen.agrees = false;
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Deliver to\nDeliver anyway?") << "it is below the minimum order";
    screen.agrees = true;
    // The customer was picked in the attempt before and is not asked for again. Payment ahead is
    // chosen, but as the scripted sheet pays nothing, the rider still has 1500 to collect and the
    // bill stays unpaid.
    flow->setDelivery({.pay = DeliveryPay::Prepaid, .rider = Actor{"U2", "Ravi"}, .landmark = "temple"});
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Deliver anyway?\nSaved INV-001 · Token T001 · to Ravi\nprepaid INV-001");

    const Deliveries deliveries = till->run([](Tx &tx) { return deliveriesNow(tx, "R1"); });
    ASSERT_EQ(deliveries.size(), 1);
    const Delivery &delivery = deliveries.all()[0];
    EXPECT_EQ(delivery.address, "12 MG Road, Indiranagar");
    EXPECT_EQ(delivery.landmark, "temple");
    EXPECT_EQ(delivery.handoverCode->size(), 4);
    EXPECT_EQ(delivery.due, 1500);
    EXPECT_EQ(bills()[0].status, BillStatus::Unpaid);
    EXPECT_TRUE(flow->cart().isEmpty());
    // The rider and the landmark belong to the delivery just saved. Left in place, they would pass
    // to the next guest.
    EXPECT_EQ(flow->delivery().rider, std::nullopt);
}

TEST_F(BillFlows, RidersAskForACodeWhereCustomersCanReadIt)
{
    const struct {
        std::optional<QString> site;         // nothing: this device hasn't heard whether there is one
        int writes = 0;                      // messages to the customer
        bool hasCode = true;
    } cases[] = {{{}}, {"cafe"}, {"", 1}, {"", 0, false}};
    // Deliveries pile up in one database, so the codes are counted over the rounds: 1, 2, 3 and 3
    // again. The round that stores nothing about the site has to come first, because the later
    // ones write it down for good.
    int coded = 0;
    for (const auto &one : cases) {
        workWith(one.writes ? R"({"dl": {"on": 1, "otp": 1, "wa": 1}})" : R"({"dl": {"on": 1, "otp": 1}})");
        if (one.site)
            till->run([&](Tx &tx) { storeSiteSlug(tx, "R1", *one.site); });
        const auto flow = open({.cart = Cart{.type = OrderType::Delivery, .customer = BillCustomer{.id = "asha", .name = "Asha"}}, .ownDeliveryUi = true});
        add(flow, teaDish);
        waitFor(flow->save());
        const Deliveries deliveries = till->run([](Tx &tx) { return deliveriesNow(tx, "R1"); });
        coded += one.hasCode;
        EXPECT_EQ(std::ranges::count_if(deliveries.all(), [](const Delivery &delivery) { return delivery.handoverCode.has_value(); }), coded);
    }
}

TEST_F(BillFlows, WhoMayNotLookThroughCustomersStillSaysWhereToDeliver)
{
    cafe.role = "captain";
    cafe.perms = QStringList{"bill"};
    const Customer asha{.id = "asha", .name = "Asha", .phone = "9876543210", .address = "12 MG Road", .location = LatLng{12.9, 77.6}};
    till->run([&](Tx &tx) { saveCustomer(tx, "R1", asha); });
    // A typed address that equals the known one may use the stored position. Another address must
    // come without it, though it is the same customer, and the bill carries the typed one in both
    // cases.
    const struct { const char *typed; bool atHome; } cases[] = {{"12 MG Road", true}, {"Infosys gate 4", false}};
    for (const auto &[typed, atHome] : cases) {
        workWith(R"({"dl": {"on": 1}})");
        Customer named = asha;
        named.address = typed;
        screen.customer = CustomerChoice{named, named.address};
        const auto flow = open({.cart = Cart{.type = OrderType::Delivery}, .ownDeliveryUi = true});
        add(flow, teaDish);
        waitFor(flow->save());
        EXPECT_TRUE(screen.told().starts_with("Deliver to\nSaved INV-"));
        const Bill bill = bills().last();
        const Deliveries deliveries = till->run([](Tx &tx) { return deliveriesNow(tx, "R1"); });
        const Delivery *delivery = deliveries.find(bill.id);
        ASSERT_TRUE(delivery);
        EXPECT_EQ(std::tuple(delivery->address, bill.customer.value().address, delivery->pin.has_value()), std::tuple(QString(typed), QString(typed), atHome))
            << "no map leads home while they are elsewhere";
    }
    // With deliveries switched off in the settings the same type of order asks for no customer:
    // somebody else brings it, and the till only sells it.
    workWith("{}");
    const auto app = open({.cart = Cart{.type = OrderType::Delivery}, .ownDeliveryUi = true});
    add(app, teaDish);
    waitFor(app->save());
    EXPECT_TRUE(screen.told().starts_with("Saved INV-")) << "nobody here brings it";
}

// The cart was saved for later, and they were on duty then.
TEST_F(BillFlows, ARiderWhoHasGoneHomeGetsNoDelivery)
{
    workWith(R"({"dl": {"on": 1}})");
    // The draft still names the rider, but the duty list says they are off. The delivery is stored
    // without them and waits, or it would lie with somebody who isn't there.
    till->run([](Tx &tx) { return putDuty(tx, "R1", {.uid = "U2", .onDuty = false, .name = "Ravi"}); });
    const auto flow = open({.cart = Cart{.type = OrderType::Delivery, .customer = BillCustomer{.id = "asha", .name = "Asha"}}, .delivery = DeliveryDraft{.rider = Actor{"U2", "Ravi"}}, .ownDeliveryUi = true});
    add(flow, teaDish);
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Saved INV-001 · Token T001 · waiting for a rider");
}

// "Please bring it", they call after all.
TEST_F(BillFlows, ATakeawayThatOurRidersBringByNowWaitsForOne)
{
    workWith(R"({"dl": {"on": 1}})");
    const auto counter = open({.cart = Cart{.type = OrderType::Takeaway}});
    add(counter, teaDish);
    waitFor(counter->save());
    const auto flow = open({.mode = EditBill{bills()[0]}, .ownDeliveryUi = true});
    screen.customer = CustomerChoice{Customer{.id = "asha", .name = "Asha", .phone = "9876543210", .address = "12 MG Road"}};
    // The takeaway was paid when it was sold, so turning it into a delivery leaves nothing to
    // collect. A new delivery appears, though the bill is an old one that is being edited.
    waitFor(flow->pickType(OrderType::Delivery));
    waitFor(flow->save());
    const Deliveries deliveries = till->run([](Tx &tx) { return deliveriesNow(tx, "R1"); });
    ASSERT_EQ(deliveries.size(), 1) << screen.told();
    const Delivery &delivery = deliveries.all()[0];
    EXPECT_EQ(std::tuple(delivery.status, delivery.address, delivery.due), std::tuple(DeliveryStatus::Waiting, std::optional<QString>("12 MG Road"), 0LL));
}

// Which has no fields for riders.
TEST_F(BillFlows, ADeliverySavedOnAPhoneIsOneAtTheDesktopToo)
{
    workWith(R"({"dl": {"on": 1, "bands": [[5, 3000]], "pay": "u"}})");
    const Cart cart{.type = OrderType::Delivery, .customer = BillCustomer{.id = "asha", .name = "Asha"}};
    const auto phone = open({.cart = cart, .ownDeliveryUi = true});
    add(phone, teaDish);
    waitFor(phone->saveForLater());
    ASSERT_EQ(saved().size(), 1);
    // Opened without the rider fields. The saved cart itself has to say that it is a delivery of
    // the cafe's own, and how it is paid comes from the settings.
    const auto desktop = open({.held = saved().first()});
    EXPECT_EQ(desktop->saveLabel(), "Save delivery");
    waitFor(desktop->save());
    const Deliveries deliveries = till->run([](Tx &tx) { return deliveriesNow(tx, "R1"); });
    ASSERT_EQ(deliveries.size(), 1) << "somebody brings it";
    EXPECT_EQ(deliveries.all()[0].pay, DeliveryPay::Prepaid);
}

// Saved to be fetched, or at a desktop that can't say what the way costs.
TEST_F(BillFlows, WhatAPhoneMakesADeliveryOfIsOneEverywhere)
{
    // Restaurant and customer share one position, so the way falls into the first band and costs
    // 3000. The desktop knows no price for it; the phone adds it when the type is picked.
    workWith(R"({"rp": {"loc": [18.5, 73.8]}, "dl": {"on": 1, "cb": [100, 3000]}})");
    till->run([](Tx &tx) { saveCustomer(tx, "R1", {.id = "asha", .name = "Asha", .location = LatLng{18.5, 73.8}}); });
    const auto customers = customersProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return customers->value().find("asha") != nullptr; }));
    for (const OrderType before : {OrderType::Takeaway, OrderType::Delivery}) {
        const auto desktop = open({.cart = Cart{.type = before}.addPriced(tea()).withCustomer(BillCustomer{.id = "asha", .name = "Asha"})});
        waitFor(desktop->saveForLater());
        const auto phone = open({.held = saved()[0], .ownDeliveryUi = true});
        waitFor(phone->pickType(OrderType::Delivery));
        waitFor(phone->saveForLater());
        // The desktop opens what the phone has saved and must keep both the charge and the
        // delivery. Saving it removes the cart from the saved ones, so the next round starts
        // clean.
        const auto again = open({.held = saved()[0]});
        EXPECT_EQ(again->saveLabel(), "Save delivery");
        EXPECT_EQ(deliveryChargeOn(again->cart().adjusts), 3000);
        waitFor(again->save());
    }
}

// Else it would wait for its bill for ever.
TEST_F(BillFlows, AWebsiteOrderIsDeliveredThoughNoOthersAre)
{
    const Cart cart{.type = OrderType::Delivery, .customer = BillCustomer{.id = {}, .name = "Ananya"}};
    // The settings say nothing of deliveries here. The id of the web order is enough to make one,
    // and the customer has a name but no id of their own.
    const auto flow = open({.cart = cart, .delivery = DeliveryDraft{.webOrderId = "W1"}, .ownDeliveryUi = true});
    add(flow, teaDish);
    waitFor(flow->save());
    const Deliveries deliveries = till->run([](Tx &tx) { return deliveriesNow(tx, "R1"); });
    ASSERT_EQ(deliveries.size(), 1);
    EXPECT_EQ(deliveries.all()[0].webOrderId, "W1");
}

// A waiter has typed it wrong.
TEST_F(BillFlows, ACorrectedNumberIsOnTheBillOfWhoeverIsServed)
{
    const Customer typed{.id = "meena", .name = "Mina", .phone = "9876500000", .address = "12 MG Road"}, right{.id = "meena", .name = "Meena", .phone = "9876543210", .address = "21 MG Road"};
    till->run([&](Tx &tx) { saveCustomer(tx, "R1", typed); });
    const auto customers = customersProvider(till->providers, "R1");
    const auto correct = [&](const Customer &now) {
        till->run([&](Tx &tx) { saveCustomer(tx, "R1", now); });
        ASSERT_TRUE(spinUntil([&] { const Customer *known = customers->value().find("meena"); return known && known->name == now.name; }));
    };
    // The local variable hides the fixture's open(), hence this->open further down. The copy of
    // the cart is made before the correction, so the second flow starts with the wrong number and
    // has to put it right by itself.
    const auto open = openWith({teaDish});
    open->edit(&Cart::withCustomer, billCustomerOf(typed));
    const Cart aside = open->cart();
    correct(right);
    for (const auto &flow : {open, this->open({.held = HeldCart{.id = "h", .cart = aside}})}) {
        ASSERT_TRUE(spinUntil([&] { return flow->cart().customer == billCustomerOf(right); }));
        waitFor(flow->secondary());
        EXPECT_EQ(printedBill().customer, billCustomerOf(right));
        // The cancelled bill is out of the way for the next round, where printedBill() must find
        // the other flow's.
        waitFor(till->get<BillingService>()->cancel(cafe, printedBill(), {}, {"U1", "Om"}, "mistake"));
    }
}

TEST_F(BillFlows, ASavedTakeawayThatIsBroughtAfterAllPaysForThat)
{
    workWith(R"({"rp": {"loc": [18.5, 73.8]}, "dl": {"on": 1, "cb": [100, 3000]}})");
    // Saved as a takeaway, so it has no place and no charge. Choosing delivery alone adds nothing;
    // the pin does, since the charge depends on the way.
    const Cart aside = Cart{.type = OrderType::Takeaway}.addPriced(tea());
    const auto flow = open({.held = HeldCart{.id = "h", .cart = aside}, .ownDeliveryUi = true});
    waitFor(flow->pickType(OrderType::Delivery));
    flow->setDelivery({.pin = LatLng{18.5, 73.8}});
    EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), 3000);

    // A device without rider fields takes the cart as it is, charge included. It still has to drop
    // the 3000 when the guest fetches the order after all.
    const auto again = open({.held = HeldCart{.id = "h", .cart = flow->cart()}});          // at a device that has no fields for it
    waitFor(again->pickType(OrderType::Takeaway));
    EXPECT_EQ(deliveryChargeOn(again->cart().adjusts), 0);
}

// They were asked for it, and the next guest was served meanwhile.
TEST_F(BillFlows, ASavedDeliveryPaysOnceItsPlaceIsKnown)
{
    workWith(R"({"rp": {"loc": [18.5, 73.8]}, "dl": {"on": 1, "cb": [100, 3000]}})");
    // Saves a delivery without a charge, for one of two reasons: its place is unknown, or it was
    // known and somebody took the charge off. Both carts look alike in their adjusts, so the
    // reason has to be saved, too.
    const auto isSaved = [this](bool isTakenOff) {
        const auto flow = open({.cart = Cart{.type = OrderType::Delivery}.addPriced(tea()).withCustomer(BillCustomer{.id = "asha", .name = "Asha"}), .ownDeliveryUi = true});
        if (isTakenOff) {
            flow->setDelivery({.pin = LatLng{18.5, 73.8}});
            flow->edit(&Cart::removeAdjustAt, 0);
        }
        EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), 0);
        waitFor(flow->saveForLater());
        return saved()[0];
    };
    for (const bool isTakenOff : {false, true}) {
        const auto flow = open({.held = isSaved(isTakenOff), .ownDeliveryUi = true});
        flow->setDelivery({.pin = LatLng{18.5, 73.8}});
        // Once the place is known, the first cart gets its 3000. The second stays at nothing, as a
        // new pin doesn't revoke what was agreed.
        EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), isTakenOff ? 0 : 3000);
    }
}

TEST_F(BillFlows, APickedPlaceIsOneCustomers)
{
    workWith(R"({"dl": {"on": 1}})");
    const auto flow = open({.ownDeliveryUi = true});
    waitFor(flow->pickType(OrderType::Delivery));
    // The loop moves from customer to customer. A pin set before a change belongs to the one
    // before and goes, except in the first round, where no customer was there yet. Entering the
    // same customer again keeps it, also for two who have a name and no id.
    for (const BillCustomer &next : {BillCustomer{"asha", "Asha"}, {"om", "Om"}, {"", "Ravi"}, {"", "Joseph"}}) {
        flow->setDelivery({.pin = LatLng{18.5, 73.8}});
        flow->edit(&Cart::withCustomer, next);
        EXPECT_EQ(flow->drop().pin.has_value(), next.name == u"Asha") << "nobody rides to the one before with it";
        flow->setDelivery({.pin = LatLng{18.5, 73.8}});
        flow->edit(&Cart::withCustomer, next);
        EXPECT_TRUE(flow->drop().pin);
    }
}

// Both tills may add to it at once, and go on without hearing of each other: no two dishes have one id.
TEST_F(BillFlows, WhatIsAddedToTheSavedCartOfAnotherTillIsNumberedAsOurs)
{
    const auto flow = open({.held = HeldCart{.id = "h", .cart = {.lines = {tea(1, "C1")}, .linePrefix = "C", .nextLineNo = 2}}});
    // The till's own letter arrives shortly after opening and replaces that of the other till. The
    // count goes on at 2, so the new line is A2 beside the C1 that is there.
    ASSERT_TRUE(spinUntil([&] { return flow->cart().linePrefix == u"A"; }));
    add(flow, coffeeDish);
    EXPECT_EQ(flow->cart().lines.last().id, "A2");
}

// Follows a saved cart through several visits. The cart stores which lines the kitchen has, and
// each send compares against these: unchanged lines send nothing, a new tea makes an add-on, a
// removed dish makes a cancellation.
TEST_F(BillFlows, TheKitchenGetsOnlyWhatIsNewOfASavedCart)
{
    VirtualPrinter printer;
    connect(printer);
    waitFor(openWith({teaDish, coffeeDish})->sendToKitchen());
    EXPECT_EQ(heard(), "KOT #1 sent · bill it from Saved carts");
    ASSERT_EQ(saved().size(), 1);
    EXPECT_EQ(saved()[0].kitchen, saved()[0].cart.lines);

    auto flow = open({.held = saved()[0]});
    waitFor(flow->sendToKitchen());
    EXPECT_EQ(screen.told(), "The kitchen already has everything on this cart");
    add(flow, teaDish);
    waitFor(flow->sendToKitchen());
    EXPECT_EQ(heard(), "KOT #2 sent · bill it from Saved carts");

    flow = open({.held = saved()[0]});
    // A table would get the whole order as a new KOT and the kitchen would cook it twice, so the
    // change of type is refused.
    waitFor(flow->pickType(OrderType::DineIn));
    EXPECT_EQ(screen.told(), "The kitchen already has this order. Bill it here as it is.");
    flow->edit(&Cart::remove, flow->cart().lines[0].id);
    waitFor(flow->sendToKitchen());
    EXPECT_EQ(screen.told(), "PIN");
    EXPECT_EQ(heard(), "Kitchen updated · bill it from Saved carts");
    EXPECT_EQ(paper(printer, 3), "KOT #1, ADD-ON KOT #1 KOT #2, CANCELLED KOT #1");

    // Billing the cart prints no more KOTs, as the kitchen knows it all. The bill lists both KOT
    // numbers, and the saved cart goes with the sale.
    flow = open({.held = saved()[0]});
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Saved INV-001 · Token T001");
    EXPECT_EQ(bills()[0].kotNos, (QList<qint64>{1, 2}));
    EXPECT_EQ(saved().size(), 0);
}

// The guest has another wish altogether by the time they pay.
TEST_F(BillFlows, TheKitchenMakesWhatReplacesAllOfASavedCart)
{
    VirtualPrinter printer;
    connect(printer);
    // The original dish is gone from the cart by the time it is billed, so not one line is left
    // that the kitchen knows. The save still has to cancel KOT 1 as well as send the coffee.
    waitFor(openWith({teaDish})->sendToKitchen());
    const auto flow = open({.held = saved()[0]});
    flow->edit(&Cart::remove, flow->cart().lines[0].id);
    add(flow, coffeeDish);
    waitFor(flow->save());
    EXPECT_EQ(paper(printer, 3), "KOT #1, ADD-ON KOT #2, CANCELLED KOT #1");
}

TEST_F(BillFlows, TheKitchenCooksASavedCartOnce)
{
    waitFor(openWith({teaDish})->sendToKitchen());
    // Ten minutes make the sent tea count as cooking. After the bill it keeps that stage; if its
    // KOT time were lost, it would show as new beside the coffee and be made again.
    till->now += 10 * 60'000;
    const auto flow = open({.held = saved()[0]});
    add(flow, coffeeDish);
    waitFor(flow->save());
    EXPECT_EQ(onKitchenDisplay(), "1 Tea Cooking, 1 Coffee New");
}

// An edit may only put right what was billed.
TEST_F(BillFlows, TheKitchenMakesWhatIsAddedToASavedBillIfItIsTold)
{
    VirtualPrinter printer;
    connect(printer);
    auto flow = openWith({teaDish});
    waitFor(flow->pickType(OrderType::Takeaway));
    waitFor(flow->save());
    cookAll();
    screen.told();

    flow = open({.mode = EditBill{bills()[0]}});
    // Raises the tea from one to two after the first is ready. The display has to split the line:
    // the ready one stays ready and the second is new, together with the coffee.
    flow->edit(&Cart::increment, flow->cart().lines[0].id);
    add(flow, coffeeDish);
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Tell the kitchen?\nBill INV-001 updated");
    EXPECT_EQ(paper(printer, 1), "ADD-ON KOT #1 KOT #2");
    EXPECT_EQ(onKitchenDisplay(), "1 Tea Ready, 1 Tea New, 1 Coffee New");

    cookAll();
    // This time the kitchen is not told, so the third tea counts as served and nothing appears as
    // new. The change of type alone leaves the stages of the earlier lines as they are.
    screen.agrees = false;
    flow = open({.mode = EditBill{bills()[0]}});
    flow->edit(&Cart::increment, flow->cart().lines[0].id);
    flow->edit(&Cart::withType, OrderType::DineIn);
    waitFor(flow->save());
    EXPECT_EQ(onKitchenDisplay(), "1 Tea Ready, 1 Tea Ready, 1 Tea Served, 1 Coffee Ready") << "they eat it here after all";
}

TEST_F(BillFlows, WhatIsAddedToASavedBillIsTakenForNoOtherDish)
{
    const auto edit = [this](const Bill &bill, auto change) {
        const auto flow = open({.mode = EditBill{bill}});
        change(flow);
        waitFor(flow->save());
    };
    const auto addCoffee = [](const std::shared_ptr<BillFlow> &flow) { add(flow, coffeeDish); };
    const auto flow = open();
    // Lines must begin with the till's own letter here, as the test is about ids that might be
    // used twice.
    ASSERT_TRUE(spinUntil([&] { return flow->cart().linePrefix == "A"; })) << "the letter of this till";
    add(flow, teaDish);
    add(flow, coffeeDish);
    waitFor(flow->pickType(OrderType::Takeaway));
    waitFor(flow->save());
    cookAll();
    // The ready coffee is removed and another one added by a later flow. If the new line got the
    // old id, the display would take it for the ready one and nobody would make it.
    edit(bills()[0], [](const std::shared_ptr<BillFlow> &flow) { flow->edit(&Cart::remove, flow->cart().lines[1].id); });
    edit(bills()[0], addCoffee);
    EXPECT_EQ(onKitchenDisplay(), "1 Tea Ready, 1 Coffee New") << "they want one after all";

    // The table orders reach the till through KOTs, and the lines sent have the same id at both
    // tables. Adding a coffee to each bill must not make the two look like one.
    for (const QString table : {"T1", "T2"}) {
        waitFor(till->get<BillingService>()->sendKot(cafe, table, {tea()}, {"U1", "Om"}));
        waitFor(open({.mode = TableBill{.table = {table, table, orderOn(table)}}})->save());
        const QList<Bill> all = bills();
        edit(*std::ranges::find(all, table, &Bill::tableId), addCoffee);
    }
    EXPECT_EQ(onKitchenDisplay(), "1 Tea Ready, 1 Coffee New, 1 Tea New, 1 Coffee New, 1 Tea New, 1 Coffee New");
    // Looks at the changes still waiting to be sent. None may appear as the same dish billed
    // twice, which is what equal line ids on different bills could lead to.
    till->run([](Tx &tx) {
        const std::vector<OutboxRow> waiting = pendingChangesOf(tx, "R1", {"order"});
        std::vector<const OutboxRow *> taken;
        for (const OutboxRow &change : waiting)
            taken.push_back(&change);
        EXPECT_EQ(billedTwice(tx, "R1", taken), QStringList());
    });
}

// An emptied cart is not an order that is gone: the kitchen is still cooking it. Leaving asks
// whether to cancel; refused, the saved cart stays, and agreed to, it takes a PIN and then
// disappears.
TEST_F(BillFlows, AnOrderThatTheKitchenHasIsCancelledWithLeave)
{
    waitFor(openWith({teaDish})->sendToKitchen());
    const auto flow = open({.held = saved()[0]});
    waitFor(flow->clearCart());
    screen.told();
    screen.agrees = false;
    EXPECT_FALSE(waitFor(flow->confirmLeave()));
    EXPECT_EQ(screen.told(), "Cancel this order?");
    EXPECT_EQ(saved().size(), 1);
    screen.agrees = true;
    EXPECT_TRUE(waitFor(flow->confirmLeave()));
    EXPECT_EQ(screen.told(), "Cancel this order?\nPIN\nOrder cancelled");
    EXPECT_EQ(saved().size(), 0);
}

TEST_F(BillFlows, TheKitchenHearsOfACancelledOrderWhoseSavedCartIsGone)
{
    waitFor(openWith({teaDish})->sendToKitchen());
    const HeldCart held = saved()[0];
    const auto flow = open({.held = held});
    waitFor(flow->clearCart());
    // Another device has removed the saved cart while it is open here, emptied. Sending it first
    // asks whether to go on at all, and then cancels at the kitchen what nobody will fetch.
    till->run([&](Tx &tx) { removeHeldCart(tx, HeldPlace::of(cafe), held.id); });
    screen.told();
    waitFor(flow->sendToKitchen());
    EXPECT_EQ(screen.told(), "Go on with this cart?\nCancel this order?\nPIN\nOrder cancelled");
}

// The saved cart has to record that the charge was removed. Without that, opening it again would
// add the automatic 10 % anew.
TEST_F(BillFlows, AChargeThatWasTakenOffStaysOffOnceTheKitchenHasTheCart)
{
    workWith(R"({"ch": {"s": {"n": "Service", "v": 10, "au": 1, "ot": ["billing"]}}})");
    const auto flow = openWith({teaDish});
    ASSERT_EQ(flow->cart().adjusts.size(), 1);
    flow->edit(&Cart::removeAdjustAt, 0);
    waitFor(flow->sendToKitchen());
    EXPECT_EQ(open({.held = saved()[0]})->cart().adjusts.size(), 0);
}

// A tea takes 0.1 and a coffee 0.15 of the milk. Two teas are with the kitchen and claim 0.2 of
// the 0.35, so one coffee is just possible and the second is short.
TEST_F(BillFlows, StockIsShortForWhatIsStillToBeCooked)
{
    till->run([](Tx &tx) { count(tx, "R1", {{"milk", 0.35}}, ""); });
    const auto stock = inventoryProvider(till->providers, "R1");
    ASSERT_TRUE(spinUntil([&] { return stock->isReady() && stock->value().find("milk")->qty == 0.35; }));
    waitFor(openWith({teaDish, teaDish})->sendToKitchen());
    const auto flow = open({.held = saved()[0]});
    EXPECT_EQ(flow->stockNotes().size(), 0);
    add(flow, coffeeDish);
    EXPECT_EQ(flow->stockNotes().size(), 0) << "just enough";
    add(flow, coffeeDish);
    const CartNote note{"Only 0.35 l Milk left", true};
    // The note stands at the last line, the one that doesn't fit any more, and gives the counted
    // stock. The teas get no note, though their milk hasn't been booked yet.
    EXPECT_EQ(flow->stockNotes(), (QHash<QString, CartNote>{{flow->cart().lines.last().id, note}})) << "the kitchen has the tea";
    waitFor(flow->secondary());
    ASSERT_TRUE(spinUntil([&] { return stock->value().find("milk")->qty < 0; }));
    // After the print the stock is below zero, because all four drinks are booked. No line is
    // still to be cooked, so there is nothing to warn about.
    EXPECT_EQ(flow->stockNotes().size(), 0) << "they have what they need";
    till->run([](Tx &tx) { count(tx, "R1", {{"milk", 99.5}}, ""); });
}

// Clearing the cart must not start the line numbers over. With the id of the two teas, a single
// coffee would look to the kitchen like a change of that line.
TEST_F(BillFlows, TheKitchenKnowsTheLinesOfAClearedCart)
{
    waitFor(openWith({teaDish, teaDish})->sendToKitchen());
    const auto flow = open({.held = saved()[0]});
    waitFor(flow->clearCart());
    add(flow, coffeeDish);
    EXPECT_NE(flow->cart().lines[0].id, saved()[0].kitchen[0].id) << "two teas would become one coffee";
}

// Another till has taken up the same saved cart.
TEST_F(BillFlows, ASavedCartThatIsGoneIsNotBilledUnasked)
{
    workWith(R"({"bl": {"shc": 1}})");
    waitFor(openWith({teaDish})->sendToKitchen());
    const HeldCart held = saved()[0];
    const auto flow = open({.held = held});
    till->run([&](Tx &tx) { removeHeldCart(tx, HeldPlace::of(cafe), held.id); });
    // When the program loses focus, the open cart is stored for safety, and it is taken back when
    // the focus returns. It was removed by another till before, so it must not remain among the
    // saved ones after this.
    emit qGuiApp->applicationStateChanged(Qt::ApplicationInactive);
    EXPECT_EQ(saved().size(), 1);
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
    EXPECT_EQ(saved().size(), 0) << "it is not back among them";
    screen.told();
    screen.agrees = false;
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Go on with this cart?");
    EXPECT_EQ(bills().size(), 0);

    // Now the person goes on, and saving for later makes a new saved cart of it. Its removal
    // during the payment is the second moment at which the flow has to look.
    screen.agrees = screen.takesLong = true;
    screen.customer = CustomerChoice{};
    waitFor(flow->saveForLater());
    EXPECT_EQ(saved().size(), 1);
    const auto again = open({.held = saved()[0]});
    launch("save", again->save());
    ASSERT_TRUE(spinUntil([&] { return screen.dialog != nullptr; }));
    till->run([&, id = saved()[0].id](Tx &tx) { removeHeldCart(tx, HeldPlace::of(cafe), id); });
    screen.agrees = false;
    screen.told();
    screen.dialog->answer({});
    ASSERT_TRUE(spinUntil([&] { return !screen.said.isEmpty(); }));
    // The cart is checked again after the dialog closes and before the bill is written. A check at
    // the start alone would bill these dishes twice.
    EXPECT_EQ(screen.told(), "Go on with this cart?") << "it was billed while these guests paid";
    EXPECT_EQ(bills().size(), 0);
}

// A colleague has opened the same saved cart on another device, and sends more of it to the kitchen.
TEST_F(BillFlows, AnOpenSavedCartFollowsWhatOthersMakeOfIt)
{
    workWith(R"({"bl": {"shc": 1}})");
    waitFor(openWith({teaDish})->sendToKitchen());
    const HeldCart held = saved()[0];
    const auto changes = [&] { return till->run([](Tx &tx) { return pendingChangeCount(tx); }); };
    const qint64 before = changes();
    // Opening a saved cart and leaving it must queue no change; a needless write could replace
    // what a colleague has just changed.
    EXPECT_TRUE(waitFor(open({.held = held})->confirmLeave()));
    EXPECT_EQ(changes(), before) << "nothing was changed";

    auto flow = open({.held = held});
    add(flow, teaDish);
    const auto addCoffee = [&] {
        // Plays the colleague: reads the saved cart from the database, adds a coffee and sends it
        // to the kitchen. The flow here has a tea of its own by then, so the two versions have to
        // be merged into three lines.
        HeldCart more = saved()[0];
        more.cart = more.cart.add(coffee());
        till->run([&](Tx &tx) { sendHeldCart(tx, HeldPlace::of(cafe), more); });
    };
    screen.told();
    addCoffee();
    ASSERT_TRUE(spinUntil([&] { return flow->cart().lines.size() == 3; }));
    EXPECT_EQ(screen.told(), "Added on another device: 1 × Coffee");
    // Losing and regaining focus writes the merged cart and not the version the flow was opened
    // with, so the colleague's coffee survives.
    emit qGuiApp->applicationStateChanged(Qt::ApplicationInactive);
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
    EXPECT_TRUE(spinUntil([&] { return saved()[0].cart.lines.size() == 3; }));
    EXPECT_TRUE(waitFor(flow->confirmLeave()));
    EXPECT_EQ(saved()[0].cart.lines.size(), 3);
    // The kitchen has the first tea and the colleague's coffee. The tea added here is on the cart
    // and still unsent.
    EXPECT_EQ(saved()[0].kitchen.size(), 2);

    flow = open({.held = saved()[0]});
    screen.takesLong = true;
    screen.told();
    launch("save", flow->save());
    ASSERT_TRUE(spinUntil([&] { return screen.dialog != nullptr; }));
    // The coffee arrives while the guest pays for less than is on the cart now. The payment is
    // dropped with a message, and the next save bills two teas and two coffees, 7000.
    addCoffee();
    screen.dialog->answer({});
    ASSERT_TRUE(spinUntil([&] { return !screen.said.isEmpty(); }));
    EXPECT_EQ(screen.told(), "! Added on another device: 1 × Coffee. Check the cart and go on.") << "these guests would have paid too little";
    EXPECT_EQ(bills().size(), 0);
    screen.takesLong = false;
    waitFor(flow->save());
    EXPECT_EQ(bills().value(0).total, 7000);
    EXPECT_EQ(saved().size(), 0);

    waitFor(openWith({teaDish})->sendToKitchen());
    flow = open({.held = saved()[0]});
    // Here the cart disappears because it was billed elsewhere and nothing was added here. Leaving
    // says nothing and must not write the cart back.
    till->run([&, gone = saved()[0]](Tx &tx) { removeHeldCart(tx, HeldPlace::of(cafe), gone.id, gone); });
    screen.told();
    EXPECT_TRUE(waitFor(flow->confirmLeave()));
    EXPECT_EQ(screen.told(), "");
    EXPECT_EQ(saved().size(), 0) << "it is billed, and stays so";
}

TEST_F(BillFlows, ASavedCartThatTheKitchenGotMeanwhileIsNotCookedForATableAgain)
{
    workWith(R"({"bl": {"shc": 1}})");
    // The coffee is saved but unknown to the kitchen, so a table may still be chosen. Once another
    // device sends it, the flow has to give the table up and sell at the counter, or a KOT for
    // table 1 would have it cooked again.
    till->run([this](Tx &tx) { putHeldCart(tx, HeldPlace::of(cafe), {.cart = Cart().add(coffee())}); });
    const auto flow = open({.held = saved()[0]});
    screen.tableId = "T1";
    waitFor(flow->pickType(OrderType::DineIn));
    ASSERT_TRUE(flow->table());
    till->run([this, held = saved()[0]](Tx &tx) { sendHeldCart(tx, HeldPlace::of(cafe), held); });
    EXPECT_TRUE(spinUntil([&] { return !flow->table(); }));
    waitFor(flow->save());
    EXPECT_EQ(bills().size(), 1);
    EXPECT_TRUE(till->run([](Tx &tx) { return runningTables(tx, "R1"); }).isEmpty());
}

// A stock count meanwhile has found it gone already.
TEST_F(BillFlows, WhatASavedCartTakesLeavesTheShelfWithItsKots)
{
    workWith(R"({"bl": {"shc": 1}})");
    screen.customer = CustomerChoice{};
    constexpr qint64 minute = 60'000;
    const qint64 opened = till->now;
    // Moves the clock on and opens the saved cart, if wanted with one more dish. The times add up
    // over the calls: 60, 185 and 190 minutes after the beginning.
    const auto later = [&](int minutes, const std::optional<Dish> &more) {
        till->now += minutes * minute;
        const auto flow = open({.held = saved()[0]});
        if (more)
            add(flow, *more);
        return flow;
    };
    waitFor(openWith({teaDish})->sendToKitchen());
    waitFor(later(60, coffeeDish)->sendToKitchen());
    // The second tea is put on the cart at minute 185 but not sent. It goes to the kitchen with
    // the bill at minute 190, and that is the time its milk counts.
    waitFor(later(125, teaDish)->saveForLater());
    EXPECT_EQ(saved()[0].sentAt(), opened);
    waitFor(later(5, {})->save());
    EXPECT_EQ(onKitchenDisplay(), "1 Tea Served, 1 Tea New, 1 Coffee Cooking");

    QMap<qint64, double> milk;               // by the minute
    till->run([&](Tx &tx) {
        // Adds up the milk by the minute it was taken. All of it belongs to the one bill, but each
        // part carries the time of its KOT, so a stock count in between is not charged with it
        // again.
        for (const OutboxRow &row : pendingChangesOf(tx, "R1", {"stock"}, "Bill INV-001"))
            milk[(needWhole(operationIn(row), "at") - opened) / minute] += *numberOf(operationIn(row).at("lines").as_array()[0].as_array()[1]);
    });
    EXPECT_EQ(milk, (QMap<qint64, double>{{0, 0.1}, {60, 0.15}, {190, 0.1}}));
}

// The cart is put aside for somebody. Without an answer to the question for whom, nothing is
// stored; with one, the name is saved and the counter is free.
TEST_F(BillFlows, ACartIsPutAsideForSomebody)
{
    const auto flow = openWith({teaDish});
    waitFor(flow->saveForLater());
    EXPECT_EQ(screen.told(), "Save cart for");
    EXPECT_EQ(saved().size(), 0);
    screen.customer = CustomerChoice{Customer{.id = "asha", .name = "Asha"}};
    waitFor(flow->saveForLater());
    EXPECT_EQ(screen.told(), "Save cart for\nCart saved for later");
    ASSERT_EQ(saved().size(), 1);
    EXPECT_EQ(saved()[0].cart.customer->name, "Asha");
    EXPECT_TRUE(flow->cart().isEmpty());
}

TEST_F(BillFlows, ASavedCartIsBilledAfterARestart)
{
    screen.customer = CustomerChoice{};
    auto flow = openWith({teaDish, coffeeDish});
    flow->edit(&Cart::setNote, "window seat");
    waitFor(flow->saveForLater());
    // The flow has to go before the till it was opened with is destroyed. What comes back
    // afterwards is from the file alone.
    flow.reset();
    restart();
    ASSERT_EQ(saved().size(), 1);
    flow = open({.held = saved()[0]});
    EXPECT_EQ(flow->cart().note, "window seat");
    add(flow, teaDish);
    // The kitchen hasn't seen this cart, so a second tea may join the first in one line. That
    // makes 3000 and 2000 in two lines.
    EXPECT_EQ(flow->cart().lines.size(), 2) << "it joins the tea that is there";
    waitFor(flow->save());
    EXPECT_EQ(bills()[0].total, 5000);
    EXPECT_EQ(saved().size(), 0);
}

// Undoing a clear restores the cart exactly. Once a dish of the next guest is in it, the same undo
// must do nothing, or two orders would be mixed.
TEST_F(BillFlows, AClearedCartComesBackUnlessAnotherOrderHasBegun)
{
    const auto flow = openWith({teaDish, coffeeDish});
    const Cart cart = flow->cart();
    waitFor(flow->clearCart());
    EXPECT_EQ(screen.told(), "Clear this cart?\nCart cleared");
    EXPECT_TRUE(flow->cart().isEmpty());
    screen.undo();
    EXPECT_EQ(flow->cart(), cart);
    waitFor(flow->clearCart());
    add(flow, teaDish);
    screen.undo();
    EXPECT_EQ(flow->cart().lines.size(), 1);
}

TEST_F(BillFlows, WhatWasTakenOffComesBackToItsPlace)
{
    const auto flow = openWith({teaDish, coffeeDish});
    flow->edit(&Cart::addAdjust, BillAdjust{.percent = true, .value = 10, .name = "Staff"});
    const Cart cart = flow->cart();
    // The position given for the adjust is wrong on purpose: it is found by what it is, as the
    // list may have changed since it was drawn.
    const Undo line = removeLine(flow, cart.lines[0]), adjust = removeAdjust(flow, 7, cart.adjusts[0]);
    EXPECT_EQ(flow->totals().total, 2000);
    // Removing what is no longer there gives an empty undo, so a double tap offers nothing to take
    // back.
    EXPECT_FALSE(removeLine(flow, cart.lines[0]) || removeAdjust(flow, 0, cart.adjusts[0]));
    // Each undo runs twice. The second time must not add a second copy, and line and discount have
    // to return to their old places for the carts to be equal.
    for (const Undo &undo : {line, adjust, line, adjust})
        undo();
    EXPECT_EQ(flow->cart(), cart);

    const BillAdjust points{.source = AdjustSource::Points, .value = 340, .name = "340 points"}, fewer{.source = AdjustSource::Points, .value = 100, .name = "100 points"};
    flow->edit(&Cart::addAdjust, points);
    // Both are removed, and then fewer points are entered. Undoing the old points does nothing,
    // because points are already on the cart, while the discount returns ahead of them.
    const Undo discount = removeAdjust(flow, 0, cart.adjusts[0]), all = removeAdjust(flow, 0, points);
    flow->edit(&Cart::addAdjust, fewer);
    all();                               // a bill takes points once
    discount();
    EXPECT_EQ(flow->cart().adjusts, (QList{cart.adjusts[0], fewer}));

    // The number is typed after the app was taken off the cart, so it has nowhere to go and must
    // not bring the app back. With an app, 50 digits are cut to 40.
    setPlatformOrderNo(*flow, {.id = "z", .name = "Zomato"}, "7");
    EXPECT_EQ(flow->cart().platform, std::nullopt);
    flow->edit(&Cart::withPlatform, BillPlatform{.id = "z", .name = "Zomato"});
    setPlatformOrderNo(*flow, {.id = "z", .name = "Zomato"}, QString(50, '7'));
    EXPECT_EQ(flow->cart().platform->orderNo.size(), 40);
}

TEST_F(BillFlows, LeavingAsksOnlyWhereSomethingWouldBeLost)
{
    // An empty cart may simply be left. A filled one leads to a question with three ends: stay,
    // discard, or hold it. With hold the answer is no, as the flow saves the cart and closes the
    // screen itself.
    EXPECT_TRUE(waitFor(open()->confirmLeave()));
    const auto flow = openWith({teaDish});
    EXPECT_FALSE(waitFor(flow->confirmLeave()));
    screen.leaving = HoldOrDiscard::Discard;
    EXPECT_TRUE(waitFor(flow->confirmLeave()));
    screen.leaving = HoldOrDiscard::Hold;
    screen.customer = CustomerChoice();
    EXPECT_FALSE(waitFor(flow->confirmLeave())) << "the flow closes the screen itself";
    EXPECT_EQ(screen.bills, 1);
    EXPECT_EQ(saved().size(), 1);
    screen.told();

    const auto kot = open({.mode = TableKot{.tableId = "T1", .title = "Table 1"}});
    add(kot, teaDish);
    EXPECT_TRUE(waitFor(kot->confirmLeave()));
    EXPECT_EQ(screen.told(), "Leave this KOT?");

    const auto printed = openWith({teaDish});
    waitFor(printed->secondary());
    screen.told();
    EXPECT_TRUE(waitFor(printed->confirmLeave()));
    EXPECT_EQ(screen.told(), "INV-001 is waiting for payment. Take it from Orders.");
    const Cart asPrinted = printed->cart();
    // Four ways to alter a printed bill. Each round starts from the cart as it was printed, which
    // counts as unchanged, and each change alone has to be enough for a question.
    const std::function<void()> changes[] = {
        [&] { add(printed, teaDish); },
        [&] { printed->edit(&Cart::withCustomer, BillCustomer{"asha", "Asha"}); },
        [&] { printed->edit(&Cart::setNote, "PO 7"); },
        [&] { printed->edit(&Cart::withTip, CartTip{.value = 500}); },
    };
    for (const auto &change : changes) {
        printed->setCart(asPrinted);
        EXPECT_EQ(printed->unsavedChanges(), "");
        change();
        EXPECT_NE(printed->unsavedChanges(), "") << "the window's closing asks, too";
        EXPECT_TRUE(waitFor(printed->confirmLeave()));
        EXPECT_EQ(screen.told(), "Leave this bill?\nINV-001 is waiting for payment. Take it from Orders.");
    }
    printed->setCart(asPrinted);
    printed->edit(&Cart::withTip, CartTip{.percent = true, .value = 10});
    // Printing stores the bill with its tip, and from then on this cart is what changes are
    // measured against.
    waitFor(printed->secondary());
    EXPECT_EQ(printed->unsavedChanges(), "") << "it is printed with its tip";
}

TEST_F(BillFlows, WhatWasBegunIsFinishedWithoutItsScreen)
{
    waitFor(openWith({teaDish})->sendToKitchen());
    auto flow = open({.held = saved()[0]});
    launch("save", flow->save());
    // The payment is answered at once here, so the guest has paid when the screen goes. The bill
    // has to be written to its end and the saved cart removed with it.
    ASSERT_TRUE(spinUntil([&] { return screen.asked.has_value(); }));
    flow.reset();
    ASSERT_TRUE(spinUntil([&] { return bills().size() == 1; }));
    EXPECT_EQ(saved().size(), 0) << "it can't be billed again";

    flow = openWith({teaDish});
    screen.takesLong = true;
    launch("save", flow->save());
    // The other case: the dialog is still open when the screen goes. An answer that comes after
    // that must lead to no bill.
    flow.reset();
    screen.dialog->answer({});
    spinOnce();
    EXPECT_EQ(bills().size(), 1) << "nobody has paid";
    EXPECT_EQ(screen.bills, 1);
}

TEST_F(BillFlows, ACartSurvivesThatTheTillIsClosedWhileThePersonIsElsewhere)
{
    const auto turnTo = [](Qt::ApplicationState state) { emit qGuiApp->applicationStateChanged(state); };
    const auto flow = openWith({teaDish});
    // The cart is stored when the focus goes and once more when the window is hidden, this time
    // with the coffee. It has to replace the first copy and not stand beside it.
    turnTo(Qt::ApplicationInactive);
    add(flow, coffeeDish);
    turnTo(Qt::ApplicationHidden);
    ASSERT_EQ(saved().size(), 1);
    EXPECT_EQ(saved()[0].cart.lines.size(), 2);
    turnTo(Qt::ApplicationActive);
    EXPECT_EQ(saved().size(), 0);
    EXPECT_EQ(flow->cart().lines.size(), 2);
}

// A waiter types a KOT and looks into another app, in which the phone ends this one.
TEST_F(BillFlows, WhatWasTypedForATableWaitsThereFromTheNextStart)
{
    const auto savedAt = [&] {
        // A table without an entry counts as having nothing held. The rounds use one table and
        // what is held there piles up, so each round compares with its own beginning.
        const TableStates tables = till->run([](Tx &tx) { return runningTables(tx, "R1"); });
        return tables.contains("T4") ? std::get<RunningTable>(tables["T4"]).order.held.size() : 0;
    };
    // The three ends of a round: the person returns and then leaves the KOT, the program is ended
    // while in the background, or it is closed while it saves. The first leaves nothing behind.
    enum { ComesBack, IsKilled, Closes };
    for (const int end : {ComesBack, IsKilled, Closes}) {
        const auto before = savedAt();
        auto kot = open({.mode = TableKot{.tableId = "T4", .title = "Table 4"}});
        add(kot, teaDish);
        emit qGuiApp->applicationStateChanged(Qt::ApplicationInactive);
        if (end == ComesBack)
            emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
        EXPECT_EQ(savedAt(), before) << "a colleague would send it, too";
        if (end == Closes)
            launch("closing", kot->keepForLater());      // only what it gives to the database at once is still stored
        kot.reset();
        restart();
        // Two runs overlap after the start. What was typed may reach the table just once, so the
        // count grows by one and not by two.
        auto twice = saveTypedForLater(till->providers, cafe);
        waitFor(saveTypedForLater(till->providers, cafe));
        waitFor(std::move(twice));
        EXPECT_EQ(savedAt(), before + (end != ComesBack));
    }
}

TEST_F(BillFlows, PaperFollowsTheSettings)
{
    VirtualPrinter printer;
    connect(printer);
    // A sale without a kitchen slip takes no KOT number, while token and bill numbers go on: the
    // third sale is KOT 1 with token T003, and the fourth bill is INV-004.
    struct { const char *choice; qsizetype slips; const char *paper; } cases[] = {
        {"b", 1, "Bill No: INV-001"}, {"n", 0, ""}, {"k", 2, "KOT #1, TOKEN T003"}, {"bk", 3, "KOT #2, TOKEN T004, Bill No: INV-004"},
    };
    for (const auto &c : cases) {
        cafe.settings["bl"] = JsonObject{{"sv", c.choice}};
        work(cafe);
        waitFor(openWith({teaDish})->save());
        EXPECT_EQ(paper(printer, c.slips), c.paper) << c.choice;
    }
    const auto flow = openWith({teaDish});
    waitFor(flow->secondary());
    EXPECT_EQ(paper(printer, 3), "KOT #3, TOKEN T005, Bill No: INV-005 PAYMENT PENDING");
    add(flow, coffeeDish);
    flow->edit(&Cart::remove, flow->cart().lines[0].id);
    waitFor(flow->secondary());
    // A changed reprint sends the new coffee first, then the cancellation, then the bill, with the
    // bill's number unchanged.
    EXPECT_EQ(paper(printer, 3), "ADD-ON KOT #3 KOT #4, CANCELLED KOT #3, Bill No: INV-005 PAYMENT PENDING");
}

// The till dies at any moment after a payment: the bill is there once, with its money, and can be printed.
TEST_F(BillFlows, AKillBetweenPaymentAndPrintCostsNothing)
{
    workWith(R"({"bl": {"sv": "bk"}})");
    VirtualPrinter printer;
    // The printer takes no jobs, so the slips of these sales are still waiting when the process
    // dies. The till itself is closed, as the child works on its database file.
    printer.stall();
    connect(printer);
    till.reset();
    QStringList told;
    for (int round = 0; round < 5; ++round) {
        QProcess process;
        startChild(process, "seller", {folder.filePath("tillora.sqlite")});
        const qsizetype enough = told.size() + 2;
        const auto read = [&] { told << QString::fromUtf8(process.readAll()).split('\n', Qt::SkipEmptyParts); };
        // Waits until two more bills were announced, or ten seconds pass without a word. What was
        // written between the last read and the kill is collected afterwards, or it would be
        // missing from the count.
        while (told.size() < enough && process.waitForReadyRead(10'000))
            read();
        process.kill();
        process.waitForFinished();
        read();
    }
    restart();
    const QList<Bill> stored = bills();
    ASSERT_GE(stored.size(), told.size());
    // A bill may be stored and its message lost, once for each of the five kills. The reverse, a
    // message without a stored bill, fails the check before this one.
    EXPECT_LE(stored.size(), told.size() + 5) << "one more each time: saved, and not told any more";
    for (const Bill &bill : stored)
        EXPECT_EQ(bill.status, BillStatus::Paid);

    printer.resume();
    EXPECT_TRUE(spinUntil([&] { return !printer.isBusy(); }));
    // Skips what was left in the queue, so that the reprint is the only slip the next line looks
    // at.
    m_seen = printer.jobs().size();
    waitFor(till->get<PrintActions>()->printBill(cafe, stored.last(), screen.printer, PrintActions::Reprint));
    EXPECT_EQ(paper(printer, 1), "Bill No: " + stored.last().number.toStdString());
}

// The drawer has to open as the very first job, ahead of whatever else is printed, because the
// guest is waiting for change.
TEST_F(BillFlows, CashOpensTheDrawer)
{
    VirtualPrinter printer;
    till->run([address = printer.address()](Tx &tx) {
        storePrinters(tx, "R1", {{.id = "p", .name = "Counter", .role = PrinterRole::Bill, .address = address, .drawerPin = 2}});
    });
    waitFor(openWith({teaDish})->save());
    ASSERT_TRUE(spinUntil([&] { return !printer.jobs().isEmpty() && !printer.isBusy(); }));
    EXPECT_EQ(printer.jobs()[0], EscPos::drawerKick(2));
}

TEST_F(BillFlows, APrinterThatIsOffHoldsUpNoSale)
{
    workWith(R"({"bl": {"sv": "b"}})");
    // Nothing listens on that port, so each print fails. The question about it stays open while
    // three more sales go through, and in the end each of the four bills has its own problem
    // reported.
    till->run([](Tx &tx) { storePrinters(tx, "R1", {{.id = "p", .name = "Counter", .role = PrinterRole::Bill, .address = "127.0.0.1:1"}}); });
    screen.printer->takesLong = true;
    const auto flow = openWith({teaDish});
    waitFor(flow->save());
    ASSERT_TRUE(spinUntil([&] { return screen.printer->dialog != nullptr; })) << "nobody has time for it";
    for (int i = 0; i < 3; ++i) {
        add(flow, teaDish);
        waitFor(flow->save());
    }
    EXPECT_EQ(screen.bills, 4);
    screen.printer->takesLong = false;
    screen.printer->dialog->answer({});
    ASSERT_TRUE(spinUntil([&] { return screen.printer->problems.size() == 4; }));
    EXPECT_EQ(screen.printer->problems.value(3), "Could not print the bill");
}

// Its slip goes out with the food: it asks nobody for money that has come.
TEST_F(BillFlows, APrepaidDeliveryPrintsItsBillOnceItsMoneyWasAskedFor)
{
    VirtualPrinter printer;
    connect(printer);
    workWith(R"({"dl": {"on": 1, "pay": "u"}, "bl": {"sv": "b"}})");
    // Stands in for a screen on which the guest pays at once. The payment is made inside the
    // sheet, so the flow has to wait for the sheet before it prints. The fixture is a member here,
    // so cafe.cafe is the restaurant.
    struct Counter : ScriptedHost {
        BillFlows &cafe;
        bool isPaid = true;

        explicit Counter(BillFlows &cafe) : cafe(cafe) {}
        Task<> showPrepaidSheet(Bill bill) override
        {
            if (isPaid)
                co_await cafe.till->get<BillingService>()->deliveryPrepaid(cafe.cafe, bill, {"upi", bill.total}, {"U1", "Om"});
        }
    } counter(*this);
    counter.customer = CustomerChoice{Customer{.id = "asha", .name = "Asha", .phone = "9876543210"}};
    for (const bool isPaid : {true, false}) {
        counter.isPaid = isPaid;
        const std::shared_ptr<BillFlow> flow = BillFlow::open(till->providers, counter, cafe, {.ownDeliveryUi = true});
        add(flow, teaDish);
        waitFor(flow->pickType(OrderType::Delivery));
        flow->setDelivery({.pay = DeliveryPay::Prepaid});
        waitFor(flow->save());
        // The slip is printed after the sheet is closed: without the reminder if the money has
        // come, with it if not. Printed before, both would ask for the money.
        EXPECT_EQ(paper(printer, 1), isPaid ? "Bill No: INV-001" : "Bill No: INV-002 PAYMENT PENDING");
        if (isPaid)                          // as the account does
            waitFor(till->get<BillingService>()->settle(cafe, printedBill(), {}, {"U1", "Om"}));
    }
}

// T1 has ordered, and the counter is at it, when the menu's tax is put right.
TEST_F(BillFlows, WhatIsNotPrintedYetHasTheTaxOfTheMenu)
{
    // This line is made before taxes are switched on and so carries none, like an order taken
    // earlier. The flow on the table must not rely on what the line says.
    BillLine ordered = lineForDish(teaDish, cafe);
    workWith(R"({"tx": {"on": 1}, "bl": {"ro": "off"}})");
    ordered.id = "L1";
    waitFor(till->get<BillingService>()->sendKot(cafe, "T1", {ordered}, {"U1", "Om"}));
    const auto counter = openWith({teaDish}), app = openWith({teaDish}), table = open({.mode = TableBill{.table = {"T1", "Table 1", orderOn("T1")}}});
    app->edit(&Cart::withPlatform, BillPlatform{.id = "s", .name = "Swiggy", .terms = {.markup = 10}});
    const qint64 before = table->totals().total, inApp = app->totals().total;
    till->run([](Tx &tx) {
        JsonObject stored = parseJsonObject(getDoc(tx, "R1", "menu", "menu")->data);
        Dish tea = teaDish;
        // A rate of 100 % doubles each price, and with rounding off the doubling is exact. So one
        // comparison serves the counter, the table and the app with its markup.
        tea.tax = DishTax{.rate = 100};
        stored["d"].as_object()["tea"] = tea.toJson();
        putDoc(tx, "R1", "menu", "menu", writeJson(stored));
    });
    // The three flows are open and unprinted, so they follow the menu without being touched. The
    // bill that is printed next has the new tax as well.
    EXPECT_TRUE(spinUntil([&] { return table->totals().total == 2 * before && counter->totals().total == 2 * before && app->totals().total == 2 * inApp; }));
    waitFor(table->secondary());
    EXPECT_EQ(printedBill().total, 2 * before);
}

TEST_F(BillFlows, WhatWasTakenOffIsOnTheNextGuestsBillAgain)
{
    // The coffee of 2000 less 10 % is 1800, with 20 % service 2160, rounded to 2200. Taking off
    // either adjust changes that, and its undo has to give the same total again.
    workWith(R"({"of": {"o": {"n": "Weekend", "t": "billDiscount", "v": 10}}, "ch": {"s": {"n": "Service", "v": 20, "au": 1, "ot": ["billing"]}}})");
    const auto flow = openWith({coffeeDish});
    const qint64 total = flow->totals().total;
    const QList<BillAdjust> both = flow->cart().adjusts;
    ASSERT_EQ(both.size(), 2);
    for (const BillAdjust &adjust : both) {
        const Undo undo = removeAdjust(flow, 0, adjust);
        EXPECT_NE(flow->totals().total, total);
        undo();
        EXPECT_EQ(flow->totals().total, total) << adjust.name.toStdString();
    }
    // Three ends for something taken off: the undo of a clear keeps it off, since it is the same
    // guest, while a clear followed by a new dish begins a new guest, who gets both adjusts.
    removeAdjust(flow, 0, both[0]);
    const qint64 less = flow->totals().total;
    waitFor(flow->clearCart());
    screen.undo();
    EXPECT_EQ(flow->totals().total, less) << "cleared by mistake";
    waitFor(flow->clearCart());
    add(flow, coffeeDish);
    EXPECT_EQ(flow->totals().total, total) << "the next guest's";
}

TEST_F(BillFlows, AnEmptiedCartIsTheNextGuestsUnlessItsBillIsPrinted)
{
    workWith(R"({"ch": {"s": {"n": "Service", "v": 20, "au": 1, "ot": ["billing"]}}})");
    const auto flow = openWith({coffeeDish});
    const BillAdjust service = flow->cart().adjusts.value(0);
    removeAdjust(flow, 0, service);
    // Removes the last dish and undoes it at once. The cart was empty for a moment, but the guest
    // is the same, so the service charge has to stay off.
    removeLine(flow, flow->cart().lines[0])();
    EXPECT_EQ(flow->cart().adjusts.size(), 0) << "the dish was removed by mistake";
    flow->clearDish(coffeeDish);
    add(flow, coffeeDish);
    EXPECT_EQ(flow->cart().adjusts, QList{service}) << "the next guest's";

    // After the print an empty cart still belongs to this bill and its guest. Another dish must
    // not bring the charge back; it returns only when it is added by hand, and then once.
    waitFor(flow->secondary());
    removeAdjust(flow, 0, service);
    waitFor(flow->clearCart());
    add(flow, teaDish);
    EXPECT_EQ(flow->cart().adjusts.size(), 0) << "they ordered something else";
    flow->edit(&Cart::addAdjust, service);
    EXPECT_EQ(flow->cart().adjusts, QList{service});
    add(flow, teaDish);
    EXPECT_EQ(flow->cart().adjusts, QList{service}) << "after all";
}

// A guest of the website was told 20, and today it would be nothing.
TEST_F(BillFlows, UndoKnowsWhetherADeliveryIsPaidFor)
{
    workWith(R"({"dl": {"on": 1}})");
    const Cart ordered = Cart{.type = OrderType::Delivery, .customer = BillCustomer{.id = {}, .name = "Ananya"}}.addPriced(tea());
    // The charge of 2000 comes with the web order, and the settings name no charge at all. If it
    // were worked out anew after an undo, it would be lost.
    const auto flow = open({.cart = ordered, .delivery = DeliveryDraft{.webOrderId = "W1", .charge = 2000}, .ownDeliveryUi = true});
    const QList<BillAdjust> charge = flow->cart().adjusts;
    ASSERT_EQ(deliveryChargeOn(charge), 2000);
    // The mistaken removal has to run first, as the second round takes the charge off for good.
    // Both times clearing and undoing must give back the cart as it was left, with the charge or
    // without.
    for (const bool isMistake : {true, false}) {
        const Undo undo = removeAdjust(flow, 0, charge[0]);
        EXPECT_EQ(flow->cart().adjusts.size(), 0);
        if (isMistake)
            undo();
        const QList<BillAdjust> left = flow->cart().adjusts;
        EXPECT_EQ(left.size(), isMistake ? 1 : 0);
        waitFor(flow->clearCart());
        screen.undo();
        EXPECT_EQ(flow->cart().adjusts, left);
    }
}

TEST_F(BillFlows, WhatAColleagueTakesOffASavedCartStaysOff)
{
    workWith(R"({"bl": {"shc": 1}, "ch": {"s": {"n": "Service", "v": 10, "au": 1, "ot": ["billing"]}}})");
    waitFor(openWith({teaDish})->sendToKitchen());
    const auto flow = open({.held = saved()[0]});
    ASSERT_EQ(flow->cart().adjusts.size(), 1);
    HeldCart other = saved()[0];
    const HeldCart seen = other;
    other.cart = other.cart.removeAdjustAt(0).add(coffee());
    // Passes both the changed cart and the one the colleague had started from, so that the
    // difference is known. The charge is missing on purpose and must not be added again when the
    // coffee arrives here.
    till->run([&](Tx &tx) { putHeldCart(tx, HeldPlace::of(cafe), other, seen); });
    ASSERT_TRUE(spinUntil([&] { return flow->cart().lines.size() == 2; }));
    EXPECT_EQ(flow->cart().adjusts.size(), 0);
}

// The till where it is open has changed nothing of it.
TEST_F(BillFlows, ADeliveryChargeThatAColleagueTakesOffStaysOff)
{
    workWith(R"({"bl": {"shc": 1}, "rp": {"loc": [18.5, 73.8]}, "dl": {"on": 1, "cb": [100, 3000]}, "of": {"o": {"n": "Today", "t": "billDiscount", "v": 10}}})");
    Cart cart = Cart{.type = OrderType::Delivery}.addPriced(tea()).withCustomer(BillCustomer{.id = "asha", .name = "Asha"});
    waitFor(open({.cart = cart, .delivery = DeliveryDraft{.pin = LatLng{18.5, 73.8}}, .ownDeliveryUi = true})->saveForLater());
    const HeldCart seen = saved()[0];
    ASSERT_EQ(seen.cart.adjusts.size(), 2);
    // Opened without the rider fields, so this till can't work out the charge itself. Looking and
    // leaving must write nothing, even though the cart has adjusts that are worked out
    // automatically.
    const auto flow = open({.held = seen});
    const auto changes = [&] { return till->run([](Tx &tx) { return pendingChangeCount(tx); }); };
    const qint64 before = changes();
    EXPECT_TRUE(waitFor(open({.held = seen})->confirmLeave()));
    EXPECT_EQ(changes(), before) << "they only looked";
    HeldCart other = seen;
    other.cart = other.cart.removeAdjustAt(other.cart.adjusts.indexOf(deliveryChargeAdjust(3000)));
    till->run([&](Tx &tx) { putHeldCart(tx, HeldPlace::of(cafe), other, seen); });
    EXPECT_TRUE(spinUntil([&] { return deliveryChargeOn(flow->cart().adjusts) == 0; }));
    // The discount of 10 % is left. The colleague took off the delivery charge, and this till has
    // to drop it without touching the offer.
    EXPECT_EQ(flow->cart().adjusts.size(), 1);
}

TEST_F(BillFlows, WhatAColleagueAgreesWithAnotherCustomerHolds)
{
    workWith(R"({"bl": {"shc": 1}, "rp": {"loc": [18.5, 73.8]}, "dl": {"on": 1, "cb": [20, 3000, 500, 6000]}})");
    const Cart cart = Cart{.type = OrderType::Delivery}.addPriced(tea()).withCustomer(BillCustomer{.id = "asha", .name = "Asha"});
    waitFor(open({.cart = cart, .delivery = DeliveryDraft{.pin = LatLng{18.5, 73.8}}, .ownDeliveryUi = true})->saveForLater());
    const HeldCart seen = saved()[0];
    const auto flow = open({.held = seen, .ownDeliveryUi = true});
    EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), 3000);
    HeldCart other = seen;
    // The colleague changes three things at once: the customer, the place, and the charge, which
    // they remove. The farther pin would bring a charge of its own here, and it must not overrule
    // the removal.
    other.cart = other.cart.withCustomer(BillCustomer{.id = "xena", .name = "Xena"}).removeAdjustAt(0);
    other.delivery = DeliveryDraft{.pin = LatLng{18.6, 73.8}, .address = "Far street"};
    till->run([&](Tx &tx) { putHeldCart(tx, HeldPlace::of(cafe), other, seen); });
    ASSERT_TRUE(spinUntil([&] { return flow->cart().customer->id == "xena"; }));
    EXPECT_EQ(flow->delivery(), other.delivery);
    EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), 0) << "it was taken off, though the way is longer now";
}

TEST_F(BillFlows, WhoFetchesASavedDeliveryPaysNobodyForBringingIt)
{
    workWith(R"({"rp": {"loc": [18.5, 73.8]}, "dl": {"on": 1, "cb": [100, 3000]}})");
    Cart aside = Cart{.type = OrderType::Delivery}.addPriced(tea()).withCustomer(BillCustomer{.id = "asha", .name = "Asha"});
    // The agreed 2000 stays when the cart is opened, though the way would cost 3000 by the
    // settings of now. When the guest fetches the order, the charge goes, whatever its amount was.
    aside.adjusts = {deliveryChargeAdjust(2000)};            // it costs more since
    const auto flow = open({.held = HeldCart{.id = "h", .cart = aside, .delivery = DeliveryDraft{.pin = LatLng{18.5, 73.8}}}, .ownDeliveryUi = true});
    EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), 2000);
    waitFor(flow->pickType(OrderType::Takeaway));
    EXPECT_EQ(deliveryChargeOn(flow->cart().adjusts), 0);
}
