/*
 * Offers a window's wheel events to the popup under the pointer before Qt delivers them: first to
 * the innermost item there, then to its parents up to the popup's content, until one accepts. The
 * original is then dropped. Where there is no popup, or nothing accepts, it goes on as usual.
 */
#include "core/widgets/dialog_wheel.h"
#include <QGuiApplication>
#include <QQuickItem>
#include <QQuickWindow>
#include <QWheelEvent>

namespace {

class DialogWheel : public QObject {
public:
    explicit DialogWheel(QQuickWindow &window) : QObject(&window), m_window(window)
    {
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        // The copies that scrolls() sends are addressed to items, not to the window, so they pass
        // here and start no loop.
        if (target != &m_window || event->type() != QEvent::Wheel)
            return false;
        const auto &wheel = *static_cast<QWheelEvent *>(event);
        QQuickItem *const content = contentAt(wheel.position());
        if (!content)
            return false;
        QQuickItem *item = content;
        while (QQuickItem *inner = partAt(*item, wheel.position()))
            item = inner;
        // The content itself is tried, too, before this gives up, so the climb doesn't leave the
        // popup.
        while (!scrolls(*item, wheel)) {
            if (item == content)
                return false;
            item = item->parentItem();
        }
        return true;
    }

private:
    static QQuickItem *partAt(const QQuickItem &whole, QPointF place)
    {
        const QPointF there = whole.mapFromScene(place);
        return whole.childAt(there.x(), there.y());
    }

    QQuickItem *contentAt(QPointF place) const   // of a dialog, or of a menu or list that has dropped down
    {
        for (const QQuickItem *layer : m_window.contentItem()->childItems()) {
            QQuickItem *const front = layer->inherits("QQuickOverlay") ? partAt(*layer, place) : nullptr;
            if (front && front->inherits("QQuickPopupItem"))
                return front->parent()->property("contentItem").value<QQuickItem *>();
        }
        return nullptr;
    }

    static bool scrolls(QQuickItem &item, const QWheelEvent &wheel)
    {
        // An item reads the position in its own coordinates, so each gets a fresh copy. One that
        // doesn't handle the wheel ignores it, which is QQuickItem's default.
        QWheelEvent own(item.mapFromScene(wheel.position()), wheel.globalPosition(), wheel.pixelDelta(), wheel.angleDelta(), wheel.buttons(), wheel.modifiers(),
                        wheel.phase(), wheel.inverted(), wheel.source(), wheel.pointingDevice());
        own.setTimestamp(wheel.timestamp());
        QCoreApplication::sendEvent(&item, &own);
        return own.isAccepted();
    }

    QQuickWindow &m_window;
};

}

void leadWheelIntoDialogs(QQuickWindow &window)
{
    new DialogWheel(window);
}
