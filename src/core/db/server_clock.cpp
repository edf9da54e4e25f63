#include "core/db/server_clock.h"
#include "core/db/key_values.h"

static const char *const offsetKey = "clock.offsetMs";   // server time minus device time

qint64 stampNow(Tx &tx, const Clock &clock)
{
    return clock.milliseconds() + getValue(tx, offsetKey).value_or(QString()).toLongLong();
}

void recordServerTime(Tx &tx, const Clock &clock, const Json *serverNow)
{
    if (const auto now = serverNow ? wholeOf(*serverNow) : std::nullopt)
        setValue(tx, offsetKey, QString::number(*now - clock.milliseconds()));
}
