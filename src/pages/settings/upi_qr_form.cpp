/*
 * Keeps the choice of the account that the UPI code on bills pays into, beside the choice it was
 * opened with, and works out whether there is something to save. The setters go through change(),
 * which clears the old complaint and tells the page.
 */
#include "pages/settings/upi_qr_form.h"
#include "core/ids.h"
#include "core/widgets/qml_type.h"

void UpiQrForm::open(const std::optional<QString> &stored)
{
    m_choice = m_opened = {.isOn = stored.has_value(), .picked = stored, .newAccountId = ShortIds::create()};
    m_problem.clear();
    emit changed();
}

void UpiQrForm::begin()
{
    if (!on())
        setOn(true);
    // Has to follow setOn, since change() resets it. Without any account yet it stays set, and
    // setAccounts tries again.
    m_takesFirst = true;
    takeFirst();
}

void UpiQrForm::takeFirst()
{
    if (m_takesFirst && !m_accounts.isEmpty() && picked().isEmpty())
        pick(m_accounts.first().id);
}

bool UpiQrForm::isEdited(const std::optional<QString> &stored) const
{
    const auto target = payInto();
    // A changed choice is not enough: it must lead to another account than the stored one, or
    // still lack a UPI id.
    return m_choice != m_opened && (isIncomplete() || (target ? std::optional(target->accountId) : std::nullopt) != stored);
}

void UpiQrForm::setAccounts(const ById<MoneyAccount> &accounts)
{
    m_accounts = upiQrAccounts(accounts);
    // The account just created is picked, and the typed text is dropped.
    if (accounts.contains(m_choice.newAccountId))   // the next new UPI id gets an account of its own
        m_choice = {.isOn = on(), .picked = m_choice.newAccountId, .newAccountId = ShortIds::create()};
    takeFirst();
    // Both choices change together, so this is no unsaved edit. An empty list decides nothing.
    if (m_choice == m_opened && m_choice.picked && picked().isEmpty() && !accounts.isEmpty())
        m_choice.isOn = m_opened.isOn = false;      // bills have no code for an account that was archived
    emit changed();
}

QString UpiQrForm::complain()
{
    m_problem = upiQrProblem(typed());
    emit changed();
    // Sent after changed, so that the problem can already be read.
    emit missing();
    return m_problem;
}

void UpiQrForm::change(const std::function<void(UpiChoice &)> &change)
{
    change(m_choice);
    m_takesFirst = false;
    m_problem.clear();
    emit changed();
}

void UpiQrForm::setOn(bool on)
{
    change([on](UpiChoice &choice) { choice.isOn = on; });
}

void UpiQrForm::pick(const QString &account)
{
    // Empty stands for the last entry of accounts(), a new UPI ID.
    change([&](UpiChoice &choice) { choice.picked = account.isEmpty() ? std::nullopt : std::optional(account); });
}

void UpiQrForm::setTyped(const QString &text)
{
    change([&](UpiChoice &choice) { choice.typed = text; });
}

QVariantList UpiQrForm::accounts() const
{
    QVariantList list;
    for (const MoneyAccount &account : m_accounts)
        list << QVariantMap{{"value", account.id}, {"text", upiAccountLabel(account)}};
    return list << QVariantMap{{"value", ""}, {"text", "Add another UPI ID"}};
}

QString UpiQrForm::picked() const
{
    const MoneyAccount *account = upiPickedAccount(m_accounts, m_choice.picked);
    return account ? account->id : QString();
}

QString UpiQrForm::hint() const
{
    const auto target = payInto();
    return !target ? QString() : target->isNew ? "Saved as a UPI account in More → Accounts" : "Uses your " + target->upiId + " account";
}

TILLORA_QML_TYPE("Tillora.Pages", UpiQrForm)
#include "moc_upi_qr_form.cpp"
