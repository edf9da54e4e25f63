/*
 * Builds the texts shown for tables with guests: titles from the names on the floor, elapsed times
 * in a long and a short form, and messages for actions that no longer fit. Nothing is kept between
 * calls.
 */
#include "features/tables/table_texts.h"
#include "core/initials.h"

QString tableTitle(const Floor &floor, const QString &tableId, const RunOrder &order)
{
    QStringList names{floor.nameOf(tableId)};
    for (const QString &joined : order.joined)
        names << floor.nameOf(joined);
    return names.join(QStringLiteral(" + "));
}

QString tableInitials(const Floor &floor, const QString &tableId)
{
    const QString name = floor.nameOf(tableId);
    // Up to three characters stay as they are, so "T4" isn't cut down; longer names go through
    // initialsOf.
    return name.size() <= 3 ? name : initialsOf(name);
}

QString elapsedText(qint64 seconds)
{
    // Whole minutes only, the rest is dropped: 59 seconds is "just now", 3840 seconds are 64
    // minutes and so "1 h 4 min".
    const qint64 minutes = seconds / 60;
    if (minutes < 1)
        return QStringLiteral("just now");
    return minutes < 60 ? QStringLiteral("%1 min").arg(minutes) : QStringLiteral("%1 h %2 min").arg(minutes / 60).arg(minutes % 60);
}

QString shortElapsedText(qint64 seconds)
{
    const qint64 minutes = seconds / 60;
    if (minutes < 1)
        return QStringLiteral("now");
    return minutes < 60 ? QStringLiteral("%1m").arg(minutes) : QStringLiteral("%1h %2m").arg(minutes / 60).arg(minutes % 60);
}

QString guestsHaveLeft()
{
    return QStringLiteral("This table was billed, cancelled or moved on another device. Open it again from Tables.");
}

QString cancelBillFirst(const QString &billNo)
{
    return "Bill " + billNo + " was printed for this table. Cancel it in Orders first, then cancel the order.";
}

QString itemsHaveGone()
{
    return QStringLiteral("Some of these items were billed or cancelled on another device. Pick them again.");
}
