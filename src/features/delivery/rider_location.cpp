/*
 * Passes on the rider's place, either to the running program or straight to the server. The
 * service calls tick(), which lets one report() run at a time; hear() notes when the program last
 * gave a sign of life. From that time report() decides whether to stop the service, hand the place
 * over or send it itself.
 */
#include "features/delivery/rider_location.h"
#include "core/async/async.h"
#include "core/errors/errors.h"
#include <QScopeGuard>
#include <cmath>

using namespace std::chrono_literals;

static double within(double value, double most)
{
    // Infinity and NaN become 0, since JSON has no way to write them.
    return std::isfinite(value) ? std::clamp(value, 0.0, most) : 0;
}

RiderLocation::RiderLocation(std::shared_ptr<RiderPhone> phone, std::shared_ptr<TokenStore> tokens, QUrl server, QString restaurantId, Clock clock)
    : m_phone(std::move(phone)), m_tokens(std::move(tokens)), m_server(std::move(server)), m_restaurantId(std::move(restaurantId)), m_clock(std::move(clock))
{
}

void RiderLocation::hear(const JsonObject &message)
{
    if (const Json *beat = memberOf(message, "hb"); beat && !beat->is_null())
        m_heard = m_clock.running();
}

Task<> RiderLocation::tick()
{
    // Held by the coroutine and the guard, so the object outlives every co_await even if its owner
    // lets go meanwhile.
    const auto self = shared_from_this();
    if (m_isBusy)
        co_return;
    // Set before the first co_await, so a tick that comes while this one is suspended finds it.
    // The guard clears it after an exception, too.
    m_isBusy = true;
    const auto done = qScopeGuard([self] { self->m_isBusy = false; });
    try {
        co_await report();
    } catch (const std::exception &) {       // nobody looks: the next place follows soon
    }
}

Task<> RiderLocation::report()
{
    const auto silentFor = [this](qint64 since) { return std::chrono::milliseconds(m_clock.running() - since); };
    // m_heard is 0 until the first sign of life; m_started then makes the three hours count from
    // construction.
    if (silentFor(std::max(m_heard, m_started)) > 3h) {
        m_phone->stop();                     // nobody ended the duty
        co_return;
    }
    if (m_restaurantId.isEmpty())
        co_return;
    const auto place = co_await m_phone->place();
    if (!place)
        co_return;
    const JsonObject report{{"lat", place->lat}, {"lng", place->lng}, {"acc", within(place->accuracy, 100'000)}, {"spd", within(place->speed, 100)}};
    const bool isProgramThere = silentFor(m_heard) < 45s;
    std::optional<AuthTokens> tokens;
    // The stored tokens are read only when the program has been silent for 45 seconds or more.
    if (!isProgramThere)
        tokens = co_await m_tokens->read();
    // An expired token sends the place to the program even though it is silent. With no tokens at
    // all, nothing is sent.
    if (isProgramThere || (tokens && tokens->accessExpired(m_clock))) {      // only the program renews them
        JsonObject message{{"t", "pos"}};
        message.insert(report.begin(), report.end());
        m_phone->tellProgram(message);
    } else if (tokens) {
        QNetworkRequest request(m_server.toString(QUrl::StripTrailingSlash) + "/v1/restaurants/" + m_restaurantId + "/rider/pos");
        request.setRawHeader("Content-Type", "application/json");
        request.setRawHeader("Accept", "application/json");
        request.setRawHeader("Authorization", "Bearer " + tokens->accessToken.toUtf8());
        (void)co_await m_http->send("POST", request, QByteArray::fromStdString(writeJson(report)), 15s);
    }
}
