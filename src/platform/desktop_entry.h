#pragma once
// Shows this program among the others of the signed-in person, and makes the desktop open "tillora:" links with it.
#include <QString>

void registerProgram();   // does nothing when it is so already
QString programIcon();    // a file that the desktop can read

QString desktopEntry(const QString &program, const QString &iconFile);   // the file that says it
