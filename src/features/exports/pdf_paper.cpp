/*
 * Measures and draws text with Pango and writes the PDF with cairo, which hands its output to a
 * callback that fills m_bytes. One Pango layout serves all texts: lay() sets it up anew each time,
 * and the callers read their result from it before the next lay() replaces it. Sizes of unwrapped
 * text are remembered, since tables ask for them again and again. finish() comes last, as it
 * closes the surface, and the bytes are complete only then.
 */
#include "features/exports/pdf_paper.h"
#include <cairo-pdf.h>
#include <pango/pangocairo.h>
#include <cmath>
#include <stdexcept>

// Scripts are named one by one: left to choose, Pango takes signs that Tamil shares with an old script from a font for that.
static constexpr auto families = "Noto Sans,Noto Sans Devanagari,Noto Sans Tamil,Noto Sans Telugu,Noto Sans Kannada,Noto Sans Malayalam,Noto Sans Bengali,"
    "Noto Sans Gujarati,Noto Sans Gurmukhi,Noto Sans Oriya,Noto Sans Arabic 8";

// cairo calls this with the pointer given at creation, the address of m_bytes. That address must
// not change; the class can be neither copied nor moved.
static cairo_status_t append(void *bytes, const unsigned char *data, unsigned length)
{
    static_cast<QByteArray *>(bytes)->append(reinterpret_cast<const char *>(data), length);
    return CAIRO_STATUS_SUCCESS;
}

// Each member is made from those above it, so their order matters; the destructor lets go of them
// in reverse.
struct PdfPaper::Tools {
    cairo_surface_t *surface;
    cairo_t *pen = cairo_create(surface);
    PangoLayout *layout = pango_cairo_create_layout(pen);
    PangoFontDescription *font = pango_font_description_from_string(families);
    // Serves draws() alone, to look up which font has a letter. The size and weight that lay()
    // sets on `font` later don't change this set.
    PangoFontset *fonts = pango_font_map_load_fontset(pango_cairo_font_map_get_default(), pango_layout_get_context(layout), font, pango_language_get_default());

    ~Tools()
    {
        g_object_unref(fonts);
        pango_font_description_free(font);
        g_object_unref(layout);
        cairo_destroy(pen);
        cairo_surface_destroy(surface);
    }
    // cairo wants parts from 0 to 1: 0x99 is 153, so 0.6. The alpha byte is ignored, which is why
    // colours are written without one.
    void take(QRgb c) { cairo_set_source_rgb(pen, qRed(c) / 255.0, qGreen(c) / 255.0, qBlue(c) / 255.0); }

    // Emoji would come as pictures, thousands of them, and what no font has as boxes.
    bool draws(char32_t c)
    {
        // One test for two answers: below 0x300 all is drawn, in the other two ranges nothing is,
        // and neither asks a font. The rupee sign, 0x20b9, falls in between and goes on to the
        // lookup.
        if (c < 0x300 || c >= 0x1f000 || (c >= 0x2300 && c < 0x2c00))
            return c < 0x300;
        // The set answers with its best font even if that lacks the letter, hence the second
        // question. The reference returned is ours to release.
        PangoFont *font = pango_fontset_get_font(fonts, c);
        const bool has = pango_font_has_char(font, c) || QChar::category(c) == QChar::Other_Format;   // joiners shape Indian letters
        g_object_unref(font);
        return has;
    }
    QByteArray drawable(const QString &text)
    {
        // In UTF-32 a letter that takes two QChars is looked up as one, and becomes one "?"
        // instead of two.
        std::u32string letters;
        for (const char32_t letter : text.toStdU32String()) {
            // These vanish without a "?", a tab among them. The line break stays, as Pango starts
            // a new line there.
            const bool isControl = letter == 0xfe0f || (letter != '\n' && QChar::category(letter) == QChar::Other_Control);   // fe0f: "as an emoji"
            if (!isControl)
                letters += draws(letter) ? letter : U'?';
        }
        return QString::fromStdU32String(letters).toUtf8();
    }
};

PdfPaper::PdfPaper(QSizeF page, const PdfInfo &info)
    : m_page(page), m_tools(new Tools{cairo_pdf_surface_create_for_stream(append, &m_bytes, page.width(), page.height())})
{
    cairo_pdf_surface_set_metadata(m_tools->surface, CAIRO_PDF_METADATA_TITLE, info.title.toUtf8().constData());
    cairo_pdf_surface_set_metadata(m_tools->surface, CAIRO_PDF_METADATA_AUTHOR, info.author.toUtf8().constData());
    cairo_pdf_surface_set_metadata(m_tools->surface, CAIRO_PDF_METADATA_SUBJECT, info.subject.toUtf8().constData());
    cairo_pdf_surface_set_metadata(m_tools->surface, CAIRO_PDF_METADATA_CREATOR, "Tillora");

    // Letters stand where the font wants them, not on the dots of a screen.
    pango_context_set_round_glyph_positions(pango_layout_get_context(m_tools->layout), false);
    // Breaks between words, and inside a word that is wider than its column by itself.
    pango_layout_set_wrap(m_tools->layout, PANGO_WRAP_WORD_CHAR);
    pango_layout_set_auto_dir(m_tools->layout, false);       // names in Urdu begin where the others do
    // Measured at size 100 and divided by it, so that write() can scale it: a baseline at 107
    // gives 1.07, and 8.99 points at size 8.4.
    lay(QStringLiteral("0"), {.size = 100}, -1);
    m_ascent = pango_layout_get_baseline(m_tools->layout) / 100.0 / PANGO_SCALE;
}

// Stands here because unique_ptr needs the whole of Tools to delete it. m_tools is declared last
// and so goes first: a surface that was never finished may still write to m_bytes as it is
// destroyed.
PdfPaper::~PdfPaper() = default;

// Puts the text into the shared layout and returns its size in points. A negative width means no
// wrapping. Each property is set on each call, or that of the text before would linger.
QSizeF PdfPaper::lay(const QString &text, const PdfStyle &style, double width)
{
    PangoLayout *layout = m_tools->layout;
    pango_font_description_set_absolute_size(m_tools->font, style.size * PANGO_SCALE);
    pango_font_description_set_weight(m_tools->font, style.bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    pango_layout_set_font_description(layout, m_tools->font);
    // Rounded up, so that a lost fraction doesn't wrap a text that just fits: 100.0005 points are
    // 102400.512 units and become 102401.
    pango_layout_set_width(layout, width < 0 ? -1 : int(std::ceil(width * PANGO_SCALE)));
    // Pango reads a negative height as a number of lines: -2 allows two, and the ellipsis below
    // marks the cut.
    pango_layout_set_height(layout, -style.lines);
    pango_layout_set_ellipsize(layout, style.lines ? PANGO_ELLIPSIZE_END : PANGO_ELLIPSIZE_NONE);
    pango_layout_set_alignment(layout, style.right ? PANGO_ALIGN_RIGHT : PANGO_ALIGN_LEFT);
    PangoAttrList *spacing = style.spacing ? pango_attr_list_new() : nullptr;
    if (spacing)
        pango_attr_list_insert(spacing, pango_attr_letter_spacing_new(int(style.spacing * PANGO_SCALE)));
    // Null takes away the spacing of the last text. The layout keeps its own reference to the
    // list, so ours is released.
    pango_layout_set_attributes(layout, spacing);
    if (spacing)
        pango_attr_list_unref(spacing);
    const QByteArray bytes = m_tools->drawable(text);
    pango_layout_set_text(layout, bytes.constData(), int(bytes.size()));
    PangoRectangle area;
    // The logical extents, not the ink: a text has the full height of its lines whichever letters
    // it holds.
    pango_layout_get_extents(layout, nullptr, &area);
    return QSizeF(area.width, area.height) / PANGO_SCALE;
}

QSizeF PdfPaper::sizeOf(const QString &text, const PdfStyle &style)
{
    QString shape = text;
    // Changes the key, not the text that is measured: "1,250" and "9,830" both look up "0,000".
    for (QChar &letter : shape)   // all figures are equally wide, so a month of amounts has few sizes to find out
        letter = letter >= '0' && letter <= '9' ? QChar('0') : letter;
    // What else changes the size goes into the key: the weight, then size and spacing in
    // hundredths, 8.4 as 840.
    shape += QChar(style.bold ? 'b' : 'r');
    shape += QChar(ushort(style.size * 100));
    shape += QChar(ushort(style.spacing * 100));
    // A new entry is an invalid size, which tells it from a measured one, even of an empty text.
    // lay() doesn't touch the hash, so the reference holds.
    QSizeF &size = m_sizes[shape];
    return size.isValid() ? size : size = lay(text, style, -1);
}

double PdfPaper::heightOf(const QString &text, const PdfStyle &style, double width)
{
    // Most cells fit on their line and are answered from the remembered sizes; the others are laid
    // out with wrapping.
    const QSizeF size = sizeOf(text, style);
    return size.width() <= width ? size.height() : lay(text, style, width).height();
}

QString PdfPaper::takeLines(QString &text, const PdfStyle &style, QSizeF room)
{
    lay(text, style, room.width());
    // Taken back from the layout, because the index of a line counts its bytes, and drawable() may
    // have changed the text.
    const QByteArray bytes = pango_layout_get_text(m_tools->layout);
    PangoLayoutIter *line = pango_layout_get_iter(m_tools->layout);
    int end = 0, index = int(bytes.size());
    // Moves on before it looks, so the first line is taken however little room there is; callers
    // that loop rely on that. In a room of 30 with lines of 12, the second ends at 24 and the
    // third at 36: the text is cut where the third begins.
    while (index == bytes.size() && pango_layout_iter_next_line(line)) {
        pango_layout_iter_get_line_yrange(line, nullptr, &end);
        if (end > room.height() * PANGO_SCALE)
            index = pango_layout_iter_get_index(line);
    }
    pango_layout_iter_free(line);
    // When all lines fit, `index` is still the size and nothing remains.
    text = QString::fromUtf8(bytes.mid(index));
    return QString::fromUtf8(bytes.left(index));
}

void PdfPaper::write(const QString &text, const PdfStyle &style, QPointF at, double width)
{
    lay(text, style, width);
    m_tools->take(style.colour);
    const double baseline = double(pango_layout_get_baseline(m_tools->layout)) / PANGO_SCALE;
    // Pango draws from the top of the layout, so its own baseline is taken off. At size 10 with an
    // ascent of 1.07, a script whose baseline lies at 14 starts 3.3 above `at`, and its letters
    // stand at 10.7 like the others.
    cairo_move_to(m_tools->pen, at.x(), at.y() + m_ascent * style.size - baseline);      // names in any script stand on one line
    pango_cairo_show_layout(m_tools->pen, m_tools->layout);
}

void PdfPaper::fill(const QRectF &area, QRgb colour, double radius)
{
    cairo_t *pen = m_tools->pen;
    m_tools->take(colour);
    if (radius == 0) {
        cairo_rectangle(pen, area.x(), area.y(), area.width(), area.height());
    } else {
        const QRectF inner = area.adjusted(radius, radius, -radius, -radius);
        // Clockwise from the top right, to match the angles below: the first arc runs from -90° to
        // 0°, the next from 0° to 90°. cairo joins them with straight lines, and filling closes
        // the last gap. The radius may be at most half the shorter side.
        const QPointF corners[]{inner.topRight(), inner.bottomRight(), inner.bottomLeft(), inner.topLeft()};
        cairo_new_path(pen);                 // not from the last text
        for (int i = 0; i < 4; ++i)
            cairo_arc(pen, corners[i].x(), corners[i].y(), radius, (i - 1) * M_PI_2, i * M_PI_2);
    }
    cairo_fill(pen);
}

// To be called between pages: what is drawn afterwards lands on the new one.
void PdfPaper::nextPage() { cairo_show_page(m_tools->pen); }

QByteArray PdfPaper::finish()
{
    // Writes out what cairo still holds, through append(); nothing can be drawn after it.
    cairo_surface_finish(m_tools->surface);
    // cairo keeps the first error and ignores later calls, so one look at the end covers all the
    // drawing. Success is 0, so the larger status is a failure if there is one.
    if (const cairo_status_t status = std::max(cairo_status(m_tools->pen), cairo_surface_status(m_tools->surface)))
        throw std::runtime_error(cairo_status_to_string(status));
    return m_bytes;
}
