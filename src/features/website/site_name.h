#pragma once
// The server gives out the names of guest websites, one to each restaurant. What it says is kept here: bills print it.
#include "core/async/task.h"
#include "core/providers.h"
#include <QStringList>

struct SiteNames {
    QString slug = {};                       // empty: the restaurant has none yet
    QStringList suggestions = {};            // for one that has none
};
Task<SiteNames> fetchSite(Providers &providers, QString restaurantId);

struct SiteNameAnswer {
    bool isFree = false;
    QString text = {};                       // for the person
};
Task<SiteNameAnswer> checkSiteName(Providers &providers, QString restaurantId, QString name);

Task<> claimSiteName(Providers &providers, QString restaurantId, QString name);   // in place of an earlier one
