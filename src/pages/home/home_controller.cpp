/*
 * Keeps the home page in step with who is signed in and what they may do in the active restaurant.
 * Each change of the session runs follow, which swaps the restaurant, renews what is watched for
 * it, rebuilds the groups of "More" and emits changed; if rights or the restaurant itself are
 * gone, it emits withdrawn. Choices on the page go the other way: open and enter pass through go,
 * which asks for a PIN where one is needed and only then emits where to go.
 */
#include "pages/home/home_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/db/session_database.h"
#include "core/widgets/qml_type.h"
#include "features/account/place_text.h"
#include "features/account/restaurant_profile.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/day/day_settings.h"
#include "features/delivery/deliveries.h"
#include "features/shop/shop_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/home/push_routes.h"
#include "pages/security/pin_questions.h"
#include "pages/shell/navigation.h"
#include "pages/shell/new_riders.h"
#include "pages/shell/news.h"
#include "pages/shell/restaurant_switch.h"
#include "pages/shell/unprinted_news.h"
#include "pages/shell/user_interface.h"

// Must match the title of the last group in more_rows.cpp. device finds its rows by it and groups
// leaves them out by it; were only one of the two changed, they would move from device to groups.
static const QString deviceGroup = QStringLiteral("Device and you");

// One key for each restaurant, so someone who delivers in one can still sell in another on the
// same device.
static QString deliveringKey(const QString &restaurantId)
{
    return "home.delivery." + restaurantId;
}

void HomeController::start()
{
    // follow reads m_session, so it is set first.
    m_session = providers().get<SessionController>();
    connect(m_session.get(), &SessionController::changed, this, &HomeController::follow);
    follow();
    showNews(this, providers());
    if (!providers().get<SyncController>()->syncedWithin())
        syncNow();
    QMetaObject::invokeMethod(this, [this] { followPushes(this, providers()); }, Qt::QueuedConnection);      // once its places are there
}

void HomeController::follow()
{
    const SignedIn *signedIn = m_session->whoIsSignedIn();
    if (!signedIn)
        return;                              // the program leaves this page at once
    // m_restaurant is still the former one here. On the first run its id is empty, so that counts
    // as a change too and sets up the watches.
    if (signedIn->activeRestaurant().id != m_restaurant.id) {
        launch(seeToUnprinted(this, providers(), signedIn->activeRestaurant()));
        seeToNewRiders(this, providers(), signedIn->activeRestaurant());
        const QString key = deliveringKey(signedIn->activeRestaurant().id);
        // The query runs again when the key changes, long after this call, and so owns a copy of
        // it. A key that was never written counts as false.
        m_delivering = providers().get<AppDatabase>()->watch({keyValueTopic(key)}, [key](Tx &tx) { return getValue(tx, key) == u"1"; });
        connect(m_delivering.get(), &LiveBase::changed, this, &HomeController::changed);
        m_deliveries = deliveriesProvider(providers(), signedIn->activeRestaurant().id);
        connect(m_deliveries.get(), &LiveBase::changed, this, &HomeController::followOwn, Qt::UniqueConnection);   // it may come back
        followOwn();
    }
    const Restaurant before = std::exchange(m_restaurant, signedIn->activeRestaurant());
    // lookForShopOrders calls follow again when it has its answer. That round finds the same
    // restaurant with the shop already hidden before, so it starts no further lookup; without the
    // part in brackets the two would call each other without end.
    if (m_restaurant.isOwner() && !shopShownFor(m_restaurant) && (before.id != m_restaurant.id || shopShownFor(before)))
        launch(lookForShopOrders(this));
    const auto owned = std::ranges::count_if(signedIn->account.restaurants, &Restaurant::isOwner);
    m_more = moreGroupsFor(m_restaurant, int(owned), m_hasShopOrders, *providers().get<UserInterface>());
    emit changed();
    // What was open before, less what is open now. Staff who lose "menu" but keep "bill" have
    // MenuPage and StationsPage in here, but not BarcodesPage, for which either right is enough.
    QStringList gone = pagesOpenTo(before);
    for (const QString &page : pagesOpenTo(m_restaurant))
        gone.removeAll(page);
    // Emitted in two cases: the former restaurant is no longer in the account, told by an empty
    // list, or it is the same restaurant with fewer pages. The first run has no former id, and a
    // switch by choice leaves the former one in the account, so neither withdraws anything.
    if (const bool hasLeft = !before.id.isEmpty() && !signedIn->account.restaurantById(before.id); hasLeft || (before.id == m_restaurant.id && !gone.isEmpty()))
        emit withdrawn(hasLeft ? QStringList() : gone);
}

void HomeController::tellOfRights()
{
    showToast(this, QStringLiteral("The owner has changed what you may do here."));
}

// Whoever still has something to bring when own delivery is switched off finishes it.
void HomeController::followOwn()
{
    const auto isOwn = [me = m_session->actor().id](const Delivery &delivery) { return delivery.isMine(me) && isUnderWay(delivery.status); };
    // Until the list has loaded it counts as empty.
    const bool bringsSome = std::ranges::any_of(m_deliveries->valueOr({}).all(), isOwn);
    // The deliveries of others change the list too, so changed is emitted only when the answer
    // flips.
    if (std::exchange(m_bringsSome, bringsSome) != bringsSome)
        emit changed();
}

// One paid order is enough for the row in "More", which the call of follow then adds. If the
// lookup fails, m_hasShopOrders stays as it was.
Task<> HomeController::lookForShopOrders(QPointer<HomeController> home)
{
    const auto shop = home->providers().get<ShopRepository>();
    try {
        const QList<ShopOrder> orders = co_await shop->orders();
        if (!home)
            co_return;
        home->m_hasShopOrders = std::ranges::any_of(orders, &ShopOrder::paid);
        home->follow();
    } catch (const AppException &) {         // without the internet there is nothing to see there either
    } catch (const JsonProblem &problem) {
        qWarning("The orders of the shop: %s", problem.what());
    }
}

QString HomeController::logoKey() const
{
    return RestaurantProfile::of(m_restaurant).logoKey.value_or(QString());
}

QString HomeController::place() const
{
    // Anyone but the owner reads as staff here, a manager too.
    return placeText(m_restaurant) + (m_restaurant.isOwner() ? QStringLiteral(" · Owner") : QStringLiteral(" · Staff"));
}

QString HomeController::person() const
{
    const SignedIn *signedIn = m_session ? m_session->whoIsSignedIn() : nullptr;
    if (!signedIn)
        return {};
    const OwnerUser &user = signedIn->account.user;
    const QString name = user.fullName.value_or(QString()).trimmed(), phone = user.phone.value_or(QString());
    // The first that isn't empty wins. A name of blanks only has been trimmed to nothing and gives
    // way to the phone, and that to the email.
    return !name.isEmpty() ? name : !phone.isEmpty() ? "+" + phone : user.email.value_or(QString());
}

QString HomeController::version() const
{
    return QStringLiteral("Version " TILLORA_VERSION);
}

// A kitchen's screen shows its tickets, a rider's their deliveries.
QString HomeController::onlyPage() const
{
    // The kitchen's screen goes before the rider's. Where the build lacks the screen, the answer
    // is empty, as for someone with more than one task.
    const QString page = m_restaurant.isKds() ? "KitchenPage" : m_restaurant.isRiderOnly() || isDelivering() ? "RiderPage" : "";
    return providers().get<UserInterface>()->screen(page).isEmpty() ? QString() : page;
}

bool HomeController::alsoDelivers() const
{
    // m_bringsSome keeps this true after own delivery is switched off, until nothing of theirs is
    // under way. isDelivering asks here as well, so a stored "1" counts for nothing while this is
    // false.
    return !m_restaurant.isOwner() && !m_restaurant.isKds() && m_restaurant.canBill() && m_restaurant.canDeliver() && (DeliverySettings::of(m_restaurant).on || m_bringsSome);
}

void HomeController::setDelivering(bool delivers)
{
    // No member changes here: isDelivering sees the value through the watch that follow has on
    // this key. The key is built now, so a switch of restaurant before the write can't turn it to
    // the wrong one.
    const auto keep = [key = deliveringKey(m_restaurant.id), delivers](Tx &tx) { setValue(tx, key, delivers ? "1" : "0"); };
    launch(providers().get<SessionDatabase>()->transaction(keep));
}

bool HomeController::closesDays() const
{
    return m_restaurant.can("day") && DaySettings::of(m_restaurant).closeDay;
}

QVariantList HomeController::restaurants() const
{
    return m_session ? restaurantsOf(*m_session) : QVariantList();
}

bool HomeController::canAddRestaurant() const
{
    // Needs the screen for it and at least one restaurant that the person owns.
    const QVariantList all = restaurants();
    return !providers().get<UserInterface>()->screen("OnboardingPage").isEmpty()
           && std::ranges::any_of(all, [](const QVariant &r) { return r.toMap().value("owned").toBool(); });
}

QVariantList HomeController::main() const
{
    // moreGroupsFor drops empty groups, so the first one may carry a title and is then not the
    // main one.
    return !m_more.empty() && m_more.front().title.isEmpty() ? m_more.front().rows : QVariantList();
}

QVariantList HomeController::groups() const
{
    QVariantList all;
    for (const MoreGroup &group : m_more)
        if (!group.title.isEmpty() && group.title != deviceGroup)
            all << QVariantMap{{"title", group.title}, {"rows", group.rows}};
    return all;
}

QVariantList HomeController::device() const
{
    return !m_more.empty() && m_more.back().title == deviceGroup ? m_more.back().rows : QVariantList();
}

void HomeController::open(const QString &page)
{
    launch(go(this, guardOf(page), &HomeController::opened, page));
}

void HomeController::enter(const QString &place)
{
    // Only "reports", for someone who may see them, has a guard; go lets the rest through without
    // a PIN.
    const bool isGuarded = place == "reports" && canSeeReports();
    launch(go(this, isGuarded ? std::optional(PinAction::Reports) : std::nullopt, &HomeController::entered, place));
}

void HomeController::closeDay()
{
    launch(askAndClose(this));
}

Task<> HomeController::askAndClose(QPointer<HomeController> home)
{
    // The day is that of the moment when the PIN was accepted, not of the tap. Without the PIN, or
    // with the page gone, nothing is emitted.
    if (co_await requirePin(home, PinAction::DayClose) && home)
        emit home->closing(businessDay(home->providers().get<Clock>()->now(), home->m_restaurant.dayStartMinutes()));
}

// arrived is the signal to emit, opened or entered, so both share one way in. where is a copy,
// since the caller's string may be gone by the time an answer comes.
Task<> HomeController::go(QPointer<HomeController> home, std::optional<PinAction> guard, void (HomeController::*arrived)(const QString &), QString where)
{
    // Without a guard the first wait is skipped. MyPinPage has no guard in the table but a
    // question of its own; a no to either ends it quietly.
    if ((guard && !co_await requirePin(home, *guard)) || (where == "MyPinPage" && !co_await askBeforePinChange(home)))
        co_return;
    if (home)
        emit (home->*arrived)(where);
}

void HomeController::switchRestaurant(const QString &id)
{
    // The :: is needed, as the member of the same name hides the free function.
    if (id != m_restaurant.id)
        launch(::switchRestaurant(this, m_session, id));
}

void HomeController::addRestaurant()
{
    launch(::addRestaurant(this));
}

void HomeController::syncNow()
{
    if (!m_syncing)
        launch(sync(this));
}

Task<> HomeController::sync(QPointer<HomeController> home)
{
    // Holds m_syncing while the coroutine runs, so the sync from start and one from a tap don't
    // overlap.
    const auto busy = during(home, &HomeController::m_syncing);
    co_await home->providers().get<SyncController>()->syncNow();
}

void HomeController::help()
{
    showSupport(providers(), "More");
}

void HomeController::signOut()
{
    launch(askAndSignOut(this, providers()));
}

TILLORA_QML_TYPE("Tillora.Pages", HomeController)
#include "moc_home_controller.cpp"
