#include "touch/widgets/hero_pictures.h"
#include "core/widgets/qml_type.h"
#include <QEasingCurve>
#include <QPainter>
#include <QPainterPath>
#include <cmath>
#include <numbers>

static QColor faded(QColor color, double opacity)
{
    color.setAlphaF(float(opacity));
    return color;
}

void WavesPicture::paint(QPainter *painter)
{
    constexpr int lines = 22, step = 6;
    constexpr double pi = std::numbers::pi;
    const double wide = width(), high = height(), turn = 2 * pi * m_phase;
    painter->setRenderHint(QPainter::Antialiasing);
    for (int line = 0; line < lines; ++line) {
        const double part = line / double(lines - 1), rest = 0.75 * high / lines * (line + 0.5);
        QLinearGradient ink(0, 0, 0, high);              // goes out towards the foot
        const QColor full = faded(m_color, 0.1 + 0.22 * std::sin(pi * part));
        ink.setColorAt(0.4, full);
        ink.setColorAt(0.85, faded(m_color, 0));
        QPolygonF wave;
        for (double x = -step; x <= wide + step; x += step) {
            const double across = 2 * pi * x / wide;
            wave << QPointF(x, std::sin(0.9 * across + turn + 2.2 * part) * (10 + 18 * part) + rest + 6 * std::sin(1.7 * across - 2 * turn + 4 * part));
        }
        painter->setPen(QPen(ink, 1, Qt::SolidLine, Qt::RoundCap));
        painter->drawPolyline(wave);
    }
}

static double easedInAndOut(double part)
{
    static const QEasingCurve curve = [] {
        QEasingCurve bezier(QEasingCurve::BezierSpline);
        bezier.addCubicBezierSegment({0.42, 0}, {0.58, 1}, {1, 1});
        return bezier;
    }();
    return curve.valueForProgress(part);
}

void PinstripesPicture::paint(QPainter *painter)
{
    constexpr int apart = 9;
    constexpr double passing = 0.35;                     // of the time; then it is quiet
    const double wide = width(), high = height();
    painter->setRenderHint(QPainter::Antialiasing);

    QRadialGradient glow({wide, 0}, 1.2 * std::min(wide, high));
    glow.setColorAt(0, faded(m_color, 0.16));
    glow.setColorAt(1, faded(m_color, 0));
    painter->fillRect(boundingRect(), glow);

    QLinearGradient ink(0, 0, wide, 0);
    ink.setColorAt(0.3, faded(m_color, 0));
    ink.setColorAt(0.6, faded(m_color, 0.05));
    ink.setColorAt(1, faded(m_color, 0.13));
    painter->setPen(QPen(ink, 1));
    for (double x = -high; x < wide; x += apart)
        painter->drawLine(QPointF(x, high), QPointF(x + high, 0));

    if (m_phase >= passing)
        return;
    const double band = 0.35 * wide, middle = -band + (wide + 2 * band) * easedInAndOut(m_phase / passing);
    QLinearGradient sheen(middle - band / 2, 0, middle + band / 2, 0);
    sheen.setColorAt(0, faded(Qt::white, 0));
    sheen.setColorAt(0.5, faded(Qt::white, 0.05));
    sheen.setColorAt(1, faded(Qt::white, 0));
    painter->setClipRect(boundingRect());
    painter->translate(middle, high / 2);
    painter->shear(-0.6, 0);
    painter->translate(-middle, -high / 2);
    painter->fillRect(QRectF(middle - band / 2, 0, band, high), sheen);
}

TILLORA_QML_TYPE("Tillora.Touch", WavesPicture)
TILLORA_QML_TYPE("Tillora.Touch", PinstripesPicture)
#include "moc_hero_pictures.cpp"
