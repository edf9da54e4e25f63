/*
 * Shows one account's page from three sources: the live list of accounts, the entries waiting to
 * be sent, and the ledger that m_history reads page by page. start() subscribes to them, and
 * update() works out everything anew whenever one moves: first whether the ledger must be read
 * again, then the account, then the day's summary on a phone, then the rows. The account's live
 * balance already counts entries that the server lacks, so bookedOn() takes them out to tell what
 * the server has.
 */
#include "pages/accounts/account_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/db/app_database.h"
#include "core/db/outbox.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/operations.h"
#include "features/data/peer_data.h"
#include "features/data/records.h"
#include "features/day/cash_day.h"
#include "pages/accounts/account_entry_form.h"
#include "pages/accounts/account_icons.h"
#include "pages/customers/reverse_entry.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/choices.h"
#include <numeric>

AccountController::AccountController(QObject *parent) : RestaurantPage(parent)
{
    // Pages arrive by themselves, later than the account does, so each has to lead to a new
    // update().
    connect(&m_history, &PagedHistory::changed, this, &AccountController::update);
}

// The balance moves with what others enter. Without their entries the day would seem to have begun with another amount. What hasn't come
// to the server yet, from here or over the local network, is in no ledger.
static AccountBooks bookedOn(Tx &tx, const QString &restaurantId, const QString &accountId)
{
    // An account that isn't there counts as one with no entries and a balance of 0.
    const auto account = recordWith<MoneyAccount>(tx, restaurantId, accountId).value_or(MoneyAccount());
    AccountBooks booked{.entries = account.entries, .balance = account.balance};
    for (const MoneyTxn &entry : pendingTxnsNow(tx, restaurantId) + peerTxnsNow(tx, restaurantId)) {
        // Counts lines, not entries, as one entry may touch the account with several. With a
        // balance of 500 and a waiting entry of 200 coming in, 300 is booked.
        booked.entries -= std::ranges::count(entry.lines, accountId, &MoneyLine::accountId);
        booked.balance -= entry.amountFor(accountId);
    }
    return booked;
}

void AccountController::start()
{
    // Set before anything is followed or read, since both the span of the history and update()
    // depend on it.
    m_isTouch = providers().get<UserInterface>()->isTouch();
    followRestaurant();
    followMinutes();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_pending, pendingTxnsProvider(providers(), m_restaurantId));
    // These cover what bookedOn() reads: the account, the outbox and the entries of peers. A
    // source missing here would leave the booked figures stale.
    const Topics topics{docsTopic(m_restaurantId, RecordKind<MoneyAccount>::name), outboxTopic(m_restaurantId), dataOverlay().topic(m_restaurantId)};
    // Copies the ids rather than the page, so the query doesn't depend on the page's life.
    const auto look = [restaurantId = m_restaurantId, accountId = m_accountId](Tx &tx) { return bookedOn(tx, restaurantId, accountId); };
    follow(m_booked, providers().get<AppDatabase>()->watch(topics, look));
    // Only this first reading syncs beforehand; those that update() starts do not.
    reload(true);
}

void AccountController::reload(bool syncFirst)
{
    m_history.read(providers().get<RestaurantDataRepository>(), m_restaurantId, m_accountId, syncFirst);
}

int AccountController::dayOf(qint64 at) const
{
    // Until the restaurant is known, the day begins at midnight.
    return businessDay(QDateTime::fromMSecsSinceEpoch(at), restaurant() ? restaurant()->dayStartMinutes() : 0);
}

QDateTime AccountController::dayStart() const
{
    const int minutes = restaurant() ? restaurant()->dayStartMinutes() : 0;
    return dayWindow(businessDay(providers().get<Clock>()->now(), minutes), minutes).start;
}

// A phone sums up the whole day. Where that has hundreds of entries, the person asks for more.
std::optional<QDateTime> AccountController::History::since() const
{
    constexpr int mostByItself = 7 * 30;
    // If 210 entries are loaded and the morning is still missing, isWholeSince() is false and
    // showToday() leaves the summary empty.
    return m_page->m_isTouch && count() < mostByItself ? std::optional(m_page->dayStart()) : std::nullopt;
}

QString AccountController::icon() const
{
    return m_account ? accountIcon(m_account->kind) : QString();
}

QString AccountController::detail() const
{
    return !m_account || (m_isTouch && isOfKind(AccountKind::Cash)) ? QString() : m_account->subtitle();     // there the balance's title says it
}

QString AccountController::balanceTitle() const
{
    // The order counts: what customers owe is named first, then a card's debt, and only then the
    // till or a plain balance.
    if (lends())
        return QStringLiteral("To collect");
    if (isOfKind(AccountKind::Cc) && owes())
        return QStringLiteral("Outstanding");
    return m_isTouch && isOfKind(AccountKind::Cash) ? QStringLiteral("Cash in the till now") : QStringLiteral("Balance");
}

QString AccountController::balance() const
{
    // The sign is turned under the same condition that gives the title "Outstanding": a card at
    // -5000 reads as 5000 outstanding. Change both together.
    return m_account ? money(isOfKind(AccountKind::Cc) && owes() ? -m_account->balance : m_account->balance) : QString();
}

QVariantList AccountController::filters() const
{
    using enum LedgerFilter;
    return choices({All, Sales, Expenses, Transfers, InOut}, &ledgerFilterLabel);
}

void AccountController::setFilter(int filter)
{
    m_filter = LedgerFilter(filter);
    update();
}

void AccountController::update()
{
    bool isBehind = m_history.notice(*m_pending);            // they now are among the server's
    // m_read takes the new books and read the ones before. The first time there are none before,
    // so nothing is read again, as start() has just asked for the ledger.
    const auto read = m_booked.isReady() ? std::exchange(m_read, *m_booked) : std::nullopt;
    // Books that went from 10 entries and 500 to 11 and 700 mean that the server has an entry
    // which the loaded pages may lack.
    isBehind |= read && read != m_read;
    if (isBehind)
        reload(false);
    const QList<MoneyAccount> accounts = accountList(*m_accounts);
    const auto found = std::ranges::find(accounts, m_accountId, &MoneyAccount::id);
    m_account = found == accounts.end() ? std::nullopt : std::optional(*found);
    if (m_isTouch)
        showToday();
    showEntries();
    RestaurantPage::update();
}

void AccountController::showToday()
{
    const QDateTime start = dayStart();
    if (m_history.isLoading())
        return;                              // its pages come one after the other; what was said of it stays until then
    // Each return below leaves the map empty, which tells the page that the day isn't known as a
    // whole.
    m_today.clear();
    const QList<MoneyTxn> waiting = m_history.waiting();
    QList<MoneyTxn> entries = waiting + m_history.sent();
    // A day's sums are only right if the loaded entries reach back past its start, or nothing
    // older exists.
    if (!m_history.isWholeSince(start) || entries.isEmpty() || !m_account || !m_account->holdsMoney() || !m_booked.isReady())
        return;
    // The pages go further back than today, and earlier entries would be counted as today's.
    entries.removeIf([&](const MoneyTxn &entry) { return entry.at < start.toMSecsSinceEpoch(); });
    const DaySoFar day = daySoFar(entries, m_accountId, *m_accounts);
    const auto linesOf = [this](const std::vector<DayLine> &lines) {
        QVariantList all;
        for (const DayLine &line : lines)
            all << QVariantMap{{"text", line.label}, {"value", money(line.paise)}, {"filter", int(line.filter)}};
        return all;
    };
    const QString symbol = currencySymbol(restaurant() ? restaurant()->currencyCode() : QString());
    const qint64 in = day.in(), out = day.out();
    // Starts from the booked balance and adds the waiting entries, so that it matches the entries
    // summed above. With 1000 booked, 200 waiting and 300 sent today, it is 1200; less today's
    // 500, the day opened at 700.
    const qint64 listed = std::accumulate(waiting.begin(), waiting.end(), m_booked->balance, [this](qint64 sum, const MoneyTxn &entry) { return sum + entry.amountFor(m_accountId); });
    // The share is the part that came in: 300 in and 100 out give 0.75. On a day without movement
    // it is 0 instead of a division by zero.
    m_today = {{"summary", "Opened today at " + money(listed - (in - out)) + QStringLiteral(" · ") + signedPaise(in - out, symbol) + " today"},
               {"came", signedPaise(in, symbol)}, {"went", signedPaise(-out, symbol)}, {"share", in + out > 0 ? double(in) / double(in + out) : 0.0},
               {"spoken", "Came in " + money(in) + ", went out " + money(out)}, {"cameLines", linesOf(day.cameIn)}, {"wentLines", linesOf(day.wentOut)}};
}

void AccountController::showEntries()
{
    const auto isHidden = [this](const MoneyTxn &entry) { return !keeps(m_filter, entry); };
    QList<MoneyTxn> waiting = m_history.waiting(), sent = m_history.sent();
    // Filtered before the sums are made, so a day's sum is that of the entries shown.
    waiting.removeIf(isHidden);
    sent.removeIf(isHidden);
    // Stays empty on a desktop, whose headings then carry no sum. Waiting entries aren't counted
    // either, as they stand under a heading of their own.
    QHash<int, qint64> sums;                 // by day
    if (m_isTouch)
        for (const MoneyTxn &entry : sent)
            sums[dayOf(entry.at)] += entry.amountFor(m_accountId);
    if (m_history.hasOlder())                // there may be more of that day
        sums.remove(dayOf(m_history.oldestTime()->toMSecsSinceEpoch()));

    const QList<ExpenseCategory> categories = expenseCategories(restaurant() ? restaurant()->settings : JsonObject());
    const QString symbol = currencySymbol(restaurant() ? restaurant()->currencyCode() : QString());
    const QSet<QString> reversed = m_history.reversed();
    const QDate today = providers().get<Clock>()->now().date();
    std::vector<StatementRow> rows;
    QString last;
    // Remembers the last heading, so it must be called in the order of display: only the first
    // entry of a run gets the heading and the sum.
    const auto add = [&](const MoneyTxn &entry, const QString &heading, const QString &sum) {
        const QString time = QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(entry.at), QStringLiteral("h:mm ap")), note = entry.note.value_or(QString());
        const qint64 amount = entry.amountFor(m_accountId);
        const bool isFirst = heading != last, isReversed = reversed.contains(entry.id);
        rows.push_back({.id = entry.id, .heading = isFirst ? heading : QString(),
                        .entry = {{"title", accountTxnTitle(entry, m_accountId, *m_accounts, categories)}, {"detail", note.isEmpty() ? time : time + QStringLiteral(" · ") + note},
                                  {"amount", signedPaise(amount, symbol)}, {"sign", amount > 0 ? -1 : 0}, {"icon", txnIcon(entry.type)}, {"reversed", isReversed}, {"struck", isReversed}},
                        .sum = isFirst ? sum : QString()});
        last = heading;
    };
    for (const MoneyTxn &entry : waiting)
        add(entry, QStringLiteral("Not sent yet"), {});
    for (const MoneyTxn &entry : sent) {
        const int day = dayOf(entry.at);
        // For a day that starts at 4:00, an entry at 1:30 belongs to the day before on a phone,
        // but to its calendar date on a desktop. A sum removed above leaves the heading without
        // one.
        add(entry, dayLabel(m_isTouch ? dayDate(day) : QDateTime::fromMSecsSinceEpoch(entry.at).date(), today),
            sums.contains(day) ? signedPaise(sums.value(day), symbol) : QString());
    }
    m_rows.show(std::move(rows));
}

QString AccountController::whyEmpty() const
{
    // While pages are loading or after an error it is too early to call the list empty.
    if (!m_rows.rows().empty() || m_history.isLoading() || !m_history.error().isEmpty())
        return {};
    // Asks the history and not the rows, which may be empty just because of the filter.
    if (!m_history.hasEntries() && m_history.waiting().isEmpty())
        return QStringLiteral("No entries yet.");
    return m_history.hasOlder() ? QStringLiteral("None of these in the entries loaded so far.") : QStringLiteral("No entries of this kind.");
}

void AccountController::openEntry(const QString &id)
{
    if (const auto entry = m_history.entryWith(id))
        launch(look(this, *entry));
}

// Static, with a guarded pointer and its own copy of the entry, because the page may be closed
// while the dialog is open.
Task<> AccountController::look(QPointer<AccountController> self, MoneyTxn entry)
{
    if (!self->restaurant())
        co_return;
    using enum AccountEntryForm::Answer;
    const auto form = new AccountEntryForm(*self->restaurant(), entry, self->m_accountId, *self->m_accounts, self->m_history.reversed().contains(entry.id));
    const auto answer = co_await askForm<AccountEntryForm::Answer>(self, "AccountEntryDialog", form);
    // Covers a dialog closed without an answer and a page that has gone; self may not be touched
    // before this.
    if (!answer || !self)
        co_return;
    // The answer that isn't named here is the reversal. The restaurant is looked up again for it,
    // as it may have gone while the dialog was open.
    if (*answer == Bill)
        emit self->billWanted(entry.ref.value_or(QString()));
    else if (*answer == Customer)
        emit self->customerWanted(entry.customer.value_or(QString()));
    else if (*answer == Expenses)
        co_await openExpense(self, entry.id);
    else if (self->restaurant())
        co_await self->undo(entry);
}

Task<> AccountController::openExpense(QPointer<AccountController> self, QString id)
{
    const auto find = [restaurantId = self->m_restaurantId, id](Tx &tx) { return expenseWith(tx, restaurantId, id); };
    const auto expense = co_await self->providers().get<AppDatabase>()->read(find);
    // An expense that is missing, cancelled or tied to a supplier gives an empty id, which opens
    // the whole list.
    const bool opens = expense && !expense->cancelled && !expense->supplierId;
    if (self)
        emit self->expenseWanted(opens ? id : QString());
}

bool AccountController::canReverse(const QString &id) const
{
    const auto entry = m_history.entryWith(id);
    return entry && can("accounts") && m_history.canReverse(*entry);
}

void AccountController::reverse(const QString &id)
{
    // The check has just found the entry among those loaded, so it can be dereferenced here.
    if (canReverse(id))
        launch(undo(*m_history.entryWith(id)));
}

// No coroutine itself: it builds the text at once and passes on the task of reverseEntry(). The
// attribute tells Clang that this is meant.
[[clang::coro_wrapper]] Task<> AccountController::undo(const MoneyTxn &entry)
{
    // Negated to show what will be added: for an entry that brought in 250, the question names 250
    // going out.
    const QString opposite = signedPaise(-entry.amountFor(m_accountId), currencySymbol(restaurant()->currencyCode()));
    return reverseEntry(&m_history, *restaurant(), entry, "An opposite entry of " + opposite + " is added. Nothing is deleted.");
}

TILLORA_QML_TYPE("Tillora.Pages", AccountController)
#include "moc_account_controller.cpp"
