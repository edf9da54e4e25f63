/*
 * Keeps each customer's points, visits and spending in step with their bills. A change takes off
 * what the bill counted before and adds what it counts now, then writes history entries that
 * explain the points. The helpers read a bill's loyalty and customer without asking, so a bill
 * must have passed counts() first.
 */
#include "cloud/store/points.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/history.h"
#include "core/db/docs.h"

namespace cloud {

namespace {

bool counts(const std::optional<Bill> &bill)
{
    return bill && bill->isSettled() && bill->loyalty && bill->customer && !bill->customer->id.isEmpty();
}

// Tills say what a bill earns and uses. No settings give more than a point for each rupee.
qint64 earnedBy(const Bill &bill)
{
    // The max() keeps the upper bound from falling below the lower one, which std::clamp needs. A
    // total of 25050 allows 250 points, so 300 claimed become 250.
    return std::clamp(bill.loyalty->earned, 0LL, std::max(0LL, bill.total / 100));
}

qint64 usedBy(const Bill &bill)
{
    // A negative number would add points, so it counts as none.
    return std::max(0LL, bill.loyalty->used);
}

qint64 pointsOf(const Bill &bill)
{
    return earnedBy(bill) - usedBy(bill);
}

void add(Tx &tx, const QString &restaurantId, const Bill &bill, qint64 times)
{
    const auto row = getDoc(tx, restaurantId, DocKind::points, bill.customer->id);
    JsonObject loyalty = row ? parseJsonObject(row->data) : JsonObject();
    // times is 1 to count the bill and -1 to take it back; a missing member starts at 0.
    const auto add = [&](const char *key, qint64 more) { loyalty[key] = wholeAt(loyalty, key).value_or(0) + times * more; };
    add("p", pointsOf(bill));
    add("v", 1);
    add("s", bill.total);
    loyalty["lv"] = std::max(wholeAt(loyalty, "lv").value_or(0), bill.createdAt);
    loyalty["n"] = wholeAt(loyalty, "n").value_or(0) + 1;
    storeBoardDoc(tx, restaurantId, DocKind::points, bill.customer->id, loyalty);
}

}

QString pointsHistory(const QString &customerId)
{
    return "loy/" + customerId;
}

void countPoints(Tx &tx, const QString &restaurantId, const std::optional<Bill> &before, const std::optional<Bill> &after, qint64 v)
{
    if (counts(before))
        add(tx, restaurantId, *before, -1);
    if (counts(after))
        add(tx, restaurantId, *after, 1);

    const auto tell = [&](const Bill &bill, const char *kind, qint64 points) {
        if (points == 0)
            return;
        // When the bill is gone, its last known form tells the time and the person.
        const Bill &now = after.value_or(bill);
        const qint64 at = std::max({now.createdAt, now.savedAt.value_or(0), now.editedAt.value_or(0), now.voidedAt.value_or(0)}) * 1000;
        const auto &by = now.voidedBy ? now.voidedBy : now.editedBy ? now.editedBy : now.billedBy;
        JsonObject entry{{"id", jsonText(QStringLiteral("%1:%2:%3").arg(bill.id, kind).arg(v))}, {"t", kind}, {"p", points}, {"at", at}, {"ref", jsonText(bill.id)}};
        if (now.isSettled() && QLatin1String(kind) == QLatin1String("cancel"))
            entry["nt"] = "Bill edited";
        if (by)
            entry["by"] = by->toJson();
        addEntry(tx, restaurantId, entry, {pointsHistory(bill.customer->id)});
    };
    // The same customer gets one entry: from 50 to 70 points gives 20, and no change gives none.
    if (counts(before) && counts(after) && before->customer->id == after->customer->id)
        return tell(*after, "cancel", pointsOf(*after) - pointsOf(*before));
    if (counts(before))
        tell(*before, "cancel", -pointsOf(*before));
    if (counts(after)) {
        tell(*after, "earn", earnedBy(*after));
        tell(*after, "redeem", -usedBy(*after));
    }
}

}
