/*
 * Checks the table of permissions and the functions that keep a list of their keys consistent. A
 * permission may have a parent, without which it cannot be held. normalize() cleans up a whole
 * list, while toggle() changes one key along with those that depend on it.
 */
#include "features/staff/perms.h"
#include <gtest/gtest.h>

TEST(Perms, EveryPresetAndParentIsInTheTable)
{
    EXPECT_EQ(Perms::presetFor("owner").size(), 26);
    EXPECT_EQ(Perms::presetFor("owner").first() + ' ' + Perms::presetFor("owner").last(), "bill deliver.track");
    for (const StaffRole role : allStaffRoles) {
        const QStringList preset = Perms::presetFor(staffRoleName(role));
        EXPECT_FALSE(preset.isEmpty());
        // Normalizing drops unknown keys and children without their parent, so a preset that names
        // either would come out shorter here.
        EXPECT_TRUE(Perms::same(Perms::normalize(preset), preset)) << staffRoleName(role).toStdString();
    }
    // A parent has no parent of its own, so permissions are nested one level deep at most.
    for (const PermGroup &group : Perms::groups())
        for (const Perm &perm : group.perms)
            EXPECT_TRUE(perm.parent.isEmpty() || Perms::byKey(perm.parent)->parent.isEmpty());
    EXPECT_EQ(Perms::presetFor("waiter"), QStringList());
}

TEST(Perms, KeepsChildrenOnlyWithTheirParent)
{
    EXPECT_EQ(Perms::normalize({"bill.discount"}), QStringList());
    // The result follows the order of the table and not that of the input, and the unknown "x" is
    // gone.
    EXPECT_EQ(Perms::normalize({"menu", "bill.discount", "x", "bill"}), (QStringList{"bill", "bill.discount", "menu"}));

    // Turning on collect brings customers along, unless it is already there. Turning off bill also
    // takes away kot.edit, which its key does not suggest, while turning off a child leaves the
    // parent. An unknown key is added as it is, since toggle does not normalize.
    struct { QStringList perms; const char *key; bool on; QStringList after; } cases[] = {
        {{}, "collect", true, {"collect", "customers"}},
        {{"customers"}, "collect", true, {"customers", "collect"}},
        {{"bill", "bill.edit", "kot.edit", "day"}, "bill", false, {"day"}},
        {{"bill", "bill.approve"}, "bill.approve", false, {"bill"}},
        {{"bill"}, "x", true, {"bill", "x"}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(Perms::toggle(c.perms, c.key, c.on), c.after) << c.key;
}

TEST(Perms, RolesHaveNamesAndLabels)
{
    EXPECT_EQ(staffRoleNamed("kitchen"), StaffRole::Kitchen);
    // An owner has a preset but is not a staff role, so the label below falls back to the name
    // itself.
    EXPECT_EQ(staffRoleNamed("owner"), std::nullopt);
    EXPECT_EQ(staffRoleLabel("kitchen") + staffRoleLabel("owner"), "KDSowner");
}
