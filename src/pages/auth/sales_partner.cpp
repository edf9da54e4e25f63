/*
 * Finds the restaurant with the page's id in the account of whoever is signed in, and offers its
 * sales agent by name, phone call or WhatsApp chat. Nothing is cached: each property and action
 * looks the agent up in the session again, and the session's change signal is passed on as the
 * page's own.
 */
#include "pages/auth/sales_partner.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "pages/dialogs/links.h"
#include "pages/dialogs/support.h"

void SalesPartner::start()
{
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &SalesPartner::changed);
    emit changed();
}

const Restaurant *SalesPartner::restaurant() const
{
    const SignedIn *now = providers().get<SessionController>()->whoIsSignedIn();
    return now ? now->account.restaurantById(m_restaurantId) : nullptr;
}

// No sign-in, no matching restaurant and a restaurant without an agent all give an empty agent, so
// callers need no null check.
SalesAgent SalesPartner::agent() const
{
    const Restaurant *now = restaurant();
    return now ? now->agent.value_or(SalesAgent()) : SalesAgent();
}

QString SalesPartner::name() const
{
    return agent().name.value_or(QStringLiteral("Your sales partner"));
}

void SalesPartner::call()
{
    openOrCopy(this, QUrl("tel:+" + agent().phone.value_or(QString())), phone(), "Cannot call from here. " + phone() + " copied.");
}

void SalesPartner::chat()
{
    const Restaurant *now = restaurant();
    const QString greeting = "Hi " + agent().name.value_or(QString()) + ", this is " + (now ? now->name : QString()) + " (Tillora). ";
    openOrCopy(this, chatLink(agent().phone.value_or(QString()), greeting), phone(), "WhatsApp not found. " + phone() + " copied.");
}

void SalesPartner::askTillora()
{
    showSupport(providers(), "More: Sales partner");
}

TILLORA_QML_TYPE("Tillora.Pages", SalesPartner)
#include "moc_sales_partner.cpp"
