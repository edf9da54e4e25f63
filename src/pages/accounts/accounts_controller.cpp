/*
 * Turns the followed accounts into rows for a list and into totals by group. update() rebuilds the
 * rows, formatting each balance and marking what is owed or missing. groups(), hasRiders() and
 * archived() then read those rows, while sums() and dues() go back to the accounts and add them
 * up. The group name ties the two together, as it stands in each row and is the key of each sum.
 */
#include "pages/accounts/accounts_controller.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/money/account_sums.h"
#include "pages/accounts/account_icons.h"

namespace {

// These serve both as shown text and as keys in the rows, groups(), sums() and noteOf(), so a
// group must go by the same string in each of them.
const QString cashAndBank = QStringLiteral("Cash & bank"), toCollect = QStringLiteral("To collect"), cardDues = QStringLiteral("Card dues");

QString groupOf(AccountKind kind)
{
    // Kinds other than Credit and Cc fall under Cash & bank.
    return kind == AccountKind::Credit ? toCollect : kind == AccountKind::Cc ? cardDues : cashAndBank;
}

}

void AccountsController::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    update();                                // each restaurant has some, also before its own can be read
}

void AccountsController::update()
{
    std::vector<ListedAccount> rows;
    for (const MoneyAccount &account : accountList(*m_accounts)) {
        // A card at -50000 paise shows as 50000 with owed set, so the minus goes. Another account
        // at -50000 keeps its minus and is marked missing; the two flags are never set together.
        const bool isOwed = account.kind == AccountKind::Cc && account.balance < 0;
        rows.push_back({.id = account.id, .name = account.name, .detail = account.subtitle(), .icon = accountIcon(account.kind),
                        .amount = money(isOwed ? -account.balance : account.balance), .owed = isOwed, .missing = !isOwed && account.balance < 0,
                        .builtIn = account.isSystem(), .withRider = account.kind == AccountKind::Rider, .archived = account.archived,
                        .group = groupOf(account.kind)});
    }
    // The rows go in before the base class updates, because groups(), hasRiders() and archived()
    // are answered from them.
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

QStringList AccountsController::groups() const
{
    const AccountTotals totals = accountTotals(accountList(*m_accounts));
    QStringList shown;
    // A group shows if it has a sum or an account that isn't archived. One with only archived
    // accounts thus stays while money is left in it and goes once the sum is 0.
    for (const auto &[group, sum] : {std::pair(cashAndBank, totals.cashAndBank), {toCollect, totals.toCollect}, {cardDues, totals.cardDues}})
        if (sum != 0 || std::ranges::any_of(m_rows.rows(), [&](const ListedAccount &row) { return row.group == group && !row.archived; }))
            shown << group;
    return shown;
}

QVariantMap AccountsController::sums() const
{
    const AccountTotals totals = accountTotals(accountList(*m_accounts));
    // A QVariantMap is sorted by key, so the order on screen has to come from groups().
    return {{cashAndBank, money(totals.cashAndBank)}, {toCollect, money(totals.toCollect)}, {cardDues, money(totals.cardDues)}};
}

// Elsewhere advances are no part of what is to collect.
QString AccountsController::noteOf(const QString &group) const
{
    return group == toCollect ? QStringLiteral("Dues less advances") : QString();
}

QVariantList AccountsController::dues() const
{
    QVariantList all;
    const QVariantMap sums = this->sums();
    // These two are listed even at zero, supplier dues only when there are some.
    for (const QString &group : {toCollect, cardDues})
        all << QVariantMap{{"text", group}, {"value", sums.value(group)}, {"detail", noteOf(group)}};
    if (const qint64 toSuppliers = supplierDuesOf(*m_accounts); toSuppliers != 0)
        all << QVariantMap{{"text", "Supplier dues"}, {"value", money(toSuppliers)}};
    return all;
}

bool AccountsController::hasRiders() const
{
    return std::ranges::any_of(m_rows.rows(), [](const ListedAccount &row) { return row.withRider && !row.archived; });
}

int AccountsController::archived() const
{
    return int(std::ranges::count(m_rows.rows(), true, &ListedAccount::archived));
}

QVariantList AccountsController::kinds() const
{
    using enum AccountKind;
    QVariantList all;
    // The kinds left out, such as Cash and Rider, can't be picked for a new account. The value is
    // the int that AccountForm takes as its kind.
    for (const AccountKind kind : {Upi, Bank, Dc, Cc, Wallet, Other})
        all << QVariantMap{{"value", int(kind)}, {"text", accountKindLabel(kind) + (kind == Dc || kind == Cc ? " (own)" : "")}, {"icon", accountIcon(kind)}};
    return all;
}

TILLORA_QML_TYPE("Tillora.Pages", AccountsController)
#include "moc_accounts_controller.cpp"
