/*
 * Draws text that the printer's own letters can't show and turns it into black and white dots.
 * TextImages::draw looks in a cache first and otherwise calls drawn(), which lays out prefix and
 * text as Paragraphs, paints them on a transparent image, trims it and converts it with dotsOf.
 * Black ink on a transparent ground means that the alpha of a dot tells how dark it is. The cache
 * is shared by threads and guarded by m_mutex.
 */
#include "features/printing/text_images.h"
#include <QFont>
#include <QImage>
#include <QPainter>
#include <QTextLayout>
#include <algorithm>
#include <cmath>

namespace {

constexpr int letterSize = 26;          // dots
constexpr double lineHeight = 1.15;     // of the letter size
constexpr int narrowest = 48;           // dots that an indent leaves
// So wide that text breaks at its line feeds alone, for measuring.
constexpr int anyWidth = 1 << 20;
constexpr int faintestBlack = 110;      // of 255

QFont fontFor(bool bold, double scale)
{
    QFont font(QStringLiteral("Noto Sans"));   // its figures are all equally wide; other scripts follow from its family
    font.setPixelSize(qRound(letterSize * scale));
    font.setBold(bold);
    font.setStyleStrategy(QFont::StyleStrategy(QFont::PreferAntialias | QFont::NoSubpixelAntialias));
    return font;
}

// Text laid out in lines of the given width.
class Paragraph {
public:
    // Line feeds become line separators, as QTextLayout handles a single paragraph and breaks at
    // these.
    Paragraph(const QString &text, const QFont &font, int width, bool centred) : m_layout(QString(text).replace(u'\n', QChar::LineSeparator), font)
    {
        QTextOption option(centred ? Qt::AlignHCenter : Qt::AlignLeft);
        option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        option.setFlags(QTextOption::IncludeTrailingSpaces);   // between a quantity and its dish
        m_layout.setTextOption(option);
        m_layout.beginLayout();
        for (QTextLine line = m_layout.createLine(); line.isValid(); line = m_layout.createLine()) {
            line.setLineWidth(width);
            // Rows are equally high whatever font a script falls back to: at 26 dots, 26 * 1.15 =
            // 29.9. The ascent's share of the line decides where the baseline lies in the row.
            const double rowHeight = lineHeight * font.pixelSize(), above = line.ascent() / (line.ascent() + line.descent()) * rowHeight;
            line.setPosition({0, m_height + above - line.ascent()});
            m_height += rowHeight;
            m_width = std::max(m_width, line.naturalTextWidth());
        }
        m_layout.endLayout();
    }

    int width() const { return int(std::ceil(m_width)); }   // of the longest line
    double height() const { return m_height; }
    void paint(QPainter &painter, double x, double y) const { m_layout.draw(&painter, {x, y}); }

private:
    QTextLayout m_layout;
    double m_width = 0, m_height = 0;
};

Raster dotsOf(const QImage &image, int firstRow, int rows)
{
    Raster dots = Raster::blank(image.width(), rows);
    for (int y = 0; y < rows; ++y) {
        const auto *row = reinterpret_cast<const QRgb *>(image.constScanLine(firstRow + y));
        for (int x = 0; x < image.width(); ++x) {
            // Smooth edges are grey, and a printer has just black: from 110 of 255 a dot counts as
            // ink. The colour itself isn't looked at.
            if (qAlpha(row[x]) >= faintestBlack)
                dots.blacken(x, y);
        }
    }
    return dots;
}

// Uses the same threshold as dotsOf, so a row that is trimmed would have come out white.
bool isBlank(const QImage &image, int row)
{
    const auto *dots = reinterpret_cast<const QRgb *>(image.constScanLine(row));
    return std::all_of(dots, dots + image.width(), [](QRgb dot) { return qAlpha(dot) < faintestBlack; });
}

// The prefix stands in a column to the left of the text, and further lines of the text stay clear
// of it.
Raster drawn(const TextImageRequest &request)
{
    const QFont font = fontFor(request.bold, request.scale);
    const int room = std::max(request.width - request.indent, narrowest);
    const Paragraph prefix(request.prefix, font, room, false);
    const int hanging = request.prefix.isEmpty() ? 0 : std::max(prefix.width(), request.prefixWidth);
    // The prefix becomes part of the text. The new request has none, so hanging is 0 and the call
    // can't repeat itself.
    if (hanging > room / 2)   // the text would become a column of snippets
        return drawn({.text = request.prefix + request.text, .bold = request.bold, .scale = request.scale, .indent = request.indent, .width = request.width});
    const Paragraph text(request.text, font, room - hanging, request.centred);

    // Centred text needs the whole width to have its middle in the right place. Other text takes
    // what it fills, which keeps the image small.
    const int needed = request.centred ? request.width : std::min(request.width, request.indent + hanging + text.width() + 1);
    const int height = std::max(1, int(std::ceil(std::max(prefix.height(), text.height()))));
    const int margin = font.pixelSize();   // vowel signs reach out of their line
    // The width is rounded up to whole bytes of eight dots: 100 becomes 104.
    QImage image((needed + 7) / 8 * 8, height + 2 * margin, QImage::Format_ARGB32_Premultiplied);
    if (image.isNull())
        return {};
    image.fill(Qt::transparent);
    QPainter painter(&image);
    // Centring splits the indent between both sides: a width of 384 with an indent of 24 leaves
    // 360 of room, starting at 12.
    const double x = request.centred ? (request.width - room) / 2.0 : request.indent;
    // The prefix ends where the text begins. One 40 dots wide in a column of 60 starts 20 dots
    // further in, so numbers line up on the right.
    prefix.paint(painter, x + hanging - prefix.width(), margin);
    text.paint(painter, x + hanging, margin);
    painter.end();

    // Trims nothing but the margins, and there just blank rows. The rows of the text itself stay,
    // so the spacing of lines is kept and at least one row is left.
    int first = 0, last = image.height() - 1;
    while (first < margin && isBlank(image, first))
        ++first;
    while (last >= margin + height && isBlank(image, last))
        --last;
    return dotsOf(image, first, last - first + 1);
}

}

// With several lines, this is the width of the widest, rounded up to a whole dot.
int TextImages::widthOf(const QString &text, bool bold, double scale)
{
    return Paragraph(text, fontFor(bold, scale), anyWidth, false).width();
}

Raster TextImages::draw(const TextImageRequest &request)
{
    // Held while drawing too, so two threads that want the same image don't both draw it. A lookup
    // also needs the lock, since it changes which entry counts as last used.
    const QMutexLocker lock(&m_mutex);
    if (const Raster *known = m_drawn.object(request))
        return *known;
    const Raster image = drawn(request);
    // An image that couldn't be made isn't kept, so the next call tries again. A least cost for
    // each entry makes tiny images count towards the limit as well.
    if (!image.isNull())
        m_drawn.insert(request, new Raster(image), std::max(image.bits.size(), mostBytes / mostImages));
    // Returns its own image and not the cached one, which the cache may delete at once if it costs
    // too much.
    return image;
}
