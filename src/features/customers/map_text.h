#pragma once
// Places as people paste or type them: a link of Google Maps, or a latitude and a longitude.
#include "core/lat_lng.h"

bool isMapsLink(const QString &text);
std::optional<LatLng> coordinatesIn(const QString &text);    // of a link, or typed

struct MapReading {
    QString problem = {};                                    // what to do when neither is there
    std::optional<QString> link = {};
    std::optional<LatLng> place = {};
    bool operator==(const MapReading &) const = default;
};
MapReading readMapText(const QString &text);                 // nothing at all of a blank one

QString pastedMapLink(const QString &text);                  // the first link in it, or the text
