/*
 * Makes up 400 customers by arithmetic on their index, with no chance in it, so each run gives the
 * same list. demoCustomers() names the regulars from a fixed list and the others from two shorter
 * ones, then hands out addresses, dates, credit and archiving by remainders of the index. near()
 * and dayOf() turn the index into a spot around an area and a day of the year.
 */
#include "cloud/demo/demo.h"
#include "features/data/customer.h"
#include "features/data/day_of_year.h"
#include <cmath>

namespace cloud {

// Fewer names than demoRegulars would still compile and leave null pointers at the end, so change
// both together.
static const char *const names[demoRegulars] = {
    "Aarav Mehta",     "Aditi Rao",        "Ajay Bhosale",    "Amit Chavan",    "Ananya Iyer",     "Anil Gokhale",   "Arjun Nair",
    "Asmita Pawar",    "Deepa Menon",      "Dev Malhotra",    "Divya Shetty",   "Farhan Khan",     "Gauri Joshi",    "Harsh Vora",
    "Isha Kapoor",     "Jaya Subramaniam", "Karan Oberoi",    "Kavita Jadhav",  "Kiran Shinde",    "Lata Phadke",    "Manoj Tiwari",
    "Meera Krishnan",  "Mohit Agarwal",    "Neha Sathe",      "Nitin Gaikwad",  "Pooja Desai",     "Pranav Limaye",  "Priya Fernandes",
    "Rahul Sharma",    "Rekha Nambiar",    "Ritu Bansal",     "Sahil Sayyed",   "Sameer Apte",     "Sneha Kale",     "Sunita Reddy",
    "Tanvi Bhatt",     "Uday Mahajan",     "Varun Sethi",     "Yash Thakkar",   "Zoya Mirza",
};
// Of those who come less often.
static const char *firstNames[] = {"Abhijit", "Aisha", "Akash", "Alka", "Bharat", "Chitra", "Dinesh", "Esha", "Faisal", "Geeta", "Hemant", "Indira", "Jayesh", "Kajal",
                                   "Leena", "Mahesh", "Nandini", "Omkar", "Pallavi", "Rajesh", "Sanjay", "Tejas", "Urmila", "Vidya"};
static const char *lastNames[] = {"Banerjee", "Chatterjee", "Deshpande", "D’Souza", "Fadnis", "Ghorpade", "Hegde", "Inamdar", "Kamble", "Kulkarni", "Mane", "More",
                                  "Naik", "Patil", "Ranade", "Sawant", "Venkataraman"};
struct Area {
    const char *name;
    LatLng middle;
};
static const Area areas[] = {{"Koregaon Park", {18.5362, 73.8939}}, {"Kalyani Nagar", {18.5463, 73.9033}}, {"Viman Nagar", {18.5679, 73.9143}},
                             {"Aundh", {18.558, 73.8075}}, {"Kothrud", {18.5074, 73.8077}}};
static constexpr int count = 400;

// Index 6 moves 0.006 degrees north and 0.006 west, from 18.5463, 73.9033 to 18.5523, 73.8973.
static LatLng near(LatLng middle, int i)
{
    const auto rounded = [](double degrees) { return std::round(degrees * 1e6) / 1e6; };   // as tills keep it
    return {rounded(middle.lat + i % 7 * 0.001), rounded(middle.lng - i % 11 * 0.001)};
}

// Spread over the year: somebody's is in each week.
static DayOfYear dayOf(int i, std::optional<int> year)
{
    // 37 and 365 share no factor, so a day comes back only after 365 indices; 2001 is no leap
    // year, so 29 February never comes up. Index 10 gives 370 % 365 = 5, which is 6 January.
    const QDate day = QDate(2001, 1, 1).addDays(i * 37 % 365);
    return {.month = day.month(), .day = day.day(), .year = year};
}

std::vector<Customer> demoCustomers()
{
    std::vector<Customer> customers;
    for (int i = 0; i < count; ++i) {
        const bool isRegular = i < demoRegulars;
        // 24 first and 17 last names share no factor, so a pair would come back only after 408
        // indices, more than count. Index 40 takes entries 16 and 6: Nandini Hegde.
        const QString name = isRegular ? QString(names[i]) : firstNames[i % std::size(firstNames)] + QStringLiteral(" ") + lastNames[i % std::size(lastNames)];
        Customer &customer = customers.emplace_back(Customer{.id = QStringLiteral("CUS%1").arg(i + 1, 3, 10, QChar('0')), .name = name});
        customer.phone = QString::number(9000000101 + i);   // numbers that nobody has
        const Area &area = areas[i % 5];
        if (i % 3 == 0)
            customer.address = QStringLiteral("Flat %1, %2, Pune").arg(i + 101).arg(area.name);
        // Multiples of 6 are multiples of 3 too, so whoever has a location also has an address.
        if (i % 6 == 0)
            customer.location = near(area.middle, i);
        // i % 28 + 1 goes no higher than 28, a day that every month has.
        if (i % 4 == 0)
            customer.birthday = isRegular ? DayOfYear{.month = i % 12 + 1, .day = i % 28 + 1, .year = 1970 + i} : dayOf(i, 1950 + i % 50);
        if (i % 7 == 3)
            customer.anniversary = dayOf(i, i % 2 ? std::optional(1990 + i % 30) : std::nullopt);
        if (i % 10 == 0)
            customer.creditLimit = 500000;
        // Indices 79, 159, 239, 319 and 399, none of them a regular.
        if (i % 80 == 79)
            customer.archived = true;
    }
    return customers;
}

}
