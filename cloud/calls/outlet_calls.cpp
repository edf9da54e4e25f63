// The chain of an owner's restaurants: its central kitchens, the menu that they share, and what each of them took.
#include "cloud/routes.h"
#include "cloud/store/outlets.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/transfers.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "features/data/records.h"
#include "features/orders/bill_documents.h"
#include "features/reports/report_period.h"
#include "features/reports/sales_summary.h"

namespace cloud {

namespace {

Reply outlets(Call &call)
{
    return chainReply(call.tx, call.personId);
}

// Each part is changed only if the body has it, so a device can send the kitchens without touching
// the menu. The reply is the chain as it stands afterwards.
Reply changeChain(Call &call)
{
    if (const Json *kitchens = memberOf(call.body, "ck"))
        setKitchens(call.tx, call.personId, readEach(elementsOf(kitchens), &textOf));
    // A missing mm leaves the shared menu alone, whereas an mm of null passes nullopt to
    // shareMenu. That is why the member is looked up first and tested for null after.
    if (const Json *menu = call.body.if_contains("mm"))
        shareMenu(call.tx, call.personId, menu->is_null() ? std::nullopt : std::optional(SharedMenu::fromJson(menu)));
    return outlets(call);
}

Reply publish(Call &call)
{
    // With dry=1 publishMenu is told to make a dry run; any other value, or none, publishes.
    return JsonObject{{"outlets", jsonList(publishMenu(call.tx, call.personId, call.request.query.queryItemValue("dry") == u"1"))}};
}

QList<Bill> billsIn(Tx &tx, const QString &restaurantId, DayRange range)
{
    QList<Bill> bills;
    // Both ends of the range count, so from and to may be the same day. A bill that can't be read
    // from its data is left out and does not stop the report.
    tx.each("SELECT doc_id, data FROM docs WHERE restaurant_id = ? AND kind = 'order' AND day BETWEEN ? AND ?", [&bills](SQLite::Statement &row) {
        if (const auto bill = Bill::fromStored(textIn(row.getColumn(0)), parseJsonObject(utf8In(row.getColumn(1))), 1))
            bills << *bill;
    }, restaurantId, range.from, range.to);
    return bills;
}

// Sums up the bills twice: once together for the totals, and once for each business day. All
// amounts are in paise.
JsonObject salesOf(const QList<Bill> &bills)
{
    const SalesSummary sales = summarize(bills);
    JsonObject payments, types, days;
    for (const auto &[account, paise] : sales.byAccount.asKeyValueRange())
        payments[account.toStdString()] = paise;
    for (const auto &[type, paise] : sales.byOrderType.asKeyValueRange())
        types[orderTypeCode(type).toStdString()] = paise;
    QMap<qint64, QList<Bill>> byDay;
    for (const Bill &bill : bills)
        byDay[bill.businessDay] << bill;
    for (const auto &[day, ofDay] : byDay.asKeyValueRange()) {
        const SalesSummary sum = summarize(ofDay);
        // Each day holds a pair, the net sales first and then the number of bills. Days without
        // bills do not appear.
        days[std::to_string(day)] = {sum.netSales, sum.bills};
    }
    JsonArray dishes;
    for (const ItemSales &dish : sales.items)
        dishes.push_back({jsonText(dish.name), dish.qty, dish.amount});
    return {{"n", sales.bills}, {"net", sales.netSales}, {"vd", sales.voidedBills}, {"vda", sales.voidedValue}, {"un", sales.unpaidBills}, {"una", sales.unpaidValue},
            {"pay", std::move(payments)}, {"typ", std::move(types)}, {"hr", JsonArray(sales.byHour.begin(), sales.byHour.end())}, {"days", std::move(days)}, {"it", std::move(dishes)}};
}

// Looks at each transfer from this restaurant's side. The sender counts it on the day it was sent
// and the receiver on the day it was received, so the two may have it in different periods.
JsonObject movedBetweenOutlets(Tx &tx, const Restaurant &restaurant, DayRange range)
{
    qint64 out = 0, in = 0, missing = 0, transit = 0;
    const auto isIn = [&](const std::optional<TransferStep> &step) {
        // A step that has not happened is in no period. The day follows this restaurant's own
        // start of day, so a transfer sent shortly after midnight can belong to the day before.
        return step && range.contains(businessDay(QDateTime::fromMSecsSinceEpoch(step->at), restaurant.dayStartMinutes()));
    };
    for (const Transfer &transfer : allTransfers(tx, restaurant.id)) {
        const bool isSource = transfer.source == restaurant.id;
        if (isIn(transfer.sent) && transfer.status != TransferStatus::Cancelled) {
            out += isSource ? transfer.sentValue() : 0;
            // What is on its way is part of out and not added to it: a transfer worth 500 that was
            // sent but has not arrived gives out 500 and transit 500.
            transit += isSource && transfer.status == TransferStatus::Sent ? transfer.sentValue() : 0;
        }
        // What the receiver took and what fell short are counted together, both on the day of
        // receipt.
        if (!isSource && isIn(transfer.received)) {
            in += transfer.receivedValue();
            missing += transfer.shortValue();
        }
    }
    return {{"out", out}, {"in", in}, {"short", missing}, {"transit", transit}};
}

Reply report(Call &call)
{
    // A missing or unreadable day becomes 0.
    const auto day = [&call](const char *key) { return call.request.query.queryItemValue(key).toInt(); };
    const DayRange range{day("from"), day("to")};
    JsonArray outlets;
    for (const Restaurant &restaurant : restaurantsOf(call.tx, call.personId)) {
        // The person may also work in restaurants of others, and those stay out of the report.
        if (!restaurant.isOwner())
            continue;
        // The accounts are keyed by id, each with its name and the code of its kind.
        JsonObject accounts;
        for (const MoneyAccount &account : allRecords<MoneyAccount>(call.tx, restaurant.id))
            accounts[account.id.toStdString()] = {jsonText(account.name), jsonText(accountKindCode(account.kind))};
        qint64 spent = 0;
        // Goes through every expense of the restaurant and picks the days here, unlike billsIn,
        // which leaves that to the query. Cancelled expenses add nothing.
        eachDocOfKind(call.tx, restaurant.id, "exp", [&](const DocView &doc) {
            const Expense expense = Expense::fromRow(doc.id(), parseJsonObject(doc.data), true);
            spent += !expense.cancelled && range.contains(expense.day) ? expense.amount : 0;
        });
        outlets.push_back({{"id", jsonText(restaurant.id)}, {"name", jsonText(restaurant.name)}, {"sum", salesOf(billsIn(call.tx, restaurant.id, range))},
                           {"acc", std::move(accounts)}, {"exp", spent}, {"xfer", movedBetweenOutlets(call.tx, restaurant, range)}});
    }
    return JsonObject{{"outlets", std::move(outlets)}};
}

Reply chainOf(Call &call)
{
    // The caller may be staff and own nothing, so the chain is found through the restaurant's
    // owner and not through the caller.
    return JsonObject{{"outlets", jsonList(outletsOf(call.tx, ownerOf(call.tx, call.restaurant.id), call.restaurant.id))}};
}

const Calls calls([](Routes &routes) {
    // The first four calls concern all of a person's restaurants and so name none. The last is for
    // staff of one restaurant who handle stock.
    routes.signedIn("GET", "/v1/outlets", outlets);
    routes.signedIn("PUT", "/v1/outlets/chain", changeChain);
    routes.signedIn("POST", "/v1/outlets/menu/publish", publish);
    routes.signedIn("GET", "/v1/outlets/report", report);
    routes.inRestaurant("GET", "/outlets", {"stock", "stock.admin"}, chainOf);
});

}

}
