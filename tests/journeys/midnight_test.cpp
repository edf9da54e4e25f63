// A restaurant works past midnight, on the last night of a month. What it sells, books, buys and spends until morning is found on the page
// where it was made, whether that stayed open or is opened anew. Each page and file goes by its own day: the restaurant's, which ends at
// 4:00, or the calendar's.
#include "cloud/store/restaurants.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/minutes.h"
#include "core/sheets/zip_file.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/live_records.h"
#include "features/day/shifts.h"
#include "features/exports/report_exporter.h"
#include "features/inventory/stock_commands.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "features/orders/day_closes.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/billing_service.h"
#include "features/tables/bookings.h"
#include "features/tables/running_tables.h"
#include "journeys/page_text.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQmlComponent>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Pages and files are searched for what has these in it.
struct Moment {
    // Goes into the name or note of what is made at this moment, and takes the place of … in a
    // search.
    QString name;
    // A time before noon lies on the calendar date after the evening, see at().
    QTime time;
    QString clock;                           // as bills show it
    qint64 rupees;                           // of its bill
    // The id is what waste() is told, the item is the text that a page shows for it.
    QString itemId, item;                    // that is spoiled
};
// The three lie around both ends of a day. 23:50 is before midnight, 0:10 has the next date but
// still belongs to the restaurant's old day, and 4:05 is past 4:00 and so in the new one. Rupees
// and items differ, so that a bill or a spoiled item can be told from the others by its text
// alone.
const std::array moments{Moment{"evening", {23, 50}, "11:50 PM", 1001, "SUGAR", "Sugar"}, Moment{"night", {0, 10}, "12:10 AM", 1002, "SALT", "Salt"}, Moment{"morning", {4, 5}, "4:05 AM", 1003, "GHEE", "Ghee"}};

// One demo restaurant with its till and a stopped clock. Time moves when a test calls pass(), and
// the helpers do at that time what staff would do, through the same services and repositories as
// the till.
struct Night {
    Night(QDate evening, bool onPhone) : evening(evening)
    {
        // The clock is set before signing in and opening, so that the till starts in the evening.
        // Nobody is signed in yet, so pass() leaves out its signal here.
        pass(moments[0]);
        demo.signIn();
        onPhone ? demo.till().openTouch({390, 844}) : demo.till().open();
    }
    // The comparison adds 0 or 1 day. With the evening of 31 March, 23:50 stays on 31 March and
    // 0:10 becomes 1 April.
    QDateTime at(const Moment &moment) const { return QDateTime(evening.addDays(moment.time < QTime(12, 0)), moment.time); }
    void pass(const Moment &moment) { pass(at(moment)); }
    // Jumps the clock and then tells those who wait for the next minute, in that order, so that
    // they read the new time. Without the signal an open page would not hear of the jump.
    void pass(const QDateTime &time)
    {
        demo.stopClock(time);
        if (get<SessionController>()->whoIsSignedIn())
            emit get<Minutes>()->passed();
    }

    template <class T>
    std::shared_ptr<T> get() { return demo.till().providers.get<T>(); }
    // Runs a command such as addExpense on this restaurant's data and waits for it. The argument
    // types are deduced, which is why callers write QString("cash") and qint64(100) instead of
    // bare literals.
    template <class... Arguments>
    auto change(Arguments... arguments) { return waitFor(get<RestaurantDataRepository>()->change(id, arguments...)); }
    // Needs somebody signed in, as the session is dereferenced unchecked.
    const Restaurant &restaurant() { return get<SessionController>()->whoIsSignedIn()->activeRestaurant(); }
    void askForTheDrawer()                   // before the first bill of a day
    {
        // The setting is written at the cloud and not at the till, so the sync after it is what
        // brings it here.
        demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, id, {{.id = "open", .at = 1, .patch = {{"dy.op", 1}}}}); });
        sync();
    }
    // What the current day was started with, in paise: 2000 typed at the till is 200000 here. It
    // needs a day that has been started, as value() has nothing to give before that.
    qint64 countedDrawer()
    {
        const auto till = [&](Tx &tx) { return tillState(tx, restaurant()); };
        return waitFor(get<AppDatabase>()->transaction(till)).opening.value().opening;
    }
    Actor actor() { return get<SessionController>()->actor(); }
    void sync() { waitFor(get<SyncController>()->syncNow()); }

    // Sends an order to the kitchen and leaves it unbilled. The dish is named after the moment at
    // which the guests will leave, not the one at which they order, and its price goes from rupees
    // to paise: 1001 becomes 100100.
    void seat(const Moment &leaving) { waitFor(get<BillingService>()->sendKot(restaurant(), "TBT1", {{.id = "1", .dishId = {}, .name = "Thali " + leaving.name, .price = leaving.rupees * 100}}, actor())); }
    Bill bill(const Moment &moment)          // of the guests who were seated before
    {
        const TableStates tables = waitFor(get<AppDatabase>()->read([this](Tx &tx) { return runningTables(tx, id); }));
        // std::get throws if the table isn't running, so seat() has to come before each bill().
        const RunOrder order = std::get<RunningTable>(tables.value("TBT1")).order;
        return waitFor(get<BillingService>()->billTable(restaurant(), {}, {"TBT1", "T1", order}, {.lines = order.unbilledLines(), .payments = {{"cash", moment.rupees * 100}}}, actor(), false));
    }
    // Does one of everything that the pages and files are searched for, marked with the moment's
    // name, item or amount. It returns the table's bill, not the delivery's, for the check of its
    // number.
    Bill work(const Moment &moment)
    {
        const Bill paid = bill(moment);
        const qint64 now = at(moment).toMSecsSinceEpoch();
        // Called with the bill that is being saved, so the delivery carries that bill's own time.
        const auto delivery = [&](const Bill &bill) { return Delivery::forBill(bill, {.customerName = "Home " + moment.name, .address = "Flat 1"}, {}, bill.createdAt); };
        // The second bill of each moment, unpaid. It takes a bill number too, which matters where
        // the numbers are checked.
        waitFor(get<BillingService>()->save(restaurant(), {}, {.lines = {{.id = "1", .dishId = {}, .name = "Chai", .price = 100}}, .type = OrderType::Delivery}, actor(), {.payLater = true, .delivery = delivery}));
        // The expense has both a time and a day. On the last night of January, 0:10 is filed under
        // 20270131 and 4:05 under 20270201.
        change(addExpense, Expense{.category = "gas", .amount = 100, .paidAt = now, .day = businessDay(at(moment), restaurant().dayStartMinutes()), .note = "Gas " + moment.name});
        change(recordMoney, QString("cash"), qint64(100), "Change " + moment.name);
        change(collectFromCustomer, QString("CUS001"), QString("cash"), qint64(100), "Advance " + moment.name);
        change(waste, moment.itemId, 1.0, WasteReason::Spoiled, QString());
        change(count, StockUse{{"MAIDA", 30}}, "Count " + moment.name);
        const Purchase milk{.key = moment.name, .createdAt = now, .supplierId = "SUPDRY", .lines = {{.itemId = "MILK", .qty = 1, .unitCost = 6000, .name = "Milk", .unit = "l"}}, .billNo = "No " + moment.name};
        waitFor(changePurchases(demo.till().providers, id, receivePurchase, Buyer{restaurant(), actor()}, Receipt{.purchase = milk}));
        const auto orders = get<OrdersRepository>();
        // Booked for five minutes ago: 23:45, 0:05 and, for the morning, exactly 4:00, the first
        // minute of the restaurant's new day.
        const QString guest = waitFor(orders->change(id, saveBooking, BookingEdit{.name = "Guest " + moment.name, .party = 4, .at = now - 5 * 60'000}));
        waitFor(orders->change(id, endBooking, guest, BookingStatus::Waiting));
        // Sent before the pages are looked at, so that those that ask the cloud can find it as
        // well.
        sync();
        return paid;
    }

    // Makes a page's controller from a line of QML, without a window. The restaurant is among the
    // initial properties, so it is there before the object is complete. `start` is a copy, so
    // adding to it leaves the caller's map alone, and the caller owns what is returned.
    std::unique_ptr<QObject> open(const char *page, QVariantMap start)
    {
        QQmlComponent component(&demo.till().engine);
        component.setData(QByteArray("import Tillora.Pages\n") + page + " {}", {});
        start["restaurantId"] = id;
        return std::unique_ptr<QObject>(component.createWithInitialProperties(start));
    }
    QString file(ReportKind kind, QDate day)
    {
        // Noon with a day that starts at 0 gives the date itself as key, 20270131 for 31 January.
        // The range then begins and ends with it, so the file is of one day.
        const int key = businessDay(QDateTime(day, QTime(12, 0)), 0);
        const ExportWish wish{.restaurant = restaurant(), .range = {key, key}, .kind = kind, .format = infoOf(kind).tally ? ReportFormat::Tally : ReportFormat::Excel};
        const QByteArray bytes = waitFor(get<ReportExporter>()->make(wish, [](int, int) { return true; })).value().bytes;
        // An Excel file is a zip of XML parts, so its second sheet is unpacked to be searched. A
        // Tally file is text already.
        return QString::fromUtf8(infoOf(kind).tally ? bytes : ZipArchive(bytes).part("xl/worksheets/sheet2.xml", 1 << 20)->readAll());
    }

    const QDate evening;
    // Has to stand before `id`, which is read from it as the members are initialised.
    DemoTill demo;
    const QString id = demo.demo.restaurantId;
};

// Of which moments there is something. `what` has its name for …, the time for %, the rupees for # and the item for @.
std::string foundIn(const QString &text, const char *what)
{
    // Names are gathered in the order of `moments`, so the result can be compared with a plain
    // string such as "evening night". For the evening, "#.00" is searched as "1001.00" and "Gas …"
    // as "Gas evening".
    QStringList found;
    for (const Moment &moment : moments)
        if (text.contains(QString(what).replace("…", moment.name).replace("#", QString::number(moment.rupees)).replace("@", moment.item).replace("%", moment.clock)))
            found << moment.name;
    return found.join(' ').toStdString();
}

}

TEST(Midnight, WhatWasMadeIsFoundWhereItWasMade)
{
    struct Place {
        const char *page;
        QVariantMap start;
        const char *what;
        std::array<const char *, 3> shown;   // in the evening, at night, in the morning
    };
    // What a page should show at each of the three moments. By the restaurant's day, the night
    // still has the evening's and the morning starts empty but for its own. By the calendar, the
    // page turns at midnight, so in the morning the night's is still there.
    const std::array<const char *, 3> byOurDay{"evening", "evening night", "morning"}, byTheCalendar{"evening", "night", "night morning"},
        all{"evening", "evening night", "evening night morning"};
    // The end of March also ends the financial year, the end of January doesn't, and 14 April is
    // in the middle of a month, where pages that go by the month keep everything.
    const std::tuple<QDate, bool> nights[] = {{{2027, 3, 31}, false}, {{2027, 1, 31}, true}, {{2027, 4, 14}, false}};
    for (const auto &[evening, onPhone] : nights) {
        SCOPED_TRACE(evening.toString().toStdString());
        const bool isLast = evening.addDays(1).day() == 1;
        // Expenses and stock reports go by the month, so they turn on its last night alone:
        // expenses at 4:00, stock reports at midnight. Bookings keep the evening's until 4:00 and
        // then show the new date, to which 0:05 belongs as well.
        const Place places[] = {
            {"DeskBoard", {}, "%", byOurDay},
            {"OrdersController", {}, "%", byOurDay},
            {"ReportsController", {}, "Thali …", byOurDay},
            {"BookingsController", {}, "Guest …", {"evening", "evening night", "night morning"}},
            {"DeliveriesController", {}, "Home …", all},
            {"ExpensesController", {}, "Gas …", isLast ? byOurDay : all},
            {"AccountController", {{"accountId", "cash"}}, "Change …", all},
            {"CustomerController", {{"customerId", "CUS001"}}, "Advance …", all},
            {"PurchasesController", {{"view", "received"}}, "No …", all},
            {"SupplierController", {{"supplierId", "SUPDRY"}}, "No …", all},
            {"StockItemController", {{"itemId", "MAIDA"}}, "Count …", all},
            {"StockReportsController", {}, "@", isLast ? byTheCalendar : all},
        };
        Night night(evening, onPhone);
        // These are opened before anything is made and kept through the whole night. Declared
        // after `night`, they are destroyed before the till whose engine made them.
        std::vector<std::unique_ptr<QObject>> left;
        for (const Place &place : places)
            left.push_back(night.open(place.page, place.start));
        std::vector<Bill> bills;
        // Guests are seated one moment before they pay, so an order crosses midnight and another
        // crosses 4:00. Their bill counts for the moment at which it is made.
        night.seat(moments[0]);
        for (size_t i = 0; i < moments.size(); ++i) {
            night.pass(moments[i]);
            bills.push_back(night.work(moments[i]));
            if (i + 1 < moments.size())
                night.seat(moments[i + 1]);
            std::vector<std::unique_ptr<QObject>> anew;
            for (const Place &place : places)
                anew.push_back(night.open(place.page, place.start));
            for (size_t place = 0; place < std::size(places); ++place) {
                const auto &[page, start, what, shown] = places[place];
                // A page without refresh() has to notice the change by itself.
                if (left[place]->metaObject()->indexOfMethod("refresh()") >= 0)      // as after what is done there
                    QMetaObject::invokeMethod(left[place].get(), "refresh");
                for (const auto &[which, name] : {std::pair(anew[place].get(), "opened anew"), std::pair(left[place].get(), "left open")}) {
                    std::string found;
                    // Pages load in their own time, so this is asked again for up to 30 seconds.
                    // `found` keeps the last answer for the message.
                    const auto isRight = [&] { return (found = foundIn(everythingOn(*which), what)) == shown[i]; };
                    EXPECT_TRUE(QTest::qWaitFor(isRight, 30000)) << page << ", " << name << ", has in the " << moments[i].name.toStdString() << " what was made in the " << found;
                }
            }
        }

        const bool isNewYear = evening.month() == 3;         // to the government
        // Each moment makes two bills, the table's and the delivery's. The evening takes SR-001
        // and SR-002, so the night's first is SR-003, unless 1 April has begun a new series at
        // midnight, hours before the restaurant's day ends.
        EXPECT_EQ(bills[1].number, isNewYear ? "SR-001" : "SR-003");
        for (const auto &[kind, what] : {std::pair(ReportKind::Expenses, "Gas …"), {ReportKind::TallyBills, "No …"}, {ReportKind::TallyBills, "#.00"}}) {
            // Files go by the restaurant's day, although the key is made from a calendar date: the
            // evening's file has the night in it, the next one just the morning.
            EXPECT_EQ(foundIn(night.file(kind, evening), what), "evening night") << what;
            EXPECT_EQ(foundIn(night.file(kind, evening.addDays(1)), what), "morning") << what;
        }
    }
}

TEST(Midnight, AFormThatStaysOpenGoesOnWithTheDay)
{
    Night night({2027, 1, 31}, false);
    Person owner(night.demo.till(), "midnight");
    owner.click("Bookings");
    owner.click("New booking");
    owner.fill("Name", "Gauri Joshi");
    owner.press("Return");                   // for the next hour, which is tomorrow's first
    owner.sees("Gauri Joshi · 2");
    owner.click("Expenses");
    owner.click("Add expense");
    owner.fill("Amount", "500");
    // The form was opened in January with its amount filled in, and 4:00 passes before it is sent.
    night.pass(moments[2]);
    owner.press("Tab");
    owner.type("Re");
    owner.press("Return");
    owner.press("Return");
    owner.sees("Expense added");
    // The expense belongs to the day on which it is sent, not the one on which the form was
    // opened.
    owner.sees("February 2027");
    owner.sees("Rent, ₹500");
}

TEST(Midnight, WhatWasSpentInTheOldMonthIsSeenThere)
{
    Night night({2027, 1, 31}, true);
    // The new month has begun before anybody opens the page, so it starts with February.
    night.pass(moments[2]);
    Person owner(night.demo.till(), "midnight-phone");
    owner.tap("More");
    owner.tap("Expenses");
    owner.sees("February 2027");
    owner.tap("Add expense");
    owner.fill("Amount", "500");
    owner.tap("Rent");
    owner.tap("Date…");
    // From 1 February that is 31 January, so the page has to go back a month to show what was just
    // added.
    owner.tap("Yesterday…");
    owner.tap("Add expense");
    owner.sees("January 2027");
    owner.sees("1 expense");
}

TEST(Midnight, WhoeverCountsTheDrawerAsTheDayBeginsStartsTheNewOne)
{
    Night night({2027, 1, 31}, true);
    night.askForTheDrawer();
    // Five minutes before the day ends the question is still about 31 January. It stays open while
    // the day turns, and has to change its date without being opened again.
    night.pass(QDateTime({2027, 2, 1}, {3, 55}));
    Person cashier(night.demo.till(), "midnight-start");
    cashier.tap("New bill");
    cashier.sees("31/01/2027 · count the cash in the drawer before the first bill.");
    night.pass(moments[2]);
    cashier.sees("01/02/2027 · count the cash in the drawer before the first bill.");
    cashier.type("2000");
    cashier.press("Return");
    cashier.sees("Day started");
    EXPECT_EQ(night.countedDrawer(), 200000);
}

TEST(Midnight, WhatWasCountedLastNightIsOfferedOnceTheNewDayBegins)
{
    Night night({2027, 1, 31}, true);
    night.askForTheDrawer();
    // Two closes in paise, ₹1234 for the 30th and ₹3500 for the 31st. At 3:55 "yesterday" is the
    // 30th, ten minutes later it is the 31st.
    for (const auto &[day, counted] : {std::pair(20270130, 123400), {20270131, 350000}})
        waitFor(night.get<OrdersRepository>()->change(night.id, closeDay, qint64(day), JsonObject{{"cash", {{"cnt", counted}}}}));
    night.pass(QDateTime({2027, 2, 1}, {3, 55}));
    Person cashier(night.demo.till(), "midnight-count");
    cashier.tap("New bill");
    cashier.sees("Yesterday closed with ₹1234 counted.");
    night.pass(moments[2]);
    cashier.sees("Yesterday closed with ₹3500 counted.");
    // Nothing is typed: Return takes the amount that is offered.
    cashier.press("Return");
    cashier.sees("Day started");
    EXPECT_EQ(night.countedDrawer(), 350000);
}

TEST(Midnight, WhatMovedAfterTheCloseIsKnownInTheMorning)
{
    Night night({2027, 1, 31}, true);
    night.askForTheDrawer();
    // Counted at 23:50, hours before the day ends, so cash can still move on the day that is
    // already closed.
    const DayClose close{.sales = {}, .counted = 350000, .at = night.at(moments[0]).toMSecsSinceEpoch()};
    waitFor(night.get<OrdersRepository>()->change(night.id, closeDay, qint64(20270131), close.toJson()));
    night.pass(moments[1]);
    waitFor(night.get<BillingService>()->save(night.restaurant(), {}, {.lines = {{.id = "1", .dishId = {}, .name = "Thali", .price = 50000}}, .payments = {{"cash", 50000}}}, night.actor()));
    night.pass(moments[2]);
    // ₹800 goes out at 4:05, on the new day but before its drawer is counted. The transfer after
    // it takes another ₹1000 to the bank.
    night.change(addExpense, Expense{.category = "gas", .amount = 80000, .paidAt = night.at(moments[2]).toMSecsSinceEpoch(), .day = 20270201});
    night.change(transfer, QString("cash"), QString("BANKCA"), qint64(100000), QString());
    Person cashier(night.demo.till(), "midnight-late-guests");
    // With this request cut, the till counts what it has itself: 500 in and 800 out, so ₹300 went
    // out. Once the cloud answers, the transfer is added and it is ₹1300.
    night.demo.cloud.services.faults.add("*/money/cash", {.cut = true});
    cashier.tap("New bill");
    cashier.sees("Yesterday closed with ₹3500 counted. ₹300 went out after that.");      // as far as this till can tell
    cashier.press("Escape");
    cashier.seesNo("Start the day");
    cashier.tap("New bill");
    cashier.sees("Yesterday closed with ₹3500 counted. ₹1300 went out after that.");
    cashier.press("Return");
    cashier.sees("Day started");
    // 3500 counted, plus 500, less 800 and 1000, leaves ₹2200.
    EXPECT_EQ(night.countedDrawer(), 220000);
}

// Somebody had a look at "Close day", and went on at the counter.
TEST(Midnight, HomeIsHomeAgainTheNextMorning)
{
    Night night({2027, 1, 31}, false);
    Person owner(night.demo.till(), "midnight-home");
    owner.click("Close day");
    owner.sees("Close day · 31/01/2027");
    owner.click("Counter");
    owner.click("Home");
    // On the same day, Home comes back to where it was left.
    owner.sees("Close day · 31/01/2027");
    owner.click("Counter");
    night.pass(moments[2]);
    owner.click("Home");
    owner.seesNo("Close day · 31/01/2027");
    owner.click("Reports");
    owner.click("Yesterday");
    owner.click("Close day");
    owner.click("Counter");
    owner.click("Reports");
    // Here the day was picked in Reports, so it isn't outdated by being yesterday, and the place
    // keeps it.
    owner.sees("Close day · 31/01/2027");

    owner.click("Home");
    owner.click("Close day");
    // An amount has been typed, so the page is kept even when the next day has come: on 2 February
    // it is still the close of the 1st.
    owner.fill("Counted cash", "5000");
    owner.click("Counter");
    night.pass(QDateTime({2027, 2, 2}, {20, 0}));
    owner.click("Home");
    owner.sees("Close day · 01/02/2027");
}

TEST(Midnight, WhoeverClosesTheDayLateHearsWhichCashIsNotExpected)
{
    Night night({2027, 1, 31}, false);
    const auto page = night.open("DayCloseController", {{"day", 20270131}});
    const auto isSaid = [&] { return page->property("remark") == "This day ended at 4:00 am: cash that has moved since isn't part of what is expected."; };
    // Waits until the page has read its data. Before that, a missing remark would prove nothing.
    EXPECT_TRUE(QTest::qWaitFor([&] { return !page->property("reading").toBool(); }, 30000));
    EXPECT_FALSE(isSaid());
    night.pass(moments[2]);
    // Asked without waiting: the remark has to follow the minute's signal at once.
    EXPECT_TRUE(isSaid()) << page->property("remark").toString().toStdString();
}
