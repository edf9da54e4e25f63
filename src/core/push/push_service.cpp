/*
 * Sends a device's choice of alerts and takes the device off the server, the latter with a time
 * limit.
 */
#include "core/push/push_service.h"
#include "core/async/async.h"

static Task<> removeDevice(std::shared_ptr<ApiClient> api, QString installId)
{
    try {
        co_await api->del("/v1/devices/" + installId);
    } catch (const std::exception &e) {
        qWarning("Could not remove push device: %s", e.what());
    }
}

Task<> PushService::chooseAlerts(std::shared_ptr<ApiClient> api, QString installId, JsonObject alerts)
{
    co_await api->put("/v1/devices/" + installId + "/alerts", std::move(alerts));
}

Task<> PushService::unregister(std::shared_ptr<ApiClient> api, QString installId)
{
    // removeDevice() only logs a failure, so false here means that the 5000 ms ran out.
    if (!co_await endsWithin(5000, removeDevice(api, installId)))
        qWarning("Could not remove push device: no answer within 5 seconds");
}
