/*
 * Checks money entries and account changes and hands them to queueMoney as operations. Hand-made
 * entries go from enterMoney through recordMoney or transfer to recordTxn, and bill payments reach
 * it through recordPayment. An amount's sign carries its direction: above 0 goes into an account,
 * below 0 out of it. The accounts "credit" and "pay" need a customer or a supplier beside them.
 */
#include "features/money/money_commands.h"
#include "core/db/outbox.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "features/account/account.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include <QUuid>
#include <algorithm>

static bool isNamed(const std::optional<QString> &id)
{
    return id && !id->isEmpty();
}

// Both checks come before anything is built or queued. Commands for customers and suppliers rely
// on them too, so an empty id is refused here.
void recordTxn(Tx &tx, const QString &restaurantId, TxnType type, const std::vector<MoneyLine> &lines, const TxnDetails &details)
{
    if (hasLineOn("credit", lines) && !isNamed(details.customerId))
        throw ValidationException(QStringLiteral("Pick the customer this goes on before using Credit."));
    if (hasLineOn("pay", lines) && !isNamed(details.supplierId))
        throw ValidationException(QStringLiteral("Pick the supplier first."));

    JsonObject operation{{"op", "txn"}, {"t", jsonText(txnTypeCode(type))}, {"l", jsonList(lines)}};
    putTrimmed(operation, "nt", clippedNote(details.note));
    putText(operation, "ref", details.ref);
    if (details.at)
        operation["at"] = *details.at;
    // Credit lines of +500 and -500 still need a customer above, but change nothing that is owed,
    // so the customer isn't sent. For "pay", one line is enough to send the supplier.
    if (sumOn("credit", lines) != 0)
        putText(operation, "cu", details.customerId);
    if (hasLineOn("pay", lines))
        putText(operation, "sp", details.supplierId);
    queueMoney(tx, restaurantId, {.operation = std::move(operation), .id = details.id, .goesWith = details.goesWith});
}

QString clippedNote(const QString &note)
{
    return note.trimmed().left(80);
}

void saveAccount(Tx &tx, const QString &restaurantId, const MoneyAccount &account, qint64 opening)
{
    JsonObject operation{{"op", "acc"}, {"acc", jsonText(account.id)}, {"data", account.toData()}};
    // Only an account without a stored document sends its opening balance; a later save ignores
    // the argument.
    if (!getDoc(tx, restaurantId, RecordKind<MoneyAccount>::name, account.id))
        putWhole(operation, "open", opening);
    else if (const auto stored = recordWith<MoneyAccount>(tx, restaurantId, account.id))
        operation["was"] = stored->toData();         // others may change something else of it before this is sent
    queueMoney(tx, restaurantId, {std::move(operation)});
}

QString addAccount(Tx &tx, const QString &restaurantId, MoneyAccount account, qint64 opening)
{
    // The id must be set before saving, since it names both the document and the operation.
    account.id = ShortIds::createUnused([known = allRecords<MoneyAccount>(tx, restaurantId)](const QString &id) { return known.contains(id); });
    saveAccount(tx, restaurantId, account, opening);
    return account.id;
}

void editAccount(Tx &tx, const QString &restaurantId, const QString &accountId, const MoneyAccount &before, const MoneyAccount &after)
{
    const auto stored = recordWith<MoneyAccount>(tx, restaurantId, accountId);
    if (!stored || stored->deleted)
        throw ValidationException(QStringLiteral("This account was deleted."));
    // An edit that changes nothing queues nothing. The changes go onto the stored account, so a
    // newer value in a field that the user left alone survives.
    if (const MoneyAccount changed = withChanges(*stored, before, after); changed != *stored)
        saveAccount(tx, restaurantId, changed);
}

void deleteAccount(Tx &tx, const QString &restaurantId, const QString &accountId)
{
    const auto stored = recordWith<MoneyAccount>(tx, restaurantId, accountId);
    // An account that isn't stored here passes this check, and its deletion is still queued.
    if (stored && stored->entries > 0)
        throw ValidationException(QStringLiteral("This account has entries, so it can only be archived."));
    queueMoney(tx, restaurantId, {{{"op", "del"}, {"acc", jsonText(accountId)}}});
}

void recordMoney(Tx &tx, const QString &restaurantId, const QString &accountId, qint64 paise, const QString &note)
{
    // The sign chooses the type, so callers pass money spent as a negative amount.
    recordTxn(tx, restaurantId, paise > 0 ? TxnType::MoneyIn : TxnType::MoneyOut, {{accountId, paise}}, {.note = note});
}

void transfer(Tx &tx, const QString &restaurantId, const QString &fromId, const QString &toId, qint64 paise, const QString &note)
{
    // The two lines add up to 0: moving 500 takes 500 from one account and gives 500 to the other.
    recordTxn(tx, restaurantId, TxnType::Transfer, {{fromId, -paise}, {toId, paise}}, {.note = note});
}

void enterMoney(Tx &tx, const QString &restaurantId, const MoneyEntry &entry)
{
    // Checked before the mode is looked at, because the sign is added below: 500 with the mode for
    // money out becomes -500.
    if (entry.paise < 1)
        throw ValidationException(QStringLiteral("Enter an amount above 0."));
    if (entry.mode != MoneyEntryMode::Transfer)
        recordMoney(tx, restaurantId, entry.accountId, entry.mode == MoneyEntryMode::MoneyIn ? entry.paise : -entry.paise, entry.note);
    else if (entry.toId.isEmpty() || entry.toId == entry.accountId)
        throw ValidationException(QStringLiteral("Choose two different accounts."));
    else
        transfer(tx, restaurantId, entry.accountId, entry.toId, entry.paise, entry.note);
}

void recordPayment(Tx &tx, const QString &restaurantId, const Payments &payments, const BillEntry &bill)
{
    std::vector<MoneyLine> lines;
    // Cash 300 and card 0 leave a single line. If nothing is left, as for a bill without payments,
    // no entry is made.
    for (const Payment &payment : payments)
        if (payment.amount != 0)
            lines.push_back({.accountId = payment.account, .paise = payment.amount});
    if (lines.empty())
        return;
    // The first line left decides between sale and refund for the whole entry.
    recordTxn(tx, restaurantId, lines.front().paise < 0 ? TxnType::Refund : TxnType::Sale, lines,
              {.note = bill.note, .customerId = bill.customerId, .ref = bill.billId, .id = bill.id, .goesWith = bill.goesWith, .at = bill.at});
}

// Looks through the money changes still waiting to be sent, as the entry itself may not show yet
// that a reversal is on its way.
static bool isBeingReversed(Tx &tx, const QString &restaurantId, const QString &entryId)
{
    return std::ranges::any_of(pendingChangesOf(tx, restaurantId, {"money"}), [&](const OutboxRow &row) {
        const JsonObject operation = parseJsonObject(row.data);
        return textAt(operation, "op") == u"rev" && textAt(operation, "txn") == entryId;
    });
}

QString reverse(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const MoneyTxn &entry)
{
    if (!restaurant.canSeeAccounts())
        throw ValidationException(QStringLiteral("You do not have permission to reverse entries. Ask the owner."));
    // Stops a second reversal of the same entry while the first is still queued.
    if (!entry.canReverse() || isBeingReversed(tx, restaurantId, entry.id))
        throw ValidationException(QStringLiteral("This entry cannot be reversed."));
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // The whole entry goes along as undone, while the operation itself names only its id.
    queueMoney(tx, restaurantId, {.operation = {{"op", "rev"}, {"txn", jsonText(entry.id)}}, .id = id, .undone = entry});
    return id;
}
