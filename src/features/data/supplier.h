#pragma once
// Somebody the restaurant buys from, with what it owes them.
#include "core/json/json.h"

struct Supplier {
    QString id, name = {};
    std::optional<QString> contactPerson = {}, phone = {}, email = {}, address = {};
    std::optional<QString> gstin = {}, upi = {}, pan = {};
    qint64 termsDays = 0;                    // until a bill is due; 0: on receipt
    qint64 tdsRate = 0;                      // in hundredths of a percent
    std::optional<QString> note = {};
    bool archived = false;                   // no longer offered

    // Only money operations change these.
    qint64 balance = 0;                      // owed to the supplier; below 0 they hold an advance
    qint64 entries = 0;                      // a supplier with entries is never deleted
    bool deleted = false;

    static Supplier fromData(const QString &id, const JsonObject &data, qint64 balance = 0, qint64 entries = 0, bool deleted = false);
    static Supplier fromRow(const QString &id, const JsonObject &row);
    JsonObject toData() const;               // tidied: trimmed, and without what is blank
    JsonObject toRow() const;
    bool operator==(const Supplier &) const = default;
};

Supplier withChanges(Supplier stored, const Supplier &before, const Supplier &after);   // of what people enter

// What a money operation of the restaurant makes of this supplier. Nothing when there still is none.
std::optional<Supplier> applyMoneyOpToSupplier(const QString &id, std::optional<Supplier> supplier, const JsonObject &operation);
