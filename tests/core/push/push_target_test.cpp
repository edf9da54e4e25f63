/*
 * Checks how the data of a push message becomes the kind, type and id of a document, or nothing at
 * all.
 */
#include "core/push/push_target.h"
#include <gtest/gtest.h>

TEST(PushTarget, NamesTheDocumentOfADelivery)
{
    const auto target = [](const char *data) { return deliveryPushTarget(parseJsonObject(data)); };
    EXPECT_EQ(target(R"({"k":"web","ref":"qrd:12:3","rid":"R1"})"), (PushTarget{.id = "12:3", .kind = "web", .type = "qrd", .restaurantId = "R1"}));
    EXPECT_EQ(target(R"({"k":"dlv","ref":"dlv:7","rid":""})"), (PushTarget{.id = "7", .kind = "dlv", .type = "dlv"}));
    // Refused in turn: empty id, empty type, no colon, unknown type, unknown kind, missing kind,
    // and a ref that is no string.
    for (const char *other : {R"({"k":"dlv","ref":"dlv:"})", R"({"k":"dlv","ref":":x"})", R"({"k":"dlv","ref":"dlv"})", R"({"k":"dlv","ref":"bill:1"})",
                              R"({"k":"bill","ref":"dlv:1"})", R"({"ref":"dlv:1"})", R"({"k":"dlv","ref":5})"})
        EXPECT_EQ(target(other), std::nullopt) << other;
}
