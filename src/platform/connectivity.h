#pragma once
// Whether this computer is connected to a network. While nobody can tell, it counts as connected: only trying shows it.
#include <QDBusConnection>
#include <QObject>
#include <memory>

class Providers;

class Connectivity : public QObject {
    Q_OBJECT
public:
    explicit Connectivity(QDBusConnection system = QDBusConnection::systemBus());
    static std::shared_ptr<Connectivity> build(Providers &providers);

    bool isOnline() const { return m_isOnline; }

public slots:
    void hear(uint state);   // from NetworkManager

signals:
    void changed();    // isOnline
    void returned();   // connected again, or further than before: the internet may be there now

private:
    bool m_isOnline = true;
    uint m_state = 0;
};
