#include "features/printing/printed_kots.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/orders/boards.h"
#include "features/orders/orders_repository.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_service.h"
#include "features/printing/station_split.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include <algorithm>
#include <map>

QString tableOfKot(const TableStates &tables, const QString &tableId, qint64 kotNo, qint64 order)
{
    const auto hasKot = [&](const QString &id) {
        const TableState state = tables.value(id);
        const auto *running = std::get_if<RunningTable>(&state);
        return running && (!order || running->order.no == order) && running->order.kotNos().contains(kotNo);
    };
    const QStringList all = tables.keys();
    const auto now = hasKot(tableId) ? all.end() : std::ranges::find_if(all, hasKot);
    if (now == all.end() && order && !hasKot(tableId))       // its guests have joined others
        return tableOfKot(tables, tableId, kotNo);
    return now == all.end() ? tableId : *now;
}

namespace {

struct Printed {
    QList<BillLine> lines = {};
    bool isOwn = false;                      // some of it by this device
};

// By table and number; those of the counter have no table.
std::map<std::pair<QString, qint64>, Printed> printedParts(Tx &tx, const Clock &clock, const QString &restaurantId, const TableStates &tables)
{
    constexpr qint64 lately = 3 * 3'600'000; // no job waits for longer
    const QString self = installId(tx);
    std::map<std::pair<QString, qint64>, Printed> parts;
    for (const auto &document : boardFrom(tx, clock, restaurantId, QStringLiteral("pj"), stampNow(tx, clock) - lately)) {
        const JsonObject &job = membersOf(&document.value()), &kot = groupAt(job, "p");
        const auto tableId = textAt(kot, "tid");
        const JsonArray *left = arrayAt(job, "left");          // some of it is on paper
        const bool isDone = textAt(job, "s") == u"d";
        if (!(isDone || left) || flagAt(kot, "x"))
            continue;
        const qint64 no = wholeAt(kot, "no").value_or(0);
        Printed &part = parts[{tableId ? tableOfKot(tables, *tableId, no, wholeAt(kot, "ro").value_or(0)) : QString(), no}];
        for (const BillLine &line : BillLine::readableIn(memberOf(kot, "l")))
            if (isDone || std::ranges::find(*left, Json(jsonText(line.id))) == left->end())
                part.lines << line;
        part.isOwn |= textAt(job, "to") == self;
    }
    return parts;
}

bool isIn(const QList<BillLine> &lines, const BillLine &line)
{
    return std::ranges::any_of(lines, [&line](const BillLine &other) { return other.sameItemAs(line); });
}

QString tellTable(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &tableId, qint64 kotNo, const Actor &actor)
{
    return queueTableCommand(tx, clock, restaurantId, tableId, {{"op", "kp"}, {"nos", {kotNo}}}, actor);
}

QString tellItsOrder(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &tableId, const KotSlip &kot, const Actor &actor)
{
    return tellTable(tx, clock, restaurantId, tableOfKot(runningTables(tx, clock, restaurantId), tableId, kot.no, kot.order), kot.no, actor);
}

}

// The kitchen may have heard of a table's KOT by word of mouth, while the job was waiting. What is at no table any more may only be paid, and
// of two KOTs with one number nobody can tell which it is.
static KotPrint withoutServed(KotPrint wanted, const TableStates &tables)
{
    QList<BillLine> open;                    // what is still to be made of it
    int known = 0;
    for (const auto &[id, order] : runningOrders(tables))
        for (const Kot &kot : order->kots) {
            if (kot.no != wanted.kot.no || kot.lines.isEmpty())
                continue;
            ++known;
            std::ranges::copy_if(kot.lines, std::back_inserter(open), [order = order](const BillLine &line) { return order->statusOf(line.id) != LineStatus::Served; });
        }
    if (known != 1 || wanted.kot.cancelled)
        return wanted;
    const auto isOver = [&open](const BillLine &line) { return std::ranges::none_of(open, [&line](const BillLine &other) { return other.sameItemAs(line); }); };
    wanted.lines.removeIf(isOver);
    wanted.kot.lines.removeIf(isOver);
    wanted.master &= !wanted.kot.lines.isEmpty();
    return wanted;
}

KotPrint stillToTell(Tx &tx, const Clock &clock, const QString &restaurantId, const JsonObject &job, const KotSlip &kot)
{
    const KotPrint wanted = notOnPaper(job, kot);
    return groupAt(job, "p").contains("tid") ? withoutServed(wanted, runningTables(tx, clock, restaurantId)) : wanted;
}

KotPrint notOnPaper(const JsonObject &job, const KotSlip &kot)
{
    KotPrint wanted = KotPrint::all(kot);
    const JsonArray *left = arrayAt(job, "left");
    if (!left)
        return wanted;
    wanted.lines.removeIf([left](const BillLine &line) { return std::ranges::find(*left, Json(jsonText(line.id))) == left->end(); });
    wanted.master = flagAt(job, "ms");
    return wanted;
}

QString inPlaceOf(Tx &tx, const Clock &clock, const QString &restaurantId, const JsonObject &job, bool isHeard)
{
    if (job.empty() || textAt(job, "s") == u"d")
        return {};
    if (textAt(job, "t") == u"b") {
        const PrintStationList stations = printStationsNow(tx, clock, restaurantId);
        const auto to = std::ranges::find(stations, textAt(job, "to"), &PrintStation::id);
        return jobLabel(job) + " hasn't printed yet. Look at the printer" + (to == stations.end() ? QString() : " of " + to->name) + '.';
    }
    const auto kot = kotFromPayload(groupAt(job, "p"));
    const KotPrint missing = kot ? stillToTell(tx, clock, restaurantId, job, *kot) : KotPrint();
    if (missing.lines.isEmpty())
        return {};
    return isHeard ? "Not printed yet. " + tellKitchen(missing.kot, missing.lines)
                   : "No connection. Ask the kitchen whether it knows: " + kitchenNews(missing.kot, missing.lines) + '.';
}

QList<BillLine> linesOnPaper(Tx &tx, const Clock &clock, const QString &restaurantId, const std::optional<QString> &tableId, const KotSlip &slip)
{
    const TableStates tables = runningTables(tx, clock, restaurantId);
    const auto parts = printedParts(tx, clock, restaurantId, tables);
    const auto part = parts.find({tableId ? tableOfKot(tables, *tableId, slip.no, slip.order) : QString(), slip.no});
    QList<BillLine> lines = part == parts.end() ? QList<BillLine>() : part->second.lines;
    if (const RunOrder *order = tableId ? orderAt(*tableId, tables) : nullptr; order && order->printedKots.contains(slip.no))
        for (const Kot &kot : order->kots)
            lines += kot.no == slip.no ? kot.lines : QList<BillLine>();
    return lines;
}

KotTakers takersOf(Tx &tx, const Clock &clock, const QString &restaurantId, const KotSlip &kot, const Menu &menu)
{
    const PrintStationList stations = printStationsNow(tx, clock, restaurantId);
    const qint64 oldest = stampNow(tx, clock) - longestPrintWait;
    const QString self = installId(tx);
    std::multimap<qint64, JsonObject> jobs;  // by when they were sent
    for (const auto &document : boardFrom(tx, clock, restaurantId, QStringLiteral("pj"), oldest))
        jobs.emplace(wholeAt(membersOf(&document.value()), "at").value_or(0), membersOf(&document.value()));
    KotTakers takers;
    for (const auto &[at, job] : jobs) {
        const auto sent = textAt(job, "t") == u"b" ? std::nullopt : kotFromPayload(groupAt(job, "p"));
        if (!sent || sent->cancelled || sent->no != kot.no || (sent->order && kot.order && sent->order != kot.order))
            continue;
        const auto to = std::ranges::find(stations, textAt(job, "to"), &PrintStation::id);
        const bool isPrinted = textAt(job, "s") == u"d";
        const bool isOver = isPrinted ? kot.reprint || textAt(job, "to") == self : at <= oldest;
        const bool isPaused = to == stations.end() && !isPrinted && !kot.reprint;      // it prints once somebody works there again
        const PrintStation taker = isPaused ? PrintStation{.id = textAt(job, "to").value_or(QString()), .name = "the device that has it"}
                                            : to == stations.end() ? PrintStation() : *to;
        for (const StationLines &group : splitByStation(kot.lines, menu)) {
            if (std::ranges::none_of(group.lines, [&sent](const BillLine &line) { return isIn(sent->lines, line); }))
                continue;
            if (isOver || taker.id.isEmpty())
                takers.erase(group.station.id);
            else
                takers.insert_or_assign(group.station.id, taker);
        }
    }
    return takers;
}

QList<BillLine> withoutCancelled(Tx &tx, const Clock &clock, const QString &restaurantId, const KotSlip &kot, qint64 milliseconds, QList<BillLine> lines)
{
    const QString self = installId(tx);
    for (const auto &document : boardFrom(tx, clock, restaurantId, QStringLiteral("pj"), stampNow(tx, clock) - longestPrintWait)) {
        const JsonObject &job = membersOf(&document.value());
        const auto slip = kotFromPayload(groupAt(job, "p"));
        if (!slip || !slip->cancelled || slip->no != kot.no || textAt(job, "to") != self || wholeAt(job, "pd").value_or(0) < milliseconds)
            continue;
        for (const BillLine &off : slip->lines) {                // the table's lines have other ids than the cart that was sent
            double left = off.qty;
            for (BillLine &line : lines)
                if (line.sameItemAs(off) && line.note == off.note) {
                    const double part = std::min(line.qty, left);
                    line.qty = round3(line.qty - part);
                    left -= part;
                }
        }
    }
    lines.removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
    return lines;
}

void markPrintedAgain(KotSlip &kot, const QList<BillLine> &onPaper)
{
    KotUpdate update = kot.update.value_or(KotUpdate());
    for (const BillLine &line : kot.lines)
        if (isIn(onPaper, line) && !update.tags.contains(line.id))
            update.tags[line.id] = QStringLiteral("REPRINT");
    if (!update.tags.isEmpty())
        kot.update = update;
}

QList<PrintedKot> printedKotsToTell(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    const TableStates tables = runningTables(tx, clock, restaurantId);
    QList<PrintedKot> kots;
    for (const auto &[sent, printed] : printedParts(tx, clock, restaurantId, tables)) {
        const auto &[table, no] = sent;
        const RunOrder *order = printed.isOwn ? orderAt(table, tables) : nullptr;
        const auto isWhole = [no, &printed](const Kot &kot) {
            return kot.no == no && std::ranges::all_of(kot.lines, [&printed](const BillLine &line) { return isIn(printed.lines, line); });
        };
        if (order && !order->printedKots.contains(no) && std::ranges::any_of(order->kots, isWhole))
            kots << PrintedKot{table, order->no, no};
    }
    return kots;
}

QString tellPrintedKots(Tx &tx, const Clock &clock, const QString &restaurantId, const Actor &actor)
{
    QString change;
    for (const PrintedKot &kot : printedKotsToTell(tx, clock, restaurantId))
        change = tellTable(tx, clock, restaurantId, kot.tableId, kot.no, actor);
    return change;
}

Task<> noteKotPrinted(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString tableId, KotSlip kot, Actor actor)
{
    co_await orders->change(restaurantId, tellItsOrder, tableId, kot, actor);
}
