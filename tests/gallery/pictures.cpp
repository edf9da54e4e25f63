/*
 * Compares the new picture with the stored one before overwriting it; an equal one leaves the file
 * untouched.
 */
#include "gallery/pictures.h"
#include <QFileInfo>

void keepPicture(const QImage &picture, const QString &file, bool varies)
{
    const QString before = file.chopped(4) + ".before.png";
    // QFile::rename() doesn't overwrite, so an older copy has to go first.
    QFile::remove(before);
    if (const QImage last(file); !last.isNull() && !varies) {
        if (last == picture.convertToFormat(last.format()))
            return;
        printf("%s has changed\n", qPrintable(QFileInfo(file).completeBaseName()));
        QFile::rename(file, before);
    }
    if (!picture.save(file))
        qWarning("%s can't be written", qPrintable(file));
}
