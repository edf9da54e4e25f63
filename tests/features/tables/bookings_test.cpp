/*
 * Checks bookings from being saved to being seated or ended, and the views they are shown in. The
 * commands write to the open transaction, and the fixture rebuilds the bookings from the changes
 * that are waiting to be sent. Times are set relative to a fixed noon, which is also the present
 * of the fixture's clock. The later tests cover edits that cross with other devices, the names of
 * tables, and lateness.
 */
#include "features/tables/bookings.h"
#include "features/data/data_test.h"
#include "features/tables/floor.h"
#include "features/tables/floor_commands.h"

namespace {

struct Bookings : DataTest {
    const QDateTime noon{QDate(2027, 3, 5), QTime(12, 0)};
    void SetUp() override { now = noon.toMSecsSinceEpoch(); }
    QString book(const QString &name, const QDateTime &at, bool waits = false)
    {
        return saveBooking(tx, rid, {.name = name, .party = 2, .at = at.toMSecsSinceEpoch(), .waitlist = waits});
    }
    // Goes through the queued order changes and keeps one booking for each id: a later change
    // removes the earlier booking and is put at the end. Without this, a booking that was saved
    // and then cancelled would appear twice.
    QList<Booking> all()
    {
        QList<Booking> bookings;
        for (const OutboxRow &row : pendingChangesOf(tx, rid, {"order"})) {
            const JsonObject change = parseJsonObject(row.data);
            const Booking booking = Booking::fromJson(needText(change, "doc"), groupAt(change, "data"));
            bookings.removeIf([&](const Booking &other) { return other.id == booking.id; });
            bookings << booking;
        }
        return bookings;
    }
    // Puts a view into one line, with the names in the order shown and the three counts after
    // them, so that a case can check all of it with one comparison.
    QString shown(BookingView view)
    {
        const ShownBookings shown = bookingsIn(all(), view, clock.now(), 240);
        QStringList names;
        for (const Booking &booking : shown.bookings)
            names << booking.name;
        return names.join(' ') + QStringLiteral(" (%1 guests, today %2, waiting %3)").arg(shown.guests).arg(shown.today).arg(shown.waiting);
    }
};

}

TEST_F(Bookings, StandInExactlyOneView)
{
    book("evening", noon.addSecs(7 * 3600));
    book("morning", noon.addSecs(-3 * 3600));
    book("tomorrow", noon.addDays(1));
    // This is the first moment of the day after tomorrow, so it tests the border: it belongs to
    // Later and no longer to Tomorrow.
    book("midnight", QDateTime(noon.date().addDays(2), QTime(0, 0)));
    book("walk-in", noon.addSecs(-600), true);
    endBooking(tx, rid, book("cancelled", noon), BookingStatus::Cancelled);
    // The cancelled booking keeps its place by time between 9:00 and 19:00 but is not counted, so
    // three names stand beside 4 guests. The counts for today and waiting are the same whichever
    // view is open.
    EXPECT_EQ(shown(BookingView::Today), "morning cancelled evening (4 guests, today 2, waiting 1)");
    EXPECT_EQ(shown(BookingView::Tomorrow), "tomorrow (2 guests, today 2, waiting 1)");
    EXPECT_EQ(shown(BookingView::Later), "midnight (2 guests, today 2, waiting 1)");
    EXPECT_EQ(shown(BookingView::Waitlist), "walk-in (2 guests, today 2, waiting 1)");
    // The hour is on the day after the fixture's noon, so this looks at Today once midnight has
    // passed.
    const auto atNight = [&](int hour) { return bookingsIn(all(), BookingView::Today, QDateTime(noon.date().addDays(1), QTime(hour, 30)), 240); };
    EXPECT_EQ(atNight(0).bookings.size(), 3) << "who is late still waits at the door; tomorrow's are there, too";
    EXPECT_EQ(atNight(4).bookings.size(), 1);
    EXPECT_EQ(bookingsToMind(all(), clock.now()), 1);
    EXPECT_EQ(bookingsToMind(all(), noon.addSecs(6 * 3600)), 2);
}

TEST_F(Bookings, EditingDoesNotUndoWhatHappenedMeanwhile)
{
    const QString id = book("Priya", noon);
    EXPECT_EQ(seatBooking(tx, rid, id, "T4"), "Priya seated at T4");
    // The form knows nothing of the seating and carries neither status nor table. Saving it
    // changes the name, phone and party but has to leave Seated and T4 alone.
    saveBooking(tx, rid, {.id = id, .name = " Priya R ", .phone = "+65 9123 4567", .party = 3, .at = now});
    const Booking booking = all().first();
    EXPECT_EQ(std::tie(booking.status, booking.tableId, booking.name, booking.party), std::tuple(BookingStatus::Seated, std::optional<QString>("T4"), "Priya R", 3));
    EXPECT_EQ(refusalOf([&] { endBooking(tx, rid, id, BookingStatus::NoShow); }), "Priya R is no longer waiting: seated on another device.");
    // Both the name and the party are wrong here, and the name is complained about first.
    EXPECT_EQ(refusalOf([&] { saveBooking(tx, rid, {.name = " ", .party = 0}); }), "Enter the guest's name");
    EXPECT_EQ(refusalOf([&] { saveBooking(tx, rid, {.name = "x", .party = 501}); }), "Party size is 1 to 500.");
    // The path holds only the digits of the phone number, without its plus sign and blanks.
    EXPECT_EQ(tableReadyLink(booking, "Cafe").path(), "/6591234567");
}

TEST_F(Bookings, NameTheirTableAsItIsCalledByNow)
{
    addSection(tx, rid, "Hall");
    const QString hall = floorNow(tx, rid).sections.all().first().id;
    addTables(tx, rid, {.names = {"T1"}, .sectionId = hall});
    const QString table = floorNow(tx, rid).tables.all().first().id;
    // A booking keeps the table's id together with the name it had at that time, here T1.
    const auto hold = [&](const char *name) { return saveBooking(tx, rid, {.name = name, .party = 2, .at = now, .table = {{table, "T1"}}}); };
    seatBooking(tx, rid, hold("Priya"), table);
    hold("Ravi");
    editTable(tx, rid, {.id = table, .name = "Window", .sectionId = hall});
    QStringList tables;
    for (const Booking &booking : bookingsNow(tx, rid))
        tables << booking.name + ' ' + *booking.tableName;
    tables.sort();
    // After the table was renamed, the booking that still waits shows the new name, while the
    // seated one keeps the name under which the guest was seated. The list is sorted first, so the
    // order of bookingsNow does not matter.
    EXPECT_EQ(tables, (QStringList{"Priya T1", "Ravi Window"}));
}

TEST_F(Bookings, AreLateAfterAQuarterOfAnHour)
{
    const Booking booking{.id = "1", .name = "x", .at = now}, waiting{.id = "2", .name = "y", .at = now, .waitlist = true, .status = BookingStatus::Waiting};
    // Lateness counts whole minutes: one millisecond before 16 minutes is still 15 and not late.
    // Guests on the waitlist are never late, even after an hour.
    EXPECT_FALSE(booking.isLate(now + 15 * 60'000 + 59'999));
    EXPECT_TRUE(booking.isLate(now + 16 * 60'000));
    EXPECT_FALSE(waiting.isLate(now + 3600'000));
    // 570 seconds are 9.5 minutes, of which only the full ones count.
    EXPECT_EQ(waiting.waitedMinutes(now + 570'000), 9);
    // It is 23:20 here, so the suggested time moves on to midnight and with it to the next day.
    // For another day than today the suggestion is 20:00.
    EXPECT_EQ(defaultBookingTime({}, false, noon.addSecs(11 * 3600 + 1200)), QDateTime(noon.date().addDays(1), QTime(0, 0)));
    EXPECT_EQ(defaultBookingTime(noon.date().addDays(1), false, noon), QDateTime(noon.date().addDays(1), QTime(20, 0)));
}
