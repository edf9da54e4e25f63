#include "core/db/server_clock.h"
#include "core/db/key_values.h"
#include <QSysInfo>

namespace {

const QString offsetKey = QStringLiteral("clock.offsetMs");   // server time minus device time
const QString heardKey = QStringLiteral("clock.heard");       // the server's time, when that was by the clock that nobody sets, and of which boot

const QString &thisBoot()
{
    static const QString id = QString::fromLatin1(QSysInfo::bootUniqueId());
    return id;
}

}

// The device's clock may have been set since the server told its time.
qint64 stampNow(Tx &tx, const Clock &clock)
{
    qint64 now = clock.milliseconds() + getValue(tx, offsetKey).value_or(QString()).toLongLong();
    const auto json = parseJson(getValue(tx, heardKey).value_or(QString()).toStdString());
    const JsonArray &heard = elementsOf(json ? &*json : nullptr);
    if (heard.size() != 3)
        return now;
    const qint64 then = wholeOf(heard[0]).value_or(0);
    if (textOf(heard[2]) == thisBoot())
        now = then + clock.running() - wholeOf(heard[1]).value_or(0);
    return now >= then ? now : std::max(clock.milliseconds(), then + 1);
}

void recordServerTime(Tx &tx, const Clock &clock, const Json *serverNow)
{
    const auto now = serverNow ? wholeOf(*serverNow) : std::nullopt;
    if (!now)
        return;
    setValue(tx, offsetKey, QString::number(*now - clock.milliseconds()));
    setValue(tx, heardKey, QString::fromStdString(writeJson(JsonArray{*now, clock.running(), jsonText(thisBoot())})));
}
