/*
 * Sends D-Bus calls without blocking. Both forms of callBus() build their message in send(); one
 * drops the reply, the other hands it to a function that is tied to the life of its caller.
 */
#include "platform/bus.h"
#include <QDBusPendingCall>
#include <QDBusPendingCallWatcher>
#include <QTimer>

static QDBusPendingCall send(const QDBusConnection &bus, const BusService &service, const char *method, const QVariantList &arguments, int patience = -1)
{
    if (!bus.isConnected())                  // Qt would never answer
        return QDBusPendingCall::fromError(QDBusError(QDBusError::Disconnected, QStringLiteral("There is no bus.")));
    auto call = QDBusMessage::createMethodCall(service.name, service.path, service.interface, method);
    call.setArguments(arguments);
    // A positive patience marks a call that may ask a person, so only then may the service prompt
    // for authorization.
    call.setInteractiveAuthorizationAllowed(patience > 0);
    return bus.asyncCall(call, patience);
}

void callBus(const QDBusConnection &bus, const BusService &service, const char *method, const QVariantList &arguments,
             QObject *caller, BusReply then, int patience)
{
    if (!bus.isConnected()) {                // Qt would never answer
        // Through the event loop, so that here too the reply comes after callBus() has returned.
        QTimer::singleShot(0, caller, [then = std::move(then)] { then(QDBusMessage::createError(QDBusError::Disconnected, {})); });
        return;
    }
    // A child of the caller, so it goes with it when no reply comes before.
    auto *answer = new QDBusPendingCallWatcher(send(bus, service, method, arguments, patience), caller);
    QObject::connect(answer, &QDBusPendingCallWatcher::finished, caller, [answer, then = std::move(then)] {
        answer->deleteLater();
        then(answer->reply());
    });
}

void callBus(const QDBusConnection &bus, const BusService &service, const char *method, const QVariantList &arguments)
{
    send(bus, service, method, arguments);
}
