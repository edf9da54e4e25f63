#pragma once
#include <QQuickItem>

// What a page that shows somewhere in this item is drawn from.
template <class Controller>
Controller *controllerIn(const QQuickItem *item)
{
    for (const char *name : {"controller", "orders", "board"})
        if (auto *controller = item->property(name).value<Controller *>())
            return controller;
    for (const QQuickItem *child : item->childItems())
        if (auto *controller = controllerIn<Controller>(child))
            return controller;
    return nullptr;
}
