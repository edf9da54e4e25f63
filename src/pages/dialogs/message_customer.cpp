/*
 * Brings a message to a customer by a chat link if the phone gives a chat number, and by the
 * clipboard otherwise. The country of the active restaurant helps to read the phone number.
 */
#include "pages/dialogs/message_customer.h"
#include "core/widgets/page_controller.h"
#include "features/auth/session_controller.h"
#include "features/support/support_message.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include <QClipboard>
#include <QGuiApplication>

std::optional<QString> chatNumberOf(const QObject *page, const std::optional<QString> &phone)
{
    const SignedIn *signedIn = providersOf(page).get<SessionController>()->whoIsSignedIn();
    // No phone and nobody signed in are both passed on as empty strings.
    return chatNumber(phone.value_or(QString()), signedIn ? signedIn->activeRestaurant().country : QString());
}

void messageCustomer(const QObject *page, const std::optional<QString> &phone, const QString &text)
{
    sendMessage(page, phone, text, QStringLiteral("The message is copied: paste it where the customer reads it."));
}

void sendMessage(const QObject *page, const std::optional<QString> &phone, const QString &text, const QString &notice)
{
    // The text is copied only if the link fails to open; without a number it is copied at once,
    // with the same notice.
    if (const auto number = chatNumberOf(page, phone))
        return openOrCopy(page, chatLink(*number, text), text, notice);
    QGuiApplication::clipboard()->setText(text);
    showToast(page, notice);
}
