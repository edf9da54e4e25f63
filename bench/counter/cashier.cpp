/*
 * Sends keys, clicks and wheel turns to a window of the same process and times the answers by the
 * frames that the window shows. The constructor starts a count of frames, and wait() relies on it:
 * it acts, handles events until the caller's condition holds, and goes on until a frame has come.
 * The measured press() and type() go through wait(); turnWheel() goes through watch(), which notes
 * every frame of a stretch of time.
 */
#include "bench/counter/cashier.h"
#include <QElapsedTimer>
#include <QQuickItem>
#include <QTest>
#include <QTimer>
#include <qpa/qwindowsysteminterface.h>

namespace {

QPointF centreOf(const QQuickItem *item)
{
    return {item->width() / 2, item->height() / 2};
}

// Asks every clipping ancestor whether the item's centre lies inside it. One that clips it away is
// enough, however far up it is.
bool isScrolledAway(const QQuickItem *item)
{
    for (const QQuickItem *pane = item->parentItem(); pane; pane = pane->parentItem()) {
        if (pane->clip() && !pane->contains(pane->mapFromItem(item, centreOf(item))))
            return true;
    }
    return false;
}

// Searches depth first and gives the first match. An invisible item ends the search of its whole
// branch, and a button out of sight in a scrolled pane is passed over, as a click couldn't reach
// it.
QQuickItem *saying(QQuickItem *item, const QString &text)
{
    if (!item->isVisible())
        return nullptr;
    if (item->inherits("QQuickAbstractButton") && !isScrolledAway(item)) {
        for (const char *name : {"text", "label", "name"}) {
            if (item->property(name) == text)
                return item;
        }
    }
    for (QQuickItem *child : item->childItems()) {
        if (QQuickItem *found = saying(child, text))
            return found;
    }
    return nullptr;
}

}

Cashier::Cashier(QQuickWindow &window, int pace) : m_window(window), m_pace(pace)
{
    QObject::connect(&window, &QQuickWindow::frameSwapped, &window, [this] { ++m_frames; });
}

void Cashier::wait(Waits &waits, const std::function<void()> &act, const Done &isDone)
{
    QTimer alarm;
    alarm.callOnTimeout([] { qFatal("The program doesn't answer."); });
    // Works only while events are handled, so it ends a wait that never gets done, not an act that
    // never returns.
    alarm.start(10'000);
    QElapsedTimer time;
    time.start();
    const double worked = processorTime(CLOCK_THREAD_CPUTIME_ID);
    int before = m_frames;
    act();                               // may draw a frame already
    while (!isDone()) {
        // Taken again before each batch of events, so a frame in the batch that brings the answer
        // counts. Say 7 frames were shown before the last batch and 8 after it: the wait ends at
        // once. If the batch showed none, the loop below waits for the next.
        before = m_frames;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    while (m_frames == before)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    waits.seen.push_back(double(time.nsecsElapsed()) / 1e6);
    // The time this thread spent working, without the time it slept waiting for events.
    waits.worked.push_back(processorTime(CLOCK_THREAD_CPUTIME_ID) - worked);
}

void Cashier::press(Waits &waits, Qt::Key key, const QString &text, const Done &isDone)
{
    wait(waits, [&] { hit(key, text); }, isDone);
    // The pause comes after the measuring and isn't part of the wait.
    pause(m_pace);
}

void Cashier::press(Qt::Key key, const QString &text)
{
    hit(key, text);
    pause(m_pace);
}

void Cashier::hit(Qt::Key key, const QString &text, Qt::KeyboardModifiers with)
{
    QTest::sendKeyEvent(QTest::Click, &m_window, key, text, with);
}

void Cashier::type(Waits &waits, const QString &text)
{
    for (const QChar letter : text)
        press(waits, Qt::Key_unknown, letter);
}

void Cashier::click(const QString &text)
{
    const QQuickItem *item = saying(m_window.contentItem(), text);
    if (!item)
        qFatal("Nothing says \"%s\".", qPrintable(text));
    QTest::mouseClick(&m_window, Qt::LeftButton, {}, item->mapToScene(centreOf(item)).toPoint());
}

void Cashier::turnWheel(Waits &frames, QPointF place, int clicks)
{
    for (int i = 0; i < std::abs(clicks); ++i) {
        // 120 is one notch of a usual wheel; a negative angle scrolls down, hence the turned sign.
        QWindowSystemInterface::handleWheelEvent(&m_window, place, m_window.mapToGlobal(place), {}, {0, clicks > 0 ? -120 : 120});
        watch(frames, 50);
    }
}

void Cashier::pause(int milliseconds) const
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
    // Objects given to deleteLater() may otherwise stay, as their deletion can wait for an outer
    // event loop.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

void Cashier::watch(Waits &frames, int milliseconds)
{
    QElapsedTimer time;
    time.start();
    double worked = processorTime(CLOCK_THREAD_CPUTIME_ID);
    const auto watching = QObject::connect(&m_window, &QQuickWindow::frameSwapped, &m_window, [&] {
        const double now = processorTime(CLOCK_THREAD_CPUTIME_ID);
        // Swaps in the new reading and subtracts the old, so each frame gets only the work since
        // the frame before it, and the first one the work since the start.
        frames.worked.push_back(now - std::exchange(worked, now));
        frames.seen.push_back(double(time.nsecsElapsed()) / 1e6);
        time.restart();
    });
    pause(milliseconds);
    // The handler refers to local variables, so it must be gone before they are.
    QObject::disconnect(watching);
}

// Goes up from the item that has the keys; a popup among its ancestors means that a dialog has
// them. A popup without the focus doesn't count.
bool Cashier::isAsked() const
{
    for (const QQuickItem *item = m_window.activeFocusItem(); item; item = item->parentItem()) {
        if (item->inherits("QQuickPopupItem"))
            return true;
    }
    return false;
}
