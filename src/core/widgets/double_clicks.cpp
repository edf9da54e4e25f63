#include "core/widgets/double_clicks.h"
#include "core/widgets/qml_type.h"
#include <QAccessible>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QQuickWindow>
#include <cmath>
#include <ranges>

namespace {

constexpr int rest = 400;                    // milliseconds: whoever presses sooner hasn't seen what has come
constexpr int arrival = 250;                 // in which a page or dialog moves to its place: its buttons haven't come later than itself
constexpr int spot = 40;                     // as far apart the two halves of a double tap may lie
constexpr int fast = 100;                    // pixels in a second: nobody aims at what goes by
constexpr int reaction = 200;                // milliseconds: who presses sooner after a list has come to rest meant to stop it

// What gets a press.
struct Target {
    QPointer<QQuickItem> layer;              // a dialog, menu or notice, or else the page
    QPointer<QQuickItem> button;
    QString name;                            // where it says "Pay" after "Receive", or is for the next delivery, it is another one
    bool operator==(const Target &) const = default;
};

bool isWithin(int time, const QElapsedTimer &since)
{
    return since.isValid() && since.elapsed() < time;
}

class DoubleClicks : public QObject {
public:
    explicit DoubleClicks(QQuickWindow &window) : QObject(&window), m_window(window)
    {
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
        connect(&window, &QQuickWindow::frameSwapped, this, &DoubleClicks::look);        // only what is drawn can be seen
        connect(&window, &QQuickWindow::activeFocusItemChanged, this, &DoubleClicks::followKeyboard);
    }

    void restBelow(MovesPage *banner)
    {
        m_banners.removeIf([](const QPointer<MovesPage> &known) { return !known; });
        if (!m_banners.contains(banner))
            m_banners << banner;
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (event->type() == QEvent::InputMethod && !static_cast<QInputMethodEvent *>(event)->commitString().isEmpty())
            m_sinceEnter.invalidate();       // typed in Hindi, or on the screen
        if (target != &m_window || m_delivers)
            return false;
        switch (event->type()) {
        case QEvent::MouseButtonPress:
        case QEvent::TouchBegin: {
            auto &press = *static_cast<QPointerEvent *>(event);
            m_ignores = isForAnother(press.points().first().position()) || missesButton(press);
            return m_ignores;
        }
        case QEvent::MouseButtonDblClick:    // follows its press
            return m_ignores;
        case QEvent::MouseMove: return slips(*static_cast<QPointerEvent *>(event));
        case QEvent::MouseButtonRelease:
        case QEvent::TouchEnd:
            if (QQuickItem *list = scrolledBy(*static_cast<QPointerEvent *>(event))) {
                m_list = list;
                m_scrolls = true;
                if (!m_sinceLayer.isValid())
                    m_sinceChange.invalidate();      // what went by under the finger: the next flick begins there, too
            }
            return false;
        case QEvent::Wheel:
            m_scrolls = true;
            return false;
        case QEvent::KeyPress:
            if (!isEnter(*static_cast<QKeyEvent *>(event)))
                m_sinceEnter.invalidate();
            else if (isUnread() || isEnterForAnother())
                return true;
            m_types = true;
            return false;
        default:
            return false;
        }
    }

private:
    bool isForAnother(QPointF place)
    {
        const bool isSecond = (place - m_place).manhattanLength() <= spot;
        if (isUnread(isSecond))
            return true;
        m_place = place;
        m_pressed = m_seen = targetAt(place);
        m_scrolls = m_types = false;
        m_sinceChange.invalidate();
        m_sinceLayer.invalidate();
        m_sinceEnter.invalidate();
        return false;
    }

    // Who stops a moving list, or aims at what has just been moved, presses nothing on it, but may go on to scroll. Qt gives the press
    // to both; then the list takes it over.
    bool missesButton(QPointerEvent &press)
    {
        QQuickItem *list = m_pressed.button;
        while (list && !(list->inherits("QQuickFlickable") && (goesBy(*list) || isMoved(*list, press.points().first().position()))))
            list = list->parentItem();
        if (!list)
            return false;
        m_delivers = true;
        QCoreApplication::sendEvent(&m_window, &press);
        m_delivers = false;
        press.setExclusiveGrabber(press.points().first(), list);
        return true;
    }

    bool goesBy(const QQuickItem &list) const
    {
        return isFast(list) || (&list == m_list && isWithin(reaction, m_sinceFast));
    }

    bool isMoved(const QQuickItem &list, QPointF place) const
    {
        return std::ranges::any_of(m_banners, [&](const MovesPage *banner) { return banner && banner->isNew() && list.isAncestorOf(banner) && place.y() >= banner->mapToScene({}).y(); });
    }

    static bool isFast(const QQuickItem &list)
    {
        return list.property("moving").toBool() && std::hypot(list.property("horizontalVelocity").toDouble(), list.property("verticalVelocity").toDouble()) > fast;
    }

    // A mouse that moves within the button it has pressed drags no list. One that comes back to it presses it again.
    static bool slips(const QPointerEvent &move)
    {
        const QEventPoint &point = move.points().first();
        const auto *button = qobject_cast<QQuickItem *>(move.exclusiveGrabber(point));
        return button && button->inherits("QQuickAbstractButton") && button->property("pressed").toBool() && button->contains(button->mapFromScene(point.position()));
    }

    // What interrupts, nobody has asked for: where was pressed last says nothing.
    bool isUnread(bool isThere = false)
    {
        look();
        return (isThere || says(m_seen.layer, "interrupts")) && isTooSoon(m_sinceChange);
    }

    static bool isTooSoon(QElapsedTimer &since)
    {
        if (!isWithin(rest, since))
            return false;
        since.start();                       // whoever goes on pressing hasn't looked yet
        return true;
    }

    // An Enter right after another one, or after a page or dialog that has come, is for what was there before. A button that still
    // has the focus counts each.
    bool isEnterForAnother()
    {
        QQuickItem *const focus = m_window.activeFocusItem();
        if (focus && focus->inherits("QQuickTextEdit"))
            return false;                    // there it answers nothing, but begins a line
        const Target now{m_front, focus, focus ? nameOf(*focus) : QString()};
        const bool isSameButton = focus && focus->inherits("QQuickAbstractButton") && now == m_entered;
        if (!isSameButton && !says(m_front, "takesEnterAtOnce") && isTooSoon(m_sinceEnter))
            return true;
        m_entered = now;
        m_sinceEnter.start();
        return false;
    }

    void followKeyboard()
    {
        QQuickItem *layer = m_window.activeFocusItem();
        while (layer && !layer->inherits("QQuickPopupItem") && !(layer->parentItem() && layer->parentItem()->inherits("QQuickStackView")))
            layer = layer->parentItem();
        if (!layer || layer == m_front || layer->isAncestorOf(m_front))      // the window's frame is around the page
            return;
        m_front = layer;
        m_sinceEnter.start();
    }

    // Whether something else lies now where was pressed last, and whether the list that was dragged last still goes by.
    void look()
    {
        if (m_list && isFast(*m_list))
            m_sinceFast.start();
        const Target now = targetAt(m_place);
        const bool isNewLayer = now.layer != m_seen.layer;
        const bool isArriving = m_sinceLayer.isValid() && m_sinceLayer.elapsed() < arrival;
        if (isNewLayer)
            m_sinceLayer.start();
        if (isNewLayer && m_types && now == m_pressed)
            m_sinceChange.invalidate();          // a dialog was answered by keys: the next guest orders the same
        else if (isNewLayer || (now != m_seen && !m_scrolls && !isArriving))
            m_sinceChange.start();
        m_seen = now;
    }

    static bool isEnter(const QKeyEvent &key) { return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter; }
    static bool says(const QQuickItem *dialog, const char *what) { return dialog && dialog->parent() && dialog->parent()->property(what).toBool(); }

    // The list with which what was pressed has been moved away on purpose.
    static QQuickItem *scrolledBy(const QPointerEvent &release)
    {
        QObject *taker = release.exclusiveGrabber(release.points().first());
        return taker && taker->inherits("QQuickFlickable") ? static_cast<QQuickItem *>(taker) : nullptr;
    }

    Target targetAt(QPointF place) const
    {
        QQuickItem *button = topmost("QQuickAbstractButton", *m_window.contentItem(), place);
        return {layerAt(place), button, button ? nameOf(*button) : QString()};
    }

    static QString nameOf(QQuickItem &button)
    {
        const QAccessibleInterface *spoken = QAccessible::queryAccessibleInterface(&button);
        return button.property("text").toString() + (spoken ? spoken->text(QAccessible::Name) : QString());
    }

    // Of a kind, at a place in `part`. What gets smaller while it is pressed still lies at its edges, too.
    static QQuickItem *topmost(const char *kind, QQuickItem &part, QPointF place)
    {
        QQuickItem *found = part.inherits(kind) ? &part : nullptr;
        double height = std::numeric_limits<double>::lowest();
        const bool scrolls = part.inherits("QQuickFlickable");                                // a list's head lies outside of its rows
        const QList<QQuickItem *> within = part.childItems();
        for (QQuickItem *item : within | std::views::reverse) {
            const QPointF there = place - item->position();
            const QVariant row = item->property("index");
            const bool isGone = !item->isVisible() || (row.isValid() && row.toInt() < 0);        // or waits to be another row
            if (isGone || item->z() <= height || !(scrolls || QRectF({}, item->size()).contains(there)))
                continue;
            if (QQuickItem *above = topmost(kind, *item, there)) {
                found = above;
                height = item->z();
            }
        }
        return found;
    }

    static bool takes(const QQuickItem &popup, QPointF place)
    {
        const QObject *what = popup.inherits("QQuickPopupItem") ? popup.parent() : nullptr;
        if (!what || what->inherits("QQuickToolTip"))
            return false;
        const bool dims = what->property("dim").toBool() && !popup.containmentMask();        // and doesn't go away just now
        return dims || what->property("modal").toBool() || popup.contains(popup.mapFromScene(place));
    }

    // The dialog, menu or notice that gets what is pressed there, or else the page. Pages that open others lie on stacks, which may lie
    // in one another.
    QQuickItem *layerAt(QPointF place) const
    {
        for (const QQuickItem *overlay : m_window.contentItem()->childItems()) {
            const QList<QQuickItem *> open = overlay->inherits("QQuickOverlay") ? overlay->childItems() : QList<QQuickItem *>();
            for (QQuickItem *item : open | std::views::reverse)
                if (takes(*item, place))
                    return item;
        }
        const QQuickItem *stack = topmost("QQuickStackView", *m_window.contentItem(), place);
        return stack ? stack->property("currentItem").value<QQuickItem *>() : nullptr;
    }

    QQuickWindow &m_window;
    QPointF m_place{-1000, -1000};           // of the last press,
    Target m_pressed;                        // what lay there then,
    Target m_seen;                           // what lies there now,
    QElapsedTimer m_sinceChange;             // and since when, if something else lay there then
    QElapsedTimer m_sinceLayer;              // the same for a whole page or dialog
    QPointer<QQuickItem> m_list;             // that was dragged last,
    QElapsedTimer m_sinceFast;               // and since when nobody could aim at what is on it
    QList<QPointer<MovesPage>> m_banners;    // that have come or gone
    QPointer<QQuickItem> m_front;            // the page or dialog that has the keyboard,
    Target m_entered;                        // what the last Enter was for,
    QElapsedTimer m_sinceEnter;              // and since when either is so, until something else is typed or pressed
    bool m_scrolls = false, m_types = false, m_ignores = false, m_delivers = false;
};

}

void takeDoubleClicksAsOne(QQuickWindow &window)
{
    new DoubleClicks(window);
}

void MovesPage::itemChange(ItemChange change, const ItemChangeData &value)
{
    if (change == ItemSceneChange) {
        disconnect(m_frames);
        if (value.window)
            m_frames = connect(value.window, &QQuickWindow::frameSwapped, this, &MovesPage::look);
    }
    QQuickItem::itemChange(change, value);
}

void MovesPage::look()
{
    QQuickItem *const banner = parentItem();
    if (!banner || !banner->parentItem() || !banner->parentItem()->isVisible())
        return m_height.reset();             // where things lay before the page showed, nobody has seen
    const qreal height = banner->isVisible() ? banner->height() : 0;
    if (height == std::exchange(m_height, height).value_or(height))
        return;
    m_sinceChange.start();
    for (QObject *part : window()->children())
        if (auto *clicks = dynamic_cast<DoubleClicks *>(part))
            clicks->restBelow(this);
}

bool MovesPage::isNew() const
{
    return isWithin(rest, m_sinceChange);
}

TILLORA_QML_TYPE("Tillora.Kit", MovesPage)
#include "moc_double_clicks.cpp"
