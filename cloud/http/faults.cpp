/*
 * Keeps a list of planned faults by path, hands out the first that fits a request, and makes the
 * reply that stands in for the account's own.
 */
#include "cloud/http/faults.h"

namespace cloud {

Fault Fault::fromJson(const JsonObject &json)
{
    const auto isOn = [&json](const char *key) {
        const Json *value = json.if_contains(key);
        return value && *value == true;
    };
    return {.delay = std::chrono::milliseconds(wholeAt(json, "delay").value_or(0)),
            .status = int(wholeAt(json, "status").value_or(0)),
            .code = textAt(json, "code").value_or(QString()),
            .message = textAt(json, "message").value_or(QString()),
            .portal = isOn("portal"),
            .cut = isOn("cut"),
            .dropReply = isOn("dropReply")};
}

std::optional<Reply> Fault::reply() const
{
    // Goes before the status, so a portal page is sent with 200 whatever else the fault holds.
    if (portal)
        return Reply("<html><title>Hotel Wi-Fi</title>Accept our terms to use the internet.</html>", "text/html");
    if (status == 0)
        return std::nullopt;
    return code.isEmpty() && message.isEmpty() ? Reply(JsonObject(), status) : refusal(ApiException(status, code, message));
}

void Faults::add(const QString &path, Fault fault, int times)
{
    QString pattern = QRegularExpression::escape(path);
    // escape() has turned each * into \*, and only those become wildcards. As .* also spans
    // slashes, one * may cover several segments.
    pattern.replace("\\*", ".*");
    m_planned.push_back({QRegularExpression(QRegularExpression::anchoredPattern(pattern)), std::move(fault), times});
}

Fault Faults::take(const QString &path)
{
    const auto planned = std::ranges::find_if(m_planned, [&path](const Planned &p) { return p.path.match(path).hasMatch(); });
    if (planned == m_planned.end())
        return {};
    const Fault fault = planned->fault;
    // A count of 2 leaves the plan in place as 1; the next use brings it to 0 and removes it.
    if (planned->times != always && --planned->times == 0)
        m_planned.erase(planned);
    return fault;
}

}
