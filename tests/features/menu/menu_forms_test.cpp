/*
 * Checks the rules behind the forms for categories and stations: which names are accepted, what a
 * saved form turns into, and what is said before something is deleted. The tests share one
 * constant menu, and the functions return messages, a category or a patch instead of changing it.
 * In that menu K1 is the default station, and C1 is the one category that names a station of its
 * own.
 */
#include "features/menu/menu_forms.h"
#include <gtest/gtest.h>

namespace {

const Menu menu = Menu::fromJson(parseJsonObject(R"({
    "st":{"K1":{"n":"Kitchen"},"K2":{"n":"Bar"},"K3":{"n":"Grill"}}, "dst":"K1",
    "c":{"C1":{"n":"Tea","o":20,"st":"K2"},"C2":{"n":"Snacks","o":50},"C3":{"n":"Sweets","o":30},"C4":{"n":"Soups","o":40}},
    "d":{"D1":{"n":"Chai","c":"C1"},"D2":{"n":"Samosa","c":"C2"},"D3":{"n":"Vada","c":"C2"}}})"));

// Shows a missing message as "-", so it can't be confused with an empty one.
std::string textOr(const std::optional<QString> &text) { return text.value_or("-").toStdString(); }

}

TEST(MenuForms, NamesAreGivenOnce)
{
    // Names are compared without regard to case, and the entry being edited doesn't clash with
    // itself: "tea" is fine for C1 but not for C2. The message repeats the name as it was typed.
    // Forty characters still fit a station; the limit isn't applied to categories.
    const struct { QString name, editing; const char *category, *station; } cases[] = {
        {"", "", "Give the category a name", "Give the station a name"},
        {"TEA", "", "There is already a category called TEA", "-"},
        {"tea", "C1", "-", "-"},
        {"tea", "C2", "There is already a category called tea", "-"},
        {"bar", "K1", "-", "There is already a station called bar"},
        {"BAR", "K2", "-", "-"},
        {QString(40, 'x'), "", "-", "-"},
        {QString(41, 'x'), "", "-", "Keep it under 40 characters"},
    };
    for (const auto &[name, editing, category, station] : cases) {
        EXPECT_EQ(textOr(categoryNameError(menu, name, editing)), category) << name.toStdString();
        EXPECT_EQ(textOr(stationNameError(menu, name, editing)), station) << name.toStdString();
    }
}

TEST(MenuForms, CategoriesAlwaysHaveAPlaceAndAStation)
{
    // An edited category keeps its place, here 20, and a station that exists is kept.
    EXPECT_EQ(buildCategory(menu, {.id = "C1", .name = "Chai", .qrHidden = true, .image = "k/1", .stationId = "K3"}),
              (MenuCategory{.id = "C1", .name = "Chai", .qrHidden = true, .image = "k/1", .stationId = "K3", .order = 20}));
    // No station and a station that is gone both end at the default, K1. The new category goes 10
    // behind the highest order, the 50 of C2, which is not the last in the list.
    for (const std::optional<QString> &station : {std::optional<QString>(), std::optional<QString>("GONE")}) {
        const MenuCategory fresh = buildCategory(menu, {.id = {}, .name = "Juices", .stationId = station});
        EXPECT_EQ(fresh.id.size(), 6);
        EXPECT_EQ(fresh.stationId, "K1");
        EXPECT_EQ(fresh.order, 60);
    }
}

TEST(MenuForms, StationsSaveOnlyWhatChanged)
{
    // A patch has an entry for the station if its name changed and one for "dst" if the default
    // changed, so saving the form untouched gives "{}". A change of case alone counts as a new
    // name.
    const struct { Station typed; bool makeDefault; const char *patch; } cases[] = {
        {{"K2", "Bar"}, false, "{}"},
        {{"K1", "Kitchen"}, true, "{}"},
        {{"K2", "BAR"}, false, R"({"st.K2":{"n":"BAR"}})"},
        {{"K2", "Bar"}, true, R"({"dst":"K2"})"},
        {{"GONE", "Tandoor"}, true, R"({"st.GONE":{"n":"Tandoor"},"dst":"GONE"})"},   // another device deleted it meanwhile
    };
    for (const auto &[typed, makeDefault, patch] : cases)
        EXPECT_EQ(writeJson(stationPatch(menu, typed, makeDefault)), patch);

    // An empty id stands for a new station. The id made for it has to be the same in both entries,
    // or the default would point to a station that doesn't exist.
    const JsonObject fresh = stationPatch(menu, {{}, "Tandoor"}, true);
    ASSERT_EQ(fresh.size(), 2u);
    EXPECT_EQ(fresh.begin()->key(), "st." + textAt(fresh, "dst").value().toStdString());
}

TEST(MenuForms, SayWhatDeletingMeans)
{
    // A category can go once it has no dishes: C1 holds Chai, C2 holds Samosa and Vada, C3
    // nothing.
    const auto block = [](const char *id) { return textOr(categoryDeleteBlock(menu, *menu.categories.find(id))); };
    EXPECT_EQ(block("C1"), "Move or delete its 1 dish first.");
    EXPECT_EQ(block("C2"), "Move or delete its 2 dishes first.");
    EXPECT_EQ(block("C3"), "-");

    // K2 is named by C1 alone, and K3 by no category.
    const auto message = [](const char *id) { return stationDeleteMessage(menu, *menu.stations.find(id)); };
    EXPECT_EQ(message("K1"), "3 categories will send their KOTs to Kitchen instead.");
    EXPECT_EQ(message("K2"), "1 category will send their KOTs to Kitchen instead.");
    EXPECT_EQ(message("K3"), "No category uses this station.");
}
