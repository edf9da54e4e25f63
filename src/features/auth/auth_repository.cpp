/*
 * Signs a person in by email, WhatsApp, SMS, staff code or a phone that approves this computer,
 * links further logins, and signs out. Each way of signing in ends in complete(), which stores the
 * account, picks an active restaurant and writes the tokens last. Linking goes through link(),
 * which stores the returned account and leaves the tokens alone. Codes that must survive a failed
 * try are remembered in m_joining and m_proven. Many of the coroutines hold shared_from_this(),
 * because a coroutine's frame keeps only a plain pointer to its object while it waits.
 */
#include "features/auth/auth_repository.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/ids.h"
#include "features/account/stored_account.h"
#include <QSysInfo>

namespace {

constexpr int logoutLimit = 5000;   // milliseconds

// What a signed-in phone or the web app shows about this computer.
JsonObject fromThisComputer(JsonObject body)
{
    const QString name = QSysInfo::machineHostName();
    if (!name.isEmpty())
        body["deviceName"] = jsonText(name);
    body["platform"] = Env::platform;
    return body;
}

}

QString PcLinkAccount::label() const
{
    // An empty name counts as none. The login stands in brackets after a name, or alone without
    // one.
    const bool named = name && !name->isEmpty();
    if (named && login)
        return *name + " (" + *login + ")";
    return named ? *name : login.value_or("your Tillora account");
}

std::shared_ptr<AuthRepository> AuthRepository::build(Providers &providers)
{
    return std::make_shared<AuthRepository>(providers);
}

AuthRepository::AuthRepository(Providers &providers)
    : m_providers(providers), m_api(providers.get<ApiClient>()), m_tokens(providers.get<TokenStore>()),
      m_sms(providers.get<SmsCodeService>()), m_clock(*providers.get<Clock>())
{
}

Task<> AuthRepository::sendEmailOtp(QString email)
{
    co_await post("/v1/auth/email/start", {{"email", jsonText(email)}});
}

Task<Account> AuthRepository::verifyEmailOtp(QString code, QString email)
{
    co_return co_await signIn("/v1/auth/email/verify", {{"email", jsonText(email)}, {"code", jsonText(code)}});
}

Task<> AuthRepository::sendWhatsappOtp(QString phone)
{
    co_await post("/v1/auth/whatsapp/start", {{"phone", jsonText(phone)}});
}

Task<Account> AuthRepository::verifyWhatsappOtp(QString code, QString phone)
{
    co_return co_await signIn("/v1/auth/whatsapp/verify", {{"phone", jsonText(phone)}, {"code", jsonText(code)}});
}

Task<QString> AuthRepository::sendPhoneOtp(QString identifier)
{
    co_return co_await m_sms->sendOtp(identifier);
}

Task<> AuthRepository::resendPhoneOtp(QString requestId)
{
    co_await m_sms->retryOtp(requestId);
}

Task<Account> AuthRepository::verifyPhoneOtp(QString code, QString phone, QString requestId)
{
    const auto self = shared_from_this();
    const QString proven = co_await proof(code, requestId);
    co_return co_await signIn("/v1/auth/phone", {{"phone", jsonText(phone)}, {"accessToken", jsonText(proven)}});
}

Task<Account> AuthRepository::signInWithStaffCode(QString code)
{
    const auto self = shared_from_this();
    // The attempt id stays the same while the same code is tried again, so the server can
    // recognise a repeated request whose reply was lost. Another code gets a new id, and so does
    // the same code after a success.
    if (code != m_joining.first)
        m_joining = {code, ShortIds::create(26)};
    const Account account = co_await signIn("/v1/auth/staff", {{"code", jsonText(code)}, {"attempt", jsonText(m_joining.second)}});
    m_joining = {};
    co_return account;
}

Task<PcLoginRequest> AuthRepository::startPcLogin()
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await post("/v1/auth/qr/start", fromThisComputer({}));
    // The end is reckoned on this device's clock: 300 seconds, used when the reply names none, put
    // it 300000 milliseconds ahead.
    const qint64 seconds = maybeWhole(reply, "expiresIn").value_or(300);
    co_return {.code = needText(reply, "code"), .secret = needText(reply, "secret"), .expiresAt = m_clock.milliseconds() + seconds * 1000};
}

Task<std::optional<Account>> AuthRepository::pollPcLogin(QString secret)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await post("/v1/auth/qr/poll", fromThisComputer({{"secret", jsonText(secret)}}));
    const std::optional<QString> status = textAt(reply, "status");
    // Nothing tells the caller to ask again later. A status other than "waiting" or "approved", or
    // none, ends the request with an exception.
    if (status == "waiting")
        co_return std::nullopt;
    if (status != "approved")
        throw PcLoginExpired();
    co_return co_await complete(reply);
}

Task<PcLinkAccount> AuthRepository::peekPcLink(QString secret)
{
    // Only reads who has approved; it stores neither account nor tokens. Signing in is left to
    // pollPcLogin.
    const JsonObject reply = co_await post("/v1/auth/qr/peek", {{"secret", jsonText(secret)}});
    if (textAt(reply, "status") != "approved")
        throw PcLoginExpired();
    co_return {.name = textAt(reply, "name"), .login = textAt(reply, "login")};
}

Task<Account> AuthRepository::linkEmail(QString code, QString email)
{
    co_return co_await link("/v1/account/link/email", {{"email", jsonText(email)}, {"code", jsonText(code)}});
}

Task<Account> AuthRepository::linkWhatsapp(QString code, QString phone)
{
    co_return co_await link("/v1/account/link/phone", {{"phone", jsonText(phone)}, {"code", jsonText(code)}});
}

Task<Account> AuthRepository::linkPhoneSms(QString code, QString phone, QString requestId)
{
    const auto self = shared_from_this();
    // The proof comes first, since the server takes its access token in place of the code.
    const QString proven = co_await proof(code, requestId);
    co_return co_await link("/v1/account/link/phone", {{"phone", jsonText(phone)}, {"accessToken", jsonText(proven)}});
}

Task<Account> AuthRepository::linkGoogle()
{
    throw ValidationException("Google sign-in is not available on this device. Use your mobile number or email.");
    co_return {};
}

Task<> AuthRepository::signOut()
{
    const auto self = shared_from_this();
    const std::optional<AuthTokens> tokens = co_await m_tokens->read();
    // Waits at most 5 seconds for the server, so that signing out also works without a connection.
    // Without stored tokens there is nothing to revoke.
    if (tokens)
        co_await endsWithin(logoutLimit, leave(*tokens));
    m_api->endSession();   // a refresh still on its way would sign in again
    co_await m_tokens->clear();
}

Task<JsonObject> AuthRepository::post(QString path, JsonObject body)
{
    co_return co_await m_api->post(path, body, false);
}

Task<Account> AuthRepository::signIn(QString path, JsonObject body)
{
    const auto self = shared_from_this();
    body["platform"] = Env::platform;
    co_return co_await complete(co_await post(path, body));
}

// Reads the whole reply before it stores anything, and stores the account before the tokens: tokens without their
// account would open the last person's data at the next start.
Task<Account> AuthRepository::complete(JsonObject reply)
{
    const auto self = shared_from_this();
    // The id of the user is added from the account, which ties the tokens to the person they were
    // issued for.
    AuthTokens tokens = AuthTokens::fromJson(needObject(reply, "tokens"));
    const Account account = Account::fromJson(needObject(reply, "account"));
    tokens.userId = account.user.id;
    const auto accounts = m_providers.get<AccountRepository>();
    const std::optional<Account> saved = co_await save(accounts, account);
    if (!saved) {
        // The server has already issued these tokens, but they won't be written here, so it is
        // told to forget them. This runs on its own, and the caller gets SessionOver without
        // waiting for it.
        launch("Leaving", leave(tokens));
        throw SessionOver();
    }
    const std::optional<QString> active = co_await accounts->activeRestaurantId();
    // The restaurant used last stays active if the saved account still has it; otherwise the first
    // one takes its place. An account without restaurants leaves the choice untouched.
    if (!saved->restaurants.empty() && !(active && saved->restaurantById(*active)))
        co_await accounts->setActiveRestaurant(saved->restaurants.front().id);
    co_await m_tokens->write(tokens);
    co_return *saved;
}

// Nothing when someone else's unsent changes are in the way and shall stay.
Task<std::optional<Account>> AuthRepository::save(std::shared_ptr<AccountRepository> accounts, Account account)
{
    const auto self = shared_from_this();
    // C++ allows no co_await inside a catch block, so the exception is copied out and the question
    // asked after it.
    std::optional<UnsentChanges> unsent;
    try {
        co_return co_await accounts->save(account);
    } catch (const UnsentChanges &changes) {
        unsent = changes;
    }
    // Without a handler nobody can agree to the loss, which counts as a refusal.
    if (!m_askBeforeLoss)
        co_return std::nullopt;
    const QVariant answer = co_await ask([this, unsent](std::unique_ptr<Question> question) { m_askBeforeLoss(std::move(question), *unsent); });
    if (!answer.toBool())
        co_return std::nullopt;
    // The second try passes true, so makeRoomFor no longer throws UnsentChanges and wipes what
    // isn't handed over.
    co_return co_await accounts->save(account, true);
}

// The service checks a code only once. When our own server could not be reached after that, the next try goes on from here.
Task<QString> AuthRepository::proof(QString code, QString requestId)
{
    const auto self = shared_from_this();
    const std::pair asked(code, requestId);
    // Code and request must both match for the earlier proof to be used again. m_proven is set
    // only after verifyOtp has succeeded, so a failed check is never taken for a proof.
    if (m_proven != asked) {
        const QString fresh = co_await m_sms->verifyOtp(code, requestId);
        m_proof = fresh;
        m_proven = asked;
    }
    co_return m_proof;
}

Task<Account> AuthRepository::link(QString path, JsonObject body)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->post(path, body);
    // Saves without leave to lose changes. For the person already stored here makeRoomFor returns
    // early, so linking doesn't touch their unsent work.
    co_return co_await m_providers.get<AccountRepository>()->save(Account::fromJson(needObject(reply, "account")));
}

// The server forgets the tokens, too, if it can be reached.
Task<> AuthRepository::leave(AuthTokens tokens)
{
    // Failure is swallowed because signing out must go on without the server, and complete()
    // starts this with nobody waiting for its result.
    try {
        co_await post("/v1/auth/logout", {{"refreshToken", jsonText(tokens.refreshToken)}});
    } catch (const std::exception &) {
    }
}
