/*
 * Runs a slip's write function against an EscPos on a worker, turns the bytes into a picture and a
 * text, and paints the picture scaled to the item. A new slip only marks the view stale; draw()
 * starts the work while the item is visible, and itemChange() lets a hidden one catch up once it
 * shows.
 */
#include "pages/widgets/slip_view.h"
#include "core/async/async.h"
#include "core/async/on_worker.h"
#include "core/widgets/qml_type.h"
#include "features/printing/slip_picture.h"
#include <QPainter>

void SlipView::setSlip(const QVariant &slip)
{
    m_slip = slip.value<SlipContent>();
    // Without a write function there is nothing to draw, and calling an empty one would throw.
    m_isStale = bool(m_slip.write);
    draw();
}

// A page that nobody sees may get a new slip with each bill.
void SlipView::draw()
{
    if (m_isStale && isVisible())
        launch("Drawing a slip", m_drawing.join(&SlipView::drawLatest, QPointer(this)));
}

// What changes meanwhile is drawn afterwards, once.
Task<> SlipView::drawLatest(QPointer<SlipView> self)
{
    while (self && std::exchange(self->m_isStale, false)) {
        // The worker gets copies, as the item may be destroyed or given another slip meanwhile.
        const auto draw = [slip = self->m_slip, images = self->m_images] {
            EscPos printer(slip.paper, images.get());
            slip.write(printer);
            return slipPictures(printer.bytes(), slip.paper.mm).value(0);
        };
        const SlipPicture drawn = co_await onWorker(draw);
        if (!self)
            co_return;
        self->m_picture = drawn.picture;
        self->m_text = drawn.text;
        // Emptied so that paint() scales the new picture even when the width is the same.
        self->m_scaled = {};
        self->fitHeight();
        self->update();
        emit self->drawn();
    }
}

void SlipView::geometryChange(const QRectF &now, const QRectF &before)
{
    QQuickPaintedItem::geometryChange(now, before);
    if (now.width() != before.width())
        fitHeight();
}

void SlipView::itemChange(ItemChange change, const ItemChangeData &data)
{
    QQuickPaintedItem::itemChange(change, data);
    if (change == ItemVisibleHasChanged)
        draw();
}

void SlipView::paint(QPainter *painter)
{
    if (m_picture.isNull())
        return;
    const double pixels = painter->device()->devicePixelRatioF();
    // In device pixels: 300 wide at a ratio of 2 needs 600.
    const int wide = qRound(width() * pixels);
    if (m_scaled.width() != wide)
        m_scaled = m_picture.scaledToWidth(wide, Qt::SmoothTransformation);
    m_scaled.setDevicePixelRatio(pixels);
    painter->drawImage(0, 0, m_scaled);
}

TILLORA_QML_TYPE("Tillora.Pages", SlipView)
#include "moc_slip_view.cpp"
