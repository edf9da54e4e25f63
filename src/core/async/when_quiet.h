#pragma once
// Work for a restaurant that waits until a while has passed without another call for it.
#include <QTimer>
#include <functional>
#include <map>

class WhenQuiet {
public:
    void start(const QString &restaurantId, int milliseconds, const std::function<void()> &work)
    {
        const auto [place, isNew] = m_timers.try_emplace(restaurantId);
        QTimer &timer = place->second;
        if (isNew) {
            timer.setSingleShot(true);
            timer.callOnTimeout(work);
        }
        timer.start(milliseconds);
    }
    void clear() { m_timers.clear(); }

private:
    std::map<QString, QTimer> m_timers;
};
