#pragma once
// What a camera sees when a phone that shows a QR code is held before it.
#include <QImage>

QImage phoneShowing(const QString &text);
