#include "pages/customers/customer_money_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/payment.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/account_choices.h"
#include "pages/widgets/choices.h"

using enum CustomerMoneyMode;

CustomerMoneyForm::CustomerMoneyForm(const Restaurant &restaurant, const Customer &customer, CustomerMoneyMode mode)
    : m_restaurant(restaurant), m_customer(customer), m_mode(mode), m_amount(customerMoneyStart(mode, customer))
{
}

void CustomerMoneyForm::start()
{
    m_accounts = moneyAccountsProvider(providers(), m_restaurant.id);
    connect(m_accounts.get(), &LiveBase::changed, this, &CustomerMoneyForm::changed);
    emit changed();
}

QString CustomerMoneyForm::symbol() const
{
    return currencySymbol(m_restaurant.currencyCode()).trimmed();
}

QString CustomerMoneyForm::saveLabel() const
{
    return m_mode == Collect ? QStringLiteral("Record payment") : m_mode == Refund ? QStringLiteral("Refund") : QStringLiteral("Save");
}

void CustomerMoneyForm::setAmount(const QString &text)
{
    m_amount = text;
    m_error.clear();
    emit changed();
}

QVariantList CustomerMoneyForm::directions() const
{
    return m_mode == Adjust ? choices({false, true}, [](bool adds) { return adds ? "Add to dues" : "Take off dues"; }) : QVariantList();
}

QString CustomerMoneyForm::accountLabel() const
{
    return m_mode == Collect ? QStringLiteral("Received in") : m_mode == Refund ? QStringLiteral("Paid back from") : QString();
}

QVariantList CustomerMoneyForm::accounts() const
{
    static const ById<MoneyAccount> none;
    return accountChoices(payableAccounts(m_accounts ? m_accounts->valueOr(none) : none), m_accountId);
}

void CustomerMoneyForm::save()
{
    if (m_saving)
        return;
    const auto paise = parsePaise(m_amount);
    m_error = paise.value_or(0) > 0 ? QString() : *customerMoneyError(m_mode, m_customer, paise, symbol());
    emit changed();
    if (m_error.isEmpty())                       // how much can be paid back is known when it is stored
        launch(record(this, {.mode = m_mode, .paise = *paise, .accountId = m_accountId, .add = m_adds, .note = m_note}));
}

Task<> CustomerMoneyForm::record(QPointer<CustomerMoneyForm> form, CustomerMoney money)
{
    const auto busy = during(form, &CustomerMoneyForm::m_saving);
    const auto data = form->providers().get<RestaurantDataRepository>();
    QString refusal;
    try {
        co_await data->change(form->m_restaurant.id, recordCustomerMoney, form->m_restaurant, form->m_customer.id, money);
    } catch (const ValidationException &why) {
        refusal = why.message;
    }
    if (!form)
        co_return;
    if (!refusal.isEmpty()) {
        form->m_error = refusal;                 // shows when `busy` ends
        co_return;
    }
    showToast(form, money.mode == Collect ? "Payment recorded" : money.mode == Refund ? "Advance refunded" : "Balance adjusted", ToastKind::Success);
    emit form->answered(true);
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerMoneyForm)
#include "moc_customer_money_form.cpp"
