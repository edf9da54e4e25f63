#include "core/db/server_clock.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include <QLocale>
#include <QSysInfo>
#include <QTimeZone>
#include <algorithm>
#include <ctime>

namespace {

const QString offsetKey = QStringLiteral("clock.offsetMs");   // server time minus device time
const QString heardKey = QStringLiteral("clock.heard");       // the server's time, when that was by the clock that nobody sets, and of which boot
const QString zoneKey = QStringLiteral("clock.zone");         // the country's, where the device has another one and shows its time
const QString queue = QStringLiteral("queue");
constexpr qint64 mostOff = 3 * 60'000;       // that nobody minds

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

// That of the restaurants' country, if all of it has one time. Else it is not valid.
QTimeZone countryZone(Tx &tx)
{
    const std::vector<RestaurantRow> restaurants = allRestaurants(tx);
    const QString country = restaurants.empty() ? QString() : restaurants.front().country;
    const auto ids = QTimeZone::availableTimeZoneIds(QLocale::codeToTerritory(country));
    if (country.isEmpty() || ids.isEmpty() || !std::ranges::all_of(restaurants, [&](const RestaurantRow &restaurant) { return restaurant.country == country; }))
        return {};
    const auto offsets = [](const QByteArray &id) {
        const QTimeZone zone(id);
        return std::pair(zone.offsetFromUtc(QDateTime({2026, 1, 1}, {}, Qt::UTC)), zone.offsetFromUtc(QDateTime({2026, 7, 1}, {}, Qt::UTC)));
    };
    const bool isOne = std::ranges::all_of(ids, [&](const QByteArray &id) { return offsets(id) == offsets(ids.first()); });
    return isOne ? QTimeZone(ids.first()) : QTimeZone();
}

// By how much a clock in the device's zone is ahead when it shows the time of that one.
qint64 aheadWithTimeOf(const QTimeZone &zone, qint64 device)
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(device);
    return 1000 * (zone.offsetFromUtc(time) - time.offsetFromUtc());
}

void takeZone(const QTimeZone &zone)
{
    qputenv("TZ", zone.id());                // all local times of this program follow it
    tzset();
}

// Many computers come with another country's zone, and their owners only set the clock, by hand.
void followZone(Tx &tx, qint64 server)
{
    const qint64 device = tx.clock().device();
    if (std::abs(device - server) <= mostOff)
        return;
    const QTimeZone zone = countryZone(tx);
    const qint64 ahead = zone.isValid() ? aheadWithTimeOf(zone, device) : 0;
    if (ahead == 0 || std::abs(device - ahead - server) > mostOff)
        return;
    setValue(tx, zoneKey, QString::fromLatin1(zone.id()));
    takeZone(zone);
}

}

// The device's clock may have been set since the server told its time.
qint64 stampNow(Tx &tx)
{
    const qint64 now = tx.clock().device() + offset(tx);
    const auto heard = lastHeard(tx);
    if (!heard)
        return now;
    const qint64 since = heard->isOfThisBoot ? heard->server + tx.clock().running() - heard->running : now;
    return since >= heard->server ? since : std::max(tx.clock().milliseconds(), heard->server + 1);
}

void followClock(Tx &tx)
{
    const auto change = clockChange(tx, queue);
    if (!change)
        return;
    moveLanTimes(tx, change->from, change->to, change->ahead);
    if (tx.run("UPDATE outbox SET data = json_replace(data, '$.at', json_extract(data, '$.at') + ?3)"
               " WHERE kind <> 'order' AND iif(json_valid(data), json_extract(data, '$.at'), 0) BETWEEN ?1 AND ?2",
               change->from, change->to, change->ahead) > 0)
        tx.touch("outbox");
}

void recordServerTime(Tx &tx, const Json *serverNow)
{
    const auto now = serverNow ? wholeOf(*serverNow) : std::nullopt;
    if (!now)
        return;
    followZone(tx, *now);                    // before what was stored is moved to other hours
    followClock(tx);                         // somebody may have set it
    const qint64 running = tx.clock().running();
    setValue(tx, offsetKey, QString::number(*now - tx.clock().device()));
    setValue(tx, heardKey, QString::fromStdString(writeJson(JsonArray{*now, running, jsonText(thisBoot())})));
    tx.clock().heard(*now, running);
    followClock(tx);
}

void recallServerTime(Tx &tx)
{
    const Clock &clock = tx.clock();
    const auto heard = lastHeard(tx);
    const QTimeZone zone(getValue(tx, zoneKey).value_or(QString()).toLatin1());
    const qint64 device = clock.device(), ahead = zone.isValid() ? aheadWithTimeOf(zone, device) : 0;      // none: somebody has set it since
    if (ahead != 0)
        takeZone(zone);
    if (heard && heard->isOfThisBoot)
        return clock.heard(heard->server, heard->running);
    if (!heard)
        return;
    const bool wasWrong = std::abs(offset(tx)) > mostOff;    // when the server was heard last: the network may have put the clock right before
    if (ahead != 0 && wasWrong && device - ahead >= heard->server)   // else it has lost its date, or the clock was set right since
        return clock.heard(device - ahead, clock.running());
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

std::optional<ClockChange> clockChange(Tx &tx, const QString &who)
{
    constexpr qint64 mostAdjusted = 60'000;  // by the network, all the time
    constexpr qint64 aLittle = 3 * 60'000;   // by which stamps may be ahead of it
    const qint64 running = tx.clock().running(), start = tx.clock().milliseconds() - running;
    const auto before = knownStart(tx, who);
    if (before && std::abs(start - *before) <= mostAdjusted)
        return {};
    setValue(tx, startKey(who), QString::fromStdString(writeJson(JsonArray{start, jsonText(thisBoot())})));
    return before ? std::optional(ClockChange{*before, *before + running + aLittle, (start - *before) / 1000 * 1000}) : std::nullopt;
}
