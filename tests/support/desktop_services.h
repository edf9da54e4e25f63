#pragma once
// What tests play on a private D-Bus: the panel and the message bubbles of a desktop.
#include <QMap>
#include <QObject>
#include <QVariantMap>

class TrayPlaces : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.kde.StatusNotifierWatcher")
    Q_PROPERTY(bool IsStatusNotifierHostRegistered READ hasPanel)
public:
    static constexpr auto name = "org.kde.StatusNotifierWatcher", path = "/StatusNotifierWatcher";

    bool hasPanel() const { return true; }
    QString item;   // the last program that brought its icon

public slots:
    void RegisterStatusNotifierItem(const QString &service) { item = service; }
};

class Bubbles : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Notifications")
public:
    static constexpr auto name = "org.freedesktop.Notifications", path = "/org/freedesktop/Notifications";

    QMap<uint, QString> shown;   // "title: body"; the first is number 41

public slots:
    QStringList GetCapabilities() const { return {"actions", "body-markup"}; }
    uint Notify(const QString &program, uint replaces, const QString &icon, const QString &title, const QString &body,
                const QStringList &actions, const QVariantMap &hints, int milliseconds);
    void CloseNotification(uint id);

signals:
    void ActionInvoked(uint id, const QString &action);
    void NotificationClosed(uint id, uint reason);
};
