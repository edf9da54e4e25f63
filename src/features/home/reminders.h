#pragma once
// Tells whoever is signed in of what is due: the evening's summary, a day that isn't closed, the end of a shift. The plan follows
// the bills, the settings and the clock on the wall. What fell due while the computer slept is old news and never told.
// Nothing else keeps a timer for a notice.
#include "core/clock.h"
#include "core/providers.h"
#include "features/account/account.h"
#include "features/day/day_reminders.h"
#include "features/home/owner_summary.h"
#include "features/reports/live_report.h"
#include <set>

class DesktopToasts;
class SessionController;

class Reminders : public QObject {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<Reminders> build(Providers &providers) { return std::make_shared<Reminders>(providers); }
    explicit Reminders(Providers &providers);

    const QList<PlannedReminder> &planned() const { return m_planned; }

signals:
    void changed();                          // planned()

private:
    void follow();                           // the active restaurant
    void seen();                             // somebody looks at the program, or has just done so
    void minutePassed();
    void tellDue();
    void plan();

    std::shared_ptr<AppDatabase> m_database;
    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<SessionMark> m_mark;
    std::shared_ptr<DesktopToasts> m_toasts;
    const Clock m_clock;
    QDateTime m_opened;                                  // the last time that it was seen
    std::optional<Restaurant> m_restaurant;
    std::shared_ptr<LiveReport<std::pair<QList<PlannedReminder>, NotifyPrefs>>> m_ofDay;
    std::shared_ptr<LiveReport<std::optional<OwnerFigures>>> m_figures;      // nothing for who isn't an owner
    QList<PlannedReminder> m_planned;
    std::set<std::pair<int, qint64>> m_told;             // id and time; a clock that is set back makes them due again
    qint64 m_minute = 0;                                 // the last one that passed, in milliseconds
    int m_day = 0;
};
