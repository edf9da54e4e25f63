/*
 * Decides which screen comes next and what is asked before a session begins or ends. Navigation
 * follows the session and sends out signals with the page's file; the end of a session leads back
 * to signing in. Before another person signs in, askAboutLoss warns of changes and carts that
 * would be lost. askAndSignOut settles open work, collects what stays on the device, asks, and
 * only then pauses the print station and signs out.
 */
#include "pages/shell/navigation.h"
#include "core/db/app_database.h"
#include "core/db/unsent.h"
#include "core/errors/errors.h"
#include "core/widgets/page_controller.h"
#include "core/widgets/qml_type.h"
#include "features/account/stored_account.h"
#include "features/account/stranded_sales.h"
#include "features/auth/auth_repository.h"
#include "features/desktop/duties.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_stations.h"
#include "features/selling/held_carts.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/restaurant_switch.h"
#include "pages/shell/user_interface.h"

namespace {

// What is on this device alone. It waits for whoever signs out, and is gone once somebody else signs in.
struct OnlyHere {
    qint64 changes = 0;
    QStringList carts = {};
    QString stranded = {};                   // a sentence on what waits for somebody else

    // All three are read in one transaction, so they fit together. Changes of stranded restaurants
    // are left out of the count, because the stranded sentence tells of them.
    static OnlyHere now(Tx &tx) { return {unsentExceptOf(tx, strandedRestaurants(tx)), cartsOnlyHere(tx), strandedSales(tx)}; }
    bool isNothing() const { return changes == 0 && carts.isEmpty() && stranded.isEmpty(); }
    QString what() const { return changes > 0 ? QStringLiteral("changes") : QStringLiteral("saved carts"); }
    QString sentences(bool isLost) const;
};

QString OnlyHere::sentences(bool isLost) const
{
    constexpr qsizetype named = 4;
    QStringList all;
    if (!carts.isEmpty()) {
        // Six carts give the first four names and "and 2 more". Four or fewer get no tail, and
        // std::min below keeps first() within the list.
        const QString more = carts.size() > named ? QStringLiteral(" and %1 more").arg(carts.size() - named) : QString();
        all << (isLost ? "Saved carts that are not billed yet will be deleted: " : "Saved carts that are not billed yet stay on this device: ") + carts.first(std::min(named, carts.size())).join(QStringLiteral(", ")) + more + '.';
    }
    if (changes > 0)
        all << QString::number(changes) + (changes == 1 ? " change on this device has" : " changes on this device have")
                   + (isLost ? " not synced yet and will be lost." : " not synced yet and will be sent when you sign in here again.");
    if (!stranded.isEmpty())
        all << stranded;
    return all.join(' ');
}

// Somebody signs in where the last person's changes or carts still wait.
Task<> askAboutLoss(QPointer<QObject> host, std::shared_ptr<AppDatabase> database, UnsentChanges unsent, std::shared_ptr<Question> question)
{
    const auto savedCarts = [handedOver = unsent.handedOver](Tx &tx) { return cartsOnlyHere(tx, handedOver); };
    // unsent is taken by value, since the coroutine may run on after the caller's reference has
    // gone. stranded stays empty, so the dialog speaks of carts and changes alone.
    const OnlyHere lost{.changes = unsent.count, .carts = co_await database->transaction(savedCarts)};
    const auto where = [handedOver = unsent.handedOver](Tx &tx) { return namesWithChanges(tx, handedOver); };
    const QString places = co_await database->transaction(where);        // the last person may work there no longer
    const Confirmation loss{.title = "Sign in and lose " + lost.what() + '?',
                          .message = lost.sentences(true) + " To keep them, " + (places.isEmpty() ? QStringLiteral("sign in with the account that was used here before.")
                                                                                                          : "let somebody sign in first who works at " + places + '.'),
                          .confirmLabel = "Sign in anyway",
                          .cancel = "Stay",
                          .danger = true};
    // Nothing to lose answers yes without a dialog, as || then skips the question.
    question->answer(lost.isNothing() || co_await askToConfirm(host, loss));   // carts of earlier days are nothing
}

}

std::shared_ptr<Navigation> Navigation::build(Providers &providers)
{
    const std::shared_ptr<Navigation> navigation(new Navigation(providers));
    const auto session = providers.get<SessionController>();
    // With navigation as the context the connection ends with either object, so the lambda is not
    // called with a pointer to a deleted one.
    connect(session.get(), &SessionController::changed, navigation.get(), [n = navigation.get(), s = session.get()] { n->follow(s->state()); });
    // The signal tells only of later changes; the state already there has to be followed by hand.
    navigation->follow(session->state());
    // The repository may keep this callback longer than the navigation lives, hence the QPointer.
    providers.get<AuthRepository>()->askBeforeLoss([n = QPointer(navigation.get())](std::unique_ptr<Question> question, const UnsentChanges &unsent) {
        if (n)
            launch("Signing in", askAboutLoss(n->m_host, n->m_providers.get<AppDatabase>(), unsent, std::move(question)));
    });
    return navigation;
}

Navigation *Navigation::create(QQmlEngine *engine, QJSEngine *)
{
    Navigation *navigation = providersOf(*engine).get<Navigation>().get();
    // The provider's shared pointer owns the object; without this the engine would delete it as
    // well.
    QQmlEngine::setObjectOwnership(navigation, QQmlEngine::CppOwnership);
    return navigation;
}

QUrl Navigation::fileOf(const QString &page) const
{
    return m_providers.get<UserInterface>()->screen(page);
}

void Navigation::push(const QString &page, const QVariantMap &properties)
{
    emit pushed(fileOf(page), properties);
}

void Navigation::goFresh(const QString &page)
{
    emit wentFresh(fileOf(page));
}

void Navigation::pop()
{
    emit popped();
}

void Navigation::goHome()
{
    if (const auto &state = m_providers.get<SessionController>()->state())
        goFresh(screenAfter(*state));
}

// Nobody shall bill in another restaurant without having noticed.
static Task<> tellOfLeaving(QPointer<QObject> host, std::shared_ptr<AppDatabase> database, QString left, QString now)
{
    const QString waiting = co_await database->transaction([](Tx &tx) { return strandedSales(tx); });
    // Both names go in with one arg() call, so a %2 within the first name is left alone. trimmed()
    // takes off the last space when nothing waits.
    co_await askToConfirm(host, {.title = "You are in another restaurant", .message = QStringLiteral("You no longer work at %1. This is %2. ").arg(left, now).append(waiting).trimmed(),
                                 .confirmLabel = "OK", .cancel = {}, .interrupts = true});
}

// Whatever page is open, the end of a session leads back to signing in.
void Navigation::follow(const std::optional<SessionState> &now)
{
    const bool signedIn = now && !std::holds_alternative<SignedOut>(*now);
    // Starting up signed out shows no message, because m_wasSignedIn is still false then.
    // Onboarding counts as signed in here.
    if (now && !signedIn && m_wasSignedIn) {
        goHome();
        showToast(m_host, m_providers.get<SessionController>()->error().value_or(QStringLiteral("You have been signed out.")));
    }
    m_wasSignedIn = signedIn;
    const SignedIn *at = now ? std::get_if<SignedIn>(&*now) : nullptr;
    // Stores the new restaurant and hands back the old one in one step. Signing out leaves an
    // empty pair, so the next person is not compared with the last one's restaurant.
    const auto before = std::exchange(m_workedAt, at ? std::pair(at->restaurantId, at->activeRestaurant().name) : std::pair<QString, QString>());
    // Changing to another of one's own restaurants stays silent, as the old one is still in the
    // account.
    if (at && !before.first.isEmpty() && !at->account.restaurantById(before.first))
        launch("Telling where one works now", tellOfLeaving(m_host, m_providers.get<AppDatabase>(), before.second, m_workedAt.second));
}

QString screenAfter(const SessionState &state)
{
    if (std::holds_alternative<SignedIn>(state))
        return QStringLiteral("Shell");
    return std::holds_alternative<NeedsOnboarding>(state) ? QStringLiteral("OnboardingPage") : QStringLiteral("SignInPage");
}

// Others must not go on sending their slips here.
static Task<> signOutFrom(Providers &providers)
{
    const auto session = providers.get<SessionController>();
    if (session->whoIsSignedIn() && providers.get<Duties>()->has(Duty::Printing)) {
        // Copied, since the session may change during the waits below.
        const QString id = session->whoIsSignedIn()->restaurantId;
        // Pausing comes before the sync, and both before signOut, while the session is still
        // there. The wait for the sync is limited so that a slow connection does not hold up
        // signing out for long.
        co_await providers.get<PrintStations>()->pauseStation(id);
        try {
            co_await endsWithin(5000, providers.get<OrdersRepository>()->sync(id));
        } catch (const AppException &) {     // without the internet one signs out all the same
        }
    }
    co_await session->signOut();
}

Task<> askAndSignOut(const QObject *page, Providers &providers, SignOutWhy why)
{
    const QPointer<const QObject> here(page);
    const auto session = providers.get<SessionController>();
    if (!co_await mayLoseOpenWork(here))
        co_return;
    session->keepOpenCarts();   // an open cart is one of those that stay here
    const auto onlyHere = [](Tx &tx) { return OnlyHere::now(tx); };
    // Read after keepOpenCarts, or the open cart would be missing from the question.
    const OnlyHere kept = co_await providers.get<AppDatabase>()->transaction(onlyHere);
    // The pointer reaches into the session's state, so it is used up before the next wait.
    const auto *signedIn = session->state() ? std::get_if<SignedIn>(&*session->state()) : nullptr;
    const bool isStaff = signedIn && signedIn->account.isStaffOnly();

    Confirmation question{.title = "Sign out of Tillora?", .confirmLabel = "Sign out", .danger = true};
    question.message = isStaff ? "To come back you will need a new join code from the owner."
                               : "You can sign back in any time with your mobile number or email.";
    if (why == SignOutWhy::ForgottenPin) {
        // Replaces the whole question, danger included, so it must come before anything is
        // prepended.
        question = {.title = "Forgot your PIN?",
                    .message = isStaff ? "To come back you will need a new join code from the owner. Ask for it first."
                                       : "Sign out, then sign in again with your phone or email. After that you can set a new PIN in More → My PIN.",
                    .confirmLabel = "Sign out", .cancel = "Stay"};
    }
    if (const QString stops = whatStopsForOthers(providers); !stops.isEmpty())
        question.message.prepend(stops + ' ');
    if (!kept.isNothing()) {
        // Prepended last, so it is read first: what stays here, what stops for others, then how to
        // come back.
        question.message.prepend(kept.sentences(false) + ' ');
        question.confirmLabel = "Sign out anyway";
        question.cancel = "Stay";
    }
    // The page may close while the dialog is open, so the pointer is checked again. On a no, or
    // without the page, nobody is signed out.
    if (here && co_await askToConfirm(here, question) && here)
        co_await runBusy(here, "Signing out…", signOutFrom(providers));
    else
        session->goOn();
}

TILLORA_QML_TYPE("Tillora.Pages", Navigation)
#include "moc_navigation.cpp"
