// What staff may not do alone, whoever calls.
#include "cloud/store/approvals.h"
#include "cloud_test.h"

TEST_F(CloudTest, OnlyTheOwnerManagesStaffAndOnlyAManagersPinApproves)
{
    const QString owner = addOwner("26K3M9XQ7T", "919876543210"), manager = addStaff("26K3M9XQ7T", "manager"), cashier = addStaff("26K3M9XQ7T", "cashier");
    const QString base = "/v1/restaurants/26K3M9XQ7T", ownerToken = signIn(owner).accessToken, managerToken = signIn(manager).accessToken, cashierToken = signIn(cashier).accessToken;
    EXPECT_EQ(get(base + "/staff", managerToken).status, 403);
    EXPECT_EQ(post(base + "/staff/invites", {{"name", "Om"}, {"role", "manager"}}, cashierToken).status, 403);
    EXPECT_EQ(get(base + "/staff", ownerToken).at("/staff").as_array().size(), 2u);
    EXPECT_EQ(get(base + "/team", cashierToken).at("/team").as_array().size(), 3u);

    EXPECT_EQ(post(base + "/pin", {{"pin", "1379"}}, managerToken).status, 200);
    EXPECT_EQ(post(base + "/pin", {{"pin", "2580"}}, cashierToken).status, 200);
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "2580"}}, cashierToken).status, 403) << "a cashier's own PIN approves nothing";
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "1379"}}, cashierToken).at("/by/name").as_string(), "manager");
    for (int i = 0; i < 12; ++i)
        post(base + "/approvals", {{"act", "void"}, {"pin", "4711"}}, cashierToken);
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "1379"}}, cashierToken).status, 429) << "nobody tries all PINs";
    now += 15 * 60'000 + 1;
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "1379"}}, cashierToken).status, 200);
}

TEST_F(CloudTest, EachChangeNeedsItsRight)
{
    addOwner("26K3M9XQ7T", "919876543210");
    const auto rejected = [&](const QString &role, const QString &path, const JsonObject &body) {
        const Answer answer = post("/v1/restaurants/26K3M9XQ7T" + path, body, signIn(addStaff("26K3M9XQ7T", role)).accessToken);
        return answer.json().at("rejected").as_array().size();
    };
    int id = 0;
    const auto board = [&](const char *kind, const char *op, JsonObject more) {
        more.insert({{"id", "c" + std::to_string(++id)}, {"k", kind}, {"op", op}, {"doc", "x"}, {"at", now}});
        return JsonObject{{"since", 0}, {"changes", {more}}};
    };
    EXPECT_EQ(rejected("kitchen", "/orders/sync", board("floor", "patch", {{"patch", JsonObject()}})), 1u);
    EXPECT_EQ(rejected("manager", "/orders/sync", board("floor", "patch", {{"patch", JsonObject()}})), 0u);
    EXPECT_EQ(rejected("captain", "/orders/sync", board("day", "close", {{"data", JsonObject()}})), 1u);
    EXPECT_EQ(rejected("kitchen", "/orders/sync", board("kds", "put", {{"data", {{"at", 1}, {"ks", JsonObject()}}}})), 0u);
}
