#pragma once
// Opens things in other programs, as the person has set them up.
#include <QString>

class QUrl;

bool openLink(const QUrl &link);            // a web page, a phone number, a chat …; false when no program takes it
void showInFolder(const QString &file);     // in the file manager, with the file marked where it can do that
