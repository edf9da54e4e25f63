/*
 * Builds an .xlsx workbook, a zip of XML parts that refer to each other. buildXlsx() makes the
 * sheets' names fit, writes the parts that list and link the others, and has one SheetWriter per
 * sheet write the cells. A writer measures the columns when it is made, because their widths stand
 * before the rows, and numbers the rows as it goes. Much hangs on places that must agree:
 * headRowOf() with writeRows(), Style with the list of cell formats, and the ids of relations with
 * the order of sheets.
 */
#include "core/sheets/write_xlsx.h"
#include "core/sheets/zip_file.h"
#include "core/xml_text.h"
#include <QDateTime>
#include <QLocale>
#include <QRegularExpression>
#include <QSet>
#include <QUrl>
#include <cmath>

namespace {

constexpr auto declaration = R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)";
// The namespace of "r:id" in the workbook and, with a slash and a kind after it, the type of a
// relation.
constexpr auto relationsOf = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";

// Places in the list of cell formats below.
enum Style { Body = 0, Head = 2, Money = 3, Count = 4, Title = 5, Subtitle = 6, Total = 7, MoneyTotal = 8, CountTotal = 9, Footer = 10, Percent = 11, PercentTotal = 12 };

// Style counts the "xf" elements of cellXfs from 0, so a new one goes at the end, and the count
// goes up with it. Fonts, fills and borders are also named by their place; spreadsheet programs
// keep the first two fills for themselves, so colours begin at 2. Format 165 has its percent sign
// in quotes and doesn't multiply: 12.5 shows as 12.5%, not as 1250.0%.
constexpr auto styles = R"(<styleSheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">)"
    R"(<numFmts count="2"><numFmt numFmtId="164" formatCode="#,##0.00;[Red]-#,##0.00"/><numFmt numFmtId="165" formatCode="0.0&quot;%&quot;"/></numFmts>)"
    R"(<fonts count="6"><font><sz val="11"/><name val="Calibri"/></font>)"
    R"(<font><b/><sz val="11"/><name val="Calibri"/></font>)"
    R"(<font><b/><sz val="11"/><color rgb="FFFFFFFF"/><name val="Calibri"/></font>)"
    R"(<font><b/><sz val="16"/><color rgb="FF089949"/><name val="Calibri"/></font>)"
    R"(<font><sz val="10"/><color rgb="FF6B7280"/><name val="Calibri"/></font>)"
    R"(<font><i/><sz val="9"/><color rgb="FF6B7280"/><name val="Calibri"/></font></fonts>)"
    R"(<fills count="4"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill>)"
    R"(<fill><patternFill patternType="solid"><fgColor rgb="FF089949"/><bgColor indexed="64"/></patternFill></fill>)"
    R"(<fill><patternFill patternType="solid"><fgColor rgb="FFE8F5EE"/><bgColor indexed="64"/></patternFill></fill></fills>)"
    R"(<borders count="3"><border><left/><right/><top/><bottom/><diagonal/></border>)"
    R"(<border><left/><right/><top/><bottom style="thin"><color rgb="FF067A3A"/></bottom><diagonal/></border>)"
    R"(<border><left/><right/><top style="thin"><color rgb="FF089949"/></top><bottom style="thin"><color rgb="FF089949"/></bottom><diagonal/></border></borders>)"
    R"(<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>)"
    R"(<cellXfs count="13"><xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>)"
    R"(<xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/>)"
    R"(<xf numFmtId="0" fontId="2" fillId="2" borderId="1" xfId="0" applyFont="1" applyFill="1" applyBorder="1" applyAlignment="1"><alignment vertical="center" wrapText="1"/></xf>)"
    R"(<xf numFmtId="164" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
    R"(<xf numFmtId="3" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
    R"(<xf numFmtId="0" fontId="3" fillId="0" borderId="0" xfId="0" applyFont="1"/>)"
    R"(<xf numFmtId="0" fontId="4" fillId="0" borderId="0" xfId="0" applyFont="1"/>)"
    R"(<xf numFmtId="0" fontId="1" fillId="3" borderId="2" xfId="0" applyFont="1" applyFill="1" applyBorder="1"/>)"
    R"(<xf numFmtId="164" fontId="1" fillId="3" borderId="2" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1" applyBorder="1"/>)"
    R"(<xf numFmtId="3" fontId="1" fillId="3" borderId="2" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1" applyBorder="1"/>)"
    R"(<xf numFmtId="0" fontId="5" fillId="0" borderId="0" xfId="0" applyFont="1"/>)"
    R"(<xf numFmtId="165" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
    R"(<xf numFmtId="165" fontId="1" fillId="3" borderId="2" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1" applyBorder="1"/></cellXfs>)"
    R"(<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles></styleSheet>)";

// Spreadsheet programs refuse a file in which two sheets have one name, or one has none.
QStringList sheetNames(const QList<XlsxSheet> &sheets)
{
    // Excel takes none of these characters in a sheet's name, and no apostrophe at either end.
    static const QRegularExpression unfit(QStringLiteral(R"([\[\]:*?/\\])")), ends(QStringLiteral(R"(^[\s']+|[\s']+\z)"));
    constexpr qsizetype longest = 31;
    QStringList names;
    QSet<QString> taken;
    for (const XlsxSheet &sheet : sheets) {
        // Shortens the name and never the ending, so that both fit into 31 letters: " (2)" leaves
        // 27 for the name. The ends are cleared once more, as the cut may fall right behind a
        // space.
        const auto cut = [](const QString &name, const QString &ending) {
            return QString(name.left(longest - ending.size())).remove(ends) + ending;
        };
        QString wanted = QString(sheet.name).replace(unfit, QStringLiteral(" ")).remove(ends);
        // Named by its position, so the third sheet becomes "Sheet 3".
        if (wanted.isEmpty())
            wanted = "Sheet " + QString::number(names.size() + 1);
        QString name = cut(wanted, {});
        // Names that differ only in case are the same to spreadsheet programs: after "Sales",
        // "sales" becomes "sales (2)".
        for (int again = 2; taken.contains(name.toLower()); ++again)
            name = cut(wanted, " (" + QString::number(again) + ')');
        taken.insert(name.toLower());
        names.append(name);
    }
    return names;
}

// Joins several lambdas into one visitor for std::visit, which picks the one that fits the cell's
// type.
template <class... Ts>
struct Cases : Ts... {
    using Ts::operator()...;
};

QString textOf(const XlsxCell &cell)
{
    // A double gets the fewest digits that read back as the same value, with a point and without
    // an exponent.
    return std::visit(Cases{[](std::monostate) { return QString(); },
                            [](const QString &text) { return text; },
                            [](qint64 number) { return QString::number(number); },
                            [](double number) { return QString::number(number, 'f', QLocale::FloatingPointShortest); }}, cell);
}

bool isNumber(const XlsxCell &cell)
{
    const double *real = std::get_if<double>(&cell);
    // Infinity and NaN can't stand in a number cell, so they don't count as numbers and
    // writeCell() writes them as text.
    return std::holds_alternative<qint64>(cell) || (real && std::isfinite(*real));
}

double numberOf(const XlsxCell &cell)
{
    // Only for cells that pass isNumber(): std::get throws for a text or an empty cell.
    const qint64 *whole = std::get_if<qint64>(&cell);
    return whole ? double(*whole) : std::get<double>(cell);
}

XlsxRow texts(const QStringList &texts)
{
    return XlsxRow(texts.begin(), texts.end());
}

qsizetype headRowOf(const XlsxSheet &sheet)
{
    // A title or subtitle takes rows 1 and 2 and row 3 stays empty, so the head is in row 4.
    // Either of them alone is enough for that. writeRows() has to keep to it.
    return sheet.title.isEmpty() && sheet.subtitle.isEmpty() ? 1 : 4;
}

class SheetWriter {
public:
    explicit SheetWriter(const XlsxSheet &sheet) : m_sheet(sheet), m_hasTitle(headRowOf(sheet) > 1) { measure(); }

    // Once per writer, since m_row goes on from where it stopped.
    QString write()
    {
        // With the head in row 4 and ten rows of data, the last one is row 14. Totals come below
        // and aren't counted.
        const qsizetype head = headRowOf(m_sheet), lastRow = head + m_sheet.rows.size();
        // The standard fixes the order of the elements in a worksheet, and Excel reports a file as
        // damaged if they stand in another. A new one has to go in its proper place.
        m_xml = QString(declaration) + R"(<worksheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">)"
                R"(<sheetPr><tabColor rgb="FF089949"/><pageSetUpPr fitToPage="1"/></sheetPr>)";
        if (!m_sheet.columns.isEmpty()) {
            // The pane is split below the head: with that in row 4, rows 1 to 4 stay in view and
            // A5 is the first cell that scrolls.
            const QString first = 'A' + QString::number(head + 1);
            m_xml += QString(R"(<sheetViews><sheetView workbookViewId="0"%1><pane ySplit="%2" topLeftCell="%3" activePane="bottomLeft" state="frozen"/>)"
                             R"(<selection pane="bottomLeft" activeCell="%3" sqref="%3"/></sheetView></sheetViews>)")
                         .arg(m_hasTitle ? R"( showGridLines="0")" : "", QString::number(head), first);
        }
        m_xml += R"(<sheetFormatPr defaultRowHeight="15"/>)";    // else LibreOffice cuts off the first row's letters
        writeWidths();
        writeRows();
        // The totals stay out of the range, or they would be sorted and filtered along with the
        // data. workbook() gives the same range a hidden name, so the two have to change together.
        if (!m_sheet.columns.isEmpty() && !m_sheet.rows.isEmpty())
            m_xml += QString(R"(<autoFilter ref="A%1:%2%3"/>)").arg(head).arg(xlsxColumn(m_sheet.columns.size() - 1)).arg(lastRow);
        // All columns go on one page across, and the rows on as many pages as they need; this
        // takes fitToPage from above. From the eighth column on, the page lies on its side.
        m_xml += QString(R"(<printOptions horizontalCentered="1"/><pageMargins left="0.4" right="0.4" top="0.5" bottom="0.6" header="0.3" footer="0.3"/>)"
                         R"(<pageSetup paperSize="9" orientation="%1" fitToWidth="1" fitToHeight="0"/>)")
                     .arg(m_widths.size() <= 7 ? "portrait" : "landscape");
        // In a footer &L and &R begin the left and the right part, &8 is the size of the letters,
        // &K a colour, &P the page and &N how many there are. A bare & would break the XML, hence
        // xmlText().
        m_xml += "<headerFooter><oddFooter>" + xmlText("&L&8&K6B7280Made with Tillora · " + QUrl(TILLORA_SITE).host() + "&R&8&K6B7280Page &P of &N")
               + "</oddFooter></headerFooter></worksheet>";
        return m_xml;
    }

private:
    XlsxFormat formatOf(qsizetype column, const XlsxCell &cell) const
    {
        const XlsxFormat usual = std::holds_alternative<double>(cell) ? XlsxFormat::Money : std::holds_alternative<qint64>(cell) ? XlsxFormat::Count : XlsxFormat::General;
        // The cell's type decides only where its column has no format: a whole 5 shows as 5, but
        // as 5.00 in a Money column.
        return m_sheet.formats.value(column, usual);
    }

    // As wide as it is shown, separators included.
    qsizetype widthOf(qsizetype column, const XlsxCell &cell) const
    {
        const XlsxFormat format = formatOf(column, cell);
        if (format == XlsxFormat::Money && isNumber(cell)) {
            // 1234567.5 becomes "1234567.50", 10 letters. Without the point, two decimals and one
            // digit 6 are left, which makes 2 separators and 12 letters for "1,234,567.50".
            const qsizetype digits = QString::number(std::abs(numberOf(cell)), 'f', 2).size();
            return digits + (digits - 4) / 3 + (numberOf(cell) < 0 ? 1 : 0);
        }
        const qsizetype length = textOf(cell).size();
        if (format == XlsxFormat::Count && std::holds_alternative<qint64>(cell)) {
            // The sign must not count as a digit: -123456 has 6 digits and 1 separator, so 7
            // letters; the sign itself is left to the margin in writeWidths().
            const qsizetype digits = length - (numberOf(cell) < 0 ? 1 : 0);
            return digits + (digits - 1) / 3;
        }
        return length;
    }

    void measure()
    {
        const auto take = [this](const XlsxRow &row, qsizetype extra) {
            m_widths.resize(std::max(m_widths.size(), row.size()));
            for (qsizetype i = 0; i < row.size(); ++i)
                m_widths[i] = std::max(m_widths[i], widthOf(i, row[i]) + extra);
        };
        // The title, subtitle and footer aren't measured. They run on over the empty cells beside
        // them, and would make the first column far too wide.
        take(texts(m_sheet.columns), 2);
        for (const XlsxRow &row : m_sheet.rows)
            take(row, 0);
        take(m_sheet.totals.value_or(XlsxRow()), 1);
    }

    void writeWidths()
    {
        // The standard allows no "cols" without a "col" in it.
        if (m_widths.isEmpty())
            return;
        m_xml += "<cols>";
        // Three more than the longest text, but from 9 to 60: 4 letters give 9, 20 give 23 and 200
        // give 60.
        for (qsizetype i = 0; i < m_widths.size(); ++i)
            m_xml += QString(R"(<col min="%1" max="%1" width="%2" customWidth="1"/>)").arg(i + 1).arg(std::clamp<qsizetype>(m_widths[i] + 3, 9, 60));
        m_xml += "</cols>";
    }

    void writeRows()
    {
        m_xml += "<sheetData>";
        if (m_hasTitle) {
            // Written even if only the subtitle has text, so that the head stays in row 4.
            writeRow({m_sheet.title}, Title, R"( ht="24" customHeight="1")");
            writeRow({m_sheet.subtitle}, Subtitle);
            // Counted but not written: a row that is missing from the XML is an empty one.
            ++m_row;
        }
        if (!m_sheet.columns.isEmpty())
            writeRow(texts(m_sheet.columns), Head, R"( ht="22" customHeight="1")");
        for (const XlsxRow &row : m_sheet.rows)
            writeRow(row, Body);
        if (m_sheet.totals)
            writeRow(*m_sheet.totals, Total);
        if (!m_sheet.footer.isEmpty()) {
            ++m_row;
            writeRow({m_sheet.footer}, Footer);
        }
        m_xml += "</sheetData>";
    }

    void writeRow(const XlsxRow &row, Style style, const char *height = "")
    {
        const bool isWhole = style == Head || style == Total;     // its colour goes on to the table's edge
        // Counted up first, so m_row is the row being written when writeCell() makes names such as
        // "B5" from it.
        m_xml += QString(R"(<row r="%1"%2>)").arg(++m_row).arg(QLatin1String(height));
        // A colour shows only where there is a cell, so a head or totals row that is too short is
        // filled up with empty ones.
        for (qsizetype i = 0, end = isWhole ? std::max(m_widths.size(), row.size()) : row.size(); i < end; ++i)
            writeCell(i, row.value(i), style, isWhole);
        m_xml += "</row>";
    }

    void writeCell(qsizetype column, const XlsxCell &cell, Style style, bool evenEmpty)
    {
        // Texts stand in the cell itself, which saves a part with shared texts. xml:space keeps
        // blanks at their ends, and an empty cell is left out unless it has to carry the row's
        // colour.
        const QString start = R"(<c r=")" + xlsxColumn(column) + QString::number(m_row) + '"', text = textOf(cell);
        const auto styled = [](Style style) { return R"( s=")" + QString::number(style) + '"'; };
        if (isNumber(cell))
            m_xml += start + styled(numberStyle(style, formatOf(column, cell))) + "><v>" + text + "</v></c>";
        else if (!text.isEmpty())
            m_xml += start + R"( t="inlineStr")" + styled(style) + R"(><is><t xml:space="preserve">)" + xmlText(text) + "</t></is></c>";
        else if (evenEmpty)
            m_xml += start + styled(style) + "/>";
    }

    static Style numberStyle(Style row, XlsxFormat format)
    {
        // Only data and totals have styles of their own for numbers; in other rows a number looks
        // like the text around it.
        if (row != Body && row != Total)
            return row;
        const bool isTotal = row == Total;
        switch (format) {
        case XlsxFormat::Money: return isTotal ? MoneyTotal : Money;
        case XlsxFormat::Count: return isTotal ? CountTotal : Count;
        case XlsxFormat::Percent: return isTotal ? PercentTotal : Percent;
        case XlsxFormat::General: break;
        }
        return row;
    }

    // Only a reference: the sheet has to outlive the writer.
    const XlsxSheet &m_sheet;
    const bool m_hasTitle;
    // In letters, for as many columns as the widest of head, data and totals has.
    QList<qsizetype> m_widths;
    qsizetype m_row = 0;
    QString m_xml;
};

// A part without a line of its own here counts as plain XML, and programs don't know it as a sheet
// or as styles. So a new part in buildXlsx() needs one too.
QString contentTypes(qsizetype sheets)
{
    const auto part = [](const QString &path, const char *type) {
        return QString(R"(<Override PartName="/%1" ContentType="application/vnd.openxmlformats-%2+xml"/>)").arg(path, QLatin1String(type));
    };
    QString xml = QString(declaration) + R"(<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">)"
                  R"(<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>)"
                + part("xl/workbook.xml", "officedocument.spreadsheetml.sheet.main") + part("xl/styles.xml", "officedocument.spreadsheetml.styles")
                + part("docProps/core.xml", "package.core-properties") + part("docProps/app.xml", "officedocument.extended-properties");
    for (qsizetype i = 1; i <= sheets; ++i)
        xml += part(QString("xl/worksheets/sheet%1.xml").arg(i), "officedocument.spreadsheetml.worksheet");
    return xml + "</Types>";
}

// Ids follow the order of the list, from rId1 on. workbook() counts on that.
QString relations(const QList<std::pair<QString, QString>> &targets)         // a type and a path each
{
    QString xml = QString(declaration) + R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)";
    for (qsizetype i = 0; i < targets.size(); ++i)
        xml += QString(R"(<Relationship Id="rId%1" Type="%2" Target="%3"/>)").arg(i + 1).arg(targets[i].first, targets[i].second);
    return xml + "</Relationships>";
}

QString coreProperties(const QString &title)
{
    // The time of building goes in, so the same sheets give other bytes each time.
    return QString(declaration) + R"(<cp:coreProperties xmlns:cp="http://schemas.openxmlformats.org/package/2006/metadata/core-properties")"
           R"( xmlns:dc="http://purl.org/dc/elements/1.1/" xmlns:dcterms="http://purl.org/dc/terms/" xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance">)"
         + (title.isEmpty() ? QString() : "<dc:title>" + xmlText(title) + "</dc:title>")
         + R"(<dc:creator>Tillora</dc:creator><dcterms:created xsi:type="dcterms:W3CDTF">)" + QDateTime::currentDateTimeUtc().toString(Qt::ISODate)
         + "</dcterms:created></cp:coreProperties>";
}

QString workbook(const QList<XlsxSheet> &sheets, const QStringList &names)
{
    QString list, defined;
    for (qsizetype i = 0; i < sheets.size(); ++i) {
        // Sheet i has the relation rId(i + 1), because buildXlsx() lists the sheets before
        // anything else.
        list += QString(R"(<sheet name="%1" sheetId="%2" r:id="rId%2"/>)").arg(xmlText(names[i]), QString::number(i + 1));
        if (sheets[i].columns.isEmpty())
            continue;
        const qsizetype head = headRowOf(sheets[i]);
        // An apostrophe in a quoted name is doubled: Joe's becomes 'Joe''s'!. The name is joined
        // to the range only after arg() has filled that in, so a "%1" within a name stays as it
        // is.
        const QString sheet = '\'' + QString(names[i]).replace('\'', QLatin1String("''")) + "'!";
        // Repeats the head on each printed page, as 'Sales'!$4:$4. localSheetId counts from 0,
        // unlike sheetId.
        defined += QString(R"(<definedName name="_xlnm.Print_Titles" localSheetId="%1">%2</definedName>)").arg(i).arg(xmlText(sheet + QString("$%1:$%1").arg(head)));
        // The range of the autoFilter in write(), such as 'Sales'!$A$4:$C$14.
        if (!sheets[i].rows.isEmpty())
            defined += QString(R"(<definedName name="_xlnm._FilterDatabase" localSheetId="%1" hidden="1">%2</definedName>)").arg(i)
                           .arg(xmlText(sheet + QString("$A$%1:$%2$%3").arg(head).arg(xlsxColumn(sheets[i].columns.size() - 1)).arg(head + sheets[i].rows.size())));
    }
    return QString(declaration) + R"(<workbook xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main" xmlns:r=")" + relationsOf + R"("><sheets>)" + list + "</sheets>"
         + (defined.isEmpty() ? QString() : "<definedNames>" + defined + "</definedNames>") + "</workbook>";
}

}

void XlsxSheet::addTotals(const QList<qsizetype> &summed, const QString &label)
{
    qsizetype width = columns.size();
    // Without columns the widest row tells how many cells the totals get.
    for (const XlsxRow &row : rows)
        width = columns.isEmpty() ? std::max(width, row.size()) : width;
    XlsxRow sums(width);
    // Set before the sums, so a sum of the first column takes its place.
    if (width > 0)
        sums[0] = label;
    for (const qsizetype column : summed) {
        // Whole numbers are added up apart, so a column that has only those gets an exact, whole
        // sum and keeps the look of a count.
        qint64 whole = 0;
        double real = 0;
        bool any = false, anyReal = false;
        for (const XlsxRow &row : rows) {
            const XlsxCell cell = row.value(column);
            if (!isNumber(cell))
                continue;
            any = true;
            if (const qint64 *number = std::get_if<qint64>(&cell))
                whole += *number;
            else
                anyReal = true, real += std::get<double>(cell);
        }
        // A column without numbers stays empty and doesn't become 0. Rounding to two decimals
        // removes what doubles add: 0.1 + 0.2 gives 0.3.
        if (any && column < width)
            sums[column] = anyReal ? XlsxCell(std::round((double(whole) + real) * 100) / 100) : XlsxCell(whole);
    }
    totals = sums;
}

XlsxSheet XlsxSheet::pick(const QStringList &names) const
{
    XlsxSheet picked{.name = name, .title = title, .subtitle = subtitle, .footer = footer};
    QList<qsizetype> places;
    for (const QString &column : names) {
        // The order is that of names, and a name that no column has is passed over.
        const qsizetype place = columns.indexOf(column);
        if (place < 0)
            continue;
        // places.size() is the column's new place only until it is appended: if the third column
        // is picked first, its format moves from 2 to 0.
        if (formats.contains(place))
            picked.formats[places.size()] = formats[place];
        places.append(place);
        picked.columns.append(column);
    }
    const auto cut = [&places](const XlsxRow &row) {
        XlsxRow cells;
        for (const qsizetype place : places)
            cells.append(row.value(place));
        return cells;
    };
    for (const XlsxRow &row : rows)
        picked.add(cut(row));
    // Cut like a row and not summed again.
    if (totals)
        picked.totals = cut(*totals);
    return picked;
}

QString xlsxColumn(qsizetype index)
{
    QString letters;
    // There is no letter for zero, so each step takes one off: index 27 becomes 28, 27 % 26 = 1
    // gives "B", 27 / 26 = 1 is left and gives "A", together "AB".
    for (++index; index > 0; index = (index - 1) / 26)
        letters.prepend(QChar(u'A' + char16_t((index - 1) % 26)));
    return letters;
}

QByteArray buildXlsx(const QList<XlsxSheet> &sheets, const QString &title)
{
    const QString office = QString(relationsOf) + '/';
    const QStringList names = sheetNames(sheets);
    QList<std::pair<QString, QString>> parts;
    // These paths count from the folder "xl", where the workbook is. With two sheets the styles
    // get rId3.
    for (qsizetype i = 1; i <= sheets.size(); ++i)
        parts.append({office + "worksheet", QString("worksheets/sheet%1.xml").arg(i)});
    parts.append({office + "styles", "styles.xml"});
    QList<ZipPart> files{
        {"[Content_Types].xml", contentTypes(sheets.size()).toUtf8()},
        {"_rels/.rels", relations({{office + "officeDocument", "xl/workbook.xml"},
                                   {"http://schemas.openxmlformats.org/package/2006/relationships/metadata/core-properties", "docProps/core.xml"},
                                   {office + "extended-properties", "docProps/app.xml"}}).toUtf8()},
        {"docProps/core.xml", coreProperties(title).toUtf8()},
        {"docProps/app.xml", QByteArray(declaration) + R"(<Properties xmlns="http://schemas.openxmlformats.org/officeDocument/2006/extended-properties"><Application>Tillora</Application><Company>Tillora</Company></Properties>)"},
        {"xl/workbook.xml", workbook(sheets, names).toUtf8()},
        {"xl/_rels/workbook.xml.rels", relations(parts).toUtf8()},
        {"xl/styles.xml", QByteArray(declaration) + styles},
    };
    // The same numbers as in parts and contentTypes(), or the workbook would point to a sheet that
    // isn't there.
    for (qsizetype i = 0; i < sheets.size(); ++i)
        files.append({QString("xl/worksheets/sheet%1.xml").arg(i + 1), SheetWriter(sheets[i]).write().toUtf8()});
    return zipOf(files);
}
