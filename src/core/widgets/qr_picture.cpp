/*
 * Paints a text as dark squares and leaves the background untouched. The code is worked out anew
 * at each paint, and nothing is drawn for an empty text.
 */
#include "core/widgets/qr_picture.h"
#include "core/qr_code.h"
#include "core/widgets/qml_type.h"
#include <QPainter>
#include <cmath>

QrPicture::QrPicture(QQuickItem *parent) : QQuickPaintedItem(parent)
{
    connect(this, &QrPicture::textChanged, this, [this] { update(); });
}

void QrPicture::paint(QPainter *painter)
{
    const QrCode code = QrCode::of(m_text.toUtf8());
    if (m_text.isEmpty() || code.side == 0)
        return;
    const double pixels = painter->device()->devicePixelRatioF();
    // With 200 units at ratio 1.5 and 29 modules, 300 / 29 is rounded down to 10 device pixels, or
    // 6.67 units.
    const double module = std::max(1.0, std::floor(std::min(width(), height()) * pixels / code.side)) / pixels;   // whole pixels are crisp
    painter->translate((width() - module * code.side) / 2, (height() - module * code.side) / 2);
    for (int y = 0; y < code.side; ++y)
        for (int x = 0; x < code.side; ++x)
            if (code.isDark(x, y))
                painter->fillRect(QRectF(x * module, y * module, module, module), QColor(0x1a, 0x1a, 0x1a));
}

TILLORA_QML_TYPE("Tillora.Kit", QrPicture)
#include "moc_qr_picture.cpp"
