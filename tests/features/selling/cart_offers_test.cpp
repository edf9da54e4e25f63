/*
 * Checks how automatic offers and charges come and go on a cart. Each change runs through one
 * helper, which edits the cart, lets the offers object follow it and stores the result. That
 * object remembers what was taken off, quoted or printed, so the steps within a test build on each
 * other and their order matters.
 */
#include "features/data/day_of_year.h"
#include "features/offers/offer_engine.h"
#include "features/offers/offer_models.h"
#include "features/selling/cart_offers.h"
#include <gtest/gtest.h>

namespace {

struct OffersOnACart : ::testing::Test {
    // A fixed day, so the birthday offer doesn't depend on the clock.
    const QDate today{2025, 6, 1};
    const BillLine thali{.id = "L1", .dishId = "t", .name = "Thali", .price = 20000}, dal{.id = "L2", .dishId = "d", .name = "Dal", .price = 9000};
    const BillAdjust staff{.source = AdjustSource::Discount, .value = 100, .name = "Staff"}, points{.source = AdjustSource::Points, .value = 100, .name = "P", .id = "P1"};
    OfferBook book{
        .offers = {{.id = "ten", .name = "Ten", .value = 10}, {.id = "cake", .name = "Birthday", .value = 5, .audience = Audience::Birthday}},
        .charges = {{.id = "pack", .name = "Packing", .amount = Amount::Fixed, .value = 10, .automatic = true, .orderTypes = everyOrderType}},
    };
    std::optional<OfferCustomer> customer;
    CartOffers offers;
    Cart cart;

    // The ids on the cart after a change of it.
    QString after(const auto &change)
    {
        change(cart);
        cart = offers.follow(cart, book, customer, today);
        QStringList ids;
        for (const BillAdjust &adjust : cart.adjusts)
            ids << adjust.id.value_or(adjust.name);
        return ids.join(' ');
    }
    static void takeOff(Cart &from, const char *id)
    {
        // The id must be on the cart, as the place found is used as an index without a check.
        const auto place = std::ranges::find(from.adjusts, QLatin1String(id), [](const BillAdjust &adjust) { return adjust.id.value_or(QString()); });
        from = from.removeAdjustAt(place - from.adjusts.begin());
    }
};

}

TEST_F(OffersOnACart, ComeAndGoWithIt)
{
    // Offers and charges go between the discount and the points, though those two were put in side
    // by side.
    EXPECT_EQ(after([&](Cart &now) { now.lines = {thali}; now.adjusts = {staff, points}; }), "Staff ten pack P1");
    // Two days after today, which is near enough for the birthday offer.
    customer = OfferCustomer{.birthday = DayOfYear{.month = 6, .day = 3}};
    EXPECT_EQ(after([](Cart &now) { now.customer = BillCustomer{.id = "c1", .name = "Asha"}; }), "Staff ten cake pack P1");
    customer.reset();
    EXPECT_EQ(after([](Cart &now) { now.customer.reset(); }), "Staff ten pack P1");

    // Once inactive, the offer leaves the cart at the next change, whatever that change is.
    book.offers[0].active = false;
    EXPECT_EQ(after([](Cart &) {}), "Staff pack P1");
    book.charges.clear();   // nobody keeps it up any more: now it is the cashier's
    EXPECT_EQ(after([](Cart &) {}), "Staff pack P1");
    // The charge has left the book, so even an empty cart doesn't take it away.
    EXPECT_EQ(after([](Cart &now) { now.lines.clear(); }), "Staff pack P1");
}

TEST_F(OffersOnACart, StayOffOnceTheCashierTookThemOff)
{
    EXPECT_EQ(after([&](Cart &now) { now.lines = {thali}; }), "ten pack");
    EXPECT_EQ(after([](Cart &now) { takeOff(now, "ten"); }), "pack");
    // Neither another dish nor another order type brings the offer back.
    EXPECT_EQ(after([&](Cart &now) { now.lines.append(dal); }), "pack");
    EXPECT_EQ(after([](Cart &now) { now.type = OrderType::Takeaway; }), "pack");

    const Cart before = cart;
    // An empty cart gets no automatic charge either.
    EXPECT_EQ(after([](Cart &now) { now = now.cleared(); }), "");
    EXPECT_EQ(after([&](Cart &now) { now.lines = {thali}; }), "ten pack") << "the next guest's";
    // The removal belongs to that order: it doesn't touch the next guest's cart, yet holds again
    // when the old cart returns.
    EXPECT_EQ(after([&](Cart &now) { now = before; }), "pack") << "it was cleared by mistake";
}

TEST_F(OffersOnACart, KeepWhatTheGuestWasTold)
{
    // An offer the book doesn't know. Once quoted it stays, and the book's own "ten" and "pack"
    // are held back.
    cart = {.type = OrderType::Delivery, .lines = {thali}, .adjusts = {{.source = AdjustSource::Offer, .percent = true, .value = 20, .name = "Was", .id = "was"}}};
    offers.keepAsQuoted(cart);
    EXPECT_EQ(after([](Cart &) {}), "was") << "whatever has begun since";
    EXPECT_EQ(after([](Cart &now) { now.lines[0].taxRate = 18; now.lines[0].note = "No onion"; }), "was") << "its tax was corrected";
    customer = OfferCustomer{.birthday = DayOfYear{.month = 6, .day = 3}};
    // Only the offer that the customer brings is added. The quote still keeps out the rest.
    EXPECT_EQ(after([](Cart &now) { now.customer = BillCustomer{.id = "c1", .name = "Asha"}; }), "was cake");
    EXPECT_EQ(after([](Cart &now) { takeOff(now, "was"); }), "cake") << "by the cashier";
    // Another dish ends the quote, so the book's offers come in. The one the cashier took off
    // stays off.
    EXPECT_EQ(after([&](Cart &now) { now.lines.append(dal); }), "ten cake pack") << "another order";
}

// The guests wanted no service charge, and give their number only when they pay.
TEST_F(OffersOnACart, StayOffAPrintedBillWhoeverPaysIt)
{
    cart = {.lines = {thali}, .adjusts = {staff}};
    // Starting from a printed bill, what the book would add but the bill lacks counts as declined.
    // So "ten" and "pack" stay away, and only the birthday offer comes with the customer.
    offers = CartOffers(Bill{.id = {}, .number = {}, .seriesLetter = {}, .lines = cart.lines, .adjusts = cart.adjusts});
    customer = OfferCustomer{.birthday = DayOfYear{.month = 6, .day = 3}};
    EXPECT_EQ(after([](Cart &now) { now.customer = BillCustomer{.id = "c1", .name = "Asha"}; }), "Staff cake");
}

TEST_F(OffersOnACart, ArePrintedOnesAgainOnceAPrintedBillWasClearedAndTypedAnew)
{
    // Printed at 20 percent, while the book now has 10 under the same id.
    const BillAdjust happy{.source = AdjustSource::Offer, .percent = true, .value = 20, .name = "Ten", .id = "ten"};     // it has been changed since
    cart = {.lines = {thali}, .adjusts = {happy}};
    offers = CartOffers(Bill{.id = {}, .number = {}, .seriesLetter = {}, .lines = cart.lines, .adjusts = cart.adjusts});
    EXPECT_EQ(after([](Cart &now) { now = now.cleared(); }), "");
    // Typing a different dish after clearing still counts as the printed bill, so its offer
    // returns and the packing charge, which it never had, does not.
    after([&](Cart &now) { now.lines = {dal}; });
    // Compares the whole adjustment, since the id alone can't tell the printed 20 from the book's
    // 10.
    EXPECT_EQ(cart.adjusts, QList{happy});
    EXPECT_EQ(after([](Cart &now) { takeOff(now, "ten"); }), "") << "by the cashier";
    EXPECT_EQ(after([&](Cart &now) { now.lines << thali; }), "");
}
