#pragma once
// A restaurant with two tills and a small menu, for a month that a test tells in few words:
//
//     at(1, "13:00");
//     sell(counter, "A1", "2 thali, lassi", "cash 480");
//     edit(tablet, "A1", "thali, lassi", "cash 270");
//
// and what its pages and files then say, as lines of text.
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/auth/session_controller.h"
#include "features/exports/report_exporter.h"
#include "features/menu/menu_models.h"
#include "features/purchases/purchase_board.h"
#include "features/selling/bill_commands.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

constexpr qint64 rupee = 100;

using Rows = std::vector<std::string>;

class December : public testing::Test {
protected:
    December();                                          // it is the last evening of November

    void at(int day, const char *time, int month = 12);  // both tills stand there, and have heard of all before it
    void sync();

    // Accounts are called by their ids: cash, credit, dcard, UPIGPA, BANKCA, SWIGGY, ZOMATO. Unpaid: no payments.
    void sell(DemoTill &till, const char *name, const char *dishes, const char *payments, BillContent content = {}, SaveOptions options = {});
    void settle(DemoTill &till, const char *name, const char *payments);
    void edit(DemoTill &till, const char *name, const char *dishes, const QString &payments, const std::optional<BillCustomer> &customer = {});
    void cancel(DemoTill &till, const char *name, const char *why);
    void payOnline(const char *name);                    // by the guest
    void deliver(const char *name, const char *dishes, const QList<BillAdjust> &charges = {});
    void payAtTheDoor(const char *name);                 // to the rider, in cash
    QString pocket();                                    // the rider's cash account

    void spend(const char *name, const char *category, qint64 rupees, const char *account = "cash", const std::optional<Actor> &tipsOf = {});
    Expense expense(const char *name);
    void receive(const char *supplier, const char *billNo, qint64 rupees, qint64 tax, const char *paidFrom);    // "": later
    void startShift(DemoTill &till, const char *name, qint64 rupees);
    void endShift(DemoTill &till);                       // nobody counts the cash; `shifts` keeps what they see then

    // On a bill.
    static BillAdjust less(double percent, const char *name, AdjustSource source = AdjustSource::Discount) { return {.source = source, .percent = true, .value = percent, .name = name}; }
    static BillAdjust charge(qint64 rupees, const char *name, const char *rule) { return {.source = AdjustSource::Charge, .value = double(rupees * rupee), .name = name, .id = rule}; }
    static BillTip tip(qint64 rupees, const char *account) { return {.amount = rupees * rupee, .account = account}; }
    static BillCustomer to(const char *id, const char *name) { return {.id = id, .name = name}; }

    // Any other command, at this till.
    template <class Command, class... Arguments>
    auto change(DemoTill &till, Command command, Arguments... arguments)
    {
        const auto run = [=, this](Tx &tx) { return command(tx, id, arguments...); };
        return waitFor(get<AppDatabase>(till)->transaction(run));
    }
    template <class T>
    static std::shared_ptr<T> get(DemoTill &till) { return till.till().providers.get<T>(); }
    template <class F>
    static auto read(DemoTill &till, F query) { return waitFor(get<AppDatabase>(till)->read(query)); }
    static const Restaurant &restaurant(DemoTill &till) { return get<SessionController>(till)->whoIsSignedIn()->activeRestaurant(); }
    static Buyer buyer(DemoTill &till) { return {restaurant(till), get<SessionController>(till)->actor()}; }

    std::unique_ptr<QObject> page(DemoTill &till, const QString &qml);           // "ReportsController { period: 3 }"
    // "Cash: ₹3760 (what stands below it)". A card's rows begin with its title.
    static void expectOn(const std::unique_ptr<QObject> &page, std::initializer_list<const char *> properties, const Rows &expected);

    QByteArray fileOf(DemoTill &till, ReportKind kind, ReportFormat format);     // of December
    static Rows sheetOf(const QByteArray &workbook, int sheet);                  // "Net sales|23|11487"
    static Rows ledgersIn(const QByteArray &tallyXml);                           // what came in on each; below 0: what went out
    static std::string text(const Rows &rows);
    std::string printed();                                                       // last, at the counter: "Bills 2 NET SALES Rs.525 | PAYMENTS …"

    DemoTill counter, tablet{&counter};                  // of the owner, Asha, and of the manager, Rohan
    const QString id = counter.demo.restaurantId;
    Actor sagar;                                         // a rider
    QMap<QString, Rows> shifts;

private:
    Bill now(const char *name);

    VirtualPrinter m_paper;
    Menu m_menu;
    QMap<QString, Bill> m_bills;
    QMap<DemoTill *, std::pair<QString, QString>> m_onShift;
};
