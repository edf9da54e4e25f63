/*
 * Edits one stock item as typed text and turns it into a record when it is saved. ItemValues::of()
 * and item() translate between the two, and an empty text or 0 stands for a value that is not set.
 * The form follows suppliers, menu and items: the first for the choice, the second for the warning
 * before deleting, the third for the stored values and the check of the name. Dialogs and saving
 * are coroutines that may outlast the form, so they look at a QPointer before they touch it again.
 */
#include "pages/stock/item_form.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"
#include "features/inventory/stock_texts.h"
#include "features/menu/menu_models.h"
#include "features/purchases/suppliers.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/purchases/supplier_form.h"
#include "pages/widgets/choices.h"

// Zero becomes an empty field, not a typed "0". The opening quantity stays empty, since it is
// asked only for a new item.
ItemValues ItemValues::of(const InventoryItem &item)
{
    return {.name = item.name, .unit = item.unit, .cost = item.cost == 0 ? QString() : paiseText(item.cost), .lowAt = item.lowAt == 0 ? QString() : qtyText(item.lowAt),
            .expiry = item.expiry ? dayKey(*item.expiry) : 0, .supplier = item.supplierId.value_or(QString())};
}

// The way back: text that can't be read as an amount or a quantity counts as 0, just like an empty
// one. The quantity in stock is left out, so the result must not be taken for the whole record.
InventoryItem ItemValues::item(const QString &id) const
{
    return {.id = id, .name = name.simplified(), .unit = unit, .cost = parsePaise(cost).value_or(0), .lowAt = typedQty(lowAt).value_or(0),
            .expiry = expiry > 0 ? std::optional(dayDate(expiry)) : std::nullopt, .supplierId = supplier.isEmpty() ? std::nullopt : std::optional(supplier)};
}

void ItemForm::start()
{
    followRestaurant();
    follow(m_suppliers, suppliersProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
}

// What is stored shows until something is typed; then only that changes.
void ItemForm::update()
{
    // A new item has an empty id and finds nothing, so its draft stays as it is.
    if (const InventoryItem *item = m_items->find(m_itemId))
        open(ItemValues::of(*item));
    FormOf::update();
}

QDate ItemForm::today() const
{
    return providers().get<Clock>()->now().date();
}

QString ItemForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

QVariantList ItemForm::units() const
{
    return choices(QStringList{"kg", "g", "l", "ml", "pcs", "dozen", "pack", "box"}, [](const QString &unit) { return unit; });
}

QString ItemForm::fixedUnit() const
{
    return m_draft.unit + QStringLiteral(" · stock, cost and recipes are counted in it, so it cannot be changed");
}

QVariantList ItemForm::suppliers() const
{
    const QList<Supplier> offered = restaurant() ? supplierList(*m_suppliers, *restaurant()) : QList<Supplier>();
    if (offered.isEmpty())
        return {};
    // The empty value is what the draft holds without a supplier, so this entry is the one
    // selected then.
    QVariantList all{QVariantMap{{"value", QString()}, {"text", "No supplier"}}};
    for (const Supplier &supplier : offered)
        all << QVariantMap{{"value", supplier.id}, {"text", supplier.name}};
    return all;
}

QString ItemForm::expiry() const
{
    return m_draft.expiry > 0 ? QLocale::c().toString(dayDate(m_draft.expiry), QStringLiteral("d MMM yyyy")) : QString();
}

int ItemForm::firstExpiry() const
{
    // A year back, so that stock already past its date can be entered, too.
    return dayKey(today().addDays(-365));
}

int ItemForm::lastExpiry() const
{
    // Five years of 365 days.
    return dayKey(today().addDays(1825));
}

void ItemForm::pickExpiry()
{
    launch(askExpiry(this));
}

Task<> ItemForm::askExpiry(QPointer<ItemForm> self)
{
    const QDate today = self->today(), first = dayDate(self->firstExpiry()), last = dayDate(self->lastExpiry());
    // Without a date the calendar opens a week from today.
    const QDate shown = self->m_draft.expiry > 0 ? dayDate(self->m_draft.expiry) : today.addDays(7);
    const auto day = co_await askForDay(self, {.title = QStringLiteral("Expiry date"), .selected = shown, .today = today, .first = first, .last = last});
    // No day means that the dialog was left without a choice: the draft keeps its date.
    if (day && self)
        self->set(QStringLiteral("expiry"), dayKey(*day));
}

void ItemForm::addSupplier()
{
    launch(askSupplier(this));
}

Task<> ItemForm::askSupplier(QPointer<ItemForm> self)
{
    const auto id = co_await askForSupplier(self.data(), self->m_restaurantId);
    // The new supplier is chosen at once, through set() like a typed value.
    if (id && self)
        self->set(QStringLiteral("supplier"), *id);
}

ItemForm::Errors ItemForm::check() const
{
    // The name is checked with its spaces tidied, just as item() will store it. The id goes along
    // so that an item can be told from others of the same name.
    const QString wrong = itemNameError(*m_items, m_draft.name.simplified(), m_itemId);
    return wrong.isEmpty() ? Errors() : Errors{{"name", wrong}};
}

Task<QVariant> ItemForm::store(ItemValues draft)
{
    const bool isNew = m_itemId.isEmpty();
    // The id is made here and tried against the known items until one is free.
    const QString id = isNew ? ShortIds::createUnused([&](const QString &taken) { return m_items->contains(taken); }) : m_itemId;
    // Built from what the form was opened with, not from the live item, so editItem gets both ends
    // of what was changed here. A new item has no before.
    const auto before = isNew ? std::nullopt : std::optional(m_opened.item(id));
    const auto data = providers().get<RestaurantDataRepository>();
    // The opening quantity travels on its own because item() carries none. After this only the
    // local id is used, so the form may be gone by then.
    co_await data->change(m_restaurantId, editItem, before, draft.item(id), typedQty(draft.opening).value_or(0));
    co_return id;
}

void ItemForm::stored(const QVariant &result)
{
    // store() leaves m_itemId alone, so it is still empty here if the item was new.
    showToast(this, m_itemId.isEmpty() ? QStringLiteral("Item added") : QStringLiteral("Item saved"), ToastKind::Success);
    FormOf::stored(result);
}

Confirmation ItemForm::removal() const
{
    const InventoryItem *item = m_items->find(m_itemId);
    // The title has the stored name, even if another one is being typed. The message needs the
    // item, and is empty if that has gone meanwhile.
    return {.title = "Delete " + m_opened.name + "?", .message = item ? itemDeleteMessage(*m_menu, *item, *m_items) : QString(), .confirmLabel = "Delete", .danger = true};
}

Task<> ItemForm::erase()
{
    // Taken before the wait, as this may no longer exist after it.
    const QPointer<ItemForm> self = this;
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, deleteItem, m_itemId);
    if (self)
        showToast(self, QStringLiteral("Item deleted"), ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", ItemForm)
#include "moc_item_form.cpp"
