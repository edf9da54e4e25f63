/*
 * Collects what this device passes on to the restaurant's others, and what it has heard from them.
 * Each call of nextToOffer gives one batch: notices if there are new ones, otherwise its own
 * answered changes, otherwise changes after the last one offered. The cursor of that batch moves
 * forward in Offered, so repeated calls work through the queue until one comes back empty.
 * heardFromOthers reads from the notices and overlays instead, and keepNotices fills the first of
 * these.
 */
#include "features/lan/shared_changes.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include "features/account/stored_account.h"
#include "features/data/peer_data.h"
#include "features/orders/order_changes.h"
#include "features/orders/peer_changes.h"
#include "features/settings/settings_changes.h"

static constexpr int mostAtOnce = 500;

std::vector<LanItem> nextToOffer(Tx &tx, const QString &restaurantId, Offered &offered)
{
    const QString device = installId(tx);
    const std::optional<OwnerUser> person = storedUser(tx);
    // What the server has is said first: then nobody takes it for new.
    std::vector<LanItem> items = lanNotices().itemsFrom(tx, restaurantId, device, offered.notice);
    if (!items.empty())
        offered.notice = items.back().id;
    LanOverlay(QStringLiteral("sent"), 1).forgetOld(tx, restaurantId);   // while it is still said that the server has them
    while (items.empty()) {
        std::vector<OutboxRow> changes = answeredAfter(tx, restaurantId, offered.answered, mostAtOnce);
        // The reference decides which cursor this batch moves. Unanswered changes are read only
        // when no answered ones are left.
        QString &last = changes.empty() ? offered.change : offered.answered;
        if (changes.empty())
            changes = changesAfter(tx, restaurantId, offered.change, mostAtOnce);
        if (changes.empty())
            break;
        // Moves past the whole batch, also past order changes that give no item. Without this, a
        // batch that yields nothing would be read again for ever, as the loop goes on until there
        // are items.
        last = changes.back().id;
        for (const OutboxRow &change : changes) {
            if (change.kind == u"settings")
                items.push_back(settingsItem(tx, change, device));
            else if (change.kind != u"order")
                items.push_back(dataItem(change, device));
            else if (auto item = orderItem(change, device)) {
                putText(item->data, "login", person ? std::optional(person->id) : std::nullopt);    // the account asks for their rights, whoever sends it
                items.push_back(*std::move(item));
            }
        }
    }
    return items;
}

std::vector<LanItem> heardFromOthers(Tx &tx, const QString &restaurantId)
{
    std::vector<LanItem> items = lanNotices().items(tx, restaurantId);
    std::ranges::move(ordersOverlay().items(tx, restaurantId), std::back_inserter(items));
    for (const char *store : {"set", "data"})
        std::ranges::move(LanOverlay(store).itemsToOffer(tx, restaurantId), std::back_inserter(items));
    return items;
}

void keepNotices(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items)
{
    // Only items whose "k" is "ok" are kept here; the others are passed over.
    std::vector<LanItem> notices;
    std::ranges::copy_if(items, std::back_inserter(notices), [](const LanItem &item) { return textAt(item.data, "k") == u"ok"; });
    lanNotices().forgetOld(tx, restaurantId);
    lanNotices().add(tx, restaurantId, notices);
}
