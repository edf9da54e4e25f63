#pragma once
// Changes of bills and boards that tills send. They may arrive twice, and after others made later.
#include "cloud/store/store.h"
#include "features/account/account.h"
#include "features/staff/actor.h"

struct Customer;
struct Delivery;
struct LatLng;

namespace cloud {

struct Colleague {
    Restaurant restaurant;           // with their rights in it
    Actor actor;
    QString session;                 // of the device that they work on
    std::optional<Actor> sentFor = {};   // whose device had no internet; the log goes on by who sends it

    const Actor &doer() const { return sentFor ? *sentFor : actor; }
};

// Throws an ApiException that says why it can't be; nothing is changed then.
void takeOrderChange(Tx &tx, const Colleague &sender, const JsonObject &change);
bool isOrderChangeKnown(Tx &tx, const QString &restaurantId, const QString &changeId);

// Each file takes those of some boards.
void takeBillChange(Tx &tx, const Colleague &sender, const JsonObject &change);
void takeDeliveryChange(Tx &tx, const Colleague &sender, const JsonObject &change);
void followKitchen(Tx &tx, const QString &restaurantId, const QString &billId, qint64 seconds);   // since when a delivery is ready: once its last dish is
void takeTableChange(Tx &tx, const Colleague &sender, const JsonObject &change);
void takeGuestOrder(Tx &tx, const Colleague &sender, const JsonObject &change);    // accepted or rejected
void takeWebOrder(Tx &tx, const Colleague &sender, const JsonObject &change);      // the same for deliveries

// Who has it, or had it: they may be at the door before they hear that it is another's.
bool wasGiven(const JsonObject &delivery, const QString &personId);

void followCustomer(Tx &tx, const QString &restaurantId, const Customer &before, const Customer &after);     // what of theirs is still to be brought
void customerIsAt(Tx &tx, const QString &restaurantId, const QString &customerId, const LatLng &place);      // for whoever is on the way to them
void customerPaid(Tx &tx, const QString &restaurantId, const QString &deliveryId, qint64 at);   // as they say, in seconds

// Off duty for good: what they had to bring is for others.
void riderLeaves(Tx &tx, const QString &restaurantId, const QString &personId);

// Whether an entry of money is just what this person took at the door of a delivery that they have, or had.
bool isDoorPay(Tx &tx, const QString &restaurantId, const QString &personId, const JsonObject &entry);

std::vector<Delivery> deliveriesOnTheWay(Tx &tx, const QString &restaurantId);      // those with a place on the map, as they were picked up

// Replaces a stored bill, with all that follows from it elsewhere.
void changeBill(Tx &tx, const QString &restaurantId, const QString &billId, const JsonObject &data);

}
