/*
 * Loads a restaurant's settings into a form and stores only the edited difference, keeping
 * m_restaurant as the point of comparison.
 */
#include "pages/settings/settings_form.h"
#include "features/settings/settings_patch.h"
#include "features/setup/restaurant_form.h"

void SettingsForm::reopen()
{
    const Restaurant *now = restaurant();
    // Unsaved edits must survive a refresh.
    if (!now || isUnsaved())
        return;
    m_restaurant = *now;
    read();
    emit changed();
}

bool SettingsForm::maySave()
{
    if (!mayChange())
        return false;
    if (!changes().empty())
        return true;
    if (m_closes)
        emit finished({});
    else
        tellUnchanged();
    return false;
}

Task<QVariant> SettingsForm::storeChanges()
{
    const JsonObject patch = changes();
    co_await storePatch(patch);
    co_return QVariant::fromValue(patch);
}

Task<> SettingsForm::storePatch(JsonObject patch)
{
    co_await saveRestaurantSettings(providers(), m_restaurantId, patch);
}

void SettingsForm::stored(const QVariant &patch)
{
    // Only the stored patch is applied, so the next comparison starts from what was saved.
    m_restaurant = m_restaurant.withSettings(applySettingsPatch(m_restaurant.settings, patch.value<JsonObject>()));
    tellSaved();
    if (m_closes)
        emit finished({});
}

JsonObject SettingsForm::newIn(JsonObject patch, const JsonObject &patchAtOpening)
{
    // A key stays if it is new or its value differs: a newly chosen currency stays, an untouched
    // default goes.
    for (const auto &old : patchAtOpening)
        if (const Json *value = patch.if_contains(old.key()); value && *value == old.value())
            patch.stable_erase(old.key());
    return patch;
}

#include "moc_settings_form.cpp"
