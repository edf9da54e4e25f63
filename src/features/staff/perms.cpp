/*
 * Holds the table of permissions and answers questions about roles and sets of permissions. A set
 * is a plain list of keys; the table gives their order and says which key needs another, its
 * parent. Presets give a role its usual set, toggle changes a set by one switch and keeps parent
 * and child consistent, and normalize brings any list into the table's order.
 */
#include "features/staff/perms.h"
#include "core/enum_names.h"
#include <QSet>
#include <map>

namespace {

// The three lists below go by position, in the order of StaffRole: a role that moves in one has to
// move in all.
constexpr EnumNames<StaffRole, 5> names{{"manager", "cashier", "captain", "kitchen", "delivery"}};
constexpr EnumNames<StaffRole, 5> labels{{"Manager", "Cashier", "Captain", "KDS", "Delivery"}};
constexpr EnumNames<StaffRole, 5> help{{
    "Menu, stock, money, reports and approvals",
    "Billing, day close, stock in and expenses",
    "Takes orders and sends KOTs",
    "A kitchen display: sees KOTs only and moves items through cooking, ready and served. Joins on the app or the web.",
    "A rider: sees only the deliveries given to them, navigates, collects payment at the door and hands over cash at the end of duty.",
}};

}

QString staffRoleName(StaffRole role)
{
    return names[role];
}

std::optional<StaffRole> staffRoleNamed(const QString &name)
{
    return names.find(name);
}

QString staffRoleLabel(const QString &name)
{
    const auto role = staffRoleNamed(name);
    // A name that is no StaffRole comes back unchanged, "owner" for example.
    return role ? labels[*role] : name;
}

QString staffRoleHelp(StaffRole role)
{
    return help[role];
}

const std::vector<PermGroup> &Perms::groups()
{
    // The fourth text of an entry, where there is one, is the key of its parent. The dot in a key
    // decides nothing: bill.approve and deliver.track stand alone, while collect needs customers.
    // Parents have no parent themselves, and normalize and toggle rely on that, as they look just
    // one level up. The order here is also the order of keys().
    static const std::vector<PermGroup> table{
        {"Billing", {
            {"bill", "Take orders and bill", "New bills, KOTs, tables, held carts and bookings"},
            {"bill.discount", "Give discounts", "Type a discount on a bill by hand", "bill"},
            {"bill.cancel", "Cancel without approval", "Cancel bills and table orders without a manager’s PIN", "bill"},
            {"bill.edit", "Edit saved bills", "Change a bill after it is paid", "bill"},
            {"kot.edit", "Edit KOTs", "Change quantities or cancel items on a KOT without a manager’s PIN", "bill"},
            {"bill.approve", "Approve with PIN", "Their PIN approves someone else’s cancel"},
            {"day", "Day sales and day close", "See today’s sales and close the day"},
        }},
        {"Customers", {
            {"customers", "Customers", "See and add customers"},
            {"collect", "Collect dues", "Dues, wallet top-ups, statements and points history", "customers"},
            {"loyalty", "Adjust points", "Add or take loyalty points by hand", "customers"},
        }},
        {"Kitchen and menu", {
            {"kds", "Kitchen display", "Open the kitchen display"},
            {"menu", "Edit menu", "Dishes, categories, kitchen stations and photos"},
            {"floor", "Edit tables", "Sections and tables"},
            {"feedback", "Guest feedback", "Mark guest feedback seen or done"},
        }},
        {"Stock", {
            {"stock", "Stock in and wastage", "Stock in, wastage, staff meals and purchases"},
            {"stock.admin", "Manage stock items", "Add and edit items, opening stock and stock counts", "stock"},
        }},
        {"Money", {
            {"expenses", "Expenses", "Record and see expenses"},
            {"accounts", "Accounts", "See money accounts and their ledgers, make transfers"},
            {"accounts.admin", "Manage accounts", "Add and change money accounts and expense categories", "accounts"},
        }},
        {"Reports", {
            {"reports", "Reports", "Sales, stock and staff reports and Excel exports"},
            {"audit", "Audit log", "Cancels, edits and discounts, with who did them"},
        }},
        {"Restaurant", {
            {"settings", "Settings", "Restaurant, billing, tax, receipt and loyalty settings"},
            {"offers", "Offers", "Offers, charges and saved discounts"},
            {"site", "QR website", "The QR menu website’s name"},
        }},
        {"Own delivery", {
            {"deliver", "Deliver orders", "Be a rider: go on duty, deliver orders given to me, collect payment"},
            {"deliver.track", "Track riders", "See riders on the live map"},
        }},
    };
    return table;
}

// The pointer leads into the static table, so it stays valid while the program runs; it is null
// for an unknown key.
const Perm *Perms::byKey(const QString &key)
{
    for (const PermGroup &group : groups())
        for (const Perm &perm : group.perms)
            if (perm.key == key)
                return &perm;
    return nullptr;
}

QStringList Perms::keys()
{
    QStringList keys;
    for (const PermGroup &group : groups())
        for (const Perm &perm : group.perms)
            keys << perm.key;
    return keys;
}

QStringList Perms::presetFor(const QString &role)
{
    // The owner gets whatever the table holds, new entries included. The other lists are written
    // by hand, so a new permission reaches those roles only when it is added here, together with
    // its parent. The lookup goes by text because "owner" is not among the names of StaffRole.
    static const std::map<QString, QStringList> presets{
        {"owner", keys()},
        {"manager", {"bill", "bill.discount", "bill.cancel", "kot.edit", "bill.approve", "day", "customers", "collect", "loyalty", "kds",
                     "menu", "floor", "feedback", "stock", "stock.admin", "expenses", "accounts", "reports", "audit", "deliver.track"}},
        {"cashier", {"bill", "kot.edit", "day", "customers", "collect", "stock", "expenses"}},
        {"captain", {"bill", "customers"}},
        {"kitchen", {"kds"}},
        {"delivery", {"deliver"}},
    };
    const auto preset = presets.find(role);
    return preset == presets.end() ? QStringList() : preset->second;
}

bool Perms::same(const QStringList &a, const QStringList &b)
{
    // As sets, so neither order nor repeats matter. Toggling appends at the end, and a list
    // switched off and on again still equals its preset.
    return QSet<QString>(a.begin(), a.end()) == QSet<QString>(b.begin(), b.end());
}

QStringList Perms::normalize(const QStringList &given)
{
    // Starting from all keys and removing, rather than filtering what was given, yields the
    // table's order, no repeats and no unknown keys.
    QStringList kept = keys();
    kept.removeIf([&](const QString &key) {
        // Each key here comes from the table, so byKey finds it. A child without its parent is
        // dropped, not completed: "kot.edit" and "day" leave just "day".
        const QString &parent = byKey(key)->parent;
        return !given.contains(key) || (!parent.isEmpty() && !given.contains(parent));
    });
    return kept;
}

QStringList Perms::toggle(QStringList perms, const QString &key, bool on)
{
    const auto parentOf = [](const QString &key) {
        const Perm *perm = byKey(key);
        return perm ? perm->parent : QString();
    };
    if (on) {
        // Switching on brings the parent along: "bill.edit" on an empty list gives "bill.edit",
        // "bill".
        for (const QString &needed : {key, parentOf(key)})
            if (!needed.isEmpty() && !perms.contains(needed))
                perms << needed;
    } else {
        // Switching off a parent takes its children with it: without "bill", also "bill.discount",
        // "bill.cancel", "bill.edit" and "kot.edit" go, but "bill.approve" stays. Switching off a
        // child leaves the parent.
        perms.removeIf([&](const QString &other) { return other == key || parentOf(other) == key; });
    }
    return perms;
}
