#pragma once
// The signed-in person and the restaurants that they may open, each with their rights and its settings.
#include "core/db/restaurants.h"
#include "core/initials.h"
#include "core/json/json.h"
#include <QStringList>
#include <vector>

QString phoneText(const QString &digits);            // with the country's code: "+91 98765 43210"

// The partner who brought a restaurant to us.
struct SalesAgent {
    std::optional<QString> name = {}, phone = {};

    static std::optional<SalesAgent> read(const Json *value);
    JsonObject toJson() const;
    QString phoneShown() const { return phone ? phoneText(*phone) : QString(); }
    bool operator==(const SalesAgent &) const = default;
};

// When the numbers of bills begin anew.
enum class InvoiceReset { Never, Yearly, Monthly, Daily, Count };
QString invoiceResetCode(InvoiceReset reset);      // as stored in the settings; Never has none and is left out there
QString invoiceResetLabel(InvoiceReset reset);
InvoiceReset invoiceResetFromCode(const QString &code);

struct Restaurant {
    QString id, name;
    std::optional<SalesAgent> agent = {};
    QString country;
    std::optional<QString> state = {};
    QString role;                            // "owner", "manager", "cashier", "captain", "kitchen" or "delivery"
    qint64 v = 1;                            // version of the settings
    std::optional<QStringList> perms = {};   // nothing: the role's own; an empty list: none at all
    JsonObject settings;

    static Restaurant fromJson(const JsonObject &json);   // throws JsonProblem
    static Restaurant fromRow(const RestaurantRow &row);  // without the sales partner, whom the row doesn't hold
    RestaurantRow toRow() const;
    Restaurant withSettings(JsonObject changed) const;

    bool isOwner() const { return role == QLatin1String("owner"); }
    bool isKds() const { return role == QLatin1String("kitchen"); }
    bool isRiderOnly() const { return canDeliver() && !canBill(); }
    bool isIndia() const { return country == QLatin1String("IN"); }
    QString initials() const { return initialsOf(name); }

    // What the signed-in person may do here, by the keys of Perms.
    bool can(const QString &permission) const;
    bool canBill() const { return can("bill"); }
    bool canDiscount() const { return can("bill.discount"); }
    bool canCancel() const { return can("bill.cancel"); }
    bool canEditBills() const { return can("bill.edit"); }
    bool canEditKot() const { return can("kot.edit"); }
    bool canSeeDaySales() const { return can("day"); }
    bool canSeeCustomers() const { return can("customers"); }
    bool canCollectFromCustomers() const { return can("collect"); }
    bool canAdjustPoints() const { return can("loyalty"); }
    bool canUseKds() const { return can("kds"); }
    bool canManageMenu() const { return can("menu"); }
    bool canManageFloor() const { return can("floor"); }
    bool canHandleFeedback() const { return can("feedback"); }
    bool canMoveStock() const { return can("stock"); }
    bool canManageStock() const { return can("stock.admin"); }
    bool canRecordExpenses() const { return can("expenses"); }
    bool canSeeAccounts() const { return can("accounts"); }
    bool canManageAccounts() const { return can("accounts.admin"); }
    bool canSeeReports() const { return can("reports"); }
    bool canSeeAudit() const { return can("audit"); }
    bool canManageSettings() const { return can("settings"); }
    bool canManageOffers() const { return can("offers"); }
    bool canManageSite() const { return can("site"); }
    bool canDeliver() const { return can("deliver"); }
    bool canTrackRiders() const { return can("deliver.track"); }

    // What the settings say. A setting that is absent or of another kind than expected has its default.
    std::optional<QString> currency() const;
    QString currencyCode() const;            // the country's, where none is set
    int dayStartMinutes() const;             // after midnight
    InvoiceReset invoiceReset() const;
    qint64 invoiceResetAfter() const;        // the highest number before InvoiceReset::Count begins anew
    QString invoicePrefix() const;
    bool taxEnabled() const;
    bool pricesIncludeTax() const;

    bool operator==(const Restaurant &) const = default;
};

struct OwnerUser {
    QString id;
    std::optional<QString> fullName = {}, phone = {}, email = {};   // the phone: digits with the country's code
    bool google = false;

    static OwnerUser fromJson(const JsonObject &json);    // throws JsonProblem
    JsonObject toJson() const;
    QString firstName() const;
    bool operator==(const OwnerUser &) const = default;
};

struct Account {
    OwnerUser user;
    bool needsOnboarding = false;
    std::vector<Restaurant> restaurants;

    static Account fromJson(const JsonObject &json);      // throws JsonProblem
    const Restaurant *restaurantById(const QString &id) const;
    bool isStaffOnly() const;                             // who owns none needs a join code to sign in again
    bool operator==(const Account &) const = default;
};
