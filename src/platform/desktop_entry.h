#pragma once
// Shows this program among the others of the signed-in person, and makes the desktop open "tillora:" links with it.
#include <QString>

void registerProgram(const QString &program, const QString &iconFile);   // does nothing when it is so already

QString desktopEntry(const QString &program, const QString &iconFile);   // the file that says it
