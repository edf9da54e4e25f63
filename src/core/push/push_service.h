#pragma once
// Push messages reach phones only. What is left to a till is to take itself off the server's list when someone signs out.
#include "core/network/api_client.h"

namespace PushService {
// Which messages this one wants.
Task<> chooseAlerts(std::shared_ptr<ApiClient> api, QString installId, JsonObject alerts);
// Takes 5 seconds at most and never fails.
Task<> unregister(std::shared_ptr<ApiClient> api, QString installId);
}
