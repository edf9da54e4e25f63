/*
 * Keeps one number for each kind of record and restaurant, under keys such as "cus.seq.r1".
 * Setting it to 0 is how reloadRecords has everything sent again.
 */
#include "features/data/data_seqs.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"

static QString keyOf(const char *records, const QString &restaurantId)
{
    return QLatin1String(records) + ".seq." + restaurantId;
}

qint64 dataSeq(Tx &tx, const QString &restaurantId, const char *records)
{
    // A number that was never stored reads as 0.
    return getValue(tx, keyOf(records, restaurantId)).value_or(QString()).toLongLong();
}

void setDataSeq(Tx &tx, const QString &restaurantId, const char *records, qint64 seq)
{
    setValue(tx, keyOf(records, restaurantId), QString::number(seq));
}

void reloadRecords(Tx &tx, const QString &restaurantId, const QString &kind)
{
    const auto menu = kind == u"menu" ? getDoc(tx, restaurantId, "menu", "menu") : std::nullopt;
    if (menu)
        putDoc(tx, restaurantId, "menu", "menu", menu->data, {.v = 0});
    if (kind == u"stock")
        setDataSeq(tx, restaurantId, "inv", 0);
    if (kind == u"money")
        for (const char *records : {"acc", "exp", "cus", "sup"})
            setDataSeq(tx, restaurantId, records, 0);
}
