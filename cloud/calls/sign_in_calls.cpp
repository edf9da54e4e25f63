// Signing in with a code by SMS, WhatsApp or e-mail, or with a join code; keeping the session and ending it.
#include "cloud/calls/input.h"
#include "cloud/calls/signed_in.h"
#include "cloud/store/join_codes.h"

namespace cloud {

namespace {

Reply startEmail(Call &call)
{
    call.services.codes.send(emailIn(call.body, "email"));
    return {};
}

Reply startWhatsapp(Call &call)
{
    call.services.codes.send(phoneIn(call.body, "phone"));
    return {};
}

// checkCode throws unless the code is right, so a wrong one never gets as far as creating a
// person.
Reply verifyEmail(Call &call)
{
    const QString email = emailIn(call.body, "email");
    checkCode(call, email);
    return signedIn(call, personWithOrNew(call.tx, SignIn::Email, email));
}

Reply verifyPhone(Call &call)
{
    // The innermost call runs first: the phone is proven, then its person is found or created, and
    // only then does a session start.
    return signedIn(call, personWithOrNew(call.tx, SignIn::Phone, provenPhone(call)));
}

Reply joinAsStaff(Call &call)
{
    return signedIn(call, joinWith(call.tx, needText(call.body, "code"), maybeText(call.body, "attempt")));
}

Reply refresh(Call &call)
{
    const auto tokens = call.services.sessions.refresh(call.tx, needText(call.body, "refreshToken"));
    // Returned and not thrown, because an exception would take back whatever the refresh has
    // written in this transaction.
    if (!tokens)
        return refusal({401, "token-invalid", "Your session has ended. Please sign in again."});
    return JsonObject{{"tokens", tokens->toJson()}};
}

// Goes by the refresh token in the body, so a device can sign out even when its access token is no
// longer good.
Reply signOut(Call &call)
{
    call.services.sessions.end(call.tx, needText(call.body, "refreshToken"));
    return {};
}

const Calls calls([](Routes &routes) {
    routes.open("POST", "/v1/auth/email/start", startEmail);
    routes.open("POST", "/v1/auth/email/verify", verifyEmail);
    routes.open("POST", "/v1/auth/whatsapp/start", startWhatsapp);
    routes.open("POST", "/v1/auth/whatsapp/verify", verifyPhone);
    // The same handler as for WhatsApp, since provenPhone takes either a code or the proof of the
    // SMS service.
    routes.open("POST", "/v1/auth/phone", verifyPhone);
    routes.open("POST", "/v1/auth/staff", joinAsStaff);
    routes.open("POST", "/v1/auth/refresh", refresh);
    routes.open("POST", "/v1/auth/logout", signOut);
});

}

}
