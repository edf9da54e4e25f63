/*
 * Asks firewalld over D-Bus whether a port is open, and opens it on request. check finds the zone
 * of the interface, checkZone reads the ports of that zone, and know stores the result, ends the
 * busy state and tells listeners. open uses the zone and port that the last check left behind, so
 * a check must have finished before it; it ends in checkZone again.
 */
#include "platform/firewall.h"
#include "platform/bus.h"
#include <QDBusArgument>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <algorithm>

namespace {

constexpr const char *name = "org.fedoraproject.FirewallD1", *path = "/org/fedoraproject/FirewallD1";
constexpr BusService firewalld = {name, path, "org.fedoraproject.FirewallD1"};
constexpr BusService zones = {name, path, "org.fedoraproject.FirewallD1.zone"};
// The saved settings, apart from the running ones that are reached through zones.
constexpr BusService settings = {name, "/org/fedoraproject/FirewallD1/config", "org.fedoraproject.FirewallD1.config"};
const QString tcp = QStringLiteral("tcp");

// `ports` is "8790" or "1025-65535".
bool holds(const QStringList &entry, int port)
{
    // A single port has no dash, so first and last are the same: "8790" holds just 8790, while
    // "1025-65535" holds it among others. An entry without a protocol doesn't match.
    const QStringList ends = entry.value(0).split('-');
    return entry.value(1) == tcp && port >= ends.first().toInt() && port <= ends.last().toInt();
}

}

Firewall::Firewall(QDBusConnection system) : m_system(std::move(system))
{
    qDBusRegisterMetaType<QList<QStringList>>();
}

std::shared_ptr<Firewall> Firewall::build(Providers &)
{
    return std::make_shared<Firewall>();
}

void Firewall::know(State state)
{
    m_state = state;
    m_isChecking = m_isOpening = false;
    emit changed();
}

void Firewall::check(int port, const QString &interface)
{
    m_port = port;
    m_isChecking = true;
    emit changed();
    callBus(m_system, zones, "getZoneOfInterface", {interface}, this, [this](const QDBusMessage &reply) {
        if (reply.type() == QDBusMessage::ErrorMessage)
            return know(None);
        // An empty name means that the interface was given no zone; the default one applies then.
        if (const QString zone = reply.arguments().value(0).toString(); !zone.isEmpty())
            return checkZone(zone);
        callBus(m_system, firewalld, "getDefaultZone", {}, this, [this](const QDBusMessage &reply) { checkZone(reply.arguments().value(0).toString()); });
    });
}

void Firewall::checkZone(const QString &zone)
{
    m_zone = zone;
    if (zone == u"trusted")                      // lets everything in
        return know(Open);
    callBus(m_system, zones, "getPorts", {zone}, this, [this](const QDBusMessage &reply) {
        // An error doesn't have this signature and ends here. A zone without ports still answers
        // with an empty list and counts as Closed.
        if (reply.signature() != u"aas")
            return know(None);
        const auto ports = qdbus_cast<QList<QStringList>>(reply.arguments().constFirst());
        know(std::ranges::any_of(ports, [this](const QStringList &entry) { return holds(entry, m_port); }) ? Open : Closed);
    });
}

// Now, and after the next start of the firewall. Whoever says no to the password finds it closed as before.
void Firewall::open()
{
    m_isOpening = true;
    emit changed();
    const QString port = QString::number(m_port);
    constexpr int patience = 120'000;            // milliseconds, to type the password
    // Changes the running firewall only; 0 sets no time limit. After a refusal the zone is read
    // again, which also ends the busy state.
    callBus(m_system, zones, "addPort", {m_zone, port, tcp, 0}, this, [this, port](const QDBusMessage &added) {
        if (added.type() == QDBusMessage::ErrorMessage)
            return checkZone(m_zone);
        callBus(m_system, settings, "getZoneByName", {m_zone}, this, [this, port](const QDBusMessage &found) {
            // Kept in a variable because constData below points into it.
            const QByteArray zone = found.arguments().value(0).value<QDBusObjectPath>().path().toUtf8();
            if (zone.isEmpty())
                return checkZone(m_zone);
            callBus(m_system, {name, zone.constData(), "org.fedoraproject.FirewallD1.config.zone"}, "addPort", {port, tcp}, this,
                    [this](const QDBusMessage &) { checkZone(m_zone); }, patience);
        });
    }, patience);
}

#include "moc_firewall.cpp"
