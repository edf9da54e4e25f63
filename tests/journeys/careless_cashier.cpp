/*
 * Plays random input into a till's window through Qt's test functions and writes down each deed
 * before it is done. act() picks one deed by weight, carries it out and lets the till work for a
 * moment or hardly at all. What can be clicked is found by walking the tree of visible items,
 * limited to the top modal dialog if there is one. giveUp() is the way back: it fails if the
 * keyboard no longer leads to the search for dishes. Random numbers start anew with each step,
 * from the seed and the step's number.
 */
#include "journeys/careless_cashier.h"
#include "core/async/async.h"
#include <QAccessible>
#include <QDeadlineTimer>
#include <QQuickItem>
#include <QTest>
#include <QWheelEvent>
#include <qpa/qwindowsysteminterface.h>

namespace {

const QStringList keys{"F2", "F3", "F4", "F6", "F8", "Ctrl+Q", "Ctrl+N", "Ctrl+F", "Ctrl+E", "Return", "Enter", "Escape", "Tab", "Shift+Tab", "Up",
                       "Down", "Left", "Right", "Space", "Delete", "Backspace", "Ctrl+A", "Ctrl+Z", "Home", "PgDown", "F11"};
// Keys that repeat when somebody leans on them; see holdSomething().
const QStringList heldKeys{"Return", "Enter", "F4", "F6", "F8", "Escape", "Space", "Backspace", "Down", "Ctrl+N", "F2"};
// Amounts that are malformed, negative, huge or written with a comma, then blanks, quotes, markup,
// other scripts and digits, and a sign that takes two UTF-16 units.
const QStringList texts{"chai", "paneer", "10", "0", "0.5", "1.2.3", "-5", "99999999999999", "500", "2,000", "₹", " ", "  a   b ", "%", "'; --",
                        "<b>x</b>", "चाय", "9876543210", "Asha", "٣", "\U0001F35B", "no onion, less spicy, extra cheese, parcel please"};
// The first three are the codes that Evening::changeMenu() gives to dishes, so these may find one,
// several or none, depending on what happened before.
const QStringList codes{"8901000000", "8901000001", "8901000002", "4006381333931", "12"};
// What people do without looking: keys, texts that they type behind a =, and what they click behind a >.
const QList<QStringList> habits{
    {">Exact", "Return"}, {">Exact", "Return"}, {">Exact", "Return"},
    {">Save for later", ">Save as guest"}, {">Send KOT, bill later"}, {">Send changes to the kitchen"},
    {">Saved carts", "Return"}, {">Saved carts", "Down", "Return"},
    {"F3", "=00101", "Return", ">Use points", "Return"}, {"F3", "Down", "Down", "Return"}, {">Udhar", "Down", "Return", "Return"},
    {"F4", "=10", "Return"}, {">Charge", "=20", "Return"}, {">Split payment", "=100", ">Rest here", "Return"},
    {">Dine-in", "Right", "Return", ">Send KOT"}, {">Delivery", ">Quick Bites", "=4471", "Return"}, {">Takeaway"},
    {">Settle", ">Exact", "Return"}, {">Settle", ">Exact", "Return"}, {">Save changes", ">Exact", "Return"}, {">Save changes", "Return"},
    {"F8", "Return", ">Exact", "Return"}, {">Clear cart", "Return", ">Undo"}, {">Back", "Return"}, {"Ctrl+N", "Escape"}};
const QStringList leftAlone{"Minimise", "Maximise", "Restore", "Close", "Sign out", "Reset the app", "Add restaurant"};   // lead out of the till

QString nameOf(QQuickItem *item)
{
    QAccessibleInterface *node = QAccessible::queryAccessibleInterface(item);
    return node ? node->text(QAccessible::Name) : QString();
}

// Goes from parent to child and skips whatever lies below a hidden or disabled item. Callers that
// keep the last match get the one furthest on in the order of children.
template <class Use>
void visit(QQuickItem *item, const Use &use)
{
    if (!item->isVisible() || !item->isEnabled())
        return;
    use(item);
    for (QQuickItem *child : item->childItems())
        visit(child, use);
}

// Qt Quick shows a popup through an item of this class, whose QObject parent is the popup itself.
// That one has the properties modal and objectName; the item hasn't.
const QObject *popupOf(const QQuickItem *item)
{
    return item->inherits("QQuickPopupItem") ? item->parent() : nullptr;
}

QPoint middleOf(const QQuickItem *item)
{
    return item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
}

}

// Weights are shares of their sum, 144 at present: clickSomething comes up 30 times in 144.
// Changing the list or its order changes what a seed replays.
const std::vector<CarelessCashier::Deed> CarelessCashier::all{
    {30, &CarelessCashier::clickSomething}, {20, &CarelessCashier::clickDish}, {5, &CarelessCashier::clickAnywhere},
    {20, &CarelessCashier::pressSomething}, {4, &CarelessCashier::holdSomething}, {8, &CarelessCashier::typeSomething},
    {3, &CarelessCashier::scan}, {10, &CarelessCashier::answer}, {30, &CarelessCashier::followHabit}, {6, &CarelessCashier::sell},
    {3, &CarelessCashier::lookAway}, {2, &CarelessCashier::drag},
    {2, &CarelessCashier::scroll}, {1, &CarelessCashier::resize}};

// Unbuffered, so that a deed is in the file before the till reacts to it. Without the file a
// failure could not be traced, hence the hard stop.
CarelessCashier::CarelessCashier(Till &till, int seed) : m_till(till), m_seed(seed), m_deeds(QStringLiteral("careless-%1.txt").arg(seed))
{
    if (!m_deeds.open(QFile::ReadWrite | QFile::Truncate | QFile::Unbuffered))
        qFatal("%s", qPrintable(m_deeds.errorString()));
}

void CarelessCashier::write(const QString &deed)
{
    m_deeds.write(deed.toUtf8());
}

// Reads the last 4000 bytes, which may begin in the middle of a character. Reading to the end also
// puts the position back where the next write() has to go on.
QString CarelessCashier::lastDeeds()
{
    m_deeds.seek(std::max(0LL, m_deeds.size() - 4000));
    return QString::fromUtf8(m_deeds.readAll());
}

void CarelessCashier::act()
{
    // Seed 17 gives 1700052 for its first step. Neighbouring seeds share no numbers before step
    // 100,003.
    m_random.seed(uint(m_seed * 100'003 + ++m_step));   // a step that went otherwise changes none of the next ones
    int left = 0;
    for (const Deed &deed : all)
        left += deed.weight;
    left = int(m_random() % uint(left));
    // Takes weights off until the number falls below zero. With 35 drawn, clickSomething leaves 5
    // and clickDish makes it -15, so clickDish it is. The number is smaller than the sum, so
    // something is found each time.
    const auto chosen = std::ranges::find_if(all, [&left](const Deed &deed) { return (left -= deed.weight) < 0; });
    // Brings the program back to the front now and then, since lookAway() may have left it
    // inactive.
    if (m_random() % 10 == 0)
        QWindowSystemInterface::handleApplicationStateChanged(Qt::ApplicationActive);
    m_till.window().requestActivate();
    write(QStringLiteral("\n%1: ").arg(m_step));
    // Twice in one step of eight, without the pause of this method in between, as with an
    // impatient double click.
    for (int times = m_random() % 8 == 0 ? 2 : 1; times > 0; --times)
        (this->*chosen->act)();
    breathe();
}

// People are quicker than the till at times.
void CarelessCashier::breathe()
{
    // Three of the seven values are 0: what is pending gets handled, and no time passes.
    if (const int milliseconds = oneOf(std::array{0, 0, 0, 1, 5, 20, 100}))
        waitFor(pause(milliseconds));
    else
        QCoreApplication::processEvents();
    // processEvents() leaves objects marked with deleteLater() alone. They have to go here, or
    // pages already closed would pile up.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

// One Escape closes one thing at most, so it goes on until the search has the focus. From the
// fifth round on, Ctrl+N is tried too if no dialog is open. After 30 seconds it throws, which the
// test reports as a failure.
void CarelessCashier::giveUp()
{
    write(QStringLiteral("\ngives up: "));
    const QDeadlineTimer deadline(30000);
    for (int tries = 0;; ++tries) {
        m_till.window().requestActivate();
        press("Escape");
        waitFor(pause(20));
        press("F2");
        waitFor(pause(0));
        const QQuickItem *focus = m_till.window().activeFocusItem();
        if (focus && focus->property("label") == "Search dishes")
            return;
        if (deadline.hasExpired())
            throw std::runtime_error("nothing leads back to searching a dish");
        if (!dialog() && tries > 3)          // on a page that has no dishes
            press("Ctrl+N");
    }
}

// Goes through all popups and keeps the last modal one, as a question may open another on top of
// it.
QQuickItem *CarelessCashier::dialog() const
{
    QQuickItem *top = nullptr;
    visit(m_till.window().contentItem(), [&](QQuickItem *item) {
        if (const QObject *popup = popupOf(item); popup && popup->property("modal").toBool())
            top = item;
    });
    return top;
}

const QObject *CarelessCashier::notice() const
{
    const QObject *found = nullptr;
    visit(m_till.window().contentItem(), [&](const QQuickItem *item) {
        if (const QObject *popup = popupOf(item); popup && popup->objectName() == "toast")
            found = popup;
    });
    return found;
}

QList<QQuickItem *> CarelessCashier::controls() const
{
    QList<QQuickItem *> found;
    const QRect window({}, m_till.window().size());
    // A modal dialog keeps clicks from what lies behind it, so only its own controls count while
    // it is open.
    visit(dialog() ? dialog() : m_till.window().contentItem(), [&](QQuickItem *item) {
        // Asked by class name, as these Qt classes have no public headers.
        const bool isControl = item->inherits("QQuickAbstractButton") || item->inherits("QQuickTextInput") || item->inherits("QQuickTextEdit");
        // The middle is where click() aims. A control scrolled out of the window would send that
        // click elsewhere.
        if (isControl && item->width() > 0 && window.contains(middleOf(item)) && !leftAlone.contains(nameOf(item)))
            found << item;
    });
    return found;
}

// One click in 15 is made with the right button.
void CarelessCashier::click(QQuickItem *item)
{
    const bool isRight = m_random() % 15 == 0;
    write((isRight ? "right-clicks \"" : "clicks \"") + nameOf(item) + "\" ");
    QTest::mouseClick(&m_till.window(), isRight ? Qt::RightButton : Qt::LeftButton, {}, middleOf(item));
}

void CarelessCashier::clickSomething()
{
    if (const auto found = controls(); !found.isEmpty())
        click(oneOf(found));
}

void CarelessCashier::clickDish()
{
    QList<QQuickItem *> dishes = controls();
    // Dishes are told from other buttons by having a foodMark property at all, whatever its value.
    dishes.removeIf([](const QQuickItem *item) { return !item->property("foodMark").isValid(); });
    if (!dishes.isEmpty())
        click(oneOf(dishes));
}

// The name must match entirely: "Settle" doesn't click a button with more words. A habit whose
// button is missing just goes on with its next part.
void CarelessCashier::click(const QString &name)
{
    const QList<QQuickItem *> all = controls();
    if (const auto item = std::ranges::find(all, name, nameOf); item != all.end())
        click(*item);
}

// Below the title bar.
QPoint CarelessCashier::somewhere()
{
    const QSize size = m_till.window().size();
    // In a window 640 high this gives 50 to 639. The height must be above 50, which all sizes in
    // resize() are.
    return {int(m_random() % uint(size.width())), 50 + int(m_random() % uint(size.height() - 50))};
}

void CarelessCashier::clickAnywhere()
{
    const QPoint place = somewhere();
    write(QStringLiteral("clicks at %1,%2 ").arg(place.x()).arg(place.y()));
    QTest::mouseClick(&m_till.window(), m_random() % 4 ? Qt::LeftButton : Qt::RightButton, {}, place);
}

void CarelessCashier::press(const QString &keys)
{
    write(keys + ' ');
    QTest::keySequence(&m_till.window(), QKeySequence(keys));
}

void CarelessCashier::pressSomething()
{
    press(oneOf(keys));
}

void CarelessCashier::holdSomething()
{
    const QString held = oneOf(heldKeys);
    write("holds " + held + ' ');
    const QKeyCombination key = QKeySequence(held)[0];
    // Ten presses and a single release. All but the first are marked as repeats, as a keyboard
    // does, and now and then the till gets to react between them.
    for (int times = 0; times < 10; ++times) {
        QTest::simulateEvent(&m_till.window(), true, key.key(), key.keyboardModifiers(), {}, times > 0);
        if (m_random() % 3 == 0)
            QCoreApplication::processEvents();
    }
    QTest::simulateEvent(&m_till.window(), false, key.key(), key.keyboardModifiers(), {}, false);
}

void CarelessCashier::type(const QString &text)
{
    write("types \"" + text + "\" ");
    // Goes to the window, and so to whatever has the focus. The events carry text without a key
    // code. A sign outside the basic plane arrives in two halves, one event each.
    for (const QChar letter : text)
        QTest::sendKeyEvent(QTest::Click, &m_till.window(), Qt::Key_unknown, QString(letter), Qt::NoModifier);
}

void CarelessCashier::typeSomething()
{
    type(oneOf(texts));
}

// Like a scanner that acts as a keyboard: digits and Return without a pause, wherever the focus
// is.
void CarelessCashier::scan()
{
    type(oneOf(codes));
    press("Return");
}

void CarelessCashier::answer()
{
    if (dialog())
        press(m_random() % 2 ? "Return" : "Escape");
}

void CarelessCashier::followHabit()
{
    // {"F4", "=10", "Return"} presses F4, types 10 and presses Return. The pause after each part
    // may be too short for what it opened, so the next one can land on the page before.
    for (const QString &part : oneOf(habits)) {
        if (part.startsWith('='))
            type(part.mid(1));
        else if (part.startsWith('>'))
            click(part.mid(1));
        else
            press(part);
        breathe();
    }
}

// As somebody does who knows the keys, and doesn't look.
void CarelessCashier::sell()
{
    for (const char *key : {"Escape", "Escape", "F2"})
        press(key);
    for (int dishes = 1 + int(m_random() % 3); dishes > 0; --dishes) {
        type(oneOf(std::array{"chai", "naan", "dosa", "biryani", "65"}));
        press("Return");
        breathe();
    }
    press(oneOf(std::array{"Return", "Return", "F6", "F8"}));
    breathe();
    // Typed without checking that a payment is open: after a Return or F6 that led elsewhere, it
    // ends up there.
    type("5000");
    press("Return");
}

// At another program, and perhaps back.
void CarelessCashier::lookAway()
{
    write("looks away ");
    QWindowSystemInterface::handleApplicationStateChanged(Qt::ApplicationInactive);
    breathe();
    // One time in four it stays away, and later deeds reach an inactive program until act()
    // activates it.
    if (m_random() % 4)
        QWindowSystemInterface::handleApplicationStateChanged(Qt::ApplicationActive);
}

void CarelessCashier::drag()
{
    const QPoint from = somewhere(), to = somewhere();
    write(QStringLiteral("drags from %1,%2 to %3,%4 ").arg(from.x()).arg(from.y()).arg(to.x()).arg(to.y()));
    QTest::mousePress(&m_till.window(), Qt::LeftButton, {}, from);
    // Moves in quarters of the way, the last one ending exactly at the target. The button stays
    // down during the pause, so the till may change under a drag that is going on.
    for (int part = 1; part <= 4; ++part)
        QTest::mouseMove(&m_till.window(), from + (to - from) * part / 4);
    breathe();
    QTest::mouseRelease(&m_till.window(), Qt::LeftButton, {}, to);
}

void CarelessCashier::scroll()
{
    write("scrolls ");
    const QPointF place = somewhere();
    // 360 is three notches of a common wheel, at 120 each.
    QWheelEvent event(place, m_till.window().mapToGlobal(place), {}, {0, m_random() % 2 ? 360 : -360}, {}, {}, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(&m_till.window(), &event);
}

void CarelessCashier::resize()
{
    // somewhere() and controls() ask for the size each time, so the next deeds follow the new one.
    const QSize size = oneOf(std::array{QSize(1024, 640), QSize(1280, 720), QSize(1440, 900), QSize(1920, 1080)});
    write(QStringLiteral("resizes to %1 ").arg(size.width()));
    m_till.window().resize(size);
}
