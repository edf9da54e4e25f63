#pragma once
// How a later start speaks to the first: its link, and its right to bring a window forward, each ended by a zero byte.
#include <QStandardPaths>
#include <QString>

// A file of the person's own that only they can reach.
inline QString ownRuntimeFile(const char *name)
{
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + '/' + name;
}

inline QString handOverAddress() { return ownRuntimeFile("tillora.socket"); }
