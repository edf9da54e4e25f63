/*
 * Turns a report into A4 pages. buildReportPdf() picks the page's direction, has frameOf() work
 * out the margins and what surrounds the content, and collects blocks: key figures, a section per
 * sheet, notes. A block is a height measured beforehand and a function that draws it at a given
 * top, and drawPages() gets the whole list at the end. The height and the drawing of a block
 * therefore have to follow the same sums, and the drawing functions copy what they use, as they
 * outlive the function that made them.
 */
#include "features/exports/report_pdf.h"
#include "core/money/money.h"
#include "features/exports/pdf_pages.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>

namespace {

constexpr QRgb green = 0x089949, deepGreen = 0x067a3a, muted = 0x6b7280, grey = 0xe5e7eb, tint = 0xe8f5ee, white = 0xffffff;
constexpr double side = 32, pageTop = 28, pageBottom = 24, footer = 30.6;

// Typographic signs as people type them, so that they are found.
QString plain(QString text)
{
    static const std::pair<QString, QString> signs[]{{"–", "-"}, {"—", "-"}, {"−", "-"}, {"‘", "'"}, {"’", "'"}, {"“", "\""}, {"”", "\""},
                                                     {"•", "·"}, {"…", "..."}, {"→", ">"}};
    for (const auto &[sign, typed] : signs)
        text.replace(sign, typed);
    return text;
}

// Lines below each other, each with the space above it.
struct Line {
    QString text;
    PdfStyle style;
    double above = 0;
};
using Lines = QList<Line>;

// Adds up the same steps as write() takes, with the same wrapping width. A change to the spacing
// in one has to be made in the other, or blocks overlap or leave gaps.
double heightOf(PdfPaper &paper, const Lines &lines, double width)
{
    double height = 0;
    for (const Line &line : lines)
        height += line.above + paper.heightOf(line.text, line.style, width);
    return height;
}

double widthOf(PdfPaper &paper, const Lines &lines)
{
    double width = 0;
    for (const Line &line : lines)
        width = std::max(width, paper.sizeOf(line.text, line.style).width());
    return width + 2;                        // else the longest might wrap, by the space behind its last letter
}

// The position is a copy that moves down line by line, so the caller's point stays as it was.
void write(PdfPaper &paper, const Lines &lines, QPointF at, double width)
{
    for (const Line &line : lines) {
        at.ry() += line.above;
        paper.write(line.text, line.style, at, width);
        at.ry() += paper.heightOf(line.text, line.style, width);
    }
}

PdfBlock block(PdfPaper &paper, const Line &line, double below = 0)
{
    const double width = paper.page().width() - 2 * side;
    // The space below counts in the height alone; nothing is drawn there. The line is captured by
    // value because the drawing runs after this call has returned.
    return {heightOf(paper, {line}, width) + below, [=](PdfPaper &paper, double top) { write(paper, {line}, {side, top}, width); }};
}

// Texts of different looks on one line.
void writeRow(PdfPaper &paper, const Lines &texts, QPointF at)
{
    // Each text gets just its own measured width and the next one starts where it ends. Nothing
    // wraps or is held to the page here, so the caller has to keep the row short.
    for (const Line &part : texts) {
        const double width = paper.sizeOf(part.text, part.style).width();
        paper.write(part.text, part.style, at, width);
        at.rx() += width;
    }
}

void drawLogo(PdfPaper &paper, QPointF at)
{
    paper.fill({at, QSizeF(14, 14)}, green, 14 * 3 / 26.0);
    paper.fill({at + QPointF(3.5, 3.5), QSizeF(7, 1.9)}, white);
    paper.fill({at + QPointF(6, 5.3), QSizeF(2, 5.4)}, white);
}

void drawFooter(PdfPaper &paper, const QString &site, int page, int pages)
{
    const PdfStyle quiet{.size = 8, .colour = muted};
    // The 14 points of the logo row stand on pageBottom. With the 6.6 up to the grey rule and 10
    // points of air above that, they make the 30.6 of the footer constant, which frameOf() adds to
    // the bottom margin; change them together.
    const double width = paper.page().width() - 2 * side, top = paper.page().height() - pageBottom - 14;
    // Centres the small text on the height of the logo.
    const double textTop = top + (14 - paper.sizeOf(QStringLiteral("Page"), quiet).height()) / 2;
    paper.fill({side, top - 6.6, width, 0.6}, grey);
    drawLogo(paper, {side, top});
    writeRow(paper, {{QStringLiteral("Made with "), quiet}, {QStringLiteral("Tillora"), {.size = 8, .colour = deepGreen, .bold = true}},
                     {QStringLiteral("  ·  ") + site, quiet}}, {side + 20, textTop});
    paper.write(QStringLiteral("Page %1 of %2").arg(page).arg(pages), {.size = 8, .colour = muted, .right = true}, {side, textTop}, width);
}

PdfFrame frameOf(PdfPaper &paper, const ReportDoc &doc, const ExportContext &context)
{
    const QString name = plain(context.restaurant), kind = plain(infoOf(doc.kind).title), period = plain(context.period());
    Lines left{{name, {.size = 18, .bold = true}}};
    // Joins the lines of an address with commas and takes in a comma that is already there, so
    // "A,\nB" and "A\nB" both become "A, B". Trimming comes first, or a line break at the end
    // would leave a comma behind.
    static const QRegularExpression lineEnd(QStringLiteral(",?\\s*\\n\\s*"));
    if (const QString address = plain(context.address).trimmed().replace(lineEnd, QStringLiteral(", ")); !address.isEmpty())
        left.append({address, {.size = 8.5, .colour = muted, .lines = 2}, 2});
    QStringList ids;
    if (!context.gstin.isEmpty())
        ids << "GSTIN " + context.gstin;
    if (!context.fssai.isEmpty())
        ids << "FSSAI " + context.fssai;
    if (!context.phone.isEmpty())
        ids << context.phone;
    if (!ids.isEmpty())
        left.append({plain(ids.join(QStringLiteral("  ·  "))), {.size = 8.5, .colour = muted, .lines = 2}, 2});
    const Lines right{{kind.toUpper(), {.size = 13, .colour = green, .bold = true, .right = true, .spacing = 0.6}},
                      {period, {.size = 10, .bold = true, .right = true}, 3},
                      {"Generated " + context.generatedText(), {.size = 7.5, .colour = muted, .right = true}, 2}};
    // The right side gets the width of its longest line, and the left side what remains after a
    // gap of 16. The left texts wrap in that rest, so its width has to be known before the heights
    // are measured.
    const double width = paper.page().width() - 2 * side, rightWidth = widthOf(paper, right), leftWidth = width - rightWidth - 16;
    const double height = std::max(heightOf(paper, left, leftWidth), heightOf(paper, right, rightWidth));

    const PdfStyle small{.size = 9, .colour = muted, .lines = 1}, smallBold{.size = 9, .bold = true, .lines = 1};
    const double lineHeight = paper.sizeOf(name, smallBold).height();
    // The first page starts below the taller side of the heading, then 12 points, the green rule
    // of 1.5 and 16 more. Later pages have one small line and a thin rule instead, and laterTop
    // repeats the offsets that the drawing below uses for them.
    return {.margins = {side, pageTop + height + 12 + 1.5 + 16, side, pageBottom + footer},
            .laterTop = pageTop + lineHeight + 6 + 0.6 + 10,
            .draw = [=, site = context.site](PdfPaper &paper, int page, int pages) {
                paper.fill({0, 0, paper.page().width(), 5}, green);
                if (page == 1) {
                    write(paper, left, {side, pageTop}, leftWidth);
                    write(paper, right, {side + width - rightWidth, pageTop}, rightWidth);
                    paper.fill({side, pageTop + height + 12, width, 1.5}, green);
                } else {
                    // A long name gets at most half of the line, so that the report and its period
                    // keep the other half.
                    const double nameWidth = std::min(paper.sizeOf(name, smallBold).width(), width / 2);
                    paper.write(name, smallBold, {side, pageTop}, nameWidth);
                    paper.write(QStringLiteral("  ·  %1  ·  %2").arg(kind, period), small, {side + nameWidth, pageTop}, width - nameWidth);
                    paper.fill({side, pageTop + lineHeight + 6, width, 0.6}, grey);
                }
                drawFooter(paper, site, page, pages);
            }};
}

// The key figures: tiles beside each other, as many in a row as there is room for.
QList<PdfBlock> highlights(PdfPaper &paper, const QList<std::pair<QString, QString>> &figures)
{
    constexpr double tile = 118, gap = 8, room = tile - 16;
    const PdfStyle labels{.size = 7.5, .colour = muted, .lines = 1};
    // A row of n tiles has n - 1 gaps, so one gap is added to the width before dividing. Upright
    // A4 has 531.28 points between its sides: 539.28 / 126 gives 4 tiles; on its side it gives 6.
    const qsizetype inRow = qsizetype((paper.page().width() - 2 * side + gap) / (tile + gap));
    QList<PdfBlock> rows;
    for (qsizetype first = 0; first < figures.size(); first += inRow) {
        QList<Lines> tiles;
        double height = 38;
        for (const auto &[label, value] : figures.mid(first, inRow)) {
            PdfStyle values{.size = 12, .bold = true};
            // Shrinks the type in proportion when a value is wider than its tile: one of 204
            // points in a room of 102 gets 0.98 * 102 / 204 = 0.49 of the size, 5.88 instead of
            // 12. The 2% keep it clear of the edge.
            values.size *= std::min(1.0, 0.98 * room / paper.sizeOf(plain(value), values).width());   // an amount is never cut
            tiles.append({{plain(label), labels}, {plain(value), values, 3}});
            // The tallest tile sets the height of its row, with 38 as the least. The 14 are 7
            // points of padding above and below the text, which is why the drawing starts at top +
            // 7.
            height = std::max(height, heightOf(paper, tiles.last(), room) + 14);
        }
        rows.append({height + gap, [=](PdfPaper &paper, double top) {
            double x = side;
            for (const Lines &lines : tiles) {
                paper.fill({x, top, tile, height}, tint, 5);
                paper.fill({x, top + (height - 38) / 2, 2.5, 38}, green);
                write(paper, lines, {x + 8, top + 7}, room);
                x += tile + gap;
            }
        }});
    }
    // Takes the gap between rows off the last one and leaves 6 points before what follows.
    if (!rows.isEmpty())
        rows.last().height += 6 - gap;
    return rows;
}

QString cellText(const XlsxCell &cell, std::optional<XlsxFormat> format)
{
    if (const auto *text = std::get_if<QString>(&cell))
        return plain(*text);
    const auto *whole = std::get_if<qint64>(&cell);
    const auto *real = std::get_if<double>(&cell);
    // A cell with neither text nor a number is left blank, not shown as zero.
    if (!whole && !real)
        return {};
    const double number = whole ? double(*whole) : *real;
    // Without a format from the sheet, a whole number is a count and a real one is money. Columns
    // with other real numbers, such as quantities or rates, have to name their format, or they
    // appear as amounts.
    switch (format.value_or(whole ? XlsxFormat::Count : XlsxFormat::Money)) {
    case XlsxFormat::General: return numberText(number);
    case XlsxFormat::Money: {
        // Rounds to whole paise before looking for a fraction, as 0.1 and its like are not exact
        // in a double. 12.0 becomes 1200 paise and gets ".00" added, 12.5 becomes 1250 and does
        // not.
        const qint64 paise = std::llround(number * 100);
        return inr(paise, {}) + (paise % 100 ? QString() : QStringLiteral(".00"));
    }
    // inr() takes paise, so a count is multiplied by 100 to come out as the same number.
    case XlsxFormat::Count: return inr(std::llround(number) * 100, {});
    case XlsxFormat::Percent: return QString::number(number, 'f', 1) + '%';
    }
    return {};
}

QStringList rowTexts(const XlsxSheet &sheet, const XlsxRow &row)
{
    QStringList texts;
    for (qsizetype i = 0; i < sheet.columns.size(); ++i) {
        const auto format = sheet.formats.constFind(i);
        // A row shorter than the heading is filled up with empty texts, so each row has one text
        // per column.
        texts << (i < row.size() ? cellText(row[i], format == sheet.formats.cend() ? std::nullopt : std::optional(*format)) : QString());
    }
    return texts;
}

// Its first value says what a column holds.
bool holdsNumbers(const XlsxSheet &sheet, qsizetype column)
{
    for (const XlsxRow &row : sheet.rows) {
        // Blank cells at the top are passed over; a column with no values at all counts as text.
        if (column < row.size() && row[column].index() != 0)
            return !std::holds_alternative<QString>(row[column]);
    }
    return false;
}

double averageLength(const XlsxSheet &sheet, qsizetype column)
{
    double letters = 0, texts = 0;
    for (const XlsxRow &row : sheet.rows) {
        // Blank cells and numbers don't count, so a column that is seldom filled is still judged
        // by the texts it has.
        if (const auto *text = column < row.size() ? std::get_if<QString>(&row[column]) : nullptr) {
            letters += double(text->size());
            ++texts;
        }
    }
    return texts ? letters / texts : 0;
}

PdfTable tableOf(const XlsxSheet &sheet)
{
    const qsizetype columns = sheet.columns.size();
    // More columns get smaller type: 8.4 for up to 7, 7.4 for 8 to 10, and 6.8 beyond that.
    PdfTable table{.textSize = columns <= 7 ? 8.4 : columns <= 10 ? 7.4 : 6.8};
    for (qsizetype i = 0; i < columns; ++i) {
        table.columns << plain(sheet.columns[i]);
        if (holdsNumbers(sheet, i))
            table.right << i;
        else if (averageLength(sheet, i) > 12)
            table.wide << i;
    }
    // With no long texts, the first column is marked as wide, unless it holds numbers.
    if (table.wide.isEmpty() && !table.right.contains(0))
        table.wide << 0;
    for (const XlsxRow &row : sheet.rows)
        table.rows << rowTexts(sheet, row);
    if (sheet.totals)
        table.totals = rowTexts(sheet, *sheet.totals);
    return table;
}

QList<PdfBlock> section(PdfPaper &paper, const XlsxSheet &sheet, const PdfFrame &frame)
{
    if (sheet.columns.isEmpty())
        return {};
    const PdfStyle name{.size = 11, .bold = true}, count{.size = 7.5, .colour = muted};
    // Measured here and captured, since the block's height has to be known before its drawing
    // runs.
    const double height = paper.sizeOf(plain(sheet.name), name).height(), countHeight = paper.sizeOf(QStringLiteral("rows"), count).height();
    const qsizetype rows = sheet.rows.size();
    QList<PdfBlock> blocks{{12 + height + 6, [=, title = plain(sheet.name)](PdfPaper &paper, double top) {
        paper.fill({side, top + 12 + (height - 11) / 2, 3, 11}, green);
        writeRow(paper, {{title, name}}, {side + 9, top + 12});
        if (rows > 0)
            writeRow(paper, {{QStringLiteral("%1 row%2").arg(rows).arg(rows == 1 ? "" : "s"), count}},
                     {side + 15 + paper.sizeOf(title, name).width(), top + 12 + (height - countHeight) / 2});
    }}};
    // A sheet without rows keeps its heading and says so in a line, in place of a table with
    // nothing but column names.
    return blocks << (rows > 0 ? tableBlocks(paper, tableOf(sheet), frame)
                               : QList{block(paper, {QStringLiteral("None in this period."), {.size = 8.5, .colour = muted}})});
}

}

QByteArray buildReportPdf(const ReportDoc &doc, const ExportContext &context)
{
    const QSizeF a4(595.28, 841.89);
    const QString kind = infoOf(doc.kind).title;
    // One sheet with more than 7 columns turns all pages on their side, as the paper has a single
    // size. It has to be settled first, because the frame and the blocks measure against that
    // page.
    const bool wide = std::ranges::any_of(doc.sheets, [](const XlsxSheet &sheet) { return sheet.columns.size() > 7; });
    PdfPaper paper(wide ? a4.transposed() : a4, {.title = context.restaurant + " · " + kind + " · " + context.period(), .author = context.restaurant, .subject = kind});
    const PdfFrame frame = frameOf(paper, doc, context);
    QList<PdfBlock> blocks = highlights(paper, doc.headline);
    for (const XlsxSheet &sheet : doc.sheets)
        blocks << section(paper, sheet, frame);
    if (doc.isEmpty())
        blocks << block(paper, {QStringLiteral("Nothing to show for this period."), {.size = 11, .colour = muted}, 24}, 24);
    // A bare height without a drawing, as space before the notes.
    if (!doc.notes.isEmpty())
        blocks << PdfBlock{14};
    for (const QString &note : doc.notes)
        blocks << block(paper, {plain(note), {.size = 7.5, .colour = muted}}, 3);
    drawPages(paper, blocks, frame);
    return paper.finish();
}
