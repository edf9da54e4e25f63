#pragma once
// Countries and India's states as lists to choose from.
#include <QVariant>

QVariantList countryChoices();               // value, text, mark: its flag, trailing: "+91"
QVariantList indianStateChoices();           // value, text
