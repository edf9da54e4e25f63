#pragma once
// By which way a one-time code comes to a phone. A text message costs more and takes longer, so it can't be chosen at once.
#include "features/auth/sign_in_flow.h"
#include "pages/dialogs/dialog_form.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

// Nothing when the person closes the question.
Task<std::optional<OtpChannel>> askForChannel(const QObject *page, QString phone);

QString sendingBy(OtpChannel channel);   // "Sending on WhatsApp…"

class CodeChannelForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString phone MEMBER m_phone CONSTANT FINAL)        // as it is shown
    Q_PROPERTY(int wait MEMBER m_wait NOTIFY changed FINAL)        // seconds until a text message can be chosen
public:
    explicit CodeChannelForm(const QString &phone);
    Q_INVOKABLE void takeWhatsapp() { emit answered(int(OtpChannel::Whatsapp)); }
    Q_INVOKABLE void takeSms();

signals:
    void changed();

protected:
    void start() override { m_second.start(); }

private:
    QString m_phone;
    int m_wait = 5;
    QTimer m_second;
};
