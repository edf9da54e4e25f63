/*
 * Gives out bill numbers, tokens and KOT numbers, and takes note of those given out elsewhere. The
 * counts are kept as text under one key per restaurant and purpose, and each change reads, raises
 * and writes them back in the caller's Tx. A new bill gets its number and token through identify,
 * while takeKot serves the kitchen. What others gave out comes in through billsAreThere,
 * tokenIsTaken, kotIsTaken and serverKotIs. takeSeries must have stored a series before a bill can
 * be numbered; tokens and KOTs can do without one.
 */
#include "features/orders/number_issuing.h"
#include "core/business_day.h"
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "core/errors/errors.h"
#include "features/billing/billing_settings.h"
#include "features/billing/bill_models.h"
#include "features/orders/boards.h"
#include <QUuid>
#include <algorithm>

namespace {

// These keys are where a device finds its counts again. With another spelling it would find no
// series and begin its other counts anew.
QString seriesKey(const QString &restaurantId) { return "orders.series." + restaurantId; }
QString tokenKey(const QString &restaurantId) { return "orders.tok." + restaurantId; }
QString kotKey(const QString &restaurantId) { return "orders.kot." + restaurantId; }
QString serverKotKey(const QString &restaurantId) { return "orders.kotsrv." + restaurantId; }

std::string storedText(Tx &tx, const QString &key)
{
    return getValue(tx, key).value_or(QString()).toStdString();
}

// The last token given out on a day, and when each till gave out some, in seconds. What can't be read counts as none.
struct TokenCount {
    qint64 day = 0, last = 0;
    JsonObject tills = {};                   // by letter

    static TokenCount stored(Tx &tx, const QString &restaurantId)
    {
        const JsonObject json = parseJsonObject(storedText(tx, tokenKey(restaurantId)));
        return {wholeAt(json, "d").value_or(0), wholeAt(json, "n").value_or(0), groupAt(json, "t")};
    }
    void store(Tx &tx, const QString &restaurantId) const
    {
        setValue(tx, tokenKey(restaurantId), QString::fromStdString(writeJson(JsonObject{{"d", day}, {"n", last}, {"t", tills}})));
    }

    bool operator==(const TokenCount &) const = default;

    // Takes a bill into the count, whoever made it. Bills may come in any order, as neither the
    // last token nor a till's time ever goes back.
    void see(const JsonObject &bill)
    {
        const qint64 token = wholeAt(bill, "tk").value_or(0);
        last = std::max(last, token);
        const auto numbered = token > 0 ? NumberedBill::in(bill) : std::nullopt;
        // A till's time moves on in steps of at least 60 seconds. Bills that come quickly one
        // after another thus often leave the count equal, and tokenIsTaken then writes nothing.
        if (numbered && numbered->createdAt >= wholeAt(tills, numbered->letter.toStdString()).value_or(0) + 60)
            tills[numbered->letter.toStdString()] = numbered->createdAt;
    }

    // Two tills that sell at the same moment hear of each other's numbers too late, and one that is cut off hears of none. So those that have
    // sold lately take turns. Gives the next one after `number`.
    qint64 turnAfter(qint64 number, const QString &till, qint64 now) const
    {
        constexpr qint64 lately = 2 * 3600;      // most networks are back by then
        QStringList selling{till};
        // The difference counts in both directions, so a till whose clock is somewhat ahead takes
        // part as well. This till is in the list already and mustn't be there twice, or the turns
        // would be too many.
        for (const auto &[letter, at] : tills)
            if (const QString other = fromJsonText(letter); other != till && std::abs(now - wholeOf(at).value_or(0)) < lately)
                selling << other;
        // Sorted, so that tills which know of the same sellers agree on who has which place.
        selling.sort();
        const qint64 next = number + 1, count = selling.size();
        // Goes on to the first number whose remainder by `count` is this till's place. With tills
        // A and B, B has place 1: after 7, next is 8 and 8 + (1 + 2 - 0) % 2 gives 9; after 8,
        // next is 9 and stays 9. A till alone has count 1 and simply gets the next number.
        return next + (selling.indexOf(till) + count - next % count) % count;
    }
};

PeriodCount storedKotCount(Tx &tx, const QString &restaurantId)
{
    const JsonObject json = parseJsonObject(storedText(tx, kotKey(restaurantId)));
    const auto day = wholeAt(json, "d");
    return {wholeAt(json, "n").value_or(0), day ? std::optional(QString::number(*day)) : std::nullopt, PeriodCount::readReached(groupAt(json, "h"))};
}

void storeKotCount(Tx &tx, const QString &restaurantId, const PeriodCount &count)
{
    JsonObject json{{"n", count.number}, {"h", count.reachedJson()}};
    // Without a period the day is left out, and storedKotCount then reads none again. A zero would
    // come back as a day.
    if (count.period)
        json["d"] = count.period->toLongLong();
    setValue(tx, kotKey(restaurantId), QString::fromStdString(writeJson(json)));
}

// A series of earlier versions has kept its last number alone: the bills tell those of other months and years.
std::optional<SeriesState> storedSeries(Tx &tx, const QString &restaurantId, const NumberFormat &format)
{
    auto series = SeriesState::decode(storedText(tx, seriesKey(restaurantId)));
    if (!series || !series->count.reached.empty())
        return series;
    JsonReader reader;
    // Only bills with this device's letter count, as other letters have numbers of their own. The
    // result isn't stored here: that is left to the callers.
    eachDocOfKind(tx, restaurantId, DocKind::bill, [&](const DocView &doc) {
        if (const auto bill = NumberedBill::in(reader.readObject(doc.data)); bill && bill->letter == series->letter)
            series->see(bill->number, format, bill->time());
    });
    return series;
}

qint64 lastKotOfServer(Tx &tx, const QString &restaurantId, qint64 day)
{
    const auto stored = parseJson(storedText(tx, serverKotKey(restaurantId)));
    const JsonArray &counter = elementsOf(stored ? &*stored : nullptr);
    // The counter is a pair of day and number. One of another day gives 0, which can't win in the
    // maximum that takeKot forms.
    return counter.size() == 2 && wholeOf(counter[0]) == day ? wholeOf(counter[1]).value_or(0) : 0;
}

qint64 wholeIn(const Json &list, size_t place)
{
    const Json *value = elementsOf(&list).if_contains(place);
    return value ? wholeOf(*value).value_or(0) : 0;
}

// The KOTs of earlier days were others, and so were those that a clock far ahead has put into the future.
struct KotDay {
    explicit KotDay(qint64 day) : from(dayDate(int(day)).startOfDay().toSecsSinceEpoch()) {}
    // In seconds, from local midnight and for 48 hours, the end excluded. A KOT from one o'clock
    // in the following night still belongs to the day, one from the evening before doesn't.
    bool holds(qint64 seconds) const { return seconds >= from && seconds < from + 2 * 86'400; }   // a business day lasts past midnight

    qint64 from;
};

qint64 highestKotOnTables(Tx &tx, const QString &restaurantId, const KotDay &day)
{
    qint64 highest = 0;
    for (const auto &table : storedBoard(tx, restaurantId, DocKind::tableOrder)) {
        for (const Json &kot : elementsOf(membersOf(&table.value()).if_contains("k"))) {
            if (day.holds(wholeIn(kot, 1)))
                highest = std::max(highest, wholeIn(kot, 0));
        }
    }
    return highest;
}

qint64 highestKotOfHeldCarts(Tx &tx, const QString &restaurantId, const KotDay &day)
{
    qint64 highest = 0;
    for (const auto &held : storedBoard(tx, restaurantId, DocKind::heldCart)) {
        const JsonObject &cart = membersOf(&held.value());
        const qint64 putAside = wholeAt(cart, "at").value_or(0);
        for (const char *lines : {"kh", "i"}) {
            for (const Json &line : elementsOf(cart.if_contains(lines))) {
                const qint64 kotNo = wholeIn(line, 7);
                // The cart may tell when each KOT was made, by its number; otherwise the time when
                // it was put aside has to do. Both are in milliseconds, but KotDay wants seconds.
                // A line without a KOT has number 0 and changes nothing.
                if (day.holds(wholeAt(groupAt(cart, "kt"), std::to_string(kotNo)).value_or(putAside) / 1000))
                    highest = std::max(highest, kotNo);
            }
        }
    }
    return highest;
}

qint64 highestKotOfPeers(Tx &tx, const QString &restaurantId, qint64 day)
{
    qint64 highest = 0;
    // The highest number comes first, so one row is enough. Without any row the callback isn't
    // called and 0 remains.
    tx.each("SELECT " LAN_KOT_NUMBER " FROM lan_items WHERE restaurant_id = ? AND " LAN_IS_KOT " AND " LAN_KOT_DAY " = ? ORDER BY " LAN_KOT_NUMBER " DESC LIMIT 1",
            [&](SQLite::Statement &row) { highest = row.getColumn(0).getInt64(); }, restaurantId, day);
    return highest;
}

}

std::optional<NumberedBill> NumberedBill::in(const JsonObject &bill)
{
    // The series is a pair such as ["B", 17]. Without exactly two entries, a text and a whole
    // number, the bill counts as not numbered; a missing time is merely taken as 0.
    const JsonArray &series = elementsOf(bill.if_contains("sr"));
    const auto letter = series.size() == 2 ? textOf(series[0]) : std::nullopt;
    const auto number = letter ? wholeOf(series[1]) : std::nullopt;
    return number ? std::optional(NumberedBill{*letter, *number, wholeAt(bill, "c").value_or(0)}) : std::nullopt;
}

InvoiceNumber takeNumber(Tx &tx, const QString &restaurantId, const NumberFormat &format, const QDateTime &time)
{
    const auto series = storedSeries(tx, restaurantId, format);
    // Thrown before anything is written, so a failed attempt uses up no number.
    if (!series)
        throw ValidationException(QStringLiteral("Connect to the internet once so this device gets its bill series, then save again."));
    const NextInvoice next = nextInvoice(*series, format, time);
    setValue(tx, seriesKey(restaurantId), QString::fromStdString(next.series.encode()));
    return next.invoice;
}

std::optional<QString> seriesLetter(Tx &tx, const QString &restaurantId)
{
    // Decodes the stored state directly: the letter is all that's wanted, and storedSeries might
    // go through all bills for it.
    const auto series = SeriesState::decode(storedText(tx, seriesKey(restaurantId)));
    return series ? std::optional(series->letter) : std::nullopt;
}

void takeSeries(Tx &tx, const QString &restaurantId, const QString &letter, qint64 last)
{
    const auto stored = SeriesState::decode(storedText(tx, seriesKey(restaurantId)));
    SeriesState series{.letter = letter, .count = {.number = last}};
    if (stored && stored->letter == letter) {
        if (stored->count.period)
            return;   // it has given out numbers, and counts them itself
        series = *stored;
        // The higher number wins, so none is given out twice: with 40 stored and 35 told, it stays
        // 40. Under a new letter the count begins at `last` instead, whatever the old one had
        // reached.
        series.count.number = std::max(stored->count.number, last);
    }
    setValue(tx, seriesKey(restaurantId), QString::fromStdString(series.encode()));
}

void identify(Tx &tx, const Restaurant &restaurant, const QDateTime &now, Bill &bill)
{
    // Comes first because it can throw: the bill is then still as it was.
    const InvoiceNumber number = takeNumber(tx, restaurant.id, BillingSettings::of(restaurant).numberFormat, now);
    bill.id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    bill.number = number.text;
    bill.seriesLetter = number.series;
    bill.seriesNo = number.number;
    bill.businessDay = businessDay(now, restaurant.dayStartMinutes());
    bill.createdAt = now.toSecsSinceEpoch();
    // Needs the business day set above, since tokens are counted by it. Dine-in bills get none.
    bill.token = bill.type == OrderType::DineIn ? std::nullopt : std::optional(takeToken(tx, restaurant.id, bill.businessDay));
}

void billsAreThere(Tx &tx, const QString &restaurantId, const std::vector<NumberedBill> &bills)
{
    const auto letter = seriesLetter(tx, restaurantId);
    const auto isOurs = [&letter](const NumberedBill &bill) { return bill.letter == letter; };
    if (std::ranges::none_of(bills, isOurs))
        return;
    const auto row = restaurantRow(tx, restaurantId);
    const NumberFormat format = row ? BillingSettings::of(Restaurant::fromRow(*row)).numberFormat : NumberFormat();
    // There is a value here: a bill matched our letter, so the series could be decoded.
    const SeriesState before = storedSeries(tx, restaurantId, format).value();
    SeriesState series = before;
    for (const NumberedBill &bill : bills) {
        if (isOurs(bill))
            series.see(bill.number, format, bill.time());
    }
    if (series != before)
        setValue(tx, seriesKey(restaurantId), QString::fromStdString(series.encode()));
}

void serverKotIs(Tx &tx, const QString &restaurantId, const JsonArray &counter)
{
    // Stored as it came; lastKotOfServer checks its form and day on reading.
    setValue(tx, serverKotKey(restaurantId), QString::fromStdString(writeJson(counter)));
}

qint64 takeToken(Tx &tx, const QString &restaurantId, qint64 day)
{
    TokenCount count = TokenCount::stored(tx, restaurantId);
    if (count.day != day) {                  // later ones are told by tokenIsTaken
        count = {.day = day};
        JsonReader reader;
        // While the stored day was another, tokenIsTaken passed over this day's bills. They are
        // caught up on here: if tokens 3 and 5 are among them, the count goes on from 5.
        eachDocOfDay(tx, restaurantId, day, [&](const DocView &doc) { count.see(reader.readObject(doc.data)); });
    }
    count.last = count.turnAfter(count.last, seriesLetter(tx, restaurantId).value_or(QString()), tx.clock().seconds());
    count.store(tx, restaurantId);
    return count.last;
}

void tokenIsTaken(Tx &tx, const QString &restaurantId, const JsonObject &bill)
{
    const TokenCount before = TokenCount::stored(tx, restaurantId);
    // A bill without a day differs too, and is left out like those of other days.
    if (before.day != wholeAt(bill, "dy"))
        return;
    TokenCount count = before;
    count.see(bill);
    if (count != before)
        count.store(tx, restaurantId);
}

qint64 takeKot(Tx &tx, const QString &restaurantId, qint64 day, const QList<qint64> &known, bool isShared)
{
    PeriodCount count = storedKotCount(tx, restaurantId);
    const QString today = QString::number(day);
    const KotDay ofDay(day);
    // Each source may know of KOTs that the others don't, so the number has to lie above all five.
    // Those without any for this day give 0.
    qint64 number = std::max({
        count.lastIn(today),
        lastKotOfServer(tx, restaurantId, day),
        highestKotOnTables(tx, restaurantId, ofDay),
        highestKotOfHeldCarts(tx, restaurantId, ofDay),
        highestKotOfPeers(tx, restaurantId, day),
    });
    // An empty count has no other tills in it, so turnAfter just adds one: shared numbers need no
    // turns.
    const TokenCount tokens = isShared ? TokenCount() : TokenCount::stored(tx, restaurantId);
    const QString till = seriesLetter(tx, restaurantId).value_or(QString());
    // Steps at least once, then on past numbers that the caller knows to be in use. Alone, with 11
    // as the highest and 12 known, it gives 13. With turns each step keeps to this till's own
    // places.
    do
        number = tokens.turnAfter(number, till, tx.clock().seconds());
    while (known.contains(number));
    count.give(number, today);
    storeKotCount(tx, restaurantId, count);
    return count.number;
}

void kotIsTaken(Tx &tx, const QString &restaurantId, qint64 day, qint64 number)
{
    PeriodCount count = storedKotCount(tx, restaurantId);
    const QString today = QString::number(day);
    const auto known = count.reached.find(today);
    // Nothing is written for a number that this day has already reached. Other days have their own
    // entries, so a late KOT of yesterday is compared with yesterday's.
    if (known != count.reached.end() && known->second >= number)
        return;
    count.raise(today, number);
    storeKotCount(tx, restaurantId, count);
}
