/*
 * Moves the times of bills in pending puts after the clock has been set, and works out their
 * business day anew. A put that moves is rewritten in the outbox, the stored bill is moved along
 * with it, and the numbers of the moved bills go to billsAreThere at the end.
 */
#include "features/orders/retimed_bills.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/orders/number_issuing.h"
#include <QSet>

namespace {

void moveSeconds(Json *seconds, const ClockChange &change)
{
    // Bills count in seconds, ClockChange in milliseconds: 100 is handed over as 100000, and if
    // that becomes 3700000, 3700 is written back. A null pointer or a value that isn't whole is
    // left alone.
    if (const auto before = seconds ? wholeOf(*seconds) : std::nullopt)
        if (qint64 time = *before * 1000; change.moves(time))
            *seconds = time / 1000;
}

void moveFirst(Json *list, const ClockChange &change)
{
    if (list && list->is_array() && !list->get_array().empty())
        moveSeconds(&list->get_array().front(), change);
}

// When it was made, paid, edited and cancelled.
void moveTimes(JsonObject &bill, const ClockChange &change, const NumberFormat &format)
{
    for (const char *time : {"c", "x"})
        moveSeconds(bill.if_contains(time), change);
    moveFirst(bill.if_contains("vd"), change);
    if (Json *edits = bill.if_contains("eh"); edits && edits->is_array())
        for (Json &edit : edits->get_array())
            moveFirst(&edit, change);
    // Has to come after the loop above, since the day follows from the moved time.
    bill["dy"] = businessDay(QDateTime::fromSecsSinceEpoch(wholeAt(bill, "c").value_or(0)), format.dayStartMinutes);
}

}

int retimeBills(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    const auto row = restaurantRow(tx, restaurantId);
    const auto change = clockChange(tx, clock, "bills." + restaurantId);
    if (!change || !row)
        return 0;
    const NumberFormat format = BillingSettings::of(Restaurant::fromRow(*row)).numberFormat;
    const auto periodAt = [&format](qint64 time) { return invoicePeriod(format, QDateTime::fromMSecsSinceEpoch(time)); };
    std::vector<NumberedBill> moved;
    QSet<QString> done;
    for (const OutboxRow &queued : pendingChangesOf(tx, restaurantId, {QStringLiteral("order")}, R"({"k":"order","op":"put")")) {
        JsonObject put = parseJsonObject(queued.data);
        // A reference into the put, so moving the bill's times also changes what is written to the
        // outbox below.
        JsonObject &bill = put["data"].as_object();
        const qint64 before = wholeAt(bill, "c").value_or(0) * 1000;
        qint64 madeAt = before;
        // Where numbers began anew in a time that hasn't come yet, this one's may be that of another bill by now.
        if (!change->moves(madeAt) || (change->ahead < 0 && periodAt(madeAt) != periodAt(before)))
            continue;
        moveTimes(bill, *change, format);
        setOutboxData(tx, queued.id, writeJson(put, WholeNumbers::AsIntegers));
        // One bill may have several puts waiting. Their copies are moved one by one, but the
        // stored bill just once, or it would be shifted twice.
        if (const auto stored = done.contains(queued.docId) ? std::nullopt : getDoc(tx, restaurantId, queued.kind, queued.docId)) {
            JsonObject data = parseJsonObject(stored->data);
            moveTimes(data, *change, format);
            storeBill(tx, restaurantId, queued.docId, data, stored->seq);
            done << queued.docId;
        }
        if (const auto numbered = NumberedBill::in(bill))
            moved.push_back(*numbered);
    }
    billsAreThere(tx, restaurantId, moved);
    // Two puts of one bill count once, and a put without a stored bill doesn't count.
    return int(done.size());
}
