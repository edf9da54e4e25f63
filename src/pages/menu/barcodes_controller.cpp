/*
 * Lists the dishes that have a barcode or a plu, narrowed by the search, and treats a scanned code
 * as a search. update() builds it all from the menu and m_search: it picks the coded dishes, sorts
 * them, counts their barcodes and makes the rows. setSearch() ends there, and so does scan() by
 * way of it.
 */
#include "pages/menu/barcodes_controller.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/menu/dish_codes.h"
#include "pages/dialogs/dialogs.h"
#include <algorithm>

TILLORA_QML_TYPE("Tillora.Pages", BarcodesController)

namespace {

bool matches(const Dish &dish, const QString &typed)
{
    // Names and barcodes match on a part, a plu only as a whole after normalCode(): 345 finds the
    // barcode 12345, but not a dish by its plu 3456.
    const QString code = normalCode(typed);
    return dish.name.contains(typed, Qt::CaseInsensitive) || (dish.plu && normalCode(*dish.plu) == code)
        || std::ranges::any_of(dish.barcodes, [&](const QString &own) { return own.contains(typed, Qt::CaseInsensitive) || normalCode(own) == code; });
}

CodedDishRow rowOf(const Dish &dish, const Menu &menu)
{
    // Null if the menu lacks the category; the detail then goes without it.
    const MenuCategory *category = menu.categories.find(dish.categoryId);
    QStringList detail;
    if (category)
        detail << category->name;
    if (!dish.active)
        detail << QStringLiteral("Out of stock");
    QVariantList codes;
    for (const QString &code : dish.barcodes)
        codes << QVariantMap{{"code", code}, {"kind", barcodeKind(code)}};
    return {.id = dish.id, .name = dish.name, .food = dish.foodType ? foodTypeCode(*dish.foodType) : QString(), .detail = detail.join(QStringLiteral(" · ")),
            .codes = codes, .plu = dish.plu.value_or(QString())};
}

}

void BarcodesController::start()
{
    followRestaurant();
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

void BarcodesController::setSearch(const QString &text)
{
    m_search = text;
    update();
}

void BarcodesController::update()
{
    QList<Dish> coded;
    std::ranges::copy_if(m_menu->dishes, std::back_inserter(coded), [](const Dish &dish) { return !dish.barcodes.isEmpty() || dish.plu; });
    // The id settles the order of dishes with the same name, so they don't swap places between
    // updates.
    std::ranges::sort(coded, {}, [](const Dish &dish) { return std::pair(dish.name.toLower(), dish.id); });
    qsizetype codes = 0;
    std::vector<CodedDishRow> rows;
    for (const Dish &dish : coded) {
        // Counted before the search is applied, so the summary stays the same while somebody
        // types.
        codes += dish.barcodes.size();
        if (m_search.trimmed().isEmpty() || matches(dish, m_search.trimmed()))
            rows.push_back(rowOf(dish, *m_menu));
    }
    // A dish with only a plu counts as a dish but adds no barcode: two barcodes on one dish and a
    // plu on another give "2 barcodes on 2 dishes". The text must be empty without coded dishes,
    // as hasAny() goes by it.
    m_summary = coded.isEmpty() ? QString() : QStringLiteral("%1 %2 on %3 %4").arg(codes).arg(codes == 1 ? "barcode" : "barcodes").arg(coded.size()).arg(coded.size() == 1 ? "dish" : "dishes");
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

void BarcodesController::scan(const QString &code)
{
    // Without a menu, any code would be reported as unknown.
    if (!m_menu.isReady())
        return;
    setSearch(code.trimmed());
    if (!dishWithCode(*m_menu, code))
        showToast(this, "No dish has barcode " + code.trimmed());
}

#include "moc_barcodes_controller.cpp"
