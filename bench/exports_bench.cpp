// What the accountant's files cost: a month of 15,000 bills, while the counter sells.
#include "bench/bill_till.h"
#include "bench/compare.h"
#include "features/exports/report_exporter.h"
#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <QUuid>

namespace {

// Fills a till with a month of bills, then times the workbook, the PDF and the Tally vouchers made
// of it, and at last the counter's work while workbooks are made. addAMonth copies one real sale
// straight into the database, which is far quicker than selling each. The order in main matters:
// sales are timed alone before any export runs, to be compared with those made beside one, and the
// peak of memory is read before the other formats can raise it.
constexpr int days = 30, billsADay = 500;

// Copies of a real one, each with an id, a number, a time, dishes and a customer of its own.
void addAMonth(BillTill &till)
{
    const Bill sold = till.save();
    const auto copy = [&sold](Tx &tx) {
        for (int i = 0; i < days * billsADay; ++i) {
            const QDate date(2026, 3, 1 + i / billsADay);
            Bill bill = sold;
            bill.seriesNo = i + 1;
            bill.number = "INV-A/" + QString::number(i + 1);
            bill.businessDay = 20260300 + date.day();
            // From ten o'clock, one every 80 seconds: the last of a day, i % 500 = 499, comes
            // 39,920 seconds later, at 21:05:20.
            bill.createdAt = date.startOfDay().toSecsSinceEpoch() + 10 * 3600 + i % billsADay * 80;
            bill.customer = BillCustomer{{}, "Guest " + QString::number(i % 3000), QString::number(9'800'000'000 + i % 3000)};
            // Up to 300 different names from each dish, so the exports have many dishes to add up
            // and not just a few.
            for (BillLine &line : bill.lines)
                line.name += ' ' + QString::number((i + line.price) % 300);
            putDoc(tx, "R1", "order", QUuid::createUuid().toString(QUuid::WithoutBraces), writeJson(bill.toData()), {.seq = i + 1, .day = bill.businessDay});
        }
        // Runs after the copies, so that neither they nor the sale they were made from stay in the
        // outbox.
        tx.run("DELETE FROM outbox");
        setValue(tx, "orders.days.R1", R"({"from":20260101})");
    };
    till.run(copy);
}

double megabytes(const char *what)           // "VmRSS:" now, "VmHWM:" at most
{
    // The kernel writes such a line as a name, blanks, a number and "kB": 204800 kB gives 200.
    // Without the file or the line the answer is 0.
    QFile status("/proc/self/status");
    if (status.open(QFile::ReadOnly))
        for (const QByteArray &line : status.readAll().split('\n'))
            if (line.startsWith(what))
                return line.mid(qsizetype(strlen(what))).trimmed().split(' ').front().toDouble() / 1024;
    return 0;
}

void tell(const char *what, double measured, const char *unit, double goal)
{
    // The unrounded figure is compared: 50.4 against a goal of 50 prints as 50 and is still
    // MISSED.
    std::printf("%-60s %9.0f %s (goal %.0f)%s\n", what, measured, unit, goal, measured <= goal ? "" : "  MISSED");
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    // Declared after the folder and so destroyed before it: the database is gone by the time its
    // folder is deleted.
    BillTill till(folder.filePath("month"));
    addAMonth(till);
    const auto exporter = till.providers.get<ReportExporter>();
    ExportWish wish{.restaurant = {.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}, .range = {20260301, 20260330}};
    const auto step = [](int, int) { return true; };

    std::vector<double> alone, beside;
    for (int i = 0; i < 200; ++i)
        alone.push_back(timeOf([&] { till.save(); }));
    const double before = megabytes("VmRSS:");
    std::optional<ExportFile> file;
    tell("a workbook of 15,000 bills", timeOf([&] { file = waitFor(exporter->make(wish, step)); }), "ms", 3000);
    tell("what it takes of the memory", megabytes("VmHWM:") - before, "MB", 300);
    if (argc > 1) {                          // to be looked at
        QFile copy(argv[1]);
        if (copy.open(QFile::WriteOnly))
            copy.write(file->bytes);
    }

    for (const auto &[what, kind, format] : {std::tuple("a PDF of them", ReportKind::Bills, ReportFormat::Pdf),
                                             std::tuple("their vouchers for Tally", ReportKind::TallyBills, ReportFormat::Tally)}) {
        ExportWish other = wish;
        other.kind = kind;
        other.format = format;
        other.withPurchases = false;
        tell(what, timeOf([&] { waitFor(exporter->make(other, step)); }), "ms", 4000);
    }

    double longest = 0;                      // that the window didn't answer
    for (int i = 0; i < 5; ++i) {
        auto another = exporter->make(wish, step);
        // Each round saves a bill and then handles the window's events. Only the events count for
        // the longest wait; the sale is timed by itself.
        while (!another.isReady()) {
            beside.push_back(timeOf([&] { till.save(); }));
            longest = std::max(longest, timeOf([] { QCoreApplication::processEvents(); }));
        }
    }
    tell("the longest that the window waits meanwhile", longest, "ms", 50);
    compareTimes("saving a bill meanwhile, against one alone", 1.5, beside, alone);
}
