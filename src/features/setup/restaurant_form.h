#pragma once
// What an owner edits about the restaurant itself: contact, tax numbers, logo, currency and opening hours.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/account/opening_hours.h"

struct RestaurantForm {
    QString phone, email, website, address, gstin, fssai, vatNo, taxId;
    std::optional<QString> logoKey = {}, currency = {};
    WeekHours hours = {};
    bool operator==(const RestaurantForm &) const = default;
};

// What differs from the restaurant's settings, in the order of the form; empty when nothing does.
JsonObject restaurantSettingsPatch(const Restaurant &restaurant, const RestaurantForm &form);

// Stores the patch and has it sent. Throws ValidationException. `id`: see SettingsRepository::change().
Task<> saveRestaurantSettings(Providers &providers, QString restaurantId, JsonObject patch, QString id = {});

// Makes a picked picture small and keeps it for the upload. Gives the key by which the form names it: nobody else sees the
// logo before that is saved.
Task<QString> uploadRestaurantLogo(Providers &providers, QByteArray picture);
