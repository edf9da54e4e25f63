/*
 * Plays a receipt printer: it reads ESC/POS bytes and draws the slips that would come out,
 * together with their text and the faults it met. print() walks through the bytes once, gathers
 * characters in m_line and hands control bytes to command(), whose handlers read their own
 * parameters from the same position. Lines and pictures are drawn at m_y on a paper that grows as
 * needed. A cut, or the end of the bytes, turns that paper into a finished SlipPicture.
 */
#include "features/printing/slip_picture.h"
#include "core/qr_code.h"
#include <QPainter>
#include <algorithm>
#include <map>

namespace {

constexpr int cellWidth = 12, cellHeight = 24, margin = 32;

QFont font(bool bold)
{
    QFont font("DejaVu Sans Mono");
    font.setPixelSize(20);   // 12 dots a character
    font.setBold(bold);
    return font;
}

// Serves for one print(), since the position in the bytes only moves forward.
class ReceiptPrinter {
public:
    ReceiptPrinter(const QByteArray &bytes, int paperMm) : m_bytes(bytes), m_dots(paperMm > 58 ? 576 : 384) { startPaper(); }

    QList<SlipPicture> print()
    {
        while (m_at < m_bytes.size()) {
            const int byte = next();
            if (byte == '\n')
                endLine();
            else if (byte >= ' ')
                m_line.append({char(byte), m_width, m_height, m_bold, m_reverse});
            else
                command(byte);
        }
        // A cut sets m_y back to 0, so bytes that end with a cut add no blank slip after it.
        if (m_y > 0)
            endPaper(false);
        return m_slips;
    }

private:
    struct Cell {
        char character;
        int width, height;
        bool bold, reverse;
    };

    // Past the end this gives 0, so a command cut short still gets a value.
    int next() { return m_at < m_bytes.size() ? uchar(m_bytes[m_at++]) : 0; }
    int nextPair()
    {
        // The low byte comes first and is read in a statement of its own, because C++ doesn't fix
        // the order in which the two sides of a sum are evaluated. Bytes 44 and 1 give 300.
        const int low = next();
        return low + 256 * next();
    }
    // Moves on even past the end, which also ends the loop in print(). What is returned may then
    // be shorter than asked for.
    QByteArray take(qsizetype length)
    {
        m_at += length;
        if (m_at > m_bytes.size())
            fault("ends in the middle of a command");
        return m_bytes.mid(m_at - length, length);
    }
    // Faults gather on the slip being printed and don't stop the printing.
    void fault(const QString &what) { m_slip.faults << what; }

    void command(int first)
    {
        // Some names are split into two literals because a hex escape takes in all hex digits that
        // follow: "\x1B3" would be one character, not ESC and '3'.
        static const std::map<QByteArray, void (ReceiptPrinter::*)()> commands = {
            {"\x1B@", &ReceiptPrinter::reset},     {"\x1Bt", &ReceiptPrinter::skipByte}, {"\x1B" "3", &ReceiptPrinter::lineSpacing},
            {"\x1B" "a", &ReceiptPrinter::align},  {"\x1B" "E", &ReceiptPrinter::bold},  {"\x1B" "d", &ReceiptPrinter::feed},
            {"\x1Bp", &ReceiptPrinter::openDrawer}, {"\x1D!", &ReceiptPrinter::size},    {"\x1D" "B", &ReceiptPrinter::reverse},
            {"\x1Dv", &ReceiptPrinter::raster},    {"\x1D(", &ReceiptPrinter::code},     {"\x1DV", &ReceiptPrinter::cut},
        };
        // The name is two bytes, the second read here. After an unknown name just these two are
        // gone, so any parameters it has are then read as characters or commands.
        const QByteArray name = QByteArray(1, char(first)) + char(next());
        if (const auto known = commands.find(name); known != commands.end())
            (this->*known->second)();
        else
            fault("unknown command " + QString::fromLatin1(name.toHex(' ')));
    }

    void reset()
    {
        m_width = m_height = 1;
        m_bold = m_reverse = false;
        m_spacing = 30;
        m_alignment = 0;
    }
    void skipByte() { next(); }
    void lineSpacing() { m_spacing = next(); }
    void align() { m_alignment = next(); }
    void bold() { m_bold = next(); }
    void reverse() { m_reverse = next(); }
    void openDrawer() { take(3); }
    // The upper four bits hold the width and the lower four the height, each less one: 17 gives 17
    // / 16 + 1 = 2 and 17 % 16 + 1 = 2.
    void size()
    {
        const int sizes = next();
        m_width = sizes / 16 + 1;
        m_height = sizes % 16 + 1;
    }
    // A line still open is printed first, and the feed comes on top of it. Three lines at a
    // spacing of 30 move the paper by 90 dots.
    void feed()
    {
        if (!m_line.isEmpty())
            endLine();
        const int lines = next();
        m_y += lines * m_spacing;
        m_slip.text += QString(lines, '\n');
    }
    void cut()
    {
        take(2);
        endPaper(true);
    }

    void raster()
    {
        take(2);
        // The width is in bytes of eight dots: 48 bytes are 384 dots, the whole of 58 mm paper.
        const int rowBytes = nextPair(), rows = nextPair();
        // Both factors can reach 65535, so the product is computed as qsizetype to keep it from
        // overflowing an int.
        const QByteArray bits = take(qsizetype(rowBytes) * rows);
        // The row length is passed because QImage otherwise expects rows padded to four bytes. The
        // colour table then makes a set bit black.
        QImage picture(reinterpret_cast<const uchar *>(bits.constData()), rowBytes * 8, rows, rowBytes, QImage::Format_Mono);
        picture.setColorTable({qRgb(255, 255, 255), qRgb(0, 0, 0)});
        place(picture.copy());
        m_slip.text += "[picture]\n";
    }

    // A QR code takes several commands: 'C' sets the dots of a module, 'P' stores the text after
    // three leading bytes, and 'Q' draws with what was stored. Size and text stay for the next
    // code. Other functions are passed over without a fault.
    void code()
    {
        take(1);
        const QByteArray parameters = take(nextPair());
        switch (parameters.mid(1, 1).front()) {
        case 'C': m_moduleDots = parameters[2]; break;
        case 'P': m_codeText = parameters.mid(3); break;
        case 'Q': drawCode(); break;
        }
    }
    void drawCode()
    {
        const QrCode code = QrCode::of(m_codeText);
        QImage picture(code.side, code.side, QImage::Format_Grayscale8);
        for (int y = 0; y < code.side; ++y) {
            for (int x = 0; x < code.side; ++x)
                picture.scanLine(y)[x] = code.isDark(x, y) ? 0 : 255;
        }
        // Scaling by a whole number of dots keeps the modules square: 25 modules at 3 dots become
        // 75 dots.
        place(picture.scaled(picture.size() * m_moduleDots));
        m_slip.text += "[picture]";
    }

    // 1 is the middle, 2 the right, and other values the left. Ten characters of 12 dots on 576
    // start at (576 - 120) / 2 = 228.
    int leftOf(int width) const { return m_alignment == 1 ? (m_dots - width) / 2 : m_alignment == 2 ? m_dots - width : 0; }

    void place(const QImage &picture)
    {
        if (!m_line.isEmpty())
            fault("a picture in the middle of a line");
        if (picture.width() > m_dots)
            fault(QStringLiteral("a picture of %1 dots on paper of %2").arg(picture.width()).arg(m_dots));
        // Has to come before the painter is made, because it may replace m_paper.
        unroll(m_y + picture.height());
        QPainter(&m_paper).drawImage(leftOf(picture.width()), m_y, picture);
        m_y += picture.height();
    }

    // The line is as high as its tallest cell, and lower cells move down so that their bottoms
    // meet. An empty line still moves the paper by the line spacing.
    void endLine()
    {
        int width = 0, height = 1;
        QString text;
        for (const Cell &cell : m_line) {
            width += cell.width * cellWidth;
            height = std::max(height, cell.height);
            text += QLatin1Char(cell.character);
        }
        if (width > m_dots)
            fault("too long for its line: " + text);
        unroll(m_y + height * cellHeight);
        QPainter painter(&m_paper);
        int x = leftOf(width);
        for (const Cell &cell : m_line) {
            draw(painter, cell, x, m_y + (height - cell.height) * cellHeight);
            x += cell.width * cellWidth;
        }
        // The spacing is a minimum: at 30, a line of double height still takes its 48 dots.
        m_y += std::max(m_spacing, height * cellHeight);
        // In the text, centring becomes leading blanks: 228 dots are 19 of them.
        m_slip.text += (m_alignment == 1 ? QString(leftOf(width) / cellWidth, ' ') + text : text) + '\n';
        m_line.clear();
    }

    void draw(QPainter &painter, const Cell &cell, int x, int y) const
    {
        // save() and restore() undo the shift and scale, so the next cell is again placed from the
        // corner of the paper.
        painter.save();
        painter.translate(x, y);
        painter.scale(cell.width, cell.height);
        if (cell.reverse)
            painter.fillRect(0, 0, cellWidth, cellHeight, Qt::black);
        painter.setPen(cell.reverse ? Qt::white : Qt::black);
        painter.setFont(cell.bold ? m_boldFont : m_font);
        painter.drawText(0, 19, QString(QLatin1Char(cell.character)));
        painter.restore();
    }

    // Character style, alignment and spacing are left as they are, so they carry over a cut until
    // a command changes them.
    void startPaper()
    {
        m_slip = {};
        m_y = 0;
        m_paper = {};
    }

    void unroll(int length)
    {
        if (length <= m_paper.height())
            return;
        // Twice the length asked for, so that a long slip isn't copied again for each line.
        QImage longer(m_dots, 2 * length, QImage::Format_RGB32);
        longer.fill(Qt::white);
        QPainter(&longer).drawImage(0, 0, m_paper);
        m_paper = longer;
    }

    void endPaper(bool isCut)
    {
        // Feeds and line spacing move m_y without lengthening the paper, so it may still be too
        // short here.
        unroll(m_y);
        m_slip.isCut = isCut;
        // The margin goes on both sides: 576 dots of paper give a picture 640 wide. The spare
        // paper below m_y is left out.
        m_slip.picture = QImage(m_dots + 2 * margin, m_y + 2 * margin, QImage::Format_RGB32);
        m_slip.picture.fill(Qt::white);
        QPainter(&m_slip.picture).drawImage(margin, margin, m_paper, 0, 0, m_dots, m_y);
        m_slips.append(m_slip);
        startPaper();
    }

    const QByteArray m_bytes;
    const int m_dots;
    const QFont m_font = font(false), m_boldFont = font(true);   // its own: threads must not share one
    qsizetype m_at = 0;
    int m_width = 1, m_height = 1, m_spacing = 30, m_alignment = 0, m_moduleDots = 3, m_y = 0;
    bool m_bold = false, m_reverse = false;
    QByteArray m_codeText;
    QList<Cell> m_line;
    QImage m_paper;
    SlipPicture m_slip;
    QList<SlipPicture> m_slips;
};

}

QList<SlipPicture> slipPictures(const QByteArray &bytes, int paperMm)
{
    return ReceiptPrinter(bytes, paperMm).print();
}
