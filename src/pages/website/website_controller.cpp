/*
 * Runs the page for the website's name, its switches, its QR codes and delivery from the site. A
 * typed name passes from type() to check(), after a pause to ask(), and on request through claim()
 * to take(). These steps share m_name, the name the restaurant has, and m_typed, the one in the
 * field; a check is due only while they differ. Switches and other settings are saved one path at
 * a time and read back from the restaurant. Coroutines hold a QPointer and test it after waiting,
 * because the page may be gone.
 */
#include "pages/website/website_controller.h"
#include "core/db/session_database.h"
#include "core/env.h"
#include "core/time_of_day.h"
#include "core/widgets/qml_type.h"
#include "features/setup/restaurant_form.h"
#include "features/website/site_settings.h"
#include "features/website/site_slug.h"
#include "pages/dialogs/clipboard.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/security/pin_questions.h"
#include "pages/shell/navigation.h"
#include "pages/shell/user_interface.h"
#include "pages/website/qr_card_form.h"

TILLORA_QML_TYPE("Tillora.Pages", WebsiteController)

namespace {

struct Switch {
    const char *key, *title, *subtitle;
    bool onlyTouch = false, isInverted = false;      // inverted: the setting says what is off
};
// Listed in the order in which switches() returns them. Each key is stored behind "qr.".
constexpr Switch all[] = {
    {"on", "Website is public", "Guests see your menu, address and hours"},
    {"ni", "Dish photos", "Show photos on the menu. Turn off for a lighter menu that loads faster on slow phones", false, true},
    {"ord", "Order from the table", "Guests order from the table QR; staff accept each order"},
    {"run", "Only tables a waiter started", "Free tables cannot order until staff open them"},
    {"of", "Show offers", "Today's offers appear on the menu and guests see what they save. The bill applies them as usual", true},
    {"cw", "Call waiter button", ""},
    {"fb", "Guest feedback", "Guests rate their visit from the website, table QRs and the QR on bills. Low ratings alert you."},
};

QString cleaned(const QString &typed)
{
    QString name = typed.toLower();
    // Drops what can't stand in the name instead of replacing it: "Spice Route!" becomes
    // "spiceroute". The cut to 30 comes afterwards, so dropped characters don't use up the length.
    name.removeIf([](QChar c) { return (c < u'a' || c > u'z') && (c < u'0' || c > u'9') && c != u'-'; });
    return name.left(30);
}

}

void WebsiteController::start()
{
    // check() restarts this timer on each change, so the server is asked only after 450 ms without
    // typing. The name is read when the timer fires, not when it starts.
    m_typing.setSingleShot(true);
    m_typing.setInterval(450);
    m_typing.callOnTimeout(this, [this] { launch(ask(this, m_typed)); });
    followRestaurant();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
}

void WebsiteController::fetch()
{
    if (m_typed == m_name)                   // else somebody is about to choose another
        launch(load(this));
}

// What this device knows shows at once. A name that somebody has begun to type meanwhile stays.
Task<> WebsiteController::load(QPointer<WebsiteController> self)
{
    Providers &providers = self->providers();
    const QString restaurantId = self->m_restaurantId;
    const bool isTouch = providers.get<UserInterface>()->isTouch();
    // Empty when this device has stored nothing yet, which is not the same as a stored but empty
    // name. Several choices below depend on it.
    const auto known = co_await providers.get<SessionDatabase>()->transaction([restaurantId](Tx &tx) { return storedSiteSlug(tx, restaurantId); });
    if (self && known) {
        self->m_name = self->m_typed = *known;
        self->m_isLoading = false;
        emit self->changed();
    }
    try {
        auto reading = fetchSite(providers, restaurantId);
        // The busy notice appears only on touch devices with nothing stored to show; otherwise the
        // page is already usable while the answer is on its way.
        const SiteNames site = isTouch && !known ? co_await whileBusy(self, QStringLiteral("Loading your website"), std::move(reading)) : co_await reading;
        if (!self)
            co_return;
        // Something is being typed if the field is neither empty nor the stored name. Without a
        // stored name the field is always filled from the answer.
        const bool wasTyped = known && !self->m_typed.isEmpty() && self->m_typed != *known;
        self->m_name = site.slug;
        self->m_suggestions = site.suggestions;
        self->m_loadError.clear();
        // A restaurant without a name is offered the first suggestion, or an empty field if there
        // are none. As that differs from m_name, the check() below goes on to ask whether it is
        // free.
        if (!wasTyped)
            self->m_typed = site.slug.isEmpty() ? site.suggestions.value(0) : site.slug;
    } catch (const SessionOver &) {
        // Must come before the catch-all, which would turn the end of the session into an ordinary
        // load error.
        throw;
    } catch (...) {
        // With a stored name on show, a failed refresh stays silent.
        if (self && !known)
            self->m_loadError = messageOf(std::current_exception());
    }
    if (!self)
        co_return;
    self->m_isLoading = false;
    // Also emits changed(), which publishes the fields set above.
    self->check();
}

QString WebsiteController::domain() const
{
    return providers().get<Env>()->guestDomain;
}

QString WebsiteController::address() const
{
    return m_name.isEmpty() ? QString() : providers().get<Env>()->guestSite(m_name, {});
}

void WebsiteController::type(const QString &name)
{
    m_typed = cleaned(name);
    check();
}

// Once nobody types any more. What the server said about the last name stays until then, and with it the button.
void WebsiteController::check()
{
    m_typing.stop();
    // An empty field and the restaurant's own name need no question to the server.
    m_isChecking = !m_typed.isEmpty() && m_typed != m_name;
    if (m_isChecking) {
        m_typing.start();
    } else {
        m_answer.clear();
        m_isFree = false;
    }
    emit changed();
}

Task<> WebsiteController::ask(QPointer<WebsiteController> self, QString name)
{
    SiteNameAnswer answer{.isFree = self->m_isFree};
    try {
        answer = co_await checkSiteName(self->providers(), self->m_restaurantId, name);
    } catch (const SessionOver &) {
        throw;
    } catch (...) {
        answer.text = messageOf(std::current_exception());
    }
    // If "thali" was asked and "thali2" has been typed since, the late answer for "thali" is
    // dropped; the newer name gets its own.
    if (!self || self->m_typed != name || !self->m_isChecking)       // another name stands there by now
        co_return;
    self->m_isChecking = false;
    self->m_isFree = answer.isFree;
    self->m_answer = answer.text;
    emit self->changed();
}

void WebsiteController::claim()
{
    // The name is passed by value, so typing on during the confirmation doesn't change which name
    // is claimed.
    if (m_isFree && !m_isClaiming && !m_typed.isEmpty())
        launch(take(this, m_typed));
}

Task<> WebsiteController::take(QPointer<WebsiteController> self, QString name)
{
    const Confirmation question{.title = QStringLiteral("Change the website name?"),
                                .message = "QR codes already printed with " + self->m_name + '.' + self->domain() + " will stop working. Print new ones.",
                                .confirmLabel = QStringLiteral("Change"), .cancel = QStringLiteral("Keep")};
    // Asked only when a name is being replaced. A first name has no printed codes that could stop
    // working.
    if (!self->m_name.isEmpty() && !co_await askToConfirm(self, question))
        co_return;
    if (!self)
        co_return;
    const auto busy = during(self, &WebsiteController::m_isClaiming);
    Providers &providers = self->providers();
    const QString restaurantId = self->m_restaurantId;
    // If this throws, the coroutine ends here and m_name keeps the old name.
    co_await claimSiteName(providers, restaurantId, name);
    // Claiming a name also makes a site public that was off. turn() launches a save of its own,
    // which is not waited for here.
    if (self && !self->isLive())
        self->turn(QStringLiteral("on"), true);
    if (!self)
        co_return;
    self->m_name = name;
    // With m_name now equal to the field, this clears the answer and m_isFree, so claim() won't
    // run again for the same name.
    self->check();
    showToast(self, self->address() + " is live", ToastKind::Success);
}

void WebsiteController::copyLink()
{
    copyText(this, QStringLiteral("Link"), address());
}

void WebsiteController::openSite()
{
    openOrCopy(this, QUrl(address()), address(), QStringLiteral("No browser opens here. The link is copied."));
}

bool WebsiteController::isLive() const
{
    return restaurant() && qrOn(*restaurant(), "on");
}

QVariantList WebsiteController::switches() const
{
    const Restaurant *now = restaurant();
    const bool isTouch = providers().get<UserInterface>()->isTouch();
    QVariantList list;
    for (const Switch &one : all) {
        // Without a restaurant there is no state to show, and the list stays empty.
        if (!now || (one.onlyTouch && !isTouch))
            continue;
        // Limiting orders to started tables means something only while ordering from the table is
        // on, so "run" is greyed out without "ord".
        const bool isPossible = qstrcmp(one.key, "run") != 0 || qrOn(*now, "ord");
        // For an inverted switch the stored state is flipped: "ni" set means that dish photos are
        // shown as off. All switches stay disabled until the site has a name.
        list << QVariantMap{{"key", one.key}, {"title", one.title}, {"subtitle", one.subtitle}, {"on", qrOn(*now, one.key) != one.isInverted}, {"enabled", !m_name.isEmpty() && isPossible}};
    }
    return list;
}

void WebsiteController::turn(const QString &key, bool on)
{
    const auto found = std::ranges::find_if(all, [&](const Switch &one) { return key == QLatin1String(one.key); });
    const bool isInverted = found != std::end(all) && found->isInverted;
    // Stores 1 or null, never 0. Turning "ord" on stores 1, while turning "ni" on stores null and
    // turning it off stores 1. A key missing from the table counts as not inverted.
    save("qr." + key, on != isInverted ? Json(1) : Json());
}

void WebsiteController::save(const QString &path, Json value)
{
    launch(saveRestaurantSettings(providers(), m_restaurantId, {{path.toStdString(), std::move(value)}}));
}

bool WebsiteController::takesRatings() const
{
    return restaurant() && qrOn(*restaurant(), "fb");
}

QString WebsiteController::reviewLink() const
{
    return restaurant() ? googleReviewLink(*restaurant()).value_or(QString()) : QString();
}

void WebsiteController::editReviewLink()
{
    launch(askReviewLink(this));
}

Task<> WebsiteController::askReviewLink(QPointer<WebsiteController> self)
{
    const TextPrompt question{.title = QStringLiteral("Google review link"), .label = QStringLiteral("From Google Business Profile → Ask for reviews. Happy guests are sent there."),
                              .initial = self->reviewLink(), .placeholder = QStringLiteral("https://g.page/r/…/review"), .validate = googleReviewLinkProblem};
    // An emptied field removes the link, whereas a cancelled prompt leaves it alone.
    if (const auto link = co_await askForText(self, question); link && self)
        self->save(QStringLiteral("qr.gr"), link->isEmpty() ? Json() : Json(jsonText(*link)));
}

QVariantList WebsiteController::codes() const
{
    // The entry for the whole menu has an empty tableId, which showCode() takes as the sign for
    // the menu card.
    QVariantList list{QVariantMap{{"tableId", ""}, {"name", "Menu"}, {"section", "Whole menu"}}};
    for (const FloorSection &section : m_floor->sortedSections())
        for (const DiningTable &table : m_floor->tablesIn(section.id))
            list << QVariantMap{{"tableId", table.id}, {"name", table.name}, {"section", section.name}};
    return list;
}

void WebsiteController::showCode(const QString &tableId)
{
    if (tableId.isEmpty())
        showQrCard(this, m_restaurantId, QrCardOf::Menu);
    else
        showTableQr(this, m_restaurantId, tableId);
}

DeliverySettings WebsiteController::delivery() const
{
    return restaurant() ? DeliverySettings::of(*restaurant()) : DeliverySettings();
}

QString WebsiteController::deliveryHelp() const
{
    if (!can("settings"))
        return QStringLiteral("Website delivery needs permission to change settings.");
    return delivery().webReady() ? QStringLiteral("Guests order delivery from your website. Staff accept each order before it is billed.")
                                 : QStringLiteral("Turn on own delivery, set the restaurant's pin and a delivery radius or charge bands in Own delivery settings first.");
}

bool WebsiteController::mayDeliver() const
{
    return maySetHours() && (delivery().webReady() || delivers());   // what is on can always be turned off
}

QVariantMap WebsiteController::deliveryHours() const
{
    // Without hours of its own, delivery gives an empty map, so callers must expect "from" and
    // "until" to be absent.
    const auto hours = delivery().webHours;
    if (!hours)
        return {};
    // Brings a stored minute into 0 to 1439: 1500 becomes 60, or 01:00. Adding 1440 is needed
    // because % keeps the sign in C++: -30 becomes 1410, or 23:30.
    const auto minute = [](int stored) { return (stored % 1440 + 1440) % 1440; };
    return {{"from", minute(hours->from)}, {"until", minute(hours->until)}, {"text", timeOfDay(minute(hours->from)) + " to " + timeOfDay(minute(hours->until))}};
}

void WebsiteController::followOpeningHours(bool follow)
{
    // Following the opening hours means having no own hours, hence null. Ceasing to follow needs a
    // pair to start from, 11:00 to 22:00.
    if (follow)
        save(QStringLiteral("qr.dlh"), Json());
    else
        setHours(11 * 60, 22 * 60);
}

void WebsiteController::setHours(int from, int until)
{
    // Both are minutes since midnight, saved together as one pair so that neither is ever stored
    // without the other.
    save(QStringLiteral("qr.dlh"), JsonArray{from, until});
}

void WebsiteController::openDelivery()
{
    launch(enterDelivery(this));
}

Task<> WebsiteController::enterDelivery(QPointer<WebsiteController> self)
{
    // The page opens only after the PIN question has been passed, and only if this page still
    // exists by then.
    if (co_await requirePin(self, PinAction::Settings) && self)
        self->providers().get<Navigation>()->push(QStringLiteral("DeliverySettingsPage"), {{"restaurantId", self->m_restaurantId}});
}

bool WebsiteController::maySetDelivery() const
{
    // Besides the permission, the current user interface must have a screen of that name, or
    // openDelivery() would have nowhere to go.
    return can("settings") && !providers().get<UserInterface>()->screen(QStringLiteral("DeliverySettingsPage")).isEmpty();
}

#include "moc_website_controller.cpp"
