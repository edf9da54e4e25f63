/*
 * Loads a summary of stock movements for a chosen period and shapes it into lists for QML.
 * update() works out the dates from the period and today, and starts a load when they differ from
 * m_range. load() fetches the rows, adds them up into m_report and emits changed(), upon which the
 * getters build their lists from that report. Without a report those lists are empty.
 */
#include "pages/stock/stock_reports_controller.h"
#include "core/clock.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/widgets/choices.h"

void StockReportsController::start()
{
    followRestaurant();
    followMinutes();
    update();
}

// A page that is left open goes on with the next day.
void StockReportsController::update()
{
    const StockRange range = stockRange(m_period, providers().get<Clock>()->now().date());
    // Unchanged dates load nothing, so update() may run often. m_range is set before refresh(),
    // which reads it, and the old report is dropped so that its figures don't stand under the new
    // period.
    if (range != m_range) {
        m_range = range;
        m_report.reset();
        refresh();
    }
    RestaurantPage::update();
}

void StockReportsController::refresh()
{
    launch(load(this, m_range));
}

Task<> StockReportsController::load(QPointer<StockReportsController> self, StockRange range)
{
    // Numbers the loads so that the latest wins. If the period changes while load 1 waits, load 2
    // starts; load 1 then finds 2 in m_load and leaves without touching the report, the error or
    // m_loading.
    const int load = ++self->m_load;
    self->m_loading = true;
    self->m_error.clear();
    emit self->changed();
    const auto data = self->providers().get<RestaurantDataRepository>();
    std::optional<StockReport> report;
    QString error;
    try {
        const QList<JsonArray> rows = co_await data->stockSummary(self->m_restaurantId, range.from, range.to);
        QList<StockSum> sums;
        // Rows that give no sum are skipped; the rest still make a report.
        for (const JsonArray &row : rows)
            if (const auto sum = StockSum::fromRow(row))
                sums << *sum;
        report = StockReport::of(sums);
    } catch (...) {
        error = messageOf(std::current_exception()) + " Stock reports need the internet.";
    }
    if (!self || self->m_load != load)
        co_return;
    // After a failure the earlier report of the same dates stays, with the error beside it.
    if (report)
        self->m_report = std::move(report);
    self->m_error = error;
    self->m_loading = false;
    emit self->changed();
}

void StockReportsController::setPeriod(int period)
{
    m_period = StockPeriod(period);
    update();
}

QVariantList StockReportsController::periods() const
{
    using enum StockPeriod;
    return choices({Week, Month, LastMonth, Days30}, &stockPeriodLabel);
}

QVariantList StockReportsController::figures() const
{
    QVariantList all;
    if (m_report && restaurant())
        for (const StockFigure &figure : stockFigures(*m_report, currencySymbol(restaurant()->currencyCode())))
            all << QVariantMap{{"label", figure.label}, {"value", figure.value}, {"caption", figure.caption}, {"lost", figure.lost}};
    return all;
}

QVariantList StockReportsController::reasons() const
{
    QVariantList all;
    if (m_report)
        for (const auto &[code, value] : m_report->reasons)
            all << QVariantMap{{"label", wasteReasonText(code)}, {"value", money(value)},
                               {"share", m_report->reasons.first().second > 0 ? double(value) / double(m_report->reasons.first().second) : 0.0}};
    return all;
}

QVariantList StockReportsController::wasted() const
{
    QVariantList all;
    if (m_report)
        for (const StockFlow &flow : m_report->wasteItems().mid(0, 15))
            all << QVariantMap{{"name", flow.name}, {"number", qtyText(flow.wasted)}, {"unit", flow.unit}, {"value", money(flow.wastedValue)},
                               {"note", wasteNote(flow)}, {"missing", false}};
    return all;
}

QVariantList StockReportsController::differences() const
{
    QVariantList all;
    // Needs the restaurant too, for the currency symbol. At most 30 items are listed, and a
    // negative variance marks one as missing.
    if (m_report && restaurant())
        for (const StockFlow &flow : m_report->varianceItems().mid(0, 30))
            all << QVariantMap{{"name", flow.name}, {"number", varianceQty(flow)}, {"unit", flow.unit}, {"value", signedPaise(flow.varianceValue, currencySymbol(restaurant()->currencyCode()))},
                               {"note", varianceNote(flow)}, {"missing", flow.variance < 0}};
    return all;
}

TILLORA_QML_TYPE("Tillora.Pages", StockReportsController)
#include "moc_stock_reports_controller.cpp"
