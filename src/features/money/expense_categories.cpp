/*
 * Builds the list of expense categories from a fixed set and the restaurant's settings. Own
 * categories come from the settings group "xc" and the hidden marks from "xh", which can mark
 * built-in and own ones alike. The lookups take the finished list, so hidden categories still have
 * their names for old expenses.
 */
#include "features/money/expense_categories.h"
#include "core/ids.h"
#include <algorithm>

namespace {

const QList<ExpenseCategory> &builtInCategories()
{
    static const QList<ExpenseCategory> categories = [] {
        QList<ExpenseCategory> made;
        for (const auto &[id, name] : std::initializer_list<std::pair<const char *, const char *>>{
                 {"raw", "Groceries & raw material"}, {"sal", "Salaries & wages"}, {"rent", "Rent"}, {"util", "Electricity & water"},
                 {"gas", "Gas & fuel"}, {"pack", "Packaging"}, {"maint", "Repairs & maintenance"}, {"mkt", "Marketing"},
                 {"trans", "Transport & delivery"}, {"tax", "Taxes, fees & licences"}, {"tips", "Tips paid to staff"}, {"misc", "Other"}})
            made.append({QString::fromUtf8(id), QString::fromUtf8(name), true, false});
        return made;
    }();
    return categories;
}

}

QList<ExpenseCategory> expenseCategories(const JsonObject &settings)
{
    QList<ExpenseCategory> own;
    for (const auto &[id, name] : groupAt(settings, "xc")) {
        // An entry whose value is not text is left out.
        if (const auto text = textOf(name))
            own.append({QString::fromStdString(id), *text});
    }
    // The id settles equal names, so the order is the same on each call.
    std::ranges::sort(own, {}, [](const ExpenseCategory &category) { return std::pair(category.name.toLower(), category.id); });

    QList<ExpenseCategory> categories = builtInCategories() + own;
    const JsonObject &hidden = groupAt(settings, "xh");
    for (ExpenseCategory &category : categories)
        category.hidden = flagAt(hidden, category.id.toStdString());
    return categories;
}

QString categoryName(const QString &id, const QList<ExpenseCategory> &categories)
{
    // An id that is not in the list reads as "Other".
    const auto found = std::ranges::find(categories, id, &ExpenseCategory::id);
    return found == categories.end() ? QStringLiteral("Other") : found->name;
}

bool categoryNameTaken(const QList<ExpenseCategory> &categories, const QString &name)
{
    // With "Rent" in the list, "rent" is taken. When renaming, leave the category itself out of
    // the list, or its own name counts as taken.
    return std::ranges::any_of(categories, [&](const ExpenseCategory &category) { return !category.name.compare(name, Qt::CaseInsensitive); });
}

// No built-in id begins with c, so a new one can't equal any of them.
QString newCategoryId() { return 'c' + ShortIds::create(5).toLower(); }
