/*
 * Checks how well a name fits typed text: 0 is the whole name, 1 its start, 2 a later word, 3
 * inside a word, and no value means no match.
 */
#include "features/menu/dish_search.h"
#include <gtest/gtest.h>

TEST(DishSearch, PrefersWhatACashierMeans)
{
    // Brackets end a word as blanks do, so "(tea)" gets 2.
    const std::tuple<QString, QString, std::optional<int>> cases[] = {
        {"garlic naan", "garlic naan", 0}, {"garlic naan basket", "garlic naan", 1}, {"cheese garlic naan", "garlic naan", 2},
        {"tea", "tea", 0}, {"steamed rice", "tea", 3}, {"steamed (tea) bun", "tea", 2}, {"iced tea", "tea", 2}, {"coffee", "tea", {}},
        {"gobi 65", "5", 3}, {"naan", "naan bread", {}},
    };
    for (const auto &[name, typed, rank] : cases)
        EXPECT_EQ(searchRank(name, typed), rank) << name.toStdString();
}
