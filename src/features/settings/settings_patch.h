#pragma once
// A restaurant's settings document changes only by patches: dotted paths with new values, null to delete.
#include "core/json/json.h"

// What is wrong with a patch, or nothing.
std::optional<QString> settingsPatchProblem(const JsonObject &patch);

// The document with the patch applied in the order of its keys.
JsonObject applySettingsPatch(const JsonObject &settings, const JsonObject &patch);
