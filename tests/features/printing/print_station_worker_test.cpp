/*
 * Runs PrintStationWorker on a device that prints for others and checks what becomes of the jobs
 * that reach it through the board. A test puts jobs there, makes the device a station and then
 * follows three things: the paper, the state of each job and the status of the worker. A job that
 * can't print stays open and is tried again when a minute passes or another job arrives, so tests
 * repair a printer first and then cause one of the two. The clock belongs to the device, and tests
 * move it to let jobs grow old.
 */
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/minutes.h"
#include "features/menu/menu_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/printing/print_actions.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_station_worker.h"
#include "features/tables/running_tables.h"
#include "support/device.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

constexpr qint64 minute = 60'000;

struct Worker : ::testing::Test {
    Device till{QUrl("http://127.0.0.1:1")};
    VirtualPrinter paper;
    std::shared_ptr<PrintStationWorker> worker = till.get<PrintStationWorker>();
    // The jobs below are addressed to this id; the worker is to print what is sent to its own
    // device.
    const QString self = till.run(&installId);
    // Counts up for the id and also for the seq of a document, so a job received later is the
    // newer one.
    int jobs = 0;

    // Both restaurants get a menu, if an empty one, because the worker prints nothing until there
    // is one.
    void SetUp() override
    {
        till.holdTokens();
        for (const char *id : {"R1", "R2"})
            haveMenu(id);
    }
    void haveMenu(const char *restaurantId)
    {
        till.run([restaurantId](Tx &tx) { putDoc(tx, restaurantId, "menu", "menu", writeJson(Menu::emptyJson())); });
    }
    static Restaurant restaurant(const QString &id) { return {.id = id, .name = "Annapurna", .country = "IN", .role = "owner", .settings = {}}; }
    // Stores a single printer under the same id each time, so a second call gives the same printer
    // another address. It is a bill printer, and as the only one it gets the KOTs as well.
    void havePrinter(const QString &address, const QString &restaurantId = "R1")
    {
        const PrinterConfig printer{.id = "P", .name = "Counter", .role = PrinterRole::Bill, .address = address};
        till.run([&](Tx &tx) { storePrinters(tx, restaurantId, {printer}); });
    }
    // Registers first and attaches then, and returns once the worker is active. Jobs received
    // before this call are already waiting for it.
    void becomeStation(const QString &restaurantId = "R1")
    {
        waitFor(till.get<PrintStations>()->registerStation(restaurantId, {.id = self, .name = "Counter PC", .bills = true}));
        worker->attach(restaurant(restaurantId));
        ASSERT_TRUE(spinUntil([&] { return worker->status().active; }));
    }
    // As it comes from another device; the last one named is the newest.
    QString receive(const JsonObject &payload, const char *type = "k", qint64 age = 0, const QString &restaurantId = "R1")
    {
        // The job carries no state yet, which makes it an open one. Its age is taken off the
        // device's clock, so a job can be nearly two hours old on arrival.
        const QString id = 'J' + QString::number(++jobs);
        const JsonObject job = {{"t", type}, {"to", jsonText(self)}, {"at", till.now - age}, {"fr", "Ravi"}, {"p", payload}, {"by", {"U1", "Ravi"}}};
        till.run([&](Tx &tx) {
            putDoc(tx, restaurantId, "pj", id, writeJson(job), {.seq = jobs});
        });
        return id;
    }
    // One tea without a table. The lines are always the same, so tests tell such KOTs apart by
    // their number.
    static JsonObject kot(qint64 no) { return kotJobPayload({.no = no, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}}); }
    // Gives an empty object for a job that is no longer on the board.
    JsonObject job(const QString &id, const QString &restaurantId = "R1")
    {
        return groupAt(till.run([&](Tx &tx) { return boardNow(tx, restaurantId, "pj"); }), id.toStdString());
    }
    std::string inPlaceOf(const QString &id)
    {
        // The member hides the function of the same name, so the call needs the leading colons.
        return till.run([&](Tx &tx) { return ::inPlaceOf(tx, "R1", id); }).toStdString();
    }
    bool isDone(const QString &id, const QString &restaurantId = "R1")
    {
        // "d" marks a job as dealt with, which doesn't always mean paper: an unreadable or already
        // served one gets it, too. Gives false when the time is up.
        return spinUntil([&] { return textAt(job(id, restaurantId), "s") == u"d"; }, 5000);
    }
    std::string printedKots()
    {
        EXPECT_TRUE(spinUntil([&] { return !paper.isBusy(); }));
        QStringList numbers;
        for (const QByteArray &job : paper.jobs())
            numbers << printedSlip(job, 80).text.section("KOT #", 1).section('\n', 0, 0).trimmed();
        return numbers.join(' ').toStdString();
    }
};

}

TEST_F(Worker, PrintsWhatOthersSendInTheirOrder)
{
    havePrinter(paper.address());
    // The limit is two hours: at 119 minutes a slip still prints, and at 120 it doesn't.
    receive(kot(3), "k", 119 * minute);
    receive(kot(2), "k", 120 * minute);          // nobody waits for it any more
    // A payload that can't be read as a KOT has to be marked as dealt with all the same, or it
    // would stay open for good.
    const QString unreadable = receive(parseJsonObject(R"({"no":"?"})")), last = receive(kot(1), "k", 5 * minute);
    becomeStation();
    EXPECT_TRUE(isDone(last));
    EXPECT_TRUE(isDone(unreadable));
    EXPECT_EQ(printedKots(), "3 1");
    EXPECT_EQ(textAt(job(last), "pn"), "Counter PC");
    // Who sent the job isn't kept once it is printed, while the name of the station that printed
    // it is added.
    EXPECT_FALSE(job(last).contains("by"));
    ASSERT_TRUE(spinUntil([&] { return worker->status() == StationStatus{.active = true}; }));
    // The device counts as busy as long as it is a station, even with nothing to print.
    EXPECT_TRUE(till.get<Duties>()->isBusy());

    EXPECT_TRUE(isDone(receive(kot(4))));
    EXPECT_EQ(printedKots(), "3 1 4");
    waitFor(till.get<PrintStations>()->unregisterStation("R1"));
    ASSERT_TRUE(spinUntil([&] { return !worker->status().active; }));
    EXPECT_FALSE(till.get<Duties>()->isBusy());
    // Arrives while the device is no station. It isn't lost: becoming one again prints it as the
    // fourth slip, after 3, 1 and 4.
    receive(kot(5));
    becomeStation();
    ASSERT_TRUE(spinUntil([&] { return paper.jobs().size() == 4; }));
}

// Somebody else has signed in at the counter, where the slips of the last minutes wait.
TEST_F(Worker, WaitsForTheMenuThatSaysWhatPrintsWhere)
{
    // Takes away the menu that SetUp() stored.
    till.run([](Tx &tx) { deleteDoc(tx, "R1", "menu", "menu"); });
    havePrinter(paper.address());
    const QString waiting = receive(kot(1));
    waitFor(till.get<PrintStations>()->registerStation("R1", {.id = self, .name = "Counter PC"}));
    worker->attach(restaurant("R1"));
    // Here nothing may happen, so the wait is short and has to run out. The menu alone then sets
    // the printing off, without a new job.
    EXPECT_FALSE(spinUntil([&] { return !paper.jobs().isEmpty(); }, 300));
    haveMenu("R1");
    EXPECT_TRUE(isDone(waiting));
}

TEST_F(Worker, TheGuestsWhoHaveMovedHearThatTheirKotIsPrinted)
{
    const QList<BillLine> lines{{.id = "1", .dishId = "D", .name = "Tea"}};
    havePrinter(paper.address());
    // By now other guests with KOT 8 sit at T1, and KOT 3 is at T2.
    till.run([&lines](Tx &tx) {
        putDoc(tx, "R1", "run", "T1", R"({"o":9,"k":[[8,1,["U1","Om"],[]]]})");
        putDoc(tx, "R1", "run", "T2", writeJson(JsonObject{{"o", 5}, {"k", {{3, 1, {"U1", "Om"}, jsonList(lines)}}}}));
    });
    // The job still names T1, where the KOT was ordered.
    receive(kotJobPayload({.no = 3, .lines = lines}, "T1"));
    becomeStation();
    // Looks among the changes waiting to be sent for one that says a KOT is printed. It has to
    // name T2, where the KOT is found now.
    const auto told = [&] { return till.run([](Tx &tx) { return pendingChangesOf(tx, "R1", {"order"}, "\"op\":\"kp\""); }); };
    ASSERT_TRUE(spinUntil([&] { return !told().empty(); }));
    EXPECT_EQ(told().front().docId, "T2");
}

TEST_F(Worker, KeepsAJobUntilItIsPrinted)
{
    havePrinter("127.0.0.1:1");
    becomeStation();
    const QString bill = receive(billJobPayload({.bill = {.id = "B1", .number = "INV-1", .seriesLetter = "A"}}), "b");
    const QString problem = "Bill INV-1 from Ravi: Counter: Could not reach the printer at 127.0.0.1:1. Check it is on and on the same Wi-Fi.";
    // The failed job stays in the count, and the error names the slip, its sender and the reason,
    // in the words that the status text then shows.
    ASSERT_TRUE(spinUntil([&] { return worker->status() == StationStatus{.active = true, .waiting = 1, .error = problem}; }));
    EXPECT_EQ(stationStatusText(worker->status()), problem);
    havePrinter(paper.address());
    receive(kot(1));                             // brings another try at once
    EXPECT_TRUE(isDone(bill));
    ASSERT_TRUE(spinUntil([&] { return worker->status() == StationStatus{.active = true}; }));
    EXPECT_EQ(stationStatusText(worker->status()), "Ready. Keep Tillora open on this device.");
}

// The tandoor's printer is off: its half is tried again, the other doesn't print twice, and the table hears of it once all is on paper.
TEST_F(Worker, OfAKotOnlyWhatIsMissingPrintsAgain)
{
    // Dosa belongs to the kitchen and naan to the tandoor. The KOT is also put on T1, as the table
    // can only hear of a KOT that it has.
    till.run([](Tx &tx) {
        putDoc(tx, "R1", "menu", "menu", R"({"st":{"K":{"n":"Kitchen"},"T":{"n":"Tandoor"}},"ds":"K","c":{},"d":{"D1":{"n":"Dosa","p":1},"D2":{"n":"Naan","st":"T","p":1}}})");
        queueTableCommand(tx, "R1", "T1", parseJsonObject(R"({"op":"kot","no":4,"dy":20260101,"items":[["a","D1","Dosa",1,100,0,0,4],["b","D2","Naan",1,100,0,0,4]]})"), {"U1", "Ravi"});
    });
    const auto isTold = [this] {
        const TableStates tables = till.run([](Tx &tx) { return runningTables(tx, "R1"); });
        return std::get<RunningTable>(tables["T1"]).order.printedKots.contains(4);
    };
    VirtualPrinter tandoor;
    // The kitchen's printer always works; the argument decides whether the tandoor's does.
    const auto have = [&](const QString &address) {
        const PrinterConfig first{.id = "P", .name = "Kitchen", .role = PrinterRole::Kot, .stationIds = {{"K"}}, .address = paper.address()};
        const PrinterConfig second{.id = "Q", .name = "Tandoor", .role = PrinterRole::Kot, .stationIds = {{"T"}}, .address = address};
        till.run([&](Tx &tx) { storePrinters(tx, "R1", {first, second}); });
    };
    have("127.0.0.1:1");
    becomeStation();
    const QString id = receive(kotJobPayload({.no = 4, .lines = {{.id = "1", .dishId = "D1", .name = "Dosa", .price = 100}, {.id = "2", .dishId = "D2", .name = "Naan", .price = 100}}}, "T1"));
    // "left" appears on the job once a part of it has printed. The job then stays open for the
    // rest and still counts as waiting.
    ASSERT_TRUE(spinUntil([&] { return job(id).contains("left") && worker->status().waiting == 1; }));
    EXPECT_FALSE(isTold());
    have(tandoor.address());
    // Stands for the passing of a minute, which starts another try without waiting for the real
    // clock.
    emit till.get<Minutes>()->passed();
    EXPECT_TRUE(isDone(id));
    // Still one slip in the kitchen: the second try printed only the naan.
    EXPECT_EQ(paper.jobs().size(), 1);
    EXPECT_EQ(tandoor.jobs().size(), 1);
    EXPECT_TRUE(spinUntil(isTold));
}

// The tandoor's printer is off, and some of its KOTs wait. It is tried once, and nobody else waits for it.
TEST_F(Worker, APrinterThatIsOffHoldsUpItsOwnSlipsOnly)
{
    till.run([](Tx &tx) {
        putDoc(tx, "R1", "menu", "menu", R"({"st":{"K":{"n":"Kitchen"},"T":{"n":"Tandoor"}},"ds":"K","c":{},"d":{"D1":{"n":"Dosa","p":1},"D2":{"n":"Naan","st":"T","p":1}}})");
    });
    VirtualPrinter tandoor;
    const auto have = [&](const QString &address) {
        const PrinterConfig first{.id = "P", .name = "Kitchen", .role = PrinterRole::Kot, .stationIds = {{"K"}}, .address = paper.address()};
        const PrinterConfig second{.id = "Q", .name = "Tandoor", .role = PrinterRole::Kot, .stationIds = {{"T"}}, .address = address};
        till.run([&](Tx &tx) { storePrinters(tx, "R1", {first, second}); });
    };
    // Collects the ids of the printers in the order in which they finish, whether or not they
    // printed: "QP" is the tandoor's first and then the kitchen's.
    QString tried;
    QObject::connect(till.get<PrintService>().get(), &PrintService::finished, [&tried](const QString &printer) { tried += printer; });
    const BillLine dosa{.id = "1", .dishId = "D1", .name = "Dosa"}, naan{.id = "2", .dishId = "D2", .name = "Naan"};
    have("127.0.0.1:1");
    // Three older KOTs for the tandoor alone stand in front of the one that has a dosa, too.
    for (int no = 1; no <= 3; ++no)
        receive(kotJobPayload({.no = no, .lines = {naan}}), "k", minute);
    const QString both = receive(kotJobPayload({.no = 4, .lines = {dosa, naan}}));
    becomeStation();
    ASSERT_TRUE(spinUntil([&] { return job(both).contains("left"); }));
    // Q is tried once for the first KOT, and then P prints the dosa. If each of the older KOTs had
    // its own try, there would be more than one Q before the P.
    EXPECT_TRUE(tried.startsWith("QP")) << qPrintable(tried);
    EXPECT_EQ(inPlaceOf(both), "Not printed yet. Tell the kitchen: 1 Naan of KOT #4.");
    tried.clear();
    EXPECT_TRUE(isDone(receive(kotJobPayload({.no = 5, .lines = {dosa}}))));
    // At most one Q may come before the P.
    EXPECT_LE(tried.indexOf('P'), 1) << qPrintable(tried);       // behind no more than a try that had begun
    // Takes both dishes off KOT 4, whose dosa is on paper while its naan still waits. The kitchen
    // has to hear of it at once, which makes the third slip there after the dosas of KOT 4 and KOT
    // 5.
    const QString off = receive(kotJobPayload({.no = 4, .lines = {dosa, naan}, .cancelled = true}));
    ASSERT_TRUE(spinUntil([&] { return paper.jobs().size() == 3 && !paper.isBusy(); })) << "the kitchen makes no dosa while the naan waits";
    EXPECT_TRUE(printedSlip(paper.jobs()[2], 80).text.contains("CANCELLED"));
    ASSERT_TRUE(spinUntil([&] { return job(off).contains("left"); }));
    // The rest of the cancellation waits behind the naan it belongs to, and the text for the
    // kitchen says what to leave out.
    EXPECT_EQ(inPlaceOf(off), "Not printed yet. Tell the kitchen: KOT #4 without 1 Naan.");

    have(tandoor.address());
    emit till.get<Minutes>()->passed();
    ASSERT_TRUE(spinUntil([&] { return worker->status() == StationStatus{.active = true}; }));
    EXPECT_EQ(inPlaceOf(both), "");
    EXPECT_EQ(paper.jobs().size(), 3);
    // Three old KOTs, the naan of KOT 4 and its cancellation make 5. The last two have to come in
    // this order, or the cook would make what is already taken off.
    ASSERT_EQ(tandoor.jobs().size(), 5);
    EXPECT_FALSE(printedSlip(tandoor.jobs()[3], 80).text.contains("CANCELLED"));
    EXPECT_TRUE(printedSlip(tandoor.jobs()[4], 80).text.contains("CANCELLED"));
}

// The guests have moved and paid, and the waiter has printed their bill once more, while the printer was off.
TEST_F(Worker, ASlipThatHasWaitedSaysWhatHoldsNow)
{
    const BillLine tea{.id = "1", .dishId = "D", .name = "Tea", .price = 100};
    // Both bills are unpaid when they are sent. The second gets its own id and number below.
    Bill bill{.id = "B1", .number = "INV-1", .seriesLetter = "A", .status = BillStatus::Unpaid, .lines = {tea}, .total = 100}, cancelled = bill;
    cancelled.id = "B2";
    cancelled.number = "INV-2";
    till.run([&](Tx &tx) {
        putDoc(tx, "R1", "floor", "floor", R"({"a":{},"t":{"T1":{"n":"T1"},"T2":{"n":"T2"}}})");
        // KOT 3 is at T2, while its job will name T1, both as the table to print and as the one it
        // was ordered at.
        putDoc(tx, "R1", "run", "T2", writeJson(JsonObject{{"o", 5}, {"k", {{3, 1, {"U1", "Om"}, jsonList(QList{tea})}}}}));
    });
    havePrinter("127.0.0.1:1");
    becomeStation();
    receive(kotJobPayload({.no = 3, .lines = {tea}, .table = "T1"}, "T1"), "k", minute);
    receive(billJobPayload({.bill = bill}), "b", minute);
    receive(billJobPayload({.bill = cancelled}), "b", minute);
    const QString again = receive(billJobPayload({.bill = bill}), "b");
    // Two bills, one of them sent twice, and a KOT: four jobs wait until the printer has failed.
    ASSERT_TRUE(spinUntil([&] { return worker->status().waiting == 4 && worker->status().error; }));
    // Only the stored bills change; the jobs keep the bills as they were sent.
    bill.status = BillStatus::Paid;
    bill.payments = {{"cash", 100}};
    till.run([&](Tx &tx) {
        storeBill(tx, "R1", bill.id, bill.toData(), 1);
        voidBill(tx, "R1", cancelled, {});
    });
    havePrinter(paper.address());
    emit till.get<Minutes>()->passed();
    EXPECT_TRUE(isDone(again));
    ASSERT_TRUE(spinUntil([&] { return worker->status() == StationStatus{.active = true} && !paper.isBusy(); }));
    // Four jobs make two slips: the KOT, and the first bill once for its two jobs. The second bill
    // was voided and doesn't print.
    ASSERT_EQ(paper.jobs().size(), 2);
    const QString kot = printedSlip(paper.jobs()[0], 80).text, paid = printedSlip(paper.jobs()[1], 80).text;
    // The slip names the table where the guests are now and says that it comes late.
    EXPECT_TRUE(kot.contains("Table T2") && kot.contains("LATE")) << qPrintable(kot);
    // The paper follows the stored bill, which is paid, and not the unpaid one in the job.
    EXPECT_FALSE(paid.contains("PENDING")) << qPrintable(paid);
}

// Two devices share a KOT. Whichever prints last, or starts again once both have, tells the table.
TEST_F(Worker, ATableHearsOfAKotOnceEachOfItsStationsHasPrinted)
{
    const BillLine tea{.id = "1", .dishId = "D", .name = "Tea"}, naan{.id = "2", .dishId = "N", .name = "Naan"};
    // The table's KOT has a tea and a naan, but only the tea is sent to this device. The naan is
    // the part of another station.
    const auto send = [&](const QString &table, qint64 no) {
        till.run([&](Tx &tx) { queueTableCommand(tx, "R1", table, {{"op", "kot"}, {"no", no}, {"dy", 20260101}, {"items", jsonList(QList{tea, naan})}}, {"U1", "Ravi"}); });
        return receive(kotJobPayload({.no = no, .lines = {tea}}, table));
    };
    // Puts the other station's part on the board as already printed.
    const auto otherPrints = [&](const QString &table, qint64 no) {
        const JsonObject job{{"t", "k"}, {"to", "tandoor"}, {"at", till.now}, {"s", "d"}, {"p", kotJobPayload({.no = no, .lines = {naan}}, table)}};
        till.run([&](Tx &tx) { putDoc(tx, "R1", "pj", "other" + table, writeJson(job), {.seq = ++jobs}); });
    };
    const auto isTold = [this](const QString &table) {
        return !std::get<RunningTable>(till.run([](Tx &tx) { return runningTables(tx, "R1"); })[table]).order.printedKots.isEmpty();
    };
    havePrinter(paper.address());
    becomeStation();
    otherPrints("T1", 1);
    send("T1", 1);
    EXPECT_TRUE(spinUntil([&] { return isTold("T1"); })) << "the other was quicker";
    EXPECT_TRUE(isDone(send("T2", 2)));
    // This device has done its part, but the naan is on no paper yet.
    EXPECT_FALSE(isTold("T2"));
    // The worker has nothing left to print for this KOT and still has to notice when the other
    // part is done.
    otherPrints("T2", 2);
    EXPECT_TRUE(spinUntil([&] { return isTold("T2"); }));
    EXPECT_TRUE(isDone(send("T3", 3)));
    // While the worker is closed nobody notices that the last part has printed. It has to find
    // that out when it is attached to the restaurant again.
    worker->close();                             // the program ends
    otherPrints("T3", 3);
    EXPECT_FALSE(isTold("T3"));
    worker->attach(restaurant("R2"));
    worker->attach(restaurant("R1"));
    EXPECT_TRUE(spinUntil([&] { return isTold("T3"); }));
}

// The pass waits for all that its Master KOT lists, whoever cancels some of it.
TEST_F(Worker, TheMasterPrinterHearsWhatIsCancelled)
{
    till.run([&](Tx &tx) {
        putDoc(tx, "R1", "menu", "menu", R"({"st":{"K":{"n":"Kitchen"},"T":{"n":"Tandoor"}},"ds":"K","c":{},"d":{"D1":{"n":"Dosa","p":1},"D2":{"n":"Naan","st":"T","p":1}}})");
        // One printer for everything: it gets the slips of both stations and, as it is marked for
        // it, the Master KOT.
        storePrinters(tx, "R1", {{.id = "M", .name = "Pass", .role = PrinterRole::Bill, .address = paper.address(), .masterKot = true}});
    });
    becomeStation();
    const BillLine dosa{.id = "1", .dishId = "D1", .name = "Dosa"}, naan{.id = "2", .dishId = "D2", .name = "Naan"};
    // Counts only the slips that this one job adds to the paper.
    const auto slipsFor = [&](KotSlip slip) {
        const qsizetype before = paper.jobs().size();
        EXPECT_TRUE(isDone(receive(kotJobPayload(slip, "T1"))));
        return paper.jobs().size() - before;
    };
    EXPECT_EQ(slipsFor({.no = 4, .lines = {naan}}), 1) << "the dosa is made elsewhere: there is no Master KOT";
    // There was no Master KOT for number 4, so its cancellation has just the tandoor's slip.
    EXPECT_EQ(slipsFor({.no = 4, .lines = {naan}, .cancelled = true}), 1);
    // One slip for the kitchen, one for the tandoor and the Master KOT.
    EXPECT_EQ(slipsFor({.no = 5, .lines = {dosa, naan}}), 3);
    // The tandoor's slip and one for the Master printer, since the Master KOT of number 5 listed
    // the naan.
    EXPECT_EQ(slipsFor({.no = 5, .lines = {naan}, .cancelled = true}), 2);
    EXPECT_EQ(slipsFor({.no = 5, .lines = {dosa}, .cancelled = true}), 2) << "the last of it, too";
}

// Somebody taps "Reprint" as long as the table says "Not printed". All that waits comes once, and what is on paper already says so.
TEST_F(Worker, WhatIsSentAgainIsCookedOnce)
{
    // Gives each line a new id, even for a dish that was sent before, so what is sent again can't
    // be recognised by its id. The dish is also the note of its line.
    const auto send = [this](const QStringList &dishes, KotSlip slip) {
        for (const QString &dish : dishes)
            slip.lines.append({.id = QString::number(++jobs), .dishId = dish, .name = dish, .price = 100, .note = dish});
        slip.no = 81;
        waitFor(till.get<PrintStations>()->send("R1", {.id = self, .name = "Kitchen"}, PrintJobType::Kot, kotJobPayload(slip, "T3"), {}));
        // One millisecond on, so that no two jobs have the same time.
        ++till.now;
    };
    const KotSlip again{.reprint = true};
    // The first line of all gets the id 1, so the tag for extra dishes belongs to the tea.
    send({"tea", "cake"}, {.update = KotUpdate{.tags = {{"1", "EXTRA, 3 in all"}}}});
    send({"cake", "tea"}, again);
    send({"soup"}, {});
    send({"tea"}, {.cancelled = true});
    send({"cake"}, {.update = KotUpdate{.heading = "CHANGED"}});
    // Of the six jobs, the second adds nothing to the first. Of this last one only the rice is
    // new, as soup and cake are in earlier jobs that still wait.
    send({"soup", "cake", "rice"}, again);
    havePrinter(paper.address());
    becomeStation();
    const auto slips = [&] {
        QStringList all;
        for (const QByteArray &job : paper.jobs()) {
            QStringList found;
            const QString text = printedSlip(job, 80).text;
            // The words are listed in this fixed order and not as they stand on the paper, so the
            // expected texts follow it, too.
            for (const char *word : {"CANCELLED", "CHANGED", "tea", "EXTRA", "cake", "soup", "rice", "REPRINT"})
                if (text.contains(word))
                    found << word;
            all << found.join(' ');
        }
        return all;
    };
    // Five slips for six jobs. The rice has no reprint mark, though it was sent as one, because it
    // had never been on paper.
    const QStringList once{"tea EXTRA cake", "soup", "CANCELLED tea", "CHANGED cake", "rice"};
    EXPECT_TRUE(spinUntil([&] { return slips() == once && worker->status() == StationStatus{.active = true}; })) << slips().join(", ").toStdString();
    // Now the soup has been on paper, so it prints once more and says so.
    send({"soup"}, again);                       // by a phone that has not heard of it, or as the slip was lost
    emit till.get<Minutes>()->passed();
    EXPECT_TRUE(spinUntil([&] { return slips() == once + QStringList{"soup REPRINT"}; })) << slips().join(", ").toStdString();
}

// From the kitchen's screen.
TEST_F(Worker, ATakeawaySentAgainIsCookedOnce)
{
    KotSlip slip{.no = 6, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}};
    // No table is given. The KOT and its reprint have to be matched without one.
    receive(kotJobPayload(slip), "k", minute);
    slip.reprint = true;
    receive(kotJobPayload(slip));
    havePrinter(paper.address());
    becomeStation();
    // Serves as a marker: once KOT 7 is done, both jobs of KOT 6 before it have been dealt with,
    // and only one of them made a slip.
    EXPECT_TRUE(isDone(receive(kot(7))));
    EXPECT_EQ(printedKots(), "6 7");
    // This one comes after KOT 6 was printed, so it does print, with the mark.
    EXPECT_TRUE(isDone(receive(kotJobPayload(slip))));
    ASSERT_TRUE(spinUntil([&] { return paper.jobs().size() == 3 && !paper.isBusy(); }));
    EXPECT_TRUE(printedSlip(paper.jobs()[2], 80).text.contains("** REPRINT **"));
}

// Its printer was off, and somebody at this very device takes off what still waits here.
TEST_F(Worker, WhatIsCancelledComesAfterItsKot)
{
    havePrinter("127.0.0.1:1");
    becomeStation();
    KotSlip slip{.no = 6, .at = till.now / 1000, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}};
    // Fails at first and waits at this device.
    receive(kotJobPayload(slip, "T1"), "k", minute);
    ASSERT_TRUE(spinUntil([&] { return worker->status().error.has_value(); }));
    havePrinter(paper.address());
    slip.cancelled = true;
    // Printed directly and not through a job of its own making. The KOT that still waits here has
    // to come out before it, or the cook would read the cancellation first and then make the tea.
    EXPECT_TRUE(waitFor(till.get<PrintActions>()->printKot(restaurant("R1"), slip, nullptr)));
    ASSERT_TRUE(spinUntil([&] { return paper.jobs().size() == 2 && !paper.isBusy(); }));
    EXPECT_FALSE(printedSlip(paper.jobs()[0], 80).text.contains("CANCELLED"));
    EXPECT_TRUE(printedSlip(paper.jobs()[1], 80).text.contains("CANCELLED"));
}

// Asked for again shortly before its two hours are over.
TEST_F(Worker, AReprintWaitsForTwoHoursOfItsOwn)
{
    havePrinter("127.0.0.1:1");
    becomeStation();
    KotSlip slip{.no = 6, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}};
    // One minute short of the limit on arrival.
    receive(kotJobPayload(slip, "T1"), "k", 119 * minute);
    ASSERT_TRUE(spinUntil([&] { return worker->status().waiting == 1 && worker->status().error; }));
    slip.reprint = true;
    const QString again = receive(kotJobPayload(slip, "T1"));
    ASSERT_TRUE(spinUntil([&] { return worker->status().waiting == 2; }));
    // The first job is now 124 minutes old and given up, while the reprint is 5 minutes old and
    // stays.
    till.now += 5 * minute;
    emit till.get<Minutes>()->passed();
    ASSERT_TRUE(spinUntil([&] { return worker->status().waiting == 1; }));
    havePrinter(paper.address());
    EXPECT_TRUE(isDone(receive(kot(7))));        // brings another try at once
    EXPECT_TRUE(isDone(again));
    // KOT 6 prints from the reprint alone and comes before the newer KOT 7.
    EXPECT_TRUE(printedKots().starts_with("6"));
}

// The station was off, and the kitchen heard of it by word of mouth. Another table's KOT has the same number, as its waiter had no connection.
TEST_F(Worker, WhatIsServedByNowIsNotCookedAgain)
{
    // Both tables have a KOT 4 with one tea. Only the tea of T1 is set to served.
    till.run([](Tx &tx) {
        queueTableCommand(tx, "R1", "T1", parseJsonObject(R"({"op":"kot","no":4,"dy":20260101,"items":[["a","D","Tea",1,0,0,0,4]]})"), {"U1", "Ravi"});
        queueTableCommand(tx, "R1", "T1", parseJsonObject(R"({"op":"st","ids":["a"],"s":2})"), {"U1", "Ravi"});
        queueTableCommand(tx, "R1", "T2", parseJsonObject(R"({"op":"kot","no":4,"dy":20260101,"items":[["b","D","Tea",1,0,0,0,4]]})"), {"U2", "Om"});
    });
    havePrinter(paper.address());
    // The line in the job has another id than the one at the table, and KOT 5 is there to show
    // that printing goes on.
    const QString served = receive(kotJobPayload({.no = 4, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}}, "T1")), other = receive(kot(5));
    becomeStation();
    // The served KOT is marked as done without a slip, so nobody tries it again.
    EXPECT_TRUE(isDone(served) && isDone(other));
    EXPECT_EQ(printedKots(), "5");
}

// Whoever removed the station has read that nobody will print it, and has told the kitchen.
TEST_F(Worker, WhatWaitedAtARemovedStationIsNotCookedAgain)
{
    havePrinter("127.0.0.1:1");
    becomeStation();
    const QString id = receive(kot(1));
    ASSERT_TRUE(spinUntil([&] { return worker->status().waiting == 1; }));
    // Removing the station also takes its waiting jobs off the board, so registering the same
    // device again finds nothing to print.
    waitFor(till.get<PrintStations>()->removeStation("R1", self));
    ASSERT_TRUE(spinUntil([&] { return !worker->status().active; }));
    becomeStation();
    EXPECT_TRUE(job(id).empty());
    EXPECT_TRUE(till.run([](Tx &tx) { return openJobs(tx, "R1"); }).isEmpty());
}

TEST_F(Worker, NobodyWaitsForAnExpiredJob)
{
    havePrinter("127.0.0.1:1");
    becomeStation();
    receive(kot(1));
    ASSERT_TRUE(spinUntil([&] { return worker->status().waiting == 1; }));
    // Exactly two hours, which is already too old. The job leaves the count and its error goes
    // with it.
    till.now += 120 * minute;
    emit till.get<Minutes>()->passed();
    EXPECT_TRUE(spinUntil([&] { return worker->status() == StationStatus{.active = true}; }));
}

TEST_F(Worker, ARestaurantSwitchLosesAndDoublesNothing)
{
    havePrinter(paper.address());
    havePrinter(paper.address(), "R2");
    // Holds the paper back, so that the switch can fall into the middle of a slip.
    paper.stall();
    becomeStation();
    // Sixty lines make a long slip, which keeps the printer busy until it goes on.
    const QString first = receive(kotJobPayload({.no = 1, .lines = QList<BillLine>(60, {.id = "1", .dishId = "D", .name = "Tea"})}));
    const QString second = receive(kot(2)), other = receive(kot(7), "k", 0, "R2");
    ASSERT_TRUE(spinUntil([&] { return paper.isBusy(); }));
    becomeStation("R2");                         // in the middle of a job
    paper.resume();
    EXPECT_TRUE(isDone(other, "R2"));
    // The job that had begun is finished and marked in its own restaurant, though the worker
    // belongs to R2 by then.
    EXPECT_TRUE(isDone(first));
    // The next job of R1 had not begun. It must stay open, without any state, until the device is
    // a station there again.
    EXPECT_EQ(textAt(job(second), "s"), std::nullopt);
    becomeStation("R1");
    EXPECT_TRUE(isDone(second));
    EXPECT_EQ(printedKots(), "1 7 2");
}

// Else who asks for it again just then, or after a power cut, has it cooked twice.
TEST_F(Worker, WhatIsPrintedIsKnownAsSuchAtOnce)
{
    havePrinter(paper.address());
    becomeStation();
    // Looks at two records of the same fact: the jobs that this device remembers as printed, and
    // their state on the board. It counts those that are remembered but not yet marked there, each
    // time the remembered ones change.
    const auto unknown = till.get<AppDatabase>()->watch({keyValueTopic("pj.done.R1")}, [](Tx &tx) {
        const JsonObject done = parseJsonObject(getValue(tx, "pj.done.R1").value_or(QString()).toStdString()), board = boardNow(tx, "R1", "pj");
        return std::ranges::count_if(done, [&board](const auto &job) { return textAt(groupAt(board, job.key()), "s") != u"d"; });
    });
    qint64 most = 0;
    // Keeps the highest count, so that even a short moment between the two writes shows in the
    // end.
    QObject::connect(unknown.get(), &LiveBase::changed, [&] { most = std::max(most, qint64(unknown->valueOr(0))); });
    for (int no = 1; no <= 5; ++no)
        EXPECT_TRUE(isDone(receive(kot(no))));
    EXPECT_EQ(most, 0);
}

TEST_F(Worker, RemembersForADayWhatItPrinted)
{
    // The clock moves inside the transaction: J1 is 27 hours old when J3 is added, and J2 only 2
    // hours. Adding a job drops what is older than a day, which leaves J2 and J3.
    till.run([this](Tx &tx) {
        rememberJob(tx, "R1", "J1");
        till.now += 25 * 60 * minute;
        rememberJob(tx, "R1", "J2");
        till.now += 2 * 60 * minute;
        rememberJob(tx, "R1", "J3");
        const JsonObject kept = parseJsonObject(getValue(tx, "pj.done.R1")->toStdString());
        EXPECT_FALSE(kept.contains("J1"));
        EXPECT_EQ(kept.size(), 2u);
    });
    const QString done = receive(kot(1));
    till.run([&](Tx &tx) {
        EXPECT_EQ(openJobs(tx, "R1").size(), 1);
        // The job on the board still has no state. What the device remembers is enough to keep it
        // from printing the job again.
        rememberJob(tx, "R1", done);     // the board may never hear of it
        EXPECT_EQ(openJobs(tx, "R1").size(), 0);
    });
}
