/*
 * Plays a month of business on a till of its own and passes the results to the account. The plans
 * called by addMonth only file events by time; Month::live then runs them in order and sets the
 * clock to each. Work is done in a store in memory that starts as a copy of the account's
 * documents. tellAccount sends what the till has queued to the account and fetches back the orders
 * and balances that changed there.
 */
#include "cloud/demo/month/month.h"
#include "cloud/demo/guests.h"
#include "cloud/store/approvals.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/data_operations.h"
#include "cloud/store/join_codes.h"
#include "cloud/store/numbers.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/sites.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "core/db/schema.h"
#include "features/data/customer.h"
#include "features/data/inventory_item.h"
#include "features/data/operations.h"
#include "features/orders/number_issuing.h"
#include <QRandomGenerator>

namespace cloud {

namespace {

// The loop in addMonth counts from 30 down to 0, which makes 31 days with today.
constexpr int days = 30;

QString addRider(Tx &account, const QString &restaurantId)
{
    const QString id = addPerson(account, {.id = {}, .fullName = "Sagar Kamble"});
    addStaff(account, restaurantId, id, "delivery");
    return id;
}

}

void addMonth(Tx &account, const Demo &demo)
{
    addShopOrders(account, demo.ownerId);
    changeSettings(account, demo.restaurantId, {{.id = "month", .at = 1, .patch = monthSettings()}});
    setPin(account, demo.managerId, demoPin);
    addInvite(account, {.restaurantId = demo.restaurantId, .name = "Om Prakash", .role = "captain"});
    // The rider must be on the staff before Month is built, since its constructor looks him up.
    // The same goes for the settings changed above.
    Demo staffed = demo;
    staffed.riderId = addRider(account, demo.restaurantId);
    Month month(account, staffed);
    openBooks(month, month.today.addDays(-days));
    takeOldAccounts(month, month.today.addDays(-days));
    openOwnAccounts(month, month.today.addDays(-days));
    oweFromBefore(month);
    for (int ago = days; ago >= 0; --ago) {
        const QDate day = month.today.addDays(-ago);
        // Nothing is sold or paid here yet. The plans draw from the same chance, so another order
        // in this list gives another month.
        for (const auto plan : {sellAtCounter, serveTables, keepStock, paySuppliers, spendMoney, settleDues, useOwnAccounts, takeBookings, closeDay})
            plan(month, day);
    }
    fillCounter(month);
    fillTables(month);
    // Must come after the last plan that files events, and before the steps below that need the
    // bills it makes.
    month.live();
    beginToPayOnline(month);
    orderFromHome(month);
    // A fixed seed, so these draws repeat from one demo to the next.
    QRandomGenerator chance(7);
    claimSite(account, demo.restaurantId, "spiceroute");
    addRatings(account, demo.restaurantId);
    orderFromTable(account, demo.restaurantId, chance);
    callWaiter(account, demo.restaurantId, chance);
    earnByReferrals(account, demo.ownerId);
}

// Keeps the first demoRegulars customers, so the list must have at least that many.
// takeOldAccounts turns to the rest.
static std::vector<Customer> regulars()
{
    std::vector<Customer> customers = demoCustomers();
    customers.erase(customers.begin() + demoRegulars, customers.end());
    return customers;
}

// Today is the business day, so shortly after midnight it can still be yesterday's date.
Month::Month(Tx &account, const Demo &demo)
    : present(account.clock().seconds()), today(dayDate(businessDay(account.clock().now(), restaurantOf(account, demo.ownerId, demo.restaurantId)->dayStartMinutes()))),
      owner(personOf(account, demo.restaurantId, demo.ownerId)), manager(personOf(account, demo.restaurantId, demo.managerId)),
      cashier(personOf(account, demo.restaurantId, demo.cashierId)), captain(personOf(account, demo.restaurantId, demo.captainId)),
      rider(personOf(account, demo.restaurantId, demo.riderId)),
      menu(Menu::fromJson(storedMenu(account, demo.restaurantId))), customers(regulars()), freeTables(Floor::fromJson(demoFloor()).tables.all()),
      m_account(account.at(m_clock)), m_restaurantId(demo.restaurantId), m_store(":memory:", SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE)
{
    prepareSchema(m_store, 1);
    m_store.exec("BEGIN");                   // and never ends: nothing of this till is kept
    // Version and sequence number are kept, so the copies match what the account has.
    for (const QString &kind : QStringList{"menu", DocKind::floorPlan, "inv", "cus", "acc", "sup"})
        for (const DocRow &doc : docsOfKind(account, m_restaurantId, kind))
            putDoc(m_tx, m_restaurantId, doc.kind, doc.docId, doc.data, {.v = doc.v, .seq = doc.seq});
    // The copies are up to date to this point, so tellAccount asks only for what is newer.
    m_heard = newestSeq(account, m_restaurantId);
    const Series series = seriesOf(account, m_restaurantId, "month");
    // The till numbers its bills in a series from the account and goes on after the last number
    // used.
    takeSeries(m_tx, m_restaurantId, series.letter, series.last);
}

// Throws if the person has no place in the restaurant; a missing name becomes an empty one.
Month::Person Month::personOf(Tx &account, const QString &restaurantId, const QString &id)
{
    return {.actor = {id, personById(account, id).fullName.value_or(QString())}, .restaurant = restaurantOf(account, id, restaurantId).value()};
}

// Hours past 23 run into the next date: 24 and 40 give 00:40 of the following day.
qint64 Month::timeOn(QDate day, int hour, int minute)
{
    return day.startOfDay().toSecsSinceEpoch() + 3600 * hour + 60 * minute;
}

// Looks a category up in the menu once and keeps the list. One without dishes is looked up again
// at each call.
const QList<Dish> &Month::dishesIn(const QString &categoryId)
{
    QList<Dish> &dishes = m_dishes[categoryId];
    if (dishes.isEmpty())
        dishes = menu.dishesIn(categoryId);
    return dishes;
}

void Month::at(qint64 time, std::function<void()> event)
{
    m_events.emplace(time, std::move(event));
}

void Month::live()
{
    // The first event is looked for anew each time, because an event may file others while it
    // runs. It is taken out before it is called. What lies beyond the present stays undone, such
    // as a delivery still on the road.
    while (!m_events.empty() && m_events.begin()->first <= present) {
        const auto next = m_events.extract(m_events.begin());
        m_now = next.key();
        next.mapped()();
    }
}

void Month::tellAccount(const Person &person)
{
    const Colleague colleague{.restaurant = person.restaurant, .actor = person.actor, .session = "month"};
    const Sender sender{m_restaurantId, person.actor.name, m_now * 1000};
    QStringList told;
    // Orders go to the account as changes that carry their outbox id; stock and money go as
    // operations.
    for (const OutboxRow &row : pendingChangesOf(m_tx, m_restaurantId, {"order", "stock", "money"})) {
        told << row.id;
        if (row.kind != u"order") {
            takeOperation(m_account, sender, row.kind, operationIn(row));
            continue;
        }
        JsonObject change = parseJsonObject(row.data);
        change["id"] = jsonText(row.id);
        takeOrderChange(m_account, colleague, change);
    }
    // Taken out once all are handed over, or the next call would send them again.
    removeFromOutbox(m_tx, told);
    // Must come before the loop over the orders, which moves m_heard on; accounts changed in
    // between would be missed.
    for (const DocRow &doc : docsSince(m_account, m_restaurantId, "acc", m_heard, -1))
        putDoc(m_tx, m_restaurantId, doc.kind, doc.docId, doc.data, {.seq = doc.seq});
    for (const DocRow &doc : ordersSince(m_account, m_restaurantId, m_heard, -1)) {
        m_heard = doc.seq;
        // The text "null" stands for a document that was deleted.
        if (doc.data == "null")
            deleteDoc(m_tx, m_restaurantId, doc.kind, doc.docId);
        else
            putDoc(m_tx, m_restaurantId, doc.kind, doc.docId, doc.data, {.v = doc.v, .seq = doc.seq, .day = doc.day});
    }
}

}
