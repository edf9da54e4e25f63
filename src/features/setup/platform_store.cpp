/*
 * Saving first settles which money account belongs to the platform, in one database change, and
 * then writes the platform as a single settings entry under a key made from its id. Deleting goes
 * through the same settings path and touches no account.
 */
#include "features/setup/platform_store.h"
#include "core/ids.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/money_commands.h"
#include "features/offers/offer_models.h"
#include "features/setup/restaurant_form.h"

namespace {

// Where its payouts are awaited. An account that was deleted takes no more money, so there is a new one then.
QString payoutAccount(Tx &tx, const QString &restaurantId, const DeliveryPlatform &platform)
{
    // An id whose record can't be found is treated like no id: both lead to a new account.
    const auto known = platform.accountId ? recordWith<MoneyAccount>(tx, restaurantId, *platform.accountId) : std::nullopt;
    if (known && !known->deleted)
        return known->id;
    const QString id = ShortIds::createUnused([&](const QString &taken) { return recordWith<MoneyAccount>(tx, restaurantId, taken).has_value(); });
    saveAccount(tx, restaurantId, {.id = id, .name = platform.name});
    return id;
}

}

Task<DeliveryPlatform> savePlatform(Providers &providers, QString restaurantId, DeliveryPlatform platform)
{
    // Must come before toJsonString() below, or the stored entry would lack the account's id. The
    // returned copy carries both ids.
    platform.accountId = co_await providers.get<RestaurantDataRepository>()->change(restaurantId, payoutAccount, platform);
    if (platform.id.isEmpty())
        platform.id = newRuleId();
    co_await saveRestaurantSettings(providers, restaurantId, {{DeliveryPlatform::key(platform.id).toStdString(), platform.toJsonString().toStdString()}});
    co_return platform;
}

[[clang::coro_wrapper]] Task<> deletePlatform(Providers &providers, QString restaurantId, QString id)
{
    // The null takes the place of the platform's JSON.
    return saveRestaurantSettings(providers, restaurantId, {{DeliveryPlatform::key(id).toStdString(), nullptr}});
}
