/*
 * Works out what an operation does to the balances and applies that to accounts. withMoneyEffects
 * comes first: it derives the booked lines and writes them into the operation as "fx", with the
 * share of a customer in "fxc" and of a supplier in "fxs". The functions that list the concerned
 * ids and the one that updates an account then read those fields, so they miss the effects of an
 * operation that hasn't been through it. A line below 0 takes money out of its account.
 */
#include "features/data/money_effects.h"
#include "features/data/changed_fields.h"
#include <algorithm>

namespace {

using Lines = std::vector<MoneyLine>;

Lines linesOfEdit(const JsonObject &operation, const Expense &before)
{
    const QString account = textAt(operation, "ac").value_or(QString());
    const qint64 amount = wholeAt(operation, "a").value_or(0);
    // When the account changes, the old one gets its full amount back and the new one pays the new
    // amount: 500 from "cash" changed to 700 from "bank" gives cash +500 and bank -700.
    if (account != before.accountId)
        return {{before.accountId, before.amount}, {account, -amount}};
    // On the same account one line with the difference is enough: 500 raised to 700 gives -200.
    // Without a change of amount there is no line, even if the note or category differs.
    return amount == before.amount ? Lines{} : Lines{{account, before.amount - amount}};
}

Lines negated(Lines lines)
{
    for (MoneyLine &line : lines)
        line.paise = -line.paise;
    return lines;
}

Lines linesOf(const JsonObject &operation, const std::optional<Expense> &before, const std::optional<MoneyTxn> &undone)
{
    const QString name = textAt(operation, "op").value_or(QString());
    if (name == u"txn")
        return MoneyLine::listFrom(memberOf(operation, "l"));
    // Undoing books the opposite of each line, so the two transactions add up to 0 on every
    // account they touch. If the undone transaction isn't known, no lines come of it.
    if (name == u"rev" && undone)
        return negated(undone->lines);
    if (name == u"exp")
        return {{textAt(operation, "ac").value_or(QString()), -wholeAt(operation, "a").value_or(0)}};
    // Edits and cancellations need the expense as it was before the operation. Given the changed
    // one, an edit would find no difference.
    if (name == u"expe" && before)
        return linesOfEdit(operation, *before);
    if (name == u"expx" && before)
        return {{before->accountId, before->amount}};

    // An opening balance comes with the operation that saves an account, customer or supplier. One
    // of 0 books nothing and so adds no entry.
    const qint64 opening = wholeAt(operation, "open").value_or(0);
    if (opening != 0 && name == u"acc")
        return {{textAt(operation, "acc").value_or(QString()), opening}};
    if (opening != 0 && name == u"cus")
        return {{QStringLiteral("credit"), opening}};
    // Debts to suppliers are below 0 on "pay", so an opening due of 1000 is booked as -1000.
    if (opening != 0 && name == u"sup")
        return {{QStringLiteral("pay"), -opening}};
    return {};
}

// The first of these that names somebody.
std::optional<QString> firstOf(std::initializer_list<std::optional<QString>> names)
{
    const auto found = std::ranges::find_if(names, [](const auto &name) { return name.has_value(); });
    return found == names.end() ? std::nullopt : *found;
}

// An effect is a pair: whom it concerns, and by how much.
std::optional<QString> concernedBy(const JsonObject &operation, std::string_view effect)
{
    const JsonArray &pair = elementsOf(memberOf(operation, effect));
    return pair.empty() ? std::nullopt : textOf(pair[0]);
}

QStringList listOf(const std::optional<QString> &id)
{
    return id ? QStringList{*id} : QStringList();
}

}

JsonObject withMoneyEffects(JsonObject operation, const std::optional<Expense> &before, const std::optional<MoneyTxn> &undone)
{
    // These fields are removed before anything is derived, so even an operation without lines
    // leaves without the values it came with.
    for (const char *claimed : {"fx", "fxc", "fxs"})         // whoever sends it doesn't decide
        operation.erase(claimed);
    const Lines lines = linesOf(operation, before, undone);
    if (lines.empty())
        return operation;
    operation["fx"] = jsonList(lines);

    // The customer may be the one being saved, the one a transaction names, or the one of the
    // undone transaction, as an undo need not name anybody itself.
    const auto customer = firstOf({textAt(operation, "cus"), textAt(operation, "cu"), undone ? undone->customer : std::nullopt});
    if (const qint64 credit = sumOn("credit", lines); customer && credit != 0)
        operation["fxc"] = JsonArray{jsonText(*customer), credit};
    // The earlier expense comes last, for when the operation no longer names the supplier. If 500
    // owed to S is changed to "cash", "pay" gets +500 and "fxs" becomes S with -500.
    const auto supplier = firstOf({textAt(operation, "sup"), textAt(operation, "sp"), undone ? undone->supplierId : std::nullopt,
                                   before ? before->supplierId : std::nullopt});
    if (supplier && hasLineOn("pay", lines))
        operation["fxs"] = JsonArray{jsonText(*supplier), -sumOn("pay", lines)};
    return operation;
}

qint64 sumOn(const QString &accountId, const Lines &lines)
{
    qint64 sum = 0;
    for (const MoneyLine &line : lines)
        sum += line.accountId == accountId ? line.paise : 0;
    return sum;
}

bool hasLineOn(const QString &accountId, const Lines &lines)
{
    return std::ranges::find(lines, accountId, &MoneyLine::accountId) != lines.end();
}

QStringList accountIdsOf(const JsonObject &operation)
{
    // A saved or deleted account is named in "acc" even when no money moves. With an opening
    // balance it is in "fx" as well, hence the removal of duplicates.
    QStringList ids = listOf(textAt(operation, "acc"));
    for (const MoneyLine &line : MoneyLine::listFrom(memberOf(operation, "fx")))
        ids << line.accountId;
    ids.removeDuplicates();
    return ids;
}

QStringList customerIdsOf(const JsonObject &operation)
{
    // Whoever is being saved goes before whoever the effect names, and at most one id results.
    return listOf(firstOf({textAt(operation, "cus"), concernedBy(operation, "fxc")}));
}

QStringList supplierIdsOf(const JsonObject &operation)
{
    return listOf(firstOf({textAt(operation, "sup"), concernedBy(operation, "fxs")}));
}

MoneyAccount withChanges(MoneyAccount stored, const MoneyAccount &before, const MoneyAccount &after)
{
    using M = MoneyAccount;
    // Balance, entries and deleted are left out, since they come from bookings and deletions and
    // not from the edit form.
    takeChanges(stored, before, after, &M::kind, &M::name, &M::provider, &M::handle, &M::bank, &M::network, &M::lastFour, &M::limit, &M::order,
                &M::archived, &M::user);
    return stored;
}

std::optional<MoneyAccount> applyMoneyOpToAccount(const QString &id, std::optional<MoneyAccount> account, const JsonObject &operation)
{
    const auto name = textAt(operation, "op");
    const bool isOnThis = textAt(operation, "acc") == id;
    // New data replaces the entered fields only. Balance and entries are carried over by hand
    // because fromData doesn't read them, and a rename would otherwise reset them to 0.
    const auto replaceBy = [&](const JsonObject &data) {
        MoneyAccount next = MoneyAccount::fromData(id, data);
        next.balance = account ? account->balance : 0;
        next.entries = account ? account->entries : 0;
        account = std::move(next);
    };
    // This goes before the lines, so that a new account exists when its opening balance is booked:
    // with 1000 it ends at balance 1000 and one entry.
    if (const JsonObject *data = objectAt(operation, "data"); name == u"acc" && isOnThis && data)
        replaceBy(*data);
    // An account with bookings can't be deleted, because its history still needs it. The operation
    // then changes nothing.
    if (name == u"del" && isOnThis && account && account->entries == 0)
        account->deleted = true;
    for (const MoneyLine &line : MoneyLine::listFrom(memberOf(operation, "fx"))) {
        if (line.accountId != id)
            continue;
        // Money can arrive for an account that this device hasn't heard of yet. It is created
        // without data, so its id serves as the name until the data comes.
        if (!account)
            replaceBy({});
        account->balance += line.paise;
        ++account->entries;
        account->deleted = false;            // whoever moved this money had not heard of it
    }
    return account;
}
