/*
 * Serves generated pictures to QML and loads the fonts built into the program. addPictures
 * registers the image providers under their names, and the engine owns them from then on. A shadow
 * is computed for each request from an id of the form "radius/blur".
 */
#include "core/widgets/pictures.h"
#include <QDirIterator>
#include <QFontDatabase>
#include <QQuickImageProvider>
#include <cmath>

namespace {

class Shadows : public QQuickImageProvider {
public:
    Shadows() : QQuickImageProvider(Image) {}
    QImage requestImage(const QString &id, QSize *size, const QSize &) override {
        const int radius = id.section('/', 0, 0).toInt(), blur = id.section('/', 1, 1).toInt();
        // Makes inner 4 for every radius and blur: an 8-pixel straight middle remains between the
        // corners.
        const int side = 2 * (radius + blur) + 8;
        QImage picture(side, side, QImage::Format_ARGB32_Premultiplied);
        for (int y = 0; y < side; ++y) {
            for (int x = 0; x < side; ++x) {
                const double half = side / 2.0, inner = half - blur - radius;
                const double dx = std::max(0.0, std::abs(x + 0.5 - half) - inner), dy = std::max(0.0, std::abs(y + 0.5 - half) - inner);
                // Falls from 1 at half a blur inside the rounded edge to 0 one blur outside. On
                // the edge it is 2/3, which the smooth curve turns into an alpha of 26.
                const double t = std::clamp(1 - (std::hypot(dx, dy) - radius + blur / 2.0) / (1.5 * blur), 0.0, 1.0);
                picture.setPixel(x, y, qRgba(0, 0, 0, int(36 * t * t * (3 - 2 * t))));
            }
        }
        if (size)
            *size = picture.size();
        return picture;
    }
};

}

void addPictures(QQmlEngine &engine)
{
    engine.addImageProvider("icon", iconPictures());
    engine.addImageProvider("shadow", new Shadows);
    engine.addImageProvider("photo", photoPictures());
}

void loadFonts()
{
    static const bool loaded = [] {
        QDirIterator fonts(":/fonts", {"*.otf", "*.ttf"}, QDir::Files);
        // An empty folder counts as a failure.
        bool all = fonts.hasNext();
        while (fonts.hasNext())
            all &= QFontDatabase::addApplicationFont(fonts.next()) >= 0;
        return all;
    }();
    if (!loaded)
        qWarning("The program's fonts can't be read.");
}
