/*
 * Turns a push message into navigation. A message that opened the program leads to the page it is
 * about, while a delivery message that arrives during use becomes a toast. followPushes takes the
 * opening message out of PushTaps and openMessage picks the page. Delivery, kitchen and menu-scan
 * messages go through restaurantOf first, since it may switch the active restaurant and the page
 * has to match the one that is open afterwards. The tasks hold home as a QPointer and test it
 * before navigating after a wait, because the page can go meanwhile.
 */
#include "pages/home/push_routes.h"
#include "core/push/push_taps.h"
#include "core/push/push_target.h"
#include "core/db/session_database.h"
#include "features/auth/session_controller.h"
#include "features/delivery/deliveries.h"
#include "features/orders/orders_repository.h"
#include "features/shop/shop_catalogue.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/home/home_controller.h"
#include "pages/shell/navigation.h"
#include "pages/shell/restaurant_switch.h"
#include <QUrl>

namespace {

// Nothing further when the account doesn't have it, or the person stays in the one that is open.
Task<const Restaurant *> restaurantOf(JsonObject data, std::shared_ptr<SessionController> session, QPointer<HomeController> home, bool tells)
{
    // A message without "rid" gives an empty id, which passes both checks below and stands for the
    // restaurant that is open.
    const QString id = textAt(data, "rid").value_or(QString());
    const SignedIn *now = session->whoIsSignedIn();
    if (!now || (!id.isEmpty() && !now->account.restaurantById(id)))
        co_return nullptr;
    if (!id.isEmpty() && id != now->activeRestaurant().id) {
        if (tells)
            co_await switchRestaurant(home.data(), session, id);
        else if (co_await mayLeaveRestaurant(home.data()))
            co_await session->switchRestaurant(id);
        // Read anew, because the account may have changed during the wait. If another restaurant
        // than the wanted one is still active, the switch did not happen and the caller gets null.
        now = session->whoIsSignedIn();
        if (now && now->activeRestaurant().id != id)
            co_return nullptr;
    }
    // Points into the session's state, so a caller copies it or is done with it before its next
    // co_await.
    co_return now ? &now->activeRestaurant() : nullptr;
}

bool hasShop(const SessionController &session)
{
    const SignedIn *now = session.whoIsSignedIn();
    return now && shopShownFor(now->activeRestaurant());
}

void openCampaign(HomeController *home, const SessionController &session, Navigation &navigation, const JsonObject &data)
{
    // A missing "t" becomes an empty string and ends in the last branch, at the counter.
    const QString target = textAt(data, "t").value_or(QString());
    if (target == "url") {
        const QUrl link(textAt(data, "url").value_or(QString()));
        // Other schemes, and a missing url with its empty scheme, do nothing at all.
        if (link.scheme() == "https" || link.scheme() == "http")
            openOrSay(home, link, "Could not open the browser. Visit " + link.toString());
    } else if (target == "shop") {
        if (hasShop(session))
            navigation.push("ShopPage", {{"restaurantId", home->restaurantId()}});
    } else if (target == "refer") {
        navigation.push("ReferEarnPage", {{"restaurantId", home->restaurantId()}});
    } else {
        // Two names pass as they are. An unknown target becomes "counter", so the text of a
        // message cannot ask for a page that home does not know.
        home->enter(target == "reports" || target == "orders" ? target : QStringLiteral("counter"));
    }
}

// To the rider who has it, on their way; else to the board, for who may bill.
Task<> openDelivery(QPointer<HomeController> home, std::shared_ptr<SessionController> session, std::shared_ptr<Navigation> navigation, PushTarget target)
{
    // restaurantOf reads the id from "rid", so the target's restaurant is put back under that key.
    JsonObject data;
    putText(data, "rid", target.restaurantId);
    const Restaurant *active = co_await restaurantOf(data, session, home, true);
    if (!home || !active)
        co_return;
    // A copy, since the waits below give the session time to replace what active points to.
    const Restaurant restaurant = *active;
    if (target.type == DocKind::delivery && restaurant.canDeliver()) {
        constexpr int patience = 8000;
        Providers &providers = providersOf(home);
        const auto database = providers.get<SessionDatabase>();
        try {
            // Synced first, so that a delivery given out a moment ago can be found below. An
            // AppException ends just this attempt, and the lookup goes on with what the database
            // holds.
            co_await endsWithin(patience, providers.get<OrdersRepository>()->sync(restaurant.id));
        } catch (const AppException &) {     // what is known here will do
        }
        const auto look = [id = restaurant.id](Tx &tx) { return deliveriesNow(tx, id); };
        const Deliveries deliveries = co_await database->transaction(look);
        const Delivery *delivery = deliveries.find(target.id);
        if (!home)
            co_return;
        // A known delivery opens for its own rider. An unknown one opens the rider's page just for
        // somebody who is a rider and nothing else; a person who also bills goes on to the board.
        if (delivery ? delivery->isMine(session->actor().id) : restaurant.isRiderOnly()) {
            if (home->alsoDelivers())
                home->setDelivering(true);
            co_return navigation->push("RiderDeliveryPage", {{"restaurantId", restaurant.id}, {"deliveryId", target.id}});
        }
    }
    // Also reached by targets of another type and by deliveries of another rider. Who may not bill
    // sees nothing open.
    if (restaurant.canBill())
        navigation->push("DeliveriesPage", {{"restaurantId", restaurant.id}, {"wanted", target.id}});
}

Task<> openMessage(QPointer<HomeController> home, std::shared_ptr<SessionController> session, std::shared_ptr<Navigation> navigation, JsonObject data)
{
    const QString kind = textAt(data, "k").value_or(QString()), ref = textAt(data, "ref").value_or(QString());
    // Tested before the kind, so a message that has a delivery target is not looked at by the
    // branches below.
    if (const auto target = deliveryPushTarget(data)) {
        co_await openDelivery(home, session, navigation, *target);
    } else if (kind == "campaign") {
        openCampaign(home, *session, *navigation, data);
    } else if (kind == "wallet") {
        navigation->push("ReferEarnPage", {{"restaurantId", home->restaurantId()}});
    } else if (kind == "shop" && !ref.isEmpty()) {
        // The ref "cart" stands for the cart and needs the shop to be shown. Another ref is the id
        // of an order, which opens without that check.
        if (ref != "cart")
            navigation->push("ShopOrderPage", {{"restaurantId", home->restaurantId()}, {"orderId", ref}});
        else if (hasShop(*session))
            navigation->push("ShopCartPage", {{"restaurantId", home->restaurantId()}});
    } else if (kind == "ready" || kind == "kot") {
        co_await restaurantOf(data, session, home, true);    // its tickets are on the first page
    } else if (kind == "menu-scan" && !ref.isEmpty()) {
        const Restaurant *restaurant = co_await restaurantOf(data, session, home, false);
        if (home && restaurant && restaurant->canManageMenu())
            navigation->push("MenuScanPage", {{"restaurantId", restaurant->id}, {"scanId", ref}});
    }
}

}

void followPushes(HomeController *home, Providers &providers)
{
    const auto pushes = providers.get<PushTaps>();
    const auto tell = [home](const PushMessage &message) {
        // The toast needs a delivery target of kind "dlv" and some text to show; other arrivals
        // pass silently here.
        if (const auto target = deliveryPushTarget(message.data); target && target->kind == "dlv" && !message.shown.isEmpty())
            showToast(home, message.shown.join(" · "));
    };
    // With home as the context the connection ends when home is destroyed, so the raw pointer in
    // tell is not used after that.
    QObject::connect(pushes.get(), &PushTaps::arrived, home, tell);
    // The exchange empties opening, so a home page made later does not open the same message
    // again.
    if (const auto message = std::exchange(pushes->opening, std::nullopt))
        launch("Opening a push message", openMessage(home, providers.get<SessionController>(), providers.get<Navigation>(), message->data));
}
