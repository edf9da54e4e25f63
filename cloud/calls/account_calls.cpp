// The signed-in person: their account, their restaurants and further ways to sign in.
#include "cloud/calls/input.h"
#include "cloud/calls/signed_in.h"
#include "cloud/store/restaurants.h"
#include <QCryptographicHash>
#include <QRegularExpression>

namespace cloud {

namespace {

// Answers with the account, or with an empty 304 if the device already has this state of it. The
// tag goes out in both cases.
Reply bootstrap(Call &call)
{
    JsonObject account = accountOf(call.tx, call.personId);
    // Must be made before "now" is added: with the time in it, the tag would differ at each call
    // and no device would ever get the 304. The quotes are part of an HTTP entity tag.
    const QByteArray tag = '"' + QCryptographicHash::hash(QByteArray::fromStdString(writeJson(account)), QCryptographicHash::Sha1).toHex() + '"';
    account["now"] = call.services.clock.milliseconds();
    Reply reply(account);
    if (call.request.known == tag) {
        reply.status = 304;
        reply.body.clear();
    }
    reply.tag = tag;
    return reply;
}

// The device chooses the restaurant's id, which makes a repeat harmless: if the first try has
// stored 25ABCDEFGH, the second finds the caller as its owner, adds nothing and returns the
// account just the same.
Reply createRestaurant(Call &call)
{
    // Ends with \z because $ would also accept a line break after the last character.
    static const QRegularExpression idForm("^[0-9A-Z]{10}\\z"), countryForm("^[A-Z]{2}\\z");
    const NewRestaurant restaurant{.id = needText(call.body, "restaurantId"),
                                   .name = nameIn(call.body, "restaurantName", "Enter the restaurant's name"),
                                   .country = needText(call.body, "country"),
                                   .state = maybeText(call.body, "state")};
    if (!idForm.match(restaurant.id).hasMatch() || !countryForm.match(restaurant.country).hasMatch())
        throw ApiException(400, "invalid-input", "Check the restaurant's details and try again.");
    const auto known = restaurantOf(call.tx, call.personId, restaurant.id);
    if (!known || !known->isOwner())   // else the reply to the first try got lost
        addRestaurant(call.tx, call.personId, restaurant);
    return accountOf(call.tx, call.personId);
}

// Both steps use the same call.tx. The name is checked and changed first, so an empty one is
// reported before anything about the restaurant.
Reply onboard(Call &call)
{
    renamePerson(call.tx, call.personId, nameIn(call.body, "fullName", "Enter your name"));
    return createRestaurant(call);
}

// The shared last step of the three ways to link. It checks no proof itself, so callers must have
// done that. The account comes inside "account" here, while createRestaurant returns it bare.
Reply link(Call &call, SignIn way, const QString &value)
{
    linkSignIn(call.tx, call.personId, way, value);
    return JsonObject{{"account", accountOf(call.tx, call.personId)}};
}

Reply linkEmail(Call &call)
{
    const QString email = emailIn(call.body, "email");
    // Must stay before link. Its result isn't used, so only an exception from it stops an address
    // with a wrong code. The code is checked against the trimmed, lower-case form that is then
    // stored.
    checkCode(call, email);
    return link(call, SignIn::Email, email);
}

Reply linkPhone(Call &call)
{
    return link(call, SignIn::Phone, provenPhone(call));
}

Reply linkGoogle(Call &call)   // the token of a real Google account would be checked there; here it stands for the account
{
    return link(call, SignIn::Google, needText(call.body, "idToken"));
}

// Reads the three texts and keeps none of them.
Reply takeInstallSource(Call &call)
{
    for (const char *key : {"referrer", "plat", "store"})
        maybeText(call.body, key);
    return {};
}

Reply forgetDevice(Call &)   // no device gets push messages from here, so there is none to forget
{
    return {};
}

// Checks the choice but stores nothing. "k" and "w" must be there and be 0 or 1, as a missing
// value equals neither. "r" may be left out, but if it is there it must be one of the three words;
// anything that isn't text becomes an empty string and is refused.
Reply chooseAlerts(Call &call)
{
    const auto isSwitch = [&call](const char *name) { const auto value = wholeAt(call.body, name); return value == 0 || value == 1; };
    const std::optional<QString> ready = textAt(call.body, "r");
    if (!isSwitch("k") || !isSwitch("w") || (call.body.contains("r") && !QStringList{"all", "mine", "off"}.contains(ready.value_or(QString()))))
        throw ApiException(400, "invalid-input", "The server does not know these alerts. Please update Tillora.");
    return {};
}

// Hands the routes over through the constructor of a constant, so a new call needs only a line
// here. The * is a part of the path that differs by device; neither of the two handlers reads it.
const Calls calls([](Routes &routes) {
    routes.signedIn("GET", "/v1/bootstrap", bootstrap);
    routes.signedIn("POST", "/v1/onboarding", onboard);
    routes.signedIn("POST", "/v1/restaurants", createRestaurant);
    routes.signedIn("POST", "/v1/account/link/email", linkEmail);
    routes.signedIn("POST", "/v1/account/link/phone", linkPhone);
    routes.signedIn("POST", "/v1/account/link/google", linkGoogle);
    routes.signedIn("POST", "/v1/account/acq", takeInstallSource);
    routes.signedIn("DELETE", "/v1/devices/*", forgetDevice);
    routes.signedIn("PUT", "/v1/devices/*/alerts", chooseAlerts);
});

}

}
