/*
 * Keeps the page of one figure in step with its bills. start() subscribes to the report of the
 * chosen days and to the money accounts; whenever the report changes, update() copies it into
 * m_detail and rebuilds the rows. The getters then make their texts from that copy when they are
 * read. A tick each minute checks whether the days still match the period's name, since that
 * changes without any new bill.
 */
#include "pages/reports/report_detail_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/db/docs.h"
#include "core/minutes.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/account/document_kinds.h"
#include "features/data/live_records.h"
#include "features/day/day_settings.h"
#include "pages/reports/report_rows.h"

QString ReportBillRow::detail() const
{
    const QString time = timeText(1000 * bill.createdAt);
    QStringList parts{withDay ? reportDayText(bill.day) + ", " + time : time, bill.order};
    // For these two metrics the value of the row is just a part of the bill, so the bill's total
    // is told here.
    if (metric == ReportMetric::Gst || metric == ReportMetric::Discount)
        parts << "bill " + formatPaise(bill.total, symbol);
    if (metric == ReportMetric::Discount && !bill.discounts.isEmpty()) {
        QStringList names;
        for (const auto &[name, amount] : bill.discounts)
            names << name;
        // A discount that was given twice on one bill is named once.
        names.removeDuplicates();
        parts << names.join(", ");
    }
    if (bill.status == BillStatus::Unpaid || bill.status == BillStatus::Credit)
        parts << (bill.status == BillStatus::Unpaid ? "not paid" : "on credit");
    return parts.join(QStringLiteral(" · "));
}

QString ReportBillRow::value() const
{
    return formatPaise(bill.valueOf(metric), symbol);
}

void ReportDetailController::start()
{
    // The query holds copies of the id and the days, not the page. The range is therefore fixed
    // here: setting from or to later does not move the report.
    const auto query = [id = m_restaurantId, range = DayRange{m_from, m_to}](Tx &tx) { return reportDetail(tx, id, range); };
    m_report = LiveReport<ReportDetail>::of(providers().get<AppDatabase>(), {docsTopic(m_restaurantId, DocKind::bill)}, query);
    connect(m_report.get(), &LiveReportBase::changed, this, &ReportDetailController::update);
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, [this] {
        // The new answer is stored and compared with the old in one step, so the signal goes out
        // when the answer flips and not at each tick.
        if (const bool isNow = isUpToDate(); std::exchange(m_wasUpToDate, isNow) != isNow)
            emit changed();
    });
}

// A page that is left open overnight still tells of the days that it was opened for: they are "today" no longer.
bool ReportDetailController::isUpToDate() const
{
    const Restaurant *now = restaurant();
    // Without a restaurant the days count as up to date, in line with the initial m_wasUpToDate. A
    // page opened for today holds that day as its range; once the next business day starts,
    // reportRange gives another one and the comparison fails.
    return !now || reportRange(ReportPeriod(m_period), businessDay(providers().get<Clock>()->now(), now->dayStartMinutes())) == DayRange{m_from, m_to};
}

void ReportDetailController::update()
{
    // Both are needed, as the currency comes from the restaurant. Until then the earlier detail
    // and rows stay.
    if (!m_report->value() || !restaurant())
        return;
    m_detail = *m_report->value();
    std::vector<ReportBillRow> rows;
    const QString symbol = currencySymbol(restaurant()->currencyCode());
    for (const BillFigures &bill : m_detail.behind(metric()))
        rows.push_back({bill, metric(), m_detail.hasSeveralDays(), symbol});
    m_bills.show(std::move(rows));
    // Comes last, so that the base class works with the new detail and rows in place.
    RestaurantPage::update();
}

ReportCards ReportDetailController::texts() const
{
    // Refers to m_detail, and its functions capture the page, so the result is for use at once and
    // must not be kept beyond the page.
    return {.detail = m_detail,
            .money = [this](qint64 paise) { return money(paise); },
            .accountName = [this](const QString &id) { return ::accountName(*m_accounts, id); },
            .accountSign = [this](const QString &id) { return ::accountSign(*m_accounts, id); },
            .isOwner = restaurant() && restaurant()->isOwner(),
            .mayExport = can("accounts")};
}

QString ReportDetailController::label() const
{
    return title() + QStringLiteral(" · ") + (isUpToDate() ? reportPeriodLabel(ReportPeriod(m_period)).toLower() : rangeDatesText({m_from, m_to}));
}

QString ReportDetailController::listTitle() const
{
    // Looked up by the number of the metric, so the entries have to follow the enum's order: net,
    // bills, average, GST, discount.
    static constexpr std::array orders{", latest first", ", latest first", ", highest first", " with GST, highest first", " with a discount, highest first"};
    const auto count = qint64(m_bills.rows().size());
    return count == 0 ? QStringLiteral("No bills") : countOf(count, "bill") + orders[size_t(metric())];
}

TILLORA_QML_TYPE("Tillora.Pages", ReportDetailController)
#include "moc_report_detail_controller.cpp"
