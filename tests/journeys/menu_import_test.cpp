// An owner brings a whole menu in.
#include "features/data/live_records.h"
#include "features/menu/menu_models.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QClipboard>
#include <QGuiApplication>
#include <gtest/gtest.h>

TEST(MenuImport, PastedRowsBecomeDishes)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "menu import");
    owner.click("Menu");
    owner.click("Import from Excel");
    owner.click("Show an example");
    owner.sees("4 dishes ready");
    owner.sees("Biryani · Chicken Biryani · 0 · 5% · Non-veg");
    QGuiApplication::clipboard()->setText("Desserts\tKulfi\tRs. 80/-\nDesserts\tFalooda\t120/200\n");
    owner.click("Paste");
    owner.sees("1 dish ready · 1 row skipped");
    owner.sees("Row 2 (Falooda): no price");
    owner.click("Import 1 dish");
    owner.seesNo("Import menu");
    const auto menu = menuProvider(demo.till().providers, demo.demo.restaurantId);
    owner.until([&] {
        const QList<Dish> dishes = menu->isReady() ? menu->valueOr(Menu::empty()).dishes.all() : QList<Dish>();
        return std::ranges::any_of(dishes, [](const Dish &dish) { return dish.name == u"Kulfi" && dish.price == 8000; });
    }, "Kulfi on the menu");
}
