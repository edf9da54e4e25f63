/*
 * Checks what is typed into two customer forms and stores it. In both, save() reads the number,
 * puts a complaint into m_error, and launches the static store() only if there is none. store()
 * waits for the change and turns a ValidationException into the same m_error. m_saving is up
 * meanwhile, so a second save() does nothing. The form may be closed during the wait, so it is
 * held by QPointer and looked at again before it is touched.
 */
#include "pages/loyalty/loyalty_questions.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/payment.h"
#include "features/customers/wallet.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/loyalty/loyalty_board.h"
#include "features/loyalty/loyalty_texts.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/account_choices.h"

TILLORA_QML_TYPE("Tillora.Pages", AdjustPointsForm)
TILLORA_QML_TYPE("Tillora.Pages", TopUpForm)

void AdjustPointsForm::setPoints(const QString &text)
{
    m_points = text;
    m_error.clear();
    emit changed();
}

void AdjustPointsForm::save()
{
    if (m_saving)
        return;
    // Text that is no whole number, or too large for an int, reads as 0 and gets the same message
    // as 0 itself. The sign comes from m_takes, not from the text: 50 with m_takes set is stored
    // as -50.
    const qint64 points = m_points.trimmed().toInt();
    m_error = points < 1 ? QStringLiteral("Enter the points") : QString();
    emit changed();
    if (m_error.isEmpty())                           // how many can be taken is known when it is stored
        launch(store(this, m_takes ? -points : points));
}

Task<> AdjustPointsForm::store(QPointer<AdjustPointsForm> form, qint64 points)
{
    const auto busy = during(form, &AdjustPointsForm::m_saving);
    const auto orders = form->providers().get<OrdersRepository>();
    QString refusal;
    try {
        co_await orders->change(form->m_restaurant.id, adjustPoints, form->m_restaurant, form->m_customerId, points, form->m_reason);
    } catch (const ValidationException &why) {
        refusal = why.message;
    }
    // A form closed during the wait gets neither message nor toast; the outcome of the change
    // stands.
    if (!form)
        co_return;
    form->m_error = refusal;                         // shows when `busy` ends
    if (!refusal.isEmpty())
        co_return;
    showToast(form, QStringLiteral("Points adjusted"), ToastKind::Success);
    emit form->answered(true);
}

void TopUpForm::start()
{
    m_accounts = moneyAccountsProvider(providers(), m_restaurant.id);
    connect(m_accounts.get(), &LiveBase::changed, this, &TopUpForm::changed);
    emit changed();
}

QString TopUpForm::intro() const
{
    return topUpIntro(m_customer.name, m_customer.balance, symbol()).value_or(QString());
}

QString TopUpForm::symbol() const
{
    return currencySymbol(m_restaurant.currencyCode());
}

QString TopUpForm::help() const
{
    // Read again on each change, so an amount that can't be read yet counts as 0. A balance below
    // zero counts as 0 too: -200 goes in as 0.
    return topUpHelp(LoyaltySettings::of(m_restaurant), parsePaise(m_amount).value_or(0), std::max(0LL, m_customer.balance), symbol()).value_or(QString());
}

void TopUpForm::setAmount(const QString &text)
{
    m_amount = text;
    m_error.clear();
    emit changed();
}

QVariantList TopUpForm::accounts() const
{
    // Stands in until start() has set m_accounts, and while that has no value yet.
    static const ById<MoneyAccount> none;
    return accountChoices(payableAccounts(m_accounts ? m_accounts->valueOr(none) : none), m_accountId);
}

void TopUpForm::save()
{
    if (m_saving)
        return;
    const auto amount = parsePaise(m_amount);
    // Gets the optional itself, not a number: `*amount` below relies on a message for text that
    // could not be read.
    m_error = topUpError(amount, LoyaltySettings::of(m_restaurant).minTopUp, symbol()).value_or(QString());
    emit changed();
    if (m_error.isEmpty())
        launch(store(this, *amount));
}

Task<> TopUpForm::store(QPointer<TopUpForm> form, qint64 amount)
{
    const auto busy = during(form, &TopUpForm::m_saving);
    const auto data = form->providers().get<RestaurantDataRepository>();
    // Outside the try because the toast needs it; after a refusal it is not used.
    TopUp result;
    QString refusal;
    try {
        result = co_await data->change(form->m_restaurant.id, topUpWallet, form->m_restaurant, form->m_customer.id, form->m_accountId, amount);
    } catch (const ValidationException &why) {
        refusal = why.message;
    }
    if (!form)
        co_return;
    form->m_error = refusal;
    if (!refusal.isEmpty())
        co_return;
    showToast(form, topUpDone(result, amount, form->symbol()), ToastKind::Success);
    emit form->answered(true);
}

#include "moc_loyalty_questions.cpp"
