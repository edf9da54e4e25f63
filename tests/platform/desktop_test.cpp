/*
 * Plays the services of a Linux desktop, each test on a private bus of its own, and checks what
 * the program makes of their answers and signals. Calls and signals cross the bus asynchronously,
 * so a test first waits with spinUntil for the effect and then compares. Several services are put
 * on the bus late, or taken off and put back, to show how the program copes with a desktop that is
 * missing, slow or restarted. The last test needs no bus and compares text.
 */
#include "platform/appearance.h"
#include "platform/desktop_entry.h"
#include "platform/file_chooser.h"
#include "platform/keep_awake.h"
#include "platform/notifications.h"
#include "platform/tray.h"
#include "support/desktop_services.h"
#include "support/private_bus.h"
#include "support/wait.h"
#include <QDBusArgument>
#include <QDBusContext>
#include <QDBusInterface>
#include <QDBusMetaType>
#include <QDBusUnixFileDescriptor>
#include <QDBusVariant>
#include <gtest/gtest.h>
#include <fcntl.h>
#include <unistd.h>

using SettingGroups = QMap<QString, QVariantMap>;
Q_DECLARE_METATYPE(SettingGroups)

class Settings : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.portal.Settings")
public:
    // Registers the nested map before the object is served, since the reply to ReadAll can't be
    // written without it.
    explicit Settings(SettingGroups groups) : m_groups(std::move(groups)) { qDBusRegisterMetaType<SettingGroups>(); }
public slots:
    // Gives all groups whatever was asked for, so the program has to pick out its own.
    SettingGroups ReadAll(const QStringList &) const { return m_groups; }
signals:
    void SettingChanged(const QString &group, const QString &key, const QDBusVariant &value);

private:
    SettingGroups m_groups;
};

TEST(DesktopAppearance, FollowsTheDesktop)
{
    // What is missing counts as light, with motion and a scale of 1. A scheme of 1 is dark and 2
    // is light. A text scale of 1.25 is taken as it is, while 2.0 is cut to 1.3. KDE gives its
    // factor as text, and of the two only "0" means less motion, not "0.5".
    const struct {
        SettingGroups settings;
        bool dark, lessMotion;
        double textScale = 1;
    } cases[] = {
        {{}, false, false},
        {{{"org.freedesktop.appearance", {{"color-scheme", 1u}}}}, true, false},
        {{{"org.freedesktop.appearance", {{"color-scheme", 2u}}}, {"org.gnome.desktop.interface", {{"enable-animations", false}, {"text-scaling-factor", 1.25}}}}, false, true, 1.25},
        {{{"org.gnome.desktop.interface", {{"text-scaling-factor", 2.0}}}}, false, false, 1.3},
        {{{"org.kde.kdeglobals.KDE", {{"AnimationDurationFactor", "0"}}}}, false, true},
        {{{"org.kde.kdeglobals.KDE", {{"AnimationDurationFactor", "0.5"}}}}, false, false},
    };
    for (const auto &c : cases) {
        const PrivateBus bus;
        Settings settings(c.settings);
        bus.serve("org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop", settings);
        DesktopAppearance appearance(bus.ours());
        int changes = 0;
        QObject::connect(&appearance, &DesktopAppearance::changed, [&] { ++changes; });
        // The first reading is announced even where it changes nothing, as in the case without
        // settings.
        ASSERT_TRUE(spinUntil([&] { return changes == 1; }));
        EXPECT_EQ(appearance.isDark(), c.dark);
        EXPECT_EQ(appearance.wantsLessMotion(), c.lessMotion);
        EXPECT_EQ(appearance.textScale(), c.textScale);

        // Sends the opposite of the present scheme: 0 where it was dark and 1 where it was light,
        // including the case that began with 2.
        emit settings.SettingChanged("org.freedesktop.appearance", "color-scheme", QDBusVariant(c.dark ? 0u : 1u));
        ASSERT_TRUE(spinUntil([&] { return changes == 2; }));
        EXPECT_EQ(appearance.isDark(), !c.dark);
    }
}

// Asks the person for a file as soon as it is called, and lets them answer.
class FileDialogs : public QObject, protected QDBusContext {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.portal.FileChooser")
public:
    QString title;
    QByteArray filters;

    // Needs an OpenFile before it, which sets the bus and the path. The answer goes out as a
    // signal on the path of that request, the way the portal does it.
    void answer(uint outcome, const QStringList &uris)
    {
        auto response = QDBusMessage::createSignal(m_path, "org.freedesktop.portal.Request", "Response");
        response << outcome << QVariantMap{{"uris", uris}};
        m_bus->send(response);
    }
public slots:
    QDBusObjectPath OpenFile(const QString &, const QString &asked, const QVariantMap &options)
    {
        title = asked;
        // Keeps just the D-Bus signature: a list of names, each with a list of pairs of a number
        // and a text. A list of another shape would not be understood by a real portal.
        filters = options["filters"].value<QDBusArgument>().currentSignature().toLatin1();
        // The connection is known only while the call is being handled, and the answer comes
        // later, so a copy is kept.
        m_bus.emplace(connection());
        // Follows the portal's rule, by which the caller can work out the path and listen before
        // the reply is there. A caller ":1.5" with the token "t" gets a path that ends in "1_5/t".
        m_path = "/org/freedesktop/portal/desktop/request/" + message().service().mid(1).replace('.', '_') + '/' + options["handle_token"].toString();
        return QDBusObjectPath(m_path);
    }

private:
    std::optional<QDBusConnection> m_bus;
    QString m_path;
};

TEST(FileChooser, GivesWhatThePersonPicksInTheDesktopsDialog)
{
    const PrivateBus bus;
    const FileChooser chooser(bus.ours());
    QStringList heard;
    const auto ask = [&] {
        auto request = std::make_unique<FileRequest>(chooser, "", "Choose a photo", QStringList{"*.jpg", "*.png"});
        QObject::connect(request.get(), &FileRequest::missing, [&] { heard += "missing"; });
        QObject::connect(request.get(), &FileRequest::opened, [&] { heard += "opened"; });
        QObject::connect(request.get(), &FileRequest::answered, [&](const QStringList &files) { heard += files.isEmpty() ? "nothing" : files.join(", "); });
        return request;
    };
    // Nobody serves the portal yet, so the request must say that it is missing and not wait for an
    // answer.
    const auto none = ask();
    ASSERT_TRUE(spinUntil([&] { return heard == QStringList("missing"); }));

    FileDialogs dialogs;
    bus.serve("org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop", dialogs);
    // Outcome 0 brings files, whose addresses become plain paths: "%20" turns into a space.
    // Outcomes 1 and 2 bring none and are both heard as an empty list.
    const std::tuple<uint, QStringList, QString> cases[] = {
        {0, {"file:///media/stick/Dal%20Makhani.jpg"}, "/media/stick/Dal Makhani.jpg"}, {0, {"file:///a.jpg", "file:///b.jpg"}, "/a.jpg, /b.jpg"}, {1, {}, "nothing"}, {2, {}, "nothing"}};
    for (const auto &[outcome, uris, expected] : cases) {
        heard.clear();
        const auto request = ask();
        // The dialog must have been asked for before it can answer, as the path of the request
        // comes with that call.
        ASSERT_TRUE(spinUntil([&] { return heard == QStringList("opened"); }));
        dialogs.answer(outcome, uris);
        EXPECT_TRUE(spinUntil([&] { return heard == QStringList({"opened", expected}); })) << heard.join(' ').toStdString();
    }
    EXPECT_EQ(dialogs.title, "Choose a photo");
    EXPECT_EQ(dialogs.filters, "a(sa(us))");
}

// The lock is one end of a pipe, as with the real login service: it is held for as long as
// somebody has that end open, and is given back by closing it.
class Logins : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.login1.Manager")
public:
    // Whether the program holds a lock that it was given.
    bool isHeld()
    {
        char byte;
        // With the other end closed the read returns 0, the end of the data, and the lock counts
        // as released. Before the first Inhibit there is no pipe, and nothing is held.
        return m_lock >= 0 && read(m_lock, &byte, 1) < 0;   // nothing to read yet: the other end is still open
    }
public slots:
    QDBusUnixFileDescriptor Inhibit(const QString &what, const QString &, const QString &, const QString &mode)
    {
        EXPECT_EQ(what + ' ' + mode, "sleep:idle block");
        int ends[2];
        // Reading must not block, or asking whether the lock is held would hang for as long as it
        // is.
        EXPECT_EQ(pipe2(ends, O_NONBLOCK | O_CLOEXEC), 0);
        m_lock = ends[0];
        QDBusUnixFileDescriptor lock;
        // Gives the descriptor away instead of duplicating it. A copy left open here would make
        // the lock look held for ever.
        lock.giveFileDescriptor(ends[1]);
        return lock;
    }

private:
    int m_lock = -1;
};

class ScreenSaver : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.ScreenSaver")
public:
    QSet<uint> holds;
public slots:
    // Each hold gets a new number, from 1 up. A hold ends only when its own number comes back, so
    // one that the program forgot would stay in the set.
    uint Inhibit(const QString &, const QString &) { return *holds.insert(++m_last); }
    void UnInhibit(uint hold) { holds.remove(hold); }

private:
    uint m_last = 0;
};

TEST(KeepAwake, HoldsWhatIsNeededAndNoLonger)
{
    const PrivateBus bus;
    Logins logins;
    ScreenSaver screen;
    bus.serve("org.freedesktop.login1", "/org/freedesktop/login1", logins);
    bus.serve("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", screen);
    // Both services are on the same private bus, so it is given for both connections.
    KeepAwake awake(bus.ours(), bus.ours());
    const auto becomes = [&](bool system, int screens) {
        return spinUntil([&] { return logins.isHeld() == system && screen.holds.size() == screens; });
    };
    awake.setBusy(true);
    EXPECT_TRUE(becomes(true, 0));
    awake.setScreen(true);
    awake.setBusy(false);
    // The screen's hold keeps the system awake as well: the lock stays although the program is no
    // longer busy.
    EXPECT_TRUE(becomes(true, 1));
    awake.setScreen(false);
    EXPECT_TRUE(becomes(false, 0));
    awake.setScreen(true);      // and changed its mind before the desktop had answered
    awake.setScreen(false);
    awake.setScreen(true);
    EXPECT_TRUE(becomes(true, 1));
}

TEST(Notifications, ShowReplaceAndTellOfATap)
{
    const PrivateBus bus;
    Bubbles desktop;
    bus.serve(desktop.name, desktop.path, desktop);
    Notifications ours(bus.ours());
    std::vector<int> taps;
    QObject::connect(&ours, &Notifications::tapped, [&](int id) { taps.push_back(id); });
    const auto becomes = [&](const QMap<uint, QString> &shown) { return spinUntil([&] { return desktop.shown == shown; }); };

    // The 7 is the program's own number, and 41 is the one that the desktop gives to its first
    // bubble. The text is escaped on the way because a bubble's body may hold markup.
    ours.show(7, "Order ready", "Table 4 & <5>");
    ASSERT_TRUE(becomes({{41, "Order ready: Table 4 &amp; &lt;5&gt;"}}));
    // A wait for something that never comes, which just lets events run for 50 milliseconds.
    // Without the desktop's number the next message couldn't name the bubble it replaces.
    spinUntil([] { return false; }, 50);   // its number is on the way back
    ours.show(7, "Order ready", "Table 6");
    ours.show(8, "New ticket", "Grill");
    // The same number 7 changes bubble 41 in place, while 8 is new and opens 42.
    ASSERT_TRUE(becomes({{41, "Order ready: Table 6"}, {42, "New ticket: Grill"}}));
    emit desktop.ActionInvoked(99, "default");   // another program's
    emit desktop.ActionInvoked(41, "default");
    // Signals keep their order, so when the tap on 41 has arrived, the one on 99 has been passed
    // over already.
    EXPECT_TRUE(spinUntil([&] { return taps == std::vector{7}; }));
    ours.cancel(7);
    EXPECT_TRUE(becomes({{42, "New ticket: Grill"}}));
}

// It counts from the start then, and its first number belongs to another program.
TEST(Notifications, ForgetWhatADesktopShowedThatStartsAnew)
{
    const PrivateBus bus;
    Bubbles desktop;
    bus.serve(desktop.name, desktop.path, desktop);
    Notifications ours(bus.ours());
    int taps = 0;
    QObject::connect(&ours, &Notifications::tapped, [&] { ++taps; });
    ours.show(7, "Low rating", "Ravi");
    ASSERT_TRUE(spinUntil([&] { return desktop.shown.size() == 1; }));
    spinUntil([] { return false; }, 50);
    // Takes up a connection that is already open under this name; it doesn't open another.
    QDBusConnection connection("desktop" + bus.address());
    connection.unregisterService(desktop.name);
    // Changed while the name is free, so the desktop that comes back already shows another
    // program's bubble under the number that ours had.
    desktop.shown = {{41, "You have mail: "}};
    connection.registerService(desktop.name);
    spinUntil([] { return false; }, 50);
    emit desktop.ActionInvoked(41, "default");
    // Had the old number been kept, this would replace the other program's bubble 41. It has to
    // appear as a new one, 42, and the tap on 41 must not be told as a tap on 7.
    ours.show(7, "Low rating", "Neha");
    ASSERT_TRUE(spinUntil([&] { return desktop.shown.value(42) == "Low rating: Neha"; }, 2000));
    EXPECT_EQ(std::pair(desktop.shown.value(41), taps), std::pair(QString("You have mail: "), 0));
}

TEST(Tray, ShowsAnIconWithItsMenu)
{
    const PrivateBus bus;
    TrayPlaces places;
    Tray tray(bus.ours());
    QStringList heard;
    QObject::connect(&tray, &Tray::opened, [&] { heard += "opened"; });
    QObject::connect(&tray, &Tray::chosen, [&](const QString &key) { heard += key; });
    tray.show("/icon.svg", "Tillora", {{"open", "Open Tillora"}, {}, {"quit", "Quit"}});
    EXPECT_FALSE(spinUntil([&] { return tray.isShown(); }, 100));   // no panel yet
    // The tray was shown before there was a panel. It has to notice by itself that one has come,
    // as show isn't called again.
    bus.serve(places.name, places.path, places);
    ASSERT_TRUE(spinUntil([&] { return tray.isShown(); }));

    // What a panel does with it.
    const auto call = [&](const char *interface, const char *method, const QVariantList &arguments) {
        auto message = QDBusMessage::createMethodCall(places.item, "/StatusNotifierItem", interface, method);
        message.setArguments(arguments);
        auto panel = QDBusConnection(bus.ours());
        // The tray lives on this same thread, so a blocking call would wait for an answer that
        // can't be given meanwhile.
        const auto reply = panel.asyncCall(message);
        EXPECT_TRUE(spinUntil([&] { return reply.isFinished(); }));
        return reply.reply().arguments();
    };
    const auto menu = "com.canonical.dbusmenu";
    EXPECT_EQ(qdbus_cast<QVariantMap>(call("org.freedesktop.DBus.Properties", "GetAll", {"org.kde.StatusNotifierItem"}).value(0)).value("Title"), "Tillora");
    // Asks from the root, 0, down to any depth, -1. The reply begins with a revision number, so
    // the layout is the second value.
    const auto layout = call(menu, "GetLayout", {0, -1, QStringList()}).value(1).value<QDBusArgument>();
    EXPECT_EQ(layout.currentSignature(), "(ia{sv}av)");
    call("org.kde.StatusNotifierItem", "Activate", {0, 0});
    // Entries are numbered from 1 and the empty one between them counts too: "open" is 1, the
    // separator 2 and "quit" 3.
    call(menu, "Event", {3, "clicked", QVariant::fromValue(QDBusVariant("")), 0u});
    EXPECT_EQ(heard, QStringList({"opened", "quit"}));
}

TEST(DesktopEntry, StartsTheProgramWhateverItsFolderIsCalled)
{
    // Two layers of escaping meet here, that of a quoted argument and that of text in a desktop
    // entry. A quote or a dollar sign gets two backslashes in front, and one backslash becomes
    // four. A percent sign is doubled, since a single one starts a field such as %u.
    const std::pair<const char *, const char *> cases[] = {
        {"/opt/tillora", R"(Exec="/opt/tillora" %u)"},
        {"/home/Asha's till/50% \"new\"/tillora", R"(Exec="/home/Asha's till/50%% \\"new\\"/tillora" %u)"},
        {R"(/a\b$c/tillora)", R"(Exec="/a\\\\b\\$c/tillora" %u)"},
    };
    for (const auto &[program, line] : cases)
        EXPECT_TRUE(desktopEntry(program, "/icon.svg").split('\n').contains(line)) << qPrintable(desktopEntry(program, {}));
}

#include "desktop_test.moc"
