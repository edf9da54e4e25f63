#include "core/db/server_clock.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include <QSysInfo>

namespace {

const QString offsetKey = QStringLiteral("clock.offsetMs");   // server time minus device time
const QString heardKey = QStringLiteral("clock.heard");       // the server's time, when that was by the clock that nobody sets, and of which boot
const QString queue = QStringLiteral("queue");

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

qint64 offset(Tx &tx)
{
    return getValue(tx, offsetKey).value_or(QString()).toLongLong();
}

// When the computer did, by the till's clock, as far as this one has asked since.
QString startKey(const QString &who)
{
    return "clock.start." + who;
}

std::optional<qint64> knownStart(Tx &tx, const QString &who)
{
    const auto json = parseJson(getValue(tx, startKey(who)).value_or(QString()).toStdString());
    const JsonArray &known = elementsOf(json ? &*json : nullptr);
    return known.size() == 2 && textOf(known[1]) == thisBoot() ? wholeOf(known[0]) : std::nullopt;
}

}

// The device's clock may have been set since the server told its time.
qint64 stampNow(Tx &tx, const Clock &clock)
{
    const qint64 now = clock.device() + offset(tx);
    const auto heard = lastHeard(tx);
    if (!heard)
        return now;
    const qint64 since = heard->isOfThisBoot ? heard->server + clock.running() - heard->running : now;
    return since >= heard->server ? since : std::max(clock.milliseconds(), heard->server + 1);
}

void followClock(Tx &tx, const Clock &clock)
{
    const auto change = clockChange(tx, clock, queue);
    if (!change)
        return;
    moveLanTimes(tx, change->from, change->to, change->ahead);
    if (tx.run("UPDATE outbox SET data = json_replace(data, '$.at', json_extract(data, '$.at') + ?3)"
               " WHERE kind <> 'order' AND iif(json_valid(data), json_extract(data, '$.at'), 0) BETWEEN ?1 AND ?2",
               change->from, change->to, change->ahead) > 0)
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
    const auto heard = lastHeard(tx);
    if (heard && heard->isOfThisBoot)
        return clock.heard(heard->server, heard->running);
    if (!heard)
        return;
    qint64 guess = std::max(heard->server, clock.device() + offset(tx) - clock.running());
    tx.each("SELECT max(created_at) FROM outbox", [&guess](SQLite::Statement &row) { guess = std::max<qint64>(guess, row.getColumn(0).getInt64()); });
    clock.startedAfter(heard->server, knownStart(tx, queue).value_or(guess));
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

void ClockChange::moveAll(Json &json) const
{
    if (JsonObject *object = json.if_object()) {
        for (auto &member : *object)
            moveAll(member.value());
    } else if (JsonArray *list = json.if_array()) {
        for (Json &element : *list)
            moveAll(element);
    } else if (json.is_int64()) {
        qint64 time = json.get_int64();
        if (time >= from / 1000 && time <= to / 1000)
            json = time + ahead / 1000;
        else if (moves(time))
            json = time;
    }
}

std::optional<ClockChange> clockChange(Tx &tx, const Clock &clock, const QString &who)
{
    constexpr qint64 mostAdjusted = 60'000;  // by the network, all the time
    constexpr qint64 aLittle = 3 * 60'000;   // by which stamps may be ahead of it
    const qint64 running = clock.running(), start = clock.milliseconds() - running;
    const auto before = knownStart(tx, who);
    if (before && std::abs(start - *before) <= mostAdjusted)
        return {};
    setValue(tx, startKey(who), QString::fromStdString(writeJson(JsonArray{start, jsonText(thisBoot())})));
    return before ? std::optional(ClockChange{*before, *before + running + aLittle, (start - *before) / 1000 * 1000}) : std::nullopt;
}
