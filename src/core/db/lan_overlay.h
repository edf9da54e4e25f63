#pragma once
// Changes received from other devices that the server has not confirmed yet. A store lays them over its server copy.
#include "core/db/lan_item.h"
#include "core/db/tx.h"
#include <QStringList>
#include <vector>

// All within the caller's transaction. `name` is the store's: "set" for the settings, "data" for the restaurant's data.
class LanOverlay {
public:
    explicit LanOverlay(QString name, int days = 3) : m_name(std::move(name)), m_days(days) {}

    std::vector<LanItem> add(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items) const;   // the new ones
    std::vector<LanItem> items(Tx &tx, const QString &restaurantId, const QString &kind = {}) const;          // as they came
    std::vector<LanItem> itemsFrom(Tx &tx, const QString &restaurantId, const QString &device, const QString &afterId) const;
    std::vector<LanItem> itemsToOffer(Tx &tx, const QString &restaurantId) const;   // not the old ones: others may have forgotten that they know them
    void drop(Tx &tx, const QString &restaurantId, const QStringList &ids) const;
    qint64 count(Tx &tx, const QString &restaurantId) const;
    QStringList forgetOld(Tx &tx, const QString &restaurantId) const;               // the kinds of what never came to the server

    // The server has them. `since`: when at the latest, on its own clock. Gives the kinds of those that were waited for.
    QStringList markOk(Tx &tx, const QString &restaurantId, const QStringList &ids, std::optional<qint64> since = {}) const;
    QStringList okIds(Tx &tx, const QString &restaurantId) const;
    // What the server had by then is in this device's copy, and isn't laid over it again.
    void fetched(Tx &tx, const QString &restaurantId, std::optional<qint64> serverTime) const;
    std::optional<qint64> lastFetched(Tx &tx, const QString &restaurantId) const;    // nothing: this device has only just joined
    std::string lastFetchedTopic(const QString &restaurantId) const;
    // The server may have had something before it could say so, for an answer can get lost. Then it is in a copy that was fetched
    // meanwhile, and over it: until the next one is.
    bool mayBeTwice(Tx &tx, const QString &restaurantId) const;

    // For a store that asks the server itself what it has.
    struct Waiting {
        LanItem item;
        qint64 seen = 0;                     // when this device first kept it
        std::optional<qint64> until = {};    // when its own device should have sent it; then others may. Or one of these:
    };
    static constexpr qint64 unwanted = 0;        // the server didn't take it from others
    static constexpr qint64 notByOthers = -1;    // for not everybody may do it
    // By when they were made: what is due, or was heard before `heardBy`, and all that this or what is queued here may build on.
    std::vector<Waiting> oldest(Tx &tx, const QString &restaurantId, qint64 heardBy, int most) const;
    QStringList nextToAsk(Tx &tx, const QString &restaurantId, int most) const;                              // each in its turn
    void notThere(Tx &tx, const QString &restaurantId, const QStringList &ids, qint64 until) const;

    std::string topic(const QString &restaurantId) const;   // for live queries that read the items

    qint64 oldestKept(Tx &tx) const { return tx.clock().milliseconds() - m_days * 86'400'000LL; }

private:
    QString m_name;
    int m_days;                              // for which they are kept at most
};

// What this device has heard from the server about its own changes, for the others.
LanOverlay lanNotices();   // and what others have heard about theirs
struct LanAnswers {
    QStringList taken, refused = {};
    std::optional<qint64> serverTime = {};
};
// Joins the transaction in which that is heard. Nothing is kept while there are no other devices.
void tellPeers(Tx &tx, const QString &restaurantId, const LanAnswers &answers);
LanAnswers answersIn(const LanItem &notice);   // nothing in any other item

// Each KOT asks for the highest number that others have given out: an index answers that.
#define LAN_IS_KOT "kind = 'run' AND json_extract(data, '$.op') = 'kot'"
#define LAN_KOT_DAY "json_extract(data, '$.dy')"
#define LAN_KOT_NUMBER "CAST(json_extract(data, '$.no') AS INTEGER)"

// What this device kept between two moments was by a clock that was wrong: else it would be forgotten as old, or never.
void moveLanTimes(Tx &tx, qint64 from, qint64 to, qint64 ahead);

// The tables that hold them, with what files of earlier versions kept as text.
void createLanTables(Tx &tx);
