// How the counter answers what its open bill asks.
#include "features/selling/bill_flow.h"
#include "pages/counter/cart_questions.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/dialogs/dialogs.h"
#include "pages/security/pin_questions.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/counter/counter_controller.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/delivery/prepaid_form.h"
#include "pages/orders/bill_sharing.h"
#include "pages/shell/user_interface.h"
#include <QQuickItem>

void CounterController::toast(BillToast kind, QString text)
{
    // Kinds other than success and error are shown as plain information.
    const ToastKind shown = kind == BillToast::Success ? ToastKind::Success : kind == BillToast::Error ? ToastKind::Error : ToastKind::Info;
    showToast(this, text, shown);
}

void CounterController::undoToast(QString text, std::function<void()> undo)
{
    // The bill goes along with its undo, as the page may have another one open when the undo is
    // used.
    offerUndo(this, m_flow->shared_from_this(), text, std::move(undo));
}

void CounterController::saved(QString text, Bill bill)
{
    // The offer to send the bill carries the text itself. The plain toast is only for when no
    // offer was made, so the person doesn't read it twice.
    if (!offerToSend(this, m_flow->restaurant(), bill, text))
        toast(BillToast::Success, text);
}

// Many pages are left once their bill is paid. What holds them stays, and somebody is there to try again.
std::shared_ptr<PrintHost> CounterController::printing()
{
    // The controller has to be a direct child of a visual item, as the result of the cast is used
    // at once. That item is the page, and its parentItem() is what stays.
    return pagePrintHost(qobject_cast<QQuickItem *>(parent())->parentItem());
}

Task<bool> CounterController::ask(BillQuestion question)
{
    endUndo(this);                           // the person answers for what is on the bill now
    const bool destroys = question.kind == BillAsk::ClearCart || question.kind == BillAsk::CancelOrder;
    co_return co_await askToConfirm(this, {.title = question.title, .message = question.message, .confirmLabel = question.confirm,
                                         .cancel = question.cancel, .danger = destroys});
}

Task<std::optional<HoldOrDiscard>> CounterController::holdOrDiscard()
{
    // There are three outcomes: true holds the cart, false discards it, and a closed dialog gives
    // nullopt, which must not be taken for a discard.
    const auto answer = co_await askForm<bool>(this, "LeaveDialog", new DialogForm);
    co_return answer ? std::optional(*answer ? HoldOrDiscard::Hold : HoldOrDiscard::Discard) : std::nullopt;
}

Task<std::optional<QString>> CounterController::pickTable()
{
    // On a phone or tablet an order begun as dine-in ends with the question: there is nothing on it yet.
    const bool isNeeded = m_flow->fromCounter() && providers().get<UserInterface>()->isTouch();
    const QPointer<CounterController> page(this);
    const auto table = co_await askTable(this, m_restaurantId, {.isNeeded = isNeeded});
    // Queued, so that the bill gets its empty answer before left() can take the page away. With
    // dishes on the cart the page stays.
    if (page && !table && isNeeded && m_flow->cart().isEmpty())
        QMetaObject::invokeMethod(this, &CounterController::left, Qt::QueuedConnection);
    co_return table;
}

bool CounterController::asksDeliveryVia() const
{
    return providers().get<UserInterface>()->isTouch();
}

Task<> CounterController::askDeliveryVia()
{
    const QPointer<CounterController> page(this);
    // A reference into the cart, read before the wait begins. The cart may change while the
    // question is open, so it isn't to be used after that.
    const auto &app = m_flow->cart().platform;
    const auto way = co_await askDeliveryWay(this, m_flow->restaurant(), app ? app->id : QString());
    if (!page || !way)
        co_return;
    // The answer is one string: "+abc" sets up the app abc, "abc" picks it, and an empty one picks
    // no app. nullopt, a closed question, has returned above.
    if (way->startsWith('+'))
        m_cart.setUpPlatform(way->mid(1));
    else
        m_cart.pickPlatform(*way);
    // Without an app the restaurant delivers itself and needs to know to whom. This comes after
    // the platform is cleared.
    if (way->isEmpty())
        co_await m_flow->deliveryCustomer(true);
}

Task<> CounterController::showPrepaidSheet(Bill bill)
{
    co_await showPrepaid(this, m_flow->restaurant(), std::move(bill));
}

Task<std::optional<BillLine>> CounterController::dishPrompter(Dish dish, Restaurant restaurant, std::optional<double> weighed)
{
    co_return co_await askDish(this, std::move(dish), std::move(restaurant), weighed);
}

Task<std::optional<QuickDish>> CounterController::quickDishSheet(QuickDishRequest request)
{
    co_return co_await askQuickDish(this, std::move(request));
}

Task<std::optional<CustomerChoice>> CounterController::customerPicker(CustomerRequest request)
{
    const auto &customer = m_flow->cart().customer;
    co_return co_await askCustomer(this, m_flow->restaurant(), std::move(request), customer ? customer->id : QString());
}

Task<std::optional<PaymentResult>> CounterController::paySheet(PaymentRequest request)
{
    // An undo during payment would change the bill under the sum that is being asked for.
    endUndo(this);
    co_return co_await askPayment(this, std::move(request), m_flow->shared_from_this());
}

// The person has the right, and this computer guards it with no PIN of their own.
[[clang::coro_wrapper]] Task<bool> CounterController::requireKotPin()
{
    // This is a plain function that hands on another's task, so the undo ends at the call itself,
    // before the PIN is asked for.
    endUndo(this);
    return requirePin(this, PinAction::KotEdit);
}

[[clang::coro_wrapper]] Task<std::optional<QString>> CounterController::askKotApproval()
{
    endUndo(this);
    return askManagerApproval(this, ApprovalAct::ChangeKot, m_restaurantId);
}
