/*
 * Turns a period's bills, received purchases and supplier entries into the XML that TallyPrime
 * imports. buildTallyXml() puts each kind in order and hands it to one Books, which makes the
 * ledgers a voucher needs while it fills the voucher's entries, and passes both to its TallyFile.
 * Amounts are in paise, a debit is plus and a credit minus, so the entries of a voucher should add
 * up to zero. Bills have to go in before purchases and supplier entries, because a supplier's
 * ledger name depends on the ledgers that are there by then.
 */
#include "features/exports/tally_xml.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/data/pending_txn.h"
#include "features/exports/tally_voucher.h"
#include "features/reports/sales_summary.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>
#include <map>

namespace {

const QString debtors = QStringLiteral("Sundry Debtors"), creditors = QStringLiteral("Sundry Creditors"), liabilities = QStringLiteral("Current Liabilities"),
              duties = QStringLiteral("Duties & Taxes");
// Goes into the body of each customer's and supplier's ledger, the two collective ones for unpaid
// bills and purchases included.
const QString notBillWise = QStringLiteral("<ISBILLWISEON>No</ISBILLWISEON>");

// The calendar day in local time. The hour at which the restaurant's day starts plays no part
// here, only in isInPeriod() and in the bills' own businessDay.
QDate dateOf(qint64 seconds) { return QDateTime::fromSecsSinceEpoch(seconds).date(); }
QDate dateOfMs(qint64 ms) { return QDateTime::fromMSecsSinceEpoch(ms).date(); }

// Empty for a code that no state has, and so for an empty one. Callers then leave the state out.
QString stateName(const QString &code)
{
    const IndianState *state = indianStateByCode(code);
    return state ? state->name : QString();
}

// The first two characters of a GSTIN are the code of its state, so 27 gives Maharashtra. A party
// without a GSTIN is put in the restaurant's own state.
QString partyBody(const QString &gstin, const QString &homeState)
{
    const QString state = gstin.isEmpty() ? homeState : stateName(gstin.left(2));
    return notBillWise
         + (gstin.isEmpty() ? QStringLiteral("<GSTREGISTRATIONTYPE>Unregistered/Consumer</GSTREGISTRATIONTYPE>")
                            : "<GSTREGISTRATIONTYPE>Regular</GSTREGISTRATIONTYPE><PARTYGSTIN>" + gstin + "</PARTYGSTIN>")
         + (state.isEmpty() ? QString() : "<LEDSTATENAME>" + tallyText(state) + "</LEDSTATENAME>") + "<COUNTRYNAME>India</COUNTRYNAME>";
}

// A ledger for each pair of code and rate: code 2106 at 18 gives "Sales 2106 @ 18%", the
// restaurant's own service at 0 gives "Sales (nil rated)". The pattern in isTaken() has to match
// whatever is built here.
QString salesLedger(const QString &code, double rate)
{
    const QString name = code == restaurantService ? QStringLiteral("Sales") : "Sales " + code;
    return rate > 0 ? name + " @ " + numberText(rate) + '%' : name + " (nil rated)";
}

// "&#4;" is how Tally marks its own words.
QString salesBody(const QString &code, double rate)
{
    // The central and the state tax take half the rate each and the integrated tax takes all of
    // it: 5 becomes 2.5, 2.5 and 5.
    const auto duty = [](const char *head, double rate) {
        return QStringLiteral("<RATEDETAILS.LIST><GSTRATEDUTYHEAD>%1</GSTRATEDUTYHEAD><GSTRATEVALUATIONTYPE>Based on Value</GSTRATEVALUATIONTYPE>"
                              "<GSTRATE>%2</GSTRATE></RATEDETAILS.LIST>").arg(QLatin1String(head), numberText(rate));
    };
    // Only the code goes through tallyText(). The marks "&#4;" are already written as XML and
    // would be spoilt by escaping them again.
    return "<GSTAPPLICABLE>&#4; Applicable</GSTAPPLICABLE><GSTTYPEOFSUPPLY>Services</GSTTYPEOFSUPPLY><GSTDETAILS.LIST><APPLICABLEFROM>20170701</APPLICABLEFROM><HSNCODE>"
         + tallyText(code) + "</HSNCODE><TAXABILITY>" + (rate > 0 ? "Taxable" : "Nil Rated") + "</TAXABILITY><STATEWISEDETAILS.LIST><STATENAME>&#4; Any</STATENAME>"
         + (rate > 0 ? duty("Central Tax", rate / 2) + duty("State Tax", rate / 2) + duty("Integrated Tax", rate) : QString())
         + "</STATEWISEDETAILS.LIST></GSTDETAILS.LIST>";
}

// Collects ledgers and vouchers for one export. It keeps a reference to the context, which must
// therefore outlive it. The order of the fields matters: m_file is built from m_state, so m_state
// has to be declared before it.
class Books {
public:
    explicit Books(const ExportContext &context) : m_context(context), m_state(context.state ? context.state->name : QString()), m_file(m_state, context.gstin)
    {
        // Folded, because Tally doesn't tell upper from lower case in ledger names; isTaken()
        // folds what it looks up in the same way.
        for (const QString &name : context.accountNames)
            m_accountNames.insert(name.toCaseFolded());
    }

    void addBill(const Bill &bill);
    void addCancelled(const Bill &bill);
    void addDay(int day, const QList<Bill> &bills, qint64 toBusinesses, qint64 cancelled);
    void addPurchase(const Purchase &purchase);
    void addSupplierEntry(const MoneyTxn &txn);

    QByteArray xml() const
    {
        QStringList comments{tallyText(m_context.restaurant + " · " + m_context.period()) + " · Tillora export for TallyPrime: Gateway of Tally > Import > Transactions"};
        for (const QString &note : m_context.missing)
            comments << tallyText(note);
        return m_file.xml(comments);
    }

private:
    QString ledgerName(const QString &id) const;
    QString account(const QString &id);
    QString customer(const Bill &bill);
    QString supplier(const std::optional<QString> &id, const QString &nameOnPaper);
    QString supplierGstin(const std::optional<QString> &id) const;
    // Makes the ledger on first use, so a tax that no voucher needs doesn't appear in the file.
    QString tax(const QString &name, const QString &head) { return m_file.ledger(name, duties, "<TAXTYPE>GST</TAXTYPE><GSTDUTYHEAD>" + head + "</GSTDUTYHEAD>"); }
    QString purchases() { return m_file.ledger(QStringLiteral("Purchases"), QStringLiteral("Purchase Accounts")); }
    bool isTaken(const QString &name) const;
    TallyEntries sales(const Bill &bill);
    TallyEntries payments(const Bill &bill);
    TallyEntries withoutParty(const Bill &bill);

    const ExportContext &m_context;
    QString m_state;
    QSet<QString> m_accountNames;
    TallyFile m_file;
};

// Two accounts of one name would share a ledger: one keeps it, a bank account first, and the others add what they are. Of two that are of one
// kind none keeps it: nothing tells which is the older one, and its ledger would go on with the money of the other. One that was deleted and
// added again is the same.
QString Books::ledgerName(const QString &id) const
{
    // The name that Tally gets for an account: its own name if no other account has a claim to it,
    // else the name with its mark or its kind in brackets. It depends only on the context, so an
    // account gets the same ledger in each voucher of the file.
    const QString name = m_context.account(id), mark = m_context.accountMarks.value(id);
    const auto kindOf = [this](const QString &account) { return m_context.accountKinds.value(account, AccountKind::Other); };
    // The smaller rank has the better claim to the bare name. False sorts before true, so the
    // system's own accounts come first, then banks, then the other kinds in the order of the enum.
    const auto rank = [&](const QString &account) { return std::tuple(!MoneyAccount::isSystemId(account), kindOf(account) != AccountKind::Bank, kindOf(account)); };
    // Same kind, same mark, and just one of the two deleted: taken for one account, so that its
    // old and new entries stay in one ledger.
    const auto isAddedAgain = [&](const QString &other) {
        return kindOf(other) == kindOf(id) && m_context.accountMarks.value(other) == mark && m_context.deletedAccounts.contains(other) != m_context.deletedAccounts.contains(id);
    };
    QStringList others, ofKind;
    for (const auto &[other, called] : m_context.accountNames.asKeyValueRange())
        if (other != id && called.compare(name, Qt::CaseInsensitive) == 0 && !isAddedAgain(other))
            (rank(other) == rank(id) ? ofKind : others) << other;
    // The bare name stays only with an account that has no equal in rank and none before it.
    if (ofKind.isEmpty() && std::ranges::none_of(others, [&](const QString &other) { return rank(other) < rank(id); }))
        return name;
    // The mark is used only if no rival of the same rank has it too; otherwise both would end up
    // in one ledger again.
    if (!ofKind.isEmpty() && !mark.isEmpty() && std::ranges::none_of(ofKind, [&](const QString &other) { return m_context.accountMarks.value(other) == mark; }))
        return name + " (" + mark + ')';
    // Numbers rivals by their ids, not by the order in which they were found, so the result
    // doesn't depend on how the accounts are stored. Of two equals the smaller id gets just the
    // kind, the other the kind and a 2.
    const auto before = std::ranges::count_if(ofKind, [&id](const QString &other) { return other < id; });
    return name + " (" + accountKindLabel(kindOf(id)) + (before > 0 ? ' ' + QString::number(before + 1) : QString()) + ')';
}

QString Books::account(const QString &id)
{
    // The kind decides the group in Tally. Money that riders hold counts as cash, and so does the
    // account "cash" when its kind isn't known; any other account of unknown kind becomes a
    // current asset.
    const auto kind = m_context.accountKinds.value(id, AccountKind::Other);
    const bool isCash = kind == AccountKind::Cash || kind == AccountKind::Rider || (kind == AccountKind::Other && id == u"cash");
    return m_file.ledger(ledgerName(id), isCash                     ? QStringLiteral("Cash-in-Hand")
                                       : kind == AccountKind::Cc    ? QStringLiteral("Bank OD A/c")
                                       : kind == AccountKind::Other ? QStringLiteral("Current Assets")
                                                                    : QStringLiteral("Bank Accounts"));
}

// By a money account or by what this file itself books on, now or later: a person of that name would share its ledger.
bool Books::isTaken(const QString &name) const
{
    // Has to list each fixed ledger name that is used in the exports. Whoever adds a ledger must
    // add its name here too, or a customer or supplier of that name would be booked on it.
    static const QRegularExpression own(QStringLiteral("\\A(Round Off|Unpaid bills|Unpaid purchases|Charges on bills|Purchases|(Output|Input) [CSI]GST|TDS Payable|"
                                                       "Sales through platforms u/s 9\\(5\\)|GST paid by platforms u/s 9\\(5\\)|Sales( \\d+)? (@ [\\d.]+%|\\(nil rated\\)))\\z"),
                                        QRegularExpression::CaseInsensitiveOption);
    return m_accountNames.contains(name.toCaseFolded()) || own.match(name).hasMatch();
}

// The ledger of whoever owes for a bill. The saved customer's name goes before the one on the
// bill; bills without a name share "Unpaid bills".
QString Books::customer(const Bill &bill)
{
    const Customer *saved = bill.customer ? m_context.customers.find(bill.customer->id) : nullptr;
    QString name = (saved ? saved->name : bill.customer ? bill.customer->name : QString()).simplified();
    if (name.isEmpty())
        return m_file.ledger(QStringLiteral("Unpaid bills"), debtors, notBillWise);
    // A name can only have come from a bill with a customer, so bill.customer is set here. The
    // phone number keeps two people of one name apart.
    if (const QString phone = (saved && saved->phone ? saved->phone : bill.customer->phone).value_or(QString()); !phone.isEmpty())
        name += " (" + phone + ')';
    // A customer without a phone number who is called like a money account, say "Cash", becomes
    // "Cash (customer)".
    if (isTaken(name))
        name += QStringLiteral(" (customer)");
    return m_file.ledger(name, debtors, partyBody(m_context.gstinOf(bill).value_or(QString()), m_state));
}

// What isn't a valid GSTIN counts as none. The supplier is then written as unregistered, and
// addPurchase() splits the tax as for one from the same state.
QString Books::supplierGstin(const std::optional<QString> &id) const
{
    const Supplier *supplier = id ? m_context.suppliers.find(*id) : nullptr;
    const QString gstin = supplier ? supplier->gstin.value_or(QString()).trimmed().toUpper() : QString();
    return isValidGstin(gstin) ? gstin : QString();
}

// Looks for a name in the saved supplier, then on the paper, then on any purchase with the same
// id, and last makes one from the id. Only a supplier with neither name nor id goes to "Unpaid
// purchases".
QString Books::supplier(const std::optional<QString> &id, const QString &nameOnPaper)
{
    const Supplier *saved = id ? m_context.suppliers.find(*id) : nullptr;
    QString name = (saved ? saved->name : nameOnPaper).simplified();
    // Goes through all purchases of the context, also those outside the period or not yet
    // received, since any of them may carry the name.
    for (const Purchase &purchase : m_context.purchases) {
        if (name.isEmpty() && id && purchase.supplierId == id)
            name = purchase.supplierName.value_or(QString()).simplified();
    }
    if (name.isEmpty() && !id.value_or(QString()).isEmpty())
        name = "Supplier " + *id;
    if (name.isEmpty())
        return m_file.ledger(QStringLiteral("Unpaid purchases"), creditors, notBillWise);
    // The name may already be a ledger in another group, such as that of a customer without a
    // phone number. Then the supplier gets a ledger of its own; two suppliers of one name share
    // theirs.
    const QString parent = m_file.parentOf(name);
    if (isTaken(name) || (!parent.isEmpty() && parent != creditors))
        name += QStringLiteral(" (supplier)");
    return m_file.ledger(name, creditors, partyBody(supplierGstin(id), m_state));
}

// Discounts have no ledger: they make the sales smaller.
TallyEntries Books::sales(const Bill &bill)
{
    // Without rounding, while bill.total is what the guest was asked for. The difference is left
    // over in the voucher, and TallyFile::add() rounds it off.
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
    qint64 taxable = 0, tax = 0;
    for (const GstPart &part : gstParts(bill, totals)) {
        taxable += part.taxable;
        tax += part.tax;
    }
    TallyEntries entries;
    // On these orders the platform pays the tax, so it goes to a liability ledger and not to the
    // output tax, and the sales aren't split by code and rate.
    if (isTaxedByPlatform(bill)) {
        entries.add(m_file.ledger(QStringLiteral("Sales through platforms u/s 9(5)"), QStringLiteral("Sales Accounts")), -taxable);
        entries.add(m_file.ledger(QStringLiteral("GST paid by platforms u/s 9(5)"), liabilities), -tax);
    } else {
        // The parts add up to the same taxable sum as gstParts(), so splitting them doesn't
        // unbalance the voucher.
        for (const HsnPart &part : hsnSplit(bill, m_context))
            entries.add(m_file.ledger(salesLedger(part.code, part.rate), QStringLiteral("Sales Accounts"), salesBody(part.code, part.rate)), -part.taxable);
        if (tax != 0) {
            entries.add(this->tax(QStringLiteral("Output CGST"), QStringLiteral("Central Tax")), -cgstOf(tax));
            entries.add(this->tax(QStringLiteral("Output SGST"), QStringLiteral("State Tax")), -sgstOf(tax));
        }
    }
    if (totals.charges != 0)
        entries.add(m_file.ledger(QStringLiteral("Charges on bills"), QStringLiteral("Indirect Incomes")), -totals.charges);
    return entries;
}

// Debits each account with what it received. Payments on "credit" brought no money and are left
// out, so that they show up as owed.
TallyEntries Books::payments(const Bill &bill)
{
    TallyEntries entries;
    for (const Payment &payment : bill.payments) {
        if (payment.account != u"credit")
            entries.add(account(payment.account), payment.amount);
    }
    return entries;
}

// Whom it was sold to matters only for what they still owe.
TallyEntries Books::withoutParty(const Bill &bill)
{
    TallyEntries entries = payments(bill);
    // With a total of 50000 and 30000 paid in cash, the customer is debited with the other 20000,
    // and sales() credits about 50000. If nothing is owed, no ledger is made for the customer.
    // More paid than the total gives them a credit.
    if (const qint64 owed = bill.total - entries.balance())
        entries.add(customer(bill), owed);
    entries.add(sales(bill));
    return entries;
}

// Books a bill in one of two ways. Without a GSTIN, one voucher holds payments, dues and sales
// together. With one, the sales voucher debits the party with the whole bill, and a receipt then
// takes off what was paid.
void Books::addBill(const Bill &bill)
{
    QStringList about{"Tillora bill " + bill.number};
    if (bill.platform)
        about << bill.platform->label();
    if (const QString table = bill.tableLabel.value_or(QString()); !table.isEmpty())
        about << "Table " + table;
    if (const QString name = bill.customer ? bill.customer->name.trimmed() : QString(); !name.isEmpty())
        about << name;
    TallyVoucher voucher{.type = QStringLiteral("Sales"), .number = bill.number, .date = dateOf(bill.createdAt), .narration = about.join(QStringLiteral(" · "))};
    const QString gstin = m_context.gstinOf(bill).value_or(QString());
    if (gstin.isEmpty()) {
        voucher.entries = withoutParty(bill);
        m_file.add(voucher);
        return;
    }
    voucher.party = customer(bill);
    voucher.gstin = gstin;
    voucher.entries.add(voucher.party, bill.total);
    voucher.entries.add(sales(bill));
    m_file.add(voucher);

    TallyEntries paid = payments(bill);
    // A bill of 50000 with 30000 paid gives a receipt that debits the accounts and credits the
    // party with 30000, leaving 20000 on its ledger. When nothing was paid, there is no receipt.
    if (const qint64 sum = paid.balance()) {
        paid.add(voucher.party, -sum);
        m_file.add({.type = QStringLiteral("Receipt"), .number = bill.number, .date = voucher.date, .entries = paid,
                    .narration = "Paid against bill " + bill.number, .party = voucher.party});
    }
}

// Keeps the number of a voided bill in the books, so that the series has no gap there; no amounts
// are booked.
void Books::addCancelled(const Bill &bill)
{
    const QString reason = bill.voidReason.value_or(QString()).trimmed();
    m_file.addCancelled(bill.number, dateOf(bill.createdAt), "Cancelled bill " + bill.number + (reason.isEmpty() ? QString() : ": " + reason));
}

void Books::addDay(int day, const QList<Bill> &bills, qint64 toBusinesses, qint64 cancelled)
{
    // The day is a number of the form yyyymmdd: 20250409 gives 2025, then 2025 * 100 + 4 cut down
    // to 4 by the remainder, then 9.
    TallyVoucher voucher{.type = QStringLiteral("Sales"), .number = QStringLiteral("TL-%1").arg(day), .date = QDate(day / 10000, day / 100 % 100, day % 100)};
    QStringList numbers;
    for (const Bill &bill : bills) {
        // Equal ledgers are added together over all bills, while dues stay apart by customer. What
        // rounding left on the single bills is settled once, for the sum.
        voucher.entries.add(withoutParty(bill));
        if (!bill.number.isEmpty())
            numbers << bill.number;
    }
    voucher.narration = QStringLiteral("Tillora day total %1: %2 bill%3").arg(dmyText(day)).arg(bills.size()).arg(QLatin1String(bills.size() == 1 ? "" : "s"));
    // First and last in the order of the list, which buildTallyXml() sorted by time. They needn't
    // be the smallest and the largest number.
    if (!numbers.isEmpty())
        voucher.narration += ", " + numbers.first() + (numbers.size() > 1 ? " to " + numbers.last() : QString());
    if (toBusinesses > 0)
        voucher.narration += QStringLiteral("; %1 B2B as their own vouchers").arg(toBusinesses);
    if (cancelled > 0)
        voucher.narration += QStringLiteral("; %1 cancelled").arg(cancelled);
    m_file.add(voucher);
}

void Books::addPurchase(const Purchase &purchase)
{
    const qint64 total = purchase.total();
    if (total <= 0)
        return;
    // Keeps the tax between nothing and the total, so the purchase itself can't turn negative. A
    // total of 10500 with 500 tax gives 10000 for purchases, 250 for each half of the tax and a
    // credit of 10500.
    const qint64 gst = std::clamp<qint64>(purchase.tax, 0, total);
    const QString gstin = supplierGstin(purchase.supplierId), name = purchase.supplierName.value_or(QString()).trimmed(), billNo = purchase.billNo.value_or(QString()).trimmed();
    TallyVoucher voucher{.type = QStringLiteral("Purchase"), .date = dateOfMs(purchase.arrivedAt()), .gstin = gstin, .state = stateName(gstin.left(2)), .reference = billNo};
    voucher.entries.add(purchases(), total - gst);
    // Integrated tax only if both states are known and differ. If either is unknown, the tax is
    // split into central and state tax.
    if (gst > 0 && !gstin.isEmpty() && m_context.state && gstin.left(2) != m_context.state->code) {
        voucher.entries.add(tax(QStringLiteral("Input IGST"), QStringLiteral("Integrated Tax")), gst);
    } else if (gst > 0) {
        voucher.entries.add(tax(QStringLiteral("Input CGST"), QStringLiteral("Central Tax")), cgstOf(gst));
        voucher.entries.add(tax(QStringLiteral("Input SGST"), QStringLiteral("State Tax")), sgstOf(gst));
    }
    const QString paidFrom = purchase.paidFrom.value_or(QString());
    // Unpaid purchases, with no account or with "pay", are owed to the supplier. For paid ones the
    // account that the money came from is the party, and the supplier's ledger isn't touched.
    voucher.party = paidFrom.isEmpty() || paidFrom == u"pay" ? supplier(purchase.supplierId, name) : account(paidFrom);
    voucher.entries.add(voucher.party, -total);

    QStringList about{QStringLiteral("Tillora purchase"), name, billNo.isEmpty() ? QString() : "Bill " + billNo, purchase.poLabel()};
    // Empty parts would leave two separators next to each other in the narration.
    about.removeAll(QString());
    voucher.narration = about.join(QStringLiteral(" · "));
    // The supplier's bill number, else the label of the purchase order, else the start of the
    // purchase's key, so that a voucher without papers has a number too.
    voucher.number = !billNo.isEmpty() ? billNo : !purchase.poLabel().isEmpty() ? purchase.poLabel() : "TLP-" + purchase.key.left(8);
    m_file.add(voucher);
}

// Books one entry of the supplier ledger. Its lines are summed into dues ("pay"), tax withheld
// ("tds") and money (any other account), and the signs of these three sums decide the party, the
// type and the narration.
void Books::addSupplierEntry(const MoneyTxn &txn)
{
    TallyVoucher voucher{.number = txn.id, .date = dateOfMs(txn.at)};
    qint64 money = 0, withheld = 0, dues = 0;
    for (const MoneyLine &line : txn.lines) {
        const bool isDues = line.accountId == u"pay", isTds = line.accountId == u"tds";
        (isDues ? dues : isTds ? withheld : money) += line.paise;
        voucher.entries.add(isDues  ? supplier(txn.supplierId, {})
                            : isTds ? m_file.ledger(QStringLiteral("TDS Payable"), duties, QStringLiteral("<TAXTYPE>Others</TAXTYPE>"))
                                    : account(line.accountId),
                            line.paise);
    }
    // Paying withheld tax to the state leaves the dues alone, so the party is the tax ledger. It
    // exists by now, as a withheld sum can only come from a "tds" line.
    voucher.party = dues == 0 && withheld != 0 ? QStringLiteral("TDS Payable") : supplier(txn.supplierId, {});
    // Whatever the lines leave open is a change in purchases: dues of -50000 alone debit them with
    // 50000, a debit note of 50000 credits them.
    if (const qint64 rest = voucher.entries.balance())
        voucher.entries.add(purchases(), -rest);

    // The order of the cases counts. Dues of 10000 settled with -9900 in money and -100 withheld
    // meet the first two, and should read as paid.
    const QString what = dues > 0 && money < 0      ? "Paid to " + voucher.party
                       : dues > 0 && withheld < 0   ? "TDS deducted, " + voucher.party
                       : dues > 0                   ? "Debit note, " + voucher.party
                       : dues < 0 && money > 0      ? "Money back from " + voucher.party
                       : dues < 0                   ? "Added to dues, " + voucher.party
                       : withheld > 0 && money < 0  ? QStringLiteral("TDS deposited")
                                                    : QStringLiteral("Supplier dues");
    const QString note = txn.note.value_or(QString()).trimmed();
    voucher.type = money < 0 ? QStringLiteral("Payment") : money == 0 ? QStringLiteral("Journal") : QStringLiteral("Receipt");
    voucher.narration = (txn.type == TxnType::Reversal ? "Reversal: Tillora " : "Tillora ") + what + (note.isEmpty() ? QString() : " · " + note);
    m_file.add(voucher);
}

// What purchases and expenses have booked comes with those.
bool isSupplierEntry(const MoneyTxn &txn)
{
    const bool ofItsOwn = txn.type == TxnType::MoneyIn || txn.type == TxnType::MoneyOut || txn.type == TxnType::Transfer
                       || (txn.type == TxnType::Reversal && !undoesExpense(txn.category, txn.note));
    // Looks for one line on the account; the entry has to touch the dues or the withheld tax, and
    // must not touch "credit".
    const auto isOn = [&](QLatin1String account) { return std::ranges::find(txn.lines, account, &MoneyLine::accountId) != txn.lines.end(); };
    return ofItsOwn && !isOn(QLatin1String("credit")) && (isOn(QLatin1String("pay")) || isOn(QLatin1String("tds")));
}

// The restaurant's day may end after midnight.
bool isInPeriod(const ExportContext &context, qint64 at)
{
    return context.range.contains(businessDay(QDateTime::fromMSecsSinceEpoch(at), context.dayStartMinutes));
}

// Each once, the oldest first. What was undone within the period never happened.
QList<MoneyTxn> supplierEntries(const ExportContext &context)
{
    // The key of time and id does the sorting and drops repeats, since insert() keeps what is
    // already there.
    std::map<std::pair<qint64, QString>, MoneyTxn> entries;
    QSet<QString> ids, undone;
    for (const MoneyTxn &txn : context.supplierLedger.value_or(QList<MoneyTxn>())) {
        if (isInPeriod(context, txn.at) && isSupplierEntry(txn)) {
            entries.insert({{txn.at, txn.id}, txn});
            ids.insert(txn.id);
        }
    }
    for (const auto &[place, txn] : entries) {
        // Both are dropped only if both are in the period. A reversal of something older stays,
        // because the earlier period's books still hold what it undoes.
        if (txn.type == TxnType::Reversal && txn.ref && ids.contains(*txn.ref))
            undone << txn.id << *txn.ref;
    }
    QList<MoneyTxn> left;
    // Needs a pass of its own: an entry comes before its reversal, so the set has to be complete
    // first.
    for (const auto &[place, txn] : entries) {
        if (!undone.contains(txn.id))
            left << txn;
    }
    return left;
}

// Voided bills without a number leave no trace, and neither do bills that are not voided but don't
// count.
void addBills(Books &books, const QList<Bill> &bills)
{
    for (const Bill &bill : bills) {
        if (counts(bill))
            books.addBill(bill);
        else if (bill.status == BillStatus::Voided && !bill.number.isEmpty())
            books.addCancelled(bill);
    }
}

void addDays(Books &books, const QList<Bill> &bills, const ExportContext &context)
{
    struct Day {
        QList<Bill> bills;
        qint64 toBusinesses = 0, cancelled = 0;
    };
    // Sorted by business day, so the day vouchers come out in order of date whatever the order of
    // the bills.
    std::map<qint64, Day> days;
    for (const Bill &bill : bills) {
        Day &day = days[bill.businessDay];
        if (bill.status == BillStatus::Voided) {
            ++day.cancelled;
        } else if (counts(bill) && context.gstinOf(bill)) {
            ++day.toBusinesses;
            // Goes out at once, and so before the day totals. Only its count reaches the day's
            // narration, where voided bills are just counted as well.
            books.addBill(bill);
        } else if (counts(bill)) {
            day.bills << bill;
        }
    }
    for (const auto &[key, day] : days) {
        // A day on which only businesses bought, or all was cancelled, gets no total.
        if (!day.bills.isEmpty())
            books.addDay(int(key), day.bills, day.toBusinesses, day.cancelled);
    }
}

}

// Splits the taxable sum of each rate by code. The shares are worked out as fractions and rounded;
// gstParts() has the exact sum, and the largest share takes the difference.
QList<HsnPart> hsnSplit(const Bill &bill, const ExportContext &context)
{
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
    // Spreads the discount evenly: 10000 off 100000 leaves 0.9 of each line. An empty subtotal
    // would divide by zero.
    const double factor = totals.subtotal == 0 ? 0 : double(totals.subtotal - totals.discount) / double(totals.subtotal);
    std::map<double, std::map<QString, double>> values;   // by rate and code
    for (const BillLine &line : bill.lines) {
        const double value = double(line.amount()) * factor;
        // Takes the tax out of a price that includes it: 10500 at 5 percent is 10000 taxable.
        values[line.taxRate][context.hsnOf(line)] += line.taxInclusive && line.taxRate > 0 ? value * 100 / (100 + line.taxRate) : value;
    }
    QList<HsnPart> parts;
    for (const GstPart &part : gstParts(bill, totals)) {
        const auto &codes = values[part.rate];
        const auto largest = std::ranges::max_element(codes, {}, [](const auto &code) { return code.second; });
        qint64 rest = part.taxable;
        // Shares of 33.4, 33.4 and 33.2 round to 33 each, but the sum is 100. The 1 that is left
        // goes to the first of the largest, which gives 34, 33 and 33.
        for (const auto &[code, value] : codes)
            rest -= std::llround(value);
        // If no line has this rate, largest points past the end; it isn't read then, as the loop
        // has nothing to go through.
        for (const auto &[code, value] : codes)
            parts.append({code, part.rate, std::llround(value) + (code == largest->first ? rest : 0)});
    }
    return parts;
}

QByteArray buildTallyXml(QList<Bill> bills, const ExportContext &context, TallyMode mode, bool withPurchases)
{
    // The series letter and number decide between bills of the same second, so equal data gives an
    // equal file.
    std::ranges::sort(bills, {}, [](const Bill &bill) { return std::tie(bill.createdAt, bill.seriesLetter, bill.seriesNo); });
    Books books(context);
    if (mode == TallyMode::Bills)
        addBills(books, bills);
    else
        addDays(books, bills, context);
    if (!withPurchases)
        return books.xml();

    // A copy, because context.purchases has to stay whole for the search for names in
    // Books::supplier().
    QList<Purchase> purchases = context.purchases;
    purchases.removeIf([&](const Purchase &purchase) { return !purchase.isReceived() || !isInPeriod(context, purchase.arrivedAt()); });
    std::ranges::sort(purchases, {}, [](const Purchase &purchase) { return std::pair(purchase.arrivedAt(), purchase.key); });
    for (const Purchase &purchase : purchases)
        books.addPurchase(purchase);
    for (const MoneyTxn &txn : supplierEntries(context))
        books.addSupplierEntry(txn);
    return books.xml();
}
