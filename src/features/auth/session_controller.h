#pragma once
// Who is signed in, and in which restaurant they work. The whole program routes on this.
#include "core/async/shared_work.h"
#include "core/providers.h"
#include "features/account/account_repository.h"
#include "features/staff/actor.h"
#include <QPointer>
#include <variant>

struct SignedOut {
    bool operator==(const SignedOut &) const = default;
};
struct NeedsOnboarding {
    Account account;
    bool operator==(const NeedsOnboarding &) const = default;
};
struct SignedIn {
    Account account;
    QString restaurantId;
    const Restaurant &activeRestaurant() const;
    bool operator==(const SignedIn &) const = default;
};
using SessionState = std::variant<SignedOut, NeedsOnboarding, SignedIn>;

class SessionController : public QObject, public std::enable_shared_from_this<SessionController> {
    Q_OBJECT
public:
    static std::shared_ptr<SessionController> build(Providers &providers);
    explicit SessionController(Providers &providers);

    // Nothing until start() has found out, and when it could not: error() then says why, and start() may be called again.
    const std::optional<SessionState> &state() const { return m_state; }
    const SignedIn *whoIsSignedIn() const { return m_state ? std::get_if<SignedIn>(&*m_state) : nullptr; }
    Actor actor() const;                 // the same, as what they do remembers them; empty when nobody is signed in
    // What the person should know: also why they are signed out, if they didn't ask for it.
    const std::optional<QString> &error() const { return m_error; }
    Task<> start();

    Task<SessionState> signedIn(Account account);
    Task<> completeOnboarding(AccountRepository::NewRestaurant restaurant, QString fullName);
    Task<> addRestaurant(AccountRepository::NewRestaurant restaurant);
    Task<> switchRestaurant(QString id);
    void applySynced(const Account &account);   // a newer copy of the same person's

    // Ends whatever is under way for this session, gives the tokens back and leaves the account: see leaveAccount. Who asks the
    // person first has open carts kept before, so that the question can name them, and given back if they stay.
    Task<> signOut();
    void keepOpenCarts() { emit mayEnd(); }
    void goOn() { emit stayed(); }
    void close() { m_providers = nullptr; }

signals:
    void changed();
    void ending();   // by itself, or work goes on in another restaurant or without bills: what is open and not stored yet has to be now
    void mayEnd();   // the same, until …
    void stayed();

private:
    Providers &providers() const;
    void enter(const Account &account, const std::optional<QString> &restaurantId);
    void show(SessionState state, std::optional<QString> error = {});
    void expire();
    void reloadSoon();
    static Task<> reload(std::shared_ptr<SessionController> self);

    QPointer<Providers> m_providers;
    std::optional<SessionState> m_state;
    std::optional<QString> m_error;
    std::optional<QString> m_activeId;   // as stored; the account may no longer have it
    bool m_isStale = false;              // the stored settings have changed since the account was read
    SharedWork<> m_reload;
};
