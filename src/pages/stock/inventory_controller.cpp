/*
 * Feeds the stock page from the live items of one restaurant. Whenever they change, update() sorts
 * them by name, adds up their value and counts what each filter would find; find() then narrows
 * the list by search and filter and hands it to StockRows. A new search or filter runs find()
 * alone, on what update() left behind. The sorted list and the rows hold pointers, so the items
 * they point into must live as long as they do.
 */
#include "pages/stock/inventory_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/inventory/stock_texts.h"
#include "features/outlets/outlets_repository.h"
#include "pages/stock/stock_tint.h"

using enum InventoryFilter;

void InventoryController::start()
{
    followRestaurant();
    followMinutes();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
}

void InventoryController::update()
{
    // m_byName points into this copy and not into m_items, which may change before the next
    // update(). Whoever replaces m_read has to rebuild m_byName with it, as happens below.
    m_read = *m_items;
    m_today = providers().get<Clock>()->now().date();
    m_byName = stockByName(m_read.all());
    m_value = stockValue(m_byName);
    const auto countOf = [this](InventoryFilter filter) {
        return std::ranges::count_if(m_byName, [&](const InventoryItem *item) { return inventoryFilterMatches(filter, *item, m_today); });
    };
    m_low = countOf(Low);
    m_expiring = countOf(Expiring);
    find();
}

void InventoryController::find()
{
    // Until the restaurant has been read, amounts are shown in INR.
    const QString symbol = currencySymbol(restaurant() ? restaurant()->currencyCode() : QStringLiteral("INR"));
    // The items go along with the pointers, so the rows still have theirs when update() replaces
    // m_read.
    m_rows.show(filterStock(m_byName, m_search, m_filter, m_today), {.items = m_read, .symbol = symbol, .today = m_today});
    emit changed();
}

// The number is one that filters() gave out as "value"; it is cast as it comes.
void InventoryController::setFilter(int filter)
{
    m_filter = InventoryFilter(filter);
    find();
}

void InventoryController::setSearch(const QString &text)
{
    m_search = text;
    find();
}

QString InventoryController::summary() const
{
    // The last two texts go in with one arg() call, so nothing in the amount can be taken for a
    // placeholder.
    return count() == 0 ? QString() : QStringLiteral("%1 %2 · stock value %3").arg(count()).arg(QLatin1String(count() == 1 ? "item" : "items"), money(m_value));
}

QVariantList InventoryController::filters() const
{
    const auto filter = [](InventoryFilter value, const char *text, qsizetype count) {
        return QVariantMap{{"value", int(value)}, {"text", text}, {"count", int(count)}};
    };
    return {filter(All, "All", count()), filter(Low, "Low stock", m_low), filter(Expiring, "Expiring", m_expiring)};
}

QString InventoryController::emptyTitle() const
{
    if (count() == 0)
        return QStringLiteral("No items yet");
    // There are items at this point, so it was the filter or the search that hid them.
    return m_filter == Low ? QStringLiteral("Nothing is low") : m_filter == Expiring ? QStringLiteral("Nothing expires soon") : QStringLiteral("No matches");
}

QString InventoryController::emptyMessage() const
{
    if (count() == 0)
        return QStringLiteral("Add what you buy and use, like cheese, milk or dough. Link them to dishes and every bill takes the stock it uses.");
    return m_filter == Low || m_filter == Expiring ? QStringLiteral("Set a low-stock alert or expiry date on an item to see it here.")
                                                   : QStringLiteral("Check the spelling, or search for a part of the name.");
}

void InventoryController::findOutlets()
{
    if (!can("stock"))
        return;
    const auto outlets = providers().get<OutletsRepository>();
    // This may be called again and again: UniqueConnection keeps one change from being announced
    // several times.
    connect(outlets.get(), &OutletsRepository::changed, this, &InventoryController::changed, Qt::UniqueConnection);
    ::launch("The outlets", outlets->loadChain(m_restaurantId));
}

bool InventoryController::canTransfer() const
{
    // A chain of one has nowhere to send stock to.
    return can("stock") && providers().get<OutletsRepository>()->chainOf(m_restaurantId).size() > 1;
}

void StockRows::show(const StockPointers &rows, Setting setting)
{
    // The rows still point into the old items until refill() has replaced them, so old must
    // outlive that call.
    const Setting old = std::exchange(m_setting, std::move(setting));
    refill({rows.begin(), rows.end()});
}

QVariant StockRows::data(const QModelIndex &index, int role) const
{
    const InventoryItem &item = *items()[index.row()];
    // Worked out only for the roles that call it; an item without a tag gets an empty text and the
    // plain tone.
    const auto tag = [&] { return inventoryRowTag(item, m_setting.today).value_or(StockTag{{}, StockTagTone::Plain}); };
    switch (role) {
    case ItemId: return item.id;
    case Name: return item.name;
    case Initials: return itemInitials(item.name);
    case Detail: return inventoryRowLine(item, m_setting.symbol, m_setting.today);
    // The date is read only after expiringSoon() has said yes, as an item may have none.
    case Expires: return item.expiringSoon(m_setting.today) ? "Expires " + shortDate(*item.expiry) : QString();
    case Quantity: return qtyText(item.qty);
    case Unit: return item.unit;
    case Cost: return item.cost < 1 ? QString() : formatPaise(item.cost, m_setting.symbol) + " / " + item.unit;
    case Value: return item.cost < 1 ? QString() : formatPaise(item.value(), m_setting.symbol);
    case Alert: return item.lowAt > 0 ? qtyText(item.lowAt) + ' ' + item.unit : QString();
    case Status: return tag().text;
    case Tone: return tintOf(tag().tone);
    // Stock that is past its date says so here, whatever its tag is. Yesterday's date gives a
    // negative number of days; no date counts as 0 and leaves the tag.
    case Hint: return item.qty > 0 && item.daysToExpiry(m_setting.today).value_or(0) < 0 ? expiryTag(item, m_setting.today)->text : tag().text;
    }
    return {};
}

QHash<int, QByteArray> StockRows::roleNames() const
{
    return {{ItemId, "itemId"}, {Name, "name"}, {Initials, "initials"}, {Detail, "detail"}, {Expires, "expires"}, {Quantity, "quantity"}, {Unit, "unit"},
            {Cost, "cost"}, {Value, "value"}, {Alert, "alert"}, {Status, "status"}, {Tone, "tone"}, {Hint, "hint"}};
}

TILLORA_QML_TYPE("Tillora.Pages", InventoryController)
#include "moc_inventory_controller.cpp"
