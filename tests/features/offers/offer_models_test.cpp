/*
 * Checks how offers, charges and discounts are read from settings and written back. The stored
 * form is short and leaves out many defaults, so reading has to fill in exactly what writing
 * omitted. Damaged or unknown rules are dropped one at a time without losing the rest of the book.
 * The id is the key in the settings and not part of the rule's own JSON, which is why it is passed
 * separately.
 */
#include "features/offers/offer_models.h"
#include <gtest/gtest.h>

namespace {

std::optional<Offer> offer(std::string_view json) { return Offer::fromJson("r1", parseJson(json).value()); }

QStringList namesOf(const auto &rules)
{
    QStringList names;
    for (const auto &rule : rules)
        names << rule.name;
    return names;
}

}

TEST(OfferRules, LimitsLeftOutMeanEverywhereForOffersAndNowhereForPresets)
{
    // Without limits an offer holds for all four order types and all seven days.
    const Offer open = offer(R"({"t": "freeItem"})").value();
    EXPECT_EQ(open, (Offer{.id = "r1", .type = OfferType::FreeItem}));
    EXPECT_EQ(open.orderTypes.size(), 4u);
    EXPECT_EQ(open.days.size(), 7u);
    // An empty list isn't the same as a missing one: it means no order type at all.
    EXPECT_TRUE(offer(R"({"t": "freeItem", "ot": []})")->orderTypes.empty());
    EXPECT_TRUE(Adjustment::fromJson("r1", parseJson(R"({"au": 1})").value())->orderTypes.empty());
}

TEST(OfferRules, ReadsWhatItKnowsOfLimits)
{
    // Unknown entries are skipped one by one. The number 12 becomes the dish id "12"; the days 0
    // and 8 are out of range, "5" is text, and day 3 remains once. Zero visits falls back to the
    // default, and off as true doesn't pause the offer, which is stored as 1.
    const Offer read = offer(R"({"t": "itemDiscount", "a": "f", "i": [12, "d3"], "ot": ["delivery", "drone", 4],
        "d": [0, 3, 3.7, 8, "5"], "au": "visits", "vn": 0, "off": true})").value();
    EXPECT_EQ(read, (Offer{.id = "r1", .type = OfferType::ItemDiscount, .amount = Amount::Fixed, .items = {"12", "d3"},
                           .orderTypes = {OrderType::Delivery}, .days = {3}, .audience = Audience::Visits}));
}

TEST(OfferRules, AreStoredInShort)
{
    const std::pair<Offer, const char *> cases[] = {
        {{.id = "r1", .name = "Weekend", .value = 10, .days = {7, 6}}, R"({"n":"Weekend","t":"billDiscount","v":10.0,"d":[6,7]})"},
        {{.id = "r1", .name = "3 for 2", .type = OfferType::BuyXGetY, .buyQty = 2, .items = {"b", "a"}, .gets = {"c"}, .active = false},
         R"({"n":"3 for 2","t":"buyXGetY","bq":2,"gq":1,"i":["a","b"],"g":["c"],"off":1})"},
        {{.id = "r1", .name = "Regulars", .amount = Amount::Fixed, .value = 12.5, .minBill = 300,
          .orderTypes = {OrderType::Takeaway, OrderType::DineIn}, .audience = Audience::Visits, .minVisits = 5},
         R"({"n":"Regulars","t":"billDiscount","a":"f","v":12.5,"mb":300.0,"ot":["dineIn","takeaway"],"au":"visits","vn":5})"},
    };
    // Sets are written in a fixed order, so days given as 7, 6 come out as 6, 7. Reading the text
    // back must give the same rule, which shows that what was left out equals the defaults.
    for (const auto &[rule, text] : cases) {
        EXPECT_EQ(writeJson(rule.toJson()), text);
        EXPECT_EQ(offer(text), rule);
    }
    const Adjustment packing{.id = "r1", .name = "Packing", .automatic = true, .orderTypes = {OrderType::Takeaway}};
    EXPECT_EQ(writeJson(packing.toJson()), R"({"n":"Packing","v":0.0,"au":1,"ot":["takeaway"]})");
    EXPECT_EQ(Adjustment::fromJson("r1", packing.toJson()), packing);
}

TEST(OfferBook, LeavesOutWhatItCantReadAndSortsByName)
{
    // A rule is stored as JSON text, but a plain object such as "b" is read too. Each x entry is
    // broken in its own way, for instance cut short, of an unknown type or with text for a number,
    // and must disappear alone. A list where the charges should be counts as no charges.
    const JsonObject settings = parseJsonObject(R"({
        "of": {"a": "{\"n\":\"cherry\",\"t\":\"freeItem\"}", "b": {"n": "Banana", "t": "comboPrice"}, "c": "{\"n\":\"apple\",\"t\":\"freeItem\"}",
               "x1": "{\"n\":", "x2": 5, "x3": "{\"n\":\"X\",\"t\":\"raffle\"}", "x4": "{\"t\":\"freeItem\",\"v\":\"10\"}",
               "x5": "{\"t\":\"freeItem\",\"n\":5}", "x6": "{\"t\":\"buyXGetY\",\"bq\":[]}"},
        "ch": [],
        "dc": {"d": "{\"n\":\"Staff\",\"v\":20}", "x1": "[]"}})");
    const OfferBook book = OfferBook::fromSettings(settings);
    // Case is ignored in sorting, otherwise Banana would come before apple.
    EXPECT_EQ(namesOf(book.offers), (QStringList{"apple", "Banana", "cherry"}));
    EXPECT_EQ(book.offers.at(1).id, "b");
    EXPECT_TRUE(book.charges.empty());
    EXPECT_EQ(namesOf(book.discounts), QStringList{"Staff"});
}

TEST(OfferRules, AreShownInWords)
{
    // The order in which the days are given makes no difference to the label.
    EXPECT_EQ(daysLabel({7, 6}), "Weekends");
    EXPECT_EQ(daysLabel({5, 4, 3, 2, 1}), "Weekdays");
    EXPECT_EQ(daysLabel({3, 1}), "Mon, Wed");
    EXPECT_EQ(daysLabel(everyDay), "All days");
    EXPECT_EQ(daysLabel({}), "");
    EXPECT_EQ(formatAmount(Amount::Fixed, "₹", 250), "₹250");
    EXPECT_EQ(formatAmount(Amount::Percent, "₹", 12.5), "12.5%");
}

TEST(OfferRules, NewIdsFitTheSettings)
{
    // Ids are random, so one try would prove little. The first character must be a letter, and l,
    // o, 0 and 1 are not used anywhere in the id.
    for (int i = 0; i < 200; ++i) {
        const std::string id = newRuleId().toStdString();
        EXPECT_EQ(id.size(), 8u);
        EXPECT_TRUE(id[0] >= 'a' && id[0] <= 'z') << id;
        EXPECT_EQ(id.find_first_not_of("abcdefghijkmnpqrstuvwxyz23456789"), std::string::npos) << id;
    }
}
