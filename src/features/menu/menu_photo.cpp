/*
 * Shrinks photos of menu pages to JPEGs, judges whether they are dark or blurred, and translates
 * quality codes. prepareScanPhoto and checkScanPhoto do the image work on a worker and resume with
 * the result; scanPhotoQuality does the same check at once on the calling thread. The other
 * verdicts, such as glare, don't arise from this check and enter only as codes through
 * photoQualityFromCode.
 */
#include "features/menu/menu_photo.h"
#include "core/async/on_worker.h"
#include "core/errors/errors.h"
#include "features/media/photo.h"
#include <QImage>
#include <algorithm>
#include <array>

namespace {

struct QualityTexts {
    const char *code, *label, *advice;
};
// Indexed by the value of PhotoQuality, in both directions, so the entries must stand in the order
// of the enum: "cut_off" is at 4, as CutOff is.
constexpr std::array<QualityTexts, 7> texts{{
    {"ok", "Clear", ""},
    {"blurry", "Blurry", "Hold the phone still and tap the screen to focus."},
    {"dark", "Too dark", "Take it in brighter light, or turn on the flash."},
    {"glare", "Glare on the page", "Tilt the phone a little so the light does not reflect."},
    {"cut_off", "Page cut off", "Step back so the whole page is in the photo."},
    {"not_menu", "Not a menu", "Take a photo of a menu page."},
    {"repeat", "Same page twice", "This page was already in another photo."},
}};

// The mean from 0, black, to 255, white. The picture must have pixels, or this divides by zero.
double brightness(const QImage &grey)
{
    qint64 sum = 0;
    // Goes line by line through constScanLine, because QImage pads its lines and the pixels aren't
    // one unbroken run.
    for (int y = 0; y < grey.height(); ++y)
        for (int x = 0; x < grey.width(); ++x)
            sum += grey.constScanLine(y)[x];
    return double(sum) / (double(grey.width()) * grey.height());
}

// How much neighbours differ: the variance of the Laplacian. Blurred letters have no edges.
double sharpness(const QImage &grey)
{
    qint64 sum = 0, squares = 0;
    // The outermost pixels lack a neighbour and are left out. The picture must therefore be at
    // least 3 by 3, or the count below is zero.
    for (int y = 1; y < grey.height() - 1; ++y) {
        const uchar *above = grey.constScanLine(y - 1), *line = grey.constScanLine(y), *below = grey.constScanLine(y + 1);
        for (int x = 1; x < grey.width() - 1; ++x) {
            // An even area gives 0; a black dot on a ground of 200 gives 4 * 200 - 0 = 800. The
            // extremes are 1020 either way, whose square still fits an int.
            const int edge = line[x - 1] + line[x + 1] + above[x] + below[x] - 4 * line[x];
            sum += edge;
            squares += edge * edge;
        }
    }
    const double count = double(grey.width() - 2) * (grey.height() - 2), mean = double(sum) / count;
    return double(squares) / count - mean * mean;
}

}

QString photoQualityCode(PhotoQuality quality)
{
    return texts[size_t(quality)].code;
}

PhotoQuality photoQualityFromCode(const QString &code)
{
    const auto found = std::ranges::find_if(texts, [&](const QualityTexts &text) { return code == QLatin1String(text.code); });
    return found == texts.end() ? PhotoQuality::Ok : PhotoQuality(found - texts.begin());
}

QString photoQualityLabel(PhotoQuality quality)
{
    return texts[size_t(quality)].label;
}

QString photoQualityAdvice(PhotoQuality quality)
{
    return texts[size_t(quality)].advice;
}

Task<QByteArray> prepareScanPhoto(QByteArray photo)
{
    // The worker reports failure as an empty array, and the exception is thrown only after the
    // co_await. The photo is captured by value, so the worker has its own hold on the bytes.
    const QByteArray jpeg = co_await onWorker([photo] {
        const QImage page = photoWithin(photo, 1568);
        return page.isNull() ? QByteArray() : jpegOf(page, 82);
    });
    if (jpeg.isEmpty())
        throw ValidationException("This photo could not be opened. Try another one.");
    co_return jpeg;
}

Task<PhotoQuality> checkScanPhoto(QByteArray jpeg)
{
    co_return co_await onWorker([jpeg] { return scanPhotoQuality(jpeg); });
}

PhotoQuality scanPhotoQuality(const QByteArray &jpeg)
{
    // One width for all, so that the limit for sharpness means the same for small and large
    // photos.
    const QImage grey = QImage::fromData(jpeg).scaledToWidth(480, Qt::SmoothTransformation).convertToFormat(QImage::Format_Grayscale8);
    // Bytes that are no image give a null picture of width 0 and land here too: they count as Ok.
    if (grey.width() < 3 || grey.height() < 3)
        return PhotoQuality::Ok;
    // Asked before sharpness: a dark photo has weak edges as well and would be called blurry.
    if (brightness(grey) < 55)
        return PhotoQuality::Dark;
    return sharpness(grey) < 30 ? PhotoQuality::Blurry : PhotoQuality::Ok;
}
