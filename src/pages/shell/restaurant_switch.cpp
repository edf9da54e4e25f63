/*
 * Lists the person's restaurants and guards the way out of the current one. Leaving goes through
 * two questions in turn, first about unsaved work, then about what this device does for others; a
 * no to either stops it. Both switching to another restaurant and adding one pass through these
 * questions before anything changes.
 */
#include "pages/shell/restaurant_switch.h"
#include "core/widgets/page_controller.h"
#include "features/account/place_text.h"
#include "features/account/restaurant_profile.h"
#include "features/auth/session_controller.h"
#include "features/desktop/duties.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "pages/shell/unsaved_work.h"
#include "pages/shell/user_interface.h"
#include <QQuickItem>
#include <QQuickWindow>

QVariantList restaurantsOf(const SessionController &session)
{
    const SignedIn *signedIn = session.whoIsSignedIn();
    QVariantList all;
    // The conditional yields a temporary list, a copy when somebody is signed in and empty when
    // not, and it lives until the loop ends.
    for (const Restaurant &r : signedIn ? signedIn->account.restaurants : std::vector<Restaurant>())
        all << QVariantMap{{"id", r.id}, {"name", r.name}, {"initials", r.initials()}, {"place", placeText(r)}, {"owned", r.isOwner()},
                           {"logoKey", RestaurantProfile::of(r).logoKey.value_or(QString())}};
    return all;
}

QString whatStopsForOthers(Providers &providers)
{
    const auto duties = providers.get<Duties>();
    const SignedIn *signedIn = providers.get<SessionController>()->whoIsSignedIn();
    if (!signedIn || !duties->isBusy())
        return {};
    const bool prints = duties->has(Duty::Printing), connects = duties->has(Duty::Hosting);
    // A busy device that doesn't host is taken to be printing. With both duties the text reads
    // "This PC prints for other devices of … and connects them. That stops until you are back."
    const QString work = !connects ? " prints for other devices of %1." : prints ? " prints for other devices of %1 and connects them." : " connects the other devices of %1.";
    return (providers.get<UserInterface>()->isTouch() ? "This device" : "This PC") + work.arg(signedIn->activeRestaurant().name) + " That stops until you are back.";
}

Task<bool> mayLoseOpenWork(QPointer<const QObject> page)
{
    // Work is looked for in the whole window that holds the page stack, not just in the given
    // page. Without a page, a host or a window there is nothing to ask about, and the answer is
    // yes.
    const auto *shell = page ? qobject_cast<QQuickItem *>(providersOf(page).get<Navigation>()->host()) : nullptr;
    co_return !shell || !shell->window() || co_await mayLoseUnsavedWork(*shell->window());
}

Task<bool> mayLeaveRestaurant(QPointer<const QObject> page)
{
    if (!co_await mayLoseOpenWork(page))
        co_return false;
    // The page may have closed during the first question, and the providers are reached through
    // it.
    const QString stops = page ? whatStopsForOthers(providersOf(page)) : QString();
    co_return stops.isEmpty() || co_await askToConfirm(page, {.title = "Leave this restaurant?", .message = stops, .confirmLabel = "Leave", .cancel = "Stay", .danger = true});
}

// The session is held by a shared pointer and the id by value, so the switch can finish even if
// the page that began it goes away. Only the toast needs the page.
Task<> switchRestaurant(QPointer<const QObject> page, std::shared_ptr<SessionController> session, QString id)
{
    if (!co_await mayLeaveRestaurant(page))
        co_return;
    co_await session->switchRestaurant(id);
    if (const SignedIn *signedIn = page ? session->whoIsSignedIn() : nullptr)
        showToast(page, "Switched to " + signedIn->activeRestaurant().name);
}

// The new one opens at once, so that this is the time to ask.
Task<> addRestaurant(QPointer<const QObject> page)
{
    if (co_await mayLeaveRestaurant(page) && page)
        providersOf(page).get<Navigation>()->push("OnboardingPage", {{"adding", true}});
}
