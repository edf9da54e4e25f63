/*
 * Makes changes to a restaurant's menu, stock and money inside the caller's transaction. A change
 * made here is checked, stamped with a time, put into the outbox and then applied to the stored
 * records, so that both happen or neither does. The apply functions are the second half alone, for
 * operations that are queued already. Money operations get their effects worked out before they
 * are queued, and the records are then changed from those effects.
 */
#include "features/data/operations.h"
#include "core/db/server_clock.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/data_sync.h"
#include "features/data/records.h"
#include "features/menu/menu_models.h"
#include "features/menu/menu_patch.h"
#include <QUuid>
#include <algorithm>

namespace {

QString newId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

// Some acts have the same id each time. That of a first try may still be here, refused together with another change.
QString idFor(Tx &tx, const QString &restaurantId, const std::optional<QString> &id)
{
    if (!id)
        return newId();
    // The refused row still holds this id, so it is given up before the same id is queued again.
    for (const OutboxRow &refused : refusedWithOthers(tx, restaurantId))
        if (refused.id == id)
            giveUp(tx, refused);
    return *id;
}

void queue(Tx &tx, const QString &restaurantId, const char *kind, const QString &id, const JsonObject &operation,
           const std::optional<QString> &goesWith = {})
{
    addToOutbox(tx, {.id = id, .restaurantId = restaurantId, .kind = kind, .docId = goesWith.value_or(kind), .op = "patch",
                     .data = writeJson(operation), .createdAt = tx.clock().milliseconds()});
}

void applyToExpense(Tx &tx, const QString &restaurantId, const JsonObject &operation, const std::optional<QString> &byName)
{
    // An operation "exp" is the expense itself, so the expense's id is the operation's own; others
    // name it in "exp". The "id" must therefore be in the operation before it comes here.
    const auto id = textAt(operation, textAt(operation, "op") == u"exp" ? "id" : "exp");
    if (!id)
        return;
    const auto row = getDoc(tx, restaurantId, "exp", *id);
    const auto stored = row ? std::optional(parseJsonObject(row->data)) : std::nullopt;
    if (const auto changed = applyExpenseOp(stored, operation, byName))
        putDoc(tx, restaurantId, "exp", *id, writeJson(*changed));
}

}

void changeMenu(Tx &tx, const QString &restaurantId, const JsonObject &patch)
{
    changeMenuBy(tx, restaurantId, {patch});
}

void changeMenuBy(Tx &tx, const QString &restaurantId, const QList<JsonObject> &patches)
{
    // Carried from patch to patch, so that each "was" holds what the patch before it left. If a
    // price goes from 100 to 120 and then to 150, the second "was" is 120. A bad patch throws when
    // earlier ones may be queued already, so the transaction must not be committed then.
    JsonObject menu = storedMenu(tx, restaurantId);
    for (const JsonObject &patch : patches) {
        if (const auto problem = menuPatchProblem(patch))
            throw ValidationException("Menu: " + *problem + '.');
        queue(tx, restaurantId, "menu", newId(), {{"at", stampNow(tx)}, {"patch", patch}, {"was", replacedBy(patch, menu)}});
        menu = applyMenuPatch(std::move(menu), patch);
    }
    if (!patches.isEmpty())
        putDoc(tx, restaurantId, "menu", "menu", writeJson(menu));
}

void queueStock(Tx &tx, const QString &restaurantId, const std::vector<JsonObject> &operations, const std::optional<QString> &id,
                const std::optional<QString> &goesWith)
{
    const qint64 at = stampNow(tx);
    for (JsonObject operation : operations) {
        // Leaves an "at" that the operation already has, since emplace doesn't overwrite.
        operation.emplace("at", at);
        queue(tx, restaurantId, "stock", idFor(tx, restaurantId, id), operation, goesWith);
        applyStock(tx, restaurantId, operation);
    }
}

void queueMoney(Tx &tx, const QString &restaurantId, const MoneyOp &op)
{
    const QString id = idFor(tx, restaurantId, op.id);
    JsonObject operation = withMoneyEffects(op.operation, op.before, op.undone);
    for (const MoneyLine &line : MoneyLine::listFrom(memberOf(operation, "fx")))
        if (std::max(line.paise, -line.paise) > largestProduct)      // the server refuses it, and a few of them would turn a balance round
            throw ValidationException(QStringLiteral("This amount is larger than any restaurant’s money."));
    operation.emplace("at", stampNow(tx));
    queue(tx, restaurantId, "money", id, operation, op.goesWith);
    // Added after queueing, as the outbox row has the id in its own column and operationIn puts it
    // back. applyToExpense needs it here.
    operation["id"] = jsonText(id);
    applyMoney(tx, restaurantId, operation, op.byName);
}

void applyToMenu(Tx &tx, const QString &restaurantId, const JsonObject &patch)
{
    putDoc(tx, restaurantId, "menu", "menu", writeJson(applyMenuPatch(storedMenu(tx, restaurantId), patch)));
}

void applyStock(Tx &tx, const QString &restaurantId, const JsonObject &operation)
{
    applyTo<InventoryItem>(tx, restaurantId, operation);
}

void applyMoney(Tx &tx, const QString &restaurantId, const JsonObject &operation, const std::optional<QString> &byName)
{
    applyTo<MoneyAccount>(tx, restaurantId, operation);
    applyTo<Supplier>(tx, restaurantId, operation);
    applyTo<Customer>(tx, restaurantId, operation);
    applyToExpense(tx, restaurantId, operation, byName);
}

JsonObject operationIn(const OutboxRow &row)
{
    JsonObject operation{{"id", jsonText(row.id)}};
    const JsonObject data = parseJsonObject(row.data);
    // Inserting a range keeps the keys that are there, so the row's id wins over an "id" within
    // the data.
    operation.insert(data.begin(), data.end());
    return operation;
}

JsonObject storedMenu(Tx &tx, const QString &restaurantId)
{
    const auto row = getDoc(tx, restaurantId, "menu", "menu");
    return row ? parseJsonObject(row->data) : Menu::emptyJson();
}

std::optional<Expense> expenseWith(Tx &tx, const QString &restaurantId, const QString &id)
{
    const auto row = getDoc(tx, restaurantId, "exp", id);
    return row ? std::optional(Expense::fromRow(id, parseJsonObject(row->data), row->seq > 0)) : std::nullopt;
}
