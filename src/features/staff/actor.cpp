/*
 * Reads and writes the pair of id and name; a longer list may hold it further along.
 */
#include "features/staff/actor.h"

std::optional<Actor> Actor::fromJson(const Json *value, size_t from)
{
    const JsonArray &list = elementsOf(value);
    // From place 3, the list needs five members.
    if (list.size() < from + 2)
        return std::nullopt;
    return Actor{.id = maybeText(list, from).value_or(QString()), .name = maybeText(list, from + 1).value_or(QString())};
}

JsonArray Actor::toJson() const
{
    return {jsonText(id), jsonText(name)};
}
