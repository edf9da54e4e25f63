/*
 * Watches the key presses of one window and moves the focus itself when an item that isn't a Tab
 * stop holds it. The filter is a child of the window and so ends with it.
 */
#include "core/widgets/tab_key.h"
#include <QGuiApplication>
#include <QKeyEvent>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

class TabKey : public QObject {
public:
    explicit TabKey(QQuickWindow &window) : QObject(&window), m_window(window)
    {
        qApp->installEventFilter(this);      // an open dialog filters what its window gets, and would come first
    }

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (target != &m_window || event->type() != QEvent::KeyPress)
            return false;
        const int key = static_cast<QKeyEvent *>(event)->key();
        const bool back = key == Qt::Key_Backtab;
        QQuickItem *whole = m_window.activeFocusItem();
        // Qt keeps its own handling where the focused item is a Tab stop or takes text input, and
        // where nothing within the page has the focus.
        if ((key != Qt::Key_Tab && !back) || !whole || whole == m_window.contentItem() || whole->activeFocusOnTab() || whole->flags() & QQuickItem::ItemAcceptsInputMethod)
            return false;
        whole->nextItemInFocusChain(!back)->forceActiveFocus(back ? Qt::BacktabFocusReason : Qt::TabFocusReason);
        // Swallowed, or Qt would move the focus a second time.
        return true;
    }

private:
    QQuickWindow &m_window;
};

}

void leadTabKeyIntoPages(QQuickWindow &window)
{
    new TabKey(window);
}
