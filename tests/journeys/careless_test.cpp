// A till in careless hands, while the network, the printer and another till do as they like. Replays a seed, or tries many:
//     CARELESS_SEED=17 CARELESS_TILLS=20 CARELESS_STEPS=2000 journeys --gtest_filter='Careless*'
#include "core/async/async.h"
#include "cloud/store/restaurants.h"
#include "features/data/data_sync.h"
#include "features/data/restaurant_data_repository.h"
#include "features/offers/offer_models.h"
#include "features/orders/orders_repository.h"
#include "features/selling/billing_service.h"
#include "features/billing/billing_test.h"
#include "features/billing/scripted_host.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/money/money_commands.h"
#include "features/desktop/theme_mode.h"
#include "features/printing/printer_store.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/settings/settings_repository.h"
#include "features/tables/running_tables.h"
#include "journeys/careless_cashier.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/bills_to_open.h"
#include "support/screens/demo_till.h"
#include <QRegularExpression>
#include <QTest>

namespace {

QtMessageHandler tellAsBefore = nullptr;
std::string complaints;                      // of the program, and of Qt about its screens

// A broken network is told in the console too; the test's own platform has neither all fonts, a browser nor sound. On a busy machine a
// tooltip may come due in the moment in which its page goes.
void listen(QtMsgType type, const QMessageLogContext &context, const QString &text)
{
    // Matched anywhere in the text. Whatever else comes as a warning or worse is kept, and live()
    // fails on it after the step in which it came.
    static const QRegularExpression expected("No internet connection|The disk is full|\\(503\\)|unexpected page|took too long|OpenType support missing|"
                                             "WebSocket received but|does not support QPlatformServices|ToolTip: cannot find any window|pa_context_connect");
    if (type != QtDebugMsg && type != QtInfoMsg && !text.contains(expected))
        complaints += text.toStdString() + '\n';
    // Passed on in any case, so the console shows the expected ones too.
    tellAsBefore(type, context, text);
}

// As settings hold it.
template <class Rule>
Json ruleText(const Rule &rule) { return Json(writeJson(rule.toJson())); }

// One random evening: a cashier works at a till with a window, while a second till on the same
// cloud is driven through its services alone. live() alternates the cashier's deeds with events
// from outside and checks the books on the way; at the end all obstacles are removed, and both
// tills must agree with the cloud. The two flags drawn at the start decide which checks can hold,
// and the events that would spoil them are left out.
class Evening {
public:
    explicit Evening(int seed) : m_random(uint(seed)), m_cashier(m_till.till(), seed) { prepare(); }
    void live(int steps);
    QString lastDeeds() { return m_cashier.lastDeeds(); }

private:
    void prepare();
    void somethingHappens();
    void breakNetwork();
    void changeMenu();
    void changeCustomer();
    void changeAccount();
    void changeOffers();
    void orderAtTable();
    void sellElsewhere();
    void changeBillElsewhere();
    void openBill();                         // as the lists of orders and tables do
    void restart();
    void changeRights();
    void fillDisk(bool full);

    void expectBooks(Tx &tx) { EXPECT_EQ(mistakesInBooks(tx, m_id, m_stock), ""); }
    void expectEachOrderOnOneBill(Tx &tx);
    void expectReportedBill();
    void expectAgreement();
    void expectKitchenPaper();

    // Returns a copy, so that it can pick from a temporary list. The list must not be empty, as
    // the remainder would be taken by zero.
    template <class List>
    auto oneOf(const List &list) { return *std::next(std::begin(list), std::ptrdiff_t(m_random() % uint(std::size(list)))); }
    template <class T>
    std::shared_ptr<T> elsewhere() { return m_other.till().providers.get<T>(); }
    const Restaurant &restaurant(DemoTill &till) { return till.till().providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant(); }
    // For work that goes on while the cashier does other things.
    void start(const QString &deed, Task<> work);
    template <class F>
    static auto read(DemoTill &till, F query) { return waitFor(till.till().providers.get<AppDatabase>()->read(query)); }
    static QList<Bill> billsIn(Tx &tx, const QString &id);
    QList<Bill> bills(DemoTill &till) { return read(till, [id = m_id](Tx &tx) { return billsIn(tx, id); }); }

    // Has to come first: members are set up in this order, and the flags below already draw from
    // it. Moving them changes the evening that a seed stands for.
    std::mt19937 m_random;
    const bool m_isAlone = m_random() % 2;                  // no other till sells, so that its own books are whole at any time
    // Implies m_isAlone. The second number is drawn only if the first one said so.
    const bool m_isPrinted = m_isAlone && m_random() % 2;   // all that the kitchen gets
    // The second till is made from the first and shares its cloud, so it has to come after it.
    DemoTill m_till, m_other{&m_till};
    const QString m_id = m_till.demo.restaurantId;
    StockUse m_stock;
    VirtualPrinter m_printer;
    Printers m_printers;
    CarelessCashier m_cashier;
    ScriptedHost m_otherScreen;
    // Keeps the other till's bills open until the evening ends, as their saving may still be going
    // on.
    QList<std::shared_ptr<BillFlow>> m_otherBills;
};

void Evening::prepare()
{
    // What the stock was before any sale; expectBooks() hands it on to be compared with the sales.
    for (const InventoryItem &item : cloud::demoStock())
        m_stock[item.id] = item.qty;
    const cloud::Demo &people = m_till.demo;
    // With paper to count it is the cashier each time; otherwise the owner in half of the
    // evenings.
    const QString seller = m_isPrinted ? people.cashierId : oneOf(std::array{people.ownerId, people.ownerId, people.managerId, people.cashierId});
    // Leaves a setting without a value half of the time, so that evenings differ in what is
    // switched on.
    const auto maybe = [this](Json value) { return m_random() % 2 ? value : Json(); };
    const DeliveryPlatform app{.id = "app", .name = "Quick Bites", .terms = {.commission = 20, .markup = 15}, .accountId = "UPIGPA"};
    const Adjustment packing{.name = "Packing", .amount = Amount::Fixed, .value = 15, .automatic = true, .orderTypes = {OrderType::Takeaway}};
    const JsonObject settings{
        {"bl.sv", m_isPrinted ? oneOf(std::array{"k", "bk"}) : oneOf(std::array{"n", "b", "k", "bk"})},
        {"bl.ro", oneOf(std::array{"off", "n", "up", "dn"})},
        {"bl.cc", maybe(0)}, {"bl.shc", maybe(1)}, {"ly.on", maybe(1)}, {"ly.wo", maybe(1)}, {"ly.ec", maybe(1)}, {"ly.mr", 1},
        {"pf.app", maybe(jsonText(app.toJsonString()))},
        {"of.ten", maybe(ruleText(Offer{.name = "Ten off", .value = 10, .minBill = 300}))},
        {"of.tea", maybe(ruleText(Offer{.name = "Tea for two", .type = OfferType::BuyXGetY, .items = {"DISH53"}}))},
        {"ch.pack", maybe(ruleText(packing))}};
    // Written to the cloud before anybody signs in, so that both tills start from it.
    m_till.cloud.store.transaction([&](Tx &tx) {
        for (const char *customer : {"CUS001", "CUS002", "CUS003"})
            putDoc(tx, m_id, "loy", customer, R"({"p":340,"v":12,"n":1})", {.seq = cloud::nextSeq(tx, m_id)});
        // Grants the cashier more than selling, so that more of the program can be reached.
        cloud::addStaff(tx, m_id, people.cashierId, "cashier", QStringList{"bill", "bill.discount", "bill.edit", "kot.edit", "customers", "menu"});
        cloud::changeSettings(tx, m_id, {{.id = "evening", .at = QDateTime::currentMSecsSinceEpoch(), .patch = settings}});
    });
    m_till.signIn(seller);
    // Both printers are one device. Its jobs mix bills and kitchen slips, which
    // expectKitchenPaper() has to tell apart by their text.
    m_printers = {{.id = "P1", .name = "Counter", .address = m_printer.address()},
                  {.id = "P2", .name = "Kitchen", .role = PrinterRole::Kot, .address = m_printer.address()}};
    // An evening whose paper is counted needs the printers; of the others, one in four goes
    // without.
    if (m_isPrinted || m_random() % 4)
        waitFor(m_till.till().providers.get<PrinterStore>()->save(m_id, m_printers));
    m_other.signIn(m_till.demo.managerId);
    m_till.till().open();
}

void Evening::live(int steps)
{
    // Ends with the first failure, so that the last deeds written are those that led to it.
    for (int step = 1; step <= steps && !testing::Test::HasFailure(); ++step) {
        m_cashier.act();
        // Nobody is signed in any more, so there is no restaurant to go on with, and the checks at
        // the end are left out.
        if (!m_till.till().providers.get<SessionController>()->whoIsSignedIn())
            return;                          // the keyboard leads to signing out, too
        if (m_random() % 8 == 0)
            somethingHappens();
        expectReportedBill();
        // If the other till sells as well, this one's copy may lack some of its sales, and the
        // books would not add up before the end.
        if (step % 20 == 0 && m_isAlone)
            read(m_till, [this](Tx &tx) { expectBooks(tx); });
        // Every hundredth step proves that the keyboard still leads back to selling; giveUp()
        // throws if it doesn't.
        if (step % 100 == 0)
            m_cashier.giveUp();
        EXPECT_EQ(complaints, "");
    }
    m_cashier.giveUp();
    expectAgreement();
    EXPECT_EQ(complaints, "");
}

// Doesn't wait for the work. A refusal is only written down, as with broken networks and stale
// bills it is a proper outcome; what it left behind is checked later.
void Evening::start(const QString &deed, Task<> work)
{
    m_cashier.write("\n(" + deed + ") ");
    launch([this](const QString &problem) { m_cashier.write("(refused: " + problem + ") "); }, std::move(work));
}

void Evening::somethingHappens()
{
    // 0 to 26 are given out below, so opening a bill has the five that remain. Breaking the
    // network and mending it are equally likely.
    switch (m_random() % 32) {
    case 0:
    case 1: return breakNetwork();
    case 2:
    case 3: return m_till.cloud.services.faults.clear();
    // An evening with counted paper neither stops the printer nor fills the disk, so that each
    // slip gets its chance to be printed.
    case 4: return m_isPrinted ? m_printer.resume() : m_printer.stall();
    case 5: return m_printer.resume();
    case 6: return fillDisk(!m_isPrinted);
    case 7:
    case 8: return fillDisk(false);
    case 9:
    case 10: return changeMenu();
    case 11: return changeCustomer();
    case 12: return changeAccount();
    case 13: return changeOffers();
    case 14: return changeRights();
    case 15:
    case 16:
    case 17: return orderAtTable();
    case 18:
    case 19: return sellElsewhere();
    case 20: return changeBillElsewhere();
    case 21: return start("the other till syncs", elsewhere<SyncController>()->syncNow());
    case 22: return start("syncs", m_till.till().providers.get<SyncController>()->syncNow());
    case 23: return start("other colours", m_till.till().providers.get<ThemeModeController>()->set(ThemeMode(m_random() % 3)));
    case 24: m_till.later += qint64(m_random() % 3'600'000); return;
    // Goes back by less than 600,000 and stops at zero: with later at 200,000 and 500,000 drawn, 0
    // remains.
    case 25: m_till.later -= std::min<qint64>(m_till.later, qint64(m_random() % 600'000)); return;
    case 26: return restart();
    default: openBill();
    }
}

void Evening::changeRights()
{
    // Rights taken away in between could change what is sent to the kitchen, so a printed evening
    // keeps them.
    if (m_isPrinted)
        return;
    m_cashier.write("\n(rights change) ");
    const QString role = oneOf(std::array{"manager", "cashier", "captain"});
    // No list at all in half of the cases, which leaves it to the role. Otherwise selling alone,
    // or selling with three more.
    std::optional<QStringList> rights;
    if (m_random() % 2)
        rights = {"bill"};
    if (rights && m_random() % 2)
        *rights << "kot.edit" << "customers" << "bill.edit";
    // Changed in the cloud, for the cashier, whoever is at the till. The till learns of it through
    // the sync started next, perhaps in the middle of a bill.
    m_till.cloud.store.transaction([&](Tx &tx) { cloud::addStaff(tx, m_id, m_till.demo.cashierId, role, rights); });
    start("syncs", m_till.till().providers.get<SyncController>()->syncNow());
}

// Whatever needs a new page in the data file fails meanwhile.
void Evening::fillDisk(bool full)
{
    m_cashier.write(full ? "\n(the disk is full) " : "\n(the disk has room) ");
    const auto limit = [full](Tx &tx) {
        // SQLite keeps this limit for the connection and not in the file, so it is set through the
        // till's own database. Asking for 1 page means the present size, and every write that
        // needs one more fails.
        const std::string sql = full ? "PRAGMA max_page_count = 1" : "PRAGMA max_page_count = 1000000000";   // never below what there is
        tx.each(sql, [](SQLite::Statement &) {});
    };
    try {
        waitFor(m_till.till().providers.get<AppDatabase>()->transaction(limit));
    } catch (const std::exception &problem) {
        // If the limit can't be set, the evening isn't what it claims to be, so this fails the
        // test instead of being taken as a refusal.
        ADD_FAILURE() << problem.what();
    }
}

void Evening::breakNetwork()
{
    const cloud::Fault faults[] = {{.cut = true}, {.dropReply = true}, {.status = 503}, {.portal = true}, {.delay = std::chrono::milliseconds(150)}};
    m_cashier.write("\n(the network breaks) ");
    // Lasts for one to ten uses and then ends by itself, unless case 2 or 3 clears it before.
    m_till.cloud.services.faults.add("*", oneOf(faults), int(1 + m_random() % 10));
}

// Changed at the other till, so it reaches the cashier's screen through a sync, even while the
// dish is on an open bill.
void Evening::changeMenu()
{
    const QList<Dish> dishes = menuProvider(m_other.till().providers, m_id)->valueOr(Menu::empty()).dishes.all();
    if (dishes.isEmpty())
        return;
    Dish dish = oneOf(dishes);
    const auto data = elsewhere<RestaurantDataRepository>();
    switch (m_random() % 8) {
    case 0: return start("deletes " + dish.name, data->change(m_id, deleteDish, dish.id));
    case 1: dish.active = !dish.active; break;
    // Three codes for all dishes, so two of them can end up with the same one. The cashier's
    // scan() types these.
    case 2: dish.barcodes = {"890100000" + QString::number(m_random() % 3)}; break;
    case 3: dish.priceAtBilling = !dish.priceAtBilling; break;
    case 4: dish.unit = dish.unit ? std::nullopt : std::optional(QStringLiteral("kg")); break;
    // From 0 to 49999 paise, so a dish may also become free. Three of the eight numbers lead here.
    default: dish.price = qint64(m_random() % 50000);
    }
    start("changes " + dish.name, data->change(m_id, saveDish, dish));
}

void Evening::changeCustomer()
{
    const QList<Customer> customers = customersProvider(m_other.till().providers, m_id)->valueOr({}).all();
    if (customers.isEmpty())
        return;
    Customer customer = oneOf(customers);
    // Taken from the list as it is now, so a customer picked again gets one more "jr".
    customer.name += " jr";
    start("renames " + customer.name, elsewhere<RestaurantDataRepository>()->change(m_id, saveCustomer, customer, 0));
}

void Evening::changeAccount()
{
    // The same ID each time: the first call adds the account, later ones change it, and half of
    // them archive it.
    MoneyAccount account{.id = "NEW1", .kind = AccountKind::Upi, .name = "Paying app", .handle = "new@example"};
    account.archived = m_random() % 2;
    start("changes an account", elsewhere<RestaurantDataRepository>()->change(m_id, saveAccount, account, 0));
}

void Evening::changeOffers()
{
    // Switched off in one case of three. It is saved under one key, so a new sale replaces the
    // last one, even while a bill uses it.
    const Offer offer{.name = "Sale", .value = double(m_random() % 100), .active = m_random() % 3 != 0};
    const JsonObject patch = m_random() % 2 ? JsonObject{{"of.new", ruleText(offer)}} : JsonObject{{"bl.ro", oneOf(std::array{"off", "n", "up", "dn"})}};
    start("changes offers or rounding", elsewhere<SettingsRepository>()->change(m_id, patch));
}

void Evening::orderAtTable()
{
    const QList<Dish> dishes = menuProvider(m_other.till().providers, m_id)->valueOr(Menu::empty()).dishes.all();
    // expectKitchenPaper() adds up what running tables ordered, and orders of the other till would
    // upset that sum. Evenings without another seller still get them, as an order is no sale yet.
    if (m_isPrinted || dishes.isEmpty())
        return;
    BillLine line = lineForDish(oneOf(dishes), restaurant(m_other));
    // A random ID, as expectEachOrderOnOneBill() tells lines apart by it.
    line.id = 'X' + QString::number(m_random());
    // Takes everything as a parameter and captures nothing: a coroutine keeps copies of its
    // parameters, but captures would be gone with the lambda while the work still runs. The same
    // goes for the other ones below.
    const auto send = [](std::shared_ptr<BillingService> billing, Restaurant restaurant, QString table, BillLine line) -> Task<> {
        co_await billing->sendKot(restaurant, table, {line}, {"U1", "Vikram"});
    };
    // One of four tables, the same that openBill() picks from, so both tills often meet at one.
    const QString table = "TBT" + QString::number(1 + m_random() % 4);
    start("KOT for " + table, send(elsewhere<BillingService>(), restaurant(m_other), table, line));
}

// Something new, or a saved cart that both tills have.
void Evening::sellElsewhere()
{
    const QList<HeldCart> held = heldCartsProvider(m_other.till().providers, restaurant(m_other))->valueOr({});
    const QList<Dish> dishes = menuProvider(m_other.till().providers, m_id)->valueOr(Menu::empty()).dishes.all();
    if (m_isAlone || dishes.isEmpty())
        return;
    // A saved cart may be open at the cashier's till at the same moment, which is the case worth
    // trying.
    const bool isHeld = !held.isEmpty() && m_random() % 2;
    const auto sell = [](std::shared_ptr<BillFlow> flow, std::optional<Dish> dish) -> Task<> {
        // A saved cart brings its own dishes; a new bill needs one before it can be saved.
        if (dish)
            co_await flow->addDish(*dish);
        co_await flow->save();
    };
    const BillStart begin{.held = isHeld ? std::optional(oneOf(held)) : std::nullopt};
    m_otherBills << BillFlow::open(m_other.till().providers, m_otherScreen, restaurant(m_other), begin);
    start(isHeld ? "the other till sells a saved cart" : "the other till sells",
          sell(m_otherBills.last(), isHeld ? std::nullopt : std::optional(oneOf(dishes))));
}

void Evening::changeBillElsewhere()
{
    // The other till's own copy, which may be behind: the bill may have been changed or cancelled
    // meanwhile, and the refusal then goes to the list of deeds.
    const QList<Bill> all = bills(m_other);
    if (m_isAlone || all.isEmpty())
        return;
    const Bill bill = oneOf(all);
    const auto cancel = [](std::shared_ptr<BillingService> billing, Restaurant restaurant, Bill bill) -> Task<> {
        co_await billing->cancel(restaurant, bill, {}, {"U2", "Rohan"}, "Mistake");
    };
    const auto settle = [](std::shared_ptr<BillingService> billing, Restaurant restaurant, Bill bill) -> Task<> {
        co_await billing->settle(restaurant, bill, {.payments = {{"cash", bill.total}}}, {"U2", "Rohan"});
    };
    // An unpaid bill is settled in cash for its exact total. Any other is cancelled, even one that
    // was cancelled before.
    if (bill.status == BillStatus::Unpaid)
        start("the other till settles " + bill.number, settle(elsewhere<BillingService>(), restaurant(m_other), bill));
    else
        start("the other till cancels " + bill.number, cancel(elsewhere<BillingService>(), restaurant(m_other), bill));
}

void Evening::openBill()
{
    // A question on the screen keeps people from the lists too, so no bill opens behind it.
    if (m_cashier.isAsked())
        return;
    const QString table = "TBT" + QString::number(1 + m_random() % 4);
    const TableStates tables = tablesProvider(m_till.till().providers, m_id)->valueOr({});
    const auto state = tables.constFind(table);
    // Null if the table isn't in the list or is in another state than running.
    const auto *running = state == tables.constEnd() ? nullptr : std::get_if<RunningTable>(&*state);
    QList<Bill> editable = bills(m_till);
    // A cancelled bill can't be edited, so it isn't offered.
    editable.removeIf([](const Bill &bill) { return bill.status == BillStatus::Voided; });
    m_cashier.write("\n(opens a bill) ");
    // mid(3) takes the prefix off: "TBT3" has the title "T3". The leading :: is needed, as this
    // method has the same name as the helper. A printed evening opens nothing but new orders here.
    if (m_isPrinted || m_random() % 3 == 0)
        ::openBill(m_till.till(), "settings", {.mode = TableKot{.tableId = table, .title = table.mid(3)}});
    else if (running && running->order.no && m_random() % 2)
        ::openBill(m_till.till(), "settings", {.mode = TableBill{.table = {table, table.mid(3), running->order}}});
    else if (!editable.isEmpty())
        ::openBill(m_till.till(), "settings", {.mode = EditBill{oneOf(editable)}});
}

void Evening::restart()
{
    // Together with the draw in somethingHappens(), one event in 128 is a restart.
    if (m_isPrinted || m_random() % 4)
        return;
    m_cashier.write("\n(restarts the program) ");
    m_till.restart();
    m_till.till().open();
}

QList<Bill> Evening::billsIn(Tx &tx, const QString &id)
{
    QList<Bill> bills;
    for (const DocRow &row : docsOfKind(tx, id, "order"))
        bills << Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
    return bills;
}

// A dish that went to the kitchen must be paid for once. Cancelled bills don't count, nor do parts
// of a split one, as their lines may rightly appear twice, nor lines without a KOT.
void Evening::expectEachOrderOnOneBill(Tx &tx)
{
    std::map<std::tuple<qint64, qint64, QString>, QString> numbers;
    for (const Bill &bill : billsIn(tx, m_id)) {
        for (const BillLine &line : bill.lines) {
            if (line.kotNo == 0 || bill.partBill || bill.status == BillStatus::Voided)
                continue;
            // emplace() keeps the first bill if the key is taken, so the message can name both.
            // The day is part of the key: the same KOT number on another day is another order.
            const auto [first, isFirst] = numbers.emplace(std::tuple(bill.businessDay, line.kotNo, line.id), bill.number);
            EXPECT_TRUE(isFirst) << qPrintable(line.name) << " of KOT " << line.kotNo << " is on " << qPrintable(first->second + " and " + bill.number);
        }
    }
}

// What the screen claims must be true at once: after "Saved SR-012" exactly one bill of that
// number is in the till's own data. Without such a notice the number is empty, and nothing is
// compared.
void Evening::expectReportedBill()
{
    static const QRegularExpression saved("Saved (SR-\\S+)");
    const QObject *notice = m_cashier.notice();
    const QString number = saved.match(notice ? notice->property("message").toString() : QString()).captured(1);
    if (!number.isEmpty())
        EXPECT_EQ(std::ranges::count(bills(m_till), number, &Bill::number), 1) << number.toStdString();
}

void Evening::expectAgreement()
{
    // Network, printer and disk have to work first, or the rounds below could not finish what is
    // still waiting.
    m_till.cloud.services.faults.clear();
    m_printer.resume();
    fillDisk(false);
    // One round isn't enough: the first till syncs before the other has sent its part, and gets
    // that in the next round.
    for (int round = 0; round < 4; ++round)
        for (DemoTill *till : {&m_till, &m_other})
            waitFor(till->till().providers.get<SyncController>()->syncNow());
    // All data as one text, so that any difference between the cloud and a till shows.
    const std::string truth = m_till.cloud.store.transaction(&everythingIn);
    EXPECT_EQ(read(m_till, &everythingIn), truth);
    EXPECT_EQ(read(m_other, &everythingIn), truth);
    // The cloud has the sales of both tills, so its books must add up even on an evening that
    // isn't alone.
    m_till.cloud.store.transaction([this](Tx &tx) { expectBooks(tx); });
    if (m_isAlone)
        read(m_till, [this](Tx &tx) { expectEachOrderOnOneBill(tx); });
    // The cashier can reach the printer settings too. With other printers than at the start, the
    // paper no longer tells what was ordered.
    if (m_isPrinted && read(m_till, [this](Tx &tx) { return storedPrinters(tx, m_id); }) == m_printers)   // nobody has set them up anew
        expectKitchenPaper();
}

// All that is on bills, saved carts and tables, and nothing else.
void Evening::expectKitchenPaper()
{
    // The dot has to match line breaks, as the KOT number and the quantity stand on different
    // lines. Being greedy, it takes the last quantity on the slip.
    static const QRegularExpression quantity("KOT #.* Qty: ([0-9.]+)", QRegularExpression::DotMatchesEverythingOption);
    const auto printed = [this] {
        double sum = 0;
        // Cancelled slips are taken off: 3 ordered and 1 cancelled make 2. Bills, and slips that
        // say CHANGED, are passed over.
        for (const QByteArray &job : m_printer.jobs())
            for (const PrintedSlip &slip : printedSlips(job, 80))
                if (const auto kot = quantity.match(slip.text); kot.hasMatch() && !slip.text.contains("Bill No") && !slip.text.contains("CHANGED"))
                    sum += kot.captured(1).toDouble() * (slip.text.contains("CANCELLED") ? -1 : 1);
        return sum;
    };
    // An order is in one of three places: on a bill, in a saved cart or at a running table. The
    // sum covers them all, cancelled bills included.
    const auto ordered = [id = m_id, place = HeldPlace::of(restaurant(m_till))](Tx &tx) {
        QList<BillLine> lines;
        for (const Bill &bill : billsIn(tx, id))
            lines += bill.lines;
        for (const HeldCart &held : heldCarts(tx, place))
            lines += held.kitchen;
        const TableStates tables = runningTables(tx, id);
        for (const TableState &state : tables)
            if (const auto *running = std::get_if<RunningTable>(&state))
                for (const Kot &kot : running->order.kots)
                    lines += kot.lines;
        return std::accumulate(lines.begin(), lines.end(), 0.0, [](double sum, const BillLine &line) { return sum + line.qty; });
    };
    const double wanted = read(m_till, ordered);
    // Quantities can be fractions, such as 0.5 kg, so the sums may differ by a rounding error.
    const auto isAllThere = [&] { return !m_printer.isBusy() && std::abs(printed() - wanted) < 0.001; };
    EXPECT_TRUE(QTest::qWaitFor(isAllThere, 30000)) << printed() << " of " << wanted;        // some may still be on their way
}

// A variable that is set but isn't a number counts as 0.
int given(const char *name, int otherwise)
{
    return qEnvironmentVariableIsSet(name) ? qEnvironmentVariableIntValue(name) : otherwise;
}

}

TEST(CarelessCashier, HarmsNothing)
{
    const int first = given("CARELESS_SEED", 17), tills = given("CARELESS_TILLS", 1), steps = given("CARELESS_STEPS", 150);
    // Tries one seed after the other, from 17 on if none is given, and stops at the first that
    // fails.
    for (int seed = first; seed < first + tills && !HasFailure(); ++seed) {
        complaints.clear();
        // Installed before the evening begins, so that warnings while the tills start count as
        // well.
        tellAsBefore = qInstallMessageHandler(listen);
        Evening evening(seed);
        try {
            evening.live(steps);
        } catch (const std::exception &problem) {
            // Caught here, so that the lines below still put the message handler back and name the
            // seed.
            ADD_FAILURE() << problem.what();
        }
        // Put back before the evening is torn down at the end of this round, so what Qt says while
        // windows close isn't held against the till.
        qInstallMessageHandler(tellAsBefore);
        // Adds the seed and the last deeds to a failure that is already there; with CARELESS_SEED
        // set to it, the evening can be played again.
        EXPECT_FALSE(HasFailure()) << "seed " << seed << ", after these deeds:" << evening.lastDeeds().toStdString();
    }
}
