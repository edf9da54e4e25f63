/*
 * Paints a filled, rounded rectangle with a dashed edge.
 */
#include "touch/widgets/dashed_frame.h"
#include "core/widgets/qml_type.h"
#include <QPainter>

void DashedFrame::paint(QPainter *painter)
{
    constexpr double thick = 1.5, radius = 6, dash = 5;
    QPen pen(m_color, thick, Qt::CustomDashLine, Qt::FlatCap);
    // Dashes count in pen widths: 5 / 1.5 gives 5 units.
    pen.setDashPattern({dash / thick, dash / thick});
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(pen);
    painter->setBrush(m_fill);
    // Half the line lies outside its path, so the inset keeps it unclipped.
    painter->drawRoundedRect(boundingRect().adjusted(thick / 2, thick / 2, -thick / 2, -thick / 2), radius, radius);
}

TILLORA_QML_TYPE("Tillora.Touch", DashedFrame)
#include "moc_dashed_frame.cpp"
