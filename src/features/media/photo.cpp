/*
 * Shrinks a photo to a small JPEG. compressPhoto runs compressed on a worker, which decodes once
 * through photoWithin and then tries ever smaller sides and qualities until jpegOf gives few
 * enough bytes.
 */
#include "features/media/photo.h"
#include "core/async/on_worker.h"
#include "core/errors/errors.h"
#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <algorithm>
#include <array>
#include <vector>

namespace {

// In bytes: 40 × 1024.
constexpr qsizetype largest = 40960;

// Never enlarges. A very thin picture keeps at least one pixel: 4000 × 2 within 800 would
// otherwise become 800 × 0.
QSize within(QSize size, int side)
{
    return std::max(size.width(), size.height()) <= side ? size : size.scaled(side, side, Qt::KeepAspectRatio).expandedTo({1, 1});
}

// Read no larger than needed: a camera's photo would fill hundreds of megabytes.
QImage read(QByteArray photo, int side)
{
    QBuffer buffer(&photo);
    QImageReader reader(&buffer);
    // Turns the picture as its metadata says. The limit is the same for both edges, so a quarter
    // turn doesn't break it.
    reader.setAutoTransform(true);
    if (reader.size().isValid())
        reader.setScaledSize(within(reader.size(), side));
    return reader.read();
}

QImage onWhite(const QImage &photo)
{
    if (!photo.hasAlphaChannel())
        return photo;
    QImage paper(photo.size(), QImage::Format_RGB32);
    paper.fill(Qt::white);
    QPainter(&paper).drawImage(0, 0, photo);
    return paper;
}

ValidationException unusable()
{
    return ValidationException("This photo could not be made small enough. Try another one.");
}

QByteArray compressed(const QByteArray &photo, int maxSide)
{
    const QImage whole = photoWithin(photo, maxSide);
    if (whole.isNull())
        throw unusable();
    std::vector<int> sides{maxSide};
    // A side of 500 gives 500, 480 and 360, so a smaller limit is never exceeded.
    std::ranges::copy_if(std::array{800, 640, 480, 360}, std::back_inserter(sides), [maxSide](int side) { return side < maxSide; });
    for (const int side : sides) {
        // Scaled from the decoded picture each time, so losses don't add up.
        const QImage sized = whole.scaled(within(whole.size(), side), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        // Quality drops before size does.
        for (const int quality : {80, 65, 50, 35})
            if (QByteArray jpeg = jpegOf(sized, quality); jpeg.size() <= largest)
                return jpeg;
    }
    throw unusable();
}

}

QImage photoWithin(const QByteArray &photo, int side)
{
    return onWhite(read(photo, side));
}

QByteArray jpegOf(const QImage &photo, int quality)
{
    QByteArray jpeg;
    QBuffer buffer(&jpeg);
    photo.save(&buffer, "JPEG", quality);
    return jpeg;
}

Task<QByteArray> compressPhoto(QByteArray photo, int maxSide)
{
    co_return co_await onWorker([photo, maxSide] { return compressed(photo, maxSide); });
}
