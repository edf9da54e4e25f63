#include "pages/dialogs/message_customer.h"
#include "features/support/support_message.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include <QClipboard>
#include <QGuiApplication>

void messageCustomer(const QObject *page, const std::optional<QString> &phone, const QString &text)
{
    sendMessage(page, phone, text, QStringLiteral("The message is copied: paste it where the customer reads it."));
}

void sendMessage(const QObject *page, const std::optional<QString> &phone, const QString &text, const QString &notice)
{
    if (const auto number = chatNumber(phone.value_or(QString())))
        return openOrCopy(page, chatLink(*number, text), text, notice);
    QGuiApplication::clipboard()->setText(text);
    showToast(page, notice);
}
