/*
 * Makes ids, either at random or by hashing the act that they stand for, and reads single
 * characters of them as people type them.
 */
#include "core/ids.h"
#include <QUuid>

static constexpr QLatin1String characters("0123456789ABCDEFGHJKMNPQRSTVWXYZ");   // none that are easily confused

QString idOf(const QString &act)
{
    static const QUuid urls(QStringLiteral("6ba7b811-9dad-11d1-80b4-00c04fd430c8"));
    // Version 5 hashes the namespace and the name. Another namespace or prefix would give other
    // ids for acts already recorded.
    return QUuid::createUuidV5(urls, "tillora:" + act).toString(QUuid::WithoutBraces);
}

int Ids::year(const Clock &clock)
{
    constexpr int aheadOfUtc = 330 * 60;
    // At 18:30 UTC on 31 December 2025 it is midnight in India, and this gives 26.
    return clock.now().toOffsetFromUtc(aheadOfUtc).date().year() % 100;
}

QString Ids::create(const Clock &clock, QRandomGenerator &random)
{
    return QStringLiteral("%1").arg(year(clock), 2, 10, QLatin1Char('0')) + ShortIds::create(8, random);
}

QString ShortIds::create(int length, QRandomGenerator &random)
{
    QString id;
    // bounded(32) gives 0 to 31, a place for each of the 32 characters.
    for (int i = 0; i < length; ++i)
        id += characters[random.bounded(32)];
    return id;
}

std::optional<QChar> idCharacter(QChar typed)
{
    const QChar letter = typed.toUpper();
    if (letter == 'O')
        return '0';
    if (letter == 'I' || letter == 'L')
        return '1';
    // "U" is not among them and gives nothing.
    return characters.contains(letter) ? std::optional(letter) : std::nullopt;
}
