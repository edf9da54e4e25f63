#pragma once
// The parts of a ZIP archive in memory, by their names. Archives come from anywhere: a part is read piece by piece, and no
// further than it is allowed to grow.
#include <QIODevice>
#include <memory>

struct zip;
struct zip_file;

struct ZipPart {
    QString name;
    QByteArray bytes;
};
QByteArray zipOf(const QList<ZipPart> &parts);       // throws StorageException

class ZipArchive {
public:
    explicit ZipArchive(const QByteArray &bytes);    // which must outlive it
    bool isOpen() const { return m_zip != nullptr; }

    // Nothing when there is no such part. A damaged part and one of more than `most` bytes end early, with an error.
    std::unique_ptr<QIODevice> part(const QString &name, qint64 most) const;

private:
    std::shared_ptr<zip> m_zip;
};
