#include "features/orders/number_issuing.h"
#include "core/db/key_values.h"
#include "core/errors/errors.h"
#include "features/money/business_day.h"
#include "features/orders/boards.h"
#include <algorithm>

namespace {

QString seriesKey(const QString &restaurantId) { return "orders.series." + restaurantId; }
QString tokenKey(const QString &restaurantId) { return "orders.tok." + restaurantId; }
QString kotKey(const QString &restaurantId) { return "orders.kot." + restaurantId; }
QString serverKotKey(const QString &restaurantId) { return "orders.kotsrv." + restaurantId; }

std::string storedText(Tx &tx, const QString &key)
{
    return getValue(tx, key).value_or(QString()).toStdString();
}

// The last number given out on a day. What can't be read counts as none.
struct Counter {
    qint64 day = 0, last = 0;

    static Counter stored(Tx &tx, const QString &key)
    {
        const JsonObject json = parseJsonObject(storedText(tx, key));
        return {wholeAt(json, "d").value_or(0), wholeAt(json, "n").value_or(0)};
    }
    void store(Tx &tx, const QString &key) const
    {
        setValue(tx, key, QString::fromStdString(writeJson(JsonObject{{"d", day}, {"n", last}})));
    }
};

qint64 highestTokenOf(Tx &tx, const QString &restaurantId, qint64 day)
{
    qint64 highest = 0;
    for (const DocRow &row : docsOfDay(tx, restaurantId, day))
        highest = std::max(highest, wholeAt(parseJsonObject(row.data), "tk").value_or(0));
    return highest;
}

qint64 lastKotOfServer(Tx &tx, const QString &restaurantId, qint64 day)
{
    const auto stored = parseJson(storedText(tx, serverKotKey(restaurantId)));
    const JsonArray &counter = elementsOf(stored ? &*stored : nullptr);
    return counter.size() == 2 && wholeOf(counter[0]) == day ? wholeOf(counter[1]).value_or(0) : 0;
}

qint64 wholeIn(const Json &list, size_t place)
{
    const Json *value = elementsOf(&list).if_contains(place);
    return value ? wholeOf(*value).value_or(0) : 0;
}

qint64 highestKotOnTables(Tx &tx, const QString &restaurantId, qint64 since)
{
    qint64 highest = 0;
    for (const auto &table : storedBoard(tx, restaurantId, QStringLiteral("run"))) {
        for (const Json &kot : elementsOf(membersOf(&table.value()).if_contains("k"))) {
            if (wholeIn(kot, 1) >= since)
                highest = std::max(highest, wholeIn(kot, 0));
        }
    }
    return highest;
}

qint64 highestKotOfHeldCarts(Tx &tx, const QString &restaurantId, qint64 since)
{
    qint64 highest = 0;
    for (const auto &held : storedBoard(tx, restaurantId, QStringLiteral("hold"))) {
        const JsonObject &cart = membersOf(&held.value());
        if (wholeAt(cart, "at").value_or(0) < since * 1000)
            continue;
        for (const char *lines : {"kh", "i"}) {
            for (const Json &line : elementsOf(cart.if_contains(lines)))
                highest = std::max(highest, wholeIn(line, 7));
        }
    }
    return highest;
}

qint64 highestKotOfPeers(Tx &tx, const Clock &clock, const QString &restaurantId, qint64 day)
{
    qint64 highest = 0;
    for (const LanItem &item : ordersOverlay(clock).items(tx, restaurantId)) {
        if (textAt(item.data, "k") == u"run" && textAt(item.data, "op") == u"kot" && wholeAt(item.data, "dy") == day)
            highest = std::max(highest, wholeAt(item.data, "no").value_or(0));
    }
    return highest;
}

}

InvoiceNumber takeNumber(Tx &tx, const QString &restaurantId, const NumberFormat &format, const QDateTime &time)
{
    const auto series = SeriesState::decode(storedText(tx, seriesKey(restaurantId)));
    if (!series)
        throw ValidationException(QStringLiteral("Connect to the internet once so this device gets its bill series, then save again."));
    const NextInvoice next = nextInvoice(*series, format, time);
    setValue(tx, seriesKey(restaurantId), QString::fromStdString(next.series.encode()));
    return next.invoice;
}

std::optional<QString> seriesLetter(Tx &tx, const QString &restaurantId)
{
    const auto series = SeriesState::decode(storedText(tx, seriesKey(restaurantId)));
    return series ? std::optional(series->letter) : std::nullopt;
}

void takeSeries(Tx &tx, const QString &restaurantId, const QString &letter, qint64 last)
{
    const auto stored = SeriesState::decode(storedText(tx, seriesKey(restaurantId)));
    SeriesState series{.letter = letter, .number = last};
    if (stored && stored->letter == letter) {
        if (stored->period)
            return;   // it has given out numbers, and counts them itself
        series.number = std::max(stored->number, last);
    }
    setValue(tx, seriesKey(restaurantId), QString::fromStdString(series.encode()));
}

void serverKotIs(Tx &tx, const QString &restaurantId, const JsonArray &counter)
{
    setValue(tx, serverKotKey(restaurantId), QString::fromStdString(writeJson(counter)));
}

qint64 takeToken(Tx &tx, const QString &restaurantId, qint64 day)
{
    Counter counter = Counter::stored(tx, tokenKey(restaurantId));
    if (counter.day != day)   // later ones are told by tokenIsTaken
        counter = {day, highestTokenOf(tx, restaurantId, day)};
    ++counter.last;
    counter.store(tx, tokenKey(restaurantId));
    return counter.last;
}

void tokenIsTaken(Tx &tx, const QString &restaurantId, qint64 day, qint64 token)
{
    Counter counter = Counter::stored(tx, tokenKey(restaurantId));
    if (counter.day != day || counter.last >= token)
        return;
    counter.last = token;
    counter.store(tx, tokenKey(restaurantId));
}

qint64 takeKot(Tx &tx, const Clock &clock, const QString &restaurantId, qint64 day)
{
    Counter counter = Counter::stored(tx, kotKey(restaurantId));
    if (counter.day < day)
        counter = {day, 0};
    // With a clock that was set back the numbers of the later day go on: none comes twice.
    day = counter.day;
    const qint64 since = dayDate(int(day)).startOfDay().toSecsSinceEpoch();
    counter.last = 1 + std::max({
        counter.last,
        lastKotOfServer(tx, restaurantId, day),
        highestKotOnTables(tx, restaurantId, since),
        highestKotOfHeldCarts(tx, restaurantId, since),
        highestKotOfPeers(tx, clock, restaurantId, day),
    });
    counter.store(tx, kotKey(restaurantId));
    return counter.last;
}
