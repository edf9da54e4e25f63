/*
 * Keeps the list of reminders still to come for the active restaurant and shows a desktop toast
 * when one falls due. follow() sets up two live reports, one of the day's reminders and one of the
 * owner's figures, and a change in either runs plan(), which builds the list anew. Minutes drives
 * minutePassed(), which shows what is due through tellDue() and refreshes both reports when the
 * business day turns or the clock goes back. The constructor calls follow() itself after
 * connecting, as somebody may be signed in already.
 */
#include "features/home/reminders.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "core/minutes.h"
#include "features/auth/session_controller.h"
#include "features/desktop/desktop_toasts.h"
#include "features/orders/day_closes.h"
#include "features/orders/older_days.h"
#include <QGuiApplication>

// A reminder for 21:00 is still shown at 21:01, but at 21:02 it is dropped unseen.
static constexpr qint64 longestDelay = 2 * 60'000;       // milliseconds

Reminders::Reminders(Providers &providers)
    : m_database(providers.get<AppDatabase>()), m_session(providers.get<SessionController>()), m_mark(providers.session()),
      m_toasts(providers.get<DesktopToasts>()), m_clock(*providers.get<Clock>()), m_opened(m_clock.now())
{
    connect(m_session.get(), &SessionController::changed, this, &Reminders::follow);
    connect(providers.get<Minutes>().get(), &Minutes::passed, this, &Reminders::minutePassed);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &Reminders::seen);
    follow();
}

void Reminders::follow()
{
    const SignedIn *signedIn = m_session->whoIsSignedIn();
    // Without a session the old plan stays as it is. An unchanged restaurant ends here too, so
    // that its reports aren't built again.
    if (!signedIn || m_restaurant == signedIn->activeRestaurant())
        return;
    if (!m_restaurant || m_restaurant->id != signedIn->activeRestaurant().id) {
        m_planned.clear();                   // after a mere change of settings they hold until the new plan is there
        m_told.clear();
    }
    m_restaurant = signedIn->activeRestaurant();
    const QString &id = m_restaurant->id;
    const auto readDay = [restaurant = *m_restaurant](Tx &tx) {
        const TillState till = tillState(tx, restaurant);
        return std::pair(dayReminders(restaurant, till, dayCloseNow(tx, restaurant.id, till.today).has_value()), notifyPrefs(tx));
    };
    const auto readFigures = [restaurant = *m_restaurant](Tx &tx) {
        return restaurant.isOwner() ? std::optional(ownerFigures(tx, restaurant)) : std::nullopt;
    };
    const Topics boards{docsTopic(id, DocKind::dayClose), docsTopic(id, DocKind::shift), outboxTopic(id), ordersOverlay().topic(id), notifyPrefsTopic()};
    const Topics sales{docsTopic(id, DocKind::bill), docsTopic(id, DocKind::dayClose), docsTopic(id, "inv"), outboxTopic(id), ordersOverlay().topic(id), wholeDaysTopic(id)};
    m_ofDay = decltype(m_ofDay)::element_type::of(m_database, boards, readDay);
    m_figures = decltype(m_figures)::element_type::of(m_database, sales, readFigures, ownerFiguresLast);
    connect(m_ofDay.get(), &LiveReportBase::changed, this, &Reminders::plan);
    connect(m_figures.get(), &LiveReportBase::changed, this, &Reminders::plan);
}

void Reminders::seen()
{
    // Has to come before plan(), which hands m_opened to ownerReminders().
    m_opened = m_clock.now();
    for (int i = 0; i < checkIns; ++i)
        m_toasts->cancel(firstCheckIn + i);  // they are here
    plan();
}

void Reminders::minutePassed()
{
    tellDue();
    const qint64 now = m_clock.milliseconds();
    // Exchanged in a statement of its own, so that m_minute is renewed whatever the condition
    // below does. It starts at 0, so the first minute never counts as set back.
    const bool isSetBack = std::exchange(m_minute, now) > now;
    const int day = m_restaurant ? businessDay(m_clock.now(), m_restaurant->dayStartMinutes()) : 0;
    if ((std::exchange(m_day, day) != day || isSetBack) && m_restaurant) {   // also while nobody looks: the new day has reminders of its own
        m_ofDay->refresh();
        m_figures->refresh();
    }
}

// Each once. One that the desktop shows already stays there.
void Reminders::tellDue()
{
    const qint64 now = m_clock.milliseconds();
    // The entry in m_told is made last in the condition, so a reminder is noted as told only when
    // it is shown. As the time is part of the entry, the same id can be shown again for another
    // time.
    for (const PlannedReminder &reminder : std::as_const(m_planned))
        if (reminder.at <= now && reminder.at > now - longestDelay && !m_mark->isOver() && m_told.emplace(reminder.id, reminder.at).second)
            m_toasts->showAlways(reminder.id, reminder.title, reminder.body, reminder.opens);
    m_planned.removeIf([now](const PlannedReminder &reminder) { return reminder.at <= now; });
}

void Reminders::plan()
{
    // Both reports call this, and the first to be ready finds the other still without a value.
    if (!m_restaurant || !m_ofDay->value() || !m_figures->value())
        return;
    tellDue();                               // the new plan no longer has them
    const auto &[ofDay, prefs] = *m_ofDay->value();
    m_planned = ofDay;
    if (const auto &figures = *m_figures->value())
        m_planned << ownerReminders(*figures, prefs, m_opened, m_clock.now());
    // Has to run before the past ones are removed below: a reminder that is due but still in the
    // report counts as open, and its toast stays.
    for (const int id : {dayNotClosed, shiftEnds})
        if (std::ranges::none_of(m_planned, [id](const PlannedReminder &reminder) { return reminder.id == id; }))
            m_toasts->cancel(id);            // it has been done
    m_planned.removeIf([now = m_clock.milliseconds()](const PlannedReminder &reminder) { return reminder.at <= now; });
    emit changed();
}

#include "moc_reminders.cpp"
