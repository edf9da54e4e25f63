/*
 * Fills, checks, saves and cancels one expense. With an id, the stored expense is copied into the
 * draft for as long as nothing is unsaved; without one, the draft starts on today's date. store()
 * turns the draft back into an Expense: a new one goes to addExpense, a known one through
 * changePurchases(), since a supplier's bill may hang on it. erase() also settles that bill's
 * stock and debit notes.
 */
#include "pages/expenses/expense_form.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/money/expense_categories.h"
#include "features/money/expense_commands.h"
#include "features/money/expenses.h"
#include "features/purchases/stock_back.h"
#include "features/purchases/supplier_money.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/expenses/category_icon.h"
#include "pages/widgets/account_choices.h"

void ExpenseForm::start()
{
    followRestaurant();
    followMinutes();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    // Just a known expense needs the purchases and the stored expenses. A new one can fill its
    // draft at once.
    if (!m_expenseId.isEmpty()) {
        follow(m_purchases, purchasesProvider(providers(), m_restaurantId));
        return follow(m_expenses, expensesProvider(providers(), m_restaurantId));
    }
    update();
}

// What is stored shows until something is typed; then only that changes.
void ExpenseForm::update()
{
    const auto found = std::ranges::find(*m_expenses, m_expenseId, &Expense::id);
    // Both days are set, so they stay equal and the next midnight is followed too. A picked day
    // differs from m_opened.day and is left alone.
    if (m_expenseId.isEmpty() && m_draft.day == m_opened.day)          // it may stay open overnight: a date that nobody has picked is today's
        m_draft.day = m_opened.day = dayKey(today());
    // m_shown changes together with the draft. While something is unsaved both stay as they are,
    // so store() passes on the expense that the editing began with, not a newer one.
    if (found != m_expenses->end() && !isUnsaved()) {
        m_shown = *found;
        // The form shows the calendar date of the payment, not the business day in found->day:
        // what was paid at 1 am on 2 June may count for 1 June, but shows 2 June. A date after
        // today shows as today.
        const QDate paid = QDateTime::fromMSecsSinceEpoch(found->paidAt).date();
        open({.amount = paiseText(found->amount), .category = found->category, .accountId = found->accountId, .day = dayKey(std::min(paid, today())), .note = found->note});
    }
    FormOf::update();
}

QDate ExpenseForm::today() const
{
    return providers().get<Clock>()->now().date();
}

QVariantList ExpenseForm::categories() const
{
    QVariantList offered;
    if (!restaurant())
        return offered;
    // The category that the expense was opened with is offered even when hidden, or the form
    // couldn't show it. It goes by m_opened, so it can be chosen again after another was picked.
    for (const ExpenseCategory &category : expenseCategories(restaurant()->settings))
        if ((!category.hidden && category.id != u"tips") || category.id == m_opened.category)      // tips are paid out from their report
            offered << QVariantMap{{"value", category.id}, {"text", category.name}, {"icon", category.builtIn ? categoryIcon(category.id) : QStringLiteral("offers")}};
    return offered;
}

QVariantList ExpenseForm::accounts() const
{
    QList<MoneyAccount> offered = expenseAccounts(*m_accounts);
    // What is owed to suppliers is no account to pay a new expense from; it is offered just where
    // the expense already has it.
    if (m_opened.accountId == supplierDuesAccount().id)
        offered << supplierDuesAccount();
    return accountChoices(offered, m_draft.accountId);
}

QString ExpenseForm::day() const
{
    return m_draft.day > 0 ? dayLabel(dayDate(m_draft.day), today()) : QString();
}

QString ExpenseForm::by() const
{
    return m_shown ? expenseByLine(*m_shown) : QString();
}

QString ExpenseForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

void ExpenseForm::pickDay()
{
    launch(askDay(this));
}

Task<> ExpenseForm::askDay(QPointer<ExpenseForm> self)
{
    const auto day = co_await askForDay(self, {.title = "Date", .selected = dayDate(self->m_draft.day), .today = self->today(), .first = QDate(2020, 1, 1)});
    if (day && self)
        self->set(QStringLiteral("day"), dayKey(*day));
}

bool ExpenseForm::maySave()
{
    if (!may("expenses", "record expenses"))
        return false;
    // The amount comes first: with a wrong amount and no category this returns true and leaves the
    // complaint to check(). The toast is for a missing category alone.
    const bool lacksCategory = check().isEmpty() && m_draft.category.isEmpty();
    if (lacksCategory)
        showToast(this, QStringLiteral("Choose a category."), ToastKind::Error);
    return !lacksCategory;
}

RecordForm::Errors ExpenseForm::check() const
{
    // Text that can't be read counts as 0, so it gets the same complaint as an empty, zero or
    // negative amount.
    return parsePaise(m_draft.amount).value_or(0) < 1 ? Errors{{"amount", "Enter an amount above 0"}} : Errors();
}

Task<QVariant> ExpenseForm::store(ExpenseDraft draft)
{
    const Buyer buyer{.restaurant = *restaurant(), .actor = providers().get<SessionController>()->actor()};
    const QDateTime paidAt = expensePaidAt(dayDate(draft.day), m_shown, providers().get<Clock>()->now());
    // Starting from the stored expense keeps what the form has no field for, such as its id and
    // supplier.
    Expense typed = m_shown.value_or(Expense{.addedBy = buyer.actor.name});
    typed.category = draft.category;
    // Needs an amount that check() has accepted; one that can't be read has no value here.
    typed.amount = *parsePaise(draft.amount);
    typed.accountId = draft.accountId;
    typed.paidAt = paidAt.toMSecsSinceEpoch();
    // The business day follows from the time of payment and the hour at which the restaurant's day
    // starts, so it may be the day before the one picked.
    typed.day = businessDay(paidAt, buyer.restaurant.dayStartMinutes());
    typed.note = draft.note;
    if (m_shown) {
        co_await changePurchases(providers(), m_restaurantId, changeExpense, buyer, *m_shown, typed);
        // The month of the expense: 20240531 / 100 is 202405.
        co_return typed.day / 100;
    }
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, addExpense, typed);
    co_return typed.day / 100;               // the list goes there
}

void ExpenseForm::stored(const QVariant &result)
{
    showToast(this, m_shown ? QStringLiteral("Expense saved") : QStringLiteral("Expense added"), ToastKind::Success);
    emit finished(result);
}

Confirmation ExpenseForm::removal() const
{
    return {.title = "Cancel this expense?", .message = "The money goes back to its account. The expense stays in the list, marked cancelled.",
            .confirmLabel = "Cancel expense", .cancel = "Keep", .danger = true};
}

Task<> ExpenseForm::erase()
{
    // Each wait below may outlast the form, so `self` is checked before members are used again.
    const QPointer<ExpenseForm> self = this;
    const Buyer buyer{.restaurant = *restaurant(), .actor = providers().get<SessionController>()->actor()};
    // Finds the received purchase that this expense pays for. Other expenses have none, and then
    // there is neither a question about stock nor a debit note.
    const auto found = std::ranges::find_if(*m_purchases, [this](const Purchase &purchase) { return purchase.isReceived() && purchase.isCost(m_shown->id); });
    // A copy, since the followed purchases may be replaced during the waits.
    const auto bill = found == m_purchases->end() ? std::nullopt : std::optional(*found);
    QList<StockBack> back;
    // Without the right to change stock, or with nothing to return, nobody is asked and `back`
    // stays empty: the stock is kept.
    if (bill && !bill->returnable().isEmpty() && can("stock")) {
        const auto picked = co_await askToPick(this, QStringLiteral("What about the stock?"), {{.text = "Take it all out of stock"}, {.text = "Keep it in stock"}});
        // Closing the question stops the whole cancellation, and the exception says so. Nothing
        // has been changed by then.
        if (!picked)
            throw ValidationException(QStringLiteral("The expense was not cancelled."));
        if (!self)
            co_return;
        // 0 is the first choice, to take it all out.
        if (*picked == 0)
            back = allBack(bill->returnable()).lines;
    }
    DebitNotes notes;
    if (bill)
        notes = co_await debitNotesOn(providers().get<RestaurantDataRepository>(), buyer.restaurant, *bill);
    if (!self)
        co_return;
    // The debit notes have to be known by now, as they are bound into the command that withdraws
    // the expense. What it returns as owed goes into the toast.
    const qint64 owed = co_await changePurchases(providers(), m_restaurantId, withdrawing(notes, m_shown->supplierId, withdrawExpense), buyer, *m_shown, back);
    if (self)
        showToast(self, QStringLiteral("Expense cancelled") + notes.told(owed), ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", ExpenseForm)
#include "moc_expense_form.cpp"
