/*
 * Turns a printer's bytes into pictures of slips and reads the QR codes on each with ZXing.
 */
#include "support/printer/printed_slip.h"
// Must come before the include: it makes text() give UTF-8, as fromStdString expects.
#define ZX_USE_UTF8 1
#include <ZXing/ReadBarcode.h>

static QStringList codesOn(const QImage &picture)
{
    const QImage grey = picture.convertToFormat(QImage::Format_Grayscale8);
    // Rows of a QImage are padded to 4 bytes, so 101 pixels take 104 and the row length is passed
    // along. The view only points into `grey`, which must outlive it.
    const ZXing::ImageView view(grey.constBits(), grey.width(), grey.height(), ZXing::ImageFormat::Lum, int(grey.bytesPerLine()));
    QStringList codes;
    for (const ZXing::Result &code : ZXing::ReadBarcodes(view, ZXing::DecodeHints().setFormats(ZXing::BarcodeFormat::QRCode)))
        codes << QString::fromStdString(code.text());
    return codes;
}

QList<PrintedSlip> printedSlips(const QByteArray &bytes, int paperMm)
{
    QList<PrintedSlip> slips;
    for (const SlipPicture &slip : slipPictures(bytes, paperMm))
        slips.append({slip, codesOn(slip.picture)});
    return slips;
}

PrintedSlip printedSlip(const QByteArray &bytes, int paperMm)
{
    const QList<PrintedSlip> slips = printedSlips(bytes, paperMm);
    // None or several give an empty slip with a fault such as "2 slips", which a test can show.
    return slips.size() == 1 ? slips.first() : PrintedSlip{{.faults = {QStringLiteral("%1 slips").arg(slips.size())}}};
}
