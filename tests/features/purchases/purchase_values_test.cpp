/*
 * Checks how typed text becomes purchase, supplier and stock-return data. A form's values are
 * filled from a model with of, edited as plain text and laid back over the model with on, which
 * carries along what the form doesn't show. complaints pairs a field's name with the message for
 * it. Money is typed in rupees and kept in paise, so expected amounts are a hundred times the
 * typed ones.
 */
#include "features/purchases/purchase_values.h"
#include "features/data/supplier.h"
#include "features/purchases/purchase_commands.h"
#include "features/purchases/stock_back.h"
#include "features/purchases/supplier_values.h"
#include <gtest/gtest.h>

// Ten at 4000 paise make the ₹400 that the tax test leans on; milk has no unitCost at all.
static const PurchaseLine tomato{.itemId = "T", .qty = 10, .unitCost = 4000, .name = "Tomato", .unit = "kg"}, milk{.itemId = "M", .qty = 4, .name = "Milk", .unit = "l"};

TEST(PurchaseValues, LinesAreReadAsTheyAreTyped)
{
    // A price of "." can't be read, so the line keeps its 4000, while an empty price clears the
    // cost. Quantities go to three decimals, so 0.0004 comes out as 0.
    const struct { const char *quantity, *price; double qty; std::optional<qint64> cost; } cases[] = {
        {"10", "40", 10, 4000}, {"7.5", "12.5", 7.5, 1250}, {"", "1,200", 0, 120000}, {".", ".", 0, 4000}, {"0.0004", "", 0, {}},
    };
    for (const auto &one : cases) {
        const PurchaseLine typed = LineValues{.line = tomato, .quantity = one.quantity, .price = one.price}.typed();
        EXPECT_EQ(typed.qty, one.qty) << one.quantity;
        EXPECT_EQ(typed.unitCost, one.cost) << one.price;
    }
}

TEST(PurchaseValues, WhatDidNotComeStaysOnOrderUnlessItsLineIsTakenOut)
{
    const Purchase order{.key = "P", .lines = {tomato, milk, {.itemId = "R", .qty = 5, .name = "Rice", .unit = "kg"}}};
    PurchaseValues values = PurchaseValues::of(order, true);
    values.lines[0].quantity = "8";
    // A line typed as 0 stays in the received purchase with ordered 4, so all 4 are still to come.
    // The rice line is removed and nothing of it carries over; tomato leaves 10 − 8 = 2.
    values.lines[1].quantity = "0";
    values.lines.removeLast();
    const Purchase received = values.on(order, nullptr);
    ASSERT_EQ(received.lines.size(), 2);
    EXPECT_EQ(received.lines[1].ordered, 4);
    const auto rest = restOfOrder(received);
    ASSERT_TRUE(rest);
    ASSERT_EQ(rest->lines.size(), 2);
    EXPECT_EQ(rest->lines[0].qty, 2);
    EXPECT_EQ(rest->lines[1].qty, 4);

    EXPECT_EQ(PurchaseValues::of(order, false).on(order, nullptr), order) << "who changes nothing changes nothing";
}

TEST(PurchaseValues, ABillIsNotBelowItsTaxNorItsPayment)
{
    PurchaseValues values{.supplierId = "farm", .payment = "cash", .lines = {LineValues::of(tomato)}};           // ₹400
    EXPECT_TRUE(values.complaints("₹").isEmpty());
    using Complaints = QList<std::pair<QString, QString>>;
    values.tax = "400.01";
    EXPECT_EQ(values.complaints("₹"), (Complaints{{"tax", "The GST cannot be more than the bill."}}));
    // A typed amount takes the place of the ₹400 the lines add up to, so the tax of 400.01 fits
    // again and only the payment is too high.
    values.amount = "1000";
    values.paidNow = "1,500";
    EXPECT_EQ(values.complaints("₹"), (Complaints{{"paidNow", "At most the bill, ₹1000"}}));
    values.paidNow = ".";
    EXPECT_EQ(values.complaints("₹"), (Complaints{{"paidNow", "Enter an amount"}}));
    values.payment.clear();
    EXPECT_TRUE(values.complaints("₹").isEmpty()) << "that field doesn't show";
}

TEST(SupplierValues, SayWhatToCorrect)
{
    // A null field means the row must pass. The last row sits on the limits of 60 characters, 365
    // days and 20 %, and its lower-case GSTIN and PAN are accepted.
    const struct { SupplierValues values; const char *field, *complaint; } cases[] = {
        {{.name = "  "}, "name", "Enter a name"},
        {{.name = QString(61, 'x')}, "name", "At most 60 characters"},
        {{.name = "A", .termsDays = "366"}, "termsDays", "0 to 365 days"},
        {{.name = "A", .gstin = "27AAAAA0000A1X5"}, "gstin", "Not a valid GSTIN"},
        {{.name = "A", .tdsRate = "20.01"}, "tdsRate", "0 to 20 %"},
        {{.name = "A", .pan = "ABCDE1234"}, "pan", "Like ABCDE1234F"},
        {{.name = "A", .upi = "farm"}, "upi", "Like freshfarms@okhdfcbank"},
        {{.name = "A", .opening = "1.2.3"}, "opening", "Enter an amount"},
        {{.name = QString(60, 'x'), .termsDays = "365", .gstin = " 27aaaaa0000a1z5", .tdsRate = "20", .pan = "abcde1234f", .upi = "a1@bk"}, nullptr, nullptr},
    };
    for (const auto &one : cases) {
        const auto complaints = one.values.complaints(true);
        ASSERT_EQ(complaints.size(), one.field ? 1 : 0) << one.complaint;
        if (one.field)
            EXPECT_EQ(complaints[0], (std::pair<QString, QString>(one.field, one.complaint)));
    }
    EXPECT_TRUE((SupplierValues{.name = "A", .pan = "old"}.complaints(false).isEmpty())) << "nobody sees that field";
}

TEST(SupplierValues, AreTidiedAndLeaveTheRestAlone)
{
    const Supplier known{.id = "S", .name = "Farm", .pan = "old", .balance = 500, .entries = 2};
    SupplierValues values = SupplierValues::of(known);
    values.phone = " +91 (98) 200-44710 ";
    // The comma is a decimal point here, unlike in the price "1,200": 1.5 % is kept as 150
    // hundredths of a percent.
    values.tdsRate = "1,5";
    values.email = "Farm@Example.IN";
    const Supplier typed = values.on(known);
    EXPECT_EQ(typed.phone, "+919820044710");
    EXPECT_EQ(typed.tdsRate, 150);
    EXPECT_EQ(typed.email, "farm@example.in");
    EXPECT_EQ(typed.balance, 500);
    EXPECT_EQ(SupplierValues::of(typed).tdsRate, "1.5");
}

TEST(StockBack, IsReadAsItIsTyped)
{
    PurchaseLine some = tomato;
    // With 8 of 10 already returned, 2 are left. 2.0004 rounds to 2 and passes, 2.001 doesn't;
    // empty and 0 give neither a line nor a problem.
    some.returned = 8;
    const struct { const char *typed, *problem; double back; } cases[] = {
        {"", "", 0}, {"0", "", 0}, {"1,5", "", 1.5}, {"2.0004", "", 2}, {"2.001", "Only 2 kg of Tomato is left to send back.", 0}, {"x", "Check the quantity for Tomato.", 0}, {"-1", "Check the quantity for Tomato.", 0},
    };
    for (const auto &one : cases) {
        const StockBackReading read = readStockBack({some}, {one.typed});
        EXPECT_EQ(read.problem, one.problem) << one.typed;
        EXPECT_EQ(read.lines, one.back > 0 ? QList<StockBack>({{"T", one.back}}) : QList<StockBack>()) << one.typed;
    }
    EXPECT_EQ(allBack({some}).lines, QList<StockBack>({{"T", 2}}));
}
