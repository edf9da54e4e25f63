/*
 * Checks a dish typed in at the counter and turns it into a QuickDish. types() and categories()
 * give the choices and firstCategory() the one to begin with; accepts() tells whether name and
 * price will do, and add() tests that once more before it answers askQuickDish().
 */
#include "pages/counter/dialogs/quick_dish_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/dish_prompts.h"
#include "pages/counter/dialogs/counter_dialogs.h"

Task<std::optional<QuickDish>> askQuickDish(const QObject *page, QuickDishRequest request)
{
    co_return co_await askForm<QuickDish>(page, "QuickDishDialog", new QuickDishForm(std::move(request)));
}

QVariantList QuickDishForm::types() const
{
    QVariantList types;
    // The type goes out as an int and add() casts it back, so QML must return one of these values.
    for (const FoodType type : {FoodType::Veg, FoodType::NonVeg, FoodType::Egg})
        types << QVariantMap{{"value", int(type)}, {"text", foodTypeLabel(type)}};
    return types;
}

QVariantList QuickDishForm::categories() const
{
    QVariantList categories;
    for (const MenuCategory &category : m_request.menu.sortedCategories())
        categories << QVariantMap{{"value", category.id}, {"text", category.name}};
    return categories;
}

QString QuickDishForm::firstCategory() const
{
    // The wanted category may not be on the menu; then the first in sorted order is taken, or an
    // empty id where there is none.
    if (m_request.categoryId && m_request.menu.categories.contains(*m_request.categoryId))
        return *m_request.categoryId;
    const QList<MenuCategory> sorted = m_request.menu.sortedCategories();
    return sorted.isEmpty() ? QString() : sorted.first().id;
}

bool QuickDishForm::accepts(const QString &name, const QString &price) const
{
    return !name.trimmed().isEmpty() && parseAmountInput(price);
}

QString QuickDishForm::addLabel(const QString &price) const
{
    const auto paise = parseAmountInput(price);
    return paise ? "Add to bill · " + formatPaise(*paise, m_request.symbol) : QStringLiteral("Add to bill");
}

void QuickDishForm::add(const QString &name, const QString &price, int type, bool keep, const QString &category)
{
    // For a price that can't be parsed, the code below would dereference an empty optional.
    if (!accepts(name, price))
        return;
    emit answered(QVariant::fromValue(QuickDish{
        .name = name.trimmed(),
        .price = *parseAmountInput(price),
        .foodType = FoodType(type),
        .categoryId = keep ? std::optional(category) : std::nullopt,
    }));
}

TILLORA_QML_TYPE("Tillora.Pages", QuickDishForm)
#include "moc_quick_dish_form.cpp"
