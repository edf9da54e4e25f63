#pragma once
// The device's clock. Tests give a till one that they set.
#include <QDateTime>
#include <ctime>
#include <functional>

class Clock {
public:
    Clock() : m_now(&QDateTime::currentMSecsSinceEpoch), m_running(&sinceBoot) {}
    explicit Clock(std::function<qint64()> milliseconds) : Clock(milliseconds, milliseconds) {}
    Clock(std::function<qint64()> milliseconds, std::function<qint64()> running) : m_now(std::move(milliseconds)), m_running(std::move(running)) {}

    qint64 milliseconds() const { return m_now(); }
    qint64 running() const { return m_running(); }   // milliseconds from some moment; nobody sets this one
    qint64 seconds() const { return m_now() / 1000; }
    QDateTime now() const { return QDateTime::fromMSecsSinceEpoch(m_now()); }

private:
    static qint64 sinceBoot()                        // also while the computer slept
    {
        timespec time{};
        clock_gettime(CLOCK_BOOTTIME, &time);
        return qint64(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000;
    }

    std::function<qint64()> m_now, m_running;
};
