/*
 * Drives the counter of a demo till and checks what its sales leave behind. The constructor signs
 * the cashier in, sets up two virtual printers and opens the counter; tests then sell by keyboard
 * and clicks, or change settings, rights and dishes in the cloud and sync. At the end expectSold()
 * compares the bills on the till with the expected texts, the printed slips, the cloud's records
 * and the ledger. The sync within it has to come before the cloud is compared.
 */
#include "journeys/sales.h"
#include "cloud/store/data_operations.h"
#include "cloud/store/history.h"
#include "cloud/store/restaurants.h"
#include "core/money/money.h"
#include "features/data/operations.h"
#include "features/inventory/stock_commands.h"
#include "features/menu/menu_patch.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/printing/printer_store.h"
#include "features/printing/slip_layout.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/selling/bill_flow.h"
#include "features/tables/running_tables.h"
#include "support/books.h"
#include "support/printer/printed_slip.h"
#include "support/screens/bills_to_open.h"
#include "pages/counter/counter_controller.h"
#include <QUuid>

// Writes a bill as one line of text, so that a failed comparison can be read. Adjustments follow
// the dishes in the same list. Cash received and customer appear only if the bill has them; with
// no money in, the part after "; " stays empty.
static std::string told(const Bill &bill)
{
    QStringList sold, paid;
    for (const BillLine &line : bill.lines)
        sold << qtyText(line.qty) + line.unit.value_or("") + ' ' + line.name + (line.variant ? " (" + *line.variant + ')' : "");
    for (const BillAdjust &adjust : bill.adjusts)
        sold << adjust.name;
    for (const Payment &payment : bill.moneyIn())
        paid << payment.account + ' ' + paiseText(payment.amount);
    QString text = bill.number + ": " + sold.join(", ") + " = " + paiseText(bill.total) + "; " + paid.join(", ");
    if (bill.cashReceived)
        text += " of " + paiseText(*bill.cashReceived);
    if (bill.customer)
        text += "; " + bill.customer->name;
    return text.toStdString();
}

// The order matters: the settings and printers need somebody signed in, and the counter opens
// last, so that it starts with both.
Sales::Sales()
{
    demo.signIn(demo.demo.cashierId);
    change({{"bl.sv", "b"}});
    waitFor(get<PrinterStore>()->save(restaurantId, {{.id = "P1", .name = "Counter", .address = paper.address()},
                                                     {.id = "P2", .name = "Kitchen", .role = PrinterRole::Kot, .address = kitchenPaper.address()}}));
    open();
}

void Sales::open()
{
    demo.till().open();
    demo.till().window().resize(1440, 900);
    cashier.sees("Home");
    auto *shell = demo.till().singleton("Tillora.Windows", "WinShellScope").property("controller").value<QObject *>();
    // Calls the shell directly instead of clicking, since a click could land on whatever lies on
    // top.
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "counter"));       // a question may lie over it all
    cashier.sees("60 dishes");
}

// Somebody must be signed in, as the session is dereferenced without a check.
const Restaurant &Sales::restaurant()
{
    return get<SessionController>()->whoIsSignedIn()->activeRestaurant();
}

// Changes the settings in the cloud and then syncs, so the till has them when this returns. Each
// change gets an id of its own.
void Sales::change(const JsonObject &settings)
{
    const cloud::SettingsChange change{.id = QUuid::createUuid().toString(), .at = QDateTime::currentMSecsSinceEpoch(), .patch = settings};
    demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, restaurantId, {change}); });
    waitFor(get<SyncController>()->syncNow());
}

void Sales::allow(const QStringList &rights)
{
    demo.cloud.store.transaction([&](Tx &tx) { cloud::addStaff(tx, restaurantId, demo.demo.cashierId, "cashier", rights); });
    waitFor(get<SyncController>()->syncNow());
}

void Sales::changeDish(const QString &name, const std::function<void(Dish &)> &edit)
{
    demo.cloud.store.transaction([&](Tx &tx) {
        const Menu menu = Menu::fromJson(storedMenu(tx, restaurantId));
        // A copy is edited, and its name must be on the menu, because the result of find is
        // dereferenced unchecked.
        Dish dish = *std::ranges::find(menu.dishes, name, &Dish::name);
        edit(dish);
        // The patch holds the whole dish under its key and leaves the other dishes alone.
        const JsonObject patch{{jsonText(MenuKeys::dish(dish.id)), dish.toJson()}};
        cloud::takeOperation(tx, {restaurantId, "Asha", QDateTime::currentMSecsSinceEpoch()}, "menu", {{"id", jsonText(name)}, {"at", QDateTime::currentMSecsSinceEpoch()}, {"patch", patch}});
    });
    waitFor(get<SyncController>()->syncNow());
}

void Sales::add(const char *search)
{
    cashier.press("F2");
    cashier.type(search);
    cashier.press("Return");
}

void Sales::sendKot()
{
    cashier.press("Return");
}

void Sales::payExactly()
{
    cashier.click("Save");
    cashier.click("Exact");
    cashier.press("Return");
}

void Sales::reprint(const Bill &bill)
{
    EXPECT_TRUE(waitFor(get<PrintActions>()->printBill(restaurant(), bill, nullptr, PrintActions::Reprint)));
}

void Sales::openBillOf(const QString &tableId)
{
    const auto tables = tablesProvider(demo.till().providers, restaurantId);
    // The order may be read only once the tables are loaded and this one is among them.
    cashier.until([&] { return tables->isReady() && tables->value().contains(tableId); }, "the table has guests");
    const RunOrder order = std::get<RunningTable>(tables->value().value(tableId)).order;
    // The table's name is its id without the first two characters.
    openBill(demo.till(), "counter", {.mode = TableBill{.table = {tableId, tableId.mid(2), order}}});
}

QList<Bill> Sales::bills()
{
    QList<Bill> bills = read([id = restaurantId](Tx &tx) { return storedBills(tx, id); });
    // Sorted by number in the series, so the expected texts can be listed in the order of sale.
    std::ranges::sort(bills, {}, &Bill::seriesNo);
    return bills;
}

// One print job can hold several slips. Runs of spaces and line breaks become single spaces, so
// callers can search for plain phrases.
QStringList Sales::slipsOf(const VirtualPrinter &printer)
{
    QStringList slips;
    for (const QByteArray &job : printer.jobs()) {
        for (const PrintedSlip &slip : printedSlips(job, 80)) {
            EXPECT_TRUE(slip.faults.isEmpty()) << qPrintable(slip.faults.join('\n'));
            slips << slip.text.simplified();
        }
    }
    return slips;
}

QStringList Sales::kotSlips(qsizetype count)
{
    // Waits for exactly this many, so a KOT too many fails as well as one too few.
    cashier.until([&] { return slipsOf(kitchenPaper).size() == count && !kitchenPaper.isBusy(); }, "the kitchen has its KOTs");
    return slipsOf(kitchenPaper);
}

void Sales::expectSold(const std::vector<std::string> &expected)
{
    const QList<Bill> bills = this->bills();
    std::vector<std::string> sold;
    for (const Bill &bill : bills) {
        sold.push_back(told(bill));
        expectOnPaper(bill);
    }
    EXPECT_EQ(sold, expected);

    waitFor(get<SyncController>()->syncNow());
    // Nothing may still wait on the till, or the comparison with the cloud below would prove
    // little.
    EXPECT_EQ(read(&pendingChangeCount), 0);
    EXPECT_EQ(read(&everythingIn), demo.cloud.store.transaction(&everythingIn));
    EXPECT_EQ(read([id = restaurantId](Tx &tx) { return mistakesInMoney(tx, id).join('\n'); }), "");
    expectInLedger(bills);
}

void Sales::expectOnPaper(const Bill &bill)
{
    QStringList slips;
    // Keeps the slips it found for the checks below. The space after the number stops SR-1 from
    // also matching SR-10.
    const auto isPrinted = [&] { return !paper.isBusy() && !(slips = slipsOf(paper).filter("Bill No: " + bill.number + ' ')).isEmpty(); };
    cashier.until(isPrinted, bill.number + " is on paper");
    // More than one slip with this number means that the bill was printed twice.
    EXPECT_EQ(slips.size(), 1);
    for (const BillLine &line : bill.lines)
        EXPECT_TRUE(slips[0].contains(line.name)) << qPrintable(slips[0]);
    EXPECT_TRUE(slips[0].contains("TOTAL " + slipTotal(bill.total, restaurant()))) << qPrintable(slips[0]);
}

void Sales::expectInLedger(const QList<Bill> &bills)
{
    using Entry = std::tuple<std::string, std::string, qint64>;      // the account, what for, and how much
    // Multisets, because two equal payments on one bill are two entries, and the order of booking
    // does not matter.
    std::multiset<Entry> booked, paid;
    demo.cloud.store.transaction([&](Tx &tx) {
        const ById<MoneyAccount> accounts = allRecords<MoneyAccount>(tx, restaurantId);
        for (const MoneyAccount &account : accounts.all()) {
            for (const Json &entry : cloud::entriesOf(tx, restaurantId, "acc/" + account.id, {}, 100)) {
                const MoneyTxn txn = MoneyTxn::fromJson(entry.as_object()).value();
                // The amount is taken from the side of the account being read.
                booked.emplace(account.id.toStdString(), txn.note.value_or("").toStdString(), txn.amountFor(account.id));
            }
        }
    });
    for (const Bill &bill : bills)
        for (const Payment &payment : bill.moneyIn())
            paid.emplace(payment.account.toStdString(), "Bill " + bill.number.toStdString(), payment.amount);
    // This works both ways: a payment that was not booked fails, and so does an entry that belongs
    // to no bill.
    EXPECT_EQ(booked, paid);
}
