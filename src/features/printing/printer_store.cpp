/*
 * Keeps three records as JSON text under string keys: the printers of a restaurant, the device
 * keys used last, and the times at which KOTs were listed on the master printer. The free
 * functions work inside a caller's transaction, so they can be combined with other changes.
 * PrinterStore wraps the same functions in a transaction of their own.
 */
#include "features/printing/printer_store.h"
#include "core/db/key_values.h"

namespace {

// Names no restaurant, unlike the other keys: the devices used last are shared by all restaurants.
const QString recentKey = QStringLiteral("printers.recent");
constexpr qsizetype mostRecent = 6;

QString printersKey(const QString &restaurantId)
{
    return "printers." + restaurantId;
}

// Of what is no list, none.
JsonArray listAt(Tx &tx, const QString &key)
{
    const auto stored = parseJson(getValue(tx, key).value_or(QString()).toStdString());
    return stored ? elementsOf(&*stored) : JsonArray();
}

}

Printers storedPrinters(Tx &tx, const QString &restaurantId)
{
    return readEach(listAt(tx, printersKey(restaurantId)), &PrinterConfig::fromJson);
}

void storePrinters(Tx &tx, const QString &restaurantId, const Printers &printers)
{
    setValue(tx, printersKey(restaurantId), QString::fromStdString(writeJson(jsonList(printers))));
}

std::shared_ptr<Live<Printers>> printersProvider(Providers &providers, const QString &restaurantId)
{
    const auto read = [restaurantId](Tx &tx) { return storedPrinters(tx, restaurantId); };
    // Watches the topic of the very key that storePrinters() writes. The same key also names the
    // live value, so each restaurant has its own.
    const auto watch = [&] { return providers.get<AppDatabase>()->watch({keyValueTopic(printersKey(restaurantId))}, read); };
    return providers.live<Printers>(printersKey(restaurantId), watch);
}

QStringList recentPrinters(Tx &tx)
{
    QStringList keys;
    for (const Json &key : listAt(tx, recentKey))
        keys << anyText(&key);
    return keys;
}

void rememberPrinter(Tx &tx, const PrinterConfig &used)
{
    QStringList keys = recentPrinters(tx);
    // The list would come out the same, so the write is spared.
    if (!keys.isEmpty() && keys.first() == used.deviceKey())
        return;
    // Taking the key out before putting it in front keeps it from appearing twice: with A, B, C
    // stored, using C gives C, A, B.
    keys.removeAll(used.deviceKey());
    keys.prepend(used.deviceKey());
    JsonArray list;
    // first() must not be asked for more than there is, hence the minimum. A seventh device pushes
    // out the one that was used longest ago.
    for (const QString &key : keys.first(std::min(keys.size(), mostRecent)))
        list.push_back(Json(jsonText(key)));
    setValue(tx, recentKey, QString::fromStdString(writeJson(list)));
}

static QString masterKey(const QString &restaurantId)
{
    return "printers.master." + restaurantId;
}

// By number; tomorrow they begin again.
static JsonObject masterKots(Tx &tx, const QString &restaurantId, qint64 now)
{
    // Eight hours in seconds, 28800. A KOT remembered at 1000 still counts at 29799 and no longer
    // at 29800.
    constexpr qint64 lately = 8 * 3600;
    JsonObject kots;
    for (const auto &kot : parseJsonObject(getValue(tx, masterKey(restaurantId)).value_or(QString()).toStdString()))
        if (now - wholeOf(kot.value()).value_or(0) < lately)
            kots[kot.key()] = kot.value();
    return kots;
}

bool isOnMasterKot(Tx &tx, const QString &restaurantId, qint64 kotNo, qint64 now)
{
    return masterKots(tx, restaurantId, now).contains(std::to_string(kotNo));
}

void rememberMasterKot(Tx &tx, const QString &restaurantId, qint64 kotNo, qint64 now)
{
    // Starts from the entries that are still recent, so each write also clears out the old ones
    // and the record doesn't grow without end. A number that is there already gets the new time.
    JsonObject kots = masterKots(tx, restaurantId, now);
    kots[std::to_string(kotNo)] = now;
    setValue(tx, masterKey(restaurantId), QString::fromStdString(writeJson(kots)));
}

Task<bool> PrinterStore::hasMasterKot(QString restaurantId, qint64 kotNo, qint64 now)
{
    co_return co_await m_database->transaction([=](Tx &tx) { return isOnMasterKot(tx, restaurantId, kotNo, now); });
}

Task<> PrinterStore::markMasterKot(QString restaurantId, qint64 kotNo, qint64 now)
{
    co_await m_database->transaction([=](Tx &tx) { rememberMasterKot(tx, restaurantId, kotNo, now); });
}

Task<Printers> PrinterStore::load(QString restaurantId)
{
    const auto read = [restaurantId](Tx &tx) { return storedPrinters(tx, restaurantId); };
    co_return co_await m_database->transaction(read);
}

Task<> PrinterStore::save(QString restaurantId, Printers printers)
{
    const auto write = [restaurantId, printers](Tx &tx) { storePrinters(tx, restaurantId, printers); };
    co_await m_database->transaction(write);
}

Task<QStringList> PrinterStore::recent()
{
    co_return co_await m_database->transaction(&recentPrinters);
}

Task<> PrinterStore::markUsed(PrinterConfig printer)
{
    const auto write = [printer](Tx &tx) { rememberPrinter(tx, printer); };
    co_await m_database->transaction(write);
}
