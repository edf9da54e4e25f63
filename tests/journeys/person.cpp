#include "journeys/person.h"
#include "core/widgets/double_clicks.h"
#include <QAccessible>
#include <QDeadlineTimer>
#include <QGuiApplication>
#include <QPointer>
#include <QScopeGuard>
#include <QQuickItem>
#include <QTest>
#include <QTimer>
#include <stdexcept>

namespace {

constexpr int patience = 30000;   // milliseconds; long, because other tests run beside this one
constexpr int look = 450;         // until people know what has just come up

using Visitor = std::function<bool(QAccessibleInterface &)>;

bool visit(QAccessibleInterface *node, const Visitor &visitor)
{
    if (!node || !node->isValid() || node->state().invisible)
        return false;
    if (visitor(*node))
        return true;
    for (int i = 0; i < node->childCount(); ++i)
        if (visit(node->child(i), visitor))
            return true;
    return false;
}

const QQuickItem *popupOf(const QQuickItem *item)
{
    while (item && !item->inherits("QQuickPopupItem"))
        item = item->parentItem();
    return item;
}

void scrollTo(const QQuickItem *item, QQuickItem *list)
{
    const double top = item->mapToItem(list, {0, 0}).y(), below = top + item->height() - list->height();
    if (top < 0 || below > 0)
        list->setProperty("contentY", list->property("contentY").toDouble() + (top < 0 ? top : below));
}

void bringIntoSight(QQuickItem *item)
{
    for (QQuickItem *pane = item->parentItem(); pane; pane = pane->parentItem())
        if (pane->metaObject()->indexOfMethod("reveal(QQuickItem*)") >= 0)
            QMetaObject::invokeMethod(pane, "reveal", Q_ARG(QQuickItem *, item));
        else if (pane->inherits("QQuickListView") && pane->property("interactive").toBool())
            scrollTo(item, pane);
}

}

QQuickItem *Person::find(const QString &name)
{
    QQuickItem *found = nullptr;
    const auto isCalledSo = [&name](QString text) {
        text.replace(QChar::Nbsp, ' ').remove(QChar(0x2060));        // they keep words and signs on one line
        return name.endsWith(QChar(0x2026)) ? text.startsWith(name.chopped(1)) : text == name;
    };
    visit(QAccessible::queryAccessibleInterface(&m_till.window()), [&](QAccessibleInterface &node) {
        if (!isCalledSo(node.text(QAccessible::Name)) || (m_fills && node.role() != QAccessible::EditableText))
            return false;
        QQuickItem *const item = qobject_cast<QQuickItem *>(node.object());
        const bool isAbove = popupOf(item) && popupOf(item) != popupOf(found) && node.role() == QAccessible::Button;
        if (item && (!found || isAbove))     // a question lies over the page, and over other dialogs
            found = item;
        return false;
    });
    return found;
}

// A notice lies there for a moment, and a sheet until what it asked for is stored.
bool Person::isCovered(const QQuickItem *item, QPointF place)
{
    const QQuickItem *own = popupOf(item);
    bool isAbove = !own;
    for (const QQuickItem *layer : m_till.window().contentItem()->childItems())
        for (const QQuickItem *popup : layer->inherits("QQuickOverlay") ? layer->childItems() : QList<QQuickItem *>())
            if (popup == own)
                isAbove = true;
            else if (popup->inherits("QQuickPopupItem") && popup->isVisible() && (isAbove || popup->z() > own->z()) && popup->contains(popup->mapFromScene(place)))
                return true;
    return false;
}

QString Person::tree()
{
    QString lines;
    visit(QAccessible::queryAccessibleInterface(&m_till.window()), [&](QAccessibleInterface &node) {
        const char *type = node.object() ? node.object()->metaObject()->className() : "";
        lines += QStringLiteral("%1 [%2] %3\n").arg(node.role()).arg(node.text(QAccessible::Name), QLatin1String(type));
        return false;
    });
    return lines;
}

void Person::until(const std::function<bool()> &done, const QString &what)
{
    const QDeadlineTimer deadline(patience);
    QTimer alarm;   // wakes the loop at the deadline even if nothing else happens
    alarm.start(patience);
    while (!done()) {
        if (deadline.hasExpired())
            fail("waited in vain until " + what);
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

void Person::focusWindow()
{
    m_till.window().requestActivate();
    until([&] { return QGuiApplication::focusWindow() == &m_till.window(); }, QStringLiteral("the window is active"));
}

void Person::seeFrame()
{
    bool drawn = false;
    const QMetaObject::Connection frames = QObject::connect(&m_till.window(), &QQuickWindow::frameSwapped, [&] { drawn = true; });
    m_till.window().update();
    until([&] { return drawn; }, QStringLiteral("the window is drawn"));
    QObject::disconnect(frames);
}

void Person::click(const QString &name)
{
    click(name, QTest::mouseClick);
}

// Fingers come with events of their own, which flickable lists and sheets take for themselves.
static void touch(QWindow *window, QPoint place)
{
    static QPointingDevice *const screen = QTest::createTouchDevice();
    QTest::touchEvent(window, screen).press(0, place);
    QTest::touchEvent(window, screen).release(0, place);
}

void Person::tap(const QString &name)
{
    touch(&m_till.window(), lookAt(name));
}

void Person::poke(const QString &name)
{
    touch(&m_till.window(), placeOf(name, true));
    QTest::qWait(50);                        // what it does by mistake would begin now
}

void Person::doubleTap(const QString &name, int apart, int times)
{
    const QPoint place = lookAt(name);
    touch(&m_till.window(), place);
    while (--times > 0) {
        QTest::qWait(apart);
        touch(&m_till.window(), place);
    }
}

void Person::longPress(const QString &name)
{
    drag(placeOf(name), {}, 900);
}

void Person::carry(const QString &name, const QString &to)
{
    const QPoint target = placeOf(to);
    drag(placeOf(name), target - placeOf(name), 600);
}

void Person::drag(const QString &name, QPoint by)
{
    m_drags = true;                          // the list has to come to rest before anything on it is pressed
    drag(placeOf(name), by, 0);
}

void Person::drag(QPoint from, QPoint by, int held)
{
    static QPointingDevice *const screen = QTest::createTouchDevice();
    QTest::touchEvent(&m_till.window(), screen).press(0, from);
    QTest::qWait(held);
    for (int step = 1; step <= 10; ++step) {
        QTest::qWait(10);
        QTest::touchEvent(&m_till.window(), screen).move(0, from + by * step / 10);
    }
    QTest::touchEvent(&m_till.window(), screen).release(0, from + by);
}

void Person::doubleClick(const QString &name, int apart)
{
    if (apart == 0)
        return click(name, QTest::mouseDClick);
    click(name);
    QTest::qWait(apart);
    QTest::mouseClick(&m_till.window(), Qt::LeftButton, {}, m_pressed);
}

void Person::click(const QString &name, Press press)
{
    press(&m_till.window(), Qt::LeftButton, {}, lookAt(name), -1);
}

// By a banner that has just come or gone.
static bool hasMoved(const QQuickItem &page)
{
    const auto *banner = qobject_cast<const MovesPage *>(&page);
    return banner ? banner->isNew() : std::ranges::any_of(page.childItems(), [](const QQuickItem *part) { return hasMoved(*part); });
}

// What has just come up where was pressed before takes no press yet.
QPoint Person::lookAt(const QString &name)
{
    if ((placeOf(name) - m_pressed).manhattanLength() <= 45 || isInterrupted() || std::exchange(m_drags, false))
        QTest::qWait(look);
    m_types = false;
    do {
        m_pressed = placeOf(name);
        while (hasMoved(*m_till.window().contentItem()))
            QTest::qWait(50);
    } while (m_pressed != placeOf(name));
    return m_pressed;
}

// By a question that is to be read before it is answered.
bool Person::isInterrupted()
{
    for (const QQuickItem *layer : m_till.window().contentItem()->childItems())
        for (const QQuickItem *popup : layer->inherits("QQuickOverlay") ? layer->childItems() : QList<QQuickItem *>())
            if (popup->isVisible() && popup->parent() && popup->parent()->property("interrupts").toBool())
                return true;
    return false;
}

QPoint Person::placeOf(const QString &name, bool anyhow)
{
    focusWindow();
    QPointer<QQuickItem> item;               // a list may let go of it meanwhile
    const auto place = [&] { return item->mapToScene({item->width() / 2, item->height() / 2}); };
    QPointF before;
    const QDeadlineTimer deadline(patience);
    do {                                     // what has just opened or grown finds its place while it is drawn, and a notice gives way to the next
        until([&] { return (item = find(name)) && (anyhow || item->isEnabled()); }, "\"" + name + "\" can be clicked");
        if (deadline.hasExpired())
            fail('"' + name + "\" never keeps its place");
        before = place();
        bringIntoSight(item);
        seeFrame();
        QTest::qWait(20);                    // frames may follow each other faster than things move
        seeFrame();
        if (item && popupOf(item))
            QTest::qWait(60);                // sheets come up from the foot of the window, slower than frames follow each other
        until([&] { return !(item = find(name)) || anyhow || !isCovered(item, place()); }, "nothing lies over \"" + name + "\"");
    } while (!item || place() != before || !m_till.window().contentItem()->contains(before));
    return before.toPoint();
}

void Person::type(const QString &text)
{
    focusWindow();
    for (const QChar letter : text)
        sendKey(Qt::Key_unknown, letter, 200);
    m_types = !text.isEmpty();
}

void Person::fill(const QString &name, const QString &text)
{
    m_fills = true;                          // a heading or a button may have the same name
    const auto done = qScopeGuard([this] { m_fills = false; });
    click(name);
    QTest::keySequence(&m_till.window(), QKeySequence::SelectAll);
    type(text);
}

void Person::scan(const QString &code)
{
    m_time += 1000;
    for (const QChar digit : code)
        sendKey(Qt::Key_unknown, digit, 10);
    sendKey(Qt::Key_Return, {}, 10);
    m_types = false;
}

// Scanners and people are told apart by the time between their keys.
void Person::sendKey(Qt::Key key, const QString &text, int pause)
{
    m_time += quint64(pause);
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent event(type, key, {}, text);
        event.setTimestamp(m_time);
        QCoreApplication::sendEvent(&m_till.window(), &event);
    }
}

void Person::press(const QString &keys)
{
    focusWindow();
    if (keys == "Return" && !m_types)
        QTest::qWait(look);
    QElapsedTimer &last = m_keys[keys];      // what a key of the page has done is seen before it is pressed again
    if (keys.startsWith('F') && last.isValid() && last.elapsed() < look)
        QTest::qWait(look - int(last.elapsed()));
    hurry(keys);
    last.start();
}

void Person::hurry(const QString &keys)
{
    m_types = false;
    focusWindow();
    QTest::keySequence(&m_till.window(), QKeySequence(keys));
}

void Person::goTo(const QString &place)
{
    press("Ctrl+E");
    type(place);
    press("Return");
}

void Person::hold(Qt::Key key)
{
    focusWindow();
    for (int times = 0; times < 10; ++times)
        QTest::simulateEvent(&m_till.window(), true, key, {}, {}, times > 0);
    QTest::simulateEvent(&m_till.window(), false, key, {}, {}, false);
}

void Person::sees(const QString &text)
{
    until([&] { return find(text) != nullptr; }, "\"" + text + "\" shows");
    seeFrame();                              // what has just appeared finds its place while it is drawn
}

void Person::seesNo(const QString &text)
{
    until([&] { return find(text) == nullptr; }, "\"" + text + "\" is gone");
}

void Person::pointAt(const QString &name)
{
    const QPoint place = placeOf(name);
    QTest::mouseMove(&m_till.window(), place - QPoint(1, 0));
    QTest::mouseMove(&m_till.window(), place);
}

void Person::turnWheel(const QString &name, int notches)
{
    const QPointF place = placeOf(name);
    QWheelEvent event(place, m_till.window().mapToGlobal(place), {}, {0, 120 * notches}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(&m_till.window(), &event);
}

void Person::fail(const QString &what)
{
    const QString file = "journey-" + m_name + ".png";
    m_till.window().grabWindow().save(file);
    throw std::runtime_error((what + " (see " + file + ")\n" + tree()).toStdString());
}
