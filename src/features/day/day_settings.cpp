/*
 * Reads the restaurant's settings for opening, closing and shifts, and handles its billers and
 * their PINs. DaySettings::of decodes the billers and sorts them by start, and billerAt relies on
 * that order when it has to guess who comes next. A PIN itself isn't kept: setPin stores a salt
 * and a hash, and checkPin hashes what was typed in the same way and compares.
 */
#include "features/day/day_settings.h"
#include "core/time_of_day.h"
#include <QCryptographicHash>
#include <QDateTime>
#include <QRandomGenerator>
#include <algorithm>

namespace {

QString randomText(int length)
{
    static constexpr char characters[] = "abcdefghijkmnpqrstuvwxyz23456789";
    QString text;
    // The bound is the number of characters above, which leave out l, o, 0 and 1 as easily
    // misread. Both have to change together.
    for (int i = 0; i < length; ++i)
        text += QLatin1Char(characters[QRandomGenerator::system()->bounded(32)]);
    return text;
}

// As on all devices of the restaurant.
QString pinHash(const QString &restaurantId, const QString &billerKey, const QString &salt, const QString &pin)
{
    // The restaurant and the biller's key are part of the hash, so a PIN stops matching if either
    // changes, or if the order or the separator does.
    const QString text = QStringList{QStringLiteral("ruvidizod-badge"), restaurantId, billerKey, salt, pin}.join(':');
    return QString::fromLatin1(QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256).toHex());
}

}

Biller Biller::create(const QString &restaurantId, const QString &name, const QString &pin)
{
    Biller biller{.key = 'b' + randomText(7), .name = name.trimmed(), .salt = {}, .hash = {}};
    // The key has to be there first, since the hash covers it.
    biller.setPin(restaurantId, pin);
    return biller;
}

void Biller::setPin(const QString &restaurantId, const QString &pin)
{
    // Each new PIN gets a new salt, before the hash that uses it.
    salt = randomText(12);
    hash = pinHash(restaurantId, key, salt, pin);
}

bool Biller::checkPin(const QString &restaurantId, const QString &pin) const
{
    return pinHash(restaurantId, key, salt, pin) == hash;
}

std::optional<Biller> Biller::decode(const QString &key, const Json &value)
{
    const auto text = textOf(value);
    // A biller may be stored as a text holding JSON, as encode writes it, or as an object.
    const JsonObject json = text ? parseJsonObject(text->toStdString()) : membersOf(&value);
    const auto name = textAt(json, "n"), salt = textAt(json, "s"), hash = textAt(json, "h");
    if (!name || !salt || !hash)
        return std::nullopt;
    return Biller{.key = key, .name = *name, .salt = *salt, .hash = *hash, .from = wholeAt(json, "f"), .to = wholeAt(json, "t")};
}

QString Biller::encode() const
{
    JsonObject json{{"n", jsonText(name)}, {"s", jsonText(salt)}, {"h", jsonText(hash)}};
    if (from)
        json["f"] = *from;
    if (to)
        json["t"] = *to;
    return QString::fromStdString(writeJson(json));
}

bool Biller::worksAt(int minutes) const
{
    if (!from || !to)
        return false;
    // From 1080 to 120 runs over midnight: 1380 and 60 are in it, 120 no longer is. Where both are
    // equal, no minute is.
    return *to < *from ? minutes >= *from || minutes < *to : minutes >= *from && minutes < *to;
}

QString Biller::hours() const
{
    return from && to ? minutesText(*from) + QStringLiteral(" – ") + minutesText(*to) : QString();
}

DaySettings DaySettings::of(const Restaurant &restaurant)
{
    const JsonObject &day = groupAt(restaurant.settings, "dy"), &shifts = groupAt(restaurant.settings, "sf");
    const auto remindAt = wholeAt(day, "rm");
    // A reminder time switches the closing of the day on, even without its own flag.
    DaySettings settings{.openDay = flagAt(day, "op"), .closeDay = flagAt(day, "cl") || remindAt, .remindAt = remindAt, .shiftsOn = flagAt(shifts, "on")};
    // Billers without a start sort as 1440, after any who begin during the day. Those with equal
    // starts stay in the order they are read.
    const auto start = [](const Biller &biller) { return biller.from.value_or(24 * 60); };
    for (const auto &entry : groupAt(shifts, "b"))
        if (auto biller = Biller::decode(fromJsonText(entry.key()), entry.value()))
            settings.billers.insert(std::ranges::upper_bound(settings.billers, start(*biller), {}, start), *std::move(biller));
    return settings;
}

const Biller *DaySettings::biller(const QString &key) const
{
    const auto found = std::ranges::find(billers, key, &Biller::key);
    // Points into the list, so it is good only while these settings live and their billers stay
    // unchanged.
    return found == billers.end() ? nullptr : &*found;
}

const Biller *DaySettings::billerAt(int minutes, const QString &exceptKey) const
{
    const auto isOther = [&](const Biller &biller) { return biller.key != exceptKey; };
    // Somebody else whose shift is on comes first, then the first other biller, then whoever there
    // is. If one with 480 to 780 hands over at 770, the next with 780 to 1260 isn't on yet and is
    // found by the second step.
    auto found = std::ranges::find_if(billers, [&](const Biller &biller) { return isOther(biller) && biller.worksAt(minutes); });
    if (found == billers.end())
        found = std::ranges::find_if(billers, isOther);
    if (found == billers.end())
        found = billers.begin();
    return found == billers.end() ? nullptr : &*found;
}

QString minutesText(int minutes)
{
    // 1440 wraps to 0, so an end at midnight reads as midnight.
    return timeOfDay(minutes % (24 * 60)).toLower();
}

QString timeText(qint64 milliseconds)
{
    const QTime time = QDateTime::fromMSecsSinceEpoch(milliseconds).time();
    return minutesText(60 * time.hour() + time.minute());
}
