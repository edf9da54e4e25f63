/*
 * Writes the log of sensitive acts and reads it back in pages. note() adds one row with the
 * sender, the act and its details, and auditPage() returns rows from the newest to the oldest. The
 * two functions at the end put bill lines and discounts into the form that details have.
 */
#include "cloud/store/audit.h"
#include "core/money/money.h"
#include "features/billing/bill_models.h"

namespace cloud {

static const Tables tables(
    "CREATE TABLE IF NOT EXISTS audit (n INTEGER PRIMARY KEY AUTOINCREMENT, restaurant_id TEXT NOT NULL, at INTEGER NOT NULL, by TEXT NOT NULL,"
    " act TEXT NOT NULL, ref TEXT NOT NULL, details TEXT NOT NULL);"
    "CREATE INDEX IF NOT EXISTS audit_of_restaurant ON audit (restaurant_id, n);");

// The act is taken by value because the approver and the person it was sent for are added to its
// details here.
void note(Tx &tx, const Colleague &sender, NotedAct act, const std::optional<Actor> &approver)
{
    if (approver)
        act.details["ap"] = {jsonText(approver->id), jsonText(approver->name)};
    if (sender.sentFor)
        act.details["of"] = jsonText(sender.sentFor->name);
    const JsonArray by{jsonText(sender.actor.id), jsonText(sender.actor.name), jsonText(sender.restaurant.role)};
    tx.run("INSERT INTO audit (restaurant_id, at, by, act, ref, details) VALUES (?, ?, ?, ?, ?, ?)", sender.restaurant.id, act.at, writeJson(by), act.act, act.ref,
           writeJson(act.details));
}

// The number of the last row serves as the mark for the next page. It is exclusive: with next =
// 41, the following call begins at 40 or below.
JsonObject auditPage(Tx &tx, const QString &restaurantId, qint64 before, int most)
{
    JsonArray rows;
    qint64 last = 0;
    tx.each("SELECT n, at, by, act, ref, details FROM audit WHERE restaurant_id = ? AND (? = 0 OR n < ?) ORDER BY n DESC LIMIT ?",
            [&](SQLite::Statement &row) {
                last = row.getColumn(0).getInt64();
                rows.push_back({{"n", last}, {"at", row.getColumn(1).getInt64()}, {"by", *parseJson(row.getColumn(2).getString())},
                                {"act", row.getColumn(3).getString()}, {"ref", row.getColumn(4).getString()}, {"d", *parseJson(row.getColumn(5).getString())}});
            },
            restaurantId, before, before, most);
    // A full page may have more behind it. If the log ends exactly there, the next page is empty
    // and has no mark.
    const bool isMore = int(rows.size()) == most;
    JsonObject page{{"rows", std::move(rows)}};
    if (isMore)
        page["next"] = last;
    return page;
}

// Adds up quantity and price of each line, without taxes or discounts of the bill.
JsonObject worthOf(const QList<BillLine> &lines)
{
    JsonArray items;
    qint64 worth = 0;
    for (const BillLine &line : lines) {
        items.push_back({jsonText(line.name), line.qty});
        worth += priceFor(line.qty, line.price);
    }
    return {{"amt", worth}, {"ls", std::move(items)}};
}

// Adjustments from other sources are left out. "p" marks a value in percent, "a" an amount.
JsonArray discountsOf(const QList<BillAdjust> &adjusts)
{
    JsonArray given;
    for (const BillAdjust &adjust : adjusts)
        if (adjust.source == AdjustSource::Discount)
            given.push_back({adjust.percent ? "p" : "a", adjust.value, jsonText(adjust.name)});
    return given;
}

}
