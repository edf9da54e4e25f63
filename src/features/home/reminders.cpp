#include "features/home/reminders.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "core/minutes.h"
#include "features/auth/session_controller.h"
#include "features/desktop/desktop_toasts.h"
#include "features/home/owner_summary.h"
#include "features/orders/day_closes.h"
#include "features/orders/older_days.h"
#include <QGuiApplication>

static constexpr qint64 longestDelay = 2 * 60'000;       // milliseconds

static QList<PlannedReminder> allReminders(Tx &tx, const Clock &clock, const Restaurant &restaurant, qint64 opened)
{
    const QDateTime now = clock.now();
    const TillState till = tillState(tx, clock, restaurant);
    QList<PlannedReminder> all = dayReminders(restaurant, till, dayCloseNow(tx, clock, restaurant.id, till.today).has_value());
    if (restaurant.isOwner())
        all << ownerReminders(ownerFigures(tx, clock, restaurant), notifyPrefs(tx), QDateTime::fromMSecsSinceEpoch(opened), now);
    return all;
}

Reminders::Reminders(Providers &providers)
    : m_database(providers.get<AppDatabase>()), m_session(providers.get<SessionController>()), m_mark(providers.session()),
      m_toasts(providers.get<DesktopToasts>()), m_clock(*providers.get<Clock>()), m_opened(std::make_shared<std::atomic<qint64>>(m_clock.milliseconds()))
{
    connect(m_session.get(), &SessionController::changed, this, &Reminders::follow);
    connect(providers.get<Minutes>().get(), &Minutes::passed, this, &Reminders::minutePassed);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &Reminders::seen);
    follow();
}

void Reminders::follow()
{
    const SignedIn *signedIn = m_session->whoIsSignedIn();
    if (!signedIn || m_restaurant == signedIn->activeRestaurant())
        return;
    if (!m_restaurant || m_restaurant->id != signedIn->activeRestaurant().id) {
        m_planned.clear();                   // after a mere change of settings they hold until the new plan is there
        m_told.clear();
    }
    m_restaurant = signedIn->activeRestaurant();
    const QString &id = m_restaurant->id;
    const Topics topics{docsTopic(id, DocKind::bill), docsTopic(id, DocKind::dayClose), docsTopic(id, DocKind::shift), docsTopic(id, "inv"), outboxTopic(id), ordersOverlay(m_clock).topic(id),
                        wholeDaysTopic(id), notifyPrefsTopic()};
    const auto read = [clock = m_clock, restaurant = *m_restaurant, opened = m_opened](Tx &tx) { return allReminders(tx, clock, restaurant, *opened); };
    if (m_plan)
        m_plan->disconnect(this);
    m_plan = LiveReport<QList<PlannedReminder>>::of(m_database, topics, read);
    connect(m_plan.get(), &LiveReportBase::changed, this, &Reminders::plan);
}

void Reminders::seen()
{
    *m_opened = m_clock.milliseconds();
    for (int i = 0; i < checkIns; ++i)
        m_toasts->cancel(firstCheckIn + i);  // they are here
    if (m_plan)
        m_plan->refresh();
}

void Reminders::minutePassed()
{
    tellDue();
    const qint64 now = m_clock.milliseconds();
    const bool isSetBack = std::exchange(m_minute, now) > now;
    const int day = m_restaurant ? businessDay(m_clock.now(), m_restaurant->dayStartMinutes()) : 0;
    if ((std::exchange(m_day, day) != day || isSetBack) && m_plan)
        m_plan->refresh();                   // also while nobody looks: the new day has reminders of its own
}

// Each once. One that the desktop shows already stays there.
void Reminders::tellDue()
{
    const qint64 now = m_clock.milliseconds();
    for (const PlannedReminder &reminder : std::as_const(m_planned))
        if (reminder.at <= now && reminder.at > now - longestDelay && !m_mark->isOver() && m_told.emplace(reminder.id, reminder.at).second)
            m_toasts->showAlways(reminder.id, reminder.title, reminder.body, reminder.opens);
    m_planned.removeIf([now](const PlannedReminder &reminder) { return reminder.at <= now; });
}

void Reminders::plan()
{
    tellDue();                               // the new plan no longer has them
    m_planned = m_plan->value().value_or(QList<PlannedReminder>());
    for (const int id : {dayNotClosed, shiftEnds})
        if (m_plan->value() && std::ranges::none_of(m_planned, [id](const PlannedReminder &reminder) { return reminder.id == id; }))
            m_toasts->cancel(id);            // it has been done
    m_planned.removeIf([now = m_clock.milliseconds()](const PlannedReminder &reminder) { return reminder.at <= now; });
    emit changed();
}

#include "moc_reminders.cpp"
