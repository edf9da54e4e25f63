/*
 * Starts the desktop till on a database file that the test chooses, to see what survives a restart
 * and what is said when the file can't be read. One test leaves a till through its own "Close"
 * button, waits until the shell reports the end, and opens a second till on the same file. The
 * other fills the file with bytes that are no database and shows the reason in place of the till.
 */
#include "core/async/async.h"
#include "features/desktop/desktop_shell.h"
#include "features/desktop/theme_mode.h"
#include "journeys/person.h"
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

struct Start : testing::Test {
    QTemporaryDir folder;
    QString file = folder.filePath("tillora.sqlite");
};

void close(Till &till, Person &person)
{
    bool ended = false;
    QObject::connect(till.providers.get<DesktopShell>().get(), &DesktopShell::ended, [&] { ended = true; });
    person.click("Close");
    person.until([&] { return ended; }, "the program has ended");
}

}

TEST_F(Start, OpensAgainAsItWasLeft)
{
    const QRect place(30, 40, 1100, 700);
    {
        // The inner block destroys the first till before the second one opens the same file.
        Till till(file);
        till.open();
        Person person(till);
        EXPECT_EQ(till.window().size(), QSize(1280, 720));
        till.window().setGeometry(place);
        launch("Theme", till.providers.get<ThemeModeController>()->set(ThemeMode::Dark));
        person.press("F11");
        person.until([&] { return till.window().visibility() == QWindow::FullScreen; }, "the window fills the screen");
        person.press("F11");
        person.until([&] { return till.window().visibility() == QWindow::Windowed; }, "the window is back");
        till.window().setGeometry(place);
        close(till, person);
    }
    Till till(file);
    till.open();
    EXPECT_EQ(till.window().geometry(), place);
    EXPECT_TRUE(till.singleton("Tillora.Kit", "Theme").property("dark").toBool());
}

TEST_F(Start, SaysWhyItCantOpen)
{
    QFile damaged(file);
    ASSERT_TRUE(damaged.open(QFile::WriteOnly));
    damaged.write(QByteArray(8192, 'x'));
    // Closed first, so that the bytes are on the disk when the till reads them.
    damaged.close();
    Till till(file);
    QString reason;
    try {
        till.open();
    } catch (const StorageException &problem) {
        reason = problem.message;
    }
    EXPECT_TRUE(reason.contains("damaged"));
    EXPECT_FALSE(till.window().isVisible());
    till.explain(reason);
    Person person(till);
    person.sees(reason);
    person.click("Close");
    EXPECT_FALSE(till.window().isVisible());
    // The damaged file keeps its length: nothing has put a new database in its place.
    EXPECT_EQ(damaged.size(), 8192);
}
