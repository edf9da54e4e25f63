#pragma once
// The only way in which a restaurant's settings change: applied here at once, queued, sent when the server is there.
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include "core/db/session_database.h"
#include "core/network/api_client.h"

class SettingsRepository : public QObject, public std::enable_shared_from_this<SettingsRepository> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<SettingsRepository> build(Providers &providers);
    SettingsRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database);

    // Throws ValidationException; nothing is stored then. `id`: for whoever waits until it is acked.
    Task<> change(QString restaurantId, JsonObject patch, QString id = {});
    Task<QString> keepLocalLogo(QByteArray jpeg);   // its key, for a patch of "rp.logo"

    Task<> flush();                                          // sends what waits, of every restaurant
    bool hasNewChanges() const { return m_hasNewChanges; }   // made since the last flush began

    Task<> applyLan(QString restaurantId, std::vector<LanItem> items);   // from other devices
    const LanOverlay &overlay() const { return m_overlay; }

signals:
    void saved(const QString &restaurantId);
    void acked(const QString &restaurantId, const QStringList &changeIds);
    void refused(const QString &message);   // the server took back what the person was told is saved

private:
    using Batch = std::vector<OutboxRow>;   // goes in one request

    Task<> send(Batch batch);
    Task<> post(Batch batch);
    Task<std::optional<JsonObject>> readyToSend(OutboxRow row);
    Task<std::optional<QString>> mediaKeyOf(QString restaurantId, QString localLogo);

    std::shared_ptr<ApiClient> m_api;
    std::shared_ptr<SessionDatabase> m_database;
    const LanOverlay m_overlay{"set"};
    bool m_hasNewChanges = false;
};
