#pragma once
// Reads QR codes from pictures. It takes a while: do it on a worker thread.
#include <QByteArray>
#include <QImage>
#include <QString>
#include <optional>

std::optional<QString> readQr(const QImage &picture);
std::optional<QString> decodeQrImage(const QByteArray &file);   // of a picture in any usual format
