#pragma once
// Photos of dishes, logos and the like, made small before they are kept and uploaded.
#include "core/async/task.h"
#include <QByteArray>
#include <QImage>

// A JPEG of at most 40 KB whose longer edge has at most `maxSide` pixels, upright and on white where the photo is
// transparent. Throws ValidationException when that can't be had of it.
Task<QByteArray> compressPhoto(QByteArray photo, int maxSide = 800);

// For a worker: upright, on white, its longer edge within the side. Null when it is no photo.
QImage photoWithin(const QByteArray &photo, int side);
QByteArray jpegOf(const QImage &photo, int quality);
