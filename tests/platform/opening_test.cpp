#include "platform/opening.h"
#include "core/async/async.h"
#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

// "xdg-open" is there on every desktop, and only its end tells whether any program took the link.
TEST(Opening, ALinkThatNoProgramTakesIsNotOpened)
{
    const QByteArray path = qgetenv("PATH");
    const struct { const char *opener; bool opens; } cases[] = {
        {nullptr, false}, {"exit 3", false}, {"kill -9 $$", false}, {"test \"$1\" = 'https://wa.me/1?text=a%20%26%20b;c'", true}, {"exec sleep 3.2", true},
    };
    for (const auto &[opener, opens] : cases) {
        const QTemporaryDir programs;
        qputenv("PATH", programs.path().toUtf8() + (opener ? ':' + path : QByteArray()));
        if (opener) {
            QFile file(programs.filePath("xdg-open"));
            ASSERT_TRUE(file.open(QFile::WriteOnly));
            file.write(QByteArray("#!/bin/sh\n") + opener + '\n');
            file.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        }
        EXPECT_EQ(waitFor(openLink(QUrl("https://wa.me/1?text=a%20%26%20b;c"))), opens) << (opener ? opener : "none");
    }
    waitFor(pause(500));                     // the last one ends, and is let go
    qputenv("PATH", path);
}
