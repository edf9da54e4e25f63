/*
 * Writes the menu, or the import example, as a sheet that the importer can read back. Both start
 * from emptySheet, whose headings come from importExampleRows; rowOf must fill its cells in that
 * same order.
 */
#include "features/menu/menu_sheet.h"
#include "core/money/money.h"
#include "features/menu/menu_table.h"

namespace {

// Empty where reading it again would lose something of a size. The dish then stays as it is.
QString sizesText(const VariantGroup &group)
{
    QList<ImportSize> sizes;
    QStringList parts;
    for (const VariantOption &option : group.options) {
        sizes.append({option.name, option.price});
        parts << option.name + '=' + paiseText(option.price);
    }
    // The text is read back with parseSizes as a test. A name with a semicolon, two names
    // differing only in case, or more than eight sizes don't survive it.
    const QString text = parts.join(QStringLiteral("; "));
    return sizes.size() > 1 && parseSizes(text) == sizes ? text : QString();
}

XlsxRow rowOf(const MenuCategory &category, const Dish &dish)
{
    const bool isSized = dish.sizedByFirstGroup();
    // Prices are kept in paise, so 24000 is written as 240. A dish with sizes has no price of its
    // own here: the cell stays blank and the last column holds them.
    return {category.name, dish.name, isSized ? XlsxCell() : double(dish.price) / 100, dish.tax ? XlsxCell(dish.tax->rate) : XlsxCell(),
            dish.foodType ? foodTypeLabel(*dish.foodType) : QString(), dish.hsn.value_or(QString()), isSized ? sizesText(dish.groups.first()) : QString()};
}

XlsxCell numberOrText(const QString &text)
{
    bool isNumber = false;
    const double number = text.toDouble(&isNumber);
    return isNumber ? XlsxCell(number) : XlsxCell(text);
}

// The formats go by column, counted from 0: 2 is the price, 3 the tax.
XlsxSheet emptySheet()
{
    return {.name = "Menu", .columns = importExampleRows().first(), .formats = {{2, XlsxFormat::Money}, {3, XlsxFormat::General}}};
}

}

XlsxSheet menuSheet(const Menu &menu)
{
    XlsxSheet sheet = emptySheet();
    for (const MenuCategory &category : menu.sortedCategories()) {
        // A blank category cell would be read back as the category of the row above.
        if (category.name.trimmed().isEmpty())
            continue;
        for (const Dish &dish : menu.dishesIn(category.id))
            sheet.add(rowOf(category, dish));
    }
    return sheet;
}

XlsxSheet menuTemplate()
{
    XlsxSheet sheet = emptySheet();
    for (const QStringList &dish : importExampleRows().mid(1)) {
        XlsxRow row;
        for (const QString &cell : dish)
            row.append(numberOrText(cell));
        sheet.add(row);
    }
    return sheet;
}
