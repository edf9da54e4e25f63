/*
 * Checks how a customer is trimmed to fit on a bill, and how the questions before a removal are
 * worded.
 */
#include "features/selling/cart_edits.h"
#include <gtest/gtest.h>

TEST(CartEdits, KeepOfACustomerWhatABillHasRoomFor)
{
    // Stray plus signs go from the phone, while the well-formed number below keeps its own. The
    // line break becomes a comma and a space, which makes 10 + 2 + 11 + 200 = 223 characters, cut
    // to 160.
    const BillCustomer kept = billCustomerOf({.id = "C1", .name = "Asha", .phone = "+91+9876543210+12", .address = "12 MG Road\nIndiranagar" + QString(200, 'x')});
    EXPECT_EQ(kept.phone, "91987654321012");
    EXPECT_EQ(kept.address->size(), 160);
    EXPECT_TRUE(kept.address->startsWith("12 MG Road, Indiranagarx"));
    EXPECT_EQ(billCustomerOf({.id = "C1", .name = "Asha", .phone = "+919876543210"}), (BillCustomer{.id = "C1", .name = "Asha", .phone = "+919876543210"}));
}

TEST(CartEdits, AskBeforeTheyTakeSomethingOff)
{
    // The ticket number picks the message: with one the kitchen already knows of the dish, without
    // one it only leaves the bill.
    EXPECT_EQ(removeLineAsk({.id = "L1", .dishId = "t", .name = "Tea", .kotNo = 7}),
              (RemovalQuestion{"Remove Tea?", "It was already sent to the kitchen on KOT 7."}));
    EXPECT_EQ(removeLineAsk({.id = "L1", .dishId = "t", .name = "Tea"}).message, "It will be taken off this bill.");
    EXPECT_EQ(removeAdjustAsk({.source = AdjustSource::Charge, .name = "Packing"}),
              (RemovalQuestion{"Remove this charge?", "“Packing” will be taken off this bill. The total will go down."}));
    EXPECT_EQ(removeAdjustAsk({.source = AdjustSource::Points, .name = "Points"}).title, "Remove this points?");
}
