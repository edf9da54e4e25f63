/*
 * Turns a slip into one growing run of ESC/POS bytes. The printing methods fit their text to the
 * line, and all output ends in put(), line() or dots(), or goes straight onto m_bytes. Text that
 * needs a picture goes through image() to the TextImages, if there are any. Bold, alignment and
 * size are sent to the printer and also remembered here, because line widths and drawn pictures
 * depend on them. So a style must be set before the text that it is for.
 */
#include "features/printing/escpos.h"
#include "core/qr_code.h"
#include "features/printing/slip_text.h"
#include "features/printing/text_images.h"
#include <algorithm>

namespace {

constexpr int esc = 0x1B, gs = 0x1D, lineFeed = 0x0A;
constexpr int dotsPerCharacter = 12;
// Together 48 characters: the name, then up to three figures.
constexpr std::array columnWidths{20, 6, 10, 12};

int low(qsizetype number) { return int(number & 0xFF); }
int high(qsizetype number) { return int(number >> 8 & 0xFF); }

}

EscPos::EscPos(const SlipPaper &paper, TextImages *images) : m_paper(paper), m_images(images)
{
    // The reset comes first, since it would undo the code page and the line spacing that follow
    // it.
    constexpr int lineDots = 26;
    put({esc, '@', esc, 't', 0, esc, '3', lineDots});
}

void EscPos::put(std::initializer_list<int> bytes)
{
    for (const int byte : bytes)
        m_bytes += char(byte);
}

void EscPos::line(const QString &text)
{
    m_bytes += text.toLatin1();
    put({lineFeed});
}

void EscPos::lines(const QStringList &texts)
{
    for (const QString &text : texts)
        line(text);
}

void EscPos::dots(const Raster &picture, int blankRows)
{
    // The header counts the blank rows too. It must match the bytes that follow, or the printer
    // would take the next commands for dots. With 72 bytes a row, 100 rows and 24 blank ones it
    // announces 124 rows, and 8928 bytes follow.
    const int width = picture.rowBytes(), height = picture.height + blankRows;
    put({gs, 'v', '0', 0, low(width), high(width), low(height), high(height)});
    m_bytes += picture.bits;
    m_bytes += QByteArray(qsizetype(blankRows) * width, '\0');
}

// Prints as a picture what needs to be one. False when it doesn't, or can't be drawn.
bool EscPos::image(const QString &text)
{
    if (!m_images || !needsImage(text))
        return false;
    // Leading blanks become an indent in dots: three blanks at single width are 36. Half a line is
    // the most, which leaves the text some width.
    const auto start = std::ranges::find_if_not(text, [](QChar letter) { return letter.isSpace(); });
    const qsizetype blanks = start - text.begin();
    const Raster picture = m_images->draw({
        .text = text.mid(blanks).replace(QLatin1String("\r\n"), QLatin1String("\n")),
        .bold = m_bold,
        .centred = m_align == Align::Center,
        .scale = double(std::max(m_size.width, m_size.height)),
        .indent = int(std::min<qsizetype>(blanks, lineChars() / 2)) * dotsPerCharacter * m_size.width,
        .width = m_paper.dots(),
    });
    if (!picture.isNull())
        dots(picture);
    return !picture.isNull();
}

void EscPos::text(const QString &text)
{
    if (!image(text))
        lines(m_align == Align::Center ? wrapEvenly(ascii(text), lineChars()) : wrap(ascii(text), lineChars()));
}

void EscPos::pair(const QString &left, QString right)
{
    if (needsImage(right) || right.size() > lineChars()) {   // a name, not an amount
        text(left);
        return text(right);
    }
    constexpr int narrowest = 7;   // a long text in less room would become a column of snippets
    right = ascii(right);
    const QString plain = ascii(left);
    // On a line of 32, "120.00" leaves 25: the last line of the left text is padded to 26, and the
    // amount ends at 32. An amount as long as the line leaves -1, so both get lines of their own.
    const qsizetype room = lineChars() - right.size() - 1;
    // When this is true the left text is already on the slip, and only the amount remains.
    if (image(left)) {
        line(right.rightJustified(lineChars()));
    } else if (room > narrowest || plain.size() <= room) {
        QStringList beside = wrap(plain, room);
        beside.last() = beside.last().leftJustified(room + 1) + right;
        lines(beside);
    } else {
        lines(wrap(plain, lineChars()));
        line(right.rightJustified(lineChars()));
    }
}

// The name wraps within its own column, with the figures beside its first line. If something
// doesn't fit, the name takes the whole width and the figures follow below, at the right. There
// must be at least a name.
void EscPos::columns(const QStringList &cells)
{
    QStringList figures;
    bool fits = !m_images || !needsImage(cells.first());
    // A figure must be shorter than its column, or it would touch its neighbour: six characters in
    // the column of 6 send the whole row to the second form. Cells after the fourth are left out.
    for (qsizetype i = 1; i < std::min<qsizetype>(cells.size(), columnWidths.size()); ++i) {
        figures << ascii(cells[i]);
        fits &= figures.last().size() < columnWidths[i];
    }
    QString row;
    if (fits) {
        QStringList names = wrap(ascii(cells.first()), columnWidths[0]);
        for (qsizetype i = 0; i < figures.size(); ++i)
            row += figures[i].rightJustified(columnWidths[i + 1]);
        names.first() = names.first().leftJustified(columnWidths[0]) + row;
        return lines(names);
    }
    text(cells.first());
    // A long figure widens its column, so that one blank stays before it.
    for (qsizetype i = 0; i < figures.size(); ++i)
        row += figures[i].rightJustified(std::max<qsizetype>(columnWidths[i + 1], figures[i].size() + 1));
    for (const QString &part : wrap(row.trimmed(), lineChars()))
        line(part.rightJustified(lineChars()));
}

void EscPos::rule(QChar character)
{
    line(QString(lineChars(), character));
}

// Ends at normal size, not bold and left-aligned, whatever was set before the call.
void EscPos::title(const QString &text, Size size)
{
    align(Align::Center);
    bold(true);
    this->size(size);
    this->text(text);
    this->size({});
    bold(false);
    align(Align::Left);
}

void EscPos::banner(const QString &text, const QStringList &lines, bool inverted, QChar ruleCharacter)
{
    rule(ruleCharacter);
    align(Align::Center);
    bold(true);
    size({2, 2});
    if (inverted)
        reverse(true);
    // One blank on each side widens the inverted bar where the doubled line has room: of 24
    // characters, a text of 22 gets them and one of 23 doesn't.
    this->text(inverted && text.size() + 2 <= lineChars() ? ' ' + text + ' ' : text);
    if (inverted)
        reverse(false);
    size({});
    for (const QString &line : lines)
        this->text(line);
    bold(false);
    align(Align::Left);
    rule(ruleCharacter);
}

void EscPos::cancelled(const QStringList &lines)
{
    banner(QStringLiteral("***CANCELLED***"), lines, false, u'X');
}

// The scale comes from the caller and not from size(), but the weight comes from bold(). On false
// nothing has been added, so the caller can still print the text another way.
bool EscPos::smooth(const QString &text, const QString &prefix, double scale, int prefixWidth)
{
    if (!m_images)
        return false;
    const QString unixLines = QString(text).replace(QLatin1String("\r\n"), QLatin1String("\n"));
    const Raster picture = m_images->draw({.text = unixLines, .prefix = prefix, .prefixWidth = prefixWidth, .bold = m_bold, .scale = scale,
                                           .width = m_paper.dots()});
    if (!picture.isNull())
        dots(picture);
    return !picture.isNull();
}

void EscPos::bold(bool on)
{
    m_bold = on;
    put({esc, 'E', on});
}

void EscPos::align(Align align)
{
    m_align = align;
    put({esc, 'a', int(align)});
}

void EscPos::size(Size size)
{
    // One byte holds both, with the width in its upper half: {2, 2} gives 17 and {3, 3} gives 34.
    // The lower limit also keeps lineChars() from dividing by zero.
    m_size = {std::clamp(size.width, 1, 8), std::clamp(size.height, 1, 8)};
    put({gs, '!', (m_size.width - 1) * 16 + m_size.height - 1});
}

void EscPos::reverse(bool on)
{
    put({gs, 'B', on});
}

void EscPos::feed(int lines)
{
    put({esc, 'd', std::clamp(lines, 0, 255)});
}

void EscPos::cut()
{
    constexpr int linesToTheTearBar = 7;
    // Without a cutter, feeding alone must bring the last line past the tear bar. The cut command
    // feeds up to the blade by itself.
    feed(m_paper.autoCut ? 1 : linesToTheTearBar);
    if (m_paper.autoCut)
        put({gs, 'V', 'B', 0});
}

void EscPos::raster(const Raster &logo)
{
    align(Align::Center);
    dots(logo, 24);
    align(Align::Left);
}

void EscPos::qr(const QByteArray &text)
{
    constexpr int moduleDots = 6;
    const int most = m_paper.mm > 58 ? 624 : 251;   // bytes; printers leave out a code that is wider than the paper
    if (text.size() > most)
        return rasterQr(text);
    // The three bytes between the length and the text count too: 300 bytes of text give 303, sent
    // low byte first as 47 and 1.
    const qsizetype length = text.size() + 3;
    align(Align::Center);
    put({gs, '(', 'k', 4, 0, '1', 'A', '2', 0});
    put({gs, '(', 'k', 3, 0, '1', 'C', moduleDots});
    put({gs, '(', 'k', 3, 0, '1', 'E', '1'});
    // The code is stored first, and only the last command prints it.
    put({gs, '(', 'k', low(length), high(length), '1', 'P', '0'});
    m_bytes += text;
    put({gs, '(', 'k', 3, 0, '1', 'Q', '0'});
    put({lineFeed});
    align(Align::Left);
}

void EscPos::rasterQr(const QByteArray &text)
{
    const QrCode code = QrCode::of(text);
    if (code.side == 0)
        return;
    constexpr int finest = 3;   // dots a module, or phones can't read it
    const int modules = code.side + 2 * QrCode::quietZone, room = m_paper.mm > 58 ? 256 : 192;
    // As large as the room allows, but at least 3 dots while the paper is wide enough. On wide
    // paper 40 modules get 256 / 40 = 6 dots; 100 modules would get 2, and get 3 if the paper has
    // 300 dots.
    const int scale = std::clamp(std::max(room / modules, std::min(finest, m_paper.dots() / modules)), 1, 12);
    Raster picture = Raster::blank(modules * scale, modules * scale);
    // Covers the code alone; the shift by the quiet zone leaves a white margin on all sides.
    for (int y = 0; y < code.side * scale; ++y) {
        for (int x = 0; x < code.side * scale; ++x) {
            if (code.isDark(x / scale, y / scale))
                picture.blacken(x + QrCode::quietZone * scale, y + QrCode::quietZone * scale);
        }
    }
    align(Align::Center);
    dots(picture);
    align(Align::Left);
}

QByteArray EscPos::drawerKick(int pin)
{
    // Any pin but 5 means pin 2. Its byte is added as a char, because a zero at the start of the
    // text after it would end that text at once.
    return QByteArray("\x1B@\x1Bp", 4) + (pin == 5 ? '\x01' : '\x00') + "\x19\xFA";
}
