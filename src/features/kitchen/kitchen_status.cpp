/*
 * Keeps documents on the kitchen's board beside the running orders. One under a bill's id has the
 * stages by line id in `ks` and, for a paid table, the KOTs still to be made in `k`; one under
 * lessKey has the quantities left in `q`. The functions read what is stored, work out the new
 * state in memory and queue a put, for the most part through keepForKitchen. Times in `at` are
 * milliseconds, while bills count in seconds, hence the factor 1000.
 */
#include "features/kitchen/kitchen_status.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/running_tables.h"
#include <algorithm>

namespace {

JsonObject storedStatus(Tx &tx, const QString &restaurantId, const QString &id)
{
    return boardDocNow(tx, restaurantId, DocKind::kitchenStatus, id);
}

// As running orders have them.
JsonArray kotJson(const Kot &kot, const QList<BillLine> &lines)
{
    // fromQr is asked first, so a KOT with both marks gets 2. changedKots reads these arrays back
    // with RunOrder::fromJson, so the order of the elements is fixed.
    return {kot.no, kot.at, kot.by.toJson(), jsonList(lines), jsonText(kot.note.value_or(QString())), kot.fromQr ? 2 : kot.takeaway ? 3 : 0};
}

// The pointer leads into the list that was given and holds only as long as that; null when no line
// has the id.
const BillLine *lineIn(const QList<BillLine> &lines, const QString &id)
{
    const auto found = std::ranges::find(lines, id, &BillLine::id);
    return found == lines.end() ? nullptr : &*found;
}

}

void keepForKitchen(Tx &tx, const QString &restaurantId, const QString &billId, const JsonObject &dishes)
{
    // An empty document queues nothing, so this can't clear a stored one. What stood there before
    // goes along as `was`.
    if (!dishes.empty())
        queueOrderChange(tx, restaurantId, {.kind = DocKind::kitchenStatus, .op = QStringLiteral("put"), .docId = billId,
                                            .details = {{"data", dishes}, {"was", storedStatus(tx, restaurantId, billId)}}});
}

void carryKitchenStatus(Tx &tx, const QString &restaurantId, const QString &heldCartId, const QList<BillLine> &kitchen,
                        const KotTimes &kots, const Bill &bill)
{
    constexpr qint64 cookedWithin = 3 * 3'600'000;
    if (kitchen.isEmpty() || bill.type == OrderType::DineIn)
        return;
    const qint64 now = stampNow(tx);
    qint64 waitsSince = bill.createdAt * 1000;
    JsonObject stages = groupAt(storedStatus(tx, restaurantId, heldCartId), "ks");
    for (const BillLine &line : kitchen) {
        const auto sent = kots.find(line.kotNo);
        // A line whose KOT has no known time counts as sent just now, and so isn't taken as eaten.
        const qint64 since = sent == kots.end() ? now : sent->second;
        const bool isEaten = now - since > cookedWithin;
        if (!isEaten)
            waitsSince = std::min(waitsSince, since);
        // Stages that the saved cart had stay, as emplace only fills gaps. A KOT sent 4 hours ago
        // (14,400,000 ms, more than 10,800,000) makes its lines Served and leaves waitsSince
        // alone; one of 20 minutes ago makes them Cooking and the ticket at least as old as that.
        stages.emplace(line.id.toStdString(), lineStatusCode(isEaten ? LineStatus::Served : LineStatus::Cooking));
    }
    keepForKitchen(tx, restaurantId, bill.id, {{"at", waitsSince}, {"ks", std::move(stages)}});
}

JsonObject stillToCook(const RunOrder &before, const RunOrder *after, const Bill &bill)
{
    QHash<QString, double> paid;
    for (const PartBill &part : before.parts)
        for (const auto &[lineId, qty] : part.qty.asKeyValueRange())
            paid[lineId] += qty;
    // Only a bill that isn't among the parts adds its lines here: the loop above has counted the
    // others.
    if (std::ranges::find(before.parts, bill.id, &PartBill::billId) == before.parts.end())
        for (const BillLine &line : bill.lines)
            paid[line.id] += line.qty;
    for (const Kot &kot : after ? after->kots : QList<Kot>())
        for (const BillLine &line : kot.lines)
            paid.remove(line.id);            // it stays at the table
    JsonArray kots;
    JsonObject stages;
    for (const Kot &kot : before.kots) {
        QList<BillLine> lines;
        for (BillLine line : kot.addedToBill ? QList<BillLine>() : kot.lines) {
            const LineStatus stage = before.statusOf(line.id);
            // Of 3 ordered and 2 paid, 2 are still to be made. A line that nobody paid, or that
            // stays at the table, comes to 0 and drops out.
            line.qty = round3(std::min(line.qty, paid.value(line.id)));
            if (line.qty <= sameQuantity || stage == LineStatus::Ready || stage == LineStatus::Served)
                continue;
            if (stage == LineStatus::Cooking)
                stages[line.id.toStdString()] = lineStatusCode(stage);
            lines << line;
        }
        if (!lines.isEmpty())
            kots.push_back(kotJson(kot, lines));
    }
    if (kots.empty())
        return {};
    JsonObject dishes{{"at", bill.createdAt * 1000}, {"o", before.no}, {"by", before.by.toJson()}, {"k", std::move(kots)}, {"ks", std::move(stages)}};
    putText(dishes, "nt", before.note);
    putText(dishes, "tb", bill.tableLabel);
    return dishes;
}

void leaveToKitchen(Tx &tx, const QString &restaurantId, const Bill &bill, JsonObject dishes)
{
    const JsonObject known = storedStatus(tx, restaurantId, bill.id);
    // The order number in `o` tells whether this order was left here before. A stored document
    // without `o` doesn't stop it.
    if (dishes.empty() || wholeAt(known, "o") == wholeAt(dishes, "o"))       // another device has done so
        return;
    for (const Json &kot : elementsOf(known.if_contains("k")))
        dishes["k"].get_array().push_back(kot);
    // Where both know a line, the stage in `dishes` stays.
    for (const auto &stage : groupAt(known, "ks"))
        dishes["ks"].get_object().emplace(stage.key(), stage.value());
    keepForKitchen(tx, restaurantId, bill.id, dishes);
}

void stillCookLess(Tx &tx, const QString &restaurantId, const QString &cancelledBillId, const QString &billId)
{
    if (JsonObject less = storedStatus(tx, restaurantId, lessKey(cancelledBillId)); !less.empty())
        queueOrderChange(tx, restaurantId, {.kind = DocKind::kitchenStatus, .op = QStringLiteral("put"), .docId = lessKey(billId), .details = {{"data", std::move(less)}}});
}

QStringList cookLess(Tx &tx, const QString &restaurantId, const QString &billId, const RunOrder &order, const QList<KotLines> &off)
{
    const JsonObject before = groupAt(storedStatus(tx, restaurantId, lessKey(billId)), "q");
    JsonObject left = before;
    QStringList gone;
    for (const KotLines &changed : off)
        for (const BillLine &line : changed.lines) {
            const std::string id = line.id.toStdString();
            double qty = 0;
            // What is left after earlier changes goes before the quantity that was sent. Of 3
            // sent, taking off 1 stores 2; taking off 2 more stores 0 and gives the line back as
            // gone. A line on no KOT comes to 0 as well.
            for (const Kot &kot : order.kots)
                if (const BillLine *sent = lineIn(kot.lines, line.id))
                    qty = round3(numberAt(left, id).value_or(sent->qty) - line.qty);
            left[id] = wholeOrReal(std::max(qty, 0.0));
            if (qty <= sameQuantity)
                gone << line.id;
        }
    if (left != before)
        queueOrderChange(tx, restaurantId, {.kind = DocKind::kitchenStatus, .op = QStringLiteral("put"), .docId = lessKey(billId),
                                            .details = {{"data", {{"at", tx.clock().milliseconds()}, {"q", std::move(left)}}}}});
    return gone;
}

QList<BillLine> stillToMake(Tx &tx, const QString &restaurantId, const RunOrder &order, QList<BillLine> lines)
{
    const auto isServed = [&order](const BillLine &line) { return order.statusOf(line.id) == LineStatus::Served; };
    // Served lines drop out only while others are still to be made; otherwise the whole list would
    // end up empty.
    if (!std::ranges::all_of(lines, isServed))
        lines.removeIf(isServed);
    // Smaller quantities are looked for only once a bill is printed, as cookLess keeps them under
    // its id.
    const QString key = order.hasBill() ? lessKey(order.printed->billId) : QString();
    const JsonObject left = key.isEmpty() ? JsonObject() : groupAt(storedStatus(tx, restaurantId, key), "q");
    for (BillLine &line : lines)
        line.qty = std::min(line.qty, numberAt(left, line.id.toStdString()).value_or(line.qty));
    lines.removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
    return lines;
}

void goOnWithOther(Tx &tx, const QString &restaurantId, const Bill &cancelled, const Bill &other)
{
    const JsonObject known = storedStatus(tx, restaurantId, cancelled.id);
    // Older is the smaller time, and with equal times the smaller id. If the other bill is the
    // older one, its own stages already hold.
    if (known.empty() || std::pair(other.createdAt, other.id) < std::pair(cancelled.createdAt, cancelled.id))
        return;
    JsonObject status = storedStatus(tx, restaurantId, other.id), stages = groupAt(status, "ks");
    // Where both have a stage, that of the cancelled bill wins.
    for (const auto &stage : groupAt(known, "ks"))
        stages[stage.key()] = stage.value();
    status.emplace("at", other.createdAt * 1000);
    status["ks"] = std::move(stages);
    keepForKitchen(tx, restaurantId, other.id, status);
}

// Of a table whose guests have paid: what is left of their tickets, and a new one. They stand with the bill that ended the order, also what
// friends have paid for themselves. `bill`: as that is now; `off`: what was taken off one of the bills.
static JsonArray changedKots(const JsonObject &status, const Bill &bill, const QList<BillLine> &off, const Kot &more = {})
{
    JsonArray kots;
    const std::optional<RunOrder> kept = RunOrder::fromJson(status);
    for (const Kot &kot : kept ? kept->kots : QList<Kot>()) {
        QList<BillLine> lines;
        for (BillLine line : kot.lines) {
            const BillLine *less = lineIn(off, line.id), *onBill = lineIn(bill.lines, line.id);
            // What is still to be made can be less than what was sold. With 2 to make, 1 taken off
            // and 3 left on the bill, 2 - 1 = 1 gives way to min(2, 3) = 2. If the line is gone
            // from the bill, 1 remains.
            if (less)
                line.qty = std::max(round3(line.qty - less->qty), onBill ? std::min(line.qty, onBill->qty) : 0);
            if (line.qty > sameQuantity)
                lines << line;
        }
        if (!lines.isEmpty())
            kots.push_back(kotJson(kot, lines));
    }
    if (!more.lines.isEmpty())
        kots.push_back(kotJson(more, more.lines));
    return kots;
}

static bool hasSomeOf(const JsonObject &status, const QList<BillLine> &lines)
{
    const std::optional<RunOrder> kept = RunOrder::fromJson(status);
    return kept && std::ranges::any_of(kept->kots, [&lines](const Kot &kot) {
        return std::ranges::any_of(kot.lines, [&lines](const BillLine &line) { return lineIn(lines, line.id); });
    });
}

// Of a bill that friends had for themselves.
static void takeOffOthers(Tx &tx, const QString &restaurantId, const Bill &bill, const QList<BillLine> &off)
{
    for (const auto &document : boardNow(tx, restaurantId, DocKind::kitchenStatus)) {
        const QString id = fromJsonText(document.key());
        JsonObject status = membersOf(&document.value());
        if (id == bill.id || !hasSomeOf(status, off))
            continue;
        // Each document is measured against its own bill; if that isn't found, an empty one takes
        // its place and the quantity is simply taken off.
        status["k"] = changedKots(status, storedBill(tx, restaurantId, id).value_or(Bill()), off);
        keepForKitchen(tx, restaurantId, id, status);
    }
}

void cancelInKitchen(Tx &tx, const QString &restaurantId, const Bill &cancelled)
{
    takeOffOthers(tx, restaurantId, cancelled, cancelled.lines);
    JsonObject left = storedStatus(tx, restaurantId, cancelled.id);
    // Against an empty bill the cancelled quantities come off in full.
    left["k"] = changedKots(left, {}, cancelled.lines);
    // The remaining KOTs move to the first other settled bill of that day which has one of their
    // lines. Without one nothing more is written: addBill shows no ticket for a voided bill.
    for (const Bill &other : billsOfDay(tx, restaurantId, cancelled.businessDay))
        if (other.id != cancelled.id && other.isSettled() && hasSomeOf(left, other.lines))
            return leaveToKitchen(tx, restaurantId, other, left);
}

void changeInKitchen(Tx &tx, const QString &restaurantId, const Bill &before, const Bill &after, bool isTold)
{
    const JsonObject was = storedStatus(tx, restaurantId, after.id);
    Kot more{.no = after.kotNos.isEmpty() ? 0 : after.kotNos.last(), .at = tx.clock().seconds(), .by = after.editedBy.value_or(Actor())};
    std::ranges::copy_if(after.lines, std::back_inserter(more.lines), [&before](const BillLine &line) { return !lineIn(before.lines, line.id); });
    JsonObject status = was;
    if (after.tableId && isTold) {
        const QList<BillLine> off = linesBeyond(before.lines, after.lines);
        status["k"] = changedKots(was, after, off, more);
        status.emplace("o", after.createdAt);
        takeOffOthers(tx, restaurantId, after, off);
    }
    JsonObject stages = groupAt(was, "ks");
    if (!after.tableId && !isTold && !after.kotNos.isEmpty())          // a kitchen without KOTs has only its display
        for (const BillLine &line : more.lines)
            stages[line.id.toStdString()] = lineStatusCode(LineStatus::Served);
    const bool isEatenHere = before.type != OrderType::DineIn && after.type == OrderType::DineIn;      // its ticket stays
    // A bill that turns into dine-in must leave a document even with empty `ks`: addBill takes a
    // dine-in bill without one as eaten and would drop its ticket.
    if (isEatenHere || stages != groupAt(was, "ks"))
        status["ks"] = std::move(stages);
    status.emplace("at", after.createdAt * 1000);
    // `at` alone isn't worth a document, and an unchanged one isn't written again.
    if (status.size() > 1 && status != was)
        keepForKitchen(tx, restaurantId, after.id, status);
}
