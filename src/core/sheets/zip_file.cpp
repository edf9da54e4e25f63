/*
 * Packs parts into a ZIP archive in memory, and reads single parts back out of one, through
 * libzip. Writing gathers the parts, compresses them as the archive closes, then copies the result
 * out of a growing buffer. Reading gives each part a device that unpacks as it is read, counts
 * against a limit and holds the archive open, so a part may outlive its ZipArchive but not the
 * bytes beneath.
 */
#include "core/sheets/zip_file.h"
#include "core/errors/errors.h"
#include <zip.h>

namespace {

constexpr int fastest = 1;                   // a third larger, in a third of the time: somebody waits for it

class PartReader : public QIODevice {
public:
    PartReader(std::shared_ptr<zip> archive, zip_file *file, qint64 most) : m_archive(std::move(archive)), m_file(file, zip_fclose), m_left(most)
    {
        open(ReadOnly | Unbuffered);
    }
    bool isSequential() const override { return true; }

protected:
    qint64 readData(char *data, qint64 size) override
    {
        const qint64 read = zip_fread(m_file.get(), data, quint64(size));
        // Counts what was really unpacked. With 10 bytes allowed, reads of 8 and 4 leave 2 and
        // then -2, so the second one fails.
        m_left -= read;
        if (read >= 0 && m_left >= 0)
            return read;
        setErrorString(QStringLiteral("damaged or too large"));
        return -1;
    }
    qint64 writeData(const char *, qint64) override { return -1; }

private:
    std::shared_ptr<zip> m_archive;
    // Declared after the archive and so destroyed first: the file is closed while its archive
    // still exists.
    std::unique_ptr<zip_file, int (*)(zip_file *)> m_file;
    qint64 m_left;
};

}

QByteArray zipOf(const QList<ZipPart> &parts)
{
    const auto failed = [] { return StorageException("The file could not be written. Please try again."); };
    zip_source_t *target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_t *archive = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
    if (!archive) {
        zip_source_free(target);
        throw failed();
    }
    // Closing the archive gives up its reference to the target; this second one keeps the buffer
    // readable afterwards.
    zip_source_keep(target);
    const std::unique_ptr<zip_source_t, void (*)(zip_source_t *)> kept(target, zip_source_free);
    for (const ZipPart &part : parts) {
        // The bytes aren't copied. zip_close reads them, so the parts must stay unchanged until
        // then.
        zip_source_t *content = zip_source_buffer(archive, part.bytes.constData(), quint64(part.bytes.size()), 0);
        const zip_int64_t place = zip_file_add(archive, part.name.toUtf8().constData(), content, ZIP_FL_ENC_UTF_8);
        if (place < 0) {
            zip_source_free(content);
            zip_discard(archive);
            throw failed();
        }
        zip_set_file_compression(archive, zip_uint64_t(place), ZIP_CM_DEFLATE, fastest);
    }
    if (zip_close(archive) < 0) {
        zip_discard(archive);
        throw failed();
    }
    zip_stat_t size;
    if (zip_source_stat(target, &size) < 0 || zip_source_open(target) < 0)
        throw failed();
    QByteArray bytes(qsizetype(size.size), Qt::Uninitialized);
    const qint64 read = zip_source_read(target, bytes.data(), size.size);
    zip_source_close(target);
    if (read != bytes.size())
        throw failed();
    return bytes;
}

ZipArchive::ZipArchive(const QByteArray &bytes)
{
    zip_source_t *source = zip_source_buffer_create(bytes.constData(), quint64(bytes.size()), 0, nullptr);
    // Discards, as nothing is to be written back. A shared_ptr calls its deleter for a null
    // archive too, hence the check.
    m_zip = {zip_open_from_source(source, ZIP_RDONLY, nullptr), [](zip *archive) { if (archive) zip_discard(archive); }};
    if (!m_zip)
        zip_source_free(source);
}

std::unique_ptr<QIODevice> ZipArchive::part(const QString &name, qint64 most) const
{
    zip_file *file = zip_fopen(m_zip.get(), name.toUtf8().constData(), 0);
    return file ? std::make_unique<PartReader>(m_zip, file, most) : nullptr;
}
