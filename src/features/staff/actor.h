#pragma once
// Who did something, as bills, tips and changes remember it: [id, name].
#include "core/json/json.h"

struct Actor {
    QString id, name;

    // Nothing unless the list has two members from that place on. Throws JsonProblem when they are no texts.
    static std::optional<Actor> fromJson(const Json *value, size_t from = 0);
    JsonArray toJson() const;
    bool operator==(const Actor &) const = default;
};
