#pragma once
// The paper in a receipt printer, and what that printer can do with it.

struct SlipPaper {
    int mm = 80;                 // wide, or 58
    bool autoCut = false;        // the printer has a cutter
    bool nativeQr = true;        // and draws QR codes by itself

    int chars() const { return mm > 58 ? 48 : 32; }   // a line
    int dots() const { return mm > 58 ? 576 : 384; }
};
