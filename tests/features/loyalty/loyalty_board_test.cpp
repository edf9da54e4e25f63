#include "features/loyalty/loyalty_board.h"
#include "features/billing/billing_test.h"

TEST_F(DataTest, PointsAreGoneAsSoonAsABillUsesThem)
{
    putDoc(tx, rid, "loy", "asha", R"({"p":120,"v":4})");
    adjustPoints(tx, clock, rid, "asha", -20, "gift");
    adjustPoints(tx, clock, rid, "ravi", 15, "");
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
