#pragma once
// The states and union territories of India with their codes for GST.
#include <QString>
#include <vector>

struct IndianState {
    QString code;   // "07"
    QString name;

    bool operator==(const IndianState &) const = default;
};

const std::vector<IndianState> &indianStates();   // by name
const IndianState *indianStateByCode(const QString &code);

bool isValidGstin(const QString &typed);           // of a business that is registered for GST; small letters will do
