#pragma once
// Carts put aside to be billed later in the day, on this device or for all devices of the restaurant. What the kitchen has stays
// until it is billed or cancelled; the others are gone with their business day.
#include "core/async/task.h"
#include "core/clock.h"
#include "core/providers.h"
#include "features/billing/cart.h"
#include "features/delivery/delivery.h"
#include "features/kitchen/kitchen_status.h"
#include <algorithm>
#include <ranges>

class OrdersRepository;
class PrintActions;
class PrintHost;
class SessionController;
class SessionDatabase;
struct KotSlip;

struct HeldCart {
    QString id = {};
    qint64 at = 0;                           // milliseconds
    Cart cart = {};                          // comes back without its delivery app and its tip
    QList<BillLine> kitchen = {};            // as last sent to the kitchen
    KotTimes kots = {};                      // however often the cart is put aside later
    std::optional<DeliveryDraft> delivery = {};   // where our riders take it
    bool isOnlyHere = false;                 // in a list: others are shared with all devices, and this one isn't

    QList<qint64> kotNos() const { return kotNosOf(kitchen); }
    qint64 sentAt() const { return kots.empty() ? at : std::ranges::min(kots | std::views::values); }
    static std::optional<HeldCart> fromJson(const Json &value);   // nothing for what can't be read
    JsonObject toJson() const;
    bool isAs(const HeldCart &other) const;  // whenever that was put aside
    bool operator==(const HeldCart &) const = default;
};

QString newHeldId();

// Where the carts of a restaurant are kept. `shared` is for those put there from now on: earlier ones are found wherever they are.
struct HeldPlace {
    QString restaurantId;
    int dayStartMinutes = 240;
    bool shared = false;

    static HeldPlace of(const Restaurant &restaurant);
    HeldPlace onThisDevice() const { return {restaurantId, dayStartMinutes, false}; }
};

QList<HeldCart> heldCarts(Tx &tx, const HeldPlace &place);   // the newest first
std::optional<HeldCart> heldCartWith(Tx &tx, const HeldPlace &place, const QString &id);
bool isHeld(Tx &tx, const HeldPlace &place, const QString &id);   // still: others may have billed it
std::shared_ptr<Live<QList<HeldCart>>> heldCartsProvider(Providers &providers, const Restaurant &restaurant);

// Takes the place of one with the same id; without an id it gets one. With neither lines nor anything in the kitchen, it is
// removed. Gives it as it is kept. `seen`: how the person knew it; what others have added since stays. Nothing: as it is now.
HeldCart putHeldCart(Tx &tx, const HeldPlace &place, HeldCart held, const std::optional<HeldCart> &seen = {});
void removeHeldCart(Tx &tx, const HeldPlace &place, const QString &id, const std::optional<HeldCart> &seen = {});
void pruneHeldCarts(Tx &tx, const HeldPlace &place);     // those that are over

// What is new on the cart goes to the kitchen on a KOT of its own, and the cart is kept as the kitchen has it now.
HeldCart sendHeldCart(Tx &tx, const HeldPlace &place, HeldCart held, const std::optional<HeldCart> &seen = {},
                      const std::optional<QString> &approval = {});

// What the kitchen made and nobody pays for is told to the account, which keeps the audit log. `left`: what is still to be paid, or was.
// `approval`, here and below: by a manager, for those who may not take items off KOTs.
void tellTakenOff(Tx &tx, const HeldPlace &place, const QList<BillLine> &kitchen, const QList<BillLine> &left,
                  const std::optional<QString> &approval = {});

class HeldCartsStore : public std::enable_shared_from_this<HeldCartsStore> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<HeldCartsStore> build(Providers &providers);
    explicit HeldCartsStore(Providers &providers);

    Task<HeldCart> put(HeldPlace place, HeldCart held, std::optional<HeldCart> seen = {});
    // One that is open, where something was changed; under the new id if it is no longer held. Gives how the page knows it now.
    Task<std::optional<HeldCart>> keepOpen(HeldPlace place, HeldCart held, std::optional<HeldCart> seen, QString newId);
    Task<HeldCart> send(HeldPlace place, HeldCart held, std::optional<HeldCart> seen = {}, std::optional<QString> approval = {});
    Task<> remove(HeldPlace place, QString id);
    // Removes it, and a kitchen that has it gets CANCELLED slips. Whoever may not take items off KOTs is to be asked before.
    Task<> cancel(Restaurant restaurant, HeldCart held, std::shared_ptr<PrintHost> host, std::optional<QString> approval = {});
    Task<> prune(HeldPlace place);           // works once a business day, however often screens ask

private:
    Task<> printAndTell(Restaurant restaurant, QList<KotSlip> slips, std::shared_ptr<PrintHost> host);
    Task<> tellOthers(HeldPlace place);

    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<PrintActions> m_prints;
    std::shared_ptr<SessionController> m_session;
    Clock m_clock;
    QHash<QString, std::pair<qint64, qint64>> m_pruned;      // by restaurant id the last business day, and when by that clock the computer started
};

// "Added on another device: 1 × Tea". Empty: only something else than the lines was changed.
QString linesChangedElsewhere(const QList<BillLine> &before, const QList<BillLine> &now);

// How a list shows one.
struct HeldCartText {
    QString title = {}, lines, count;        // "Asha", "Tea, Coffee +2 more", "4 items"
    std::optional<QString> kots = {};        // "KOT #9, #12"
    qint64 total = 0;
    bool operator==(const HeldCartText &) const = default;
};
HeldCartText heldCartText(const HeldCart &held, const Restaurant &restaurant);

// Those of all restaurants that are on this device alone, and gone with the account: "KOT #9 (₹340)".
QStringList cartsOnlyHere(Tx &tx, const QStringList &except = {});
