/*
 * Turns a change to an order into slips for the kitchen. A slip starts as a copy of `head` into
 * which slipFor puts a KOT number and its lines; the caller then adds a heading, tags or the
 * cancelled mark. updateSlips and cancelSlips go by the kotNo that the lines bear, while the
 * functions with a RunOrder also look at its KOTs. leftOut and kotEdit work out KitchenChanges
 * instead of slips, and leftOutSlips takes what leftOut gives. movedSlips alone needs a
 * transaction, to know what was printed.
 */
#include "features/selling/kitchen_slips.h"
#include "core/money/money.h"
#include "features/printing/printed_kots.h"
#include "features/selling/table_bills.h"
#include <algorithm>

namespace {

KotSlip slipFor(KotSlip slip, qint64 kotNo, const QList<BillLine> &lines)
{
    slip.no = kotNo;
    slip.lines = lines;
    return slip;
}

KotUpdate updateOf(const std::optional<QString> &what, const std::optional<QString> &heading, const QString &detail, const KitchenChanges::Tags &tags)
{
    KotUpdate update{.heading = heading, .tags = tags};
    if (what)
        update.details << *what;
    if (!detail.isEmpty())
        update.details << detail;
    return update;
}

}

QList<KotSlip> updateSlips(const KotSlip &head, const KitchenChanges &changes, const QList<BillLine> &lines, const QList<qint64> &kotNos,
                           const std::optional<QString> &what)
{
    QList<KotSlip> slips;
    // Without a KOT number there is nothing to print new items on. With numbers 9, 12 and 15, the
    // slip is for 15, holds the lines that bear 15, and its detail names 9 and 12; a first KOT has
    // no such detail.
    if (!changes.added.isEmpty() && !kotNos.isEmpty()) {
        const qint64 newest = kotNos.last();
        const QList<qint64> earlier = kotNos.first(kotNos.size() - 1);
        QList<BillLine> added = lines;
        added.removeIf([newest](const BillLine &line) { return line.kotNo != newest; });
        KitchenChanges::Tags tags;
        for (const BillLine &line : added)       // a table has given its dishes ids of their own
            for (const BillLine &extra : changes.added)
                if (extra.sameItemAs(line) && changes.addedTags.contains(extra.id))
                    tags[line.id] = changes.addedTags[extra.id];
        slips << slipFor(head, newest, added);
        slips.last().update = updateOf(what, QStringLiteral("ADD-ON"), earlier.isEmpty() ? QString() : "More for KOT " + kotNosText(earlier), tags);
    }
    for (const KotLines &kot : changes.cancelled) {
        slips << slipFor(head, kot.kotNo, kot.lines);
        slips.last().cancelled = true;
        slips.last().update = updateOf(what, {}, {}, changes.cancelledTags);
    }
    for (const KotLines &kot : changes.changed) {
        slips << slipFor(head, kot.kotNo, kot.lines);
        slips.last().update = updateOf(what, QStringLiteral("CHANGED"), KotUpdate::asBelow, changes.changedTags);
    }
    return slips;
}

QList<KotSlip> cancelSlips(const KotSlip &head, const QList<BillLine> &lines)
{
    QList<KotSlip> slips;
    // Lines that share a number end up on one slip, so lines of KOTs 9, 9 and 12 give two.
    for (const qint64 kotNo : kotNosOf(lines)) {
        QList<BillLine> ofKot = lines;
        ofKot.removeIf([kotNo](const BillLine &line) { return line.kotNo != kotNo; });
        slips << slipFor(head, kotNo, ofKot);
        slips.last().cancelled = true;
    }
    return slips;
}

QList<KotSlip> changedSlips(const KotSlip &head, const RunOrder &order, const QString &detail)
{
    constexpr qint64 hour = 3600;            // what is older has been eaten, though many kitchens mark nothing
    QList<KotSlip> slips;
    for (const Kot &kot : order.kots) {
        // A KOT that was added on the bill, or is more than 3600 seconds older than `head`, counts
        // as empty and is skipped below. At exactly 3600 seconds it still gets its slip.
        QList<BillLine> lines = kot.addedToBill || head.at - kot.at > hour ? QList<BillLine>() : kot.lines;
        lines.removeIf([&order](const BillLine &line) { return order.statusOf(line.id) == LineStatus::Ready || order.statusOf(line.id) == LineStatus::Served; });
        if (lines.isEmpty())
            continue;
        slips << slipFor(head, kot.no, lines);
        slips.last().type = kot.takeaway ? OrderType::Takeaway : OrderType::DineIn;
        slips.last().note = kot.note;
        slips.last().update = KotUpdate{.heading = QStringLiteral("CHANGED"), .details = {detail}};
    }
    return slips;
}

QList<KotSlip> movedSlips(Tx &tx, const QString &restaurantId, const KotSlip &head, const RunOrder &order, const QString &tableId, const QString &was)
{
    QList<KotSlip> slips = changedSlips(head, order, "Table " + head.table.value_or(QString()) + ", was " + was);
    for (KotSlip &slip : slips) {
        // Compared by item and not by id. A line that no paper shows is dropped, and a slip that
        // loses its last line this way goes too, so a kitchen without printed KOTs gets nothing.
        const QList<BillLine> onPaper = linesOnPaper(tx, restaurantId, tableId, slip);
        slip.lines.removeIf([&onPaper](const BillLine &line) { return std::ranges::none_of(onPaper, [&line](const BillLine &printed) { return printed.sameItemAs(line); }); });
    }
    slips.removeIf([](const KotSlip &slip) { return slip.lines.isEmpty(); });
    return slips;
}

QList<KotSlip> addedSlips(const KotSlip &head, const RunOrder &order, const Bill &bill)
{
    QSet<QString> known;
    for (const Kot &kot : order.kots)
        for (const BillLine &line : kot.lines)
            known << line.id;
    QList<BillLine> added = bill.lines;
    // What is new has a KOT number but an id that the earlier order doesn't know. The slip takes
    // the number of the last such line, which relies on their having got one KOT together.
    added.removeIf([&known](const BillLine &line) { return line.kotNo == 0 || known.contains(line.id); });
    if (added.isEmpty())
        return {};
    return {slipFor(head, added.last().kotNo, added)};
}

KitchenChanges leftOut(const RunOrder &order, const QList<BillLine> &billed, const std::optional<Bill> &printed)
{
    QSet<qint64> atTheCounter;               // these never went to the kitchen
    for (const Kot &kot : order.kots) {
        if (kot.addedToBill)
            atTheCounter.insert(kot.no);
    }
    // Counter items are taken out before comparing, or leaving them off the bill would cancel
    // dishes that the kitchen never got.
    QList<BillLine> sent = linesToBill(order, printed);
    sent.removeIf([&](const BillLine &line) { return atTheCounter.contains(line.kotNo); });
    KitchenChanges changes = kitchenChanges(sent, billed);
    // Additions and other notes found by the comparison are left behind: this is about what is
    // missing from the bill.
    return {.cancelled = changes.cancelled, .cancelledTags = changes.cancelledTags};
}

QList<KotSlip> leftOutSlips(const KotSlip &head, const RunOrder &order, const KitchenChanges &leftOut)
{
    QList<KotSlip> slips;
    for (const KotLines &left : leftOut.cancelled) {
        slips << slipFor(head, left.kotNo, left.lines);
        slips.last().cancelled = true;
        // The type comes from the KOT itself, since a table can have takeaway KOTs too; a number
        // that the order doesn't know counts as dine-in.
        const auto kot = std::ranges::find(order.kots, left.kotNo, &Kot::no);
        slips.last().type = kot != order.kots.end() && kot->takeaway ? OrderType::Takeaway : OrderType::DineIn;
        if (!leftOut.cancelledTags.isEmpty())
            slips.last().update = KotUpdate{.tags = leftOut.cancelledTags};
    }
    return slips;
}

KitchenChanges kotEdit(const QList<BillLine> &lines, const QHash<QString, double> &quantities)
{
    QList<BillLine> now;
    KitchenChanges::Tags tags;
    for (const BillLine &line : lines) {
        // A line without an entry in `quantities` keeps its own. With 2 on the KOT, 1 keeps 1 and
        // cancels 1; 0 leaves the line out of `now`, which cancels it; 3 keeps 2 and adds an extra
        // line of 1.
        const double quantity = quantities.value(line.id, line.qty);
        BillLine kept = line;
        kept.qty = std::min(line.qty, quantity);
        if (kept.qty > sameQuantity)
            now << kept;
        if (quantity - line.qty <= sameQuantity)
            continue;
        BillLine extra = line;
        // An id of its own keeps the extra apart from the line it came from, and KOT number 0
        // marks it as not sent yet.
        extra.id += '+';
        extra.kotNo = 0;
        extra.qty = round3(quantity - line.qty);
        tags[extra.id] = "EXTRA, " + qtyText(quantity) + line.unit.value_or(QString()) + " in all";
        now << extra;
    }
    KitchenChanges changes = kitchenChanges(lines, now);
    changes.addedTags = tags;                // of this line, whatever else is on the KOT
    return changes;
}
