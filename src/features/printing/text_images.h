#pragma once
// Lines that a printer has no characters for, drawn as pictures. Those drawn before are at hand for copies and reprints.
#include "features/printing/raster.h"
#include <QCache>
#include <QMutex>
#include <QString>

struct TextImageRequest {
    QString text;                // in as many lines as it takes
    QString prefix = {};         // stands before it; further lines begin after it
    int prefixWidth = 0;         // dots, where the prefix needs less
    bool bold = false, centred = false;
    double scale = 1;            // of the size that goes with a printer's own characters
    int indent = 0, width = 0;   // dots; the width is the paper's

    bool operator==(const TextImageRequest &) const = default;
    friend size_t qHash(const TextImageRequest &r, size_t seed) { return qHashMulti(seed, r.text, r.prefix, r.prefixWidth, r.bold, r.centred, r.scale, r.indent, r.width); }
};

class TextImages {
public:
    // Both for all threads.
    Raster draw(const TextImageRequest &request);   // null when it can't be drawn
    static int widthOf(const QString &text, bool bold, double scale);

private:
    static constexpr qsizetype mostBytes = 2 << 20, mostImages = 300;

    QMutex m_mutex;
    QCache<TextImageRequest, Raster> m_drawn{mostBytes};
};
