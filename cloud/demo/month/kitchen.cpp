/*
 * Reports a bill's progress in the kitchen as three later events, if the restaurant works with a
 * kitchen display.
 */
#include "cloud/demo/month/month.h"
#include "features/orders/order_changes.h"
#include "features/tables/run_order.h"

namespace cloud {

void cook(Month &month, const Bill &bill)
{
    if (!month.isOnKitchenDisplay())
        return;
    // Makes the event for one status. All lines move together, and the bill is copied because the
    // event runs after cook has returned. Each report is put under the bill's id with the full set
    // of lines.
    const auto reach = [&month, bill](LineStatus status) {
        return [&month, bill, status] {
            JsonObject stages;
            for (const BillLine &line : bill.lines)
                stages[jsonText(line.id)] = lineStatusCode(status);
            const JsonObject document{{"at", bill.createdAt * 1000}, {"ks", std::move(stages)}};
            month.by(month.captain, [&](Tx &tx, const Desk &desk) {
                queueOrderChange(tx, desk.restaurantId(), {.kind = DocKind::kitchenStatus, .op = "put", .docId = bill.id, .details = {{"data", document}}});
            });
        };
    };
    month.later(4, reach(LineStatus::Cooking));
    month.later(13, reach(LineStatus::Ready));
    month.later(18, reach(LineStatus::Served));
}

}
