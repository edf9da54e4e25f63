/*
 * Asks in a dialog whether to chat or to write, then opens that with a prepared message, or copies
 * the number or address. The message is made before the dialog opens, from the session as it is
 * then.
 */
#include "pages/dialogs/support.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/shell/navigation.h"

// On the window's own stack: the page that somebody asks from may close with that.
static Task<> chooseSupport(QPointer<const QObject> host, Env env, SupportMessage message)
{
    const auto chats = co_await askForm<bool>(host, "SupportDialog", new SupportForm(env));
    // Empty means that nothing was chosen, which differs from false: that is the choice to write a
    // mail.
    if (!host || !chats)
        co_return;
    if (*chats)
        openOrCopy(host, supportChat(env, message), env.supportPhone, "WhatsApp not found. " + env.supportPhone + " copied.");
    else
        openOrCopy(host, supportMail(env, message), env.supportEmail, "No email app found. " + env.supportEmail + " copied.");
}

void showSupport(Providers &providers, const QString &topic, const SupportDetails &details)
{
    const SupportMessage message = supportMessage(topic, providers.get<SessionController>()->state(), details);
    launch("Support", chooseSupport(providers.get<Navigation>()->host(), *providers.get<Env>(), message));
}

TILLORA_QML_TYPE("Tillora.Pages", SupportForm)
#include "moc_support.cpp"
