// What the owner and the biller wait for when a year of bills is stored, and what a cashier notices of it.
#include "bench/bill_till.h"
#include "bench/compare.h"
#include "core/business_day.h"
#include "features/day/shifts.h"
#include "features/reports/sales_report.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <QUuid>

namespace {

// Fills a till with 360 days of 500 bills, 180,000 in all, copied from one that was really saved.
// Then 40 rounds time the report of a day, that of a month and the figures of a shift, and save
// bills both alone and while a month's report runs. Medians are held against goals, and the two
// kinds of saving against each other. The reports in main() name the last day as 20260331, so it
// has to change there too if it changes here.
constexpr int days = 360, billsADay = 500;
const QDate lastDay(2026, 3, 31);

// Copies of a real one, each under an id of its own and at its time.
void addAYear(BillTill &till)
{
    const Bill bill = till.save();
    const auto copy = [&bill](Tx &tx) {
        JsonObject data = bill.toData();
        for (int i = 0; i < days * billsADay; ++i) {
            // i / 500 counts the days: bill 0 falls 359 days before the last, on 6 April 2025, and
            // bill 179,999 on the last day itself.
            const QDate date = lastDay.addDays(i / billsADay - days + 1);
            const qint64 day = date.year() * 10000 + date.month() * 100 + date.day();
            data["dy"] = day;
            // Bills start at 10:00 and come every 80 s, the 500th at 21:05:20. The eight hours of
            // the shift in main() hold 28,800 / 80 = 360 of them.
            data["c"] = data["x"] = date.startOfDay().toSecsSinceEpoch() + 10 * 3600 + i % billsADay * 80;
            putDoc(tx, "R1", "order", QUuid::createUuid().toString(QUuid::WithoutBraces), writeJson(data), {.seq = i + 1, .day = day});
        }
        // In the same transaction as the copies, so that none of them, nor the bill saved first,
        // is left waiting there.
        tx.run("DELETE FROM outbox");
        setValue(tx, "orders.days.R1", R"({"from":20250101})");
    };
    till.run(copy);
}

// Takes a copy, as it sorts: the caller's times keep their order.
double median(std::vector<double> times)
{
    std::ranges::sort(times);
    return times[times.size() / 2];
}

void tell(const char *what, const std::vector<double> &times, double goal)
{
    std::printf("%-60s %9.0f ms (goal %.0f)%s\n", what, median(times), goal, median(times) <= goal ? "" : "  MISSED");
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    BillTill till(folder.filePath("year"));
    addAYear(till);

    const auto report = [](ReportPeriod period) {
        // The period is captured by value, since the inner function runs after report() has
        // returned.
        return [period](Tx &tx) { return salesReport(tx, {.restaurantId = "R1", .period = period, .today = 20260331, .withMargins = true}); };
    };
    const qint64 start = lastDay.startOfDay().toMSecsSinceEpoch() + 10 * 3'600'000;
    const Shift shift{.id = "S", .billerKey = {}, .billerName = {}, .device = {}, .deviceName = {}, .series = "A", .day = 20260331, .startedAt = start, .endedAt = start + 8 * 3'600'000};
    const auto ofShift = [shift](Tx &tx) { return shiftFigures(tx, "R1", shift); };

    std::vector<double> today, month, shifts, alone, beside;
    for (int i = 0; i < 40; ++i) {
        // Spread over the rounds, five at a time, so that a slow spell of the machine does not hit
        // one kind of measurement alone.
        for (int save = 0; save < 5; ++save)
            alone.push_back(timeOf([&] { till.save(); }));
        today.push_back(timeOf([&] { waitFor(till.database().report(report(ReportPeriod::Today))); }));
        month.push_back(timeOf([&] { waitFor(till.database().report(report(ReportPeriod::Month))); }));
        shifts.push_back(timeOf([&] { waitFor(till.database().read(ofShift)); }));
        // Not waited for: bills are saved until it is ready, so the number of these samples
        // depends on how long the report takes.
        auto another = till.database().report(report(ReportPeriod::Month));
        while (!another.isReady())
            beside.push_back(timeOf([&] { till.save(); }));
    }
    tell("today's 500 bills, against yesterday", today, 150);
    tell("a month of 15,500 bills, against the one before", month, 150);
    tell("a shift of 360 bills", shifts, 150);
    compareTimes("saving a bill meanwhile, against one alone", 1.5, beside, alone);
}
