#pragma once
// Stores the delivery apps that a restaurant works with. What an app owes stands in a money account of its own.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/billing/delivery_platforms.h"

Task<DeliveryPlatform> savePlatform(Providers &providers, QString restaurantId, DeliveryPlatform platform);   // a new one has no id
Task<> deletePlatform(Providers &providers, QString restaurantId, QString id);     // its account stays, and so do its bills
