/*
 * Checks how the data of a chain of outlets is read, added up and put on paper: its settings, its
 * sales and the transfers of stock between its branches. Each test parses JSON with some entries
 * missing or malformed, then checks what is kept, what is skipped and what throws. Sales go on
 * from there into totals and spreadsheets, and a transfer into the text of its note. Amounts are
 * whole paise until they are written out as rupees.
 */
#include "features/outlets/outlet_sales.h"
#include "features/outlets/transfer.h"
#include "core/sheets/write_xlsx.h"
#include <gtest/gtest.h>

static OutletChain chainIn(const char *json)
{
    const Json value = parseJson(json).value();
    return OutletChain::fromJson(&value);
}

TEST(Outlets, MenusWithoutSettingsHaveBothOptionsOn)
{
    // Without "mm" both options are on; with an "mm" that doesn't mention them both are off.
    // Numbers among the outlet ids are skipped.
    const OutletChain none = chainIn(R"({"ck":["a",1,"b"]})"), plain = chainIn(R"({"mm":{"src":"a","to":["b",2]}})");
    EXPECT_EQ(none.kitchens, (QStringList{"a", "b"}));
    EXPECT_TRUE(none.menu.keepsPrices && none.menu.copiesItems && none.menu.master.isEmpty());
    EXPECT_EQ(plain.menu, (SharedMenu{.master = "a", .followers = {"b"}, .keepsPrices = false, .copiesItems = false}));
    // The time and the name are read separately, so a time that can't be read doesn't cost the
    // name.
    const OutletChain published = chainIn(R"({"mm":{"pub":[1700000000000,null,"Asha"]}})"), odd = chainIn(R"({"mm":{"pub":["?",null,"Asha"]}})");
    EXPECT_TRUE(published.publishedAt && published.publishedBy == u"Asha");
    EXPECT_TRUE(!odd.publishedAt && odd.publishedBy == u"Asha");
    // A field of the wrong type is an error here, unlike a stray entry in a list.
    EXPECT_THROW(chainIn(R"({"mm":{"src":5}})"), JsonProblem);
}

TEST(Outlets, AddsUpWhatBelongsTogether)
{
    const auto outlet = [](const char *json) { return OutletSales::fromJson(parseJson(json).value()).value(); };
    const OutletSales one = outlet(R"({"id":"a","name":"Pune","sum":{"n":4,"net":1002,"pay":{"g":300,"p":200,"dcard":2,"?":500},
        "typ":{"b":100,"x":50,"t":7},"hr":[1,2],"days":{"20260301":[1002,4],"soon":[5,5]},"it":[["Dosa",1.5,700],["Tea",1]]},
        "acc":{"g":["GPay","upi"],"p":["PhonePe","upi"],"dcard":["Card","upi"]},"exp":10})");
    const OutletSales other = outlet(R"({"id":"b","name":"Goa","err":"timeout","sum":{"it":[["Dosa",null,300],["Dosa ",2,900]]}})");
    // Adds up every entry with the label, so it doesn't matter whether accounts of one kind are
    // listed together or apart.
    const auto amount = [](const auto &amounts, const char *label) {
        qint64 sum = 0;
        for (const auto &[each, paise] : amounts)
            sum += each == label ? paise : 0;
        return sum;
    };
    EXPECT_EQ(one.figures.average(), 251);           // 250.5
    // Both "g" and "p" are accounts of the kind "upi": 300 + 200 = 500. "dcard" keeps its own
    // label although its account says "upi", and the unknown "?" goes to "Other".
    EXPECT_EQ(amount(one.figures.payments, "UPI"), 500);
    EXPECT_EQ(amount(one.figures.payments, "Card payment"), 2);
    EXPECT_EQ(amount(one.figures.payments, "Other"), 500);
    EXPECT_EQ(amount(one.figures.orderTypes, "Billing"), 150);       // also of a kind that is unknown here
    EXPECT_EQ(one.figures.hours, (std::array<qint64, 24>{}));        // two aren't a day
    EXPECT_EQ(one.days, (QMap<int, qint64>{{20260301, 1002}}));
    // An outlet whose figures can't be read still gives a value, so that it can be named among
    // those left out.
    const OutletSales odd = outlet(R"({"id":"c","name":"Baner","sum":{"n":3,"net":"many"}})");
    EXPECT_EQ(outletsLeftOut({one, other, odd}), "Goa, Baner could not be read and are missing here.");
    const OutletFigures totals = chainTotals({one, other});
    // Names must match exactly, so "Dosa " with a space stays apart. A quantity of null adds
    // nothing, but its amount counts: 700 + 300 = 1000.
    EXPECT_EQ(totals.dishes, (QList<ItemSales>{{"Dosa", 1.5, 1000}, {"Dosa ", 2, 900}}));

    const QList<XlsxSheet> sheets = outletSheets({one, other}, {20260228, 20260301});
    // Every day of the period gets a row, also one without sales, and the days run on over the end
    // of February. 1002 paise become 10.02.
    EXPECT_EQ(sheets[1].rows, (QList<XlsxRow>{{"28-02-2026", 0.0, 0.0, 0.0}, {"01-03-2026", 10.02, 0.0, 10.02}}));
    for (const XlsxSheet &sheet : sheets)
        EXPECT_EQ(sheet.footer, "Goa could not be read and is missing here.");

    OutletSales dubai = one;
    dubai.symbol = "AED ";
    const QList<XlsxSheet> mixed = outletSheets({one, dubai}, {20260301, 20260301}), alone = outletSheets({dubai}, {20260301, 20260301});
    // Only the outlet with the other currency is marked, and its amount is not in the total:
    // 10.02, not 20.04. A single outlet gets no total column.
    EXPECT_EQ(mixed[1].columns, (QStringList{"Day", "Pune", "Pune (AED)", "Total"}));
    EXPECT_EQ(mixed[1].rows, (QList<XlsxRow>{{"01-03-2026", 10.02, 10.02, 10.02}}));
    EXPECT_EQ(alone[1].rows, (QList<XlsxRow>{{"01-03-2026", 10.02, 10.02}}));
}

TEST(Outlets, ATransferTellsWhatIsMissing)
{
    // The third line is too short and is dropped. "sn" has a time but no name and still counts as
    // sent; "rc" has too few values and doesn't count as received.
    const Transfer transfer = Transfer::fromJson(parseJson(R"({"id":"t","src":"a","dst":"b","no":7,"s":"rc","at":1700000000000,
        "l":[["g","Gravy","kg",2,1.5,1250,1.2,null],["s","Salt","kg",1,null,null,null,null],["short"]],"sn":[null,null,1700000000000],"rc":[1,2]})").value()).value();
    EXPECT_EQ(Transfer::fromJson(transfer.toJson()), transfer);
    EXPECT_EQ(transfer.lines.size(), 2);
    EXPECT_TRUE(transfer.sent && transfer.sent->by.isEmpty() && !transfer.received);
    // 1.5 kg were sent and 1.2 received, so 0.3 kg at 1250 paise are missing: 375.
    EXPECT_EQ(transfer.shortValue(), 375);
    EXPECT_EQ(transfer.lines[1].shortfall(), 0);     // nobody has said how much was sent
    EXPECT_THROW(Transfer::fromJson(parseJson(R"({"id":"t","l":[["g","Gravy","kg","2",null,null,null,null]]})").value()), JsonProblem);

    const Outlet pune{.id = "a", .name = "Pune", .gstin = " 27aakcs4821m1zw"}, kitchen{.id = "b", .name = "Kitchen", .gstin = "27AAKCS4821M1ZW "};
    // Worked out in local time, as the note's date is, so the test doesn't depend on the time
    // zone.
    const QString date = QDateTime::fromMSecsSinceEpoch(1700000000000).toString("dd-MM-yyyy");
    // The value follows what was sent: 1.5 × ₹12.50 = ₹18.75. Salt has neither a sent quantity nor
    // a price, so only the 1 kg asked for is shown. The two GSTINs differ in case and outer
    // spaces, which are printed as they are but ignored when compared.
    EXPECT_EQ(transferNoteText(transfer, &pune, &kitchen, "₹").toStdString(), ("DELIVERY CHALLAN (stock transfer)\nTR-7 · " + date + "\n\nFrom: Pune (GSTIN  27aakcs4821m1zw)\n"
        "To:   Kitchen (GSTIN 27AAKCS4821M1ZW )\n\nGravy: 1.5 kg × ₹12.50 = ₹18.75 (received 1.2)\nSalt: 1 kg\n\nValue: ₹18.75\n\n"
        "Same GSTIN: a transfer between branches, not a sale. No tax charged.\n").toStdString());
    EXPECT_EQ(transferPaper(pune.gstin, "30AAKCS4821M1ZC"), TransferPaper::TaxInvoice);
    EXPECT_EQ(transferPaper(pune.gstin, " "), TransferPaper::Unknown);
}
