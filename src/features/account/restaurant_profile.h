#pragma once
// What a restaurant tells about itself on bills and elsewhere. Each text is absent when it is blank.
#include "features/account/account.h"

struct RestaurantProfile {
    std::optional<QString> logoKey = {};       // of the server's, or a local one until the server has the logo
    std::optional<QString> phone = {}, email = {}, website = {}, address = {};
    std::optional<QString> gstin = {}, fssai = {}, vatNo = {}, taxId = {};
    std::optional<QString> billFooter = {};
    std::optional<QString> upiAccount = {};    // money account that guests pay into by UPI

    static RestaurantProfile of(const Restaurant &restaurant);
};
