/*
 * Checks how shop data is read from JSON and turned into what an owner sees. Products and
 * catalogues put up with missing or odd details, while a quote is refused as a whole when one of
 * its lines is broken. The other tests cover offers and their time limits, descriptions, who gets
 * to see the shop, which picture addresses are accepted, and the delivery address and status of
 * orders.
 */
#include "features/shop/shop_catalogue.h"
#include "core/env.h"
#include "features/account/account.h"
#include "features/shop/shop_orders.h"
#include <gtest/gtest.h>

namespace {

constexpr qint64 hour = 3'600'000;

ShopProduct product(const char *json) { return ShopProduct::fromJson(parseJsonObject(json)); }

}

TEST(ShopCatalogue, DetailsMayBeMissingOrOdd)
{
    // The price is cut to 1999 rather than rounded, an unknown kind becomes an accessory, and
    // "yes" is not taken for true. A null inStock counts as in stock. Specs need two parts each,
    // so "lonely" and "text" are dropped, while the number 250 becomes a text.
    const ShopProduct plain = product(R"({"id":"a","title":"Rolls","price":1999.9,"trending":"yes","kind":"boat","inStock":null,
        "specs":[["Width","80 mm"],["lonely"],"text",["Speed",250]]})");
    EXPECT_EQ(plain.price, 1999);
    EXPECT_EQ(plain.kind, ProductKind::Accessory);
    EXPECT_EQ(plain.most(), 10);
    EXPECT_TRUE(plain.inStock && !plain.trending);
    EXPECT_EQ(plain.specs, (QList<std::pair<QString, QString>>{{"Width", "80 mm"}, {"Speed", "250"}}));
    EXPECT_FALSE(product(R"({"id":"a","title":"Rolls","maxQty":0})").inStock) << "nobody can order one";
    // Unlike the odd details above, a price given as text is not replaced by a default: the
    // product is refused.
    EXPECT_THROW(product(R"({"id":"a","title":"Rolls","price":"12"})"), JsonProblem);
}

TEST(ShopCatalogue, ABadRecordCostsThatRecordAlone)
{
    // Product a has no title, 7 is no record and the first offer has no id, so one product and one
    // offer remain. From the cart, entries without a proper pid or with a quantity below 1 are
    // dropped.
    const ShopCatalogue catalogue = ShopCatalogue::fromJson(parseJsonObject(R"({"products":[{"id":"a"},{"id":"b","title":"Rolls"},7],"offers":[{"title":"x"},{"id":"o","title":"Welcome","products":"all"}],
        "cart":[{"pid":"b","qty":2},{"pid":7,"qty":1},{"qty":3},{"pid":"c","qty":0},{"pid":"d","qty":-4}]})"));
    ASSERT_EQ(catalogue.products.size(), 1);
    ASSERT_EQ(catalogue.offers.size(), 1);
    EXPECT_TRUE(catalogue.offers[0].isFor("anything"));
    EXPECT_EQ(catalogue.cart, (ShopGoods{{{"b", 2}}}));
    EXPECT_THROW(ShopQuote::fromJson(parseJsonObject(R"({"lines":[{"pid":"a"}],"total":5})")), JsonProblem) << "of a sum each line counts";
}

TEST(ShopCatalogue, OffersSayWhatTheyGiveAndForHowLong)
{
    // Amounts are in hundredths of a rupee, so 50000 is ₹500 and 15000000 is ₹1,50,000. For an
    // offer in percent, discValue is the percentage itself.
    const ShopOffer capped{.id = "a", .title = {}, .body = {}, .percent = true, .discValue = 10, .maxDisc = 50000}, flat{.id = "b", .title = {}, .body = {}, .discValue = 15000000};
    EXPECT_EQ(offerText(capped), "10% off up to ₹500");
    EXPECT_EQ(offerText(flat), "₹1,50,000 off");
    // The first argument of endsText is the end and the second is the present. 49 hours are told
    // as 2 whole days and 47 still as hours; less than one hour, down to 0, is "soon", and an
    // offer that is over has no text.
    for (const auto &[left, text] : {std::pair(49 * hour, "Ends in 2 days"), {47 * hour, "Ends in 47 h"}, {hour - 1, "Ends soon"}, {0LL, "Ends soon"}, {-1000LL, ""}})
        EXPECT_EQ(endsText(5 * hour + left, 5 * hour), text);

    ShopCatalogue catalogue;
    catalogue.offers = {{.id = "old", .title = {}, .body = {}, .endsAt = 8}, {.id = "big", .title = {}, .body = {}, .minOrder = 100001}, {.id = "first", .title = {}, .body = {}, .minOrder = 100000}, {.id = "second", .title = {}, .body = {}}};
    catalogue.comebacks = {{.id = "c", .productId = "p", .amount = 1, .expiresAt = 10}};
    ShopProduct rolls;
    rolls.price = 100000;
    // At time 9, "old" ended at 8 and "big" asks for 1 more than the price of 100000. "first" asks
    // for exactly the price, which is enough, and it comes before "second" in the list.
    EXPECT_EQ(catalogue.bestOffer(rolls, 9)->id, "first");
    // A comeback that expires at 10 is already over at 10.
    EXPECT_TRUE(catalogue.comebackFor("p", 9) && !catalogue.comebackFor("p", 10));
}

TEST(ShopCatalogue, ADescriptionHasParagraphsAndLists)
{
    // A single line break only joins lines, and an empty line ends the paragraph. A dash or a
    // bullet starts a list entry, and a plain line after an entry starts a new paragraph instead
    // of continuing it.
    EXPECT_EQ(descriptionBlocks("Fast printer\n for busy counters \n\n- 80 mm rolls\n•  USB and LAN\nAnd more"),
              (QList<DescriptionBlock>{{false, "Fast printer for busy counters"}, {true, "80 mm rolls"}, {true, "USB and LAN"}, {false, "And more"}}));
}

TEST(ShopCatalogue, OwnersWithoutASalesPartnerBuyThere)
{
    EXPECT_TRUE(shopShownFor({.id = "r", .name = "R", .country = "IN", .role = "owner", .settings = {}}));
    EXPECT_FALSE(shopShownFor({.id = "r", .name = "R", .country = "IN", .role = "manager", .settings = {}}));
    // Even a sales partner without any details hides the shop from an owner.
    EXPECT_FALSE(shopShownFor({.id = "r", .name = "R", .agent = SalesAgent{}, .country = "IN", .role = "owner", .settings = {}}));
}

TEST(ShopCatalogue, PicturesComeFromOurServerOrASafeConnection)
{
    const Env env{.server = QUrl("http://127.0.0.1:8787")};
    // Plain http is accepted only for the configured server, and its port has to match as well:
    // 8787 passes and 99 does not. Other hosts need https.
    for (const char *good : {"http://127.0.0.1:8787/a.png", "https://pictures.example/a.png"})
        EXPECT_EQ(shopPicture(env, good), good);
    for (const char *bad : {"http://127.0.0.1:99/a.png", "file:///etc/passwd", "http://pictures.example/a.png", "a.png", ""})
        EXPECT_EQ(shopPicture(env, bad), "") << bad;
}

TEST(ShopOrders, AnAddressIsReadInOneLine)
{
    ShipTo address{.name = "Asha", .phone = "9876543210", .line1 = "14 Main Road", .landmark = "Opposite the park", .city = "Pune", .state = "27", .pin = "411001"};
    EXPECT_EQ(shipLines(address), "14 Main Road, Opposite the park, Pune, Maharashtra 411001");
    // An unknown state code is shown as it stands, so the address still has something in place of
    // the state's name.
    address.state = "XX";
    EXPECT_TRUE(shipLines(address).endsWith("XX 411001"));
    const Json stored = address.toJson();
    EXPECT_EQ(ShipTo::read(&stored), address);
    EXPECT_EQ(orderStatusOf("out_for_delivery"), OrderStatus::OutForDelivery);
    EXPECT_EQ(orderStatusOf("lost at sea"), OrderStatus::Pending);
}
