#include "core/widgets/pictures.h"
#include <QPainter>
#include <QQuickImageProvider>
#include <QSvgRenderer>

namespace {

// The drawing made for this size, else the next larger one, else the largest.
QString drawingFor(const QSvgRenderer &icon, const QString &style, int size)
{
    QString best;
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

// "kitchen/regular/16/ff067a3a": the icon, its style, its size on the screen and its colour.
class Icons : public QQuickImageProvider {
public:
    Icons() : QQuickImageProvider(Image) {}
    QImage requestImage(const QString &id, QSize *size, const QSize &pixels) override
    {
        const QStringList parts = id.split('/');
        QSvgRenderer icon(":/icons/" + parts.value(0) + ".svg");
        const QString drawing = drawingFor(icon, parts.value(1), parts.value(2).toInt());
        if (drawing.isEmpty())
            return {};   // the screen warns
        QImage picture(pixels, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        const double scale = pixels.width() / drawing.mid(parts[1].size()).toDouble();
        const QRectF place = icon.boundsOnElement(drawing);
        icon.render(&painter, drawing, QRectF(place.topLeft() * scale, place.size() * scale));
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
