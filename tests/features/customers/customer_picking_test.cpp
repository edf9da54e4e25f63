/*
 * Checks how a customer is found while a bill is made: whether the typed text is a phone number or
 * a name, which customers are listed for it, and which were picked last. Recent ids are stored per
 * restaurant, and pickerCustomers matches them with the customers that can still be picked.
 */
#include "features/customers/customer_picking.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

TEST(CustomerPicking, TellsNumbersFromNames)
{
    // The two answers are independent. Six digits with three letters look like a number, with four
    // they don't, and neither is valid. Sixteen digits look like one but are too many.
    const struct { const char *text; bool looksLike, valid; } cases[] = {
        {"9876543210", true, true}, {"+1 555 0100", true, true}, {"+91 (98765) 432-10", false, true}, {"Ravi 9876", false, false},
        {"12345", false, false}, {"123456abcd", false, false}, {"123456abc", true, false}, {"1234567890123456", true, false}, {"", false, false},
    };
    for (const auto &[text, looksLike, valid] : cases) {
        EXPECT_EQ(looksLikePhone(text), looksLike) << text;
        EXPECT_EQ(isValidPhone(text), valid) << text;
    }
}

TEST(CustomerPicking, ListsTheRecentOnesUntilSomebodyIsSearched)
{
    ById<Customer> customers;
    for (Customer customer : {Customer{.id = "c", .name = "chitra", .phone = "9876543210"}, {.id = "a", .name = "Asha", .email = "asha98@example.com"},
                              {.id = "b", .name = "Bharat"}, {.id = "x", .name = "Archived", .archived = true}, {.id = "y", .name = "Deleted", .deleted = true}})
        customers.add(customer);
    const auto namesOf = [](const QList<Customer> &list) {
        QStringList names;
        for (const Customer &customer : list)
            names << customer.name;
        return names.join(' ').toStdString();
    };
    // Any search empties the recent list. Two digits find Asha by her email but not chitra by her
    // phone, which takes three.
    const struct { const char *query, *recent, *shown; } cases[] = {
        {" ", "chitra Asha", "Asha Bharat chitra"}, {"98", "", "Asha"}, {"987", "", "chitra"}, {"HA", "", "Asha Bharat"}, {"archived", "", ""},
    };
    for (const auto &[query, recent, shown] : cases) {
        // Recent ones keep the order of these ids; the archived "x" and the unknown "gone" are
        // skipped.
        const PickerCustomers lists = pickerCustomers(pickableCustomers(customers), query, {"x", "c", "gone", "a"});
        EXPECT_EQ(namesOf(lists.recent), recent) << query;
        EXPECT_EQ(namesOf(lists.shown), shown) << query;
    }
}

TEST(CustomerPicking, RemembersTheLastSix)
{
    OpenTx tx;
    EXPECT_EQ(recentCustomerIds(tx, "R1"), QStringList());
    for (const char *id : {"a", "b", "c", "d", "e", "f", "g", "d"})
        rememberRecentCustomer(tx, "R1", id);
    // Newest first. Picking d again moves it to the front instead of listing it twice, and a, the
    // oldest of seven, has dropped out.
    EXPECT_EQ(recentCustomerIds(tx, "R1").join(',').toStdString(), "d,g,f,e,c,b");
    EXPECT_EQ(recentCustomerIds(tx, "R2"), QStringList());
}
