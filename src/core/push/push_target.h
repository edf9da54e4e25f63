#pragma once
// The delivery or guest order that a push message is about.
#include "core/json/json.h"

struct PushTarget {
    QString id;                                   // of the document
    QString kind;                                 // of the message: "dlv" or "web"
    QString type;                                 // of the document: "dlv" or "qrd"
    std::optional<QString> restaurantId = {};

    bool operator==(const PushTarget &) const = default;
};

std::optional<PushTarget> deliveryPushTarget(const JsonObject &data);   // nothing for any other message
