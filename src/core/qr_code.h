#pragma once
// A text as a QR code, to be drawn on paper or on a screen.
#include <QByteArray>

struct QrCode {
    static constexpr int quietZone = 4;   // modules that stay white on each side, or phones don't find it

    int side = 0;                         // in modules; 0: the text is too long for any code
    QByteArray modules = {};              // row by row, 1: dark

    static QrCode of(const QByteArray &text);
    bool isDark(int x, int y) const { return modules[qsizetype(y) * side + x]; }
};
