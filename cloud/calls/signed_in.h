#pragma once
// What signing in, and adding ways to sign in, have in common.
#include "cloud/routes.h"
#include "cloud/store/people.h"

namespace cloud {

JsonObject signedIn(Call &call, const QString &personId);             // a new session and the account
void checkCode(Call &call, const QString &to);                     // of the request's "code"; refuses a wrong one
QString provenPhone(Call &call);                                   // by a code, or by the SMS service's "accessToken"

}
