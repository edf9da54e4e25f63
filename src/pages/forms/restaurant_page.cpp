/*
 * Gives pages their restaurant as the session holds it at the moment of asking. Permissions and
 * currency go through restaurant() on each call, so nothing here keeps a copy that could go stale.
 * The two follow methods connect the session and the minute to update(), which a page may
 * override.
 */
#include "pages/forms/restaurant_page.h"
#include "core/minutes.h"
#include "core/money/money.h"
#include "features/auth/session_controller.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"

void RestaurantPage::fetch()
{
    if (restaurant())
        providers().get<RestaurantDataRepository>()->syncSoon(m_restaurantId);
}

// Null when nobody is signed in as well as when the account lacks this restaurant.
const Restaurant *RestaurantPage::restaurant() const
{
    const SignedIn *now = providers().get<SessionController>()->whoIsSignedIn();
    return now ? now->account.restaurantById(m_restaurantId) : nullptr;
}

bool RestaurantPage::can(const QString &permission) const
{
    const Restaurant *now = restaurant();
    return now && now->can(permission);
}

bool RestaurantPage::may(const QString &permission, const QString &action) const
{
    const bool may = can(permission);
    if (!may)
        tellNoPermission(this, action);
    return may;
}

QString RestaurantPage::money(qint64 paise) const
{
    const Restaurant *now = restaurant();
    // Without a restaurant amounts are still formatted, in rupees.
    return formatPaise(paise, currencySymbol(now ? now->currencyCode() : QStringLiteral("INR")));
}

void RestaurantPage::followRestaurant()
{
    // Call this once per page: a second connection would run update() twice for each change.
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &RestaurantPage::update);
}

void RestaurantPage::followMinutes()
{
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, &RestaurantPage::update);
}

#include "moc_restaurant_page.cpp"
