/*
 * Asks for a picture file, then reads it and decodes its QR code on a worker.
 */
#include "pages/camera/pick_qr_picture.h"
#include "core/async/on_worker.h"
#include "features/media/read_qr.h"
#include "pages/dialogs/dialogs.h"
#include <QFile>

static QString codeIn(const QString &path)
{
    QFile file(path);
    // A file that can't be opened gives the same empty text as a picture without a code.
    return file.open(QFile::ReadOnly) ? decodeQrImage(file.readAll()).value_or(QString()) : QString();
}

Task<std::optional<QString>> pickQrPicture(const QObject *page)
{
    const auto path = co_await askForFile(page, "Open a picture of the code", {"*.jpg", "*.jpeg", "*.png", "*.webp", "*.bmp", "*.gif"});
    if (!path)
        co_return std::nullopt;
    co_return co_await onWorker([path] { return codeIn(*path); });
}
