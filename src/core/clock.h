#pragma once
// The time that a till goes by: its device's own, or the server's where the device's is set wrong. Tests give a till one that they set.
#include <QDateTime>
#include <atomic>
#include <ctime>
#include <functional>
#include <memory>

class Clock {
public:
    Clock() : Clock(&QDateTime::currentMSecsSinceEpoch, &sinceBoot) {}
    explicit Clock(std::function<qint64()> milliseconds) : Clock(milliseconds, milliseconds) {}
    Clock(std::function<qint64()> device, std::function<qint64()> running) : m_device(std::move(device)), m_running(std::move(running)) {}

    qint64 milliseconds() const
    {
        const qint64 own = device(), since = running(), boot = m_heard->boot;
        if (boot)
            return std::abs(boot + since - own) > mostOff ? boot + since : own;
        return hasLostDate(own, since) ? m_heard->guess + since : own;
    }
    qint64 seconds() const { return milliseconds() / 1000; }
    QDateTime now() const { return QDateTime::fromMSecsSinceEpoch(milliseconds()); }

    qint64 running() const { return m_running(); }   // milliseconds from some moment; nobody sets this one
    qint64 device() const { return m_device(); }     // right or wrong

    // The server's time when this one was `running`. All copies know it. An answer takes a while, so the latest time is the truest. Those
    // that say much less have waited while the computer slept, unless that goes on.
    void heard(qint64 server, qint64 running) const
    {
        const qint64 boot = server - running;
        const bool isLess = boot < m_heard->boot - longestAnswer;
        if (isLess && !m_heard->lessSince)
            m_heard->lessSince = running;
        if (boot > m_heard->boot || (isLess && running - m_heard->lessSince > longestAnswer))
            m_heard->boot = boot;
        if (boot >= m_heard->boot - longestAnswer)
            m_heard->lessSince = 0;
    }

    // Nobody has told it since the computer started, which was after `least`. A device that says less has an empty battery: until somebody
    // sets it, the computer started at about `guess`. Others on the network may know better.
    void startedAfter(qint64 least, qint64 guess) const
    {
        m_heard->least = least;
        m_heard->guess = guess;
    }
    void othersSay(qint64 time) const { m_heard->guess = std::max<qint64>(m_heard->guess, time - running()); }

private:
    bool hasLostDate(qint64 own, qint64 since) const { return own - since < m_heard->least - mostOff; }

    static constexpr qint64 mostOff = 3 * 60'000, longestAnswer = 60'000;
    struct Heard {
        std::atomic<qint64> boot = 0;                // the server's time when `running` was 0; 0: not heard yet
        std::atomic<qint64> lessSince = 0;           // `running`, when answers began to say much less
        std::atomic<qint64> least = 0, guess = 0;    // for as long as nothing is heard
    };

    static qint64 sinceBoot()                        // also while the computer slept
    {
        timespec time{};
        clock_gettime(CLOCK_BOOTTIME, &time);
        return qint64(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000;
    }

    std::function<qint64()> m_device, m_running;
    std::shared_ptr<Heard> m_heard = std::make_shared<Heard>();
};
