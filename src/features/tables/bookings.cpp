/*
 * Reads the bookings of a restaurant from its board, picks and counts them for the views, and
 * carries out the changes to them. bookingsNow makes the list that bookingsIn and bookingsToMind
 * work on; these two get the time as an argument and touch no database. A change loads the stored
 * booking in the caller's transaction, alters it and queues it through store. A booking is active
 * while it is Booked or Waiting, and seatBooking and endBooking refuse any other.
 */
#include "features/tables/bookings.h"
#include "core/business_day.h"
#include "core/chat_link.h"
#include "core/enum_names.h"
#include "core/errors/errors.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include <QUuid>
#include <algorithm>

namespace {

// Both lists follow the order of BookingStatus, so a new status needs its entry at the same place
// in each. The letters are what is stored: changing one would make older entries unreadable to
// codes.find.
constexpr EnumNames<BookingStatus, 5> codes{{"b", "a", "s", "x", "n"}}, labels{{"Booked", "Waiting", "Seated", "Cancelled", "No-show"}};
constexpr qint64 minute = 60'000;

Booking stored(Tx &tx, const QString &restaurantId, const QString &id)
{
    const Board board = boardNow(tx, restaurantId, DocKind::booking);
    const JsonObject *data = objectAt(board, id.toStdString());
    if (!data)
        throw ValidationException(QStringLiteral("This booking is no longer there."));
    return Booking::fromJson(id, *data);
}

// Somebody else may have seen to them already.
Booking active(Tx &tx, const QString &restaurantId, const QString &id)
{
    Booking booking = stored(tx, restaurantId, id);
    if (!booking.isActive())
        throw ValidationException(booking.name + QStringLiteral(" is no longer waiting: ") + labels[booking.status].toLower() + QStringLiteral(" on another device."));
    return booking;
}

void store(Tx &tx, const QString &restaurantId, const Booking &booking)
{
    // Sends the whole booking, not just what changed. Callers therefore begin with the stored one,
    // or fields they don't know of would go out with their defaults.
    queueOrderChange(tx, restaurantId, {.kind = DocKind::booking, .op = QStringLiteral("put"), .docId = booking.id, .details = {{"data", booking.toJson()}}});
}

std::optional<QString> textOrNone(const QString &text)
{
    const QString trimmed = text.trimmed();
    return trimmed.isEmpty() ? std::nullopt : std::optional(trimmed);
}

template <class Keep>
QList<Booking> sorted(const QList<Booking> &bookings, Keep keep)
{
    QList<Booking> kept;
    std::ranges::copy_if(bookings, std::back_inserter(kept), keep);
    // The id decides between equal times, so that two bookings for 20:00 don't change places from
    // one call to the next.
    std::ranges::sort(kept, {}, [](const Booking &booking) { return std::tie(booking.at, booking.id); });
    return kept;
}

// Waiting alone isn't enough: a guest with a booking who has arrived is Waiting too, but with
// waitlist false.
bool isOnWaitlist(const Booking &booking) { return booking.waitlist && booking.status == BookingStatus::Waiting; }

qint64 activeIn(const QList<Booking> &bookings) { return std::ranges::count_if(bookings, &Booking::isActive); }

}

QString bookingStatusLabel(BookingStatus status)
{
    return labels[status];
}

Booking Booking::fromJson(const QString &id, const JsonObject &json)
{
    // Reading never fails for a missing field. A party without a size counts as 1, and a missing
    // or unknown status letter is read as Booked, which makes the entry active.
    return {
        .id = id,
        .name = textAt(json, "n").value_or(QString()),
        .phone = textAt(json, "ph"),
        .party = wholeAt(json, "p").value_or(1),
        .at = wholeAt(json, "at").value_or(0),
        .waitlist = flagAt(json, "w"),
        .status = codes.find(textAt(json, "s").value_or(QString())).value_or(BookingStatus::Booked),
        .tableId = textAt(json, "tb"),
        .tableName = textAt(json, "tn"),
        .note = textAt(json, "nt"),
        .seatedAt = wholeAt(json, "sa"),
    };
}

JsonObject Booking::toJson() const
{
    JsonObject json{{"n", jsonText(name)}};
    putText(json, "ph", phone && phone->isEmpty() ? std::nullopt : phone);
    json["p"] = party;
    json["at"] = at;
    putFlag(json, "w", waitlist);
    json["s"] = jsonText(codes[status]);
    putText(json, "tb", tableId);
    putText(json, "tn", tableName);
    putText(json, "nt", textOrNone(note.value_or(QString())));
    if (seatedAt)
        json["sa"] = *seatedAt;
    return json;
}

bool Booking::isLate(qint64 now) const
{
    // Whole minutes have to exceed 15: booked for 20:00, a guest isn't late at 20:15:59 but is at
    // 20:16:00. Once they have arrived the status is Waiting, and they are no longer late.
    return !waitlist && status == BookingStatus::Booked && (now - at) / minute > 15;
}

qint64 Booking::waitedMinutes(qint64 now) const
{
    // The wait stops at seatedAt once that is set, and runs on to now until then. A start that
    // lies ahead gives 0, not a negative wait.
    return std::max(0LL, (seatedAt.value_or(now) - at) / 1000 / 60);
}

QList<Booking> bookingsNow(Tx &tx, const QString &restaurantId)
{
    const Floor floor = floorNow(tx, restaurantId);
    QList<Booking> bookings;
    for (const auto &entry : boardNow(tx, restaurantId, DocKind::booking)) {
        Booking booking = Booking::fromJson(fromJsonText(entry.key()), membersOf(&entry.value()));
        const DiningTable *table = floor.tables.find(booking.tableId.value_or(QString()));
        // Ended bookings keep the name that was stored with them, and so do active ones whose
        // table is no longer on the floor.
        if (table && booking.isActive())     // it may have got another name since
            booking.tableName = table->name;
        bookings << booking;
    }
    return bookings;
}

std::shared_ptr<Live<QList<Booking>>> bookingsProvider(Providers &providers, const QString &restaurantId)
{
    // bookingsNow reads the floor as well, hence the two floor plan topics: without them a renamed
    // table would keep its old name here until some booking changed.
    return liveBoard(providers, restaurantId, DocKind::booking, bookingsNow, {docsTopic(restaurantId, DocKind::floorPlan), outboxTopic(restaurantId, DocKind::floorPlan)});
}

ShownBookings bookingsIn(const QList<Booking> &bookings, BookingView view, const QDateTime &now, int dayStartMinutes)
{
    const QDate today = now.date(), tomorrow = today.addDays(1);
    const auto ofDay = [&](QDate day) { return sorted(bookings, [day](const Booking &booking) { return !booking.waitlist && booking.time().date() == day; }); };
    const QList<Booking> waitlist = sorted(bookings, isOnWaitlist);
    const QDate evening = dayDate(businessDay(now, dayStartMinutes));
    // With a day start of 240 minutes (04:00) and now at 01:30 on the 5th, evening is the 4th, and
    // its active bookings are still shown. From 04:00 on evening equals today, and nothing is left
    // over.
    const auto isLeft = [&](const Booking &booking) { return !booking.waitlist && booking.isActive() && evening < today && booking.time().date() == evening; };
    // The evening's bookings all lie before today's, so joining two sorted lists keeps the order
    // of time. Today's part has the ended ones, too.
    const QList<Booking> todays = sorted(bookings, isLeft) + ofDay(today);
    // today and waiting are the same in every view; bookings and guests depend on the one chosen.
    // Later and Waitlist have today as their day.
    ShownBookings shown{.day = view == BookingView::Tomorrow ? tomorrow : today, .bookings = {}, .today = activeIn(todays), .waiting = waitlist.size()};
    switch (view) {
    case BookingView::Today: shown.bookings = todays; break;
    case BookingView::Tomorrow: shown.bookings = ofDay(tomorrow); break;
    case BookingView::Later:
        // Starts after tomorrow, so no booking is in two of these views. Unlike the lists of today
        // and tomorrow, this one leaves out what has ended.
        shown.bookings = sorted(bookings, [tomorrow](const Booking &booking) { return !booking.waitlist && booking.isActive() && booking.time().date() > tomorrow; });
        break;
    case BookingView::Waitlist: shown.bookings = waitlist; break;
    }
    for (const Booking &booking : shown.bookings)
        shown.guests += booking.isActive() ? booking.party : 0;
    return shown;
}

qint64 bookingsToMind(const QList<Booking> &bookings, const QDateTime &now)
{
    const qint64 moment = now.toMSecsSinceEpoch();
    return std::ranges::count_if(bookings, [moment](const Booking &booking) {
        // Both ends are excluded: at 19:00 this takes bookings after 18:30 and before 21:00. A
        // guest who has arrived for a booking no longer counts, as the status is then Waiting and
        // waitlist is false.
        const bool isDue = !booking.waitlist && booking.status == BookingStatus::Booked && booking.at > moment - 30 * minute && booking.at < moment + 120 * minute;
        return isDue || isOnWaitlist(booking);
    });
}

QDateTime defaultBookingTime(const std::optional<QDate> &day, bool waitlist, const QDateTime &now)
{
    if (waitlist)
        return now;
    if (day)
        return QDateTime(*day, QTime(20, 0));
    // The next full hour, even on the hour: 19:20 and 19:00 both give 20:00. From 23:00 on it is
    // midnight of the next day, because QTime(24, 0) isn't a valid time.
    const int hour = now.time().hour() + 1;
    return hour < 24 ? QDateTime(now.date(), QTime(hour, 0)) : QDateTime(now.date().addDays(1), QTime(0, 0));
}

QString saveBooking(Tx &tx, const QString &restaurantId, const BookingEdit &edit)
{
    if (edit.name.trimmed().isEmpty())
        throw ValidationException(QStringLiteral("Enter the guest's name"));
    if (edit.party < 1 || edit.party > 500)
        throw ValidationException(QStringLiteral("Party size is 1 to 500."));
    Booking booking;
    // The status is chosen only for a new booking. For a stored one, status, waitlist and seatedAt
    // stay as they are, and edit.waitlist is ignored, so saving an edit can't undo a seating.
    if (edit.id.isEmpty())
        booking = {.id = QUuid::createUuid().toString(QUuid::WithoutBraces), .name = {}, .waitlist = edit.waitlist,
                   .status = edit.waitlist ? BookingStatus::Waiting : BookingStatus::Booked};
    else
        booking = stored(tx, restaurantId, edit.id);     // somebody may have seated them while it was edited
    booking.name = edit.name.trimmed().left(60);
    booking.phone = textOrNone(edit.phone);
    booking.note = textOrNone(edit.note);
    booking.party = edit.party;
    booking.at = edit.at;
    // Without a table in the edit the stored one stays. A blank id clears both fields, so that no
    // name is left without its table.
    if (edit.table) {
        booking.tableId = textOrNone(edit.table->first);
        booking.tableName = booking.tableId ? std::optional(edit.table->second) : std::nullopt;
    }
    store(tx, restaurantId, booking);
    return booking.id;
}

QString seatBooking(Tx &tx, const QString &restaurantId, const QString &id, const QString &tableId)
{
    // Refuses a booking that has ended, so a second seating can't overwrite the first seatedAt or
    // table.
    Booking booking = active(tx, restaurantId, id);
    booking.status = BookingStatus::Seated;
    booking.seatedAt = tx.clock().milliseconds();
    QString told = booking.name + " seated";
    // An empty id seats them without choosing a table: one that was held stays in the booking, but
    // the text doesn't name it.
    if (!tableId.isEmpty()) {
        booking.tableId = tableId;
        booking.tableName = floorNow(tx, restaurantId).nameOf(tableId);
        told += " at " + *booking.tableName;
    }
    store(tx, restaurantId, booking);
    return told;
}

QString endBooking(Tx &tx, const QString &restaurantId, const QString &id, BookingStatus status)
{
    // Waiting serves for an arrival and ends nothing: the booking stays active and can still be
    // seated or cancelled. After any other status but Booked, a further call throws.
    Booking booking = active(tx, restaurantId, id);
    booking.status = status;
    store(tx, restaurantId, booking);
    if (status == BookingStatus::Waiting)
        return booking.name + " arrived";
    if (status == BookingStatus::NoShow)
        return QStringLiteral("Marked as no-show");
    // The waitlist flag outlives the change of status, so it still tells which of the two texts
    // fits.
    return booking.waitlist ? QStringLiteral("Taken off the waitlist") : QStringLiteral("Booking cancelled");
}

QUrl tableReadyLink(const Booking &booking, const QString &place, const QString &country)
{
    const auto number = chatNumber(booking.phone.value_or(QString()), country);
    return !number ? QUrl() : chatLink(*number, "Hi " + booking.name + ", your table at " + place + " is ready. Please come to the front desk.");
}
