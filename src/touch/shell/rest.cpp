/*
 * Keeps a timer that every touch, click, wheel turn or key starts anew, and switches `resting` on
 * when it runs out, off at the next input. The timer starts at once, so an untouched window rests
 * too.
 */
#include "touch/shell/rest.h"
#include <QEvent>
#include <QTimer>
#include <QWindow>

namespace {

class Rest : public QObject {
public:
    // The window owns this object, while `motion` is only referred to and has to live as long.
    Rest(QWindow &window, QObject &motion, std::chrono::milliseconds after) : QObject(&window), m_motion(motion)
    {
        m_untouched.setSingleShot(true);
        m_untouched.setInterval(after);
        m_untouched.callOnTimeout(this, [this] { m_motion.setProperty("resting", true); });
        m_untouched.start();
        window.installEventFilter(this);
    }

    bool eventFilter(QObject *, QEvent *event) override
    {
        switch (event->type()) {
        case QEvent::TouchBegin:
        case QEvent::MouseButtonPress:
        case QEvent::Wheel:
        case QEvent::KeyPress:
            m_motion.setProperty("resting", false);
            m_untouched.start();
            break;
        default: break;
        }
        return false;
    }

private:
    QObject &m_motion;
    QTimer m_untouched;
};

}

void restWhenUntouched(QWindow &window, QObject &motion, std::chrono::milliseconds after)
{
    new Rest(window, motion, after);
}
