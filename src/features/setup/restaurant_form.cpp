/*
 * Compares the form with what is stored and builds a patch of the differences, which is then
 * stored and sent. The logo goes ahead of that: its key comes from uploadRestaurantLogo() and
 * reaches the settings through the form like the other fields.
 */
#include "features/setup/restaurant_form.h"
#include "core/async/async.h"
#include "features/media/photo.h"
#include "features/auth/sync_controller.h"
#include "features/account/restaurant_profile.h"
#include "features/settings/settings_repository.h"

JsonObject restaurantSettingsPatch(const Restaurant &restaurant, const RestaurantForm &form)
{
    const RestaurantProfile now = RestaurantProfile::of(restaurant);
    const std::tuple<const char *, QString, std::optional<QString>> texts[] = {
        {"rp.ph", form.phone, now.phone}, {"rp.em", form.email, now.email}, {"rp.web", form.website, now.website}, {"rp.addr", form.address, now.address},
        {"rp.gst", form.gstin, now.gstin}, {"rp.fssai", form.fssai, now.fssai}, {"rp.vat", form.vatNo, now.vatNo}, {"rp.tid", form.taxId, now.taxId},
    };
    JsonObject patch;
    // Blank text and a missing value count as the same, so an untouched empty field adds nothing.
    // A field that was cleared writes null, and spaces around the text are no change.
    for (const auto &[path, typed, stored] : texts)
        if (const QString text = typed.trimmed(); text != stored.value_or(QString()))
            patch[path] = text.isEmpty() ? Json() : Json(jsonText(text));
    if (form.logoKey != now.logoKey)
        patch["rp.logo"] = jsonOrNull(form.logoKey);
    if (form.currency != restaurant.currency())
        patch["cur"] = jsonOrNull(form.currency);
    const JsonArray hours = openingHoursJson(form.hours);
    // Without a stored week the hours go into the patch, whatever they are.
    if (const JsonArray *stored = arrayAt(groupAt(restaurant.settings, "hr"), "wk"); !stored || *stored != hours)
        patch["hr.wk"] = hours;
    return patch;
}

Task<> saveRestaurantSettings(Providers &providers, QString restaurantId, JsonObject patch, QString id)
{
    const auto sync = providers.get<SyncController>();
    // Awaited before the sync starts: if this throws, nothing is sent. The sending itself isn't
    // waited for.
    co_await providers.get<SettingsRepository>()->change(restaurantId, patch, id);
    launch("Sending the restaurant's settings", sync->syncNow());
}

Task<QString> uploadRestaurantLogo(Providers &providers, QByteArray picture)
{
    const auto settings = providers.get<SettingsRepository>();
    co_return co_await settings->keepLocalLogo(co_await compressPhoto(picture));
}
