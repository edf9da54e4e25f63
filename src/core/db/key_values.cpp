/*
 * Stores text under text keys in one table and decides which keys and rows outlive a move to
 * another computer or a change of account. Single keys go through setValue, which touches the
 * key's own topic. The wide deletes go to the tables directly, and wipeAllBut touches whole topics
 * for them afterwards. All of it works in the transaction that the caller passes in.
 */
#include "core/db/key_values.h"
#include "core/db/unsent.h"
#include "core/json/json.h"
#include <QCryptographicHash>
#include <QUuid>

std::optional<QString> getValue(Tx &tx, const QString &key)
{
    // Stays empty when no row matches, so an absent key differs from one with an empty text.
    std::optional<QString> value;
    tx.each("SELECT value FROM key_values WHERE key = ?", [&](SQLite::Statement &s) { value = textIn(s.getColumn(0)); }, key);
    return value;
}

void setValue(Tx &tx, const QString &key, const std::optional<QString> &value)
{
    // The numbered parameters let the value be bound once and used both for the new row and for
    // the update.
    if (value)
        tx.run("INSERT INTO key_values (key, value) VALUES (?1, ?2) ON CONFLICT (key) DO UPDATE SET value = ?2", key, *value);
    else
        tx.run("DELETE FROM key_values WHERE key = ?", key);
    tx.touch(keyValueTopic(key));
}

static const QString idKey = QStringLiteral("install.id"), computerKey = QStringLiteral("install.computer");

void settleOn(Tx &tx, const QByteArray &computer)
{
    const QString here = QString::fromLatin1(QCryptographicHash::hash(computer, QCryptographicHash::Sha256).toHex());   // its id is nobody's business
    const auto known = getValue(tx, computerKey);
    // Even empty input has a hash, so `here` can't show that the computer is unknown: `computer`
    // itself is tested. Nothing is stored then, and the next start may still settle.
    if (computer.isEmpty() || known == here)
        return;
    // With no computer on record there is nothing to move from, and only the hash is written
    // below.
    if (known) {
        // The old id has to go first, or installId would find it and return it again.
        setValue(tx, idKey, std::nullopt);
        installId(tx);
        tx.run("DELETE FROM key_values WHERE key GLOB 'orders.series.*' OR key GLOB 'lan.host.*' OR key GLOB 'print.paused.*'");
        setValue(tx, movedKey, QStringLiteral("1"));
    }
    setValue(tx, computerKey, here);
}

QString installId(Tx &tx)
{
    if (const auto known = getValue(tx, idKey))
        return *known;
    const QString made = QUuid::createUuid().toString(QUuid::WithoutBraces);
    setValue(tx, idKey, made);
    return made;
}

void wipeAccountData(Tx &tx)
{
    // With an empty list each NOT IN below holds, so nothing is spared for the sake of its
    // restaurant.
    wipeAllBut(tx, {});
}

// What the device is in a restaurant: where it stands, what is connected to it, what it prints for whom, and its place in the local network.
static const std::string ofDevice = "(key IN ('restaurant.active', 'hw') OR key GLOB 'printers.*' OR key GLOB 'print.*' OR key GLOB 'pj.done.*'"
                                    " OR key GLOB 'lan.host.*' OR key GLOB 'lan.key.*' OR key GLOB 'lan.pair.*')";

void forgetOtherRestaurants(Tx &tx, const QStringList &restaurants)
{
    const QString active = getValue(tx, QStringLiteral("restaurant.active")).value_or(QString());
    const QStringList ofActive{"restaurant.active", "hw", "printers.recent"};
    QStringList forgotten;
    tx.each("SELECT key FROM key_values WHERE " + ofDevice, [&](SQLite::Statement &row) {
        // The restaurant is the last part of a key: "print.paused.r7" belongs to r7. The keys in
        // `ofActive` don't end in one ("printers.recent" would give "recent") and count as the
        // active restaurant's. If none is active, that is an empty text.
        const QString key = textIn(row.getColumn(0)), restaurant = ofActive.contains(key) ? active : key.section('.', -1);
        if (!restaurants.contains(restaurant))
            forgotten << key;
    });
    // Deleted only after the read is over, so that the SELECT doesn't run over rows that change
    // under it.
    for (const QString &key : forgotten)
        setValue(tx, key, std::nullopt);
}

// The last numbers of bills stay, too: whoever comes next, no other bill may have one of them. So does the order that may still be paid in the
// shop: who signs in again must not pay for its goods twice.
void wipeAllBut(Tx &tx, const QStringList &handedOver)
{
    QStringList keys;
    for (const QString &id : handedOver)
        keys << "heldCarts/" + id << "orders.kot." + id << "orders.tok." + id;
    // One JSON text stands for the whole list, so a single parameter is enough for any number of
    // ids.
    const std::string restaurants = writeJson(jsonTexts(handedOver));
    tx.run("DELETE FROM restaurants");
    // With r1 handed over, an order of r1 with seq 0 stays, one with seq 5 stays only while the
    // outbox has its doc_id, and documents of other kinds go.
    tx.run("DELETE FROM docs WHERE kind <> 'order' OR restaurant_id NOT IN (SELECT value FROM json_each(?))"
           " OR (seq <> 0 AND doc_id NOT IN (SELECT doc_id FROM outbox))", restaurants);
    tx.run("DELETE FROM outbox WHERE restaurant_id NOT IN (SELECT value FROM json_each(?))", restaurants);
    tx.run("DELETE FROM lan_items WHERE store <> 'lost' OR restaurant_id NOT IN (SELECT value FROM json_each(?))", restaurants);   // money of refused bills
    tx.run("DELETE FROM lan_done");
    // `ofDevice` has its own parentheses, so NOT applies to the whole chain of ORs and not just to
    // its first condition.
    tx.run("DELETE FROM key_values WHERE NOT " + ofDevice + " AND key NOT IN ('install.id', 'install.computer', 'install.moved', 'acq', 'join.referrerUsed', 'theme.mode', 'hint.loyaltyCalc',"
           " 'notify.prefs', 'notify.asked', 'rate.state', 'ads.accountCreated', 'ads.firstBill', 'ads.printerConnected',"
           " 'ads.tenBills', 'ads.billCount', 'shop.checkout') AND key NOT GLOB 'orders.series.*' AND key NOT IN (SELECT value FROM json_each(?))", writeJson(jsonTexts(keys)));
    for (const char *everything : {"restaurants", "docs", "outbox", "lan", "key_values"})
        tx.touch(everything);
}

std::string keyValueTopic(const QString &key)
{
    return "key_values/" + key.toStdString();
}
