#include "core/widgets/double_clicks.h"
#include <QGuiApplication>
#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <QStyleHints>
#include <ranges>

namespace {

class DoubleClicks : public QObject {
public:
    explicit DoubleClicks(QQuickWindow &window) : QObject(&window), m_window(window)
    {
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (target != &m_window)
            return false;
        if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin)
            m_ignores = isForAnother(*static_cast<QPointerEvent *>(event));
        else if (event->type() != QEvent::MouseButtonDblClick)   // which follows its press
            return false;
        return m_ignores;
    }

private:
    bool isForAnother(const QPointerEvent &press)
    {
        const QPointF place = press.points().first().position();
        // Fingers are quick, and what they want next often lies in the same place, at the foot of the screen.
        const int interval = press.type() == QEvent::TouchBegin ? 250 : QGuiApplication::styleHints()->mouseDoubleClickInterval();
        const bool isSecond = press.timestamp() - m_time < quint64(interval)
                              && (place - m_place).manhattanLength() <= QGuiApplication::styleHints()->touchDoubleTapDistance();
        m_time = press.timestamp();
        m_place = place;
        QQuickItem *layer = layerAt(place);
        if (isSecond && layer != m_layer)
            return true;
        m_layer = layer;
        return false;
    }

    static bool takes(const QQuickItem &popup, QPointF place)
    {
        const QObject *what = popup.inherits("QQuickPopupItem") ? popup.parent() : nullptr;
        if (!what || what->inherits("QQuickToolTip"))
            return false;
        const bool dims = what->property("dim").toBool() && !popup.containmentMask();        // and doesn't go away just now
        return dims || what->property("modal").toBool() || popup.contains(popup.mapFromScene(place));
    }

    // The topmost page there; pages that open others lie on stacks, which may lie in one another.
    static QQuickItem *pageAt(const QQuickItem &part, QPointF place)
    {
        const QList<QQuickItem *> within = part.childItems();
        for (const QQuickItem *item : within | std::views::reverse)
            if (item->isVisible() && item->contains(item->mapFromScene(place)))
                if (QQuickItem *page = pageAt(*item, place))
                    return page;
        return part.inherits("QQuickStackView") ? part.property("currentItem").value<QQuickItem *>() : nullptr;
    }

    // The dialog, menu or notice that gets what is pressed there, or else the page.
    QQuickItem *layerAt(QPointF place) const
    {
        QQuickItem *all = m_window.contentItem();
        for (const QQuickItem *overlay : all->childItems()) {
            const QList<QQuickItem *> open = overlay->inherits("QQuickOverlay") ? overlay->childItems() : QList<QQuickItem *>();
            for (QQuickItem *item : open | std::views::reverse)
                if (takes(*item, place))
                    return item;
        }
        return pageAt(*all, place);
    }

    QQuickWindow &m_window;
    quint64 m_time = 0;                      // of the last press, and where and on what it was
    QPointF m_place;
    QPointer<QQuickItem> m_layer;
    bool m_ignores = false;
};

}

void takeDoubleClicksAsOne(QQuickWindow &window)
{
    new DoubleClicks(window);
}
