/*
 * Runs bills, purchases and supplier payments through buildTallyXml and reads the XML back with
 * readTally, so the tests compare the vouchers, ledgers and comments found in the finished file.
 * The tests start from the context restaurant() returns, change their copy where a case needs it,
 * and make bills with bill(). Amounts go in as whole paise and come back as rupees, with a minus
 * for a debit: 10500 paid in cash is read as "Cash -105.00". The last test also holds hsnSplit
 * against gstParts for random bills.
 */
#include "features/exports/tally_xml.h"
#include "features/reports/sales_summary.h"
#include "support/tally_books.h"
#include <random>

namespace {

// A GSTIN begins with the state code. 27 is the restaurant's own state, where tax is split into
// CGST and SGST; a supplier under 29 is in another state, so its tax becomes IGST.
constexpr const char *ofMumbai = "27AAPFU0939F1ZV", *ofBengaluru = "29AAGCB7383J1Z4";

ExportContext restaurant()
{
    // The double hyphen in the name is deliberate input: XML forbids it inside a comment, and the
    // export writes this name into one.
    ExportContext context{.restaurant = "Tea -- House & Co", .range = {20250101, 20250131}, .state = IndianState{"27", "Maharashtra"}, .gstin = ofMumbai,
                          .accountNames = {{"cash", "Cash"}, {"bank", "HDFC"}, {"pay", "Supplier dues"}}, .accountKinds = {{"cash", AccountKind::Cash}, {"bank", AccountKind::Bank}}};
    // Bill A-4 names this customer only as "Rao" and without a phone. The ledger "Rao & Sons
    // (98200)" shows that the export looks the id up here, and the GSTIN makes the bill B2B.
    context.customers.add({.id = "firm", .name = "Rao & Sons", .phone = "98200", .gstin = ofMumbai});
    return context;
}

Bill bill(const QString &number, const QList<BillLine> &lines, const Payments &payments, const std::optional<BillCustomer> &customer = {})
{
    // Static, so every bill made in the run is one second later than the one before and no two
    // share a creation time. The business day stays fixed whatever this reaches.
    static qint64 second = QDateTime({2025, 1, 5}, {12, 0}).toSecsSinceEpoch();
    const BillTotals totals = computeTotals(lines, {});
    return {.id = {}, .number = number, .seriesLetter = {}, .businessDay = 20250105, .createdAt = ++second, .lines = lines, .payments = payments, .customer = customer, .total = totals.total,
            .roundOff = totals.roundOff};
}

// The price includes the tax: 10500 / 1.05 gives 100.00 taxable and 5.00 tax, 2.50 for each half,
// so no round off appears.
const BillLine thali{.id = "1", .dishId = "thali", .name = "Thali", .price = 10500, .taxRate = 5, .taxInclusive = true};

}

TEST(Tally, BillsAreBookedWhereTheirMoneyWent)
{
    // Every thali bill comes to 105.00, so the payments make the case: A-2 is 25.00 short, A-3 is
    // wholly on credit with nobody named, A-4 is split over two accounts. The tea is taxed on top:
    // half of 5% on 10.33 is 0.258, booked as 0.26 twice, and 10.85 becomes 11.00 with 0.15 round
    // off.
    QList<Bill> bills{bill("A-1", {thali}, {{"cash", 10500}}),
                      bill("A-2", {thali}, {{"cash", 8000}}, BillCustomer{.id = "x", .name = "Asha", .phone = "98111"}),
                      bill("A-3", {thali}, {{"credit", 10500}}),
                      bill("A-4", {thali}, {{"cash", 5000}, {"bank", 5500}}, BillCustomer{.id = "firm", .name = "Rao"}),
                      bill("A-5", {{.id = "1", .dishId = "tea", .name = "Tea", .price = 1033, .taxRate = 5}}, {{"cash", 1100}}),
                      bill("A-6", {thali}, {{"cash", 10500}}), bill("A-7", {thali}, {{"bank", 10500}})};
    // Indexes count from 0, so 5 is A-6 and 6 is A-7. A voided bill still gets a voucher, but one
    // without party or entries.
    bills[5].status = BillStatus::Voided;
    bills[5].voidReason = "Guest left";
    bills[6].platform = BillPlatform{.id = "z", .name = "Zomato", .orderNo = "44"};
    const TallyBooks books = readTally(buildTallyXml(bills, restaurant(), TallyMode::Bills, false));
    const QStringList sold{"Sales @ 5% 100.00", "Output CGST 2.50", "Output SGST 2.50"};
    // A-4 is listed twice: its sale puts the whole 105.00 on the customer's ledger, and a Receipt
    // with the same number takes it off again. That is why vouchers are looked up by number and
    // type.
    const std::tuple<QString, QString, QString, QStringList> cases[]{
        {"A-1", "Sales", "Cash", QStringList{"Cash -105.00"} + sold},
        {"A-2", "Sales", "Cash", QStringList{"Cash -80.00", "Asha (98111) -25.00"} + sold},
        {"A-3", "Sales", "Unpaid bills", QStringList{"Unpaid bills -105.00"} + sold},
        {"A-4", "Sales", "Rao & Sons (98200)", QStringList{"Rao & Sons (98200) -105.00"} + sold},
        {"A-4", "Receipt", "Rao & Sons (98200)", {"HDFC -55.00", "Cash -50.00", "Rao & Sons (98200) 105.00"}},
        {"A-5", "Sales", "Cash", {"Cash -11.00", "Sales @ 5% 10.33", "Output SGST 0.26", "Output CGST 0.26", "Round Off 0.15"}},
        {"A-6", "Sales", "", {}},
        {"A-7", "Sales", "HDFC", {"HDFC -105.00", "Sales through platforms u/s 9(5) 100.00", "GST paid by platforms u/s 9(5) 5.00"}},
    };
    for (const auto &[number, type, party, entries] : cases) {
        const BookedVoucher &voucher = books.voucher(number, type);
        EXPECT_EQ(voucher.party, party);
        // Sets, because the order of the entries within a voucher does not matter here; the joined
        // text shows what was booked when the check fails.
        EXPECT_EQ(QSet<QString>(voucher.entries.cbegin(), voucher.entries.cend()), QSet<QString>(entries.cbegin(), entries.cend())) << voucher.entries.join(", ").toStdString();
        EXPECT_EQ(voucher.date, "20250105");
    }
    EXPECT_EQ(books.voucher("A-6").narration, "Cancelled bill A-6: Guest left");
    EXPECT_EQ(books.voucher("A-7").narration, "Tillora bill A-7 · Zomato #44");
    EXPECT_EQ(books.parents["Cash"], "Cash-in-Hand");
    EXPECT_EQ(books.parents["HDFC"], "Bank Accounts");

    const TallyBooks days = readTally(buildTallyXml(bills, restaurant(), TallyMode::Days, false));
    // One voucher for the day, plus the sale and the receipt of A-4, which stays out of the total
    // because of its GSTIN. The seven bills are told as 5 + 1 + 1.
    EXPECT_EQ(days.vouchers.size(), 3);
    EXPECT_EQ(days.voucher("TL-20250105").narration.toStdString(), "Tillora day total 05/01/2025: 5 bills, A-1 to A-7; 1 B2B as their own vouchers; 1 cancelled");
}

TEST(Tally, NoNameBreaksTheFileOrSharesALedger)
{
    ExportContext context = restaurant();
    context.missing << "The bills of 04/01/2025 are missing -- they could not be fetched.";
    context.accountNames["wallet"] = "Petty 'cash' <till>";
    // The first six equal a ledger the books need for themselves, some only when case is ignored.
    // The others carry markup characters, control characters XML 1.0 cannot hold, QString::arg
    // placeholders and non-Latin text.
    const QStringList names{"Cash", "hdfc", "Round Off", "Sales @ 5%", "Output CGST", "unpaid BILLS", "A & B <\"x\"> -- 'y'", "Bell\x07\x01 Boy", "%1 %2", "आशा"};
    QList<Bill> bills;
    // Only 5.00 of 105.00 is paid, so 100.00 stays due and each name must get a ledger of its own.
    for (const QString &name : names)
        bills << bill("N-" + name, {thali}, {{"wallet", 500}}, BillCustomer{.id = "no", .name = name});
    // Brings the cash and bank accounts into the same books, so "Cash" and "hdfc" have something
    // to collide with.
    bills << bill("last", {thali}, {{"cash", 10100}, {"bank", 500}});
    const TallyBooks books = readTally(buildTallyXml(bills, context, TallyMode::Bills, false));
    // A name that is taken gets "(customer)" behind it; the rest stay as typed, apart from the
    // dropped control characters.
    for (const QString ledger : {"Cash (customer)", "hdfc (customer)", "Round Off (customer)", "Sales @ 5% (customer)", "Output CGST (customer)", "unpaid BILLS (customer)",
                                 "A & B <\"x\"> -- 'y'", "Bell Boy", "%1 %2", "आशा"})
        EXPECT_EQ(books.parents.value(ledger), "Sundry Debtors") << ledger.toStdString();
    EXPECT_EQ(books.parents["Cash"], "Cash-in-Hand");
    // The heading comes first, then the note on missing bills. Both had a double hyphen, which
    // must come out as "- -" for the XML to stay well formed.
    ASSERT_EQ(books.comments.size(), 2);
    EXPECT_TRUE(books.comments[0].startsWith(" Tea - - House &amp; Co · 01/01/2025 – 31/01/2025 · Tillora export for TallyPrime: Gateway of Tally > Import")) << books.comments[0].toStdString();
    EXPECT_TRUE(books.comments[1].contains("04/01/2025 are missing - - they"));
}

TEST(Tally, AnAccountsLedgerNeverGoesOnWithTheMoneyOfAnother)
{
    ExportContext context = restaurant();
    // Takes the context by reference, so each call exports it as changed up to then. One bill pays
    // into both accounts, which puts both into the books.
    const auto ledgers = [&] {
        const TallyBooks books = readTally(buildTallyXml({bill("1", {thali}, {{"bank", 10000}, {"new", 500}})}, context, TallyMode::Bills, false));
        return QStringList(books.parents.keys()).filter("HDFC", Qt::CaseInsensitive).join(", ").toStdString();
    };
    // Differs from "HDFC" only in case, which is not enough to keep two ledgers apart. The kind
    // tells them apart, and only the second needs it.
    context.accountNames["new"] = "hdfc";
    context.accountKinds["new"] = AccountKind::Cc;
    EXPECT_EQ(ledgers(), "HDFC, hdfc (Credit card)");
    // With the same kind on both, the kind alone no longer separates them, so the second also gets
    // a number.
    context.accountKinds["new"] = AccountKind::Bank;
    EXPECT_EQ(ledgers(), "HDFC (Bank account), hdfc (Bank account 2)");
    // Marks take the place of kind and number once the accounts have them.
    context.accountMarks = {{"bank", "4321"}, {"new", "8765"}};
    EXPECT_EQ(ledgers(), "HDFC (4321), hdfc (8765)");
    // Same name and same mark as an account since deleted: this counts as one account, so here the
    // two do share a ledger.
    context.accountNames["new"] = "HDFC";
    context.accountMarks["new"] = "4321";
    context.deletedAccounts = {"bank"};
    EXPECT_EQ(ledgers(), "HDFC") << "it was added again";
}

TEST(Tally, PurchasesAndWhatSuppliersGot)
{
    ExportContext context = restaurant();
    context.suppliers.add({.id = "far", .name = "Coorg Coffee", .gstin = ofBengaluru});
    context.suppliers.add({.id = "cash", .name = "CASH"});
    // Half past midnight local time, close to the edge of a day, so a date taken in the wrong zone
    // could move a purchase out of the range.
    const auto at = [](int month, int day) { return QDateTime({2025, month, day}, {0, 30}).toMSecsSinceEpoch(); };
    // The tax is an odd number of paise: 1801 splits into 9.01 and 9.00, and 11800 - 1801 leaves
    // 99.99 for the goods.
    const auto purchase = [&](const QString &key, const QString &supplier, qint64 received, const QString &paidFrom, const QString &billNo = {}) {
        return Purchase{.key = key, .status = PurchaseStatus::Received, .createdAt = at(1, 1), .supplierId = supplier, .billNo = billNo, .amount = 11800, .paidFrom = paidFrom,
                        .receivedAt = received, .tax = 1801};
    };
    // All three were created on 1 January, but the day of receipt decides: the third came on 1
    // February and is left out. Paid from "pay" means owed to the supplier; paid from "cash"
    // credits the Cash ledger at once.
    context.purchases = {purchase("p1-very-long", "far", at(1, 1), "pay"), purchase("p2", "cash", at(1, 31), "cash", "204"), purchase("p3", "far", at(2, 1), "pay")};
    const auto txn = [&](const QString &id, TxnType type, std::vector<MoneyLine> lines, const QString &ref = {}) {
        return MoneyTxn{.id = id, .type = type, .at = at(1, 10), .lines = std::move(lines), .ref = ref, .supplierId = "cash"};
    };
    // "paid" stands twice with one id and may be booked once only. "wrong" and "undo" cancel out
    // and both vanish, while "undoOld" refers to an entry not in this list and so needs its own
    // voucher. The expense "bill" is not booked either, as the purchase itself already is.
    context.supplierLedger = QList<MoneyTxn>{
        txn("paid", TxnType::MoneyOut, {{"bank", -9900}, {"pay", 10000}, {"tds", -100}}), txn("paid", TxnType::MoneyOut, {{"bank", -9900}, {"pay", 10000}, {"tds", -100}}),
        txn("wrong", TxnType::MoneyOut, {{"bank", -500}, {"pay", 500}}), txn("undo", TxnType::Reversal, {{"bank", 500}, {"pay", -500}}, "wrong"),
        txn("undoOld", TxnType::Reversal, {{"bank", 700}, {"pay", -700}}, "of December"), txn("debit", TxnType::MoneyIn, {{"pay", 300}}),
        txn("deposit", TxnType::Transfer, {{"bank", -100}, {"tds", 100}}), txn("bill", TxnType::Expense, {{"pay", -11800}})};
    context.supplierLedger->append(txn("cancelled", TxnType::Reversal, {{"pay", 11800}}));
    context.supplierLedger->last().note = "Cancelled bill";      // with which its purchase has gone
    const TallyBooks books = readTally(buildTallyXml({}, context, TallyMode::Days, true));
    QStringList told;
    for (const BookedVoucher &voucher : books.vouchers)
        told << voucher.type + ' ' + voucher.number + ' ' + voucher.narration + ": " + voucher.entries.join(", ");
    // Signs turn round between ledger and voucher: bank -9900 is read as HDFC 99.00, a credit.
    // Without a bill number the voucher takes the first eight characters of the key, "p1-very-".
    // The whole text is compared, so an extra voucher fails too.
    EXPECT_EQ(told.join('\n').toStdString(),
              "Purchase TLP-p1-very- Tillora purchase: Purchases -99.99, Input IGST -18.01, Coorg Coffee 118.00\n"
              "Purchase 204 Tillora purchase · Bill 204: Purchases -99.99, Input SGST -9.01, Input CGST -9.00, Cash 118.00\n"
              "Journal debit Tillora Debit note, CASH (supplier): CASH (supplier) -3.00, Purchases 3.00\n"
              "Payment deposit Tillora TDS deposited: TDS Payable -1.00, HDFC 1.00\n"
              "Payment paid Tillora Paid to CASH (supplier): CASH (supplier) -100.00, HDFC 99.00, TDS Payable 1.00\n"
              "Receipt undoOld Reversal: Tillora Money back from CASH (supplier): HDFC -7.00, CASH (supplier) 7.00");
}

TEST(Tally, TheCodesOfABillAddUpToWhatItIsTaxedOn)
{
    ExportContext context = restaurant();
    context.menu = Menu();
    // Dish 0 has no code, so the split must also account for lines without one.
    for (int i = 0; i < 4; ++i)
        context.menu->dishes.add({.id = QString::number(i), .name = {}, .categoryId = {}, .hsn = i ? std::optional(QString::number(2100 + i)) : std::nullopt});
    // A fixed seed makes each run the same. The remainder is taken by hand because the standard
    // fixes the output of mt19937 but not that of its distributions.
    std::mt19937 random(7);
    const auto upTo = [&random](int most) { return int(random() % unsigned(most + 1)); };
    QList<Bill> bills;
    for (int i = 0; i < 500; ++i) {
        QList<BillLine> lines;
        // Counts down to 0 inclusive, so a bill has one to six lines; quantity and price may be 0
        // as well.
        for (int k = upTo(5); k >= 0; --k)
            lines << BillLine{.id = {}, .dishId = QString::number(upTo(3)), .name = {}, .qty = upTo(3000) / 1000.0, .price = upTo(50000), .taxRate = std::array{0.0, 5.0, 12.5, 18.0}[size_t(upTo(3))],
                              .taxInclusive = upTo(1) == 1};
        const QList<BillAdjust> adjusts{{.percent = true, .value = double(upTo(100)), .name = {}}, {.source = AdjustSource::Charge, .value = double(upTo(999)), .name = {}}};
        Bill next = bill(QString::number(i), lines, {{"cash", upTo(20000)}});
        const BillTotals totals = computeTotals(lines, adjusts);
        next.adjusts = adjusts;
        next.total = totals.total;
        bills << next;
        // Adds up the codes of each rate. Rounding each code separately could lose a paisa, so the
        // sums must match exactly; a rate the split left out reads as 0 here.
        std::map<double, qint64> byRate;
        for (const HsnPart &part : hsnSplit(next, context))
            byRate[part.rate] += part.taxable;
        for (const GstPart &part : gstParts(next, totals))
            EXPECT_EQ(byRate[part.rate], part.taxable);
    }
    readTally(buildTallyXml(bills, context, TallyMode::Bills, false));
    readTally(buildTallyXml(bills, context, TallyMode::Days, false));
}
