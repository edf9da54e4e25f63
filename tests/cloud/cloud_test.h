/*
 * Runs a cloud server within the test and gives two ways to it. Requests go over HTTP through
 * send, which waits for the reply and hands back its status and raw body, read as JSON when asked.
 * People, restaurants, staff and sessions are written straight into the server's store, each
 * helper in one transaction. Both ways meet in the same server, so what a helper has stored is
 * there for the next request.
 */
#pragma once
// A cloud account with a clock that a test sets, and a plain HTTP client to call it with.
#include "cloud/server.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/network/http_client.h"
#include <gtest/gtest.h>

struct CloudTest : testing::Test {
    struct Answer {
        int status = 0;
        QByteArray body;

        JsonObject json() const { return parseJsonObject({body.data(), size_t(body.size())}); }
        std::string code() const { return textAt(groupAt(json(), "error"), "code").value_or("none").toStdString(); }
        Json at(std::string_view pointer) const { return Json(json()).at_pointer(pointer); }   // "/account/user/id"
    };

    // Milliseconds since the epoch. The server's clock reads this anew at each call, so a test
    // that raises it moves the server's time. It stands before the server because members are made
    // in this order.
    qint64 now = 1'800'000'000'000;
    cloud::Server server{{.clock = Clock([this] { return now; }), .playsOutside = true}};
    std::shared_ptr<HttpClient> http = std::make_shared<HttpClient>();

    Answer send(const char *method, const QString &path, const QByteArray &body, const QString &token, const char *contentType = "application/json")
    {
        QNetworkRequest request(server.url().toString() + path);
        request.setRawHeader("Content-Type", contentType);
        // Without a token the header is left out, not sent empty.
        if (!token.isEmpty())
            request.setRawHeader("Authorization", "Bearer " + token.toUtf8());
        const HttpClient::Reply reply = waitFor(http->send(method, request, body, std::chrono::seconds(10)));
        return {reply.status, reply.body};
    }
    Answer get(const QString &path, const QString &token = {}) { return send("GET", path, {}, token); }
    Answer post(const QString &path, const JsonObject &body, const QString &token = {})
    {
        return send("POST", path, QByteArray::fromStdString(writeJson(body)), token);
    }

    QString codeFor(const QString &to) { return server.services.codes.lastSent(to).value(); }
    QString addOwner(const QString &restaurantId, const QString &phone)
    {
        return server.store.transaction([&](Tx &tx) {
            const QString owner = cloud::addPerson(tx, {.id = {}, .fullName = "Asha", .phone = phone});
            cloud::addRestaurant(tx, owner, {.id = restaurantId, .name = "Spice Route", .country = "IN"});
            return owner;
        });
    }
    QString addStaff(const QString &restaurantId, const QString &role, const std::optional<QStringList> &perms = {})
    {
        return server.store.transaction([&](Tx &tx) {
            const QString person = cloud::addPerson(tx, {.id = {}, .fullName = role});
            cloud::addStaff(tx, restaurantId, person, role, perms);
            return person;
        });
    }
    AuthTokens signIn(const QString &personId)
    {
        return server.store.transaction([&](Tx &tx) { return server.services.sessions.start(tx, personId); });
    }
};

// What a till would read of it.
inline Account accountIn(const CloudTest::Answer &answer)
{
    const JsonObject json = answer.json();
    // The account may lie under "account" or be the whole answer.
    return Account::fromJson(json.contains("account") ? needObject(json, "account") : json);
}
