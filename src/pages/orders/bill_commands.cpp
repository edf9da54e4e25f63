// What can be done with a saved bill. A command works on the bill as it was when it was asked for; the services go on from what
// is stored by then.
#include "core/money/money.h"
#include "features/auth/session_controller.h"
#include "features/billing/billing_settings.h"
#include "features/billing/payment.h"
#include "features/data/records.h"
#include "features/hardware/cash_drawer.h"
#include "features/orders/bill_texts.h"
#include "features/printing/print_actions.h"
#include "features/selling/bill_flow.h"
#include "features/selling/billing_service.h"
#include "features/selling/saved_bill_slips.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/orders/bill_controller.h"
#include "pages/orders/bill_questions.h"
#include "pages/orders/bill_sharing.h"
#include "pages/security/pin_questions.h"

// Does nothing while another command has m_busy set, or until both the bill and the restaurant are
// there. The command gets its own copies of both.
void BillController::run(Command command)
{
    if (!m_busy && bill() && restaurant())
        launch(command(this, *restaurant(), *bill()));
}

void BillController::share()
{
    run(&BillController::shareNow);
}

void BillController::choosePaper()
{
    run(&BillController::choosePaperNow);
}

void BillController::edit()
{
    run(&BillController::editNow);
}

void BillController::takePayment()
{
    run(&BillController::takePaymentNow);
}

void BillController::cancel()
{
    run(&BillController::cancelNow);
}

void BillController::printBill()
{
    // Printing does not go through run(), so it neither waits for m_busy nor sets it.
    if (bill() && restaurant())
        launch([](auto printing, Restaurant restaurant, Bill bill, auto host) -> Task<> {
            // Everything needed is a parameter, which the coroutine keeps for itself; a capture
            // would not survive the lambda's end.
            co_await printing->printBill(std::move(restaurant), std::move(bill), std::move(host), PrintActions::Reprint);
        }(providers().get<PrintActions>(), *restaurant(), *bill(), pagePrintHost(this)));
}

void BillController::printKots()
{
    if (bill() && restaurant())
        launch(providers().get<PrintActions>()->printKots(*restaurant(), kotSlipsOf(*bill(), isCancelled()), pagePrintHost(this)));
}

void BillController::showEdits()
{
    // Takes the page as a QPointer and drops the answer, since the dialog is there to be read.
    const auto ask = [](QPointer<BillController> page, BillEditsForm *form) -> Task<> { co_await askForm<bool>(page, "BillEditsDialog", form); };
    if (bill())
        launch(ask(this, new BillEditsForm(*bill(), edited(), [this](const QString &id) { return accountName(id); }, [this](qint64 paise) { return money(paise); })));
}

void BillController::shareTracking()
{
    const Delivery *delivery = m_deliveries->find(m_billId);
    // The link is tested before the delivery is dereferenced; without one nothing is sent.
    if (const auto link = trackingLink(); link && restaurant())
        messageCustomer(this, delivery->customerPhone, "Your order " + delivery->label() + " from " + restaurant()->name + ": follow it here " + *link);
}

Task<> BillController::shareNow(QPointer<BillController> page, Restaurant restaurant, Bill bill)
{
    // Lives until the coroutine ends, by whichever way, so that run() turns other commands down in
    // the meantime.
    const auto busy = during(page, &BillController::m_busy);
    co_await shareBill(page, std::move(restaurant), std::move(bill));
}

Task<> BillController::choosePaperNow(QPointer<BillController> page, Restaurant, Bill)
{
    // A refused PIN ends it quietly, and so does a page that was closed while the PIN was asked
    // for.
    if (co_await requirePin(page, PinAction::Reprint) && page)
        emit page->papersAsked();
}

Task<> BillController::editNow(QPointer<BillController> page, Restaurant, Bill bill)
{
    // Only hands the bill over in edit mode; the stored bill is not touched here.
    if (co_await requirePin(page, PinAction::EditBill) && page)
        emit page->editing(QVariant::fromValue(BillStart{.mode = EditBill{std::move(bill)}}));
}

// Who a tip goes to. A pooled tip names nobody. Otherwise it is the one who served the bill, or
// whoever takes the payment if no server is noted or the server's id is empty.
static std::vector<Actor> tipStaffOf(const Restaurant &restaurant, const Bill &bill, const Actor &actor)
{
    if (tipTo(restaurant) == TipTo::Pool)
        return {};
    return {bill.servedBy && !bill.servedBy->id.isEmpty() ? *bill.servedBy : actor};
}

// Reads the accounts and the customer, asks for the payment, settles the bill and then sees to the
// cash drawer. Closing the payment dialog without an answer leaves the bill as it was.
Task<> BillController::takePaymentNow(QPointer<BillController> page, Restaurant restaurant, Bill bill)
{
    const auto busy = during(page, &BillController::m_busy);
    // The services and the actor are fetched before the first wait, so the later steps can do
    // without the page.
    const auto billing = page->providers().get<BillingService>();
    const auto printing = page->providers().get<PrintService>();
    const Actor actor = page->providers().get<SessionController>()->actor();
    const QString symbol = currencySymbol(restaurant.currencyCode()), customerId = bill.customer ? bill.customer->id : QString();
    // Accounts and customer are read in one transaction, so they belong to the same state of the
    // data.
    const auto read = [id = restaurant.id, customerId](Tx &tx) { return std::pair(allRecords<MoneyAccount>(tx, id), recordWith<Customer>(tx, id, customerId)); };
    const auto [accounts, customer] = co_await page->providers().get<SessionDatabase>()->transaction(read);
    // The customer is left out of the payment if the record is missing or deleted, or if this user
    // may not see customers.
    const bool isKnown = customer && !customer->deleted && restaurant.canSeeCustomers();
    // The payee is named only for bills in INR. Tips are offered where the restaurant has them on,
    // but not for deliveries, and start from the tip already on the bill.
    const PaymentRequest request{
        .total = bill.total,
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
    const auto payment = co_await askPayment(page, request);
    if (!payment)
        co_return;
    const Settlement settlement{.payments = payment->payments, .cashReceived = payment->cashReceived,
                                .tip = tipFromPayment(*payment, bill.tip, tipStaffOf(restaurant, bill, actor))};
    // From here on the bill is settled, whether or not the page is still open.
    const Bill settled = co_await billing->settle(restaurant, bill, settlement, actor);
    // Worked out from the bill as settle() returned it, not from the copy the command began with.
    // Without change the toast says just that the bill is settled.
    const qint64 change = changeGiven(settled);
    const QString told = settled.number + " settled";
    // Stays null when the page has been closed; the drawer is still seen to, only without a host.
    std::shared_ptr<PrintHost> host;
    if (page) {
        showToast(page, change > 0 ? told + QStringLiteral(" · Change ") + formatPaise(change, symbol) : told, ToastKind::Success);
        host = pagePrintHost(page);
    }
    // Gets all the accounts that were read, not just the payable ones offered in the dialog.
    co_await openDrawerAfterPayment(printing, restaurant.id, settled.payments, accounts, host);
}

// Asks for permission and a reason before cancelling; the kitchen slip comes afterwards and is
// optional, so declining it does not undo the cancelling.
Task<> BillController::cancelNow(QPointer<BillController> page, Restaurant restaurant, Bill bill)
{
    const auto busy = during(page, &BillController::m_busy);
    const auto billing = page->providers().get<BillingService>();
    const auto prints = page->providers().get<PrintActions>();
    const Actor actor = page->providers().get<SessionController>()->actor();
    // Noted before the dialogs open, so that a slow answer does not alter whether the kitchen may
    // still be cooking.
    const qint64 now = page->providers().get<Clock>()->seconds();
    if (restaurant.canCancel() && !co_await requirePin(page, PinAction::CancelBill))
        co_return;
    // No reason given means the dialog was closed, and the bill stays.
    const auto reason = co_await askForm<QString>(page, "CancelBillDialog", new CancelBillForm(bill.number));
    if (!reason)
        co_return;
    std::optional<QString> approval;
    // Assigns inside the condition: an approval that is not granted stops here, and one that is
    // granted goes on to cancel(). Users who may cancel skip this and pass an empty approval.
    if (!restaurant.canCancel() && !(approval = co_await askManagerApproval(page, ApprovalAct::CancelBill, restaurant.id)))
        co_return;
    co_await billing->cancel(restaurant, bill, approval, actor, *reason);
    if (!page)
        co_return;
    showToast(page, bill.number + " cancelled", ToastKind::Success);
    const Confirmation slips{.title = "Tell the kitchen?", .message = cancelSlipMessage(bill), .confirmLabel = "Print slip", .cancel = "Not now"};
    // Tested from left to right: the question appears only if the kitchen may still be cooking,
    // and the page is checked again after it, because pagePrintHost() needs it.
    if (kitchenMayCook(bill, now) && co_await askToConfirm(page, slips) && page)
        co_await prints->printKots(restaurant, kotSlipsOf(bill, true), pagePrintHost(page));
}
