#include "core/ids.h"

int Ids::year(const Clock &clock)
{
    constexpr int aheadOfUtc = 330 * 60;
    return clock.now().toOffsetFromUtc(aheadOfUtc).date().year() % 100;
}

QString Ids::create(const Clock &clock, QRandomGenerator &random)
{
    return QStringLiteral("%1").arg(year(clock), 2, 10, QLatin1Char('0')) + ShortIds::create(8, random);
}

QString ShortIds::create(int length, QRandomGenerator &random)
{
    constexpr char letters[] = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";   // none that are easily confused
    QString id;
    for (int i = 0; i < length; ++i)
        id += QLatin1Char(letters[random.bounded(32)]);
    return id;
}
