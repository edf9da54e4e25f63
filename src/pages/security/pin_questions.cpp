/*
 * Asks for PINs in dialogs and hands the result to the coroutine that waits for it. The free
 * functions open a form through askForm and go on once it gives an answer or comes back empty. The
 * approval form sends its PIN to SecurityRepository and shows an error when that is refused; the
 * new PIN form compares two entries before it stores one. Both forms run their request as a
 * coroutine that holds them by QPointer and looks again after the wait whether they still exist.
 */
#include "pages/security/pin_questions.h"
#include "core/widgets/qml_type.h"
#include "features/security/app_lock_controller.h"
#include "features/security/security_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"

Q_DECLARE_METATYPE(Approval)

Task<bool> askMyPin(const QObject *page, QString message)
{
    // Fetched before the wait, as the page may be gone by the time the dialog comes back.
    const auto lock = providersOf(page).get<AppLockController>();
    // A dialog that comes back empty counts as not right, so the caller gets false.
    const bool isRight = (co_await askForm<bool>(page, "PinDialog", new PinForm(std::move(message)))).value_or(false);
    if (isRight)
        lock->pinTyped();
    co_return isRight;
}

Task<bool> requirePin(const QObject *page, PinAction action)
{
    Providers &providers = providersOf(page);
    // Where the interface is not touch, the answer is true without asking the lock.
    if (!providers.get<UserInterface>()->isTouch() || !providers.get<AppLockController>()->needsPin(action))
        co_return true;
    co_return co_await askMyPin(page, QStringLiteral("Type your PIN to %1.").arg(infoOf(action).purpose));
}

Task<bool> askBeforePinChange(const QObject *page)
{
    if (!providersOf(page).get<AppLockController>()->needsAnyPin())
        co_return true;
    co_return co_await askMyPin(page, "Type your PIN to change your PIN settings.");
}

Task<std::optional<QString>> askManagerApproval(const QObject *page, ApprovalAct act, QString restaurantId)
{
    // Only the toast needs the page: the approval's id is returned even if the page has gone
    // meanwhile.
    const QPointer<const QObject> here(page);
    const auto approval = co_await askForm<Approval>(page, "ApprovalDialog", new ApprovalForm(act, std::move(restaurantId)));
    if (!approval)
        co_return std::nullopt;
    if (here)
        showToast(here, "Approved by " + approval->name, ToastKind::Success);
    co_return approval->id;
}

QString ApprovalForm::message() const
{
    const char *what = m_act == ApprovalAct::CancelBill ? "Cancelling a bill" : m_act == ApprovalAct::ChangeKot ? "Changing a KOT the kitchen has" : "Cancelling a table order";
    return QString::fromUtf8(what) + " needs the owner or a manager. Ask them to type their PIN.";
}

void ApprovalForm::typing()
{
    m_error.clear();                         // the advice stays: nothing moves while they type
    emit changed();
}

void ApprovalForm::approve(const QString &pin)
{
    // Fewer than 4 digits are ignored without a message, and so is a second try while one is under
    // way.
    if (!m_busy && pin.size() >= 4)
        launch(check(this, pin));
}

Task<> ApprovalForm::check(QPointer<ApprovalForm> self, QString pin)
{
    // Indexed by the number of the ApprovalAct, so the order must follow the enum: CancelBill is 0
    // and gives "void", ChangeKot is 1 and gives "kot".
    static constexpr const char *acts[] = {"void", "kot", "cancel"};
    self->m_error.clear();
    const auto busy = during(self, &ApprovalForm::m_busy);
    const auto security = self->providers().get<SecurityRepository>();
    const QString offline = QStringLiteral("Approving needs the internet.");
    // Kept in locals until the form is known to exist still. An empty advice also wipes what an
    // earlier try left.
    QString error, advice;
    try {
        const Approval approval = co_await security->approve(self->m_restaurantId, acts[int(self->m_act)], pin);
        if (self)
            emit self->answered(QVariant::fromValue(approval));
        co_return;
    } catch (const SessionOver &) {
        co_return;
    } catch (const ApiException &refusal) {
        error = refusal.message;
        if (refusal.code == u"pin-wrong")    // perhaps there is none yet
            advice = QStringLiteral("Owners and managers set theirs on their own device: More → My PIN (on a PC: Settings → My PIN and lock).");
    } catch (const NetworkException &failure) {
        error = failure.message;
        advice = offline;
    } catch (const TimeoutAppException &failure) {
        error = failure.message;
        advice = offline;
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    if (!self)
        co_return;
    self->m_error = error;
    self->m_advice = advice;
    emit self->refused();
}

QString NewPinForm::title() const
{
    return isConfirming() ? "Type it again" : m_replaces ? "Choose a new PIN" : "Choose a PIN";
}

QString NewPinForm::hint() const
{
    return isConfirming() ? QStringLiteral("The same %1 digits, to be sure.").arg(m_first.size()) : "4 to 6 digits that only you know.";
}

int NewPinForm::dots() const
{
    // While confirming, one dot for each digit of the first entry. Before that at least 4: 2 typed
    // digits show 4 dots, 5 show 5.
    return isConfirming() ? int(m_first.size()) : std::max(4, typed());
}

void NewPinForm::type(const QString &digit)
{
    if (m_busy || m_digits.size() == 6)
        return;
    m_digits += digit;
    m_message.clear();
    emit changed();
    // The second entry sends itself once it is as long as the first. The first cannot, since it
    // may have 4, 5 or 6 digits.
    if (isConfirming() && m_digits.size() == m_first.size())
        next();
}

void NewPinForm::backspace()
{
    if (!m_busy)
        m_digits.chop(1);
    emit changed();
}

void NewPinForm::clear()
{
    if (!m_busy)
        m_digits.clear();
    emit changed();
}

void NewPinForm::next()
{
    if (m_busy || m_digits.size() < 4)
        return;
    if (!isConfirming()) {
        if (isWeakPin(m_digits))
            return fail("Too easy to guess. Avoid 1111 or 1234.", false);
        // Moves the digits over and leaves m_digits empty for the second entry. A filled m_first
        // is what turns isConfirming() on.
        m_first = std::exchange(m_digits, {});
        emit changed();
    } else if (m_digits == m_first) {
        launch(store(this));
    } else {
        fail("The two PINs are different. Start again.", true);
    }
}

Task<> NewPinForm::store(QPointer<NewPinForm> self)
{
    const auto busy = during(self, &NewPinForm::m_busy);
    const auto security = self->providers().get<SecurityRepository>();
    QString error;
    try {
        co_await security->setPin(self->m_restaurantId, self->m_digits);
        if (self)
            emit self->answered(true);
        co_return;
    } catch (const SessionOver &) {
        co_return;
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    if (self)
        self->fail(error, true);
}

// The typed digits go in either case; startsAgain also drops the first entry, which ends the
// confirming. The message stays until another digit is typed.
void NewPinForm::fail(const QString &message, bool startsAgain)
{
    m_message = message;
    m_digits.clear();
    if (startsAgain)
        m_first.clear();
    emit changed();
    emit missed();
}

TILLORA_QML_TYPE("Tillora.Pages", PinForm)
TILLORA_QML_TYPE("Tillora.Pages", ApprovalForm)
TILLORA_QML_TYPE("Tillora.Pages", NewPinForm)
#include "moc_pin_questions.cpp"
