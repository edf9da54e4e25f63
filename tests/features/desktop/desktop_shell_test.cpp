/*
 * Plays a desktop around the till's window and checks where the window opens, what closing it
 * does, which events become notifications and how the theme is kept. Most tests build a Start,
 * which registers its services on a private bus, fetches the shell and lets it adopt the window
 * with the bounds read from the database. Two starts in one test share the fixture's database
 * file, so the second finds what the first has stored. Much of this happens later in the event
 * loop, hence the waits before the checks.
 */
#include "core/async/async.h"
#include "core/providers.h"
#include "features/desktop/desktop_shell.h"
#include "features/desktop/desktop_toasts.h"
#include "features/desktop/theme_mode.h"
#include "support/desktop_services.h"
#include "support/private_bus.h"
#include "support/wait.h"
#include <QGuiApplication>
#include <QScreen>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

// One start of the till's window, on a desktop that the test plays.
struct Start {
    Start(const QString &databaseFile, const PrivateBus &bus, QSize smallest = {400, 300})
    {
        // The services are registered before the shell is fetched, so that whatever it looks up is
        // the one on the test's file and bus.
        providers.use(std::make_shared<AppDatabase>(databaseFile));
        providers.use(std::make_shared<Tray>(bus.ours()));
        providers.use(std::make_shared<KeepAwake>(bus.ours(), bus.ours()));
        shell = providers.get<DesktopShell>();
        QObject::connect(shell.get(), &DesktopShell::ended, shell.get(), [this] { ended = true; });
        window.setMinimumSize(smallest);
        window.resize(smallest);
        // A new database has no bounds, and then the shell chooses the place itself. The minimum
        // size must be set by now, because adopting may cut it down to the screen.
        shell->adopt(window, waitFor(database().read([](Tx &tx) { return storedWindowBounds(tx); })));
        window.setVisible(true);   // show() would forget that it is maximised
    }
    AppDatabase &database() { return *providers.get<AppDatabase>(); }

    // Members are destroyed in reverse order, so the shell and the providers are let go while the
    // window still exists.
    QWindow window;
    Providers providers;
    std::shared_ptr<DesktopShell> shell;
    bool ended = false;
};

struct DesktopShellTest : testing::Test {
    // The folder must stay above the file, whose initializer asks it for the path.
    QTemporaryDir folder;
    QString file = folder.filePath("tillora.sqlite");
    PrivateBus bus;
};

}

TEST_F(DesktopShellTest, OpensWhereItWasClosed)
{
    const QRect place(20, 30, 600, 400);
    {
        // The block ends the first start before the second opens the same file. Waiting for the
        // end comes first, since the second start relies on bounds that are stored by then.
        Start first(file, bus);
        first.window.setGeometry(place);
        first.window.close();
        EXPECT_TRUE(spinUntil([&] { return first.ended; }));
        EXPECT_FALSE(first.window.isVisible());
    }
    Start second(file, bus);
    EXPECT_EQ(second.window.geometry(), place);
    second.window.showMaximized();
    second.window.close();
    EXPECT_TRUE(spinUntil([&] { return second.ended; }));
    // The rectangle is still the one from before maximising, with the flag beside it, so the
    // window has a size to return to.
    EXPECT_EQ(waitFor(second.database().read([](Tx &tx) { return storedWindowBounds(tx); })), (WindowBounds{place, true}));
}

TEST_F(DesktopShellTest, FillsAScreenThatIsTooSmallForIt)
{
    const QSize screen = QGuiApplication::primaryScreen()->availableSize();
    // The window asks for 200 pixels more than the screen has. Its minimum width is cut to the
    // screen's, while the height of 300 fits and stays.
    const Start start(file, bus, {screen.width() + 200, 300});
    EXPECT_EQ(start.window.minimumSize(), QSize(screen.width(), 300));
    EXPECT_TRUE(start.window.windowStates() & Qt::WindowMaximized);
    QWindow next;
    next.resize(screen.width() + 200, 300);
    start.shell->adopt(next, std::nullopt);
    EXPECT_EQ(next.size(), QSize(screen.width(), 300)) << "its buttons would lie outside once it isn't maximised any more";
}

TEST_F(DesktopShellTest, StoresItsPlaceOnceItStandsStill)
{
    Start start(file, bus);
    const auto stored = start.database().watch({"key_values/win.bounds"}, [](Tx &tx) { return storedWindowBounds(tx); });
    start.window.setGeometry(10, 10, 700, 500);
    // The second move follows at once. The first value that the watch delivers must already have x
    // = 15, so a stored 10 in between would fail the test.
    start.window.setGeometry(15, 10, 700, 500);
    EXPECT_TRUE(spinUntil([&] { return stored->isReady() && stored->value().has_value(); }));
    EXPECT_EQ(stored->value()->rectangle, QRect(15, 10, 700, 500));
}

// Closing has three outcomes here: with a duty and no tray the window is minimised, with a duty
// and a tray it is hidden, and without a duty the shell ends.
TEST_F(DesktopShellTest, StaysWhileOthersNeedThisDevice)
{
    Start start(file, bus);
    const auto duties = start.providers.get<Duties>();
    duties->set(Duty::Hosting, true);
    start.window.close();                                   // a desktop without a tray
    EXPECT_TRUE(start.window.isVisible());
    EXPECT_TRUE(start.window.windowStates() & Qt::WindowMinimized);

    TrayPlaces panel;
    bus.serve(panel.name, panel.path, panel);
    // The tray notices the panel only after a while. Closing before that would minimise the window
    // again.
    ASSERT_TRUE(spinUntil([&] { return start.providers.get<Tray>()->isShown(); }));
    start.shell->comeForward();
    EXPECT_FALSE(start.window.windowStates() & Qt::WindowMinimized);
    start.window.close();
    EXPECT_FALSE(start.window.isVisible());
    EXPECT_FALSE(start.ended);
    // The signal is sent by hand in place of a click on the tray's icon.
    emit start.providers.get<Tray>()->opened();
    EXPECT_TRUE(start.window.isVisible());

    duties->set(Duty::Hosting, false);
    start.window.close();
    EXPECT_TRUE(spinUntil([&] { return start.ended; }));
}

TEST_F(DesktopShellTest, TellsOfEventsOnlyThoseWhoDontLook)
{
    const auto notifications = std::make_shared<Notifications>(bus.ours());
    std::optional<bool> isThere;
    const auto find = [&] {
        // The answer comes later through the callback. Without the reset, the second search would
        // end at once with the answer of the first.
        isThere.reset();
        notifications->find(notifications.get(), [&](bool found) { isThere = found; });
        return spinUntil([&] { return isThere.has_value(); });
    };
    EXPECT_TRUE(find());
    EXPECT_EQ(isThere, false) << "some desktops show none";
    Bubbles desktop;
    bus.serve(desktop.name, desktop.path, desktop);
    EXPECT_TRUE(find());
    EXPECT_EQ(isThere, true);
    Start start(file, bus);
    // This has to come before the toasts are fetched, so that they get the instance whose desktop
    // is already known to be there.
    start.providers.use(notifications);
    const auto toasts = start.providers.get<DesktopToasts>();
    QStringList taps;
    QObject::connect(toasts.get(), &DesktopToasts::tapped, [&](const QString &payload) { taps += payload; });

    start.window.requestActivate();
    ASSERT_TRUE(spinUntil([&] { return start.shell->isLookedAt(); }));
    toasts->show("Order ready", "Table 4");
    toasts->showAlways(7, "Low rating", "2 stars", "feedback/7");
    ASSERT_TRUE(spinUntil([&] { return !desktop.shown.isEmpty(); }));
    // The window is being looked at, so "Order ready" is missing and only the toast shown with
    // showAlways got through. The desktop knows it as 41, not as the 7 it was given, and the tap
    // on 41 below must lead back to its payload.
    EXPECT_EQ(desktop.shown, (QMap<uint, QString>{{41, "Low rating: 2 stars"}}));
    start.window.hide();
    toasts->show("Order ready", "Table 5");
    ASSERT_TRUE(spinUntil([&] { return desktop.shown.size() == 2; }));
    emit desktop.ActionInvoked(41, "default");
    ASSERT_TRUE(spinUntil([&] { return !taps.isEmpty(); }));
    EXPECT_EQ(taps, QStringList("feedback/7"));
    EXPECT_TRUE(start.window.isVisible());
}

TEST(WindowBounds, AreReadOnlyWhenTheyMakeSense)
{
    // A size of 512 by 320 is taken, while a width of 500 or a height of 319 is refused. A
    // coordinate loses its fraction, so 2.5 becomes 2. A "max" that isn't a boolean only counts as
    // false, but a missing or textual number refuses everything.
    const std::pair<const char *, std::optional<WindowBounds>> cases[] = {
        {R"({"x":-8,"y":2.5,"w":512,"h":320,"max":true})", WindowBounds{QRect(-8, 2, 512, 320), true}},
        {R"({"x":0,"y":0,"w":800,"h":600,"max":"true"})", WindowBounds{QRect(0, 0, 800, 600), false}},
        {R"({"x":0,"y":0,"w":500,"h":400})", {}},
        {R"({"x":0,"y":0,"w":800,"h":319})", {}},
        {R"({"x":"0","y":0,"w":800,"h":600})", {}},
        {R"({"x":0,"y":0,"w":800})", {}},
        {R"([1,2])", {}},
        {"", {}},
    };
    for (const auto &[text, bounds] : cases)
        EXPECT_EQ(WindowBounds::fromJson(text), bounds) << text;
    EXPECT_EQ((WindowBounds{QRect(1, 2, 800, 600), true}.toJson()), R"({"x":1,"y":2,"w":800,"h":600,"max":true})");
}

TEST_F(DesktopShellTest, IgnoresAPlaceOnAScreenThatIsGone)
{
    {
        Start first(file, bus);
        // This point lies 50 pixels to the right of all screens together, so no part of the stored
        // rectangle can be seen.
        const QPoint beyond = QGuiApplication::primaryScreen()->virtualGeometry().bottomRight() + QPoint(50, 0);
        waitFor(first.database().transaction([&](Tx &tx) { storeWindowBounds(tx, {QRect(beyond, QSize(800, 600)), false}); }));
    }
    Start second(file, bus);
    EXPECT_TRUE(QGuiApplication::primaryScreen()->geometry().intersects(second.window.geometry()));
    // The stored size is dropped along with the place; the window isn't just moved back into view.
    EXPECT_NE(second.window.width(), 800);
}

TEST(ThemeMode, ChangesAtOnceAndIsKept)
{
    const QTemporaryDir folder;
    Providers providers;
    const auto database = std::make_shared<AppDatabase>(folder.filePath("tillora.sqlite"));
    providers.use(database);
    const auto theme = providers.get<ThemeModeController>();
    const auto stored = [&] { return waitFor(database->transaction([](Tx &tx) { return storedThemeMode(tx); })); };
    int changes = 0;
    QObject::connect(theme.get(), &ThemeModeController::changed, [&] { ++changes; });

    // The result is awaited only further down, so the next two checks show that the mode and the
    // signal don't wait for the database.
    auto storing = theme->set(ThemeMode::Dark);
    EXPECT_TRUE(theme->isDark());
    EXPECT_EQ(changes, 1);
    waitFor(std::move(storing));
    EXPECT_EQ(stored(), ThemeMode::Dark);
    // Setting the mode that is already in force sends no second signal.
    waitFor(theme->set(ThemeMode::Dark));
    EXPECT_EQ(changes, 1);
    waitFor(theme->set(ThemeMode::System));
    EXPECT_EQ(stored(), ThemeMode::System);
    for (const char *other : {"Dark", "system", "blue"}) {
        // Writes past the controller, to show that a text it doesn't know, even "Dark" with a
        // capital, reads as System.
        waitFor(database->transaction([&](Tx &tx) { tx.run("INSERT OR REPLACE INTO key_values VALUES ('theme.mode', ?)", other); }));
        EXPECT_EQ(stored(), ThemeMode::System) << other;
    }
}
