// Signing in a computer from a phone, or from the web app in its browser.
#include "cloud/calls/signed_in.h"

namespace cloud {

namespace {

// The code is for the phone that approves, while the secret stays with the computer, which needs
// it to ask how things stand.
Reply start(Call &call)
{
    const PcSignIns::Waiting started = call.services.pcSignIns.start(maybeText(call.body, "deviceName").value_or(QString()));
    return JsonObject{{"code", jsonText(started.code)}, {"secret", jsonText(started.secret)}, {"expiresIn", PcSignIns::lifetime}};
}

const char *statusOf(const PcSignIns::Waiting *found)
{
    return !found ? "expired" : found->personId.isEmpty() ? "waiting" : "approved";
}

// The computer asks this again and again. Until somebody approves, it gets only a status; after
// that, the sign-in itself, once.
Reply poll(Call &call)
{
    const QString secret = needText(call.body, "secret");
    const PcSignIns::Waiting *found = call.services.pcSignIns.find(secret);
    if (!found || found->personId.isEmpty())
        return JsonObject{{"status", statusOf(found)}};
    JsonObject reply = signedIn(call, found->personId);
    reply["status"] = statusOf(found);
    // Comes last, because found points to the entry that this call is done with, and because a
    // sign-in that throws should leave it to be asked for again.
    call.services.pcSignIns.collected(secret);
    return reply;
}

// Tells who has approved without collecting the sign-in, so a later poll still gets it.
Reply peek(Call &call)
{
    const PcSignIns::Waiting *found = call.services.pcSignIns.find(needText(call.body, "secret"));
    JsonObject reply{{"status", statusOf(found)}};
    if (found && !found->personId.isEmpty()) {
        const OwnerUser person = personById(call.tx, found->personId);
        putText(reply, "name", person.fullName);
        // Phone numbers are stored as digits without the plus. Those without a phone are shown by
        // their email.
        putText(reply, "login", person.phone ? "+" + *person.phone : person.email);
    }
    return reply;
}

const Calls calls([](Routes &routes) {
    routes.open("POST", "/v1/auth/qr/start", start);
    routes.open("POST", "/v1/auth/qr/poll", poll);
    routes.open("POST", "/v1/auth/qr/peek", peek);
});

}

}
