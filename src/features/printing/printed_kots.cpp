/*
 * Works out from the print jobs on the board and the running tables which dishes of a KOT are on
 * paper, what the kitchen still has to be told, and which device has a KOT already. Guests move
 * and join others, so a job's table is looked up again through tableOfKot before anything is
 * compared. Dishes are matched as items, since line ids differ between cart and table.
 * printedKotsToTell finds the KOTs that are complete on paper, and its result goes to tellTables,
 * which queues a command for each table that still has an order.
 */
#include "features/printing/printed_kots.h"
#include "core/db/key_values.h"
#include "core/money/money.h"
#include "features/orders/boards.h"
#include "features/printing/station_split.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include <algorithm>

// Searches the running tables for the KOT's number, and for the order's too unless `order` is 0.
// When no table has it, the given table is the answer.
QString tableOfKot(const TableStates &tables, const QString &tableId, qint64 kotNo, qint64 order)
{
    QStringList places;
    for (const auto &[id, state] : tables.asKeyValueRange())
        if (const auto *running = std::get_if<RunningTable>(&state); running && (!order || running->order.no == order) && running->order.kotNos().contains(kotNo))
            places << id;
    // The second call passes no order, so it can't get here again and ends after one step.
    if (places.isEmpty() && order)           // its guests have joined others
        return tableOfKot(tables, tableId, kotNo);
    // The given table wins if it is among those found. With T2 and T5 found, asking for T5 gives
    // T5, and asking for T9 gives whichever came first.
    return places.isEmpty() || places.contains(tableId) ? tableId : places.first();
}

namespace {

constexpr qint64 lately = 3 * 3'600'000;     // no job waits for longer

// A job with a table must have a KOT as well, since it is read here without a check.
QString tableOf(const PrintJob &job, const TableStates &tables)              // none at the counter
{
    return job.tableId ? tableOfKot(tables, *job.tableId, job.kot->no, job.kot->order) : QString();
}

// Collects the parts of one KOT that different devices have printed. An empty `table` picks the
// jobs of the counter. A dish that was printed twice is in the result twice.
QList<BillLine> printedParts(const QList<PrintJob> &jobs, const TableStates &tables, const QString &table, qint64 kotNo)
{
    QList<BillLine> lines;
    for (const PrintJob &job : jobs)
        if (job.kot && job.kot->no == kotNo && tableOf(job, tables) == table)
            lines += job.linesOnPaper();
    return lines;
}

// One matching line is enough: quantities are not added up.
bool isIn(const QList<BillLine> &lines, const BillLine &line)
{
    return std::ranges::any_of(lines, [&line](const BillLine &other) { return other.sameItemAs(line); });
}

// The table's lines have other ids than the cart that was sent, and there may be several of one dish.
QList<BillLine> withoutDishes(QList<BillLine> lines, const QList<BillLine> &taken)
{
    // `off` is a copy because it is used up on the way, while `taken` stays whole for the next
    // call.
    for (BillLine off : taken)
        for (BillLine &line : lines)
            if (line.sameItemAs(off) && line.note == off.note) {
                // Taking off 3 where the lines have 2 and 2 leaves 0 and 1: the first line uses up
                // 2, the second the remaining 1. After that `off` is 0 and further matches lose
                // nothing.
                const double part = std::min(line.qty, off.qty);
                line.qty = round3(line.qty - part);
                off.qty = round3(off.qty - part);
            }
    // Compared with a tolerance, so that a tiny remainder of a fraction doesn't stay as a dish.
    lines.removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
    return lines;
}

// Of two with one number each has an order of its own, unless its guests have joined others.
bool isOneKot(const KotSlip &kot, const KotSlip &other, const TableStates &tables)
{
    // With both orders running, KOT 12 of order 3 and KOT 12 of order 4 are two KOTs. Once either
    // order runs no longer, the number alone decides.
    const auto isRunning = [&tables](qint64 no) { return std::ranges::any_of(runningOrders(tables), [no](const auto &order) { return order.second->no == no; }); };
    return kot.no == other.no && (kot.order == other.order || !isRunning(kot.order) || !isRunning(other.order));
}

}

// The kitchen may have heard of a table's KOT by word of mouth, while the job was waiting. What is at no table any more may only be paid.
KotPrint stillToTell(Tx &tx, const QString &restaurantId, const PrintJob &job)
{
    // Begins with all that isn't on paper and only ever takes away from it. A cancelled KOT is
    // returned uncut: its dishes may be gone from the order, and comparing would drop the very
    // news.
    KotPrint wanted = job.notOnPaper();
    if (!job.tableId || !job.kot || job.kot->cancelled)
        return wanted;
    const TableStates tables = runningTables(tx, restaurantId);
    const RunOrder *order = orderAt(tableOf(job, tables), tables);
    // Without an order the list stays empty, and the count below returns everything. The lambdas
    // after that can therefore rely on `order`.
    QList<Kot> kots = order ? order->kots : QList<Kot>();
    kots.removeIf([&job](const Kot &kot) { return kot.no != job.kot->no || kot.lines.isEmpty(); });
    if (kots.size() != 1)                    // of two with one number nobody can tell which it is
        return wanted;
    QList<BillLine> open = kots[0].lines;
    open.removeIf([order](const BillLine &line) { return order->statusOf(line.id) == LineStatus::Served; });
    const auto isOver = [&open](const BillLine &line) { return !isIn(open, line); };
    wanted.lines.removeIf(isOver);
    wanted.kot.lines.removeIf(isOver);
    // The master KOT is needed only while some dish of the KOT is left to tell.
    wanted.master &= !wanted.kot.lines.isEmpty();
    return wanted;
}

QString inPlaceOf(Tx &tx, const QString &restaurantId, const QString &jobId, bool isHeard)
{
    const auto job = PrintJob::fromDoc(jobId, boardDocNow(tx, restaurantId, DocKind::printJob, jobId));
    if (!job || job->printedAt)
        return {};
    if (job->type == PrintJobType::Bill) {
        const PrintStationList stations = printStationsNow(tx, restaurantId);
        // A station that is paused or removed may not be on the list; the text then says only to
        // look at the printer.
        const auto to = std::ranges::find(stations, job->to, &PrintStation::id);
        return job->label() + " hasn't printed yet. Look at the printer" + (to == stations.end() ? QString() : " of " + to->name) + '.';
    }
    const KotPrint missing = stillToTell(tx, restaurantId, *job);
    if (missing.lines.isEmpty())
        return {};
    return isHeard ? "Not printed yet. " + tellKitchen(missing.kot, missing.lines)
                   : "No connection. Ask the kitchen whether it knows: " + kitchenNews(missing.kot, missing.lines) + '.';
}

QList<BillLine> linesOnPaper(Tx &tx, const QString &restaurantId, const std::optional<QString> &tableId, const KotSlip &slip)
{
    const TableStates tables = runningTables(tx, restaurantId);
    const QString table = tableId ? tableOfKot(tables, *tableId, slip.no, slip.order) : QString();
    // The jobs show what is printed even before the table has been told. For a KOT without a table
    // they are the only source.
    QList<BillLine> lines = printedParts(printJobs(tx, restaurantId, lately), tables, table, slip.no);
    if (const RunOrder *order = tableId ? orderAt(*tableId, tables) : nullptr; order && order->printedKots.contains(slip.no))
        for (const Kot &kot : order->kots)
            lines += kot.no == slip.no ? kot.lines : QList<BillLine>();
    return lines;
}

// Goes through the jobs of this KOT and keeps one taker for each of the kitchen's stations. A job
// further down the list replaces or removes what an earlier one has set.
KotTakers takersOf(Tx &tx, const QString &restaurantId, const KotSlip &kot, const Menu &menu)
{
    const PrintStationList stations = printStationsNow(tx, restaurantId);
    const QString self = installId(tx);
    const TableStates tables = runningTables(tx, restaurantId);
    KotTakers takers;
    for (const PrintJob &job : printJobs(tx, restaurantId)) {
        const auto &sent = job.kot;
        if (!sent || sent->cancelled || !isOneKot(*sent, kot, tables))
            continue;
        const auto to = std::ranges::find(stations, job.to, &PrintStation::id);
        // A slip that is sent again need not wait for one that has printed, wherever that was.
        // Other changes still follow a KOT that another device has printed, so that they come out
        // where it did.
        const bool isOver = job.printedAt && (kot.reprint || job.to == self);
        const bool isPaused = to == stations.end() && !job.printedAt && !kot.reprint;  // it prints once somebody works there again
        // An empty id means that the station is gone and nothing is to be expected from it.
        const PrintStation taker = isPaused ? PrintStation{.id = job.to, .name = "the device that has it"}
                                            : to == stations.end() ? PrintStation() : *to;
        for (const StationLines &group : splitByStation(kot.lines, menu)) {
            // A job may hold only some stations' dishes; the others keep the taker they have.
            if (std::ranges::none_of(group.lines, [&sent](const BillLine &line) { return isIn(sent->lines, line); }))
                continue;
            // Erasing also drops the taker from an earlier job, which leaves the station free to
            // be routed anew.
            if (isOver || taker.id.isEmpty())
                takers.erase(group.station.id);
            else
                takers.insert_or_assign(group.station.id, taker);
        }
    }
    return takers;
}

KotPrint withoutCancelled(Tx &tx, const QString &restaurantId, KotPrint wanted, qint64 milliseconds)
{
    const QString self = installId(tx);
    const TableStates tables = runningTables(tx, restaurantId);
    // A job that hasn't printed counts as time 0, and so as before any positive `milliseconds`.
    for (const PrintJob &job : printJobs(tx, restaurantId))
        if (job.kot && job.kot->cancelled && job.to == self && job.printedAt.value_or(0) >= milliseconds && isOneKot(*job.kot, wanted.kot, tables)) {
            // Both lists are cut by the full cancelled quantities, each for itself, since the KOT
            // and the part to print have their own lines.
            wanted.lines = withoutDishes(wanted.lines, job.kot->lines);
            wanted.kot.lines = withoutDishes(wanted.kot.lines, job.kot->lines);
        }
    return wanted;
}

// Tags that a line has already are kept. The update is set only if there is a tag, so that a KOT
// with nothing on paper stays without one.
void markPrintedAgain(KotSlip &kot, const QList<BillLine> &onPaper)
{
    KotUpdate update = kot.update.value_or(KotUpdate());
    for (const BillLine &line : kot.lines)
        if (isIn(onPaper, line) && !update.tags.contains(line.id))
            update.tags[line.id] = QStringLiteral("REPRINT");
    if (!update.tags.isEmpty())
        kot.update = update;
}

QList<PrintedKot> printedKotsToTell(Tx &tx, const QString &restaurantId)
{
    const QString self = installId(tx);
    const TableStates tables = runningTables(tx, restaurantId);
    const QList<PrintJob> jobs = printJobs(tx, restaurantId, lately);
    QList<PrintedKot> kots;
    for (const PrintJob &job : jobs) {
        // The table stays empty for jobs to pass over: those of other devices, those with nothing
        // on paper, and those of the counter.
        const QString table = job.to == self && !job.linesOnPaper().isEmpty() ? tableOf(job, tables) : QString();
        const RunOrder *order = orderAt(table, tables);
        // This device may have several jobs of one KOT; the last check lists it just once.
        if (!order || order->printedKots.contains(job.kot->no) || kots.contains(PrintedKot{table, order->no, job.kot->no}))
            continue;
        const QList<BillLine> printed = printedParts(jobs, tables, table, job.kot->no);
        // The parts of all devices count together. With the soup printed here and the tea
        // elsewhere, the KOT is whole only when both jobs have printed.
        const auto isWhole = [&](const Kot &kot) { return kot.no == job.kot->no && std::ranges::all_of(kot.lines, [&](const BillLine &line) { return isIn(printed, line); }); };
        if (std::ranges::any_of(order->kots, isWhole))
            kots << PrintedKot{table, order->no, job.kot->no};
    }
    return kots;
}

QString tellTables(Tx &tx, const QString &restaurantId, const QList<PrintedKot> &kots, const Actor &actor)
{
    const TableStates tables = runningTables(tx, restaurantId);
    QString change;
    for (const PrintedKot &kot : kots) {
        // Looked up once more, as the guests may have moved since the list was made.
        const QString table = tableOfKot(tables, kot.tableId, kot.no, kot.order);
        const RunOrder *order = orderAt(table, tables);
        if (!order)                          // they have paid and left
            continue;
        QStringList dishes;
        for (const Kot &sent : order->kots)
            for (const BillLine &line : sent.no == kot.no ? sent.lines : QList<BillLine>())
                dishes << line.id;
        // Only the last command's result is returned; it stays empty if no table had an order
        // left.
        change = queueTableCommand(tx, restaurantId, table, {{"op", "kp"}, {"ro", order->no}, {"nos", {kot.no}}, {"of", jsonTexts(dishes)}}, actor);
    }
    return change;
}
