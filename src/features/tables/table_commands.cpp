#include "features/tables/table_commands.h"
#include "core/errors/errors.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/orders/moved_guests.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_operations.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include <algorithm>

namespace {

// Whoever does one of these has to know when it comes to nothing.
const QStringList mustHold{"move", "merge", "unmerge", "rm", "cancel", "close"};

QList<BillLine> takenOff(const JsonObject &removal)
{
    QList<BillLine> lines;
    for (const Json &item : elementsOf(removal.if_contains("items")))
        if (const JsonArray &pair = elementsOf(&item); pair.size() == 2)
            lines << BillLine{.id = anyText(&pair[0]), .dishId = {}, .name = {}, .qty = numberOf(pair[1]).value_or(0)};
    return lines;
}

}

// An order is known by its first entry, which another order takes over with the others.
bool Guests::have(const RunOrder &running) const
{
    const auto isFirst = [this](const auto &entry) { return entry.at == order && entry.by.id == openedBy; };
    return (running.no == order && running.by.id == openedBy) || std::ranges::any_of(running.kots, isFirst) || std::ranges::any_of(running.held, isFirst);
}

QString tableOf(const Guests &guests, const TableStates &tables)
{
    const auto areAt = [&guests](const TableState &state) {
        const auto *running = std::get_if<RunningTable>(&state);
        return running && guests.have(running->order);
    };
    const auto seen = tables.constFind(guests.table);
    if (seen != tables.constEnd() && areAt(*seen))
        return guests.table;
    const auto found = std::find_if(tables.constBegin(), tables.constEnd(), areAt);
    return found == tables.constEnd() ? QString() : found.key();
}

static bool hasBills(Tx &tx, const QString &restaurantId, const JsonObject &order)         // that hold
{
    const auto running = RunOrder::fromJson(order);
    QStringList ids;
    if (running && running->printed)
        ids << running->printed->billId;
    for (const PartBill &part : running ? running->parts : QList<PartBill>())
        ids << part.billId;
    return std::ranges::any_of(ids, [&](const QString &id) {
        const auto bill = storedBill(tx, restaurantId, id);
        return !bill || bill->status != BillStatus::Voided;
    });
}

std::optional<QString> notToMerge(Tx &tx, const QString &restaurantId, const JsonObject &tables, const JsonObject &merge)
{
    const std::string into = textAt(merge, "doc").value_or(QString()).toStdString();
    for (const Json &value : elementsOf(merge.if_contains("with"))) {
        const QString id = anyText(&value);
        const JsonObject &order = groupAt(tables, id.toStdString());
        const auto main = textAt(order, "to");
        if (hasBills(tx, restaurantId, order) || (main && main->toStdString() != into))
            return id;
    }
    return std::nullopt;
}

std::optional<QString> openBillOf(Tx &tx, const QString &restaurantId, const JsonObject &order)
{
    const auto running = RunOrder::fromJson(order);
    const auto bill = running && running->printed ? storedBill(tx, restaurantId, running->printed->billId) : std::nullopt;
    return bill && bill->status != BillStatus::Voided ? std::optional(bill->number) : std::nullopt;
}

// What was taken off a bill that is cancelled isn't due once its guests have joined others, either.
static void keepLeftOut(Tx &tx, const Clock &clock, const QString &restaurantId, const RunOrder &into, const TableStates &tables, const JsonArray &joining)
{
    const QString kitchen = DocKind::kitchenStatus, key = lessKey(QString::number(into.no));
    JsonObject left = groupAt(boardDocNow(tx, clock, restaurantId, kitchen, key), "q");
    const JsonObject before = left;
    const auto takeFrom = [&](const QString &id) {
        const JsonObject less = boardDocNow(tx, clock, restaurantId, kitchen, lessKey(id));
        for (const auto &line : groupAt(less, "q"))
            left[line.key()] = line.value();
    };
    for (const Json &id : joining) {
        const RunOrder *other = orderAt(anyText(&id), tables);
        if (!other)
            continue;
        takeFrom(QString::number(other->no));
        if (other->printed)
            takeFrom(other->printed->billId);
    }
    if (left != before)
        queueOrderChange(tx, clock, restaurantId, {.kind = kitchen, .op = QStringLiteral("put"), .docId = key, .details = {{"data", {{"at", clock.milliseconds()}, {"q", std::move(left)}}}}});
}

QString changeTable(Tx &tx, const Clock &clock, const QString &restaurantId, const Guests &guests, const JsonObject &operation, const Actor &actor)
{
    const JsonObject before = runningDocuments(tx, clock, restaurantId);
    const TableStates tables = tablesIn(before, tx, restaurantId, &clock);
    const QString table = tableOf(guests, tables);
    if (table.isEmpty())
        throw ValidationException(guestsHaveLeft());
    const RunOrder order = std::get<RunningTable>(tables[table]).order;
    if (order.no != guests.order)            // they have joined others, of whom the person doesn't know
        throw ValidationException(guestsHaveLeft());
    JsonObject command = operation;
    command["ro"] = guests.order;
    JsonObject applied = command;
    applied["doc"] = jsonText(table);
    const QString op = needText(command, "op");
    const auto nameOf = [&](const QString &id) { return floorNow(tx, clock, restaurantId).nameOf(id); };
    if (const auto other = op == u"merge" ? notToMerge(tx, restaurantId, before, applied) : std::nullopt)
        throw ValidationException(nameOf(*other) + " was billed, split or merged on another device. It can't be merged any more.");
    if (const auto bill = op == u"cancel" ? openBillOf(tx, restaurantId, groupAt(before, table.toStdString())) : std::nullopt)
        throw ValidationException("Bill " + *bill + " was printed for this table. Cancel it in Orders first, then cancel the order.");
    if (op == u"rm" && !std::get<RunningTable>(tables[table]).order.hasUnbilled(takenOff(command)))
        throw ValidationException(itemsHaveGone());
    if (op == u"rm")
        applied["items"] = command["items"] = removalFrom(groupAt(before, table.toStdString()), order, elementsOf(command.if_contains("items")));
    if (op == u"cancel")
        command["was"] = orderedLines(groupAt(before, table.toStdString()));
    JsonObject after = before;
    applyRunOpLocally(after, applied, clock.seconds(), actor);
    if (after != before) {
        if (op == u"merge")
            keepLeftOut(tx, clock, restaurantId, order, tables, elementsOf(command.if_contains("with")));
        return queueTableCommand(tx, clock, restaurantId, table, std::move(command), actor);
    }
    if (op == u"move")
        throw ValidationException(nameOf(textAt(command, "to").value_or(QString())) + " is no longer free.");
    if (mustHold.contains(op))
        throw ValidationException(guestsHaveLeft());
    return {};
}
