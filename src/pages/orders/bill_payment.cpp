/*
 * Takes a saved bill from unpaid to settled in one coroutine: it reads the bill and what belongs
 * to it, asks the person, stores the settlement and tells how it went. The page may close during a
 * wait, so it is held through `here`, which turns null then, while the services are fetched
 * beforehand and kept. Backing out is possible until settle() is called; from there on a closed
 * page changes only how the result is told.
 */
#include "pages/orders/bill_payment.h"
#include "core/money/money.h"
#include "features/auth/session_controller.h"
#include "features/billing/bill_edits.h"
#include "features/billing/billing_settings.h"
#include "features/data/records.h"
#include "features/delivery/delivery_money.h"
#include "features/hardware/cash_drawer.h"
#include "features/orders/bill_texts.h"
#include "features/selling/billing_service.h"
#include "features/selling/table_bills.h"
#include "features/tables/running_tables.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/orders/bill_sharing.h"
#include "pages/tables/table_questions.h"

// An empty list stands for the pool. Otherwise the tip goes to one person: whoever served, if
// known by id, else whoever takes the payment.
static std::vector<Actor> tipStaffOf(const Restaurant &restaurant, const Bill &bill, const Actor &actor)
{
    if (tipTo(restaurant) == TipTo::Pool)
        return {};
    return {bill.servedBy && !bill.servedBy->id.isEmpty() ? *bill.servedBy : actor};
}

Task<std::optional<Bill>> takeBillPayment(const QObject *page, Restaurant restaurant, Bill shown)
{
    const QPointer<const QObject> here(page);
    Providers &providers = providersOf(page);
    const auto billing = providers.get<BillingService>();
    const auto printing = providers.get<PrintService>();
    const auto display = providers.get<CustomerDisplay>();
    const Actor actor = providers.get<SessionController>()->actor();
    // Fetched while the page is certain to exist, so that the outcome can still be told after it
    // has closed.
    const std::shared_ptr<PrintHost> host = pagePrintHost(page);
    const QString symbol = currencySymbol(restaurant.currencyCode());
    // One transaction for all of it, so that the amount due, the table and the customer belong to
    // the same moment. The bill used from here on is the one read here, not `shown`.
    const auto read = [shown, desk = Desk(restaurant, actor, *providers.get<Clock>())](Tx &tx) {
        const Bill bill = unpaidBill(tx, desk, shown);   // before anybody is asked to pay
        const QString customerId = bill.customer ? bill.customer->id : QString();
        const auto table = tableWaitingFor(runningTables(tx, desk.restaurantId()), bill.id);
        return std::tuple(bill, table.value_or(WaitingTable()), leftToPay(bill, paidAlready(tx, desk.restaurantId(), bill)), allRecords<MoneyAccount>(tx, desk.restaurantId()),
                          recordWith<Customer>(tx, desk.restaurantId(), customerId));
    };
    const auto [bill, table, due, accounts, customer] = co_await providers.get<SessionDatabase>()->transaction(read);
    const bool isKnown = customer && !customer->deleted && restaurant.canSeeCustomers();
    // A no ends it before anything is stored or put on the customer's display. After a yes, the
    // held orders go into the settlement as `dropped`.
    if (!co_await mayDropWaiting(here, restaurant.id, table.order, "Settling frees the table and", "Settle anyway", "billed"))
        co_return std::nullopt;
    const PaymentRequest request{
        .total = due,
        .accounts = payableAccounts(accounts),
        .symbol = symbol,
        .calculateChange = BillingSettings::of(restaurant).calculateChange,
        .action = "Settle " + bill.number,
        .customer = isKnown ? customer : std::nullopt,
        .payee = restaurant.currencyCode() == u"INR" ? std::optional(restaurant.name) : std::nullopt,
        .note = bill.number,
        .tip = bill.tip,
        .allowTip = tipsOn(restaurant) && bill.type != OrderType::Delivery,
    };
    // These totals cover the whole bill for the display, while the request above asks for `due`,
    // which leaves out what was already paid.
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts, roundingOf(bill, BillingSettings::of(restaurant).rounding));
    display->paysOther(DisplayState::cart(bill.lines, restaurant.name, symbol, bill.tip ? bill.tip->amount : 0, totals));
    // Runs on each way out below, a failing settle() included, so the display isn't left waiting
    // for a payment.
    const auto unpaid = qScopeGuard([display] { display->paymentCancelled(); });     // once they are thanked that does nothing
    // A due of 0 isn't enough. With a total of 40000 and nothing due, an empty payment is used and
    // nobody is asked; with a total of 0 the person is still asked. If the page has closed, an
    // unpaid bill counts as declined.
    const bool isPaid = due == 0 && bill.total > 0;          // ahead, or at the door
    const auto payment = isPaid ? std::optional(PaymentResult()) : here ? co_await askPayment(here, request) : std::nullopt;
    if (!payment)
        co_return std::nullopt;
    const Settlement settlement{.payments = payment->payments, .cashReceived = payment->cashReceived,
                                .tip = tipFromPayment(*payment, bill.tip, tipStaffOf(restaurant, bill, actor)), .dropped = table.order.held};
    const Bill settled = co_await billing->settle(restaurant, bill, settlement, actor);
    const qint64 change = changeGiven(settled).value_or(0);
    QStringList said{settled.number + " settled"};
    if (change > 0)
        said << "Change " + formatPaise(change, symbol);
    // An empty id means no table was waiting for this bill. The answer may be an empty text, which
    // is removed below so that no stray separator shows.
    if (!table.id.isEmpty()) {
        const auto more = [id = table.id, desk = Desk(restaurant, actor, *providers.get<Clock>())](Tx &tx) { return stillDueAt(tx, desk, id); };
        said << co_await providers.get<SessionDatabase>()->transaction(more);        // ordered while they paid
    }
    said.removeAll(QString());
    const QString told = said.join(QStringLiteral(" · "));
    // The offer carries the text itself, so the host tells it only when no offer was made.
    if (!here || !offerToSend(here, restaurant, settled, told))
        host->tell(told);
    co_await afterPayment(display, printing, restaurant, settled, accounts, host);
    co_return settled;
}
