/*
 * Replaces the navigation keys that a keypad sends without Num Lock by key presses of the digit or
 * point in the same place, before the window handles them.
 */
#include "core/widgets/keypad.h"
#include <QGuiApplication>
#include <QKeyEvent>
#include <QQuickWindow>
#include <algorithm>
#include <array>

namespace {

constexpr char digits[] = "0123456789.";
// In the order of the digits above: End is at 1 and gives "1", Delete is at 10 and gives the
// point.
constexpr std::array withoutNumLock{Qt::Key_Insert, Qt::Key_End, Qt::Key_Down, Qt::Key_PageDown, Qt::Key_Left, Qt::Key_Clear,
                                    Qt::Key_Right, Qt::Key_Home, Qt::Key_Up, Qt::Key_PageUp, Qt::Key_Delete};

class Keypad : public QObject {
public:
    explicit Keypad(QQuickWindow &window) : QObject(&window), m_window(window)
    {
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (target != &m_window || event->type() != QEvent::KeyPress)
            return false;
        const auto &key = *static_cast<QKeyEvent *>(event);
        const auto found = std::ranges::find(withoutNumLock, key.key());
        // Exactly this modifier: with Shift or Ctrl held as well, the key keeps its meaning.
        if (key.modifiers() != Qt::KeypadModifier || found == withoutNumLock.end())
            return false;
        const char digit = digits[found - withoutNumLock.begin()];
        QKeyEvent typed(QEvent::KeyPress, digit, key.modifiers(), QString(QLatin1Char(digit)), key.isAutoRepeat());
        typed.setTimestamp(key.timestamp());
        // This comes through the filter again, but a digit isn't in the table and passes.
        QCoreApplication::sendEvent(&m_window, &typed);
        return true;
    }

private:
    QQuickWindow &m_window;
};

}

void readKeypadAsDigits(QQuickWindow &window)
{
    new Keypad(window);
}
