/*
 * Runs the Qt event loop from test code, until a condition holds or for one pass.
 */
#include "support/wait.h"
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

bool spinUntil(const std::function<bool()> &done, int milliseconds)
{
    const QDeadlineTimer deadline(milliseconds);
    QTimer alarm;   // wakes the loop at the deadline even if nothing else happens
    alarm.setTimerType(Qt::PreciseTimer);
    alarm.start(milliseconds);
    while (!done()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    return true;
}

void spinOnce()
{
    QCoreApplication::processEvents();
    // processEvents() leaves deferred deletions pending, so objects given to deleteLater() go
    // here.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}
