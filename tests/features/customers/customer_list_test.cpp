/*
 * Checks the customer list: its order, search and filters, the totals, and whose special day is
 * near. The lists hold pointers into the customers below, made by customersByName and passed on
 * from there, so that list has to outlive them.
 */
#include "features/customers/customer_list.h"
#include <gtest/gtest.h>

namespace {

std::string namesOf(const CustomerPointers &customers)
{
    QStringList names;
    for (const Customer *customer : customers)
        names << customer->name;
    return names.join(' ').toStdString();
}

// The last day of a year, so that each day in January tests the step into the next one.
const QDate newYearsEve(2026, 12, 31);
// A positive balance is owed by the customer, a negative one is an advance.
const QList<Customer> customers{
    {.id = "1", .name = "ravi", .phone = "9876543210", .balance = 500},
    {.id = "2", .name = "Asha", .birthday = DayOfYear{12, 31}, .balance = -300},
    {.id = "3", .name = "Bala", .anniversary = DayOfYear{1, 7, 2015}, .balance = 20000},
    {.id = "4", .name = "Chitra", .birthday = DayOfYear{1, 1, 1990}, .archived = true, .balance = -200},
    {.id = "5", .name = "Gone", .balance = 7, .deleted = true},
    {.id = "6", .name = "Dev", .birthday = DayOfYear{1, 8}, .anniversary = DayOfYear{6, 1}},
};

}

TEST(CustomerList, IsFilteredAndInOrder)
{
    const CustomerPointers all = customersByName(customers);
    using enum CustomerFilter;
    // "ravi" comes last because case doesn't count in the order. Days sorts by the next date
    // instead: 31 December, then 1, 7 and 8 January.
    const struct { const char *query; CustomerFilter filter; const char *found; } cases[] = {
        {"", All, "Asha Bala Chitra Dev ravi"}, {" ", Due, "Bala ravi"}, {"", Advance, "Asha Chitra"}, {"", Days, "Asha Chitra Bala Dev"},
        {"876", All, "ravi"}, {"876", Advance, ""}, {"A", Due, "Bala ravi"},
    };
    for (const auto &[query, filter, found] : cases)
        EXPECT_EQ(namesOf(filterCustomers(all, query, filter, newYearsEve)), found) << query << customerFilterLabel(filter).toStdString();
    // Advances are summed as a positive number, 300 + 200. The deleted customer's 7 isn't in the
    // dues.
    EXPECT_EQ(customerTotals(all), (CustomerTotals{.dues = 20500, .advances = 500}));
}

TEST(CustomerList, TellsWhoseDayComesUpAcrossTheNewYear)
{
    QStringList lines;
    for (const ComingDay &day : comingUpThisWeek(customersByName(customers), newYearsEve))
        lines << day.customer->name + ": " + day.text;
    // Chitra's birthday is tomorrow, but she is archived; Dev's is eight days off, one too many.
    // Bala's years are counted to 2027, when the day comes: 12, not 11.
    EXPECT_EQ(lines.join('\n').toStdString(), "Asha: Birthday today · 31 Dec\nBala: 12 years together in 7 days · 7 Jan 2015");
    EXPECT_EQ(specialDaysLine(customers[5]), "Birthday 8 Jan · Anniversary 1 Jun");
    EXPECT_EQ(soonLabel({12, 31}, newYearsEve), "Today");
    EXPECT_EQ(soonLabel({1, 1}, newYearsEve), "Tomorrow");
    EXPECT_EQ(soonLabel({1, 7}, newYearsEve), "In 7 days");
    EXPECT_EQ(soonLabel({1, 8}, newYearsEve), "");
}
