// What is ordered, by whom, and how it reaches them.
#include "core/ids.h"
#include "features/offers/offer_engine.h"
#include "features/selling/bill_flow.h"
#include "features/selling/cart_edits.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/selling/cart_notes.h"
#include "features/selling/restaurant_now.h"
#include <QScopeGuard>

// Puts dishes on the cart, sets the order type, table, customer and delivery, and works out what
// offers, points and tips need to know about them. Dishes reach the cart through add(), which sets
// them aside while a save is running. Other changes go through edit() or setCart(), with m_table
// cleared or chosen beforehand so that the cart is set with it in place. Questions go to the host
// and may outlast the screen, so several methods test m_host before they use the answer.
Task<bool> BillFlow::addDishNow(Dish dish, std::optional<double> weighed)
{
    if (!dish.active) {
        say(BillToast::Info, dish.name + " is out of stock");
        co_return false;
    }
    const std::optional<BillLine> line = co_await host().dishPrompter(dish, restaurant(), weighed);
    if (!line || !m_host)
        co_return false;
    // Pricing the same options on a dish price of 0 gives what the options cost alone. With a line
    // at 250 and options at 30, the price typed for the dish is 220. Dishes with a fixed price
    // pass 0 instead.
    const BillLine options = lineForDish(dish, restaurant(), {.optionIds = line->optionIds, .price = 0});
    add(*line, dish.priceAtBilling ? line->price - options.price : 0);
    co_return true;
}

// What is added while the bill is being saved belongs to the next one, or to this one if that fails.
void BillFlow::add(const BillLine &line, qint64 typed)
{
    if (m_busy)
        m_waiting << std::pair(line, typed);
    else
        edit(&Cart::add, line, typed);
}

Task<> BillFlow::quickDishNow(std::optional<QString> categoryId)
{
    const QuickDishRequest request{.menu = m_now.menu(), .symbol = m_now.symbol(),
                                   .canSaveToMenu = restaurant().canManageMenu(), .categoryId = std::move(categoryId)};
    const std::optional<QuickDish> quick = co_await host().quickDishSheet(request);
    if (!quick)
        co_return;
    // This id serves a dish that is on this bill alone. One that is saved to the menu gets an id
    // no other dish there has.
    Dish dish{.id = 'q' + ShortIds::create(5), .name = quick->name, .categoryId = quick->categoryId.value_or(QString()),
              .foodType = quick->foodType, .price = quick->price};
    // An empty category still saves the dish, only without a category; no value at all keeps it
    // off the menu.
    if (quick->categoryId) {
        dish.id = ShortIds::createUnused([this](const QString &id) { return m_now.menu().dishes.contains(id); });
        dish.order = m_now.menu().nextDishSort(dish.categoryId);
        // Awaited before the line is added, so the bill takes up the dish after the menu change.
        co_await m_data->change(restaurant().id, saveDish, dish);
        say(BillToast::Success, dish.name + " added to the menu");
    }
    add(lineForDish(dish, restaurant()), dish.price);
}

// Removes every line of the dish, whatever its options. If there was none, the cart stays
// untouched and nothing is said.
void BillFlow::clearDish(const Dish &dish)
{
    Cart cart = m_cart;
    if (!cart.lines.removeIf([&dish](const BillLine &line) { return line.dishId == dish.id; }))
        return;
    setCart(std::move(cart));
    say(BillToast::Info, "Removed " + dish.name);
}

QHash<QString, CartNote> BillFlow::stockNotes() const
{
    // The leading :: calls the free function; without it the name would mean this method. The
    // lines of a stored bill go along, or an empty list.
    return ::stockNotes(m_cart.lines, m_now.menu(), m_now.stock(), m_stored ? m_stored->lines : QList<BillLine>());
}

// A bill under edit must be settled; otherwise it takes a counter bill that is not stored yet.
bool BillFlow::canPickType() const
{
    return edited() ? edited()->isSettled() : is<CounterBill>() && !m_stored;
}

Task<> BillFlow::pickTypeNow(OrderType type, bool fromCounter)
{
    const OrderType before = m_cart.type;
    if (is<EditBill>()) {
        setCart(m_cart.withoutPlatform().withType(type));
        co_return;
    }
    // The type changes only after a table, or none, was picked, so dismissing the question leaves
    // the order as it was.
    if (type == OrderType::DineIn) {
        co_await pickTable(fromCounter);
        co_return;
    }
    m_table.reset();
    // Only a delivery keeps its app; for the other types it is dropped.
    setCart(type == OrderType::Delivery ? m_cart.withType(type) : m_cart.withoutPlatform().withType(type));
    if (type != OrderType::Delivery)
        co_return;
    const bool appsDeliver = std::ranges::any_of(platformsOf(restaurant()), [](const DeliveryPlatform &platform) { return !platform.hidden; });
    const bool asksWay = m_ownDeliveryUi || host().asksDeliveryVia();
    // Choosing Delivery again does not repeat the question. The customer is asked for at once only
    // if the way is not asked and no visible app could deliver; a dismissal is then no error.
    if (asksWay && before != type)
        co_await host().askDeliveryVia();
    else if (!asksWay && !appsDeliver)
        co_await deliveryCustomer(true);
}

Task<> BillFlow::pickTable(bool fromCounter)
{
    if (!m_kitchen.isEmpty()) {
        say(BillToast::Info, QStringLiteral("The kitchen already has this order. Bill it here as it is."));
        co_return;
    }
    m_fromCounter = fromCounter;
    // Resets the flag on every way out, including a dismissed question.
    const auto picked = qScopeGuard([this] { m_fromCounter = false; });
    const std::optional<QString> id = co_await host().pickTable();
    if (!id || !m_host)
        co_return;
    m_table.reset();
    // An empty id is an answer too: dine-in without a table. For a table with a running order, its
    // number and who took it are remembered, to know these guests by.
    if (!id->isEmpty()) {
        const std::optional<RunOrder> order = m_now.orderOn(*id);
        m_table = Table{*id, m_now.tableName(*id), order ? std::optional(Guests{*id, order->no, order->by.id}) : std::nullopt};
    }
    setCart(m_cart.withoutPlatform().withType(OrderType::DineIn));
}

void BillFlow::clearTable()
{
    m_table.reset();
    edit(&Cart::withType, OrderType::Billing);
}

std::optional<Customer> BillFlow::customerRecord() const
{
    return m_cart.customer ? m_now.customer(m_cart.customer->id) : std::nullopt;
}

// Somebody may have corrected who they are since they were chosen. A printed bill stays as it is.
std::optional<BillCustomer> BillFlow::customerNow() const
{
    // With a stored bill the record is not looked up, so the customer stays as the cart has them.
    const std::optional<Customer> record = m_stored ? std::nullopt : customerRecord();
    if (!record)
        return m_cart.customer;
    BillCustomer customer = customerAsNow(*m_cart.customer, &*record);
    if (m_delivery.address)
        customer.address = m_cart.customer->address;                     // where they are this time
    return customer;
}

std::optional<CartNote> BillFlow::customerInfo() const
{
    const qint64 points = m_cart.customer ? m_now.loyalty(m_cart.customer->id).points : 0;
    return customerNote(m_cart, customerRecord(), points, m_now.symbol());
}

// Points the stored bill already moved for its customer. Earned ones count only if they were
// counted for that same customer: with 10 earned by somebody else and 5 used, this gives 0 and 5.
std::optional<BillFlow::EditingPoints> BillFlow::editingPoints() const
{
    if (!m_stored || !m_stored->customer)
        return std::nullopt;
    const QString &customerId = m_stored->customer->id;
    const bool isCounted = m_stored->counted && m_stored->counted->customerId == customerId;
    return EditingPoints{customerId, isCounted ? m_stored->counted->points.earned : 0, m_stored->loyalty.value_or(BillPoints()).used};
}

std::optional<OfferCustomer> BillFlow::offerCustomer() const
{
    const std::optional<Customer> record = customerRecord();
    if (!record || record->deleted)
        return std::nullopt;
    return OfferCustomer{.birthday = record->birthday, .visits = m_now.loyalty(record->id).visits, .advance = record->advance()};
}

Task<std::optional<Customer>> BillFlow::pickCustomer(QString title)
{
    // Keeps the flow alive while the picker is open, even if the screen lets go of it.
    const auto self = shared_from_this();
    const auto choice = co_await host().customerPicker({.title = std::move(title)});
    if (!choice || !choice->customer || !m_host)
        co_return std::nullopt;
    takeCustomer(*choice);
    co_return choice->customer;
}

void BillFlow::takeCustomer(const CustomerChoice &choice)
{
    const auto onBill = choice.customer ? std::optional(billCustomerOf(*choice.customer)) : std::nullopt;
    edit(&Cart::withCustomer, onBill);
    if (!choice.address)
        return;
    m_delivery.address = choice.address;     // only now: that of somebody else was forgotten
    // Repeated because the first edit ran before the address was set; this one puts the customer
    // on the cart with it.
    edit(&Cart::withCustomer, onBill);
}

// A delivery by our own riders needs somebody to go to. False: there still is nobody.
Task<bool> BillFlow::deliveryCustomer(bool quiet)
{
    const bool isNeeded = (is<CounterBill>() || isBroughtNow()) && m_cart.type == OrderType::Delivery && !m_cart.platform && !m_cart.customer;
    const bool mayAsk = restaurant().canSeeCustomers() || ownDelivery() || isBroughtNow();    // the others go on without one
    // True if no customer is needed, if this person may not be asked, or if one was picked. The
    // picker opens only when the first two do not apply.
    if (!isNeeded || !mayAsk || co_await pickCustomer(QStringLiteral("Deliver to")))
        co_return true;
    if (!quiet)
        say(BillToast::Error, QStringLiteral("Pick the customer to deliver to"));
    co_return false;
}

// An unstored counter delivery without table or app. The setting may be off if the order came from
// the web, and a held cart that has delivery details counts even where this screen has no fields
// for them.
bool BillFlow::ownDelivery() const
{
    const bool isBegun = m_held && m_held->delivery;               // perhaps at a device that has fields for it
    return (m_ownDeliveryUi || isBegun) && is<CounterBill>() && !m_table && !m_stored && m_cart.type == OrderType::Delivery && !m_cart.platform
           && (DeliverySettings::of(restaurant()).on || m_delivery.webOrderId);      // a guest was promised this one
}

// True while an edit turns a bill into our own delivery, as from takeaway. One that already was
// such a delivery gives false.
bool BillFlow::isBroughtNow() const
{
    const auto isOurs = [](const auto &order) { return order.type == OrderType::Delivery && !order.platform; };
    return edited() && m_ownDeliveryUi && isOurs(m_cart) && !isOurs(*edited()) && DeliverySettings::of(restaurant()).on;
}

void BillFlow::setDelivery(DeliveryDraft draft)
{
    m_delivery = std::move(draft);
    setCart(m_cart);                         // it may cost something else now
}

// A tip on the stored bill stands in for the setting alone; deliveries, KOTs and bills going to a
// table still take none.
bool BillFlow::tipsAllowed() const
{
    const bool isAgreed = m_stored && m_stored->tip;               // the printed bill asks for it
    return (tipsOn(restaurant()) || isAgreed) && m_cart.type != OrderType::Delivery && !is<TableKot>() && !m_table;
}

// A pool names nobody. Otherwise it is whoever took the table's order or, on an edited bill, who
// served it, else who billed it. Without a usable id it falls to the current person, and if that
// one has none either, the list is empty.
std::vector<Actor> BillFlow::defaultTipStaff() const
{
    if (tipTo(restaurant()) == TipTo::Pool)
        return {};
    std::optional<Actor> server;
    if (const auto *table = std::get_if<TableBill>(&m_mode))
        server = table->table.order.by;
    if (edited())
        server = edited()->servedBy ? edited()->servedBy : edited()->billedBy;
    const Actor staff = server && !server->id.isEmpty() ? *server : m_now.actor();
    return staff.id.isEmpty() ? std::vector<Actor>() : std::vector{staff};
}
