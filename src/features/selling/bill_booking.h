#pragma once
// What the commands on bills share. All of a command runs in one transaction: a number, the bill, its money and its stock
// are stored together, or nothing is.
#include "core/clock.h"
#include "features/account/account.h"
#include "features/billing/bill_content.h"
#include "features/billing/bill_math.h"
#include "features/inventory/stock_usage.h"
#include "features/kitchen/kitchen_status.h"

struct BillEntry;

// In which restaurant, by whom and when a command is carried out.
struct Desk {
    Desk(Restaurant restaurant, Actor actor, Clock clock);

    const QString &restaurantId() const { return restaurant.id; }

    Restaurant restaurant;
    Actor actor;
    Clock clock;
    QDateTime now;
    qint64 seconds, today;                   // the same moment as bills store it, and its business day
};

// Another page or device may have changed the bill since the screen showed it. Commands go on from what is stored now.
Bill currentBill(Tx &tx, const Desk &desk, const Bill &shown);
Bill standingBill(Tx &tx, const Desk &desk, const Bill &shown);   // throws ValidationException when it is cancelled,
Bill unpaidBill(Tx &tx, const Desk &desk, const Bill &shown);     // or also when it is settled
QString changedMeanwhile(const Bill &stored, const Bill &shown);  // in words; empty: it is as the screen shows it

// All that the content decides. Throws ValidationException when it can't become a bill. `stored`: the bill that it changes, whose rounding it keeps.
Bill draftBill(const Desk &desk, const Menu &menu, const BillContent &content, bool isPaidNow, const std::optional<Bill> &stored = {});

// Gives it a number of its own, or makes it the one that was stored earlier, which has taken its food from the stock.
void identify(Tx &tx, const Desk &desk, Bill &bill);
void identifyAs(Bill &bill, const Bill &stored, const Menu &menu);

// What left the shelf when, by the clock that all devices share. What isn't in there goes with the oldest; empty: it all leaves now.
using Served = std::map<qint64, StockUse>;
Served servedWith(const KotTimes &kots, const QList<BillLine> &lines, const Menu &menu, qint64 now);   // else now
qint64 stampOf(Tx &tx, const Desk &desk, qint64 seconds);                // a time that a bill tells, on the clock that all devices share

Bill paidHere(Tx &tx, const Desk &desk, Bill bill);              // this till's drawer has what it was paid with, if it is paid

// Stores the bill, its payments and what it takes from the stock, beyond `stockBefore`. Gives it as stored. So many of its payments, the
// first ones, are in the books already.
Bill bookBill(Tx &tx, const Desk &desk, const Bill &bill, const StockUse &stockBefore = {}, qsizetype bookedPayments = 0, const Served &served = {});

// Whether an edit that brings the bill to `total` asks how it is paid: when it is, or all of it came before, or more than it comes to now.
bool isPaidOn(const Bill &bill, const Payments &before, qint64 total);
qint64 leftToPay(const Bill &bill, const Payments &before);

// For the single entries that a command makes in the ledger and in the stock.
BillEntry entryOf(const Bill &bill, const char *what, const std::optional<QString> &goesWith = {});
void bookStock(Tx &tx, const Desk &desk, const StockDiff &change, BillEntry entry, const Served &served);

qint64 advanceFor(Tx &tx, const Desk &desk, const Bill &bill);   // what the customer holds with the restaurant
