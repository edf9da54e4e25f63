/*
 * Explains what notifications would bring before the permission itself is asked for. The words
 * depend on the person's part in the restaurant and on the kind of device, and a sample notice
 * goes with them where there is one. The explanation can be called for directly, or it offers
 * itself to an owner at the start and whenever the program becomes active. Those offers share one
 * flag, so that two of them don't ask at the same time.
 */
#include "pages/shell/notice_question.h"
#include "core/clock.h"
#include "core/db/app_database.h"
#include "core/time_of_day.h"
#include "features/auth/session_controller.h"
#include "features/home/notice_permission.h"
#include "features/home/owner_summary.h"
#include "features/security/app_lock_controller.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include <QGuiApplication>

namespace {

// The example is empty when an owner has no next reminder to show; the other cases make up their
// own.
struct Words {
    QString title, message;
    std::optional<PlannedReminder> example;
};

// The first case that fits wins: an owner whose next reminder is the daily summary, then any other
// owner, then a kitchen screen, then everybody else. Only the first promises tonight's figures, so
// it needs that very reminder.
Words wordsFor(const Restaurant &restaurant, const std::optional<PlannedReminder> &next, bool isPhone, qint64 now)
{
    const QString device = isPhone ? QStringLiteral("phone") : QStringLiteral("device"), dishes = QStringLiteral("2 × Paneer tikka, 3 × Butter naan");
    if (restaurant.isOwner() && next && next->id == dailySummary)
        return {"Know how today went, every night", "Here's what tonight's summary would say, from today's bills. Tillora makes it on this " + device + "; nothing is sent anywhere.", next};
    if (restaurant.isOwner())
        return {"Keep an eye on your restaurant", "A daily sales summary at closing time, and a nudge when you haven't checked in. Made on this " + device + " from your own bills.", next};
    if (restaurant.isKds())
        return {"Hear every new KOT", isPhone ? "This screen buzzes when a KOT comes in, even when Tillora is closed or the screen is off." : "This screen tells you when a KOT comes in.",
                PlannedReminder{.id = 0, .at = now, .title = "New KOT 12 · T4", .body = dishes, .opens = "home"}};
    return {"Know when food is ready", isPhone ? "Your phone buzzes when the kitchen marks your order ready, even when Tillora is closed. Change it any time in More → Notifications."
                                               : "You are told when the kitchen marks your order ready.",
            PlannedReminder{.id = 0, .at = now, .title = "Ready · T4", .body = dishes + " · KOT 12", .opens = "home"}};
}

// It waits until the person has looked around, and doesn't come over anything else.
Task<> offer(QPointer<QObject> shell, Providers &providers, std::shared_ptr<bool> isAsking)
{
    const auto session = providers.get<SessionController>();
    const auto lock = providers.get<AppLockController>();
    const auto permission = providers.get<NoticePermission>();
    const SignedIn *signedIn = session->whoIsSignedIn();
    // The cheap checks come first, so the permission is asked about only for an owner whose till
    // isn't covered by the lock.
    if (*isAsking || lock->covers() || !signedIn || !signedIn->activeRestaurant().isOwner() || !co_await permission->mayExplainUnasked())
        co_return;
    co_await pause(1500);
    // The session is asked again because the pointer from before the pause may no longer hold: the
    // person can have signed out in that second and a half.
    signedIn = session->whoIsSignedIn();
    if (!shell || *isAsking || lock->covers() || !signedIn || !isInFront(shell))
        co_return;
    // A copy, because the account may change while the database is being read.
    const Restaurant restaurant = signedIn->activeRestaurant();
    const auto next = co_await providers.get<AppDatabase>()->read([restaurant](Tx &tx) {
        return ownerPreview(ownerFigures(tx, restaurant), notifyPrefs(tx), tx.clock().now());
    });
    // Several runs can get this far, as each return to the program starts one. Nothing waits
    // between this check and the setting of the flag, so the first to arrive keeps the others out.
    if (!shell || !next || *isAsking)
        co_return;
    *isAsking = true;
    // The flag falls back however the coroutine ends, also by an exception; otherwise no later
    // offer would get past the checks.
    const auto done = qScopeGuard([isAsking] { *isAsking = false; });
    if (co_await askForNotices(shell.data(), providers, restaurant, next) && shell)
        showToast(shell, "You'll get tonight's summary", ToastKind::Success);
}

}

// Restaurant and reminder are taken by value, since they are used after waits that the caller's
// own objects may not outlast. The result is true only if the person agreed here and the
// permission was then given.
Task<bool> askForNotices(QPointer<const QObject> page, Providers &providers, Restaurant restaurant, std::optional<PlannedReminder> next)
{
    const auto permission = providers.get<NoticePermission>();
    const bool isPhone = providers.get<UserInterface>()->isTouch();
    const Words words = wordsFor(restaurant, next, isPhone, providers.get<Clock>()->milliseconds());
    const AskedForNotices before = co_await permission->beginToExplain();
    if (!page)
        co_return false;
    // The label tells what the button leads to: the system's settings when the answer can only be
    // changed there, otherwise its own question.
    const QString confirm = before.isUpToSettings() ? QStringLiteral("Open notification settings") : QStringLiteral("Allow notifications");
    bool isWanted = false;
    if (isPhone) {
        const QVariantMap shown{{"title", words.title}, {"message", words.message}, {"confirmLabel", confirm},
                                {"notice", words.example ? noticePreview(*words.example) : QVariantMap()}};
        // A dialog closed without an answer counts as a no.
        isWanted = (co_await askForm<bool>(page, "AllowNoticesDialog", new DialogForm, shown)).value_or(false);
    } else {
        // The plain question has no place for a drawn notice, so an owner's example is added to
        // the message as text. The made-up examples for kitchen and waiters are left out here.
        const QString shown = restaurant.isOwner() && words.example ? "\n\n" + words.example->title + '\n' + words.example->body : QString();
        isWanted = co_await askToConfirm(page, {.title = words.title, .message = words.message + shown, .confirmLabel = confirm, .cancel = "Not now", .interrupts = true});
    }
    // The permission is asked for only after a yes; a no leaves it untouched.
    co_return isWanted && co_await permission->ask();
}

void offerNotices(QObject *shell, Providers &providers)
{
    // Shared by all runs that begin from here, and kept alive by the closure and by each run.
    const auto isAsking = std::make_shared<bool>(false);
    const auto begin = [shell, &providers, isAsking] { launch("Offering notifications", offer(shell, providers, isAsking)); };
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, shell, [begin](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive)
            begin();
    });
    begin();
}

QVariantMap noticePreview(const PlannedReminder &reminder)
{
    // The reminder's time is read in the device's local time zone.
    const QTime time = QDateTime::fromMSecsSinceEpoch(reminder.at).time();
    // The summary shows its planned time, given in minutes since midnight: 22:30 becomes 60 * 22 +
    // 30 = 1350. All other notices show as just arrived.
    const QString when = reminder.id == dailySummary ? timeOfDay(60 * time.hour() + time.minute()) : QStringLiteral("now");
    return {{"from", QStringLiteral("Tillora · ") + when}, {"title", reminder.title}, {"body", reminder.body}};
}
