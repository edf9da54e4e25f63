/*
 * Keeps a live sales report for the chosen period and hands it to QML as text and rows. Changes of
 * period, data or visibility go through update(), which makes sure that the right report is
 * followed, copies its value into m_shown and announces it with shown(). If the value names days
 * that are missing, a coroutine fetches them while the page stays usable. The coroutines hold the
 * page as a QPointer and test it after they have waited, because it may be gone by then.
 */
#include "pages/reports/reports_controller.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/widgets/qml_type.h"
#include "features/account/document_kinds.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "features/day/day_settings.h"
#include "features/exports/report_exporter.h"
#include "features/orders/fetch_days.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/reports/export_form.h"
#include "pages/security/pin_questions.h"
#include "pages/widgets/choices.h"

void ReportsController::start()
{
    followRestaurant();
    followMinutes();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    update();
}

void ReportsController::fetch()
{
    RestaurantPage::fetch();
    update();
}

void ReportsController::update()
{
    if (!restaurant())
        return;                              // the program leaves a page without one at once
    if (isHidden()) {
        // Dropping the report also makes followReport() build a new one later, even if the wish is
        // still the same.
        m_report = nullptr;                  // until somebody looks again
        return;
    }
    followReport();
    if (m_report->value()) {
        // A copy, so the figures survive when m_report is replaced. Until the next value arrives
        // they belong to the old period, and isThere() tells the two apart.
        m_shown = *m_report->value();
        const QList<int> missing = m_shown.missing + m_shown.missingBefore;
        // Values can arrive while days are being fetched, and m_toFetch keeps them from starting a
        // second fetch. After a fetch that missed some days, m_notFetched blocks another try until
        // retry() or a new wish clears it.
        if (!missing.isEmpty() && m_toFetch == 0 && m_notFetched == 0)
            launch(fetchMissing(this, missing));
    }
    RestaurantPage::update();
    emit shown();
}

// The business day may end while the page is open.
void ReportsController::followReport()
{
    const ReportWish wish{.restaurantId = m_restaurantId,
                          .period = m_period,
                          .today = businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes()),
                          .withMargins = can("accounts")};
    if (m_report && wish == m_wish)
        return;
    m_wish = wish;
    // A fetch still running for the old wish sees another number at its next step and ends without
    // touching the counters, which are cleared here for the new one.
    ++m_fetch;
    m_toFetch = m_notFetched = 0;
    if (m_report)
        m_report->disconnect(this);
    const Topics topics{docsTopic(m_restaurantId, DocKind::bill), docsTopic(m_restaurantId, "menu"), docsTopic(m_restaurantId, RecordKind<InventoryItem>::name),
                        wholeDaysTopic(m_restaurantId)};
    m_report = LiveReport<SalesReport>::of(providers().get<AppDatabase>(), topics, [wish](Tx &tx) { return salesReport(tx, wish); });
    connect(m_report.get(), &LiveReportBase::changed, this, &ReportsController::update);
}

Task<> ReportsController::fetchMissing(QPointer<ReportsController> page, QList<int> days)
{
    // Taken before the first wait, so it is the number of the wish that these days belong to.
    const int fetch = page->m_fetch;
    const auto isShown = [page, fetch] { return page && page->m_fetch == fetch; };
    const auto step = [page, isShown](int done) {
        if (!isShown())
            return false;
        page->m_fetched = done;
        emit page->changed();
        return true;
    };
    page->m_toFetch = int(days.size());
    const int missed = co_await fetchDays(page->providers().get<OrdersRepository>(), page->m_restaurantId, days, step);
    if (!isShown())
        co_return;
    page->m_toFetch = 0;
    // With 5 days wanted and 2 missed this becomes 2, and update() then starts no further fetch by
    // itself.
    page->m_notFetched = missed;
    emit page->changed();
}

void ReportsController::retry()
{
    // Has to be cleared before the refresh, or the update that follows a new value would still
    // refuse to fetch.
    m_notFetched = 0;
    if (m_report)
        m_report->refresh();
    emit changed();
}

void ReportsController::exportReport()
{
    if (!m_isExporting && may("accounts", "export reports"))
        launch(askAndExport(this));
}

// The page goes on meanwhile. Once it is left there is nobody to give the file to.
Task<> ReportsController::askAndExport(QPointer<ReportsController> page)
{
    const auto choice = co_await askForm<ExportChoice>(page, "ExportDialog", new ExportForm(page->m_restaurantId, page->m_period),
                                                       {{"report", QVariant::fromValue<QObject *>(page)}});
    // Both the page and its restaurant may have gone while the dialog was open.
    if (!choice || !page || !page->restaurant())
        co_return;
    const auto busy = during(page, &ReportsController::m_isExporting);
    // Marks the page as exporting for as long as this coroutine runs, whichever way it ends.
    const ExportWish wish{.restaurant = *page->restaurant(),
                          .range = reportRange(choice->period, page->m_wish.today),
                          .kind = choice->kind,
                          .format = choice->format,
                          .withPurchases = choice->purchases};
    const auto step = [page](int, int) { return bool(page); };
    const std::optional<ExportFile> file = co_await page->providers().get<ReportExporter>()->make(wish, step);
    if (page && file)
        shareFile(page, file->bytes, file->name, file->notes);
    else if (page)
        showToast(page, QStringLiteral("No bills in this period."));
}

void ReportsController::closeDay()
{
    launch(askAndClose(this));
}

Task<> ReportsController::askAndClose(QPointer<ReportsController> page)
{
    // The page is tested after the PIN was asked for, as it may be left during the question.
    if (co_await requirePin(page, PinAction::DayClose) && page)
        emit page->closing(page->day());
}

bool ReportsController::closesDays() const
{
    return restaurant() && DaySettings::of(*restaurant()).closeDay;
}

void ReportsController::setPeriod(int period)
{
    m_period = ReportPeriod(period);
    update();
}

QVariantList ReportsController::periods() const
{
    return choices(allReportPeriods, &reportPeriodLabel);
}

QString ReportsController::subtitle() const
{
    // Uses the day of the report's wish and not the clock, so that the dates match the figures
    // even when the business day has just ended.
    return restaurant() ? restaurant()->name + QStringLiteral(" · ") + rangeDatesText(reportRange(m_period, m_wish.today)) : QString();
}

QString ReportsController::extent() const
{
    // Voided bills count too: 1180 bills and 4 voided ones give "1184 bills".
    return rangeDatesText(reportRange(m_period, m_wish.today)) + QStringLiteral(" · ")
         + (isLoading() ? QStringLiteral("counting bills…") : countOf(m_shown.sales.bills + m_shown.sales.voidedBills, "bill"));
}

QString ReportsController::missing() const
{
    const auto count = m_shown.missing.size();
    // Stays empty while a fetch is still running, since m_notFetched is set at its end. The number
    // is taken from the report itself, and days lacking only in missingBefore are not mentioned.
    return m_notFetched == 0 || count == 0 ? QString() : countOf(count, "older day") + QStringLiteral(" could not be fetched (offline).");
}

ReportRows ReportsController::rows() const
{
    // The result refers to m_shown and to this object, so it must not be kept longer than the
    // page.
    return {m_shown, [this](qint64 paise) { return money(paise); }};
}

QVariantList ReportsController::sections() const
{
    const bool seesAccounts = can("accounts");
    const ReportRows rows = this->rows();
    QVariantList all;
    // The order here is the order on the page. A section that the user may not see is passed as an
    // empty map, which has no rows and so drops out below.
    for (const QVariantMap &section : {rows.gst(seesAccounts), rows.orderTypes(), seesAccounts ? rows.platforms() : QVariantMap(),
                                       rows.staff(restaurant() && restaurant()->isOwner()), rows.categories()})
        if (!section.value("rows").toList().isEmpty())
            all << section;
    return all;
}

TILLORA_QML_TYPE("Tillora.Pages", ReportsController)
#include "moc_reports_controller.cpp"
