/*
 * Describes money entries as one account sees them: their titles, their filter, and the sums of a
 * day. The sign of an entry's amount for that account tells in from out throughout. For the day,
 * each entry gets its amount and peer, the parts of a bill change are joined, and the results are
 * added up by label. The filter buttons and the day's lines share one mapping from type to filter.
 */
#include "features/money/account_ledger.h"
#include "features/data/pending_txn.h"
#include <algorithm>

using enum TxnType;

QList<MoneyAccount> entryAccounts(const ById<MoneyAccount> &accounts)
{
    QList<MoneyAccount> list = accountList(accounts);
    list.removeIf([](const MoneyAccount &account) { return account.kind == AccountKind::Credit; });
    return list;
}

// System accounts are answered first, so they have a name even if the map lacks them. An unknown
// id and an account marked as deleted read the same.
QString ledgerAccountName(const ById<MoneyAccount> &accounts, const QString &accountId)
{
    if (MoneyAccount::isSystemId(accountId))
        return MoneyAccount::fromData(accountId, {}).name;
    const MoneyAccount *account = accounts.find(accountId);
    return account && !account->deleted ? account->name : QStringLiteral("Deleted account");
}

QString accountTxnTitle(const MoneyTxn &entry, const QString &accountId, const ById<MoneyAccount> &accounts, const QList<ExpenseCategory> &categories)
{
    const QString label = txnTypeLabel(entry.type);
    // The peer comes before the type: an entry with one is titled as a transfer, "to" when the
    // amount is below 0 for this account.
    if (const auto peer = entry.peerOf(accountId))
        return (entry.amountFor(accountId) < 0 ? "Transfer to " : "Transfer from ") + ledgerAccountName(accounts, *peer);
    if (entry.type == Expense || (entry.type == Reversal && entry.category))
        return label + QStringLiteral(" · ") + categoryName(entry.category.value_or(QString()), categories);
    return label;
}

QString ledgerFilterLabel(LedgerFilter filter)
{
    switch (filter) {
    case LedgerFilter::All:       return QStringLiteral("All");
    case LedgerFilter::Sales:     return QStringLiteral("Sales & refunds");
    case LedgerFilter::Expenses:  return QStringLiteral("Expenses");
    case LedgerFilter::Transfers: return QStringLiteral("Transfers");
    case LedgerFilter::InOut:     return QStringLiteral("Money in / out");
    }
    Q_UNREACHABLE();
}

// Each entry has just one filter besides All. A type that isn't listed falls under InOut, so a new
// one still shows up somewhere.
static LedgerFilter filterOf(const MoneyTxn &entry)
{
    switch (entry.type) {
    case Sale:
    case Refund:   return LedgerFilter::Sales;
    case Expense:  return LedgerFilter::Expenses;
    case Transfer: return LedgerFilter::Transfers;
    case Reversal: return undoesExpense(entry.category, entry.note) ? LedgerFilter::Expenses : LedgerFilter::InOut;
    default:       return LedgerFilter::InOut;
    }
}

bool keeps(LedgerFilter filter, const MoneyTxn &entry)
{
    return filter == LedgerFilter::All || filter == filterOf(entry);
}

// The label is also the key by which daySoFar adds up, so entries that read the same become one
// line. Transfers to and from the same peer stay apart.
static QString dayLabelOf(const MoneyTxn &entry, const QString &accountId, const ById<MoneyAccount> &accounts)
{
    switch (entry.type) {
    case Sale:     return QStringLiteral("Sales");
    case Refund:   return QStringLiteral("Refunds");
    case Expense:  return QStringLiteral("Expenses");
    case Reversal: return undoesExpense(entry.category, entry.note) ? QStringLiteral("Expense reversals") : QStringLiteral("Reversals");
    case Transfer:
        if (const auto peer = entry.peerOf(accountId))
            return (entry.amountFor(accountId) < 0 ? "To " : "From ") + ledgerAccountName(accounts, *peer);
        return QStringLiteral("Transfers");
    default:       return txnTypeLabel(entry.type);
    }
}

// For a transfer this is only a first test: one noted "Cancelled party" passes too, and
// withBillChangesAsOne then tells it apart by its peer.
bool isOfBillChange(TxnType type, const std::optional<QString> &note)
{
    return (type == Sale || type == Refund || type == Transfer) && note && (note->startsWith(u"Edited ") || note->startsWith(u"Cancelled "));
}

DaySoFar daySoFar(const QList<MoneyTxn> &entries, const QString &accountId, const ById<MoneyAccount> &accounts)
{
    // Adds what withBillChangesAsOne needs. After joining, only delta holds the sum; amountFor
    // still gives the amount of a single entry.
    struct Move : MoneyTxn {
        qint64 delta = 0;
        std::optional<QString> peer = {};
    };
    QList<Move> moves;
    for (const MoneyTxn &entry : entries)
        moves << Move{entry, entry.amountFor(accountId), entry.peerOf(accountId)};
    DaySoFar day;
    int bills = 0;
    // If "Edited INV-007" takes out 50000 and brings in 60000 within 30 seconds, one sale of 10000
    // arrives here. It adds to Sales but not to the number of bills.
    for (const Move &entry : withBillChangesAsOne(moves)) {
        const qint64 amount = entry.delta;
        // An edit whose parts cancel out leaves no line; without this it would land among what
        // went out.
        if (amount == 0)
            continue;
        bills += entry.type == Sale && !isOfBillChange(entry.type, entry.note);
        const QString label = dayLabelOf(entry, accountId, accounts);
        std::vector<DayLine> &side = amount > 0 ? day.cameIn : day.wentOut;
        auto line = std::ranges::find(side, label, &DayLine::label);
        // Inserting can move the vector's memory, so the iterator has to be taken anew from
        // insert.
        if (line == side.end())
            line = side.insert(line, DayLine{label, filterOf(entry)});
        line->paise += std::abs(amount);
    }
    for (std::vector<DayLine> *side : {&day.cameIn, &day.wentOut}) {
        // Negating the sum puts the largest first, and equal sums go by label. The number of bills
        // is added only afterwards, as the search above needs the plain "Sales".
        std::ranges::sort(*side, {}, [](const DayLine &line) { return std::pair(-line.paise, line.label); });
        for (DayLine &line : *side)
            if (line.label == u"Sales")
                line.label += QStringLiteral(" · %1 %2").arg(bills).arg(QLatin1String(bills == 1 ? "bill" : "bills"));
    }
    return day;
}

static qint64 sumOf(const std::vector<DayLine> &lines)
{
    qint64 sum = 0;
    for (const DayLine &line : lines)
        sum += line.paise;
    return sum;
}

qint64 DaySoFar::in() const { return sumOf(cameIn); }
qint64 DaySoFar::out() const { return sumOf(wentOut); }
