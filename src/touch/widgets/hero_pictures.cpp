/*
 * Paints three backgrounds from a single colour, which faded() gives differing opacities for
 * gradients. Only the waves depend on a phase; the others change with size and colour alone.
 */
#include "touch/widgets/hero_pictures.h"
#include "core/widgets/qml_type.h"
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
        // `part` runs from 0 to 1 over the lines, whose resting heights fill the upper three
        // quarters.
        const double part = line / double(lines - 1), rest = 0.75 * high / lines * (line + 0.5);
        QLinearGradient ink(0, 0, 0, high);              // goes out towards the foot
        // Faintest at the first and last line, 0.1, and about 0.32 in the middle.
        const QColor full = faded(m_color, 0.1 + 0.22 * std::sin(pi * part));
        ink.setColorAt(0.4, full);
        ink.setColorAt(0.85, faded(m_color, 0));
        QPolygonF wave;
        for (double x = -step; x <= wide + step; x += step) {
            const double across = 2 * pi * x / wide;
            // `turn` enters only in whole multiples, so phase 1 looks like phase 0 and the loop
            // has no jump.
            wave << QPointF(x, std::sin(0.9 * across + turn + 2.2 * part) * (10 + 18 * part) + rest + 6 * std::sin(1.7 * across - 2 * turn + 4 * part));
        }
        painter->setPen(QPen(ink, 1, Qt::SolidLine, Qt::RoundCap));
        painter->drawPolyline(wave);
    }
}

void PinstripesPicture::paint(QPainter *painter)
{
    constexpr int apart = 9;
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
    // Each line leans right by the full height, so starting at -high covers the upper left corner
    // too.
    for (double x = -high; x < wide; x += apart)
        painter->drawLine(QPointF(x, high), QPointF(x + high, 0));
}

void SheenPicture::paint(QPainter *painter)
{
    const double slant = 0.6 * height(), band = width() - slant;
    QLinearGradient light(0, 0, band, 0);
    light.setColorAt(0, faded(m_color, 0));
    light.setColorAt(0.5, faded(m_color, 0.05));
    light.setColorAt(1, faded(m_color, 0));
    // With 200 by 100, the band is 140 wide: 60 to 200 at the top, 0 to 140 at the foot.
    painter->translate(slant, 0);
    painter->shear(-0.6, 0);
    painter->fillRect(QRectF(0, 0, band, height()), light);
}

TILLORA_QML_TYPE("Tillora.Touch", WavesPicture)
TILLORA_QML_TYPE("Tillora.Touch", PinstripesPicture)
TILLORA_QML_TYPE("Tillora.Touch", SheenPicture)
#include "moc_hero_pictures.cpp"
