#include "cloud/demo/guests.h"
#include "cloud/store/changed_docs.h"
#include "core/clock.h"
#include "core/ids.h"
#include "features/billing/cart.h"
#include "features/menu/menu_models.h"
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

}
