/*
 * Each device of a restaurant gets its own letter, and for each letter, as for the KOTs of each
 * day, the highest number used is kept. The stored numbers only go up. seriesOf has to come first
 * for a device, since numberIsUsed changes an existing row and makes none, while kotIsUsed makes
 * its own.
 */
#include "cloud/store/numbers.h"

namespace cloud {

namespace {

const Tables tables(
    "CREATE TABLE IF NOT EXISTS series (restaurant_id TEXT NOT NULL, letter TEXT NOT NULL, device TEXT NOT NULL, last INTEGER NOT NULL DEFAULT 0,"
    " PRIMARY KEY (restaurant_id, letter), UNIQUE (restaurant_id, device));"
    "CREATE TABLE IF NOT EXISTS kots (restaurant_id TEXT NOT NULL, day INTEGER NOT NULL, last INTEGER NOT NULL, PRIMARY KEY (restaurant_id, day));");

// A to Z, then AA, AB …
QString letterAt(qint64 place)
{
    // Place 25 gives Z. Place 27 gives B, with letterAt(27 / 26 - 1), which is A, before it: AB.
    const QString last(QChar(char16_t('A' + place % 26)));
    return place < 26 ? last : letterAt(place / 26 - 1) + last;
}

qint64 numberIn(SQLite::Statement &row)
{
    return row.getColumn(0).getInt64();
}

}

Series seriesOf(Tx &tx, const QString &restaurantId, const QString &device)
{
    // The count of letters given is the place of the next one. A device that has its letter
    // already runs into the unique pair and keeps it.
    const qint64 taken = *firstRow(tx, "SELECT count(*) FROM series WHERE restaurant_id = ?", numberIn, restaurantId);
    tx.run("INSERT OR IGNORE INTO series (restaurant_id, letter, device) VALUES (?, ?, ?)", restaurantId, letterAt(taken), device);
    const auto read = [](SQLite::Statement &row) { return Series{textIn(row.getColumn(0)), row.getColumn(1).getInt64()}; };
    return firstRow(tx, "SELECT letter, last FROM series WHERE restaurant_id = ? AND device = ?", read, restaurantId, device).value();
}

void numberIsUsed(Tx &tx, const QString &restaurantId, const QString &letter, qint64 number)
{
    // Numbers may arrive out of order: 9 after 12 leaves 12.
    tx.run("UPDATE series SET last = max(last, ?) WHERE restaurant_id = ? AND letter = ?", number, restaurantId, letter);
}

void kotIsUsed(Tx &tx, const QString &restaurantId, qint64 day, qint64 number)
{
    tx.run("INSERT INTO kots (restaurant_id, day, last) VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET last = max(last, ?3)", restaurantId, day, number);
}

// 0 if that day has no KOT yet.
qint64 lastKot(Tx &tx, const QString &restaurantId, qint64 day)
{
    return firstRow(tx, "SELECT last FROM kots WHERE restaurant_id = ? AND day = ?", numberIn, restaurantId, day).value_or(0);
}

}
