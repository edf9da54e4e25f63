/*
 * Decides which pages a person is offered, from two fixed tables: one for the navigation pane, one
 * for the settings. Both go through the same filter, which weighs the role and rights in the
 * restaurant and whether the page exists in the desktop interface. What passes is copied into
 * Destination values in the order of the table, so moving a row moves the entry on screen.
 */
#include "windows/shell/destinations.h"
#include "pages/shell/user_interface.h"
#include <span>

namespace {

// A right: a permission's key, "" for everybody, "owner" for the owner alone.
struct Place {
    // Plain pointers to literals, so that the tables can be constexpr; they become QStrings when a
    // Destination is made.
    const char *id, *label, *icon, *right, *page, *group;
};

// The ids are used elsewhere by name: "kitchen" below, and "orders", "feedback", "settings",
// "counter" and "menu" in the shell controller. Renaming one here needs the same change there.
constexpr Place places[] = {
    {"home", "Home", "home", "", "WinHomePage", ""},
    {"counter", "Counter", "counter", "bill", "WinCounterPage", ""},
    {"orders", "Orders", "orders", "", "WinOrdersPage", ""},
    {"tables", "Tables", "tables", "", "WinTablesPage", ""},
    {"kitchen", "Kitchen display", "kitchen", "kds", "WinKitchenPage", ""},
    {"bookings", "Bookings", "bookings", "", "WinBookingsPage", ""},
    {"reports", "Reports", "reports", "reports", "WinReportsPage", ""},
    {"menu", "Menu", "menu", "menu", "WinMenuPage", "Manage"},
    {"inventory", "Inventory", "inventory", "stock", "WinInventoryPage", "Manage"},
    {"customers", "Customers", "customers", "customers", "WinCustomersPage", "Manage"},
    {"offers", "Offers and charges", "offers", "offers", "WinOffersPage", "Manage"},
    {"accounts", "Accounts", "accounts", "accounts", "WinAccountsPage", "Manage"},
    {"expenses", "Expenses", "expenses", "expenses", "WinExpensesPage", "Manage"},
    {"feedback", "Guest feedback", "feedback", "feedback", "WinGuestFeedbackPage", "Manage"},
    {"staff", "Staff", "staff", "owner", "WinStaffPage", "Manage"},
    {"settings", "Settings", "settings", "", "WinSettingsPage", "footer"},
};

constexpr Place settings[] = {
    {"restaurant", "Restaurant", "store", "settings", "WinRestaurantSettingsPage", "Restaurant"},
    {"billing", "Billing and receipts", "receipt", "settings", "WinBillingSettingsPage", "Restaurant"},
    {"loyalty", "Loyalty and wallet", "loyalty", "settings", "WinLoyaltySettingsPage", "Restaurant"},
    {"platforms", "Online orders", "delivery", "settings", "WinPlatformsPage", "Restaurant"},
    {"qr", "QR menu website", "qr", "site", "WinQrSitePage", "Restaurant"},
    {"stations", "Kitchen stations", "kitchen", "menu", "WinStationsPage", "Restaurant"},
    {"printers", "Printers", "printer", "", "WinPrintersPage", "This PC"},
    {"printstations", "Print stations", "printStation", "", "WinPrintStationsPage", "This PC"},
    {"hardware", "Hardware", "barcode", "", "WinHardwarePage", "This PC"},
    {"network", "Local network", "network", "", "WinLanPage", "This PC"},
    {"notifications", "Notifications", "notifications", "", "WinNotificationsPage", "This PC"},
    {"appearance", "Appearance", "appearance", "", "WinAppearancePage", "This PC"},
    {"pin", "My PIN and lock", "lock", "", "WinMyPinPage", "Security"},
    {"devices", "Signed-in devices", "devices", "", "WinDevicesPage", "Security"},
    {"audit", "Audit log", "audit", "audit", "WinAuditPage", "Security"},
    {"help", "Help and about", "help", "", "WinHelpPage", "Tillora"},
};

bool isOpenTo(const Restaurant &restaurant, const Place &place)
{
    const QString right = place.right;
    // An owner's place has to pass this test and the next one as well, since its right is not
    // empty: the role must be "owner" and can("owner") must hold.
    if (right == QLatin1String("owner") && restaurant.role != right)
        return false;
    if (!right.isEmpty() && !restaurant.can(right))
        return false;
    // A row may name a page that this interface lacks; its entry then stays hidden instead of
    // leading nowhere.
    return !pageNamed(place.page).isEmpty();
}

std::vector<Destination> openTo(const Restaurant &restaurant, std::span<const Place> all)
{
    std::vector<Destination> open;
    for (const Place &p : all)
        if (isOpenTo(restaurant, p))
            open.push_back({.id = p.id, .label = p.label, .icon = p.icon, .page = p.page, .group = p.group});
    return open;
}

}

std::vector<Destination> destinationsFor(const Restaurant &restaurant)
{
    std::vector<Destination> open = openTo(restaurant, places);
    // Rights were applied first, so a kitchen screen without the "kds" right ends up with an empty
    // list, not with the kitchen.
    if (restaurant.isKds())                  // a screen on the kitchen's wall
        std::erase_if(open, [](const Destination &place) { return place.id != "kitchen"; });
    return open;
}

std::vector<Destination> settingsEntriesFor(const Restaurant &restaurant)
{
    return openTo(restaurant, settings);
}

QUrl pageNamed(const QString &name)
{
    // Built at the first call and kept, as the filter asks for a page for each row that passes the
    // rights.
    static const UserInterface desktop(UserInterface::Windows);
    return desktop.screen(name);
}

QString roleLabel(const QString &role)
{
    static const QHash<QString, QString> labels = {{"owner", "Owner"}, {"manager", "Manager"}, {"cashier", "Cashier"},
                                                   {"captain", "Captain"}, {"kitchen", "Kitchen display"}};
    // A role that is not listed, or an empty one, reads "Staff".
    return labels.value(role, QStringLiteral("Staff"));
}
