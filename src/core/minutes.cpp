#include "core/minutes.h"

std::shared_ptr<Minutes> Minutes::build(Providers &providers)
{
    return std::make_shared<Minutes>(*providers.get<Clock>());
}

Minutes::Minutes(Clock clock) : m_clock(std::move(clock))
{
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer);      // others may be early by 5 %, and tell the old minute
    m_timer.callOnTimeout([this] {
        emit passed();
        wait();
    });
    wait();
}

void Minutes::wait()
{
    m_timer.start(int(60000 - m_clock.milliseconds() % 60000));
}

#include "moc_minutes.cpp"
