#pragma once
// One's own PIN on this device, and what it guards.
#include "features/security/pin_policy.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class AppLockController;
class SecurityRepository;

class MyPinController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isSet READ isSet NOTIFY changed FINAL)
    Q_PROPERTY(bool approves READ approves NOTIFY changed FINAL)         // what others may not do alone
    Q_PROPERTY(bool appLock READ appLock NOTIFY changed FINAL)
    Q_PROPERTY(int lockAfter READ lockAfter NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList lockAfters READ lockAfters CONSTANT FINAL)   // value, text
    Q_PROPERTY(QStringList facts READ facts NOTIFY changed FINAL)        // what the PIN does here, a line each
    Q_PROPERTY(QVariantList groups READ groups NOTIFY changed FINAL)     // label; actions: action, icon, title, help, guarded
    Q_PROPERTY(QString whenForgotten READ whenForgotten NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    bool isSet() const;
    bool approves() const { return can("bill.approve"); }
    bool appLock() const;
    int lockAfter() const;
    QVariantList lockAfters() const;
    QStringList facts() const;
    QString whenForgotten() const;
    QVariantList groups() const;

    Q_INVOKABLE void save(const QString &pin, const QString &again);     // both typed on one page
    Q_INVOKABLE void typing();                                           // what was wrong no longer shows
    Q_INVOKABLE void choose();                                           // asks for a new one, twice
    Q_INVOKABLE void remove(bool asksFirst);
    Q_INVOKABLE void setAppLock(bool on);
    Q_INVOKABLE void setLockAfter(int after);
    Q_INVOKABLE void toggle(int action);

signals:
    void saved();                                                        // the fields empty

protected:
    void start() override;

private:
    static Task<> store(QPointer<MyPinController> self, QString pin);
    static Task<> chooseNew(QPointer<MyPinController> self);
    static Task<> erase(QPointer<MyPinController> self, bool asksFirst);
    static Task<> change(QPointer<MyPinController> self, bool isLess, std::function<void(PinPolicy &)> edit);
    QList<PinAction> guardable() const;

    std::shared_ptr<AppLockController> m_lock;
    std::shared_ptr<SecurityRepository> m_security;
    QString m_error;
    bool m_busy = false;
};
