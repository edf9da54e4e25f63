/*
 * Takes a stock count: somebody types what is really there, and the page shows how far that is
 * from what was expected. m_typed keeps each text with its time and the quantity expected at that
 * moment; rows, totals and the saved count are all derived from it. type() changes one row,
 * update() builds them all anew when items change, and both end in sumUp(). Saving sends the
 * counts in groups by time and then forgets those that were not typed over meanwhile.
 */
#include "pages/stock/stock_count_controller.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_count.h"
#include "features/inventory/stock_list.h"
#include "features/inventory/stock_texts.h"
#include "pages/dialogs/dialogs.h"

void StockCountController::start()
{
    followRestaurant();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
}

void StockCountController::update()
{
    std::vector<CountedRow> rows;
    for (const InventoryItem *item : stockByName(m_items->all()))
        rows.push_back(rowOf(*item));
    m_rows.show(std::move(rows));
    sumUp();
}

// As it was when it was counted: what is sold afterwards is no difference.
InventoryItem StockCountController::whenCounted(InventoryItem item) const
{
    // Only a readable count freezes the quantity. With 5 expected when 4 was typed, the difference
    // stays -1 even if two more are sold before saving.
    if (const Typed typed = m_typed.value(item.id); typedQty(typed.text))
        item.qty = typed.expected;
    return item;
}

CountedRow StockCountController::rowOf(const InventoryItem &now) const
{
    const InventoryItem item = whenCounted(now);
    CountedRow row{.id = item.id, .name = item.name, .expected = qtyText(item.qty), .unit = item.unit, .counted = m_typed.value(item.id).text};
    if (const auto counted = typedQty(row.counted)) {
        // Rounded first, so that noise in the last digits does not give a matching count a sign.
        const double more = round3(*counted - item.qty);
        row.difference = countRowDiff(item, *counted, restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString());
        row.sign = more > 0 ? 1 : more < 0 ? -1 : 0;
    }
    return row;
}

void StockCountController::sumUp()
{
    // Added up from scratch each time, so a corrected count never leaves its old difference
    // behind.
    m_counted.clear();
    m_difference = 0;
    for (const auto &[id, typed] : m_typed.asKeyValueRange()) {
        const InventoryItem *item = m_items->find(id);
        const auto counted = typedQty(typed.text);
        // Such an entry stays in m_typed but is not saved. A deleted item may still be among the
        // items, so finding it is not enough.
        if (!item || item->deleted || !counted)
            continue;
        m_counted[id] = *counted;
        m_difference += countValueDiff(whenCounted(*item), *counted);
    }
    emit changed();
}

void StockCountController::type(int row, const QString &text)
{
    const InventoryItem &item = *m_items->find(m_rows.rows()[size_t(row)].id);
    // Has to come before rowOf(), which reads it. Typing again takes the time and the expected
    // quantity anew.
    m_typed[item.id] = {text, providers().get<Clock>()->running(), item.qty};
    m_rows.change(row, rowOf(item));
    sumUp();
}

QString StockCountController::difference() const
{
    // Only the plus is added here; a negative amount brings its own sign.
    return QLatin1String(m_difference > 0 ? "+" : "") + money(m_difference);
}

QString StockCountController::saveLabel() const
{
    if (m_saving)
        return QStringLiteral("Saving…");
    return counted() == 0 ? QStringLiteral("Save count") : QStringLiteral("Save count (%1 %2)").arg(counted()).arg(QLatin1String(counted() == 1 ? "item" : "items"));
}

void StockCountController::save()
{
    if (m_saving || !may("stock.admin", "count stock"))
        return;
    if (m_counted.isEmpty())
        showToast(this, QStringLiteral("Type the count for at least one item."), ToastKind::Error);
    else
        launch(store(this));
}

// Those that were typed at about the same time go together.
std::map<qint64, StockUse> StockCountController::countedInTurn() const
{
    std::map<qint64, qint64> lastIn;
    // Whole division cuts time into fixed slices: 12'000 and 19'500 both give 1, while 20'100
    // gives 2.
    const auto partOf = [this](const QString &id) { return m_typed[id].at / 10'000; };
    for (const QString &id : m_counted.keys())
        lastIn[partOf(id)] = std::max(lastIn[partOf(id)], m_typed[id].at);
    // Each group is filed under its latest time, 19'500 in that example, and the map keeps the
    // groups in order of time.
    std::map<qint64, StockUse> counted;
    for (const auto &[id, qty] : m_counted.asKeyValueRange())
        counted[lastIn[partOf(id)]][id] = qty;
    return counted;
}

Task<> StockCountController::store(QPointer<StockCountController> self)
{
    // Held until the coroutine ends; save() does nothing as long as it is set.
    const auto busy = during(self, &StockCountController::m_saving);
    const auto data = self->providers().get<RestaurantDataRepository>();
    // What is being sent, to compare with afterwards, since typing can go on during the wait.
    const auto typed = self->m_typed;
    const bool isSent = co_await countStockInTurn(data, self->m_restaurantId, self->countedInTurn());
    if (!self)
        co_return;
    showToast(self, countSavedMessage(isSent), isSent ? ToastKind::Success : ToastKind::Info);
    // An entry goes only if it is still the one that was sent; a newer text or time keeps it.
    self->m_typed.removeIf([&typed](const auto &entry) { return typed.value(entry.key()) == entry.value(); });
    // Counts anew what is left, which the next line depends on.
    self->update();
    if (self->m_counted.isEmpty())
        emit self->finished();               // else somebody went on counting: that is for the next press
}

TILLORA_QML_TYPE("Tillora.Pages", StockCountController)
#include "moc_stock_count_controller.cpp"
