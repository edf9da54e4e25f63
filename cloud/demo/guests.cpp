/*
 * Plays guests by chance on top of what the restaurant has stored. Orders from tables and for
 * delivery share their helpers: simpleDishes() finds what can be ordered without questions, and
 * someOf() makes lines from it. An action that finds no table, dish or bill to work with does
 * nothing. payOnline() is spread over several calls: one begins a payment, and later ones fail,
 * confirm or apply it.
 */
#include "cloud/demo/guests.h"
#include "cloud/store/guests.h"
#include "cloud/store/online_payments.h"
#include "core/ids.h"
#include "features/billing/bill_math.h"
#include "features/billing/cart.h"
#include "features/billing/pay_links.h"
#include "features/delivery/delivery_charge.h"
#include "features/menu/menu_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include <QUuid>

namespace cloud {

namespace {

// The list mustn't be empty, for at() would have no element to give; callers check this first. The
// result refers into the list, which has to outlive it.
template <class List>
const auto &oneOf(const List &list, QRandomGenerator &chance)
{
    return list.at(chance.bounded(int(list.size())));
}

QString someTable(Tx &tx, const QString &restaurantId, bool withGuests, QRandomGenerator &chance)
{
    const Board running = storedBoard(tx, restaurantId, DocKind::tableOrder), floor = storedBoard(tx, restaurantId, DocKind::floorPlan);
    QStringList tables;
    // Keeps the tables where having a running order agrees with withGuests.
    for (const DiningTable &table : Floor::fromJson(groupAt(floor, "floor")).tables)
        if (running.contains(table.id.toStdString()) == withGuests && !table.outOfService)
            tables << table.id;
    return tables.isEmpty() ? QString() : oneOf(tables, chance);
}

QList<Dish> simpleDishes(Tx &tx, const QString &restaurantId)
{
    const auto stored = getDoc(tx, restaurantId, "menu", "menu");
    QList<Dish> dishes = Menu::fromJson(parseJsonObject(stored ? stored->data : std::string())).dishes.all();
    // Lines from someOf() carry no choices, so dishes that prompt for one are taken out, as are
    // inactive ones.
    dishes.removeIf([](const Dish &dish) { return !dish.active || promptFor(dish) != DishPrompt::None; });
    return dishes;
}

QList<BillLine> someOf(const QList<Dish> &dishes, QRandomGenerator &chance)
{
    QList<BillLine> lines;
    // One portion of the first dish and two of the second; both draws may hit the same dish.
    for (int i = 0; i < 2; ++i) {
        const Dish &dish = oneOf(dishes, chance);
        lines << BillLine{.id = ShortIds::create(), .dishId = dish.id, .name = dish.name, .qty = double(1 + i), .price = dish.price, .taxRate = 5};
    }
    return lines;
}

QString newId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

const QStringList names{"Priya", "Arjun", "Meera", "Kabir", "Ananya"};

}

void orderFromTable(Tx &tx, const QString &restaurantId, QRandomGenerator &chance)
{
    // An even chance between a table with an order running and one without.
    const QString table = someTable(tx, restaurantId, chance.bounded(2) == 0, chance);
    const QList<Dish> dishes = simpleDishes(tx, restaurantId);
    if (table.isEmpty() || dishes.isEmpty())
        return;
    // Three of the five are blank, so on average two orders in five carry a note.
    static const QStringList notes{"", "Less spicy, please", "", "Water without ice", ""};
    QrOrder order{.id = newId(), .tableId = table, .at = tx.clock().seconds(), .phone = "9845012345", .lines = someOf(dishes, chance)};
    order.name = oneOf(names, chance);
    if (const QString note = oneOf(notes, chance); !note.isEmpty())
        order.note = note;
    addGuestOrder(tx, restaurantId, order);
}

void callWaiter(Tx &tx, const QString &restaurantId, QRandomGenerator &chance)
{
    if (const QString table = someTable(tx, restaurantId, true, chance); !table.isEmpty())
        callWaiterTo(tx, restaurantId, table);
}

void orderDelivery(Tx &tx, const Restaurant &restaurant, QRandomGenerator &chance)
{
    const DeliverySettings settings = DeliverySettings::of(restaurant);
    const QList<Dish> dishes = simpleDishes(tx, restaurant.id);
    if (!settings.webOn || !settings.webReady() || dishes.isEmpty())
        return;
    const int flat = chance.bounded(100, 900);
    // bounded(200) gives 0 to 199, so the shift runs from -0.01 to 0.0099 degrees.
    const auto nearby = [&chance](double degrees) { return degrees + (chance.bounded(200) - 100) / 10'000.0; };
    WebDeliveryOrder order{.id = newId(), .createdAt = tx.clock().seconds(), .name = oneOf(names, chance), .phone = "9845012345",
                           .address = QStringLiteral("Flat %1, Koregaon Park, Pune").arg(flat), .pin = {nearby(settings.pin->lat), nearby(settings.pin->lng)},
                           .lines = someOf(dishes, chance), .pay = DeliveryDraft::defaultPay(settings)};
    if (priceWebOrder(order, restaurant, tx.clock()).fee)
        addWebOrder(tx, restaurant.id, order, ShortIds::create(12));
}

void payOnline(Tx &tx, const Restaurant &restaurant, QRandomGenerator &chance)
{
    for (const Json &value : onlinePays(tx, restaurant.id, {}, 5)) {
        const JsonObject &begun = value.as_object();
        const QString id = needText(begun, "id"), state = needText(begun, "st");
        const bool isStarted = state == u"created";
        const auto bill = storedBill(tx, restaurant.id, needText(begun, "bill"));
        // A payment whose bill is gone or no longer unpaid fails for certain; of the others one in
        // six does.
        if (isStarted && (!bill || bill->status != BillStatus::Unpaid || chance.bounded(6) == 0)) {
            failOnlinePay(tx, restaurant.id, id, "The guest did not finish it");
            continue;
        }
        if (isStarted)
            confirmOnlinePay(tx, restaurant.id, id, "UPI");
        // state was read before confirmOnlinePay(), so isStarted is what lets a fresh confirmation
        // through. Three in four of those are applied at once; the rest are left to a later call
        // that finds them paid.
        if (state == u"paid" || (isStarted && chance.bounded(4) > 0))
            applyOnlinePay(tx, restaurant, id);
    }
    const auto gateway = gatewayOf(tx, restaurant.id);
    const OnlinePaySettings settings = OnlinePaySettings::of(restaurant);
    // Read after the loop, so that it follows the payments applied there. What is begun below
    // waits for the next call.
    const QList<Bill> unpaid = billsToPay(tx, restaurant.id);
    if (gateway && (settings.qr || settings.bq) && !unpaid.isEmpty())
        beginOnlinePay(tx, restaurant.id, *gateway, oneOf(unpaid, chance), settings.qr ? "t" : "b");
}

}
