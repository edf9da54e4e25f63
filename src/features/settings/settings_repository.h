#pragma once
// The only way in which a restaurant's settings change: applied here at once, queued, sent when the server is there.
#include "core/db/app_database.h"
#include "core/network/api_client.h"
#include "features/lan/lan_overlay.h"

// The server's document with every change that still waits replayed on it, oldest first.
JsonObject settingsWithPending(Tx &tx, const QString &restaurantId, const JsonObject &serverSettings, const LanOverlay &overlay);

class SettingsRepository : public QObject, public std::enable_shared_from_this<SettingsRepository> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<SettingsRepository> build(Providers &providers);

    Task<> change(QString restaurantId, JsonObject patch);   // throws ValidationException; nothing is stored then
    Task<> flush();                                          // sends what waits, of every restaurant

    // The clock that all devices of a restaurant share, as far as the server has told its time.
    static qint64 stampNow(Tx &tx, const Clock &clock);
    static void recordServerTime(Tx &tx, const Clock &clock, const Json *serverNow);

    Task<QString> keepLocalLogo(QString restaurantId, QByteArray jpeg);
    static bool isLocalLogo(const Json &value);

    Task<std::vector<LanItem>> lanBacklog(QString restaurantId, QString deviceId);
    Task<> applyLan(QString restaurantId, std::vector<LanItem> items);

    const LanOverlay &overlay() const;

signals:
    void saved(const QString &restaurantId);
    void acked(const QString &restaurantId, const QStringList &changeIds);
    void refused(const QString &message);   // the server took back what the person was told is saved
};
