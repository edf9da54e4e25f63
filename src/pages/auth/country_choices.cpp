/*
 * Turns the tables of countries and Indian states into lists of maps, in the tables' order, with
 * the code as the value that identifies a choice.
 */
#include "pages/auth/country_choices.h"
#include "core/countries/countries.h"
#include "core/countries/indian_states.h"

QVariantList countryChoices()
{
    QVariantList all;
    for (const Country &country : countries())
        all << QVariantMap{{"value", country.code}, {"text", country.name}, {"mark", country.flag()}, {"trailing", "+" + country.dial}};
    return all;
}

QVariantList indianStateChoices()
{
    QVariantList all;
    for (const IndianState &state : indianStates())
        all << QVariantMap{{"value", state.code}, {"text", state.name}};
    return all;
}
