/*
 * Builds JSON replies and refusals, and shrinks large JSON bodies for devices that take them
 * packed.
 */
#include "cloud/http/exchange.h"

namespace cloud {

Reply::Reply(const JsonObject &json, int status) : status(status), body(QByteArray::fromStdString(writeJson(json))) {}

Reply packed(Reply reply)
{
    constexpr qsizetype large = 32'000, lengthBefore = 4;   // which Qt puts before the packed bytes
    if (reply.contentType == "application/json" && reply.body.size() >= large) {
        // What is left is a bare zlib stream, which is what HTTP means by deflate.
        reply.body = qCompress(reply.body).mid(lengthBefore);
        reply.isPacked = true;
    }
    return reply;
}

Reply refusal(const ApiException &problem)
{
    return {{{"error", {{"code", jsonText(problem.code)}, {"message", jsonText(problem.message)}}}}, problem.status};
}

}
