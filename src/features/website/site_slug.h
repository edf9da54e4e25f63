#pragma once
// The name of the restaurant's guest website, as this device has heard it last. Empty: there is none.
#include "core/providers.h"

std::shared_ptr<Live<QString>> siteSlugProvider(Providers &providers, const QString &restaurantId);
