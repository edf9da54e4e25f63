/*
 * Shows the QR code for a restaurant's menu, its rating page or one table, and first obtains what
 * the code needs. look() alone decides what is seen: a message, perhaps with an action, or the
 * card when the message is empty. Changes of the floor or the site, the end of readSite() and the
 * timer all lead back to it. If a table has no key, look() has one requested, and the new key
 * arrives through the live floor, not as a result of the request.
 */
#include "pages/website/qr_card_form.h"
#include "core/db/session_database.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/orders/orders_repository.h"
#include "features/website/site_name.h"
#include "features/website/site_settings.h"
#include "features/website/site_slug.h"
#include "pages/dialogs/clipboard.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "pages/website/qr_card_picture.h"

TILLORA_QML_TYPE("Tillora.Pages", QrCardForm)

namespace {

constexpr int longestWait = 15'000;

// Null if nobody is signed in or the account has no such restaurant. It is looked up anew for each
// use, not kept, because the session can change while the dialog is open.
const Restaurant *restaurantWith(Providers &providers, const QString &id)
{
    const SignedIn *signedIn = providers.get<SessionController>()->whoIsSignedIn();
    return signedIn ? signedIn->account.restaurantById(id) : nullptr;
}

void show(const QObject *page, QrCardForm *form)
{
    const auto ask = [](const QObject *page, QrCardForm *form) -> Task<> { co_await askWithForm(page, QStringLiteral("QrCardDialog"), form, {}); };
    launch("Showing a QR code", ask(page, form));
}

}

void showQrCard(const QObject *page, const QString &restaurantId, QrCardOf what)
{
    show(page, new QrCardForm(restaurantId, what));
}

void showTableQr(const QObject *page, const QString &restaurantId, const QString &tableId)
{
    show(page, new QrCardForm(restaurantId, tableId));
}

void QrCardForm::start()
{
    m_wait.setSingleShot(true);
    m_wait.setInterval(longestWait);
    // Fifteen seconds after a request without a new key count as failure. A key that comes later
    // still brings up the card, since look() checks for the key before it checks for the failure.
    m_wait.callOnTimeout(this, [this] {
        m_hasFailed = true;
        look();
    });
    m_floor = floorProvider(providers(), m_restaurantId);
    m_site = siteSlugProvider(providers(), m_restaurantId);
    // Both live values must exist before readSite() and look() run, as look() reads them without a
    // null check.
    for (const LiveBase *live : {static_cast<LiveBase *>(m_floor.get()), static_cast<LiveBase *>(m_site.get())})
        connect(live, &LiveBase::changed, this, &QrCardForm::look);
    launch(readSite(this));
    look();
}

// What this device knows shows at once, also without the internet. Only the first code ever has to wait for the server.
Task<> QrCardForm::readSite(QPointer<QrCardForm> self)
{
    // Taken out of the form before the first wait, because the form may be gone after it.
    Providers &providers = self->providers();
    const QString restaurantId = self->m_restaurantId;
    self->m_siteState = Reading;
    self->look();
    const auto known = [restaurantId](Tx &tx) { return storedSiteSlug(tx, restaurantId).has_value(); };
    const bool isKnown = co_await providers.get<SessionDatabase>()->transaction(known);
    if (self && isKnown) {
        self->m_siteState = Known;
        self->look();
    }
    QString failure;
    try {
        co_await fetchSite(providers, restaurantId);
    } catch (const SessionOver &) {
        // The end of the session is passed on and not shown as a failed connection.
        throw;
    } catch (...) {
        failure = messageOf(std::current_exception());
    }
    // With a stored name the fetch was a mere refresh, so its failure is ignored and the code
    // stays on screen.
    if (!self || isKnown)
        co_return;
    self->m_siteState = failure.isEmpty() ? Known : Failed;
    self->m_siteFailure = failure;
    self->look();
}

void QrCardForm::say(const QString &message, const QString &detail, bool busy, const QString &action)
{
    m_message = message;
    m_detail = detail;
    m_busy = busy;
    m_action = action;
    emit changed();
}

void QrCardForm::look()
{
    const DiningTable *table = m_floor->valueOr({}).tables.find(m_tableId);
    m_table = table ? std::optional(*table) : std::nullopt;
    const Restaurant *now = restaurantWith(providers(), m_restaurantId);
    const bool maySetUp = now && now->canManageSite();
    // Until the floor is ready it reads as empty and the table can't be found, so a missing table
    // means deletion only after that.
    if (!m_tableId.isEmpty() && m_floor->isReady() && !m_table)
        return say("Table deleted", "This table is no longer on the floor.");
    if (m_siteState == Failed)
        return say("No connection", m_siteFailure + " The first QR code needs the internet.", false, "Try again");
    if (m_siteState == Reading || !m_site->isReady() || !m_floor->isReady())
        return say("Loading the QR code", {}, true);
    if (m_site->valueOr({}).isEmpty())
        return say("Put your menu online first", maySetUp ? "Pick a website name for your QR menu. Table codes open it." : "Ask the owner to set up the QR menu website.",
                   false, maySetUp ? "Set up" : "");
    // Without a table the card needs no key. Otherwise the key must differ from the one being
    // replaced: while the floor still reports the old key the dialog keeps waiting, and the first
    // different one shows the card.
    if (!m_table || (m_table->qrKey && m_table->qrKey != m_deadKey)) {
        m_wait.stop();
        return say({}, {});
    }
    // look() runs on every change, so this flag keeps it from sending a request each time. Further
    // ones come from act() and replace().
    if (!m_isRequested)
        requestKey();
    if (m_hasFailed)
        return say("Could not make the code", "Check the internet and try again.", false, "Try again");
    say("Making the QR code for " + m_table->name, "A one-time step that needs the internet.", true);
}

void QrCardForm::requestKey()
{
    m_isRequested = true;
    m_hasFailed = false;
    m_wait.start();
    launch(request(this, *m_table));
}

Task<> QrCardForm::request(QPointer<QrCardForm> self, DiningTable table)
{
    co_await self->providers().get<OrdersRepository>()->changeFloor(self->m_restaurantId, newQrKeyPatch(table));
}

QString QrCardForm::caption() const
{
    return !m_tableId.isEmpty() ? QStringLiteral("Scan to see the menu & order") : m_what == QrCardOf::Menu ? QStringLiteral("Scan to see the menu") : QStringLiteral("Scan to rate your visit");
}

QString QrCardForm::restaurant() const
{
    const Restaurant *now = restaurantWith(providers(), m_restaurantId);
    return now ? now->name : QString();
}

QString QrCardForm::address() const
{
    const QString site = m_site ? m_site->valueOr({}) : QString();
    // Empty as long as a message stands in for the card, so share() doesn't send out a code that
    // is still being made or replaced.
    if (site.isEmpty() || !m_message.isEmpty())
        return {};
    const QString path = m_table ? "/t/" + m_table->qrKey.value_or(QString()) : m_what == QrCardOf::Menu ? QStringLiteral("/menu") : QStringLiteral("/f");
    return providers().get<Env>()->guestSite(site, path);
}

void QrCardForm::act()
{
    // Asks in the same order as look(), so that the button does what its label says: read the site
    // again, set it up, or request the key again.
    if (m_siteState == Failed) {
        launch(readSite(this));
    } else if (m_site->valueOr({}).isEmpty()) {
        emit answered({});
        emit setUpWanted();
    } else if (m_table) {
        requestKey();
        look();
    }
}

void QrCardForm::newCode()
{
    if (m_table)
        launch(replace(this));
}

Task<> QrCardForm::replace(QPointer<QrCardForm> self)
{
    const Confirmation question{.title = "New QR code for " + self->table() + "?", .message = QStringLiteral("The printed code for this table stops working. Print and place the new one."),
                                .confirmLabel = QStringLiteral("New code"), .cancel = QStringLiteral("Keep")};
    // The form may have closed, or the table may have been deleted, while the question stood open.
    // requestKey() needs a table.
    if (!co_await askToConfirm(self, question) || !self || !self->m_table)
        co_return;
    // Must be set before look() runs, or the old key would pass as valid, stop the timer and show
    // the old card.
    self->m_deadKey = self->m_table->qrKey;  // it isn't shown for another moment
    self->requestKey();
    self->look();
}

void QrCardForm::copyLink()
{
    copyText(this, QStringLiteral("Link"), address());
}

void QrCardForm::share()
{
    const QrCard card{.table = table(), .caption = caption(), .restaurant = restaurant(), .address = address(),
                      .of = m_what == QrCardOf::Rating ? QStringLiteral("feedback") : QStringLiteral("menu")};
    if (!card.address.isEmpty())
        shareFile(this, card.png(), card.fileName());
}

#include "moc_qr_card_form.cpp"
