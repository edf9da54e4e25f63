#pragma once
#include "core/widgets/page_controller.h"
#include "features/auth/sign_in_flow.h"
#include <QPointer>
#include <QTimer>
#include <QtQml/qqmlregistration.h>

// The six digits that were sent to a phone or a mailbox. The last one checks them; after a while a new code can be had.
// They sign somebody in, or link the phone or mailbox to the account of who is signed in.
class VerifyController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant target READ target WRITE setTarget FINAL REQUIRED)   // CodeTarget
    Q_PROPERTY(bool linking MEMBER m_linking FINAL)
    Q_PROPERTY(QString sentTo READ sentTo NOTIFY changed FINAL)
    Q_PROPERTY(bool byPhone READ byPhone NOTIFY changed FINAL)
    Q_PROPERTY(bool byWhatsapp READ byWhatsapp NOTIFY changed FINAL)
    Q_PROPERTY(QString code MEMBER m_code NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
    Q_PROPERTY(int refusals MEMBER m_refusals NOTIFY changed FINAL)
    Q_PROPERTY(int countdown MEMBER m_countdown NOTIFY changed FINAL)        // seconds until a new code may be asked for
public:
    explicit VerifyController(QObject *parent = nullptr);

    QVariant target() const { return QVariant::fromValue(m_target); }
    void setTarget(const QVariant &target);
    QString sentTo() const { return m_target.shown; }
    bool byPhone() const { return m_target.phone.has_value(); }
    bool byWhatsapp() const { return m_target.channel == OtpChannel::Whatsapp; }

    Q_INVOKABLE void edit(const QString &text);
    Q_INVOKABLE void paste();
    Q_INVOKABLE void submit();
    Q_INVOKABLE void resend();                                               // as the last one was sent
    Q_INVOKABLE void resendByChoice();                                       // asks how a code for a phone shall come
    Q_INVOKABLE void contactSupport();

signals:
    void changed();
    void codeWanted();   // the boxes take the focus

protected:
    void start() override { startCountdown(); }

private:
    static Task<> check(QPointer<VerifyController> self);
    static Task<> signIn(QPointer<VerifyController> self);
    static Task<> link(QPointer<VerifyController> self);
    static Task<> sendAgain(QPointer<VerifyController> self);
    static Task<> sendByChoice(QPointer<VerifyController> self);
    void newCodeComes();
    void startCountdown();
    void countDown();
    void askAgain();

    CodeTarget m_target;
    QString m_code;
    bool m_linking = false, m_busy = false;
    int m_refusals = 0, m_countdown = 0;
    QTimer m_second;
};
