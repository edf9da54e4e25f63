#pragma once
// A practised cashier at the window of a till: presses, clicks and scrolls, and sees how long the program takes to show it.
#include "bench/counter/waits.h"
#include <QQuickWindow>
#include <functional>

class QQuickItem;

class Cashier {
public:
    // `pace`: the milliseconds from one key to the next. Nobody types faster than the usual.
    explicit Cashier(QQuickWindow &window, int pace = 80);

    using Done = std::function<bool()>;
    // Until the first frame after it is done.
    void wait(Waits &waits, const std::function<void()> &act, const Done &isDone = [] { return true; });
    void press(Waits &waits, Qt::Key key, const QString &text = {}, const Done &isDone = [] { return true; });
    void press(Qt::Key key, const QString &text = {});
    void type(Waits &waits, const QString &text);
    void hit(Qt::Key key, const QString &text = {}, Qt::KeyboardModifiers with = {});   // and goes on at once
    void click(const QString &text);             // the control that says so
    void turnWheel(Waits &frames, QPointF place, int clicks);    // upwards if below 0

    void pause(int milliseconds) const;
    void watch(Waits &frames, int milliseconds); // what each frame costs while something moves
    bool isAsked() const;                        // by a dialog that takes the keys

private:
    QQuickWindow &m_window;
    const int m_pace;
    int m_frames = 0;
};
