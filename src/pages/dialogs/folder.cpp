/*
 * Lists one folder for the file dialog, reading the disk anew each time QML asks for the entries.
 */
#include "pages/dialogs/folder.h"
#include "core/widgets/qml_type.h"
#include <QDir>
#include <QImageReader>
#include <QUrl>

TILLORA_QML_TYPE("Tillora.Pages", Folder)

QString Folder::parentPath() const
{
    // cdUp() changes a local QDir, not m_path, and fails at the root.
    QDir folder(m_path);
    return folder.cdUp() ? folder.path() : QString();
}

QVariantList Folder::entries() const
{
    QVariantList entries;
    // AllDirs exempts folders from the patterns, so with "*.jpg" one can still walk into them.
    const QDir::Filters filters = QDir::AllDirs | QDir::Files | QDir::NoDotAndDotDot;
    const QList<QByteArray> pictures = QImageReader::supportedImageFormats();
    for (const QFileInfo &entry : QDir(m_path).entryInfoList(m_patterns, filters, QDir::DirsFirst | QDir::IgnoreCase | QDir::LocaleAware)) {
        // Judged by the suffix alone: "Tea.JPG" gives "jpg".
        const bool picture = pictures.contains(entry.suffix().toLower().toUtf8());
        entries.append(QVariantMap{{"name", entry.fileName()}, {"path", entry.filePath()}, {"folder", entry.isDir()},
                                   {"picture", picture ? QUrl::fromLocalFile(entry.filePath()).toString() : QString()}});
    }
    return entries;
}

#include "moc_folder.cpp"
