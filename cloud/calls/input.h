#pragma once
// What people type and tills send, checked.
#include "core/json/json.h"

namespace cloud {

// Each throws an ApiException that says what is wrong.
QString phoneIn(const JsonObject &body, std::string_view key);    // digits with the country's code
QString emailIn(const JsonObject &body, std::string_view key);
QString upiIn(const JsonObject &body, std::string_view key);
QString panIn(const JsonObject &body, std::string_view key);
QString nameIn(const JsonObject &body, std::string_view key, const char *empty);

}
