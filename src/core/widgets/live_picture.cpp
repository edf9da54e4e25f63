/*
 * Paints an image mirrored into a rounded rectangle by using it as a brush, and asks for a repaint
 * when a property changes.
 */
#include "core/widgets/live_picture.h"
#include "core/widgets/qml_type.h"
#include <QPainter>

LivePicture::LivePicture(QQuickItem *parent) : QQuickPaintedItem(parent)
{
    connect(this, &LivePicture::changed, this, [this] { update(); });
}

void LivePicture::paint(QPainter *painter)
{
    const QImage picture = m_picture.value<QImage>();
    if (picture.isNull())
        return;
    // The larger factor leaves no gap: 640 x 480 on 300 x 300 takes 0.625, becomes 400 wide and
    // loses 50 on each side.
    const double scale = std::max(width() / picture.width(), height() / picture.height());
    QBrush mirror(picture);
    // The middle goes to the origin first; otherwise the flip would throw the picture out of its
    // place.
    mirror.setTransform(QTransform::fromTranslate(-picture.width() / 2.0, -picture.height() / 2.0)
                        * QTransform::fromScale(-scale, scale) * QTransform::fromTranslate(width() / 2, height() / 2));
    painter->setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter->setPen(Qt::NoPen);
    painter->setBrush(mirror);
    painter->drawRoundedRect(boundingRect(), m_radius, m_radius);
}

TILLORA_QML_TYPE("Tillora.Kit", LivePicture)
#include "moc_live_picture.cpp"
