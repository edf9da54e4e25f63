/*
 * Turns NetworkManager's states into online or not. The first state comes from a question and
 * later ones from a signal, and both end in hear().
 */
#include "platform/connectivity.h"
#include "platform/bus.h"

static constexpr BusService manager = {"org.freedesktop.NetworkManager", "/org/freedesktop/NetworkManager", "org.freedesktop.NetworkManager"};
static constexpr uint unknown = 0, connecting = 40, connectedLocally = 50;   // further states are higher, lesser ones lower

Connectivity::Connectivity(QDBusConnection system)
{
    system.connect(manager.name, manager.path, manager.interface, "StateChanged", this, SLOT(hear(uint)));
    callBus(system, manager, "state", {}, this, [this](const QDBusMessage &reply) {
        // A state that the signal brought meanwhile is kept over this reply.
        if (reply.signature() == "u" && m_state == unknown)
            hear(reply.arguments().constFirst().toUInt());
    });
}

std::shared_ptr<Connectivity> Connectivity::build(Providers &)
{
    return std::make_shared<Connectivity>();
}

void Connectivity::hear(uint state)
{
    // These say nothing final: 70, 40, 70 counts as no change at all.
    if (state == unknown || state == connecting)
        return;
    const uint before = std::exchange(m_state, state);
    const bool wasOnline = std::exchange(m_isOnline, state >= connectedLocally);
    if (wasOnline != m_isOnline)
        emit changed();
    // From 50 to 70 isOnline() stays true, yet more may be within reach. The first known state is
    // no return.
    if (m_isOnline && before != unknown && before != state)
        emit returned();
}

#include "moc_connectivity.cpp"
