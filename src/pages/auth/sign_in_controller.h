#pragma once
#include "core/widgets/page_controller.h"
#include "features/auth/sign_in_flow.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// The first page of somebody who is signed out. An Indian mobile number gets its code from here.
class SignInController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString whySignedOut READ whySignedOut NOTIFY changed FINAL)   // if the person didn't ask for it
    Q_PROPERTY(QString waiting MEMBER m_waiting NOTIFY changed FINAL)         // sales on this device that nobody can send yet
    Q_PROPERTY(bool inIndia READ inIndia CONSTANT FINAL)                      // as far as this device can tell
    Q_PROPERTY(bool byPhone MEMBER m_byPhone NOTIFY changed FINAL)
    Q_PROPERTY(QString phone MEMBER m_phone NOTIFY changed FINAL)             // without +91
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
public:
    using PageController::PageController;
    QString whySignedOut() const;
    bool inIndia() const;

    Q_INVOKABLE void usePhone();
    Q_INVOKABLE void edit(const QString &text);
    Q_INVOKABLE void sendCode();                                              // as a text message
    Q_INVOKABLE void sendCodeByChoice();                                      // asks how it shall come
    Q_INVOKABLE void explainIndiaOnly(const QString &otherWays);
    Q_INVOKABLE void contactSupport();

signals:
    void changed();
    void phoneWanted();   // its field takes the focus

protected:
    void start() override;

private:
    bool phoneIsRight();
    static Task<> choose(QPointer<SignInController> self);
    static Task<> lookForSales(QPointer<SignInController> self);
    static Task<> send(QPointer<SignInController> self, OtpChannel channel);

    std::shared_ptr<SessionController> m_session;
    bool m_byPhone = false;
    QString m_phone, m_error, m_waiting;
};
