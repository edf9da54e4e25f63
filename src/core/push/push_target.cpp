/*
 * Reads the kind, document and restaurant out of a push message's data, and gives nothing unless
 * they fit.
 */
#include "core/push/push_target.h"

std::optional<PushTarget> deliveryPushTarget(const JsonObject &data)
{
    const QString kind = textAt(data, "k").value_or(QString());
    const QString ref = textAt(data, "ref").value_or(QString());   // "qrd:id"
    // "qrd:a:b" gives the type "qrd" and the id "a:b".
    const QString type = ref.section(':', 0, 0), id = ref.section(':', 1);
    if ((kind != u"dlv" && kind != u"web") || (type != u"dlv" && type != u"qrd") || id.isEmpty())
        return std::nullopt;
    const auto restaurantId = textAt(data, "rid");
    return PushTarget{.id = id, .kind = kind, .type = type, .restaurantId = restaurantId == QString() ? std::nullopt : restaurantId};
}
