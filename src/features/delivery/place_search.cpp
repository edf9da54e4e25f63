/*
 * Asks the server for places that match a text, then for the location of the one picked.
 * newSearchSession makes the key that both requests carry, and placeHitsOf and placeOf read the
 * replies, leaving out what can't be used. Errors leave the two tasks as exceptions, which
 * placeSearchError turns into a text for the user.
 */
#include "features/delivery/place_search.h"
#include "core/errors/errors.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include <QRandomGenerator>

QList<PlaceHit> placeHitsOf(const JsonObject &reply)
{
    QList<PlaceHit> hits;
    for (const Json &item : elementsOf(memberOf(reply, "items"))) {
        const JsonObject &hit = membersOf(&item);
        const auto text = [&](const char *key) { return textAt(hit, key).value_or(QString()).trimmed(); };
        // A hit without an id can't be looked up later, so it is left out. The id is kept exactly
        // as sent, while title and detail are trimmed and may be empty.
        if (const QString id = textAt(hit, "id").value_or(QString()); !id.isEmpty())
            hits.append({.id = id, .title = text("t"), .detail = text("s")});
    }
    return hits;
}

// Needs a location; the address may be missing and is then empty.
std::optional<PickedPlace> placeOf(const JsonObject &reply)
{
    const auto place = latLngOf(memberOf(reply, "loc"));
    return place ? std::optional(PickedPlace{*place, textAt(reply, "ad").value_or(QString()).trimmed()}) : std::nullopt;
}

QString newSearchSession()
{
    // Exactly 64 characters, matching bounded(64), which gives 0 to 63. They all may stand in a
    // URL as they are, which is why the requests below add the session without pathPart.
    static constexpr char characters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";
    QString session;
    while (session.size() < 24)
        session += characters[QRandomGenerator::system()->bounded(64)];
    return session;
}

// Parameters are taken by value so that they live in the coroutine while it waits for the reply.
Task<QList<PlaceHit>> searchPlaces(std::shared_ptr<ApiClient> api, QString restaurantId, QString text, QString session)
{
    co_return placeHitsOf(co_await api->get("/v1/maps/places?rid=" + pathPart(restaurantId) + "&q=" + pathPart(text) + "&s=" + session));
}

Task<std::optional<PickedPlace>> placeWith(std::shared_ptr<ApiClient> api, QString restaurantId, QString id, QString session)
{
    co_return placeOf(co_await api->get("/v1/maps/place/" + pathPart(id) + "?rid=" + pathPart(restaurantId) + "&s=" + session));
}

QString placeSearchError(const std::exception_ptr &error)
{
    const QString instead = QStringLiteral("; paste a map link or send a location request");
    try {
        // Thrown again just to sort it by type; the pointer must not be null.
        std::rethrow_exception(error);
    } catch (const ApiException &refusal) {
        // The codes are tested before the status, so a 403 with a known code still gets the more
        // exact text.
        if (refusal.code == u"maps-off")
            return "Address search isn’t set up" + instead;
        if (refusal.code == u"too-many-requests")
            return "Address search is used up for today" + instead;
        if (refusal.code == u"maps-failed")
            return "Address search isn’t working right now" + instead;
        if (refusal.status == 403)
            return QStringLiteral("You can’t search addresses here");
        if (refusal.status == 404)
            return "That place has no location" + instead;
        // Other refusals show the server's own message.
        return refusal.message;
    } catch (const NetworkException &) {
        return "You’re offline" + instead;
    } catch (const TimeoutAppException &) {
        return "You’re offline" + instead;
    } catch (...) {
        return messageOf(error);
    }
}
