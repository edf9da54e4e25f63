/*
 * Holds live records of one restaurant for a bill and answers questions from their latest values.
 * The constructor subscribes to them, readRestaurant derives the billing settings and offers from
 * the stored restaurant, and changed() tells listeners to ask again. The getters fall back to
 * empty values until a record has been read, and the session is asked anew for who is signed in.
 */
#include "features/selling/restaurant_now.h"
#include "core/money/money.h"
#include "features/account/account_repository.h"
#include "features/data/live_records.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/auth/session_controller.h"
#include "features/tables/running_tables.h"

// The restaurant is moved in first, because the providers after it take its id. Whether loyalty is
// followed is decided here by its settings, and later changes to them don't alter that.
RestaurantNow::RestaurantNow(Providers &providers, Restaurant restaurant, QObject *parent)
    : QObject(parent), m_restaurant(std::move(restaurant)),
      m_session(providers.get<SessionController>()),
      m_stored(restaurantProvider(providers, m_restaurant.id)),
      m_menu(menuProvider(providers, m_restaurant.id)),
      m_customers(customersProvider(providers, m_restaurant.id)),
      m_accounts(moneyAccountsProvider(providers, m_restaurant.id)),
      m_stock(inventoryProvider(providers, m_restaurant.id)),
      m_tables(tablesProvider(providers, m_restaurant.id)),
      m_floor(floorProvider(providers, m_restaurant.id)),
      m_loyalty(LoyaltySettings::of(m_restaurant).on ? loyaltyProvider(providers, m_restaurant.id) : nullptr)
{
    readRestaurant();
    // Connected before changed() is passed on below: slots run in the order of their connection,
    // so listeners find the new settings already read.
    connect(m_stored.get(), &LiveBase::changed, this, &RestaurantNow::readRestaurant);
    // Customers that are ready by now send no customersCame(); whoever waits for it has to check
    // knowsWhoPaysHow() first.
    if (!m_customers->isReady())
        connect(m_customers.get(), &LiveBase::changed, this, &RestaurantNow::customersCame, Qt::SingleShotConnection);
    for (const LiveBase *records : std::initializer_list<const LiveBase *>{m_stored.get(), m_menu.get(), m_customers.get(), m_stock.get(), m_tables.get()})
        connect(records, &LiveBase::changed, this, &RestaurantNow::changed);
    if (m_loyalty)
        connect(m_loyalty.get(), &LiveBase::changed, this, &RestaurantNow::changed);
}

void RestaurantNow::readRestaurant()
{
    // If nothing is stored yet, or no longer, the restaurant known so far stays.
    if (const std::optional<Restaurant> stored = m_stored->valueOr({}))
        m_restaurant = *stored;
    m_billing = BillingSettings::of(m_restaurant);
    m_offers = OfferBook::fromSettings(m_restaurant.settings);
}

QString RestaurantNow::symbol() const
{
    return currencySymbol(m_restaurant.currencyCode());
}

QString RestaurantNow::money(qint64 paise) const
{
    return formatPaise(paise, symbol());
}

Actor RestaurantNow::actor() const
{
    return m_session->actor();
}

const Menu &RestaurantNow::menu() const
{
    return m_menu->valueOr(Menu::empty());
}

std::optional<RunOrder> RestaurantNow::orderOn(const QString &tableId) const
{
    const TableStates tables = m_tables->valueOr({});
    const auto state = tables.constFind(tableId);
    // A table that is unknown or in another state than running has no order.
    const auto *running = state == tables.constEnd() ? nullptr : std::get_if<RunningTable>(&*state);
    return running ? std::optional(running->order) : std::nullopt;
}

QString RestaurantNow::tableName(const QString &tableId) const
{
    return m_floor->valueOr({}).nameOf(tableId);
}

std::optional<Customer> RestaurantNow::customer(const QString &id) const
{
    const ById<Customer> customers = m_customers->valueOr({});
    const Customer *customer = customers.find(id);
    // Copied, as the pointer leads into a collection that is local to this call.
    return customer ? std::optional(*customer) : std::nullopt;
}

CustomerLoyalty RestaurantNow::loyalty(const QString &customerId) const
{
    return m_loyalty ? m_loyalty->valueOr({}).value(customerId) : CustomerLoyalty();
}

#include "moc_restaurant_now.cpp"
