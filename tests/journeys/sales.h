#pragma once
// The counter of the demo restaurant, which prints each bill, with its kitchen and its cloud account.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/billing/bill_models.h"
#include "features/menu/menu_models.h"
#include "journeys/person.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

class Sales : public testing::Test {
protected:
    Sales();
    void open();                                     // the program, once it has been closed

    template <class T>
    std::shared_ptr<T> get() { return demo.till().providers.get<T>(); }
    template <class F>
    auto read(F query) { return waitFor(get<AppDatabase>()->read(query)); }
    const Restaurant &restaurant();
    void change(const JsonObject &settings);         // these three: as somebody in the office does
    void allow(const QStringList &rights);           // to the cashier, and no others
    void changeDish(const QString &name, const std::function<void(Dish &)> &edit);

    void add(const char *search);                    // a dish, by keyboard
    void sendKot();                                  // by Enter, which does nothing right after a dish
    void payExactly();                               // in cash
    void seesNextBill() { cashier.sees("Click dishes to add them to the bill"); }
    void reprint(const Bill &bill);                  // as from the list of orders
    void openBillOf(const QString &tableId);         // as from the tables

    QList<Bill> bills();                             // the first one first
    QStringList kotSlips(qsizetype count);           // waits until the kitchen has them

    // These are the bills, such as "SR-001: 2 Masala Chai, 1 Veg Pulao, Regular = 285; cash 285 of 500; Neha Sathe". Each is on
    // paper once; the ledger, what customers owe and the cloud account agree with them.
    void expectSold(const std::vector<std::string> &expected);

    VirtualPrinter paper, kitchenPaper;
    DemoTill demo;
    const QString restaurantId = demo.demo.restaurantId;
    Person cashier{demo.till(), "sales"};

private:
    static QStringList slipsOf(const VirtualPrinter &printer);
    void expectOnPaper(const Bill &bill);
    void expectInLedger(const QList<Bill> &bills);
};
