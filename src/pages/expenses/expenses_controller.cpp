/*
 * Shows one month of expenses, newest first, as plain rows and grouped by day, with a total, a
 * count and filters by category. A change of month goes through show(), which clears the old state
 * and launches load() to fetch the month if it isn't here. update() rebuilds all that is shown
 * from the followed expenses. Months are numbers such as 202405 and days such as 20240531, so a
 * day divided by 100 is its month.
 */
#include "pages/expenses/expenses_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/errors/errors.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/expenses/category_icon.h"
#include <QLocale>

void ExpensesController::start()
{
    followRestaurant();
    followMinutes();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_expenses, expensesProvider(providers(), m_restaurantId));
}

QVariantMap ExpensesController::sums() const
{
    QVariantMap sums;
    // The keys are the days' labels, as in the rows, not their numbers.
    for (const ExpenseDay &day : m_days.rows())
        sums.insert(day.day, day.sum);
    return sums;
}

QString ExpensesController::month() const
{
    return m_month > 0 ? monthLabel(m_month) : QString();
}

QString ExpensesController::count() const
{
    return QString::number(m_count) + (m_count == 1 ? QStringLiteral(" expense") : QStringLiteral(" expenses"));
}

QString ExpensesController::whyEmpty() const
{
    return QStringLiteral("Record rent, salaries, bills and other spending. Each one takes the money out of the account it was paid from. "
                          "Buy stock through Inventory instead, so it is counted.");
}

void ExpensesController::setFilter(const QString &category)
{
    // update() drops the filter again if no expense of the month has this category.
    m_filter = category;
    update();
}

void ExpensesController::move(int months)
{
    // Goes by the first of the month, so that the year carries over: 202401 and -1 give 1 December
    // 2023, thus 202312. A month after the current one is ignored.
    const QDate first = dayDate(m_month * 100 + 1).addMonths(months);
    if (const int month = first.year() * 100 + first.month(); month <= m_thisMonth)
        show(month);
}

void ExpensesController::goTo(int month)
{
    // The month on show isn't loaded again, and its filter stays.
    if (month > 0 && month != m_month)
        show(month);
}

void ExpensesController::show(int month)
{
    m_month = month;
    m_filter.clear();
    m_error.clear();
    // Both false means not known yet; load() sets one of them once it has asked whether the month
    // is here.
    m_isHere = m_loading = false;
    // Makes any load still under way outdated, even one for this same month from an earlier visit.
    ++m_visit;
    // Comes before the load, so expenses that are already here show without waiting for it.
    update();
    launch(load(this, month));
}

Task<> ExpensesController::load(QPointer<ExpensesController> self, int month)
{
    const int visit = self->m_visit;
    const QString restaurantId = self->m_restaurantId;
    const auto data = self->providers().get<RestaurantDataRepository>();
    // Asked after each wait: a page that has closed, or moved to another month, must not get this
    // answer.
    const auto isOver = [&] { return !self || self->m_visit != visit; };
    const bool isHere = co_await data->hasExpenseMonth(restaurantId, month);
    if (isOver())
        co_return;
    self->m_isHere = isHere;
    self->m_loading = !isHere;
    emit self->changed();
    if (isHere)
        co_return;
    // Kept aside at first, as the failure may belong to a month that the person has left.
    QString error;
    try {
        co_await data->loadExpenseMonth(restaurantId, month);
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    if (isOver())
        co_return;
    // Set after a failure too: the loading is over, and m_error says how it ended.
    self->m_isHere = true;
    self->m_loading = false;
    self->m_error = error;
    emit self->changed();
}

QString ExpensesController::accountName(const QString &id) const
{
    // The suppliers' dues are added by hand, so that an unpaid bill doesn't read "Deleted
    // account".
    const QList<MoneyAccount> accounts = accountList(*m_accounts) << supplierDuesAccount();
    const auto found = std::ranges::find(accounts, id, &MoneyAccount::id);
    return found == accounts.end() ? QStringLiteral("Deleted account") : found->name;
}

ExpenseRow ExpensesController::rowOf(const Expense &expense, const QString &day, const QList<ExpenseCategory> &categories) const
{
    // The C locale keeps the time in English whatever the computer's language.
    QStringList detail{QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(expense.paidAt), QStringLiteral("h:mm ap"))};
    if (expense.addedBy)
        detail << *expense.addedBy;
    if (!expense.synced)
        detail << QStringLiteral("not synced");
    // An expense both edited and cancelled is marked "Cancelled".
    return {.id = expense.id, .day = day, .category = categoryName(expense.category, categories), .icon = categoryIcon(expense.category),
            .detail = detail.join(QStringLiteral(" · ")), .note = expense.note, .account = accountName(expense.accountId), .amount = money(expense.amount),
            .mark = expense.cancelled ? QStringLiteral("Cancelled") : expense.editedAt ? QStringLiteral("Edited") : QString(),
            .cancelled = expense.cancelled, .ofSupplier = expense.supplierId.has_value()};
}

void ExpensesController::update()
{
    if (!restaurant())
        return RestaurantPage::update();
    // The desktop keeps its pages for as long as the program runs. One on an older month stays there.
    const int before = m_thisMonth;
    // The month of the business day, not of the calendar: at 1 am on 1 June, with a day that
    // starts at 4 am, it is still 202405.
    m_thisMonth = businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes()) / 100;
    // A page on the current month moves along when a new one begins. show() calls update() again,
    // but m_thisMonth is already the new month then, so this happens once.
    if (m_thisMonth != before && m_month == before)
        return show(m_thisMonth);
    const QList<ExpenseCategory> categories = expenseCategories(restaurant()->settings);
    const QDate today = providers().get<Clock>()->now().date();
    QList<Expense> month = *m_expenses;
    month.removeIf([this](const Expense &expense) { return expense.day / 100 != m_month; });
    // The day comes first, which keeps the expenses of a day together; the grouping below relies
    // on it. The id settles equal times, so the order doesn't jump between updates.
    std::ranges::sort(month, std::greater(), [](const Expense &expense) { return std::tuple(expense.day, expense.paidAt, expense.id); });

    // Collected before the filter is applied, or the other categories would vanish from the
    // choices once one is picked.
    QSet<QString> used;
    for (const Expense &expense : month)
        used.insert(expense.category);
    if (!used.contains(m_filter))            // the last of them has another one now
        m_filter.clear();
    std::vector<ExpenseRow> rows;
    std::vector<ExpenseDay> days;
    qint64 sum = 0;                          // of the day
    m_total = m_count = 0;
    for (const Expense &expense : month) {
        if (!m_filter.isEmpty() && expense.category != m_filter)
            continue;
        const QString day = dayLabel(dayDate(expense.day), today);
        // Comparing with the last group is enough, as the days are in order.
        if (days.empty() || days.back().day != day) {
            days.push_back({.day = day});
            sum = 0;
        }
        // Cancelled expenses stay in the list but add nothing: 500 and a cancelled 200 make a
        // total of 500 and "1 expense".
        const qint64 counted = expense.cancelled ? 0 : expense.amount;
        sum += counted;
        m_total += counted;
        m_count += !expense.cancelled;
        rows.push_back(rowOf(expense, day, categories));
        // Written anew after each expense, so the last one leaves the full sum of the day.
        days.back().sum = money(sum);
        days.back().expenses << QVariant::fromValue(rows.back());
    }
    m_filters.clear();
    // With a single category there is nothing to choose between. The choices follow the order of
    // the restaurant's categories, with "All" as the empty filter.
    if (used.size() > 1) {
        m_filters << QVariantMap{{"value", QString()}, {"text", "All"}};
        for (const ExpenseCategory &category : categories)
            if (used.contains(category.id))
                m_filters << QVariantMap{{"value", category.id}, {"text", category.name}};
    }
    m_rows.show(std::move(rows));
    m_days.show(std::move(days));
    RestaurantPage::update();
}

void ExpensesController::tellOfBill()
{
    showToast(this, QStringLiteral("A supplier bill: change it from Inventory → Purchases."));
}

TILLORA_QML_TYPE("Tillora.Pages", ExpensesController)
#include "moc_expenses_controller.cpp"
