/*
 * Takes capitals from the start of a name's first two words.
 */
#include "core/initials.h"
#include <QStringList>

QString initialsOf(const QString &name)
{
    QString initials;
    const QStringList words = name.simplified().split(' ', Qt::SkipEmptyParts);
    // A character beyond 16 bits fills two QChars, and half of one could not be shown.
    for (const QString &word : words.first(std::min<qsizetype>(2, words.size())))
        initials += word.first(word.front().isHighSurrogate() ? 2 : 1).toUpper();
    return initials.isEmpty() ? QStringLiteral("?") : initials;
}
