#pragma once
// What the PIN of this device guards, and when the program locks itself.
#include <QString>
#include <array>
#include <optional>
#include <set>

struct Restaurant;

enum class PinAction { CancelBill, EditBill, KotEdit, Discount, Reprint, DayClose, Reports, Money, Settings, Staff };

struct PinActionInfo {
    PinAction action;
    const char *code, *title, *help, *icon, *purpose;   // the purpose ends "Type your PIN to …."
    int group;                                          // of pinActionGroups
    bool isDefault;                                     // guarded as long as nobody has chosen
    bool recentSuffices;                                // one typed within a minute is enough: it only opens a page
};
inline constexpr std::array pinActionGroups{"Bills and KOTs", "Day and money", "Restaurant"};
extern const std::array<PinActionInfo, 10> pinActions;  // in the order of PinAction, which is that of the screens
inline const PinActionInfo &infoOf(PinAction action) { return pinActions[size_t(action)]; }
bool canGuard(PinAction action, const Restaurant &restaurant);   // by those who may do it

enum class LockAfter { Now, OneMinute, FiveMinutes, FifteenMinutes };
inline constexpr std::array lockAfters{LockAfter::Now, LockAfter::OneMinute, LockAfter::FiveMinutes, LockAfter::FifteenMinutes};
int secondsOf(LockAfter after);
QString lockAfterLabel(LockAfter after);
LockAfter lockAfterFrom(const std::optional<QString> &seconds);  // a minute for anything else

struct PinPolicy {
    bool isSet = false;                                 // there is a PIN on this device; without one nothing is guarded
    bool appLock = false;
    LockAfter lockAfter = LockAfter::OneMinute;
    std::set<PinAction> actions = {};

    bool protects(PinAction action) const { return isSet && actions.contains(action); }
    static QString encode(const std::set<PinAction> &actions);
    static std::set<PinAction> decode(const std::optional<QString> &text);   // an empty text is none; nothing at all the usual ones
    bool operator==(const PinPolicy &) const = default;
};
