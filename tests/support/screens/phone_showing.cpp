/*
 * Paints a text's QR code on grey, with a white margin of 40 pixels, or five modules.
 */
#include "support/screens/phone_showing.h"
#include "core/qr_code.h"
#include <QPainter>

QImage phoneShowing(const QString &text)
{
    const QrCode code = QrCode::of(text.toUtf8());
    QImage phone(1280, 720, QImage::Format_RGB32);
    phone.fill(Qt::lightGray);
    QPainter painter(&phone);
    painter.translate(500, 200);
    painter.fillRect(-40, -40, code.side * 8 + 80, code.side * 8 + 80, Qt::white);
    // Modules lie row by row: with side 25, number 27 lands at x 16, y 8.
    for (int i = 0; i < code.modules.size(); ++i)
        if (code.modules[i])
            painter.fillRect(i % code.side * 8, i / code.side * 8, 8, 8, Qt::black);
    return phone;
}
