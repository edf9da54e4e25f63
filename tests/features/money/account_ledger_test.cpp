/*
 * Checks the sums and wording of the money screens from accounts and entries built by hand. An
 * entry holds signed lines, one for each account it touches: below zero is money leaving. The
 * titles and the day's summary are told from the side of one account, so the same transfer reads
 * differently at each end.
 */
#include "features/money/account_ledger.h"
#include "features/money/account_sums.h"
#include <gtest/gtest.h>

namespace {

ById<MoneyAccount> accounts(std::initializer_list<MoneyAccount> all)
{
    ById<MoneyAccount> byId;
    for (const MoneyAccount &account : all)
        byId.add(account);
    return byId;
}

// Neither "cash" nor "pay" is here, so the titles below show that these have names without being
// looked up, while the deleted "old" must not show its former name.
const ById<MoneyAccount> known = accounts({{.id = "bank", .kind = AccountKind::Bank, .name = "Bank"}, {.id = "old", .name = "Old", .deleted = true}});

MoneyTxn entry(TxnType type, std::vector<MoneyLine> lines, std::optional<QString> category = {})
{
    return {.id = "t", .type = type, .lines = std::move(lines), .category = std::move(category)};
}

}

TEST(AccountSums, EachKindCountsWhereItBelongs)
{
    using enum AccountKind;
    const auto all = accounts({{.id = "cash", .kind = Cash, .balance = 1000}, {.id = "ccard", .kind = Card, .balance = -100}, {.id = "credit", .kind = Credit, .balance = 500},
                               {.id = "cc1", .kind = Cc, .balance = -700}, {.id = "cc2", .kind = Cc, .balance = 300}, {.id = "r", .kind = Rider, .balance = 40},
                               {.id = "w", .kind = Wallet, .archived = true, .balance = 20}, {.id = "x", .kind = Bank, .balance = 9, .deleted = true},
                               {.id = "pay", .kind = Payables, .balance = -125000}, {.id = "tds", .kind = Payables, .balance = -30}});
    // Cash 1000, card -100 and the archived wallet's 20 make 920; the rider's 40 and the deleted
    // bank account stay out. The 300 in credit on cc2 does not reduce the 700 owed on cc1.
    EXPECT_EQ(accountTotals(all.all()), (AccountTotals{.cashAndBank = 920, .toCollect = 500, .cardDues = 700}));
    EXPECT_EQ(supplierDuesOf(all), 125000);
    // Supplier dues and TDS share the kind Payables but must not be added together. Both are
    // stored below zero and reported as positive amounts.
    EXPECT_EQ(tdsDueOf(all), 30);
    EXPECT_EQ(supplierDuesOf({}), 0);
}

TEST(AccountLedger, TitlesSayWhatHappened)
{
    using enum TxnType;
    // A reversal with a category is titled by it, while an expense without one falls under Other.
    // For transfers, the account in view decides between "to" and "from".
    const struct { MoneyTxn entry; const char *accountId, *title; } cases[] = {
        {entry(Transfer, {{"cash", -5}, {"bank", 5}}), "cash", "Transfer to Bank"},
        {entry(Transfer, {{"cash", -5}, {"bank", 5}}), "bank", "Transfer from Cash"},
        {entry(Transfer, {{"cash", -5}, {"old", 5}}), "cash", "Transfer to Deleted account"},
        {entry(Transfer, {{"cash", -5}, {"pay", 5}}), "cash", "Transfer to Supplier dues"},
        {entry(Expense, {{"cash", -5}}, "rent"), "cash", "Expense · Rent"},
        {entry(Expense, {{"cash", -5}}), "cash", "Expense · Other"},
        {entry(Reversal, {{"cash", 5}}, "rent"), "cash", "Reversal · Rent"},
        {entry(Reversal, {{"cash", 5}}), "cash", "Reversal"},
        {entry(MoneyIn, {{"cash", 5}}), "cash", "Money in"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(accountTxnTitle(c.entry, c.accountId, known, expenseCategories({})), c.title);
}

TEST(AccountLedger, TheDaySaysWhatCameAndWent)
{
    using enum TxnType;
    // The third sale touches just the bank, so it is not among the day's bills for cash. Two
    // entries of money in merge into one line of 110.
    const QList<MoneyTxn> entries{
        entry(Sale, {{"cash", 500}, {"bank", 9}}), entry(Sale, {{"cash", -20}}), entry(Sale, {{"bank", 70}}), entry(Refund, {{"cash", -30}}),
        entry(Transfer, {{"cash", -900}, {"old", 900}}), entry(Transfer, {{"bank", -600}, {"cash", 600}}), entry(MoneyIn, {{"cash", 50}}), entry(MoneyIn, {{"cash", 60}}),
        entry(Reversal, {{"cash", 7}}, "rent"), entry(Reversal, {{"cash", -8}}),
    };
    const DaySoFar day = daySoFar(entries, "cash", known);
    using enum LedgerFilter;
    // Lines are sorted by amount, largest first. Sales stand on both sides, 500 in and 20 out, and
    // each side names the same 2 bills, since the count is of sales and not of directions.
    EXPECT_EQ(day.cameIn, (std::vector<DayLine>{{"From Bank", Transfers, 600}, {"Sales · 2 bills", Sales, 500}, {"Money in", InOut, 110}, {"Expense reversals", Expenses, 7}}));
    EXPECT_EQ(day.wentOut, (std::vector<DayLine>{{"To Deleted account", Transfers, 900}, {"Refunds", Sales, 30}, {"Sales · 2 bills", Sales, 20}, {"Reversals", InOut, 8}}));
    // 1217 came in and 958 went out.
    EXPECT_EQ(day.in() - day.out(), 259);
}

TEST(AccountLedger, AFilterKeepsItsEntries)
{
    using enum TxnType;
    // Each list follows the order of the entries in the loop below: refund, expense, reversal with
    // a category, transfer, plain reversal, opening, and the unsent reversal.
    const std::pair<LedgerFilter, QList<bool>> cases[] = {
        {LedgerFilter::All, {true, true, true, true, true, true, true}}, {LedgerFilter::Sales, {true, false, false, false, false, false, false}},
        {LedgerFilter::Expenses, {false, true, true, false, false, false, true}}, {LedgerFilter::Transfers, {false, false, false, true, false, false, false}},
        {LedgerFilter::InOut, {false, false, false, false, true, true, false}}};
    // An unsent cancellation has no category, so its note is what places it under expenses and not
    // with the plain reversals.
    MoneyTxn unsent = entry(Reversal, {});
    unsent.note = "Cancelled expense";
    for (const auto &[filter, kept] : cases) {
        QList<bool> is;
        for (const MoneyTxn &each : {entry(Refund, {}), entry(Expense, {}), entry(Reversal, {}, "rent"), entry(Transfer, {}), entry(Reversal, {}), entry(Open, {}), unsent})
            is << keeps(filter, each);
        EXPECT_EQ(is, kept) << ledgerFilterLabel(filter).toStdString();
    }
}
