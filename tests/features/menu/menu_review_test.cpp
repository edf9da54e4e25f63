/*
 * Checks what the review says about each row before an import, and that a menu written to a sheet
 * and read back changes nothing. reviewImport matches rows loosely against the menu and against
 * earlier rows, and returns them with the names the menu uses. The second test follows the whole
 * way: menuSheet and buildXlsx write the menu, readXlsxTable, guessColumns and parseMenuTable read
 * it, and planMenuImport must find nothing to do.
 */
#include "features/menu/menu_review.h"
#include "core/sheets/read_xlsx.h"
#include "features/menu/menu_sheet.h"
#include "features/menu/menu_table.h"
#include <gtest/gtest.h>

namespace {

Menu menuOf(const char *json)
{
    return Menu::fromJson(parseJsonObject(json));
}

}

TEST(MenuReview, TellsWhatEachRowDoes)
{
    const Menu menu = menuOf(R"({
        "c":{"C1":{"n":"Starters","o":10},"C2":{"n":"Drink and Shake","o":20}},
        "d":{"D1":{"n":"Paneer Tikka","c":"C1","p":24000,"ft":"v"},
             "D2":{"n":"Cold Coffee","c":"C2","vg":[{"id":"G","n":"Size","o":[{"id":"A","n":"Half","p":9000},{"id":"B","n":"Full","p":16000}]}]},
             "D3":{"n":"खीर","c":"C1","p":9000}}})");
    using enum ReviewState;
    // Case, punctuation, a plural s and "&" for "and" don't separate names, but a different Hindi
    // vowel ending does. The order of the rows matters: the second Paneer Tikka is a repeat
    // because of the first, and "soup" becomes "Soups" because of the row before it.
    const struct { ImportRow row; ReviewState state; const char *category, *name; } cases[]{
        {{.category = "starter", .name = "PANEER-TIKKA!", .price = 24000}, Same, "Starters", "Paneer Tikka"},
        {{.category = "Starters", .name = "paneer tikka", .price = 100}, Repeat, "Starters", "Paneer Tikka"},
        {{.category = "Starters", .name = "खीरा", .price = 5000}, Added, "Starters", "खीरा"},           // cucumber is no pudding
        {{.category = "Drinks & Shakes", .name = "Cold coffee", .sizes = {{"half", 9000}, {"FULL", 16000}}}, Same, "Drink and Shake", "Cold Coffee"},
        {{.category = "Starters", .name = "Cold Coffee", .price = 100}, Elsewhere, "Starters", "Cold Coffee"},
        {{.category = "Soups ", .name = " Tomato ", .price = 100}, Added, "Soups", "Tomato"},
        {{.category = "soup", .name = "Corn"}, NoPrice, "Soups", "Corn"},
    };
    QList<ImportRow> rows;
    for (const auto &each : cases)
        rows << each.row;
    const QList<ReviewCheck> checks = reviewImport(menu, rows);
    // Result i belongs to row i, so the rows can be compared with the cases by index.
    for (qsizetype i = 0; i < checks.size(); ++i) {
        EXPECT_EQ(checks[i].state, cases[i].state) << i;
        EXPECT_EQ(checks[i].row.category, cases[i].category) << i;
        EXPECT_EQ(checks[i].row.name, cases[i].name) << i;
    }
    EXPECT_EQ(checks[4].elsewhere, "Drink and Shake");
    // Cold Coffee is in another category, but Starters itself exists, so only Soups is new.
    EXPECT_TRUE(checks[5].newCategory && !checks[4].newCategory);
    EXPECT_EQ(newCategories(menu, rows), QStringList{"Soups"});

    // Reviews one row on its own, so no earlier row can turn it into a repeat.
    const auto stateOf = [&menu](const ImportRow &row) { return reviewImport(menu, {row}).first().state; };
    // Each differs in one way from the stored dish: the food type, the order of the sizes with
    // equal prices, and one price in place of two.
    EXPECT_EQ(stateOf({.category = "Starters", .name = "Paneer Tikka", .price = 24000, .foodType = FoodType::NonVeg}), Updated);
    EXPECT_EQ(stateOf({.category = "Drink and Shake", .name = "Cold Coffee", .sizes = {{"Full", 16000}, {"Half", 9000}}}), Updated);
    EXPECT_EQ(stateOf({.category = "Drink and Shake", .name = "Cold Coffee", .price = 16000}), Updated);
}

// Somebody downloads the menu and brings it back as it was: neither taxes nor sizes nor what they take from the stock may go.
TEST(MenuSheet, ImportedUnchangedChangesNothing)
{
    // The x in the delimiter is needed because the text contains a bracket followed by a quote,
    // after "boneless", which would end a plain raw string. The menu collects hard cases: names
    // with commas and quotes, categories and dishes that differ just in case or a blank, nine
    // sizes, and two dishes called Fish.
    const Menu menu = menuOf(R"x({
        "c":{"C1":{"n":"Pizza, pasta & \"more\"","o":20},"C2":{"n":"Tea","o":10},"C3":{"n":"tea","o":30}},
        "d":{"D1":{"n":"Water","c":"C2","p":2000,"tx":{"r":18,"i":1},"hs":"2201"},
             "D2":{"n":"Chai","c":"C2","p":1550,"o":10},"D3":{"n":"chai ","c":"C2","p":2050,"o":20},"D4":{"n":"Chai","c":"C3","p":3000},
             "D5":{"n":"Nine","c":"C1","vg":[{"id":"G","n":"Plate","o":[
                 {"id":"1","n":"1","p":100,"l":[["I1",1]]},{"id":"2","n":"2","p":200},{"id":"3","n":"3","p":300},{"id":"4","n":"4","p":400},{"id":"5","n":"5","p":500},
                 {"id":"6","n":"6","p":600},{"id":"7","n":"7","p":700},{"id":"8","n":"8","p":800},{"id":"9","n":"9","p":900}]}]},
             "D6":{"n":"Half and full","c":"C1","vg":[{"id":"G","n":"Size","o":[{"id":"A","n":"Half","p":9000,"l":[["I1",1]]},{"id":"B","n":"Full","p":16000}]},{"id":"H","n":"Extra","o":[{"id":"E","n":"Egg","p":10}]}]},
             "D7":{"n":"Chicken","c":"C1","vg":[{"id":"G","n":"Size","o":[{"id":"A","n":"Half","p":9000},{"id":"B","n":"Full (2 pcs, boneless)","p":16000}]}]},
             "D8":{"n":"Fish","c":"C1","pb":1},"D9":{"n":"Fish","c":"C1","p":25000,"o":5}}})x");
    const QList<QStringList> rows = readXlsxTable(buildXlsx({menuSheet(menu)}));
    // A heading and one row for each of the nine dishes.
    ASSERT_EQ(rows.size(), 10);
    // Tea comes before the pizza category by its order of 10, although it stands second in the
    // menu. The empty cell is the missing food type. The row shows the rate of 18 but not that it
    // is inclusive.
    EXPECT_EQ(rows[1].join('|'), "Tea|Water|20|18||2201");
    const ColumnGuess guess = guessColumns(rows);
    EXPECT_TRUE(guess.sure);
    ImportResult read = parseMenuTable(rows, guess.map);
    // Six rows and three problems account for the nine dishes, which have six different names
    // apart from case and blanks.
    EXPECT_EQ(read.rows.size(), 6);
    EXPECT_EQ(read.problems.size(), 3);
    // The flag is false and the default rate 5, yet Water must stay inclusive and the dishes
    // without tax must stay so.
    EXPECT_TRUE(planMenuImport(menu, read.rows, false, 5).patches.isEmpty());

    // The first of two is priced at billing, and its row left out: a new price is the other one's.
    const auto fish = std::ranges::find(read.rows, "Fish", &ImportRow::name);
    EXPECT_EQ(reviewImport(menu, {*fish}).first().state, ReviewState::Same);
    // Changes the parsed row in place, which is why the result of parsing isn't const.
    fish->price = 26000;
    EXPECT_EQ(reviewImport(menu, {*fish}).first().dish->id, "D9");
    const MenuImportPlan plan = planMenuImport(menu, {*fish}, false);
    ASSERT_EQ(plan.patches.size(), 1);
    EXPECT_TRUE(plan.patches.first().contains("d.D9"));

    // Uses the columns guessed for the exported menu, so the template has to keep the same layout.
    // It must also hold the same dishes as the example text.
    EXPECT_EQ(parseMenuTable(readXlsxTable(buildXlsx({menuTemplate()})), guess.map).rows, parseMenuImport(importExample()).rows);
}
