#pragma once
// The desktop's own dialog for opening a file, with the person's folders and drives. It is reached through the desktop's portal.
#include <QDBusConnection>
#include <QObject>
#include <QStringList>
#include <QVariantMap>
#include <optional>

class FileChooser : public QObject {
public:
    explicit FileChooser(const QDBusConnection &bus = QDBusConnection::sessionBus()) : m_bus(bus) {}
    const QDBusConnection &bus() const { return m_bus; }

private:
    QDBusConnection m_bus;
};

// One question to it. Whoever deletes it closes the dialog.
class FileRequest : public QObject {
    Q_OBJECT
public:
    // `patterns`, such as "*.xlsx", say which files can be chosen; `window` names the one that asks, as the portal wants it.
    FileRequest(const FileChooser &chooser, const QString &window, const QString &title, const QStringList &patterns, bool several = false, QObject *parent = nullptr);
    ~FileRequest() override;

signals:
    void opened();
    void missing();                                       // this desktop has no such dialog
    void answered(const QStringList &files);              // none when the person closed it

private slots:
    void respond(uint outcome, const QVariantMap &results);

private:
    void follow(const QString &path);

    QDBusConnection m_bus;
    QString m_path;                                       // of the dialog on the bus
    bool m_isOpen = false;
};
