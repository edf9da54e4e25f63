#pragma once
// How a restaurant runs its own delivery: how far, at what charge, how fast, and what happens at the door.
#include "core/lat_lng.h"
#include "features/account/account.h"

struct DeliverySettings {
    struct Band {
        double km = 0;                             // up to here
        qint64 fee = 0;
        bool operator==(const Band &) const = default;
    };
    struct Hours {
        int from = 0, until = 0;                   // minutes after midnight
        bool operator==(const Hours &) const = default;
    };

    bool on = false;
    std::optional<LatLng> pin = {};                // of the restaurant
    std::optional<double> radiusKm = {};
    std::optional<qint64> minOrder = {};
    std::vector<Band> bands = {};                  // the nearest first
    std::optional<qint64> freeAbove = {};
    int prepMinutes = 20, speedKmh = 20;
    bool allowsCollect = true, allowsPrepaid = true;   // pay at the door, pay before; at least one
    bool other = false;                            // riders may take other payments than cash and UPI
    bool code = false;                             // the customer proves with a code that the order arrived
    bool photo = false;                            // the rider takes a photo at the door
    bool whatsApp = false;
    std::optional<qint64> riderFee = {}, riderFeeKm = {};   // what riders earn, for estimates

    // Of the guest website.
    bool webOn = false;
    std::optional<qint64> pausedUntil = {};        // seconds
    std::optional<Hours> webHours = {};            // none: the opening hours

    static DeliverySettings fromSettings(const JsonObject &settings);   // what can't be read counts as not set
    static DeliverySettings of(const Restaurant &restaurant) { return fromSettings(restaurant.settings); }

    bool pausedAt(qint64 milliseconds) const { return pausedUntil && milliseconds < *pausedUntil * 1000; }
    bool webReady() const { return on && pin && (radiusKm || !bands.empty()); }
    bool operator==(const DeliverySettings &) const = default;
};
