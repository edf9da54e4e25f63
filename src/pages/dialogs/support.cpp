#include "pages/dialogs/support.h"
#include "platform/opening.h"
#include "pages/dialogs/dialogs.h"
#include <QClipboard>
#include <QGuiApplication>

namespace {

// When no program takes the link, the person gets what they can type elsewhere.
void openOrCopy(const QObject *page, const QUrl &link, const QString &fallback, const QString &missing)
{
    if (openLink(link))
        return;
    QGuiApplication::clipboard()->setText(fallback);
    showToast(page, missing + " " + fallback + " copied.");
}

Task<> chooseSupport(QPointer<const QObject> page, Env env, SupportMessage message)
{
    QList<PickChoice> ways = {{"WhatsApp", "Chat with a live agent"}, {"Email", env.supportEmail}};
    if (env.supportPhone.isEmpty())
        ways.removeFirst();
    const auto way = co_await askToPick(page, "Need help?", ways);
    if (!page || !way)
        co_return;
    if (ways[*way].text == "WhatsApp")
        openOrCopy(page, supportChat(env, message), env.supportPhone, "WhatsApp not found.");
    else
        openOrCopy(page, supportMail(env, message), env.supportEmail, "No email app found.");
}

}

void showSupport(const QObject *page, Providers &providers, const QString &topic, const SupportDetails &details)
{
    const auto session = providers.get<SessionController>();
    launch("Support", chooseSupport(page, *providers.get<Env>(), supportMessage(topic, session->state(), details)));
}
