/*
 * Keeps the choice of kitchen alerts as a small JSON text under one key of the local database, and
 * decides from it whom to tell. Reading fills gaps with defaults, so nothing stored yet gives a
 * working choice. The provider watches the same key that storing writes to, which is how a change
 * reaches those who listen.
 */
#include "features/kitchen/kitchen_alerts.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/enum_names.h"
#include "features/account/account.h"

static const QString key = QStringLiteral("push.alerts");
// The names stand in the order of the enum, All, Mine, Off; the codes are what is stored, so
// changing them would lose choices made before.
static constexpr EnumNames<ReadyAlerts, 3> codes{{"all", "mine", "off"}}, labels{{"All orders", "Only my orders", "Off"}},
    helps{{"Every table and counter order", "KOTs and bills you made", "No food-ready alerts"}};

QString readyAlertsLabel(ReadyAlerts alerts)
{
    return labels[alerts];
}

QString readyAlertsHelp(ReadyAlerts alerts)
{
    return helps[alerts];
}

KitchenAlerts KitchenAlerts::decode(const std::optional<QString> &stored)
{
    const JsonObject json = parseJsonObject(stored.value_or(QString()).toStdString());
    // A missing switch counts as on; only a stored 0 turns it off.
    const auto isOn = [&json](const char *name) { return numberAt(json, name).value_or(1) != 0; };
    return {.ready = codes.find(textAt(json, "r").value_or(QString())), .kot = isOn("k"), .web = isOn("w")};
}

JsonObject KitchenAlerts::toJson() const
{
    JsonObject json;
    // Left out while nothing was chosen, so that the default of the role still applies after
    // reading it back.
    if (ready)
        json["r"] = jsonText(codes[*ready]);
    json["k"] = int(kot);
    json["w"] = int(web);
    return json;
}

QString KitchenAlerts::encode() const
{
    return QString::fromStdString(writeJson(toJson()));
}

ReadyAlerts KitchenAlerts::readyFor(const QString &role) const
{
    return ready.value_or(role == QLatin1String("captain") ? ReadyAlerts::All : ReadyAlerts::Mine);
}

bool KitchenAlerts::tellAnythingTo(const Restaurant &restaurant) const
{
    // On a kitchen's screen only its own switch counts, whatever the others say.
    if (restaurant.isKds())
        return kot;
    return readyFor(restaurant.role) != ReadyAlerts::Off || (web && restaurant.can("bill"));
}

KitchenAlerts kitchenAlerts(Tx &tx)
{
    return KitchenAlerts::decode(getValue(tx, key));
}

void storeKitchenAlerts(Tx &tx, const KitchenAlerts &alerts)
{
    setValue(tx, key, alerts.encode());
}

std::shared_ptr<Live<KitchenAlerts>> kitchenAlertsProvider(Providers &providers)
{
    return providers.live<KitchenAlerts>(key, [&] { return providers.get<AppDatabase>()->watch({keyValueTopic(key)}, &kitchenAlerts); });
}
