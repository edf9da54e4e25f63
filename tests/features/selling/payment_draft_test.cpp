/*
 * Checks how the payment form turns what is typed and chosen into payments. A draft is built from
 * a request, which carries the total, the accounts and, for a corrected bill, what was paid
 * before; fields are then set on it, and canSave decides whether result may be taken. Amounts are
 * typed in rupees and kept in paise. Most tests are tables of cases that compare the outcome as
 * one short text, with money given back as a negative payment.
 */
#include "features/selling/payment_draft.h"
#include "core/money/money.h"
#include <gtest/gtest.h>

namespace {

// Only GPay has a handle, so it is the one account here that can show a UPI code.
const QList<MoneyAccount> accounts{{.id = "cash", .kind = AccountKind::Cash, .name = "Cash"}, {.id = "card", .kind = AccountKind::Card, .name = "Card"},
                                   {.id = "gpay", .kind = AccountKind::Upi, .name = "GPay", .handle = "spice@okbank"}};
const Customer asha{.id = "c1", .name = "Asha"};

PaymentRequest request(qint64 total)
{
    return {.total = total, .accounts = accounts, .symbol = "₹", .payee = "Spice Route"};
}

// "cash 450 · received 500", or "not yet"
std::string saved(const PaymentDraft &draft)
{
    // The result is read only after canSave agrees, as a draft that isn't complete has no payments
    // to show.
    if (!draft.canSave())
        return "not yet";
    const PaymentResult result = draft.result();
    QStringList parts;
    for (const Payment &payment : result.payments)
        parts << payment.account + ' ' + paiseText(payment.amount);
    if (result.cashReceived)
        parts << "received " + paiseText(*result.cashReceived);
    if (result.tip)
        parts << "tip " + paiseText(*result.tip) + " on " + result.tipAccount.value_or("none");
    return parts.join(" · ").toStdString();
}

}

TEST(PaymentDraft, CashWaitsForEnough)
{
    // An amount above the total is saved as the total plus what was received: 500 for 450 keeps
    // both numbers. A bill of 0 can be saved with nothing typed and has no payment at all.
    const struct { qint64 total; const char *cash; const char *saved; } cases[] = {
        {45000, "", "not yet"}, {45000, "400", "not yet"}, {45000, "450", "cash 450"}, {45000, "500", "cash 450 · received 500"},
        {45050, "450.5", "cash 450.50"}, {0, "", ""},
    };
    for (const auto &[total, cash, expected] : cases) {
        PaymentDraft draft(request(total));
        draft.cash = cash;
        EXPECT_EQ(saved(draft), expected) << cash;
    }
    PaymentRequest uncounted = request(45000);
    // Without change to work out, an empty cash field doesn't hold up the bill and the whole total
    // is taken as cash.
    uncounted.calculateChange = false;
    EXPECT_EQ(saved(PaymentDraft(uncounted)), "cash 450");
}

// What came in stays where it is. The chosen account takes or gives back the difference; only when there is none, it takes it all.
TEST(PaymentDraft, ACorrectedBillAsksForTheDifference)
{
    const Payments byUpi{{"gpay", 59900}}, onCredit{{"credit", 59900}}, mixed{{"gpay", 50000}, {"credit", 9900}}, twice{{"gpay", 20000}, {"gpay", 39900}};
    // With ₹599 paid by GPay and a new total of ₹567, choosing cash leaves GPay at 599 and gives
    // back 32 in cash. At an unchanged ₹599 the whole payment moves to the chosen account instead.
    // Credit is reduced before money: with 500 and 99 on credit, a total of ₹510 leaves 10 on
    // credit and collects nothing, and at ₹400 the credit is gone and 100 is given back. What goes
    // on credit isn't collected either, so that amount is 0.
    const struct { Payments paid; const char *account; qint64 total; const char *cash; qint64 toCollect; bool asksForCash, showsQr; const char *saved; } cases[] = {
        {byUpi, "gpay", 56700, "", -3200, false, false, "gpay 567"},
        {byUpi, "gpay", 59900, "", 0, false, false, "gpay 599"},
        {byUpi, "gpay", 63900, "", 4000, false, true, "gpay 639"},
        {byUpi, "cash", 56700, "", -3200, false, false, "gpay 599 · cash -32"},
        {byUpi, "cash", 59900, "", 0, false, false, "cash 599"},
        {byUpi, "cash", 63900, "", 4000, true, false, "not yet"},
        {byUpi, "cash", 63900, "50", 4000, true, false, "gpay 599 · cash 40"},
        {byUpi, "credit", 63900, "", 0, false, false, "gpay 599 · credit 40"},
        {byUpi, "credit", 59900, "", 0, false, false, "credit 599"},
        {byUpi, "cash", 0, "", -59900, false, false, "gpay 599 · cash -599"},
        {onCredit, "cash", 63900, "40", 4000, true, false, "credit 599 · cash 40"},
        {onCredit, "cash", 59900, "600", 59900, true, false, "cash 599 · received 600"},
        {mixed, "gpay", 51000, "", 0, false, false, "gpay 500 · credit 10"},
        {mixed, "cash", 40000, "", -10000, false, false, "gpay 500 · cash -100"},
        {twice, "gpay", 10000, "", -49900, false, false, "gpay 100"},
    };
    for (const auto &c : cases) {
        PaymentRequest corrected = request(c.total);
        corrected.paid = c.paid;
        corrected.customer = asha;
        corrected.initialAccount = c.account;
        PaymentDraft draft(corrected);
        draft.cash = c.cash;
        EXPECT_EQ(std::tuple(draft.toCollect(), draft.asksForCash(), draft.upiId().has_value(), saved(draft)),
                  std::tuple(c.toCollect, c.asksForCash, c.showsQr, std::string(c.saved))) << c.account << c.total;
        // The code asks for the ₹40 that are missing, not for the whole ₹639, as the guest has
        // paid the rest.
        if (c.showsQr)
            EXPECT_TRUE(draft.upiLink().contains("am=40")) << draft.upiLink().toStdString();
    }
}

// First goes what they still owe, then money, and only then what had come from their wallet.
TEST(PaymentDraft, GivesNothingBackThatDidNotComeInAsMoney)
{
    // Each bill was ₹1000. With 600 on credit, 200 of it from the wallet, 400 are still owed. A
    // new total of ₹700 takes its 300 off that debt. At ₹400 the debt of 400 goes first, then 200
    // of the GPay money, and the 200 from the wallet stay.
    const struct { qint64 onCredit, fromWallet, balance; const char *account; qint64 total; const char *saved; } cases[] = {
        {30000, 30000, -30000, "cash", 80000, "credit 300 · gpay 700 · cash -200"},
        {30000, 30000, -30000, "cash", 10000, "credit 100 · gpay 700 · cash -700"},
        {30000, 30000, -30000, "credit", 80000, "credit 100 · gpay 700"},
        {60000, 20000, -20000, "gpay", 70000, "gpay 400 · credit 300"},
        {60000, 20000, -20000, "gpay", 40000, "credit 200 · gpay 200"},
        {30000, 0, -30000, "gpay", 80000, "credit 300 · gpay 500"},          // paid off since
    };
    for (const auto &c : cases) {
        PaymentRequest corrected = request(c.total);
        // GPay makes up whatever wasn't on credit, so the payments of each case add up to 100000
        // paise.
        corrected.paid = {{"credit", c.onCredit}, {"gpay", 100000 - c.onCredit}};
        corrected.fromWallet = c.fromWallet;
        corrected.customer = asha;
        corrected.customer->balance = c.balance;
        corrected.initialAccount = c.account;
        EXPECT_EQ(saved(PaymentDraft(corrected)), c.saved) << c.total;
    }
}

TEST(PaymentDraft, PartsBeginWithWhatWasPaid)
{
    const Payments paid{{"gpay", 50000}, {"cash", 9900}};
    PaymentRequest corrected = request(59900);
    corrected.paid = paid;
    PaymentDraft draft(corrected);
    EXPECT_TRUE(draft.split);
    EXPECT_EQ(draft.result().payments, paid) << "in the same order: nothing has changed";
    // A part with an empty amount makes no payment, so the cash part doesn't turn up as a zero.
    draft.parts = {{"gpay", "599"}, {"cash", ""}};
    EXPECT_EQ(saved(draft), "gpay 599");

    corrected.total = 63900;
    draft = PaymentDraft(corrected);
    EXPECT_FALSE(draft.split) << "first of all ₹40 are due";
    draft.split = true;
    // Splitting now divides only the ₹40 that are due, not the new total of ₹639.
    EXPECT_EQ(std::pair(draft.leftToPay(), saved(draft)), std::pair(4000LL, std::string("not yet")));
}

TEST(PaymentDraft, PartsMustAddUpToTheBill)
{
    // The rest is the total less the parts: 450 − 200 − 100.50 leaves 149.50, and too much makes
    // it negative, which can't be saved either. The huge card amount counts as no more than 1 <<
    // 40 paise, which keeps the sum within its type.
    const struct { const char *what; std::map<const char *, const char *> parts; qint64 left; const char *saved; } cases[] = {
        {"nothing typed", {}, 45000, "not yet"},
        {"too little", {{"cash", "200"}, {"card", "100.5"}}, 14950, "not yet"},
        {"exact", {{"card", "250"}, {"cash", "200"}}, 0, "cash 200 · card 250"},
        {"too much", {{"cash", "500"}}, -5000, "not yet"},
        {"credit without a customer doesn't count", {{"cash", "200"}, {"credit", "250"}}, 25000, "not yet"},
        {"no overflow", {{"cash", "999999999"}, {"card", "9223372036854775"}}, 45000 - 99'999'999'900 - (1LL << 40), "not yet"},
    };
    for (const auto &[what, parts, left, expected] : cases) {
        PaymentDraft draft(request(45000));
        draft.split = true;
        // The map of a case is sorted by the address of its texts, not by their letters. That does
        // no harm, as its entries are merely copied and the result lists cash before card by
        // itself.
        for (const auto &[account, text] : parts)
            draft.parts[account] = text;
        EXPECT_EQ(draft.leftToPay(), left) << what;
        EXPECT_EQ(saved(draft), expected) << what;
    }
}

TEST(PaymentDraft, BeginsWithWhatWasPaidBefore)
{
    PaymentRequest edited = request(45000);
    edited.initialAccount = "credit";
    edited.paid = {{"cash", 20000}, {"credit", 25000}};
    edited.customer = asha;
    EXPECT_EQ(saved(PaymentDraft(edited)), "cash 200 · credit 250");
    // The note speaks of the credit part alone, 250 of the 450.
    EXPECT_EQ(PaymentDraft(edited).creditNote()->text, "Asha will owe ₹250.");
    edited.paid = {{"credit", 45000}};
    EXPECT_EQ(saved(PaymentDraft(edited)), "credit 450");
}

// A tip that a guest has promised on the printed bill is taken with the money; one that was paid stays where it is.
TEST(PaymentDraft, TakesTheTipThatIsOnTheBill)
{
    PaymentRequest printed = request(45000);
    // The tip of ₹50 comes on top of the ₹450, so cash has to reach 500 before the bill can be
    // saved.
    printed.tip = billTip(5000, {});
    PaymentDraft draft(printed);
    draft.cash = "450";
    EXPECT_EQ(saved(draft), "not yet");
    draft.cash = "500";
    EXPECT_EQ(saved(draft), "cash 450 · tip 50 on cash");
    draft.customer = asha;
    // Nothing is added for the tip on credit, as no money comes in that it could be taken from.
    // The 500 still in the cash field has no effect now.
    draft.account = "credit";
    EXPECT_EQ(saved(draft), "credit 450");
    draft.split = true;
    // These parts add up to 500, but the cash part can't cover the tip of 50. With 60 in cash
    // below, 50 are the tip and 10 go towards the bill.
    draft.parts = {{"cash", "40"}, {"credit", "460"}};
    EXPECT_EQ(saved(draft), "not yet");
    draft.parts = {{"cash", "60"}, {"credit", "440"}};
    EXPECT_EQ(saved(draft), "cash 10 · credit 440 · tip 50 on cash");

    // The tip names an account this time, so it has been paid: it isn't asked for again and isn't
    // part of the new result.
    printed.tip = billTip(5000, {}, "card");
    draft = PaymentDraft(printed);
    draft.cash = "450";
    EXPECT_EQ(saved(draft), "cash 450");
}

TEST(PaymentDraft, OneUpiAccountShowsACode)
{
    PaymentDraft draft(request(45000));
    EXPECT_EQ(draft.upiLink(), "");
    draft.account = "gpay";
    // The amount is written in rupees with two decimals, and the values are encoded for a link:
    // "@" becomes %40 and the space a plus.
    EXPECT_EQ(draft.upiLink(), "upi://pay?pa=spice%40okbank&pn=Spice+Route&am=450.00&cu=INR");
    draft.split = true;
    // A bill in parts has no single amount for one code, so the link is empty although GPay is
    // still the chosen account.
    EXPECT_EQ(draft.upiLink(), "");
}
