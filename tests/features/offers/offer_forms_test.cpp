/*
 * Checks what lies between an offer form and the stored rule: cleaning the typed rule, naming its
 * problems, turning it into a settings patch and describing it in words. withoutHidden has to run
 * before problemsOf, so that fields the form doesn't show can't cause a problem. Edits are merged
 * field by field with what is stored, which lets two people change the same rule. The helpers work
 * on values alone and keep no state between calls.
 */
#include "features/offers/offer_forms.h"
#include "features/menu/menu_models.h"
#include "features/settings/settings_patch.h"
#include <gtest/gtest.h>

TEST(OfferForms, SayWhatIsWrong)
{
    const auto with = [](OfferType type, double value, DishIds items) { return Offer{.id = {}, .name = "Deal", .type = type, .value = value, .items = std::move(items)}; };
    using enum OfferType;
    // Each of these breaks one rule, except nameless, which lacks a name and an amount so that
    // both problems must be reported together. The 100.01 is just over the limit for a percentage.
    Offer nameless = with(BillDiscount, 0, {}), costly = with(ItemDiscount, 100.01, {}), nowhere = with(FreeItem, 0, {"a"}), never = with(BillDiscount, 10, {});
    nameless.name.clear();
    nowhere.orderTypes.clear();
    never.days.clear();
    DishIds many;
    // The ids must differ, for a set would drop repeats. Padding the number to three places makes
    // each id seven characters long, whatever the number.
    for (int i = 0; i < 106; ++i)
        many.insert(QStringLiteral("dish%1").arg(i, 3));
    // Name and value have messages of their own; other problems go into rest, with field saying
    // where in the form they belong. A free item needs no value, so 0 passes there.
    const std::pair<Offer, RuleProblems> cases[] = {
        {with(BillDiscount, 10, {}), {}},
        {nameless, {.name = "Give the offer a name", .value = "Enter an amount"}},
        {with(ItemDiscount, 100, {}), {}},
        {costly, {.value = "A percentage can be at most 100"}},
        {with(ComboPrice, 500, {"a", "b"}), {}},                 // always an amount
        {with(ComboPrice, 500, {"a"}), {.rest = "Choose at least two dishes for the combo.", .field = "items"}},
        {with(FreeItem, 0, {}), {.rest = "Choose the dishes this offer is for.", .field = "items"}},
        {nowhere, {.rest = "Choose at least one order type.", .field = "orderTypes"}},
        {never, {.rest = "Choose at least one day.", .field = "days"}},
        {with(ItemDiscount, 10, many), {.rest = "Choose fewer dishes.", .field = "items"}},
    };
    for (const auto &[offer, problems] : cases)
        EXPECT_EQ(problemsOf(withoutHidden(offer)), problems) << qPrintable(offerTypeLabel(offer.type));
}

TEST(OfferForms, KeepWhatBelongsToTheRule)
{
    // Carries settings of several offer types at once, as when somebody fills in a form and then
    // switches the type.
    const Offer typed{.id = {}, .name = " Deal ", .type = OfferType::ItemDiscount, .value = 10, .minBill = 999, .items = {"a"}, .gets = {"b"}, .minVisits = 3};
    const Offer kept = withoutHidden(typed);
    // An item discount keeps its dishes but loses the free dishes, the minimum bill and the
    // visits. The name is trimmed.
    EXPECT_EQ(kept, (Offer{.id = {}, .name = "Deal", .type = OfferType::ItemDiscount, .value = 10, .items = {"a"}}));   // no minimum that nobody sees
    Offer bill = typed;
    bill.type = OfferType::BillDiscount;
    bill.audience = Audience::Visits;
    // The other way round for a bill discount: the dishes go and the minimum stays. The visits
    // stay too, because the audience now asks for them.
    EXPECT_EQ(withoutHidden(bill), (Offer{.id = {}, .name = "Deal", .value = 10, .minBill = 999, .audience = Audience::Visits, .minVisits = 3}));
    // Order types only matter to a charge that is added automatically, and this one isn't.
    EXPECT_TRUE(withoutHidden(Adjustment{.id = {}, .orderTypes = everyOrderType}).orderTypes.empty());
}

TEST(OfferForms, PatchesComeBackAsTheRule)
{
    const Offer offer{.id = "deal", .name = "₹50 off", .value = 12.5};
    // Applies the patch to empty settings and reads the book back, so writing and reading are
    // checked together.
    const JsonObject settings = applySettingsPatch({}, rulePatch(RuleKind::Offer, offer.id, offer.toJson()));
    EXPECT_EQ(OfferBook::fromSettings(settings), (OfferBook{.offers = {offer}}));
    // A patch without a rule deletes it, and the group it was in goes too once it is empty.
    EXPECT_TRUE(applySettingsPatch(settings, rulePatch(RuleKind::Offer, offer.id, std::nullopt)).empty());
}

TEST(OfferForms, ChangeOnlyWhatSomebodyChanged)
{
    const Offer opened{.id = "deal", .name = "Deal", .value = 10};
    // Two people opened the same offer. "paused" is what one of them has saved since; "renamed"
    // and "free" are what the other might save from the older copy.
    Offer paused = opened, renamed = opened, free = opened;
    paused.active = false;
    paused.value = 20;
    renamed.name = "Monsoon deal";
    free.type = OfferType::FreeItem;
    free.items = {"chai"};
    // Takes the stored rule, the one the form opened with and the one it ended with, and applies
    // only the difference between the last two to the first.
    const auto changed = [&](const Offer &after) { return *Offer::fromJson("deal", changedRule(paused.toJson(), opened.toJson(), after.toJson())); };
    // Only the name was changed here, so the stored value of 20 and the pause are kept.
    EXPECT_EQ(changed(renamed), (Offer{.id = "deal", .name = "Monsoon deal", .value = 20, .active = false}));
    // A new type brings its value along from the form, 10 instead of the stored 20, although
    // nobody typed it again. The pause has nothing to do with the type and stays.
    EXPECT_EQ(changed(free), (Offer{.id = "deal", .name = "Deal", .type = OfferType::FreeItem, .value = 10, .items = {"chai"}, .active = false}));
}

TEST(OfferForms, TellRulesInALine)
{
    const std::pair<Offer, const char *> cases[] = {
        {{.id = {}, .amount = Amount::Fixed, .value = 50, .minBill = 999}, "₹50 off the bill over ₹999"},
        {{.id = {}, .type = OfferType::ItemDiscount, .value = 12.5}, "12.5% off items"},
        {{.id = {}, .type = OfferType::BuyXGetY, .buyQty = 2}, "Buy 2, get 1 free"},
        {{.id = {}, .type = OfferType::ComboPrice, .value = 299}, "Combo for ₹299"},
        {{.id = {}, .type = OfferType::FreeItem, .minBill = 500}, "Free item over ₹500"},
    };
    // The currency sign is passed in. An offer with no getQty gives 1 free, and a combo shows an
    // amount though its amount field wasn't set.
    for (const auto &[offer, line] : cases)
        EXPECT_EQ(dealLine(offer, "₹"), line);
    Menu menu;
    for (const char *name : {"Naan", "Kulfi", "Lassi"}) {
        Dish dish;
        // Using the name as the id lets the offers below refer to dishes by name.
        dish.id = dish.name = name;
        menu.dishes.add(dish);
    }
    // Up to two dishes are named and three are counted. An id that the menu no longer has reads as
    // Deleted dish instead of vanishing, and a bill discount has no dishes to tell.
    const std::pair<Offer, const char *> dishes[] = {
        {{.id = {}, .type = OfferType::ItemDiscount}, "Every dish"},
        {{.id = {}, .type = OfferType::BuyXGetY, .items = {"Naan"}, .gets = {"Kulfi"}}, "Naan, get Kulfi"},
        {{.id = {}, .type = OfferType::ComboPrice, .items = {"Naan", "gone"}}, "Naan, Deleted dish"},
        {{.id = {}, .type = OfferType::FreeItem, .items = {"Naan", "Kulfi", "Lassi"}}, "3 dishes"},
        {{.id = {}}, ""},
    };
    for (const auto &[offer, line] : dishes)
        EXPECT_EQ(dishesLine(offer, menu), line);
    EXPECT_EQ(whenLine(Offer{.id = {}, .orderTypes = {OrderType::DineIn}, .days = {6, 7}}), "Dine-in · Weekends");
    EXPECT_EQ(whenLine(Adjustment{.id = {}, .automatic = true, .orderTypes = {OrderType::Takeaway}}, RuleKind::Charge), "Added automatically · Takeaway");
    // The same rule as above, but a discount is put on by the cashier, so its automatic mark and
    // order types are not mentioned.
    EXPECT_EQ(whenLine(Adjustment{.id = {}, .automatic = true, .orderTypes = {OrderType::Takeaway}}, RuleKind::Discount), "Added by the cashier when needed");
    EXPECT_EQ(valueHelp(Amount::Percent, RuleKind::Charge, "₹"), "Worked out on the bill total, e.g. 5% of ₹1,000 is ₹50.");
    EXPECT_EQ(visitsHelp(3), "Once they have 3 earlier bills. Visits are counted while loyalty is on.");
}
