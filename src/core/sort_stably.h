#pragma once
// Sorts short lists whose equal members keep their order. (The library's own stable sort warns of itself in each place that uses it.)
#include <algorithm>

template <class Iterator, class Less>
void sortStably(Iterator begin, Iterator end, Less less)
{
    for (Iterator next = begin; next != end; ++next)
        std::rotate(std::upper_bound(begin, next, *next, less), next, std::next(next));
}
