#pragma once
// Opens links in the programs that the person has for them, and says so where there is none.
#include <QString>

class QObject;
class QUrl;

void openOrSay(const QObject *page, const QUrl &link, const QString &missing = QStringLiteral("Could not open it"));
// They can paste the text elsewhere then; the notice says that it is copied.
void openOrCopy(const QObject *page, const QUrl &link, const QString &text, const QString &notice);
