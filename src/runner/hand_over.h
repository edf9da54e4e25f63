#pragma once
// How a later start speaks to the first: its link, and its right to bring a window forward, each ended by a zero byte.
#include <QStandardPaths>
#include <QString>

// With TILLORA_DATA a till lives in a folder of its own, beside the person's usual one. Empty without it.
inline QString separateFolder() { return qEnvironmentVariable("TILLORA_DATA"); }

// A file of the person's own that only they can reach.
inline QString ownRuntimeFile(const char *name)
{
    const QString folder = separateFolder();
    return (folder.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) : folder) + '/' + name;
}

inline QString handOverAddress() { return ownRuntimeFile("tillora.socket"); }
