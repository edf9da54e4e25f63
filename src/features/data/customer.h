#pragma once
// A restaurant's record of one customer, with what they owe or have paid in advance.
#include "core/lat_lng.h"
#include "features/data/day_of_year.h"
#include <QList>

struct Customer {
    QString id, name = {};
    std::optional<QString> phone = {}, email = {}, address = {};
    std::optional<LatLng> location = {};
    std::optional<QString> mapsLink = {};                    // as pasted
    std::optional<DayOfYear> birthday = {}, anniversary = {};
    std::optional<QString> gstin = {};
    qint64 creditLimit = 0;                                  // 0: no limit
    std::optional<QString> note = {};
    bool archived = false;                                   // no longer offered on bills

    // Only money operations change these.
    qint64 balance = 0;                                      // owed by the customer; below 0 an advance is held
    qint64 entries = 0;                                      // a customer with entries is never deleted
    bool deleted = false;

    static Customer fromData(const QString &id, const JsonObject &data, qint64 balance = 0, qint64 entries = 0, bool deleted = false);
    static Customer fromRow(const QString &id, const JsonObject &row);
    JsonObject toData() const;                               // tidied: trimmed, and without what is blank
    JsonObject toRow() const;

    bool isKnown() const { return !deleted && name != id; }  // another device may have yet to tell who they are
    qint64 advance() const { return balance < 0 ? -balance : 0; }
    std::optional<QString> mapsUrl() const;
    bool operator==(const Customer &) const = default;
};

QString normalPhone(const QString &text);
QString phoneDigits(const QString &text);                    // the same for a number with +91, with 0 and with neither; empty without digits
bool isValidPhone(const QString &text);                      // 6 to 15 digits

// What a money operation of the restaurant makes of this customer. Nothing when there still is none.
std::optional<Customer> applyMoneyOpToCustomer(const QString &id, std::optional<Customer> customer, const JsonObject &operation);

// Those fields of a stored customer that somebody changed; what others changed meanwhile stays.
Customer withChanges(Customer stored, const Customer &before, const Customer &after);
