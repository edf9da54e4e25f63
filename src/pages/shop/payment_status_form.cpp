/*
 * Follows one payment on a sheet: a phase, a countdown in seconds, and the texts that come from
 * both. A timer calls tick() once a second, tick() launches check() now and then, and the server's
 * answer moves the phase through succeed() or show(). Confirming turns into Waiting when its time
 * is up, and Waiting repeats in rounds until an answer comes or the person leaves. act() and
 * leave() end the sheet by emitting answered().
 */
#include "pages/shop/payment_status_form.h"
#include "core/widgets/qml_type.h"
#include "features/shop/shop.h"

TILLORA_QML_TYPE("Tillora.Pages", PaymentStatusForm)

using namespace std::chrono_literals;

static constexpr int confirmingTime = 60, waitingTime = 30;      // seconds

PaymentStatusForm::PaymentStatusForm(ShopPayments::Start start, QString failure) : m_start(std::move(start)), m_failure(std::move(failure))
{
    connect(&m_second, &QTimer::timeout, this, &PaymentStatusForm::tick);
}

void PaymentStatusForm::start()
{
    // An order already known to be paid needs no countdown and no question to the server.
    if (m_start.paid)
        return succeed(*m_start.paid);
    if (m_failure.isEmpty())
        show(Confirming, confirmingTime);
    else
        show(Failed);
    // Asked even when the page could not be opened. In the Failed phase check() takes nothing but
    // a paid order, so the failure stays on show otherwise.
    launch(check(this));
}

void PaymentStatusForm::show(Phase phase, int seconds)
{
    m_phase = phase;
    m_remaining = seconds;
    // part() divides by this, so phases shown without seconds keep a total of 1 and not 0.
    m_total = std::max(1, seconds);
    if (seconds > 0)
        m_second.start(1s);
    else
        m_second.stop();
    emit changed();
}

void PaymentStatusForm::tick()
{
    m_remaining = std::max(0, m_remaining - 1);
    // In Confirming, of 60 seconds, a check goes out at 57, 54 and so on down to 3 left; at 0 the
    // phase changes instead. In Waiting one goes out when the 30 seconds have run down.
    if (m_phase == Confirming && m_remaining == 0)
        show(Waiting, waitingTime);
    else if (m_phase == Confirming ? (m_total - m_remaining) % 3 == 0 : m_remaining == 0)
        launch(check(this));
    if (m_phase == Waiting && m_remaining == 0)
        m_remaining = m_total;
    emit changed();
}

// A check that fails is no answer: the next one asks again.
Task<> PaymentStatusForm::check(QPointer<PaymentStatusForm> self)
{
    // One check at a time: a tick or a tap that comes during a slow request starts no second one.
    if (self->m_checking || self->m_phase == Success)
        co_return;
    std::optional<ShopConfirmation> now;
    const auto checking = during(self, &PaymentStatusForm::m_checking);
    const auto shop = self->providers().get<ShopRepository>();
    try {
        now = co_await shop->confirm(self->m_start.checkout.id);
    } catch (const AppException &) {
    } catch (const JsonProblem &problem) {
        qWarning("A payment of the shop: %s", problem.what());
    }
    // The sheet may be gone by the time the answer is here, and a caught failure leaves `now`
    // empty.
    if (!self || !now)
        co_return;
    // A paid order counts in any phase that gets here, since money can arrive after a failure was
    // shown. Failed and cancelled count just while the sheet waits, and any other status leaves
    // the phase to the next check.
    const bool waits = self->m_phase == Confirming || self->m_phase == Waiting;
    if (now->paid)
        self->succeed(now->order);
    else if (waits && now->order.payStatus == u"failed")
        self->show(Failed);
    else if (waits && now->order.payStatus == u"cancelled")
        self->show(Cancelled);
}

void PaymentStatusForm::succeed(const ShopOrder &order)
{
    // Set before show(), because number(), amount() and act() read the order from here.
    m_start.paid = order;
    providers().get<ShopCart>()->takePaid(order.goods());
    ::launch("The shop", providers().get<Shop>()->refresh());
    show(Success);
}

QString PaymentStatusForm::title() const
{
    switch (m_phase) {
    case Confirming: return QStringLiteral("Confirming your payment");
    case Waiting:    return QStringLiteral("Waiting for your bank");
    case Success:    return QStringLiteral("Payment successful");
    case Failed:     return QStringLiteral("Payment failed");
    case Cancelled:  break;
    }
    return QStringLiteral("Payment cancelled");
}

QString PaymentStatusForm::text() const
{
    switch (m_phase) {
    case Confirming: return QStringLiteral("Checking with Cashfree. Please keep the app open.");
    case Waiting:    return QStringLiteral("UPI and card payments can take a few minutes. If money was taken, your order is placed by itself. Please don’t pay again.");
    case Success:    return QStringLiteral("Your order is placed. We have sent the details on WhatsApp and will tell you when it ships.");
    case Failed:     return (m_failure.isEmpty() ? QStringLiteral("Cashfree could not complete the payment.") : m_failure)
                          + QStringLiteral(" If money left your account, your order is placed by itself within a few minutes, or the money comes back to you.");
    case Cancelled:  break;
    }
    return QStringLiteral("You left the payment page before it finished.");
}

QString PaymentStatusForm::wait() const
{
    if (m_phase == Confirming)
        return QStringLiteral("This takes a few seconds");
    return m_phase != Waiting ? QString() : m_checking ? QStringLiteral("Checking…") : "Checking again in " + clock();
}

QString PaymentStatusForm::clock() const
{
    // 18 seconds give "0:18", and 60 give "1:00".
    return QStringLiteral("%1:%2").arg(m_remaining / 60).arg(m_remaining % 60, 2, 10, QLatin1Char('0'));
}

QString PaymentStatusForm::amount() const
{
    return shopRupees(m_start.paid ? m_start.paid->sums.total : m_start.checkout.total);
}

QString PaymentStatusForm::action() const
{
    switch (m_phase) {
    case Confirming: return {};
    case Waiting:    return m_checking ? QStringLiteral("Checking…") : QStringLiteral("Check now");
    case Success:    return QStringLiteral("View my order");
    case Failed:
    case Cancelled:  break;
    }
    return QStringLiteral("Try again");
}

QString PaymentStatusForm::other() const
{
    return m_phase == Waiting ? QStringLiteral("I’ll check later") : m_phase == Failed || m_phase == Cancelled ? QStringLiteral("Close") : QString();
}

void PaymentStatusForm::act()
{
    if (m_phase == Waiting) {
        // Starts the round anew, so that the next check of the timer is a whole round away from
        // this one.
        m_remaining = m_total;
        launch(check(this));
    } else if (m_phase == Success) {
        emit answered(QVariant::fromValue(PaymentEnd{.paid = m_start.paid}));
    } else if (m_phase != Confirming) {
        emit answered(QVariant::fromValue(PaymentEnd{.tryAgain = true}));
    }
}

void PaymentStatusForm::leave()
{
    // Leaving after success still answers with the paid order, so the caller learns of it. An
    // empty answer means neither paid nor to be tried again.
    if (m_phase == Success)
        act();
    else if (m_phase != Confirming)
        emit answered({});
}

#include "moc_payment_status_form.cpp"
