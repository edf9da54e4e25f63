#pragma once
// The name of the restaurant's guest website, as this device has heard it last.
#include "core/db/tx.h"
#include "core/providers.h"
#include <optional>

std::optional<QString> storedSiteSlug(Tx &tx, const QString &restaurantId);   // nothing: never heard of; empty: there is none
void storeSiteSlug(Tx &tx, const QString &restaurantId, const QString &slug);
std::shared_ptr<Live<QString>> siteSlugProvider(Providers &providers, const QString &restaurantId);   // empty: there is none
