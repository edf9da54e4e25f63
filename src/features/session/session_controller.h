#pragma once
// Who is signed in, and in which restaurant they work. The whole program routes on this.
#include "core/providers.h"
#include "features/account/account_repository.h"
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

    // Loading until start() has found out; an error when it could not. start() may be called again then.
    Task<> start();
    const std::optional<SessionState> &state() const;   // nothing while loading and after an error
    std::optional<QString> error() const;

    Task<SessionState> signedIn(Account account);
    Task<> completeOnboarding(AccountRepository::NewRestaurant restaurant, QString fullName);
    Task<> addRestaurant(AccountRepository::NewRestaurant restaurant);
    Task<> switchRestaurant(QString id);
    void applySynced(Account account);
    Task<> signOut();

    // Work that ends with the session: services that hold timers or connections register their end here.
    void beforeSignOut(std::function<Task<>()> step);

signals:
    void changed();
};
