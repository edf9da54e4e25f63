/*
 * Runs AuthRepository with its real stores on a temporary database, against a scripted server and
 * a fixed clock. A sign-in sends a proof of identity, reads the tokens and the account from the
 * reply and stores both, after asking if another person's unsent changes would be lost. The tests
 * follow that path through the requests recorded by the server and through what TokenStore and
 * AccountRepository hold afterwards. The order of sign-ins within a test matters, as each one
 * starts from what the last one stored.
 */
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/outbox.h"
#include "features/account/stored_account.h"
#include "features/auth/auth_repository.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <QElapsedTimer>
#include <QRegularExpression>
#include <QTemporaryDir>

namespace {

// In milliseconds, while accessExpiresAt below is in seconds, hence the division by 1000:
// 1,800,000,000 + 3600 is one hour after this moment.
constexpr qint64 now = 1'800'000'000'000;

// The order of the ids is kept in the list, which matters to the test of the active restaurant.
JsonObject accountOf(const char *person, std::initializer_list<const char *> restaurants = {"R1"})
{
    JsonArray list;
    for (const char *id : restaurants)
        list.push_back({{"id", id}, {"name", id}, {"country", "IN"}, {"role", "owner"}, {"v", 1}, {"settings", JsonObject()}});
    return {{"user", {{"id", person}}}, {"needsOnboarding", false}, {"restaurants", list}};
}

JsonObject signedIn(const JsonObject &account)
{
    return {{"tokens", {{"accessToken", "access"}, {"refreshToken", "refresh"}, {"accessExpiresAt", now / 1000 + 3600}}}, {"account", account}};
}

// Members are destroyed from the last to the first, so the repository and the providers go before
// the directory that holds the database file.
struct Auth : ::testing::Test {
    QTemporaryDir dir;
    ScriptedServer server;
    Providers till;
    std::shared_ptr<AuthRepository> auth;

    Auth()
    {
        const Clock clock([] { return now; });
        till.use(std::make_shared<Clock>(clock));
        till.use(std::make_shared<AppDatabase>(dir.filePath("tillora.sqlite"), clock));
        // Both addresses lead to the same scripted server, so a test can follow the SMS check and
        // the sign-in after it in one list of requests.
        till.use(std::make_shared<Env>(Env{.server = server.url(), .smsServer = server.url()}));
        // The type is spelled out to register the store as a SecureStore. Otherwise it would be
        // deduced as MemorySecureStore.
        till.use<SecureStore>(std::make_shared<MemorySecureStore>());
        // Fetched after the replacements above are in place, since the repository gets its parts
        // from the same providers.
        auth = till.get<AuthRepository>();
        // The four ways to sign in share one reply, so a difference between them can come only
        // from what was sent.
        for (const char *path : {"/v1/auth/email/verify", "/v1/auth/whatsapp/verify", "/v1/auth/phone", "/v1/auth/staff"})
            server.on(path, jsonReply(signedIn(accountOf("asha"))));
        server.on("/sms/verify", jsonReply({{"type", "success"}, {"message", "proof"}}));
        server.on("/v1/auth/logout", jsonReply(JsonObject()));
    }
    // Reads the store anew at each call and gives "none" when there are no tokens, so a comparison
    // fails with a readable text instead of a null access.
    std::string refreshToken()
    {
        const auto tokens = waitFor(till.get<TokenStore>()->read());
        return tokens ? tokens->refreshToken.toStdString() : "none";
    }
    std::string storedPerson()
    {
        const auto account = waitFor(till.get<AccountRepository>()->cached());
        return account ? account->user.id.toStdString() : "none";
    }
    // Puts a change straight into the outbox in a transaction of its own. It belongs to restaurant
    // R1, which is in asha's account but not in ravi's.
    void leaveAChangeUnsent()
    {
        const auto queue = [](Tx &tx) { addToOutbox(tx, {.id = "c1", .restaurantId = "R1", .kind = "order", .docId = "b1", .op = "patch", .data = "{}"}); };
        waitFor(till.get<AppDatabase>()->transaction(queue));
    }
};

}

TEST_F(Auth, EveryWayInSendsWhatTheServerNeeds)
{
    for (const char *path : {"/v1/account/link/email", "/v1/account/link/phone"})
        server.on(path, jsonReply({{"account", accountOf("asha", {"R1", "R2"})}}));
    struct Way {
        std::function<Account()> go;
        const char *path, *body;
        size_t restaurants;
    };
    // The linking ways come last because they need the access token that the sign-ins before them
    // have stored. Their reply has no tokens and lists two restaurants, which shows that the
    // stored account comes from the new reply.
    const Way ways[] = {
        {[&] { return waitFor(auth->verifyEmailOtp("123456", "a@b.in")); }, "/v1/auth/email/verify", R"({"email":"a@b.in","code":"123456","platform":"windows"})", 1},
        {[&] { return waitFor(auth->verifyWhatsappOtp("123456", "9198")); }, "/v1/auth/whatsapp/verify", R"({"phone":"9198","code":"123456","platform":"windows"})", 1},
        {[&] { return waitFor(auth->verifyPhoneOtp("123456", "9198", "r7")); }, "/v1/auth/phone", R"({"phone":"9198","accessToken":"proof","platform":"windows"})", 1},
        {[&] { return waitFor(auth->signInWithStaffCode("ABCDEF")); }, "/v1/auth/staff", R"({"code":"ABCDEF","attempt":"","platform":"windows"})", 1},
        {[&] { return waitFor(auth->linkEmail("123456", "a@b.in")); }, "/v1/account/link/email", R"({"email":"a@b.in","code":"123456"})", 2},
        {[&] { return waitFor(auth->linkWhatsapp("123456", "9198")); }, "/v1/account/link/phone", R"({"phone":"9198","code":"123456"})", 2},
        {[&] { return waitFor(auth->linkPhoneSms("123456", "9198", "r7")); }, "/v1/account/link/phone", R"({"phone":"9198","accessToken":"proof"})", 2},
    };
    for (const Way &way : ways) {
        EXPECT_EQ(way.go().restaurants.size(), way.restaurants);
        // The phone way makes two requests, first /sms/verify and then /v1/auth/phone. The last
        // one is looked at, and its accessToken is the "proof" that the first returned.
        const ScriptedServer::Request &request = server.requests().back();
        EXPECT_EQ(request.path, way.path);
        // The attempt of a staff sign-in is 26 characters that differ between runs, so it is
        // blanked before the comparison. A shorter or missing one stays as it is and fails the
        // test.
        static const QRegularExpression random(R"("attempt":"\w{26}")");
        EXPECT_EQ(QString(request.body).replace(random, R"("attempt":"")"), way.body);
        // Two restaurants mark a linking way. A sign-in carries no authorization header, even from
        // the second way on, when a token is already stored.
        EXPECT_EQ(request.header("authorization"), way.restaurants == 2 ? "Bearer access" : "");
        EXPECT_EQ(refreshToken(), "refresh");
        EXPECT_EQ(waitFor(till.get<TokenStore>()->read())->userId, "asha");
        EXPECT_EQ(storedPerson(), "asha");
    }
    // Linking Google is refused before anything is sent, so the number of requests stays the same.
    const auto before = server.requests().size();
    EXPECT_THROW(waitFor(auth->linkGoogle()), ValidationException);
    EXPECT_EQ(server.requests().size(), before);
}

TEST_F(Auth, AReplyThatCannotBeReadStoresNothing)
{
    // withoutTokens is copied while withoutPerson is still sound, as declarators are initialised
    // from left to right. Each reply then lacks one half and keeps the other intact.
    JsonObject withoutPerson = signedIn(accountOf("asha")), withoutTokens = withoutPerson;
    withoutPerson["account"] = {{"restaurants", JsonArray()}};
    withoutTokens["tokens"] = {{"accessToken", "access"}};
    // Both halves have to be readable before either is stored. Storing the tokens first would
    // leave a session without a person in the first case.
    for (const JsonObject &reply : {withoutPerson, withoutTokens}) {
        server.on("/v1/auth/staff", jsonReply(reply));
        EXPECT_THROW(waitFor(auth->signInWithStaffCode("ABCDEF")), JsonProblem);
        EXPECT_EQ(refreshToken(), "none");
        EXPECT_EQ(storedPerson(), "none");
    }
}

TEST_F(Auth, WorksInARestaurantOfTheAccount)
{
    const auto accounts = till.get<AccountRepository>();
    // Signs the same person in with another list of restaurants and tells which one is active
    // afterwards. The calls build on each other, so their order can't be changed.
    const auto activeAfter = [&](std::initializer_list<const char *> restaurants) {
        server.on("/v1/auth/staff", jsonReply(signedIn(accountOf("asha", restaurants))));
        waitFor(auth->signInWithStaffCode("ABCDEF"));
        return waitFor(accounts->activeRestaurantId()).value_or("none").toStdString();
    };
    EXPECT_EQ(activeAfter({}), "none");
    EXPECT_EQ(activeAfter({"R1", "R2"}), "R1");
    // R1 stays active although R2 is now first, because a choice that is still in the account is
    // kept. When R1 is gone, the next line moves to R3.
    EXPECT_EQ(activeAfter({"R2", "R1"}), "R1");
    EXPECT_EQ(activeAfter({"R3"}), "R3");
    // With an empty list there is nothing to move to, and the former choice stays.
    EXPECT_EQ(activeAfter({}), "R3");
}

TEST_F(Auth, SomeoneElseIsAskedBeforeUnsentChangesAreLost)
{
    waitFor(auth->signInWithStaffCode("ABCDEF"));
    leaveAChangeUnsent();
    waitFor(till.get<TokenStore>()->clear());   // the session has expired
    // The same person comes back with the change still unsent, and no question is needed although
    // no one could answer it yet.
    waitFor(auth->signInWithStaffCode("ABCDEF"));
    waitFor(till.get<TokenStore>()->clear());

    server.on("/v1/auth/staff", jsonReply(signedIn(accountOf("ravi", {"R2"}))));
    // Without a handler for the question the answer counts as no: the sign-in ends in SessionOver
    // and asha's data stay.
    EXPECT_THROW(waitFor(auth->signInWithStaffCode("ABCDEF")), SessionOver) << "nobody there to ask";
    std::unique_ptr<Question> question;
    auth->askBeforeLoss([&](std::unique_ptr<Question> asked, const UnsentChanges &) { question = std::move(asked); });
    const auto answer = [&](const QVariant &value) {
        // The task is left pending here, because it can't finish until the question is answered
        // further down.
        Task<Account> signIn = auth->signInWithStaffCode("ABCDEF");
        EXPECT_TRUE(spinUntil([&] { return question != nullptr; }));
        // While the question is open, nothing of the earlier person may have been replaced yet.
        EXPECT_EQ(storedPerson(), "asha");
        question->answer(value);
        // Cleared so that the next call waits for its own question. Otherwise spinUntil would find
        // this one and return at once.
        question.reset();
        return waitFor(std::move(signIn)).user.id;
    };
    EXPECT_THROW(answer(false), SessionOver);
    EXPECT_EQ(storedPerson(), "asha");
    EXPECT_EQ(refreshToken(), "none");
    // Two sign-ins were given up, one with nobody to ask and one by the answer false, and each
    // ends its new session on the server. That happens in the background, so the count is waited
    // for.
    EXPECT_TRUE(spinUntil([&] { return server.count("/v1/auth/logout") == 2; })) << "the server keeps a session that nobody uses";
    EXPECT_EQ(answer(true), "ravi");
    EXPECT_EQ(storedPerson(), "ravi");
    EXPECT_EQ(refreshToken(), "refresh");
}

TEST_F(Auth, APhoneSignsThisComputerIn)
{
    server.on("/v1/auth/qr/start", jsonReply({{"code", "K7"}, {"secret", "s"}}));
    const PcLoginRequest usual = waitFor(auth->startPcLogin());
    EXPECT_EQ(usual.code, "K7");
    // Without expiresIn the code lasts 300,000 milliseconds, that is five minutes.
    EXPECT_EQ(usual.expiresAt, now + 300'000);
    server.on("/v1/auth/qr/start", jsonReply({{"code", "K7"}, {"secret", "s"}, {"expiresIn", 90.7}}));
    // Fractions of a second are dropped: 90.7 becomes 90 seconds, so the code never seems to last
    // longer than the server said.
    EXPECT_EQ(waitFor(auth->startPcLogin()).expiresAt, now + 90'000);
    EXPECT_EQ(textAt(server.requests().back().json(), "platform"), "windows");

    server.on("/v1/auth/qr/poll", jsonReply({{"status", "waiting"}}));
    // Waiting is no failure. An empty result tells the caller to poll again.
    EXPECT_EQ(waitFor(auth->pollPcLogin("s")), std::nullopt);
    // A missing status and an unknown one both end the attempt, for the computer that polls and
    // for the phone that peeks.
    for (const JsonObject &reply : {JsonObject(), JsonObject{{"status", "refused"}}}) {
        server.on("/v1/auth/qr/poll", jsonReply(reply));
        EXPECT_THROW(waitFor(auth->pollPcLogin("s")), PcLoginExpired);
        server.on("/v1/auth/qr/peek", jsonReply(reply));
        EXPECT_THROW(waitFor(auth->peekPcLink("s")), PcLoginExpired);
    }
    // An approved poll has the shape of an ordinary sign-in reply with a status added, and it
    // stores the tokens in the same way.
    JsonObject approved = signedIn(accountOf("asha"));
    approved["status"] = "approved";
    server.on("/v1/auth/qr/poll", jsonReply(approved));
    EXPECT_EQ(waitFor(auth->pollPcLogin("s")).value().user.id, "asha");
    EXPECT_EQ(refreshToken(), "refresh");
    server.on("/v1/auth/qr/peek", jsonReply({{"status", "approved"}, {"name", "Asha"}, {"login", "a@b.in"}}));
    EXPECT_EQ(waitFor(auth->peekPcLink("s")).label(), "Asha (a@b.in)");
    EXPECT_EQ((PcLinkAccount{.name = "", .login = "a@b.in"}).label(), "a@b.in");
    EXPECT_EQ((PcLinkAccount{.name = "Asha"}).label(), "Asha");
    EXPECT_EQ(PcLinkAccount().label(), "your Tillora account");
}

TEST_F(Auth, SigningOutForgetsTheTokensWhateverTheServerDoes)
{
    waitFor(auth->signOut());
    // Without stored tokens there is no session to end, so no request goes out.
    EXPECT_TRUE(server.requests().empty());
    const ScriptedServer::Reply replies[] = {jsonReply(JsonObject()), {.status = 500}, {.sent = ScriptedServer::Sent::LostAtOnce}};
    for (const ScriptedServer::Reply &reply : replies) {
        waitFor(auth->signInWithStaffCode("ABCDEF"));
        EXPECT_EQ(refreshToken(), "refresh");
        server.on("/v1/auth/logout", reply);
        waitFor(auth->signOut());
        // The refresh token still reaches the server, so it has to be read before the store is
        // cleared.
        EXPECT_EQ(server.requests().back().body, R"({"refreshToken":"refresh"})");
        EXPECT_EQ(refreshToken(), "none");
        till.endSession();
    }
    waitFor(auth->signInWithStaffCode("ABCDEF"));
    // The server now holds its replies back. Signing out has to give up within eight seconds and
    // still forget the tokens.
    server.hold();
    QElapsedTimer patience;
    patience.start();
    waitFor(auth->signOut());
    EXPECT_LT(patience.elapsed(), 8000);
    EXPECT_EQ(refreshToken(), "none");
}
