#pragma once
// The restaurant's own account with a service that takes payments online. The server keeps its secret and never gives it out again.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/data/money_models.h"

// What each service calls its two keys.
struct GatewayKind {
    QString code, name, keyLabel, secretLabel;
    bool hasWebsiteName = false;
};
const QList<GatewayKind> &gatewayKinds();
const GatewayKind *gatewayKind(const QString &code);

struct PayGateway {
    QString provider;                        // its code; perhaps of a service that only newer versions know
    bool live = false;                       // else it is only tried out
    QString keyId;
    std::optional<QString> websiteName = {};
    QString accountId;                       // where the money goes
    QString lastFour;                        // of the secret
    std::optional<qint64> checkedAt = {};    // seconds

    static std::optional<PayGateway> fromJson(const Json &value);
    bool operator==(const PayGateway &) const = default;
};

struct GatewayKeys {
    QString provider, keyId, secret, websiteName, accountId;
    bool live = false;

    JsonObject toJson() const;               // without a secret the saved one is kept
};

QList<MoneyAccount> gatewayAccounts(const QList<MoneyAccount> &accounts);        // those into which it can pay

struct GatewayState {
    bool ready = false;                      // online payments are there for this restaurant
    std::optional<PayGateway> gateway = {};
};
Task<GatewayState> loadGateway(Providers &providers, QString restaurantId);
Task<std::optional<PayGateway>> saveGateway(Providers &providers, QString restaurantId, GatewayKeys keys);   // ApiException "gateway-keys": it refuses them
Task<> removeGateway(Providers &providers, QString restaurantId);                // guests then aren't sent to it any more
