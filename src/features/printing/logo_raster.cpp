/*
 * Turns a logo file into the black and white dots of a slip. The picture is decoded, loses the
 * blank rows at its top and bottom, is scaled into a box chosen by paper and size, and is dithered
 * last. The order matters: trimming first leaves more of the box to the logo, and scaling after
 * the dithering would spoil the pattern of dots.
 */
#include "features/printing/logo_raster.h"
#include <QImage>
#include <algorithm>
#include <vector>

namespace {

constexpr double white = 255;

QSize largest(int paperMm, KotFont size)
{
    const bool isWide = paperMm > 58;
    switch (size) {
    case KotFont::Small: return {isWide ? 160 : 112, 112};
    case KotFont::Large: return {isWide ? 368 : 256, 256};
    case KotFont::Medium: break;
    }
    return {isWide ? 224 : 160, 160};
}

// How light a dot is on white paper; its colours are premultiplied.
double greyOf(QRgb dot)
{
    // Adding what the alpha lacks puts the dot on white: a fully transparent one gives 255, opaque
    // black 0, and black with an alpha of 128 gives 127.
    return 0.299 * qRed(dot) + 0.587 * qGreen(dot) + 0.114 * qBlue(dot) + white - qAlpha(dot);
}

const QRgb *rowOf(const QImage &image, int y)
{
    // The cast needs 32 bits a dot, which the conversion in rasterizeLogo() provides.
    return reinterpret_cast<const QRgb *>(image.constScanLine(y));
}

QImage withoutBlankEdges(const QImage &image)
{
    const auto hasInk = [&image](int y) {
        return std::any_of(rowOf(image, y), rowOf(image, y) + image.width(), [](QRgb dot) { return greyOf(dot) < 0.92 * white; });
    };
    int first = 0, last = image.height() - 1;
    // Both loops stop when one row is left, so a picture without ink ends there and is returned
    // whole. With ink from row 20 to row 70, 51 rows remain.
    while (first < last && !hasInk(first))
        ++first;
    while (last > first && !hasInk(last))
        --last;
    return hasInk(first) ? image.copy(0, first, image.width(), last - first + 1) : image;
}

// Black dots as close together as the picture is dark: what a dot is too dark or too light, its neighbours make up for.
Raster dithered(const QImage &image)
{
    const int width = image.width(), height = image.height();
    Raster dots = Raster::blank(width, height);
    std::vector<double> errors(size_t(width) + 2), nextErrors(errors.size());   // one more at each end
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const size_t place = size_t(x) + 1;
            const double value = greyOf(rowOf(image, y)[x]) + errors[place];
            const bool isBlack = value < 128;
            if (isBlack)
                dots.blacken(x, y);
            // A value of 100 prints black and leaves an error of 100: 43.75 goes to the right, and
            // 18.75, 31.25 and 6.25 to the row below. The spare places at both ends take what
            // falls outside the picture, so the edges need no check.
            const double error = isBlack ? value : value - white;
            errors[place + 1] += error * 7 / 16;
            nextErrors[place - 1] += error * 3 / 16;
            nextErrors[place] += error * 5 / 16;
            nextErrors[place + 1] += error * 1 / 16;
        }
        errors.swap(nextErrors);
        std::ranges::fill(nextErrors, 0);
    }
    return dots;
}

}

Raster rasterizeLogo(const QByteArray &picture, int paperMm, KotFont size)
{
    const QImage decoded = QImage::fromData(picture).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (decoded.isNull())
        return {};
    const QImage image = withoutBlankEdges(decoded);
    const QSize most = largest(paperMm, size);
    // The smaller ratio keeps both sides inside: 1000 x 500 in a box of 224 x 160 takes 0.224 and
    // not 0.32, and becomes 224 x 112.
    const double scale = std::min({double(most.width()) / image.width(), double(most.height()) / image.height(), 1.0});
    // At least 1, since the height of a very flat picture could round to 0 and leave nothing to
    // print.
    const auto scaled = [scale](int length, int longest) { return std::clamp(qRound(length * scale), 1, longest); };
    const QSize target(scaled(image.width(), most.width()), scaled(image.height(), most.height()));
    return dithered(image.scaled(target, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}
