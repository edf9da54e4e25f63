/*
 * Saves edited billing settings, and builds the restaurant as it would be with them. Saving goes
 * in a fixed order: first the UPI account if it is new, then the settings, then a sync that runs
 * on its own.
 */
#include "features/setup/billing_settings_actions.h"
#include "core/async/async.h"
#include "features/money/money_commands.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/auth/sync_controller.h"
#include "features/settings/settings_patch.h"
#include "features/settings/settings_repository.h"

// Once: a second attempt to save must not change the account that the first one made.
static void makeUpiAccount(Tx &tx, const QString &restaurantId, const UpiTarget &target)
{
    const ById<MoneyAccount> accounts = allRecords<MoneyAccount>(tx, restaurantId);
    if (accounts.contains(target.accountId))
        return;
    // Asked before the new account is saved. The first one is plainly "UPI"; later ones carry
    // their UPI id in the name, to tell them apart.
    const bool isFirst = upiQrAccounts(accounts).isEmpty();
    saveAccount(tx, restaurantId, {.id = target.accountId, .kind = AccountKind::Upi, .name = isFirst ? "UPI" : "UPI · " + target.upiId,
                                   .handle = target.upiId});
}

Restaurant billingDraftRestaurant(const Restaurant &restaurant, const JsonObject &patch)
{
    return restaurant.withSettings(applySettingsPatch(restaurant.settings, patch));
}

// If making the account throws, the settings stay unchanged. If changing the settings throws, the
// account is already made, and a second attempt finds it by its id.
Task<> saveBillingSettings(Providers &providers, QString restaurantId, JsonObject patch, std::optional<UpiTarget> payInto)
{
    const auto settings = providers.get<SettingsRepository>();
    const auto sync = providers.get<SyncController>();
    const auto data = providers.get<RestaurantDataRepository>();
    if (payInto && payInto->isNew)
        co_await data->change(restaurantId, makeUpiAccount, *payInto);
    co_await settings->change(restaurantId, patch);
    // Not awaited, so saving ends without waiting for the sync.
    launch("Sending the billing settings", sync->syncNow());
}
