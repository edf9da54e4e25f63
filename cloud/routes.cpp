/*
 * Finds the function that answers a request and runs it in a transaction. Calls objects in other
 * files register their adders while the program loads, and each Routes runs them to fill its
 * table. answer() goes through that table in order, checks who is calling, and turns exceptions
 * into refusals.
 */
#include "cloud/routes.h"
#include "cloud/store/restaurants.h"

namespace cloud {

static std::vector<void (*)(Routes &)> &everybodysCalls()
{
    // Made on first use, so it exists whichever file's Calls object is constructed first; C++ sets
    // no order for that between files.
    static std::vector<void (*)(Routes &)> all;
    return all;
}

Calls::Calls(void (*add)(Routes &routes))
{
    everybodysCalls().push_back(add);
}

Routes::Routes()
{
    for (const auto add : everybodysCalls())
        add(*this);
}

void Routes::open(const char *method, const QString &path, Answer answer)
{
    m_routes.push_back({method, path.split('/'), For::Anybody, {}, answer});
}

void Routes::signedIn(const char *method, const QString &path, Answer answer)
{
    m_routes.push_back({method, path.split('/'), For::SignedIn, {}, answer});
}

void Routes::inRestaurant(const char *method, const QString &path, const QStringList &rights, Answer answer)
{
    m_routes.push_back({method, ("/v1/restaurants/*" + path).split('/'), For::Staff, rights, answer});
}

std::optional<QStringList> Routes::partsOf(const Route &route, const Request &request)
{
    const QStringList asked = request.path.split('/');
    if (route.method != request.method || route.path.size() != asked.size())
        return std::nullopt;
    QStringList parts;
    for (qsizetype i = 0; i < asked.size(); ++i) {
        // Decoded only after the split, so a %2F inside a segment doesn't break it in two.
        if (route.path[i] == "*")
            parts << QUrl::fromPercentEncoding(asked[i].toUtf8());
        else if (route.path[i] != asked[i])
            return std::nullopt;
    }
    return parts;
}

void Routes::admit(const Route &route, Call &call)
{
    if (route.who == For::Anybody)
        return;
    call.personId = call.services.sessions.personWith(call.tx, QString::fromLatin1(call.request.token));
    if (route.who == For::SignedIn)
        return;
    // Takes the restaurant's ID off the list, so that parts[0] is the first * of the path given to
    // inRestaurant().
    const auto restaurant = restaurantOf(call.tx, call.personId, call.parts.takeFirst());
    if (!restaurant)
        throw ApiException(403, "no-access", "You no longer have access to this restaurant.");
    call.restaurant = *restaurant;
    needRight(call, route.rights);
}

Reply Routes::answer(const Request &request, Store &store, Services &services) const
{
    // The first route that fits gives the answer, even a refusal; later ones are not tried.
    for (const Route &route : m_routes) {
        const auto parts = partsOf(route, request);
        if (!parts)
            continue;
        try {
            return store.transaction([&](Tx &tx) {
                // The body is read inside the try, so broken JSON ends as a 400 below.
                Call call{.request = request, .tx = tx, .services = services, .body = request.json(), .parts = *parts};
                admit(route, call);
                return route.answer(call);
            });
        } catch (const ApiException &problem) {
            // Caught outside the transaction, so the exception has passed through it and undone
            // what was stored.
            return refusal(problem);
        } catch (const JsonProblem &problem) {
            return refusal({400, "invalid-input", QStringLiteral("The server could not read this request: %1.").arg(problem.what())});
        } catch (const std::exception &problem) {
            // The cause goes to the log only; the caller gets a general message.
            qWarning("%s %s: %s", request.method.constData(), qPrintable(request.path), problem.what());
            return refusal({500, "server-error", "Something went wrong on our side. Please try again."});
        }
    }
    return refusal({404, "not-found", "The server does not know this request. Please update Tillora."});
}

void needRight(const Call &call, const QStringList &rights)
{
    if (!rights.isEmpty() && std::ranges::none_of(rights, [&call](const QString &right) { return call.restaurant.can(right); }))
        throw ApiException(403, "not-allowed", "You do not have permission to do this. Ask the owner.");
}

}
