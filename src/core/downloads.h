#pragma once
// Files that people take out of Tillora: reports, menus, exports.
#include <QString>

QString downloadsFolder();

// Takes the place of a file of that name. Returns the path; throws StorageException.
QString saveFile(const QByteArray &bytes, QString name, const QString &folder = downloadsFolder());
