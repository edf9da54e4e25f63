#pragma once
// Tells screens each minute, by the clock on the wall, so that "today", "late" and "5 min ago" stay true. After a sleep of the
// computer or a clock that was set it tells within seconds.
#include "core/clock.h"
#include "core/providers.h"
#include <QTimer>

class Minutes : public QObject {
    Q_OBJECT
public:
    static std::shared_ptr<Minutes> build(Providers &providers);
    explicit Minutes(Clock clock);

signals:
    void passed();
    void wasSet();       // the clock; live values that go by it run again

private:
    void look();

    const Clock m_clock;
    qint64 m_minute, m_start;
    QTimer m_timer;
};
