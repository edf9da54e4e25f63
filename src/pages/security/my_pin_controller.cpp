/*
 * Sets, replaces and removes the PIN, and edits the policy that says what it guards. The policy
 * belongs to the app lock; this controller reads it afresh for each property and is told of
 * changes by the lock's signal. Setting or removing the PIN goes to the repository first, and the
 * lock is reloaded afterwards so that it follows. Those steps, and policy changes that guard less,
 * first go through askBeforePinChange. The coroutines keep their own hold on the lock, since the
 * page may close while they wait.
 */
#include "pages/security/my_pin_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/security/app_lock_controller.h"
#include "features/security/security_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/security/pin_questions.h"
#include "pages/widgets/choices.h"

void MyPinController::start()
{
    m_lock = providers().get<AppLockController>();
    m_security = providers().get<SecurityRepository>();
    // Connected before the first update, so that no change of the lock falls between the two.
    connect(m_lock.get(), &AppLockController::changed, this, &MyPinController::update);
    followRestaurant();
    update();
}

bool MyPinController::isSet() const
{
    // The lock is missing until start has run; the page then counts as having no PIN.
    return m_lock && m_lock->policy().isSet;
}

bool MyPinController::appLock() const
{
    // isSet comes first because it also makes sure that m_lock exists. Without a PIN the lock
    // counts as off, whatever the policy says.
    return isSet() && m_lock->policy().appLock;
}

int MyPinController::lockAfter() const
{
    return m_lock ? int(m_lock->policy().lockAfter) : 0;
}

QVariantList MyPinController::lockAfters() const
{
    return choices(::lockAfters, &lockAfterLabel);
}

QList<PinAction> MyPinController::guardable() const
{
    QList<PinAction> actions;
    // What can be guarded depends on the restaurant, so the list is empty while none is known.
    const Restaurant *now = m_lock ? restaurant() : nullptr;
    for (const PinActionInfo &info : pinActions)
        if (now && canGuard(info.action, *now))
            actions << info.action;
    return actions;
}

QString MyPinController::whenForgotten() const
{
    const SignedIn *signedIn = m_lock ? providers().get<SessionController>()->whoIsSignedIn() : nullptr;
    // Staff are told to get the code before they sign out, because they need it to come back in.
    return signedIn && signedIn->account.isStaffOnly()
               ? QStringLiteral("Forgot it? Ask the owner for a new join code first. Then tap Forgot PIN on the lock screen to sign out, sign in with the code, and set a new PIN here.")
               : QStringLiteral("Forgot it? Tap Forgot PIN on the lock screen to sign out, sign in again, then set a new PIN here.");
}

QStringList MyPinController::facts() const
{
    if (!isSet())
        return {};
    // Indexed by the number of the LockAfter value, so the order and the count must follow that
    // enum: 2 gives the text for 5 minutes.
    static constexpr const char *locks[] = {"Locks every time it opens", "Locks after a minute away", "Locks after 5 minutes away", "Locks after 15 minutes away"};
    const auto isGuarded = [this](PinAction action) { return m_lock->policy().protects(action); };
    const QList<PinAction> actions = guardable();
    // Counted among the actions that can be guarded here, so one that the policy names but this
    // restaurant does not offer is left out.
    const auto guarded = std::ranges::count_if(actions, isGuarded);
    QStringList facts{appLock() ? locks[lockAfter()] : "App lock is off",
                      guarded == 0 ? "No actions ask for it" : guarded == 1 ? "1 action asks for it" : QString::number(guarded) + " actions ask for it"};
    if (approves())
        facts << "Approves staff cancels";
    return facts;
}

QVariantList MyPinController::groups() const
{
    QVariantList groups;
    const QList<PinAction> all = guardable();
    for (size_t group = 0; group < pinActionGroups.size(); ++group) {
        QVariantList actions;
        for (const PinAction action : all) {
            const PinActionInfo &info = infoOf(action);
            if (info.group == int(group))
                actions << QVariantMap{{"action", int(action)}, {"icon", info.icon}, {"title", info.title}, {"help", info.help},
                                       {"guarded", m_lock->policy().actions.contains(action)}};
        }
        // A group with nothing to guard in this restaurant is dropped, label and all.
        if (!actions.isEmpty())
            groups << QVariantMap{{"label", pinActionGroups[group]}, {"actions", actions}};
    }
    return groups;
}

void MyPinController::typing()
{
    m_error.clear();
    emit changed();
}

void MyPinController::save(const QString &pin, const QString &again)
{
    // Too short a PIN or an empty repeat is ignored without a message, as the typing is not
    // finished.
    if (m_busy || pin.size() < 4 || again.isEmpty())
        return;
    m_error = pin == again ? QString() : QStringLiteral("The two PINs are different.");
    emit changed();
    if (m_error.isEmpty())
        launch(store(this, pin));
}

Task<> MyPinController::store(QPointer<MyPinController> self, QString pin)
{
    const auto security = self->m_security;
    const auto lock = self->m_lock;
    // m_busy is looked at again because it is not set while the question is open: two saves could
    // both have got this far, and the second must stop.
    if (!co_await askBeforePinChange(self) || !self || self->m_busy)
        co_return;
    const auto busy = during(self, &MyPinController::m_busy);
    QString error;
    try {
        co_await security->setPin(self->m_restaurantId, pin);
        // The lock hears that the PIN was just typed before it reloads the policy in which the new
        // PIN appears.
        lock->pinTyped();
        co_await lock->reload();
    } catch (const SessionOver &) {
        co_return;
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    // The PIN is stored by now and the lock knows it; what follows only concerns the page.
    if (!self)
        co_return;
    self->m_error = error;
    if (!error.isEmpty())
        co_return;
    emit self->saved();
    showToast(self, "PIN saved", ToastKind::Success);
}

void MyPinController::choose()
{
    launch(chooseNew(this));
}

Task<> MyPinController::chooseNew(QPointer<MyPinController> self)
{
    const auto lock = self->m_lock;
    // Noted before the reload, after which isSet would be true in both cases and the toast could
    // not tell a change from a first PIN.
    const bool replaces = self->isSet();
    if (!co_await askBeforePinChange(self) || !self)
        co_return;
    // A dialog closed without an answer gives no value and counts as not saved.
    if (!(co_await askForm<bool>(self, "NewPinDialog", new NewPinForm(self->m_restaurantId, replaces))).value_or(false))
        co_return;
    lock->pinTyped();
    co_await lock->reload();
    if (self)
        showToast(self, replaces ? "PIN changed" : "PIN saved", ToastKind::Success);
}

void MyPinController::remove(bool asksFirst)
{
    if (!m_busy)
        launch(erase(this, asksFirst));
}

// Asks up to twice: for leave to change the PIN, then, if asksFirst, whether the loss is meant.
// The page is marked busy after both, when the PIN is really being cleared.
Task<> MyPinController::erase(QPointer<MyPinController> self, bool asksFirst)
{
    const auto security = self->m_security;
    const auto lock = self->m_lock;
    if (!co_await askBeforePinChange(self) || !self)
        co_return;
    const QString loss = self->approves() ? "You will not be able to approve cancelled bills on a cashier’s phone, this device will stop locking, and nothing here will ask for a PIN."
                                          : "This device will stop locking, and nothing here will ask for a PIN.";
    const Confirmation question{.title = "Remove your PIN?", .message = loss, .confirmLabel = "Remove", .danger = true};
    // With asksFirst false the question is not put at all, but the page must still be there in
    // either case.
    if ((asksFirst && !co_await askToConfirm(self, question)) || !self)
        co_return;
    const auto busy = during(self, &MyPinController::m_busy);
    co_await security->clearPin(self->m_restaurantId);
    co_await lock->reload();
    if (self)
        showToast(self, "PIN removed", ToastKind::Success);
}

void MyPinController::setAppLock(bool on)
{
    // Switching the lock off guards less and so must be allowed first; switching it on need not
    // be.
    launch(change(this, !on, [on](PinPolicy &policy) { policy.appLock = on; }));
}

void MyPinController::setLockAfter(int after)
{
    const LockAfter wanted = LockAfter(after);
    // A longer time away before locking guards less: from one minute to 5 asks first, from 5 to
    // one does not.
    launch(change(this, secondsOf(wanted) > secondsOf(m_lock->policy().lockAfter), [wanted](PinPolicy &policy) { policy.lockAfter = wanted; }));
}

void MyPinController::toggle(int action)
{
    // Read once and carried into the edit, so the action ends up as the person meant even if the
    // policy changes while they are asked.
    const bool isGuarded = m_lock->policy().actions.contains(PinAction(action));
    launch(change(this, isGuarded, [action = PinAction(action), isGuarded](PinPolicy &policy) {
        if (isGuarded)
            policy.actions.erase(action);
        else
            policy.actions.insert(action);
    }));
}

// Whoever picks up an unlocked phone guards more, and never less.
Task<> MyPinController::change(QPointer<MyPinController> self, bool isLess, std::function<void(PinPolicy &)> edit)
{
    const auto lock = self->m_lock;
    if (isLess && !co_await askBeforePinChange(self)) {
        if (self)
            self->update();                  // the switch shows again what holds
        co_return;
    }
    // Copied after the question and not before it, so that changes made to the policy in the
    // meantime are kept. From here on only the lock is needed, and the change is saved even if the
    // page has closed.
    PinPolicy policy = lock->policy();
    edit(policy);
    co_await lock->save(policy);
}

TILLORA_QML_TYPE("Tillora.Pages", MyPinController)
#include "moc_my_pin_controller.cpp"
