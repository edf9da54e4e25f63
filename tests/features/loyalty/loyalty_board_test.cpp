/*
 * Checks the points board against a real store, from single adjustments to bills that are saved,
 * edited, settled and cancelled. The board starts from the balance document and takes off what
 * local bills use beyond what the server has counted. Storing a bill with a seq plays the server's
 * answer here, and writing the balance document plays its new count; the last test needs both
 * steps in the right order.
 */
#include "features/loyalty/loyalty_board.h"
#include "features/billing/billing_test.h"
#include "features/loyalty/bill_points.h"

static Restaurant cafeOf(const char *role)
{
    Restaurant cafe;
    cafe.role = role;
    return cafe;
}
static const Restaurant owned = cafeOf("owner"), hired = cafeOf("cashier");

TEST_F(DataTest, PointsAreTakenOnlyFromWhoHasThem)
{
    // Gives the text of the refusal, or an empty one when the adjustment went through.
    const auto refusal = [&](const Restaurant &restaurant, const char *customer, qint64 points) {
        return refusalOf([&] { adjustPoints(tx, rid, restaurant, customer, points, ""); });
    };
    putDoc(tx, rid, "loy", "asha", R"({"p":20})");
    putDoc(tx, rid, "loy", "ravi", R"({"p":-50})");       // a bill that had earned them was cancelled
    EXPECT_EQ(refusal(hired, "asha", 5), "Only the owner or a manager can adjust points.");
    EXPECT_EQ(refusal(owned, "asha", 0), "Enter the points.");
    EXPECT_EQ(refusal(owned, "asha", -21), "The customer has only 20 points.");
    // Adding is allowed even if the balance stays below zero: -50 and 30 make -20. Only taking
    // more than there is gets refused.
    EXPECT_EQ(refusal(owned, "ravi", 30), "");            // mended in steps
    EXPECT_EQ(loyaltyNow(tx, rid).value("ravi").points, -20);
}

TEST_F(DataTest, PointsAreGoneAsSoonAsABillUsesThem)
{
    putDoc(tx, rid, "loy", "asha", R"({"p":120,"v":4})");
    adjustPoints(tx, rid, owned, "asha", -20, "gift");
    adjustPoints(tx, rid, owned, "ravi", 15, "");
    const auto bill = [this](const QString &id, BillStatus status, qint64 seq) {
        Bill bill{.id = id, .number = id, .seriesLetter = "A", .status = status, .lines = {tea()}, .customer = BillCustomer{"asha", "Asha"},
                  .loyalty = BillPoints{.earned = 9, .used = 10}};
        JsonObject data = bill.toData();
        // The status is set here once more, because whether the points come off depends on it.
        data["s"] = jsonText(billStatusCode(status));
        storeBill(tx, rid, id, data, seq);
    };
    bill("here", BillStatus::Paid, 0);
    bill("printed", BillStatus::Unpaid, 7);
    bill("cancelled", BillStatus::Voided, 0);
    bill("posted", BillStatus::Paid, 8);
    const LoyaltyBoard board = loyaltyNow(tx, rid);
    // Of 120 points the gift takes 20, and the paid bill without a seq and the unpaid one take 10
    // each. The cancelled bill and the paid one with a seq take none, and the 9 earned are not
    // added.
    EXPECT_EQ(board.value("asha").points, 80);
    EXPECT_EQ(board.value("asha").visits, 4);
    EXPECT_EQ(board.value("ravi").points, 15);
}

// A bill is paid with all 50 points of Asha, and edited, while the server hears of nothing.
TEST_F(BillingTest, PointsStayOffUntilTheServerHasCountedThem)
{
    // The fewest redeemable points are set to 1, as the 50 used below would not reach the usual
    // 100.
    restaurant.settings = {{"ly", {{"on", 1}, {"mr", 1}}}};
    const BillContent content{.lines = {tea(4)}, .adjusts = {pointsAdjust(LoyaltySettings::of(restaurant), 50)}, .customer = BillCustomer{"asha", "Asha"},
                              .payments = {{"cash", 1000}}};
    // The payments must keep fitting the bill: five teas at ₹15 are ₹75, less 50 points leaves
    // ₹25.
    BillContent more = content;
    more.lines[0].qty = 5;
    more.payments[0].amount = 2500;
    // Writes the bill again as it is, but with a seq, as if the server had taken it in.
    const auto post = [this](const Bill &bill) { storeBill(tx, rid, bill.id, billData(tx, rid, bill.id), 7); };
    const auto points = [this] { return loyaltyNow(tx, rid).value("asha").points; };
    const auto setBalance = [this](int balance) { putDoc(tx, rid, "loy", "asha", writeJson(JsonObject{{"p", balance}})); };

    setBalance(50);
    const Bill offline = save(content);
    now += 1000;
    editBill(tx, desk(), menu, offline, more);
    // The edit must not take the 50 points a second time, which would give -50.
    EXPECT_EQ(points(), 0) << "paid and edited offline";
    EXPECT_EQ(stored(offline).counted, std::nullopt);
    // Cancelling gives the points back, so the next bill starts from 50 again.
    cancelBill(tx, desk(), offline, {}, "");

    const Bill printed = save(content, {.payLater = true});
    post(printed);
    now += 1000;
    const Bill corrected = editBill(tx, desk(), menu, printed, more);
    settleBill(tx, desk(), corrected, {.payments = {{"cash", 2500}}});
    EXPECT_EQ(points(), 0) << "known as unpaid, corrected, then paid offline";
    cancelBill(tx, desk(), printed, {}, "");

    const Bill known = save(content);
    post(known);
    // The server's balance already lacks the 50 points, so the paid bill must not take them off
    // again.
    setBalance(0);
    more.adjusts = {pointsAdjust(LoyaltySettings::of(restaurant), 40)};
    more.payments[0].amount = 3500;
    editBill(tx, desk(), menu, known, more);
    EXPECT_EQ(points(), 0) << "paid at the server, too: it has taken them";
    // The edit to 40 points keeps a record of the 50 that the server counted, and later
    // differences are measured against it. The 10 too many are not handed out yet.
    EXPECT_EQ(stored(known).counted->points.used, 50);
    setBalance(30);
    more.adjusts = {pointsAdjust(LoyaltySettings::of(restaurant), 70)};
    more.payments[0].amount = 500;
    editBill(tx, desk(), menu, stored(known), more);
    // The bill now uses 70, which is 20 more than were counted, and 30 less 20 is 10.
    EXPECT_EQ(points(), 10) << "and 20 more since";
    cancelBill(tx, desk(), stored(known), {}, "");
    // After the cancellation the 50 used points are to come back, less those that the bill had
    // earned.
    EXPECT_EQ(pointsToCome(tx, rid, "asha"), 50 - known.loyalty->earned) << "as slips tell them";
}
