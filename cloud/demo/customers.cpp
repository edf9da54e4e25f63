#include "cloud/demo/demo.h"
#include "features/customers/customer.h"
#include "features/customers/day_of_year.h"

namespace cloud {

static const char *names[] = {
    "Aarav Mehta",     "Aditi Rao",        "Ajay Bhosale",    "Amit Chavan",    "Ananya Iyer",     "Anil Gokhale",   "Arjun Nair",
    "Asmita Pawar",    "Deepa Menon",      "Dev Malhotra",    "Divya Shetty",   "Farhan Khan",     "Gauri Joshi",    "Harsh Vora",
    "Isha Kapoor",     "Jaya Subramaniam", "Karan Oberoi",    "Kavita Jadhav",  "Kiran Shinde",    "Lata Phadke",    "Manoj Tiwari",
    "Meera Krishnan",  "Mohit Agarwal",    "Neha Sathe",      "Nitin Gaikwad",  "Pooja Desai",     "Pranav Limaye",  "Priya Fernandes",
    "Rahul Sharma",    "Rekha Nambiar",    "Ritu Bansal",     "Sahil Sayyed",   "Sameer Apte",     "Sneha Kale",     "Sunita Reddy",
    "Tanvi Bhatt",     "Uday Mahajan",     "Varun Sethi",     "Yash Thakkar",   "Zoya Mirza",
};
static const char *areas[] = {"Koregaon Park", "Kalyani Nagar", "Viman Nagar", "Aundh", "Kothrud"};

std::vector<Customer> demoCustomers()
{
    std::vector<Customer> customers;
    for (int i = 0; i < int(std::size(names)); ++i) {
        Customer &customer = customers.emplace_back(Customer{.id = QStringLiteral("CUS%1").arg(i + 1, 3, 10, QChar('0')), .name = names[i]});
        customer.phone = QString::number(9000000101 + i);   // numbers that nobody has
        if (i % 3 == 0)
            customer.address = QStringLiteral("Flat %1, %2, Pune").arg(i + 101).arg(areas[i % 5]);
        if (i % 4 == 0)
            customer.birthday = DayOfYear{.month = i % 12 + 1, .day = i % 28 + 1, .year = 1970 + i};
        if (i % 10 == 0)
            customer.creditLimit = 500000;
    }
    return customers;
}

}
