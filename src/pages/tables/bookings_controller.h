/*
 * Gives QML a list of bookings with its actions, and a form for one booking. BookingsController
 * keeps the chosen view and derives m_shown and m_rows from the followed bookings, with a single
 * changed signal for what depends on them. BookingForm edits a BookingDraft through FormOf, where
 * m_draft is the current state and m_opened the one it is compared with on saving. The two meet in
 * plain numbers: the list's newDay is a day key of the kind the form takes, and a saved form
 * yields the number of a view.
 */
#pragma once
// Guests who are expected, those who wait for a table, and the form in which they are written down.
#include "core/widgets/row_list.h"
#include "features/tables/bookings.h"
#include "features/tables/floor.h"
#include "pages/forms/record_form.h"
#include "pages/widgets/calendar.h"
#include <QtQml/qqmlregistration.h>

// One line of the list with its texts already worded by rowOf(), so it has to be built anew when
// the clock or the booking moves on.
struct BookingRow {
    Q_GADGET
    Q_PROPERTY(QString bookingId MEMBER id FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)                             // "Priya · 4"
    Q_PROPERTY(QString time MEMBER time FINAL)                               // "7:05 PM", or how long they have waited: "12m"
    Q_PROPERTY(QString day MEMBER day FINAL)                                 // "Today", "waiting"
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)                             // the parts of the detail, for columns
    Q_PROPERTY(QString table MEMBER table FINAL)                             // "Table T4"
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString status MEMBER status FINAL)
    Q_PROPERTY(int tone MEMBER tone FINAL)
    Q_PROPERTY(bool late MEMBER late FINAL)
    Q_PROPERTY(bool active MEMBER active FINAL)
public:
    QString id, title, time, day, detail, phone, table, note, status;
    // A Tint::Kind kept as a plain number.
    int tone = 0;
    bool late = false, active = false;
    // The booking id names the row. The equality below compares every field, so a wait going from
    // "12m" to "13m" is enough to make two rows differ.
    const QString &key() const { return id; }
    bool operator==(const BookingRow &) const = default;
};

class BookingsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int view READ view WRITE setView NOTIFY changed FINAL)
    Q_PROPERTY(QVariant views READ views NOTIFY changed FINAL)               // {value, text}
    Q_PROPERTY(bool waitlist READ isWaitlist NOTIFY changed FINAL)
    Q_PROPERTY(int newDay READ newDay NOTIFY changed FINAL)                  // on which a new booking is; 0: today
    Q_PROPERTY(QString expected READ expected NOTIFY changed FINAL)          // "14 guests expected"
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
    Q_PROPERTY(QString addLabel READ addLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyTitle READ emptyTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyText READ emptyText NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    int view() const { return int(m_view); }
    void setView(int view);
    QVariantList views() const;
    bool isWaitlist() const { return m_view == BookingView::Waitlist; }
    // Only Tomorrow stands for one particular day ahead. Later covers many, so it gives 0 just as
    // Today does.
    int newDay() const { return m_view == BookingView::Tomorrow ? dayKey(m_shown.day) : 0; }
    QString expected() const;
    // The same right that run() asks for before it changes a booking.
    bool canAdd() const { return can("bill"); }
    QString addLabel() const { return isWaitlist() ? "Add to waitlist" : "New booking"; }
    QString emptyTitle() const { return isWaitlist() ? "No one is waiting" : "No bookings"; }
    QString emptyText() const;
    QAbstractItemModel *rows() { return &m_rows; }

    Q_INVOKABLE QVariantList actionsFor(const QString &bookingId) const;     // {value, text, icon, danger}
    Q_INVOKABLE QString headOf(const QString &bookingId) const;              // "Priya · 4 guests"
    Q_INVOKABLE QString noteOf(const QString &bookingId) const;
    Q_INVOKABLE void run(const QString &action, const QString &bookingId);   // "edit" is for the page

protected:
    void start() override;
    void update() override;

private:
    // These are static and hold a guarded pointer because the page may close while they wait; a
    // member coroutine would be left with a dangling this.
    static Task<> seat(QPointer<BookingsController> self, Booking booking);
    static Task<> end(QPointer<BookingsController> self, QString id, BookingStatus status);
    const Booking *bookingWith(const QString &id) const;
    BookingRow rowOf(const Booking &booking, const QDateTime &now) const;

    // m_isTouch is read once in start(); rowOf() uses it to decide whether the detail needs a
    // date.
    bool m_isOpen = false, m_isTouch = false;
    BookingView m_view = BookingView::Today;
    Shown<QList<Booking>> m_bookings;
    // Result of the last update(). The counts, the guests expected and newDay() are read from it,
    // so they match the rows shown.
    ShownBookings m_shown;
    RowList<BookingRow> m_rows;
};

// The party is kept as text, just as typed, and is turned into a number only in check() and
// store().
struct BookingDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString party MEMBER party FINAL)
    Q_PROPERTY(int day MEMBER day FINAL)
    Q_PROPERTY(int minutes MEMBER minutes FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString tableId MEMBER tableId FINAL)
    Q_PROPERTY(QString tableName MEMBER tableName FINAL)
public:
    QString name, phone, party = QStringLiteral("2");
    // The day is a dayKey() number, with 0 for none; the minutes run from midnight, so 8 PM is
    // 1200.
    int day = 0, minutes = 0;
    // The table's name is kept beside its id because store() sends both. An empty id means that no
    // table is held.
    QString note, tableId, tableName;
    bool operator==(const BookingDraft &) const = default;
};

class BookingForm : public FormOf<BookingDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString bookingId MEMBER m_bookingId FINAL)                   // empty: a new one
    Q_PROPERTY(bool waitlist READ isWaitlist WRITE setWaitlist NOTIFY changed FINAL)
    Q_PROPERTY(int newDay MEMBER m_newDay FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
    Q_PROPERTY(int firstDay READ firstDay CONSTANT FINAL)                    // that can be picked
    Q_PROPERTY(int lastDay READ lastDay CONSTANT FINAL)
    Q_PROPERTY(QString when READ when NOTIFY changed FINAL)                  // "Sat, 2 Jan, 8:00 PM"
public:
    using FormOf::FormOf;
    bool isWaitlist() const { return m_isWaitlist; }
    // Matters for a new entry only: when a booking is edited, update() puts the stored kind in its
    // place.
    void setWaitlist(bool waits) { m_isWaitlist = waits; }
    QString title() const;
    QString saveLabel() const;
    int firstDay() const;
    int lastDay() const;
    QString when() const;
    Q_INVOKABLE void pickTable();
    Q_INVOKABLE void pickDay();                                              // dayPicked() follows, and the page asks for the time
    // Takes both parts at once, so the draft never holds a new day with the old time.
    Q_INVOKABLE void setTime(int day, int minutes);

signals:
    void dayPicked(int day);

protected:
    void start() override;
    void update() override;
    bool maySave() override { return may("bill", "take bookings"); }
    Errors check() const override;
    // The result is a BookingView as a number, which the list's setView() can take.
    Task<QVariant> store(BookingDraft draft) override;

private:
    static Task<> hold(QPointer<BookingForm> self);
    static Task<> askDay(QPointer<BookingForm> self);

    QString m_bookingId;
    bool m_isWaitlist = false;
    // A day key, used only while m_bookingId is empty.
    int m_newDay = 0;
    Shown<QList<Booking>> m_bookings;
    Shown<Floor> m_floor;
};
