#include "cloud/demo/guests.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/online_payments.h"
#include "core/clock.h"
#include "core/ids.h"
#include "features/billing/cart.h"
#include "features/billing/pay_links.h"
#include "features/menu/menu_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include <QUuid>

namespace cloud {

namespace {

template <class List>
const auto &oneOf(const List &list, QRandomGenerator &chance)
{
    return list.at(chance.bounded(int(list.size())));
}

QString someTable(Tx &tx, const QString &restaurantId, bool withGuests, QRandomGenerator &chance)
{
    const Board running = storedBoard(tx, restaurantId, "run"), floor = storedBoard(tx, restaurantId, "floor");
    QStringList tables;
    for (const DiningTable &table : Floor::fromJson(groupAt(floor, "floor")).tables)
        if (running.contains(table.id.toStdString()) == withGuests && !table.outOfService)
            tables << table.id;
    return tables.isEmpty() ? QString() : oneOf(tables, chance);
}

}

void orderFromTable(Tx &tx, const QString &restaurantId, const Clock &clock, QRandomGenerator &chance)
{
    const auto stored = getDoc(tx, restaurantId, "menu", "menu");
    const Menu menu = Menu::fromJson(parseJsonObject(stored ? stored->data : std::string()));
    const QString table = someTable(tx, restaurantId, chance.bounded(2) == 0, chance);
    QList<Dish> dishes = menu.dishes.all();
    dishes.removeIf([](const Dish &dish) { return !dish.active || promptFor(dish) != DishPrompt::None; });
    if (table.isEmpty() || dishes.isEmpty())
        return;
    JsonArray lines;
    for (int i = 0; i < 2; ++i) {
        const Dish &dish = oneOf(dishes, chance);
        const BillLine line{.id = ShortIds::create(), .dishId = dish.id, .name = dish.name, .qty = double(1 + i), .price = dish.price, .taxRate = 5};
        lines.push_back(line.toJson());
    }
    static const QStringList names{"Priya", "Arjun", "Meera", "Kabir", "Ananya"}, notes{"", "Less spicy, please", "", "Water without ice", ""};
    JsonObject order{{"t", jsonText(table)}, {"at", clock.seconds()}, {"n", jsonText(oneOf(names, chance))}, {"ph", "9845012345"}, {"i", std::move(lines)}};
    if (const QString note = oneOf(notes, chance); !note.isEmpty())
        order["nt"] = jsonText(note);
    storeBoardDoc(tx, restaurantId, "qr", QUuid::createUuid().toString(QUuid::WithoutBraces), order);
}

void callWaiter(Tx &tx, const QString &restaurantId, const Clock &clock, QRandomGenerator &chance)
{
    if (const QString table = someTable(tx, restaurantId, true, chance); !table.isEmpty())
        storeBoardDoc(tx, restaurantId, "call", table, JsonObject{{"at", clock.seconds()}});
}

void payOnline(Tx &tx, const Restaurant &restaurant, const Clock &clock, QRandomGenerator &chance)
{
    for (const Json &value : onlinePays(tx, restaurant.id, {}, 5)) {
        const JsonObject &begun = value.as_object();
        const QString id = needText(begun, "id"), state = needText(begun, "st");
        const bool isStarted = state == u"created";
        const auto bill = storedBill(tx, restaurant.id, needText(begun, "bill"));
        if (isStarted && (!bill || bill->status != BillStatus::Unpaid || chance.bounded(6) == 0)) {
            failOnlinePay(tx, restaurant.id, id, "The guest did not finish it");
            continue;
        }
        if (isStarted)
            confirmOnlinePay(tx, clock, restaurant.id, id, "UPI");
        if (state == u"paid" || (isStarted && chance.bounded(4) > 0))
            applyOnlinePay(tx, clock, restaurant, id);
    }
    const auto gateway = gatewayOf(tx, restaurant.id);
    const OnlinePaySettings settings = OnlinePaySettings::of(restaurant);
    const QList<Bill> unpaid = billsToPay(tx, restaurant.id);
    if (gateway && (settings.qr || settings.bq) && !unpaid.isEmpty())
        beginOnlinePay(tx, clock, restaurant.id, *gateway, oneOf(unpaid, chance), settings.qr ? "t" : "b");
}

}
