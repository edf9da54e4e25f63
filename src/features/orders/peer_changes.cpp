#include "features/orders/peer_changes.h"
#include "core/db/docs.h"
#include "features/billing/bill_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/order_changes.h"
#include "features/orders/server_docs.h"
#include <algorithm>

namespace {

const QStringList shared{"order", "run", "floor", "pj", "hold", "kds", "call", "loy", "day", "dop", "sft", "dlv", "rdr", "po", "bk", "gfb", "prs"};

bool isShared(const JsonObject &change)
{
    return shared.contains(textAt(change, "k").value_or(QString()));
}

void takeBill(Tx &tx, const QString &restaurantId, const JsonObject &change)
{
    const auto id = textAt(change, "doc");
    if (!id || hasPendingChange(tx, restaurantId, *id))
        return;                                  // what was changed here holds until the server has both
    const JsonObject known = billData(tx, restaurantId, *id);
    JsonObject bill;
    if (const JsonObject *data = objectAt(change, "data"); data && textAt(change, "op") == u"put") {
        bill = Bill::keepServerMembers(*data, known);
    } else if (textAt(change, "op") == u"void" && !known.empty()) {
        bill = known;
        const JsonArray &by = elementsOf(change.if_contains("lby"));
        JsonArray mark{wholeAt(change, "at").value_or(0) / 1000, jsonText(anyText(by.if_contains(0))), jsonText(anyText(by.if_contains(1)))};
        if (const Json *reason = change.if_contains("rs"))
            mark.push_back(*reason);
        bill["s"] = "v";
        bill["vd"] = std::move(mark);
    }
    if (!bill.empty())
        storeBill(tx, restaurantId, *id, bill, 0);
}

// The server won't take these, nor will their device send them again: they were never there.
void forgetRefused(Tx &tx, const Clock &clock, const QString &restaurantId, const QStringList &ids)
{
    const LanOverlay overlay = ordersOverlay(clock);
    for (const LanItem &item : overlay.items(tx, restaurantId, QStringLiteral("order"))) {
        const auto id = textAt(item.data, "doc");
        if (!ids.contains(item.id) || !id || hasPendingChange(tx, restaurantId, *id))
            continue;
        if (const auto bill = getDoc(tx, restaurantId, "order", *id); bill && bill->seq == 0) {
            deleteDoc(tx, restaurantId, "order", *id);
            setOrdersSeq(tx, restaurantId, 0);   // if the server has it, it brings it back
        }
    }
    overlay.markOk(tx, restaurantId, ids);
    overlay.drop(tx, restaurantId, ids);
}

}

std::optional<LanItem> orderItem(const OutboxRow &change, const QString &device)
{
    JsonObject data = parseJsonObject(change.data);
    return isShared(data) ? std::optional(LanItem{.id = change.id, .dev = device, .data = std::move(data)}) : std::nullopt;
}

void takeOrderItems(Tx &tx, const Clock &clock, const QString &restaurantId, const std::vector<LanItem> &items)
{
    for (const LanItem &item : items) {
        const auto [taken, refused, serverTime] = answersIn(item);
        ordersOverlay(clock).markOk(tx, restaurantId, taken, serverTime);
        if (!refused.isEmpty())
            forgetRefused(tx, clock, restaurantId, refused);
    }
    std::vector<LanItem> ours;
    std::ranges::copy_if(items, std::back_inserter(ours), [](const LanItem &item) { return isShared(item.data); });
    for (const LanItem &item : ordersOverlay(clock).add(tx, restaurantId, ours))
        if (textAt(item.data, "k") == u"order")
            takeBill(tx, restaurantId, item.data);
}
