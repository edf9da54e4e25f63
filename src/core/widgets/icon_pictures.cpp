/*
 * Paints SVG icons for QML in the size and colour that the picture's id asks for. A desktop icon
 * is one drawing out of a file that can hold several, chosen by style and size; a touch icon is
 * its whole file. Either is painted on a transparent ground first, and the wanted colour then
 * replaces its own.
 */
#include "core/widgets/pictures.h"
#include <QFile>
#include <QPainter>
#include <QQuickImageProvider>
#include <QSvgRenderer>

namespace {

// The drawing made for this size, else the next larger one, else the largest.
QString drawingFor(const QSvgRenderer &icon, const QString &style, int size)
{
    QString best;
    // Size 18 takes 20, or 28 where 20 is missing; size 32 ends with 28. The result is empty if
    // the style has none of these.
    for (const int made : {12, 16, 20, 28}) {
        const QString drawing = style + QString::number(made);
        if (!icon.elementExists(drawing))
            continue;
        best = drawing;
        if (made >= size)
            break;
    }
    return best;
}

void drawDesktopIcon(QPainter &painter, const QString &name, const QString &style, int size, int pixels)
{
    QSvgRenderer icon(":/icons/" + name + ".svg");
    const QString drawing = drawingFor(icon, style, size);
    if (drawing.isEmpty())
        return;
    // The number after the style is the size it was drawn for: "regular16" on 32 pixels gives 2.
    const double scale = pixels / drawing.mid(style.size()).toDouble();
    const QRectF place = icon.boundsOnElement(drawing);
    // The corner is scaled like the size, so the drawing keeps its margins instead of filling the
    // picture.
    icon.render(&painter, drawing, QRectF(place.topLeft() * scale, place.size() * scale));
}

// "kitchen/regular/16/ff067a3a": the icon, its style, its size on the screen and its colour. The style "touch" is a drawing of its own.
class Icons : public QQuickImageProvider {
public:
    Icons() : QQuickImageProvider(Image) {}
    QImage requestImage(const QString &id, QSize *size, const QSize &pixels) override
    {
        const QStringList parts = id.split('/');
        const bool isTouch = parts.value(1) == QLatin1String("touch");
        const QString file = (isTouch ? ":/icons/touch/" : ":/icons/") + parts.value(0) + ".svg";
        if (!QFile::exists(file))
            return {};   // the screen warns
        QImage picture(pixels, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        if (isTouch)
            QSvgRenderer(file).render(&painter, picture.rect());
        else
            drawDesktopIcon(painter, parts[0], parts[1], parts.value(2).toInt(), pixels.width());
        // From here on a fill reaches only what is painted, and soft edges stay soft.
        painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
        painter.fillRect(picture.rect(), QColor('#' + parts.value(3)));
        if (size)
            *size = pixels;
        return picture;
    }
};

}

QQuickImageProvider *iconPictures()
{
    return new Icons;
}
