/*
 * Fills the choices for a money entry, checks its amount and records it. start() copies the first
 * mode and account into the draft, store() sends the draft as one change, and stored() empties
 * part of it so that the form is ready for another entry.
 */
#include "pages/accounts/money_entry_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/account_ledger.h"
#include "features/money/money_commands.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/account_choices.h"
#include "pages/widgets/choices.h"

void MoneyEntryForm::start()
{
    m_isTouch = providers().get<UserInterface>()->isTouch();
    // The first values are copied once, so setting mode or accountId on the form after this no
    // longer reaches the draft.
    m_draft.mode = m_firstMode;
    m_draft.accountId = m_firstAccount.isEmpty() ? QStringLiteral("cash") : m_firstAccount;
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    emit changed();
}

QVariantList MoneyEntryForm::modes() const
{
    return choices({MoneyEntryMode::MoneyIn, MoneyEntryMode::MoneyOut, MoneyEntryMode::Transfer}, &moneyEntryModeLabel);
}

QVariantList MoneyEntryForm::choicesWith(const QString &chosenId) const
{
    // On touch no chosen id is passed on, which is why accountName() looks the name up by itself.
    return accountChoices(entryAccounts(*m_accounts), m_isTouch ? QString() : chosenId);
}

QString MoneyEntryForm::accountName() const
{
    const QList<MoneyAccount> accounts = entryAccounts(*m_accounts);
    // The result points into the list, so that is kept in a local until the name has been copied.
    const auto chosen = std::ranges::find(accounts, m_draft.accountId, &MoneyAccount::id);
    return chosen == accounts.end() ? QString() : chosen->name;
}

QString MoneyEntryForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

MoneyEntryForm::Errors MoneyEntryForm::check() const
{
    // Text that can't be parsed counts as 0 and is refused like a typed 0; the least that passes
    // is 1 paisa.
    return parsePaise(m_draft.amount).value_or(0) < 1 ? Errors{{"amount", "Enter an amount above 0"}} : Errors();
}

Task<QVariant> MoneyEntryForm::store(MoneyEntryDraft draft)
{
    const auto data = providers().get<RestaurantDataRepository>();
    const MoneyEntry entry{.mode = MoneyEntryMode(draft.mode), .accountId = draft.accountId, .toId = draft.toId,
                           .paise = parsePaise(draft.amount).value_or(0), .note = draft.note};
    co_await data->change(m_restaurantId, enterMoney, entry);
    co_return draft.accountId;
}

void MoneyEntryForm::stored(const QVariant &result)
{
    showToast(this, title() + " saved", ToastKind::Success);
    // Mode and accounts stay for the next entry. With amount and note empty, isUnsaved() is false
    // again.
    m_draft.amount.clear();
    m_draft.note.clear();
    emit changed();
    FormOf::stored(result);
}

TILLORA_QML_TYPE("Tillora.Pages", MoneyEntryForm)
#include "moc_money_entry_form.cpp"
