#include "core/db/server_clock.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include <QSysInfo>

namespace {

const QString offsetKey = QStringLiteral("clock.offsetMs");   // server time minus device time
const QString heardKey = QStringLiteral("clock.heard");       // the server's time, when that was by the clock that nobody sets, and of which boot

const QString &thisBoot()
{
    static const QString id = QString::fromLatin1(QSysInfo::bootUniqueId());
    return id;
}

struct Heard {
    qint64 server = 0, running = 0;
    bool isOfThisBoot = false;
};

std::optional<Heard> lastHeard(Tx &tx)
{
    const auto json = parseJson(getValue(tx, heardKey).value_or(QString()).toStdString());
    const JsonArray &heard = elementsOf(json ? &*json : nullptr);
    if (heard.size() != 3)
        return {};
    return Heard{wholeOf(heard[0]).value_or(0), wholeOf(heard[1]).value_or(0), textOf(heard[2]) == thisBoot()};
}

}

// The device's clock may have been set since the server told its time.
qint64 stampNow(Tx &tx, const Clock &clock)
{
    const qint64 now = clock.device() + getValue(tx, offsetKey).value_or(QString()).toLongLong();
    const auto heard = lastHeard(tx);
    if (!heard)
        return now;
    const qint64 since = heard->isOfThisBoot ? heard->server + clock.running() - heard->running : now;
    return since >= heard->server ? since : std::max(clock.device(), heard->server + 1);
}

void recordServerTime(Tx &tx, const Clock &clock, const Json *serverNow)
{
    const auto now = serverNow ? wholeOf(*serverNow) : std::nullopt;
    if (!now)
        return;
    const qint64 running = clock.running(), before = clock.milliseconds();
    setValue(tx, offsetKey, QString::number(*now - clock.device()));
    setValue(tx, heardKey, QString::fromStdString(writeJson(JsonArray{*now, running, jsonText(thisBoot())})));
    clock.heard(*now, running);
    if (const qint64 ahead = clock.milliseconds() - before; std::abs(ahead) > 60'000)
        moveLanTimes(tx, before - running, before, ahead);
}

void recallServerTime(Tx &tx, const Clock &clock)
{
    if (const auto heard = lastHeard(tx); heard && heard->isOfThisBoot)
        clock.heard(heard->server, heard->running);
}
