#pragma once
// Paths of calls to the cloud account. What stands in them comes from many sides, and can't change where they lead.
#include <QString>

QString pathPart(const QString &text);                                        // an id within a path, or a value of a query
QString restaurantPath(const QString &restaurantId, const QString &what);     // "/orders/sync"
