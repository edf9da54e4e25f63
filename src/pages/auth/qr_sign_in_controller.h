#pragma once
#include "pages/auth/link_sign_in.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

// Signs this computer in from elsewhere: by a code that a signed-in phone scans, or by a link.
class QrSignInController : public LinkSignIn {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool active MEMBER m_active FINAL)                     // its page is on top
    Q_PROPERTY(QString code READ code NOTIFY changed FINAL)           // what the QR code says; empty when there is none
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)     // why there is none
    Q_PROPERTY(bool stopped MEMBER m_stopped NOTIFY changed FINAL)    // nobody has scanned the last ones
public:
    explicit QrSignInController(QObject *parent = nullptr);
    QString code() const;
    Q_INVOKABLE void showCode();

protected:
    void start() override;

private slots:
    void tick();

private:
    using Self = QPointer<QrSignInController>;
    static Task<> fetch(Self self);
    static Task<> poll(Self self);
    static Task<> finish(Self self, Account account);
    void renew();

    std::optional<PcLoginRequest> m_request;
    QString m_error;
    qint64 m_retryAt = 0;   // by the clock that nobody sets
    int m_issued = 0;       // codes since the person last asked for one
    bool m_active = false, m_stopped = false, m_isAsking = false;
    QTimer m_ticks;
};
