/*
 * Turns a change into JSON and back, and refuses input without a usable id, a device or a data
 * object.
 */
#include "core/db/lan_item.h"

std::optional<LanItem> LanItem::fromJson(const Json &value)
{
    const JsonObject *object = value.if_object();
    const auto id = object ? textAt(*object, "id") : std::nullopt;
    const auto dev = object ? textAt(*object, "dev") : std::nullopt;
    const JsonObject *data = object ? objectAt(*object, "data") : nullptr;
    // An id of 64 characters passes, one of 65 doesn't; an empty `dev` is accepted.
    if (!id || id->isEmpty() || id->size() > 64 || !dev || !data)
        return std::nullopt;
    return LanItem{.id = *id, .dev = *dev, .data = *data};
}

JsonObject LanItem::toJson() const
{
    return {{"id", jsonText(id)}, {"dev", jsonText(dev)}, {"data", data}};
}
