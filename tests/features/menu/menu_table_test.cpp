/*
 * Feeds pasted menus, spreadsheets and till exports to the table import and compares the dishes
 * that come out. Text is split into cells, columns are guessed from headings or contents, and rows
 * become dishes or complaints; the tests enter at several of these stages. Results are flattened
 * to strings so that one list of cases can cover prices, sizes, tax and rejected rows together.
 */
#include "features/menu/menu_table.h"
#include <gtest/gtest.h>

namespace {

// Prices are in hundredths, so 240 shows as 24000. Sizes, tax, food type and HSN appear just where
// the row has them, and the complaints follow after the last row.
std::string shown(const ImportResult &result)
{
    QStringList lines;
    for (const ImportRow &row : result.rows) {
        QString line = row.category + '/' + row.name + ' ' + QString::number(row.price);
        for (const ImportSize &size : row.sizes)
            line += ' ' + size.label + '=' + QString::number(size.price);
        if (row.tax)
            line += ' ' + QString::number(*row.tax) + '%';
        if (row.foodType)
            line += ' ' + foodTypeCode(*row.foodType);
        lines << line + (row.hsn ? ' ' + *row.hsn : QString());
    }
    // Unclear replaces the whole text, so those cases say nothing about the rows or complaints
    // behind it.
    return result.unclear ? "unclear" : (lines + result.problems).join('\n').toStdString();
}

std::string read(const char *text)
{
    return shown(parseMenuImport(text));
}

}

TEST(MenuTable, ReadsWhatPeoplePaste)
{
    // In the spreadsheet case an empty category takes the one above, so Bhel lands in Snacks. A
    // GST of 0 leaves the tax unset, the HSN 2106.90 loses its dot while 12 is dropped, and
    // 120/200 counts as no price. Row numbers include the heading line, which makes Chaat row 4.
    // Quotes that do not enclose a whole cell stay in the text, as in 9" Pizza.
    const struct { const char *text; std::string dishes; } cases[]{
        {"", "Nothing to import."},
        // a chat's answer
        {"Here is **your** menu:\n```\n| Category | Name | Price | Sizes |\n|:---|---|--:|---|\n| Starters | **Paneer Tikka** | 240 | |\n|  | Dal | | Half=180; Full=320 |\n```\nEnjoy | it",
         "Starters/Paneer Tikka 24000\nStarters/Dal 0 Half=18000 Full=32000"},
        // a spreadsheet, with merged categories and prices as people write them
        {"Section\tDish\tMRP\tGST %\tVeg/Non-veg\tHSN\nSnacks\tVada\tRs. 40/-\t5%\tVeg\t2106.90\n\tBhel\t₹1,200.50\t0\tNV\t12\n\tChaat\t120/200\t\t\t\n\t\t30\t\t\t\n\tTea\t10\t120\t\t\n\tPoha\tRs.60\tGST 5\tJain\t",
         "Snacks/Vada 4000 5% v 210690\nSnacks/Bhel 120050 n\nSnacks/Poha 6000 5%\nRow 4 (Chaat): no price\nRow 5: no name\nRow 6 (Tea): tax must be 0–100%"},
        {"Name\tPrice\n\"Tea, 5\"\" cup\"\t10\n\"Special\" and \"best\"\t20\n9\" Pizza\t300", "Menu/Tea, 5\" cup 1000\nMenu/\"Special\" and \"best\" 2000\nMenu/9\" Pizza 30000"},
        // as tills export it
        {"Item Code,Item Group,Item Name,Item Rate\r\n101,Pizza,Margherita 9\",250\r\n102,\"Pizza, large\",\"Farm \"\"house\"\"\",400\r\n103,Pizza,Corn 12\",300\r\n,,,\r\n",
         "Pizza/Margherita 9\" 25000\nPizza, large/Farm \"house\" 40000\nPizza/Corn 12\" 30000"},
        {"Starters,Paneer Tikka,240\n\"Starters,Gobi,180", "Starters/Paneer Tikka 24000\n\"Starters/Gobi 18000"},
        {",Tea,10\n,Coffee,0", "Menu/Tea 1000\nRow 2 (Coffee): no price"},
        // headings that say nothing: no dish is called 60
        {"Dish\tCost\tTax\nMasala Puri\t60\t5\n\n", "unclear"},
        {"Dish\tCost\tTax\nMasala Puri\t60\t5\nPaneer Tikka\t240\t5\nSurmai Fry\tAs per size\t5", "unclear"},
        {"Dish\tCost\tTax\nMasala Puri\t60\t5\nSurmai Fry\tAs per size\t5", "unclear"},
        {"1,2,3\n4,5,6", "unclear"},
        {"Filter Coffee 40\nMasala Chai 25", "unclear"},
        {"Category,Name,Price\nSweets,65,240", "Sweets/65 24000"},
        // sizes
        {"Name,Price,Sizes\nTea,250,Half=180\nDal,,Half 180\nRice,0,\"Half=180, Full=1,320\"\nSoup,,180\nNan,5,Rs 20;Rs 30",
         "Menu/Tea 25000\nMenu/Dal 18000\nMenu/Rice 0 Half=18000 Full=132000\nMenu/Nan 500\nRow 5 (Soup): no price"},
        {"Coffee, Cappuccino, , 5, Veg, , Small=80; Large=110\nCoffee, Black Coffee, 30\nCoffee, Espresso, 50",
         "Coffee/Cappuccino 0 Small=8000 Large=11000 5% v\nCoffee/Black Coffee 3000\nCoffee/Espresso 5000"},
    };
    // The size cases turn on how many sizes a row has. Two or more replace the price, so Rice has
    // price 0 and two sizes. A single one fills in a missing price (Dal, Half 180, becomes 18000)
    // but gives way to a price that is there (Tea stays 25000). Amounts without a label are no
    // sizes, so Nan keeps 500 and Soup has no price.
    for (const auto &[text, dishes] : cases)
        EXPECT_EQ(read(text), dishes) << text;
    // The example offered to users must itself be readable, including a dish name that ends in a
    // number.
    EXPECT_EQ(read(qPrintable(importExample())), "Starters/Paneer Tikka 24000 5% v\nStarters/Chicken 65 28000 5% n\nBiryani/Chicken Biryani 0 Half=18000 Full=32000 5% n\nBeverages/Fresh Lime Soda 9000 5% v");
    EXPECT_EQ(read(qPrintable(QString(81, 'x') + ",Tea,10")), "Row 1: name longer than 80 characters");
    // Input of ten million empty cells gives back an empty table instead of being built up.
    EXPECT_TRUE(splitTable(QString(",").repeated(10'000'000)).isEmpty());
}

TEST(MenuTable, KnowsAListThatSaysNoTax)
{
    EXPECT_TRUE(parseMenuImport("Name,Price,Tax\nMilk Packet,30,0\nCurd Cup,20,0").isUntaxed);
    EXPECT_FALSE(parseMenuImport("Name,Price,Tax\nMilk Packet,30,0\nPaneer,90,5").isUntaxed);
    // An empty tax cell is not a stated 0, so the list does not count as untaxed.
    EXPECT_FALSE(parseMenuImport("Name,Price,Tax\nMilk Packet,30,").isUntaxed);
}

TEST(MenuTable, GuessesColumns)
{
    // Columns count from 0, and -1 means not found. A guess is sure when both name and price were
    // recognised; otherwise it may fall back to the usual places 1 and 2, as for the rows of bare
    // digits. "Product ID" must not be taken for the name.
    const struct { const char *text; bool sure, header; int name, price; } cases[]{
        {"Section,Dish,MRP", true, true, 1, 2},
        {"Dish,Category", false, true, 0, -1},
        {"Dish,Veg", false, true, 1, 2},                                   // no headings that are known: as the columns usually stand
        {"Starters,Paneer Tikka,240\nStarters,Gobi,180", true, false, 1, 2},
        {"1,2,3\n4,5,6", false, false, 1, 2},
        {"Product ID,Product Name,Product Price,Size", true, true, 1, 2},
    };
    for (const auto &[text, sure, header, name, price] : cases) {
        const ColumnGuess guess = guessColumns(splitTable(text));
        EXPECT_EQ(guess.sure, sure) << text;
        EXPECT_EQ(guess.map.hasHeader, header) << text;
        EXPECT_EQ(guess.map.columns.value(ImportField::Name, -1), name) << text;
        EXPECT_EQ(guess.map.columns.value(ImportField::Price, -1), price) << text;
    }
}

TEST(MenuTable, TheNumbersOfRowsAreNoCategories)
{
    // Numbers that run 1, 2, 3 down the first column are a count of rows, with or without a dot or
    // heading, so the dishes get the stock category.
    for (const char *text : {"1\tTea\t20\n2\tSamosa\t15\n3\tPoha\t40", "Sr. No.,Particulars,Rate\n1.,Tea,20\n2.,Samosa,15\n3.,Poha,40"}) {
        const QList<ImportRow> rows = parseMenuImport(text).rows;
        ASSERT_EQ(rows.size(), 3) << text;
        for (const ImportRow &row : rows)
            EXPECT_EQ(row.category, "Menu") << text;
    }
}

TEST(MenuTable, ReadsSizes)
{
    // A comma inside a number does not split: "Large 1,200" is one size of 120000. Labels are
    // compared without regard to case and the first wins, so "HALF 2" is dropped after "half 1",
    // as is a price of 0. The list stops at eight sizes, and an overlong label costs its size.
    const std::pair<const char *, const char *> cases[]{
        {"Half=180; Full=320", "Half=18000 Full=32000"}, {"Small 120, Large 1,200", "Small=12000 Large=120000"}, {"Regular: ₹99.50", "Regular=9950"},
        {"Burgers 120 | Half Rs.180/-", "Burgers=12000 Half=18000"}, {"180", ""}, {"Rs. 180", ""}, {"₹180", ""}, {"1,200.50", ""}, {"half 1; HALF 2; Full 0", "half=100"},
        {"a 1;b 2;c 3;d 4;e 5;f 6;g 7;h 8;i 9", "a=100 b=200 c=300 d=400 e=500 f=600 g=700 h=800"}, {"A label that is far too long 5", ""}, {"Full (2 pcs) – 80", "Full (2 pcs)=8000"},
    };
    for (const auto &[text, sizes] : cases) {
        QStringList read;
        for (const ImportSize &size : parseSizes(text))
            read << size.label + '=' + QString::number(size.price);
        EXPECT_EQ(read.join(' '), sizes) << text;
    }
}
