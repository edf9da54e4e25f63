#pragma once
// Ways to a customer, and to where they are. Other programs open them; messages are in message_customer.h.
#include "core/async/task.h"
#include "core/lat_lng.h"
#include <QPointer>

struct Restaurant;

void callPhone(const QObject *page, const std::optional<QString> &phone);      // whatever was typed around its digits
void openPlace(const QObject *page, const std::optional<LatLng> &pin, const std::optional<QString> &mapLink);   // the pin, if there is one
void navigateTo(const QObject *page, LatLng pin);

// Sends a saved customer a link by which they share their location.
Task<> requestLocation(QPointer<const QObject> page, Restaurant restaurant, QString customerId, QString name, std::optional<QString> phone);
