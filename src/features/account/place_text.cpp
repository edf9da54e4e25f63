/*
 * Joins the names of state and country; an unknown country code is shown as it is, and an unknown
 * state is left out.
 */
#include "features/account/place_text.h"
#include "core/countries/countries.h"
#include "core/countries/indian_states.h"

QString placeText(const Restaurant &restaurant)
{
    const Country *country = countryByCode(restaurant.country);
    const QString name = country ? country->name : restaurant.country;
    const IndianState *state = restaurant.state ? indianStateByCode(*restaurant.state) : nullptr;
    return state ? state->name + ", " + name : name;
}
