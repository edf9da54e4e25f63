#include "features/orders/moved_guests.h"
#include "core/db/docs.h"
#include <QSet>
#include <algorithm>

static const Json *at(const Json *entry, size_t place)
{
    return elementsOf(entry).if_contains(place);
}

// A part is known by its lines, even if others have joined these guests; a whole bill by its KOTs.
static bool isTheirs(const JsonObject &order, const JsonObject &operation)
{
    QSet<QString> kots, lines;
    for (const Json &kot : elementsOf(order.if_contains("k"))) {
        kots << anyText(at(&kot, 0));
        for (const Json &line : elementsOf(at(&kot, 3)))
            lines << anyText(at(&line, 0));
    }
    const JsonArray &taken = elementsOf(at(operation.if_contains("bill"), 2)), &numbers = elementsOf(operation.if_contains("kn"));
    if (!taken.empty())
        return std::ranges::all_of(taken, [&lines](const Json &line) { return lines.contains(anyText(at(&line, 0))); });
    return !numbers.empty() && wholeAt(order, "o") == wholeAt(operation, "ro")
           && std::ranges::all_of(numbers, [&kots](const Json &number) { return kots.contains(anyText(&number)); });
}

bool isBilling(const JsonObject &operation)
{
    static const QStringList billing{"part", "print", "close"};
    return textAt(operation, "k") == u"run" && billing.contains(textAt(operation, "op").value_or(QString()));
}

std::optional<JsonObject> afterItsGuests(Tx &tx, const QString &restaurantId, const JsonObject &operation)
{
    std::optional<JsonObject> found;
    const auto look = [&](const DocView &table) {
        const JsonObject order = parseJsonObject(table.data);
        if (!isTheirs(order, operation))
            return;
        found = operation;
        (*found)["doc"] = jsonText(table.id());
        (*found)["ro"] = order.at("o");
    };
    eachDocOfKind(tx, restaurantId, QStringLiteral("run"), look);
    return found;
}
