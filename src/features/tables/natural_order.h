#pragma once
// The order in which people expect names with numbers: T2 before T10, whatever the case.
#include <QString>

int naturalCompare(const QString &a, const QString &b);   // below, equal to or above 0
