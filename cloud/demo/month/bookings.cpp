/*
 * Plans the table bookings of the demo month as timed events. A booking is written once when it is
 * made and, if its day is already past, again under the same id with how it ended. Events run
 * later, in Month::live, and each write is queued as an order change in the cashier's name. The
 * last day also gets guests who are still to come and two parties on the waitlist.
 */
#include "cloud/demo/month/month.h"
#include "features/orders/order_changes.h"
#include <QUuid>

namespace cloud {

namespace {

// The guest is held by reference while bookings are copied into events that run later, so the
// customer must stay in place until those have run.
struct Booking {
    const Customer &guest;
    int party;
    // In seconds, as all times of Month; the document carries milliseconds.
    qint64 at;
    bool waits = false;                      // on the waitlist
    const char *note = nullptr;
};

// Builds the whole document anew for any status, so the second write replaces the first and loses
// nothing. With 's' the arrival is put down as the booked time itself.
JsonObject document(const Booking &booking, char status)
{
    JsonObject json{{"n", jsonText(booking.guest.name)}};
    putText(json, "ph", booking.guest.phone);
    json["p"] = booking.party;
    json["at"] = booking.at * 1000;
    if (booking.waits)
        json["w"] = 1;
    json["s"] = std::string(1, status);
    if (booking.note)
        json["nt"] = booking.note;
    if (status == 's')
        json["sa"] = booking.at * 1000;
    return json;
}

void write(Month &month, const QString &id, const JsonObject &data)
{
    month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
        queueOrderChange(tx, desk.restaurantId(), {.kind = DocKind::booking, .op = "put", .docId = id, .details = {{"data", data}}});
    });
}

// Returns the id so that the caller can write the outcome to the same document.
QString bookedAt(Month &month, qint64 time, const Booking &booking)
{
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // Month::live runs nothing later than the present, so a booking made "in the future" would be
    // lost without the cap.
    month.at(std::min(time, month.present), [&month, id, booking] { write(month, id, document(booking, booking.waits ? 'a' : 'b')); });
    return id;
}

const char *const notes[] = {"Birthday, cake comes along", "High chair", "Window seat", "Office lunch", nullptr, nullptr, nullptr, nullptr};

// What is still to come, seen from now.
void expectGuests(Month &month)
{
    const qint64 tonight = month.present, day = 24 * 3600;
    // Each is booked a day ahead, so the party due in 80 minutes called 22 hours and 40 minutes
    // ago. For those a day or more away the cap in bookedAt makes it right now. The time is cut to
    // the quarter hour, which makes the late party 22 to 37 minutes late.
    const std::pair<qint64, int> expected[] = {{tonight - 22 * 60, 4}, {tonight + 35 * 60, 2}, {tonight + 80 * 60, 6}, {tonight + day, 8},   // the first is late
                                               {tonight + day + 5400, 3}, {tonight + 3 * day, 12}, {tonight + 6 * day, 5}};
    for (const auto &[time, party] : expected)
        bookedAt(month, time - day, {.guest = month.chance.oneOf(month.customers), .party = party, .at = time / 900 * 900, .note = month.chance.oneOf(notes)});
    for (const int minutesAgo : {17, 6})
        bookedAt(month, month.present - 60 * minutesAgo,
                 {.guest = month.chance.oneOf(month.customers), .party = month.chance.between(2, 5), .at = month.present - 60 * minutesAgo, .waits = true});
}

}

void takeBookings(Month &month, QDate day)
{
    // Friday to Sunday are the busy days.
    const int bookings = day.dayOfWeek() >= 5 ? 4 : 2;
    for (int i = 0; i < bookings; ++i) {
        const int hour = month.chance.inHundred(35) ? 13 : month.chance.between(19, 21);
        const Booking booking{.guest = month.chance.oneOf(month.customers), .party = month.chance.between(2, 9),
                              .at = Month::timeOn(day, hour, 15 * month.chance.below(4)), .note = month.chance.oneOf(notes)};
        // Later bookings of the day are dropped, as expectGuests supplies what lies ahead.
        if (booking.at > month.rush)
            continue;
        const QString id = bookedAt(month, booking.at - 3600 * month.chance.between(3, 50), booking);
        const int fate = month.chance.below(100);            // most guests come
        // Of a hundred, 82 end with 's', 9 with 'x' and 9 with 'n'. It is drawn now, though
        // written only around the booked time.
        const char end = fate < 82 ? 's' : fate < 91 ? 'x' : 'n';
        month.at(booking.at + 60 * month.chance.between(0, 12), [&month, id, booking, end] { write(month, id, document(booking, end)); });
    }
    if (day == month.today)
        expectGuests(month);
}

}
