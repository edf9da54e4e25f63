#include "core/widgets/pauses.h"
#include <QElapsedTimer>
#include <QEvent>
#include <QGuiApplication>
#include <QJSEngine>
#include <QQuickWindow>
#include <QTimer>
#include <utility>

namespace {

class Pauses : public QObject {
public:
    Pauses(QQuickWindow &window, QJSEngine &engine) : QObject(&window), m_window(window)
    {
        m_pause.setSingleShot(true);
        m_pause.setInterval(30);             // nobody types faster than every 80
        m_pause.callOnTimeout(&engine, [this, &engine] {
            if (m_collected.isValid() && m_collected.elapsed() < apart)
                return;                      // hardly anything has been left since
            engine.collectGarbage();
            m_collected.start();
        });
        connect(&window, &QQuickWindow::frameSwapped, this, [this] {
            if (std::exchange(m_isUsed, false))
                m_pause.start();
        });
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (target != &m_window)
            return false;
        switch (event->type()) {
        case QEvent::KeyPress:
        case QEvent::MouseButtonRelease:
        case QEvent::TouchEnd:               // but no wheel: between its steps the page still scrolls
            m_isUsed = true;
            m_pause.stop();                  // until the frame that answers it
            break;
        default: break;
        }
        return false;
    }

private:
    static constexpr qint64 apart = 1000;    // milliseconds: all pages that somebody has opened are looked through, for each letter otherwise

    QQuickWindow &m_window;
    QTimer m_pause;
    QElapsedTimer m_collected;
    bool m_isUsed = false;                   // since the last frame
};

}

void collectGarbageInPauses(QQuickWindow &window, QJSEngine &engine)
{
    new Pauses(window, engine);
}
