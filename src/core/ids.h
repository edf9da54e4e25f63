#pragma once
// Ids of records that are made on this device, without asking the server. Whoever needs a unique one checks it.
#include "core/clock.h"
#include <QRandomGenerator>
#include <QString>
#include <optional>

// The same for the same act on every device, such as "received:" and a purchase: whatever is made twice by it counts once.
QString idOf(const QString &act);

// Restaurants and the like: the year in India and eight characters, such as "26K3M9XQ7T".
namespace Ids {
int year(const Clock &clock = {});
QString create(const Clock &clock = {}, QRandomGenerator &random = *QRandomGenerator::system());
}

// Accounts, lines and other things within a restaurant.
namespace ShortIds {
QString create(int length = 6, QRandomGenerator &random = *QRandomGenerator::system());

// One that is not taken: createUnused([&](const QString &id) { return menu.dishes.contains(id); }).
template <class IsTaken>
QString createUnused(IsTaken isTaken, int length = 6)
{
    QString id;
    do
        id = create(length);
    while (isTaken(id));
    return id;
}
}

// Which of their characters somebody meant who typed this one: o is 0, and I and l are 1. Nothing for any other.
std::optional<QChar> idCharacter(QChar typed);
