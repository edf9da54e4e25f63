/*
 * Builds one JSON patch that holds the demo's offers, discounts and charges. Offers refer to
 * dishes by id, so the demo menu is parsed first and the dish names written here are looked up in
 * it. Each rule is then turned into patch entries under its kind, and the entries of all three
 * groups are merged into the object that is returned.
 */
#include "cloud/demo/demo.h"
#include "features/menu/menu_models.h"
#include "features/offers/offer_forms.h"

namespace cloud {

// Some of each kind. None comes on a bill by itself unless its customer has earned it: the others are paused.
JsonObject demoOffers()
{
    const Menu menu = Menu::fromJson(demoMenu());
    // Matches by exact name. A name the menu lacks adds no id and gives no error, so renaming a
    // dish in demoMenu() makes its offer here cover fewer dishes without notice.
    const auto dishes = [&](std::initializer_list<const char *> names) {
        DishIds ids;
        for (const Dish &dish : menu.dishes)
            if (std::ranges::find(names, dish.name) != names.end())
                ids.insert(dish.id);
        return ids;
    };
    const Offer offers[] = {
        {.id = "weekend", .name = "Weekend 10% off", .value = 10, .minBill = 1500, .days = {6, 7}, .active = false},
        {.id = "drinks", .name = "Drinks for wallet guests", .type = OfferType::ItemDiscount, .value = 20, .items = dishes({"Sweet Lassi", "Mango Lassi", "Fresh Lime Soda"}),
         .audience = Audience::Wallet},
        {.id = "naan", .name = "Third naan free", .type = OfferType::BuyXGetY, .buyQty = 2, .items = dishes({"Butter Naan", "Garlic Naan"}), .orderTypes = {OrderType::DineIn},
         .days = {1, 2, 3, 4, 5}, .audience = Audience::Visits, .minVisits = 10},
        {.id = "lunch", .name = "Biryani and lassi", .type = OfferType::ComboPrice, .amount = Amount::Fixed, .value = 299, .items = dishes({"Veg Biryani", "Sweet Lassi"}),
         .days = {1, 2, 3, 4, 5}, .active = false},
        {.id = "sweet", .name = "A sweet on your birthday", .type = OfferType::FreeItem, .minBill = 1500, .items = dishes({"Gulab Jamun", "Rasmalai"}), .audience = Audience::Birthday},
    };
    const Adjustment discounts[] = {{.id = "team", .name = "Staff discount", .value = 20},
                                    {.id = "festival", .name = "Festival discount", .value = 10},
                                    {.id = "regulars", .name = "Regulars", .amount = Amount::Fixed, .value = 50}};
    // The service charge is automatic, so active = false is what keeps it off dine-in bills.
    // Packing is active but not marked automatic.
    const Adjustment charges[] = {{.id = "packing", .name = "Packing charge", .amount = Amount::Fixed, .value = 20},
                                  {.id = "service", .name = "Service charge", .value = 5, .automatic = true, .orderTypes = {OrderType::DineIn}, .active = false}};
    JsonObject patch;
    // insert() keeps the value that is already there, so if two rules gave the same key, the later
    // one would be dropped without an error.
    const auto add = [&](RuleKind kind, const auto &rules) {
        for (const auto &rule : rules)
            for (const auto &entry : rulePatch(kind, rule.id, rule.toJson()))
                patch.insert(entry);
    };
    add(RuleKind::Offer, offers);
    add(RuleKind::Discount, discounts);
    add(RuleKind::Charge, charges);
    return patch;
}

}
