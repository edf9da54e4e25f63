/*
 * Moves the session between signed out, onboarding and signed in. Accounts from start, a finished
 * sign-in, onboarding or a reload after saved settings pass through enter, which picks the
 * restaurant or ends the session; show then stores the result and emits changed. signOut and
 * expire end the session first and go to show directly. Work that waits holds a shared pointer to
 * the controller, and has to look at state or session afresh afterwards, since either may have
 * changed meanwhile.
 */
#include "features/auth/session_controller.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "core/push/push_service.h"
#include "features/account/stored_account.h"
#include "features/auth/auth_repository.h"
#include "features/growth/install_source.h"
#include "features/auth/sync_controller.h"
#include "features/settings/settings_repository.h"
#include <QCryptographicHash>

// By this the tokens of a session that was signed out are known when they turn up again.
static const QString endedKey = QStringLiteral("session.ended");

// Only a hash goes into the database, so the refresh token can't be read back from there, yet the
// same token gives the same mark again.
static QString markOf(const AuthTokens &tokens)
{
    return QString::fromLatin1(QCryptographicHash::hash(tokens.refreshToken.toUtf8(), QCryptographicHash::Sha256).toHex());
}

// A locked keyring keeps what it has: tokens that were signed out, or those of whoever was here before the last person.
static bool areOutdated(Tx &tx, const AuthTokens &tokens)
{
    const std::optional<Account> account = storedAccount(tx);
    // Either sign is enough. Without a stored account only the mark counts, and tokens that carry
    // no user id are not held against the account.
    return getValue(tx, endedKey) == markOf(tokens) || (account && !tokens.userId.isEmpty() && tokens.userId != account->user.id);
}

const Restaurant &SignedIn::activeRestaurant() const
{
    // The id may belong to a restaurant the account has lost; then the first one stands in. The
    // list must not be empty, which enter makes sure of before it shows SignedIn.
    const Restaurant *active = account.restaurantById(restaurantId);
    return active ? *active : account.restaurants.front();
}

Actor SessionController::actor() const
{
    const SignedIn *signedIn = whoIsSignedIn();
    return signedIn ? Actor{signedIn->account.user.id, signedIn->account.user.fullName.value_or(QString())} : Actor();
}

SessionController::SessionController(Providers &providers) : m_providers(&providers) {}

std::shared_ptr<SessionController> SessionController::build(Providers &providers)
{
    const auto made = std::make_shared<SessionController>(providers);
    connect(providers.get<ApiClient>().get(), &ApiClient::sessionExpired, made.get(), &SessionController::expire);
    return made;
}

// What still runs when the program ends learns it here.
Providers &SessionController::providers() const
{
    // The pointer is null after close() or once the Providers are destroyed. Coroutines that
    // resume later come through here and stop with SessionOver instead of using a dead object.
    if (!m_providers)
        throw SessionOver();
    return *m_providers;
}

Task<> SessionController::start()
{
    const auto self = shared_from_this();
    // Kept from before the first wait, so that the end can tell whether this very session is over,
    // even if another has begun.
    const auto session = providers().session();
    m_error.reset();
    std::optional<QString> problem;
    try {
        const auto accounts = providers().get<AccountRepository>();
        const auto store = providers().get<TokenStore>();
        const std::optional<AuthTokens> tokens = co_await store->read();
        const auto check = [tokens](Tx &tx) {
            recallServerTime(tx);    // no page opens on a wrong day
            return !tokens || areOutdated(tx, *tokens);
        };
        // Outdated tokens are cleared as well, or the next start would find them again.
        if (co_await providers().get<AppDatabase>()->read(check)) {
            if (tokens)
                co_await store->clear();
            show(SignedOut());
            co_return;
        }
        // The stored account comes first; fetch is needed only when there is none.
        std::optional<Account> account = co_await accounts->cached();
        if (!account)
            account = co_await accounts->fetch();
        enter(*account, co_await accounts->activeRestaurantId());
        co_return;
    } catch (const SessionOver &) {
        co_return;
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    if (session->isOver())   // it has expired on the way, and that is shown already
        co_return;
    // The state stays as it was, so after a failed first start it is still empty. changed is
    // emitted here because show would also set a state.
    m_error = problem;
    emit changed();
}

Task<SessionState> SessionController::signedIn(Account account)
{
    const auto self = shared_from_this();
    const std::optional<QString> active = co_await providers().get<AccountRepository>()->activeRestaurantId();
    enter(account, active);                  // the first page begins to sync
    // This need not be SignedIn: an account without a restaurant gives NeedsOnboarding.
    co_return *m_state;
}

Task<> SessionController::completeOnboarding(AccountRepository::NewRestaurant restaurant, QString fullName)
{
    const auto self = shared_from_this();
    const auto source = providers().get<InstallSource>();
    const InstallInfo info = co_await source->load();
    const Account account = co_await providers().get<AccountRepository>()->completeOnboarding(restaurant, fullName, info.acq(), info.refCode());
    // Marked only after onboarding has succeeded, so a failed try leaves the source to be sent
    // with the next one.
    co_await source->markSent(account.user.id);
    enter(account, restaurant.restaurantId);
}

Task<> SessionController::addRestaurant(AccountRepository::NewRestaurant restaurant)
{
    const auto self = shared_from_this();
    const Account account = co_await providers().get<AccountRepository>()->addRestaurant(restaurant);
    enter(account, restaurant.restaurantId);
}

Task<> SessionController::switchRestaurant(QString id)
{
    const auto self = shared_from_this();
    const SignedIn *now = whoIsSignedIn();
    // An id the account doesn't have is ignored, and nothing is stored for it.
    if (!now || !now->account.restaurantById(id))
        co_return;
    co_await providers().get<AccountRepository>()->setActiveRestaurant(id);
    // Asked again because the session may have ended during the wait; the earlier pointer leads
    // into a state that may have been replaced.
    if (whoIsSignedIn())
        enter(whoIsSignedIn()->account, id);
}

void SessionController::applySynced(const Account &account)
{
    // A copy that arrives after signing out must not sign the person in again. During onboarding
    // there is no current restaurant, so the stored id is used.
    if (m_state && *m_state != SessionState(SignedOut()))
        enter(account, whoIsSignedIn() ? whoIsSignedIn()->restaurantId : m_activeId);
}

Task<> SessionController::signOut()
{
    const auto self = shared_from_this();
    const auto session = providers().session();
    const auto api = providers().get<ApiClient>();
    const auto auth = providers().get<AuthRepository>();
    const auto database = providers().get<AppDatabase>();
    // Read before auth->signOut() forgets them, because the mark is made from them further down.
    const std::optional<AuthTokens> tokens = co_await providers().get<TokenStore>()->read();
    const QString device = co_await database->transaction(&installId);
    session->check();       // somebody else signs out already
    session->end();         // nothing that is under way stores anything from here on …
    api->endSession();      // … or waits for an answer
    co_await PushService::unregister(api, device);
    co_await auth->signOut();
    // Leaving the account and setting the mark share one transaction, so neither is stored without
    // the other. If it fails, the person is signed out all the same and sees the reason.
    const auto leave = [mark = tokens ? std::optional(markOf(*tokens)) : std::nullopt](Tx &tx) {
        leaveAccount(tx);
        setValue(tx, endedKey, mark);
    };
    std::optional<QString> problem;
    try {
        co_await database->transaction(leave);
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    providers().endSession();
    show(SignedOut(), problem);
}

// The server no longer accepts the session. What is stored here waits for the person to come back.
void SessionController::expire()
{
    // Several requests may be refused at once; the first ends the session and the others stop
    // here.
    if (!m_providers || m_providers->session()->isOver() || m_state == SessionState(SignedOut()))
        return;
    // Emitted while the session still runs, so that listeners can store what is open before it
    // ends.
    emit ending();
    m_providers->endSession();
    show(SignedOut(), SessionExpiredException().message);
}

void SessionController::enter(const Account &account, const std::optional<QString> &restaurantId)
{
    m_activeId = restaurantId;
    // enter runs many times in a session. Without the unique connection each run would add another
    // reload for every save.
    connect(providers().get<SettingsRepository>().get(), &SettingsRepository::saved, this, &SessionController::reloadSoon, Qt::UniqueConnection);
    if (account.needsOnboarding || account.restaurants.empty()) {
        // The same empty account means two things: for somebody new it leads to onboarding, for
        // somebody already at work it ends the session.
        const SignedIn *before = whoIsSignedIn();
        if (!before)
            return show(NeedsOnboarding{account});
        // Somebody who works here no longer. What they have sold waits for whoever signs in next.
        const QString why = "You no longer work at " + before->activeRestaurant().name + '.';
        // The reason is put together before this, since before points into m_state, which show
        // replaces.
        emit ending();
        launch("Forgetting the session", providers().get<TokenStore>()->clear());
        providers().endSession();
        return show(SignedOut(), why);
    }
    const bool isThere = restaurantId && account.restaurantById(*restaurantId);
    // If the stored id is B and the account now has A and C, work goes on in A.
    const QString next = isThere ? *restaurantId : account.restaurants.front().id;
    const SignedIn *before = whoIsSignedIn();
    const bool billsNoMore = before && before->activeRestaurant().canBill() && !account.restaurantById(next)->canBill();
    // Comes before show, so listeners still find the old restaurant in the state while they store
    // their work.
    if (before && (before->restaurantId != next || billsNoMore))
        emit ending();
    show(SignedIn{account, next});
}

void SessionController::show(SessionState state, std::optional<QString> error)
{
    // Equal state and error emit nothing, so a reload that brings no news doesn't disturb the
    // pages. A call without an error clears the last one.
    if (m_state == state && m_error == error)
        return;
    m_state = std::move(state);
    m_error = std::move(error);
    emit changed();
}

void SessionController::reloadSoon()
{
    // Set before joining, so that a reload already under way takes another turn for this save.
    m_isStale = true;
    launch("Reading the account again", m_reload.join(&SessionController::reload, shared_from_this()));
}

Task<> SessionController::reload(std::shared_ptr<SessionController> self)
{
    // The flag is cleared before reading. Two saves during one read therefore cause one more read,
    // not two, and the last save is still seen.
    while (std::exchange(self->m_isStale, false)) {
        const std::optional<Account> account = co_await self->providers().get<AccountRepository>()->cached();
        // A stored copy without restaurants is passed over, because enter would sign out somebody
        // at work for it.
        if (account && !account->restaurants.empty())
            self->applySynced(*account);
    }
}

#include "moc_session_controller.cpp"
