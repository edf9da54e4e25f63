/*
 * Turns a dish into a bill line, asking just for what the dish leaves open. askDish() picks the
 * way: a dish with variants gets the VariantForm dialog, and others get at most a price and a
 * quantity question before lineForDish() builds the line. The form asks the same two questions
 * itself, in addNow(), once the options are chosen. Giving up a question in askDish() yields no
 * line; in the form it only ends that attempt to add.
 */
#include "pages/counter/dialogs/variant_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include <QScopeGuard>

// Who has a bag with its weight in hand is asked for the price alone, and has to know for how much.
static QString priceLabel(const Dish &dish, const std::optional<double> &weighed)
{
    // With a weight given and the unit kg this reads "Price per kg".
    return QStringLiteral("Price") + (weighed && dish.unit ? " per " + *dish.unit : QString());
}

Task<std::optional<BillLine>> askDish(const QObject *page, Dish dish, Restaurant restaurant, std::optional<double> weighed)
{
    // The page can be destroyed while the price is being asked. The quantity question comes after
    // that, so it gets the page through a pointer that turns null by then.
    const QPointer<const QObject> here(page);
    const DishPrompt prompt = promptFor(dish);
    if (prompt == DishPrompt::Variants)
        co_return co_await askForm<BillLine>(page, "VariantDialog", new VariantForm(dish, restaurant, weighed));

    LineChoice choice{.qty = weighed.value_or(1)};
    if (prompt == DishPrompt::Price) {
        choice.price = co_await askAmount(page, dish.name, currencySymbol(restaurant.currencyCode()), dish.price, priceLabel(dish, weighed));
        if (!choice.price)
            co_return std::nullopt;
    }
    if (dish.unit && !weighed) {
        const auto quantity = co_await askQuantity(here, dish.name, *dish.unit);
        if (!quantity)
            co_return std::nullopt;
        choice.qty = *quantity;
    }
    co_return lineForDish(dish, restaurant, choice);
}

// The symbol and the first options are taken from the members, as the parameters have been moved
// from by then.
VariantForm::VariantForm(Dish dish, Restaurant restaurant, std::optional<double> weighed)
    : m_dish(std::move(dish)), m_restaurant(std::move(restaurant)), m_weighed(weighed), m_symbol(currencySymbol(m_restaurant.currencyCode())), m_chosen(initialVariants(m_dish))
{
}

QVariantList VariantForm::groups() const
{
    QVariantList groups;
    for (const VariantGroup &group : m_dish.groups) {
        if (group.options.isEmpty())
            continue;
        const bool isSize = requiredVariantGroup(m_dish, group);
        QVariantList options;
        for (const VariantOption &option : group.options) {
            // A free option shows no price. A size's price stands bare, and so does a negative
            // one; only what an extra adds gets a plus.
            const QString price = option.price == 0 ? QString() : (isSize || option.price < 0 ? "" : "+") + formatPaise(option.price, m_symbol);
            options << QVariantMap{{"id", option.id}, {"name", option.name}, {"price", price}};
        }
        // The place counts all groups of the dish, also those skipped above for having no options.
        // With the second of three groups empty, the third keeps place 2, which is what toggle()
        // and chosen() go by.
        groups << QVariantMap{{"place", m_dish.groups.indexOf(group)}, {"isSize", isSize}, {"title", isSize ? group.name + " · required" : group.name}, {"options", options}};
    }
    return groups;
}

QStringList VariantForm::chosen() const
{
    QStringList ids;
    // A group with nothing chosen still gives an entry, an empty one, or the places after it would
    // shift.
    for (const VariantGroup &group : m_dish.groups)
        ids << m_chosen.value(group.id);
    return ids;
}

QString VariantForm::addLabel() const
{
    // Without a known weight the label gives the price of one.
    return needsPrice() ? QStringLiteral("Enter price") : "Add · " + formatPaise(priceFor(m_weighed.value_or(1), unitPrice()), m_symbol);
}

void VariantForm::toggle(int group, const QString &optionId)
{
    toggleVariant(m_dish, m_chosen, m_dish.groups[group], optionId);
    emit changed();
}

void VariantForm::add()
{
    // canAdd() also holds while a price is still to be asked. m_adding keeps a second tap from
    // opening the questions twice.
    if (canAdd() && !m_adding)
        launch(addNow(this));
}

Task<> VariantForm::addNow(QPointer<VariantForm> form)
{
    form->m_adding = true;
    // Runs on every way out, also when a question is given up, and the form may have been
    // destroyed by then.
    const auto finished = qScopeGuard([&] { if (form) form->m_adding = false; });
    if (form->needsPrice()) {
        const auto price = co_await askAmount(form, form->m_dish.name, form->m_symbol, form->m_dish.price, priceLabel(form->m_dish, form->m_weighed));
        if (!form || !price)
            co_return;
        // Kept in the form, so if the quantity is then given up, the next try goes straight to the
        // quantity. From here on needsPrice() is false and canAdd() tests the real unit price.
        form->m_price = price;
        emit form->changed();
        if (!form->canAdd())                 // its options take off more than that
            co_return;
    }
    LineChoice choice{.optionIds = form->m_chosen.values(), .price = form->m_price, .qty = form->m_weighed.value_or(1)};
    if (form->m_dish.unit && !form->m_weighed) {
        const auto quantity = co_await askQuantity(form, form->m_dish.name, *form->m_dish.unit);
        if (!form || !quantity)
            co_return;
        choice.qty = *quantity;
    }
    emit form->answered(QVariant::fromValue(lineForDish(form->m_dish, form->m_restaurant, choice)));
}

TILLORA_QML_TYPE("Tillora.Pages", VariantForm)
#include "moc_variant_form.cpp"
