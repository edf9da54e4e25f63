/*
 * Gives each sold line one or more names and finds orders billed twice by looking for the same
 * name on bills with different ids. soldAs makes the names of a line and soldOn gathers those of a
 * bill. billedTwice goes from outbox rows to their stored bills, then to the other bills of the
 * same business day, while otherBillOf and linesNotOn compare one bill with another.
 */
#include "features/orders/billed_twice.h"
#include "core/db/docs.h"
#include "features/orders/bill_documents.h"
#include <QHash>
#include <algorithm>
#include <map>

// A website's order may be paid later. Dishes of the counter are numbered anew for each bill.
QStringList soldAs(const Bill &bill, const BillLine &line)
{
    // The lines of a website order share one name, so two bills of it clash even if their lines
    // differ. Payment doesn't matter here, but voiding does.
    if (bill.webOrderId)
        return bill.status == BillStatus::Voided ? QStringList() : QStringList{"web/" + *bill.webOrderId};
    QStringList names;
    if (!bill.isSettled() || bill.partBill)
        return names;
    if (bill.heldCartId)
        names << *bill.heldCartId + '/' + line.id;
    if (line.kotNo)
        names << (bill.tableId ? line.id : QStringLiteral("%1/%2/%3").arg(bill.businessDay).arg(line.kotNo).arg(line.id));
    return names;
}

static QStringList soldOn(const Bill &bill)
{
    QStringList names;
    for (const BillLine &line : bill.lines)
        names += soldAs(bill, line);
    return names;
}

// A printed bill of a table that waits for its payment is whole, too.
static QStringList billedOn(Bill bill)
{
    // soldAs gives an unsettled table bill no names. The bill is a copy, so the status set here
    // never gets back to the caller.
    if (bill.tableId && bill.status == BillStatus::Unpaid)
        bill.status = BillStatus::Paid;
    return soldOn(bill);
}

QStringList billedTwice(Tx &tx, const QString &restaurantId, const std::vector<const OutboxRow *> &taken)
{
    // If two taken bills share a name, the later row replaces the earlier one, which still differs
    // in id and is found below as `other`.
    std::map<qint64, QHash<QString, Bill>> days;             // by business day and what was sold
    for (const OutboxRow *change : taken) {
        const auto bill = change->op == u"put" && isOfBill(*change) ? storedBill(tx, restaurantId, change->docId) : std::nullopt;
        for (const QString &sold : bill ? billedOn(*bill) : QStringList())
            days[bill->businessDay].insert(sold, *bill);
    }
    QStringList problems;
    for (const auto &[day, ours] : days)
        for (const Bill &other : billsOfDay(tx, restaurantId, day)) {                // once for all, for sales wait meanwhile
            const QStringList theirs = billedOn(other);
            const auto isOnAnother = [&](const QString &sold) { return ours.contains(sold) && ours[sold].id != other.id; };
            // The first shared name is enough: one sentence per other bill, however many lines
            // they share.
            const auto sold = std::ranges::find_if(theirs, isOnAnother);
            if (sold == theirs.end())
                continue;
            const Bill bill = ours[*sold];
            const QString what = bill.webOrderId ? QStringLiteral("One website order") : bill.tableId ? "Table " + bill.tableLabel.value_or(QString()) : QStringLiteral("One saved cart");
            problems << QStringLiteral("%1 has two bills, %2 and %3. Cancel one in Orders.").arg(what, other.number, bill.number);
        }
    return problems;
}

std::optional<Bill> otherBillOf(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    // Fewer lines left over than the bill has means that at least one is shared. A bill without
    // lines therefore matches nothing.
    for (const Bill &other : billsOfDay(tx, restaurantId, bill.businessDay))
        if (other.id != bill.id && linesNotOn(other, bill).size() < bill.lines.size())
            return other;
    return std::nullopt;
}

QList<BillLine> linesNotOn(const Bill &other, const Bill &bill)
{
    const QStringList theirs = soldOn(other);
    QList<BillLine> lines = bill.lines;
    // A line without names stays, as any_of is false for an empty list.
    lines.removeIf([&](const BillLine &line) { return std::ranges::any_of(soldAs(bill, line), [&theirs](const QString &name) { return theirs.contains(name); }); });
    return lines;
}
