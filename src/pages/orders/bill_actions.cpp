// What can be done with a saved bill. A command works on the bill as it was when it was asked for; the services go on from what
// is stored by then.
#include "core/clock.h"
#include "core/errors/errors.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/billed_twice.h"
#include "features/auth/session_controller.h"
#include "features/printing/print_actions.h"
#include "features/selling/bill_booking.h"
#include "features/selling/bill_flow.h"
#include "features/selling/billing_service.h"
#include "features/selling/saved_bill_slips.h"
#include "features/selling/table_bills.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/orders/bill_controller.h"
#include "pages/orders/bill_payment.h"
#include "pages/orders/bill_questions.h"
#include "pages/orders/bill_sharing.h"
#include "pages/security/pin_questions.h"

// Hands the command copies of the restaurant and the bill, which live in its coroutine while the
// page moves on. A second command is refused while m_busy is set.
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
    // The lambda captures nothing: its parameters are kept in the coroutine, whereas captures
    // would be gone with the lambda at the first wait.
    if (bill() && restaurant())
        launch([](auto printing, Restaurant restaurant, Bill bill, auto host) -> Task<> {
            co_await printing->printBill(std::move(restaurant), std::move(bill), std::move(host), PrintActions::Reprint);
        }(providers().get<PrintActions>(), *restaurant(), *bill(), pagePrintHost(this)));
}

void BillController::printKots()
{
    if (bill() && restaurant())
        launch(providers().get<PrintActions>()->printKots(*restaurant(), kotSlipsOf(seated(), isCancelled()), pagePrintHost(this)));
}

void BillController::showEdits()
{
    // The answer is not used, as the dialog only shows the edits. The page goes in as a parameter,
    // so it outlives this call as a QPointer.
    const auto ask = [](QPointer<BillController> page, BillEditsForm *form) -> Task<> { co_await askForm<bool>(page, "BillEditsDialog", form); };
    if (bill())
        launch(ask(this, new BillEditsForm(*bill(), edited(), [this](const QString &id) { return accountName(id); }, [this](qint64 paise) { return money(paise); })));
}

void BillController::shareTracking()
{
    const Delivery *delivery = m_deliveries->find(m_billId);
    // The delivery is looked into only once there is a link and a restaurant.
    if (const auto link = trackingLink(); link && restaurant())
        messageCustomer(this, delivery->customerPhone, "Your order " + delivery->label() + " from " + restaurant()->name + ": follow it here " + *link);
}

Task<> BillController::shareNow(QPointer<BillController> page, Restaurant restaurant, Bill bill)
{
    const auto busy = during(page, &BillController::m_busy);
    co_await shareBill(page, std::move(restaurant), std::move(bill));
}

Task<> BillController::choosePaperNow(QPointer<BillController> page, Restaurant, Bill)
{
    // The page may be closed while the PIN is asked for, so it is tested again before the signal.
    if (co_await requirePin(page, PinAction::Reprint) && page)
        emit page->papersAsked();
}

Task<> BillController::editNow(QPointer<BillController> page, Restaurant, Bill bill)
{
    // Nothing is changed here: the bill travels in the signal, for whoever opens it for editing.
    if (co_await requirePin(page, PinAction::EditBill) && page)
        emit page->editing(QVariant::fromValue(BillStart{.mode = EditBill{std::move(bill)}}));
}

Task<> BillController::takePaymentNow(QPointer<BillController> page, Restaurant restaurant, Bill bill)
{
    const auto busy = during(page, &BillController::m_busy);
    co_await takeBillPayment(page, std::move(restaurant), std::move(bill));
}

// Cancels in a fixed order: permission, a look at the money due back, the reason, a manager's
// approval if needed, a fresh look at the stored bill, and only then the cancelling. Leaving a
// question unanswered before that ends it with nothing cancelled.
Task<> BillController::cancelNow(QPointer<BillController> page, Restaurant restaurant, Bill bill)
{
    const auto busy = during(page, &BillController::m_busy);
    const auto billing = page->providers().get<BillingService>();
    const auto prints = page->providers().get<PrintActions>();
    const Actor actor = page->providers().get<SessionController>()->actor();
    const auto database = page->providers().get<SessionDatabase>();
    const auto clock = page->providers().get<Clock>();
    // Taken before the questions, so time spent answering them does not count when
    // kitchenMayCook() decides.
    const qint64 now = clock->seconds();
    // Those who may cancel give their PIN here; the others need a manager's approval further down.
    if (restaurant.canCancel() && !co_await requirePin(page, PinAction::CancelBill))
        co_return;
    const auto read = [desk = Desk(restaurant, actor, *clock), bill](Tx &tx) { return givenBackFor(tx, desk, bill); };
    const Payments due = co_await database->transaction(read);
    if (!page)
        co_return;
    // Read while the page is known to exist, because the dialogs that follow may outlast it.
    Bill toStop = page->seated();
    // Reaches through the page for names and amounts, so it may be called only right after the
    // page was tested.
    const auto told = [&page, &bill](const Payments &money) {
        return givingBack(money, bill, [&page](const QString &id) { return page->accountName(id); }, [&page](qint64 paise) { return page->money(paise); });
    };
    // Shows what would be given back as of now; the toast at the end tells what cancel() really
    // returned.
    const auto reason = co_await askForm<QString>(page, "CancelBillDialog", new CancelBillForm(bill.number, told(due)));
    if (!reason)
        co_return;
    std::optional<QString> approval;
    // Approval stays empty for those who may cancel themselves, and goes to cancel() that way.
    if (!restaurant.canCancel() && !(approval = co_await askManagerApproval(page, ApprovalAct::CancelBill, restaurant.id)))
        co_return;
    // Reads again after the dialogs, since the bill may have changed while they were open.
    // Throwing here stops before anything is cancelled.
    const auto find = [id = restaurant.id, bill](Tx &tx) {
        const auto stored = storedBill(tx, id, bill.id);         // nobody has approved what a colleague did while they were asked
        if (const QString change = stored ? changedMeanwhile(*stored, bill) : QString(); !change.isEmpty())
            throw ValidationException(change + " Look at it again before you cancel it.");
        return std::pair(tableOfBill(tx, id, bill), otherBillOf(tx, id, bill));
    };
    const auto [table, other] = co_await database->transaction(find);
    // If every dish is on the other bill too, no lines remain and the kitchen is not asked about.
    if (other)                               // its guests still wait for what they have paid there
        toStop.lines = linesNotOn(*other, bill);
    const Payments back = co_await billing->cancel(restaurant, bill, approval, actor, *reason);
    if (!page)
        co_return;
    showToast(page, bill.number + " cancelled" + told(back) + table.told("Its dishes"), ToastKind::Success);
    const Confirmation question{.title = "Tell the kitchen?", .message = cancelSlipMessage(bill), .confirmLabel = "Print slip", .cancel = "Not now"};
    // The question comes after the plain tests, so nobody is asked about a slip that would not be
    // printed. The page is tested last, as it may close during the question.
    if (!toStop.lines.isEmpty() && !table.isDueAgain() && kitchenMayCook(bill, now) && co_await askToConfirm(page, question) && page)
        co_await prints->printKots(restaurant, kotSlipsOf(toStop, true), pagePrintHost(page));
}
