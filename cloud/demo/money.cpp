/*
 * Two fixed lists seed the demo: the accounts where money lies, and the suppliers. Both are built
 * anew at each call and hold no state; other code finds the entries again by their ids.
 */
#include "cloud/demo/demo.h"
#include "features/data/money_models.h"
#include "features/data/supplier.h"

namespace cloud {

// The demo month books money under UPIGPA and BANKCA by spelling out these ids, so a change here
// has to be made there too. Orders 1 and 2 put these accounts ahead of those of the delivery apps,
// which are saved with 3.
std::vector<MoneyAccount> demoAccounts()
{
    return {
        {.id = "UPIGPA", .kind = AccountKind::Upi, .name = "Google Pay", .provider = "gpay", .handle = "spiceroute@example", .order = 1},
        {.id = "BANKCA", .kind = AccountKind::Bank, .name = "Current account", .bank = "Bank of Maharashtra", .lastFour = "4821", .order = 2},
    };
}

std::vector<Supplier> demoSuppliers()
{
    // Members that aren't named keep the defaults of Supplier. The named ones must stand in the
    // order in which the struct declares them, or this won't compile.
    return {
        {.id = "SUPVEG", .name = "Mandai Vegetables", .contactPerson = "Santosh", .phone = "9000000201", .address = "Mandai, Pune", .upi = "mandaiveg@example"},
        {.id = "SUPDRY", .name = "Shivaji Dairy", .phone = "9000000202", .upi = "shivajidairy@example", .termsDays = 7},
        {.id = "SUPMEA", .name = "Camp Chicken Centre", .phone = "9000000203", .upi = "campchicken@example", .termsDays = 7},
        {.id = "SUPGRO", .name = "Patil Wholesale Grocers", .contactPerson = "Mr Patil", .phone = "9000000204", .gstin = "27AAAAA0000A1Z5",
         .upi = "patilgrocers@example", .termsDays = 30},
        {.id = "SUPFSH", .name = "Ratnagiri Sea Food", .contactPerson = "Nilesh", .phone = "9000000205", .address = "Ganesh Peth, Pune", .termsDays = 3},
        {.id = "SUPSPI", .name = "Laxmi Masala Stores", .phone = "9000000206", .gstin = "27AAAAL0000L1Z3", .termsDays = 15},
        {.id = "SUPOIL", .name = "Om Oil Depot", .contactPerson = "Mr Shah", .phone = "9000000207", .email = "orders@omoil.example", .gstin = "27AAAAO0000N1Z8",
         .upi = "omoil@example", .termsDays = 15},
        {.id = "SUPBEV", .name = "Deccan Beverages", .phone = "9000000208", .gstin = "27AAAAD0000D1Z1", .termsDays = 21, .note = "Empty crates go back on Tuesdays"},
        {.id = "SUPSWT", .name = "Kesar Sweets", .phone = "9000000209", .address = "Laxmi Road, Pune"},
    };
}

}
