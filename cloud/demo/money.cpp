#include "cloud/demo/demo.h"
#include "features/data/money_models.h"
#include "features/data/supplier.h"

namespace cloud {

std::vector<MoneyAccount> demoAccounts()
{
    return {
        {.id = "UPIGPA", .kind = AccountKind::Upi, .name = "Google Pay", .provider = "gpay", .handle = "spiceroute@example", .order = 1},
        {.id = "BANKCA", .kind = AccountKind::Bank, .name = "Current account", .bank = "Bank of Maharashtra", .lastFour = "4821", .order = 2},
    };
}

std::vector<Supplier> demoSuppliers()
{
    return {
        {.id = "SUPVEG", .name = "Mandai Vegetables", .contactPerson = "Santosh", .phone = "9000000201", .address = "Mandai, Pune"},
        {.id = "SUPDRY", .name = "Shivaji Dairy", .phone = "9000000202", .termsDays = 7},
        {.id = "SUPMEA", .name = "Camp Chicken Centre", .phone = "9000000203", .termsDays = 7},
        {.id = "SUPGRO", .name = "Patil Wholesale Grocers", .contactPerson = "Mr Patil", .phone = "9000000204", .gstin = "27AAAAA0000A1Z5", .termsDays = 30},
    };
}

}
