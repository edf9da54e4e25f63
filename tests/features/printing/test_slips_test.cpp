/*
 * Checks the sample kitchen ticket and the sample bill. Both are made from the restaurant's own
 * dishes where some are fit for it, and from built-in ones otherwise; the bill also follows the
 * restaurant's settings and the dish's tax.
 */
#include "features/printing/test_slips.h"
#include <gtest/gtest.h>

namespace {

Menu menuOf(const QList<Dish> &dishes)
{
    Menu menu = Menu::empty();
    menu.stations.add({"S2", "Coffee bar"});
    for (const Dish &dish : dishes)
        menu.dishes.add(dish);
    return menu;
}

Dish dish(const QString &name, qint64 price, qint64 order = 0)
{
    Dish dish;
    dish.id = dish.name = name;
    dish.price = price;
    dish.order = order;
    return dish;
}

QStringList names(const QList<BillLine> &lines)
{
    QStringList names;
    for (const BillLine &line : lines)
        names << line.name;
    return names;
}

TEST(TestSlips, ShowTheFirstDishesThatAreSoldByCount)
{
    // Halwa is kept out because it is sold by weight, idli because it is inactive, water because
    // it has no price. Of the two left, Dosa's order 1 comes before Tea's 5.
    Dish tea = dish("Tea", 2000, 5), halwa = dish("Halwa", 50000), idli = dish("Idli", 5000);
    tea.stationId = "S2";
    halwa.unit = "kg";
    idli.active = false;
    const Menu menu = menuOf({tea, dish("Dosa", 9000, 1), idli, halwa, dish("Water", 0)});
    EXPECT_EQ(names(sampleKot(menu, "Asha", 0).lines), (QStringList{"Dosa", "Tea"}));
    EXPECT_EQ(names(sampleKot(menu, "Asha", 0, QStringList{"S2"}).lines), QStringList{"Tea"});
    // No dish belongs to S9, so the choice falls back to the whole menu rather than an empty
    // ticket.
    EXPECT_EQ(names(sampleKot(menu, "Asha", 0, QStringList{"S9"}).lines), (QStringList{"Dosa", "Tea"}));
    EXPECT_EQ(names(sampleKot(menuOf({halwa}), {}, 0).lines),
              (QStringList{"Masala Dosa", "Filter Coffee", "Veg Biryani"}));
}

TEST(TestSlips, TheBillFollowsTheSettings)
{
    const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner",
                                .settings = parseJsonObject(R"({"inv":{"px":"AN/"},"bl":{"ro":"off"}})")};
    Dish tea = dish("Tea", 2025);
    tea.tax = DishTax{5, false};
    const Bill bill = sampleBill(restaurant, menuOf({tea}), "cash", {}, 1'800'000'000);
    EXPECT_EQ(bill.number, "AN/001");
    // Two teas at 2025 make 4050; 5% on top adds 202.5, and 4252.5 rounds to 4253.
    EXPECT_EQ(bill.total, 4253);
    EXPECT_EQ(bill.payments, (Payments{{"cash", 4253}}));
    EXPECT_EQ(bill.cashReceived, 4253);
    EXPECT_EQ(bill.billedBy, std::nullopt);
    EXPECT_EQ(sampleBill(restaurant, Menu::empty(), "upi1", "Asha", 1'800'000'000).total, 46000);
}

}
