/*
 * Ranks a name by where the typed text stands in it, trying later places until one begins a word.
 */
#include "features/menu/dish_search.h"

std::optional<int> searchRank(QStringView name, QStringView typed)
{
    qsizetype place = name.indexOf(typed);
    if (place < 0)
        return std::nullopt;
    if (place == 0)
        return name.size() == typed.size() ? 0 : 1;
    for (; place > 0; place = name.indexOf(typed, place + 1)) {
        if (!name[place - 1].isLetterOrNumber())
            return 2;
    }
    return 3;
}
