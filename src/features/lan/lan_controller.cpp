/*
 * Holds a device's part in the local network: as host, as client of a host, or while it asks to
 * join one. The choice is stored per restaurant; whatever changes it goes through change(), which
 * stores first and then lets startAnew() stop everything and start from what is stored. A host
 * also runs a client that calls itself, so its own changes take the same way as those of others:
 * offer() sends them and take() stores what comes in. A timer drives host, client and join once a
 * second, and discovery helps to find a host that has moved. m_run counts the stops, so that a
 * suspended offer() notices that its time is over.
 */
#include "features/lan/lan_controller.h"
#include "core/async/async.h"
#include "core/async/question.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include "features/data/restaurant_data_repository.h"
#include "features/desktop/duties.h"
#include "features/orders/orders_repository.h"
#include "features/orders/order_changes.h"
#include "features/orders/peer_changes.h"
#include "features/settings/settings_repository.h"
#include "platform/discovery.h"

namespace {

// The first is the wait after a port couldn't be opened, the second the wait between searches for
// a lost host.
constexpr qint64 hostsAgainAfter = 30'000, asksAgainAfter = 10'000;   // milliseconds
constexpr size_t mostAtOnce = 100;                           // changes
// Where a host's own client calls.
const QString here = QStringLiteral("127.0.0.1");

// Key and pairing are stored apart from the choice to host, so a device that stops hosting and
// begins again still has its key.
QString hostKey(const QString &restaurantId) { return "lan.host." + restaurantId; }
QString keyKey(const QString &restaurantId) { return "lan.key." + restaurantId; }
QString pairKey(const QString &restaurantId) { return "lan.pair." + restaurantId; }

std::optional<LanPairing> storedPairing(Tx &tx, const QString &restaurantId)
{
    return LanPairing::fromJson(parseJsonObject(getValue(tx, pairKey(restaurantId)).value_or(QString()).toStdString()));
}

}

QString LanState::hostCode() const
{
    // state() fills `addresses` while a host runs, so there is no code before it listens.
    if (addresses.isEmpty() || !pairing)
        return {};
    return LanPairing{addresses.first(), pairing->port, pairing->restaurantId, pairing->key}.encode();
}

LanController::LanController(Providers &providers)
    : m_database(providers.get<SessionDatabase>()), m_orders(providers.get<OrdersRepository>()), m_settings(providers.get<SettingsRepository>()),
      m_data(providers.get<RestaurantDataRepository>()), m_discovery(providers.get<Discovery>()), m_duties(providers.get<Duties>()),
      m_clock(*providers.get<Clock>()), m_port(providers.get<LanPort>()->number)
{
    m_seconds.callOnTimeout(this, &LanController::tick);
    connect(this, &LanController::changed, this, [this] {        // a host is one of those that are connected to it
        m_orders->setHasNeighbours(m_client && m_client->link() == LanLink::Connected && (!m_host || m_host->peers().size() > 1));
    });
    connect(m_discovery.get(), &Discovery::changed, this, &LanController::found);
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        // The cast needs m_server to make QSslSockets. m_host exists whenever this runs:
        // startHost() makes it right after listening, and stop() closes the server before it lets
        // go of the host.
        while (QTcpSocket *socket = m_server.nextPendingConnection())
            m_host->connected(*new TcpLine(static_cast<QSslSocket *>(socket), {.heard = [this](LanLine &line, const JsonObject &message) { m_host->heard(line, message); },
                                                    .lost = [this](LanLine &line) { m_host->lost(line); }}));
    });
}

LanController::~LanController() = default;

std::shared_ptr<LanController> LanController::build(Providers &providers)
{
    return std::make_shared<LanController>(providers);
}

Task<> LanController::startFor(QString restaurantId, QString userName)
{
    // Keeps the controller alive while this waits.
    const auto self = shared_from_this();
    m_userName = userName;
    // For the same restaurant nothing restarts; a new user name is used from the next start on.
    if (std::exchange(m_restaurantId, restaurantId) == restaurantId)
        co_return;
    stop();                                      // before anything of one restaurant gets into another
    // These places belong to the host of the restaurant before. A restart for the same one keeps
    // them, or the search would return to an address that has just failed.
    m_inVain.clear();
    co_await m_starts.joinNext(&LanController::startAnew, self);
}

Task<> LanController::change(std::function<void(Tx &)> store)
{
    const auto self = shared_from_this();
    // Must be done before the restart, which reads the choice back from the database.
    co_await m_database->transaction(store);
    co_await m_starts.joinNext(&LanController::startAnew, self);
}

Task<> LanController::setHosting(bool hosts)
{
    co_await change([id = m_restaurantId, hosts](Tx &tx) {
        setValue(tx, hostKey(id), hosts ? std::optional(QStringLiteral("1")) : std::nullopt);
        // A device either hosts or follows a host: pair() clears the other value in turn.
        if (hosts)
            setValue(tx, pairKey(id), std::nullopt);
    });
}

Task<> LanController::pair(LanPairing pairing)
{
    co_await change([id = m_restaurantId, pairing](Tx &tx) {
        LanPairing next = pairing;
        // found() pairs anew without this flag. Were it not carried over, a host known to encrypt
        // would be accepted without encryption after a move.
        if (const auto before = storedPairing(tx, id); before && before->key == next.key)
            next.isOfTls |= before->isOfTls;     // it is the same host
        setValue(tx, pairKey(id), QString::fromStdString(writeJson(next.toJson())));
        setValue(tx, hostKey(id), std::nullopt);
    });
}

Task<> LanController::unpair()
{
    co_await change([id = m_restaurantId](Tx &tx) { setValue(tx, pairKey(id), std::nullopt); });
}

Task<> LanController::renewKey()
{
    // Devices that have paired keep the old key until they pair again.
    co_await change([id = m_restaurantId](Tx &tx) { setValue(tx, keyKey(id), newLanKey()); });
}

LanController::Stored LanController::stored(Tx &tx, const QString &restaurantId)
{
    Stored stored{.device = installId(tx), .hosts = getValue(tx, hostKey(restaurantId)) == u"1"};
    if (stored.hosts) {
        // The first start as host makes the key; later ones find it here.
        if (!getValue(tx, keyKey(restaurantId)))
            setValue(tx, keyKey(restaurantId), newLanKey());
        // The port is provisional: startHost() puts in the one it really listens on.
        stored.pairing = {.host = here, .port = lanPort, .restaurantId = restaurantId, .key = *getValue(tx, keyKey(restaurantId))};
    } else {
        stored.pairing = storedPairing(tx, restaurantId);
    }
    return stored;
}

// What is stored by now holds, whoever asked for it.
Task<> LanController::startAnew(std::shared_ptr<LanController> self)
{
    const QString id = self->m_restaurantId;
    const auto read = [id](Tx &tx) { return stored(tx, id); };
    Stored found = co_await self->m_database->transaction(read);
    // The restaurant may have changed during the read, and what was found would then belong to the
    // wrong one.
    if (id != self->m_restaurantId)
        co_return;                               // whoever chose another one starts that
    self->stop();
    self->m_stored = std::move(found);
    if (self->m_stored.hosts)
        self->startHost();
    else if (self->m_stored.pairing)
        self->startClient();
    // Runs even without host or client, since a join needs its ticks, too.
    self->m_seconds.start(1000);
    self->lookAround();
    emit self->changed();
}

void LanController::startHost()
{
    // Set before the attempt, so that after a failure tick() waits the full 30 seconds.
    m_triedAt = m_clock.running();
    if (!m_server.listen(QHostAddress::AnyIPv4, m_port)) {
        // m_host and m_client stay empty, which is how tick() knows that it has to try again.
        m_hostError = "Could not start host mode: " + m_server.errorString();
        return;
    }
    LanPairing &pairing = *m_stored.pairing;
    // With 0 as m_port the system picks a free port, so the real one is asked for. The client, the
    // code for others and the announcement all use it.
    pairing.port = m_server.serverPort();
    m_hostError.clear();
    m_host = std::make_unique<LanHost>(LanKey{m_restaurantId, pairing.key}, m_stored.device, m_clock, [this] { emit changed(); });
    m_orders->setHostsLan(true);
    m_duties->set(Duty::Hosting, true);
    const LanAdvert advert{.restaurantId = m_restaurantId, .fingerprint = lanFingerprint(pairing.key), .name = m_userName, .deviceName = lanDeviceLabel()};
    m_discovery->announce({.name = advert.serviceName(), .type = LanAdvert::serviceType, .port = pairing.port, .texts = advert.toTexts()});
    // Comes last, because its first tick calls the port that was filled in above.
    startClient();
}

void LanController::startClient()
{
    m_client = std::make_unique<LanClient>(LanKey{m_restaurantId, m_stored.pairing->key, m_stored.pairing->isOfTls}, m_stored.device, m_userName, m_clock, LanClient::Owner{
        .call = [this] { call(); },
        .welcomed = [this] {
            // Set before offer() is queued; one that is already running sees it and begins again.
            m_tellsAll = true;
            launch("Telling the other devices", m_offers.joinNext(&LanController::offer, shared_from_this()));
        },
        .received = [this](const std::vector<LanItem> &items) { take(items); },
        .changed = [this] { linkChanged(); },
        .encrypted = [this] {
            m_stored.pairing->isOfTls = true;
            // A host's pairing is put together from its key in stored() and has no entry of its
            // own to update.
            if (!m_stored.hosts)
                launch("Keeping that the host encrypts", m_database->transaction([id = m_restaurantId, pairing = *m_stored.pairing](Tx &tx) {
                    setValue(tx, pairKey(id), QString::fromStdString(writeJson(pairing.toJson())));
                }));
        }});
    // Watches for new rows of this device's outbox and for notices, and each change wakes offer().
    // While there is no connection nothing needs to be kept, as the next greeting starts from the
    // beginning.
    m_news = m_database->watch({outboxTopic(m_restaurantId), lanNotices().topic(m_restaurantId)}, &lastOutboxRow);
    connect(m_news.get(), &LiveBase::changed, this, [this] {
        if (m_client->link() == LanLink::Connected)
            launch("Telling the other devices", m_offers.joinNext(&LanController::offer, shared_from_this()));
    });
    // Calls at once and doesn't wait for the timer.
    m_client->tick();
}

void LanController::call()
{
    TcpLine::call(m_stored.pairing->host, m_stored.pairing->port, this,
                  {.heard = [this](LanLine &, const JsonObject &message) { m_client->heard(message); }, .lost = [this](LanLine &) { m_client->lost(); },
                   .connected = [this](LanLine &line) { m_client->connected(line); }});
}

// A host that can't be reached twice may have another address by now. So may one that turned this device away: who hasn't the key can
// say that, too.
void LanController::linkChanged()
{
    const bool isRefused = m_client->link() == LanLink::Refused;
    if (m_client->link() == LanLink::Connected) {
        m_looksForHost = false;
        m_inVain.clear();
    } else if (!m_host && (isRefused || m_client->failedCalls() >= 2)) {
        const QString place = placeOf(m_stored.pairing->host, m_stored.pairing->port);
        // After the second and third failure the place is just noted. At the fourth, or when
        // refused, the list is emptied and then holds this place alone, so the others may be tried
        // again.
        if (isRefused || m_client->failedCalls() >= 4)
            m_inVain.clear();                    // the host may be back at one of those
        if (!m_inVain.contains(place))
            m_inVain << place;
        m_looksForHost = true;
    }
    // Starts or ends browsing to suit m_looksForHost; found() then checks what is already known,
    // as no further news of it may come.
    lookAround();
    found();
}

void LanController::tick()
{
    if (m_host)
        m_host->tick();
    else if (m_stored.hosts && m_clock.running() - m_triedAt >= hostsAgainAfter) {
        startHost();
        emit changed();
    }
    if (m_client)
        m_client->tick();
    if (m_join)
        m_join->tick();
    if (m_looksForHost && m_clock.running() - m_askedAt >= asksAgainAfter) {
        m_askedAt = m_clock.running();
        m_discovery->askAgain();
    }
}

void LanController::stop()
{
    // A running offer() compares this number after each wait and gives up.
    ++m_run;
    m_seconds.stop();
    // Goes before m_client, which its handler uses without a check.
    m_news = nullptr;
    m_server.close();
    // The callbacks of these lines use m_host, m_client and m_join, so they leave before host and
    // client go.
    for (TcpLine *line : m_server.findChildren<TcpLine *>() + findChildren<TcpLine *>())
        line->leave();
    cancelJoin();
    m_client = nullptr;
    // Takes back what startHost() has set, and just if it got that far.
    if (m_host) {
        m_host = nullptr;
        m_discovery->withdraw();
        m_orders->setHostsLan(false);
        m_duties->set(Duty::Hosting, false);
    }
    m_hostError.clear();
    m_looksForHost = false;
}

void LanController::close()
{
    stop();
    m_stored = {};
    m_discovery->stopBrowsing();
    // Otherwise the next news from discovery would run found() on a closed controller.
    disconnect(m_discovery.get(), nullptr, this, nullptr);
}

// What has changed here since it last spoke; after a greeting all that the others may not know.
Task<> LanController::offer(std::shared_ptr<LanController> self)
{
    const int run = self->m_run;
    const QString id = self->m_restaurantId;
    while (run == self->m_run && self->m_client && self->m_client->link() == LanLink::Connected) {
        // Taken once per greeting. That round sends what was heard from others and sets m_offered
        // back to its start, so the rounds after it go through this device's own changes from the
        // beginning.
        const bool tellsAll = std::exchange(self->m_tellsAll, false);
        const auto next = [id, tellsAll, offered = tellsAll ? Offered() : self->m_offered](Tx &tx) {
            Offered now = offered;
            std::vector<LanItem> items = tellsAll ? heardFromOthers(tx, id) : nextToOffer(tx, id, now);
            return std::pair(std::move(items), now);
        };
        const auto [items, offered] = co_await self->m_database->transaction(next);
        // After a stop the loop's condition ends it. After a new greeting this result is dropped,
        // or it would move m_offered on from a place that no longer holds.
        if (run != self->m_run || self->m_tellsAll)
            continue;
        // Moves on before the sending: what gets lost with the line is offered again after the
        // next greeting.
        self->m_offered = offered;
        for (size_t from = 0; from < items.size() && run == self->m_run; from += mostAtOnce) {      // the window moves between them
            self->m_client->push({items.begin() + qsizetype(from), items.begin() + qsizetype(std::min(from + mostAtOnce, items.size()))});
            co_await pause(0);
        }
        // An empty round after a greeting doesn't end it, as the device's own changes come in the
        // next one.
        if (items.empty() && !tellsAll)
            co_return;
    }
}

// Each store on its own: what one can't take doesn't keep the others from it.
void LanController::take(const std::vector<LanItem> &items)
{
    // Lets the clock know the times of others before their changes are stored; an item without one
    // counts as 0.
    for (const LanItem &item : items)
        m_clock.othersSay(wholeAt(item.data, "at").value_or(0));
    const char *what = "Taking changes of other devices";
    const auto notices = [id = m_restaurantId, items](Tx &tx) { keepNotices(tx, id, items); };
    const auto orders = [id = m_restaurantId, items](Tx &tx) { takeOrderItems(tx, id, items); };
    launch(what, m_database->transaction(notices));
    launch(what, m_data->applyLan(m_restaurantId, items));       // before the KOTs with dishes that are new on the menu
    launch(what, m_database->transaction(orders));
    launch(what, m_settings->applyLan(m_restaurantId, items));
}

void LanController::look(bool isLooked)
{
    // A count, so several screens can look at once. Each call with true needs one with false
    // later, or browsing goes on.
    m_lookers += isLooked ? 1 : -1;
    lookAround();
}

void LanController::lookAround()
{
    // A running host doesn't browse, whoever is looking.
    if (!m_host && (m_lookers > 0 || m_looksForHost))
        m_discovery->browse(LanAdvert::serviceType);
    else
        m_discovery->stopBrowsing();
}

void LanController::found()
{
    const auto moved = m_looksForHost && m_stored.pairing ? movedHost(state().found, *m_stored.pairing, m_inVain) : std::nullopt;
    // Not while a start is under way, as that is about to replace m_stored.
    if (moved && !m_starts.isRunning()) {
        // Cleared first, so that further news from discovery doesn't pair a second time.
        m_looksForHost = false;
        launch("Following the host to its new address", pair({moved->address, moved->port, moved->restaurantId, m_stored.pairing->key}));
    }
    emit changed();
}

Task<JoinAnswer> LanController::join(LanAdvert host)
{
    const auto self = shared_from_this();
    if (m_join)
        co_return JoinAnswer{JoinOutcome::Failed, QStringLiteral("Already asking a host.")};
    const LanJoin::Device device{.restaurantId = host.restaurantId, .id = m_stored.device, .name = m_userName, .deviceName = lanDeviceLabel()};
    const auto start = [this, device, host](std::unique_ptr<Question> question) {
        // std::function needs something that can be copied, so the question moves into a shared
        // pointer.
        m_join = std::make_unique<LanJoin>(device, m_clock, [asked = std::shared_ptr(std::move(question))](const JoinAnswer &answer) {
            asked->answer(QVariant::fromValue(answer));
        });
        m_joining = host;
        m_joinLine = TcpLine::call(host.address, host.port, this,
                                   {.heard = [this](LanLine &line, const JsonObject &message) { m_join->heard(line, message); },
                                    .lost = [this](LanLine &) { m_join->lost(); }, .connected = [this](LanLine &) { m_join->connected(); }});
        emit changed();
    };
    // Waits here until m_join answers, be it with a key, a refusal or a failure.
    JoinAnswer answer = (co_await ask(start)).value<JoinAnswer>();
    // The line goes first, because its callbacks use m_join.
    if (m_joinLine)
        m_joinLine->leave();
    m_join = nullptr;
    m_joining.reset();
    emit changed();
    if (answer.outcome != JoinOutcome::Allowed)
        co_return answer;
    // The key has to fit the fingerprint that this host announced; with another one nothing is
    // stored and the present pairing stays.
    if (lanFingerprint(answer.key) != host.fingerprint)
        co_return JoinAnswer{JoinOutcome::Failed, QStringLiteral("The host sent a different code.")};
    co_await pair({host.address, host.port, host.restaurantId, answer.key});
    co_return answer;
}

void LanController::cancelJoin()
{
    // Clearing m_join is left to join(), which goes on once its question is answered.
    if (m_join)
        m_join->cancel();
}

void LanController::answerJoin(const QString &id, bool isAllowed)
{
    if (m_host)
        m_host->answerJoin(id, isAllowed);
}

LanState LanController::state() const
{
    LanState state{.isHosting = m_host != nullptr, .hostError = m_hostError, .joining = m_joining};
    // While the port can't be opened the pairing is held back, since its port isn't one that
    // anybody can call.
    if (!m_stored.hosts || m_host)
        state.pairing = m_stored.pairing;
    if (m_client) {
        state.link = m_client->link();
        state.whyRefused = m_client->whyNot();
        // True from the first failed call on, while the search for another address begins at the
        // second.
        state.isOutOfReach = m_client->failedCalls() > 0;
    }
    if (m_host) {
        for (const LanPeer &peer : m_host->peers())
            state.peers << peer;
        for (const JoinRequest &request : m_host->joins())
            state.joins << request;
        state.addresses = lanAddresses();
    }
    // Services whose texts don't make an advert are left out.
    for (const FoundService &service : m_discovery->found())
        if (const auto advert = LanAdvert::fromTexts(service.texts, service.addresses, service.port))
            state.found << *advert;
    return state;
}

#include "moc_lan_controller.cpp"
