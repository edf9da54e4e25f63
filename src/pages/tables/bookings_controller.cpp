/*
 * Turns the followed bookings into rows for one of four views, carries out the action chosen for a
 * booking, and fills, checks and saves the form for a single one. Each update() of the list
 * derives m_shown afresh, and the rows, counts and texts are read from it. Nothing here edits the
 * followed bookings directly: actions and the form's store() send commands through
 * OrdersRepository::change(). Work that waits for a dialog runs in static coroutines that hold a
 * QPointer, which has to be tested after a co_await before the object is touched again.
 */
#include "pages/tables/bookings_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/time_of_day.h"
#include "core/widgets/qml_type.h"
#include "features/orders/orders_repository.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/tint.h"
#include <algorithm>

namespace {

QString clockOf(const QDateTime &time)
{
    // Minutes are counted from midnight, so 19:05 goes in as 19 * 60 + 5 = 1145; seconds are
    // dropped.
    return timeOfDay(time.time().hour() * 60 + time.time().minute());
}

QString dayAndMonth(QDate day)
{
    return QStringLiteral("%1/%2").arg(day.day()).arg(day.month());
}

// Only today and tomorrow get a word. Yesterday, like a day further ahead, is shown as day and
// month, for example "2/5".
QString dayOf(QDate day, QDate today)
{
    return day == today ? QStringLiteral("Today") : day == today.addDays(1) ? QStringLiteral("Tomorrow") : dayAndMonth(day);
}

// Joins a day key and minutes from midnight into a local time: 1200 gives 20:00. The minutes must
// lie between 0 and 1439, as QTime is invalid beyond that.
QDateTime timeOn(int day, int minutes)
{
    return QDateTime(dayDate(day), QTime(minutes / 60, minutes % 60));
}

}

// update() comes last because it dereferences m_bookings and, through rowOf(), reads m_isTouch.
void BookingsController::start()
{
    m_isOpen = true;
    m_isTouch = providers().get<UserInterface>()->isTouch();
    followRestaurant();
    followMinutes();
    follow(m_bookings, bookingsProvider(providers(), m_restaurantId));
    update();
}

// Works everything out again from the bookings, the view and the present time, so waiting minutes
// and late marks are as fresh as the last call. m_shown has to be set before changed() is emitted,
// since getters behind that signal read it.
void BookingsController::update()
{
    const QDateTime now = providers().get<Clock>()->now();
    // While no restaurant is at hand, the day is taken to start at midnight.
    m_shown = bookingsIn(*m_bookings, m_view, now, restaurant() ? restaurant()->dayStartMinutes() : 0);
    std::vector<BookingRow> rows;
    for (const Booking &booking : m_shown.bookings)
        rows.push_back(rowOf(booking, now));
    m_rows.show(std::move(rows));
    emit changed();
}

BookingRow BookingsController::rowOf(const Booking &booking, const QDateTime &now) const
{
    // Indexed by the number of the BookingStatus, so the entries must stand in the order of that
    // enum. A status added there needs a tint here, or the index runs past the end.
    static constexpr Tint::Kind tones[] = {Tint::Info, Tint::Warning, Tint::Success, Tint::Neutral, Tint::Danger};
    const qint64 moment = now.toMSecsSinceEpoch();
    QStringList details;
    const bool isLeft = m_view == BookingView::Today && booking.time().date() != now.date();      // of last evening; the desktop has each day below its time
    // The date leads the detail in Later, and on touch also where a booking of another date stands
    // under Today: one of 2 May seen on 3 May begins with "2/5".
    if (m_view == BookingView::Later || (m_isTouch && isLeft))
        details << dayAndMonth(booking.time().date());
    details << booking.phone.value_or(QString()) << (booking.tableName ? "Table " + *booking.tableName : QString()) << booking.note.value_or(QString());
    // Absent parts went in as empty strings and would leave stray dots in the joined text. With
    // only a table and a note it reads "Table T4 · Birthday".
    details.removeAll(QString());
    // For the waitlist, the time column holds the minutes waited and the day column a fixed word,
    // because there is no appointment to show.
    return {.id = booking.id,
            .title = QStringLiteral("%1 · %2").arg(booking.name).arg(booking.party),
            .time = booking.waitlist ? QStringLiteral("%1m").arg(booking.waitedMinutes(moment)) : clockOf(booking.time()),
            .day = booking.waitlist ? QStringLiteral("waiting") : dayOf(booking.time().date(), now.date()),
            .detail = details.join(QStringLiteral(" · ")),
            .phone = booking.phone.value_or(QString()),
            .table = booking.tableName ? "Table " + *booking.tableName : QString(),
            .note = booking.note.value_or(QString()),
            .status = bookingStatusLabel(booking.status),
            .tone = tones[int(booking.status)],
            .late = booking.isLate(moment),
            .active = booking.isActive()};
}

// Expects one of the values handed out by views(). The rows belong to the former view until
// update() has run.
void BookingsController::setView(int view)
{
    m_view = BookingView(view);
    update();
}

QVariantList BookingsController::views() const
{
    const QString today = QStringLiteral("Today · %1").arg(m_shown.today), waiting = QStringLiteral("Waitlist · %1").arg(m_shown.waiting);
    QVariantList views;
    // The value is the size of the list before the append, so the texts get 0, 1, 2 and 3.
    // setView() casts it back to a BookingView, so the texts must keep the order of that enum.
    for (const QString &text : {today, QStringLiteral("Tomorrow"), QStringLiteral("Later"), waiting})
        views << QVariantMap{{"value", int(views.size())}, {"text", text}};
    return views;
}

QString BookingsController::expected() const
{
    if (m_shown.guests == 0)
        return {};
    const auto parties = m_shown.bookings.size();
    // On the waitlist, three parties with nine guests in all read "3 parties · 9 guests waiting";
    // elsewhere only the guests are counted.
    return isWaitlist() ? QStringLiteral("%1 %2 · %3 guests waiting").arg(QString::number(parties), parties == 1 ? "party" : "parties", QString::number(m_shown.guests))
                        : QStringLiteral("%1 guests expected").arg(m_shown.guests);
}

QString BookingsController::emptyText() const
{
    return isWaitlist() ? QStringLiteral("No one is waiting. When the tables are full, add walk-ins here and seat them in turn.")
                        : QStringLiteral("No bookings. Add one when a guest calls to reserve.");
}

// Returns a pointer into the followed list, or null for an unknown id. It holds only as long as
// that list stays unchanged, so a coroutine has to be given a copy of the booking instead.
const Booking *BookingsController::bookingWith(const QString &id) const
{
    const auto found = std::ranges::find(*m_bookings, id, &Booking::id);
    return found == m_bookings->end() ? nullptr : &*found;
}

QString BookingsController::headOf(const QString &bookingId) const
{
    const Booking *booking = bookingWith(bookingId);
    return booking ? QStringLiteral("%1 · %2 %3").arg(booking->name).arg(booking->party).arg(booking->party == 1 ? "guest" : "guests") : QString();
}

QString BookingsController::noteOf(const QString &bookingId) const
{
    const Booking *booking = bookingWith(bookingId);
    return booking ? booking->note.value_or(QString()) : QString();
}

// Builds the menu in the order of the add() calls and leaves out what does not apply. An active
// waitlist entry with a phone gets seat, notify, call, edit and cancel, the last worded "Left
// without a table"; without a phone, notify and call drop out.
QVariantList BookingsController::actionsFor(const QString &bookingId) const
{
    const Booking *booking = bookingWith(bookingId);
    if (!booking)
        return {};
    QVariantList actions;
    const auto add = [&actions](bool isOffered, const char *value, const QString &text, const char *icon, bool danger = false) {
        if (isOffered)
            actions << QVariantMap{{"value", value}, {"text", text}, {"icon", icon}, {"danger", danger}};
    };
    const bool hasPhone = !booking->phone.value_or(QString()).isEmpty();
    add(booking->isActive(), "seat", "Seat at a table", "tables");
    add(!booking->waitlist && booking->status == BookingStatus::Booked, "arrived", "Arrived, waiting for a table", "check");
    add(booking->waitlist && hasPhone, "notify", "Tell them the table is ready (WhatsApp)", "chat");
    add(hasPhone, "call", "Call " + booking->phone.value_or(QString()), "phone");
    add(true, "edit", "Edit", "edit");
    add(booking->isActive() && !booking->waitlist, "noshow", "No-show", "noCustomer");
    add(booking->isActive(), "cancel", booking->waitlist ? "Left without a table" : "Cancel booking", "unavailable", true);
    return actions;
}

void BookingsController::run(const QString &action, const QString &bookingId)
{
    const Booking *booking = bookingWith(bookingId);
    const Restaurant *place = restaurant();
    // The booking may have gone from the list since its menu was built; then nothing is done.
    if (!booking || !place)
        return;
    // These two only open a link and change no booking, so they are dealt with before the right to
    // take bookings is asked for.
    if (action == u"notify" || action == u"call") {
        const QUrl link = action == u"call" ? QUrl("tel:" + booking->phone.value_or(QString())) : tableReadyLink(*booking, place->name, place->country);
        if (link.isEmpty())
            showToast(this, "This phone number is not complete.", ToastKind::Warning);
        else
            openOrSay(this, link, "No program for this is set up on this device.");
        return;
    }
    if (!may("bill", "take bookings"))
        return;
    // An arrival goes through end() as well, though it only moves the booking to Waiting. An
    // action that is neither "seat" nor a key here, such as "edit", has no effect.
    static const QHash<QString, BookingStatus> ends{{"arrived", BookingStatus::Waiting}, {"noshow", BookingStatus::NoShow}, {"cancel", BookingStatus::Cancelled}};
    if (action == u"seat")
        launch(seat(this, *booking));
    else if (ends.contains(action))
        launch(end(this, bookingId, ends[action]));
}

// Takes a copy of the booking, as the list may be replaced while the dialog is open. The
// repository and the restaurant id are fetched first because self may be null afterwards. Once a
// table is chosen the change is sent even if the page has closed; only the toast is then left out.
Task<> BookingsController::seat(QPointer<BookingsController> self, Booking booking)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    const auto table = co_await askTable(self, restaurantId, {.title = QStringLiteral("Seat %1 (%2)").arg(booking.name).arg(booking.party), .pick = PickTables::Free});
    if (!table)
        co_return;
    const QString told = co_await orders->change(restaurantId, seatBooking, booking.id, *table);
    if (self)
        showToast(self, told, ToastKind::Success);
}

Task<> BookingsController::end(QPointer<BookingsController> self, QString id, BookingStatus status)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString told = co_await orders->change(self->m_restaurantId, endBooking, id, status);
    if (self)
        showToast(self, told, ToastKind::Success);
}

void BookingForm::start()
{
    followMinutes();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_bookings, bookingsProvider(providers(), m_restaurantId));
    update();
}

// With an empty m_bookingId the draft starts from a default time. Otherwise the stored values are
// opened, and if the booking is no longer in the list, nothing is opened.
void BookingForm::update()
{
    if (m_bookingId.isEmpty()) {             // it may stay open overnight: until something is typed, it begins with the next hour
        // A m_newDay of 0 is passed on as no day at all, which leaves the date to
        // defaultBookingTime().
        const QDateTime at = defaultBookingTime(m_newDay > 0 ? std::optional(dayDate(m_newDay)) : std::nullopt, m_isWaitlist, providers().get<Clock>()->now());
        BookingDraft draft;
        draft.day = dayKey(at.date());
        draft.minutes = at.time().hour() * 60 + at.time().minute();
        open(draft);
    }
    const auto booking = std::ranges::find(*m_bookings, m_bookingId, &Booking::id);
    if (booking != m_bookings->end()) {
        // The stored booking decides here, over whatever setWaitlist() was given.
        m_isWaitlist = booking->waitlist;
        const QTime time = booking->time().time();
        open({.name = booking->name, .phone = booking->phone.value_or(QString()), .party = QString::number(booking->party), .day = dayKey(booking->time().date()),
              .minutes = time.hour() * 60 + time.minute(), .note = booking->note.value_or(QString()), .tableId = booking->tableId.value_or(QString()),
              .tableName = booking->tableName.value_or(QString())});
    }
    FormOf::update();
}

QString BookingForm::title() const
{
    if (m_isWaitlist)
        return m_bookingId.isEmpty() ? "Add to waitlist" : "Edit";
    return m_bookingId.isEmpty() ? "New booking" : "Edit booking";
}

QString BookingForm::saveLabel() const
{
    return !m_bookingId.isEmpty() ? "Save" : m_isWaitlist ? "Add" : "Book";
}

// Yesterday can still be picked. askDay() spells out the same range, from -1 to 365 days, so the
// two have to be changed together.
int BookingForm::firstDay() const
{
    return dayKey(providers().get<Clock>()->now().date().addDays(-1));
}

int BookingForm::lastDay() const
{
    return dayKey(providers().get<Clock>()->now().date().addDays(365));
}

QString BookingForm::when() const
{
    return m_draft.day > 0 ? QLocale(QLocale::English).toString(dayDate(m_draft.day), "ddd, d MMM") + ", " + timeOfDay(m_draft.minutes) : QString();
}

void BookingForm::pickTable()
{
    launch(hold(this));
}

// A dialog closed without an answer leaves the table as it was. An empty id is an answer too: it
// clears the name along with the id, so that no table is held.
Task<> BookingForm::hold(QPointer<BookingForm> self)
{
    const auto table = co_await askTable(self, self->m_restaurantId, {.title = "Hold a table", .noTable = "Any table"});
    if (!table || !self)
        co_return;
    self->m_draft.tableId = *table;
    self->m_draft.tableName = table->isEmpty() ? QString() : self->m_floor->nameOf(*table);
    self->update();
}

void BookingForm::pickDay()
{
    launch(askDay(this));
}

// Only reports the day. The draft keeps its old one until setTime() brings day and minutes
// together, so giving up halfway changes nothing.
Task<> BookingForm::askDay(QPointer<BookingForm> self)
{
    const QDate today = self->providers().get<Clock>()->now().date();
    const auto day = co_await askForDay(self, {.title = "When", .selected = dayDate(self->m_draft.day), .today = today, .first = today.addDays(-1), .last = today.addDays(365)});
    if (day && self)
        emit self->dayPicked(dayKey(*day));
}

void BookingForm::setTime(int day, int minutes)
{
    m_draft.day = day;
    m_draft.minutes = minutes;
    update();
}

BookingForm::Errors BookingForm::check() const
{
    Errors wrong;
    if (m_draft.name.trimmed().isEmpty())
        wrong << std::pair("name", "Enter the guest's name");
    // toInt() gives 0 for text that is no whole number or is too large, so "four" fails the lower
    // bound just as "0" does, and "501" fails the upper one.
    if (const int party = m_draft.party.trimmed().toInt(); party < 1 || party > 500)
        wrong << std::pair("party", "Party size is 1 to 500.");
    return wrong;
}

// Builds one edit for new and existing bookings alike. The view to return is worked out before the
// co_await, so the form itself is not needed once the change is made.
Task<QVariant> BookingForm::store(BookingDraft draft)
{
    const auto orders = providers().get<OrdersRepository>();
    // The draft knows whole minutes only: a booking at 19:05:42 opens as minute 1145 and would be
    // rebuilt as 19:05:00. An unchanged time therefore takes the stored stamp below.
    const bool isSameTime = !m_bookingId.isEmpty() && draft.day == m_opened.day && draft.minutes == m_opened.minutes;
    const auto booking = std::ranges::find(*m_bookings, m_bookingId, &Booking::id);
    BookingEdit edit{.id = m_bookingId, .name = draft.name, .phone = draft.phone, .note = draft.note, .party = draft.party.trimmed().toLongLong(),
                     .at = timeOn(draft.day, draft.minutes).toMSecsSinceEpoch(), .waitlist = m_isWaitlist};
    // A new waitlist entry is stamped with the moment of saving and not with the time in the
    // draft, so the wait counts from then.
    if (m_isWaitlist && m_bookingId.isEmpty())
        edit.at = providers().get<Clock>()->milliseconds();
    else if (isSameTime && booking != m_bookings->end())
        edit.at = booking->at;               // to the second
    // The table goes along only if it differs from the opened one; letting go of a held table
    // sends an empty id and name.
    if (draft.tableId != m_opened.tableId)
        edit.table = {draft.tableId, draft.tableName};
    // Calendar days from now: -1 and 0 lead to Today, 1 to Tomorrow, 2 and more to Later.
    const auto ahead = providers().get<Clock>()->now().date().daysTo(dayDate(draft.day));
    const BookingView place = m_isWaitlist ? BookingView::Waitlist : ahead > 1 ? BookingView::Later : ahead == 1 ? BookingView::Tomorrow : BookingView::Today;
    co_await orders->change(m_restaurantId, saveBooking, edit);
    co_return int(place);                    // the list goes there
}

TILLORA_QML_TYPE("Tillora.Pages", BookingsController)
TILLORA_QML_TYPE("Tillora.Pages", BookingForm)
#include "moc_bookings_controller.cpp"
