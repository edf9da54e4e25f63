/*
 * Builds reports as PDF and reads them back with pdftotext, pdfinfo and pdffonts, so that the
 * checks apply to what such tools find in them. Each of these programs has to be installed where
 * the tests run. The helper told hands the bytes to one of them through a temporary file, textOf
 * asks for the text in its layout, and firstMissing names the first wanted part that isn't there.
 * It returns an empty text when all is found, which is why the tests compare with "".
 */
#include "features/exports/report_pdf.h"
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryFile>
#include <gtest/gtest.h>

// Read with the tools that people search, copy and print PDF files with.
static QString told(const QString &tool, const QStringList &options, const QByteArray &pdf)
{
    QTemporaryFile file;
    // The bytes must be flushed, because another process reads the file while it is still open
    // here.
    EXPECT_TRUE(file.open() && file.write(pdf) == pdf.size() && file.flush());
    QProcess process;
    // The "-" makes pdftotext write to its output. Without it the text would go to a file beside
    // the PDF.
    process.start(tool, QStringList(options) << file.fileName() << (tool == "pdftotext" ? QStringList{"-"} : QStringList{}));
    EXPECT_TRUE(process.waitForFinished()) << tool.toStdString();
    // A mere warning about the PDF's structure fails the test too.
    EXPECT_EQ(process.readAllStandardError().toStdString(), "");
    return QString::fromUtf8(process.readAllStandardOutput());
}

static QString textOf(const QByteArray &pdf) { return told("pdftotext", {"-layout"}, pdf); }

static std::string firstMissing(const QString &text, const QStringList &wanted)
{
    for (const QString &part : wanted) {
        // The layout fills the gaps between columns with blanks. They are reduced to one each, so
        // a wanted part must have single blanks as well.
        if (!text.simplified().contains(part))
            return part.toStdString() + " is missing in:\n" + text.left(3000).toStdString();
    }
    return {};
}

// The address has line breaks and a stray blank, and must come out as "12 MG Road, Camp, Pune".
static const ExportContext kitchen{.restaurant = "Anna's Kitchen", .range = {20260301, 20260331}, .gstin = "27AAPFU0939F1ZV", .address = "12 MG Road\nCamp,\n Pune\n",
                                   .phone = "9820012345", .fssai = "11521034000123", .generated = QDateTime({2026, 4, 1}, {9, 5}), .site = "tillora.example"};

TEST(ReportPdf, EveryNameAndFigureIsFound)
{
    XlsxSheet dishes{.name = "Items", .columns = {"Dish", "Qty", "Amount", "Share", "Rate", "Code"},
                     .formats = {{1, XlsxFormat::Count}, {3, XlsxFormat::Percent}, {4, XlsxFormat::General}}};
    dishes.add({"मसाला डोसा", qint64(1234567), 1234.0, 12.345, 5.0, "996331"});
    dishes.add({"இட்லி சாம்பார்", qint64(3), 1234567.891, 0.5, 2.5, {}});
    // This row has four cells for six columns. Its curly quotes, dash and ellipsis are expected as
    // plain characters, and the emoji as a question mark.
    dishes.add({"“Café” – Tea… 🍵", qint64(3), -0.5, 100.0});
    // The quantities come to 1234567 + 3 + 3 = 12,34,573 and the amounts to 1234 + 1234567.891 -
    // 0.5 = 12,35,801.39, grouped in the Indian way.
    dishes.addTotals({1, 2});
    // A sheet with columns but no rows says that there are none, while one without columns is left
    // out.
    const QByteArray pdf = buildReportPdf({.kind = ReportKind::Items, .sheets = {dishes, {.name = "Categories", .columns = {"Category"}}, {.name = "No columns"}},
                                           .headline = {{"Item sales", "₹12,35,801.39"}}, .notes = {"Discounts of the whole bill aren't in these."}}, kitchen);
    const QString text = textOf(pdf);
    EXPECT_EQ(firstMissing(text, {"Anna's Kitchen", "12 MG Road, Camp, Pune", "GSTIN 27AAPFU0939F1ZV · FSSAI 11521034000123 · 9820012345", "ITEM SALES", "01/03/2026 - 31/03/2026",
                                  "Generated 01/04/2026 09:05", "₹12,35,801.39", "3 rows", "मसाला डोसा", "இட்லி சாம்பார்", "\"Café\" - Tea... ?", "12,34,567", "1,234.00", "12,34,567.89",
                                  "-0.50", "12.3%", "2.5", "996331", "12,34,573", "12,35,801.39", "None in this period.", "Discounts of the whole bill", "Made with Tillora · tillora.example", "Page 1 of 1"}), "");
    EXPECT_FALSE(text.contains("No columns") || text.contains("Nothing to show"));
    const QString info = told("pdfinfo", {}, pdf);
    EXPECT_EQ(firstMissing(info, {"Anna's Kitchen · Item sales · 01/03/2026 – 31/03/2026", "595.28 x 841.89", "Tillora", "CreationDate"}), "");
    EXPECT_FALSE(told("pdffonts", {}, pdf).contains(" no  yes"));   // one that isn't embedded looks different elsewhere
}

TEST(ReportPdf, LongTablesGoOnUnderTheirHeadAndNoRowIsTooTall)
{
    XlsxSheet bills{.name = "Bills", .columns = {"Invoice", "Note", "Total", "D", "E", "F", "G", "H"}};
    for (int i = 1; i <= 100; ++i)
        bills.add({QString("A-%1").arg(i), "Less spicy", i + 0.25});
    QString story;
    // One cell of 9000 words is taller than any page, so its row has to go on over several. Each
    // word is looked for below, so none may be lost at a break.
    for (int i = 0; i < 9000; ++i)
        story += QString("w%1 ").arg(i);
    bills.add({"A-101", story, 7.0});
    const QByteArray pdf = buildReportPdf({.kind = ReportKind::Bills, .sheets = {bills}}, kitchen);
    // pdftotext ends each page with a form feed.
    const QStringList pages = textOf(pdf).split('\f', Qt::SkipEmptyParts);
    ASSERT_GT(pages.size(), 5);
    QStringList all;
    for (int i = 0; i < pages.size(); ++i) {
        EXPECT_EQ(firstMissing(pages[i], {"Invoice", QString("Page %1 of %2").arg(i + 1).arg(pages.size()), i ? "Anna's Kitchen · Bill register · 01/03/2026" : "BILL REGISTER"}), "");
        all << pages[i].split(QRegularExpression("\\s+"));
    }
    const QSet<QString> words(all.cbegin(), all.cend());
    const QStringList written = story.split(' ', Qt::SkipEmptyParts) + QStringList{"A-1", "A-100", "100.25", "A-101"};
    for (const QString &word : written)
        EXPECT_TRUE(words.contains(word)) << word.toStdString();
    // Eight columns turn the page on its side; the report of six columns above stands upright.
    EXPECT_TRUE(told("pdfinfo", {}, pdf).contains("841.89 x 595.28"));
}

TEST(ReportPdf, ATotalStandsBelowTheLastOfItsRows)
{
    // The many lengths move the page's end past each place near the total. The table is there
    // twice, so the second one also begins at a different height each time.
    for (int rows = 25; rows < 60; ++rows) {
        XlsxSheet days{.name = "Days", .columns = {"Day", "Total"}};
        for (int i = 1; i <= rows; ++i)
            days.add({QString("A-%1").arg(i), double(i)});
        days.addTotals({1}, "In all");
        const QString last = textOf(buildReportPdf({.kind = ReportKind::Days, .sheets = {days, days}}, kitchen)).split('\f', Qt::SkipEmptyParts).last();
        EXPECT_EQ(firstMissing(last, {QString("A-%1").arg(rows), "In all"}), "") << rows;
    }
}

TEST(ReportPdf, NoHeadingOrFigureIsTornApart)
{
    // A figure that was wrapped would have other text between its parts and not be found as a
    // whole.
    for (const ReportKindInfo &info : reportKinds())
        EXPECT_EQ(firstMissing(textOf(buildReportPdf({.kind = info.kind, .headline = {{"Most cancels", "Rohan Deshmukh (9)"}, {"Net sales", "₹12,34,56,78,901.23"}}}, kitchen)),
                               {info.title.toUpper(), "Rohan Deshmukh (9)", "₹12,34,56,78,901.23"}), "");
}

TEST(ReportPdf, AnEmptyReportSaysSo)
{
    EXPECT_EQ(firstMissing(textOf(buildReportPdf({.kind = ReportKind::Expenses}, kitchen)), {"EXPENSES", "Nothing to show for this period."}), "");
}
