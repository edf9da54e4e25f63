/*
 * Checks reading and writing of XLSX workbooks. Most input is built in memory: workbook() wraps
 * sheet rows, shared texts and styles into a ZIP, and read() turns the parsed table, or the
 * refusal, into one string to compare. The writing test goes the other way round: it builds a
 * book, reads it back as a table, and then looks into single XML parts for layout that the table
 * does not show.
 */
#include "core/sheets/read_xlsx.h"
#include "core/sheets/write_xlsx.h"
#include "core/sheets/zip_file.h"
#include <QFile>
#include <gtest/gtest.h>

namespace {

QByteArray fileBeside(const QString &name)
{
    QFile file(SHEETS + name);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << qPrintable(file.fileName());
    return file.readAll();
}

// Cells are joined by bars and rows by line breaks, so "||1" is a row whose first two cells are
// empty.
std::string shown(const QList<QStringList> &rows)
{
    QStringList lines;
    for (const QStringList &row : rows)
        lines << row.join('|');
    return lines.join('\n').toStdString();
}

// Has no xl/workbook.xml, so the reader must find sheet1.xml without a list of sheets.
QByteArray workbook(const QByteArray &rows, const QByteArray &texts = {}, const QByteArray &styles = {})
{
    return zipOf({{"xl/worksheets/sheet1.xml", "<worksheet><sheetData>" + rows + "</sheetData></worksheet>"},
                  {"xl/sharedStrings.xml", "<sst>" + texts + "</sst>"}, {"xl/styles.xml", "<styleSheet>" + styles + "</styleSheet>"}});
}

std::string read(const QByteArray &bytes)
{
    // Only NotXlsx becomes text. Another exception leaves this function and fails the test.
    try {
        return shown(readXlsxTable(bytes));
    } catch (const NotXlsx &problem) {
        return problem.what();
    }
}

QString partOf(const QByteArray &workbook, const QString &name)
{
    return QString::fromUtf8(ZipArchive(workbook).part(name, 1 << 20)->readAll());
}

}

TEST(Xlsx, ReadsWhatSpreadsheetProgramsWrite)
{
    EXPECT_EQ(read(fileBeside("libreoffice.xlsx")),
              "Section|Item Name|Rate|GST|Type\nStarters|पनीर टिक्का|240|5%|Veg\n|खीरा सलाद|80.5|5%|Veg\nDrinks|Tea, \"special\"|15||Veg\n|Lassi|Rs. 60/-|12%|Veg\n|Jug|120/200");
}

TEST(Xlsx, ReadsEachKindOfCell)
{
    // The second text has two runs that are joined to "Masala", while its phonetic reading in rPh
    // is left out. In the styles, s counts within cellXfs alone: were the percent entry of
    // cellStyleXfs counted too, s="0" would turn 0.05 into 5%.
    const QByteArray texts = "<si><t> Tea </t></si><si><r><t>Ma</t></r><r><t>sala</t></r><rPh><t>reading</t></rPh></si>",
        styles = R"(<numFmts><numFmt numFmtId="170" formatCode="0.0&quot;%&quot;"/><numFmt numFmtId="171" formatCode="0.0%"/></numFmts><cellStyleXfs><xf numFmtId="9"/></cellStyleXfs>)"
                 R"(<cellXfs><xf numFmtId="0"/><xf numFmtId="9"/><xf numFmtId="170"/><xf numFmtId="171"/></cellXfs>)";
    // The column comes from the letters of r, and a cell without letters follows the one before
    // it. Text indexes that are out of range or no number give an empty cell. Format 170 only
    // shows a quoted percent sign, so 5 stays 5, while 171 is a real percentage and makes 12.5% of
    // 0.125. XFE is one past XFD, the last column of the format.
    const struct { QByteArray row; std::string text; } cases[]{
        {R"(<c r="C5"><v>1</v></c>)", "||1"},
        {R"(<c r="B1"><v>1</v></c><c><v>2</v></c><c r="5"><v>3</v></c>)", "|1|2|3"},
        {R"(<c t="s"><v>0</v></c><c t="s"><v>1</v></c><c t="s"><v>7</v></c><c t="s"><v>x</v></c><c><v>9</v></c>)", "Tea|Masala|||9"},
        {R"(<c t="inlineStr"><is><t> a </t></is></c><c t="str"><f>1</f><v> b </v></c><c t="b"><v>1</v></c><c t="e"><v>#REF!</v></c><c t="d"><v>soon</v></c>)", "a|b|TRUE|#REF!|soon"},
        {R"(<c><v>12.0</v></c><c><v>0.1</v></c><c><v>2.50004</v></c><c><v>100</v></c><c><v>-7</v></c>)", "12|0.1|2.5|100|-7"},
        {R"(<c s="0"><v>0.05</v></c><c s="1"><v>0.05</v></c><c s="2"><v>5</v></c><c s="3"><v>0.125</v></c>)", "0.05|5%|5|12.5%"},
        {R"(<c/><c><v> </v></c>)", ""},
        {R"(<c r="XFE1"><v>1</v></c>)", "not-xlsx"},
        {R"(<c r="ZZZZZZ1"><v>1</v></c>)", "not-xlsx"},
    };
    for (const auto &[row, text] : cases)
        EXPECT_EQ(read(workbook("<row>" + row + "</row>", texts, styles)), text) << row.constData();
    // The sheet is found through its relation: r:id rId7 leads to a target that starts at the root
    // of the archive. Element names carry a prefix here, which must not matter.
    EXPECT_EQ(read(zipOf({{"xl/workbook.xml", R"(<x:workbook xmlns:x="a" xmlns:r="b"><x:sheets><x:sheet name="A" sheetId="2" r:id="rId7"/></x:sheets></x:workbook>)"},
                          {"xl/_rels/workbook.xml.rels", R"(<Relationships><Relationship Id="rId1" Target="styles.xml"/><Relationship Id="rId7" Target="/xl/worksheets/data.xml"/></Relationships>)"},
                          {"xl/worksheets/data.xml", R"(<x:worksheet xmlns:x="a"><x:row><x:c><x:v>4</x:v></x:c></x:row></x:worksheet>)"}})), "4");
}

TEST(Xlsx, HostileFilesEndSoon)
{
    const auto times = [](const QByteArray &part, qsizetype count) { return part.repeated(count); };
    const QByteArray good = workbook("<row><c><v>1</v></c></row>");
    QByteArray damaged = good;
    // XOR with a value other than zero changes the byte whatever it held.
    damaged[60] = char(damaged[60] ^ 0x55);
    // Several of these are small when packed and huge when read: a thousand cells that share one
    // text of 200,000 characters would make 200 million, and a hundred rows that reach XFD 1.6
    // million cells. The entity case grows to just 60 characters and is refused all the same.
    const std::pair<const char *, QByteArray> cases[]{
        {"text", "Category,Name"}, {"cut off", good.left(good.size() / 2)}, {"damaged", damaged}, {"no sheet", zipOf({{"a.xml", "<a/>"}})},
        {"not closed", workbook("<row>")},
        {"a bomb of rows", workbook(times("<row><c><v>1</v></c></row>", 1'000'000))},
        {"one endless text", workbook("<row><c><v>" + times("1", 30'000'000) + "</v></c></row>")},
        {"wide rows", workbook(times(R"(<row><c r="XFD1"><v>1</v></c></row>)", 100))},
        {"one text a thousand times", workbook(times(R"(<row><c t="s"><v>0</v></c></row>)", 1000), "<si><t>" + times("long ", 40'000) + "</t></si>")},
        {"deep", workbook(times("<a>", 1000))},
        {"attributes", workbook("<row " + [] { QByteArray all; for (int i = 0; i < 1000; ++i) all += "a" + QByteArray::number(i) + "='' "; return all; }() + "/>")},
        {"entities", zipOf({{"xl/worksheets/sheet1.xml", R"(<!DOCTYPE a [<!ENTITY a "aaaaaaaaaa"><!ENTITY b "&a;&a;&a;&a;&a;&a;">]><a><row><c t="str"><v>&b;</v></c></row></a>)"}})},
    };
    for (const auto &[what, bytes] : cases)
        EXPECT_EQ(read(bytes), "not-xlsx") << what;
}

TEST(Xlsx, WritesTablesThatReadBack)
{
    XlsxSheet bills{.name = "Sales/Tax [Q1]", .columns = {"Bill", "Guests", "Total"}, .title = "Bills & taxes", .footer = "Without tips"};
    bills.add({"A<1>", 2, 1240.5});
    // The control character is dropped, since XML 1.0 cannot hold it, and the empty guest count
    // must leave no cell at all.
    bills.add({QString("B\x01"), {}, 9.0});
    // Sums columns 1 and 2: 2 guests, and 1240.5 + 9 = 1249.5.
    bills.addTotals({1, 2});
    // Columns come in the order asked for, and an unknown name is passed over.
    const XlsxSheet picked = bills.pick({"Total", "Nothing", "Bill"});
    EXPECT_EQ(picked.columns, (QStringList{"Total", "Bill"}));
    const QByteArray book = buildXlsx({bills, picked, {.name = "'sales tax  q1'"}, {.name = "?"}, {.name = QString(40, 'x'), .columns = QStringList(8, "c")}}, "Bills");
    EXPECT_EQ(read(book), "Bills & taxes\nBill|Guests|Total\nA<1>|2|1240.5\nB||9\nTotal|2|1249.5\nWithout tips");

    const QString sheet = partOf(book, "xl/worksheets/sheet1.xml"), names = partOf(book, "xl/workbook.xml");
    // The header stands in row 4, so the pane freezes above row 5. The filter covers the header
    // and the two bills but not the totals in row 7, which would otherwise be sorted among them.
    for (const char *part : {R"(<pane ySplit="4" topLeftCell="A5" activePane="bottomLeft" state="frozen"/>)", R"(<autoFilter ref="A4:C6"/>)", R"(orientation="portrait")",
                             R"(<c r="B7" s="9"><v>2</v></c><c r="C7" s="8"><v>1249.5</v></c>)", R"(<row r="9"><c r="A9" t="inlineStr" s="10">)"})
        EXPECT_TRUE(sheet.contains(part)) << part;
    EXPECT_FALSE(sheet.contains(R"(r="B6")"));
    // Characters that Excel forbids in sheet names become spaces, and outer spaces and apostrophes
    // go. Names that differ only in case count as equal and get a number, "?" leaves nothing and
    // falls back on its position, and 40 letters are cut to 31.
    for (const char *name : {"\"Sales Tax  Q1\"", "\"Sales Tax  Q1 (2)\"", "\"sales tax  q1 (3)\"", "\"Sheet 4\"", "\"xxxxxxxxxxxxxxxxxxxxxxxxxxxxxxx\""})
        EXPECT_TRUE(names.contains(name)) << name;
    // Eight columns turn the page, where the three of the first sheet stay upright.
    EXPECT_TRUE(partOf(book, "xl/worksheets/sheet5.xml").contains("landscape"));
    EXPECT_EQ(xlsxColumn(0) + xlsxColumn(25) + xlsxColumn(26) + xlsxColumn(16383), "AZAAXFD");
}
