/*
 * Turns a picked file into rows: readMenuFile checks the size, reads the bytes and hands them to
 * tableIn, which goes by how they begin, either to the workbook reader or to decoding and
 * splitting text. A refusal leaves as an exception that carries its problem, and helpWith turns
 * that problem into steps for the user.
 */
#include "features/menu/menu_file.h"
#include "core/errors/errors.h"
#include "core/sheets/read_xlsx.h"
#include "features/menu/menu_table.h"
#include <QFile>
#include <QStringDecoder>
#include <algorithm>

namespace {

constexpr qint64 largest = 10 << 20;

// Excel saves Hindi and Tamil as "Unicode Text", which is UTF-16, and other texts as "CSV" in the letters of Windows, where "é" is one byte.
QString textOf(const QByteArray &bytes)
{
    // A byte order mark picks the encoding; without one the bytes are tried as UTF-8.
    QStringDecoder decoder(QStringConverter::encodingForData(bytes).value_or(QStringConverter::Utf8));
    const QString text = decoder(bytes);
    const auto isRead = [](QChar letter) { return letter > u'\x7F' && letter != QChar::ReplacementCharacter; };
    // A few broken characters among others beyond ASCII that could be read still count as UTF-8.
    // The fallback runs only when not one of them could be read.
    if (!text.contains(QChar::ReplacementCharacter) || std::ranges::any_of(text, isRead))
        return text;
    constexpr QStringView above7F = u"€\uFFFD‚ƒ„…†‡ˆ‰Š‹Œ\uFFFDŽ\uFFFD\uFFFD‘’“”•–—˜™š›œ\uFFFDžŸ";
    QString western = QString::fromLatin1(bytes);
    // Latin-1 has control characters from 0x80 to 0x9F, so these are looked up by their distance
    // from 0x80: byte 0x80 is at index 0 and becomes €.
    for (QChar &letter : western)
        if (letter > u'\x7F' && letter < u'\xA0')
            letter = above7F[letter.unicode() - 0x80];
    return western;
}

QList<QStringList> tableIn(const QByteArray &bytes, const QString &name)
{
    if (bytes.startsWith("\xD0\xCF\x11\xE0"))
        throw MenuFileRefused(MenuFileProblem::OldExcel);
    if (bytes.startsWith("PK")) {
        try {
            return readXlsxTable(bytes);
        } catch (const NotXlsx &) {
            throw MenuFileRefused(MenuFileProblem::Unreadable);
        }
    }
    const QString text = textOf(bytes);
    const QList<QStringList> rows = splitTable(text);
    // Blank text isn't refused by this: it gives a table without rows.
    const bool isNoTable = rows.isEmpty() && !text.trimmed().isEmpty();
    if (name.endsWith(QLatin1String(".xlsx"), Qt::CaseInsensitive) || isNoTable || text.contains(QChar::Null))
        throw MenuFileRefused(MenuFileProblem::Unreadable);
    return rows;
}

}

QList<QStringList> readMenuFile(const QString &path)
{
    QFile file(path);
    if (file.size() > largest)
        throw MenuFileRefused(MenuFileProblem::TooBig);
    if (!file.open(QFile::ReadOnly))
        throw ValidationException("The file could not be opened.");
    return tableIn(file.read(largest), path);
}

MenuFileHelp helpWith(MenuFileProblem problem)
{
    switch (problem) {
    case MenuFileProblem::OldExcel:
        return {"Old Excel format (.xls)", "Save it as .xlsx first",
                {"Open the file in Excel", "File → Save As", "Pick Excel Workbook (.xlsx)", "Import the new file here"}, true};
    case MenuFileProblem::TooBig:
        return {"Too large", "This file is larger than 10 MB",
                {"Open the file in Excel or Google Sheets", "Delete pictures and sheets other than the menu", "Save it, then import it again"}, false};
    case MenuFileProblem::Unreadable:
        break;
    }
    return {"Could not be read", "This file could not be read",
            {"Open the file in Excel or Google Sheets", "Save it again as .xlsx, or as .csv", "Import the saved file here"}, true};
}
