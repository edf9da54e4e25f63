#pragma once
// Which function answers which call. Each file of calls adds its own, and says who may make them:
//   static const Calls logos([](Routes &routes) { routes.inRestaurant("POST", "/logo", {"settings"}, takeLogo); });
#include "cloud/http/exchange.h"
#include "cloud/services.h"
#include "cloud/store/store.h"
#include "features/account/account.h"

namespace cloud {

struct Call {
    const Request &request;
    Tx &tx;                       // all that the call stores; undone when it throws
    Services &services;
    JsonObject body = {};         // of the request, if it is JSON
    QStringList parts = {};       // what stands at each * of the path
    QString personId = {};        // who is signed in
    Restaurant restaurant = {};   // of a call in a restaurant, with the caller's role and rights
};

void needRight(const Call &call, const QStringList &rights);   // any one of them; refuses who has none

class Routes {
public:
    using Answer = Reply (*)(Call &call);

    Routes();   // with everybody's calls

    void open(const char *method, const QString &path, Answer answer);       // for anybody
    void signedIn(const char *method, const QString &path, Answer answer);
    // `path` goes on from "/v1/restaurants/ID". One of the rights is needed; with an empty list all staff may call.
    void inRestaurant(const char *method, const QString &path, const QStringList &rights, Answer answer);

    Reply answer(const Request &request, Store &store, Services &services) const;

private:
    enum class For { Anybody, SignedIn, Staff };
    struct Route {
        QByteArray method;
        QStringList path;
        For who;
        QStringList rights;
        Answer answer;
    };
    static std::optional<QStringList> partsOf(const Route &route, const Request &request);
    static void admit(const Route &route, Call &call);

    std::vector<Route> m_routes;
};

class Calls {
public:
    explicit Calls(void (*add)(Routes &routes));
};

}
