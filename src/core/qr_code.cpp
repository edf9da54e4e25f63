/*
 * Encodes bytes with libqrencode at error correction level M and keeps one byte per module.
 */
#include "core/qr_code.h"
#include <memory>
#include <qrencode.h>

QrCode QrCode::of(const QByteArray &text)
{
    constexpr int smallestThatFits = 0;
    const auto *bytes = reinterpret_cast<const unsigned char *>(text.constData());
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(QRcode_encodeData(int(text.size()), bytes, smallestThatFits, QR_ECLEVEL_M), &QRcode_free);
    if (!code)
        return {};
    QrCode result{.side = code->width, .modules = QByteArray(qsizetype(code->width) * code->width, '\0')};
    // Only the lowest bit says whether a module is dark; the others tell its role in the code.
    for (qsizetype i = 0; i < result.modules.size(); ++i)
        result.modules[i] = char(code->data[i] & 1);
    return result;
}
