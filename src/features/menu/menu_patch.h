#pragma once
// The menu document changes only by patches: whole records replaced or, with null, removed, in the patch's own order.
#include "core/json/json.h"

namespace MenuKeys {
inline QString dish(const QString &id) { return QStringLiteral("d.") + id; }
inline QString category(const QString &id) { return QStringLiteral("c.") + id; }
inline QString station(const QString &id) { return QStringLiteral("st.") + id; }
}

inline constexpr size_t mostPatchEntries = 50;

// The first thing wrong with a patch, or nothing.
std::optional<QString> menuPatchProblem(const JsonObject &patch);

// The stored record with what differs between the other two: somebody saw it as `before` and made it `after`, and what others
// changed in it meanwhile stays.
JsonObject changedRecord(JsonObject stored, const JsonObject &before, const JsonObject &after);

// Throws JsonProblem when the document can't take it.
JsonObject applyMenuPatch(JsonObject menu, const JsonObject &patch);
