/*
 * Decides which rows of "More" a person gets and which PIN guards a page. One fixed table in
 * groups gives the texts, icon, rights and guard of its pages, and the three public functions read
 * it: moreGroupsFor for what is shown, pagesOpenTo for what the rights allow, guardOf for the PIN.
 * HomeController calls them from follow and open, and compares pagesOpenTo before and after a
 * change to find what to withdraw. Conditions that go beyond rights and screens stand in
 * moreGroupsFor, not in the table.
 */
#include "pages/home/more_rows.h"
#include "features/shop/shop_catalogue.h"
#include "pages/shell/user_interface.h"

namespace {

// Rights, of which one is enough: a role, or a permission's key. None: everybody.
struct Row {
    // rights is split at blanks, so "bill menu" names two. page is the name by which the screen is
    // looked up and by which guardOf finds the row, so it must be spelled alike everywhere.
    const char *text, *detail, *icon, *rights, *page;
    std::optional<PinAction> guard = {};     // whose PIN opens it, where somebody has set one
};
struct Group {
    // Empty for the main areas; HomeController tells the groups apart by it.
    const char *title;
    std::vector<Row> rows;
};

// Built on the first call and shared from then on. The order here is the order of the result, and
// two places are fixed: HomeController::main looks for the untitled group at the front, and device
// for "Device and you" at the back.
const std::vector<Group> &groups()
{
    static const std::vector<Group> all = {
        {"", {{"Menu", "Dishes, categories, prices", "menu", "menu", "MenuPage"},
              {"Staff", "", "staff", "owner", "StaffPage", PinAction::Staff},
              {"Shop", "", "cart", "owner", "ShopPage"},
              {"Sales partner", "", "customer", "owner", "SalesPartnerSheet"},
              {"QR menu", "", "qr", "site", "QrSitePage"},
              {"Inventory", "", "inventory", "stock", "InventoryPage"},
              {"Accounts", "", "accounts", "accounts", "AccountsPage", PinAction::Money},
              {"Expenses", "", "expenses", "expenses", "ExpensesPage"},
              {"Printers", "", "printer", "", "PrintersPage"},
              {"Outlets", "", "store", "owner", "OutletsPage"}}},
        {"Restaurant setup", {{"Restaurant settings", "", "store", "settings", "RestaurantSettingsPage", PinAction::Settings},
                              {"Billing settings", "", "receipt", "settings", "BillingSettingsPage", PinAction::Settings},
                              {"Day and shifts", "", "closeDay", "settings", "DayShiftSettingsPage", PinAction::Settings},
                              {"Offers and charges", "", "offers", "offers", "OffersPage"}}},
        {"Orders and payments", {{"Online orders", "", "orders", "settings", "PlatformsPage", PinAction::Settings},
                                 {"Own delivery", "", "delivery", "settings", "DeliverySettingsPage", PinAction::Settings},
                                 {"Online payments", "", "card", "owner manager", "OnlinePaymentsPage", PinAction::Money}}},
        {"Kitchen and hardware", {{"Stations", "", "kitchen", "menu", "StationsPage"},
                                  {"Kitchen display", "", "cooking", "kds", "KitchenPage"},
                                  {"Hardware", "", "devices", "bill", "HardwarePage"},
                                  {"Barcodes", "", "barcode", "bill menu", "BarcodesPage"}}},
        {"Guests", {{"Customers", "", "customers", "customers", "CustomersPage"},
                    {"Loyalty & wallet", "", "loyalty", "settings", "LoyaltySettingsPage", PinAction::Settings},
                    {"Guest feedback", "", "feedback", "feedback", "GuestFeedbackPage"}}},
        {"Device and you", {{"Local network", "", "network", "", "LanPage"},
                            {"Appearance", "", "appearance", "", "AppearanceSheet"},
                            {"Notifications", "", "notifications", "", "NotificationsPage"},
                            {"My PIN", "", "lock", "", "MyPinPage"},
                            {"Audit log", "", "audit", "audit", "AuditPage"},
                            {"Refer & Earn", "", "share", "owner", "ReferEarnPage"},
                            {"My orders", "From the shop", "cart", "owner", "ShopOrdersPage"},
                            {"Help", "", "help", "", "SupportDialog"}}},
    };
    return all;
}

bool isOpenTo(const Restaurant &restaurant, const QString &rights)
{
    // An empty string gives no parts and so opens the row to everybody. For "owner manager" the
    // role itself must match, as restaurant.can is not asked about these two. For "bill menu"
    // either permission will do.
    const QStringList any = rights.split(' ', Qt::SkipEmptyParts);
    return any.isEmpty() || std::ranges::any_of(any, [&](const QString &right) {
        return right == restaurant.role || (right != "owner" && right != "manager" && restaurant.can(right));
    });
}

// It gives its place to the shop or the partner, for the first tiles are large, and goes behind the printers.
void moveQrMenu(QVariantList &rows)
{
    // The index of the page's row, or rows.size() if it isn't there.
    const auto placeOf = [&rows](const char *page) {
        return std::ranges::find_if(rows, [page](const QVariant &row) { return row.toMap()["page"] == QLatin1String(page); }) - rows.begin();
    };
    const auto menu = placeOf("QrSitePage"), printers = placeOf("PrintersPage");
    // As a missing row has the index rows.size(), this asks that the shop or the partner is there,
    // and that the QR menu and the printers both are, in that order. With all ten rows the QR menu
    // is at 4 and the printers at 8; after the move the printers are at 7 and the QR menu at 8.
    if (std::min(placeOf("ShopPage"), placeOf("SalesPartnerSheet")) < rows.size() && menu < printers && printers < rows.size())
        rows.move(menu, printers);
}

}

std::vector<MoreGroup> moreGroupsFor(const Restaurant &restaurant, int ownedRestaurants, bool hasShopOrders, const UserInterface &screens)
{
    std::vector<MoreGroup> open;
    for (const Group &group : groups()) {
        MoreGroup shown{.title = group.title, .rows = {}};
        for (const Row &row : group.rows) {
            const QString page = row.page;
            // Beyond right and screen, four pages have more to meet: the outlets need two owned
            // restaurants, the shop must be shown for this one, the partner's sheet needs an
            // agent, and the shop's orders get a row only where the shop has none and there are
            // orders to see.
            if (!isOpenTo(restaurant, row.rights) || screens.screen(page).isEmpty() || (page == "OutletsPage" && ownedRestaurants < 2)
                || (page == "ShopPage" && !shopShownFor(restaurant)) || (page == "ShopOrdersPage" && (!hasShopOrders || shopShownFor(restaurant)))
                || (page == "SalesPartnerSheet" && !restaurant.agent))
                continue;
            shown.rows << QVariantMap{{"text", row.text}, {"detail", row.detail}, {"icon", row.icon}, {"page", page}};
        }
        // Changes nothing in the other groups, which have none of these pages.
        moveQrMenu(shown.rows);
        // A group without rows would leave a bare heading. Since it is dropped, callers can't go
        // by a group's position alone.
        if (!shown.rows.isEmpty())
            open.push_back(std::move(shown));
    }
    return open;
}

// By rights only: a missing screen or a hidden shop doesn't count here. So HomeController::follow
// withdraws a page when the right to it is lost, and not when its row merely goes from "More".
QStringList pagesOpenTo(const Restaurant &restaurant)
{
    QStringList pages;
    // The counter has no row in the table, so it is added here.
    if (restaurant.canBill())
        pages << QStringLiteral("CounterPage");
    for (const Group &group : groups())
        for (const Row &row : group.rows)
            if (isOpenTo(restaurant, row.rights))
                pages << row.page;
    return pages;
}

// An unknown page and a row without a guard give the same answer, none. "StaffPage" gives
// PinAction::Staff, "MenuPage" nothing.
std::optional<PinAction> guardOf(const QString &page)
{
    for (const Group &group : groups())
        for (const Row &row : group.rows)
            if (page == row.page)
                return row.guard;
    return {};
}
