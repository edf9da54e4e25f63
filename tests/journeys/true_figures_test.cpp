// December at two tills, with all that goes wrong and is put right there. What it comes to was worked out by hand from the bills below, and
// every page and every file says just that.
#include "cloud/http/faults.h"
#include "journeys/december.h"
#include "features/customers/wallet.h"
#include "features/delivery/rider_duties.h"
#include "features/inventory/stock_commands.h"
#include "features/loyalty/bill_points.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/billing_service.h"
#include "features/tables/running_tables.h"
#include "support/pdf_text.h"
#include <QSignalSpy>
#include <QTest>

namespace {

// Lives through a month at two tills and then compares pages, drawers, paper and files with sums
// reckoned by hand. live() has to run first, as it makes the bills, shifts and payments that the
// other methods look for. The paper is checked straight after it, then the pages and files of both
// tills, the combined report and the drawers. The expected figures hang together, so a changed
// bill changes sums in nearly all of these methods.
struct TrueFigures : December {
    void live();
    void expectOnPages(DemoTill &till);
    void expectInCombinedReport();
    void expectInDrawers();
    void expectOnPaper();
    void expectInFiles(DemoTill &till);
};

}

// A thali costs 200, a dosa 100, a biryani 300, each with 5 % GST on top; a lassi 60 without GST; a kulfi 118, of which 18 are GST.
// After each bill stands how it adds up. A are those of the counter, B those of the tablet.
void TrueFigures::live()
{
    const BillContent ravi{.customer = to("RAVI", "Ravi")}, meera{.customer = to("MEERA", "Meera")}, acme{.customer = to("ACME", "Acme Traders")};
    const BillContent takeaway{.adjusts = {charge(20, "Packing", "PACK")}, .type = OrderType::Takeaway};
    // 10 is a percentage: 80 of A2's 800. The tip is kept beside the payments, which come to the
    // 756 of the bill, and 44 more go on the card.
    const BillContent regulars{.adjusts = {less(10, "Regulars")}, .type = OrderType::DineIn, .tip = tip(44, "dcard")};
    // Both are percentages. Half off B6 takes 159 from 318: the thali is taxed on 100, which gives
    // 5, and the kulfi's price with its tax in it falls to 59.
    const BillContent offer{.adjusts = {less(12, "Late dosa", AdjustSource::Offer)}, .tip = tip(8, "cash")}, complaint{.adjusts = {less(50, "Cold food")}};
    // The points come off before tax, like a discount: 50 of them take 50 from B5's 500, and 5 %
    // of 450 is 22.50.
    const BillContent points{.adjusts = {pointsAdjust(LoyaltySettings::of(restaurant(tablet)), 50)}, .customer = meera.customer};
    const auto apps = platformsOf(restaurant(counter));
    const BillContent swiggy{.type = OrderType::Delivery, .platform = apps[0].onBill().withOrderNo("4471")}, zomato{.type = OrderType::Delivery, .platform = apps[1].onBill().withOrderNo("88")};

    // One in the morning still belongs to the day before, so this bill is November's and its 105
    // must turn up in no figure for December.
    at(1, "01:00");
    sell(counter, "November's", "dosa", "cash 105");
    at(1, "13:00");
    sell(counter, "A1", "2 thali, lassi", "cash 480");                                       // 400 + 20 + 60
    sell(tablet, "B1", "biryani, kulfi", "UPIGPA 453", takeaway);                            // 300 + 15 + 118 + 20 for packing
    at(1, "21:00");
    sell(counter, "A2", "4 thali", "cash 400, dcard 356", regulars);                         // 800 − 80 + 36, and a tip of 44
    // Past midnight, yet part of 1 December: that day comes to 480 + 453 + 756 + 92 = 1781.
    at(2, "00:30");
    sell(tablet, "B2", "dosa", "cash 92", offer);                                            // 100 − 12 + 4.40 = 92.40, rounded; a tip of 8

    at(3, "10:00");
    spend("gas", "gas", 500);
    at(5, "20:00");
    sell(counter, "A3", "2 biryani", "SWIGGY 630", swiggy);                                  // 600 + 30
    sell(tablet, "B3", "thali, dosa", "ZOMATO 315", zomato);                                 // 300 + 15
    at(6, "09:00");
    receive("SUPGRO", "PW-1", 630, 30, "");                                                  // Patil, paid later
    at(9, "09:00");
    // Of 1180, 180 is GST and 1000 goods. As it crosses a state border the tax is Input IGST in
    // the ledgers, while Patil's 30 is split into 15 CGST and 15 SGST.
    receive("MYSORE", "MS-7", 1180, 180, "BANKCA");                                          // from Karnataka

    at(9, "13:00");
    sell(counter, "A4", "3 thali", "cash 200, credit 430", ravi);                            // 600 + 30
    // Puts 1100 into the wallet. B4 leaves 725 of it, and A5 uses that up before anything is owed.
    change(tablet, topUpWallet, restaurant(tablet), QString("MEERA"), QString("UPIGPA"), 1000 * rupee); // and 100 as a bonus
    sell(tablet, "B4", "biryani, lassi", "credit 375", meera);                               // 300 + 15 + 60, all from the wallet
    at(9, "20:00");
    sell(counter, "A5", "4 biryani", "credit 1260", meera);                                  // 1200 + 60: 725 from the wallet, 535 owed
    at(10, "12:00");
    change(counter, collectFromCustomer, QString("RAVI"), QString("cash"), 300 * rupee, QString());
    spend("mistake", "misc", 999);
    at(11, "12:00");
    // Withdrawn a day later and at the other till. The drawer of the 10th stays at 1000 + 300 −
    // 999 = 301, and the 999 come back on the 11th.
    change(tablet, withdrawExpense, buyer(tablet), expense("mistake"), QList<StockBack>());
    at(12, "13:00");
    sell(tablet, "B5", "5 dosa", "cash 473", points);                                        // 500 − 50 + 22.50 = 472.50, rounded; 50 points
    sell(tablet, "B6", "thali, kulfi", "dcard 164", complaint);                              // 200 + 118 − 159 + 5
    spend("rent", "rent", 300, "BANKCA");
    at(13, "12:00");
    // A copy of the expense as it was recorded, with one field changed; the command is given both,
    // the old one first. The month then counts 350, not 300 and not 650.
    Expense rent = expense("rent");
    rent.amount = 350 * rupee;
    change(counter, changeExpense, buyer(counter), expense("rent"), rent);

    at(14, "13:00");
    sell(counter, "A6", "thali", "cash 210");
    // The money goes back on the same day, so the drawer shows 210 in and 210 out and ends where
    // it began.
    cancel(counter, "A6", "Wrong table");                                                    // 210 back in cash
    sell(tablet, "B7", "biryani", "");
    payOnline("B7");                                                                         // 315, from the guest's phone
    sell(counter, "A7", "2 thali", "");
    cancel(counter, "A7", "Guests left");                                                    // 420 that nobody had paid
    at(15, "13:00");
    // Goes back the way it came, through the gateway, so no drawer has an entry for it.
    cancel(tablet, "B7", "Never came");                                                      // 315 back through the gateway

    at(16, "13:00");
    sell(counter, "A8", "thali, lassi", "");                                                 // 200 + 10 + 60
    at(17, "13:00");
    // The sale stays with the 16th and the cash goes into the drawer of the 17th, so the first has
    // 270 in sales and no cash entries, and the second the reverse.
    settle(counter, "A8", "cash 270");

    at(18, "13:00");
    sell(counter, "A9", "2 thali", "cash 420");
    // Changed on the day it was sold, so the drawer of the 18th simply counts 630 for it.
    edit(counter, "A9", "3 thali", "cash 630");                                              // 600 + 30
    sell(tablet, "B8", "biryani", "UPIGPA 315");                                             // 300 + 15
    sell(counter, "A10", "thali", "credit 210", ravi);                                       // 200 + 10
    sell(tablet, "B9", "2 biryani, lassi", "cash 690");
    sell(counter, "A11", "3 thali", "UPIGPA 630");
    at(19, "13:00");
    // Ravi goes back to the 130 left of his 430 after paying 300. Meera's 535 become 745, the sum
    // the customers' sheet shows for her.
    edit(counter, "A10", "thali", "credit 210", meera.customer);                             // it was hers
    at(20, "12:00");
    startShift(tablet, "Rohan, 20 Dec", 200);
    at(20, "13:00");
    // The sum stays and the way of paying changes, so the cash counts for the 18th, when the bill
    // was made: 630 + 690 + 315 = 1635. The shift open now does not get it and ends at 200 − 20 =
    // 180.
    edit(tablet, "B8", "biryani", "cash 315");                                               // paid in cash after all
    spend("tips", "tips", 20, "cash", buyer(tablet).actor);
    // Paid from the bank, so it leaves the drawer alone. Of Patil's 630, 400 remain, which is all
    // that the supplier dues show.
    change(counter, paySupplier, QString("SUPGRO"), QString("BANKCA"), 230 * rupee, std::optional<QString>(), QString(), std::optional<QString>());
    at(20, "14:00");
    endShift(tablet);

    at(21, "10:00");
    startShift(counter, "Asha, 21 Dec", 500);
    startShift(tablet, "Rohan, 21 Dec", 700);
    at(21, "11:00");
    // A smaller bill gives cash back today instead of changing the 18th: the drawer of the 21st
    // loses 315, and so does the shift on this till, 700 − 315 = 385.
    edit(tablet, "B9", "biryani, lassi", "cash 375");                                        // 300 + 15 + 60: 315 back
    // The guest had paid 630 by Google Pay and gets 210 in notes. Reports show 420 by Google Pay
    // for this bill and nothing in cash, but drawer and shift at the counter are 210 short of
    // their opening: 500 − 210 = 290.
    edit(counter, "A11", "2 thali", "UPIGPA 630, cash -210");                                // 400 + 20: 210 back, in cash
    at(21, "12:00");
    endShift(counter);
    endShift(tablet);

    at(22, "19:00");
    // 300 + 100 for the dishes, 20 GST and 30 for the delivery make 450. What is paid at the door
    // is kept as cash with the rider until he hands it over.
    deliver("A12", "biryani, dosa", {charge(30, "Delivery", "DLV")});
    deliver("A13", "thali");                                                                 // 200 + 10
    at(22, "20:00");
    payAtTheDoor("A12");
    payAtTheDoor("A13");
    at(23, "11:00");
    // What he carries and what is counted are the same, so the handover is called even. It enters
    // the drawer as a transfer, because the bills were paid to the rider and not to the till.
    change(counter, takeRidersCash, sagar, CashWithRider{660 * rupee}, 660 * rupee, buyer(counter).actor); // 450 + 210
    sell(tablet, "B10", "10 thali, 2 kulfi", "dcard 2000, credit 336", acme);                // 2000 + 100 + 236, for a business
    at(24, "10:00");
    startShift(counter, "Asha, 24 Dec", 500);
    at(24, "11:00");
    cancel(counter, "A13", "Cold");                                                          // 210 back from the till, which has the rider’s cash by now
    // The 345 still stand as paid to the rider, though the 105 come out of the till. With A13's
    // 210 that takes 315 from the shift: 500 − 315 = 185.
    edit(counter, "A12", "biryani", pocket() + " 345");                                      // 300 + 15 + 30: 105 back likewise
    at(24, "12:00");
    endShift(counter);

    at(28, "12:00");
    // The debt is settled first, and the bonus comes on the 400 that are left. After the refund
    // below he has 400 + 40 − 100 = 340 to his credit, which lowers what is to be collected.
    change(counter, topUpWallet, restaurant(counter), QString("RAVI"), QString("cash"), 530 * rupee);   // 130 that he owes, and 400 with a bonus of 40
    change(counter, refundToCustomer, QString("RAVI"), QString("cash"), 100 * rupee, QString());
    change(counter, recordMoney, QString("cash"), 250 * rupee, QString("Coins"));
    change(counter, recordMoney, QString("cash"), -50 * rupee, QString("Parking"));
    // More than the drawer holds: 1000 + 530 − 100 + 250 − 50 − 2000 is −370, and the day has to
    // say so instead of stopping at 0.
    change(counter, transfer, QString("cash"), QString("BANKCA"), 2000 * rupee, QString());

    at(31, "18:00");
    startShift(counter, "Asha, 31 Dec", 1000);
    at(31, "23:50");
    sell(counter, "A14", "2 thali", "cash 420", {.tip = tip(30, "cash")});                   // 400 + 20
    // The last argument moves the clock a month on, to 1 January. These bills still count for 31
    // December, as the day runs on past midnight.
    at(1, "00:20", 1);
    sell(tablet, "B11", "kulfi", "UPIGPA 118");
    at(1, "01:17", 1);
    // This and the vegetables come out of the day's drawer, 1000 + 555 − 400 − 150 = 1005. The
    // shift at the counter does not know them and expects 1555, so the two figures differ rightly.
    spend("more gas", "gas", 150);
    receive("SUPVEG", "", 400, 0, "cash");
    at(1, "02:00", 1);
    sell(counter, "A15", "dosa", "cash 105");                                                // 100 + 5
    sell(tablet, "B12", "biryani", "");                                                      // 300 + 15, not paid yet
    at(1, "02:30", 1);
    endShift(counter);
}

// What each figure is made of stands beside it. Cancelled bills count nowhere: A6 210, A7 420, A13 210, B7 315.
void TrueFigures::expectOnPages(DemoTill &till)
{
    // Period 3 is this month. By the clock it is January already, but the business day is still 31
    // December, so December is what has to be shown.
    const auto month = page(till, "ReportsController { period: 3 }");
    expectOn(month, {"figures"}, {
        "Net sales · this month: ₹11487 (23 bills · 1 unpaid (₹315))",          // dishes 11230 − discounts 301 + charges 50 + GST on top 507.90 + rounding 0.10
        "Bills: 23",                                                            // A1 to A15 without three, B1 to B12 without one
        "Average bill: ₹499.43",                                                // 11487 / 23
        "GST collected: ₹588.90",                                               // 507.90 on top, and 81 within kulfi
        "Discounts: ₹301",                                                      // A2 80 + B2 12 + B5 50 + B6 159
        "Cancelled: 4 bills: ₹1155",
    });
    // Shows how each bill stands as paid, so later collections and handovers move nothing here.
    // A4's 430 stay under credit though Ravi has paid them since, and B4's 375 do so though they
    // came from a wallet.
    expectOn(month, {"payments"}, {
        "Cash: ₹3760",                                                          // A1 480, A2 400, B2 92, A4 200, B5 473, A8 270, A9 630, B8 315, B9 375, A14 420, A15 105
        "Credit: ₹2611",                                                        // A4 430, B4 375, A5 1260, A10 210, B10 336
        "Debit card: ₹2520",                                                    // A2 356, B6 164, B10 2000
        "Google Pay: ₹991",                                                     // B1 453, A11 420, B11 118
        "Swiggy: ₹630",                                                         // A3
        "Cash with Sagar Kamble: ₹345",                                         // A12
        "Zomato: ₹315",                                                         // B3; all of them with B12, which nobody has paid, are 11487
    });
    // An app's line ends with what it pays out: Swiggy's 630 less 156.47 in fees, 6 TDS and the 30
    // GST it pays itself leave 437.53. Zomato leaves the GST to the restaurant, so just its fees
    // come off: 315 − 35.40 = 279.60.
    expectOn(month, {"sections"}, {
        "GST / No GST (nil rated): ₹0 (Value ₹240)",                            // 4 lassi
        "GST / 5% GST: ₹507.90 (Taxable ₹10158 · CGST ₹253.95 · SGST ₹253.95)", // meals 10400 − 80 − 12 − 50 − 100, which is half of B6's thali
        "GST / 18% GST: ₹81 (Taxable ₹450 · CGST ₹40.50 · SGST ₹40.50)",        // 5 kulfi at 100, one at half the price
        "GST / Total GST: ₹588.90 (On ₹10608 taxable value)",
        "Order types / Billing: ₹8988",                                         // all others
        "Order types / Dine-in: ₹756",                                          // A2
        "Order types / Takeaway: ₹453",                                         // B1
        "Order types / Delivery: ₹1290",                                        // A3 630, B3 315, A12 345
        "Online platforms / Swiggy · 1 order: ₹437.53 (Sales ₹630 · fees ₹156.47 (25%) · TDS ₹6 · GST paid by Swiggy ₹30)",   // 120 + 12.60, and 18 % GST on these: 23.87
        "Online platforms / Zomato · 1 order: ₹279.60 (Sales ₹315 · fees ₹35.40 (11%))",                                      // 30 + 5.40
        "Sales by staff / Asha Kulkarni: ₹6156 (12 bills · avg ₹513)",          // A1 to A15
        "Sales by staff / Rohan Deshmukh: ₹5331 (11 bills · avg ₹484.64)",      // B1 to B12
        "Sales by category / Meals: ₹10400 (50 sold · 93%)",                    // 30 thali 6000, 12 biryani 3600, 8 dosa 800
        "Sales by category / Sweets: ₹590 (5 sold · 5%)",
        "Sales by category / Drinks: ₹240 (4 sold · 2%)",
    });
    // Counted at menu prices before discounts, charges and added GST, so these come to 11230 and
    // not to the 11487 of the net sales.
    expectOn(month, {"dishes"}, {"1. 30 × Thali: ₹6000", "2. 12 × Biryani: ₹3600", "3. 8 × Dosa: ₹800", "4. 5 × Kulfi: ₹590", "5. 4 × Lassi: ₹240"});
    // Twelve at 30 each cost 360, which leaves 3240 of 3600, or 90 %.
    expectOn(month, {"margins"}, {" / Biryani: ₹3240 (12 sold · cost ₹360 · 90% margin)"});             // half a kilo at 60 for each
    expectOn(page(till, "TipsController { report: ReportsController { restaurantId: \"" + id + "\"; period: 3 } }"), {"sums"}, {
        "Tips: ₹82 (On 3 bills · not in sales)",
        "Debit card: ₹44",                                                      // A2
        "Cash: ₹38 (In the cash drawer)",                                       // B2 8, A14 30
        "Paid out: -₹20 (Tips handed to staff for these dates)",
    });

    // Makes the page behind one figure. The metric decides which cards it has, while the month
    // stays the same for each.
    const auto detail = [&](const char *metric) { return page(till, QStringLiteral("ReportDetailController { period: 3; from: 20261201; to: 20261231; metric: \"%1\" }").arg(metric)); };
    // The days add up to 11487. The 14th is missing from them, since A6, A7 and B7, its three
    // bills, were cancelled.
    expectOn(detail("net"), {"cards"}, {
        "How it adds up / Item value: ₹11230", "How it adds up / Discounts and offers: − ₹301", "How it adds up / Charges: + ₹50", "How it adds up / GST added: + ₹507.90",
        "How it adds up / Round off: + ₹0.10",                                  // B2 −0.40, B5 +0.50
        "How it adds up / Net sales: ₹11487",
        "By day / Thu, 31 Dec: ₹958",                                           // A14, B11, A15, B12: three of them after midnight
        "By day / Wed, 23 Dec: ₹2336", "By day / Tue, 22 Dec: ₹345",
        "By day / Fri, 18 Dec: ₹1950",                                          // A9 to A11, B8, B9 as they were left
        "By day / Wed, 16 Dec: ₹270", "By day / Sat, 12 Dec: ₹637", "By day / Wed, 9 Dec: ₹2265", "By day / Sat, 5 Dec: ₹945",
        "By day / Tue, 1 Dec: ₹1781",                                           // A1, B1, A2, B2
        "By order type / Billing: ₹8988", "By order type / Delivery: ₹1290", "By order type / Dine-in: ₹756", "By order type / Takeaway: ₹453",
        "Payments / Cash: ₹3760", "Payments / Credit: ₹2611", "Payments / Debit card: ₹2520", "Payments / Google Pay: ₹991", "Payments / Swiggy: ₹630",
        "Payments / Cash with Sagar Kamble: ₹345", "Payments / Zomato: ₹315", "Payments / Not paid yet: ₹315 (1 printed bill)",
    });
    const auto sales = detail("net");
    // Gives false until the row has been loaded, so that the wait below asks again; once the row
    // is there, its icon decides.
    const auto isRidersCash = [&sales] {
        for (const QVariant &card : sales->property("cards").toList())
            for (const QVariant &row : card.toMap()["rows"].toList())
                if (row.toMap()["label"] == "Cash with Sagar Kamble")
                    return row.toMap()["icon"] == "delivery";
        return false;
    };
    EXPECT_TRUE(QTest::qWaitFor(isRidersCash, 30000)) << "the sign of it";
    // A bill with any credit on it counts here with its whole sum: B10 with 2336, of which 336 are
    // on credit. The three kinds that count add up to 6736 + 4436 + 315 = 11487.
    expectOn(detail("bills"), {"cards"}, {
        "By status / Paid: 18 (₹6736)",                                         // with B4, which Meera's wallet has paid
        "By status / On credit: 4 (₹4436)",                                     // A4 630, A5 1260, A10 210, B10 2336
        "By status / Printed, not paid: 1 (₹315)", "By status / Cancelled: 4 (₹1155 · not counted in sales)",
        "By day / Thu, 31 Dec: 4", "By day / Wed, 23 Dec: 1", "By day / Tue, 22 Dec: 1", "By day / Fri, 18 Dec: 5", "By day / Wed, 16 Dec: 1", "By day / Sat, 12 Dec: 2",
        "By day / Wed, 9 Dec: 3", "By day / Sat, 5 Dec: 2", "By day / Tue, 1 Dec: 4",
        "By order type / Billing: 18", "By order type / Delivery: 3", "By order type / Dine-in: 1", "By order type / Takeaway: 1", "Busiest hour / 1 pm – 2 pm: 12 bills",
    });
    // The reasons add up to 301, the givers to 239. The points' 50 and the offer's 12 were given
    // by no one, so they have no line in the second card.
    expectOn(detail("discount"), {"cards"}, {
        "By offer or discount / Cold food: ₹159 (Used 1 time)", "By offer or discount / Regulars: ₹80 (Used 1 time)",
        "By offer or discount / Points redeemed (50): ₹50 (Used 1 time)", "By offer or discount / Late dosa: ₹12 (Used 1 time)",
        "Given by / Rohan Deshmukh: ₹159 (On 1 bill)", "Given by / Asha Kulkarni: ₹80 (On 1 bill)",
    });
    // The door figures follow the bill as it was changed later; the handover does not. That is why
    // 345 stand beside 660.
    expectOn(page(till, "DeliveryReportController { from: 20261201; to: 20261231 }"), {"bills"}, {
        "Own-delivery bills: ₹345 (1 bill)", "Delivery charges: ₹30 (On 1 bill)",
        "Collected at the door: ₹345 (Cash ₹345 · rest by UPI)",                // without the dosa that came off A12, and without A13
        "Cash handovers: Even (1 · counted ₹660 of ₹660)",                      // 450 + 210, as it was then
    });

    // One day only, and rounded: 958 over 4 bills is 239.50, shown as 240.
    expectOn(page(till, "DeskBoard {}"), {"figures"}, {"Today's sales: ₹958", "Bills: 4", "Running: 0", "Avg bill: ₹240"});     // of 31 December, in whole rupees
    expectOn(page(till, "ExpensesController {}"), {"total", "count"}, {"₹3230", "7 expenses"});     // gas 500 + 150, rent 350, tips 20, bought 630 + 1180 + 400
    expectOn(page(till, "AccountsController {}"), {"dues"}, {
        "To collect: ₹741 (Dues less advances)",                                // Ravi 430 − 300 − 570 + 100, Meera 375 + 1260 + 210 − 1100, Acme 336
        "Card dues: ₹0",
        "Supplier dues: ₹400",                                                  // 630 − 230
    });
}

// The server adds up what all restaurants of the owner have sold.
void TrueFigures::expectInCombinedReport()
{
    const auto combined = page(counter, "OutletReportController { period: 3 }");
    expectOn(combined, {"sum", "unpaid"}, {"All outlets: ₹11487 (23 bills · average ₹499.43)", "Unpaid bills ₹315 · 1 printed, not paid yet"});
    // The shares have different wholes. Payments are parts of the 11172 that were paid, so cash is
    // 33.7 %, and order types parts of 11487. The hours are parts of the three listed, 4795 of
    // 9336 being 51.4 %. Unlike the detail page, this one lists the 14th, with 0.
    expectOn(combined, {"parts"}, {
        "By outlet / Spice Route: ₹11487 (23 bills · avg ₹499.43 · 100.0% · spent ₹3230)",
        "Day by day / Thu 31/12: ₹958", "Day by day / Wed 23/12: ₹2336", "Day by day / Tue 22/12: ₹345", "Day by day / Fri 18/12: ₹1950", "Day by day / Wed 16/12: ₹270",
        "Day by day / Mon 14/12: ₹0", "Day by day / Sat 12/12: ₹637", "Day by day / Wed 9/12: ₹2265", "Day by day / Sat 5/12: ₹945", "Day by day / Tue 1/12: ₹1781",
        "Payments / Cash: ₹3760 (33.7%)", "Payments / Credit: ₹2611 (23.4%)", "Payments / Card payment: ₹2520 (22.6%)", "Payments / UPI: ₹991 (8.9%)",
        "Payments / Other: ₹945 (8.5%)",                                        // both apps
        "Payments / With rider: ₹345 (3.1%)",
        "Order types / Billing: ₹8988 (78.2%)", "Order types / Delivery: ₹1290 (11.2%)", "Order types / Dine-in: ₹756 (6.6%)", "Order types / Takeaway: ₹453 (3.9%)",
        "Top dishes / Thali: ₹6000 (30 sold)", "Top dishes / Biryani: ₹3600 (12 sold)", "Top dishes / Dosa: ₹800 (8 sold)", "Top dishes / Kulfi: ₹590 (5 sold)",
        "Top dishes / Lassi: ₹240 (4 sold)",
        "Busiest hours / 1 pm – 2 pm: ₹4795 (51.4%)",                           // A1, B1, A4, B4, B5, B6, A8 to A11, B8, B9
        "Busiest hours / 11 am – 12 pm: ₹2336 (25.0%)",                         // B10
        "Busiest hours / 8 pm – 9 pm: ₹2205 (23.6%)",                           // A3, B3, A5
    });
}

void TrueFigures::expectInDrawers()
{
    // A row is one day with its moves and what they lead to from the opening cash. The moves are
    // those of both tills: the 18th has A9 from the counter and B9 from the tablet in one sum.
    const struct {
        int day;
        Rows moves;
        std::string expected;                // with 1000 in the drawer when the day began
    } closes[] = {
        {20261201, {"Opening cash: ₹1000", "Cash taken on bills: +₹980"}, "₹1980"},                                           // A1 480, A2 400, B2 92 and its tip 8
        {20261210, {"Opening cash: ₹1000", "Dues collected: +₹300", "Cash expenses: −₹999"}, "₹301"},
        {20261211, {"Opening cash: ₹1000", "Cash expenses: +₹999"}, "₹1999"},                                                 // there never was such an expense
        {20261214, {"Opening cash: ₹1000", "Cash taken on bills: +₹210", "Bill refunds: −₹210"}, "₹1000"},                    // A6
        {20261216, {"Opening cash: ₹1000", "No cash entries: ₹0"}, "₹1000"},
        {20261217, {"Opening cash: ₹1000", "Cash taken on bills: +₹270"}, "₹1270"},                                           // A8, of the day before
        {20261218, {"Opening cash: ₹1000", "Cash taken on bills: +₹1635"}, "₹2635"},                                          // A9 630, B9 690, and B8, though nobody knew it then
        {20261220, {"Opening cash: ₹1000", "Cash expenses: −₹20"}, "₹980"},                                                   // tips
        {20261221, {"Opening cash: ₹1000", "Bill refunds: −₹525"}, "₹475"},                                                   // B9 315, A11 210
        {20261223, {"Opening cash: ₹1000", "Transfers in: +₹660"}, "₹1660"},                                                  // from the rider
        {20261224, {"Opening cash: ₹1000", "Bill refunds: −₹315"}, "₹685"},                                                   // A13 210, A12 105
        {20261228, {"Opening cash: ₹1000", "Wallet top-ups: +₹530", "Given back to customers: −₹100", "Transfers out: −₹2000", "Money in: +₹250", "Money out: −₹50"}, "-₹370"},
        {20261231, {"Opening cash: ₹1000", "Cash taken on bills: +₹555", "Transfers out: −₹400", "Cash expenses: −₹150"}, "₹1005"},     // A14 420 and 30, A15 105; vegetables; gas
    };
    for (const auto &close : closes) {
        SCOPED_TRACE(close.day);
        // A copy, as the table is const. The expected cash goes last because the page is asked for
        // its moves first and for that figure after them.
        Rows rows = close.moves;
        rows.push_back(close.expected);
        expectOn(page(tablet, QStringLiteral("DayCloseController { day: %1; opening: \"1000\" }").arg(close.day)), {"moves", "expected"}, rows);
    }
    // The subtotal has the kulfi's 18 GST in it already, so 40 and not 58 come on top: 918 + 40 =
    // 958. The tip stays out of the payments here, though the drawer counts it: 525 + 30 = 555.
    expectOn(page(counter, "DayCloseController { day: 20261231; opening: \"1000\" }"), {"sales", "net", "open", "payments", "tips"}, {
        "Bills: 4", "Subtotal: ₹918",                                           // 400 + 118 + 100 + 300
        "GST: ₹58",                                                             // 20 + 18 + 5 + 15
        "₹958", "Unpaid (1): ₹315", "Cash: ₹525", "Google Pay: ₹118", "Tips: ₹30", "In cash (in the drawer): ₹30",
    });

    // Whoever ends a shift sees the bills of this till alone.
    const std::map<QString, Rows> expected{
        {"Rohan, 20 Dec", {"Bills: 0", "Net sales: ₹0", "None: ₹0", "Opening cash: ₹200", "Cash on bills: +₹0", "Tips paid out: -₹20", "₹180"}},
        {"Asha, 21 Dec", {"Bills: 0", "Net sales: ₹0", "None: ₹0", "Opening cash: ₹500", "Cash on bills: +₹0", "Given back on changed bills: -₹210", "₹290"}},   // A11
        {"Rohan, 21 Dec", {"Bills: 0", "Net sales: ₹0", "None: ₹0", "Opening cash: ₹700", "Cash on bills: +₹0", "Given back on changed bills: -₹315", "₹385"}},   // B9
        {"Asha, 24 Dec", {"Bills: 0", "Net sales: ₹0", "None: ₹0", "Opening cash: ₹500", "Cash on bills: +₹0", "Given back on changed bills: -₹315", "₹185"}},   // A13 210, A12 105
        {"Asha, 31 Dec", {"Bills: 2", "Net sales: ₹525", "Cash: ₹525", "Tips: ₹30", "In cash: ₹30", "Opening cash: ₹1000", "Cash on bills and tips: +₹555", "₹1555"}},   // A14, A15
    };
    // The shifts of these names are ended within live(), so this needs it to have run. They stand
    // as they were on ending, and the name in the message tells which one is wrong.
    for (const auto &[name, rows] : expected)
        EXPECT_EQ(text(shifts[name]), text(rows)) << name.toStdString();
}

void TrueFigures::expectOnPaper()
{
    // Ending the last shift printed this, so it has to be read before the day close below prints.
    // Paper keeps bills and tips apart, 525 and 30, where the page has one line of 555.
    EXPECT_EQ(printed(), "Spice Route SHIFT REPORT Asha, 31 Dec 31/12/2026 18:00 - 02:30 | Bills 2 NET SALES Rs.525 | PAYMENTS Cash Rs.525 |"
                         " CASH Opening Rs.1000 Cash on bills Rs.525 Cash tips Rs.30 Cash expected Rs.1555 | Signature: ____________________");
    const auto close = page(counter, "DayCloseController { day: 20261231; opening: \"1000\"; counted: \"1000\" }");
    // The paper states expected cash and difference, so the close waits until the page has
    // reckoned them. With 1000 counted against 1005 the difference is −5.
    EXPECT_TRUE(QTest::qWaitFor([&] { return close->property("expected") == "₹1005"; }, 30000));
    // Made before the close is asked for, so that a signal sent at once is not missed.
    QSignalSpy closed(close.get(), SIGNAL(finished()));
    QMetaObject::invokeMethod(close.get(), "close");
    EXPECT_TRUE(closed.wait(30000));
    EXPECT_EQ(printed(), "Spice Route DAY CLOSE (Z REPORT) 31/12/2026 | Bills 4 Subtotal Rs.918 GST Rs.58 NET SALES Rs.958 Unpaid (1) Rs.315 |"
                         " PAYMENTS Cash Rs.525 Google Pay Rs.118 | Tips (not sales) Rs.30 in cash Rs.30 |"
                         " CASH Opening Rs.1000 Cash taken on bills +Rs.555 Transfers out -Rs.400 Cash expenses -Rs.150 Cash expected Rs.1005 Cash counted Rs.1000 Difference -Rs.5 |"
                         " Printed 01/01 02:30");
}

// A row of a sheet, or what the file says of a ledger.
void TrueFigures::expectInFiles(DemoTill &till)
{
    using enum ReportKind;
    // Cells are joined by a bar, and empty ones stay as nothing between two bars. The GST sheets
    // leave out what Swiggy pays tax on: 10158 − 600 = 9558 at 5 %, and 507.90 − 30 = 477.90 in
    // tax.
    const struct {
        ReportKind kind;
        int sheet;
        // The counter numbers its bills SR-, the tablet SR-B/. November's bill took SR-001, so A1
        // is SR-002 and A15 SR-016, while B1 is SR-B/001. Cancelled bills keep their numbers: 15
        // and 12 were issued, 3 and 1 of them cancelled.
        Rows rows;
    } sheets[] = {
        {Sales, 1, {"Items subtotal||11230", "Discounts and offers||301", "Charges||50", "Taxable value (GST)||10608", "Nil rated / exempt value||240", "GST collected||588.9",
                    "of which added on top of prices||507.9", "Round off||0.1", "Net sales|23|11487", "Average bill||499.43", "Unpaid bills|1|315", "Cancelled bills|4|1155"}},
        {Bills, 1, {"SR-B/002|01/12/2026|00:30|Billing|2||||Paid|1|100|12|0|88|2.2|2.2|4.4|-0.4|92|Cash 92|Rohan Deshmukh",
                    "SR-B/004|09/12/2026|13:00|Billing|1|Meera|||Paid|2|360|0|0|360|7.5|7.5|15|0|375|Credit 375|Rohan Deshmukh",          // from her wallet
                    "SR-007|14/12/2026|13:00|Billing|1||||Cancelled|1|200|0|0|||||0|210|Cash 210|Asha Kulkarni|Cancelled: Wrong table",
                    "SR-B/010|23/12/2026|11:00|Billing|1|Acme Traders||29AAACA1234A1Z5|Credit|12|2236|0|0|2200|68|68|136|0|2336|Debit card 2,000, Credit 336|Rohan Deshmukh",
                    "Total (saved bills)|||||||||59|11230|301|50|10848|294.45|294.45|588.9|0.1|11487"}},
        {Days, 1, {"31/12/2026|Thu|4|958|239.5|0|900|58|0", "Total||23|11487||301|10848|588.9|4"}},
        {Items, 1, {"Kulfi||Sweets|2105|5|590|5.3", "Total||||59|11230"}},
        {Payments, 1, {"Cash|11|3760|33.7", "Credit|5|2611|23.4", "Debit card|3|2520|22.6", "Google Pay|3|991|8.9", "Swiggy|1|630|5.6", "Cash with Sagar Kamble|1|345|3.1", "Zomato|1|315|2.8",
                       "Total||11172"}},                                        // 11487 − 315
        {Hours, 1, {"00:00–01:00|2|210|105|1.8", "Total|23|11487"}},            // B2, B11
        {Gst, 1, {"0|4|240|0|0|0", "5|21|9558|238.95|238.95|477.9", "18|4|450|40.5|40.5|81", "Total||10248|279.45|279.45|558.9"}},      // without A3, of which Swiggy pays the GST
        {Gst, 3, {"5|1|600|30"}},
        {Hsn, 1, {"2105||NOS-NUMBERS|5|18|450|40.5|40.5|81|531", "996331|Restaurant service|NOS-NUMBERS|48|5|9558|238.95|238.95|477.9|10035.9", "Total|||||10248|279.45|279.45|558.9|10806.9"}},
        {Gstr1, 1, {"29AAACA1234A1Z5|Acme Traders|SR-B/010|23-Dec-2026|2336|27-Maharashtra|N||Regular B2B||5|2000|0",
                    "29AAACA1234A1Z5|Acme Traders|SR-B/010|23-Dec-2026|2336|27-Maharashtra|N||Regular B2B||18|200|0"}},
        {Gstr1, 2, {"OE|27-Maharashtra||5|7258|0",                              // 9558 − Acme's 2000 − Zomato's 300
                    "E|27-Maharashtra||5|300|0|Add the platform GSTIN", "OE|27-Maharashtra||18|250|0"}},
        {Gstr1, 5, {"Invoices for outward supply|SR-002|SR-016|15|3", "Invoices for outward supply|SR-B/001|SR-B/012|12|1"}},
        {Gstr1, 6, {"Intra-State supplies to unregistered persons|240|0|0"}},
        {Gstr1, 7, {"Liable to pay tax u/s 9(5)||Swiggy|600|0|0|0|0", "Liable to collect tax u/s 52(TCS)||Zomato|300|0|7.5|7.5|0"}},
        {Gstr3b, 1, {"(a) Outward taxable supplies (other than zero rated, nil rated and exempted)|10008|0|279.45|279.45|0", "(c) Other outward supplies (nil rated, exempted)|240"}},   // 9558 + 450
        {Gstr3b, 2, {"(ii) Taxable supplies made through an e-commerce operator, on which it pays tax u/s 9(5)|600"}},
        {Cancelled, 1, {"SR-B/007|14/12/2026|13:00|15/12/2026 13:00|315|Rohan Deshmukh|Never came|Rohan Deshmukh", "Total||||1155"}},
        {Cancelled, 2, {"SR-011|18/12/2026|19/12/2026 13:00|Asha Kulkarni|Customer changed|Ravi → Meera|210",
                        "SR-012|18/12/2026|21/12/2026 11:00|Asha Kulkarni|Payment|Google Pay → Google Pay ₹630 + Cash -₹210|420"}},
        {Discounts, 1, {"Cold food|1|159", "Regulars|1|80", "Points redeemed (50)|1|50", "Late dosa|1|12", "Total||301"}},
        {Staff, 1, {"Asha Kulkarni|12|28|6156|513", "Rohan Deshmukh|11|31|5331|484.64", "Total|23|59|11487"}},
        {Customers, 1, {"Acme Traders||29AAACA1234A1Z5|1|2336|2336|23/12/2026|23/12/2026|336", "Meera|||4|2318|579.5|09/12/2026|18/12/2026|745", "Ravi|||1|630|630|09/12/2026|09/12/2026|0"}},
        {Platforms, 1, {"Swiggy|1|630|600|120|0|12.6|23.87|6|30|437.53", "Zomato|1|315|300|30|0|0|5.4|0|0|279.6"}},
        {Expenses, 1, {"Groceries & raw material|3|2210|68.4", "Gas & fuel|2|650|20.1", "Rent|1|350|10.8", "Tips paid to staff|1|20|0.6", "Total|7|3230"}},
    };
    for (const auto &[kind, sheet, rows] : sheets) {
        const Rows written = sheetOf(fileOf(till, kind, ReportFormat::Excel), sheet);
        // Rows are sought whole, in any order, and a sheet may have more than these. The message
        // shows the full sheet, as one wrong cell is enough to miss a row.
        for (const std::string &row : rows)
            EXPECT_TRUE(std::ranges::find(written, row) != written.end()) << row << " is not in " << infoOf(kind).title.toStdString() << ", sheet " << sheet << ":\n" << text(written);
    }

    // Both files come to the same in each ledger. What came in on an account is above 0.
    const Rows ledgers{
        "Acme Traders: 336",
        "Cash: 3360",                                                           // bills 3760 − vegetables 400
        "Cash with Sagar Kamble: 345",
        "Charges on bills: -50",
        "Current account: -1410",                                               // 1180 + 230 to suppliers
        "Debit card: 2520",
        "GST paid by platforms u/s 9(5): -30",
        "Google Pay: 991",
        "Input CGST: 15", "Input IGST: 180", "Input SGST: 15",                  // Patil 30, and 180 from another state
        "Mandai Vegetables: 0",
        "Meera: 1845",                                                          // 375 + 1260 + 210
        "Mysore Spices: 0",
        "Output CGST: -279.45", "Output SGST: -279.45",
        "Patil Wholesale Grocers: -400",
        "Purchases: 2000",                                                      // 600 + 1000 + 400
        "Ravi: 430",
        "Round Off: -0.10",
        "Sales (nil rated): -240", "Sales 2105 @ 18%: -450", "Sales @ 5%: -9558", "Sales through platforms u/s 9(5): -600",
        "Swiggy: 630",
        "Unpaid bills: 315",                                                    // B12
        "Zomato: 315",
    };
    // Compared as a whole, so a ledger too many fails as well. The two sides balance at 13297
    // each. Bills and purchases with their payments are in here, other money is not: Meera stands
    // at 1845 without her top-up, and the bank without the rent.
    for (const ReportKind kind : {TallyBills, TallyDays})
        EXPECT_EQ(text(ledgersIn(fileOf(till, kind, ReportFormat::Tally))), text(ledgers));

    // What stands at the head of each PDF.
    const char *const sales = "₹11,487 23 ₹499.43 ₹588.90 ₹301 4 · ₹1,155";
    // Some of these are found in no sheet above. 2.7 % is 301 of the 11230 before discounts, on
    // four bills, A2, B2, B5 and B6; 46 % is what the three named customers bought, 5284 of 11487.
    const std::pair<ReportKind, const char *> heads[] = {
        {Sales, sales}, {Bills, sales}, {Days, sales}, {Hours, "₹11,487 23 ₹499.43 ₹588.90"}, {Staff, "₹11,487 23 ₹499.43 ₹588.90"}, {Items, "5 59 ₹11,230"},
        {Payments, "₹11,487 ₹3,760 ₹2,611 ₹2,520"}, {Gst, "₹10,008 ₹279.45 ₹279.45 ₹558.90 ₹600"}, {Hsn, "₹10,248 ₹279.45 ₹279.45"}, {Gstr3b, "₹10,008 ₹279.45 ₹279.45 ₹240"},
        {Cancelled, "4 ₹1,155 6 Asha Kulkarni (3)"}, {Discounts, "₹301 4 of 23 2.7%"}, {Customers, "3 1 46%"}, {Expenses, "₹3,230 7 Groceries & raw material"},
        {Platforms, "Swiggy 1 630.00 120.00 23.87 6.00 30.00 437.53"},
    };
    for (const auto &[kind, head] : heads) {
        // Runs of spaces and line breaks become one space, so a head can be found however the page
        // sets its figures apart.
        const QString shown = textOfPdf(fileOf(till, kind, ReportFormat::Pdf)).simplified();
        EXPECT_TRUE(shown.contains(head)) << head << " is not in " << infoOf(kind).title.toStdString() << ": " << shown.left(600).toStdString();
    }
}

TEST_F(TrueFigures, StandOnEachPageAndInEachFile)
{
    live();
    // Comes before the rest, since it expects the shift report to be what was printed last.
    expectOnPaper();
    // Each till made about half of the bills, so both saying the same shows that either has the
    // other's.
    for (DemoTill *till : {&counter, &tablet}) {
        expectOnPages(*till);
        expectInFiles(*till);
    }
    expectInCombinedReport();
    expectInDrawers();

    // In January, on a device that has to fetch all of it.
    at(1, "10:00", 1);
    // Must stay out of last month's figures, and be the one bill on the board for today.
    sell(tablet, "January's", "dosa", "cash 105");
    // Starts with none of the month on it and signs in after the sync, so what it shows has come
    // from the cloud.
    DemoTill office(&counter);
    sync();
    office.signIn();
    for (DemoTill *till : {&counter, &office}) {
        // Period 4 is last month: the same figures as before, under another heading.
        expectOn(page(*till, "ReportsController { period: 4 }"), {"figures"}, {
            "Net sales · last month: ₹11487 (23 bills · 1 unpaid (₹315))", "Bills: 23", "Average bill: ₹499.43", "GST collected: ₹588.90", "Discounts: ₹301",
            "Cancelled: 4 bills: ₹1155"});
        expectOn(page(*till, "DeskBoard {}"), {"figures"}, {"Today's sales: ₹105", "Bills: 1", "Running: 0", "Avg bill: ₹105"});
    }
    // The rows have to be those of December still, with a January bill there now and on a device
    // that saw none of it happen.
    expectInFiles(office);
}

// A waiter opened the table; the counter, without internet, makes its bill and gives something off.
TEST_F(TrueFigures, NameThePeopleWhoDidIt)
{
    at(1, "13:00");
    // This thali names no dish of the menu, so it counts as Other and as nil rated. The one sold
    // as A1 is from the menu, with 5 % GST and under Meals.
    const QList<BillLine> thali{{.id = "1", .dishId = {}, .name = "Thali", .price = 200 * rupee}};
    waitFor(get<BillingService>(tablet)->sendKot(restaurant(tablet), "TBT1", thali, buyer(tablet).actor));
    // The counter has to learn of the open table now, as its connection is cut for good in the
    // next step.
    sync();
    counter.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    const TableStates tables = read(counter, [&](Tx &tx) { return runningTables(tx, id); });
    // Throws if the counter does not hold the table as running, which ends the test here.
    const RunOrder order = std::get<RunningTable>(tables.value("TBT1")).order;
    // Half off 200 leaves 100, paid in full, with no GST on top.
    const BillContent content{.lines = order.unbilledLines(), .adjusts = {less(50, "Cold food")}, .payments = {{"cash", 100 * rupee}}};
    waitFor(get<BillingService>(counter)->billTable(restaurant(counter), {}, {"TBT1", "T1", order}, content, buyer(counter).actor, false));
    sell(counter, "A1", "thali", "cash 210");
    // The table's bill counts for Rohan, who sent the order from the tablet, though it was made at
    // the counter.
    expectOn(page(counter, "ReportsController { period: 0 }"), {"sections"}, {
        "GST / No GST (nil rated): ₹0 (Value ₹100)", "GST / 5% GST: ₹10 (Taxable ₹200 · CGST ₹5 · SGST ₹5)", "GST / Total GST: ₹10 (On ₹200 taxable value)",
        "Order types / Billing: ₹210", "Order types / Dine-in: ₹100",
        "Sales by staff / Asha Kulkarni: ₹210 (1 bill · avg ₹210)", "Sales by staff / Rohan Deshmukh: ₹100 (1 bill · avg ₹100)",
        "Sales by category / Meals: ₹200 (1 sold · 50%)", "Sales by category / Other: ₹200 (1 sold · 50%)",
    });
    // The discount goes to the one who gave it off, so the same bill names two people.
    expectOn(page(counter, "ReportDetailController { period: 0; from: 20261201; to: 20261201; metric: \"discount\" }"), {"cards"}, {
        "By offer or discount / Cold food: ₹100 (Used 1 time)", "Given by / Asha Kulkarni: ₹100 (On 1 bill)",
    });
}

TEST_F(TrueFigures, SayWhereStockCameFromAndWent)
{
    at(1, "10:00");
    receive("SUPVEG", "", 60, 0, "cash");
    sync();
    // Makes the page anew at each call, so the second look shows what has happened since the
    // first.
    const auto stock = [&] { return page(counter, "StockReportsController {}"); };
    expectOn(stock(), {"figures"}, {"Stock added: +₹60 (Bought, and opening stock)", "Used by bills (from recipes): ₹0", "Wasted: ₹0 (0.0% of stock added)", "Count differences: ₹0"});
    change(counter, produce, QString("MAIDA"), 1.0, StockUse{{"SUGAR", 1}}, QString());
    sync();
    // Making one MAIDA out of one SUGAR moves 44 from one to the other: 60 + 44 = 104 added and 44
    // used. The labels name production once there has been some.
    expectOn(stock(), {"figures"}, {
        "Stock added: +₹104 (Bought, made, from other outlets, and opening stock)", "Used by bills, in production and sent to outlets: −₹44",
        "Wasted: ₹0 (0.0% of stock added)", "Count differences: ₹0",
    });
}
