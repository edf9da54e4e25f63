#pragma once
// What comes out of a receipt printer that gets these bytes.
#include <QImage>
#include <QStringList>

struct SlipPicture {
    QImage picture = {};
    QString text = {};         // "[picture]" stands for what is drawn
    QStringList faults = {};   // commands that no printer knows, and what is too wide for the paper
    bool isCut = false;
};

QList<SlipPicture> slipPictures(const QByteArray &bytes, int paperMm);
