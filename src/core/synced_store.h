#pragma once
// A store of the restaurant's data that the sync cycle brings up to date, after settings and account.
#include "core/async/task.h"
#include <QString>

class SyncedStore {
public:
    virtual ~SyncedStore() = default;
    virtual Task<> sync(QString restaurantId) = 0;
};
