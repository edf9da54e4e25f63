/*
 * Checks whom the kitchen's alerts reach and which dishes count as newly ready. Alert choices are
 * decoded from short JSON and fall back on the role as long as nobody has chosen. Newly ready
 * dishes come from comparing two snapshots of the running orders, where a dish is news once its
 * line turns ready between them.
 */
#include "features/kitchen/kitchen_alerts.h"
#include "features/kitchen/newly_ready.h"
#include <gtest/gtest.h>

TEST(KitchenAlerts, FollowTheRoleUntilSomebodyChooses)
{
    // An unknown value for "r" counts as no choice, so the role still decides. It is therefore
    // left out when the choices are encoded again.
    const KitchenAlerts none = KitchenAlerts::decode({}), quiet = KitchenAlerts::decode(QStringLiteral(R"({"k":0,"r":"late"})"));
    EXPECT_EQ(std::tuple(none.readyFor("captain"), none.readyFor("cashier")), std::tuple(ReadyAlerts::All, ReadyAlerts::Mine));
    EXPECT_EQ(quiet, (KitchenAlerts{.kot = false}));
    EXPECT_EQ(quiet.encode(), R"({"k":0,"w":1})");
    const KitchenAlerts off{.ready = ReadyAlerts::Off, .web = false};
    EXPECT_EQ(KitchenAlerts::decode(off.encode()), off);
    EXPECT_EQ(off.readyFor("captain"), ReadyAlerts::Off);
}

TEST(NewlyReady, IsWhatTheKitchenHasJustFinished)
{
    const auto line = [](const char *id, const char *name) { return BillLine{.id = id, .dishId = id, .name = name}; };
    RunOrder order{.no = 7, .kots = {{.no = 1, .by = {"ravi", "Ravi"}, .lines = {line("a", "Dosa"), line("b", "Idli")}},
                                     {.no = 2, .by = {"neha", "Neha"}, .lines = {line("c", "Vada")}},
                                     {.no = 3, .by = {"ravi", "Ravi"}, .lines = {line("d", "Water")}, .addedToBill = true}}};
    // Idli is ready in the first snapshot already, so it is no news in the second. Water went
    // straight to the bill and is never announced, even when the dishes of everybody are asked
    // for.
    order.statuses = {{"b", LineStatus::Ready}};
    const QList<OrderInKitchen> before{{"T4", order}};
    order.statuses = {{"a", LineStatus::Ready}, {"b", LineStatus::Ready}, {"c", LineStatus::Ready}, {"d", LineStatus::Ready}};
    const ReadyDish dosa{"Dosa", 1, "T4"}, vada{"Vada", 2, "T4"};
    EXPECT_EQ(newlyReady(before, {{"T4", order}}, "ravi", false), QList{dosa});
    EXPECT_EQ(newlyReady(before, {{"T4", order}}, "ravi", true), (QList{dosa, vada}));
    // Without a user there are no dishes of one's own.
    EXPECT_TRUE(newlyReady(before, {{"T4", order}}, "", false).isEmpty());
    EXPECT_EQ(newlyReady(before, {{"T4 · Paid", order}}, "neha", false), QList({ReadyDish{"Vada", 2, "T4 · Paid"}})) << "its guests have just paid";
    // Neither the order's number nor its table is the same now, so the lines must be recognised by
    // what stays with them.
    order.no = 6;
    EXPECT_EQ(newlyReady(before, {{"T2", order}}, "ravi", false), QList({ReadyDish{"Dosa", 1, "T2"}})) << "its guests have joined others meanwhile";
    // This order has the old label, T4, but nothing of it was in the first snapshot. It can't be
    // told when its dish became ready, so nothing is announced.
    order = {.no = 8, .kots = {{.no = 4, .by = {"ravi", "Ravi"}, .lines = {line("e", "Dosa")}}}, .statuses = {{"e", LineStatus::Ready}}};
    EXPECT_TRUE(newlyReady(before, {{"T4", order}}, "ravi", true).isEmpty()) << "other guests sit there";
}
