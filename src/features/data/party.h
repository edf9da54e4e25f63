#pragma once
// Customers and suppliers alike: money operations save and delete their records, and only they change the balance.
#include "core/json/json.h"

template <class Party>
Party partyFromRow(const QString &id, const JsonObject &row)
{
    return Party::fromData(id, groupAt(row, "data"), wholeAt(row, "bal").value_or(0), wholeAt(row, "n").value_or(0), flagAt(row, "del"));
}

template <class Party>
JsonObject partyToRow(const Party &party)
{
    JsonObject row{{"data", party.toData()}, {"bal", party.balance}, {"n", party.entries}};
    putFlag(row, "del", party.deleted);
    return row;
}

// `kind` names the record in an operation, `effect` what the operation does to its balance. Gives nothing when there
// still is no record: an operation that doesn't concern it makes none.
template <class Party>
std::optional<Party> applyMoneyOpToParty(std::string_view kind, std::string_view effect, const QString &id, std::optional<Party> party,
                                         const JsonObject &operation)
{
    const std::string name = textAt(operation, "op").value_or(QString()).toStdString();
    const bool isOnThis = textAt(operation, kind) == id;
    const JsonObject *data = objectAt(operation, "data");
    if (name == kind && isOnThis && data) {
        if (party && party->deleted)
            return party;   // and stays it, whatever else the operation says
        party = Party::fromData(id, *data, party ? party->balance : 0, party ? party->entries : 0);
    }
    if (name == std::string(kind) + 'd' && isOnThis && party && party->entries == 0)
        party->deleted = true;

    const JsonArray &change = elementsOf(memberOf(operation, effect));
    if (change.size() == 2 && textOf(change[0]) == id && change[1].is_number()) {
        if (!party)                                          // whose record another device has yet to send
            party = Party::fromData(id, {{"n", jsonText(id)}});
        party->balance += wholeOf(change[1]).value_or(0);
        ++party->entries;
        party->deleted = false;                              // somebody sold to them before hearing of it: nobody would see what they owe
    }
    return party;
}
