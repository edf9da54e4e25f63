// The same bill on paper, as a picture and a text in a message, on the guests' website and on their display at the counter: all of them
// name the same sums, and say alike whether it is paid.
#include "cloud/cloud_test.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/sites.h"
#include "features/billing/billing_test.h"
#include "features/hardware/cash_drawer.h"
#include "features/printing/escpos.h"
#include "features/selling/shared_bill.h"
#include "support/printer/printed_slip.h"
#include <QPaintEngine>
#include <QPainter>

namespace {

// Takes down what is written on it, amounts before their names.
struct Reader : QPaintDevice, private QPaintEngine {
    // The pieces run together in the order they are drawn, with nothing put between them.
    mutable QString text;
    // Claims every feature, so that QPainter passes its work on as it is and doesn't emulate parts
    // of it by other means.
    Reader() : QPaintEngine(AllFeatures) {}
    // The device is its own engine, so painter calls end up in the functions below. The const_cast
    // is needed because Qt asks a const device for an engine it can write to.
    QPaintEngine *paintEngine() const override { return const_cast<Reader *>(this); }
    int metric(PaintDeviceMetric metric) const override
    {
        switch (metric) {
        // Large enough that a layout which looks at the size of the device has room to spare.
        case PdmWidth: case PdmHeight: return 20'000;
        case PdmDepth: return 32;
        case PdmDevicePixelRatio: return 1;
        // Qt reads this one as a fixed-point number, so a ratio of 1 is the scale factor itself.
        case PdmDevicePixelRatioScaled: return int(devicePixelRatioFScale());
        default: return 96;
        }
    }

private:
    // QPainter stays inactive when this returns false, and then no text would arrive.
    bool begin(QPaintDevice *) override { return true; }
    bool end() override { return true; }
    void updateState(const QPaintEngineState &) override {}
    void drawPath(const QPainterPath &) override {}
    void drawPolygon(const QPointF *, int, PolygonDrawMode) override {}
    void drawPixmap(const QRectF &, const QPixmap &, const QRectF &) override {}
    // The base class would draw the letters as shapes. Here the words are kept, and where they
    // stand is ignored.
    void drawTextItem(const QPointF &, const QTextItem &item) override { text += item.text(); }
    Type type() const override { return User; }
};

// Puts one bill through each of the forms a guest may get, and returns each as text that can be
// searched.
struct BillsInHand : CloudTest {
    // The id has to stand before owner and restaurant, because both are initialised from it.
    const QString id = "26K3M9XQ7T", owner = addOwner(id, "919000000001");
    const Restaurant restaurant{.id = id, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};

    // Stores the bill in the account and fetches its page as a guest would. The bills of the test
    // share the id b1, so each call writes over the one before.
    std::string page(const Bill &bill)
    {
        server.store.transaction([&](Tx &tx) {
            cloud::claimSite(tx, id, "cafe");
            JsonObject data = bill.toData();
            // The status is written in separately; the page depends on it to tell paid, unpaid and
            // cancelled bills apart.
            data["s"] = jsonText(billStatusCode(bill.status));
            cloud::changeBill(tx, id, bill.id, data);
        });
        return get("/b/" + bill.id + "?s=cafe").body.toStdString();
    }
    std::string slip(const Bill &bill) const
    {
        EscPos paper({.mm = 80, .autoCut = true});
        billTicket(paper, restaurant, {.bill = bill, .accountNames = {{"cash", "Cash"}, {"upi", "UPI"}, {"credit", "Credit"}}});
        // Reads the printer's bytes back into words. simplified() turns line breaks and padding
        // into single spaces, so an expected text may run across columns and lines.
        return printedSlip(paper.bytes(), 80).text.simplified().toStdString();
    }
    SharedBill shared(const Bill &bill) const
    {
        SharedBill shared{.restaurant = restaurant, .bill = bill};
        // UPI is added by hand so that the message can name it.
        shared.accounts.add({.id = "upi", .kind = AccountKind::Upi, .name = "UPI"});
        return shared;
    }
    std::string picture(const Bill &bill) const
    {
        Reader reader;
        QPainter painter(&reader);
        shared(bill).draw(painter, {});
        // Spaces are taken out because the pieces arrive without any between them. Hence expected
        // texts such as "₹150PaidbyCash" and "PO12Note".
        return reader.text.remove(' ').toStdString();
    }
};

bool has(const std::string &text, const std::string &part) { return text.find(part) != std::string::npos; }

}

TEST_F(BillsInHand, SayTheSameEverywhere)
{
    // Ten teas at ₹15 make the 15'000 paise that the cases below split up.
    Bill bill{.id = "b1", .number = "INV-1", .seriesLetter = "A", .createdAt = now / 1000, .savedAt = now / 1000, .note = "PO 12", .lines = {tea(10)}, .payments = {{"cash", 15000}},
              .customer = BillCustomer{"asha", "Asha"}, .total = 15000};
    // Makes a copy of the bill that is paid in another way. The status follows from the payments,
    // while the wallet and the tip are set beside them.
    const auto paidBy = [&bill](const Payments &payments, qint64 fromWallet = 0, std::optional<BillTip> tip = {}) {
        Bill paid = bill;
        paid.status = settledBy(payments);
        paid.payments = payments;
        paid.walletUsed = fromWallet;
        paid.tip = std::move(tip);
        return paid;
    };
    Bill unpaid = paidBy({}), tipped = paidBy({}, 0, BillTip{.amount = 1000}), cancelled = bill, delivery = unpaid;
    // Set by hand, since a bill without payments should count as unpaid here whatever settledBy()
    // makes of an empty list.
    unpaid.status = tipped.status = delivery.status = BillStatus::Unpaid;
    // It keeps its cash payment, so the copies must put the cancelling before the money and not
    // call it paid.
    cancelled.status = BillStatus::Voided;
    delivery.type = OrderType::Delivery;
    // The texts to find in each form, and the paise that the guests' display names as paid. Wallet
    // money lies inside the credit payment: 15'000 on credit with 5'000 from the wallet means ₹50
    // paid and ₹100 Udhar. A tip comes on top, so ₹150 and ₹10 make ₹160. With the bill on Udhar
    // and a cash tip, only the ₹10 counts as paid.
    const struct {
        const char *what;
        Bill bill;
        std::string slip, text, picture, page;
        qint64 display = 0;
    } cases[] = {
        {"cash", bill, "Paid by Cash", "Paid by Cash", "₹150PaidbyCash", "This bill is paid. Thank you!", 15000},
        {"with a tip", paidBy({{"upi", 15000}}, 0, BillTip{.amount = 1000, .account = "upi"}), "PAID Rs.160 ", "*Paid: ₹160*", "₹160PaidbyUPI", "This bill is paid. Thank you!", 16000},
        {"two ways", paidBy({{"cash", 5000}, {"upi", 10000}}), "Paid by Cash 50 UPI 100", "Paid by Cash ₹50 + UPI ₹100", "₹50PaidbyCash₹100PaidbyUPI", "This bill is paid. Thank you!", 15000},
        {"Udhar", paidBy({{"credit", 15000}}), "Paid by Credit", "Paid by Credit", "₹150PaidbyCredit", "<section>₹150 was put on your account.", 0},
        {"wallet", paidBy({{"credit", 15000}}, 15000), "Paid by Wallet", "Paid by Wallet", "₹150PaidbyWallet", "This bill is paid. Thank you!", 15000},
        {"wallet and Udhar", paidBy({{"credit", 15000}}, 5000), "Paid by Wallet 50 Udhar 100", "Paid by Wallet ₹50 + Udhar ₹100", "₹50PaidbyWallet₹100PaidbyUdhar", "₹50 is paid. ₹100 was put on your account.", 5000},
        {"cash and Udhar", paidBy({{"cash", 5000}, {"credit", 10000}}), "Paid by Cash 50 Credit 100", "Paid by Cash ₹50 + Credit ₹100", "₹50PaidbyCash₹100PaidbyCredit", "₹50 is paid. ₹100 was put on your account.", 5000},
        {"Udhar, and a tip in cash", paidBy({{"credit", 15000}}, 0, BillTip{.amount = 1000, .account = "cash"}), "PAID Rs.10 ", "*Paid: ₹10*", "₹10Paid", "<section>₹150 was put on your account.", 1000},
        {"unpaid", unpaid, "PAYMENT PENDING", "Payment pending", "PendingPayment", "Please pay at the counter."},
        {"unpaid with a tip", tipped, "TO PAY Rs.160 ", "*To pay: ₹160*", "₹160Topay", "Please pay at the counter."},
        {"to a guest's home", delivery, "PAYMENT PENDING", "Payment pending", "PendingPayment", "Please pay our rider."},
        {"cancelled", cancelled, "***CANCELLED***", "*CANCELLED*", "CANCELLED", "This bill was cancelled."},
    };
    for (const auto &each : cases) {
        const std::string slip = this->slip(each.bill), text = shared(each.bill).text().toStdString(), picture = this->picture(each.bill), page = this->page(each.bill);
        // The total stays ₹150 even where a tip raises the sum paid or due to ₹160. The space
        // after a sum keeps "Rs.150" from matching a longer number.
        EXPECT_TRUE(has(slip, each.slip) && has(slip, "Note: PO 12") && has(slip, "TOTAL Rs.150 ")) << each.what << ": " << slip;
        EXPECT_TRUE(has(text, each.text) && has(text, "Note: PO 12") && has(text, "*Total: ₹150*")) << each.what << ": " << text;
        EXPECT_TRUE(has(picture, each.picture) && has(picture, "PO12Note") && has(picture, "₹150Total")) << each.what << ": " << picture;
        // Some of the expected texts begin with "<section>", which shows that no sentence about
        // paid money comes before the one about the account.
        EXPECT_TRUE(has(page, each.page) && has(page, "₹150")) << each.what << ": " << page;
        // The display is asked only about settled bills; the others leave its sum at 0.
        if (each.bill.isSettled())
            EXPECT_EQ(paidThere(each.bill), each.display) << each.what;
    }
    // Of ₹150, 12'000 paise are already paid, which leaves ₹30. The message must tell both and not
    // ask for the whole sum again.
    SharedBill inPart = shared(delivery);
    inPart.paidAlready = 12000;              // at the door, before a tea was added
    EXPECT_TRUE(has(inPart.text().toStdString(), "₹120 paid, ₹30 left")) << inPart.text().toStdString();
}
