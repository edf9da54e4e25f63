#pragma once
// The ways to our support team, from any page.
#include "features/support/support_message.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// `topic` names the page for the support team, such as "Sign-in: welcome".
void showSupport(Providers &providers, const QString &topic, const SupportDetails &details = {});

class SupportForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by showSupport().")
    Q_PROPERTY(bool hasChat READ hasChat CONSTANT FINAL)
    Q_PROPERTY(QString mail READ mail CONSTANT FINAL)
public:
    explicit SupportForm(Env env) : m_env(std::move(env)) {}
    bool hasChat() const { return !m_env.supportPhone.isEmpty(); }
    QString mail() const { return m_env.supportEmail; }
    Q_INVOKABLE void chat() { emit answered(true); }
    Q_INVOKABLE void write() { emit answered(false); }

private:
    const Env m_env;
};
