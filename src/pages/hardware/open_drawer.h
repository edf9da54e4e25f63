#pragma once
#include "core/async/task.h"
#include <QString>

class QObject;

// The cash drawer of this device, by hand. Says how it went.
Task<> openDrawerNow(const QObject *page, QString restaurantId);
