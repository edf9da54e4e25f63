#pragma once
// Short messages that the desktop shows over other programs.
#include <QDBusConnection>
#include <QObject>
#include <functional>
#include <map>

class Notifications : public QObject {
    Q_OBJECT
public:
    explicit Notifications(const QDBusConnection &bus = QDBusConnection::sessionBus());

    virtual void show(int id, const QString &title, const QString &body);   // in place of the one that has this id
    virtual void cancel(int id);
    virtual void find(QObject *caller, std::function<void(bool isThere)> then);   // whether this desktop shows any

    // Some systems show none until people allow them, and ask that themselves. This one doesn't.
    virtual bool areAllowed() const { return true; }
    virtual void askPerson(QObject *, std::function<void(bool isAllowed)> then) { then(true); }
    virtual void openSettings() {}

signals:
    void tapped(int id);

private slots:
    void actionInvoked(uint shown, const QString &action);
    void activationToken(uint shown, const QString &token);
    void closed(uint shown, uint reason);

private:
    void send(int id, const QString &title, const QString &body);
    std::map<int, uint>::iterator ours(uint shown);

    QDBusConnection m_bus;
    std::map<int, uint> m_shown;   // the desktop's own number of each; a desktop that starts anew counts anew
};
