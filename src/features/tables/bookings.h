#pragma once
// Guests who are expected: those who have booked a time, and those who wait for a table. Entries are never deleted; they end.
#include "core/json/json.h"
#include "core/providers.h"
#include <QDateTime>
#include <QUrl>

enum class BookingStatus { Booked, Waiting, Seated, Cancelled, NoShow };
QString bookingStatusLabel(BookingStatus status);

struct Booking {
    QString id, name;
    std::optional<QString> phone = {};
    qint64 party = 1;
    qint64 at = 0;                           // milliseconds: the time booked, or since when somebody waits
    bool waitlist = false;
    BookingStatus status = BookingStatus::Booked;
    std::optional<QString> tableId = {}, tableName = {};     // held for them, or where they were seated
    std::optional<QString> note = {};
    std::optional<qint64> seatedAt = {};     // milliseconds

    static Booking fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;

    QDateTime time() const { return QDateTime::fromMSecsSinceEpoch(at); }
    bool isActive() const { return status == BookingStatus::Booked || status == BookingStatus::Waiting; }
    bool isLate(qint64 now) const;           // all these: in milliseconds
    qint64 waitedMinutes(qint64 now) const;
    bool operator==(const Booking &) const = default;
};

QList<Booking> bookingsNow(Tx &tx, const QString &restaurantId);
std::shared_ptr<Live<QList<Booking>>> bookingsProvider(Providers &providers, const QString &restaurantId);

enum class BookingView { Today, Tomorrow, Later, Waitlist };
struct ShownBookings {
    QDate day;                               // of the view
    QList<Booking> bookings;
    qint64 guests = 0;                       // who are still expected
    qint64 today = 0, waiting = 0;           // active ones of today, and those who wait for a table
};
// Until the business day ends, "Today" has the evening's open bookings, too: their guests may wait at the door.
ShownBookings bookingsIn(const QList<Booking> &bookings, BookingView view, const QDateTime &now, int dayStartMinutes);
qint64 bookingsToMind(const QList<Booking> &bookings, const QDateTime &now);   // due around now, or waiting

QDateTime defaultBookingTime(const std::optional<QDate> &day, bool waitlist, const QDateTime &now);

// What can be done with one, each by a command that begins with the booking as it is stored by then.
struct BookingEdit {
    QString id = {};                         // empty: a new one
    QString name = {}, phone = {}, note = {};
    qint64 party = 0;
    qint64 at = 0;
    bool waitlist = false;
    std::optional<std::pair<QString, QString>> table = {};   // its id and name, if it was changed; an empty id: none
};
QString saveBooking(Tx &tx, const QString &restaurantId, const BookingEdit &edit);
QString seatBooking(Tx &tx, const QString &restaurantId, const QString &id, const QString &tableId);   // gives what to tell
QString endBooking(Tx &tx, const QString &restaurantId, const QString &id, BookingStatus status);      // the same

QUrl tableReadyLink(const Booking &booking, const QString &place, const QString &country = QStringLiteral("IN"));   // a chat that tells them; empty without a whole number
