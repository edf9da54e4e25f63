/*
 * Turns adding, editing and cancelling an expense into operations that queueMoney queues in the
 * caller's transaction. Edits and cancellations start from the stored expense where there is one,
 * not from what the screen showed. The checks run before queueMoney, so a refused command queues
 * nothing.
 */
#include "features/money/expense_commands.h"
#include "core/errors/errors.h"
#include "features/data/operations.h"
#include "features/money/money_commands.h"
#include <QUuid>

namespace {

void check(const Expense &expense)
{
    if (expense.accountId == u"pay" && expense.supplierId.value_or(QString()).isEmpty())
        throw ValidationException(QStringLiteral("Pick the supplier first."));
    if (expense.amount < 1)
        throw ValidationException(QStringLiteral("Enter an amount above 0."));
}

// The note is clipped on a copy, so the caller's expense keeps its full text. Keys already in the
// operation, such as "op", are not replaced by the expense's fields.
JsonObject with(JsonObject operation, Expense expense)
{
    check(expense);
    expense.note = clippedNote(expense.note);
    const JsonObject fields = expense.toFields();
    operation.insert(fields.begin(), fields.end());
    return operation;
}

// It may have changed since the screen showed it. Old ones are not always on this device.
Expense current(Tx &tx, const QString &restaurantId, const Expense &shown)
{
    return expenseWith(tx, restaurantId, shown.id).value_or(shown);
}

}

QString addExpense(Tx &tx, const QString &restaurantId, Expense expense)
{
    // The caller's own id is kept so that a repeated call names the same expense.
    const QString id = expense.id.isEmpty() ? QUuid::createUuid().toString(QUuid::WithoutBraces) : expense.id;
    queueMoney(tx, restaurantId, {.operation = with({{"op", "exp"}}, expense), .id = id, .byName = expense.addedBy});
    return id;
}

void editExpense(Tx &tx, const QString &restaurantId, const Expense &shown, const Expense &edited)
{
    const Expense before = current(tx, restaurantId, shown);
    if (before.cancelled)
        throw ValidationException(QStringLiteral("This expense was cancelled."));
    // Only what differs between shown and edited is put onto the stored expense, and the checks
    // see that merged result.
    const Expense next = withChanges(before, shown, edited);
    JsonObject operation = with({{"op", "expe"}, {"exp", jsonText(before.id)}}, next);
    operation["was"] = before.toFields();            // others may change something else of it before this is sent
    // A bill can move to or from "pay", but while it stays there its supplier is fixed.
    if (before.accountId == u"pay" && next.accountId == u"pay" && before.supplierId != next.supplierId)
        throw ValidationException(QStringLiteral("Cancel this bill and add it again for the other supplier."));
    queueMoney(tx, restaurantId, {.operation = std::move(operation), .byName = edited.editedBy, .before = before});
}

void cancelExpense(Tx &tx, const QString &restaurantId, const Expense &shown, const std::optional<QString> &byName)
{
    const Expense before = current(tx, restaurantId, shown);
    // Cancelling twice does nothing, whereas editing a cancelled expense throws.
    if (before.cancelled)
        return;
    queueMoney(tx, restaurantId, {.operation = {{"op", "expx"}, {"exp", jsonText(before.id)}}, .byName = byName, .before = before});
}
