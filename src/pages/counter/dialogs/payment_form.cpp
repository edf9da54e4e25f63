/*
 * Turns one payment draft into the texts, choices and states of the payment dialog, and what is
 * entered back into changes to the draft. A setter changes m_draft and emits changed(); QML then
 * reads the properties again and showGuest() updates the customer's display. A newly picked
 * customer also emits customerChanged(), which the list of methods hangs on. Sums are in paise,
 * and save() answers askPayment() with the draft's result once the draft allows it.
 */
#include "pages/counter/dialogs/payment_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/orders/bill_texts.h"
#include "features/selling/bill_flow.h"
#include "pages/accounts/account_icons.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include <algorithm>

Task<std::optional<PaymentResult>> askPayment(const QObject *page, PaymentRequest request, std::weak_ptr<BillFlow> flow)
{
    co_return co_await askForm<PaymentResult>(page, "PaymentDialog", new PaymentForm(std::move(request), std::move(flow)));
}

void PaymentForm::start()
{
    m_draft.refusesTip = providers().get<UserInterface>()->isTouch();
    m_display = providers().get<CustomerDisplay>();
    // m_display must be set and the connection made before the first emit, which puts the opening
    // amounts in front of the guest.
    connect(this, &PaymentForm::changed, this, &PaymentForm::showGuest);
    emit changed();
}

// Of a bill that is corrected, the rest. What is given back is between them.
void PaymentForm::showGuest()
{
    // A due of 52000 on a total of 50000 is a tip of 2000; a due below the total counts as no tip.
    const qint64 tip = std::max(m_draft.due() - m_draft.request.total, qint64(0));
    const DisplayPayment now{.total = m_draft.inCash().toCollect() - m_draft.tip, .tip = tip,
                             .received = m_draft.asksForCash() ? m_draft.cashReceived() : std::nullopt, .upiId = upiId(), .upiLink = upiLink()};
    // A total below zero isn't sent and leaves the last one remembered. Otherwise exchange()
    // stores the new payment and returns the old, so a change that alters nothing the guest sees
    // isn't sent again.
    if (now.total >= 0 && now != std::exchange(m_shownToGuest, now))
        m_display->payment(now, m_draft.request.symbol);
}

QString PaymentForm::money(qint64 paise) const
{
    return formatPaise(paise, m_draft.request.symbol);
}

QString PaymentForm::dueNote() const
{
    const qint64 tip = m_draft.due() - m_draft.request.total;
    return tip > 0 ? "Bill " + money(m_draft.request.total) + " + tip " + money(tip) : QString();
}

QString PaymentForm::paidNote() const
{
    // An id that isn't among the request's accounts is named Udhar.
    const auto nameOf = [this](const QString &id) {
        const auto account = std::ranges::find(m_draft.request.accounts, id, &MoneyAccount::id);
        return account == m_draft.request.accounts.end() ? QStringLiteral("Udhar") : account->name;
    };
    Bill soFar;
    soFar.payments = m_draft.request.paid;
    soFar.walletUsed = m_draft.request.fromWallet;
    QStringList ways;
    for (const auto &[way, paise] : paymentRows(soFar, nameOf))
        ways << way + ' ' + money(paise);
    if (ways.isEmpty())
        return {};
    const qint64 rest = m_draft.toCollect();
    const QString paid = "Paid by " + ways.join(QStringLiteral(" + "));
    // A rest of -5000 reads as 5000 to give back, one of 5000 as that much more to pay.
    return rest == 0 ? paid : rest > 0 ? paid + " · " + money(rest) + " more to pay" : paid + " · give back " + money(-rest);
}

QString PaymentForm::hintFor(const MoneyAccount &account) const
{
    const auto &customer = m_draft.customer;
    if (account.kind == AccountKind::Credit)
        return customer->advance() > 0 ? customer->name + "’s advance" : "On " + customer->name + "’s credit";
    if (payUpiId(m_draft.request.accounts, account.id, m_draft.request.payee, m_draft.toCollect()))
        return QStringLiteral("Shows a QR to scan");
    return account.kind == AccountKind::Cash ? QString() : accountKindLabel(account.kind);
}

QVariantList PaymentForm::methods() const
{
    QVariantList methods;
    for (const MoneyAccount &account : m_draft.accounts()) {
        methods << QVariantMap{{"id", account.id},
                               {"icon", accountIcon(account.kind)},
                               {"label", payAccountLabel(account, m_draft.customer, m_draft.request.symbol)},
                               {"hint", hintFor(account)}};
    }
    return methods;
}

QString PaymentForm::note() const
{
    // A problem with the tip comes before the credit note, and noteWarns() is then true whatever
    // the credit.
    if (const auto problem = m_draft.tipProblem())
        return *problem;
    const auto credit = m_draft.creditNote();
    return credit ? credit->text : QString();
}

bool PaymentForm::noteWarns() const
{
    const auto credit = m_draft.creditNote();
    return m_draft.tipProblem() || (credit && credit->overLimit);
}

QVariantList PaymentForm::cashNotes() const
{
    // Reckoned for cash whatever method is chosen, as the list is a constant property.
    const qint64 due = m_draft.inCash().toCollect();
    QVariantList notes{QVariantMap{{"label", "Exact"}, {"text", paiseText(due)}, {"amount", due}}};
    for (const qint64 note : quickCashNotes(due))
        notes << QVariantMap{{"label", money(note)}, {"text", paiseText(note)}, {"amount", note}};
    return notes;
}

QVariantMap PaymentForm::parts() const
{
    QVariantMap parts;
    for (const MoneyAccount &account : m_draft.accounts())
        parts[account.id] = m_draft.parts.value(account.id);
    return parts;
}

int PaymentForm::left() const
{
    const qint64 left = m_draft.leftToPay();
    return left > 0 ? 1 : left < 0 ? -1 : 0;
}

QString PaymentForm::leftText() const
{
    const qint64 left = m_draft.leftToPay();
    return left == 0 ? QStringLiteral("Fully paid") : money(std::abs(left)) + (left > 0 ? " left to pay" : m_draft.due() > m_draft.request.total ? " more than the bill and tip" : " more than the bill");
}

void PaymentForm::setPart(const QString &accountId, const QString &text)
{
    m_draft.parts.insert(accountId, text);
    emit changed();
}

QString PaymentForm::keepLabel() const
{
    const qint64 change = received() - m_draft.toCollect();
    return m_draft.request.allowTip && asksForCash() && change > 0 ? "Keep " + money(change) + " as tip" : QString();
}

void PaymentForm::keepChange()
{
    // An empty label means there is no change to keep. With a tip of 1000, 50000 received and
    // 48000 to collect, the tip becomes 3000.
    if (!keepLabel().isEmpty())
        set(&PaymentDraft::tip, m_draft.tip + received() - m_draft.toCollect());
}

QString PaymentForm::tipBack() const
{
    // m_firstTip is the tip the draft began with; only what was added on top of it can be taken
    // back.
    if (m_draft.tip <= m_firstTip)
        return {};
    return m_firstTip < 1 ? QStringLiteral("No tip") : "Back to a " + money(m_firstTip) + " tip";
}

void PaymentForm::putRestOn(const QString &accountId)
{
    // Works both ways: a part of 10000 with 5000 left becomes 15000, and with 3000 too much it
    // becomes 7000.
    setPart(accountId, paiseText(m_draft.partOf(accountId) + m_draft.leftToPay()));
}

bool PaymentForm::chooseNext(int step)
{
    const QList<MoneyAccount> accounts = m_draft.accounts();
    // An account that isn't in the list gives the index past the end, so a step of -1 lands on the
    // last one. Steps beyond either end don't wrap round; they return false and change nothing.
    const auto now = std::ranges::find(accounts, m_draft.account, &MoneyAccount::id) - accounts.begin();
    const auto next = now + step;
    if (next < 0 || next >= accounts.size())
        return false;
    setAccount(accounts[next].id);
    return true;
}

Task<> PaymentForm::pickCustomerNow(QPointer<PaymentForm> form)
{
    // The shared pointer keeps the flow alive until a customer is picked. A flow that is already
    // gone counts as nobody picked.
    const auto flow = form->m_flow.lock();
    const auto customer = flow ? co_await flow->pickCreditCustomer() : std::nullopt;
    if (!form || !customer)
        co_return;
    // The customer goes in first, as setAccount() emits changed() and what is shown is then read
    // from the draft.
    form->m_draft.customer = customer;
    form->setAccount(creditAccount().id);
    emit form->customerChanged();
}

void PaymentForm::refuseDish()
{
    showToast(this, "Cancel the payment to add another dish.", ToastKind::Warning);
}

void PaymentForm::save()
{
    if (m_draft.canSave())
        emit answered(QVariant::fromValue(m_draft.result()));
}

TILLORA_QML_TYPE("Tillora.Pages", PaymentForm)
#include "moc_payment_form.cpp"
