/*
 * Each slip takes the same path: sample data goes to a ticket function, which writes printer bytes
 * into an EscPos; these are read back as a picture and kept as a file, once for 58 mm and once for
 * 80 mm. The pictures are compared with those of the last run, so times, numbers and names are
 * fixed here and nothing reads the clock. Variants such as the cancelled or the unpaid bill are
 * changed copies of the same sample.
 */
#include "gallery/slips.h"
#include "gallery/pictures.h"
#include "features/billing/bill_math.h"
#include "features/day/shifts.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/escpos.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/station_split.h"
#include "features/printing/text_images.h"
#include "support/printer/printed_slip.h"
#include <QDateTime>

namespace {

// Made from local time, so it reads 20:45 again as local time in whatever zone the machine is set
// to.
const qint64 evening = QDateTime(QDate(2026, 3, 5), QTime(20, 45)).toSecsSinceEpoch();

// The address is put between the JSON quotes as it is, so it can't hold a quote or a backslash.
Restaurant restaurant(const QString &name, const char *address)
{
    return {.id = "R1", .name = name, .country = "IN", .role = "owner", .settings = parseJsonObject(R"({
        "rp": {"addr": ")" + std::string(address) + R"(", "ph": "+91 80 2345 6789", "gst": "29ABCDE1234F1Z5", "fssai": "11223344556677",
               "ft": "Thank you! Visit again."},
        "rb": {"served": 1, "caddr": 1}, "upi": {"ac": "upi1"}, "bl": {"sum": 1}})")};
}

Bill bill(const QList<BillLine> &lines)
{
    Bill bill{.id = "0c9dd0a8", .number = "INV-B/012", .seriesLetter = "B", .type = OrderType::DineIn, .createdAt = evening, .token = 7, .lines = lines,
              .adjusts = {{.source = AdjustSource::Offer, .percent = true, .value = 10, .name = "Happy hour"},
                          {.source = AdjustSource::Charge, .percent = true, .value = 5, .name = "Service charge"}},
              .customer = BillCustomer{.id = "C1", .name = "Asha Rao", .phone = "9876543210"}, .tableLabel = "T4",
              .servedBy = Actor{"U2", "Meena"}, .billedBy = Actor{"U1", "Ravi Kumar"}};
    // Needs the lines and adjusts that are set above. The payments are derived from the result:
    // 20000 paise in cash and the rest by UPI, so they add up to the total, which has to be more
    // than ₹200.
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts);
    bill.total = totals.total;
    bill.roundOff = totals.roundOff;
    bill.payments = {{"upi1", totals.total - 20000}, {"cash", 20000}};
    return bill;
}

// The price is in paise for one unit: 0.375 kg at 96000 comes to 36000, or ₹360. The id serves as
// that of the dish too, and KOT tags refer to it.
BillLine line(const QString &id, const QString &name, double qty, qint64 price, const std::optional<QString> &variant = {},
              const std::optional<QString> &note = {}, const std::optional<QString> &unit = {})
{
    return {.id = id, .dishId = id, .name = name, .qty = qty, .price = price, .taxRate = 5, .variant = variant, .note = note, .unit = unit};
}

// Covers a note, a long name with a variant, a weight and a plain count. Before adjusts and tax
// the lines come to 24000 + 34050 + 36000 + 48000 = 142050 paise.
const QList<BillLine> english{
    line("1", "Masala Dosa", 2, 12000, {}, "Less spicy"),
    line("2", "Paneer Butter Masala with Extra Cashew Gravy", 1, 34050, "Half, Extra butter"),
    line("3", "Mysore Pak", 0.375, 96000, {}, {}, "kg"),
    line("4", "Filter Coffee", 12, 4000),
};
const QList<BillLine> hindi{
    line("1", "मसाला डोसा", 2, 12000, {}, "कम मिर्च"),
    line("2", "पनीर बटर मसाला, काजू की ग्रेवी और मक्खन के साथ", 1, 34050, "आधा"),
    line("3", "Filter Coffee (कॉफ़ी)", 12, 4000),
    line("4", "हैदराबादी बिरयानी", 1.5, 42000, {}, {}, "kg"),
};
const QList<BillLine> tamil{
    line("1", "மசாலா தோசை", 2, 12000, {}, "காரம் குறைவாக"),
    line("2", "செட்டிநாடு கோழி பிரியாணி", 1, 34050, "அரை"),
    line("3", "ஃபில்டர் காபி", 12, 4000),
};

// Each third line has the long name without a number. Quantity and price grow together, from 1 ×
// 19950 to 40 × 21900 paise, so the lines add up to 17425000 paise, a sum of six digits in rupees.
QList<BillLine> manyLines()
{
    QList<BillLine> lines;
    for (int i = 1; i <= 40; ++i)
        lines.append(line(QString::number(i), i % 3 ? "Veg Thali No. " + QString::number(i) : "Tandoori Roti with Butter and Garlic", i, 19900 + 50 * i));
    return lines;
}

KotSlip kot(const QList<BillLine> &lines)
{
    return {.no = 14, .at = evening, .type = OrderType::DineIn, .lines = lines, .by = "Meena", .customer = "Asha Rao", .table = "T4", .token = 7,
            .note = "Serve together", .orderNote = "Birthday"};
}

using Write = std::function<void(EscPos &slip)>;

// `write` is called once for each width, each time with a fresh slip, so it must give the same
// content when repeated. Faults found in the bytes are only warned of: the picture is kept even
// then. A file is named like slip-token-58mm.png.
void draw(const QString &folder, const QString &name, const Write &write)
{
    TextImages images;
    for (const int mm : {58, 80}) {
        EscPos slip({.mm = mm, .autoCut = true}, &images);
        write(slip);
        const PrintedSlip printed = printedSlip(slip.bytes(), mm);
        const QString file = QStringLiteral("%1/slip-%2-%3mm.png").arg(folder, name).arg(mm);
        for (const QString &fault : printed.faults)
            qWarning("%s on %d mm: %s", qPrintable(name), mm, qPrintable(fault));
        keepPicture(printed.picture, file);
    }
}

}

void drawSlips(const QString &folder)
{
    const Restaurant plain = restaurant("Annapurna", "12 MG Road, Bengaluru 560001"), north = restaurant("अन्नपूर्णा भोजनालय", "१२ महात्मा गांधी मार्ग, इंदौर"),
                     south = restaurant("அன்னபூர்ணா உணவகம்", "12 அண்ணா சாலை, சென்னை 600002");
    const auto drawBill = [&](const QString &name, const Restaurant &owner, const BillSlip &content) {
        draw(folder, name, [&](EscPos &slip) { billTicket(slip, owner, content); });
    };
    // The keys are the account ids that the payments of bill() use.
    const QMap<QString, QString> accounts{{"cash", "Cash"}, {"upi1", "UPI"}};
    const SlipLoyalty loyalty{.earned = 12, .used = 20, .points = 340, .wallet = 50000};

    drawBill("bill-english", plain, {.bill = bill(english), .accountNames = accounts, .upiId = "annapurna@okbank", .loyalty = loyalty});
    drawBill("bill-hindi", north, {.bill = bill(hindi), .accountNames = accounts, .upiId = "annapurna@okbank"});
    drawBill("bill-tamil", south, {.bill = bill(tamil), .accountNames = accounts, .upiId = "annapurna@okbank"});
    drawBill("bill-long", plain, {.bill = bill(manyLines()), .accountNames = accounts});

    // A copy, so the payments of the paid sample stay on the cancelled bill. It is voided 600
    // seconds after it was made, at 20:55.
    Bill cancelled = bill(english);
    cancelled.status = BillStatus::Voided;
    cancelled.voidedAt = evening + 600;
    cancelled.voidedBy = Actor{"U1", "Ravi Kumar"};
    cancelled.voidReason = "Guest left before the food came";
    drawBill("bill-cancelled", plain, {.bill = cancelled, .accountNames = accounts, .upiId = "annapurna@okbank"});

    Bill unpaid = bill(english);
    unpaid.status = BillStatus::Unpaid;
    unpaid.type = OrderType::Delivery;
    // bill() has filled in payments that add up to the total, which an unpaid bill can't have.
    unpaid.payments = {};
    unpaid.tip = BillTip{.amount = 5000};
    drawBill("bill-unpaid", plain, {.bill = unpaid, .upiId = "annapurna@okbank", .feedbackUrl = "https://annapurna.guests.tillora.example/f?b=INV-B%2F012",
                                    .delivery = SlipDelivery{.rider = "Sunil", .address = "Flat 12, Sunrise Apartments, 4th Cross, Indiranagar, Bengaluru",
                                                             .landmark = "Opposite the water tank"}, .reprint = true});

    const auto drawKot = [&](const QString &name, const Restaurant &owner, const KotSlip &slipOfKot, const KotPart &part = {}) {
        draw(folder, name, [&](EscPos &slip) { kotTicket(slip, owner, slipOfKot, part); });
    };
    drawKot("kot-english", plain, kot(english), {.station = "Main kitchen", .number = 1, .count = 2});
    drawKot("kot-hindi", north, kot(hindi));
    Restaurant large = plain;
    // emplace_object() puts an empty object in place of what was there, so the copy loses "served"
    // and "caddr" under "rb", while `plain` keeps them.
    for (const char *slip : {"rb", "rk"})
        large.settings[slip].emplace_object()["font"] = "l";
    drawBill("bill-large", large, {.bill = bill(english), .accountNames = accounts});
    drawKot("kot-large", large, kot(english));
    drawKot("kot-tamil", south, kot(tamil));
    KotSlip changed = kot(english.first(2));
    changed.type = OrderType::Takeaway;
    // The tag belongs to the line with id "1", which first(2) has kept.
    changed.update = KotUpdate{.heading = "CHANGED", .details = {"Make these as below"}, .tags = {{"1", "was: extra spicy"}}};
    drawKot("kot-changed", plain, changed);
    KotSlip off = kot(english.first(1));
    off.cancelled = true;
    // The line's quantity is what was taken off: 3 before less 1 now is the 2 of the first sample
    // line.
    off.update = KotUpdate{.details = {"KOT #14 goes on"}, .tags = {{"1", "was 3, now 1"}}};
    drawKot("kot-cancelled", plain, off);
    draw(folder, "kot-master", [&](EscPos &slip) {
        // first(3) and last(1) put each of the four lines at just one station. A fifth sample line
        // would be missing from both.
        masterKotTicket(slip, plain, kot(english), {{{"S1", "Main kitchen"}, english.first(3)}, {{"S2", "Coffee bar"}, english.last(1)}});
    });

    const SalesSummary sales = summarize({bill(english), bill(hindi)});
    // The figures have to agree: two bills with 20000 in cash each make 40000, and 200000 + 40000
    // − 12050 = 227950 is expected. With 227000 counted, the drawer is ₹9.50 short.
    DayClose close{.sales = sales, .cash = CashDay{{{CashKind::Bills, 40000}, {CashKind::Expenses, -12050}}}, .opening = 200000, .expected = 227950, .counted = 227000,
                   .note = "Drawer short: change given twice at table 4"};
    // Set by hand, as neither sample bill has a tip. The shift below uses these sales too.
    close.sales.tips = close.sales.cashTips = 5000;
    // An id without a name is shown as it is.
    const auto nameOf = [accounts](const QString &id) { return accounts.value(id, id); };
    draw(folder, "day-close", [&](EscPos &slip) { zReport(slip, plain.name, 20260305, close, nameOf, QDateTime::fromSecsSinceEpoch(evening)); });
    // Times are in milliseconds here, and the shift began five hours before the evening. Expected
    // is 200000 + 45000 in cash − 7000 of tips paid out = 238000, so 240000 counted is ₹20 over.
    const Shift shift{.id = {}, .billerKey = {}, .billerName = "Meena", .device = {}, .deviceName = {}, .day = 20260305, .startedAt = (evening - 18000) * 1000, .opening = 200000,
                      .endedAt = evening * 1000, .counted = 240000, .expected = 238000, .next = "Ravi Kumar"};
    draw(folder, "shift", [&](EscPos &slip) { shiftReport(slip, plain.name, shift, {.sales = close.sales, .cash = 45000, .tipsPaidOut = 7000}, nameOf); });
    draw(folder, "token", [&](EscPos &slip) {
        tokenSlip(slip, plain, {.token = 7, .at = evening, .billNumber = "INV-B/012", .type = OrderType::Takeaway, .lines = english, .station = "Coffee bar"}, 1, 2);
    });
}
