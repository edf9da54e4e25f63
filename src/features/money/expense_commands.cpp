#include "features/money/expense_commands.h"
#include "core/errors/errors.h"
#include "features/data/operations.h"
#include "features/money/money_commands.h"
#include <QUuid>

namespace {

// Only what is owed needs to say to whom.
std::optional<QString> supplierOf(const Expense &expense)
{
    if (expense.accountId != u"pay")
        return std::nullopt;
    if (!expense.supplierId || expense.supplierId->isEmpty())
        throw ValidationException(QStringLiteral("Pick the supplier first."));
    return expense.supplierId;
}

void putFields(JsonObject &operation, const Expense &expense)
{
    const auto supplier = supplierOf(expense);
    if (expense.amount < 1)
        throw ValidationException(QStringLiteral("Enter an amount above 0."));
    operation["c"] = jsonText(expense.category);
    operation["a"] = expense.amount;
    operation["ac"] = jsonText(expense.accountId);
    putTrimmed(operation, "nt", clippedNote(expense.note));
    operation["pd"] = expense.paidAt;
    operation["day"] = expense.day;
    putText(operation, "sp", supplier);
    if (!expense.isTipPayout())
        return;
    operation["st"] = Actor{expense.tipStaff->id, expense.tipStaff->name.left(60)}.toJson();
    if (expense.tipDays)
        operation["pr"] = JsonArray{expense.tipDays->first, expense.tipDays->second};
}

// It may have changed since the screen showed it. Old ones are not always on this device.
Expense current(Tx &tx, const QString &restaurantId, const Expense &shown)
{
    return expenseWith(tx, restaurantId, shown.id).value_or(shown);
}

}

QString addExpense(Tx &tx, const Clock &clock, const QString &restaurantId, Expense expense)
{
    const QString id = expense.id.isEmpty() ? QUuid::createUuid().toString(QUuid::WithoutBraces) : expense.id;
    JsonObject operation{{"op", "exp"}};
    putFields(operation, expense);
    queueMoney(tx, clock, restaurantId, {.operation = std::move(operation), .id = id, .byName = expense.addedBy});
    return id;
}

void editExpense(Tx &tx, const Clock &clock, const QString &restaurantId, const Expense &shown, Expense edited)
{
    const Expense before = current(tx, restaurantId, shown);
    if (before.cancelled)
        throw ValidationException(QStringLiteral("This expense was cancelled."));
    edited.tipStaff = before.tipStaff;
    edited.tipDays = before.tipDays;
    JsonObject operation{{"op", "expe"}, {"exp", jsonText(before.id)}};
    putFields(operation, edited);
    if (before.accountId == u"pay" && edited.accountId == u"pay" && before.supplierId != edited.supplierId)
        throw ValidationException(QStringLiteral("Cancel this bill and add it again for the other supplier."));
    queueMoney(tx, clock, restaurantId, {.operation = std::move(operation), .byName = edited.editedBy, .before = before});
}

void cancelExpense(Tx &tx, const Clock &clock, const QString &restaurantId, const Expense &shown, const std::optional<QString> &byName)
{
    const Expense before = current(tx, restaurantId, shown);
    if (before.cancelled)
        return;
    queueMoney(tx, clock, restaurantId, {.operation = {{"op", "expx"}, {"exp", jsonText(before.id)}}, .byName = byName, .before = before});
}
