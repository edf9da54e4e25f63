#pragma once
// The start of each business day, and the shifts in which billers take turns at a till. All devices of the restaurant see them.
#include "core/providers.h"
#include "features/day/day_close.h"
#include "features/day/day_settings.h"

struct Expense;

struct DayOpen {
    QString id;
    int day = 0;
    qint64 openedAt = 0;                     // milliseconds, as all times here
    qint64 opening = 0;                      // cash in the drawer
    QString note = {}, device = {};          // the device's install id
    std::optional<QString> byName = {};

    static std::optional<DayOpen> fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const DayOpen &) const = default;
};

struct Shift {
    QString id;
    QString billerKey, billerName;
    QString device, deviceName;              // the till
    std::optional<QString> series = {};      // the letter of its bills
    int day = 0;                             // on which it began
    qint64 startedAt = 0, opening = 0;
    std::optional<qint64> endedAt = {};      // nothing: it goes on
    std::optional<qint64> counted = {}, expected = {}, bills = {}, net = {};
    QString note = {}, next = {};            // next: who took over
    QStringList payouts = {};                // the expenses by which its till paid out tips
    qint64 beside = 0;                       // what moved in its drawer for changed bills that don't tell of it; below 0: it left

    static std::optional<Shift> fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const Shift &) const = default;
};

std::shared_ptr<Live<QList<DayOpen>>> dayOpensProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<QList<Shift>>> shiftsProvider(Providers &providers, const QString &restaurantId);

std::optional<DayOpen> openingOf(const QList<DayOpen> &opens, int day);             // two tills may have started it: the first
std::optional<Shift> openShiftOn(const QList<Shift> &shifts, const QString &device);   // begun today or days ago
std::optional<Shift> lastEndedOn(const QList<Shift> &shifts, const QString &device);
QList<Shift> shiftsOfDay(const QList<Shift> &shifts, int day);                      // with older ones that still go on; after a week their till is lost

// Those with the sales so far of the ones that go on.
QList<Shift> shiftsWithSales(Tx &tx, const QString &restaurantId, int day);

// What a till needs before it makes a new bill.
enum class BillingBlock { None, StartDay, StartShift };
struct TillState {
    int today = 0;
    std::optional<DayOpen> opening = {};
    std::optional<Shift> shift = {};         // that goes on here
    std::optional<qint64> drawer = {};       // what the last shift left here today, or else the day began with
    qint64 countedAt = 0;                    // when
    QString device = {};

    BillingBlock block(const DaySettings &settings) const;
};
TillState tillState(Tx &tx, const Restaurant &restaurant);

// Each joins the caller's transaction. Run them by OrdersRepository::change.
QString startDay(Tx &tx, const QString &restaurantId, int day, qint64 opening, const QString &note, const Actor &actor);
Shift startShift(Tx &tx, const QString &restaurantId, int day, const Biller &biller, qint64 opening);
Shift endShift(Tx &tx, const QString &restaurantId, Shift shift);
Shift nextBiller(Tx &tx, const QString &restaurantId, Shift ended, const QString &next);
QString payOutTips(Tx &tx, const QString &restaurantId, const Expense &payout);   // from the drawer of this till, if it is cash

// Changed bills don't tell all that they move in the drawer of this till: cash that a rider had brought there may go back, and a tip may
// turn out to have been given in another way.
void giveBackForRider(Tx &tx, const QString &restaurantId, qint64 paise);
void moveTip(Tx &tx, const QString &restaurantId, const Bill &before, const Bill &after);

// The bills that were paid or saved at this till in the shift, whatever their day.
struct ShiftFigures {
    SalesSummary sales;
    qint64 cash = 0;                         // paid with, tips included
    qint64 tipsPaidOut = 0;                  // of the drawer
    qint64 changedBills = 0;                 // on those edited or cancelled in the shift, beside that; below 0: given back

    QString changedLabel() const { return changedBills < 0 ? QStringLiteral("Given back on changed bills") : QStringLiteral("Paid on changed bills"); }
    qint64 expectedAfter(qint64 opening) const { return opening + cash - tipsPaidOut + changedBills; }
    bool operator==(const ShiftFigures &) const = default;
};
ShiftFigures shiftFigures(Tx &tx, const QString &restaurantId, const Shift &shift);

// With what has come in since the drawer was counted: guests pay printed bills while nobody is on shift, too.
std::optional<qint64> drawerNow(Tx &tx, const Restaurant &restaurant);
// Whether no other till has taken cash on that day. Else nobody knows from which drawer a supplier was paid, say.
bool isOnlyDrawer(Tx &tx, const QString &restaurantId, int day);
// As far as this device can tell without the account: what bills have brought, less what was spent, and what it has moved otherwise and
// not told yet. Below 0: it went out. `stamp` is by the clock that all devices share.
qint64 estimatedCashSince(Tx &tx, const QString &restaurantId, qint64 stamp);

void shiftReport(EscPos &slip, const QString &restaurantName, const Shift &shift, const ShiftFigures &figures, const AccountNames &nameOf);
