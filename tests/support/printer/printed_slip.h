#pragma once
// What comes out of a receipt printer that gets these bytes, with the QR codes on it.
#include "features/printing/slip_picture.h"

struct PrintedSlip : SlipPicture {
    QStringList codes = {};    // what phones read in them
};

QList<PrintedSlip> printedSlips(const QByteArray &bytes, int paperMm);
PrintedSlip printedSlip(const QByteArray &bytes, int paperMm);   // of one that is alone
