/*
 * Holds the table of acts a PIN can guard, and translates the choices about them to and from
 * stored text. The codes in the table are what encode() writes and decode() looks for, and the
 * waits before locking are stored as seconds. canGuard() ties each act to a right in the
 * restaurant.
 */
#include "features/security/pin_policy.h"
#include "features/account/account.h"

// infoOf() picks a row by the number of its enum value, so a row out of place would lend its code
// and flags to another act. The codes are stored: after a change of one, an old choice of that act
// would no longer be found. The last two fields are isDefault and recentSuffices: CancelBill is
// guarded from the beginning and asks each time, Reports is neither.
const std::array<PinActionInfo, 10> pinActions{{
    {PinAction::CancelBill, "cancel", "Cancel a bill or table order", "Also when a table’s whole order is dropped", "unavailable", "cancel this", 0, true, false},
    {PinAction::EditBill, "edit", "Edit a saved bill", "Change a bill after it is printed or paid", "edit", "edit this bill", 0, true, false},
    {PinAction::KotEdit, "kot", "Take items off a KOT", "Items the kitchen already has", "kitchen", "take items off the KOT", 0, false, false},
    {PinAction::Discount, "disc", "Give a discount", "Saved or typed, on any bill", "discount", "give a discount", 0, false, false},
    {PinAction::Reprint, "print", "Print a saved bill again", "A second copy of a bill already printed", "printer", "print this bill again", 0, false, false},
    {PinAction::DayClose, "day", "Close the day", "Count the cash and close the day", "closeDay", "close the day", 1, true, false},
    {PinAction::Reports, "reports", "Open reports", "Sales, day sales and exports", "reports", "open reports", 1, false, true},
    {PinAction::Money, "money", "Open accounts", "Money accounts, ledgers and transfers", "accounts", "open accounts", 1, false, true},
    {PinAction::Settings, "settings", "Open settings", "Restaurant, billing, day and loyalty settings", "settings", "open settings", 2, true, true},
    {PinAction::Staff, "staff", "Manage staff", "Add or remove staff and change what they can do", "staff", "manage staff", 2, true, true},
}};

bool canGuard(PinAction action, const Restaurant &restaurant)
{
    // There is no default case, so compilers that check enums can point out an act added without
    // its right; a value outside the enum ends at false.
    switch (action) {
    case PinAction::CancelBill:
    case PinAction::KotEdit:
    case PinAction::Reprint: return restaurant.canBill();
    case PinAction::EditBill: return restaurant.canEditBills();
    case PinAction::Discount: return restaurant.canDiscount();
    case PinAction::DayClose: return restaurant.canSeeDaySales();
    case PinAction::Reports: return restaurant.canSeeReports();
    case PinAction::Money: return restaurant.canSeeAccounts();
    case PinAction::Settings: return restaurant.canManageSettings();
    case PinAction::Staff: return restaurant.isOwner();
    }
    return false;
}

int secondsOf(LockAfter after)
{
    // The place in this array is the number of the enum value, as with the labels below; a new
    // LockAfter needs an entry in both and in lockAfters.
    static constexpr int seconds[] = {0, 60, 300, 900};
    return seconds[int(after)];
}

QString lockAfterLabel(LockAfter after)
{
    static constexpr const char *labels[] = {"Immediately", "1 min", "5 min", "15 min"};
    return labels[int(after)];
}

LockAfter lockAfterFrom(const std::optional<QString> &seconds)
{
    // A failed toInt() gives 0, which is also the value of Now. Without this flag, unreadable text
    // would mean locking immediately; so "0" gives Now, while "abc" and "45" give OneMinute.
    bool isNumber = false;
    const int stored = seconds ? seconds->toInt(&isNumber) : 0;
    for (const LockAfter after : lockAfters)
        if (isNumber && secondsOf(after) == stored)
            return after;
    return LockAfter::OneMinute;
}

QString PinPolicy::encode(const std::set<PinAction> &actions)
{
    QStringList codes;
    // A set is walked in the order of the enum, so the same choice gives the same text: Money and
    // EditBill become "edit,money".
    for (const PinAction action : actions)
        codes << infoOf(action).code;
    return codes.join(',');
}

std::set<PinAction> PinPolicy::decode(const std::optional<QString> &text)
{
    const QStringList codes = text.value_or(QString()).split(',');
    std::set<PinAction> actions;
    // The loop goes over the table and not over the text, so unknown codes are dropped: "edit,xyz"
    // gives EditBill alone.
    for (const PinActionInfo &info : pinActions)
        if (text ? codes.contains(QLatin1String(info.code)) : info.isDefault)
            actions.insert(info.action);
    return actions;
}
