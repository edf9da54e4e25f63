#pragma once
#include "core/widgets/page_controller.h"
#include "features/auth/sign_in_flow.h"
#include <QPointer>
#include <QTimer>
#include <QtQml/qqmlregistration.h>

class AppLinks;

// Signs this computer in from elsewhere: by a code that a signed-in phone scans, or by a link of the web app.
class QrSignInController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool active MEMBER m_active FINAL)                     // its page is on top
    Q_PROPERTY(QString code READ code NOTIFY changed FINAL)           // what the QR code says; empty when there is none
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)     // why there is none
    Q_PROPERTY(bool stopped MEMBER m_stopped NOTIFY changed FINAL)    // nobody has scanned the last ones
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)          // somebody is being signed in
public:
    explicit QrSignInController(QObject *parent = nullptr);
    QString code() const;
    Q_INVOKABLE void showCode();

signals:
    void changed();

protected:
    void start() override;

private slots:
    void tick();

private:
    using Self = QPointer<QrSignInController>;
    static Task<> fetch(Self self);
    static Task<> poll(Self self);
    static Task<> finish(Self self, Account account);
    static Task<> follow(Self self, QString secret, bool agreed);
    static Task<std::optional<Account>> collect(Self self, QString secret, bool agreed);
    void renew();
    void takeLink();
    void setBusy(bool busy);

    std::shared_ptr<AppLinks> m_links;
    std::optional<PcLoginRequest> m_request;
    QString m_error;
    qint64 m_retryAt = 0;   // milliseconds
    int m_issued = 0;       // codes since the person last asked for one
    bool m_active = false, m_stopped = false, m_busy = false, m_isAsking = false;
    QTimer m_ticks;
};
