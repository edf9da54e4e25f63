#pragma once
// Keeps this device in touch with the restaurant's others over the local network: it offers them what changes here, and takes what
// they offer. One of them is the host; its own client connects to it like everybody's.
#include "core/async/shared_work.h"
#include "core/db/session_database.h"
#include "features/lan/lan_client.h"
#include "features/lan/lan_join.h"
#include "features/lan/pairing.h"
#include "features/lan/shared_changes.h"
#include "features/lan/tcp_line.h"
#include <QPointer>
#include <QTimer>

class Discovery;
class Duties;
class OrdersRepository;
class RestaurantDataRepository;
class SettingsRepository;

struct LanPort {                                 // at which this device hosts; 0: any that is free
    quint16 number = 8790;
};

struct LanState {
    bool isHosting = false;
    QString hostError = {};                      // it should, and can't; it tries again
    std::optional<LanPairing> pairing = {};      // with itself when it hosts
    LanLink link = LanLink::Off;
    QString whyRefused = {};
    bool isOutOfReach = false;                   // the host was called, and didn't answer
    QList<LanPeer> peers = {};                   // connected to this host
    QList<JoinRequest> joins = {};               // that somebody here has to answer
    QStringList addresses = {};                  // of this host, best first
    QList<LanAdvert> found = {};                 // hosts nearby, while a page looks for them
    std::optional<LanAdvert> joining = {};

    QString hostCode() const;                    // by which others can join this host; empty without a network
};

class LanController : public QObject, public std::enable_shared_from_this<LanController> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<LanController> build(Providers &providers);
    explicit LanController(Providers &providers);
    ~LanController() override;

    Task<> startFor(QString restaurantId, QString userName);   // in place of any other restaurant; an empty one: of none
    // Each is kept for this restaurant and this device. One after the other, however quickly they come.
    Task<> setHosting(bool hosts);
    Task<> pair(LanPairing pairing);
    Task<> unpair();
    Task<> renewKey();                           // all others have to pair again

    Task<JoinAnswer> join(LanAdvert host);       // asks somebody there, and pairs when it is allowed
    void cancelJoin();
    void answerJoin(const QString &id, bool isAllowed);
    void look(bool isLooked);                    // while a page shows the hosts nearby

    LanState state() const;
    void close();                                // with the session

signals:
    void changed();

private:
    struct Stored {
        QString device;
        bool hosts = false;
        std::optional<LanPairing> pairing = {};
    };
    static Stored stored(Tx &tx, const QString &restaurantId);
    Task<> change(std::function<void(Tx &)> store);
    static Task<> startAnew(std::shared_ptr<LanController> self);
    void stop();
    void startHost();
    void startClient();
    void tick();
    void call();
    void linkChanged();
    void lookAround();
    void found();
    void take(const std::vector<LanItem> &items);
    static Task<> offer(std::shared_ptr<LanController> self);

    const std::shared_ptr<SessionDatabase> m_database;
    const std::shared_ptr<OrdersRepository> m_orders;
    const std::shared_ptr<SettingsRepository> m_settings;
    const std::shared_ptr<RestaurantDataRepository> m_data;
    const std::shared_ptr<Discovery> m_discovery;
    const std::shared_ptr<Duties> m_duties;
    const Clock m_clock;
    const quint16 m_port;

    QString m_restaurantId, m_userName;
    SharedWork<> m_starts, m_offers;
    Stored m_stored;
    int m_run = 0;                               // counts the starts: late answers of an earlier one are nobody's
    LanServer m_server;
    QTimer m_seconds;
    std::unique_ptr<LanHost> m_host;
    std::unique_ptr<LanClient> m_client;
    std::unique_ptr<LanJoin> m_join;
    std::optional<LanAdvert> m_joining;
    QPointer<TcpLine> m_joinLine;
    QString m_hostError;
    qint64 m_triedAt = 0, m_askedAt = 0;         // to host, and where hosts are
    int m_lookers = 0;
    bool m_looksForHost = false;                 // which is no longer where it was
    QStringList m_inVain;                        // where it wasn't, since it was last reached
    std::shared_ptr<Live<qint64>> m_news;
    Offered m_offered;
    bool m_tellsAll = false;
};
