/*
 * Defines the accounts that money is booked on: those that every restaurant has and those that it
 * adds itself. System accounts are fixed here, and of their rows only the balance and the number
 * of entries count. For other accounts the entered data is read and written too. The label tables
 * turn stored codes into text for subtitles. Lists for the screens start with the system accounts,
 * which appear even before anything has been stored for them.
 */
#include "core/enum_names.h"
#include "features/data/money_models.h"
#include <QStringList>
#include <algorithm>

namespace {

// Both tables are indexed by the kind, so their entries must stay in the order of the enum and in
// step with each other. The codes are what gets stored: changing one would turn existing accounts
// of that kind into Other.
constexpr EnumNames<AccountKind, 11> kindCodes{{"cash", "credit", "card", "upi", "bank", "dc", "cc", "wallet", "other", "rdr", "pay"}};
constexpr EnumNames<AccountKind, 11> kindLabels{{"Cash", "Credit", "Card payment", "UPI", "Bank account", "Debit card", "Credit card", "Wallet",
                                                 "Other", "With rider", "Supplier dues"}};

const std::vector<MoneyAccount> &systemAccounts()
{
    // This order is also the order on the screens, as accountList goes through it. The ids are
    // fixed too, because other code books on "credit" and "pay" by name.
    static const std::vector<MoneyAccount> accounts{
        {.id = "cash", .kind = AccountKind::Cash, .name = "Cash"},
        {.id = "credit", .kind = AccountKind::Credit, .name = "Credit"},
        {.id = "dcard", .kind = AccountKind::Card, .name = "Debit card"},
        {.id = "ccard", .kind = AccountKind::Card, .name = "Credit card"},
        {.id = "pay", .kind = AccountKind::Payables, .name = "Supplier dues"},
        {.id = "tds", .kind = AccountKind::Payables, .name = "TDS payable"},
    };
    return accounts;
}

const MoneyAccount *systemAccount(const QString &id)
{
    // The pointer leads into the static list, which is never changed, so it stays valid until the
    // program ends.
    const auto found = std::ranges::find(systemAccounts(), id, &MoneyAccount::id);
    return found == systemAccounts().end() ? nullptr : &*found;
}

std::optional<QString> trimmed(const std::optional<QString> &text)
{
    // Text of nothing but spaces becomes no text, so that no empty field is stored.
    return text && !text->trimmed().isEmpty() ? std::optional(text->trimmed()) : std::nullopt;
}

}

QString accountKindLabel(AccountKind kind)
{
    return kindLabels[kind];
}

QString accountKindCode(AccountKind kind)
{
    return kindCodes[kind];
}

std::optional<AccountKind> accountKindFromCode(const QString &code)
{
    return kindCodes.find(code);
}

const CodeLabels &upiApps()
{
    static const CodeLabels table{{"gpay", "Google Pay"}, {"phonepe", "PhonePe"}, {"paytm", "Paytm"}, {"bhim", "BHIM"}, {"amazonpay", "Amazon Pay"},
                                  {"cred", "CRED"}, {"whatsapp", "WhatsApp Pay"}, {"mobikwik", "MobiKwik"}, {"other", "Other"}};
    return table;
}

const CodeLabels &walletApps()
{
    static const CodeLabels table{{"paytm", "Paytm Wallet"}, {"amazonpay", "Amazon Pay"}, {"mobikwik", "MobiKwik"}, {"freecharge", "Freecharge"},
                                  {"other", "Other"}};
    return table;
}

const CodeLabels &cardNetworks()
{
    static const CodeLabels table{{"visa", "Visa"}, {"mc", "Mastercard"}, {"rupay", "RuPay"}, {"amex", "Amex"}, {"diners", "Diners"}, {"other", "Other"}};
    return table;
}

std::optional<QString> labelOf(const CodeLabels &table, const QString &code)
{
    // The tables are short lists in display order, so a plain search will do. An unknown code
    // gives nothing, and the caller decides what to show.
    const auto found = std::ranges::find(table, code, &CodeLabels::value_type::first);
    return found == table.end() ? std::nullopt : std::optional(found->second);
}

bool MoneyAccount::isSystemId(const QString &id)
{
    return systemAccount(id) != nullptr;
}

MoneyAccount MoneyAccount::fromData(const QString &id, const JsonObject &data)
{
    // A system account ignores its data: a row for "cash" can't rename it or give it another kind.
    if (const MoneyAccount *account = systemAccount(id))
        return *account;
    // A kind that this device doesn't know becomes Other, and an account without a name shows its
    // id, so that its money stays visible.
    return {
        .id = id,
        .kind = accountKindFromCode(maybeText(data, "k").value_or(QString())).value_or(AccountKind::Other),
        .name = maybeText(data, "n").value_or(id),
        .provider = maybeText(data, "pv"),
        .handle = maybeText(data, "h"),
        .bank = maybeText(data, "bk"),
        .network = maybeText(data, "nw"),
        .lastFour = maybeText(data, "l4"),
        .limit = maybeWhole(data, "lim").value_or(0),
        .order = maybeWhole(data, "o").value_or(0),
        .archived = flagAt(data, "ar"),
        .user = maybeText(data, "u"),
    };
}

JsonObject MoneyAccount::toData() const
{
    JsonObject data{{"k", jsonText(accountKindCode(kind))}, {"n", jsonText(name.trimmed())}};
    putText(data, "pv", provider);
    putText(data, "h", trimmed(handle));
    putText(data, "bk", trimmed(bank));
    putText(data, "nw", network);
    putText(data, "l4", lastFour);
    // A negative limit is stored as 0, which is also what fromData takes a missing one for.
    putWhole(data, "lim", std::max<qint64>(limit, 0));
    putWhole(data, "o", order);
    putFlag(data, "ar", archived);
    putText(data, "u", user);
    return data;
}

MoneyAccount MoneyAccount::fromRow(const QString &id, const JsonObject &row)
{
    // Balance and entries stand beside the data in a row, because they follow from the ledger and
    // aren't entered by anybody.
    MoneyAccount account = fromData(id, groupAt(row, "data"));
    account.balance = maybeWhole(row, "bal").value_or(0);
    account.entries = maybeWhole(row, "n").value_or(0);
    // The flag is ignored for system accounts, so a row can't make "cash" disappear.
    account.deleted = !account.isSystem() && flagAt(row, "del");
    return account;
}

JsonObject MoneyAccount::toRow() const
{
    // A system account is written with an empty data group, since fromData would not read it
    // anyway.
    JsonObject row{{"data", isSystem() ? JsonObject() : toData()}, {"bal", balance}, {"n", entries}};
    putFlag(row, "del", deleted);
    return row;
}

bool MoneyAccount::holdsMoney() const
{
    // Told by exclusion: dues, credit cards and what riders carry don't count. A new kind would
    // count as holding money until it is added here.
    return kind != AccountKind::Credit && kind != AccountKind::Cc && kind != AccountKind::Rider && kind != AccountKind::Payables;
}

static QString meaningOf(const MoneyAccount &account)
{
    switch (account.kind) {
    case AccountKind::Cash: return QStringLiteral("Cash in the till");
    case AccountKind::Credit: return QStringLiteral("Customer dues to collect");
    case AccountKind::Card: return QStringLiteral("Card payments from customers");
    case AccountKind::Rider: return QStringLiteral("Cash a rider is holding");
    case AccountKind::Payables:
        // Both payables accounts have the same kind, so only the id tells the tax held back from
        // what suppliers are owed.
        return account.id == QLatin1String("tds") ? QStringLiteral("TDS held back, to deposit with the government") : QStringLiteral("What you owe suppliers");
    default: return accountKindLabel(account.kind);
    }
}

QString MoneyAccount::subtitle() const
{
    QStringList parts{meaningOf(*this)};
    const auto add = [&](const std::optional<QString> &part) {
        if (part)
            parts << *part;
    };
    // The UPI and wallet tables share some codes but label them differently, so the kind has to
    // choose the table. For any other kind the provider isn't shown.
    if (provider && kind == AccountKind::Upi)
        add(labelOf(upiApps(), *provider));
    if (provider && kind == AccountKind::Wallet)
        add(labelOf(walletApps(), *provider));
    add(bank);
    if (network)
        add(labelOf(cardNetworks(), *network));
    add(handle);
    // The last four digits follow the last part without a dot between, as in "Bank account ·
    // Savings ••1234".
    return parts.join(QStringLiteral(" · ")) + (lastFour ? QStringLiteral(" ••") + *lastFour : QString());
}

QList<MoneyAccount> accountList(const ById<MoneyAccount> &accounts)
{
    QList<MoneyAccount> own = accounts.all();
    // System accounts are taken out here because the loop below adds them in their fixed place.
    // Otherwise a stored one would be listed twice. Archived accounts stay in.
    own.removeIf([](const MoneyAccount &account) { return account.isSystem() || account.deleted; });
    // Accounts with the same order number are sorted by name, regardless of capitals.
    std::ranges::sort(own, {}, [](const MoneyAccount &account) { return std::pair(account.order, account.name.toLower()); });

    QList<MoneyAccount> list;
    for (const MoneyAccount &account : systemAccounts()) {
        const MoneyAccount *stored = accounts.find(account.id);
        // Supplier dues and withheld tax are left out of this list. The others fall back to the
        // fixed entry, with no bookings, when nothing is stored yet.
        if (account.kind != AccountKind::Payables)
            list << (stored ? *stored : account);
    }
    return list + own;
}

const MoneyAccount &creditAccount()
{
    // This relies on "credit" being in the fixed list: taking it out there would leave a null
    // pointer here. The same goes for "pay" below.
    return *systemAccount(QStringLiteral("credit"));
}

const MoneyAccount &supplierDuesAccount()
{
    return *systemAccount(QStringLiteral("pay"));
}
