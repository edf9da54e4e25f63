// Several devices of one restaurant, of which some are only looked at: each shows and does what one would that was started just now.
#include "cloud/http/faults.h"
#include "cloud/store/people.h"
#include "core/business_day.h"
#include "features/auth/sync_controller.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/desktop/duties.h"
#include "features/home/home_runtime.h"
#include "features/lan/lan_controller.h"
#include "features/money/money_commands.h"
#include "features/offers/offer_forms.h"
#include "features/orders/order_changes.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/printing/print_stations.h"
#include "features/printing/printer_store.h"
#include "features/setup/restaurant_form.h"
#include "features/staff/perms.h"
#include "features/staff/team.h"
#include "journeys/december.h"
#include "journeys/person.h"
#include "pages/shell/navigation.h"
#include "support/printer/printed_slip.h"
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QTest>

namespace {

// Compares devices by turning what each has stored into one text. A round of work changes
// something of many kinds at once, partly through the counter and partly straight in the cloud's
// store, so a device that misses one kind of change ends up with a different text.
struct Colleagues : December {
    // All that a device goes by, apart from its orders.
    std::string known(DemoTill &till)
    {
        const Restaurant &place = restaurant(till);
        // Permissions that are not set read the same as an empty list here.
        std::string all = (place.role + ' ' + place.perms.value_or(QStringList()).join(' ') + '\n').toStdString() + writeJson(place.settings) + '\n';
        read(till, [&](Tx &tx) {
            for (const TeamMember &member : storedTeam(tx, id))
                all += (member.name + ' ' + member.role + '\n').toStdString();
            // The fixed order matters: two devices may have stored the same documents in a
            // different sequence and must still give the same text.
            tx.each("SELECT kind || ' ' || doc_id || ' ' || data FROM docs WHERE restaurant_id = ? AND kind IN ('menu', 'inv', 'acc', 'cus', 'sup', 'exp') ORDER BY kind, doc_id",
                    [&all](SQLite::Statement &row) { all += row.getColumn(0).getString() + '\n'; }, id);
        });
        return all;
    }

    // At the counter, and by the owner at home.
    void othersWork(int round)
    {
        // Makes names that differ by round, such as A1 and A2, so that each round adds new bills
        // and entries instead of meeting the old ones.
        const auto named = [round](const char *what) { return what + std::to_string(round); };
        // The id stays the same, so later rounds change the dish of the first: 101 rupees and
        // inactive, then 102 and active, then 103 and inactive.
        change(counter, saveDish, Dish{.id = "SPEC01", .name = "Special", .categoryId = "MEALS", .price = (100 + round) * rupee, .active = round % 2 == 0});
        sell(counter, named("A").c_str(), "biryani", "cash 315");
        // The round picks the supplier by position, so it must be 1, 2 or 3. Another round needs
        // another supplier in this array.
        receive(std::array{"MYSORE", "SUPGRO", "SUPOIL"}[size_t(round - 1)], named("N").c_str(), 600, 30, "cash");
        spend(named("tips").c_str(), "tips", 20, "cash", buyer(tablet).actor);
        // Gives 36, 37 and 38 rupees. The test looks for the first two on the expenses page, so
        // the sums must differ by round.
        spend(named("gas").c_str(), "gas", 35 + round);
        waitFor(saveRestaurantSettings(counter.till().providers, id, rulePatch(RuleKind::Offer, "rain", JsonObject{{"n", "Rain"}, {"v", 10 + round}})));
        waitFor(get<SyncController>(counter)->syncNow());
        // Written past every till, so the devices can learn of it only from the cloud. The manager
        // loses one more permission each round, counted from the end of the list, and two people
        // join. The kitchen one is added last and serves as the mark of a finished round.
        counter.cloud.store.transaction([&](Tx &tx) {
            cloud::addStaff(tx, id, counter.demo.managerId, "manager", Perms::keys().mid(0, Perms::keys().size() - round));
            for (const char *role : {"cashier", "kitchen"})
                cloud::addStaff(tx, id, cloud::addPerson(tx, {.id = {}, .fullName = QString::fromStdString(named(role))}), role);
        });
    }
};

}

TEST_F(Colleagues, KnowWithinAMinuteWhatOthersHaveDone)
{
    tablet.till().open();
    tablet.till().window().resize(1440, 900);
    Person manager(tablet.till(), "colleagues");
    // Shortens the wait between two looks at the cloud, so that the 20 seconds allowed below cover
    // several of them.
    get<HomeRuntime>(tablet)->findChild<QTimer *>()->setInterval(3000);          // a minute
    // The yardstick is a till started just now on the same cloud: what it learns from nothing is
    // what the long-running tablet has to know as well. Both go by the manager's account, since
    // role and permissions are part of the text.
    const auto knowsAll = [&](int round) {
        DemoTill fresh(&counter);
        fresh.signIn(counter.demo.managerId);
        get<HomeRuntime>(fresh);
        const QString joined = "kitchen" + QString::number(round);
        // The fresh till has to be up to date before its text is taken, or the tablet would be
        // held to half a state. A failed ASSERT leaves only this lambda, and the test goes on with
        // its next step.
        ASSERT_TRUE(QTest::qWaitFor([&] { return known(fresh).find(joined.toStdString()) != std::string::npos; }, 10'000));
        const std::string all = known(fresh);
        EXPECT_TRUE(QTest::qWaitFor([&] { return known(tablet) == all; }, 20'000)) << known(tablet) << "\nand not\n" << all;
    };
    // A half-filled form stays open during the first round: news must reach the list without
    // taking the typed text or the focus.
    manager.click("Expenses");
    manager.click("Add expense");
    manager.type("850");
    othersWork(1);
    knowsAll(1);
    manager.sees("Gas & fuel, ₹36");
    EXPECT_EQ(qGuiApp->focusObject()->property("text"), "850") << "what was typed is still there";
    manager.press("Escape");

    // In the second round the expenses page is not in front while the others work, and has to show
    // the new sum when it is opened again.
    manager.click("Counter");
    othersWork(2);
    manager.click("Expenses");
    manager.sees("Gas & fuel, ₹37");
    knowsAll(2);

    // Being a print station gives the tablet a duty. In the third round its window is closed, and
    // with that duty it must go on learning.
    waitFor(get<PrintStations>(tablet)->registerStation(id, {.id = {}, .name = "Tablet"}));
    manager.until([&] { return get<Duties>(tablet)->isBusy(); }, "it prints for others");
    tablet.till().window().close();
    othersWork(3);
    knowsAll(3);
}

namespace {

// Stands in for the screen of a waiter who only reads: every message, problem and question title
// is kept in the order in which it came, and nothing is ever chosen or added.
class Waiter : public PrintHost {
public:
    QStringList heard;

    void tell(const QString &message) override { heard << message; }
    bool tellProblem(const QString &problem) override
    {
        heard << problem;
        return true;
    }
    bool isShown() const override { return true; }
    Task<std::optional<PrintQuestion::Answer>> ask(PrintQuestion question) override
    {
        heard << question.title;
        co_return std::nullopt;
    }
    Task<bool> addPrinter(PrinterRole) override { co_return false; }
    Task<> showPrinters() override { co_return; }
};

// The counter's PC has the only printer, and a waiter's phone.
struct CountersPc : testing::Test {
    CountersPc()
    {
        // Port 0 lets the system pick a free one, so tills in one process do not fight over a
        // port. It is set before anybody signs in or the home runtime starts.
        for (DemoTill *till : {&pc, &phone})
            till->till().providers.use(std::make_shared<LanPort>(LanPort{0}));
        phone.signIn(pc.demo.captainId);
        there.get<HomeRuntime>();
    }
    void signIn(const QString &person)
    {
        pc.signIn(person);
        here.get<Navigation>()->goHome();
    }
    bool isPrinting() { return here.get<Duties>()->has(Duty::Printing); }
    // At a table of its own. Gives what the waiter reads at once.
    QString send(int table)
    {
        const BillLine line{.id = "a", .dishId = "CHAI", .name = "Chai", .price = 4000};
        // Table 3 becomes TBT3 with KOT 903, so a slip on paper can be traced back to the call
        // that sent it.
        const QString tableId = "TBT" + QString::number(table);
        const KotSlip slip{.no = 900 + table, .lines = {line}};
        const JsonObject kot{{"op", "kot"}, {"no", slip.no}, {"dy", businessDay(there.get<Clock>()->now(), 240)}, {"items", jsonList(slip.lines)}};
        const auto orders = there.get<OrdersRepository>();
        waitFor(orders->sync(id));
        waitFor(orders->change(id, queueTableCommand, tableId, kot, there.get<SessionController>()->actor()));
        const auto waiter = std::make_shared<Waiter>();
        (void)waitFor(there.get<PrintActions>()->printKot(there.get<SessionController>()->whoIsSignedIn()->activeRestaurant(), slip, waiter, tableId));
        return waiter->heard.join(' ');
    }
    QString slipOf(int table)
    {
        // Gives the first slip with this number, or an empty text if there is none. The search is
        // for a part of the text, which works while all numbers have three digits: KOT #90 would
        // also be found in KOT #901.
        for (const QByteArray &job : paper.jobs())
            if (const QString text = printedSlip(job, 80).text; text.contains("KOT #" + QString::number(900 + table)))
                return text;
        return {};
    }

    // The order of these members matters: the phone is built on the PC, and the id and both
    // references are taken from tills that must exist by then.
    DemoTill pc, phone{&pc};
    const QString id = pc.demo.restaurantId;
    Providers &here = pc.till().providers, &there = phone.till().providers;
    VirtualPrinter paper;
};

}

TEST_F(CountersPc, PrintsForOthersAsSoonAsOneOfThemSitsThere)
{
    const QString cashier = pc.demo.cashierId, stranger = pc.cloud.store.transaction([](Tx &tx) { return cloud::addPerson(tx, {.id = {}, .fullName = "Somebody else"}); });
    pc.till().open();
    pc.till().window().resize(1440, 900);
    Person staff(pc.till(), "counters-pc");
    // Never reset, so each of the nine rounds has two tables and KOT numbers of its own: 901 and
    // 902, then 903 and 904. The paper keeps the slips of earlier rounds.
    int table = 0;
    for (const QString last : {"signs out", "is signed out from elsewhere", "is dismissed"})
        for (const QString &next : {cashier, pc.demo.managerId, stranger}) {
            SCOPED_TRACE((last + ", then comes " + (next == cashier ? "the same" : next == stranger ? "a stranger" : "a colleague")).toStdString());
            // Repeated in each round because a round with a dismissal takes the cashier off the
            // staff. Printer and station are likewise set up anew, as a stranger's sign-in leaves
            // nothing of the restaurant behind.
            pc.cloud.store.transaction([&](Tx &tx) { cloud::addStaff(tx, id, cashier, "cashier"); });
            signIn(cashier);
            waitFor(here.get<PrinterStore>()->save(id, {{.id = "P1", .name = "Counter", .address = paper.address()}}));
            waitFor(here.get<PrintStations>()->registerStation(id, {.id = {}, .name = "Counter PC"}));
            staff.until([&] { return isPrinting(); }, "it prints for others");
            waitFor(here.get<SyncController>()->syncNow());

            if (last == "signs out") {
                staff.goTo("help");
                staff.click("Sign out");
                staff.sees("This PC prints for other devices of Spice Route…");
                staff.press("Tab");
                staff.press("Return");
            } else {
                if (last == "is dismissed")
                    pc.cloud.store.transaction([&](Tx &tx) { cloud::removeStaff(tx, id, cashier); });
                // A sign-out from elsewhere shows itself to the PC as this refusal, which the sync
                // that follows runs into.
                pc.cloud.services.faults.add("/v1/bootstrap", {.status = 401, .code = "device-removed"});
                waitFor(here.get<SyncController>()->syncNow());
            }
            staff.sees("Sign in or create an account");
            // The early KOT is sent while nobody is signed in at the PC, the late one after the
            // next person has sat down.
            const int early = ++table, late = ++table;
            const std::string heard = send(early).toStdString();
            const std::string number = "KOT #" + std::to_string(900 + early);
            // Whoever signs out at the PC is asked first and takes the station away, so the waiter
            // hears at once that he must tell the kitchen. In the other two cases the PC still
            // counts as a station, and the KOT is sent to it.
            EXPECT_TRUE(heard.ends_with(last == "signs out" ? "No printer here. Tell the kitchen: " + number + '.' : number + " sent to Counter PC")) << heard;
            pc.later += 60'000;

            signIn(next);
            // Neither a stranger nor a dismissed cashier belongs to the restaurant, so nothing may
            // be printed for them, not even the KOT that was already waiting.
            if (next == stranger || (next == cashier && last == "is dismissed")) {
                send(late);
                const auto countKnown = [this](Tx &tx) {
                    int known = 0;
                    // Counts all stored documents and restaurants, and the settings that mention
                    // this restaurant in key or value. The keys under orders.series are left out
                    // and may stay.
                    tx.each("SELECT 1 FROM docs UNION ALL SELECT 1 FROM restaurants UNION ALL SELECT 1 FROM key_values WHERE key || value LIKE '%' || ? || '%' AND key NOT GLOB 'orders.series.*'",
                            [&known](SQLite::Statement &) { ++known; }, id);
                    return known;
                };
                if (next == stranger)
                    EXPECT_EQ(waitFor(here.get<AppDatabase>()->transaction(countKnown)), 0);
                EXPECT_FALSE(isPrinting());
                EXPECT_EQ(slipOf(early) + slipOf(late), "");
                continue;
            }
            // Nobody registers the station again here: the PC has to take up its duty by itself
            // once one of the staff is back.
            staff.until([&] { return isPrinting(); }, "it prints for others again");
            waitFor(here.get<SyncController>()->syncNow());
            EXPECT_EQ(send(late).toStdString(), "KOT #" + std::to_string(900 + late) + " sent to Counter PC");
            staff.until([&] { return !slipOf(late).isEmpty(); }, "the new KOT is on paper");
            EXPECT_FALSE(slipOf(late).contains("LATE"));
            // After a forced sign-out the waiting KOT comes out with a note that the kitchen may
            // know of it. After a proper sign-out no slip may carry that note, and having no slip
            // at all passes too.
            EXPECT_EQ(slipOf(early).contains("Perhaps told already"), last != "signs out") << slipOf(early).toStdString();
        }
}

static void signInBeside(DemoTill &counter, DemoTill &other)
{
    for (DemoTill *till : {&counter, &other}) {
        till->till().providers.use(std::make_shared<LanPort>(LanPort{0}));
        till->signIn();
    }
}

static void connectDevices(DemoTill &counter, DemoTill &other)
{
    const auto host = counter.till().providers.get<LanController>(), network = other.till().providers.get<LanController>();
    // Hosting comes first, because the pairing that the other device needs is read from the host's
    // state right after it.
    waitFor(host->setHosting(true));
    waitFor(network->pair(*host->state().pairing));
    ASSERT_TRUE(QTest::qWaitFor([&] { return network->state().link == LanLink::Connected; }, 10'000));
}

// Somebody makes a dish and sends it to the kitchen in the same second. Its menu is sent a little later.
TEST(NewDishes, AreCookedWhereTheirMenuSays)
{
    for (const bool isNear : {false, true}) {
        SCOPED_TRACE(isNear ? "in one local network" : "by the internet alone");
        DemoTill counter, phone(&counter);
        const QString id = counter.demo.restaurantId;
        Providers &here = counter.till().providers, &there = phone.till().providers;
        signInBeside(counter, phone);
        VirtualPrinter kitchen, bar;
        // Two printers with a station each, so the paper itself shows where a dish was taken to
        // belong.
        const Printers printers{{.id = "K", .name = "Kitchen", .role = PrinterRole::Kot, .stationIds = {{"MAIN"}}, .address = kitchen.address()},
                                {.id = "B", .name = "Bar", .role = PrinterRole::Kot, .stationIds = {{"BAR"}}, .address = bar.address()}};
        waitFor(here.get<PrinterStore>()->save(id, printers));
        waitFor(here.get<PrintStations>()->registerStation(id, {.id = {}, .name = "Counter PC"}));
        counter.till().open();
        counter.till().window().resize(1440, 900);
        Person cook(counter.till(), "new-dishes");
        cook.click("Kitchen display");
        cook.click("Drinks");
        there.get<HomeRuntime>();
        if (isNear)
            connectDevices(counter, phone);
        // Comes after the printers and the station are registered, so that the phone can know of
        // them before it sends its first KOT.
        waitFor(there.get<SyncController>()->syncNow());

        const Restaurant restaurant = there.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
        // Queues the KOT with the order first and then asks for the slip, as the phone would.
        // There is no host to tell, hence the null pointer.
        const auto send = [&](const QString &table, qint64 no, const BillLine &line) {
            const JsonObject kot{{"op", "kot"}, {"no", no}, {"dy", businessDay(QDateTime::currentDateTime(), 240)}, {"items", jsonList(QList{line})}};
            waitFor(there.get<OrdersRepository>()->change(id, queueTableCommand, table, kot, there.get<SessionController>()->actor()));
            waitFor(there.get<PrintActions>()->printKot(restaurant, {.no = no, .lines = {line}}, nullptr, table));
        };
        const auto hasPrinted = [](const VirtualPrinter &printer, const char *kot) {
            return std::ranges::any_of(printer.jobs(), [kot](const QByteArray &job) { return printedSlip(job, 80).text.contains(kot); });
        };
        const Dish soda{.id = "K0KUM1", .name = "Kokum Soda", .categoryId = "DRINKS", .price = 6000};
        // No sync is asked for between saving the dish and sending it, so the KOT may reach the PC
        // before the menu that places the soda among the drinks.
        waitFor(there.get<RestaurantDataRepository>()->change(id, saveDish, soda));
        send("TBT1", 901, {.id = "a", .dishId = soda.id, .name = soda.name, .price = 6000});
        cook.until([&] { return hasPrinted(bar, "KOT #901"); }, "the bar has its slip");
        cook.sees("1 × Kokum Soda, change stage");

        QElapsedTimer waited;
        waited.start();
        // Nothing here saves a dish with this id, so no menu will ever explain it. The slip must
        // come out in the kitchen within four seconds instead of waiting for one.
        send("TBT2", 902, {.id = "b", .dishId = "q1234", .name = "Thali without onions", .price = 20000});
        cook.until([&] { return hasPrinted(kitchen, "KOT #902"); }, "the kitchen has its slip");
        EXPECT_LT(waited.elapsed(), 4000);
        // Checked last, when the kitchen's printer has already worked, so that a soda slip gone
        // astray has had time to show up.
        EXPECT_FALSE(hasPrinted(kitchen, "KOT #901"));
    }
}

// Both have the drawer's entries open, and neither asks the account meanwhile.
TEST(LocalNetwork, WhatComesIntoTheDrawerIsListedOnBothDevices)
{
    DemoTill counter, other(&counter);
    signInBeside(counter, other);
    counter.till().providers.get<HomeRuntime>();
    other.till().open();
    other.till().window().resize(1440, 900);
    Person owner(other.till(), "both-devices");
    owner.click("Accounts");
    owner.click("Cash, Cash in the till…");
    owner.sees("No entries yet.");
    connectDevices(counter, other);
    int asked = 0;
    counter.cloud.watch = [&asked](const cloud::Request &) { ++asked; };
    // Goes on until a whole pause passes without a request. With counts of 0, 3 and 3 it compares
    // −1 with 0, then 0 with 3, then 3 with 3 and stops after two pauses. Only then is money
    // recorded, so a request from opening the page cannot be what brings it.
    for (int before = -1; std::exchange(before, asked) != asked;)    // what the page asks for as it opens
        QTest::qWait(2500);
    waitFor(counter.till().providers.get<RestaurantDataRepository>()->change(counter.demo.restaurantId, recordMoney, QStringLiteral("cash"), 500 * rupee, QStringLiteral("Change")));
    owner.sees("Money in, …");
}

// The phone finds the internet again in a pocket, and may be the only device that tells it.
TEST(WaitersPhone, SaysWhatTheAccountMadeOfItUntilSomebodyHasReadIt)
{
    DemoTill phone;
    phone.signIn();
    phone.till().openTouch({390, 844});
    Person waiter(phone.till(), "waiters-phone");
    waiter.tap("Tables");
    const auto orders = phone.till().providers.get<OrdersRepository>();
    // The signals are raised by hand in place of an answer from the account. The refusal comes
    // second and is expected on top below, so the newest notice stands first.
    emit orders->billedTwice("Table T1 has two bills, A-7 and B-3. Cancel one in Orders.");
    emit orders->refused("KOT 44 of table T2 is not saved.");
    QTest::qWait(6000);                      // longer than a notice stays
    waiter.tap("Orders");
    waiter.sees("KOT 44 of table T2 is not saved.\nTable T1 has two bills, A-7 and B-3. Cancel one in Orders.");
    // With the newest first, KOT 0 ends up beneath 39 others, far more than a phone's screen
    // holds. It must still be possible to tap it away.
    for (int kot = 0; kot < 40; ++kot)
        emit orders->refused("KOT " + QString::number(kot) + " is not saved.");
    waiter.tap("KOT 0 is not saved.…");      // still in reach
    waiter.seesNo("KOT 0 is not saved.…");
}
