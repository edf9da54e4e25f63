/*
 * Shows the signed-in devices as rows and lets the page reload them or sign one out. Both calls
 * launch a coroutine that holds the controller by QPointer, so the page may close while the server
 * is still answering.
 */
#pragma once
// Where this account is signed in. A lost device is signed out from here.
#include "core/widgets/page_controller.h"
#include "core/widgets/row_list.h"
#include "features/security/security_repository.h"
#include <QtQml/qqmlregistration.h>

struct DeviceEntry {
    Q_GADGET
    Q_PROPERTY(QString deviceId MEMBER id FINAL)
    Q_PROPERTY(QString iconName MEMBER icon FINAL)
    Q_PROPERTY(QString name MEMBER title FINAL)
    Q_PROPERTY(QString times MEMBER times FINAL)
    Q_PROPERTY(bool isThis MEMBER isThis FINAL)
public:
    QString id, icon, title, times;
    bool isThis = false;
    // The id tells rows apart, and it is also what signOut expects back from the view.
    const QString &key() const { return id; }
    bool operator==(const DeviceEntry &) const = default;
};

class DevicesController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *devices READ devices CONSTANT FINAL)
    Q_PROPERTY(bool known MEMBER m_isKnown NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
public:
    using PageController::PageController;
    QAbstractItemModel *devices() { return &m_rows; }
    Q_INVOKABLE void load() { launch(read(this)); }
    Q_INVOKABLE void signOut(const QString &deviceId) { launch(end(this, deviceId)); }

signals:
    void changed();

protected:
    // Nothing to prepare, as the list is read in fetch.
    void start() override {}
    void fetch() override { load(); }

private:
    static Task<> read(QPointer<DevicesController> self);
    static Task<> end(QPointer<DevicesController> self, QString deviceId);

    RowList<DeviceEntry> m_rows;
    QString m_error;
    // Set by the first successful read and not taken back by a later failure, so an empty list can
    // be told from one not read yet.
    bool m_isKnown = false;
};
