#pragma once
// Asks for the code of a host: typed or pasted, held before the webcam, or in a picture. And what shows while a host is asked to let
// this device in.
#include "features/lan/lan_controller.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class HostCodeForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by NetworkController.")
    Q_PROPERTY(QString text READ text WRITE setText NOTIFY changed FINAL)
    Q_PROPERTY(QString problem READ problem NOTIFY changed FINAL)
    Q_PROPERTY(QString found READ found NOTIFY changed FINAL)                // "Host found: 192.168.1.20"; empty unless the code is good
public:
    explicit HostCodeForm(QString restaurantId) : m_restaurantId(std::move(restaurantId)) {}

    QString text() const { return m_text; }
    void setText(const QString &text);
    QString problem() const;
    QString found() const;
    Q_INVOKABLE void paste();
    Q_INVOKABLE void submit();                           // only a good code
    Q_INVOKABLE bool take(const QString &scanned);       // whether it is a host's code
    Q_INVOKABLE void openPicture();

signals:
    void changed();

private:
    static Task<> readPicture(QPointer<HostCodeForm> self);

    const QString m_restaurantId;
    QString m_text;
    bool m_isTaken = false;
};

class JoinForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by NetworkController.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
public:
    JoinForm(std::shared_ptr<LanController> lan, LanAdvert host) : m_lan(std::move(lan)), m_host(std::move(host)) {}
    ~JoinForm() override { m_lan->cancelJoin(); }

    QString title() const { return "Asking " + m_host.label(); }

protected:
    void start() override;                               // asks; the answer is a JoinAnswer

private:
    static Task<> ask(QPointer<JoinForm> self, std::shared_ptr<LanController> lan, LanAdvert host);

    std::shared_ptr<LanController> m_lan;
    const LanAdvert m_host;
};
