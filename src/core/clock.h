#pragma once
// The device's clock. Tests give a till one that they set.
#include <QDateTime>
#include <functional>

class Clock {
public:
    Clock() : m_now(&QDateTime::currentMSecsSinceEpoch) {}
    explicit Clock(std::function<qint64()> milliseconds) : m_now(std::move(milliseconds)) {}

    qint64 milliseconds() const { return m_now(); }
    qint64 seconds() const { return m_now() / 1000; }
    QDateTime now() const { return QDateTime::fromMSecsSinceEpoch(m_now()); }

private:
    std::function<qint64()> m_now;
};
