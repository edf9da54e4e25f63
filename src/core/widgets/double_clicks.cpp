#include "core/widgets/double_clicks.h"
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <ranges>

namespace {

constexpr int rest = 400;                    // milliseconds: whoever presses sooner hasn't seen what has come
constexpr int spot = 40;                     // as far apart the two halves of a double tap may lie

struct Button {
    QPointer<QQuickItem> item;
    QVariant text;                           // where it says "Pay" after "Receive", it is another one
};

class DoubleClicks : public QObject {
public:
    explicit DoubleClicks(QQuickWindow &window) : QObject(&window), m_window(window)
    {
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
        connect(&window, &QQuickWindow::afterAnimating, this, &DoubleClicks::look);      // with each frame
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (target != &m_window)
            return false;
        switch (event->type()) {
        case QEvent::MouseButtonPress:
        case QEvent::TouchBegin:
            m_ignores = isForAnother(static_cast<QPointerEvent *>(event)->points().first().position());
            return m_ignores;
        case QEvent::MouseButtonDblClick:    // follows its press
            return m_ignores;
        case QEvent::MouseButtonRelease:
        case QEvent::TouchEnd:
            if (!m_ignores)
                m_button = buttonOf(*static_cast<QPointerEvent *>(event));
            return false;
        case QEvent::Wheel:                  // moves what was pressed away on purpose
            m_button = std::nullopt;
            return false;
        default:
            return false;
        }
    }

private:
    bool isForAnother(QPointF place)
    {
        look();
        const bool isSecond = (place - m_place).manhattanLength() <= spot;
        if ((isSecond || interrupts(m_layer)) && m_sinceChange.isValid() && m_sinceChange.elapsed() < rest) {
            m_sinceChange.start();           // whoever goes on tapping hasn't looked yet
            return true;
        }
        m_place = place;
        m_layer = layerAt(place);
        m_button = std::nullopt;
        m_sinceChange.invalidate();
        return false;
    }

    // Whether something else lies now where was pressed last.
    void look()
    {
        QQuickItem *layer = layerAt(m_place);
        if (layer == m_layer && (!m_button || isThere(*m_button)))
            return;
        m_layer = layer;
        m_button = std::nullopt;
        m_sinceChange.start();
    }

    bool isThere(const Button &button) const
    {
        const QQuickItem *item = button.item;
        for (const QQuickItem *part = item; part; part = part->parentItem())
            if (const QVariant row = part->property("index"); row.isValid() && row.toInt() < 0)       // gone, and waits to be used again
                return false;
        return item && item->isVisible() && item->contains(item->mapFromScene(m_place)) && item->property("text") == button.text;
    }

    static std::optional<Button> buttonOf(const QPointerEvent &release)
    {
        const auto item = qobject_cast<QQuickItem *>(release.exclusiveGrabber(release.points().first()));
        return item ? std::optional(Button{item, item->property("text")}) : std::nullopt;
    }

    // Nobody has asked for it: where it was pressed last says nothing.
    static bool interrupts(const QQuickItem *layer) { return layer && layer->parent() && layer->parent()->property("interrupts").toBool(); }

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
    QPointF m_place{-1000, -1000};           // of the last press,
    QPointer<QQuickItem> m_layer;            // what lies there,
    std::optional<Button> m_button;          // which button took it,
    QElapsedTimer m_sinceChange;             // and since when something else lies there
    bool m_ignores = false;
};

}

void takeDoubleClicksAsOne(QQuickWindow &window)
{
    new DoubleClicks(window);
}
