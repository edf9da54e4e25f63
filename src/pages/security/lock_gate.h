#pragma once
// What the lock over the program shows, and the way out for somebody who has forgotten their PIN.
#include "core/widgets/page_controller.h"
#include <QtQml/qqmlregistration.h>

class AppLockController;

class LockGate : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool locked READ isLocked NOTIFY changed FINAL)
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)              // of who is signed in; may be empty
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurant READ restaurant NOTIFY changed FINAL)
public:
    using PageController::PageController;
    bool isLocked() const;
    QString name() const;
    QString initials() const;
    QString restaurant() const;
    Q_INVOKABLE void unlock();
    Q_INVOKABLE void signOut(const QObject *page);

signals:
    void changed();

protected:
    void start() override;

private:
    std::shared_ptr<AppLockController> m_lock;
};
