#pragma once
// Tells the cloud account where a rider is, for the restaurant's map. A phone runs it in its background service for as long as its rider
// is out, also while the program itself is closed. A computer has no such service, and never starts it.
#include "core/clock.h"
#include "core/json/json.h"
#include "core/network/http_client.h"
#include "core/storage/token_store.h"
#include <QUrl>

// What the service gives.
class RiderPhone {
public:
    struct Place {
        double lat = 0, lng = 0, accuracy = 0, speed = 0;    // metres, and metres a second
    };
    virtual ~RiderPhone() = default;
    virtual Task<std::optional<Place>> place() = 0;          // exact, within 15 seconds; else nothing
    virtual void tellProgram(const JsonObject &message) = 0; // a place that it sends itself
    virtual void stop() = 0;
};

class RiderLocation : public std::enable_shared_from_this<RiderLocation> {
public:
    RiderLocation(std::shared_ptr<RiderPhone> phone, std::shared_ptr<TokenStore> tokens, QUrl server, QString restaurantId, Clock clock);
    void hear(const JsonObject &message);    // of the program, which says now and then that it still runs
    Task<> tick();                           // each time that the service wakes it; one that meets another does nothing

private:
    Task<> report();

    const std::shared_ptr<RiderPhone> m_phone;
    const std::shared_ptr<TokenStore> m_tokens;
    const std::shared_ptr<HttpClient> m_http = std::make_shared<HttpClient>();
    const QUrl m_server;
    const QString m_restaurantId;
    const Clock m_clock;
    const qint64 m_started = m_clock.running();       // by the clock that nobody sets
    qint64 m_heard = 0;                      // when the program last said so, likewise
    bool m_isBusy = false;
};
