/*
 * Shows how this device stands in the local network and carries out hosting, pairing and leaving.
 * open() must first start the LAN controller; until then m_lan is null and the getters answer as
 * for a network that is off. After that they read its state afresh, and its changed signal both
 * updates the page and drives tellOfPairing(). Work that waits runs in static coroutines holding a
 * QPointer, because the page can be closed meanwhile.
 */
#include "pages/settings/network_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/orders/order_changes.h"
#include "pages/dialogs/dialogs.h"
#include "pages/settings/host_code_form.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/tint.h"
#include "platform/firewall.h"
#include <QNetworkInterface>

namespace {

// The interface at which others reach this computer.
QString interfaceOf(const QString &address)
{
    // Compares addresses as text, and gives an empty name when no interface has this one.
    for (const QNetworkInterface &each : QNetworkInterface::allInterfaces())
        for (const QNetworkAddressEntry &entry : each.addressEntries())
            if (entry.ip().toString() == address)
                return each.name();
    return {};
}

QString counted(qsizetype count, const char *what)
{
    // Only adds an "s", so it suits regular nouns: 1 gives "1 device", 0 and 3 give "0 devices"
    // and "3 devices".
    return QString::number(count) + ' ' + QLatin1String(what) + (count == 1 ? "" : "s");
}

}

NetworkController::~NetworkController()
{
    // m_looks is set only after m_lan, so the pointer is there whenever the flag is. A page closed
    // before open() got that far has nothing to stop.
    if (m_looks)
        m_lan->look(false);
}

void NetworkController::start()
{
    followRestaurant();
    launch(open(this));
}

Task<> NetworkController::open(QPointer<NetworkController> self)
{
    const auto lan = self->providers().get<LanController>();
    const SignedIn *signedIn = self->providers().get<SessionController>()->whoIsSignedIn();
    co_await lan->startFor(self->m_restaurantId, signedIn ? signedIn->account.user.fullName.value_or(QString()) : QString());
    // The page may have been closed during the start. The local pointer has kept the controller
    // alive until here.
    if (!self)
        co_return;
    self->m_lan = lan;
    connect(lan.get(), &LanController::changed, self, &NetworkController::changed);
    connect(lan.get(), &LanController::changed, self, &NetworkController::tellOfPairing);
    // Sets the flag along with starting the search, so that the destructor knows to end it.
    lan->look(self->m_looks = true);
    const LanOverlay overlay = ordersOverlay();
    // Copies the overlay and the id, so that counting doesn't depend on the page.
    const auto waiting = [overlay, id = self->m_restaurantId](Tx &tx) { return overlay.count(tx, id); };
    self->follow(self->m_waiting, self->providers().get<AppDatabase>()->watch({overlay.topic(self->m_restaurantId)}, waiting));
    self->m_firewall = self->providers().get<Firewall>();
    connect(self->m_firewall.get(), &Firewall::changed, self, &NetworkController::changed);
    // From setting m_lan to here nothing is awaited, so the page is ready only with both m_lan and
    // m_firewall in place. refresh() relies on that.
    self->m_isReady = true;
    self->refresh();
    emit self->changed();
}

void NetworkController::refresh()
{
    if (!m_lan)
        return;
    // Only a host has to be reachable through the firewall. value(0) gives an empty address
    // instead of failing when there is no network.
    if (const LanState lan = m_lan->state(); lan.isHosting)
        m_firewall->check(lan.pairing->port, interfaceOf(lan.addresses.value(0)));
    m_lan->look(false);                      // those that vanished without a word go, too
    m_lan->look(true);
}

QString NetworkController::role() const
{
    const LanState lan = m_lan ? m_lan->state() : LanState();
    // A host that failed to start is neither "host" nor "off", so this is tested before the rest.
    if (!lan.hostError.isEmpty())
        return {};
    return lan.isHosting ? QStringLiteral("host") : lan.pairing ? QStringLiteral("joined") : QStringLiteral("off");
}

bool NetworkController::hosts() const
{
    const LanState lan = m_lan ? m_lan->state() : LanState();
    // During a switch the wanted position wins over the real one. Afterwards a host that failed to
    // start still counts as on, since hosting is what was asked for.
    return m_switchingTo.value_or(lan.isHosting || !lan.hostError.isEmpty());
}

QVariantMap NetworkController::status() const
{
    const auto card = [](Tint::Kind tone, const QString &title, const QString &text) { return QVariantMap{{"tone", tone}, {"title", title}, {"text", text}}; };
    const LanState lan = m_lan ? m_lan->state() : LanState();
    // The order matters. A host has a pairing of its own, so hosting is tested before pairing; and
    // past the test for a missing pairing the lines below may dereference it.
    if (lan.isHosting)
        return card(Tint::Success, "This device is the host", counted(lan.peers.size(), "device") + " connected, this one included");
    // Adds a full stop only where the error lacks one, so that the next sentence joins on
    // properly.
    if (!lan.hostError.isEmpty())
        return card(Tint::Danger, "Other devices can’t connect", lan.hostError + (lan.hostError.endsWith('.') ? "" : ".") + " Tillora tries again every 30 seconds.");
    if (!lan.pairing)
        return card(Tint::Neutral, "Local network is off", {});
    if (lan.link == LanLink::Connected)
        return card(Tint::Success, "Connected to the host", lan.pairing->host);
    if (lan.link == LanLink::Refused)
        return card(Tint::Danger, "The host refused this device", lan.whyRefused.isEmpty() ? QStringLiteral("Scan the host’s code again.") : lan.whyRefused);
    return card(Tint::Warning, "Looking for the host…", lan.whyRefused.isEmpty() ? "Is " + lan.pairing->host + " on, and on the same Wi-Fi?" : lan.whyRefused);
}

QString NetworkController::waiting() const
{
    return *m_waiting > 0 ? counted(*m_waiting, "change") + " from other devices wait for the cloud" : QString();
}

QString NetworkController::switching() const
{
    // Unset, true and false are three different things here: no switch going on, starting and
    // stopping.
    return !m_switchingTo ? QString() : *m_switchingTo ? QStringLiteral("Starting host…") : QStringLiteral("Stopping host…");
}

QVariantList NetworkController::joins() const
{
    QVariantList rows;
    for (const JoinRequest &request : m_lan ? m_lan->state().joins : QList<JoinRequest>())
        rows << QVariantMap{{"requestId", request.id}, {"title", request.label() + " wants to join"},
                            {"text", request.address + " · Allow only a device of this restaurant: it gets the host code."}};
    return rows;
}

QVariantList NetworkController::peers() const
{
    QVariantList rows;
    for (const LanPeer &peer : m_lan ? m_lan->state().peers : QList<LanPeer>()) {
        // The host is among its own peers, through the loopback address. That is why status()
        // counts this device in as well.
        const bool isOwn = peer.address == u"127.0.0.1";
        rows << QVariantMap{{"name", peer.name.isEmpty() ? QStringLiteral("Device") : peer.name}, {"address", isOwn ? QStringLiteral("this device") : peer.address}, {"own", isOwn}};
    }
    return rows;
}

QString NetworkController::place() const
{
    const LanState lan = m_lan ? m_lan->state() : LanState();
    // Needs an address as well as hosting; a host without a network has no place to show.
    return lan.isHosting && !lan.addresses.isEmpty() ? QStringLiteral("%1 · port %2").arg(lan.addresses.first()).arg(lan.pairing->port) : QString();
}

QString NetworkController::host() const
{
    const LanState lan = m_lan ? m_lan->state() : LanState();
    return lan.pairing && !lan.isHosting ? lan.pairing->host : QString();
}

// Those of this restaurant. While its own host is gone another device may have taken over.
QList<LanAdvert> NetworkController::hostsToJoin() const
{
    const LanState lan = m_lan ? m_lan->state() : LanState();
    // A connected device has its host, so no other is offered.
    if (lan.link == LanLink::Connected)
        return {};
    // The fingerprint comes from the key, so the own host is recognised even if its address has
    // changed.
    const QString own = lan.pairing ? lanFingerprint(lan.pairing->key) : QString();
    QList<LanAdvert> hosts = lan.found;
    hosts.removeIf([&](const LanAdvert &host) { return host.restaurantId != m_restaurantId || host.fingerprint == own; });
    return hosts;
}

QVariantList NetworkController::found() const
{
    QVariantList rows;
    for (const LanAdvert &host : hostsToJoin())
        rows << QVariantMap{{"name", host.label()}, {"address", host.address}};
    return rows;
}

QVariantMap NetworkController::firewall() const
{
    // An unknown state is shown only while a check is running, as "Checking…". Otherwise the card
    // stays empty, as it does before open() has set the firewall.
    if (!m_firewall || m_firewall->state() == Firewall::None || (m_firewall->state() == Firewall::Unknown && !m_firewall->isBusy()))
        return {};
    const bool isClosed = m_firewall->state() == Firewall::Closed;
    return {{"title", m_firewall->state() == Firewall::Unknown ? "Checking…" : isClosed ? "The firewall may block other devices" : "The firewall lets other devices connect"},
            {"isFine", !isClosed}, {"busy", m_firewall->isBusy()},
            {"problem", isClosed ? QStringLiteral("The firewall has no rule for Tillora, so other devices may be blocked.") : QString()},
            {"action", m_firewall->isOpening() ? "Adding…" : "Allow Tillora"}};
}

QStringList NetworkController::tips() const
{
    return {"Every device on the same Wi-Fi, not the guest network", "On the router, turn off “AP isolation”", "Windows host: tap Allow when the firewall asks",
            "Android host: keep it plugged in", "Using printers? Give the host a fixed IP on the router"};
}

void NetworkController::setHosting(bool hosts)
{
    // Permission is asked last, so a tap during a switch or before the network is ready doesn't
    // get that far.
    if (!m_switchingTo && m_lan && may("bill", "make this device the host"))
        launch(switchTo(this, hosts));
}

Task<> NetworkController::switchTo(QPointer<NetworkController> self, bool hosts)
{
    const auto lan = self->m_lan;
    self->m_switchingTo = hosts;
    emit self->changed();
    // Clears the switch when the coroutine ends early, for instance by an exception; otherwise
    // setHosting() would refuse from then on. It holds its own QPointer, as the page may be gone
    // by then.
    const auto done = qScopeGuard([self] {
        if (self)
            self->m_switchingTo.reset();
    });
    co_await lan->setHosting(hosts);
    if (!self)
        co_return;
    // Must come before the signal, so that hosts() and switching() already answer from the real
    // state when the page reads them.
    self->m_switchingTo.reset();
    self->refresh();
    emit self->changed();
    // A failed start is also reported through the state, so it is looked up even though the call
    // has returned.
    if (const QString problem = lan->state().hostError; !problem.isEmpty())
        showToast(self, problem, ToastKind::Error);
}

void NetworkController::answer(const QString &requestId, bool isAllowed)
{
    m_lan->answerJoin(requestId, isAllowed);
}

void NetworkController::renewCode()
{
    launch(renew(this));
}

Task<> NetworkController::renew(QPointer<NetworkController> self)
{
    co_await self->m_lan->renewKey();
    showToast(self, QStringLiteral("New code: pair the other devices again."));
}

void NetworkController::askToJoin(int host)
{
    const QList<LanAdvert> hosts = hostsToJoin();
    // The number counts within hostsToJoin(), the filtered list that found() shows, so both must
    // keep using the same one. The advert is copied into the coroutine, which the list needn't
    // outlive.
    if (host < hosts.size() && !isJoining())
        launch(ask(this, hosts[host]));
}

Task<> NetworkController::ask(QPointer<NetworkController> self, LanAdvert host)
{
    const auto answer = co_await askForm<JoinAnswer>(self, "JoinHostDialog", new JoinForm(self->m_lan, host));
    // Cancelling is the person's own doing and needs no message. It is recognised by its exact
    // text, which must stay the same as where the answer is made.
    if (!self || !answer || answer->why == u"Cancelled.")
        co_return;
    if (answer->outcome == JoinOutcome::Allowed)
        showToast(self, "Paired with " + host.label(), ToastKind::Success);
    else
        showToast(self, answer->why, ToastKind::Error);
}

void NetworkController::typeCode()
{
    launch(askForCode(this, QStringLiteral("HostCodeDialog")));
}

void NetworkController::scanCode()
{
    launch(askForCode(this, QStringLiteral("HostScanDialog")));
}

Task<> NetworkController::askForCode(QPointer<NetworkController> self, QString dialog)
{
    const auto code = co_await askForm<QString>(self, dialog, new HostCodeForm(self->m_restaurantId));
    // Typed and scanned codes both end up here. One that can't be decoded, or a closed dialog,
    // ends it without a message.
    const auto pairing = LanPairing::decode(code.value_or(QString()));
    if (!self || !pairing)
        co_return;
    // Tested before pairing, so a code from elsewhere leaves the present pairing untouched.
    if (pairing->restaurantId != self->m_restaurantId) {
        showToast(self, QStringLiteral("That host is for another restaurant."), ToastKind::Error);
        co_return;
    }
    co_await self->m_lan->pair(*pairing);
    if (!self)
        co_return;
    self->m_pairsWith = pairing->host;
    // The link may have settled while pair() was awaited, when m_pairsWith was still empty and the
    // signal passed without effect. Hence this call by hand.
    self->tellOfPairing();
}

// Only the host knows whether a code is right.
void NetworkController::tellOfPairing()
{
    const LanState lan = m_lan->state();
    // Runs at each change of the network. It stays silent unless a code was entered, and until the
    // host has connected, refused or proved out of reach.
    if (m_pairsWith.isEmpty() || (lan.link != LanLink::Connected && lan.link != LanLink::Refused && !lan.isOutOfReach))
        return;
    // Takes the name and clears it in one step, so that later changes don't announce the same
    // pairing again.
    const QString host = std::exchange(m_pairsWith, {});
    if (lan.link == LanLink::Connected)
        showToast(this, "Paired with " + host, ToastKind::Success);
    else
        showToast(this, lan.whyRefused.isEmpty() ? "Could not reach " + host + ". Is it on, and on the same Wi-Fi?" : lan.whyRefused, ToastKind::Error);
}

void NetworkController::disconnectFromHost()
{
    launch(leave(this));
}

Task<> NetworkController::leave(QPointer<NetworkController> self)
{
    // Held here because the question may outlast the page; the device is then still unpaired if
    // the answer was yes.
    const auto lan = self->m_lan;
    const Confirmation question{.title = "Disconnect from " + self->host() + '?',
                                .message = "This PC stops syncing with the host over Wi-Fi. You can pair again with its code.",
                                .confirmLabel = "Disconnect", .danger = true};
    // On a touch interface the question is skipped, as the left side already decides.
    if (self->providers().get<UserInterface>()->isTouch() || co_await askToConfirm(self, question))
        co_await lan->unpair();
}

void NetworkController::openFirewall()
{
    // Needs open() to have set the firewall; until then firewall() gives the page no card to act
    // on.
    m_firewall->open();
}

TILLORA_QML_TYPE("Tillora.Pages", NetworkController)
#include "moc_network_controller.cpp"
