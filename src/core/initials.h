#pragma once
#include <QString>

// What stands for a person or restaurant without a picture: the first letters of the first two words, or "?".
QString initialsOf(const QString &name);
