#include "pages/dialogs/message_customer.h"
#include "features/support/support_message.h"
#include "pages/dialogs/dialogs.h"
#include "platform/opening.h"
#include <QClipboard>
#include <QGuiApplication>

void messageCustomer(const QObject *page, const std::optional<QString> &phone, const QString &text)
{
    const auto number = chatNumber(phone.value_or(QString()));
    if (number && openLink(chatLink(*number, text)))
        return;
    QGuiApplication::clipboard()->setText(text);
    showToast(page, QStringLiteral("The message is copied: paste it where the customer reads it."));
}
