/*
 * Records a batch: which item was made, how much of it, and what went in. Choosing an item fills
 * the inputs from its recipe, and each new quantity fills them again until an input is changed by
 * hand, which sets byHand. update() turns the draft into rows, so code that changes the draft
 * directly has to call it afterwards. On saving, maySave() checks the draft, store() sends the
 * batch and stored() shows the message that store() returned.
 */
#include "pages/stock/production_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/production.h"
#include "features/inventory/stock_list.h"
#include "features/inventory/stock_texts.h"

void ProductionForm::start()
{
    followRestaurant();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
}

void ProductionForm::update()
{
    // An item given from outside can be taken only once the items are there, so each update tries
    // again until the draft has one.
    if (m_draft.itemId.isEmpty() && !m_itemId.isEmpty() && m_items->contains(m_itemId))
        make(m_itemId);
    std::vector<BatchInputRow> rows;
    for (const BatchInput &input : m_draft.inputs) {
        const InventoryItem *item = m_items->find(input.itemId);
        const QString unit = item ? item->unit : QString();
        // An input whose item is gone shows its id for a name. The need is rounded before it is
        // compared, so a tiny remainder from scaling the recipe does not mark the stock as low.
        rows.push_back({.id = input.itemId, .line = {{"name", item ? item->name : input.itemId}, {"detail", item ? "In stock " + qtyText(item->qty) + ' ' + unit : QString()},
                                                     {"low", item && item->qty < round3(input.qty)}, {"quantity", input.text}, {"unit", unit}}});
    }
    m_rows.show(std::move(rows));
    FormOf::update();
}

double ProductionForm::madeQty() const
{
    return typedQty(m_draft.made).value_or(0);
}

// What it begins with is not typed yet: the recipe, for the quantity that may stand there.
void ProductionForm::make(const QString &itemId)
{
    m_draft.itemId = itemId;
    fill(m_draft);
    // The inputs filled in here become part of the opened state and are no change of the user.
    // Only quantity and note are cleared in it: with "5" already typed, the draft has "5" and the
    // opened state nothing, so it still counts as typed.
    m_opened = m_draft;
    m_opened.made.clear();
    m_opened.note.clear();
}

// Replaces all inputs with the recipe scaled to the quantity made, which is 0 while nothing
// readable is typed. If the item is not there, the draft stays untouched.
void ProductionForm::fill(BatchValues &draft) const
{
    const InventoryItem *made = m_items->find(draft.itemId);
    if (!made)
        return;
    draft.inputs.clear();
    // The text is for reading; the exact quantity is kept beside it and is what gets used and
    // costed.
    for (const StockLink &link : recipeFor(*made, typedQty(draft.made).value_or(0), *m_items))
        draft.inputs.append({link.itemId, qtyText(link.qty), link.qty});
    draft.byHand = false;
    // An item without a recipe is offered this batch as its first one.
    draft.keepsRecipe = made->recipe.isEmpty();
}

bool ProductionForm::write(const QString &field, const QVariant &value)
{
    // The base class has to write first, because fill() reads the new quantity from the draft.
    const bool isKnown = FormOf::write(field, value);
    if (field == u"made" && !m_draft.byHand)
        fill(m_draft);
    return isKnown;
}

QVariantMap ProductionForm::made() const
{
    if (!item())
        return {};
    return {{"name", item()->name}, {"detail", "In stock " + qtyText(item()->qty) + ' ' + item()->unit}, {"unit", item()->unit}};
}

QString ProductionForm::noInputs() const
{
    return item() && m_draft.inputs.isEmpty() ? item()->name + " has no prep recipe yet. Add what went into this batch; you can keep it as the recipe." : QString();
}

// Inputs without a readable quantity above 0 stay in the list on the page but are neither costed
// nor recorded.
QList<StockLink> ProductionForm::used() const
{
    QList<StockLink> used;
    for (const BatchInput &input : m_draft.inputs)
        if (input.qty > 0)
            used.append({input.itemId, input.qty});
    return used;
}

QString ProductionForm::cost() const
{
    const qint64 cost = batchCost(used(), *m_items);
    return cost > 0 ? money(cost) : QString();
}

QString ProductionForm::unitCost() const
{
    const qint64 cost = batchCost(used(), *m_items);
    // The cost is spread over what was made: ₹990 for 4 kg gives ₹247.50 per kg. Without a
    // quantity there is nothing to divide by, so the text stays empty.
    return cost > 0 && madeQty() > 0 && item() ? money(shareOf(cost, 1, madeQty())) + " per " + item()->unit : QString();
}

void ProductionForm::choose()
{
    launch(chooseItem(this));
}

Task<> ProductionForm::chooseItem(QPointer<ProductionForm> self)
{
    // A copy of its own: offered points into it, and the live items may change while the dialog is
    // open.
    const ById<InventoryItem> items = *self->m_items;
    StockPointers offered = stockByName(items.all());
    // False sorts before true, so items with a recipe come first, each group by name regardless of
    // case.
    std::ranges::sort(offered, {}, [](const InventoryItem *item) { return std::pair(item->recipe.isEmpty(), item->name.toLower()); });
    QList<PickChoice> choices;
    for (const InventoryItem *item : offered)
        choices << PickChoice{.text = item->name, .trailing = item->unit + (item->recipe.isEmpty() ? QString() : QStringLiteral(" · recipe"))};
    const auto picked = co_await askToPick(self, QStringLiteral("What was made?"), choices);
    if (!picked || !self)
        co_return;
    // The choices were built in the order of offered, so the picked index fits both.
    self->make(offered[size_t(*picked)]->id);
    self->update();
}

void ProductionForm::useRecipe()
{
    // Throws away what was changed by hand and lets the inputs follow the quantity again.
    fill(m_draft);
    update();
}

void ProductionForm::add()
{
    launch(addInput(this));
}

Task<> ProductionForm::addInput(QPointer<ProductionForm> self)
{
    const ById<InventoryItem> items = *self->m_items;
    StockPointers offered = stockByName(items.all());
    // An item can't go into itself, and one that is already listed can't be added twice:
    // setQuantity() and remove() find an input by its id.
    std::erase_if(offered, [&](const InventoryItem *item) {
        return item->id == self->m_draft.itemId || std::ranges::find(self->m_draft.inputs, item->id, &BatchInput::itemId) != self->m_draft.inputs.end();
    });
    QList<PickChoice> choices;
    for (const InventoryItem *item : offered)
        choices << PickChoice{.text = item->name, .trailing = qtyText(item->qty) + ' ' + item->unit};
    const auto picked = co_await askToPick(self, QStringLiteral("Add what went in"), choices);
    if (!picked || !self)
        co_return;
    // It starts with an empty text and 0, so it does not count until a quantity is typed.
    self->m_draft.inputs.append({offered[size_t(*picked)]->id});
    self->m_draft.byHand = true;
    self->update();
}

void ProductionForm::setQuantity(const QString &itemId, const QString &text)
{
    for (BatchInput &input : m_draft.inputs)
        if (input.itemId == itemId)
            input = {itemId, text, typedQty(text).value_or(0)};
    m_draft.byHand = true;
    update();
}

void ProductionForm::remove(const QString &itemId)
{
    m_draft.inputs.removeIf([&](const BatchInput &input) { return input.itemId == itemId; });
    m_draft.byHand = true;
    update();
}

bool ProductionForm::maySave()
{
    if (!item() || !may("stock", "record production"))
        return false;
    // One thing at a time, the quantity first.
    const QString missing = madeQty() <= 0 ? QStringLiteral("Enter how much was made.") : used().isEmpty() ? QStringLiteral("Add at least one thing that went into it.") : QString();
    if (!missing.isEmpty())
        showToast(this, missing, ToastKind::Error);
    return missing.isEmpty();
}

Task<QVariant> ProductionForm::store(BatchValues draft)
{
    // Recording takes the "stock" right, but changing the recipe takes "stock.admin", so the wish
    // to keep it is dropped without that.
    const Batch batch{.itemId = draft.itemId, .qty = madeQty(), .inputs = used(), .note = draft.note.trimmed(), .keepsRecipe = draft.keepsRecipe && can("stock.admin")};
    // Put together before the wait, while the item that maySave() asked for is at hand.
    const QString message = "Made " + qtyText(batch.qty) + ' ' + item()->unit + ' ' + item()->name;
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, recordBatch, batch);
    co_return message;
}

void ProductionForm::stored(const QVariant &message)
{
    showToast(this, message.toString(), ToastKind::Success);
    FormOf::stored(true);
}

TILLORA_QML_TYPE("Tillora.Pages", ProductionForm)
#include "moc_production_form.cpp"
