/*
 * Turns the context's expenses into a dated list and a summary by category. Both are built from
 * what spentIn picks and sorts, so they cover the same expenses and their totals agree. Sums stay
 * in whole paise and become rupees only as a cell is filled.
 */
#include "features/exports/expense_sheets.h"
#include "features/exports/sheet_cells.h"
#include <algorithm>

static QList<Expense> spentIn(const ExportContext &context)
{
    QList<Expense> spent = context.expenses;
    spent.removeIf([&](const Expense &expense) { return expense.cancelled || !context.range.contains(expense.day); });
    // The id settles expenses of the same day and time, so the order doesn't change from one
    // export to the next.
    std::ranges::sort(spent, {}, [](const Expense &expense) { return std::tie(expense.day, expense.paidAt, expense.id); });
    return spent;
}

XlsxSheet expensesSheet(const ExportContext &context)
{
    XlsxSheet sheet{.name = "Expenses", .columns = {"Date", "Category", "Amount", "Paid from", "Note"}};
    for (const Expense &expense : spentIn(context))
        sheet.add({dmyText(expense.day), categoryName(expense.category, context.categories), rupees(expense.amount), context.account(expense.accountId), expense.note});
    // Columns count from 0, so 2 is Amount. A period without expenses gets no total row.
    if (!sheet.rows.isEmpty())
        sheet.addTotals({2});
    return sheet;
}

ReportDoc expensesReport(const ExportContext &context)
{
    struct Category {
        QString name;
        qint64 entries = 0, amount = 0;
    };
    QMap<QString, Category> byName;
    qint64 sum = 0, entries = 0;
    for (const Expense &expense : spentIn(context)) {
        const QString name = categoryName(expense.category, context.categories);
        // Grouped by the name shown: two categories of the same name share one row.
        Category &category = byName[name];
        category = {.name = name, .entries = category.entries + 1, .amount = category.amount + expense.amount};
        sum += expense.amount;
        ++entries;
    }
    QList<Category> categories = byName.values();
    // Negated amounts put the largest first, while equal ones still go by name. The headline takes
    // "Biggest" from the front, so it relies on this order.
    std::ranges::sort(categories, {}, [](const Category &category) { return std::pair(-category.amount, category.name); });
    XlsxSheet sheet{.name = "By category", .columns = {"Category", "Entries", "Amount", "Share %"}, .formats = {{3, XlsxFormat::Percent}}};
    for (const Category &category : categories)
        sheet.add({category.name, category.entries, rupees(category.amount), percentIn(category.amount, sum)});
    if (!sheet.rows.isEmpty())
        sheet.addTotals({1, 2});

    ReportDoc doc{.kind = ReportKind::Expenses,
                  .sheets = {sheet, expensesSheet(context)},
                  .headline = {{"Spent", context.money(sum)}, {"Entries", QString::number(entries)}}};
    if (!categories.isEmpty())
        doc.headline << std::pair(QStringLiteral("Biggest"), categories.front().name);
    return doc;
}
