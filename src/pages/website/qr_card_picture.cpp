/*
 * Draws a printable card with a title, a QR code and two captions, and encodes it as PNG bytes.
 * The card's height depends on how its texts wrap, so the same drawing routine runs twice: once on
 * a throwaway painter to learn the height, then on the real picture. Both passes work in the same
 * unscaled units; only the second painter is scaled up.
 */
#include "pages/website/qr_card_picture.h"
#include "core/qr_code.h"
#include <QBuffer>
#include <QFontMetrics>
#include <QImage>
#include <QPainter>
#include <QRegularExpression>

namespace {

// In card units, not pixels: text gets 280 - 2 * 20 = 240 across, and a scale of 3 makes the
// picture 840 pixels wide.
constexpr int width = 280, side = 20, edge = 22, codeSide = 200, scale = 3;

QFont font(const char *family, int size, QFont::Weight weight)
{
    QFont font(QString::fromLatin1(family));
    font.setPixelSize(size);
    font.setWeight(weight);
    return font;
}

// The largest size at which it fits on one line.
QFont fitted(QFont font, const QString &text)
{
    // Stops at 12 even if the text is still too wide; CardPainter::text() then wraps it.
    while (font.pixelSize() > 12 && QFontMetrics(font).horizontalAdvance(text) > width - 2 * side)
        font.setPixelSize(font.pixelSize() - 1);
    return font;
}

class CardPainter {
public:
    explicit CardPainter(QPainter &painter) : m_painter(painter) {}
    int bottom() const { return m_y + edge; }
    void text(const QString &text, const QFont &font, QColor ink, int gap)
    {
        // An empty text takes up neither height nor gap, so a card without a table starts with its
        // code.
        if (text.isEmpty())
            return;
        constexpr int flags = Qt::AlignHCenter | Qt::TextWordWrap;
        const QRect place(side, m_y, width - 2 * side, 1000);
        m_painter.setFont(font);
        m_painter.setPen(ink);
        // Measured from the font alone, so the measuring pass and the final pass move m_y by the
        // same amount.
        const int height = QFontMetrics(font).boundingRect(place, flags, text).height();
        m_painter.drawText(place, flags, text);
        m_y += height + gap;
    }
    void code(const QString &address)
    {
        const QrCode code = QrCode::of(address.toUtf8());
        // The max avoids a division by zero for a code without modules. With 25 modules each is
        // 200 / 25 = 8 units.
        const double module = double(codeSide) / std::max(1, code.side);
        for (int y = 0; y < code.side; ++y)
            for (int x = 0; x < code.side; ++x)
                if (code.isDark(x, y))
                    m_painter.fillRect(QRectF((width - codeSide) / 2.0 + x * module, m_y + y * module, module, module), Qt::black);
        m_y += codeSide + 16;
    }

private:
    QPainter &m_painter;
    int m_y = edge;
};

int draw(QPainter &painter, const QrCard &card)
{
    CardPainter page(painter);
    page.text(card.table, fitted(font("Tillora Title", 34, QFont::DemiBold), card.table), Qt::black, 16);
    page.code(card.address);
    page.text(card.caption, font("Tillora Text", 16, QFont::DemiBold), Qt::black, 4);
    page.text(card.restaurant, font("Tillora Text", 14, QFont::Normal), QColor(0, 0, 0, 138), 0);
    return page.bottom();
}

}

QString QrCard::fileName() const
{
    static const QRegularExpression forbidden(QStringLiteral("[\\\\/:*?\"<>|]"));
    // A table "T/1" gives "table-T-1-qr.png", no table gives "menu-qr.png".
    return (table.isEmpty() ? of : "table-" + QString(table).replace(forbidden, "-")) + "-qr.png";
}

QByteArray QrCard::png() const
{
    QImage nothing(1, 1, QImage::Format_RGB32);
    QPainter measuring(&nothing);
    const int height = draw(measuring, *this);
    measuring.end();
    QImage picture(QSize(width, height) * scale, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::TextAntialiasing);
    painter.scale(scale, scale);
    painter.setPen(QColor(0xd3, 0xd7, 0xd4));
    // The half unit keeps the one-unit outline wholly inside the picture.
    painter.drawRoundedRect(QRectF(0.5, 0.5, width - 1, height - 1), 12, 12);
    draw(painter, *this);
    painter.end();
    QByteArray png;
    QBuffer file(&png);
    file.open(QBuffer::WriteOnly);
    picture.save(&file, "PNG");
    return png;
}
