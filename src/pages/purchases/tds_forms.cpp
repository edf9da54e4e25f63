/*
 * Runs two forms about tax held back from suppliers: one switches it on or off in the restaurant's
 * settings, the other records a deposit of what has been held back. Both fill themselves in
 * update() from followed data, and their store() returns the text that stored() shows as a toast.
 * The deposit form takes the waiting sum from the money accounts and lets no more than that
 * through.
 */
#include "pages/purchases/tds_forms.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/account_sums.h"
#include "features/money/party_commands.h"
#include "features/purchases/purchase_commands.h"
#include "features/settings/settings_repository.h"
#include "pages/widgets/account_choices.h"

void TdsSettingsForm::update()
{
    if (restaurant())
        open({.on = tdsOn(*restaurant())});
    FormOf::update();
}

Task<QVariant> TdsSettingsForm::store(TdsSwitch values)
{
    const auto settings = providers().get<SettingsRepository>();
    // On is written as 1, off as an empty Json rather than 0.
    co_await settings->change(m_restaurantId, {{"tds.on", values.on ? Json(1) : Json()}});
    co_return values.on ? QStringLiteral("TDS is on") : QStringLiteral("TDS is off");
}

void TdsSettingsForm::stored(const QVariant &message)
{
    showToast(this, message.toString(), ToastKind::Success);
    FormOf::stored(message);
}

void TdsDepositForm::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
}

void TdsDepositForm::update()
{
    // Before the accounts have arrived there is neither a sum nor an account to suggest.
    if (m_accounts.isReady()) {
        const QList<MoneyAccount> paying = supplierPayingAccounts(*m_accounts);
        const auto bank = std::ranges::find(paying, AccountKind::Bank, &MoneyAccount::kind);
        // Suggests the full sum due and the first bank account, else the first account that can
        // pay. With none the id stays empty, and maySave() refuses.
        open({.amount = paiseText(tdsDueOf(*m_accounts)), .accountId = bank != paying.end() ? bank->id : paying.isEmpty() ? QString() : paying.first().id});
    }
    FormOf::update();
}

QString TdsDepositForm::intro() const
{
    return money(tdsDueOf(*m_accounts)) + " held back, waiting";
}

QString TdsDepositForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

QVariantList TdsDepositForm::accounts() const
{
    return accountChoices(supplierPayingAccounts(*m_accounts), m_draft.accountId);
}

TdsDepositForm::Errors TdsDepositForm::check() const
{
    // The sum due is read afresh from the followed accounts, so the limit moves with them. With
    // 50000 paise due, 50001 is refused and 50000 passes.
    const qint64 amount = parsePaise(m_draft.amount).value_or(0), due = tdsDueOf(*m_accounts);
    if (amount < 1)
        return {{"amount", "Enter an amount above 0"}};
    return amount > due ? Errors{{"amount", "At most " + money(due)}} : Errors();
}

Task<QVariant> TdsDepositForm::store(TdsDeposit values)
{
    // A challan of nothing but spaces counts as none.
    const QString challan = values.challan.trimmed(), note = challan.isEmpty() ? QStringLiteral("TDS deposited") : "TDS challan " + challan;
    const auto data = providers().get<RestaurantDataRepository>();
    // The amount is dereferenced without a test: check() turns down text that can't be read,
    // because it counts as 0 there.
    co_await data->change(m_restaurantId, depositTds, values.accountId, *parsePaise(values.amount), note);
    co_return QStringLiteral("TDS deposit recorded");
}

void TdsDepositForm::stored(const QVariant &message)
{
    showToast(this, message.toString(), ToastKind::Success);
    FormOf::stored(message);
}

TILLORA_QML_TYPE("Tillora.Pages", TdsSettingsForm)
TILLORA_QML_TYPE("Tillora.Pages", TdsDepositForm)
#include "moc_tds_forms.cpp"
