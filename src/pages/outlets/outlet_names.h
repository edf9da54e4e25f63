/*
 * Finds outlets by id in a list and names them, with the caller's own words for an id that isn't
 * there.
 */
#pragma once
// The other outlets, as the pages of transfers name them.
#include "features/outlets/outlet.h"
#include <algorithm>

inline const Outlet *outletWith(const QList<Outlet> &outlets, const QString &id)
{
    const auto found = std::ranges::find(outlets, id, &Outlet::id);
    // The pointer leads into the caller's list and holds only while that list lives unchanged.
    return found == outlets.end() ? nullptr : &*found;
}

inline QString outletName(const QList<Outlet> &outlets, const QString &id, const char *otherwise)
{
    const Outlet *outlet = outletWith(outlets, id);
    return outlet ? outlet->name : QString(otherwise);
}

inline bool hasOthers(const QList<Outlet> &outlets)
{
    return std::ranges::any_of(outlets, [](const Outlet &outlet) { return !outlet.isThis; });
}
