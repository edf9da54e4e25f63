#include "features/loyalty/customer_loyalty.h"
#include "core/db/app_database.h"
#include "features/orders/boards.h"

namespace {

const QString kind = QStringLiteral("loy");

// What a bill used is gone at once. What it earned comes from the server, and so does the difference that an edit makes.
qint64 pointsUsedUnposted(const JsonObject &bill)
{
    const auto status = textAt(bill, "s");
    const JsonArray &points = elementsOf(bill.if_contains("ly"));
    if (status == u"v" || (status != u"u" && memberOf(bill, "eh")) || points.size() != 2)
        return 0;
    return wholeOf(points[1]).value_or(0);
}

}

CustomerLoyalty CustomerLoyalty::fromJson(const JsonObject &json)
{
    const qint64 lastVisit = wholeAt(json, "lv").value_or(0);
    return {
        .points = wholeAt(json, "p").value_or(0),
        .visits = wholeAt(json, "v").value_or(0),
        .spent = wholeAt(json, "s").value_or(0),
        .lastVisit = lastVisit > 0 ? std::optional(lastVisit) : std::nullopt,
        .n = wholeAt(json, "n").value_or(0),
    };
}

LoyaltyByCustomer loyaltyNow(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    LoyaltyByCustomer loyalty;
    for (const auto &document : storedBoard(tx, restaurantId, kind))
        loyalty.insert(fromJsonText(document.key()), CustomerLoyalty::fromJson(membersOf(&document.value())));
    const auto add = [&loyalty](const QString &customerId, qint64 points) {
        if (!customerId.isEmpty() && points != 0)
            loyalty[customerId].points += points;
    };
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, clock, restaurantId, kind))
        add(textAt(pending.change, "cu").value_or(QString()), wholeAt(pending.change, "pts").value_or(0));
    for (const DocRow &row : unpostedBills(tx, restaurantId)) {
        const JsonObject bill = parseJsonObject(row.data);
        add(anyText(elementsOf(bill.if_contains("cu")).if_contains(0)), -pointsUsedUnposted(bill));
    }
    return loyalty;
}

std::shared_ptr<Live<LoyaltyByCustomer>> loyaltyProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, kind, loyaltyNow, {docsTopic(restaurantId, QStringLiteral("order"))});
}

QString adjustPoints(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &customerId, qint64 points, const QString &note)
{
    JsonObject details{{"cu", jsonText(customerId)}, {"pts", points}};
    putTrimmed(details, "nt", note);
    return queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("adj"), .docId = customerId, .details = std::move(details)});
}
