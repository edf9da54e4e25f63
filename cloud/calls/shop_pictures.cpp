/*
 * Draws the product pictures in code: a name picks a function from a map, which paints on a white
 * square of 400 by 400 pixels that goes out as PNG bytes. The functions build on each other, with
 * shadow and box at the bottom and whole devices above them. What is painted later covers what
 * came before, so the order of calls decides what stands in front. All of them count on a painter
 * without a pen and set their own brush. Finished pictures are not kept, so each request paints
 * anew.
 */
#include "cloud/calls/shop_pictures.h"
#include <QBuffer>
#include <QImage>
#include <QLinearGradient>
#include <QPainter>
#include <QPainterPath>
#include <functional>
#include <map>

namespace cloud {

namespace {

const QColor black(0x2b, 0x30, 0x33), grey(0x59, 0x60, 0x64), steel(0xb8, 0xc0, 0xc4), paper(0xf6, 0xf5, 0xf0), card(0xc8, 0x9b, 0x66), wood(0xd9, 0xb3, 0x82), green(0x08, 0x99, 0x49);

// A radial gradient is round, so a circle as wide as the place is painted and squeezed to its
// height. For 230 by 40 the circle has radius 115 and is scaled to about 0.17 of its height.
void shadow(QPainter &p, QRectF below)
{
    QRadialGradient soft(below.center(), below.width() / 2);
    soft.setColorAt(0, QColor(0, 0, 0, 70));
    soft.setColorAt(1, Qt::transparent);
    p.save();
    // Moving the centre to zero before scaling and back afterwards (the painter applies the last
    // call first) keeps the shadow at its height in the picture. Without restore, everything
    // painted later would be squeezed too.
    p.translate(0, below.center().y());
    p.scale(1, below.height() / below.width());
    p.translate(0, -below.center().y());
    p.setBrush(soft);
    p.drawEllipse(below.center(), below.width() / 2, below.width() / 2);
    p.restore();
}

void box(QPainter &p, QRectF place, const QColor &colour, double radius = 14)
{
    // Lit from above: lighter at the top edge, the plain colour at 35 percent of the height,
    // darker at the bottom.
    QLinearGradient light(place.topLeft(), place.bottomLeft());
    light.setColorAt(0, colour.lighter(125));
    light.setColorAt(0.35, colour);
    light.setColorAt(1, colour.darker(135));
    p.setBrush(light);
    p.drawRoundedRect(place, radius, radius);
}

void slip(QPainter &p, QRectF place)
{
    box(p, place, paper, 2);
    p.setBrush(steel);
    // Lines of print, 14 apart. As 14 leaves 2 when divided by 3, every third line is short. In
    // the "printer" picture they start at 94, 108, 122, 136, 150 and 164 (rounded down), and those
    // at 108 and 150 are the short ones.
    for (double y = place.top() + 16; y < place.bottom() - 14; y += 14)
        p.drawRect(QRectF(place.left() + 14, y, (place.width() - 28) * (int(y) % 3 ? 0.9 : 0.6), 4));
}

void printer(QPainter &p, QRectF place)
{
    const double w = place.width(), h = place.height();
    shadow(p, {place.left() - 12, place.bottom() - 16, w + 24, 34});
    // Painted before the body, which hides its lower end: the paper reaches 0.18 of the height
    // below the printer's top edge and so seems to come out of it.
    slip(p, {place.left() + w * 0.2, place.top() - h * 0.42, w * 0.6, h * 0.6});
    box(p, place, black, 18);
    p.setBrush(QColor(0, 0, 0, 120));
    p.drawRoundedRect(QRectF(place.left() + w * 0.14, place.top() + h * 0.12, w * 0.72, 9), 4, 4);
    box(p, {place.left() + w * 0.08, place.top() + h * 0.34, w * 0.84, h * 0.52}, grey, 10);
    p.setBrush(green);
    p.drawEllipse(QPointF(place.right() - w * 0.16, place.top() + h * 0.6), 6, 6);
}

// The point is the top left corner of the whole roll, and the height is that of the side alone.
// The ends add 0.34 of the width: 140 across and 96 high takes up 143.6 in all.
void roll(QPainter &p, QPointF top, double across, double height)
{
    const double flat = across * 0.34;
    QLinearGradient round(top.x(), 0, top.x() + across, 0);
    round.setColorAt(0, paper.darker(118));
    round.setColorAt(0.35, Qt::white);
    round.setColorAt(1, paper.darker(128));
    QPainterPath side;
    side.addRect(QRectF(top.x(), top.y() + flat / 2, across, height));
    side.addEllipse(QRectF(top.x(), top.y() + height, across, flat));
    // The rectangle and the lower ellipse overlap. With the default odd-even rule, their common
    // part would stay unpainted.
    side.setFillRule(Qt::WindingFill);
    p.setBrush(round);
    p.drawPath(side);
    p.setBrush(paper);
    p.drawEllipse(QRectF(top.x(), top.y(), across, flat));
    p.setBrush(card);
    p.drawEllipse(QPointF(top.x() + across / 2, top.y() + flat / 2), across * 0.16, flat * 0.16);
    p.setBrush(black);
    p.drawEllipse(QPointF(top.x() + across / 2, top.y() + flat / 2), across * 0.11, flat * 0.11);
}

void rolls(QPainter &p, double across, double height)
{
    shadow(p, {50, 306, 300, 44});
    // The back roll comes first, so that the two in front cover its lower part.
    for (const QPointF place : {QPointF(130, 90), QPointF(70, 170), QPointF(190, 170)})
        roll(p, place, across, height);
}

void drawer(QPainter &p, QRectF place)
{
    shadow(p, {place.left() - 10, place.bottom() - 14, place.width() + 20, 32});
    box(p, place, grey, 8);
    box(p, place.adjusted(10, 16, -10, -12), black, 6);
    p.setBrush(steel);
    p.drawEllipse(place.center() + QPointF(0, 2), 9, 9);
}

void stand(QPainter &p, QPointF at)
{
    box(p, {at.x(), at.y(), 92, 122}, Qt::white, 6);
    p.setBrush(black);
    // A fixed pattern of 7 by 7 cells, with three corners filled whatever the formula says. Cell
    // x=1, y=0 gives 5, which leaves 2, and is painted; x=2, y=0 gives 10, which leaves 1, and
    // stays white. The cells take 56 of the card's 92, which leaves 18 on either side.
    for (int i = 0; i < 49; ++i)
        if (const int x = i % 7, y = i / 7; (x * 5 + y * 3 + x * y) % 3 != 1 || (x < 2 && y < 2) || (x > 4 && y < 2) || (x < 2 && y > 4))
            p.drawRect(QRectF(at.x() + 18 + x * 8, at.y() + 22 + y * 8, 8, 8));
    // Last, because the foot covers the lowest 14 of the card.
    box(p, {at.x() - 12, at.y() + 108, 116, 32}, wood, 6);
}

using Draw = std::function<void(QPainter &)>;
const std::map<QString, Draw> &pictures()
{
    // Built at the first call and then kept. All places are meant for the canvas of 400 by 400 in
    // shopPicturePng; a new entry here is all that a new picture needs.
    static const std::map<QString, Draw> all{
        {"printer", [](QPainter &p) { printer(p, {70, 150, 260, 170}); }},
        {"printer-side", [](QPainter &p) {
             shadow(p, {90, 300, 230, 40});
             box(p, {110, 110, 190, 210}, black, 22);
             for (const double y : {190., 226., 262.})
                 box(p, {140, y, 62, 22}, steel, 4);
         }},
        {"pocket-printer", [](QPainter &p) { printer(p, {120, 170, 160, 150}); }},
        {"rolls", [](QPainter &p) { rolls(p, 140, 96); }},
        {"small-rolls", [](QPainter &p) { rolls(p, 120, 60); }},
        {"set", [](QPainter &p) {
             // From back to front: the printer reaches 6 over the drawer's top edge at 240, and
             // the roll ends at about 243, so both seem to stand on it.
             drawer(p, {50, 240, 300, 90});
             printer(p, {80, 140, 170, 106});
             roll(p, {266, 186}, 62, 36);
         }},
        {"drawer", [](QPainter &p) { drawer(p, {44, 150, 312, 140}); }},
        {"stands", [](QPainter &p) {
             shadow(p, {60, 300, 290, 40});
             stand(p, {90, 110});
             stand(p, {214, 180});
         }},
        {"labels", [](QPainter &p) {
             shadow(p, {70, 300, 260, 40});
             roll(p, {110, 110}, 180, 140);
             // Bars in three widths, 1.5, 2.5 and 3.5 in turn. They run from 150 to 251.5 and so
             // stay on the roll, which goes from 110 to 290.
             for (int i = 0; i < 15; ++i)
                 p.fillRect(QRectF(150 + i * 7, 200, i % 3 + 1.5, 54), black);
         }},
    };
    return all;
}

}

QByteArray shopPicturePng(const QString &name)
{
    const auto draw = pictures().find(name);
    if (draw == pictures().end())
        return {};
    QImage picture(400, 400, QImage::Format_RGB32);
    // A new QImage has undefined pixels, and the half-transparent shadows need a ground to blend
    // with.
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    draw->second(painter);
    // Ended by hand, because the image must not be saved while a painter is still at work on it.
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    return png;
}

}
