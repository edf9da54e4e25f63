#pragma once
// When a restaurant's day begins, as its settings have it.
#include "core/json/json.h"

int dayStartIn(const JsonObject &settings);      // minutes after midnight
