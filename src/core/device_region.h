#pragma once
// In which country this device is, as far as it can tell: signing in and a new restaurant begin with it.
#include <QDateTime>
#include <QLocale>
#include <optional>

struct DeviceRegion {
    QString locale = QLocale::system().name();                                // "en_US"
    int secondsFromUtc = QDateTime::currentDateTime().offsetFromUtc();

    bool isIndia() const { return countryCode() == QLatin1String("IN"); }
    std::optional<QString> countryCode() const;                               // India's clock counts before the locale
};
