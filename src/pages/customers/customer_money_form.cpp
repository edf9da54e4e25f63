/*
 * Gives the general money form its wording, accounts, check and storing for a customer. Nearly
 * everything turns on m_mode: Collect and Refund have texts of their own, and what is left gets
 * those of a correction.
 */
#include "pages/customers/customer_money_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/payment.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/widgets/choices.h"

using enum CustomerMoneyMode;

// The customer is copied, so the form keeps to the record as it was on opening, even if the live
// one changes.
CustomerMoneyForm::CustomerMoneyForm(const Restaurant &restaurant, const Customer &customer, CustomerMoneyMode mode)
    : PartyMoneyForm(restaurant, customerMoneyStart(mode, customer)), m_customer(customer), m_mode(mode)
{
}

QString CustomerMoneyForm::saveLabel() const
{
    return m_mode == Collect ? QStringLiteral("Record payment") : m_mode == Refund ? QStringLiteral("Refund") : QStringLiteral("Save");
}

QVariantList CustomerMoneyForm::directions() const
{
    // The value picked ends up in m_adds, which starts as false: taking off dues.
    return m_mode == Adjust ? choices({false, true}, [](bool adds) { return adds ? "Add to dues" : "Take off dues"; }) : QVariantList();
}

QString CustomerMoneyForm::accountLabel() const
{
    return m_mode == Collect ? QStringLiteral("Received in") : m_mode == Refund ? QStringLiteral("Paid back from") : QString();
}

QList<MoneyAccount> CustomerMoneyForm::offered(const ById<MoneyAccount> &accounts) const
{
    return payableAccounts(accounts);
}

QString CustomerMoneyForm::complaint() const
{
    const auto paise = parsePaise(m_amount);
    // Text that can't be read counts as 0 and so gets a complaint. This relies on
    // customerMoneyError() having a text for each amount that isn't above zero.
    return paise.value_or(0) > 0 ? QString() : *customerMoneyError(m_mode, m_customer, paise, symbol());   // how much can be paid back is known when it is stored
}

Task<> CustomerMoneyForm::store()
{
    // The direction and the account go along in every mode; the mode tells what they are worth.
    const CustomerMoney money{.mode = m_mode, .paise = parsePaise(m_amount).value_or(0), .accountId = m_accountId, .add = m_adds, .note = m_note};
    co_await providers().get<RestaurantDataRepository>()->change(m_restaurant.id, recordCustomerMoney, m_restaurant, m_customer.id, money);
}

QString CustomerMoneyForm::done() const
{
    return m_mode == Collect ? QStringLiteral("Payment recorded") : m_mode == Refund ? QStringLiteral("Advance refunded") : QStringLiteral("Balance adjusted");
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerMoneyForm)
#include "moc_customer_money_form.cpp"
