/*
 * Turns a chip's value into the period that a history shows. A ready-made period goes straight to
 * set(), which stores and announces it, while the custom one waits for dates in pick() and changes
 * nothing when none come back or the filter is gone by then.
 */
#include "pages/widgets/period_filter.h"
#include "core/async/async.h"
#include "core/clock.h"
#include "core/widgets/page_controller.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/widgets/choices.h"

QDate PeriodFilter::today() const
{
    return providersOf(parent()).get<Clock>()->now().date();
}

QVariantList PeriodFilter::options() const
{
    return choices({HistoryPeriod::All, HistoryPeriod::Week, HistoryPeriod::Month, HistoryPeriod::Custom}, [this](HistoryPeriod period) {
        return period == HistoryPeriod::Custom && m_range ? rangeLabel(*m_range) : historyPeriodLabel(period);
    });
}

void PeriodFilter::choose(int period)
{
    if (HistoryPeriod(period) == HistoryPeriod::Custom)
        launch("period", pick(this));
    else
        set(HistoryPeriod(period));
}

Task<> PeriodFilter::pick(QPointer<PeriodFilter> filter)
{
    const auto range = co_await askForPeriod(filter, filter->today(), filter->m_range);
    if (!range || !filter)
        co_return;
    // Stored before set(), because changed() makes its listeners read the label and span() that
    // come from this range.
    filter->m_range = range;
    filter->set(HistoryPeriod::Custom);
}

void PeriodFilter::set(HistoryPeriod period)
{
    m_period = period;
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", PeriodFilter)
#include "moc_period_filter.cpp"
