/*
 * Turns a queued money operation into a ledger entry marked as pending. The operation's name
 * decides the entry's type and, for edits and cancellations, its note; its effects give the lines
 * and whose money it is. An operation of unknown type, or one without money lines, gives no entry.
 */
#include "features/data/pending_txn.h"

namespace {

// Only a "txn" brings a type code of its own, in "t". For the others the type follows from the
// name, and an unknown name or code gives nothing.
std::optional<TxnType> typeOf(const JsonObject &operation)
{
    const QString name = textAt(operation, "op").value_or(QString());
    if (name == u"txn")
        return txnTypeFromCode(textAt(operation, "t").value_or(QString()));
    if (name == u"acc" || name == u"cus" || name == u"sup")
        return TxnType::Open;
    if (name == u"exp" || name == u"expe")
        return TxnType::Expense;
    if (name == u"rev" || name == u"expx")
        return TxnType::Reversal;
    return std::nullopt;
}

// A supplier's bill is an expense, too.
std::optional<QString> noteOf(const JsonObject &operation)
{
    const auto name = textAt(operation, "op");
    if (name == u"expe")
        return textAt(operation, "sp") ? QStringLiteral("Edited bill") : QStringLiteral("Edited expense");
    if (name == u"expx")
        return arrayAt(operation, "fxs") ? QStringLiteral("Cancelled bill") : QStringLiteral("Cancelled expense");
    return textAt(operation, "nt");
}

// The effect is a pair that begins with the party's id. An array of any other size names nobody.
std::optional<QString> partyIn(const JsonObject &operation, std::string_view effect)
{
    const JsonArray &pair = elementsOf(memberOf(operation, effect));
    return pair.size() == 2 ? textOf(pair[0]) : std::nullopt;
}

}

std::optional<MoneyTxn> pendingTxn(const QString &id, const JsonObject &operation)
{
    const auto type = typeOf(operation);
    std::vector<MoneyLine> lines = MoneyLine::listFrom(memberOf(operation, "fx"));
    if (!type || lines.empty())
        return std::nullopt;
    // The time is "pd" where that is given, else "at", else 0.
    return MoneyTxn{
        .id = id,
        .type = *type,
        .at = wholeAt(operation, "pd").value_or(wholeAt(operation, "at").value_or(0)),
        .lines = std::move(lines),
        .ref = textAt(operation, "txn"),         // what a reversal undoes
        .note = noteOf(operation),
        .category = textAt(operation, "c"),
        .customer = partyIn(operation, "fxc"),
        .supplierId = partyIn(operation, "fxs"),
        .pending = true,
    };
}

// The notes are compared word for word with what noteOf writes, so a new wording there is needed
// here, too.
bool undoesExpense(const std::optional<QString> &category, const std::optional<QString> &note)
{
    return category || note == u"Cancelled expense" || note == u"Cancelled bill" || note == u"Edited expense";
}
