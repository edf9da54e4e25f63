/*
 * Checks the rules that a bill's lines, payments and tip must meet before it is stored. The
 * functions tested throw a ValidationException whose text is shown to the user, and the helpers
 * here turn it into a string to compare. checkedTip also returns the tip in the form to be stored.
 */
#include "core/errors/errors.h"
#include "features/billing/bill_content.h"
#include <gtest/gtest.h>

namespace {

// Empty text means that nothing was refused. Exceptions of another kind pass through and fail the
// test.
template <class Check>
std::string problemOf(Check check)
{
    try {
        check();
    } catch (const ValidationException &refusal) {
        return refusal.what();
    }
    return {};
}

std::string linesProblem(int count)
{
    // The lines are default-made, as it is their number that counts.
    return problemOf([&] { checkLines(QList<BillLine>(count)); });
}

std::string paymentProblem(const Payments &payments, qint64 total)
{
    return problemOf([&] { checkPaid(payments, total); });
}

std::string tipProblem(const BillTip &tip, bool isPaidNow = true, OrderType type = OrderType::Billing)
{
    return problemOf([&] { checkedTip(tip, isPaidNow, type); });
}

}

TEST(BillContent, IsCheckedBeforeItBecomesABill)
{
    EXPECT_EQ(linesProblem(0), "Add at least one item.");
    EXPECT_EQ(linesProblem(300), "");
    EXPECT_EQ(linesProblem(301), "A bill can have at most 300 lines.");

    EXPECT_EQ(paymentProblem({}, 0), "");
    EXPECT_EQ(paymentProblem({}, 100), "The payment does not add up to the bill total.");
    EXPECT_EQ(paymentProblem({{"cash", 60}, {"upi", 30}}, 100), "The payment does not add up to the bill total.");
    // Six parts of 10 make 60. The seven below make 70 and match their total too, so it is the
    // number of parts that is refused.
    EXPECT_EQ(paymentProblem(Payments(6, {"cash", 10}), 60), "");
    EXPECT_EQ(paymentProblem(Payments(7, {"cash", 10}), 70), "Split a payment into at most 6 parts.");

    EXPECT_EQ(tipProblem({.amount = 500, .account = "cash"}, true, OrderType::Delivery), "A delivery bill cannot have a tip.");
    EXPECT_EQ(tipProblem({.amount = 1'000'000'001, .account = "cash"}), "That tip is too large.");
    // The shares come to 400 of 500, and the account is given, so no other rule can be the cause.
    EXPECT_EQ(tipProblem({.amount = 500, .account = "cash", .split = {{"U1", "Om", 200}, {"U2", "Asha", 200}}}), "The tip split does not add up.");
    EXPECT_EQ(tipProblem({.amount = 500}), "Pick how the tip was paid.");
    EXPECT_EQ(tipProblem({.amount = 500, .account = "credit"}), "A tip cannot go on credit. Take it in cash or UPI, or remove it.");
    EXPECT_EQ(tipProblem({.amount = 0}, true, OrderType::Delivery), "");
    // A tip of zero is no tip, so even a delivery bill may carry it, and nothing is stored.
    EXPECT_EQ(checkedTip(BillTip{.amount = 0}, true, OrderType::Delivery), std::nullopt);
    // On a bill not paid yet the account is removed instead of being checked, so "credit" is no
    // error here.
    EXPECT_EQ(checkedTip(BillTip{.amount = 500, .account = "credit"}, false, OrderType::Billing), (BillTip{.amount = 500}));
}
