/*
 * Turns one ledger entry into the texts of a details dialog: its title, amount, effect on what the
 * customer owes, and rows of facts. The entry is fixed from construction on. Only the bill behind
 * it is live: start() subscribes to it, and each change of it is passed on as changed(), after
 * which bill() reads the new value.
 */
#include "pages/customers/statement_entry_form.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/customers/statement.h"
#include "features/orders/bill_documents.h"

namespace {

QVariantMap fact(const char *label, const QString &value, bool copied = false, bool bold = false)
{
    return {{"label", label}, {"value", value}, {"copied", copied}, {"bold", bold}};
}

}

// The title is made from the members because the parameters of the same content have been moved
// from by then. This needs m_entry and m_accounts to be declared before m_title.
StatementEntryForm::StatementEntryForm(const Restaurant &restaurant, MoneyTxn entry, QList<MoneyAccount> accounts, const QString &customer, bool isReversed)
    : m_restaurant(restaurant), m_entry(std::move(entry)), m_accounts(std::move(accounts)), m_customer(customer.isEmpty() ? "the customer" : customer),
      m_title(statementTitle(m_entry, m_accounts)), m_symbol(currencySymbol(restaurant.currencyCode())), m_isReversed(isReversed)
{
}

void StatementEntryForm::start()
{
    // For other entries m_bill stays null, and bill() gives no rows.
    if (!isOfBill() || !m_entry.ref)
        return;
    m_bill = billProvider(providers(), m_restaurant.id, *m_entry.ref);
    connect(m_bill.get(), &LiveBase::changed, this, &StatementEntryForm::changed);
    emit changed();
}

QString StatementEntryForm::icon() const
{
    return statementIcon(m_entry);
}

QString StatementEntryForm::when() const
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(m_entry.at);
    return dayLabel(time.date(), providers().get<Clock>()->now().date()) + ", " + QLocale::c().toString(time, QStringLiteral("h:mm ap"));
}

QString StatementEntryForm::tag() const
{
    // Reversed wins over pending here, while the status in facts() puts pending first.
    return m_isReversed ? QStringLiteral("Reversed") : m_entry.pending ? QStringLiteral("Not sent") : QString();
}

int StatementEntryForm::sign() const
{
    const qint64 credit = creditOf(m_entry);
    // A positive credit raises what the customer owes. A reversed entry gives 0 whatever its
    // amount, though amount() still shows the figure with its sign.
    return m_isReversed || credit == 0 ? 0 : credit > 0 ? 1 : -1;
}

QString StatementEntryForm::amount() const
{
    return signedCredit(creditOf(m_entry), m_symbol);
}

QString StatementEntryForm::effect() const
{
    if (m_isReversed)
        return QStringLiteral("Reversed: no longer counts");
    if (sign() == 0)
        return QStringLiteral("No change to the balance");
    return (sign() > 0 ? "Added to what " : "Taken off what ") + m_customer + " owes";
}

QString StatementEntryForm::amountOn(const QString &accountId, qint64 paise) const
{
    // The minus is written before the currency symbol, so the number itself is formatted without a
    // sign: -5000 paise becomes the name, " -", the symbol and the text for 5000.
    return nameIn(m_accounts, accountId) + (paise < 0 ? QStringLiteral(" -") : QStringLiteral(" ")) + m_symbol + paiseText(std::abs(paise));
}

QVariantList StatementEntryForm::bill() const
{
    // The bill is held by reference, so the fallback is static to outlive the expression that
    // picks it.
    static const std::optional<Bill> none;
    const std::optional<Bill> &bill = m_bill ? m_bill->valueOr(none) : none;
    // Nothing shows until the bill has arrived; changed() then brings the rows.
    if (!bill)
        return {};
    QStringList order{orderTypeLabel(bill->type)}, payments;
    if (bill->tableLabel)
        order << *bill->tableLabel;
    order << QString::number(bill->lines.size()) + (bill->lines.size() == 1 ? " item" : " items");
    for (const auto &payment : bill->payments)
        payments << amountOn(payment.account, payment.amount);
    QVariantList facts{fact("Bill", bill->number, false, true), fact("Order", order.join(QStringLiteral(" · "))),
                       fact("Bill total", formatPaise(bill->total, m_symbol), false, true)};
    if (!payments.isEmpty())
        facts << fact("Paid with", payments.join(QStringLiteral(" · ")));
    if (bill->status == BillStatus::Voided)
        facts << fact("Bill", QStringLiteral("Cancelled"));
    return facts;
}

QVariantList StatementEntryForm::facts() const
{
    QVariantList facts{fact("When", QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(m_entry.at), QStringLiteral("ddd, d MMM yyyy · h:mm ap")))};
    // The line on the credit account is left out, as amount() and effect() already tell it. For
    // the others the label carries the direction: -20000 paise reads as paid out from that
    // account, without a minus.
    for (const MoneyLine &line : m_entry.lines)
        if (line.accountId != creditAccount().id && line.paise != 0)
            facts << fact(line.paise > 0 ? "Received in" : "Paid out from",
                          nameIn(m_accounts, line.accountId) + QStringLiteral(" · ") + m_symbol + paiseText(std::abs(line.paise)));
    const QString note = statementNote(m_entry, m_title);
    // An entry of a bill may carry a note that starts with "Bill "; it is dropped, since the rows
    // of bill() describe the bill.
    if (!note.isEmpty() && !(isOfBill() && note.startsWith(u"Bill ")))
        facts << fact("Note", note);
    if (m_entry.by)
        facts << fact("Recorded by", *m_entry.by);
    // For a reversal, ref holds the id of the entry it undoes; for an entry of a bill, start()
    // reads the same field as the bill's id. The type has to be tested before it is used.
    if (m_entry.type == TxnType::Reversal && m_entry.ref)
        facts << fact("Reverses entry", *m_entry.ref, true);
    if (m_entry.reversedBy)
        facts << fact("Reversed by entry", *m_entry.reversedBy, true);
    facts << fact("Status", m_entry.pending ? QStringLiteral("Not sent yet · goes with the next sync") : m_isReversed ? QStringLiteral("Reversed") : QStringLiteral("Saved"));
    facts << fact("Entry ID", m_entry.id, true);
    return facts;
}

QString StatementEntryForm::hint() const
{
    return isOfBill() ? QStringLiteral("To change it, edit or cancel the bill.") : QString();
}

bool StatementEntryForm::canReverse() const
{
    // m_isReversed is tested beside the entry's own answer, because the caller may know of a
    // reversal that this copy of the entry doesn't show.
    return m_restaurant.canSeeAccounts() && m_entry.canReverse() && !m_isReversed;
}

TILLORA_QML_TYPE("Tillora.Pages", StatementEntryForm)
#include "moc_statement_entry_form.cpp"
