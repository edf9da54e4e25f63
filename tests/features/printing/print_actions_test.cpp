/*
 * Runs PrintActions from the request to print until its end and checks three places: the slips on
 * two virtual printers, the jobs on the board for other devices, and what a scripted person was
 * told or asked. A test stores printers and print stations, prepares the person's answers and
 * hooks, and then waits for the printing. The hooks run while a question is open, which is how
 * printers or cancelled dishes change in the middle of a try. Slips, questions and messages pile
 * up during a test unless it clears them, so later checks count the earlier ones, too.
 */
#include "core/db/key_values.h"
#include "features/data/operations.h"
#include "features/orders/boards.h"
#include "features/orders/order_changes.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/printing/print_jobs.h"
#include "features/printing/printer_store.h"
#include "features/tables/running_tables.h"
#include "support/device.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

using Question = PrintQuestion;

// The person at the screen: gives the prepared answers, and remembers what was said and asked.
class Person : public PrintHost {
public:
    // Problems carry "! " in front and plain messages don't, so one list keeps both kinds in the
    // order in which they were said.
    QStringList heard;
    QList<Question> questions;
    // Taken from the front, one for each question. With none left ask() gives nullopt, which
    // stands for a person who dismisses the question; tests that prepare no answers rely on this.
    QList<std::optional<Question::Answer>> answers;
    std::function<void()> atSettings = [] {};        // what they do there, or when a printer is to be added
    // Runs once the question is in the list and before its answer is taken, so a hook that reads
    // questions.size() already counts the open one.
    std::function<void()> asked = [] {};
    // The first is what isShown() says: while it is false the tests expect no question, only
    // messages. The second is what tellProblem() returns: false means that the problem reached
    // nobody.
    bool isHere = true, hasWindow = true;

    void tell(const QString &message) override { heard << message; }
    bool tellProblem(const QString &problem) override
    {
        heard << "! " + problem;
        return hasWindow;
    }
    bool isShown() const override { return isHere; }
    Task<std::optional<Question::Answer>> ask(Question question) override
    {
        questions << question;
        asked();
        co_return answers.isEmpty() ? std::nullopt : answers.takeFirst();
    }
    // Answers true whatever the hook did, even if it stored no printer, so a test that expects
    // paper after this has to store one in atSettings.
    Task<bool> addPrinter(PrinterRole) override
    {
        atSettings();
        co_return true;
    }
    Task<> showPrinters() override
    {
        atSettings();
        co_return;
    }
};

// The dosa names no station and falls to the default in "ds", the kitchen, while the tea names the
// bar. A KOT with both thus splits into two parts, which the tests below rely on.
const JsonObject menuJson = parseJsonObject(R"({"st":{"K":{"n":"Kitchen"},"B":{"n":"Bar"}},"ds":"K","c":{},"d":{"D1":{"n":"Dosa","p":1},"D2":{"n":"Tea","st":"B","p":1}}})");

struct Actions : ::testing::Test {
    // Members are initialised in this order, so the device has to stay above the actions, which
    // are taken from it. The address is a loopback one, so no test depends on a server elsewhere.
    Device till{QUrl("http://127.0.0.1:1")};
    // The paper of printers 0 and 1. Nothing empties it during a test: a second Master KOT makes
    // "master master", not "master".
    VirtualPrinter paper[2];
    std::shared_ptr<Person> person = std::make_shared<Person>();
    std::shared_ptr<PrintActions> actions = till.get<PrintActions>();
    const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = {}};
    const Bill bill{.id = "B1", .number = "INV-1", .seriesLetter = "A", .lines = {line("D1", "Dosa")}, .payments = {{"cash", 100}}, .total = 100};
    // One dosa for the kitchen and one tea for the bar. line() uses the dish id as the line id,
    // too, so "D1" names the same thing in both roles.
    const KotSlip kot{.no = 14, .lines = {line("D1", "Dosa"), line("D2", "Tea")}};

    Actions()
    {
        till.holdTokens();
        // Without neighbours the person hears "No connection" even where a station is registered,
        // so the tests start with them and one turns them off on purpose.
        till.get<OrdersRepository>()->setHasNeighbours(true);
        // PrintStations speaks through a signal of its own and not through the person's interface.
        // Its messages get the same mark as problems and land in the same list, so a check sees
        // them wherever they come from.
        QObject::connect(till.get<PrintStations>().get(), &PrintStations::asked, [this](auto, const QString &message) { person->heard << "! " + message; });
        till.run([](Tx &tx) { putDoc(tx, "R1", "menu", "menu", writeJson(menuJson)); });
    }
    static BillLine line(const QString &dishId, const QString &name) { return {.id = dishId, .dishId = dishId, .name = name, .price = 100}; }

    // Numbers 0 and 1 lead to the virtual printers. Any other number gets an address where the
    // tests count on nobody answering, so printer(2, ...) is the printer that is off. Without
    // stations a KOT printer takes what no other printer names: alone, it prints the dosa and the
    // tea.
    PrinterConfig printer(int number, PrinterRole role, const std::optional<QStringList> &stations = {}) const
    {
        return {.id = QString::number(number), .name = "Printer " + QString::number(number), .role = role, .stationIds = stations,
                .address = number < 2 ? paper[number].address() : "127.0.0.1:1"};
    }
    // Replaces the whole list, so have({}) leaves the device without a printer and a second call
    // drops the printers of the first.
    void have(const Printers &printers)
    {
        till.run([&](Tx &tx) { storePrinters(tx, "R1", printers); });
    }
    // Registers another device as a print station: "n" is the name that people read, "b" says
    // whether it takes bills, and "k" lists the kitchen stations whose dishes it takes, with "*"
    // for all of them. It waits for the write, so the next print already finds the station.
    void haveStation(const char *name, const char *document)
    {
        waitFor(till.get<OrdersRepository>()->putBoard("R1", "prs", name, parseJsonObject(document)));
    }
    // "b to Counter", "k to Bar: Tea"
    std::string jobs()
    {
        // Gives one text for each job on the board: its type, whom it is for and the names of its
        // lines. Both "t" and "to" have to be there, as they are read without a check.
        QStringList texts;
        for (const auto &document : till.run([](Tx &tx) { return boardNow(tx, "R1", "pj"); })) {
            const JsonObject &job = document.value().as_object();
            // The id of this device isn't known beforehand, so "here" takes its place and the
            // expected texts can be fixed ones.
            QString text = *textAt(job, "t") + " to " + textAt(job, "to")->replace(till.run(&installId), "here");
            for (const BillLine &line : BillLine::readableIn(memberOf(groupAt(job, "p"), "l")))
                text += ' ' + line.name;
            texts << text;
        }
        // Sorted, so that the result doesn't hang on the ids of the documents. Equal jobs stay
        // apart: tea sent twice shows as "k to D2 Tea" twice.
        texts.sort();
        return texts.join(", ").toStdString();
    }
    // Names the slips on a printer by their headings, not by their dishes: "Tea" is any slip with
    // BAR on it and "Dosa" any with KITCHEN. It only waits for a busy printer to finish, so the
    // printing itself has to be awaited before.
    std::string dishesOn(int number)
    {
        EXPECT_TRUE(spinUntil([&] { return !paper[number].isBusy(); }));
        QStringList dishes;
        for (const QByteArray &job : paper[number].jobs()) {
            const QString text = printedSlip(job, 80).text;
            // MASTER has to be looked for first: a Master KOT also lists its stations by name and
            // would otherwise count as the bar's or the kitchen's slip.
            dishes << (text.contains("MASTER") ? "master" : text.contains("BAR") ? "Tea" : text.contains("KITCHEN") ? "Dosa" : text.contains("TOTAL") ? "bill" : "?");
        }
        return dishes.join(' ').toStdString();
    }
};

}

TEST_F(Actions, ABillWithoutAPrinterGoesToAStationOrAsksForOne)
{
    // A printer for KOTs alone doesn't do for a bill, so the person is asked as if there were
    // none.
    have({printer(0, PrinterRole::Kot)});
    person->answers = {Question::Main};
    // The first answer leads here. The bill is then expected on printer 1 without another
    // question, as it is printed with the printers stored by that time.
    person->atSettings = [this] { have({printer(1, PrinterRole::Bill)}); };
    EXPECT_TRUE(waitFor(actions->printBill(restaurant, bill, person)));
    // An ASSERT, as the lines below read the first question and must not run without one.
    ASSERT_EQ(person->questions.size(), 1);
    EXPECT_EQ(person->questions[0].title, "Connect a bill printer");
    EXPECT_EQ(person->questions[0].message, "This device has no bill printer. Connect one to print the bill. It also prints day close reports.");
    EXPECT_EQ(person->questions[0].dismiss, "Save without printing");
    EXPECT_EQ(dishesOn(1), "bill");

    have({});
    // No answers are left, so the question is dismissed and nothing prints. For a reprint the
    // question has no text for dismissing, while the first print above offered to save without
    // printing.
    EXPECT_FALSE(waitFor(actions->printBill(restaurant, bill, person, PrintActions::Reprint)));
    EXPECT_EQ(person->questions[1].dismiss, std::nullopt);
    // With "b":1 the station takes bills. The job goes there at once: the count of questions stays
    // at 2, and the person only hears where the bill went.
    haveStation("D2", R"({"n":"Counter","b":1,"k":[]})");
    EXPECT_TRUE(waitFor(actions->printBill(restaurant, bill, person)));
    EXPECT_EQ(person->heard, QStringList("Bill INV-1 sent to Counter"));
    EXPECT_EQ(person->questions.size(), 2);
    EXPECT_EQ(jobs(), "b to D2");
}

TEST_F(Actions, ThePersonDecidesWhatToDoAboutAFailure)
{
    // Printer 2 doesn't answer, so each try to print here fails in the same way.
    have({printer(2, PrinterRole::Bill)});
    haveStation("D2", R"({"n":"Counter","b":1,"k":[]})");
    // Three answers for three questions: after the settings the question comes back, another try
    // fails and brings it again, and handing over puts the bill on the board for D2, which ends
    // it.
    person->answers = {Question::Settings, Question::Main, Question::HandOver};
    EXPECT_TRUE(waitFor(actions->printBill(restaurant, bill, person)));
    ASSERT_EQ(person->questions.size(), 3);
    for (const Question &question : person->questions) {
        EXPECT_EQ(question.title, "Could not print the bill");
        EXPECT_EQ(question.message, "Printer 2: Could not reach the printer at 127.0.0.1:1. Check it is on and on the same Wi-Fi.\nBill INV-1 is saved.");
        EXPECT_EQ(question.handOver, "Send to Counter");
    }
    EXPECT_EQ(jobs(), "b to D2");
}

TEST_F(Actions, TryAgainPrintsWhatIsMissing)
{
    // Printer 0 prints the kitchen's part at the first try, and printer 2, which is off, leaves
    // the bar's part open.
    have({printer(0, PrinterRole::Kot, {{"K"}}), printer(2, PrinterRole::Kot, {{"B"}})});
    // The settings alone print nothing. Printer 1 has taken the place of printer 2 by then, and
    // yet the question comes a second time; only Main starts another try.
    person->answers = {Question::Settings, Question::Main};
    person->atSettings = [this] { have({printer(0, PrinterRole::Kot, {{"K"}}), printer(1, PrinterRole::Kot, {{"B"}})}); };
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person)));
    EXPECT_EQ(person->questions.size(), 2);
    EXPECT_EQ(person->questions[0].title, "Could not send KOT #14 to the kitchen");
    // Once and not twice: the second try takes the tea alone, as the dosa was on paper after the
    // first.
    EXPECT_EQ(dishesOn(0), "Dosa");
    EXPECT_EQ(dishesOn(1), "Tea");
}

// The question stays open while a waiter's phone cancels the dosa and has less tea, and that prints first. The first new try fails, too.
// Another table's KOT has the same number, as its waiter had no connection.
TEST_F(Actions, TryAgainPrintsNothingThatWasCancelledMeanwhile)
{
    // The KOT to print has 1 dosa and 3 teas, and the cancellation takes off 1 dosa and 2 teas.
    // What is left for the last try is no dosa and 3 - 2 = 1 tea.
    KotSlip two = kot, off = kot;
    two.lines[1].qty = off.lines[1].qty = 3;
    off.lines[1].qty = 2;
    // The ids now differ from those of the KOT, so the cancelled lines can't be found by id.
    for (BillLine &line : off.lines)
        line.id += " at the table";          // where the lines of a cart get ids of their own
    off.cancelled = true;
    // The order number tells which guests a slip belongs to: 5 is at T1 and 6 at T2 in the
    // documents below. Both KOTs have the number 14.
    two.order = off.order = 5;
    KotSlip others = off;
    others.order = 6;
    have({printer(2, PrinterRole::Kot)});
    person->answers = {Question::Main, Question::Main};
    // Called for both questions. The first time printer 2 stays, so the next try fails as well; at
    // the second question printer 1 takes its place. The documents are written again under the
    // same ids, which adds no further jobs.
    person->asked = [&] {
        if (person->questions.size() > 1)
            have({printer(1, PrinterRole::Kot)});
        till.run([&](Tx &tx) {
            putDoc(tx, "R1", "run", "T1", R"({"o":5,"k":[]})");
            putDoc(tx, "R1", "run", "T2", R"({"o":6,"k":[]})");
            // Both cancellations are stored as already printed by this very device. If the one of
            // the other table counted too, 3 - 2 - 2 would leave no tea, and the check for one tea
            // below would fail.
            for (const auto &[id, slip] : {std::pair("J1", off), std::pair("J2", others)})
                putDoc(tx, "R1", "pj", id, writeJson(PrintJob{.to = installId(tx), .at = till.now, .payload = kotJobPayload(slip), .printedAt = till.now}.toDoc()), {.seq = 1});
        });
    };
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, two, person)));
    // Waits for the job to arrive as well as for the printer to be idle, since a printer that has
    // received nothing yet is idle, too.
    ASSERT_TRUE(spinUntil([&] { return paper[1].jobs().size() == 1 && !paper[1].isBusy(); }));
    const QString slip = printedSlip(paper[1].jobs()[0], 80).text;
    EXPECT_FALSE(slip.contains("Dosa")) << qPrintable(slip);
    EXPECT_TRUE(slip.contains("Qty: 1")) << qPrintable(slip);
}

TEST_F(Actions, AKotReachesPaperOrAPersonWhenItsPageHasGone)
{
    // The kitchen's part can print here and the bar's can't, so a single KOT shows both: paper for
    // the dosa and a message for the tea.
    have({printer(0, PrinterRole::Kot, {{"K"}}), printer(2, PrinterRole::Kot, {{"B"}})});
    person->isHere = false;
    // Two equal KOTs, each printed for itself: two dosa slips and the same problem told twice,
    // without a question, as the page isn't shown.
    waitFor(actions->printKots(restaurant, {kot, kot}, person));
    EXPECT_EQ(dishesOn(0), "Dosa Dosa");
    EXPECT_EQ(person->heard, QStringList(2, "! Printer 2: Could not reach the printer at 127.0.0.1:1. Check it is on and on the same Wi-Fi."));
    // Without a person the part that can print still does, which makes the third dosa slip. The
    // result is false, as the tea is on no paper.
    EXPECT_FALSE(waitFor(actions->printKot(restaurant, kot, nullptr)));
    EXPECT_EQ(dishesOn(0), "Dosa Dosa Dosa");
    // With no printer at all the message names the KOT instead of a printer, so that somebody can
    // tell the kitchen.
    have({});
    EXPECT_FALSE(waitFor(actions->printKot(restaurant, kot, person)));
    EXPECT_EQ(person->heard.last(), "! No printer here. Tell the kitchen: KOT #14.");
    EXPECT_TRUE(person->questions.isEmpty());
}

TEST_F(Actions, APrinterForTheKitchenIsAskedForOnceAnEvening)
{
    // Prints the same KOT, expects no success, and gives the number of questions asked up to now.
    // No answers are prepared, so each question is dismissed.
    const auto questionsAfter = [&](PrintActions::Kind kind = PrintActions::FirstPrint) {
        EXPECT_FALSE(waitFor(actions->printKot(restaurant, kot, person, {}, kind)));
        return person->questions.size();
    };
    EXPECT_EQ(questionsAfter(), 1);
    // Still 1: the second KOT of the evening brings no question. A reprint does, whenever it
    // comes.
    EXPECT_EQ(questionsAfter(), 1);
    EXPECT_EQ(questionsAfter(PrintActions::Reprint), 2) << "somebody wants this one on paper";
    // Three prints so far, but only two such messages.
    EXPECT_EQ(person->heard, QStringList(2, "! No printer here. Tell the kitchen: KOT #14."));
    // 13 hours in milliseconds. After them a first print may ask again, which makes the third
    // question.
    till.now += 13 * 3'600'000;
    EXPECT_EQ(questionsAfter(), 3);
    // Another 13 hours, so that a question would be due again. That the count stays at 3 is then
    // owed to the person with the kitchen role alone and not to the pause.
    till.now += 13 * 3'600'000;
    till.run([](Tx &tx) { setValue(tx, "team.R1", R"([{"id":"U7","name":"Kitchen","role":"kitchen"}])"); });
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person)));
    EXPECT_EQ(person->questions.size(), 3) << "the kitchen reads it on its screen";
    have({printer(0, PrinterRole::Kot)});
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person)));
}

// "Sent" is right only once paper, a screen or another device has it. Else somebody has to go to the kitchen.
TEST_F(Actions, ThePersonHearsWhatTheKitchenDoesNot)
{
    // Four forms of the same KOT, which differ in what a kitchen's screen can show of them and in
    // what somebody has to tell the kitchen by mouth.
    KotSlip ofCart = kot, cancelled = kot, changed = kot;
    ofCart.ofSavedCart = true;
    cancelled.cancelled = true;
    changed.update = KotUpdate{.heading = "CHANGED"};
    changed.lines[0].note = "no onion";
    changed.orderNote = "Nut allergy";
    // Clears the messages first, so each result belongs to one print. The last argument is what
    // the person hears if the slip gets through and no station is to be named.
    const auto print = [&](const KotSlip &slip) {
        person->heard.clear();
        waitFor(actions->printKots(restaurant, {slip}, person, {}, "KOT #14 sent · T1"));
        return person->heard.join('\n').toStdString();
    };
    // Nobody has the kitchen role yet and there is neither a printer nor a station, so nothing can
    // carry the KOT.
    EXPECT_EQ(print(kot), "! No printer here. Tell the kitchen: KOT #14.");
    till.run([](Tx &tx) { setValue(tx, "team.R1", R"([{"id":"U7","name":"Kitchen","role":"kitchen"}])"); });
    EXPECT_EQ(print(kot), "KOT #14 sent · T1") << "the kitchen reads it on its screen";
    EXPECT_EQ(print(ofCart), "! No printer here. Tell the kitchen: KOT #14.") << "which doesn't show saved carts";
    EXPECT_EQ(print(cancelled), "! No printer here. Tell the kitchen: KOT #14 without 1 Dosa, 1 Tea.") << "nor what is gone";
    // The message has to hold all that the paper would have said: the note of a line in brackets
    // after its dish, and the note of the order at the end.
    EXPECT_EQ(print(changed), "! No printer here. Tell the kitchen: KOT #14 has changed: 1 Dosa (no onion), 1 Tea, Nut allergy.");
    // A station that takes all dishes reaches the kitchen with what the screen leaves out, so the
    // KOT of a saved cart counts as sent and the station is named.
    haveStation("D2", R"({"n":"Kitchen PC","b":0,"k":["*"]})");
    EXPECT_EQ(print(ofCart), "KOT #14 sent to Kitchen PC");
    EXPECT_EQ(print(cancelled), "KOT #14 sent · T1");

    // The station is still registered, but nothing can reach it now, nor the screen. The message
    // is the same once the station is removed.
    till.get<OrdersRepository>()->setHasNeighbours(false);       // there is no internet, either
    EXPECT_EQ(print(kot), "! No connection. Tell the kitchen: KOT #14.");
    waitFor(till.get<PrintStations>()->removeStation("R1", "D2"));
    EXPECT_EQ(print(kot), "! No connection. Tell the kitchen: KOT #14.");
    haveStation("D2", R"({"n":"Counter","b":1,"k":[]})");
    person->heard.clear();
    // The result is false, though the bill isn't lost: the message says that it prints once there
    // is a connection.
    EXPECT_FALSE(waitFor(actions->printBill(restaurant, bill, person)));
    EXPECT_EQ(person->heard, QStringList("! No connection. Bill INV-1 prints once there is one."));
}

TEST_F(Actions, WhatATableWantsOfEachDishIsOnEachOfItsKots)
{
    have({printer(0, PrinterRole::Kot)});
    // The note in "nt" belongs to the table. The KOTs reach it through the "T1" that is passed
    // along with them.
    till.run([](Tx &tx) { putDoc(tx, "R1", "run", "T1", R"({"o":1,"k":[],"nt":"Nut allergy"})"); });
    KotSlip slip = kot;
    slip.orderNote = "Quickly";
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person, "T1")));
    // This KOT has no note of its own, so the table's note has to stand alone on it.
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person, "T1", PrintActions::Reprint)));
    ASSERT_TRUE(spinUntil([&] { return paper[0].jobs().size() >= 2 && !paper[0].isBusy(); }));
    QString text;
    for (const QByteArray &job : paper[0].jobs())
        text += printedSlip(job, 80).text.simplified();
    // The first slip joins both notes, its own first. Its text can't satisfy the next check, where
    // "Nut allergy" has to follow the label directly, so each check needs its own slip.
    EXPECT_TRUE(text.contains("Order note: Quickly - Nut allergy")) << qPrintable(text);
    EXPECT_TRUE(text.contains("Order note: Nut allergy")) << qPrintable(text);
}

// One dosa of three was taken off the printed bill, and the kitchen knows. Then the guests want them without chillies, or move.
TEST_F(Actions, WhatChangesOnAKotIsOnlyWhatIsStillToBeMade)
{
    have({printer(0, PrinterRole::Kot)});
    // The KOT at the table still lists 3 dosas. The document "B1/less" belongs to the bill B1
    // named in "pr" and says that 2 of D1 remain.
    till.run([](Tx &tx) {
        putDoc(tx, "R1", "run", "T1", R"({"o":1,"k":[[14,1,["U1","Om"],[{"i":"D1","d":"D1","n":"Dosa","q":3,"p":100}]]],"pr":["B1","INV-1",200,2]})");
        putDoc(tx, "R1", "kds", "B1/less", R"({"at":1,"q":{"D1":2}})");
    });
    KotSlip slip = kot;
    slip.lines = {line("D1", "Dosa")};
    // The slip asks for the 3 that the table lists, and the paper has to say 2, as one of them is
    // no longer to be made.
    slip.lines[0].qty = 3;
    slip.update = KotUpdate{.heading = "CHANGED", .details = {KotUpdate::asBelow}};
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person, "T1")));
    ASSERT_TRUE(spinUntil([&] { return paper[0].jobs().size() == 1 && !paper[0].isBusy(); }));
    const QString text = printedSlip(paper[0].jobs()[0], 80).text.simplified();
    EXPECT_TRUE(text.contains("Qty: 2")) << qPrintable(text);
}

TEST_F(Actions, ASlipThatSomebodyIsAskedAboutOutlastsAPowerCut)
{
    have({printer(2, PrinterRole::Kot)});
    const auto unprinted = till.get<UnprintedSlips>();
    QStringList whileAsked;
    // Reads the stored list while the question is open. The names are kept in one text with a line
    // for each.
    person->asked = [&] { whileAsked = till.run([](Tx &tx) { return getValue(tx, "printers.unprinted.R1").value_or(QString()).split('\n'); }); };
    EXPECT_FALSE(waitFor(actions->printKot(restaurant, kot, person)));
    // The slip is written down before the answer comes, so it would still be known if the device
    // stopped at this moment. Once the person has dismissed the question it is gone from the list
    // again.
    EXPECT_EQ(whileAsked, QStringList("KOT #14"));
    EXPECT_EQ(waitFor(unprinted->take("R1")), QStringList()) << "the person knows";
}

TEST_F(Actions, WhatWasNotPrintedWhenTheWindowWentIsToldOnceAtTheNextStart)
{
    have({printer(2, PrinterRole::Bill), printer(2, PrinterRole::Kot)});
    // Nobody is there to ask, and telling the problem reaches nobody either. Only then does a slip
    // stay in the list for the next start.
    person->isHere = person->hasWindow = false;
    EXPECT_FALSE(waitFor(actions->printKot(restaurant, kot, person)));
    EXPECT_FALSE(waitFor(actions->printBill(restaurant, bill, person)));
    const auto unprinted = till.get<UnprintedSlips>();
    // In the order in which they failed. Taking the list also empties it, as the second call
    // shows, so the next start tells it only once.
    EXPECT_EQ(waitFor(unprinted->take("R1")), QStringList({"KOT #14", "Bill INV-1"}));
    EXPECT_EQ(waitFor(unprinted->take("R1")), QStringList());
}

TEST_F(Actions, AKotIsSharedWithPrintStations)
{
    haveStation("D2", R"({"n":"Bar PC","b":0,"k":["B"]})");
    // Three receivers for one KOT: the Master KOT on printer 0, the dosa on printer 1 and the tea
    // at the station D2.
    PrinterConfig master = printer(0, PrinterRole::Master);
    master.masterKot = true;
    have({master, printer(1, PrinterRole::Kot, {{"K"}})});
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person, "T1")));
    EXPECT_EQ(person->heard, QStringList("KOT #14 sent to Bar PC"));
    // What was printed here is on the board as well, as a job of this device, so that others can
    // tell which parts are on paper. It may get there after printKot() has returned, hence the
    // wait.
    EXPECT_TRUE(spinUntil([this] { return jobs() == "k to D2 Tea, k to here Dosa"; })) << "each says what it has printed";
    EXPECT_EQ(dishesOn(0), "master");
    EXPECT_EQ(dishesOn(1), "Dosa");

    haveStation("D3", R"({"n":"Kitchen PC","b":0,"k":["*"]})");
    // Now only the Master printer is left here. Both parts go to stations, while the list of the
    // whole KOT still prints on this device for a second time.
    have({master});
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person)));
    EXPECT_EQ(person->heard.last(), "KOT #14 sent to Kitchen PC and Bar PC");
    EXPECT_EQ(dishesOn(0), "master master");
    EXPECT_TRUE(person->questions.isEmpty());
}

// One half prints here, the other at a station. Whoever has the last of it on paper tells the table.
TEST_F(Actions, ATableHearsOfAKotOnceAllPartsAreOnPaper)
{
    haveStation("D2", R"({"n":"Bar PC","b":0,"k":["B"]})");
    // The table has to be running: std::get throws if the state of T1 holds something else. So
    // this is asked only after send() has put a KOT on the table.
    const auto isTold = [this] {
        const TableStates tables = till.run([](Tx &tx) { return runningTables(tx, "R1"); });
        return std::get<RunningTable>(tables["T1"]).order.printedKots.contains(14);
    };
    // Puts the KOT on the table first and prints it then, as the table can only hear of a KOT that
    // it has.
    const auto send = [&](const char *table) {
        const auto order = [&](Tx &tx) { queueTableCommand(tx, "R1", table, {{"op", "kot"}, {"no", 14}, {"dy", 20270101}, {"items", jsonList(kot.lines)}}, {"U1", "Ravi"}); };
        till.run(order);
        return waitFor(actions->printKot(restaurant, kot, person, table));
    };
    // Plays the other device: it sets "s" to "d", printed, on whatever is on the board, and writes
    // it back under the same id.
    const auto barHasPrinted = [&] {
        for (const auto &document : till.run([](Tx &tx) { return boardNow(tx, "R1", "pj"); })) {
            JsonObject job = document.value().as_object();
            job["s"] = "d";
            waitFor(till.get<OrdersRepository>()->putBoard("R1", "pj", fromJsonText(document.key()), job));
        }
    };
    have({printer(2, PrinterRole::Kot, {{"K"}})});
    EXPECT_FALSE(send("T1"));
    barHasPrinted();
    // The bar's half is done, but the dosa is on no paper yet, so the KOT as a whole is not.
    EXPECT_FALSE(isTold()) << "the kitchen's printer is off, and somebody chose to save without printing";

    have({printer(1, PrinterRole::Kot, {{"K"}})});
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person, "T1", PrintActions::Reprint)));
    EXPECT_TRUE(spinUntil(isTold));
    // The reprint sent the tea to the bar once more, and nobody marks that second job as printed.
    // The table hears of the KOT all the same: the tea printed the first time and the dosa printed
    // now make it whole.
    EXPECT_EQ(jobs(), "k to D2 Tea, k to D2 Tea, k to here Dosa");
    EXPECT_FALSE(printedSlip(paper[1].jobs()[0], 80).text.contains("REPRINT")) << "the kitchen has never seen it";
    // The dosa was on paper before this one, so the second slip carries the mark.
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, kot, person, "T1", PrintActions::Reprint)));
    ASSERT_TRUE(spinUntil([&] { return paper[1].jobs().size() >= 2 && !paper[1].isBusy(); }));
    EXPECT_TRUE(printedSlip(paper[1].jobs()[1], 80).text.contains("** REPRINT **"));
}

// The dosa was cancelled while somebody was asked about the printer. The bar has not printed its tea.
TEST_F(Actions, ATableStillWaitsForTheOthersPartWhereSomeOfItsKotWasCancelled)
{
    haveStation("D2", R"({"n":"Bar PC","b":0,"k":["B"]})");
    have({printer(2, PrinterRole::Kot, {{"K"}})});
    // The KOT has a dosa, a tea and a cake. The cancellation keeps only the dosa, as its tea is
    // the last line and is removed.
    KotSlip slip = kot, off = kot;
    slip.lines << line("D3", "Cake");
    off.lines.removeLast();
    off.cancelled = true;
    person->answers = {Question::Main};
    // While the question is open the kitchen's printer is replaced by one that works, and the
    // cancelled dosa appears as already printed here.
    person->asked = [&] {
        have({printer(1, PrinterRole::Kot, {{"K"}})});
        till.run([&](Tx &tx) {
            putDoc(tx, "R1", "pj", "J1", writeJson(PrintJob{.to = installId(tx), .at = till.now, .payload = kotJobPayload(off), .printedAt = till.now}.toDoc()), {.seq = 1});
        });
    };
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person, "T1")));
    // The job of this device lists the dosa beside the cake, though it is cancelled, and the
    // cancellation stays a job of its own. The tea is a job for D2 that nobody has marked as
    // printed.
    EXPECT_TRUE(spinUntil([this] { return jobs() == "k to D2 Tea, k to here Dosa, k to here Dosa Cake"; })) << jobs();
}

// Each dish is on its station's paper, and only the printer that lists them all is off.
TEST_F(Actions, ATableHearsOfItsKotThoughTheMasterKotIsMissing)
{
    PrinterConfig master = printer(2, PrinterRole::Master);
    master.masterKot = true;
    // Printer 1 names no stations and prints both parts, so only the list of the whole KOT is
    // missing.
    have({printer(1, PrinterRole::Kot), master});
    till.run([&](Tx &tx) { queueTableCommand(tx, "R1", "T1", {{"op", "kot"}, {"no", 14}, {"dy", 20270101}, {"items", jsonList(kot.lines)}}, {"U1", "Ravi"}); });
    // False, as the Master KOT failed, but the table doesn't wait for it: what counts there is
    // that each dish is on the paper of its station.
    EXPECT_FALSE(waitFor(actions->printKot(restaurant, kot, person, "T1")));
    const auto isTold = [this] { return std::get<RunningTable>(till.run([](Tx &tx) { return runningTables(tx, "R1"); })["T1"]).order.printedKots.contains(14); };
    EXPECT_TRUE(spinUntil(isTold));
}

// The kitchen's printer was off, and a colleague's device took the KOT. It works again: what is cancelled now would be on paper before the KOT.
TEST_F(Actions, WhatChangesOnAKotFollowsIt)
{
    haveStation("D2", R"({"n":"Bar PC","b":0,"k":["*"]})");
    have({printer(2, PrinterRole::Kot, {{"K"}})});
    // The printer is off at the first try, and the KOT is handed over to D2, which takes all
    // dishes.
    person->answers = {Question::HandOver};
    KotSlip slip = kot;
    slip.lines.removeLast();
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person, "T1")));
    EXPECT_EQ(jobs(), "k to D2 Dosa");
    // From here on the kitchen's printer works, so a cancellation could print here. It goes to D2
    // nevertheless, because the KOT went there.
    have({printer(1, PrinterRole::Kot, {{"K"}})});
    slip.cancelled = true;
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person)));
    EXPECT_EQ(jobs(), "k to D2 Dosa, k to D2 Dosa");
    // A KOT with a number that D2 never got has nothing to follow. It prints here, and the board
    // stays as it was.
    slip.no = 15;                            // another KOT
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person)));
    EXPECT_EQ(jobs(), "k to D2 Dosa, k to D2 Dosa");
    EXPECT_EQ(dishesOn(1), "Dosa");
    slip.no = 14;
    // Deletes only the registration of the station. The cancellation still goes there, since the
    // KOT waits on the board for whoever signs in next.
    till.run([](Tx &tx) { queueOrderChange(tx, "R1", {.kind = "prs", .op = "del", .docId = "D2"}); });
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person)));
    EXPECT_EQ(jobs(), "k to D2 Dosa, k to D2 Dosa, k to D2 Dosa") << "somebody has signed out there, and whoever comes next prints the KOT";
    // A station that is removed through PrintStations is given up for good. The cancellation then
    // prints here, as the second slip on printer 1.
    waitFor(till.get<PrintStations>()->removeStation("R1", "D2"));
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person)));
    EXPECT_EQ(dishesOn(1), "Dosa Dosa") << "nobody else prints any more";
}

TEST_F(Actions, WhatChangesOnAKotFollowsItOnceItsGuestsHaveJoinedOthers)
{
    haveStation("D2", R"({"n":"Bar PC","b":0,"k":["*"]})");
    have({printer(2, PrinterRole::Kot, {{"K"}})});
    person->answers = {Question::HandOver};
    KotSlip slip{.no = 14, .lines = {line("D1", "Dosa")}};
    // Two running tables with orders of their own: T1 has KOT 14, and T2 has none.
    till.run([&](Tx &tx) {
        putDoc(tx, "R1", "run", "T1", writeJson(JsonObject{{"o", 5}, {"k", {{14, 1, {"U1", "Om"}, jsonList(slip.lines)}}}}));
        putDoc(tx, "R1", "run", "T2", R"({"o":6,"k":[]})");
    });
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person, "T1")));
    // The guests of T1 join T2, so the KOT that was handed over for T1 now belongs to T2.
    till.run([](Tx &tx) { queueTableCommand(tx, "R1", "T2", {{"op", "merge"}, {"with", JsonArray{"T1"}}}, {"U1", "Ravi"}); });
    have({printer(1, PrinterRole::Kot, {{"K"}})});
    slip.cancelled = true;
    // The cancellation names T2, while the job at D2 was sent for T1. It has to find that job
    // through the merged table, or it would print here on printer 1, which works by now.
    EXPECT_TRUE(waitFor(actions->printKot(restaurant, slip, person, "T2")));
    EXPECT_EQ(jobs(), "k to D2 Dosa, k to D2 Dosa");
}
