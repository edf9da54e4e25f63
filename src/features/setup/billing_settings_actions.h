#pragma once
// What people do with the billing settings that they have edited.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/setup/billing_draft.h"
#include "features/setup/upi_qr.h"

// A copy of the restaurant as it will be with the patch, for previews and test prints. Stores nothing.
Restaurant billingDraftRestaurant(const Restaurant &restaurant, const JsonObject &patch);

// Makes the account that the bill's QR code pays into, if that is new. Throws ValidationException.
Task<> saveBillingSettings(Providers &providers, QString restaurantId, JsonObject patch, std::optional<UpiTarget> payInto);
