#pragma once
// Which part of a history shows: "All time", "Last 7 days", "Last 30 days" or picked dates. A page's controller has one, follows its
// changed(), and keeps the entries that it includes; the page draws it with chips:
//     WinChips { filters: true; options: history.period.options; selected: history.period.chosen; onChanged: value => history.period.choose(value) }
#include "core/async/task.h"
#include "features/money/history_period.h"
#include <QObject>
#include <QPointer>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class PeriodFilter : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("A page's controller has one.")
    Q_PROPERTY(QVariantList options READ options NOTIFY changed FINAL)     // {value, text}
    Q_PROPERTY(int chosen READ chosen NOTIFY changed FINAL)
public:
    explicit PeriodFilter(QObject *page) : QObject(page) {}                // the controller

    QVariantList options() const;
    int chosen() const { return int(m_period); }
    Q_INVOKABLE void choose(int period);

    HistoryPeriod period() const { return m_period; }
    std::optional<TimeSpan> span() const { return periodSpan(m_period, m_range, today()); }
    bool includes(const QDateTime &moment) const { return inSpan(moment, span()); }

signals:
    void changed();

private:
    static Task<> pick(QPointer<PeriodFilter> filter);
    void set(HistoryPeriod period);
    QDate today() const;

    HistoryPeriod m_period = HistoryPeriod::All;
    std::optional<DateRange> m_range;        // kept while another period is chosen
};
