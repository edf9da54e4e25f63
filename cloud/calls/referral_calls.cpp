// An owner's code for other owners, and the wallet with what it earns.
#include "cloud/calls/input.h"
#include "cloud/routes.h"
#include "cloud/store/referrals.h"

namespace cloud {

namespace {

// Owning one restaurant is enough. Each call here asks this first, so nobody else reads or changes
// a wallet.
void needOwner(const Call &call)
{
    if (!firstOwned(call.tx, call.personId))
        throw ApiException(403, "not-allowed", "Only restaurant owners can refer others.");
}

Reply wallet(Call &call)
{
    needOwner(call);
    return walletOf(call.tx, call.personId);
}

Reply addCode(Call &call)
{
    needOwner(call);
    return takeCode(call.tx, call.personId, needText(call.body, "code"));
}

Reply withdraw(Call &call)
{
    needOwner(call);
    // The UPI address is required, and the PAN is checked only if it was sent. Both throw on bad
    // input before any payout is asked for, while the name on the PAN is passed on as typed.
    PayTo to{.upi = upiIn(call.body, "upi")};
    if (call.body.contains("pan"))
        to.pan = panIn(call.body, "pan");
    to.panName = maybeText(call.body, "panName");
    return askForPayout(call.tx, call.personId, to);
}

const Calls calls([](Routes &routes) {
    routes.signedIn("GET", "/v1/wallet", wallet);
    routes.signedIn("POST", "/v1/referral", addCode);
    routes.signedIn("POST", "/v1/wallet/payout", withdraw);
});

}

}
