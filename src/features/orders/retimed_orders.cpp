/*
 * Carries a change of the clock through the pending order changes of a restaurant, whatever their
 * kind. The times in a change are shifted first; then the business days, due dates and order
 * numbers that hang on them are made to match. The queue is walked from front to back, as tables
 * met on the way tell later changes how their order's number has moved. Changed entries go back to
 * the outbox, and a stored bill is moved along once.
 */
#include "features/orders/retimed_orders.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_bills.h"
#include "features/orders/number_issuing.h"
#include <QSet>

namespace {

constexpr qint64 second = 1000;              // bills know no less

QDateTime timeOf(qint64 milliseconds)
{
    return QDateTime::fromMSecsSinceEpoch(milliseconds);
}

// Much names the business day beside the time from which it follows.
void followDay(JsonObject &after, const JsonObject &before, const char *day, const char *time, int dayStartMinutes, qint64 unit = 1)
{
    const auto at = wholeAt(after, time);
    // A day is rewritten only where one was named and its time has moved, so no document gains a
    // day that it didn't have. The unit turns the time into milliseconds.
    if (after.contains(day) && at && at != wholeAt(before, time))
        after[day] = businessDay(timeOf(*at * unit), dayStartMinutes);
}

// Works on a copy, as callers still compare the result with what was there before.
JsonObject moved(const JsonObject &before, const ClockChange &change)
{
    Json after(before);
    change.moveAll(after);
    return std::move(after.get_object());
}

JsonObject movedBill(const JsonObject &before, const ClockChange &change, int dayStartMinutes)
{
    JsonObject after = moved(before, change);
    followDay(after, before, "dy", "c", dayStartMinutes, second);
    return after;
}

JsonObject movedDocument(const QString &kind, const JsonObject &before, const ClockChange &change, int dayStartMinutes)
{
    if (kind == DocKind::bill)
        return movedBill(before, change, dayStartMinutes);
    JsonObject after = moved(before, change);
    if (kind == DocKind::shift || kind == DocKind::dayOpening)
        followDay(after, before, "d", "at", dayStartMinutes);
    // Counted in whole days from the old due date: if a delivery of 3 March was due on 10 March
    // and moves to 5 March, it is due on 12 March, at the same time of day.
    if (const auto due = wholeAt(before, "dd"), was = wholeAt(before, "rv"); due && was)         // so many days after the delivery
        after["dd"] = timeOf(*due).addDays(timeOf(*was).date().daysTo(timeOf(*wholeAt(after, "rv")).date())).toMSecsSinceEpoch();
    // The shift above has been through this time too, so the old one is put back.
    if (kind == DocKind::booking && !flagAt(before, "w"))
        after["at"] = before.at("at");           // for when the guests want the table
    return after;
}

}

void retimeOrders(Tx &tx, const QString &restaurantId)
{
    const auto row = restaurantRow(tx, restaurantId);
    const auto change = clockChange(tx, "orders." + restaurantId);
    if (!change || !row)
        return;
    const NumberFormat format = BillingSettings::of(Restaurant::fromRow(*row)).numberFormat;
    // Where numbers began anew in a time that hasn't come yet, this one's may be that of another bill by now.
    const auto mayMove = [&](const JsonObject &bill) {
        const qint64 before = wholeAt(bill, "c").value_or(0) * second;
        qint64 madeAt = before;
        const auto periodAt = [&format](qint64 time) { return invoicePeriod(format, timeOf(time)); };
        // A bill whose own time doesn't move still passes, since a later act on it, such as a
        // void, may have a time that does.
        return !change->moves(madeAt) || change->ahead > 0 || periodAt(madeAt) == periodAt(before);
    };
    std::vector<NumberedBill> numbers;
    QSet<QString> done;
    QHash<qint64, qint64> begun;             // a table's order is known by the second in which it began
    // If a table's order began at 1000000 and moves to 4600000, begun leads from 1000 to 4600, and
    // a bill that names order 1000 gets 4600. A number that isn't in begun is kept as it was.
    const auto follow = [&begun](JsonObject &after, const JsonObject &before, const char *order) {
        if (const auto number = wholeAt(before, order))
            after[order] = begun.value(*number, *number);
    };
    const auto dayOf = [&format](const JsonObject &act) { return dayDate(businessDay(timeOf(wholeAt(act, "at").value_or(0)), format.dayStartMinutes)); };
    for (const OutboxRow &queued : pendingChangesOf(tx, restaurantId, {QStringLiteral("order")})) {
        const JsonObject before = parseJsonObject(queued.data);
        const QString kind = textAt(before, "k").value_or(QString());
        // The stored bill is asked for its time, because a void can come without any data.
        const JsonObject bill = kind == DocKind::bill ? billData(tx, restaurantId, queued.docId) : JsonObject();
        if (!mayMove(bill))
            continue;
        JsonObject after = moved(before, *change);
        followDay(after, before, "dy", "at", format.dayStartMinutes);
        // Noted before any reference is followed, so that this change and those after it find the
        // new number.
        if (kind == DocKind::tableOrder)
            begun[wholeAt(before, "at").value_or(0) / second] = wholeAt(after, "at").value_or(0) / second;
        follow(after, before, "ro");
        // If the closing moves from one business day to the one two days later, the day in its
        // document id is shifted by two as well.
        if (kind == DocKind::dayClose)           // its close is known by the day itself
            after["doc"] = jsonText(QString::number(shiftedDay(textAt(before, "doc").value_or(QString()).toInt(), int(dayOf(before).daysTo(dayOf(after))))));
        // Made from the old data again, in place of what the general shift made of it, because
        // some kinds have rules of their own.
        if (const JsonObject *data = objectAt(before, "data")) {
            JsonObject document = movedDocument(kind, *data, *change, format.dayStartMinutes);
            if (kind == DocKind::kitchenStatus)
                follow(document, *data, "o");
            after["data"] = std::move(document);
        }
        if (kind == DocKind::bill && before.contains("was"))
            after["was"] = before.at("was");     // by which the server knows whether others have edited it
        if (after == before)
            continue;
        setOutboxData(tx, queued.id, writeJson(after, WholeNumbers::AsIntegers));
        if (bill.empty())
            continue;
        // Several changes may wait for one bill; the stored one is moved with the first of them
        // that is rewritten, and keeps its sequence.
        if (const auto stored = done.contains(queued.docId) ? std::nullopt : getDoc(tx, restaurantId, kind, queued.docId)) {
            storeBill(tx, restaurantId, queued.docId, movedBill(bill, *change, format.dayStartMinutes), stored->seq);
            done << queued.docId;
        }
        // Read from the moved change, so that the number goes along with the new time.
        if (const auto numbered = NumberedBill::in(groupAt(after, "data")))
            numbers.push_back(*numbered);
    }
    billsAreThere(tx, restaurantId, numbers);
}
