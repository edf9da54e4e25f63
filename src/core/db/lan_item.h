#pragma once
// One change on its way between the devices of a restaurant, over the local network.
#include "core/json/json.h"

struct LanItem {
    QString id, dev;    // of the change, and of the device that made it
    JsonObject data;    // the change; "k" names its kind

    static std::optional<LanItem> fromJson(const Json &value);   // nothing when it is not one
    JsonObject toJson() const;
    bool operator==(const LanItem &) const = default;
};
