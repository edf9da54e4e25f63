/*
 * Turns what happens to a bill at the counter into one DisplayState, keeps it in m_shown and hands
 * it whole to the DisplayLink. The stage of m_shown decides what may replace it: a payment holds
 * back changes of the cart, and thanks give way to the next filled cart or to the timer. m_open
 * remembers the bill to return to, m_other one that is paid in its place. Changed settings start
 * or stop the link and a changed session renames the restaurant; while m_isOn is false, carts and
 * payments are not shown.
 */
#include "features/hardware/customer_display.h"
#include "core/async/async.h"
#include "features/auth/session_controller.h"
#include <QCoreApplication>

using namespace std::chrono_literals;

std::shared_ptr<CustomerDisplay> CustomerDisplay::build(Providers &providers)
{
    return std::make_shared<CustomerDisplay>(hardwareSettingsProvider(providers), providers.get<SessionController>(), *providers.get<DisplayProgram>());
}

CustomerDisplay::CustomerDisplay(std::shared_ptr<Live<HardwareSettings>> settings, std::shared_ptr<SessionController> session, DisplayProgram program)
    : m_liveSettings(std::move(settings)), m_session(std::move(session)), m_link(std::make_shared<DisplayLink>(std::move(program)))
{
    m_thanks.setSingleShot(true);
    connect(&m_thanks, &QTimer::timeout, this, &CustomerDisplay::goBack);
    connect(m_link.get(), &DisplayLink::changed, this, &CustomerDisplay::changed);
    connect(m_liveSettings.get(), &LiveBase::changed, this, &CustomerDisplay::configure);
    connect(m_session.get(), &SessionController::changed, this, &CustomerDisplay::follow);
    // Goes first so that configure() builds its first idle screen with the restaurant's name.
    follow();
    configure();
}

void CustomerDisplay::configure()
{
    m_settings = m_liveSettings->valueOr({});
    const bool isWanted = m_settings.display && !m_isOver;
    // The old value is kept for comparison, so the link starts or stops only when the switch
    // changes and not on each edit of the settings.
    const bool wasOn = std::exchange(m_isOn, isWanted);
    if (!isWanted)
        m_open.reset();
    if (m_shown.stage == DisplayStage::Idle || !isWanted)
        idle();                              // the welcome line may be another
    if (isWanted && !wasOn)
        m_link->start();
    else if (wasOn && !isWanted)
        launch("Closing the customer display", m_link->stop());
}

void CustomerDisplay::follow()
{
    const SignedIn *now = m_session->whoIsSignedIn();
    // exchange() returns the old name, which is then compared with the new one in m_name. While
    // nobody is signed in the last name stays.
    if (!now || std::exchange(m_name, now->activeRestaurant().name) == m_name)
        return;
    if (m_shown.stage == DisplayStage::Idle)
        idle();
}

void CustomerDisplay::reopen()
{
    if (m_isOn)
        m_link->start();
}

// Not a coroutine itself, so both flags are set at the call. m_isOver keeps a later configure()
// from starting the link again, and the cleared m_isOn keeps it from stopping the link twice.
[[clang::coro_wrapper]] Task<> CustomerDisplay::shutdown()
{
    m_isOver = true;
    m_isOn = false;
    return m_link->stop();
}

void CustomerDisplay::show(DisplayState state)
{
    m_shown = std::move(state);
    m_link->show(m_shown);
}

void CustomerDisplay::idle()
{
    const QString message = m_settings.displayMessage.trimmed();
    m_thanks.stop();
    show({.name = m_name, .message = message.isEmpty() ? QStringLiteral("Welcome") : message});
}

// An empty bill forgets m_open but leaves thanks standing. A filled one is remembered even during
// a payment, though it is drawn only once goBack() runs.
void CustomerDisplay::cart(const DisplayState &bill)
{
    if (!m_isOn)
        return;
    const bool isNew = bill.lines.isEmpty();         // nothing is on it yet: whoever has just paid is still thanked
    m_open = isNew ? std::nullopt : std::optional(bill);
    if (m_shown.stage == DisplayStage::Pay && !isNew)
        return;
    if (!isNew || m_shown.stage != DisplayStage::Done)
        goBack();
}

void CustomerDisplay::paysOther(const DisplayState &bill)
{
    m_other = bill;
}

// Ends a payment or the thanks. The timer is stopped here too, or it could fire later and wipe out
// a newer screen.
void CustomerDisplay::goBack()
{
    m_other.reset();
    m_thanks.stop();
    if (m_open)
        show(*m_open);
    else
        idle();
}

void CustomerDisplay::leave(const DisplayState &bill)
{
    if (m_open != bill)
        return;                              // they read of another one
    m_open.reset();
    if (m_isOn && m_shown.stage != DisplayStage::Done)
        idle();
}

void CustomerDisplay::payment(const DisplayPayment &payment, const QString &symbol)
{
    if (!m_isOn)
        return;
    m_thanks.stop();
    const std::optional<DisplayState> &bill = m_other ? m_other : m_open;
    // While a payment is on the screen each call builds on what is shown, so the lines stay and
    // only the payment's fields change. The first call takes m_other, else m_open, else a blank
    // bill.
    DisplayState state = m_shown.stage == DisplayStage::Pay ? m_shown : bill.value_or(DisplayState{.name = m_name, .symbol = symbol});
    const bool showsQr = m_settings.displayQr && !payment.upiLink.isEmpty();
    state.stage = DisplayStage::Pay;
    state.total = payment.total;
    state.tip = std::max(payment.tip, qint64(0));
    state.upiLink = showsQr ? std::optional(payment.upiLink) : std::nullopt;
    state.upiId = showsQr ? std::optional(payment.upiId) : std::nullopt;
    state.received = payment.received;
    // 50000 received for a total of 45000 and a tip of 2000 gives 3000. Too little, or nothing
    // typed yet, gives 0.
    state.change = std::max(payment.received.value_or(0) - payment.total - state.tip, qint64(0));
    show(std::move(state));
}

void CustomerDisplay::paymentCancelled()
{
    if (m_isOn && m_shown.stage == DisplayStage::Pay)
        goBack();
    // Also without a payment on the screen: paysOther() may have come alone, and its bill would
    // otherwise be taken for the next payment.
    m_other.reset();
}

void CustomerDisplay::paid(const QString &number, std::optional<qint64> received, const QString &symbol, qint64 total)
{
    if (!m_isOn)
        return;
    m_other.reset();
    // The tip is already in this total, unlike in payment(), so it must not be subtracted again.
    const qint64 change = std::max(received.value_or(0) - total, qint64(0));
    show({.stage = DisplayStage::Done, .name = m_name, .symbol = symbol, .total = total, .received = received, .change = change, .number = number});
    // Guests with change to collect get the longer time. m_open is left alone, so a bill that was
    // still open beside the paid one comes back afterwards.
    m_thanks.start(change > 0 ? 20s : 8s);
}

#include "moc_customer_display.cpp"
