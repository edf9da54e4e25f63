/*
 * Checks what billSlipOf adds to a bill before it is printed: account names, the UPI id, the
 * payment and feedback links, money taken at the door, loyalty and delivery details. A test first
 * writes the records it needs into the open transaction, then adjusts the shared bill and asks for
 * the slip, mostly through extras() with the settings as JSON. The order matters, because the slip
 * is built from what the transaction and the bill hold at that moment.
 */
#include "core/db/key_values.h"
#include "features/data/records.h"
#include "features/delivery/deliveries.h"
#include "features/orders/bill_documents.h"
#include "features/printing/bill_extras.h"
#include "features/printing/print_jobs.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct Extras : ::testing::Test {
    OpenTx tx;
    Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = {}};
    Bill bill{.id = "0C9D-11", .number = "INV/1", .seriesLetter = "A", .status = BillStatus::Paid, .payments = {{"cash", 500}, {"U1", 500}},
              .customer = BillCustomer{.id = "C1", .name = "Asha"}, .total = 1000, .loyalty = BillPoints{.earned = 5, .used = 20}};

    // The settings replace those of the previous call, so options of one call do not reach the
    // next. The bill is taken as the member stands at that moment.
    BillSlip extras(const std::string &settings)
    {
        restaurant.settings = parseJsonObject(settings);
        return billSlipOf(tx, Env{.server = QUrl("https://api.example"), .guestDomain = "guests.example"}, restaurant, bill);
    }
};

}

TEST_F(Extras, NameTheAccountsAndTheLinks)
{
    putRecord(tx, "R1", MoneyAccount{.id = "U1", .kind = AccountKind::Upi, .name = "Paytm", .handle = "annapurna@okbank"});
    setValue(tx, "site.slug.R1", "annapurna");
    // No record exists for "cash", which still gets the name "Cash", while U1 takes its name and
    // handle from the record.
    const BillSlip paid = extras(R"({"upi":{"ac":"U1"},"bl":{"fb":1},"qr":{"on":1,"fb":1},"op":{"bq":1}})");
    EXPECT_EQ(paid.accountNames, (QMap<QString, QString>{{"cash", "Cash"}, {"U1", "Paytm"}}));
    EXPECT_EQ(paid.upiId, "annapurna@okbank");
    // The slash in INV/1 has to be encoded as %2F to stay inside the query value.
    EXPECT_EQ(paid.feedbackUrl, "https://annapurna.guests.example/f?b=INV%2F1");
    EXPECT_EQ(paid.payUrl, std::nullopt);
    bill.status = BillStatus::Unpaid;
    bill.payments = {};
    const BillSlip unpaid = extras(R"({"op":{"bq":1},"qr":{"on":1,"fb":1}})");
    // The path holds the bill id in lower case without its hyphen: 0C9D-11 becomes 0c9d11.
    EXPECT_EQ(unpaid.payUrl, "https://annapurna.guests.example/b/0c9d11");
    EXPECT_EQ(unpaid.feedbackUrl, std::nullopt);
}

// The code on it is for who has not paid yet, and the link for who can open it.
TEST_F(Extras, AskForMoneyOnlyWhereItIsDue)
{
    putRecord(tx, "R1", MoneyAccount{.id = "U1", .kind = AccountKind::Upi, .name = "Paytm", .handle = "annapurna@okbank"});
    setValue(tx, "site.slug.R1", "annapurna");
    restaurant.settings = parseJsonObject(R"({"upi":{"ac":"U1"},"op":{"bq":1}})");
    Bill atOnce = bill, later = bill, edited = bill, unpaid = bill;
    // Saved 600 seconds after it was created, a paid bill counts as printed before, even without
    // the reprint flag.
    later.savedAt = later.createdAt + 600;
    edited.edits = {BillEdit{}};
    unpaid.status = BillStatus::Unpaid, unpaid.payments = {};
    const struct { const char *what; Bill bill; BillMoment moment; bool upi, link; } cases[] = {
        {"paid at once", atOnce, {}, true, false}, {"reprinted", atOnce, {.reprint = true}, false, false}, {"printed before", later, {}, false, false}, {"edited", edited, {}, false, false},
        {"unpaid", unpaid, {}, true, true}, {"unpaid again", unpaid, {.reprint = true}, true, true}, {"unpaid, offline", unpaid, {.online = false}, true, false},
    };
    for (const auto &each : cases) {
        const BillSlip slip = billSlipOf(tx, Env{.server = QUrl("https://api.example"), .guestDomain = "guests.example"}, restaurant, each.bill, each.moment);
        EXPECT_EQ(std::pair(slip.upiId.has_value(), slip.payUrl.has_value()), std::pair(each.upi, each.link)) << each.what;
    }
    // Without a UPI account in the settings the link stays even offline, where the table above
    // expects it to go.
    restaurant.settings = parseJsonObject(R"({"op":{"bq":1}})");
    EXPECT_TRUE(billSlipOf(tx, Env(), restaurant, unpaid, {.online = false}).payUrl) << "there is no other way";
}

// The rider took it at the door, while the counter made the bill larger. The page behind the link takes the total alone.
TEST_F(Extras, TellWhatCameInAlready)
{
    setValue(tx, "site.slug.R1", "annapurna");
    putRecord(tx, "R1", MoneyAccount{.id = "R9", .kind = AccountKind::Rider, .name = "Cash with Sunil"});
    bill.type = OrderType::Delivery, bill.status = BillStatus::Unpaid, bill.payments = {};
    // The payment sits in the delivery, not in the bill: 900 of 1000 is in and 100 is left, yet
    // the link would ask for 1000.
    putDelivery(tx, "R1", {.id = bill.id, .status = DeliveryStatus::Delivered, .total = 1000, .due = 1000, .doorPay = Payments{{"R9", 900}}});
    const BillSlip slip = extras(R"({"op":{"bq":1}})");
    EXPECT_EQ(slip.paidAlready, (Payments{{"R9", 900}}));
    EXPECT_EQ(slip.accountNames.value("R9"), "Cash with Sunil");
    EXPECT_EQ(slip.payUrl, std::nullopt);
    EXPECT_EQ(billFromPayload(billJobPayload(slip, {}))->paidAlready, slip.paidAlready) << "also where another device prints it";
}

TEST_F(Extras, TellPointsAndWallet)
{
    putDoc(tx, "R1", "loy", "C1", R"({"p":100,"n":1})");
    putRecord(tx, "R1", Customer{.id = "C1", .name = "Asha", .balance = -5000});
    storeBill(tx, "R1", bill.id, bill.toData(), 0);
    // 100 points + 5 earned - 20 used = 85. A balance of -5000 is money in the guest's favour, so
    // the wallet shows it with the sign turned.
    EXPECT_EQ(extras(R"({"ly":{"on":1,"wo":1}})").loyalty, (SlipLoyalty{.earned = 5, .used = 20, .points = 85, .wallet = 5000}));
    EXPECT_EQ(extras("{}").loyalty, (SlipLoyalty{.earned = 5, .used = 20, .points = 85}));
    Bill next = bill;                        // of the same day without internet, corrected before it was paid
    next.id = "B2";
    next.loyalty = BillPoints{.earned = 7};
    next.edits = {{.at = 5}};
    storeBill(tx, "R1", next.id, next.toData(), 0);
    // extras() reads the member, so the second bill has to take its place. It brings the points to
    // 85 + 7 = 92.
    std::swap(bill, next);
    EXPECT_EQ(extras("{}").loyalty, (SlipLoyalty{.earned = 7, .points = 92})) << "more than on the slip before";
    std::swap(bill, next);
    // This clears the points in the member alone, the stored bill keeps them. The wallet can still
    // be printed, if the settings ask for it.
    bill.loyalty.reset();
    EXPECT_EQ(extras("{}").loyalty, std::nullopt);
    EXPECT_EQ(extras(R"({"ly":{"on":1,"np":1,"wo":1}})").loyalty, (SlipLoyalty{.wallet = 5000}));
}

TEST_F(Extras, TellWhereItGoes)
{
    bill.type = OrderType::Delivery;
    // The delivery is found by the bill's id. The same record adds nothing to the slip once the
    // settings lack dl.
    putDelivery(tx, "R1", {.id = bill.id, .status = DeliveryStatus::Assigned, .rider = Actor{"U2", "Sunil"}, .address = "Flat 12"});
    EXPECT_EQ(extras(R"({"dl":{"on":1}})").delivery, (SlipDelivery{.rider = "Sunil", .address = "Flat 12"}));
    EXPECT_EQ(extras("{}").delivery, std::nullopt);
}
