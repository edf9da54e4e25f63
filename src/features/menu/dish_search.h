#pragma once
#include <QStringView>
#include <optional>

// How well a dish's name fits what somebody types, both in small letters. The best come first: 0 for the name itself, then
// names that begin with it, names with a word that does, and those with it anywhere else. Nothing: it isn't in there.
constexpr int searchRanks = 4;
std::optional<int> searchRank(QStringView name, QStringView typed);
