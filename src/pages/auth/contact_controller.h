#pragma once
#include "core/widgets/page_controller.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// The e-mail address that gets a code: to sign in, or to sign in to this account with it, too, from then on.
class ContactController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool linking MEMBER m_linking FINAL)
    Q_PROPERTY(QString address MEMBER m_address NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(bool ready READ ready NOTIFY changed FINAL)
public:
    using PageController::PageController;
    bool ready() const { return !m_address.trimmed().isEmpty(); }
    Q_INVOKABLE void edit(const QString &text);
    Q_INVOKABLE void send();                         // if there is something to send to
    Q_INVOKABLE void submit();                       // or says that there is nothing
    Q_INVOKABLE void contactSupport();

signals:
    void changed();

protected:
    void start() override {}

private:
    static Task<> sendCode(QPointer<ContactController> self, QString address);

    bool m_linking = false;
    QString m_address, m_error;
};
