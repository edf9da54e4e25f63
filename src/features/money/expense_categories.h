#pragma once
// What the restaurant spends money on: the same list everywhere, and what a restaurant has added, renamed or hidden in its settings.
#include "features/account/account.h"

struct ExpenseCategory {
    QString id, name;
    bool builtIn = false, hidden = false;    // hidden: not offered any more
    bool operator==(const ExpenseCategory &) const = default;
};

QList<ExpenseCategory> expenseCategories(const JsonObject &settings);                     // the hidden ones too
QString categoryName(const QString &id, const QList<ExpenseCategory> &categories);
QString newCategoryId();
bool categoryNameTaken(const QList<ExpenseCategory> &categories, const QString &name);
