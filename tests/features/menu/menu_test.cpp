/*
 * Covers reading a menu from its compact JSON, writing it back, the questions asked of it, and the
 * patches that change it. Reading is forgiving: bad fields are dropped and unreadable records are
 * listed, while the rest of the menu stands. Patches are strict by comparison and are tested on
 * raw JSON, without going through the menu types. Much is compared as written text, so the order
 * of keys is part of what is checked.
 */
#include "features/menu/menu_models.h"
#include "features/menu/menu_patch.h"
#include <gtest/gtest.h>

namespace {

Menu menuOf(const char *json)
{
    return Menu::fromJson(parseJsonObject(json));
}

// The id is handed in because a dish's JSON does not hold it; in a menu it is the key.
Dish dishOf(const char *json)
{
    return Dish::fromJson("D1", parseJsonObject(json));
}

template <class Records>
QStringList namesOf(const Records &records)
{
    QStringList names;
    for (const auto &record : records)
        names << record.name;
    return names;
}

std::string patched(const char *menu, const char *patch)
{
    return writeJson(applyMenuPatch(parseJsonObject(menu), parseJsonObject(patch)));
}

}

TEST(Menu, AlwaysHasADefaultStation)
{
    EXPECT_EQ(menuOf("{}"), Menu::empty());
    EXPECT_EQ(Menu::empty().stations.all(), (QList<Station>{{"MAIN", "Main Kitchen"}}));
    // An unknown id, a number and null each fall back to the first station listed. The raw string
    // keeps the quotes around X9, so it arrives as JSON text.
    for (const char *chosen : {R"("X9")", "5", "null"}) {
        const std::string json = std::string(R"({"st":{"K1":{"n":"Bar"},"K2":{"n":"Grill"}},"dst":)") + chosen + "}";
        EXPECT_EQ(menuOf(json.c_str()).defaultStationId, "K1") << chosen;
    }
}

TEST(Menu, WritesADishAsItWasRead)
{
    // Name and category are written even when empty; other fields appear when they were set. The
    // adjacent literals of the third case join into one dish that uses nearly every field.
    for (const char *json : {
             R"({"n":"","c":""})",
             R"({"n":"Chai","c":"C1","p":2000})",
             R"({"n":"Paneer Tikka","c":"C1","img":"k/1.jpg","ft":"v","p":25050,"pb":1,"su":"kg","off":1,"hq":1,"fav":1,)"
             R"("tx":{"r":5,"i":1},"st":"K2","l":[["I1",0.123]],)"
             R"("vg":[{"id":"G1","n":"Size","o":[{"id":"O1","n":"Half","p":12000,"l":[["I2",0.5]]},{"id":"O2","n":"Full"}]}],)"
             R"("o":-5,"hs":"2106","bc":["8901","A-1/b"],"pl":"007"})",
         })
        EXPECT_EQ(writeJson(dishOf(json).toJson()), json);
    // Keys come out in a fixed order whatever order they were read in, and a flag given as 1.0 is
    // written as 1.
    EXPECT_EQ(writeJson(MenuCategory::fromJson("C1", parseJsonObject(R"({"hq":1.0,"o":3,"st":"K1","img":"a","n":"Tea"})")).toJson()),
              R"({"n":"Tea","img":"a","st":"K1","o":3,"hq":1})");
}

TEST(Menu, LeavesOutWhatADishCanNotHave)
{
    // Each bad value costs just itself. The price 120.9 is cut to 120, a link needs a text id and
    // a numeric amount, and the group keeps its place though its one option is unreadable.
    // Barcodes that are too short, not text or contain a space go first; then the list stops at
    // ten, so c10 to c12 are lost.
    const Dish dish = dishOf(R"({"p":120.9,"off":0,"su":"box","hs":"123","pl":"1234567","ft":"x","tx":{"r":"5"},"vg":[3,{"o":[7]}],
        "l":[["I1",0.5],["I2"],[3,1],["I3","2"]],
        "bc":["ab","8901",5,"a b","c01","c02","c03","c04","c05","c06","c07","c08","c09","c10","c11","c12"]})");
    EXPECT_EQ(dish, (Dish{.id = "D1", .name = "", .categoryId = "",
                          .barcodes = {"8901", "c01", "c02", "c03", "c04", "c05", "c06", "c07", "c08", "c09"},
                          .price = 120, .links = {{"I1", 0.5}}, .groups = {VariantGroup{}}}));
}

TEST(Menu, OneThatCantBeReadCostsNoOther)
{
    const Menu menu = menuOf(R"({"st":{"K1":{"n":5}},"c":{"C1":{"n":"Tea"},"C2":{"n":"Food","o":"x"}},
        "d":{"D1":{"n":"Chai","p":"20"},"D2":{"n":"Kahwa","c":"C1","p":2000},"D3":7,"D4":{"n":null,"img":5}}})");
    EXPECT_EQ(namesOf(menu.dishes), QStringList{"Kahwa"});
    EXPECT_EQ(namesOf(menu.categories), QStringList{"Tea"});
    EXPECT_EQ(namesOf(menu.stations), QStringList{"Main Kitchen"});
    // Names are listed in the order stations, categories, dishes. A record without a readable name
    // still leaves an empty entry, so the number of losses is right: K1, C2, D1, D3 and D4 make
    // five.
    EXPECT_EQ(menu.leftOut, (QStringList{"", "Food", "Chai", "", ""}));
}

TEST(Menu, SortsAndRoutes)
{
    const Menu menu = menuOf(R"({
        "st":{"K1":{"n":"c"},"K2":{"n":"b"},"K3":{"n":"A"}}, "dst":"K2",
        "c":{"C1":{"n":"tea","o":20,"st":"K3"},"C2":{"n":"Snacks","o":20},"C3":{"n":"Last","o":30,"st":"GONE"}},
        "d":{"D1":{"n":"masala","c":"C1","o":10},"D2":{"n":"Ginger","c":"C1","o":10,"st":"K1"},
             "D3":{"n":"Lemon","c":"C1","o":-5,"st":"GONE"},
             "D4":{"n":"Old","c":"C9","o":70,"vg":[{"o":[{"l":[["I1",1]]}]}]},"D5":{"n":"Free"}}})");
    // The default station comes first and the others follow by name, ignoring case. Categories and
    // dishes go by their sort number, with the name settling ties.
    EXPECT_EQ(namesOf(menu.sortedStations()), (QStringList{"b", "A", "c"}));
    EXPECT_EQ(namesOf(menu.sortedCategories()), (QStringList{"Snacks", "tea", "Last"}));
    EXPECT_EQ(namesOf(menu.dishesIn("C1")), (QStringList{"Lemon", "Ginger", "masala"}));
    // A dish whose category does not exist counts as uncategorised, so it is not lost from view.
    EXPECT_EQ(namesOf(menu.uncategorised()), (QStringList{"Free", "Old"}));
    EXPECT_TRUE(menu.dishesIn("C9").isEmpty());
    EXPECT_EQ(namesOf(menu.dishesUsing("I1")), (QStringList{"Old"}));

    // A dish's own station wins, then its category's, then the default. A station that no longer
    // exists is skipped: D3 names GONE and goes to K3 through its category, while D4 and D5 end at
    // K2.
    QStringList routes;
    for (const Dish &dish : menu.dishes)
        routes << menu.stationForDish(dish).id;
    EXPECT_EQ(routes, (QStringList{"K3", "K1", "K3", "K2", "K2"}));
    // C2 names no station and C3 a missing one, so both count for the default.
    EXPECT_EQ(menu.categoryCount("K2"), 2);

    // New entries go 10 after the highest number in use: 10 + 10 for C1, 30 + 10 for the
    // categories, and 10 for a category still empty.
    EXPECT_EQ(menu.nextDishSort("C1"), 20);
    EXPECT_EQ(menu.nextDishSort("C2"), 10);
    EXPECT_EQ(menu.nextCategorySort(), 40);
}

TEST(Menu, KnowsSizedDishes)
{
    // The first group must have an option, and neither "p" nor "pb" may be set; options in a later
    // group do not help.
    EXPECT_TRUE(dishOf(R"({"vg":[{"o":[{}]}]})").sizedByFirstGroup());
    for (const char *json : {R"({"vg":[{"o":[{}]}],"pb":1})", R"({"vg":[{"o":[{}]}],"p":1})", R"({"vg":[{"o":[]},{"o":[{}]}]})", "{}"})
        EXPECT_FALSE(dishOf(json).sizedByFirstGroup()) << json;
}

TEST(Menu, NamesLinkedStock)
{
    const auto lookup = [](const QString &id) { return id == "I1" ? std::optional(LinkedItem{"Rice", "kg"}) : std::nullopt; };
    EXPECT_EQ(linksSummary({{"I1", 0.2}, {"I2", 1}}, lookup), "Rice 0.2 kg, Deleted item 1");
}

TEST(MenuPatch, ReplacesInPlaceAndAddsAtTheEnd)
{
    const char *menu = R"({"st":{"MAIN":{"n":"Main Kitchen"}},"dst":"MAIN","x":1,"d":{"A1":{"n":"a"},"B1":{"n":"b"}}})";
    // A1 is replaced whole, so its name is gone, but it keeps its place before B1. New sections
    // and records are added at the end.
    EXPECT_EQ(patched(menu, R"({"d.A1":{"p":5},"st.K1":{"n":"Bar"},"dst":"K1","c.C1":{"n":"Tea"}})"),
              R"({"st":{"MAIN":{"n":"Main Kitchen"},"K1":{"n":"Bar"}},"dst":"K1","x":1,"d":{"A1":{"p":5},"B1":{"n":"b"}},"c":{"C1":{"n":"Tea"}}})");
    // Removing the last station takes the "st" section with it, and removing something absent
    // creates no empty section.
    EXPECT_EQ(patched(menu, R"({"d.A1":null,"st.MAIN":null,"c.C1":null})"), R"({"dst":"MAIN","x":1,"d":{"B1":{"n":"b"}}})");
    // Once removed, A1 has lost its place and comes back after B1.
    EXPECT_EQ(patched(patched(menu, R"({"d.A1":null})").c_str(), R"({"d.A1":{"n":"a"}})"),
              R"({"st":{"MAIN":{"n":"Main Kitchen"}},"dst":"MAIN","x":1,"d":{"B1":{"n":"b"},"A1":{"n":"a"}}})");
    EXPECT_THROW(patched(R"({"d":[]})", R"({"d.A1":{}})"), JsonProblem);
}

TEST(MenuPatch, SaysWhatIsWrong)
{
    // Ids need capitals or digits and more than one character; the long one has 13. The last case
    // guards against a pattern whose end also matches before a final line break.
    for (const auto &[patch, problem] : std::initializer_list<std::pair<const char *, const char *>>{
             {"{}", "patch is empty"},
             {R"({"dst":5})", "default station must be an id"},
             {R"({"c.C1":7})", "bad value for \"c.C1\""},
             {R"({"d.ab":{}})", "bad key \"d.ab\""},
             {R"({"d.A":{}})", "bad key \"d.A\""},
             {R"({"d.A234567890123":{}})", "bad key \"d.A234567890123\""},
             {R"({"x.A1":{}})", "bad key \"x.A1\""},
             {"{\"d.A1\\n\":{}}", "bad key \"d.A1\n\""},
         })
        EXPECT_EQ(menuPatchProblem(parseJsonObject(patch)), QString(problem));

    // Null entries are removals and count like others. Fifty pass, and the default station makes
    // the fifty-first.
    JsonObject patch;
    for (int i = 0; i < 50; ++i)
        patch[MenuKeys::dish(QString::number(100 + i)).toStdString()] = nullptr;
    EXPECT_EQ(menuPatchProblem(patch), std::nullopt);
    patch["dst"] = "K1";
    EXPECT_EQ(menuPatchProblem(patch), QString("patch has more than 50 entries"));
}
