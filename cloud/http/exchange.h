#pragma once
// A request to the cloud account, and what it answers.
#include "core/errors/errors.h"
#include "core/json/json.h"
#include <QUrlQuery>

namespace cloud {

struct Request {
    QByteArray method;                  // "POST"
    QString path;                       // as sent: what a segment holds is still percent-encoded
    QUrlQuery query = {};
    QByteArray body = {}, contentType = {};
    QByteArray token = {};              // of the session; empty when none came along
    bool takesPacked = false;
    QByteArray known = {};              // the tag of what the device has of it

    JsonObject json() const { return parseJsonObject({body.data(), size_t(body.size())}); }   // empty if it is none
};

struct Reply {
    Reply(const JsonObject &json = {}, int status = 200);
    Reply(QByteArray body, QByteArray contentType) : body(std::move(body)), contentType(std::move(contentType)) {}

    int status = 200;
    QByteArray body, contentType = "application/json";
    bool isPacked = false;
    QByteArray tag = {};
};

// A large one gets through a slow line in a fraction of the time. Files stay as they are: whoever fetches them is told how much is left.
Reply packed(Reply reply);

// What a refusal looks like to the till. A call throws the ApiException itself: all it has stored is undone then.
Reply refusal(const ApiException &problem);

}
