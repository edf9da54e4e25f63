/*
 * Moves a supplier between its short-keyed JSON and the struct, and works out what an edit or a
 * money operation makes of one. What people enter goes through fromData and toData, while balance,
 * entries and the deleted mark come in as arguments and are left out of toData. Rows and money
 * operations are handed to the party helpers.
 */
#include "features/data/supplier.h"
#include "features/data/changed_fields.h"
#include "features/data/party.h"

static std::optional<QString> inCapitals(const std::optional<QString> &text)
{
    return text ? std::optional(text->toUpper()) : text;
}

Supplier Supplier::fromData(const QString &id, const JsonObject &data, qint64 balance, qint64 entries, bool deleted)
{
    return {
        .id = id,
        .name = textAt(data, "n").value_or(QString()),
        .contactPerson = textAt(data, "cp"),
        .phone = textAt(data, "ph"),
        .email = textAt(data, "em"),
        .address = textAt(data, "ad"),
        .gstin = textAt(data, "gs"),
        .upi = textAt(data, "upi"),
        .pan = textAt(data, "pan"),
        .termsDays = wholeAt(data, "tm").value_or(0),
        .tdsRate = wholeAt(data, "td").value_or(0),
        .note = textAt(data, "nt"),
        .archived = flagAt(data, "ar"),
        .balance = balance,
        .entries = entries,
        .deleted = deleted,
    };
}

Supplier Supplier::fromRow(const QString &id, const JsonObject &row)
{
    return partyFromRow<Supplier>(id, row);
}

JsonObject Supplier::toData() const
{
    JsonObject data{{"n", jsonText(name.trimmed())}};
    putTrimmed(data, "cp", contactPerson);
    putTrimmed(data, "ph", phone);
    putTrimmed(data, "em", email);
    putTrimmed(data, "ad", address);
    // Capitals are made on the way out, so a supplier in memory may still hold the small letters
    // somebody typed.
    putTrimmed(data, "gs", inCapitals(gstin));
    putTrimmed(data, "upi", upi);
    // A negative term or rate is kept as 0, which is also what fromData makes of a missing one.
    putWhole(data, "tm", std::max(0LL, termsDays));
    putWhole(data, "td", std::max(0LL, tdsRate));
    putTrimmed(data, "pan", inCapitals(pan));
    putTrimmed(data, "nt", note);
    putFlag(data, "ar", archived);
    return data;
}

JsonObject Supplier::toRow() const
{
    return partyToRow(*this);
}

std::optional<Supplier> applyMoneyOpToSupplier(const QString &id, std::optional<Supplier> supplier, const JsonObject &operation)
{
    return applyMoneyOpToParty("sup", "fxs", id, std::move(supplier), operation);
}

Supplier withChanges(Supplier stored, const Supplier &before, const Supplier &after)
{
    // Balance, entries and the deleted mark stay as stored because they aren't listed. A new field
    // that people enter has to join this list, or its edits are lost.
    takeChanges(stored, before, after, &Supplier::name, &Supplier::contactPerson, &Supplier::phone, &Supplier::email, &Supplier::address,
                &Supplier::gstin, &Supplier::upi, &Supplier::pan, &Supplier::termsDays, &Supplier::tdsRate, &Supplier::note, &Supplier::archived);
    return stored;
}
