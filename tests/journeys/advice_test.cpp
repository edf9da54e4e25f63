// "Add one in More → Printers": such a place is there, in the user interface that says so.
#include "features/account/account.h"
#include "pages/home/more_rows.h"
#include "pages/shell/user_interface.h"
#include "support/screens/demo_till.h"
#include "windows/shell/destinations.h"
#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>
#include <gtest/gtest.h>

namespace {

// cleanPath drops a trailing slash, so one is put back: the walk below cuts this many characters
// off each path and is left with one such as "pages/home/more_rows.h".
const QString sources = QDir::cleanPath(SHOTS "../../../src") + '/';

// A file that can't be opened fails the test but doesn't stop it; it then counts as empty.
QString textOf(const QString &file)
{
    QFile source(file);
    EXPECT_TRUE(source.open(QFile::ReadOnly)) << qPrintable(file);
    return QString::fromUtf8(source.readAll());
}

// What it says of places that aren't there. Those of another device, or of somebody else's pages, are theirs.
QStringList lost(const QString &line, const char *menu, const QStringList &places)
{
    // The second group runs on to the next punctuation mark, quote or bracket, so it may hold more
    // than the place. "More → Printers to add one" captures "Printers to add one", which is why a
    // place needs to match only its beginning.
    static const QRegularExpression way(R"((?<!& |Developer |on a PC: |on their own device: |other device, open <b>)(More|Settings|Money) → ([A-Z][^.,;:()<"`]*))");
    QStringList wrong;
    for (auto ways = way.globalMatch(line); ways.hasNext();) {
        const QRegularExpressionMatch one = ways.next();
        const auto isThere = [&](const QString &place) { return one.captured(2).startsWith(place); };
        // A way through another menu is wrong even if that menu has such a place: a phone has no
        // Settings → Printers.
        if (one.captured(1) != menu || std::ranges::none_of(places, isThere))
            wrong << one.captured();
    }
    return wrong;
}

}

TEST(Advice, LeadsToPlacesThatExist)
{
    const DemoTill withAllScreens;
    const Restaurant owned{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    const UserInterface phone(UserInterface::Touch), desktop(UserInterface::Windows);
    QStringList more, settings;
    for (const MoreGroup &group : moreGroupsFor(owned, 2, false, phone))
        for (const QVariant &row : group.rows)
            more << row.toMap()["text"].toString();
    for (const Destination &entry : settingsEntriesFor(owned))
        settings << entry.label;
    ASSERT_TRUE(more.contains("Printers") && settings.contains("Printers"));

    int ways = 0;
    for (QDirIterator files(sources, {"*.cpp", "*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QString file = files.next().mid(sources.size()), area = file.section('/', 1, 1);
        const bool isShared = !file.startsWith("touch/") && !file.startsWith("windows/");
        // Shared code counts as seen on a PC unless it is a page for which windows/pages has no
        // folder of the same name. The shell's pages count without one.
        const bool isOnDesktop = file.startsWith("windows/") || (isShared && (!file.startsWith("pages/") || QDir(sources + "windows/pages/" + area).exists() || area == u"shell"));
        if (file.endsWith("user_interface.cpp"))
            continue;                        // turns one into the other
        for (const QString &line : textOf(sources + file).split('\n')) {
            ways += line.contains(" → ");
            if (!file.startsWith("windows/") && !file.startsWith("features/exports/"))       // sheets are read at a desk
                EXPECT_EQ(lost(line, "More", more).join(", ").toStdString(), "") << "on a phone: " << qPrintable(file);
            if (!isOnDesktop)
                continue;
            // Shared texts name the way on a phone, and wayIn turns it into the one on a PC. Files
            // under windows/ are checked as they are written.
            const QString shown = isShared ? desktop.wayIn(line) : line;
            EXPECT_EQ(lost(shown, "Settings", settings).join(", ").toStdString(), "") << "on a PC: " << qPrintable(file);
            EXPECT_FALSE(shown.contains("Pull to")) << "there is nothing to pull: " << qPrintable(file);
        }
    }
    // With a wrong folder or another arrow in the texts, nothing would be compared and everything
    // would pass.
    EXPECT_GT(ways, 20);
}
