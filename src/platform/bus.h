#pragma once
// Calls to services of the desktop and the system. Nobody waits for them, and a service that isn't there is an error
// like any other.
#include <QDBusConnection>
#include <QDBusMessage>
#include <QObject>
#include <functional>

struct BusService {
    const char *name, *path, *interface;
};

using BusReply = std::function<void(const QDBusMessage &reply)>;   // perhaps of the type ErrorMessage

// `then` isn't called once `caller` is gone. `patience`: milliseconds, for calls that ask a person something; -1: the usual.
void callBus(const QDBusConnection &bus, const BusService &service, const char *method, const QVariantList &arguments,
             QObject *caller, BusReply then, int patience = -1);
void callBus(const QDBusConnection &bus, const BusService &service, const char *method, const QVariantList &arguments);
