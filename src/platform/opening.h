#pragma once
// Opens things in other programs, as the person has set them up.
#include "core/async/task.h"
#include <QUrl>

Task<bool> openLink(QUrl link);             // a web page, a phone number, a chat …; false when no program takes it
void showInFolder(const QString &file);     // in the file manager, with the file marked where it can do that
