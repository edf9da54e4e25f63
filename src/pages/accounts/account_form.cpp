/*
 * Fills, saves, archives and deletes a money account on behalf of its form. start() follows the
 * restaurant and its accounts, and update() reopens the draft from the stored record. kind()
 * steers which fields, choices and labels show, and how the draft is turned into an account.
 * store() leaves m_isArchivedNow behind for stored(), which words its toast by it. mayRemove()
 * lets only an account without entries be deleted and otherwise turns to archiving, which erase()
 * also falls back to when the deletion is refused.
 */
#include "pages/accounts/account_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/account/restaurant_profile.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/money_commands.h"

static QVariantList choicesOf(const CodeLabels &table)
{
    QVariantList all;
    for (const auto &[code, label] : table)
        all << QVariantMap{{"value", code}, {"text", label}};
    return all;
}

void AccountForm::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
}

// What is stored shows until something is typed; then only that changes.
void AccountForm::update()
{
    if (const MoneyAccount *account = m_accounts->find(m_accountId))
        open(AccountDraft::of(*account));
    FormOf::update();
}

AccountKind AccountForm::kind() const
{
    // The stored kind wins over m_newKind, which counts only for a new account or while the known
    // one isn't found.
    const MoneyAccount *account = m_accounts->find(m_accountId);
    return account ? account->kind : AccountKind(m_newKind);
}

QString AccountForm::title() const
{
    if (!isNew())
        return QStringLiteral("Edit account");
    switch (kind()) {
    case AccountKind::Upi:    return QStringLiteral("New UPI account");
    case AccountKind::Bank:   return QStringLiteral("New bank account");
    case AccountKind::Dc:     return QStringLiteral("New debit card");
    case AccountKind::Cc:     return QStringLiteral("New credit card");
    case AccountKind::Wallet: return QStringLiteral("New wallet");
    default:                  return QStringLiteral("New account");
    }
}

QStringList AccountForm::fields() const
{
    QStringList all{"provider", "upiId", "bank", "network", "lastFour", "limit"};
    // Drops the fields that this kind lacks. The one added last depends on the state instead: an
    // opening balance belongs to a new account, archiving to an existing one.
    all.removeIf([this](const QString &field) { return !accountHas(kind(), field); });
    return all << (isNew() ? "opening" : "archived");
}

QVariantList AccountForm::appChoices() const { return choicesOf(apps()); }
QVariantList AccountForm::networks() const { return choicesOf(cardNetworks()); }

QString AccountForm::openingTitle() const
{
    return kind() == AccountKind::Cc ? QStringLiteral("Owed now") : QStringLiteral("Opening balance");
}

QString AccountForm::openingHelp() const
{
    return kind() == AccountKind::Cc ? QStringLiteral("What you owe on this card today, if anything.")
                                     : QStringLiteral("Money in this account today. It is recorded as the first entry; it cannot be changed later.");
}

QString AccountForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

bool AccountForm::write(const QString &field, const QVariant &value)
{
    // Choosing an app also names an account that has no name yet, after the app's label. A name
    // already typed stays, one of blanks counts as none, and a code without a label leaves it
    // empty.
    if (field == u"provider" && m_draft.name.trimmed().isEmpty())
        m_draft.name = labelOf(apps(), value.toString()).value_or(QString());
    return FormOf::write(field, value);
}

Task<QVariant> AccountForm::store(AccountDraft draft)
{
    const auto data = providers().get<RestaurantDataRepository>();
    const MoneyAccount typed = draft.account(kind());
    if (isNew())
        co_return co_await data->change(m_restaurantId, addAccount, typed, draft.openingBalance(kind()));
    // Copied before the wait, so the answer doesn't depend on the form still being there
    // afterwards.
    const QString id = m_accountId;
    // True only when this save turns archiving on; an account that was already archived when
    // opened gets the plain toast.
    m_isArchivedNow = draft.archived && !m_opened.archived;
    co_await data->change(m_restaurantId, editAccount, id, m_opened.account(kind()), typed);
    co_return id;
}

// With what follows when bills asked guests to pay into it.
QString AccountForm::gone(const QString &done) const
{
    const bool isOnBills = !isNew() && restaurant() && RestaurantProfile::of(*restaurant()).upiAccount == m_accountId;
    return isOnBills ? done + QStringLiteral(". Bills have no UPI QR any more: choose another account for it in Billing settings.") : done;
}

void AccountForm::stored(const QVariant &result)
{
    const QString saved = QStringLiteral("Account saved");
    showToast(this, isNew() ? QStringLiteral("Account added") : m_isArchivedNow ? gone(saved) : saved, ToastKind::Success);
    FormOf::stored(result);
}

bool AccountForm::mayRemove()
{
    const MoneyAccount *account = m_accounts->find(m_accountId);
    // An account that isn't found can't be removed, and one without entries needs just the
    // permission to save.
    if (!account || account->entries == 0)
        return account && maySave();
    // With entries the request becomes archiving: the field is set on the form for the user to
    // save, and false stops the deletion.
    showToast(this, QStringLiteral("This account has entries, so it can only be archived."));
    set(QStringLiteral("archived"), true);
    return false;
}

Confirmation AccountForm::removal() const
{
    return {.title = "Delete " + m_opened.name + "?", .message = "It has no entries.", .confirmLabel = "Delete", .danger = true};
}

Task<> AccountForm::erase()
{
    // The form can be destroyed while the change runs. self then turns null, so after the wait the
    // form is reached only through it.
    const QPointer<AccountForm> self = this;
    const auto data = providers().get<RestaurantDataRepository>();
    try {
        co_await data->change(m_restaurantId, deleteAccount, m_accountId);
    } catch (const ValidationException &) {      // an entry came meanwhile
        if (self)
            self->set(QStringLiteral("archived"), true);
        // Passed on, so the caller still learns that nothing was deleted.
        throw;
    }
    if (self)
        showToast(self, self->gone(QStringLiteral("Account deleted")), ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", AccountForm)
#include "moc_account_form.cpp"
