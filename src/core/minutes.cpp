/*
 * Compares the wall clock with the time the clock has been running, and announces new minutes and
 * jumps. look() does the work and starts its own single-shot timer again each time, so it must
 * always reach its last line.
 */
#include "core/minutes.h"
#include "core/db/app_database.h"

static constexpr qint64 minute = 60'000;

std::shared_ptr<Minutes> Minutes::build(Providers &providers)
{
    const auto minutes = std::make_shared<Minutes>(*providers.get<Clock>());
    connect(minutes.get(), &Minutes::wasSet, minutes.get(), [database = providers.get<AppDatabase>()] { database->refreshAll(); });
    return minutes;
}

Minutes::Minutes(Clock clock)
    : m_clock(std::move(clock)), m_minute(m_clock.milliseconds() / minute), m_start(m_clock.milliseconds() - m_clock.running())
{
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer);      // others may be early by 5 %, and tell the old minute
    m_timer.callOnTimeout(this, &Minutes::look);
    look();
}

void Minutes::look()
{
    // The wall time at which running() was 0. It stays put while both advance together, so a shift
    // of more than a minute means that the wall clock has jumped.
    const qint64 now = m_clock.milliseconds(), start = now - m_clock.running(), ahead = start - std::exchange(m_start, start);
    if (std::abs(ahead) > minute)
        emit wasSet();
    if (std::exchange(m_minute, now / minute) != now / minute)
        emit passed();
    // Waits for the rest of the minute but at most 5 s: 58 s into a minute that is 2 s, at 10 s it
    // is 5 s.
    m_timer.start(int(std::min(5000LL, minute - m_clock.milliseconds() % minute)));
}

#include "moc_minutes.cpp"
