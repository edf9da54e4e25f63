#pragma once
// The restaurant's floor: its sections and the tables in them. What the guests of a table ordered is kept elsewhere.
#include "core/by_id.h"
#include "core/json/json.h"
#include "core/providers.h"

struct FloorSection {
    QString id, name;
    qint64 order = 0;

    static FloorSection fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const FloorSection &) const = default;
};

struct DiningTable {
    QString id, name, sectionId;
    qint64 order = 0;
    std::optional<qint64> seats = {};
    std::optional<QString> qrKey = {};       // of the code with which guests order
    bool outOfService = false;

    static DiningTable fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;
    JsonObject withOutOfService(bool isOut) const;   // its entry in a patch
    bool operator==(const DiningTable &) const = default;
};

struct Floor {
    ById<FloorSection> sections;
    ById<DiningTable> tables;

    static Floor fromJson(const JsonObject &json);
    // The stored document with a patch applied: under "s." or "t." and an id stands a whole new entry, or null.
    static JsonObject patched(JsonObject document, const JsonObject &patch);

    bool isEmpty() const { return tables.isEmpty(); }
    QString nameOf(const QString &tableId) const;
    QList<FloorSection> sortedSections() const;
    QList<FloorSection> shownSections() const;                   // and a last one, without an id, for tables whose section was deleted
    QList<DiningTable> tablesIn(const QString &sectionId) const;
    bool operator==(const Floor &) const = default;
};

Floor floorNow(Tx &tx, const QString &restaurantId);
std::shared_ptr<Live<Floor>> floorProvider(Providers &providers, const QString &restaurantId);
