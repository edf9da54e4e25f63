#pragma once
// What staff may do: the table of permissions, the roles, and the permissions that each role begins with.
#include <QStringList>
#include <array>
#include <optional>
#include <vector>

enum class StaffRole { Manager, Cashier, Captain, Kitchen, Delivery };   // "owner" can't be given to staff
inline constexpr std::array allStaffRoles{StaffRole::Manager, StaffRole::Cashier, StaffRole::Captain, StaffRole::Kitchen, StaffRole::Delivery};

QString staffRoleName(StaffRole role);                        // "kitchen": as stored and sent
std::optional<StaffRole> staffRoleNamed(const QString &name);
QString staffRoleLabel(const QString &name);                  // "KDS"; any other text stays as it is
QString staffRoleHelp(StaffRole role);

struct Perm {
    QString key, label, description;
    QString parent = {};                                      // counts only together with this one
};

struct PermGroup {
    QString title;
    std::vector<Perm> perms;
};

// Sets of permission keys keep the order in which they were put together.
namespace Perms {
const std::vector<PermGroup> &groups();                       // in the order in which people see them
const Perm *byKey(const QString &key);
QStringList keys();

QStringList presetFor(const QString &role);                   // none for an unknown role
bool same(const QStringList &a, const QStringList &b);        // in any order
QStringList normalize(const QStringList &keys);               // without unknown keys and those whose parent is missing
QStringList toggle(QStringList perms, const QString &key, bool on);   // takes parents and children along
}
