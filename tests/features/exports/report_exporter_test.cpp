/*
 * Runs the report exporter on a device with a scripted server and checks the file, its notes and
 * the requests made for it. The fixture marks the bills from 4 March on as known, so an export of
 * March takes those from the database and asks the server for the three days before. Each test
 * adjusts the wish, the clock or the server's answers and then calls make, which waits for the
 * export and records its progress. What could not be fetched ends up in the notes, or in an
 * exception when nothing at all is known.
 */
#include "features/exports/report_exporter.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/sheets/read_xlsx.h"
#include "features/data/records.h"
#include "features/money/party_commands.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/tally_books.h"
#include <gtest/gtest.h>

namespace {

constexpr auto gstin = "27AAPFU0939F1ZV";

// One tea at 10000 paise with 5 % tax gives 10500, which is also what is paid, so the bill is
// settled. The customer is named by id without a GSTIN, which has to come from the customer's
// record. The time of creation follows the number and not the business day.
JsonObject billOf(int day, qint64 seq, const QString &account = "cash")
{
    const Bill bill{.id = {},
                    .number = "INV-" + QString::number(seq),
                    .seriesLetter = "A",
                    .seriesNo = seq,
                    .businessDay = day,
                    .createdAt = 1'772'600'000 + seq,
                    .lines = {{.id = "L", .dishId = "tea", .name = "Tea", .price = 10000, .taxRate = 5}},
                    .payments = {{account, 10500}},
                    .customer = BillCustomer{"firm", "Firm"},
                    .total = 10500};
    return bill.toData();
}

// A till that knows the bills since the 4th of March, in the middle of April.
struct ReportExport : ::testing::Test {
    // The server must be declared before the till, which takes its address.
    ScriptedServer server;
    Device till{server.url()};
    ExportWish wish{.restaurant = {.id = "R1", .name = "Asha Bhavan", .country = "IN", .state = "27", .role = "owner", .settings = {}}, .range = {20260301, 20260331}, .kind = ReportKind::Gstr1};
    QList<std::pair<int, int>> steps;

    void SetUp() override
    {
        till.holdTokens();
        till.now = QDateTime({2026, 4, 15}, {12, 0}).toMSecsSinceEpoch();
        till.run([](Tx &tx) {
            // Of March only the 1st to the 3rd remain to be fetched, which is why the progress
            // counts up to 3.
            setValue(tx, "orders.days.R1", R"({"from":20260304})");
            putDoc(tx, "R1", "order", "here", writeJson(billOf(20260305, 9)), {.seq = 9, .day = 20260305});
            putRecord<Customer>(tx, "R1", {.id = "firm", .name = "Firm", .gstin = gstin});
        });
    }
    // A day that was never given here has no answer, and the exporter reports it as not fetched.
    void serve(int day, const JsonArray &docs)
    {
        server.on("/v1/restaurants/R1/orders?day=" + QByteArray::number(day), jsonReply({{"now", till.now / 1000}, {"docs", docs}}));
    }
    std::optional<ExportFile> make(int stepsToGo = 100)
    {
        steps.clear();
        const auto step = [&](int fetched, int toFetch) {
            steps << std::pair(fetched, toFetch);
            // Returning false ends the export. With stepsToGo = 1 the first call gets true and the
            // second false, so one day is requested and no file is made.
            return steps.size() <= stepsToGo;
        };
        return waitFor(till.get<ReportExporter>()->make(wish, step));
    }
};

}

TEST_F(ReportExport, FetchesMissingDaysAndReadsWhatNoPageHasLoaded)
{
    serve(20260301, {{{"k", "order"}, {"id", "older"}, {"seq", 3}, {"data", billOf(20260301, 3)}}});
    // A day without bills still has to be answered, since it counts as fetched from then on.
    serve(20260302, {});
    const auto file = make();
    ASSERT_TRUE(file);
    EXPECT_EQ(file->name, "Asha Bhavan GSTR-1 20260301-20260331.xlsx");
    EXPECT_EQ(file->notes, QStringList{"The bills of 03/03/2026 could not be fetched."});
    EXPECT_EQ(steps.first(3), (QList<std::pair<int, int>>{{0, 3}, {1, 3}, {2, 3}}));
    const QList<QStringList> b2b = readXlsxTable(file->bytes);
    // The heading, the fetched bill and the one that was in the database.
    ASSERT_EQ(b2b.size(), 3);
    EXPECT_EQ(std::tuple(b2b[1][0], b2b[1][2], b2b[2][2]), std::tuple(gstin, "INV-3", "INV-9")) << "a business customer's bills are told apart though nobody has opened the customers";

    serve(20260303, {});
    EXPECT_EQ(make()->notes, QStringList()) << "the next try fetches only what is still missing";
    EXPECT_EQ(server.count("/v1/restaurants/R1/orders?day=20260302"), 1);
}

TEST_F(ReportExport, NamesEveryAccount)
{
    const ExportContext context = till.run([this](Tx &tx) {
        // A deleted account keeps its name in reports, because older bills still point to it. The
        // accounts "cash" and "pay" have names without a record.
        putRecord<MoneyAccount>(tx, "R1", {.id = "hdfc", .kind = AccountKind::Bank, .name = "HDFC", .deleted = true});
        return exportData(tx, wish).context;
    });
    EXPECT_EQ(std::tuple(context.account("cash"), context.account("hdfc"), context.account("pay")), std::tuple("Cash", "HDFC", "Supplier dues"));
}

TEST_F(ReportExport, EndsWhenItsPageIsLeft)
{
    EXPECT_FALSE(make(1));
    EXPECT_EQ(server.requests().size(), 1);
}

TEST_F(ReportExport, SaysWhichDaysAndMonthsCouldNotBeFetched)
{
    till.now = QDateTime({2026, 6, 15}, {12, 0}).toMSecsSinceEpoch();
    wish.kind = ReportKind::Sales;
    // Missing days that follow each other are joined into one range, while expenses are fetched,
    // and missed, by the month.
    EXPECT_EQ(make()->notes, (QStringList{"The bills of 01/03/2026 – 03/03/2026 could not be fetched.", "Expenses of March 2026 could not be fetched."}));
    EXPECT_EQ(server.count("/v1/restaurants/R1/money/txns?acc=pay"), 0) << "purchases are only for Tally";
    // Both days are unknown and there is no bill to show, so the export fails. The 10th below is
    // known to be empty, which gives no file but no error either.
    wish.range = {20260301, 20260302};
    EXPECT_THROW(make(), NetworkException) << "nobody knows whether there were bills";
    wish.range = {20260310, 20260310};
    EXPECT_FALSE(make()) << "no bills in this period";
    wish.kind = ReportKind::Expenses;
    // Expenses are asked for by the whole month, though the wish is for a single day. The file's
    // name then carries that day once.
    server.on("/v1/restaurants/R1/expenses?month=202603", jsonReply({{"items", JsonArray{{{"id", "e1"}, {"day", 20260310}, {"data", {{"a", 500}, {"nt", "Milk"}}}}}}}));
    const auto file = make();
    EXPECT_EQ(std::tuple(file->name, file->notes), std::tuple("Asha Bhavan Expenses 20260310.xlsx", QStringList()));
    EXPECT_GT(file->bytes.size(), 1000);
}

// The server gives the ledger by the page. What it lacks is said in the file and on the screen.
TEST_F(ReportExport, TakesSupplierPaymentsFromTheLedgerAndFromWhatIsStillToBeSent)
{
    const qint64 at = QDateTime({2026, 3, 20}, {12, 0}).toMSecsSinceEpoch();
    const auto paid = [at](const char *id, qint64 minutesBefore) {
        // The two lines add up to zero: what leaves the cash account settles the supplier's dues.
        return JsonObject{{"id", id}, {"t", "out"}, {"at", at - minutesBefore * 60'000}, {"sp", "dairy"}, {"l", JsonArray{JsonArray{"pay", 700}, JsonArray{"cash", -700}}}};
    };
    const QByteArray ledger = "/v1/restaurants/R1/money/txns?acc=";
    server.on(ledger + "pay", jsonReply({{"txns", JsonArray{paid("P2", 1)}}}));
    // The next page is asked for with the time and id of the last entry, P2. P1 lies 40 days
    // earlier, in February, so it is fetched but doesn't belong in the file.
    server.on(ledger + "pay&before=" + QByteArray::number(at - 60'000) + "&beforeId=P2", jsonReply({{"txns", JsonArray{paid("P1", 60 * 24 * 40)}}}));
    // The clock goes back to 21 March so that the payment made below falls into the wished period.
    // The exchange returns the time in April, which is restored afterwards.
    const qint64 today = till.now.exchange(QDateTime({2026, 3, 21}, {12, 0}).toMSecsSinceEpoch());
    till.run([](Tx &tx) {
        setValue(tx, "orders.days.R1", R"({"from":20260301})");
        putRecord<Supplier>(tx, "R1", {.id = "dairy", .name = "Dairy"});
        paySupplier(tx, "R1", "dairy", "cash", 900, {}, {});
    });
    till.now = today;
    wish.kind = ReportKind::TallyBills;
    wish.format = ReportFormat::Tally;
    const auto file = make();
    // The ledger of the dues has answers but that of the TDS has none, so only the latter is
    // reported.
    EXPECT_EQ(file->notes, QStringList{"TDS deposited with the government is not in this file: its ledger could not be loaded."});
    EXPECT_TRUE(file->bytes.contains(file->notes.front().toUtf8()));
    EXPECT_EQ(file->bytes.count("<VOUCHERTYPENAME>Payment</VOUCHERTYPENAME>"), 2) << "the one of March and the one that waits to be sent";

    // The new answer takes the place of the first page. Without the ledger all purchases are left
    // out, with one note for them together, and no note is due when they weren't wished for.
    server.on(ledger + "pay", refusal(403, "not-allowed"));
    const QString note = make()->notes.join('|');
    EXPECT_TRUE(note.startsWith("Supplier payments, debit notes and TDS are not in this file")) << qPrintable(note);
    wish.withPurchases = false;
    EXPECT_EQ(make()->notes, QStringList());
}

TEST_F(ReportExport, BooksEachAccountOnALedgerOfItsOwn)
{
    till.run([](Tx &tx) {
        setValue(tx, "orders.days.R1", R"({"from":20260301})");
        // Three accounts share a name, one of them in small letters. The bank account keeps it as
        // it is although it comes second, and the others get their kind added, so a difference in
        // case doesn't make a name distinct.
        for (const MoneyAccount &account : QList<MoneyAccount>{{.id = "A", .kind = AccountKind::Cc, .name = "HDFC"}, {.id = "B", .kind = AccountKind::Bank, .name = "HDFC"},
                                                               {.id = "C", .kind = AccountKind::Upi, .name = "hdfc"}, {.id = "R", .kind = AccountKind::Rider, .name = "Cash with Sagar"}}) {
            putRecord<MoneyAccount>(tx, "R1", account);
            // Each account gets a bill paid into it, so that each is used in the books.
            putDoc(tx, "R1", "order", account.id, writeJson(billOf(20260306, 10, account.id)), {.seq = 10, .day = 20260306});
        }
    });
    wish.kind = ReportKind::TallyDays;
    wish.format = ReportFormat::Tally;
    wish.withPurchases = false;
    const TallyBooks books = readTally(make()->bytes);
    const std::pair<const char *, const char *> ledgers[] = {{"HDFC", "Bank Accounts"}, {"HDFC (Credit card)", "Bank OD A/c"}, {"hdfc (UPI)", "Bank Accounts"}, {"Cash with Sagar", "Cash-in-Hand"}};
    for (const auto &[name, parent] : ledgers)
        EXPECT_EQ(books.parents.value(name).toStdString(), parent) << name << " is not among " << QStringList(books.parents.keys()).join(", ").toStdString();
}

TEST(ExportFileName, IsOneThatEveryDiskTakes)
{
    const auto nameOf = [](const QString &restaurant, ReportKind kind, ReportFormat format) {
        return exportFileName({.restaurant = {.id = {}, .name = restaurant, .country = "IN", .role = {}, .settings = {}}, .range = {20250101, 20250131}, .kind = kind, .format = format});
    };
    EXPECT_EQ(nameOf(QStringLiteral("Café: Main"), ReportKind::Bills, ReportFormat::Excel), QStringLiteral("Café Main Bill register 20250101-20250131.xlsx"));
    // Characters that a path can't hold become blanks, runs of blanks become one, and those at the
    // end go.
    EXPECT_EQ(nameOf("A/B\\C\n", ReportKind::TallyDays, ReportFormat::Tally), "A B C Tally day totals 20250101-20250131.xml");
    // Each of these letters is made of several code points and takes at least six bytes, so 40 of
    // them would pass 220 on their own. The name is cut after 25 whole letters, and the kind and
    // the dates stay.
    const QString tamil = nameOf(QStringLiteral("கோ").repeated(40), ReportKind::Cancelled, ReportFormat::Pdf);
    EXPECT_LT(tamil.toUtf8().size(), 220) << "a copy's number comes on top";
    EXPECT_TRUE(tamil.startsWith(QStringLiteral("கோ").repeated(25) + " Cancelled")) << "no letter is cut in two";
}
