#pragma once
// A person at one till: finds controls by their names, clicks, types, and waits until something has happened.
#include "app/till.h"
#include <QElapsedTimer>
#include <QPoint>
#include <functional>
#include <map>

class QQuickItem;

// A step that fails throws, after the window's picture was saved beside the test.
class Person {
public:
    explicit Person(Till &till, QString name = QStringLiteral("person")) : m_till(till), m_name(std::move(name)) {}

    void click(const QString &name);
    void doubleClick(const QString &name, int apart = 0);     // milliseconds
    void tap(const QString &name);                            // with a finger
    void poke(const QString &name);                           // the same, also where it can't be pressed or a notice lies over it
    void doubleTap(const QString &name, int apart = 0, int times = 2);
    void longPress(const QString &name);
    void drag(const QString &name, QPoint by);
    void drag(QPoint from, QPoint by, int held);              // milliseconds, before it moves
    void carry(const QString &name, const QString &to);       // held until it is lifted
    void type(const QString &text);                           // where the focus is
    void fill(const QString &name, const QString &text);      // clicks the field and replaces what is in it
    void scan(const QString &code);                           // as fast as scanners type, however busy this machine is
    void press(const QString &keys);                          // such as "F8" or "Ctrl+N"
    void hurry(const QString &keys);                          // the same, without a look at what has come up
    void goTo(const QString &place);                          // by the search at the top of the window
    void hold(Qt::Key key);                                   // down for a while, so that it repeats itself
    void pointAt(const QString &name);                        // the mouse rests there
    void turnWheel(const QString &name, int notches);         // of the mouse, there; below 0: towards the hand
    void sees(const QString &text);                           // waits until a control or text of this name shows
    void seesNo(const QString &text);
    void until(const std::function<bool()> &done, const QString &what);
    QQuickItem *find(const QString &name);                    // nothing when it doesn't show; a name that ends in … may go on

private:
    using Press = void (*)(QWindow *, Qt::MouseButton, Qt::KeyboardModifiers, QPoint, int delay);
    void click(const QString &name, Press press);
    QPoint placeOf(const QString &name, bool anyhow = false); // once it has found it; else it can be pressed then
    QPoint lookAt(const QString &name);                       // for as long as it takes to see what is there
    void sendKey(Qt::Key key, const QString &text, int pause);
    void focusWindow();
    void seeFrame();
    bool isInterrupted();
    bool isCovered(const QQuickItem *item, QPointF place);
    QString tree();
    [[noreturn]] void fail(const QString &what);

    Till &m_till;
    QString m_name;
    bool m_fills = false, m_types = false, m_drags = false;
    quint64 m_time = 0;                                       // of the last key, in milliseconds
    QPoint m_pressed;
    std::map<QString, QElapsedTimer> m_keys;                  // and when each was pressed
};
