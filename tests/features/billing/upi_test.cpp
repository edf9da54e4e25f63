/*
 * Checks which UPI ids are accepted, and that payment links escape the texts and turn paise into
 * rupees with two decimals.
 */
#include "features/billing/upi.h"
#include <gtest/gtest.h>

TEST(Upi, ChecksIds)
{
    for (const char *good : {"annapurna@okbank", " a.n-n_4@ok1 ", "98@yb"})
        EXPECT_TRUE(isValidUpiId(good)) << good;
    // Spaces are forgiven around an id but not within it. What follows the @ must begin with a
    // letter and be longer than one character.
    for (const char *bad : {"", "annapurna", "a@okbank", "annapurna@1bank", "annapurna@o", "annapurna@ok.bank", "anna purna@okbank", "an@ok@bank",
                            "annapurna@okbank&am=1", "annapurna@okbank\nx"})
        EXPECT_FALSE(isValidUpiId(bad)) << bad;
}

TEST(Upi, LinksCarryTheExactAmount)
{
    EXPECT_EQ(upiLink("anna@okbank", "Café & Co", 12550, "Bill A-12"),
              "upi://pay?pa=anna%40okbank&pn=Caf%C3%A9+%26+Co&am=125.50&cu=INR&tn=Bill+A-12");
    // Without a note, tn is left out.
    EXPECT_EQ(upiLink("anna@okbank", "Anna", 5), "upi://pay?pa=anna%40okbank&pn=Anna&am=0.05&cu=INR");
    EXPECT_EQ(upiLink("anna@okbank", "Anna", 100000), "upi://pay?pa=anna%40okbank&pn=Anna&am=1000.00&cu=INR");
}
