/*
 * Reads, saves and removes the restaurant's account with a payment service over the server's
 * /gateway path, and lists the services to choose from. Keys go one way: GatewayKeys becomes JSON
 * and is sent, and what comes back is read as a PayGateway, which has no field for the whole
 * secret. The list of kinds also decides whether a website name is sent along.
 */
#include "features/money/payment_gateway.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "features/billing/pay_links.h"

const QList<GatewayKind> &gatewayKinds()
{
    // Built once and never changed, because gatewayKind hands out pointers into it.
    static const QList<GatewayKind> kinds{{"cashfree", gatewayName("cashfree"), "App ID", "Secret key"},
                                          {"razorpay", gatewayName("razorpay"), "Key ID", "Key secret"},
                                          {"paytm", gatewayName("paytm"), "MID", "Merchant key", true}};
    return kinds;
}

// Null for a code that isn't in the list, which a saved gateway may have, so check before use.
const GatewayKind *gatewayKind(const QString &code)
{
    const auto found = std::ranges::find(gatewayKinds(), code, &GatewayKind::code);
    return found == gatewayKinds().end() ? nullptr : &*found;
}

std::optional<PayGateway> PayGateway::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto provider = textAt(json, "pv");
    if (!provider)
        return std::nullopt;
    // Only "live" counts as live: a missing or unknown mode is read as a trial.
    return PayGateway{.provider = *provider,
                      .live = textAt(json, "mode") == u"live",
                      .keyId = anyText(json.if_contains("keyId")),
                      .websiteName = textAt(json, "extra"),
                      .accountId = textAt(json, "acc").value_or(QString()),
                      .lastFour = textAt(json, "last4").value_or(QString()),
                      .checkedAt = wholeAt(json, "checkedAt")};
}

JsonObject GatewayKeys::toJson() const
{
    JsonObject json{{"pv", jsonText(provider)}, {"mode", live ? "live" : "test"}, {"keyId", jsonText(keyId.trimmed())}};
    putTrimmed(json, "secret", secret);
    // A website name typed for one service isn't sent with the keys of another that doesn't use
    // it.
    if (const GatewayKind *kind = gatewayKind(provider); kind && kind->hasWebsiteName)
        putTrimmed(json, "extra", websiteName);
    json["acc"] = jsonText(accountId);
    return json;
}

QList<MoneyAccount> gatewayAccounts(const QList<MoneyAccount> &accounts)
{
    QList<MoneyAccount> open = accounts;
    open.removeIf([](const MoneyAccount &account) {
        // Kinds are let in by name, so a new AccountKind stays out until it is added here.
        const bool takesPayouts = account.kind == AccountKind::Bank || account.kind == AccountKind::Upi || account.kind == AccountKind::Wallet || account.kind == AccountKind::Other;
        return !takesPayouts || account.archived || account.deleted;
    });
    return open;
}

// The id is taken by value: the coroutine keeps its own copy while it waits, where a reference
// could outlive the caller's string.
Task<GatewayState> loadGateway(Providers &providers, QString restaurantId)
{
    const auto api = providers.get<ApiClient>();
    const JsonObject reply = co_await api->get(restaurantPath(restaurantId, "/gateway"));
    const Json *ready = reply.if_contains("ready"), *gateway = reply.if_contains("gateway");
    co_return GatewayState{.ready = ready && *ready == true, .gateway = gateway ? PayGateway::fromJson(*gateway) : std::nullopt};
}

Task<std::optional<PayGateway>> saveGateway(Providers &providers, QString restaurantId, GatewayKeys keys)
{
    const auto api = providers.get<ApiClient>();
    const JsonObject reply = co_await api->put(restaurantPath(restaurantId, "/gateway"), keys.toJson());
    const Json *gateway = reply.if_contains("gateway");
    co_return gateway ? PayGateway::fromJson(*gateway) : std::nullopt;
}

Task<> removeGateway(Providers &providers, QString restaurantId)
{
    const auto api = providers.get<ApiClient>();
    co_await api->del(restaurantPath(restaurantId, "/gateway"));
}
