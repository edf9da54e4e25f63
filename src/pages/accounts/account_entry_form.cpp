/*
 * Turns one ledger entry, seen from one account, into the texts a dialog shows and the next steps
 * it offers. The constructor fixes what can't change, such as the title and the signed amount. For
 * a sale or refund with a reference, start() then subscribes to the bill, whose changes are passed
 * on as changed so that facts(), about() and ways() are read again. bill() and billNumber() feed
 * those three and cope with a bill that isn't there. What the user picks comes back through go().
 */
#include "pages/accounts/account_entry_form.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/money/account_ledger.h"
#include "features/orders/bill_documents.h"
#include "pages/accounts/account_icons.h"
#include "pages/orders/bill_sharing.h"

using enum TxnType;

// Title and amount are worked out from m_entry and m_accounts, not from the parameters, which have
// been moved from by then. This relies on the header declaring both members before m_title and
// m_amount, since members are initialised in order of declaration.
AccountEntryForm::AccountEntryForm(const Restaurant &restaurant, MoneyTxn entry, const QString &accountId, ById<MoneyAccount> accounts, bool isReversed)
    : m_restaurant(restaurant), m_entry(std::move(entry)), m_accountId(accountId), m_accounts(std::move(accounts)),
      m_title(accountTxnTitle(m_entry, accountId, m_accounts, expenseCategories(restaurant.settings))), m_amount(m_entry.amountFor(accountId)),
      m_isReversed(isReversed)
{
}

void AccountEntryForm::start()
{
    // Past this check m_entry.ref is known to hold a value, so it can be dereferenced below.
    if (!isOfBill())
        return;
    m_bill = billProvider(providers(), m_restaurant.id, *m_entry.ref);
    connect(m_bill.get(), &LiveBase::changed, this, &AccountEntryForm::changed);
    // Covers a bill that was already there before the connection was made.
    emit changed();
}

bool AccountEntryForm::isOfBill() const
{
    return (m_entry.type == Sale || m_entry.type == Refund) && m_entry.ref && !m_entry.ref->isEmpty();
}

const std::optional<Bill> &AccountEntryForm::bill() const
{
    // Handed out by reference, so the empty value has to outlive the call; hence static.
    static const std::optional<Bill> none;
    return m_bill ? m_bill->valueOr(none) : none;
}

QString AccountEntryForm::billNumber() const
{
    const QString note = m_entry.note.value_or(QString());
    if (!isOfBill())
        return {};
    // Until the bill is there its number is taken from the note: "Bill 1042" gives "1042", the
    // prefix being five characters long. Any other note gives nothing.
    return bill() ? bill()->number : note.startsWith(u"Bill ") ? note.mid(5) : QString();
}

QString AccountEntryForm::money(qint64 paise) const
{
    return formatPaise(paise, currencySymbol(m_restaurant.currencyCode()));
}

QString AccountEntryForm::icon() const
{
    return txnIcon(m_entry.type);
}

QString AccountEntryForm::amount() const
{
    return signedPaise(m_amount, currencySymbol(m_restaurant.currencyCode()));
}

QString AccountEntryForm::tag() const
{
    return m_isReversed ? QStringLiteral("Reversed") : m_entry.pending ? QStringLiteral("Not sent yet") : QString();
}

QString AccountEntryForm::when() const
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(m_entry.at);
    return dayLabel(time.date(), providers().get<Clock>()->now().date()) + ", " + QLocale::c().toString(time, QStringLiteral("h:mm ap"));
}

QString AccountEntryForm::hint() const
{
    return m_entry.pending ? QStringLiteral("Not sent yet: it goes with the next sync.") : m_entry.type == Expense ? QStringLiteral("Cancel or edit it from Expenses.") : QString();
}

QVariantList AccountEntryForm::facts() const
{
    QVariantList all;
    // Drops empty values, so the calls below can pass a fact that doesn't apply without checking
    // first.
    const auto add = [&all](const char *text, const QString &value) {
        if (!value.isEmpty())
            all << QVariantMap{{"text", text}, {"value", value}};
    };
    add("When", when());
    const QString here = ledgerAccountName(m_accounts, m_accountId);
    // The sign tells the direction as seen from this account: at +50000 paise the money came from
    // the peer to here, at -50000 it went from here to the peer.
    if (const auto peer = m_entry.peerOf(m_accountId)) {
        const QString there = ledgerAccountName(m_accounts, *peer);
        add("From", m_amount > 0 ? there : here);
        add("To", m_amount > 0 ? here : there);
    } else {
        add(m_amount > 0 ? "Received in" : "Paid from", here);
    }
    add("Bill", billNumber());
    if (const std::optional<Bill> &of = bill()) {
        add("Customer", of->customer ? of->customer->name : QString());
        if (const double items = of->qtyCount(); items > 0)
            add("Items", qtyText(items) + (items == 1 ? " item" : " items") + QStringLiteral(" · bill total ") + money(of->total));
        QStringList payments;
        for (const Payment &payment : of->payments)
            payments << ledgerAccountName(m_accounts, payment.account) + ' ' + money(payment.amount);
        // A single payment adds no row; a bill split over two or more accounts lists each with its
        // share.
        if (payments.size() > 1)
            add("Paid by", payments.join(QStringLiteral(" · ")));
    }
    const QString note = m_entry.note.value_or(QString());
    // A note that says just "Bill 1042" is left out when 1042 is already the Bill row. A longer
    // note still shows, as does one on an entry without a bill number.
    add("Note", billNumber().isEmpty() || note != "Bill " + billNumber() ? note : QString());
    add("Recorded by", m_entry.by.value_or(QString()));
    return all;
}

QString AccountEntryForm::about() const
{
    const QString here = ledgerAccountName(m_accounts, m_accountId), bill = billNumber().isEmpty() ? QStringLiteral("its bill") : "bill " + billNumber();
    // Comes before the type, so a sale that is still pending gets this text and not the one about
    // its bill.
    if (m_entry.pending)
        return QStringLiteral("Saved on this phone. It is sent with the next sync, and the balance already counts it.");
    switch (m_entry.type) {
    case Open:     return "The amount " + here + " started with.";
    case MoneyIn:  return "Money added to " + here + " by hand, such as change brought in or an owner top-up.";
    case MoneyOut: return "Money taken out of " + here + " by hand, such as a bank deposit or an owner withdrawal.";
    case Transfer: return QStringLiteral("Money moved between your own accounts. It does not count as a sale or an expense.");
    case Sale:     return "Added when " + bill + " was paid. To change or cancel it, edit or cancel the bill; this entry follows on its own.";
    case Refund:   return "Money given back on " + bill + ". It changes only when the bill is edited again.";
    case Expense:  return QStringLiteral("Recorded from Expenses. Edit or cancel the expense there and this entry is reversed for you.");
    case Reversal: return QStringLiteral("Cancels an earlier entry by adding its opposite. Nothing was deleted.");
    }
    // The switch has no default, so a new TxnType needs its own case; reaching this line is
    // undefined behaviour.
    Q_UNREACHABLE();
}

QVariantList AccountEntryForm::ways() const
{
    QVariantList all;
    const auto add = [&all](const char *way, const char *text, const char *icon) { all << QVariantMap{{"value", way}, {"text", text}, {"icon", icon}}; };
    // Sharing needs the bill itself, while viewing needs only the reference, so "bill" can be
    // offered when "share" is not.
    if (bill())
        add("share", "Share bill", "share");
    if (isOfBill())
        add("bill", "View bill", "receipt");
    if (m_entry.type == Expense)
        add("expenses", "Open expenses", "expenses");
    if (m_entry.customer && !m_entry.customer->isEmpty())
        add("customer", "View customer", "customer");
    return all;
}

void AccountEntryForm::go(const QString &way)
{
    if (way == u"share" && bill())
        launch(shareBill(this, m_restaurant, *bill()));
    else
        answer(way == u"bill" ? Answer::Bill : way == u"customer" ? Answer::Customer : Answer::Expenses);
}

TILLORA_QML_TYPE("Tillora.Pages", AccountEntryForm)
#include "moc_account_entry_form.cpp"
