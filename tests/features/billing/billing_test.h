#pragma once
// A small restaurant that bills, and whether its books agree with its bills.
#include "core/db/key_values.h"
#include "features/billing/bill_math.h"
#include "features/data/data_test.h"
#include "features/inventory/stock_commands.h"
#include "features/kitchen/kitchen_tickets.h"
#include "features/loyalty/bill_points.h"
#include "features/menu/menu_models.h"
#include "features/money/party_commands.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/selling/bill_commands.h"
#include "features/selling/payment_draft.h"
#include "features/tables/running_tables.h"
#include "support/books.h"

// Tea at ₹15 takes 0.1 l of milk, coffee at ₹20 0.15 l. Asha is a customer.
inline Menu cafeMenu()
{
    Menu menu;
    menu.dishes.add({.id = "tea", .name = "Tea", .categoryId = "drinks", .price = 1500, .links = {{"milk", 0.1}}});
    menu.dishes.add({.id = "coffee", .name = "Coffee", .categoryId = "drinks", .price = 2000, .links = {{"milk", 0.15}}});
    return menu;
}

inline void openCafe(Tx &tx, const QString &restaurantId)
{
    setValue(tx, "orders.series." + restaurantId, R"({"l":"A","n":0})");
    saveItem(tx, restaurantId, {.id = "milk", .name = "Milk", .unit = "l"}, 100);
    saveCustomer(tx, restaurantId, {.id = "asha", .name = "Asha"});
}

inline BillLine tea(double qty = 1, const QString &id = "L1", qint64 kotNo = 0)
{
    return {.id = id, .dishId = "tea", .name = "Tea", .qty = qty, .price = 1500, .kotNo = kotNo};
}
inline BillLine coffee(double qty = 1, const QString &id = "L2", qint64 kotNo = 0)
{
    return {.id = id, .dishId = "coffee", .name = "Coffee", .qty = qty, .price = 2000, .kotNo = kotNo};
}

// What is wrong with the books; empty when the money and what is left of the first stock follow from the bills.
inline std::string mistakesInBooks(Tx &tx, const QString &restaurantId, StockUse stock = {{"milk", 100}}, Entries others = {})
{
    QStringList mistakes = mistakesInMoney(tx, restaurantId, std::move(others));
    for (const Bill &bill : storedBills(tx, restaurantId)) {
        if (bill.status != BillStatus::Voided)
            for (const auto &[item, qty] : bill.stockUse.asKeyValueRange())
                stock[item] -= qty;
    }
    for (const auto &[item, qty] : stock.asKeyValueRange()) {
        const double left = recordWith<InventoryItem>(tx, restaurantId, item)->qty;
        if (std::abs(left - qty) > 0.0005)
            mistakes << QStringLiteral("%1 of %2 instead of %3").arg(left).arg(item).arg(qty);
    }
    return mistakes.join("; ").toStdString();
}

// The content of an edit as the payment dialog leaves it, when this account is chosen, or what it begins with is confirmed.
inline BillContent paidAgain(Tx &tx, const QString &restaurantId, const Bill &bill, BillContent content, const std::optional<QString> &account)
{
    PaymentRequest request{.total = computeTotals(content.lines, content.adjusts).total, .paid = bill.payments, .fromWallet = bill.walletUsed,
                           .accounts = payableAccounts(allRecords<MoneyAccount>(tx, restaurantId), bill.payments), .calculateChange = false, .initialAccount = account.value_or(bill.payments.value(0).account)};
    if (content.customer && (request.customer = recordWith<Customer>(tx, restaurantId, content.customer->id)))
        request.customer->balance -= creditPart(bill.payments);
    PaymentDraft draft(request);
    draft.split = draft.split && !account;
    content.payments = draft.result().payments;
    content.tip = tipFromPayment(draft.result(), bill.tip, {}, bill.payments);
    return content;
}

// What the kitchen's screen shows.
inline QList<KitchenTicket> ticketsNow(Tx &tx, const Desk &desk, const Menu &menu)
{
    const QString &id = desk.restaurantId();
    const Floor floor;
    const TableStates tables = runningTables(tx, id);
    const QList<Bill> bills = billsOfDay(tx, id, desk.today);
    const JsonObject stages = boardNow(tx, id, "kds");
    const Deliveries deliveries = deliveriesNow(tx, id);
    return kitchenTickets({.restaurant = desk.restaurant, .menu = menu, .floor = floor, .tables = tables, .bills = bills, .stages = stages, .seconds = desk.seconds, .deliveries = deliveries});
}

struct BillingTest : DataTest {
    const Menu menu = cafeMenu();
    Restaurant restaurant{.id = rid, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    const Actor om{"U1", "Om"};
    Desk desk() const { return {restaurant, om, clock}; }

    void SetUp() override
    {
        now = 1'800'000'000'000;
        openCafe(tx, rid);
    }
    void TearDown() override { EXPECT_EQ(mistakesInBooks(tx, rid), ""); }

    Bill save(const BillContent &content, const SaveOptions &options = {}) { return saveBill(tx, desk(), menu, content, options); }
    Bill paid(const QList<BillLine> &lines) { return save({.lines = lines, .payments = {{"cash", totalOf(lines)}}}); }
    Bill stored(const Bill &bill) { return storedBill(tx, rid, bill.id).value(); }

    static qint64 totalOf(const QList<BillLine> &lines) { return computeTotals(lines, {}).total; }
};
