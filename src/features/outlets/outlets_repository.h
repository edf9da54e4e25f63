#pragma once
// The outlets and the transfers between them, as the server has them. Nothing of it is kept on this device: each call needs the
// internet, and its failures are for whoever asks.
#include "core/async/task.h"
#include "features/outlets/outlet.h"
#include "features/outlets/outlet_sales.h"
#include "features/outlets/transfer.h"
#include <QObject>
#include <map>

class ApiClient;
class Providers;

class OutletsRepository : public QObject, public std::enable_shared_from_this<OutletsRepository> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<OutletsRepository> build(Providers &providers);
    explicit OutletsRepository(std::shared_ptr<ApiClient> api) : m_api(std::move(api)) {}

    // The signed-in owner's outlets. All pages share what is known of them; it follows each change.
    struct Owned {
        QList<Outlet> outlets;
        OutletChain chain;
    };
    const std::optional<Owned> &owned() const { return m_owned; }
    Task<> loadOwned();
    Task<> setKitchens(QStringList ids);             // all of them
    Task<> setSharedMenu(std::optional<SharedMenu> menu);   // nothing: each outlet has its own again
    Task<QList<MenuChanges>> publishMenu(bool dryRun);   // dry: only tells what it would change
    Task<QList<OutletSales>> report(DayRange range);

    // The same outlets for whoever works in one of them. The list stays when a load fails; screens load it when they open.
    QList<Outlet> chainOf(const QString &restaurantId) const;
    Task<> loadChain(QString restaurantId);

    // Transfers of the restaurant in which somebody works. Quantities are by item.
    using Quantities = QList<std::pair<QString, double>>;
    struct Page {
        QList<Transfer> transfers;                   // what changed last comes first
        bool more = false;
    };
    enum class Box { In, Out };
    Task<Page> transfers(QString restaurantId, Box box, std::optional<qint64> before);   // before this change
    Task<Transfer> transfer(QString restaurantId, QString id);
    struct NewTransfer {
        QString id;                                  // the same at each try: it is made once
        QString outletId;                            // the other one
        Quantities quantities = {};
        double markup = 0;
        QString note = {};
    };
    Task<Transfer> request(QString restaurantId, NewTransfer wish);
    Task<Transfer> send(QString restaurantId, NewTransfer content);
    Task<Transfer> dispatch(QString restaurantId, QString id, Quantities quantities, double markup);     // what was asked for
    struct Receipt {
        QString itemId;
        double qty = 0;
        std::optional<QString> target = {};          // the item here that takes it; nothing: that of the same id, or a new one
    };
    Task<Transfer> receive(QString restaurantId, QString id, QList<Receipt> receipts, QString note);
    Task<Transfer> cancel(QString restaurantId, QString id, QString reason);
    struct Item {
        QString id, name, unit;
    };
    Task<QList<Item>> itemsOf(QString restaurantId, QString outletId);

signals:
    void changed();                                  // owned() or chainOf()

private:
    Task<> change(JsonObject chain);
    void takeOwned(const JsonObject &reply);
    Task<Transfer> step(QString restaurantId, QString id, QString name, JsonObject body, TransferStatus next);

    std::shared_ptr<ApiClient> m_api;
    std::optional<Owned> m_owned;
    int m_changes = 0;                               // begun or ended: what was asked before may be old
    std::map<QString, QList<Outlet>> m_chains;
};
