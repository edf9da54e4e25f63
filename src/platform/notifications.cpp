/*
 * Shows, replaces and closes the desktop's toasts and reports a click on one. Callers use their
 * own ids, the desktop its own numbers, and m_shown links the two. send fills it from the answer
 * to Notify, the signals are looked up in it through ours, and entries go when a toast closes or
 * the service leaves the bus.
 */
#include "platform/notifications.h"
#include "platform/bus.h"
#include <QDBusServiceWatcher>
#include <algorithm>

static constexpr BusService service = {"org.freedesktop.Notifications", "/org/freedesktop/Notifications", "org.freedesktop.Notifications"};

Notifications::Notifications(const QDBusConnection &bus) : m_bus(bus)
{
    const auto listen = [this](const char *signal, const char *slot) {
        m_bus.connect(service.name, service.path, service.interface, signal, this, slot);
    };
    listen("ActionInvoked", SLOT(actionInvoked(uint, QString)));
    listen("ActivationToken", SLOT(activationToken(uint, QString)));
    listen("NotificationClosed", SLOT(closed(uint, uint)));
    auto *watcher = new QDBusServiceWatcher(service.name, m_bus, QDBusServiceWatcher::WatchForUnregistration, this);
    connect(watcher, &QDBusServiceWatcher::serviceUnregistered, this, [this] { m_shown.clear(); });
}

void Notifications::show(int id, const QString &title, const QString &body)
{
    callBus(m_bus, service, "GetCapabilities", {}, this, [=, this](const QDBusMessage &reply) {
        // Where markup is understood, "Tom & Co" must go as "Tom &amp; Co"; elsewhere the person
        // would read the escape itself. An error gives an empty list and so plain text.
        const bool markup = reply.arguments().value(0).toStringList().contains("body-markup");
        send(id, title, markup ? body.toHtmlEscaped() : body);
    });
}

void Notifications::send(int id, const QString &title, const QString &body)
{
    const auto earlier = m_shown.find(id);
    // 0 asks for a new toast. If id 7 was answered with 42, the next message for 7 sends 42 and
    // takes its place.
    const uint replaced = earlier == m_shown.end() ? 0 : earlier->second;
    // "default" is a click on the toast itself; -1 lets the desktop decide how long it stays.
    const QVariantList message = {"Tillora", replaced, "tillora", title, body, QStringList{"default", "Open"},
                                  QVariantMap{{"desktop-entry", "tillora"}}, -1};
    callBus(m_bus, service, "Notify", message, this, [this, id](const QDBusMessage &reply) {
        if (reply.signature() == "u")
            m_shown[id] = reply.arguments().constFirst().toUInt();
        else
            qWarning("Desktop toast failed: %s", qPrintable(reply.errorMessage()));
    });
}

void Notifications::cancel(int id)
{
    // The entry stays until the desktop reports the closing; closed erases it then.
    if (const auto shown = m_shown.find(id); shown != m_shown.end())
        callBus(m_bus, service, "CloseNotification", {shown->second});
}

void Notifications::find(QObject *caller, std::function<void(bool isThere)> then)
{
    callBus(m_bus, service, "GetCapabilities", {}, caller, [then](const QDBusMessage &reply) { then(reply.type() == QDBusMessage::ReplyMessage); });
}

std::map<int, uint>::iterator Notifications::ours(uint shown)
{
    // The signals can be about toasts of other programs; for those this is end().
    return std::ranges::find(m_shown, shown, &std::pair<const int, uint>::second);
}

void Notifications::actionInvoked(uint shown, const QString &action)
{
    if (const auto known = ours(shown); known != m_shown.end() && action == "default")
        emit tapped(known->first);
}

void Notifications::activationToken(uint shown, const QString &token)
{
    if (ours(shown) != m_shown.end())
        qputenv("XDG_ACTIVATION_TOKEN", token.toUtf8());   // the right to bring a window forward, used by Qt
}

void Notifications::closed(uint shown, uint)
{
    if (const auto known = ours(shown); known != m_shown.end())
        m_shown.erase(known);
}

#include "moc_notifications.cpp"
