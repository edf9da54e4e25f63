/*
 * Takes the focus from a text field when a tap begins and ends outside it. The press remembers the
 * field, and the release acts if the finger hardly moved. Events are only watched and go on to the
 * items.
 */
#include "touch/shell/field_taps.h"
#include <QPointer>
#include <QPointerEvent>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

class FieldTaps : public QObject {
public:
    explicit FieldTaps(QQuickWindow &window) : QObject(&window), m_window(window) { window.installEventFilter(this); }

    bool eventFilter(QObject *, QEvent *event) override
    {
        switch (event->type()) {
        case QEvent::TouchBegin:
        case QEvent::MouseButtonPress: press(placeOf(event)); break;
        case QEvent::TouchEnd:
        case QEvent::MouseButtonRelease: release(placeOf(event)); break;
        case QEvent::TouchCancel: m_field = nullptr; break;
        default: break;
        }
        return false;
    }

private:
    static QPointF placeOf(QEvent *event) { return static_cast<QPointerEvent *>(event)->point(0).position(); }

    void press(QPointF place)
    {
        m_from = place;
        // The filter runs before the items get the press, so this is the focus from before the
        // tap.
        m_field = m_window.activeFocusItem();
        const bool isText = m_field && (m_field->inherits("QQuickTextInput") || m_field->inherits("QQuickTextEdit"));
        if (!isText || m_field->contains(m_field->mapFromScene(place)))
            m_field = nullptr;
    }
    void release(QPointF place)
    {
        constexpr double still = 18;
        // The press may have moved the focus elsewhere already, which then stays. Moving 10 across
        // and 10 down is 14.1, still a tap.
        if (m_field && m_field->hasActiveFocus() && QLineF(m_from, place).length() <= still)
            m_field->setFocus(false);
        m_field = nullptr;
    }

    QQuickWindow &m_window;
    // Becomes null by itself if the field is destroyed before the release.
    QPointer<QQuickItem> m_field;            // that the finger went down beside
    QPointF m_from;
};

}

void leaveFieldsByTaps(QQuickWindow &window)
{
    new FieldTaps(window);
}
