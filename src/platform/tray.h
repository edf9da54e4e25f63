#pragma once
// The icon beside the clock, for a program that works on without its window. Many desktops have no place for one.
#include <QDBusConnection>
#include <QDBusServiceWatcher>
#include <QDBusVirtualObject>
#include <optional>
#include <vector>

// What the desktop reads and calls over D-Bus, by the interfaces StatusNotifierItem and dbusmenu.
class Tray : public QDBusVirtualObject {
    Q_OBJECT
public:
    struct Entry {
        QString key, text;   // neither: a line between groups
    };

    explicit Tray(const QDBusConnection &bus = QDBusConnection::sessionBus());
    ~Tray() override { hide(); }

    void show(const QString &iconFile, const QString &tip, std::vector<Entry> menu);
    void setTip(const QString &tip);
    void hide();
    bool isShown() const { return m_isShown; }   // a moment after show(), where the desktop has a place for it

signals:
    void opened();                     // clicked
    void chosen(const QString &key);   // in its menu
    void lost();                       // the desktop took its place away

private:
    void findPlace();
    void setShown(bool shown);
    QString introspect(const QString &) const override { return {}; }
    bool handleMessage(const QDBusMessage &call, const QDBusConnection &bus) override;
    std::optional<QVariantList> answer(const QString &method, const QVariantList &arguments);
    QVariantMap properties() const;
    QVariantMap entryProperties(int id) const;
    QVariant layout() const;
    void menuEvent(int id, const QString &type);

    QDBusConnection m_bus;
    QDBusServiceWatcher m_places;
    QString m_icon, m_tip;
    std::vector<Entry> m_menu;   // their ids count from 1; 0 is the menu itself
    bool m_isWanted = false, m_isShown = false;
};
