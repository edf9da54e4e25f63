#pragma once
// Changes received from other devices that the server has not confirmed yet. A store lays them over its server copy.
#include "core/clock.h"
#include "core/db/lan_item.h"
#include "core/db/tx.h"
#include <QStringList>
#include <vector>

// All within the caller's transaction. `name` is the store's: "set" for the settings, "data" for the restaurant's data.
class LanOverlay {
public:
    LanOverlay(QString name, Clock clock) : m_name(std::move(name)), m_clock(std::move(clock)) {}

    std::vector<LanItem> items(Tx &tx, const QString &restaurantId, int keptFor = 0) const;   // milliseconds at least
    QStringList okIds(Tx &tx, const QString &restaurantId) const;                          // confirmed by the server
    QStringList markOk(Tx &tx, const QString &restaurantId, const QStringList &ids) const; // the kinds they were of
    void drop(Tx &tx, const QString &restaurantId, const QStringList &ids) const;
    std::vector<LanItem> add(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items) const;   // the new ones

    std::string topic(const QString &restaurantId) const;   // for live queries that read the items

private:
    QString m_name;
    Clock m_clock;
};
