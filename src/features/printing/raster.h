#pragma once
// A black-and-white picture as printers take it: row by row, eight dots a byte, the leftmost in the highest bit.
#include <QByteArray>

struct Raster {
    int width = 0, height = 0;   // in dots
    QByteArray bits = {};

    static Raster blank(int width, int height) { return {width, height, QByteArray(qsizetype((width + 7) / 8) * height, '\0')}; }
    int rowBytes() const { return (width + 7) / 8; }
    void blacken(int x, int y) { bits.data()[qsizetype(y) * rowBytes() + x / 8] |= char(0x80 >> (x % 8)); }
    bool isNull() const { return bits.isEmpty(); }
    bool operator==(const Raster &) const = default;
};
