#pragma once
// The restaurant's own riders: whether they are on duty, what cash they handed over, and where they are.
#include "core/lat_lng.h"
#include "features/orders/boards.h"
#include "features/staff/actor.h"

struct DutyHandover {                        // of cash, at the counter
    qint64 dutySince = 0, handedAt = 0;      // seconds
    qint64 expected = 0, counted = 0;        // paise
    Actor by = {};

    static std::optional<DutyHandover> fromJson(const Json &value);
    JsonArray toJson() const;
    bool operator==(const DutyHandover &) const = default;
};

struct RiderDuty {
    QString uid;                             // the rider
    bool onDuty = false;
    QString name = {};
    qint64 since = 0;                        // of the last change, in seconds
    std::optional<QString> device = {}, account = {}, phone = {};   // account: the money account with their cash
    QList<DutyHandover> history = {};

    static std::optional<RiderDuty> fromJson(const QString &uid, const Json &value);   // nothing for a broken document
    JsonObject toPut() const;
    bool operator==(const RiderDuty &) const = default;
};

// A phone that goes off duty may not have heard yet that its rider's cash was taken: the handovers stay.
constexpr qsizetype mostHandovers = 20;
JsonObject withHandovers(JsonObject duty, const JsonObject &shown);

using RiderDuties = QHash<QString, RiderDuty>;   // by rider
RiderDuties dutiesNow(Tx &tx, const QString &restaurantId);
std::shared_ptr<Live<RiderDuties>> dutiesProvider(Providers &providers, const QString &restaurantId);
QString putDuty(Tx &tx, const QString &restaurantId, const RiderDuty &duty);

struct RiderPosition {
    QString uid, name;
    LatLng pin;
    qint64 at = 0;                           // milliseconds

    static std::optional<RiderPosition> fromJson(const Json &value);   // nothing for a broken one
    bool operator==(const RiderPosition &) const = default;
};
