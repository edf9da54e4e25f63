/*
 * Shows one stock item together with its history. The item, suppliers, menu and the time the
 * server last told of the item are followed live, while the moves are read from the server in
 * pages by History. Both paths end in update(), which turns the moves read so far into rows. The
 * getters work from the followed data whenever they are read and return empty values while the
 * item is unknown. refresh() has the device sync before the history is read again.
 */
#include "pages/stock/stock_item_controller.h"
#include "core/clock.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_models.h"
#include "features/purchases/suppliers.h"
#include "pages/stock/stock_tint.h"

namespace {

// There is no default, and a value without a case runs into Q_UNREACHABLE, which is undefined
// behaviour. A new MoveType therefore needs its icon here.
const char *iconOf(MoveType type)
{
    switch (type) {
    case MoveType::Open:
    case MoveType::StockIn:     return "inventory";
    case MoveType::Waste:       return "bin";
    case MoveType::Adjust:      return "list";
    case MoveType::Sale:
    case MoveType::Voided:      return "receipt";
    case MoveType::StaffMeal:   return "staff";
    case MoveType::TransferOut:
    case MoveType::TransferIn:  return "move";
    case MoveType::Returned:    return "delivery";
    case MoveType::Production:  return "cooking";
    }
    Q_UNREACHABLE();
}

}

StockItemController::StockItemController(QObject *parent) : RestaurantPage(parent)
{
    // Pages arrive on their own, apart from the followed data, so the history has to trigger the
    // rebuilding of the rows itself.
    connect(&m_history, &PagedHistory::changed, this, &StockItemController::update);
}

void StockItemController::start()
{
    followRestaurant();
    followMinutes();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    follow(m_suppliers, suppliersProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_lastTold, lastToldProvider(providers(), m_restaurantId, "inv", m_itemId));
}

void StockItemController::fetch()
{
    m_history.catchUp();
    RestaurantPage::fetch();
}

void StockItemController::refresh()
{
    // Set before the history reads, because the next fetch takes the flag and clears it in one
    // step. Pages fetched after that do not sync again.
    m_history.syncsFirst = true;
    m_history.refresh();
}

Task<QList<StockMove>> StockItemController::History::fetch(std::optional<StockMove> last)
{
    // All that is needed from the page is read before the wait. page() is static and works on
    // copies, so it does not touch the controller once it is suspended.
    const auto data = m_page->providers().get<RestaurantDataRepository>();
    co_return co_await page(data, m_page->m_restaurantId, m_page->m_itemId, last, std::exchange(syncsFirst, false));
}

Task<QList<StockMove>> StockItemController::page(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, QString itemId,
                                                 std::optional<StockMove> last, bool syncFirst)
{
    try {
        if (syncFirst)
            co_await data->sync(restaurantId);
    } catch (const AppException &) {         // what the server has can still be read
    }
    const QString offline = QStringLiteral("History needs the internet.");
    // Without a last move this reads the first page, otherwise it goes on from that move's time
    // and id. A lost connection and a timeout get the same plain text; other errors pass through
    // with their own.
    try {
        co_return co_await data->moves(restaurantId, itemId, last ? std::optional(RestaurantDataRepository::PageEnd{last->at, last->id}) : std::nullopt);
    } catch (const NetworkException &) {
        throw AppException(offline);
    } catch (const TimeoutAppException &) {
        throw AppException(offline);
    }
}

QDate StockItemController::today() const
{
    return providers().get<Clock>()->now().date();
}

void StockItemController::update()
{
    // The first time read is no news: going from 0 to 1000 does nothing, from 1000 to 1500 catches
    // up. m_read is replaced before catchUp(), so an update() set off by it finds both equal and
    // does not start another.
    if (const qint64 before = std::exchange(m_read, *m_lastTold); before != 0 && before != m_read)
        m_history.catchUp();                 // it was sold or counted since
    std::vector<StockMoveRow> rows;
    // Moves can be shown even if the item itself is not on this device; the texts then get a bare
    // item with just its id.
    const InventoryItem shown = item() ? *item() : InventoryItem{.id = m_itemId, .unit = {}};
    for (const StockMove &move : m_history.entries()) {
        const MoveText text = moveText(move, shown, today());
        rows.push_back({.id = move.id, .entry = {{"title", text.title}, {"detail", text.detail}, {"amount", text.qty}, {"sign", text.adds ? -1 : 0},
                                                 {"icon", iconOf(move.type)}, {"reversed", false}}});
    }
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

QString StockItemController::initials() const
{
    return itemInitials(name());
}

QString StockItemController::quantity() const
{
    return item() ? qtyText(item()->qty) : QString();
}

QVariantMap StockItemController::level() const
{
    if (!item())
        return {{"text", QString()}, {"tone", Tint::Neutral}, {"share", 0.0}};
    const double full = 2 * item()->lowAt;   // as much as is suggested to buy up to
    // Below zero is asked first, as such an item may count as low too. With a low level of 5 the
    // bar is full at 10: a quantity of 4 gives 0.4, 12 is held at 1 and -1 at 0. A low level of 0
    // gives a share of 0 instead of a division by zero.
    const Tint::Kind tone = isBelow() ? Tint::Danger : item()->isLow() ? Tint::Warning : Tint::Neutral;
    return {{"text", stockLevelText(*item())}, {"tone", tone}, {"share", full > 0 ? std::clamp(item()->qty / full, 0.0, 1.0) : 0.0}};
}

QVariantList StockItemController::marks() const
{
    QVariantList all;
    if (!item())
        return all;
    const auto add = [&](const QString &text, StockTagTone tone) { all << QVariantMap{{"text", text}, {"tone", tintOf(tone)}}; };
    if (item()->deleted)
        add(QStringLiteral("Deleted"), StockTagTone::Danger);
    if (const auto expiry = expiryTag(*item(), today()))
        add(expiry->text, expiry->tone);
    // An item without a cost gets neither a price nor a value.
    if (item()->cost > 0) {
        add(money(item()->cost) + " / " + item()->unit, StockTagTone::Plain);
        add("Value " + money(item()->value()), StockTagTone::Plain);
    }
    if (restaurant())
        if (const auto supplier = supplierWith(*m_suppliers, *restaurant(), item()->supplierId))
            add(supplier->name, StockTagTone::Plain);
    return all;
}

QVariantList StockItemController::uses() const
{
    QVariantList all;
    if (!item())
        return all;
    for (const Dish &dish : m_menu->dishesUsing(m_itemId)) {
        const QString text = usedByText(dish, *item());
        // The amount is cut out of the finished text, which must begin with the dish's name and a
        // separator of three characters. For a name of 5 characters it starts at index 8. Whoever
        // changes usedByText has to keep to this.
        all << QVariantMap{{"text", text}, {"name", dish.name}, {"amount", text.mid(dish.name.size() + 3)}};
    }
    return all;
}

// Production takes what goes into something else: a dish that took it, too, would take it twice.
QString StockItemController::whyUnused() const
{
    // Does not look at uses(): the text is made even if dishes do use the item.
    const QStringList made = madeOf(*m_items, m_itemId);
    return made.isEmpty() ? QStringLiteral("No dish uses this item yet. Link it in a dish's Stock used.") : "Goes into " + made.join(QStringLiteral(", ")) + '.';
}

QStringList StockItemController::recipe() const
{
    QStringList all;
    if (item())
        for (const StockLink &link : item()->recipe)
            all << recipeText(link, *m_items);
    return all;
}

QString StockItemController::whyEmpty() const
{
    // An empty list means something only after a reading that went well; while loading or after an
    // error this stays silent.
    return m_rows.rows().empty() && !m_history.isLoading() && m_history.error().isEmpty() ? QStringLiteral("Nothing yet.") : QString();
}

TILLORA_QML_TYPE("Tillora.Pages", StockItemController)
#include "moc_stock_item_controller.cpp"
