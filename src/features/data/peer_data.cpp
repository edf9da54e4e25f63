#include "features/data/peer_data.h"
#include "features/data/data_seqs.h"
#include "features/data/data_sync.h"
#include "features/data/operations.h"
#include "features/menu/menu_patch.h"
#include <algorithm>

static QString kindOf(const LanItem &item)
{
    return textAt(item.data, "k").value_or(QString());
}

static bool isData(const LanItem &item)
{
    const bool isOurs = std::ranges::any_of(dataKinds, [kind = kindOf(item)](const char *ours) { return kind == QLatin1String(ours); });
    return isOurs && (kindOf(item) != u"menu" || !menuPatchProblem(groupAt(item.data, "patch")));
}

static void apply(Tx &tx, const QString &restaurantId, const LanItem &item)
{
    JsonObject operation = item.data;
    operation["id"] = jsonText(item.id);
    if (kindOf(item) == u"menu")
        applyToMenu(tx, restaurantId, groupAt(operation, "patch"));
    else if (kindOf(item) == u"stock")
        applyStock(tx, restaurantId, operation);
    else
        applyMoney(tx, restaurantId, operation);
}

// The server has these. If it had them when this device last asked, they are in that copy, too.
static bool confirm(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const LanAnswers &answers)
{
    const QStringList taken = overlay.markOk(tx, restaurantId, answers.taken, answers.serverTime);
    const auto fetched = overlay.lastFetched(tx, restaurantId);
    QStringList unsure = fetched && (!answers.serverTime || *answers.serverTime <= *fetched) ? taken : QStringList();
    unsure.removeAll(QStringLiteral("menu"));                    // whose patches set values, as often as one likes
    unsure += overlay.markOk(tx, restaurantId, answers.refused); // and those were never true
    overlay.drop(tx, restaurantId, answers.refused);
    for (const QString &kind : unsure)
        reloadRecords(tx, restaurantId, kind);
    return !unsure.isEmpty();
}

LanItem dataItem(const OutboxRow &change, const QString &device)
{
    JsonObject data = parseJsonObject(change.data);
    data["k"] = jsonText(change.kind);
    data.stable_erase("was");                                    // for this device alone
    return {.id = change.id, .dev = device, .data = std::move(data)};
}

bool takeDataItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items)
{
    bool isUnsure = false;
    for (const LanItem &item : items)
        isUnsure |= confirm(tx, overlay, restaurantId, answersIn(item));
    std::vector<LanItem> ours;
    std::ranges::copy_if(items, std::back_inserter(ours), isData);
    for (const LanItem &item : overlay.add(tx, restaurantId, ours))
        tx.attempt([&] { apply(tx, restaurantId, item); });
    return isUnsure || overlay.mayBeTwice(tx, restaurantId);
}

QStringList forgetSold(Tx &tx, const Clock &clock, const LanOverlay &overlay, const QString &restaurantId)
{
    constexpr qint64 sentWithin = 300'000;                       // milliseconds, of the bill and of what belongs to it
    QStringList sold;
    tx.each("SELECT id FROM lan_items WHERE restaurant_id = ?1 AND store = 'data' AND ok IS NULL AND seen < ?2 AND json_extract(data, '$.t') = 'sale'"
            " AND json_extract(data, '$.ref') NOT IN (SELECT doc_id FROM lan_items WHERE restaurant_id = ?1 AND store = 'ovl')"
            " AND EXISTS (SELECT 1 FROM docs WHERE restaurant_id = ?1 AND kind = 'order' AND doc_id = json_extract(lan_items.data, '$.ref') AND seq > 0)",
            [&sold](SQLite::Statement &row) { sold << textIn(row.getColumn(0)); }, restaurantId, clock.milliseconds() - sentWithin);
    const QStringList kinds = overlay.markOk(tx, restaurantId, sold);
    overlay.drop(tx, restaurantId, sold);
    return kinds;
}
