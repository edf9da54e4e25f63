/*
 * Works out what a purchase comes to, what is missing or still here, reads and writes it as JSON,
 * and merges what several devices changed on the same order or bill. Quantities go through round3
 * where they are subtracted or stored, so that tiny fractions don't count as a difference.
 * withChanges is the entry to merging: a receipt goes through takeOrderedSince, an open order
 * through takeLines, and a received bill adds up its returns place by place. Ids that must agree
 * between devices come from deliveryEntryId.
 */
#include "features/purchases/purchase.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/data/changed_fields.h"
#include <QDateTime>
#include <algorithm>

namespace {

struct StatusName {
    PurchaseStatus status;
    const char *code, *label;
};
constexpr StatusName statusNames[] = {{PurchaseStatus::Ordered, "o", "Ordered"}, {PurchaseStatus::Received, "r", "Received"}, {PurchaseStatus::Cancelled, "x", "Cancelled"}};

const StatusName &nameOf(PurchaseStatus status)
{
    // The result of the search isn't checked, so a new PurchaseStatus needs a row in statusNames
    // first.
    return *std::ranges::find(statusNames, status, &StatusName::status);
}

bool isNamed(const std::optional<QString> &text)
{
    return text && !text->isEmpty();
}

void putTime(JsonObject &data, std::string_view key, const std::optional<qint64> &time)
{
    if (time)
        data[key] = *time;
}

}

QString purchaseStatusCode(PurchaseStatus status)
{
    return QLatin1String(nameOf(status).code);
}

QString purchaseStatusLabel(PurchaseStatus status)
{
    return QLatin1String(nameOf(status).label);
}

PurchaseStatus purchaseStatusFromCode(const QString &code)
{
    const auto found = std::ranges::find(statusNames, code, [](const StatusName &name) { return QLatin1String(name.code); });
    return found == std::end(statusNames) ? PurchaseStatus::Ordered : found->status;
}

qint64 PurchaseLine::amount() const
{
    return priceFor(qty, unitCost.value_or(0));
}

double PurchaseLine::missing() const
{
    // With 10 ordered and 7.5 received this is 2.5; without `ordered`, or when more came than was
    // ordered, it is 0.
    return ordered && *ordered > qty ? round3(*ordered - qty) : 0;
}

double PurchaseLine::kept() const
{
    return std::max(0.0, round3(qty - returned));
}

std::optional<PurchaseLine> PurchaseLine::fromJson(const Json &value)
{
    const JsonArray &line = elementsOf(&value);
    // The id and the quantity are required; the later places may be absent and then read as null,
    // which leaves their defaults.
    if (line.size() < 2 || !textOf(line[0]) || !line[1].is_number())
        return std::nullopt;
    const auto at = [&line](size_t place) { return line.size() > place ? line[place] : Json(); };
    return PurchaseLine{.itemId = *textOf(line[0]), .qty = *numberOf(line[1]), .unitCost = wholeOf(at(2)), .name = textOf(at(3)).value_or(QString()),
                        .unit = textOf(at(4)).value_or(QString()), .ordered = numberOf(at(5)), .returned = numberOf(at(6)).value_or(0)};
}

JsonArray PurchaseLine::toJson() const
{
    JsonArray line{jsonText(itemId), round3(qty), unitCost ? Json(*unitCost) : Json(), jsonText(name), jsonText(unit)};
    // Places are fixed, so a line with returns but no `ordered` holds a null there: with 2
    // returned it ends in null, 2.
    if (ordered || returned > 0)
        line.push_back(ordered ? Json(round3(*ordered)) : Json());
    if (returned > 0)
        line.push_back(round3(returned));
    return line;
}

qint64 Purchase::linesTotal() const
{
    qint64 total = 0;
    for (const PurchaseLine &line : lines)
        total += line.amount();
    return total;
}

bool Purchase::hasShortfall() const
{
    return std::ranges::any_of(lines, [](const PurchaseLine &line) { return line.missing() > 0; });
}

bool Purchase::isOverdue(qint64 now) const
{
    // Compares local calendar days, so a bill due at 09:00 isn't overdue at 23:00 on that day, but
    // is from midnight on.
    return dueAt && QDateTime::fromMSecsSinceEpoch(*dueAt).date() < QDateTime::fromMSecsSinceEpoch(now).date();
}

QList<PurchaseLine> Purchase::returnable() const
{
    QList<PurchaseLine> here = lines;
    here.removeIf([](const PurchaseLine &line) { return line.kept() <= 0; });
    return here;
}

QString Purchase::latePayment() const
{
    // A cancelled payment keeps its id, so the next payment derives its own from the cancelled one
    // instead of from the key. Otherwise both would have the same id.
    return deliveryEntryId(unpaidAgain.value_or(key), "late");
}

QList<PurchaseLine> Purchase::missingLines() const
{
    QList<PurchaseLine> missing;
    // `ordered` and `returned` stay at their defaults, as the missing quantity is the whole
    // quantity of a new order.
    for (const PurchaseLine &line : lines)
        if (const double qty = line.missing(); qty > 0)
            missing.append({.itemId = line.itemId, .qty = qty, .unitCost = line.unitCost, .name = line.name, .unit = line.unit});
    return missing;
}

// Only those of suppliers name it.
bool Purchase::isCost(const QString &expense) const
{
    return expenseId == expense || deliveryEntryId(key, "bill") == expense;
}

QString Purchase::title() const
{
    if (isNamed(supplierName))
        return *supplierName;
    return isNamed(billNo) ? "Bill " + *billNo : QStringLiteral("Purchase");
}

QString Purchase::poLabel() const
{
    return number ? QStringLiteral("PO-%1").arg(*number) + (restOf ? QStringLiteral(" rest") : QString()) : QString();
}

Purchase Purchase::fromData(const QString &key, const JsonObject &data)
{
    const JsonArray &by = elementsOf(memberOf(data, "by"));
    return {
        .key = key,
        .status = purchaseStatusFromCode(textAt(data, "s").value_or(QString())),
        .createdAt = wholeAt(data, "at").value_or(0),
        .supplierId = textAt(data, "sp"),
        .supplierName = textAt(data, "sn"),
        .lines = readEach(elementsOf(memberOf(data, "l")), &PurchaseLine::fromJson),
        .billNo = textAt(data, "bn"),
        .amount = wholeAt(data, "amt").value_or(0),
        .paidFrom = textAt(data, "pd"),
        .paidAt = wholeAt(data, "pdt"),
        .receivedAt = wholeAt(data, "rv"),
        .note = textAt(data, "nt"),
        .byName = by.size() > 1 ? textOf(by[1]) : std::nullopt,
        .number = wholeAt(data, "no"),
        .expectedAt = wholeAt(data, "ed"),
        .sentAt = wholeAt(data, "snt"),
        .dueAt = wholeAt(data, "dd"),
        .expenseId = textAt(data, "tx"),
        .paidAgainst = wholeAt(data, "pa").value_or(0),
        .tax = wholeAt(data, "tax").value_or(0),
        .restOf = textAt(data, "bo"),
        .unpaidAgain = textAt(data, "ua"),
    };
}

JsonObject Purchase::toData() const
{
    JsonObject data{{"s", jsonText(purchaseStatusCode(status))}, {"at", createdAt}};
    putText(data, "sp", supplierId);
    putTrimmed(data, "sn", supplierName);
    data["l"] = jsonList(lines);
    putTrimmed(data, "bn", billNo);
    putWhole(data, "amt", std::max(0LL, amount));
    putText(data, "pd", paidFrom);
    putTime(data, "pdt", paidAt);
    putTime(data, "rv", receivedAt);
    putTrimmed(data, "nt", note);
    putTime(data, "no", number);
    putTime(data, "ed", expectedAt);
    putTime(data, "snt", sentAt);
    putTime(data, "dd", dueAt);
    putText(data, "tx", expenseId);
    putWhole(data, "pa", std::max(0LL, paidAgainst));
    putWhole(data, "tax", std::max(0LL, tax));
    putText(data, "bo", restOf);
    putText(data, "ua", unpaidAgain);
    return data;
}

// Null when the item isn't there. The pointer goes into the list, so it mustn't be used after
// lines are added or removed.
static const PurchaseLine *lineOf(const QList<PurchaseLine> &lines, const QString &itemId)
{
    const auto found = std::ranges::find(lines, itemId, &PurchaseLine::itemId);
    return found == lines.end() ? nullptr : &*found;
}

// Two may write one order: item by item each keeps what they changed.
static void takeLines(QList<PurchaseLine> &lines, const QList<PurchaseLine> &before, const QList<PurchaseLine> &after)
{
    // Lines that this device took off go, even if the other one changed them meanwhile.
    lines.removeIf([&](const PurchaseLine &line) { return lineOf(before, line.itemId) && !lineOf(after, line.itemId); });
    for (const PurchaseLine &line : after) {
        const PurchaseLine *was = lineOf(before, line.itemId);
        const auto now = std::ranges::find(lines, line.itemId, &PurchaseLine::itemId);
        // Untouched here, so the stored line stays as the other device left it, also when that one
        // removed it.
        if (was && *was == line)
            continue;
        // A line changed here comes back whole if it was removed there. If both added the item,
        // this device's line replaces the other.
        if (now == lines.end())
            lines << line;
        else if (was)
            takeChanges(*now, *was, line, &PurchaseLine::qty, &PurchaseLine::unitCost, &PurchaseLine::ordered, &PurchaseLine::returned);
        else
            *now = line;
    }
}

// Compares the order as it is now with `before`, item by item. Say 10 were ordered when the
// receiver opened it, 7 came, and the order now says 12: the bill's line gets ordered 12, so 5 are
// missing, and the list given back holds min(2, 5) = 2. If 11 had come, it would hold 1.
QList<PurchaseLine> takeOrderedSince(Purchase &received, const Purchase &order, const Purchase &before)
{
    // An item taken off the order meanwhile isn't awaited any more, so nothing of it may count as
    // missing.
    for (PurchaseLine &line : received.lines)
        if (lineOf(before.lines, line.itemId) && !lineOf(order.lines, line.itemId))
            line.ordered.reset();
    received.lines.removeIf([](const PurchaseLine &line) { return line.qty <= 0 && !line.ordered; });
    QList<PurchaseLine> since;
    for (PurchaseLine line : order.lines) {
        const PurchaseLine *was = lineOf(before.lines, line.itemId);
        const double more = round3(line.qty - (was ? was->qty : 0));
        const auto came = std::ranges::find(received.lines, line.itemId, &PurchaseLine::itemId);
        if (came != received.lines.end() && more != 0)
            came->ordered = line.qty;
        line.ordered = came == received.lines.end() ? more : std::min(more, came->missing());
        // With a quantity of 0, missing() of this line is just what was added, and it costs
        // nothing on the bill.
        line.qty = 0;
        if (line.ordered <= 0)
            continue;
        since << line;
        if (came == received.lines.end())
            received.lines << line;
    }
    return since;
}

QList<PurchaseLine> shortOf(const Purchase &bill, const QList<Purchase> &purchases)
{
    QList<PurchaseLine> missing = bill.missingLines();
    // An item on the rest goes off the list whatever its quantity there. A cancelled rest doesn't
    // count, so its items are short again.
    for (const Purchase &other : purchases)
        if (other.key == deliveryEntryId(bill.key, "rest") && other.status != PurchaseStatus::Cancelled)
            missing.removeIf([&](const PurchaseLine &line) { return lineOf(other.lines, line.itemId); });
    return missing;
}

Purchase withChanges(const Purchase &stored, const Purchase &before, const Purchase &after)
{
    if (before.receivedAt != after.receivedAt) {     // what came isn't what anybody had ordered by then
        Purchase received = after;
        if (stored.isOpen())
            takeOrderedSince(received, stored, before);
        return received;
    }
    Purchase changed = stored;
    takeChanges(changed, before, after, &Purchase::status, &Purchase::supplierId, &Purchase::supplierName, &Purchase::billNo, &Purchase::amount,
                &Purchase::paidFrom, &Purchase::paidAt, &Purchase::note, &Purchase::expectedAt, &Purchase::sentAt, &Purchase::dueAt,
                &Purchase::expenseId, &Purchase::tax, &Purchase::unpaidAgain);
    // Payments from two devices add up: stored 300, and 100 raised to 250 here, gives 450. The
    // limit is the total with the amount taken just above.
    changed.paidAgainst = std::clamp(changed.paidAgainst + after.paidAgainst - before.paidAgainst, 0LL, std::max(0LL, changed.total()));
    // Lines of an order are merged by item. The loop below reads the same place in all three
    // lists, so their sizes must match.
    if (!stored.receivedAt || stored.lines.size() != after.lines.size() || before.lines.size() != after.lines.size()) {
        takeLines(changed.lines, before.lines, after.lines);
        return changed;
    }
    for (qsizetype i = 0; i < after.lines.size(); ++i)           // of a bill only more goes back
        changed.lines[i].returned = round3(changed.lines[i].returned + after.lines[i].returned - before.lines[i].returned);
    return changed;
}

QString deliveryEntryId(const QString &purchaseKey, const char *entry)
{
    // With other ids, entries booked already would no longer be found, so neither this text nor
    // the entry names may change.
    return idOf(QStringLiteral("purchase:%1:%2").arg(purchaseKey, QLatin1String(entry)));
}

qint64 nextPoNumber(const QList<Purchase> &purchases)
{
    qint64 last = 0;
    for (const Purchase &purchase : purchases)
        last = std::max(last, purchase.number.value_or(0));
    return last + 1;
}
