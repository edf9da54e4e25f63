#include "pages/dialogs/support.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/dialogs.h"
#include "platform/opening.h"
#include <QClipboard>
#include <QGuiApplication>

void openOrCopy(const QObject *page, const QUrl &link, const QString &fallback, const QString &missing)
{
    if (openLink(link))
        return;
    QGuiApplication::clipboard()->setText(fallback);
    showToast(page, missing + " " + fallback + " copied.");
}

static Task<> chooseSupport(QPointer<const QObject> page, Env env, SupportMessage message)
{
    const auto chats = co_await askForm<bool>(page, "SupportDialog", new SupportForm(env));
    if (!page || !chats)
        co_return;
    if (*chats)
        openOrCopy(page, supportChat(env, message), env.supportPhone, "WhatsApp not found.");
    else
        openOrCopy(page, supportMail(env, message), env.supportEmail, "No email app found.");
}

void showSupport(const QObject *page, Providers &providers, const QString &topic, const SupportDetails &details)
{
    const auto session = providers.get<SessionController>();
    launch("Support", chooseSupport(page, *providers.get<Env>(), supportMessage(topic, session->state(), details)));
}

TILLORA_QML_TYPE("Tillora.Pages", SupportForm)
#include "moc_support.cpp"
