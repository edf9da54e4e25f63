#include "cloud/http/exchange.h"

namespace cloud {

Reply::Reply(const JsonObject &json, int status) : status(status), body(QByteArray::fromStdString(writeJson(json))) {}

Reply refusal(const ApiException &problem)
{
    return {{{"error", {{"code", jsonText(problem.code)}, {"message", jsonText(problem.message)}}}}, problem.status};
}

}
