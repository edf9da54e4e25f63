/*
 * Compares the lines that the kitchen was sent with those of the order now, and sorts the
 * differences into added, cancelled and changed. Lines are matched by id, and kotNo tells their
 * state: 0 is not sent yet, above 0 is on that KOT, and negative numbers are left out.
 */
#include "features/billing/kitchen_changes.h"
#include "core/money/money.h"
#include <algorithm>

namespace {

QString noteOf(const BillLine &line)
{
    return line.note.value_or(QString());
}

QString qtyWithUnit(double qty, const BillLine &line)
{
    return qtyText(qty) + line.unit.value_or(QString());
}

// KOTs stay in the order in which their first line was met: so their slips print.
void append(QList<KotLines> &kots, const BillLine &line, qint64 kotNo)
{
    auto kot = std::ranges::find(kots, kotNo, &KotLines::kotNo);
    // The iterator has to be taken from insert, as growing the list can invalidate the old one.
    if (kot == kots.end())
        kot = kots.insert(kot, {.kotNo = kotNo});
    kot->lines.append(line);
}

// A null line means that it was removed, so all of it is cancelled. From 3 to 1, a copy with 2 is
// cancelled and tagged "was 3, now 1"; a full removal gets no tag. A larger quantity is not
// reported here. One line can be both cancelled in part and changed in its note.
void compare(const BillLine &sent, const BillLine *line, KitchenChanges &changes)
{
    const double now = line ? line->qty : 0;
    if (sent.qty - now > sameQuantity) {
        BillLine off = sent;
        off.qty = round3(sent.qty - now);
        append(changes.cancelled, off, sent.kotNo);
        if (now > sameQuantity)
            changes.cancelledTags[sent.id] = "was " + qtyWithUnit(sent.qty, sent) + ", now " + qtyWithUnit(now, sent);
    }
    if (line && noteOf(*line) != noteOf(sent)) {
        append(changes.changed, *line, sent.kotNo);
        changes.changedTags[sent.id] = noteOf(sent).isEmpty() ? QStringLiteral("note added") : "was: " + noteOf(sent);
    }
}

// More of what the kitchen already makes: a cook must not take it for the same order printed twice.
void tagExtras(const QList<BillLine> &lines, KitchenChanges &changes)
{
    for (const BillLine &extra : changes.added) {
        double total = 0;
        bool isKnown = false;
        for (const BillLine &line : lines) {
            // Unsent lines count towards the total, but just a line with a KOT makes the item
            // known: 2 sent and 1 new give "EXTRA, 3 in all".
            if (line.kotNo < 0 || !line.sameItemAs(extra))
                continue;
            total += line.qty;
            isKnown |= line.kotNo > 0;
        }
        if (isKnown)
            changes.addedTags[extra.id] = "EXTRA, " + qtyWithUnit(total, extra) + " in all";
    }
}

}

KitchenChanges kitchenChanges(const QList<BillLine> &sent, const QList<BillLine> &lines)
{
    QHash<QString, const BillLine *> byId;
    for (const BillLine &line : lines)
        byId[line.id] = &line;
    KitchenChanges changes;
    for (const BillLine &line : sent) {
        if (line.kotNo > 0)
            compare(line, byId.value(line.id), changes);
    }
    std::ranges::copy_if(lines, std::back_inserter(changes.added), [](const BillLine &line) { return line.kotNo == 0; });
    tagExtras(lines, changes);
    return changes;
}
