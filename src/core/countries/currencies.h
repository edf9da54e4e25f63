#pragma once
// The currencies that a restaurant can choose from.
#include <QString>
#include <vector>

struct Currency {
    QString code;    // "INR"
    QString label;   // "₹ INR · Indian rupee"
};
const std::vector<Currency> &currencies();   // the most usual ones first
