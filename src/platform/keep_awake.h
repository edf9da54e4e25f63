#pragma once
// Keeps the computer from falling asleep while others need it, and its screen on while a kitchen reads it.
#include <QDBusConnection>
#include <QDBusUnixFileDescriptor>
#include <QObject>
#include <optional>

class KeepAwake : public QObject {
public:
    explicit KeepAwake(const QDBusConnection &session = QDBusConnection::sessionBus(), const QDBusConnection &system = QDBusConnection::systemBus())
        : m_session(session), m_system(system) {}
    ~KeepAwake() override { set(false, false); }

    void setBusy(bool busy) { set(busy, m_screen); }       // hosts the local network or prints for other devices
    void setScreen(bool on) { set(m_busy, on); }

private:
    void set(bool busy, bool screen);
    void holdSystem();
    void holdScreen();
    void letScreenGo(uint hold) const;
    bool needsSystem() const { return m_busy || m_screen; }

    QDBusConnection m_session, m_system;
    bool m_busy = false, m_screen = false;
    QDBusUnixFileDescriptor m_systemHold;   // lasts as long as it is open
    std::optional<uint> m_screenHold;
};
