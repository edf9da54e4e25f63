#include "features/loyalty/loyalty_board.h"
#include "features/billing/billing_test.h"

static Restaurant cafeOf(const char *role)
{
    Restaurant cafe;
    cafe.role = role;
    return cafe;
}
static const Restaurant owned = cafeOf("owner"), hired = cafeOf("cashier");

TEST_F(DataTest, PointsAreTakenOnlyFromWhoHasThem)
{
    const auto refusal = [&](const Restaurant &restaurant, const char *customer, qint64 points) {
        return refusalOf([&] { adjustPoints(tx, clock, rid, restaurant, customer, points, ""); });
    };
    putDoc(tx, rid, "loy", "asha", R"({"p":20})");
    putDoc(tx, rid, "loy", "ravi", R"({"p":-50})");       // a bill that had earned them was cancelled
    EXPECT_EQ(refusal(hired, "asha", 5), "Only the owner or a manager can adjust points.");
    EXPECT_EQ(refusal(owned, "asha", 0), "Enter the points.");
    EXPECT_EQ(refusal(owned, "asha", -21), "The customer has only 20 points.");
    EXPECT_EQ(refusal(owned, "ravi", 30), "");            // mended in steps
    EXPECT_EQ(loyaltyNow(tx, clock, rid).value("ravi").points, -20);
}

TEST_F(DataTest, PointsAreGoneAsSoonAsABillUsesThem)
{
    putDoc(tx, rid, "loy", "asha", R"({"p":120,"v":4})");
    adjustPoints(tx, clock, rid, owned, "asha", -20, "gift");
    adjustPoints(tx, clock, rid, owned, "ravi", 15, "");
    const auto bill = [this](const QString &id, BillStatus status, qint64 seq) {
        Bill bill{.id = id, .number = id, .seriesLetter = "A", .status = status, .lines = {tea()}, .customer = BillCustomer{"asha", "Asha"},
                  .loyalty = BillPoints{.earned = 9, .used = 10}};
        JsonObject data = bill.toData();
        data["s"] = jsonText(billStatusCode(status));
        storeBill(tx, rid, id, data, seq);
    };
    bill("here", BillStatus::Paid, 0);
    bill("printed", BillStatus::Unpaid, 7);
    bill("cancelled", BillStatus::Voided, 0);
    bill("posted", BillStatus::Paid, 8);
    const LoyaltyBoard board = loyaltyNow(tx, clock, rid);
    EXPECT_EQ(board.value("asha").points, 80);
    EXPECT_EQ(board.value("asha").visits, 4);
    EXPECT_EQ(board.value("ravi").points, 15);
}
