#pragma once
#include <QString>

// As it is written between tags and in attributes. Control characters are left out: XML can't hold them.
QString xmlText(const QString &text);
