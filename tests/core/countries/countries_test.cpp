/*
 * Checks the tables of countries and Indian states: their size, their order by name, and the
 * lookup by exact code, which gives a null pointer if there is none.
 */
#include "core/countries/countries.h"
#include "core/countries/indian_states.h"
#include <gtest/gtest.h>
#include <set>

TEST(Countries, AreFoundByTheirExactCode)
{
    std::set<QString> codes;
    for (const Country &country : countries())
        codes.insert(country.code);
    EXPECT_EQ(codes.size(), 242u);
    EXPECT_TRUE(std::ranges::is_sorted(countries(), {}, &Country::name));

    EXPECT_EQ(countryByCode("in"), nullptr);
    EXPECT_EQ(countryByCode("IN")->flag(), "🇮🇳");
    // Two texts joined, 7 and 7, as both countries have the same code.
    EXPECT_EQ(countryByCode("RU")->dial + countryByCode("KZ")->dial, "77");
    EXPECT_EQ(countryByCode("CI")->name, "Côte d'Ivoire");
}

TEST(Countries, HaveACurrency)
{
    // Unlike countryByCode this takes small letters, and it gives USD for JP and for no code.
    for (const auto &[code, currency] : {std::pair("in", "INR"), {"FR", "EUR"}, {"JP", "USD"}, {"", "USD"}})
        EXPECT_EQ(currencyForCountry(code), currency);
}

TEST(IndianStates, AreFoundByTheirCode)
{
    EXPECT_EQ(indianStates().size(), 36u);
    EXPECT_TRUE(std::ranges::is_sorted(indianStates(), {}, &IndianState::name));
    EXPECT_EQ(indianStateByCode("07")->name, "Delhi");
    EXPECT_EQ(indianStateByCode("7"), nullptr);
}
