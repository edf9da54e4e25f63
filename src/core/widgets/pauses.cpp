#include "core/widgets/pauses.h"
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
        m_pause.callOnTimeout(&engine, [&engine] { engine.collectGarbage(); });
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
    QQuickWindow &m_window;
    QTimer m_pause;
    bool m_isUsed = false;                   // since the last frame
};

}

void collectGarbageInPauses(QQuickWindow &window, QJSEngine &engine)
{
    new Pauses(window, engine);
}
