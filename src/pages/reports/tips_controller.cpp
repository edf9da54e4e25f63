#include "pages/reports/tips_controller.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include <algorithm>

namespace {

QVariantMap row(const QString &label, const QString &value, const QString &caption = {})
{
    return {{"label", label}, {"value", value}, {"caption", caption}};
}

int monthAfter(int month)
{
    return month % 100 == 12 ? month + 89 : month + 1;
}

}

void TipsController::start()
{
    follow(m_team, teamProvider(providers(), m_restaurantId));
    if (can("expenses"))
        follow(m_expenses, expensesProvider(providers(), m_restaurantId));
    connect(m_report, &ReportsController::shown, this, &TipsController::update);
    update();
}

void TipsController::update()
{
    if (!restaurant() || m_report->from() == 0)
        return;
    const SalesReport &report = m_report->report();
    m_tips = summarizeTips(report.tipped, tipPoints(*restaurant()), *m_team);
    m_balances = tipBalances(m_tips, *m_expenses, report.range.from, report.range.to);
    countWiderPayouts(m_balances, *m_expenses, report.range.from, report.range.to, [this](int first, int last) { return tipsOf({first, last}); });
    if (std::exchange(m_days, report.range) != report.range)
        loadMonths();
    const auto [first, last] = daysPaidWith(*m_expenses, report.range.from, report.range.to);
    if (const DayRange paid{first, last}; std::exchange(m_paidDays, paid) != paid) {
        m_otherTips.reset();
        if (paid != report.range)
            launch(loadOtherDays(this, paid));
    }
    RestaurantPage::update();
}

Task<> TipsController::loadOtherDays(QPointer<TipsController> page, DayRange days)
{
    const int today = businessDay(page->providers().get<Clock>()->now(), page->restaurant()->dayStartMinutes());
    const auto read = [id = page->m_restaurantId, days, today](Tx &tx) { return tippedBills(tx, id, days, today); };
    std::optional<QList<Bill>> tipped = co_await page->providers().get<AppDatabase>()->report(read);
    if (!page || page->m_paidDays != days)
        co_return;
    if (tipped)
        tipped->removeIf([shown = page->m_days](const Bill &bill) { return shown.contains(bill.businessDay); });
    page->m_otherTips = std::move(tipped);
    page->update();
}

std::optional<TipsSummary> TipsController::tipsOf(DayRange days) const
{
    if (!m_otherTips)
        return std::nullopt;
    QList<Bill> tipped = *m_otherTips + m_report->report().tipped;
    tipped.removeIf([days](const Bill &bill) { return !days.contains(bill.businessDay); });
    return summarizeTips(tipped, tipPoints(*restaurant()), *m_team);
}

void TipsController::loadMonths()
{
    m_missingMonth = 0;
    if (can("expenses"))
        launch(load(this, m_days));
}

// Tips of the last days of a month are paid out in the next one.
Task<> TipsController::load(QPointer<TipsController> page, DayRange days)
{
    const auto loading = during(page, &TipsController::m_loading);
    const auto data = page->providers().get<RestaurantDataRepository>();
    const QString restaurantId = page->m_restaurantId;
    const int thisMonth = businessDay(page->providers().get<Clock>()->now(), page->restaurant()->dayStartMinutes()) / 100;
    const int last = std::min(monthAfter(days.to / 100), thisMonth);
    for (int month = days.from / 100; month <= last; month = monthAfter(month)) {
        bool isMissing = false;
        try {
            if (!co_await data->hasExpenseMonth(restaurantId, month))
                co_await data->loadExpenseMonth(restaurantId, month);
        } catch (const AppException &) {
            isMissing = true;
        }
        if (!page || page->m_days != days)
            co_return;
        if (isMissing) {
            page->m_missingMonth = month;
            co_return;
        }
    }
}

QString TipsController::missing() const
{
    return m_missingMonth == 0 ? QString() : "Payouts of " + monthLabel(m_missingMonth) + " could not be loaded. Tips can be paid out once they are here.";
}

QVariantList TipsController::sums() const
{
    QVariantList rows{row("Tips", money(m_tips.total), "On " + countOf(m_tips.bills, "bill") + QStringLiteral(" · not in sales"))};
    QList<Payment> accounts;
    for (const auto &[id, amount] : m_tips.byAccount.asKeyValueRange())
        accounts.append({id, amount});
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
        if (!pays && balance.earned() == 0)
            continue;
        const qint64 due = balance.due();
        QStringList caption;
        if (pays)
            caption << "Earned " + money(balance.earned());
        for (const auto &[what, amount] : {std::pair("own ", balance.direct), {"pool ", balance.pool}, {"paid ", pays ? balance.paid : 0}})
            if (amount > 0)
                caption << what + money(amount);
        const QString value = !pays ? money(balance.earned()) : due > 0 ? money(due) : due == 0 ? QStringLiteral("Paid") : money(-due) + " ahead";
        QVariantMap person = row(balance.name.isEmpty() ? QStringLiteral("Staff") : balance.name, value, caption.join(QStringLiteral(" · ")));
        person["muted"] = pays && due <= 0;
        if (pays && due > 0)
            person["id"] = balance.id;
        rows << person;
    }
    if (m_tips.unsplit > 0)
        rows << row("Pool not shared out", money(m_tips.unsplit),
                    m_team->isEmpty() ? QStringLiteral("Go online to load the staff list and split it.") : QStringLiteral("Nobody has pool points (Settings → Tips)."));
    if (rows.isEmpty())
        rows << row("Nobody yet", money(0));
    return rows;
}

TILLORA_QML_TYPE("Tillora.Pages", TipsController)
#include "moc_tips_controller.cpp"
