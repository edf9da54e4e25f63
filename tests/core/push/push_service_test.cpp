/*
 * Checks against a scripted server that unregistering a device sends a single DELETE to its path,
 * and that a refusal with status 500 does not reach the caller.
 */
#include "core/async/async.h"
#include "core/push/push_service.h"
#include "support/scripted_server.h"
#include <gtest/gtest.h>

TEST(PushService, TakesTheTillOffTheListAndNeverFails)
{
    ScriptedServer server;
    const auto tokens = std::make_shared<TokenStore>(std::make_shared<MemorySecureStore>());
    const auto api = std::make_shared<ApiClient>(server.url(), tokens, Clock([] { return 0; }));
    // At clock 0 a token that lasts until 3600 has not expired.
    waitFor(tokens->write({"access", "refresh", 3600}));

    server.on("/v1/devices/till-1", jsonReply(JsonObject()));
    waitFor(PushService::unregister(api, "till-1"));
    ASSERT_EQ(server.requests().size(), 1u);
    EXPECT_EQ(server.requests().front().method, "DELETE");

    server.on("/v1/devices/till-1", refusal(500, "broken"));
    EXPECT_NO_THROW(waitFor(PushService::unregister(api, "till-1")));
}
