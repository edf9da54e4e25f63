/*
 * Checks the steps of taking payment: which accounts are offered, what cash may be handed over,
 * what credit means for the customer, and where a tip goes. paymentResultOf turns the entries into
 * the amounts for the bill with the tip taken out, and tipFromPayment then merges that result with
 * the tip the bill already had. Amounts are in hundredths of a rupee, and a split payment is a
 * list of account and amount.
 */
#include "features/billing/payment.h"
#include <gtest/gtest.h>

namespace {

// A positive balance is owed by the customer, a negative one is an advance. A limit of 0 means no
// limit.
const std::optional<Customer> asha(qint64 balance, qint64 limit = 0)
{
    return Customer{.id = "C1", .name = "Asha", .creditLimit = limit, .balance = balance};
}

}

TEST(Payments, OfferTheAccountsThatTakeMoney)
{
    ById<MoneyAccount> accounts;
    accounts.add({.id = "pay", .kind = AccountKind::Payables, .name = "Supplier dues"});
    accounts.add({.id = "b", .kind = AccountKind::Bank, .name = "bank", .order = 2});
    accounts.add({.id = "u", .kind = AccountKind::Upi, .name = "Shop UPI", .order = 1});
    accounts.add({.id = "a", .kind = AccountKind::Wallet, .name = "Cash wallet", .order = 2});
    accounts.add({.id = "cc", .kind = AccountKind::Cc, .name = "My card"});
    accounts.add({.id = "r", .kind = AccountKind::Rider, .name = "Ravi"});
    accounts.add({.id = "old", .kind = AccountKind::Upi, .name = "Old", .archived = true});
    accounts.add({.id = "gone", .kind = AccountKind::Upi, .name = "Gone", .deleted = true});
    accounts.add({.id = "cash", .kind = AccountKind::Cash, .name = "Drawer"});
    QStringList names;
    // Cash comes first, then the two cards, which aren't in the list of accounts, then the rest by
    // order and by name regardless of case. Supplier dues, the own card, riders and archived or
    // deleted accounts are left out.
    for (const MoneyAccount &account : payableAccounts(accounts))
        names << account.name;
    EXPECT_EQ(names.join(", "), "Drawer, Debit card, Credit card, Shop UPI, bank, Cash wallet");
    names.clear();
    // Accounts that the bill was paid on must stay selectable, even archived ones and riders.
    // Credit adds no row.
    for (const MoneyAccount &account : payableAccounts(accounts, {{"r", 500}, {"old", 300}, {"credit", 200}, {"cash", 100}}))
        names << account.name;
    EXPECT_EQ(names.join(", "), "Drawer, Debit card, Credit card, Old, Ravi, Shop UPI, bank, Cash wallet") << "a bill was paid on them";
}

TEST(Payments, SuggestWhatPeopleHandOver)
{
    // The due is rounded up to multiples of ₹100, ₹500 and ₹2000, leaving out duplicates and the
    // exact amount: ₹2600 gives ₹3000 and ₹4000, as it is already a multiple of 100.
    struct { qint64 due; QList<qint64> notes; } cases[] = {
        {43'250, {50'000, 200'000}}, {10'000, {50'000, 200'000}}, {260'000, {300'000, 400'000}}, {0, {}}, {1, {10'000, 50'000, 200'000}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(quickCashNotes(c.due), c.notes) << c.due;
}

TEST(Payments, ShowTheUpiIdOfTheChosenAccount)
{
    const QList<MoneyAccount> accounts{{.id = "u", .kind = AccountKind::Upi, .name = {}, .handle = " cafe@okbank "},
                                       {.id = "v", .kind = AccountKind::Upi, .name = {}, .handle = "cafe"},
                                       {.id = "b", .kind = AccountKind::Bank, .name = {}, .handle = "cafe@okbank"},
                                       {.id = "old", .kind = AccountKind::Upi, .name = {}, .handle = "cafe@okbank", .archived = true}};
    // The handle is trimmed. The lines below take away one condition at a time: a payee name, an
    // amount above 0, an @ in the handle, an account of kind Upi, and one that isn't archived.
    EXPECT_EQ(payUpiId(accounts, "u", "Cafe", 100), "cafe@okbank");
    EXPECT_EQ(payUpiId(accounts, "u", {}, 100), std::nullopt);
    EXPECT_EQ(payUpiId(accounts, "u", "Cafe", 0), std::nullopt);
    EXPECT_EQ(payUpiId(accounts, "v", "Cafe", 100), std::nullopt);
    EXPECT_EQ(payUpiId(accounts, "b", "Cafe", 100), std::nullopt);
    EXPECT_EQ(payUpiId(accounts, "old", "Cafe", 100), std::nullopt) << "a bill was paid on it once";
}

TEST(Payments, SayWhatCreditMeansForTheCustomer)
{
    // The amount is added to the balance: -20000 + 50000 uses up ₹200 of advance and leaves ₹300
    // owed. Only going past the limit sets the warning, so owing exactly ₹500 is fine. A negative
    // amount pays back: 10000 - 50000 leaves ₹400 in advance.
    struct { std::optional<Customer> customer; qint64 amount; std::optional<CreditNote> note; } cases[] = {
        {asha(10'000), 50'000, {{"Asha will owe ₹600."}}},
        {asha(-20'000), 50'000, {{"₹200 from their advance · Asha will owe ₹300."}}},
        {asha(-80'000), 50'000, {{"₹500 from their advance · ₹300 advance left."}}},
        {asha(-50'000), 50'000, {{"₹500 from their advance · ₹0 advance left."}}},
        {asha(10'000, 50'000), 50'000, {{"Asha will owe ₹600 · over the ₹500 limit.", true}}},
        {asha(0, 50'000), 50'000, {{"Asha will owe ₹500."}}},
        {asha(0), 0, {}},
        {asha(10'000), -50'000, {{"₹400 advance left."}}},
        {{}, 100, {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(creditNoteFor(c.customer, c.amount, "₹"), c.note) << c.amount;
    EXPECT_EQ(payAccountLabel(creditAccount(), asha(-500), "₹"), "Wallet · ₹5");
    EXPECT_EQ(payAccountLabel(creditAccount(), asha(500), "₹"), "Udhar · Asha");
}

TEST(Payments, TakeTheTipOutOfThePartThatCanHoldIt)
{
    // The tip comes out of the largest part that isn't credit, and the first one wins a tie, here
    // upi before card. A part that is used up disappears, and a tip is not spread over several
    // parts.
    EXPECT_EQ(takeTipOut({{"cash", 500}, {"upi", 800}, {"card", 800}, {"credit", 900}}, 100),
              (TipTaken{"upi", {{"cash", 500}, {"upi", 700}, {"card", 800}, {"credit", 900}}}));
    EXPECT_EQ(takeTipOut({{"cash", 100}}, 100), (TipTaken{"cash", {}}));
    EXPECT_EQ(takeTipOut({{"cash", 50}, {"credit", 900}}, 100), std::nullopt);

    EXPECT_EQ(payTipProblem("credit", 600, {}, 100), "A tip cannot go on Udhar. Take it in cash or UPI, or remove it.");
    // Once the payment is split, the parts count and not the chosen method. They add up to 600
    // here, but the 50 in cash can't hold a tip of 100.
    EXPECT_EQ(payTipProblem("cash", 600, Payments{{"credit", 550}, {"cash", 50}}, 100), "The tip must come from one method other than Udhar.");
    EXPECT_EQ(payTipProblem("cash", 600, Payments{{"credit", 550}}, 100), std::nullopt) << "not all is entered yet";
    EXPECT_EQ(payTipProblem("credit", 600, {}, 0), std::nullopt);
}

TEST(Payments, BecomeWhatTheBillKeeps)
{
    // The cash received is kept only when it differs from what is due. With a tip of 5000 the due
    // is 50000, exactly what was handed over, so the next result has none.
    EXPECT_EQ(paymentResultOf("cash", 50'000, {}, 45'000), (PaymentResult{.payments = {{"cash", 45'000}}, .cashReceived = 50'000}));
    EXPECT_EQ(paymentResultOf("cash", 50'000, {}, 45'000, 5'000),
              (PaymentResult{.payments = {{"cash", 45'000}}, .tip = 5'000, .tipAccount = "cash"}));
    EXPECT_EQ(paymentResultOf("upi", {}, {}, 0), PaymentResult());
    // The parts cover the bill and the tip, 300 + 800 = 1000 + 100. The empty upi part is dropped,
    // and the tip leaves cash at 200.
    EXPECT_EQ(paymentResultOf("cash", {}, Payments{{"cash", 300}, {"upi", 0}, {"credit", 800}}, 1000, 100),
              (PaymentResult{.payments = {{"cash", 200}, {"credit", 800}}, .tip = 100, .tipAccount = "cash"}));
}

TEST(Payments, LeaveTheTipWhereNoneIsAskedFor)
{
    const BillTip before{.amount = 500, .account = "upi", .split = {{"U1", "Om", 500}}};
    const BillTip unpaid = before.withAccount();
    // A result without a tip means that nobody was asked, so the old tip stays. One without an
    // account gets the method that isn't credit, even if the credit part is larger, and is dropped
    // if there is only credit.
    EXPECT_EQ(tipFromPayment({.payments = {{"cash", 900}}}, before, {}), before);
    EXPECT_EQ(tipFromPayment({.payments = {{"credit", 900}, {"cash", 100}}}, unpaid, {}), before.withAccount("cash"));
    EXPECT_EQ(tipFromPayment({.payments = {{"credit", 900}}}, unpaid, {}), std::nullopt);

    // The tip follows its money only when its method is gone and another one besides credit took
    // over the amount. In the last case cash grows from 900 to 1000 as upi's 100 goes, so the tip
    // moves. In the one before, cash stays at 900 and the tip stays on upi.
    const struct { Payments paid, now; const char *account; } corrections[] = {
        {{{"upi", 900}}, {{"cash", 900}}, "cash"}, {{{"upi", 900}}, {{"upi", 500}, {"cash", 400}}, "upi"}, {{{"upi", 900}}, {{"credit", 900}}, "upi"},
        {{{"cash", 900}}, {{"card", 900}}, "upi"}, {{{"upi", 100}, {"cash", 900}}, {{"cash", 900}}, "upi"}, {{{"upi", 100}, {"cash", 900}}, {{"cash", 1000}}, "cash"},
    };
    for (const auto &[paid, now, account] : corrections)
        EXPECT_EQ(tipFromPayment({.payments = now}, before, {}, paid), before.withAccount(account)) << now.first().account.toStdString();

    const PaymentResult asked{.payments = {{"cash", 900}}, .tip = 300, .tipAccount = "cash"};
    // A new amount goes to those who shared the old tip, so the staff passed in count only when
    // there was none.
    EXPECT_EQ(tipFromPayment(asked, before, {{"U2", "Ravi"}}), (BillTip{.amount = 300, .account = "cash", .split = {{"U1", "Om", 300}}}));
    EXPECT_EQ(tipFromPayment(asked, {}, {{"U2", "Ravi"}}), (BillTip{.amount = 300, .account = "cash", .split = {{"U2", "Ravi", 300}}}));
    // A tip of 0 was entered on purpose and removes the old one, unlike a missing tip.
    EXPECT_EQ(tipFromPayment({.payments = {{"cash", 900}}, .tip = 0}, before, {}), std::nullopt);
}
