/*
 * Draws the outline twice: whole in one colour, then with a pen whose single dash and gap fill it
 * exactly once, so that one bright piece shows. Whoever changes `at` moves it, as each change asks
 * for a new painting.
 */
#include "touch/dialogs/trace_spinner.h"
#include "core/widgets/qml_type.h"
#include <QEasingCurve>
#include <QPainter>
#include <QPainterPath>
#include <cmath>

TraceSpinner::TraceSpinner(QQuickItem *parent) : QQuickPaintedItem(parent)
{
    setImplicitSize(76, 76);
    connect(this, &TraceSpinner::changed, this, [this] { update(); });
}

void TraceSpinner::paint(QPainter *painter)
{
    constexpr double side = 62, corner = 13, thick = 3, share = 0.28;
    QPainterPath outline;
    outline.addRoundedRect(QRectF((width() - side) / 2, (height() - side) / 2, side, side), corner, corner);
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(QPen(m_line, thick));
    painter->drawPath(outline);

    const double length = outline.length() / thick;                  // pens measure their dashes by their width
    // The eased value and the plain one add up to between 0 and 2: 0.25 gives 0.125 + 0.25 =
    // 0.375.
    const double head = std::fmod(QEasingCurve(QEasingCurve::InOutQuad).valueForProgress(m_at) + m_at, 1);
    QPen trace(m_bright, thick, Qt::CustomDashLine, Qt::RoundCap);
    trace.setDashPattern({share * length, (1 - share) * length});
    // The dash ends at the head: at 0.5 it covers 0.22 to 0.5 of the outline.
    trace.setDashOffset((share - head) * length);
    painter->setPen(trace);
    painter->drawPath(outline);
}

TILLORA_QML_TYPE("Tillora.Touch", TraceSpinner)
#include "moc_trace_spinner.cpp"
