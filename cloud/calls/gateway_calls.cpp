// The payment gateway that an owner connects, and what guests have paid through it.
#include "cloud/routes.h"
#include "cloud/store/online_payments.h"
#include "core/errors/errors.h"
#include "features/data/records.h"

namespace cloud {

namespace {

constexpr int paymentsInPage = 50;
const QString refusedKey = QStringLiteral("wrong-key");   // to see what happens then

// Comes first in the calls that read, save or remove the gateway, before the body is looked at.
// The list of payments has a wider rule of its own.
void needOwner(const Call &call)
{
    if (!call.restaurant.isOwner())
        throw ApiException(403, "not-allowed", "Only the owner can change the payment gateway.");
}

Reply gateway(Call &call)
{
    needOwner(call);
    const auto saved = gatewayOf(call.tx, call.restaurant.id);
    // Without a gateway the member is still there, as null.
    return JsonObject{{"ready", true}, {"gateway", saved ? Json(*saved) : Json()}};
}

Reply save(Call &call)
{
    needOwner(call);
    const auto before = gatewayOf(call.tx, call.restaurant.id);
    const QString provider = needText(call.body, "pv"), keyId = needText(call.body, "keyId").trimmed(), account = needText(call.body, "acc");
    const QString secret = textAt(call.body, "secret").value_or(QString()).trimmed();
    // The secret may be left out only while the provider stays the same: new settings for razorpay
    // can do without it, but a change from razorpay to paytm can't.
    const bool keepsSecret = before && textAt(*before, "pv") == provider;
    if (!QStringList{"cashfree", "razorpay", "paytm"}.contains(provider) || keyId.isEmpty() || (secret.isEmpty() && !keepsSecret))
        throw ApiException(400, "invalid-input", "The keys of your gateway are missing.");
    // Payments need an account that exists and isn't deleted; this is checked before anything is
    // saved.
    const auto paidInto = recordWith<MoneyAccount>(call.tx, call.restaurant.id, account);
    if (!paidInto || paidInto->deleted)
        throw ApiException(400, "invalid-input", "The account that the payments go into was deleted.");
    if (keyId == refusedKey || secret == refusedKey)
        throw ApiException(400, "gateway-keys", "Authentication failed.");
    // Anything but "live" means test, also a missing mode, so real payments have to be asked for
    // expressly.
    JsonObject saved{{"pv", jsonText(provider)}, {"mode", textAt(call.body, "mode") == u"live" ? "live" : "test"}, {"keyId", jsonText(keyId)}};
    putText(saved, "extra", textAt(call.body, "extra"));
    saved["acc"] = jsonText(account);
    // Of the secret only its last four characters are stored. If none was sent, the old ones stay;
    // the check above has made sure that there is a saved gateway then.
    saved["last4"] = secret.isEmpty() ? before->at("last4") : Json(jsonText(secret.right(4)));
    saved["checkedAt"] = call.services.clock.seconds();
    saveGateway(call.tx, call.restaurant.id, saved);
    return JsonObject{{"gateway", saved}};
}

Reply remove(Call &call)
{
    needOwner(call);
    saveGateway(call.tx, call.restaurant.id, {});
    return JsonObject();
}

Reply payments(Call &call)
{
    // Managers may see what was paid, though only the owner may touch the gateway itself.
    if (!call.restaurant.isOwner() && call.restaurant.role != u"manager")
        throw ApiException(403, "not-allowed", "Only the owner and managers can see online payments.");
    const QString before = call.request.query.queryItemValue("before");
    // Without "before" the list has no upper bound; with it, the next 50 are asked for from that
    // point.
    return JsonObject{{"items", onlinePays(call.tx, call.restaurant.id, before.isEmpty() ? std::nullopt : std::optional(before.toLongLong()), paymentsInPage)}};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("GET", "/gateway", {}, gateway);
    routes.inRestaurant("PUT", "/gateway", {}, save);
    routes.inRestaurant("DELETE", "/gateway", {}, remove);
    routes.inRestaurant("GET", "/online-pays", {}, payments);
});

}

}
