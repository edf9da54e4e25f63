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

// The same of a dish. Its price and its sizes belong together: one person's price with another's sizes would be what nobody wanted.
JsonObject changedDish(const JsonObject &stored, const JsonObject &before, const JsonObject &after);

// A patch replaces whole records. These are the ones that it will, by its keys; and the patch as it would be had it been made on the
// menu as it is now.
JsonObject replacedBy(const JsonObject &patch, const JsonObject &menu);
JsonObject rebasedPatch(JsonObject patch, const JsonObject &replaced, const JsonObject &menu);

// Throws JsonProblem when the document can't take it.
JsonObject applyMenuPatch(JsonObject menu, const JsonObject &patch);
