#pragma once
// A long query that stays current, on the database's reader for reports: live values don't wait for it. It rests nine times as
// long as it took, or the time that it is given if that is longer, so that a busy till isn't slowed by a report that somebody has left
// open. Its figures come from `summarize`.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include <QElapsedTimer>
#include <QTimer>

class LiveReportBase : public QObject {
    Q_OBJECT
signals:
    void changed();
};

template <class T>
class LiveReport : public LiveReportBase, public std::enable_shared_from_this<LiveReport<T>> {
public:
    using Query = std::function<T(Tx &)>;
    static std::shared_ptr<LiveReport> of(std::shared_ptr<AppDatabase> database, Topics topics, Query query, int rest = 0)
    {
        const auto report = std::make_shared<LiveReport>();
        report->m_query = std::move(query);
        report->m_leastRest = rest;
        report->m_commits = database->watch(std::move(topics), [](Tx &) { return 0; });
        report->m_database = std::move(database);
        report->m_rest.setSingleShot(true);
        connect(&report->m_rest, &QTimer::timeout, report.get(), [report = report.get()] {
            report->m_isBusy = false;
            if (report->m_isStale)
                report->refresh();
        });
        connect(report->m_commits.get(), &LiveBase::changed, report.get(), &LiveReport::refresh);
        return report;
    }

    const std::optional<T> &value() const { return m_value; }   // the latest; nothing until it is there
    QString failure() const { return m_failure; }               // to show; empty when there is none
    void refresh()
    {
        m_isStale = m_isBusy;
        if (!std::exchange(m_isBusy, true))
            launch("Reading a report", run(this->shared_from_this()));
    }

private:
    static Task<> run(std::shared_ptr<LiveReport> self)
    {
        const auto timed = [query = self->m_query](Tx &tx) {
            QElapsedTimer time;
            time.start();
            T value = query(tx);
            return std::pair(std::move(value), time.elapsed());
        };
        qint64 took = 0;                     // without its wait for other reports
        try {
            std::tie(self->m_value, took) = co_await self->m_database->report(timed);
            self->m_failure.clear();
        } catch (const SessionOver &) {
            co_return;
        } catch (...) {
            self->m_failure = messageOf(std::current_exception());
        }
        self->m_rest.start(std::max(int(9 * took), self->m_leastRest));
        emit self->changed();
    }

    std::shared_ptr<AppDatabase> m_database;
    Query m_query;
    std::shared_ptr<Live<int>> m_commits;
    std::optional<T> m_value;
    QString m_failure;
    QTimer m_rest;
    int m_leastRest = 0;                     // milliseconds
    bool m_isBusy = false, m_isStale = false;
};
