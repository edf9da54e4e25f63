#pragma once
// Every country: its name, its dialling code and the currency that a restaurant there begins with.
#include <QString>
#include <vector>

struct Country {
    QString code;   // "IN"
    QString name;
    QString dial;   // "91"

    QString flag() const;
    bool operator==(const Country &) const = default;
};

const std::vector<Country> &countries();             // by name
const Country *countryByCode(const QString &code);   // in capitals, as it is stored

QString currencyForCountry(const QString &code);     // "INR"
