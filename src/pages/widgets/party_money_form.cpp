/*
 * Drives a form that records a payment: it offers the accounts, takes the amount and saves. save()
 * first asks complaint() and starts record() only if that gives no text. record() awaits store(),
 * then either puts the refusal into the form or shows a toast and emits answered(true).
 */
#include "pages/widgets/party_money_form.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/account_choices.h"

void PartyMoneyForm::start()
{
    m_accounts = moneyAccountsProvider(providers(), m_restaurant.id);
    connect(m_accounts.get(), &LiveBase::changed, this, &PartyMoneyForm::changed);
    emit changed();
}

QString PartyMoneyForm::symbol() const
{
    return currencySymbol(m_restaurant.currencyCode()).trimmed();
}

void PartyMoneyForm::setAmount(const QString &text)
{
    m_amount = text;
    m_error.clear();
    emit changed();
}

QVariantList PartyMoneyForm::accounts() const
{
    static const ById<MoneyAccount> none;
    return accountChoices(offered(m_accounts ? m_accounts->valueOr(none) : none), m_accountId);
}

void PartyMoneyForm::save()
{
    // record() holds m_saving while it runs, so a second press doesn't store the entry twice.
    if (m_saving)
        return;
    m_error = complaint();
    emit changed();
    if (m_error.isEmpty())
        launch(record(this));
}

Task<> PartyMoneyForm::record(QPointer<PartyMoneyForm> form)
{
    const auto busy = during(form, &PartyMoneyForm::m_saving);
    // Taken before the wait, so the text describes the form as it was when saving began.
    const QString done = form->done();
    QString refusal;
    try {
        co_await form->store();
    } catch (const ValidationException &why) {
        refusal = why.message;
    }
    // The form may have been closed while store() ran; nothing of it may be touched then.
    if (!form)
        co_return;
    if (!refusal.isEmpty()) {
        form->m_error = refusal;                 // shows when `busy` ends
        co_return;
    }
    showToast(form, done, ToastKind::Success);
    emit form->answered(true);
}

TILLORA_QML_TYPE("Tillora.Pages", PartyMoneyForm)
#include "moc_party_money_form.cpp"
