/*
 * Fills a transaction with the demo restaurant, and finds its people again later. addDemo() adds
 * the owner first, since addRestaurant() takes the owner's id, then settings, menu, floor, rows
 * and shop goods, and the colleagues last. demoIn() collects the same ids from what is stored, by
 * the owner's phone and the colleagues' roles. Both leave riderId empty.
 */
#include "cloud/demo/demo.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/db/docs.h"
#include "features/account/document_kinds.h"
#include "features/data/customer.h"
#include "features/data/inventory_item.h"
#include "features/data/money_models.h"
#include "features/data/supplier.h"

namespace cloud {

static QString addColleague(Tx &tx, const QString &restaurantId, const char *name, const char *role)
{
    const QString id = addPerson(tx, {.id = {}, .fullName = name});
    addStaff(tx, restaurantId, id, role);
    return id;
}

// Takes whatever type has an id and toRow(), and asks nextSeq() anew for each record.
template <class Record>
static void addRows(Tx &tx, const QString &restaurantId, const QString &kind, const std::vector<Record> &records)
{
    for (const Record &record : records)
        putDoc(tx, restaurantId, kind, record.id, writeJson(record.toRow()), {.seq = nextSeq(tx, restaurantId)});
}

Demo addDemo(Tx &tx)
{
    const QString &restaurantId = demoRestaurantId;
    const QString owner = addPerson(tx, {.id = {}, .fullName = "Asha Kulkarni", .phone = demoPhone, .email = "asha@spiceroute.example"});
    addRestaurant(tx, owner, {.id = restaurantId, .name = "Spice Route", .country = "IN", .state = "27",
                              .agent = SalesAgent{.name = "Nikhil Joshi", .phone = "919000000100"}});
    changeSettings(tx, restaurantId, {{.id = "demo", .at = 0, .patch = demoSettings()}, {.id = "offers", .at = 0, .patch = demoOffers()}});
    putDoc(tx, restaurantId, "menu", "menu", writeJson(demoMenu()), {.v = 1});
    putDoc(tx, restaurantId, DocKind::floorPlan, "floor", writeJson(demoFloor()), {.seq = nextSeq(tx, restaurantId)});
    addRows(tx, restaurantId, "inv", demoStock());
    addRows(tx, restaurantId, "cus", demoCustomers());
    addRows(tx, restaurantId, "acc", demoAccounts());
    addRows(tx, restaurantId, "sup", demoSuppliers());
    addShopGoods(tx);
    // Braced initializers run from left to right, so the manager is added first, then the cashier,
    // then the captain.
    return {.restaurantId = restaurantId,
            .ownerId = owner,
            .managerId = addColleague(tx, restaurantId, "Rohan Deshmukh", "manager"),
            .cashierId = addColleague(tx, restaurantId, "Farah Shaikh", "cashier"),
            .captainId = addColleague(tx, restaurantId, "Vikram Patil", "captain")};
}

Demo demoIn(Tx &tx)
{
    // value() throws if nobody has the demo phone, so addDemo() must have run before.
    Demo demo{.restaurantId = demoRestaurantId, .ownerId = personWith(tx, SignIn::Phone, demoPhone).value()};
    // People without a place in this restaurant are skipped. If two share a role, the later one in
    // everybody() wins; a role that nobody has leaves its id empty.
    for (const OwnerUser &person : everybody(tx))
        if (const auto here = restaurantOf(tx, person.id, demoRestaurantId))
            for (const auto &[role, id] : {std::pair("manager", &demo.managerId), {"cashier", &demo.cashierId}, {"captain", &demo.captainId}})
                if (here->role == QLatin1String(role))
                    *id = person.id;
    return demo;
}

}
