/*
 * Builds the evening from both ends: a paid bill with its dishes goes straight into the till's own
 * database, a second KOT into the cloud, from where a sync brings it. The line is cut only once
 * the kitchen shows the late mark, so the screen holds its orders beside the warning.
 */
#include "gallery/kitchen_cut_off.h"
#include "cloud/store/changed_docs.h"
#include "core/db/session_database.h"
#include "features/auth/sync_controller.h"
#include "features/billing/bill_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/orders_repository.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "support/wait.h"

// Takes seconds: "at" is stored in milliseconds, "o" and the KOT's own time in seconds.
static JsonObject orderOf(qint64 at, qint64 kotNo, const BillLine &dish)
{
    const Actor ravi{"U9", "Ravi"};
    return {{"at", at * 1000}, {"o", at}, {"by", ravi.toJson()}, {"k", {{kotNo, at, ravi.toJson(), jsonList(QList{dish})}}}};
}

void cutOffKitchen(DemoTill &demo, Person &cook)
{
    const QString &id = demo.demo.restaurantId;
    cook.until([&] { return cook.find("No new orders") || cook.find("Slide to cook all 2"); }, "the kitchen has read its orders");
    const auto database = demo.till().providers.get<SessionDatabase>();
    // Twelve minutes, in milliseconds. The clock is read after this, so the ages of the orders
    // count from the later time. The 9:24 PM awaited below needs a clock that stood at 9:12 PM.
    demo.later += 12 * 60'000;
    const qint64 now = demo.till().providers.get<Clock>()->seconds();
    const auto pay = [id, now](Tx &tx) {
        const Bill bill{.id = "PAID", .number = "SR-031", .seriesLetter = "A", .createdAt = now - 300, .status = BillStatus::Paid, .tableLabel = "T4", .tableId = "TBT4"};
        storeBill(tx, id, bill.id, bill.toData(), 1);
        JsonObject dishes = orderOf(now - 700, 30, {.id = "P1", .dishId = "D", .name = "Gobi Manchurian", .qty = 2});
        dishes["ks"] = {{"P1", 1}};
        putDoc(tx, id, "kds", bill.id, writeJson(dishes), {.seq = 1});
    };
    waitFor(database->transaction(pay));
    demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, id, "run", "TBT1", orderOf(now - 200, 31, {.id = "L1", .dishId = "D", .name = "Masala Chai", .qty = 3})); });
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    cook.sees("LATE, Perhaps told already");
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    const auto orders = demo.till().providers.get<OrdersRepository>();
    // The cut has to be in place before this sync, which then fails on it.
    orders->stopLive();
    orders->syncSoon(id, 0);
    cook.sees("No connection since 9:24 PM. New KOTs may be missing.");
}
