#pragma once
// What comes out of a receipt printer that gets these bytes: as a picture, as text, and what is wrong with it.
#include <QImage>
#include <QStringList>

struct PrintedSlip {
    QImage picture = {};
    QString text = {};       // "[picture]" stands for what is drawn
    QStringList codes = {};    // what phones read in its QR codes
    QStringList faults = {};   // commands that no printer knows, and what is too wide for the paper
    bool isCut = false;
};

QList<PrintedSlip> printedSlips(const QByteArray &bytes, int paperMm);
PrintedSlip printedSlip(const QByteArray &bytes, int paperMm);   // of one that is alone
