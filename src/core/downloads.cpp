/*
 * Chooses a folder for files and writes each one whole or not at all: the bytes go to a temporary
 * file first, which takes the final name in commit().
 */
#include "core/downloads.h"
#include "core/errors/errors.h"
#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>

QString downloadsFolder()
{
    const QString downloads = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    return downloads.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) : downloads;
}

QString saveFile(const QByteArray &bytes, QString name, const QString &folder)
{
    // A slash would otherwise be read as a folder within the path.
    name.replace('/', '-');   // a restaurant may have one in its name
    const QString path = QDir(folder).filePath(name);
    QSaveFile file(path);
    QDir().mkpath(folder);
    // A folder that could not be made shows here, when open() fails. Until commit() succeeds, an
    // older file of that name stays as it was.
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        throw StorageException(QStringLiteral("The file could not be saved in %1. Is there space, and may you write there?").arg(folder));
    return path;
}
