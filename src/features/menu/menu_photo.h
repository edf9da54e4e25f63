#pragma once
// Photos of a printed menu, before they are sent to be read: made small, and looked at for what the reader couldn't do with.
#include "core/async/task.h"
#include <QByteArray>
#include <QString>

enum class PhotoQuality { Ok, Blurry, Dark, Glare, CutOff, NotMenu, Repeat };
QString photoQualityCode(PhotoQuality quality);              // "cut_off"
PhotoQuality photoQualityFromCode(const QString &code);      // Ok for any other word
QString photoQualityLabel(PhotoQuality quality);             // "Page cut off"
QString photoQualityAdvice(PhotoQuality quality);            // a sentence; empty where all is well

Task<QByteArray> prepareScanPhoto(QByteArray photo);         // an upright JPEG; throws ValidationException
Task<PhotoQuality> checkScanPhoto(QByteArray jpeg);          // dark, blurry, or well
PhotoQuality scanPhotoQuality(const QByteArray &jpeg);       // the same, here and now
