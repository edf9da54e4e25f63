/*
 * Checks how one money entry reads on a customer's statement and how a list of them adds up. Each
 * entry in the table goes through the functions for title, note, icon, amount, kind and
 * visibility, and the finished title is handed to the note so that words already in it are not
 * repeated. The totals take the entries together with the ids of those known to be undone.
 */
#include "features/customers/statement.h"
#include <gtest/gtest.h>

using enum TxnType;

TEST(Statement, TellsEntriesFromTheCustomersSide)
{
    const QList<MoneyAccount> accounts{{.id = "credit", .name = "Credit"}, {.id = "cash", .name = "Cash"}};
    // Amounts are in hundredths, so 9 reads as ₹0.09, and the line on the credit account is the
    // one that counts, wherever it stands. The sale paid in cash has no such line: it keeps its
    // kind but stays off the statement.
    const struct { MoneyTxn entry; const char *title, *note, *icon, *amount; StatementKind kind; bool shows; } cases[] = {
        {{.id = "1", .type = Transfer, .lines = {{"credit", -50000}, {"cash", 50000}}, .note = "Thanks"}, "Paid · Cash", "Thanks", "moneyIn", "−₹500", StatementKind::Payments, true},
        {{.id = "1", .type = Transfer, .lines = {{"cash", 9}, {"credit", -9}}, .note = "Wallet top-up"}, "Wallet top-up · Cash", "", "moneyIn", "−₹0.09", StatementKind::Payments, true},
        {{.id = "1", .type = Transfer, .lines = {{"gone", -20000}, {"credit", 20000}}}, "Advance refunded · Deleted account", "", "moneyOut", "+₹200", StatementKind::Refunds, true},
        {{.id = "1", .type = Sale, .lines = {{"credit", 125000}}, .note = "Bill SR-1"}, "Bill on credit", "Bill SR-1", "receipt", "+₹1250", StatementKind::Bills, true},
        {{.id = "1", .type = Sale, .lines = {{"cash", 100}}}, "Bill on credit", "", "receipt", "₹0", StatementKind::Bills, false},
        {{.id = "1", .type = Refund, .lines = {{"credit", -5050}}}, "Bill cancelled or changed", "", "unavailable", "−₹50.50", StatementKind::Bills, true},
        {{.id = "1", .type = MoneyIn, .lines = {{"credit", 100}}}, "Added to dues", "", "adjust", "+₹1", StatementKind::Adjustments, true},
        {{.id = "1", .type = MoneyOut, .lines = {{"credit", -100}}, .note = "top-up bonus"}, "Taken off dues", "top-up bonus", "adjust", "−₹1", StatementKind::Adjustments, true},
        {{.id = "1", .type = Reversal, .lines = {{"credit", 100}}}, "Reversal", "", "undo", "+₹1", StatementKind::Adjustments, true},
    };
    for (const auto &c : cases) {
        const QString title = statementTitle(c.entry, accounts);
        EXPECT_EQ(title, c.title);
        EXPECT_EQ(statementNote(c.entry, title), c.note) << c.title;
        EXPECT_EQ(statementIcon(c.entry), c.icon) << c.title;
        EXPECT_EQ(signedCredit(creditOf(c.entry), "₹"), c.amount) << c.title;
        EXPECT_EQ(statementKindOf(c.entry), c.kind) << c.title;
        EXPECT_EQ(isOnStatement(c.entry), c.shows) << c.title;
    }
}

TEST(Statement, WhatUndoesEachOtherCountsForNothing)
{
    const MoneyTxn paid{.id = "paid", .type = Transfer, .lines = {{"credit", -50000}, {"cash", 50000}}}, bill{.id = "bill", .type = Sale, .lines = {{"credit", 800}}};
    const MoneyTxn undone{.id = "undone", .type = Reversal, .lines = {{"credit", 50000}, {"cash", -50000}}, .ref = "paid"};
    EXPECT_EQ(statementTotals({paid, bill}, {}), (StatementTotals{.added = 800, .paid = 50000}));
    // The reversal points at the payment through ref, and both leave the sums, so only the bill's
    // 800 remains.
    EXPECT_EQ(statementTotals({undone, paid, bill}, {"paid"}), (StatementTotals{.added = 800})) << "also before the server knows of it";
    // With the payment neither listed nor named as undone, its reversal counts like a bill: 800 +
    // 50000 = 50800.
    EXPECT_EQ(statementTotals({undone, bill}, {}), (StatementTotals{.added = 50800}));
    // The id alone drops the payment; its reversal need not be listed.
    EXPECT_EQ(statementTotals({paid}, {"paid"}), StatementTotals());
}
