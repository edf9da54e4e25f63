/*
 * Takes and gives back two holds: one on sleep, from logind, and one on the screen saver of the
 * session. Both setters and the destructor go through set, which compares old needs with new ones
 * and asks for a hold only when a need begins. Answers arrive later, so they are checked against
 * the need of that moment.
 */
#include "platform/keep_awake.h"
#include "platform/bus.h"

static constexpr BusService logins = {"org.freedesktop.login1", "/org/freedesktop/login1", "org.freedesktop.login1.Manager"};
static constexpr BusService screenSaver = {"org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", "org.freedesktop.ScreenSaver"};
static const QString reason = QStringLiteral("Tillora works for other devices or shows the kitchen's orders");

void KeepAwake::set(bool busy, bool screen)
{
    const bool neededSystem = needsSystem(), neededScreen = m_screen;
    m_busy = busy;
    m_screen = screen;
    if (needsSystem() && !neededSystem)
        holdSystem();
    // Closing the descriptor ends the hold; logind needs no call for it.
    if (!needsSystem())
        m_systemHold = {};
    if (m_screen && !neededScreen)
        holdScreen();
    if (!m_screen && m_screenHold)
        letScreenGo(*std::exchange(m_screenHold, std::nullopt));
}

void KeepAwake::holdSystem()
{
    callBus(m_system, logins, "Inhibit", {"sleep:idle", "Tillora", reason, "block"}, this, [this](const QDBusMessage &reply) {
        if (needsSystem() && reply.signature() == "h")
            m_systemHold = reply.arguments().constFirst().value<QDBusUnixFileDescriptor>();
    });
}

void KeepAwake::holdScreen()
{
    callBus(m_session, screenSaver, "Inhibit", {"Tillora", reason}, this, [this](const QDBusMessage &reply) {
        if (reply.signature() != "u")
            return;
        const uint hold = reply.arguments().constFirst().toUInt();
        // On, off and on again before an answer asks twice: the first number is kept, the second
        // given back.
        if (m_screen && !m_screenHold)
            m_screenHold = hold;
        else
            letScreenGo(hold);   // no longer needed when the answer came
    });
}

void KeepAwake::letScreenGo(uint hold) const
{
    callBus(m_session, screenSaver, "UnInhibit", {hold});
}
