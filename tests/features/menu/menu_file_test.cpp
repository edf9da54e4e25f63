/*
 * Writes files of many kinds into a temporary folder and checks what readMenuFile makes of them.
 * The helper returns the second row joined with "|", or the label of the help for a refused file,
 * so both outcomes fit one table. A workbook is recognised by its contents even under a .txt name,
 * whereas text named .XLSX is refused.
 */
#include "features/menu/menu_file.h"
#include "core/errors/errors.h"
#include "features/menu/menu_sheet.h"
#include <QFile>
#include <QStringEncoder>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(MenuFile, IsReadByWhatIsInIt)
{
    const QTemporaryDir folder;
    const auto read = [&](const QString &name, const QByteArray &bytes) -> std::string {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly) && file.write(bytes) == bytes.size());
        // QFile buffers what is written, so it has to be closed before the file is read by its
        // path.
        file.close();
        try {
            // value(1) gives an empty row when there is no second one, which is the outcome of the
            // empty file.
            return readMenuFile(file.fileName()).value(1).join('|').toStdString();
        } catch (const MenuFileRefused &refused) {
            return helpWith(refused.problem).label.toStdString();
        }
    };
    const QByteArray book = buildXlsx({menuTemplate()}), hindi = QByteArray("Name,Price\nखीर,90");
    // Writes a byte order mark before the first text it encodes, so it is used for one file only.
    QStringEncoder excel(QStringEncoder::Utf16LE, QStringEncoder::Flag::WriteBom);
    // The explicit lengths keep zero bytes from ending the array early. The largest file is 3
    // bytes of text and (10 << 20) - 3 blanks, exactly 10 MiB, and one more blank is too many. Its
    // outcome is empty rather than "A" because the blank first line doesn't count as a row.
    const struct { const char *name; QByteArray bytes; std::string outcome; } cases[]{
        {"menu.xlsx", book, "Starters|Paneer Tikka|240|5|Veg"},
        {"menu.txt", book, "Starters|Paneer Tikka|240|5|Veg"},
        {"menu.csv", hindi, "खीर|90"},
        {"marked.csv", "\xEF\xBB\xBF" + hindi, "खीर|90"},
        {"unicode.txt", excel(QString::fromUtf8(hindi).replace(',', '\t')), "खीर|90"},
        {"ansi.csv", "Name,Price\nCr\xE8me Br\xFBl\xE9" "e \x96 Caf\xE9,10", "Crème Brûlée – Café|10"},    // as Excel saves "CSV (Comma delimited)"
        {"menu.XLSX", hindi, "Could not be read"},
        {"zip.xlsx", "PK\x03\x04 no workbook", "Could not be read"},
        {"old.txt", QByteArray("\xD0\xCF\x11\xE0 old", 8), "Old Excel format (.xls)"},
        {"picture.csv", QByteArray("GIF89a\0\0\0", 9), "Could not be read"},
        {"empty.csv", "", ""},
        {"largest.csv", "\nA\n" + QByteArray((10 << 20) - 3, ' '), ""},
        {"larger.csv", "\nA\n" + QByteArray((10 << 20) - 2, ' '), "Too large"},
    };
    for (const auto &[name, bytes, outcome] : cases)
        EXPECT_EQ(read(name, bytes), outcome) << name;
    // The helper can't cover this, as it creates the file first.
    EXPECT_THROW(readMenuFile(folder.filePath("gone.csv")), ValidationException);
}
