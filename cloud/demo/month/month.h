#pragma once
// The weeks that the demo restaurant looks back on. They are lived through at a till of its own: each thing happens at its
// time, by the commands that the program itself uses, and the account hears of it as from any other till.
#include "cloud/demo/demo.h"
#include "cloud/store/store.h"
#include "core/clock.h"
#include "features/data/customer.h"
#include "features/data/inventory_item.h"
#include "features/menu/menu_models.h"
#include "features/selling/bill_booking.h"
#include "features/tables/floor.h"
#include <functional>
#include <map>
#include <random>

namespace cloud {

// Always the same for a seed.
class Chance {
public:
    explicit Chance(unsigned seed) : m_numbers(seed) {}
    int below(int end) { return int(m_numbers() % unsigned(end)); }
    int between(int least, int most) { return least + below(most - least + 1); }
    bool inHundred(int times) { return below(100) < times; }
    template <class List>
    const auto &oneOf(const List &list) { return *std::next(std::begin(list), below(int(std::size(list)))); }

private:
    std::mt19937 m_numbers;
};

class Month {
public:
    Month(Tx &account, const Demo &demo);

    const qint64 present;                    // seconds since 1970, as all times here
    const qint64 rush = present - 75 * 60;   // since when it is busy
    const QDate today;                       // the business day
    static qint64 timeOn(QDate day, int hour, int minute = 0);

    // What would lie in the future hasn't happened yet.
    void at(qint64 time, std::function<void()> event);
    void later(int minutes, std::function<void()> event) { at(m_now + 60 * minutes, std::move(event)); }
    void live();                             // up to the present

    struct Person {
        Actor actor;
        Restaurant restaurant;               // with their rights in it
    };
    const Person owner, manager, cashier, captain, rider;

    // A command of one of them, now:
    //     month.by(month.cashier, [&](Tx &tx, const Desk &desk) { return saveBill(tx, desk, month.menu, content); });
    template <class Command>
    auto by(const Person &person, Command command)
    {
        const Desk desk(person.restaurant, person.actor, m_clock);
        if constexpr (std::is_void_v<std::invoke_result_t<Command &, Tx &, const Desk &>>) {
            command(m_tx, desk);
            tellAccount(person);
        } else {
            auto result = command(m_tx, desk);
            tellAccount(person);
            return result;
        }
    }

    // What happens at the account itself. The till hears of it with its next command.
    template <class Action>
    auto atAccount(Action action) { return action(m_account); }

    qint64 now() const { return m_now; }
    bool isOnKitchenDisplay() const { return m_now >= present - 12 * 3600; }   // it forgets older tickets

    const Menu menu;
    const QList<Dish> &dishesIn(const QString &categoryId);
    const std::vector<Customer> customers;   // the regulars
    const std::vector<InventoryItem> fullShelves = demoStock();
    QList<DiningTable> freeTables;
    Chance chance{1947};
    int paidOnline = 0;                      // bills so far

private:
    static Person personOf(Tx &account, const QString &restaurantId, const QString &id);
    void tellAccount(const Person &person);

    std::map<QString, QList<Dish>> m_dishes; // of each category, once somebody has looked
    qint64 m_now = 0, m_heard = 0;           // m_heard: the last change of the account that the till knows
    const Clock m_clock{[this] { return m_now * 1000; }};
    Tx m_account;                            // as it was then
    const QString m_restaurantId;
    SQLite::Database m_store;                // the till's
    Tx m_tx{m_store, m_clock};
    std::multimap<qint64, std::function<void()>> m_events;
};

void openBooks(Month &month, QDate day);     // with what is there on the first one
void openOwnAccounts(Month &month, QDate day);
void oweFromBefore(Month &month);            // to suppliers
void takeOldAccounts(Month &month, QDate day);   // of customers who aren't regulars

// Each plans one side of a day.
void sellAtCounter(Month &month, QDate day);
void serveTables(Month &month, QDate day);
void spendMoney(Month &month, QDate day);
void settleDues(Month &month, QDate day);
void useOwnAccounts(Month &month, QDate day);
void keepStock(Month &month, QDate day);
void paySuppliers(Month &month, QDate day);
void takeBookings(Month &month, QDate day);
void closeDay(Month &month, QDate day);

// The last hour, which is a busy one whatever the time is.
void fillCounter(Month &month);
void fillTables(Month &month);
void beginToPayOnline(Month &month);
void orderFromHome(Month &month);            // on the website

// What guests have, and how they pay for it.
QList<BillLine> order(Month &month, int guests, int hour);
Payments payment(Month &month, qint64 total);
bool payOnline(Month &month, const Bill &bill);      // false: this guest doesn't
BillCustomer asOnBill(const Customer &customer);

// The rider's own, until he hands over what he took at the doors.
inline const QString ridersCash = QStringLiteral("RIDER1");

// Of the dishes of a counter bill that the kitchen may still work on.
void cook(Month &month, const Bill &bill);

}
