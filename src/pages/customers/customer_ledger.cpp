#include "pages/customers/customer_ledger.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/customers/statement.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/money_commands.h"
#include "pages/customers/statement_entry_form.h"
#include "pages/dialogs/dialogs.h"

CustomerLedger::CustomerLedger(QObject *parent) : RestaurantPage(parent)
{
    connect(&m_history, &PagedHistory::changed, this, &CustomerLedger::update);
}

void CustomerLedger::start()
{
    followRestaurant();
    followMinutes();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    follow(m_pending, pendingTxnsProvider(providers(), m_restaurantId));
    m_isStarted = true;
    reload(true);
}

void CustomerLedger::setCustomerId(const QString &id)
{
    if (std::exchange(m_customerId, id) == id || !m_isStarted)
        return;
    m_reversed.clear();
    m_justSent.clear();
    m_history.forget();
    reload(true);
}

void CustomerLedger::reload(bool syncFirst)
{
    if (m_customerId.isEmpty() || !mayLoad())
        return;
    m_history.syncsFirst |= syncFirst;
    m_history.refresh();
}

Task<QList<MoneyTxn>> CustomerLedger::History::fetch(std::optional<MoneyTxn> last)
{
    const auto data = m_page->providers().get<RestaurantDataRepository>();
    co_return co_await page(data, m_page->m_restaurantId, m_page->m_customerId, last, std::exchange(syncsFirst, false));
}

Task<QList<MoneyTxn>> CustomerLedger::page(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, QString customerId,
                                           std::optional<MoneyTxn> last, bool syncFirst)
{
    try {
        if (syncFirst)
            co_await data->sync(restaurantId);
    } catch (const AppException &) {         // what the server has can still be read
    }
    co_return co_await data->customerTxns(restaurantId, customerId, last ? std::optional(RestaurantDataRepository::PageEnd{last->at, last->id}) : std::nullopt);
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

QList<MoneyTxn> CustomerLedger::pendingEntries() const
{
    QList<MoneyTxn> all = *m_pending;
    all.removeIf([this](const MoneyTxn &entry) { return entry.customer != m_customerId || !shows(entry); });
    return all;
}

QList<MoneyTxn> CustomerLedger::sentEntries() const
{
    QSet<QString> waiting;                   // the server may have one, though its answer was lost
    for (const MoneyTxn &entry : *m_pending)
        waiting << entry.id;
    QList<MoneyTxn> all;
    for (const QList<MoneyTxn> &entries : {m_justSent, m_history.entries()})
        for (const MoneyTxn &entry : entries)
            if (shows(entry) && !waiting.contains(entry.id)) {
                waiting << entry.id;
                all << entry;
            }
    return all;
}

bool CustomerLedger::noticeSent()
{
    if (!m_history.isLoading() && m_history.error().isEmpty())
        m_justSent.clear();
    QList<MoneyTxn> gone = std::exchange(m_unsent, *m_pending);
    gone.removeIf([this](const MoneyTxn &entry) { return std::ranges::find(*m_pending, entry.id, &MoneyTxn::id) != m_pending->end(); });
    std::ranges::copy_if(gone, std::back_inserter(m_justSent), [this](const MoneyTxn &entry) { return entry.customer == m_customerId; });
    return !gone.isEmpty();
}

QSet<QString> CustomerLedger::justReversed() const
{
    QSet<QString> ids = m_reversed;
    for (const QList<MoneyTxn> &entries : {*m_pending, m_justSent})
        for (const MoneyTxn &entry : entries)
            if (entry.type == TxnType::Reversal && entry.ref)
                ids << *entry.ref;
    return ids;
}

QSet<QString> CustomerLedger::reversedIds() const
{
    QSet<QString> ids = justReversed();
    for (const MoneyTxn &entry : m_history.entries())
        if (entry.reversedBy)
            ids << entry.id;
    return ids;
}

void CustomerLedger::update()
{
    if (noticeSent())
        reload(false);                       // they now are among the server's
    const QList<MoneyAccount> accounts = accountList(*m_accounts);
    const QSet<QString> reversed = reversedIds();
    std::vector<StatementRow> rows;
    QString last;
    const auto add = [&](const MoneyTxn &entry, const QString &day) {
        const QString title = statementTitle(entry, accounts), note = statementNote(entry, title);
        const QString time = QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(entry.at), QStringLiteral("h:mm ap"));
        const qint64 credit = creditOf(entry);
        rows.push_back({.id = entry.id, .heading = day == last ? QString() : day,
                        .entry = {{"title", title}, {"detail", note.isEmpty() ? time : time + QStringLiteral(" · ") + note},
                                  {"amount", signedCredit(credit, symbol())}, {"sign", credit > 0 ? 1 : credit < 0 ? -1 : 0},
                                  {"icon", statementIcon(entry)}, {"reversed", reversed.contains(entry.id)}}});
        last = day;
    };
    for (const MoneyTxn &entry : pendingEntries())
        add(entry, QStringLiteral("Not sent yet"));
    for (const MoneyTxn &entry : sentEntries().mid(0, most()))
        add(entry, dayLabel(QDateTime::fromMSecsSinceEpoch(entry.at).date(), today()));
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

QString CustomerLedger::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString();
}

void CustomerLedger::openEntry(const QString &id)
{
    for (const QList<MoneyTxn> &entries : {*m_pending, m_justSent, m_history.entries()})
        for (const MoneyTxn &entry : entries)
            if (entry.id == id)
                return launch(look(this, entry));
}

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
    const Confirmation question{.title = "Reverse this entry?", .message = "An opposite entry is added and the balance goes back. Nothing is deleted.",
                                .confirmLabel = "Reverse", .danger = true, .interrupts = true};
    if (!co_await askToConfirm(self, question) || !self || !self->restaurant())
        co_return;
    const auto data = self->providers().get<RestaurantDataRepository>();
    co_await data->change(self->m_restaurantId, &::reverse, *self->restaurant(), entry);
    if (!self)
        co_return;
    showToast(self, QStringLiteral("Entry reversed"), ToastKind::Success);
    self->m_reversed << entry.id;
    self->reload(true);
    self->update();
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerLedger)
#include "moc_customer_ledger.cpp"
