#pragma once
// Ways to a customer, and to where they are. Other programs open them; messages are in message_customer.h.
#include "core/async/task.h"
#include "core/lat_lng.h"
#include <QPointer>

struct Restaurant;

// To a number as somebody has written it.
void callPhone(const QObject *page, const std::optional<QString> &phone);
void chatWith(const QObject *page, const std::optional<QString> &phone);       // on WhatsApp

void openPlace(const QObject *page, const std::optional<LatLng> &pin, const std::optional<QString> &mapLink);   // the pin, if there is one
void navigateTo(const QObject *page, LatLng pin);

// Sends a saved customer a link by which they share their location.
Task<> requestLocation(QPointer<const QObject> page, Restaurant restaurant, QString customerId, QString name, std::optional<QString> phone);
