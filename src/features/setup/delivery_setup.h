#pragma once
// Own delivery as the owner edits it: what is typed, what is wrong with it, and what a customer would pay by it.
#include "features/delivery/delivery_settings.h"
#include <QObject>

struct Restaurant;

struct ChargeBandText {
    QString km = {}, fee = {};
    bool isBlank() const { return km.trimmed().isEmpty() && fee.trimmed().isEmpty(); }
    bool operator==(const ChargeBandText &) const = default;
};

struct DeliverySetup {
    Q_GADGET
    Q_PROPERTY(bool on MEMBER on FINAL)
    Q_PROPERTY(QString radius MEMBER radius FINAL)           // km
    Q_PROPERTY(QString minOrder MEMBER minOrder FINAL)
    Q_PROPERTY(QString freeAbove MEMBER freeAbove FINAL)
    Q_PROPERTY(QString minutes MEMBER minutes FINAL)
    Q_PROPERTY(QString speed MEMBER speed FINAL)
    Q_PROPERTY(QString pay MEMBER pay FINAL)                 // "cu", "c" or "u"
    Q_PROPERTY(bool other MEMBER other FINAL)
    Q_PROPERTY(bool code MEMBER code FINAL)
    Q_PROPERTY(bool photo MEMBER photo FINAL)
    Q_PROPERTY(bool whatsApp MEMBER whatsApp FINAL)
    Q_PROPERTY(QString fee MEMBER fee FINAL)
    Q_PROPERTY(QString feeKm MEMBER feeKm FINAL)
public:
    bool on = false, other = false, code = false, photo = false, whatsApp = false;
    std::optional<LatLng> pin = {};
    QString radius = {}, minOrder = {}, freeAbove = {}, minutes = {}, speed = {}, pay = QStringLiteral("cu"), fee = {}, feeKm = {};
    QList<ChargeBandText> bands = {};

    static DeliverySetup of(const Restaurant &restaurant);
    QList<std::pair<QString, QString>> complaints(const QString &symbol) const;   // by field, from the top on
    QString bandsProblem() const;
    std::vector<DeliverySettings::Band> readBands() const;   // none while anything is wrong with them
    JsonObject patch() const;                                // all of it; what is as by default has no value

    // As far as it can be read. `before`: what held when it was opened.
    DeliverySettings settings(const DeliverySettings &before) const;
    bool operator==(const DeliverySetup &) const = default;
};

QString distanceText(double km);                             // "5", "2.5"
QList<double> sampleDistances(const DeliverySettings &settings);

struct ChargePreview {
    QString charge, time = {};
    bool isOutside = false;
};
ChargePreview chargePreview(const DeliverySettings &settings, double km, const QString &symbol);
