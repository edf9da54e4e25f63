#pragma once
// Random texts that prove something, and the form in which they are stored.
#include <QString>

namespace cloud {

QString newSecret();                     // 43 characters that links may hold
QString sealed(const QString &secret);   // recognises it and doesn't give it away

}
