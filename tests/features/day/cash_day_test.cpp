/*
 * Sorts cash movements into kinds, adds them up for one business day and follows the result into
 * the stored and printed day close. Movements come from the ledger and from entries still pending,
 * so the sum has to recognise the same entry in both. The day's sums then become the cash part of
 * a DayClose, which is written as JSON, printed as a slip and saved on a device. There a count
 * outlives later closes that bring none.
 */
#include "features/day/day_close.h"
#include "features/orders/day_closes.h"
#include "features/printing/escpos.h"
#include "support/device.h"
#include "support/printer/printed_slip.h"
#include <gtest/gtest.h>

namespace {

const DayWindow window = dayWindow(20260305, 240);
const qint64 noon = QDateTime(QDate(2026, 3, 5), QTime(12, 0)).toMSecsSinceEpoch();

// Cases give only what decides the kind; id and time are filled in here. A movement that cannot be
// read makes value() throw, so this is for readable ones.
CashMove move(const std::string &json)
{
    JsonObject all = parseJsonObject(json);
    all["id"] = "m";
    all["at"] = noon;
    return CashMove::fromJson(Json(all)).value();
}

}

TEST(CashDay, KnowsWhatEachMovementWas)
{
    // For a transfer the other account, the sign and the note decide together. With credit, money
    // in is Collected, or TopUps with that note, and money out is GivenBack even with it. With
    // another account only the sign counts. A reversal belongs to Expenses if its note or its c
    // says so.
    const std::pair<const char *, CashKind> cases[] = {
        {R"({"t":"sale","d":100})", CashKind::Bills},
        {R"({"t":"rfd","d":-100})", CashKind::BillRefunds},
        {R"({"t":"open","d":100})", CashKind::MoneyIn},
        {R"({"t":"xfer","d":500,"x":"credit"})", CashKind::Collected},
        {R"({"t":"xfer","d":500,"x":"credit","nt":"Wallet top-up"})", CashKind::TopUps},
        {R"({"t":"xfer","d":-500,"x":"credit","nt":"Wallet top-up"})", CashKind::GivenBack},
        {R"({"t":"xfer","d":-500,"x":"BANK"})", CashKind::TransferOut},
        {R"({"t":"xfer","d":500,"x":7,"nt":[],"c":{}})", CashKind::TransferIn},   // what has no sense is not there
        {R"({"t":"rev","d":500,"nt":"Edited expense"})", CashKind::Expenses},
        {R"({"t":"rev","d":500,"c":"raw"})", CashKind::Expenses},
        {R"({"t":"rev","d":500,"nt":"Wrong"})", CashKind::Reversals},
    };
    for (const auto &[json, kind] : cases)
        EXPECT_EQ(move(json).kind(), kind) << json;
    // An unknown type, a time as text, a missing amount and JSON that is no object are all
    // refused.
    for (const char *json : {R"({"id":"a","t":"what","at":1,"d":1})", R"({"id":"a","t":"in","at":"1","d":1})", R"({"id":"a","t":"in","at":1})", "7"})
        EXPECT_FALSE(CashMove::fromJson(*parseJson(json))) << json;
}

TEST(CashDay, CountsEachEntryOfTheBusinessDayOnce)
{
    // Amounts differ from each other, so the sum tells which entries were counted.
    const auto at = [](const char *id, qint64 time, qint64 delta) { return CashMove{.id = id, .type = TxnType::MoneyIn, .at = time, .delta = delta}; };
    const qint64 start = window.start.toMSecsSinceEpoch(), end = window.end.toMSecsSinceEpoch();
    EXPECT_EQ(end - start, 24 * 3600 * 1000);
    // The start belongs to the day and the end does not: "first" counts, while "early", a
    // millisecond before, and "late" do not. The ledger is marked incomplete, and the day has to
    // carry that on.
    const CashLedger ledger{.moves = {at("first", start, 1), at("early", start - 1, 10), at("late", end, 100), at("known", noon, 1000), at("undone:r", noon, 5)}, .complete = false};
    // The bank gets the opposite amount, and only the cash line may reach the result.
    const auto pending = [](const char *id, TxnType type, qint64 paise) { return MoneyTxn{.id = id, .type = type, .at = noon, .lines = {{"cash", paise}, {"BANK", -paise}}}; };
    // "known" is in the ledger already, and the pending reversal "undone" is there as "undone:r",
    // so neither is added again. MoneyIn is 1 + 1000 + 5 = 1006.
    const CashDay day = cashDay(ledger, {pending("known", TxnType::MoneyIn, 1000), pending("undone", TxnType::Reversal, 5), pending("new", TxnType::Expense, -300),
                                         pending("out", TxnType::Transfer, -70), pending("back", TxnType::Transfer, 70)}, window);
    EXPECT_EQ(day, (CashDay{{{CashKind::TransferIn, 70}, {CashKind::TransferOut, -70}, {CashKind::MoneyIn, 1006}, {CashKind::Expenses, -300}}, false}));
    // 1006 - 300 + 70 - 70 = 706.
    EXPECT_EQ(day.total(), 706);
}

// A dish of ₹120 was taken off a bill of ₹180, and the bill was paid otherwise later: who counts the drawer looks for what was handed over.
TEST(CashDay, CountsAnEditOfABillAsWhatItMoved)
{
    // An edit is known by its note, whatever the type of the entry, so the transfer "beside" must
    // end up with the bill too.
    const auto edit = [](const char *id, qint64 seconds, TxnType type, qint64 delta) {
        return CashMove{.id = id, .type = type, .at = noon + 1000 * seconds, .delta = delta, .note = "Edited INV-007"};
    };
    const CashLedger ledger{.moves = {{.id = "sold", .type = TxnType::Sale, .at = noon, .delta = 18000, .note = "Bill INV-007"},
                                      edit("back", 60, TxnType::Refund, -18000), edit("anew", 60, TxnType::Sale, 6000), edit("beside", 500, TxnType::Transfer, -4000),
                                      {.id = "advance", .type = TxnType::Transfer, .at = noon, .delta = -50000, .peer = "credit", .note = "Cancelled birthday party"}}};
    // The edits come to -18000 + 6000 - 4000 = -16000 and appear as one refund, not as a new sale
    // beside a larger refund. The advance has no such note and stays apart as GivenBack.
    EXPECT_EQ(cashDay(ledger, {}, window).byKind, (QMap<CashKind, qint64>{{CashKind::Bills, 18000}, {CashKind::BillRefunds, -16000}, {CashKind::GivenBack, -50000}}));
}

// It was sold at one till and corrected at another, whose clock is some seconds ahead or behind.
TEST(CashDay, ACorrectedPaymentIsNoRefund)
{
    // Twelve seconds either way still count as the same moment, while the edit a minute later in
    // the test above is a change of its own. With a negative value the refund is even dated before
    // its sale.
    for (const qint64 ahead : {-12'000, 0, 12'000}) {
        const auto entry = [ahead](const char *id, TxnType type, qint64 delta) { return CashMove{.id = id, .type = type, .at = noon + ahead, .delta = delta, .note = "Edited INV-007"}; };
        const CashMove sold{.id = "sold", .type = TxnType::Sale, .at = noon, .delta = 18000, .note = "Bill INV-007"};
        // 18000 - 18000 leaves nothing, and a kind that comes to zero is not listed.
        EXPECT_EQ(cashDay({.moves = {sold, entry("back", TxnType::Refund, -18000)}}, {}, window).byKind, (QMap<CashKind, qint64>())) << ahead;
        // 18000 - 18000 + 5000 leaves 5000 under Bills, and no refund is shown.
        EXPECT_EQ(cashDay({.moves = {sold, entry("back", TxnType::Refund, -18000), entry("anew", TxnType::Sale, 5000)}}, {}, window).byKind, (QMap<CashKind, qint64>{{CashKind::Bills, 5000}})) << ahead;
    }
}

TEST(DayClose, IsStoredAndPrintedAsItWasCounted)
{
    DayClose close{.sales = {.bills = 2, .netSales = 21000, .subtotal = 20000, .discounts = 500, .byAccount = {{"cash", 15000}, {"UPI1", 6000}},
                             .unpaidBills = 1, .unpaidValue = 300, .gst = 1000, .tips = 700, .cashTips = 200}};
    // The 15200 on bills are the 15000 paid in cash and the 200 of cash tips. With the opening
    // that gives 100000 + 15200 - 4000 = 111200 expected.
    close.cash = CashDay{{{CashKind::Bills, 15200}, {CashKind::Expenses, -4000}}};
    close.opening = 100000;
    close.expected = 111200;
    close.counted = 110000;
    close.at = 9;
    close.note = " Rush ";
    // The note is trimmed. The subtotal, the unpaid bills and the cash share of the tips are
    // printed but not stored.
    EXPECT_EQ(writeJson(close.toJson()), R"({"n":2,"net":21000,"tax":1000,"disc":500,"tip":700,"pay":{"UPI1":6000,"cash":15000},)"
                                         R"("cash":{"exp":111200,"cnt":110000,"op":100000,"at":9,"mv":{"bill":15200,"exp":-4000}},"nt":"Rush"})");
    // Tips, count, opening, movements and note are left out when there are none, but the main
    // figures are written even as zero.
    EXPECT_EQ(writeJson(DayClose().toJson()), R"({"n":0,"net":0,"tax":0,"disc":0,"pay":{},"cash":{"exp":0}})");
    EXPECT_EQ(closedByName({{"by", {"U1", "Om"}}}), "Om");
    EXPECT_EQ(closedByName({}), "someone");

    // Turns the printer bytes back into text, so the test compares what is read on paper.
    // trimmed() also takes the spaces that centre the first line, which is why Cafe stands at the
    // left below.
    const auto printed = [](const DayClose &close) {
        EscPos slip({.mm = 58});
        const auto nameOf = [](const QString &id) { return id == u"cash" ? QStringLiteral("Cash") : id; };
        zReport(slip, "Cafe", 20260305, close, nameOf, QDateTime(QDate(2026, 3, 6), QTime(0, 5)));
        return printedSlip(slip.bytes(), 58).text.trimmed().toStdString();
    };
    // Amounts are in paise and printed in rupees: 110000 - 111200 = -1200 is -Rs.12. Cash leads
    // the payments, though it is stored after UPI1.
    EXPECT_EQ(printed(close), R"(Cafe
      DAY CLOSE (Z REPORT)
           05/03/2026
--------------------------------
Bills                          2
Subtotal                  Rs.200
Discounts                  -Rs.5
GST                        Rs.10
NET SALES                 Rs.210
Unpaid (1)                  Rs.3
--------------------------------
PAYMENTS
Cash                      Rs.150
UPI1                       Rs.60
--------------------------------
Tips (not sales)            Rs.7
  in cash                   Rs.2
--------------------------------
CASH
Opening                  Rs.1000
Cash taken on bills      +Rs.152
Cash expenses             -Rs.40
Cash expected            Rs.1112
Cash counted             Rs.1100
Difference                -Rs.12
--------------------------------
Rush
--------------------------------
Printed 06/03 00:05)");
    // Without movements the slip has to say what its figures leave out, and without a count there
    // is no difference to show.
    close.cash.reset();
    close.counted.reset();
    const std::string offline = printed(close);
    EXPECT_NE(offline.find("Offline: bills and expenses only"), std::string::npos);
    EXPECT_EQ(offline.find("Difference"), std::string::npos);
}

// A late guest has paid, or the owner wants to see the figures. Nobody counts the drawer again for that.
TEST(DayClose, ACountStaysUntilSomebodyCountsAgain)
{
    // typedOpening is set only when somebody corrects the opening. stored joins n, the cash group
    // and the note of the saved record.
    struct Case {
        const char *what;
        DayClose close;
        std::optional<qint64> typedOpening;
        const char *stored;
    };
    const CashDay moved{{{CashKind::Bills, 710200}}}, later{{{CashKind::Bills, 750000}}};
    // The cases are steps on one record, so their order matters. The count of step 2 keeps its own
    // time, movements and opening through step 3, though that close brings others. In step 4 the
    // typed opening moves the expectation to 190000 + 710200 = 900200. An empty note keeps the old
    // one in step 3, but the new count in step 5 clears it.
    const Case cases[]{
        {"not counted", {.sales = {.bills = 1}, .opening = 200000, .expected = 200000, .note = "Busy"}, {}, R"(1 {"exp":200000,"op":200000,"at":1} Busy)"},
        {"counted", {.sales = {.bills = 2}, .cash = moved, .opening = 200000, .expected = 910200, .counted = 900000, .note = "Plumber"}, {},
         R"(2 {"exp":910200,"cnt":900000,"op":200000,"at":2,"mv":{"bill":710200}} Plumber)"},
        {"looked at", {.sales = {.bills = 3}, .cash = later, .opening = 0, .expected = 750000}, {},
         R"(3 {"exp":910200,"cnt":900000,"op":200000,"at":2,"mv":{"bill":710200}} Plumber)"},
        {"opening corrected", {.sales = {.bills = 3}, .cash = later, .expected = 750000, .note = "He is paid"}, 190000,
         R"(3 {"exp":900200,"cnt":900000,"op":190000,"at":2,"mv":{"bill":710200}} He is paid)"},
        {"counted again", {.sales = {.bills = 3}, .cash = later, .opening = 200000, .expected = 950000, .counted = 950000}, {},
         R"(3 {"exp":950000,"cnt":950000,"op":200000,"at":5,"mv":{"bill":750000}} )"},
    };
    Device till{QUrl()};
    till.now = 0;
    for (const auto &[what, close, typedOpening, stored] : cases) {
        // The clock shows the number of the step, so "at" tells in which step the count was made.
        ++till.now;
        // The record is read back in the same transaction, after the save has merged the close
        // into what was there.
        const auto [kept, record] = till.run([&](Tx &tx) { return std::pair(saveDayClose(tx, "R1", 20260305, close, typedOpening), dayCloseNow(tx, "R1", 20260305).value()); });
        EXPECT_EQ(std::to_string(*wholeAt(record, "n")) + ' ' + writeJson(record.at("cash")) + ' ' + textAt(record, "nt").value().toStdString(), stored) << what;
        EXPECT_EQ(writeJson(kept.toJson().at("cash")), writeJson(record.at("cash"))) << "and so it is printed";
        // True for steps 3 and 4 only: step 1 has no earlier count to keep, and steps 2 and 5
        // bring their own.
        EXPECT_EQ(kept.isCountKept, kept.counted && !close.counted) << what;
    }
}
