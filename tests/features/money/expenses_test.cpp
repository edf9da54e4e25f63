/*
 * Checks how expenses are grouped, paid, dated and credited. Categories come from the settings
 * JSON and accounts from a map keyed by id, while the paid time and the by-line are worked out
 * from the values passed in. No test writes to storage, so they can run in any order.
 */
#include "features/money/expenses.h"
#include "features/money/expense_categories.h"
#include <gtest/gtest.h>

TEST(Expenses, AreForTheRestaurantsOwnCategoriesToo)
{
    // The restaurant's own categories follow the twelve built-in ones. The number under cx is no
    // name, so that entry is dropped and its id later reads as Other.
    const QList<ExpenseCategory> categories = expenseCategories(parseJsonObject(R"({"xc":{"cb":"Live music","ca":"flowers","cx":7},"xh":{"rent":1,"ca":1,"gas":0}})"));
    ASSERT_EQ(categories.size(), 14);
    EXPECT_EQ(categories[0], (ExpenseCategory{"raw", "Groceries & raw material", true, false}));
    EXPECT_EQ(categories[2], (ExpenseCategory{"rent", "Rent", true, true}));
    EXPECT_FALSE(categories[4].hidden);
    EXPECT_EQ(categories[12], (ExpenseCategory{"ca", "flowers", false, true}));
    EXPECT_EQ(categories[13].name, "Live music");
    EXPECT_TRUE(categoryNameTaken(categories, "rent"));
    EXPECT_FALSE(categoryNameTaken(categories, "Rents"));
    EXPECT_EQ(categoryName("cx", categories), "Other");
}

TEST(Expenses, ArePaidFromWhatHoldsMoney)
{
    ById<MoneyAccount> accounts;
    for (const MoneyAccount &account : QList<MoneyAccount>{{.id = "hdfc", .kind = AccountKind::Cc, .name = "HDFC card"}, {.id = "ravi", .kind = AccountKind::Rider, .name = "Ravi"},
                                                           {.id = "gone", .kind = AccountKind::Bank, .name = "Gone", .deleted = true}, supplierDuesAccount()})
        accounts.add(account);
    QStringList ids;
    for (const MoneyAccount &account : expenseAccounts(accounts))
        ids << account.id;
    // Cash is offered though nobody added it, while the deleted bank and the supplier dues are
    // left out.
    EXPECT_EQ(ids, (QStringList{"cash", "hdfc", "ravi"}));
}

TEST(Expenses, KeepTheirTimeWhileTheirDayStays)
{
    const auto at = [](const char *text) { return QDateTime::fromString(text, "yyyy-MM-dd hh:mm:ss"); };
    const QDateTime now = at("2026-05-10 09:30:20");
    const Expense yesterday{.paidAt = at("2026-05-09 18:05:00").toMSecsSinceEpoch()};
    const struct {
        QDate day;
        std::optional<Expense> edited;
        const char *paidAt;
    } cases[] = {
        {{2026, 5, 10}, {}, "2026-05-10 09:30:20"},          {{2026, 5, 7}, {}, "2026-05-07 12:30:20"},
        {{2026, 5, 9}, yesterday, "2026-05-09 18:05:00"},    {{2026, 5, 7}, yesterday, "2026-05-07 12:30:20"},
        {{2026, 5, 10}, yesterday, "2026-05-10 09:30:20"},
    };
    // An unchanged day keeps the old time. A day moved to today takes now, and another day takes
    // hour 12 with now's minutes and seconds, so 09:30:20 becomes 12:30:20.
    for (const auto &c : cases)
        EXPECT_EQ(expensePaidAt(c.day, c.edited, now), at(c.paidAt)) << c.paidAt;
}

TEST(Expenses, SayWhoAddedAndChangedThem)
{
    EXPECT_EQ(expenseByLine({}), "");
    EXPECT_EQ(expenseByLine({.addedBy = "Ravi"}), "Added by Ravi");
    EXPECT_EQ(expenseByLine({.addedBy = "Ravi", .editedBy = "Meena"}), "Added by Ravi, last edited by Meena");
    EXPECT_EQ(expenseByLine({.editedBy = "Meena"}), "last edited by Meena");
}
