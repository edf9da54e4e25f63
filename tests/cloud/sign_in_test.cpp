/*
 * Drives the sign-in, session and account-linking endpoints through requests to a test server, and
 * checks the status, the error code and the account that come back. The fixture's helpers build
 * the requests; the tests get one-time codes from codeFor and pass time by adding milliseconds to
 * now. Within a test the requests build on each other, since a code, a proof or a refresh token
 * means something else once it has been used. Moving a line can therefore change the answer of the
 * lines after it.
 */
#include "cloud/cloud_test.h"
#include "cloud/store/join_codes.h"

namespace {

const QString restaurantId = "26K3M9XQ7T", phone = "919876543210";

// Apart from requestSms, the helpers return the whole Answer, so that a test can look at the
// status, the error code or the body.
struct SignIn : CloudTest {
    Answer sms(const char *path, JsonObject body)
    {
        // The body is taken by value, so these two fields go into a copy and callers pass only
        // what differs between send, retry and verify.
        body["widgetId"] = "widget";
        body["tokenAuth"] = "token";
        return post(QString("/sms/") + path, body);
    }
    // The message of a successful send is the request's id, which retry and verify take as reqId.
    QString requestSms() { return textAt(sms("send", {{"identifier", jsonText(phone)}}).json(), "message").value(); }
    // The capitals and the trailing blank matter: verifyEmail and codeFor use the plain lower-case
    // address, so a code is found only if the server brings both spellings to one form.
    Answer startEmail() { return post("/v1/auth/email/start", {{"email", "Asha@Example.com "}}); }
    Answer verifyEmail(const QString &code)
    {
        return post("/v1/auth/email/verify", {{"email", "asha@example.com"}, {"code", jsonText(code)}, {"platform", "windows"}});
    }
    Answer refresh(const QString &token) { return post("/v1/auth/refresh", {{"refreshToken", jsonText(token)}}); }
};

}

TEST_F(SignIn, ANewOwnerComesInBySmsAndOpensARestaurant)
{
    // The two are initialised from left to right, so the SMS is requested before its code is
    // looked up.
    const QString request = requestSms(), code = codeFor(phone);
    EXPECT_EQ(sms("retry", {{"reqId", jsonText(request)}}).at("/type"), "success");
    // A retry sends the same code again, so the one read before it still serves for the verify
    // below.
    EXPECT_EQ(codeFor(phone), code);
    // The message of a successful verify is the proof, which is handed on unread as the
    // accessToken of the phone sign-in.
    const Json proof = sms("verify", {{"reqId", jsonText(request)}, {"otp", jsonText(code)}}).at("/message");
    const JsonObject question{{"phone", jsonText(phone)}, {"accessToken", proof}, {"platform", "windows"}};
    const Answer signedIn = post("/v1/auth/phone", question);
    ASSERT_EQ(signedIn.status, 200);
    // The server makes up the id, so it is copied from the answer into the expected account; the
    // comparison is about the other fields. A new person has no name and no restaurant yet.
    EXPECT_EQ(accountIn(signedIn), (Account{.user = {.id = accountIn(signedIn).user.id, .phone = phone}, .needsOnboarding = true, .restaurants = {}}));
    EXPECT_EQ(post("/v1/auth/phone", question).code(), "otp-expired");   // a proof works once

    const AuthTokens tokens = AuthTokens::fromJson(needObject(signedIn.json(), "tokens"));
    // The clock counts milliseconds and the expiry seconds. An access token lasts an hour.
    EXPECT_EQ(tokens.accessExpiresAt, now / 1000 + 3600);
    const JsonObject opening{{"fullName", " Asha Kulkarni "}, {"restaurantId", jsonText(restaurantId)}, {"restaurantName", "Spice Route"},
                             {"country", "IN"}, {"state", "27"}};
    // The first post loses its reply and throws. The same person sending the same request again
    // must get 200, not the id-taken that somebody else gets for this id at the end of the test.
    server.services.faults.add("/v1/onboarding", {.dropReply = true});
    EXPECT_THROW(post("/v1/onboarding", opening, tokens.accessToken), NetworkException);
    EXPECT_EQ(post("/v1/onboarding", opening, tokens.accessToken).status, 200);
    // The access token dates from before the restaurant, yet the account read with it has the new
    // restaurant: nobody has to sign in again after onboarding. The name comes back without the
    // blanks sent around it.
    const Answer bootstrap = get("/v1/bootstrap", tokens.accessToken);
    EXPECT_EQ(bootstrap.at("/now"), now);
    const Account account = accountIn(bootstrap);
    EXPECT_EQ(account.user.fullName, "Asha Kulkarni");
    EXPECT_FALSE(account.needsOnboarding);
    ASSERT_EQ(account.restaurants.size(), 1u);
    EXPECT_EQ(account.restaurants[0], (Restaurant{.id = restaurantId, .name = "Spice Route", .country = "IN", .state = "27", .role = "owner", .settings = {{"tx", {{"on", 1}}}}}));

    const AuthTokens other = signIn(addOwner("26AAAAAAAA", "919000000001"));
    EXPECT_EQ(post("/v1/restaurants", opening, other.accessToken).code(), "id-taken");
}

TEST_F(SignIn, CodesThatAreWrongOldUsedOrTriedTooOftenAreRefused)
{
    startEmail();
    // A wrong guess doesn't spoil the code: the right one is still taken on the next line, and
    // only then counts as used.
    EXPECT_EQ(verifyEmail("000000").code(), "otp-wrong");
    EXPECT_EQ(verifyEmail(codeFor("asha@example.com")).status, 200);
    EXPECT_EQ(verifyEmail(codeFor("asha@example.com")).code(), "otp-used");
    startEmail();
    // A new code starts a new count. All five wrong tries are answered as wrong, and the sixth is
    // refused although its code is right.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(verifyEmail("000000").code(), "otp-wrong");
    EXPECT_EQ(verifyEmail(codeFor("asha@example.com")).code(), "otp-tries");
    startEmail();
    // Ten minutes. A code is refused as soon as it is exactly that old.
    now += 600'000;
    EXPECT_EQ(verifyEmail(codeFor("asha@example.com")).code(), "otp-expired");

    const QString request = requestSms();
    const Answer wrong = sms("verify", {{"reqId", jsonText(request)}, {"otp", "000000"}});
    // The SMS endpoints report a wrong code with status 200, so a caller has to read the type to
    // learn of it.
    EXPECT_EQ(wrong.status, 200);
    EXPECT_EQ(wrong.json(), (JsonObject{{"type", "error"}, {"message", "otp not match"}}));
    EXPECT_EQ(sms("send", {{"identifier", "12"}}).at("/type"), "error");
    EXPECT_EQ(post("/v1/auth/whatsapp/start", {{"phone", "12"}}).code(), "invalid-input");
}

TEST_F(SignIn, StaffJoinOnceWithTheirCode)
{
    addOwner(restaurantId, phone);
    const auto invite = [this] {
        return server.store.transaction([&](Tx &tx) {
            return cloud::addInvite(tx, {.restaurantId = restaurantId, .name = "Farah", .role = "cashier", .perms = QStringList{"bill"}});
        });
    };
    // The attempt marks one device's try at joining. With it, the device may repeat a request
    // whose answer it missed; without it the field is left out and the code works once.
    const auto join = [this](const QString &code, const char *attempt = nullptr) {
        JsonObject body{{"code", jsonText(code)}, {"platform", "windows"}};
        if (attempt)
            body["attempt"] = attempt;
        return post("/v1/auth/staff", body);
    };
    const QString code = invite();
    const Account account = accountIn(join(code));
    EXPECT_EQ(account.user.fullName, "Farah");
    ASSERT_EQ(account.restaurants.size(), 1u);
    EXPECT_EQ(account.restaurants[0].role, "cashier");
    EXPECT_EQ(account.restaurants[0].perms, QStringList{"bill"});
    EXPECT_EQ(join(code).code(), "staff-code-used");
    EXPECT_EQ(join("ABCDEF").code(), "staff-code-wrong");

    const QString lost = invite();                       // a device whose answer got lost
    const QString person = accountIn(join(lost, "this device")).user.id;
    EXPECT_EQ(accountIn(join(lost, "this device")).user.id, person);
    EXPECT_EQ(join(lost, "another one").code(), "staff-code-used");
    EXPECT_EQ(join(lost).code(), "staff-code-used");
    // 599 seconds after joining, the repeat still finds the same person; at 600 it is refused. The
    // repeat in between doesn't prolong the time.
    now += 599'000;
    EXPECT_EQ(accountIn(join(lost, "this device")).user.id, person);
    now += 1000;
    EXPECT_EQ(join(lost, "this device").code(), "staff-code-used");
    const QString left = invite();
    const QString former = accountIn(join(left, "this device")).user.id;
    // No time passes here, so it is the removal that ends the repeats. Otherwise a removed person
    // could come back with the old code for ten minutes.
    server.store.transaction([&](Tx &tx) { cloud::removeStaff(tx, restaurantId, former); });
    EXPECT_EQ(join(left, "this device").code(), "staff-code-used");

    const QString late = invite();
    // A code nobody has used runs out after 24 hours, with an error of its own.
    now += 24 * 3600'000;
    EXPECT_EQ(join(late).code(), "staff-code-expired");
}

TEST_F(SignIn, AComputerIsSignedInByAPhoneOrALink)
{
    const QString owner = addOwner(restaurantId, phone);
    const auto poll = [this](const Json &secret) { return post("/v1/auth/qr/poll", {{"secret", secret}, {"deviceName", "till"}}); };
    // The computer keeps the secret to poll with, while the phone approves by the code.
    const JsonObject started = post("/v1/auth/qr/start", {{"deviceName", "till"}, {"platform", "windows"}}).json();
    EXPECT_EQ(started.at("expiresIn"), 300);
    EXPECT_EQ(poll(started.at("secret")).json(), (JsonObject{{"status", "waiting"}}));
    EXPECT_EQ(post("/test/approve", {{"code", started.at("code")}, {"phone", jsonText(phone)}}).status, 200);
    const Answer approved = poll(started.at("secret"));
    EXPECT_EQ(approved.at("/status"), "approved");
    EXPECT_EQ(accountIn(approved).user.id, owner);
    // An approval signs in one computer: the poll that reported it used it up.
    EXPECT_EQ(poll(started.at("secret")).at("/status"), "expired");

    const JsonObject late = post("/v1/auth/qr/start", {{"platform", "windows"}}).json();
    // These are the 300 seconds of expiresIn. From that moment the secret is expired for the
    // computer, and the phone can't approve the code either.
    now += 300'000;
    EXPECT_EQ(poll(late.at("secret")).at("/status"), "expired");
    EXPECT_EQ(post("/test/approve", {{"code", late.at("code")}, {"phone", jsonText(phone)}}).status, 404);

    // A link is a secret that is approved from the start. Peeking shows whose account it opens
    // without using it up, so the poll after it still signs in.
    const QString link = server.services.pcSignIns.link(owner);
    EXPECT_EQ(post("/v1/auth/qr/peek", {{"secret", jsonText(link)}}).json(), (JsonObject{{"status", "approved"}, {"name", "Asha"}, {"login", "+919876543210"}}));
    EXPECT_EQ(accountIn(poll(jsonText(link))).user.id, owner);
    EXPECT_EQ(post("/v1/auth/qr/peek", {{"secret", jsonText(link)}}).at("/status"), "expired");
}

TEST_F(SignIn, ASessionSurvivesALostReplyButNotAStolenToken)
{
    const AuthTokens first = signIn(addOwner(restaurantId, phone));
    const auto tokensIn = [](const Answer &answer) { return AuthTokens::fromJson(needObject(answer.json(), "tokens")); };
    // The full hour: the token is already refused at the second of its expiry.
    now += 3600'000;
    EXPECT_EQ(get("/v1/bootstrap", first.accessToken).code(), "token-expired");
    server.services.faults.add("/v1/auth/refresh", {.dropReply = true});
    EXPECT_THROW(refresh(first.refreshToken), NetworkException);
    // The client has only the first refresh token, as the answer with the second got lost, so the
    // first must work once more.
    const AuthTokens second = tokensIn(refresh(first.refreshToken));
    EXPECT_EQ(get("/v1/bootstrap", second.accessToken).status, 200);
    const AuthTokens third = tokensIn(refresh(second.refreshToken));
    EXPECT_EQ(get("/v1/bootstrap", second.accessToken).status, 200);   // requests under way keep theirs

    // The second token has been used, so its owner received it and has no more need of the first.
    // When the first turns up again, the whole session ends, including the newest tokens.
    const Answer stolen = refresh(first.refreshToken);
    EXPECT_EQ(stolen.status, 401);
    EXPECT_EQ(stolen.code(), "token-invalid");
    EXPECT_EQ(get("/v1/bootstrap", third.accessToken).code(), "token-invalid");
    EXPECT_EQ(refresh(third.refreshToken).status, 401);
}

TEST_F(SignIn, SigningOutEndsTheSession)
{
    const AuthTokens tokens = signIn(addOwner(restaurantId, phone));
    EXPECT_EQ(post("/v1/auth/logout", {{"refreshToken", jsonText(tokens.refreshToken)}}).status, 200);
    // The clock has not moved, so the access token is refused because of the logout and not
    // because of its age.
    EXPECT_EQ(get("/v1/bootstrap", tokens.accessToken).code(), "token-invalid");
    EXPECT_EQ(get("/v1/bootstrap").code(), "token-invalid");
}

TEST_F(SignIn, FurtherWaysToSignInBelongToOnePerson)
{
    const QString owner = addOwner(restaurantId, phone);
    const QString token = signIn(owner).accessToken, staff = signIn(addStaff(restaurantId, "cashier")).accessToken;
    const QString other = signIn(addOwner("26AAAAAAAA", "919000000001")).accessToken;
    const auto linkEmail = [this](const char *email, const QString &token) {
        // The code comes from the same endpoint as for signing in; what it is used for is decided
        // by where it is sent.
        post("/v1/auth/email/start", {{"email", email}});
        return post("/v1/account/link/email", {{"email", email}, {"code", jsonText(codeFor(email))}}, token);
    };
    EXPECT_EQ(accountIn(linkEmail("asha@example.com", token)).user.email, "asha@example.com");
    // Linking one's own address again succeeds, but a different second address is refused below.
    EXPECT_EQ(linkEmail("asha@example.com", token).status, 200);
    EXPECT_EQ(linkEmail("asha@example.com", other).code(), "email-taken");
    EXPECT_EQ(linkEmail("second@example.com", token).code(), "link-exists");
    EXPECT_EQ(linkEmail("farah@example.com", staff).code(), "link-staff");

    // The code is right, so the refusal comes from the phone belonging to the owner already.
    post("/v1/auth/whatsapp/start", {{"phone", jsonText(phone)}});
    EXPECT_EQ(post("/v1/account/link/phone", {{"phone", jsonText(phone)}, {"code", jsonText(codeFor(phone))}}, other).code(), "phone-taken");
    EXPECT_TRUE(accountIn(post("/v1/account/link/google", {{"idToken", "asha"}}, token)).user.google);
    EXPECT_EQ(post("/v1/account/link/google", {{"idToken", "asha"}}, other).code(), "google-taken");
}

TEST_F(SignIn, APhoneSaysWhatItWantsToHear)
{
    const QString token = signIn(addOwner("26AAAAAAAA", "919000000001")).accessToken;
    // Gives the status only. The role in r may be left out, but an unknown one is refused, and so
    // is a k of 2 where 0 and 1 pass.
    const auto choose = [&](JsonObject alerts) { return send("PUT", "/v1/devices/D1/alerts", QByteArray::fromStdString(writeJson(alerts)), token).status; };
    EXPECT_EQ(choose({{"r", "mine"}, {"k", 0}, {"w", 1}}), 200);
    EXPECT_EQ(choose({{"k", 1}, {"w", 1}}), 200) << "as is usual for the role";
    EXPECT_EQ(choose({{"r", "late"}, {"k", 1}, {"w", 1}}), 400);
    EXPECT_EQ(choose({{"k", 2}, {"w", 1}}), 400);
}
