/*
 * Checks which settings patch a restaurant form leads to, and how opening hours are read, written
 * and summed up. formOf() fills a form from the stored restaurant, a case edits it, and
 * restaurantSettingsPatch() compares the result with what is stored. Hours are seven optional days
 * starting with Monday, where a day without a value is closed.
 */
#include "features/setup/restaurant_form.h"
#include "features/account/restaurant_profile.h"
#include "features/settings/settings_patch.h"
#include <gtest/gtest.h>

namespace {

Restaurant restaurant(const char *settings)
{
    return {.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
}

// As the form holds it once it was opened.
RestaurantForm formOf(const Restaurant &restaurant)
{
    const RestaurantProfile now = RestaurantProfile::of(restaurant);
    const auto text = [](const std::optional<QString> &value) { return value.value_or(QString()); };
    // A form has no way to show that something was never set: missing texts become empty and
    // missing hours become seven closed days. The patch has to find that difference in the stored
    // restaurant.
    return {.phone = text(now.phone), .email = text(now.email), .website = text(now.website), .address = text(now.address), .gstin = text(now.gstin),
            .fssai = text(now.fssai), .vatNo = text(now.vatNo), .taxId = text(now.taxId), .logoKey = now.logoKey, .currency = restaurant.currency(),
            .hours = storedOpeningHours(restaurant).value_or(WeekHours())};
}

}

TEST(RestaurantForm, HoldsOnlyWhatWasChanged)
{
    const Restaurant stored = restaurant(R"({"rp":{"ph":" 98 ","em":"a@b.in","vat":"V1","logo":"k1"},"cur":"INR","hr":{"wk":["0930-2300","","","","","","1100-0130"]}})");
    // The stored phone has blanks around it, so each case carries rp.ph, even the one without an
    // edit. Emptied texts and a removed logo become null, while " V1 " equals the stored V1 once
    // trimmed and is left out. A change to one day writes the whole week again.
    const struct { const char *what; std::function<void(RestaurantForm &)> edit; std::string patch; } cases[] = {
        {"nothing, but blanks around a stored text go", [](RestaurantForm &) {}, R"({"rp.ph":"98"})"},
        {"texts", [](RestaurantForm &f) { f.phone = " 98 1 "; f.email = "  "; f.taxId = "T"; f.vatNo = " V1 "; }, R"({"rp.ph":"98 1","rp.em":null,"rp.tid":"T"})"},
        {"logo and currency", [](RestaurantForm &f) { f.phone = " 98 "; f.logoKey.reset(); f.currency = "USD"; }, R"({"rp.ph":"98","rp.logo":null,"cur":"USD"})"},
        {"hours", [](RestaurantForm &f) { f.hours[0]->opens = 0; f.hours[6].reset(); }, R"({"rp.ph":"98","hr.wk":["0000-2300","","","","","",""]})"},
    };
    for (const auto &[what, edit, patch] : cases) {
        RestaurantForm form = formOf(stored);
        edit(form);
        const JsonObject made = restaurantSettingsPatch(stored, form);
        EXPECT_EQ(writeJson(made), patch) << what;
        // Once the patch is applied, the same form must yield nothing more. Otherwise a form that
        // was just saved would still count as changed.
        const Restaurant saved = stored.withSettings(applySettingsPatch(stored.settings, made));
        EXPECT_TRUE(restaurantSettingsPatch(saved, form).empty()) << what;
    }
}

TEST(OpeningHours, NeverSetIsNotClosedAllWeek)
{
    // Of the second week only two entries are opening hours: "9-17" and 7 are not in the expected
    // form and count as closed, as do the two days that are missing. Times are minutes after
    // midnight and may pass 1440, so 2400-2500 is 1440 to 1500.
    const Restaurant never = restaurant("{}"), closed = restaurant(R"({"hr":{"wk":["","0900-2300","2400-2500","9-17",7]}})");
    EXPECT_EQ(storedOpeningHours(never), std::nullopt);
    EXPECT_EQ(storedOpeningHours(closed), (WeekHours{std::nullopt, DayHours{540, 1380}, DayHours{1440, 1500}}));
    // Nothing was edited, yet there is a patch, because a week that was never set differs from the
    // seven closed days in the form.
    EXPECT_EQ(writeJson(restaurantSettingsPatch(never, formOf(never))), R"({"hr.wk":["","","","","","",""]})");
    // The odd entries are written back as closed days and the list is filled up to seven.
    EXPECT_EQ(writeJson(restaurantSettingsPatch(closed, formOf(closed))), R"({"hr.wk":["","0900-2300","2400-2500","","","",""]})");
}

TEST(OpeningHours, AreToldInOneLine)
{
    // In minutes after midnight, 660 is 11:00, 1350 is 22:30 and 1410 is 23:30.
    const DayHours usual{660, 1350}, late{660, 1410};
    // Makes a week of usual days with some closed and at most one that ends later. The late day is
    // set last, so it would be open even if it were also listed as closed.
    const auto weekOf = [&](std::initializer_list<int> closed, std::optional<int> lateOn = {}) {
        WeekHours days;
        days.fill(usual);
        for (const int day : closed)
            days[size_t(day)].reset();
        if (lateOn)
            days[size_t(*lateOn)] = late;
        return days;
    };
    constexpr int monday = 0, sunday = 6;
    EXPECT_EQ(openingHoursSummary(weekOf({}), monday, Hours::Twelve), "11:00 AM – 10:30 PM");
    EXPECT_EQ(openingHoursSummary(weekOf({6}), monday, Hours::TwentyFour), "11:00 – 22:30 · Sunday closed");
    // The week's first day decides the order in which closed days are named: counted from Sunday,
    // day 6 comes before day 0.
    EXPECT_EQ(openingHoursSummary(weekOf({0, 6}), sunday, Hours::Twelve), "11:00 AM – 10:30 PM · Sunday, Monday closed");
    // One day with other hours is enough to drop the times, but the closed day is still named.
    EXPECT_EQ(openingHoursSummary(weekOf({0}, 4), monday, Hours::Twelve), "Hours differ by day · Monday closed");
    EXPECT_EQ(openingHoursSummary(WeekHours(), monday, Hours::Twelve), "Closed every day");
}
