/*
 * Works out who earned which tips in the report's period, what has been paid out and what is still
 * due. Each report shown leads to update(), which counts the balances and finds the span of days
 * that the payouts cover. When that span changes, load() brings in the months of expenses and the
 * tipped bills of the other days, then calls update() again to count with them. m_days ties the
 * steps together: a load whose days are no longer current ends without a trace. The payout form
 * uses hearPayouts() to wait until this page has caught up.
 */
#include "pages/reports/tips_controller.h"
#include "pages/shell/user_interface.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/orders/fetch_days.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_repository.h"
#include <QDeadlineTimer>
#include <algorithm>

namespace {

QVariantMap row(const QString &label, const QString &value, const QString &caption = {})
{
    return {{"label", label}, {"value", value}, {"caption", caption}};
}

int monthAfter(int month)
{
    // Months are written as year and month in one number: 202603 becomes 202604, and 202612 + 89
    // gives 202701.
    return month % 100 == 12 ? month + 89 : month + 1;
}

}

void TipsController::start()
{
    if (can("expenses"))
        follow(m_expenses, expensesProvider(providers(), m_restaurantId));
    connect(m_report, &ReportsController::shown, this, &TipsController::update);
    // The report may have been shown before this page connected to it, and that signal won't come
    // again.
    update();
}

void TipsController::fetch()
{
    follow(m_team, teamProvider(providers(), m_restaurantId));       // which loads it anew
    RestaurantPage::fetch();
}

void TipsController::update()
{
    // The first day is 0 until a report has arrived, and there is nothing to count before that.
    if (!restaurant() || m_report->from() == 0)
        return;
    const SalesReport &report = m_report->report();
    m_tips = summarizeTips(report.tipped, tipPoints(*restaurant()), *m_team, *m_expenses);
    m_balances = tipBalances(m_tips, *m_expenses, report.range.from, report.range.to);
    // A payout may cover more days than the report shows, so its share needs the tips of those
    // days too. Until they are loaded tipsOf() has no answer for them.
    countWiderPayouts(m_balances, *m_expenses, report.range.from, report.range.to, [this](int first, int last) { return tipsOf({first, last}); });
    const auto [first, last] = daysPaidWith(*m_expenses, report.range.from, report.range.to);
    // The new span is stored and compared with the old one in one go. As load() ends by calling
    // update(), loading again for an unchanged span would never stop.
    if (const Days days{report.range, {first, last}}; std::exchange(m_days, days) != days)
        loadOthers();
    RestaurantPage::update();
}

std::optional<TipsSummary> TipsController::tipsOf(DayRange days) const
{
    // No answer is not the same as no tips: the other bills simply aren't here yet.
    if (!m_otherTips)
        return std::nullopt;
    // The two lists share no day, because load() removes the shown days from the first. Otherwise
    // their bills would count twice.
    QList<Bill> tipped = *m_otherTips + m_report->report().tipped;
    tipped.removeIf([days](const Bill &bill) { return !days.contains(bill.businessDay); });
    return summarizeTips(tipped, tipPoints(*restaurant()), *m_team, *m_expenses);
}

void TipsController::loadOthers()
{
    // What was loaded for the old span must not be used for the new one, so all of it is cleared
    // before the next load starts.
    m_isReady = false;
    m_missing.clear();
    m_otherTips.reset();
    if (can("expenses") && m_days.shown.from != 0)
        launch(load(this, m_days));
}

// Tips of the last days of a month are paid out in the next one. Each payout that comes may bring other days.
Task<> TipsController::load(QPointer<TipsController> page, Days days)
{
    const auto data = page->providers().get<RestaurantDataRepository>();
    const auto orders = page->providers().get<OrdersRepository>();
    const auto database = page->providers().get<AppDatabase>();
    // Copied along with the services above, as the page may be gone after any of the waits below.
    const QString restaurantId = page->m_restaurantId;
    const int today = businessDay(page->providers().get<Clock>()->now(), page->restaurant()->dayStartMinutes());
    const auto isWanted = [page, days] { return page && page->m_days == days; };
    const auto isMissing = [page](const QString &what) {
        page->m_missing = what;
        emit page->changed();
    };
    // Goes one month beyond the paid days, but not past the current one. For days up to 20260331
    // it ends with 202604, or with 202603 if that is still the current month.
    for (int month = days.paid.from / 100; month <= std::min(monthAfter(days.paid.to / 100), today / 100); month = monthAfter(month)) {
        bool isThere = true;
        try {
            if (!co_await data->hasExpenseMonth(restaurantId, month))
                co_await data->loadExpenseMonth(restaurantId, month);
        } catch (const AppException &) {
            // Only noted here, so that the page is first tested below and a load that nobody wants
            // any more reports no failure.
            isThere = false;
        }
        if (!isWanted())
            co_return;
        if (!isThere)
            co_return isMissing("Payouts of " + monthLabel(month));
    }
    // If the payouts cover just the days shown, the report already holds every bill that is
    // needed.
    if (days.paid != days.shown) {
        const auto toFetch = [restaurantId, days, today](Tx &tx) { return missingDays(tx, restaurantId, daysIn(days.paid), today); };
        co_await fetchDays(orders, restaurantId, co_await database->read(toFetch), [isWanted](int) { return isWanted(); });
        const auto read = [restaurantId, days, today](Tx &tx) { return tippedBills(tx, restaurantId, days.paid, today); };
        std::optional<QList<Bill>> tipped = co_await database->report(read);
        if (!isWanted())
            co_return;
        if (!tipped)
            co_return isMissing(QStringLiteral("Bills of other days that were paid out with these"));
        // For 1 to 7 March shown and 28 February to 7 March paid, only the bills of 28 February
        // stay.
        tipped->removeIf([shown = days.shown](const Bill &bill) { return shown.contains(bill.businessDay); });
        page->m_otherTips = std::move(tipped);
    }
    // Set before the update, so that whatever it refreshes already finds the page ready.
    page->m_isReady = true;
    page->update();
}

Task<> TipsController::hearPayouts(QPointer<TipsController> page)
{
    const auto database = page->providers().get<AppDatabase>();
    const QString restaurantId = page->m_restaurantId;
    // One limit of 8 seconds for both waits: if the sync takes 3 of them, 5 remain for the page to
    // catch up.
    const QDeadlineTimer patience(8000);
    try {
        co_await endsWithin(int(patience.remainingTime()), page->providers().get<RestaurantDataRepository>()->sync(restaurantId));
    } catch (const AppException &) {         // then as it is known here
    }
    const QList<Expense> expenses = co_await database->transaction([=](Tx &tx) { return expensesNow(tx, restaurantId); });
    // The database may be ahead of the page, so this waits until both hold the same expenses and
    // the other days are loaded. It also ends when time runs out, and callers must therefore still
    // ask canPay().
    while (page && (*page->m_expenses != expenses || !page->m_isReady) && !patience.hasExpired())
        co_await pause(20);                  // until it shows them, with the other days that they paid
}

QString TipsController::missing() const
{
    return m_missing.isEmpty() ? QString() : m_missing + " could not be loaded. Tips can be paid out once they are here.";
}

QVariantList TipsController::sums() const
{
    QVariantList rows{row("Tips", money(m_tips.total), "On " + countOf(m_tips.bills, "bill") + QStringLiteral(" · not in sales"))};
    QList<Payment> accounts;
    for (const auto &[id, amount] : m_tips.byAccount.asKeyValueRange())
        accounts.append({id, amount});
    // Largest amount first. Equal amounts are ordered by account id, so that rows don't swap
    // places between updates.
    std::ranges::sort(accounts, [](const Payment &a, const Payment &b) { return a.amount != b.amount ? a.amount > b.amount : a.account < b.account; });
    for (const Payment &account : accounts)
        rows << row(m_report->nameOfAccount(account.account), money(account.amount), account.account == u"cash" ? "In the cash drawer" : "");
    qint64 paid = 0;
    for (const TipBalance &balance : m_balances)
        paid += balance.paid;
    if (paid > 0 && canPay())
        rows << row("Paid out", '-' + money(paid), "Tips handed to staff for these dates");
    return rows;
}

QString TipsController::owed() const
{
    qint64 sum = 0;
    for (const TipBalance &balance : m_balances)
        sum += std::max(balance.due(), 0LL);
    return canPay() && sum > 0 ? money(sum) : QString();
}

QVariantList TipsController::people() const
{
    const bool pays = canPay();
    QVariantList rows;
    for (const TipBalance &balance : m_balances) {
        // Without the payouts in view, a person who earned nothing here has nothing to show.
        if (!pays && balance.earned() == 0)
            continue;
        const qint64 due = balance.due();
        QStringList caption;
        if (pays)
            caption << "Earned " + money(balance.earned());
        for (const auto &[what, amount] : {std::pair("own ", balance.direct), {"pool ", balance.pool}, {"paid ", pays ? balance.paid : 0}})
            if (amount > 0)
                caption << what + money(amount);
        // Those who can't pay see what was earned. For the others a due of 20000 shows as that
        // amount, 0 as "Paid", and -5000 as 5000 paise "ahead".
        const QString value = !pays ? money(balance.earned()) : due > 0 ? money(due) : due == 0 ? QStringLiteral("Paid") : money(-due) + " ahead";
        QVariantMap person = row(balance.name.isEmpty() ? QStringLiteral("Staff") : balance.name, value, caption.join(QStringLiteral(" · ")));
        person["muted"] = pays && due <= 0;
        // Only a row with something left to pay carries the id of its person.
        if (pays && due > 0)
            person["id"] = balance.id;
        rows << person;
    }
    // Pool money that could not be split is shown with the reason: either the staff list is empty,
    // or nobody in it has points.
    if (m_tips.unsplit > 0)
        rows << row("Pool not shared out", money(m_tips.unsplit),
                    m_team->isEmpty() ? QStringLiteral("Go online to load the staff list and split it.")
                                      : providers().get<UserInterface>()->wayIn(QStringLiteral("Nobody has pool points (More → Billing settings).")));
    if (rows.isEmpty())
        rows << row("Nobody yet", money(0));
    return rows;
}

TILLORA_QML_TYPE("Tillora.Pages", TipsController)
#include "moc_tips_controller.cpp"
