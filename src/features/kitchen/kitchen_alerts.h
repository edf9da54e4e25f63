#pragma once
// Of which events in the kitchen this device tells, as its person has chosen.
#include "core/json/json.h"
#include "core/providers.h"

struct Restaurant;

enum class ReadyAlerts { All, Mine, Off };   // for food that is ready to be served
QString readyAlertsLabel(ReadyAlerts alerts);
QString readyAlertsHelp(ReadyAlerts alerts);

struct KitchenAlerts {
    std::optional<ReadyAlerts> ready = {};   // nothing: what is usual for the role
    bool kot = true;                         // on a kitchen's screen: new KOTs
    bool web = true;                         // delivery orders from the restaurant's website

    static KitchenAlerts decode(const std::optional<QString> &stored);
    JsonObject toJson() const;
    QString encode() const;
    ReadyAlerts readyFor(const QString &role) const;
    bool tellAnythingTo(const Restaurant &restaurant) const;
    bool operator==(const KitchenAlerts &) const = default;
};

KitchenAlerts kitchenAlerts(Tx &tx);
void storeKitchenAlerts(Tx &tx, const KitchenAlerts &alerts);
std::shared_ptr<Live<KitchenAlerts>> kitchenAlertsProvider(Providers &providers);
