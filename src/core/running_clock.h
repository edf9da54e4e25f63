#pragma once
// For how long something lasts: a clock that nobody can set, and that goes on while the computer sleeps.
#include <QtGlobal>
#include <ctime>
#include <functional>

class RunningClock {
public:
    RunningClock() : m_now(&sinceStart) {}
    explicit RunningClock(std::function<qint64()> milliseconds) : m_now(std::move(milliseconds)) {}
    qint64 milliseconds() const { return m_now(); }

private:
    static qint64 sinceStart()
    {
        timespec time;
        clock_gettime(CLOCK_BOOTTIME, &time);
        return time.tv_sec * 1000LL + time.tv_nsec / 1000000;
    }

    std::function<qint64()> m_now;
};
