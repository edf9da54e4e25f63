#include "core/db/server_clock.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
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

// Behind others that waited before, a change may be queued by a later time than the clock showed.
void followClock(Tx &tx, const Clock &clock)
{
    const auto change = clockChange(tx, clock, QStringLiteral("queue"));
    if (!change)
        return;
    moveLanTimes(tx, change->from, change->to, change->ahead);
    if (tx.run("UPDATE outbox SET data = json_replace(data, '$.at', iif(created_at BETWEEN ?1 AND ?2, created_at + ?3, ?4))"
               " WHERE (created_at BETWEEN ?1 AND ?2 OR rowid > ?5) AND json_valid(data)",
               change->from, change->to, change->ahead, clock.milliseconds(), change->lastRow) > 0)
        tx.touch("outbox");
}

void recordServerTime(Tx &tx, const Clock &clock, const Json *serverNow)
{
    const auto now = serverNow ? wholeOf(*serverNow) : std::nullopt;
    if (!now)
        return;
    followClock(tx, clock);                  // somebody may have set it
    const qint64 running = clock.running();
    setValue(tx, offsetKey, QString::number(*now - clock.device()));
    setValue(tx, heardKey, QString::fromStdString(writeJson(JsonArray{*now, running, jsonText(thisBoot())})));
    clock.heard(*now, running);
    followClock(tx, clock);
}

void recallServerTime(Tx &tx, const Clock &clock)
{
    if (const auto heard = lastHeard(tx); heard && heard->isOfThisBoot)
        clock.heard(heard->server, heard->running);
}

bool isTimeUnsure(Tx &tx)
{
    const auto heard = lastHeard(tx);
    return heard && !heard->isOfThisBoot;
}

bool ClockChange::moves(qint64 &milliseconds) const
{
    const bool isOfOldClock = milliseconds >= from && milliseconds <= to;
    milliseconds += isOfOldClock ? ahead : 0;
    return isOfOldClock;
}

std::optional<ClockChange> clockChange(Tx &tx, const Clock &clock, const QString &who)
{
    constexpr qint64 mostAdjusted = 60'000;  // by the network, all the time
    const QString key = "clock.start." + who;        // when the computer did, by the till's clock, what waited then, and which of its starts that was
    const qint64 running = clock.running(), start = clock.milliseconds() - running;
    const auto json = parseJson(getValue(tx, key).value_or(QString()).toStdString());
    const JsonArray &known = elementsOf(json ? &*json : nullptr);
    const auto before = known.size() == 3 && textOf(known[2]) == thisBoot() ? wholeOf(known[0]) : std::nullopt;
    if (before && std::abs(start - *before) <= mostAdjusted)
        return {};
    setValue(tx, key, QString::fromStdString(writeJson(JsonArray{start, lastOutboxRow(tx), jsonText(thisBoot())})));
    return before ? std::optional(ClockChange{*before, *before + running, start - *before, wholeOf(known[1]).value_or(0)}) : std::nullopt;
}
