/*
 * Sends requests to the server and turns each answer into a JSON object or an exception. A
 * signed-in call goes through send(), which fetches valid tokens, lets exchange() do the HTTP, and
 * on an expired token replaces it and tries once more. m_session ties the steps together: each
 * remembers the number it began with and checks it after waiting, so nothing from an ended session
 * is taken for the current one. Methods that go on after a wait hold a shared pointer to the
 * client so that it outlives them.
 */
#include "core/network/api_client.h"
#include "core/env.h"
#include "core/errors/errors.h"
#include "core/providers.h"

namespace {

std::optional<QString> inError(const JsonObject &content, std::string_view key)
{
    const JsonObject *error = objectAt(content, "error");
    return error ? textAt(*error, key) : std::nullopt;
}

// Proxies on the way to the server refuse requests, too. Only its own refusals come with an "error" object.
bool isByServer(const JsonObject &content)
{
    return objectAt(content, "error");
}

[[noreturn]] void throwStrangeAnswer()
{
    throw NetworkException("The network returned an unexpected page. If you are on public Wi-Fi, sign in to it first.");
}

// The server's object, or its refusal in its own words.
JsonObject accepted(int status, const JsonObject &content)
{
    if (status / 100 == 2)
        return content;
    // A 4xx without an "error" object is taken for a page from in between. A 5xx without one still
    // becomes an ApiException, for example with the code "http-502".
    if (status / 100 == 4 && !isByServer(content))
        throwStrangeAnswer();
    const QString number = QString::number(status);
    throw ApiException(status, inError(content, "code").value_or("http-" + number),
                       inError(content, "message").value_or("Something went wrong (" + number + "). Please try again."));
}

// Whatever else is wrong with a refresh, it is no refusal of the call that needed new tokens.
AuthTokens freshTokens(int status, const JsonObject &content)
{
    try {
        return AuthTokens::fromJson(needObject(accepted(status, content), "tokens"));
    } catch (const ApiException &refusal) {
        // Only the sentence is kept. As an ApiException it would look like the answer to the
        // caller's own request.
        throw NetworkException(refusal.message);
    } catch (const JsonProblem &) {
        throwStrangeAnswer();
    }
}

}

ApiClient::ApiClient(QUrl server, std::shared_ptr<TokenStore> tokens, Clock clock, ApiLimits limits)
    : m_server(std::move(server)), m_tokens(std::move(tokens)), m_clock(std::move(clock)), m_limits(limits)
{
}

std::shared_ptr<ApiClient> ApiClient::build(Providers &providers)
{
    return std::make_shared<ApiClient>(providers.get<Env>()->server, providers.get<TokenStore>(), *providers.get<Clock>());
}

Task<JsonObject> ApiClient::get(QString path)
{
    co_return co_await send(call("GET", path));
}

Task<JsonObject> ApiClient::getAgain(QString path, std::shared_ptr<Known> known)
{
    co_return co_await send({.method = "GET", .path = path, .limit = m_limits.usual, .known = known});
}

Task<JsonObject> ApiClient::post(QString path, std::optional<JsonObject> body, bool auth)
{
    if (auth)
        co_return co_await send(call("POST", path, body));
    // Goes out without a token and past the session checks, so even a 401 from the server is an
    // ordinary ApiException here and doesn't end the session.
    const Answer answer = co_await exchange(call("POST", path, body), {});
    co_return accepted(answer.status, answer.content);
}

Task<JsonObject> ApiClient::put(QString path, JsonObject body)
{
    co_return co_await send(call("PUT", path, body));
}

Task<JsonObject> ApiClient::del(QString path)
{
    co_return co_await send(call("DELETE", path));
}

Task<JsonObject> ApiClient::postBytes(QString path, QByteArray bytes, QByteArray contentType)
{
    co_return co_await send({"POST", path, m_limits.usual, bytes, contentType});
}

Task<JsonObject> ApiClient::putBytes(QString path, QByteArray jpeg)
{
    co_return co_await send({"PUT", path, m_limits.photos, jpeg, "image/jpeg"});
}

Task<QString> ApiClient::accessToken()
{
    const AuthTokens tokens = co_await validTokens();
    co_return tokens.accessToken;
}

void ApiClient::endSession()
{
    // Counted before the replies are aborted, so that whoever wakes up finds its session over.
    ++m_session;
    m_http->endAll();
}

ApiClient::Call ApiClient::call(const char *method, const QString &path, const std::optional<JsonObject> &body) const
{
    if (!body)
        return {method, path, m_limits.usual};
    return {method, path, m_limits.usual, QByteArray::fromStdString(writeJson(*body)), "application/json"};
}

Task<JsonObject> ApiClient::send(Call call)
{
    const auto self = shared_from_this();
    // Taken before the first wait. Read later, it could already be the number of the next session.
    const int session = m_session;
    AuthTokens tokens = co_await validTokens();
    check(session);
    Answer answer = co_await exchange(call, tokens.accessToken);
    // Only this code is worth a second try. There is no loop: if the new token is refused as well,
    // the next condition ends the session.
    if (answer.status == 401 && inError(answer.content, "code") == "token-expired") {
        tokens = co_await replaced(tokens);
        check(session);
        answer = co_await exchange(call, tokens.accessToken);
    }
    // A 401 without the server's "error" object must not sign anyone out; accepted() reports it as
    // a strange answer.
    if (answer.status == 401 && isByServer(answer.content)) {
        co_await expire(session);
        throw SessionExpiredException();
    }
    check(session);
    co_return accepted(answer.status, answer.content);
}

Task<ApiClient::Answer> ApiClient::exchange(Call call, QString accessToken)
{
    QNetworkRequest request(QUrl(m_server.toString(QUrl::FullyEncoded | QUrl::StripTrailingSlash) + call.path));
    request.setRawHeader("Accept", "application/json");
    if (!call.contentType.isEmpty())
        request.setRawHeader("Content-Type", call.contentType);
    if (!accessToken.isEmpty())
        request.setRawHeader("Authorization", "Bearer " + accessToken.toUtf8());
    if (call.known && !call.known->tag.isEmpty())
        request.setRawHeader("If-None-Match", call.known->tag);
    const HttpClient::Reply reply = co_await m_http->send(call.method, request, call.body, call.limit);
    // Has to come before the check for redirects, since 304 is a 3xx, too. The caller gets the
    // kept content as if it had been sent again.
    if (call.known && reply.status == 304)
        co_return {200, call.known->content};
    const std::optional<Json> json = parseJson({reply.body.data(), size_t(reply.body.size())});
    const bool redirected = reply.status / 100 == 3;   // our server never does that
    // An empty body is allowed and becomes an empty object, as does JSON that is no object. Text
    // that can't be parsed is not the server's.
    if (redirected || (!json && !reply.body.isEmpty()))
        throwStrangeAnswer();
    JsonObject content = json && json->is_object() ? json->get_object() : JsonObject();
    // Content and tag change together, and only with a 200, so a failed call leaves the last good
    // pair. Without a new tag the next request asks for the whole content.
    if (call.known && reply.status == 200)
        *call.known = {content, reply.tag};
    co_return {reply.status, std::move(content)};
}

Task<AuthTokens> ApiClient::storedTokens()
{
    const auto self = shared_from_this();
    const std::optional<AuthTokens> tokens = co_await m_tokens->read();
    if (tokens)
        co_return *tokens;
    // With nothing stored there is nobody signed in, so this is told without counting up the
    // session or clearing anything.
    emit sessionExpired();
    throw SessionExpiredException();
}

Task<AuthTokens> ApiClient::validTokens()
{
    const auto self = shared_from_this();
    const AuthTokens tokens = co_await storedTokens();
    if (!tokens.accessExpired(m_clock))
        co_return tokens;
    co_return co_await replaced(tokens);
}

// Newer tokens than these, which the server or the clock has refused.
Task<AuthTokens> ApiClient::replaced(AuthTokens tokens)
{
    const auto self = shared_from_this();
    const AuthTokens current = co_await storedTokens();
    // The store is read again because several requests can be refused with the same token. Those
    // that come after the refresh find different tokens and use them.
    if (current != tokens)   // another request was quicker
        co_return current;
    co_return co_await m_refresh.join(&ApiClient::refresh, self, tokens);
}

// Static, with the client as a parameter: the coroutine keeps its own copy of the pointer, and so
// the client, until it ends.
Task<AuthTokens> ApiClient::refresh(std::shared_ptr<ApiClient> self, AuthTokens tokens)
{
    const int session = self->m_session;
    const JsonObject body = {{"refreshToken", jsonText(tokens.refreshToken)}};
    const Answer answer = co_await self->exchange(self->call("POST", "/v1/auth/refresh", body), {});
    // Must stay ahead of write() and expire(): after a sign-out, a late answer may not bring
    // tokens back.
    self->check(session);
    // The refresh token itself is refused, so only signing in again helps. Other failures go to
    // freshTokens() and leave the stored tokens as they are.
    if (answer.status == 401 && isByServer(answer.content)) {
        co_await self->expire(session);
        throw SessionExpiredException();
    }
    AuthTokens fresh = freshTokens(answer.status, answer.content);
    // The user is carried over from the old tokens, whatever the reply says.
    fresh.userId = tokens.userId;
    co_await self->m_tokens->write(fresh);
    co_return fresh;
}

void ApiClient::check(int session) const
{
    if (session != m_session)
        throw SessionOver();
}

Task<> ApiClient::expire(int session)
{
    const auto self = shared_from_this();
    if (session != m_session)   // known already, or someone else has signed in since
        co_return;
    // Makes any other request of this session return above. If two that began in session 3 are
    // refused, the first moves on to 4 and the second no longer matches, so it neither clears nor
    // signals again.
    ++m_session;
    // Clearing is started before the signal and awaited after it, so listeners needn't wait for
    // the storage.
    const auto cleared = m_tokens->clear();   // in memory at once; a keyring may take its time
    emit sessionExpired();
    co_await cleared;
}

#include "moc_api_client.cpp"
