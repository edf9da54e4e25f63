/*
 * Paints a full ring and over it an arc for `part`.
 */
#include "touch/widgets/wait_arc.h"
#include "core/widgets/qml_type.h"
#include <QPainter>

void WaitArc::paint(QPainter *painter)
{
    constexpr double thick = 2.5;
    constexpr int whole = 360 * 16;
    const QRectF circle = boundingRect().adjusted(thick / 2, thick / 2, -thick / 2, -thick / 2);
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(QPen(m_track, thick));
    painter->drawEllipse(circle);
    painter->setPen(QPen(m_color, thick, Qt::SolidLine, Qt::RoundCap));
    // Angles are sixteenths of a degree, counterclockwise from three o'clock: 0.25 gives -1440,
    // from the top clockwise to the right.
    painter->drawArc(circle, 90 * 16, -int(whole * m_part));
}

TILLORA_QML_TYPE("Tillora.Touch", WaitArc)
#include "moc_wait_arc.cpp"
