/*
 * Saves reports to a temporary folder, which is created when absent, and reads back what is left.
 */
#include "core/downloads.h"
#include "core/errors/errors.h"
#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(Downloads, KeepTheLatestFileOfAName)
{
    const QTemporaryDir dir;
    const QString folder = dir.filePath("Downloads");
    // The longer text goes first, so an overwrite that didn't truncate would leave its tail
    // behind.
    saveFile("a longer first report", "Café 1/2 report.csv", folder);
    const QString path = saveFile("second", "Café 1/2 report.csv", folder);
    EXPECT_EQ(path, folder + "/Café 1-2 report.csv");
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(file.readAll(), "second");

    EXPECT_THROW(saveFile("x", "report.csv", path), StorageException);   // no folder
}
