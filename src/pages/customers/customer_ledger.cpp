/*
 * Turns one customer's account into the rows of a statement. start() follows the live records and
 * asks for the first read of the history, and update() rebuilds the rows from both. Changing the
 * customer starts the history anew, while openEntry() leads from a row's id to a dialog and from
 * there to the bill or a reversal.
 */
#include "pages/customers/customer_ledger.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/customers/statement.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/customers/reverse_entry.h"
#include "pages/customers/statement_entry_form.h"
#include "pages/dialogs/dialogs.h"

CustomerLedger::CustomerLedger(QObject *parent) : RestaurantPage(parent)
{
    // The history is a member of its own and not one of the followed records, so its changes are
    // tied to update() by hand.
    connect(&m_history, &PagedHistory::changed, this, &CustomerLedger::update);
}

void CustomerLedger::start()
{
    followRestaurant();
    followMinutes();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    follow(m_pending, pendingTxnsProvider(providers(), m_restaurantId));
    follow(m_others, peerTxnsProvider(providers(), m_restaurantId));
    follow(m_lastTold, lastToldProvider(providers(), m_restaurantId, "cus", m_customerId));
    // Until this is set, setCustomerId() only stores the id, and the calls above pick it up.
    m_isStarted = true;
    reload(true);
}

void CustomerLedger::setCustomerId(const QString &id)
{
    // The new id is stored in any case; the exchange hands back the old one to compare. The same
    // id again ends here.
    if (std::exchange(m_customerId, id) == id || !m_isStarted)
        return;
    m_history.startAnew();
    // This provider is asked by customer, so it is followed again; the others take just the
    // restaurant's id and stay.
    follow(m_lastTold, lastToldProvider(providers(), m_restaurantId, "cus", m_customerId));
    reload(true);
}

void CustomerLedger::reload(bool syncFirst)
{
    if (m_customerId.isEmpty() || !mayLoad())
        return;
    m_history.read(providers().get<RestaurantDataRepository>(), m_restaurantId, m_customerId, syncFirst);
}

const Customer *CustomerLedger::customer() const
{
    const Customer *found = m_customers->find(m_customerId);
    return found && !found->deleted ? found : nullptr;
}

QDate CustomerLedger::today() const
{
    return providers().get<Clock>()->now().date();
}

bool CustomerLedger::shows(const MoneyTxn &entry) const
{
    return isOnStatement(entry);
}

QList<MoneyTxn> CustomerLedger::shown(QList<MoneyTxn> entries) const
{
    entries.removeIf([this](const MoneyTxn &entry) { return !shows(entry); });
    return entries;
}

void CustomerLedger::update()
{
    // While m_lastTold isn't ready, nullopt goes in, so that "not known yet" can't pass for a
    // number.
    if (m_history.notice(*m_pending, m_lastTold.isReady() ? std::optional(*m_lastTold) : std::nullopt, *m_others))
        reload(false);                       // they now are among the server's
    const auto describe = [this, accounts = accountList(*m_accounts)](const MoneyTxn &entry) {
        const QString title = statementTitle(entry, accounts);
        const qint64 credit = creditOf(entry);
        return QVariantMap{{"title", title}, {"detail", statementNote(entry, title)}, {"amount", signedCredit(credit, symbol())},
                           {"sign", credit > 0 ? 1 : credit < 0 ? -1 : 0}, {"icon", statementIcon(entry)}};
    };
    // Hidden entries are dropped before the cut: with most() at 5, five that show remain, not five
    // of which some are hidden. Waiting entries don't count towards it.
    m_rows.show(statementRows(pendingEntries(), sentEntries().mid(0, most()), reversedIds(), today(), describe));
    RestaurantPage::update();
}

QString CustomerLedger::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString();
}

void CustomerLedger::openEntry(const QString &id)
{
    if (const auto entry = m_history.entryWith(id))
        launch(look(this, *entry));
}

// Static, with a guarded pointer and its own copy of the entry, because the page may be gone when
// the dialog is answered.
Task<> CustomerLedger::look(QPointer<CustomerLedger> self, MoneyTxn entry)
{
    if (!self->restaurant())
        co_return;
    const auto form = new StatementEntryForm(*self->restaurant(), entry, accountList(*self->m_accounts), self->name(), self->reversedIds().contains(entry.id));
    const auto answer = co_await askForm<StatementEntryForm::Answer>(self, "StatementEntryDialog", form);
    if (!answer || !self)
        co_return;
    if (*answer == StatementEntryForm::Answer::OpenBill) {
        emit self->billWanted(entry.ref.value_or(QString()));
        co_return;
    }
    // Any answer but OpenBill comes here. The restaurant is asked for again, as it may have
    // changed during the wait.
    if (self->restaurant())
        co_await reverseEntry(&self->m_history, *self->restaurant(), entry, "An opposite entry is added and the balance goes back. Nothing is deleted.");
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerLedger)
#include "moc_customer_ledger.cpp"
