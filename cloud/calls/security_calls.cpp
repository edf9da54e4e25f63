// PINs, approvals by a manager, the log of sensitive acts, and the devices on which a person is signed in.
#include "cloud/calls/input.h"
#include "cloud/routes.h"
#include "cloud/store/approvals.h"
#include "cloud/store/audit.h"

namespace cloud {

namespace {

// Shared by setting a PIN and by approving, so both accept the same shape: "1234" passes, while
// "123", "1234567" and "12a4" are refused.
QString pinIn(Call &call)
{
    const QString pin = needText(call.body, "pin");
    // Compared with '0' to '9' directly, because QChar::isDigit would also accept digits of other
    // scripts.
    const bool isPin = pin.size() >= 4 && pin.size() <= 6 && std::ranges::all_of(pin, [](QChar c) { return c >= u'0' && c <= u'9'; });
    if (!isPin)
        throw ApiException(400, "invalid-input", "A PIN has 4 to 6 digits.");
    return pin;
}

Reply set(Call &call)
{
    setPin(call.tx, call.personId, pinIn(call));
    return {};
}

Reply remove(Call &call)
{
    removePin(call.tx, call.personId);
    return {};
}

Reply giveApproval(Call &call)
{
    const QString act = needText(call.body, "act");
    if (!QStringList{"void", "kot", "cancel"}.contains(act))
        throw ApiException(400, "invalid-input", "The server does not know what to approve. Please update Tillora.");
    // pinIn throws on a malformed PIN before approve runs, so such input never counts as a miss.
    // Only a well-formed PIN that matches nobody gets as far as the branch below.
    const GivenApproval given = approve(call.tx, call.restaurant, act, pinIn(call));
    if (given.id.isEmpty()) {                // an exception would take the miss back
        call.tx.run("INSERT INTO pin_misses (restaurant_id, at) VALUES (?, ?)", call.restaurant.id, call.services.clock.milliseconds());
        return refusal({403, "pin-wrong", "No owner or manager of this restaurant has this PIN."});
    }
    return JsonObject{{"id", jsonText(given.id)}, {"by", {{"name", jsonText(given.by.name)}}}};
}

Reply readAudit(Call &call)
{
    // A missing or unreadable number becomes 0. So a request without "limit" gets 1 entry and one
    // with 500 gets 200, while a missing "before" goes on as 0.
    const auto asked = [&call](const char *name) { return call.request.query.queryItemValue(name).toLongLong(); };
    return auditPage(call.tx, call.restaurant.id, asked("before"), int(std::clamp(asked("limit"), 1LL, 200LL)));
}

Reply listSessions(Call &call)
{
    return JsonObject{{"sessions", call.services.sessions.of(call.tx, call.personId, QString::fromLatin1(call.request.token))}};
}

Reply endSession(Call &call)
{
    // The person's own id goes along with the session id from the path, so the store is told whose
    // session is meant.
    call.services.sessions.endOf(call.tx, call.personId, call.parts.first());
    return {};
}

// Only reading the log names a right here.
const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/pin", {}, set);
    routes.inRestaurant("DELETE", "/pin", {}, remove);
    routes.inRestaurant("POST", "/approvals", {}, giveApproval);
    routes.inRestaurant("GET", "/audit", {"audit"}, readAudit);
    routes.signedIn("GET", "/v1/sessions", listSessions);
    routes.signedIn("DELETE", "/v1/sessions/*", endSession);
});

}

}
