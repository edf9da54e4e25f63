/*
 * Paints a still of the window outside a growing circle, so that what lies beneath shows through
 * the hole. keep() takes the still and must come before the look changes. Progress then widens the
 * circle with a repaint, and letGo() drops the still, without which keep() refuses to take
 * another.
 */
#include "core/theme/theme_reveal.h"
#include "core/widgets/qml_type.h"
#include <QPainter>
#include <QPainterPath>
#include <QQuickWindow>
#include <cmath>

ThemeReveal::ThemeReveal(QQuickItem *parent) : QQuickPaintedItem(parent)
{
    setVisible(false);
    connect(this, &ThemeReveal::progressChanged, this, [this] { update(); });
}

bool ThemeReveal::keep(const QPointF &centre)
{
    if (!m_picture.isNull() || !window() || !window()->isExposed())
        return false;
    m_picture = window()->grabWindow();
    m_centre = centre;
    setVisible(!m_picture.isNull());
    return isVisible();
}

void ThemeReveal::letGo()
{
    m_picture = {};
    setVisible(false);
}

void ThemeReveal::paint(QPainter *painter)
{
    if (m_picture.isNull())
        return;
    // Reaches the corner farthest from the centre, so that progress 1 uncovers everything. In 400
    // by 500 with the centre at (100, 100) it is hypot(300, 400) = 500.
    const double far = std::hypot(std::max(m_centre.x(), width() - m_centre.x()), std::max(m_centre.y(), height() - m_centre.y()));
    const double radius = m_progress * far;
    painter->setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    QPainterPath outside;
    outside.addRect(boundingRect());
    // By the path's default odd-even rule, the ellipse inside the rectangle is a hole.
    outside.addEllipse(m_centre, radius, radius);
    QBrush before(m_picture);
    before.setTransform(QTransform::fromScale(width() / m_picture.width(), height() / m_picture.height()));
    painter->fillPath(outside, before);

    constexpr double soft = 24;                                      // to both sides of the circle's edge
    QRadialGradient edge(m_centre, radius + soft);
    // A radius of 76 puts the stops at 0.52, 0.76 and 1. While the circle is small, max() keeps
    // the first from going negative.
    edge.setColorAt(std::max(0.0, radius - soft) / (radius + soft), Qt::transparent);
    edge.setColorAt(radius / (radius + soft), QColor::fromRgbF(0, 0, 0, float(0.1 * (1 - m_progress))));
    edge.setColorAt(1, Qt::transparent);
    painter->setPen(Qt::NoPen);
    painter->setBrush(edge);
    painter->drawEllipse(m_centre, radius + soft, radius + soft);
}

TILLORA_QML_TYPE("Tillora.Kit", ThemeReveal)
#include "moc_theme_reveal.cpp"
