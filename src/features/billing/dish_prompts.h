#pragma once
// What is asked before a dish is on the bill: a size, options, a price, a quantity. The dialogs of all user interfaces share
// these rules.
#include "features/billing/cart.h"
#include <QMap>

// Nothing for what can't be sold: 0, an amount beyond any dish, or no number at all.
std::optional<qint64> parseAmountInput(const QString &text);       // paise
std::optional<double> parseQuantityInput(const QString &text);     // three decimals

// By group id the option chosen in it. Sizes always have one.
using ChosenVariants = QMap<QString, QString>;
ChosenVariants initialVariants(const Dish &dish);
bool requiredVariantGroup(const Dish &dish, const VariantGroup &group);
void toggleVariant(const Dish &dish, ChosenVariants &chosen, const VariantGroup &group, const QString &optionId);
qint64 variantUnitPrice(const Dish &dish, const ChosenVariants &chosen, std::optional<qint64> enteredPrice);
