#pragma once
// Photos of dishes, logos and the like, made small before they are kept and uploaded.
#include "core/async/task.h"
#include <QByteArray>

// A JPEG of at most 40 KB whose longer edge has at most `maxSide` pixels, upright and on white where the photo is
// transparent. Throws ValidationException when that can't be had of it.
Task<QByteArray> compressPhoto(QByteArray photo, int maxSide = 800);
