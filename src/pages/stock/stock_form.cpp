/*
 * Lets one item's stock be booked in, written off as waste or counted. update() opens the draft
 * from the item in the live inventory list, and write() gives the draft a fresh quantity when the
 * action changes. The texts around the fields are worked out from m_draft and item() whenever they
 * are read. On saving, store() passes copies of the draft to record(), which runs the command for
 * the action and returns the message that stored() shows.
 */
#include "pages/stock/stock_form.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"
#include "features/inventory/stock_count.h"
#include "features/inventory/stock_texts.h"
#include "pages/widgets/choices.h"

// The action is a plain int in QML and in the draft and is cast to StockAction here, so both enums
// must keep the same numbers.
static_assert(int(StockAction::StockIn) == StockForm::StockIn && int(StockAction::Waste) == StockForm::Waste && int(StockAction::Count) == StockForm::Count);

void StockForm::start()
{
    followRestaurant();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
}

// Until something is typed it follows the stock: a sale meanwhile is not counted away.
void StockForm::update()
{
    // The first opening takes m_action, later ones the action of the draft: otherwise a change of
    // the stock would undo a switch to another action. Nothing is opened while the item is not in
    // the list.
    if (m_items->contains(m_itemId)) {
        open(startOf(m_isOpen ? m_draft.action : m_action));
        m_isOpen = true;
    }
    FormOf::update();
}

const InventoryItem &StockForm::item() const
{
    static const InventoryItem none{.id = {}, .unit = {}};
    const InventoryItem *found = m_items->find(m_itemId);
    return found ? *found : none;
}

StockValues StockForm::startOf(int action) const
{
    // A cost of 0 leaves the field empty instead of showing a zero.
    return {.action = action, .quantity = stockStartQty(StockAction(action), item()), .cost = item().cost == 0 ? QString() : paiseText(item().cost)};
}

// Another action begins with its own quantity; a note stays.
bool StockForm::write(const QString &field, const QVariant &value)
{
    if (field == u"action" && value.toInt() != m_draft.action) {
        // m_opened moves along with m_draft, so a quantity that the form itself filled in makes no
        // difference between the two.
        m_draft.action = m_opened.action = value.toInt();
        m_draft.quantity = m_opened.quantity = startOf(m_draft.action).quantity;
        complain(QStringLiteral("quantity"));
        return true;
    }
    return FormOf::write(field, value);
}

QVariantList StockForm::actions() const
{
    QList<StockAction> all{StockAction::StockIn, StockAction::Waste};
    if (can("stock.admin"))
        all << StockAction::Count;
    return choices(all, &stockActionLabel);
}

QString StockForm::title() const
{
    return stockActionTitle(StockAction(m_draft.action), item());
}

QString StockForm::help() const
{
    return stockActionHelp(StockAction(m_draft.action), item());
}

QString StockForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

QVariantList StockForm::quick() const
{
    QVariantList all;
    for (const double qty : stockQuickQtys(item()))
        all << QVariantMap{{"value", qtyText(qty)}, {"text", qtyText(qty) + ' ' + unit() + (qty == item().suggestedBuy() ? QStringLiteral(" · suggested") : QString())}};
    return all;
}

QVariantList StockForm::reasons() const
{
    using enum WasteReason;
    return choices({Expired, Spoiled, Damaged, Leftover, Other}, &wasteReasonLabel);
}

QString StockForm::preview() const
{
    // A cost that is empty or can't be parsed falls back to the item's present one.
    return stockPreview(StockAction(m_draft.action), item(), typedQty(m_draft.quantity), parsePaise(m_draft.cost).value_or(item().cost),
                        restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString());
}

QString StockForm::saveLabel() const
{
    return stockSaveLabel(StockAction(m_draft.action), item(), typedQty(m_draft.quantity));
}

bool StockForm::maySave()
{
    // The same right that actions() asks before it offers a count; stock in and waste need the
    // lesser one.
    return counts() ? may("stock.admin", "count stock") : may("stock", "change the stock");
}

StockForm::Errors StockForm::check() const
{
    const QString wrong = stockQtyError(StockAction(m_draft.action), m_draft.quantity);
    return wrong.isEmpty() ? Errors() : Errors{{"quantity", wrong}};
}

Task<QVariant> StockForm::store(StockValues draft)
{
    const QPointer<StockForm> self = this;
    const auto cost = parsePaise(draft.cost);
    // A cost goes along if it was edited and differs from the item's present one. Opened at 50 and
    // left so while a delivery made it 55, it is not sent, and the 55 stays.
    const bool isNewCost = cost && draft.cost != m_opened.cost && *cost != item().cost;      // a delivery may have changed it meanwhile
    QString refusal;
    try {
        co_return co_await record(providers().get<RestaurantDataRepository>(), m_restaurantId, m_itemId, draft, isNewCost ? cost : std::nullopt);
    } catch (const AppException &why) {
        refusal = why.message;
    }
    // The form may have been closed during the wait. The refusal is shown at the quantity, and an
    // empty QVariant is returned instead of a message.
    if (self)
        self->complain(QStringLiteral("quantity"), refusal);
    co_return {};
}

Task<QString> StockForm::record(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, QString itemId, StockValues draft, std::optional<qint64> newCost)
{
    const double qty = typedQty(draft.quantity).value_or(0);
    const QString note = draft.note.trimmed();
    const StockAction action{draft.action};
    // A count goes through countStock as a list of one item. Its result picks the message, by
    // which stored() tells the two outcomes apart. A new cost matters to stock in alone.
    if (action == StockAction::Count)
        co_return countSavedMessage(co_await countStock(data, restaurantId, {{itemId, qty}}, note));
    if (action == StockAction::Waste)
        co_await data->change(restaurantId, waste, itemId, qty, WasteReason(draft.reason), note);
    else
        co_await data->change(restaurantId, stockIn, StockLine{.itemId = itemId, .qty = qty, .unitCost = newCost}, note);
    co_return stockSavedMessage(action);
}

void StockForm::stored(const QVariant &message)
{
    showToast(this, message.toString(), message == countSavedMessage(false) ? ToastKind::Info : ToastKind::Success);
    FormOf::stored(true);
}

TILLORA_QML_TYPE("Tillora.Pages", StockForm)
#include "moc_stock_form.cpp"
