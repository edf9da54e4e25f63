#pragma once
// Saving a bill, taking its payment, changing it and cancelling it. Each is one transaction, and throws ValidationException
// with the sentence to show when it can't be done; nothing is stored then.
#include "features/selling/bill_booking.h"
#include "features/delivery/delivery.h"
#include "features/tables/run_order.h"

using DeliveryOfBill = std::function<Delivery(const Bill &)>;   // made of the saved bill; runs within the transaction

struct SaveOptions {
    bool takesKot = false;                   // the kitchen gets a ticket
    bool payLater = false;                   // printed now
    std::optional<Bill> reuse = {};          // the unpaid bill that this completes
    DeliveryOfBill delivery = {};
    std::function<void(Tx &, const Bill &)> alongside = {};   // what else is stored with it
    KotTimes kots = {};                      // that the kitchen got before
};
Bill saveBill(Tx &tx, const Desk &desk, const Menu &menu, BillContent content, const SaveOptions &options = {});

struct Settlement {
    Payments payments = {};
    std::optional<qint64> cashReceived = {};
    std::optional<BillTip> tip = {};
    QList<HeldItems> dropped = {};           // of the table: what was saved for later and nobody wants any more
};
Bill settleBill(Tx &tx, const Desk &desk, const Bill &shown, const Settlement &settlement);   // and frees its table

// The content replaces that of the bill; money and stock follow. A payment below 0 was given back in another way than it came in. Gives the
// bill as it is when nothing changes. `tellsKitchen`: it makes what was added, which gets a KOT; else that counts as served.
Bill editBill(Tx &tx, const Desk &desk, const Menu &menu, const Bill &shown, BillContent content, bool tellsKitchen = false,
              const DeliveryOfBill &delivery = {});   // `delivery`: for one that our riders are to bring by now

// `approval`: by a manager, for those who may not cancel bills. Gives what goes back, and from which account.
Payments cancelBill(Tx &tx, const Desk &desk, const Bill &shown, const std::optional<QString> &approval, const QString &reason);
Payments givenBackFor(Tx &tx, const Desk &desk, const Bill &bill);        // to its guest, once it is cancelled

// Who may not give discounts keeps those that somebody else has given: on the bill as it was, or on a saved cart.
void checkDiscounts(Tx &tx, const Desk &desk, const Bill &bill, const QList<BillAdjust> &given);

// Money that came in before the rider left.
void recordPrepaid(Tx &tx, const Desk &desk, const Bill &bill, const Payment &payment);
