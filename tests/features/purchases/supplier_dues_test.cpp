/*
 * Checks how a supplier's balance is tied to received bills and what follows from it: overdue
 * sums, ageing, the split of a payment and the tax held back from it. What no bill accounts for
 * stays as untied and takes part in each of these sums. The last test covers suppliers kept in the
 * restaurant's settings beside the stored ones. Times are in milliseconds, money in paise.
 */
#include "features/purchases/supplier_dues.h"
#include "features/account/account.h"
#include "features/purchases/suppliers.h"
#include <QDateTime>
#include <gtest/gtest.h>

namespace {

const qint64 now = QDateTime(QDate(2027, 3, 10), QTime(12, 0)).toMSecsSinceEpoch(), day = 86'400'000;

// createdAt lies 400 days back, so the recent ages the tests expect can only come from receivedAt.
// paidFrom "pay" makes a bill count toward the dues; a "cash" one is left out.
Purchase bill(const char *key, qint64 daysAgo, qint64 total, qint64 paid = 0, std::optional<qint64> dueInDays = {})
{
    return {.key = key, .status = PurchaseStatus::Received, .createdAt = now - 400 * day, .supplierId = "dairy", .amount = total, .paidFrom = "pay",
            .receivedAt = now - daysAgo * day, .dueAt = dueInDays ? std::optional(dueDate(now, *dueInDays)) : std::nullopt, .paidAgainst = paid};
}

std::string textOf(const SupplierDues &dues)
{
    std::string text;
    for (const OpenBill &open : dues.bills)
        text += open.bill.key.toStdString() + ' ' + std::to_string(open.left) + ", ";
    return text + "untied " + std::to_string(dues.untied);
}

}

TEST(SupplierDues, AreTiedToBillsTheOldestPaidFirst)
{
    Purchase cancelled = bill("x", 1, 500), elsewhere = bill("y", 1, 500), cash = bill("z", 1, 500);
    cancelled.status = PurchaseStatus::Cancelled;
    elsewhere.supplierId = "meat";
    cash.paidFrom = "cash";
    const QList<Purchase> bills{bill("new", 1, 700), cancelled, bill("old", 9, 600), elsewhere, cash, bill("paid", 5, 400, 900), bill("nothing", 3, 0)};
    // The balance is spread from the newest bill back, which leaves the oldest as paid: 1000
    // covers 700 of new, then 300 of old. What exceeds the 1300 of both is untied.
    const std::pair<qint64, const char *> cases[] = {
        {1000, "old 300, new 700, untied 0"}, {1300, "old 600, new 700, untied 0"}, {2000, "old 600, new 700, untied 700"},
        {650, "new 650, untied 0"}, {0, "untied 0"}, {-50, "untied 0"}};
    for (const auto &[balance, dues] : cases)
        EXPECT_EQ(textOf(billDues({.id = "dairy", .balance = balance}, bills)), dues) << balance;
}

TEST(SupplierDues, AreLateFromTheDayAfter)
{
    // Untied dues count as overdue at once, giving 100 + 1000, and the bill without a due date
    // doesn't count.
    const SupplierDues dues{.bills = {{bill("late", 20, 100, 0, -1), 100}, {bill("today", 20, 200, 0, 0), 200}, {bill("open", 20, 400), 400}}, .untied = 1000};
    EXPECT_EQ(dues.overdue(now), 1100);
    EXPECT_EQ(dues.overdue(now + day), 1300);
}

TEST(SupplierDues, AgeByWhenTheBillCame)
{
    SupplierDues dues{.untied = 5000};
    int amount = 1;
    // Amounts double from 1, so each sum shows exactly which bills are in it. The braces evaluate
    // left to right, so the bill takes the amount before std::exchange doubles it.
    for (const qint64 days : {-2, 0, 30, 31, 60, 61, 90, 91})
        dues.bills.append({bill("b", days, amount), std::exchange(amount, amount * 2)});
    Purchase neverReceived = bill("b", 0, 256);
    neverReceived.receivedAt.reset();
    dues.bills.append({neverReceived, 256});
    EXPECT_EQ(duesAgeing(dues, now), (std::array<qint64, 4>{1 + 2 + 4, 8 + 16, 32 + 64, 128 + 256 + 5000}));
}

TEST(SupplierDues, APaymentClearsTheOldestFirst)
{
    const SupplierDues dues{.bills = {{bill("first", 9, 500), 500}, {bill("second", 2, 400), 400}}, .untied = 300};
    // The untied 300 is cleared first, so 1000 leaves 500 for first and 200 for second. Only bills
    // come back; the "untied 0" is from the fresh SupplierDues around them.
    const std::pair<qint64, const char *> cases[] = {{300, "untied 0"}, {1000, "first 500, second 200, untied 0"}, {9000, "first 500, second 400, untied 0"}};
    for (const auto &[paise, settled] : cases)
        EXPECT_EQ(textOf({.bills = allocatePayment(dues, paise)}), settled) << paise;
}

TEST(Tds, IsHeldBackInWholeRupeesOnTheValueBeforeGst)
{
    struct Case { qint64 paise, rate, total, tax, tds; };
    // Rates are hundredths of a percent. A part payment takes out its share of the tax: 1,000,000
    // holds about 847,458 before tax, and 1 % of that rounds to 8,500. Half a rupee rounds up, so
    // 50 gives 100 and 49 gives 0.
    const Case cases[] = {{1'180'000, 200, 1'180'000, 180'000, 20'000}, {1'180'000, 200, 0, 0, 23'600}, {99'999, 150, 0, 0, 1'500}, {5'000, 100, 0, 0, 100},
                          {4'900, 100, 0, 0, 0}, {1'000'000, 100, 1'180'000, 180'000, 8'500}, {0, 200, 0, 0, 0}, {1'000, 0, 0, 0, 0}, {100'000, 200, 100'000, 120'000, 0}};
    for (const Case &one : cases) {
        const Purchase from{.key = "b", .amount = one.total, .tax = one.tax};
        EXPECT_EQ(tdsOnPayment(one.paise, one.rate, one.total ? &from : nullptr), one.tds) << one.paise << " at " << one.rate;
    }
    for (const auto &[rate, text] : {std::pair(200, "2 %"), {150, "1.5 %"}, {10, "0.1 %"}, {5, "0.05 %"}})
        EXPECT_EQ(tdsRateText(rate), text);
    for (const auto &[settings, isOn] : {std::pair(R"({"tds":{"on":1}})", true), {R"({"tds":{"on":1.0}})", true}, {R"({"tds":{"on":"1"}})", false}, {R"({"tds":{}})", false}, {"{}", false}})
        EXPECT_EQ(tdsOn({.id = "R1", .name = {}, .country = {}, .role = {}, .settings = parseJsonObject(settings)}), isOn) << settings;
}

TEST(Suppliers, OfOlderSettingsStandBesideTheOthers)
{
    // Each usable entry under sup is JSON packed in a string; bad and worse are skipped. For an id
    // found in both places the stored supplier wins, so "Dairy before" never shows.
    const Restaurant restaurant{.id = "R1", .name = {}, .country = {}, .role = {}, .settings = parseJsonObject(R"({"sup":{"old":"{\"n\":\"bakery\",\"ar\":1}","dairy":"{\"n\":\"Dairy before\"}","bad":"{","worse":3}})")};
    ById<Supplier> stored;
    for (const Supplier &supplier : {Supplier{.id = "dairy", .name = "Dairy"}, {.id = "gone", .name = "Gone", .deleted = true}, {.id = "rest", .name = "Agro", .archived = true}})
        stored.add(supplier);
    const auto names = [](const QList<Supplier> &list) {
        QStringList names;
        for (const Supplier &supplier : list)
            names << supplier.name;
        return names.join(' ');
    };
    EXPECT_EQ(names(supplierList(stored, restaurant)), "bakery Dairy");
    EXPECT_EQ(names(supplierList(stored, restaurant, true)), "Agro bakery Dairy");
    // Archived, yet listed because money is owed; Agro, archived without a balance, isn't.
    stored.add({.id = "owed", .name = "Owed", .archived = true, .balance = 500});
    QList<Supplier> shown;
    for (const SupplierWithDues &one : suppliersWithDues(stored, restaurant, {}))
        shown << one.supplier;
    EXPECT_EQ(names(shown), "bakery Dairy Owed");
    EXPECT_EQ(supplierWith(stored, restaurant, "old")->name, "bakery");
    EXPECT_FALSE(supplierWith(stored, restaurant, "gone"));
}
