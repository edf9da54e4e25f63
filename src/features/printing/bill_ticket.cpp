/*
 * Lays out a guest's bill on a receipt printer, from the restaurant's heading down to the cut. A
 * writer made for one slip works out the totals once and then goes through the sections in a fixed
 * order, sending them straight to the printer's buffer. Sections switch bold, size and alignment
 * and set them back before they end, because the next one relies on plain text. Whether the bill
 * is unpaid, settled or voided decides which sums, payments and codes appear. Money is in paise
 * throughout.
 */
#include "features/printing/bill_ticket.h"
#include "core/money/money.h"
#include "features/billing/bill_content.h"
#include "features/billing/billing_settings.h"
#include "features/billing/upi.h"
#include "features/orders/bill_texts.h"
#include "features/printing/receipt_settings.h"
#include "features/printing/slip_layout.h"
#include "features/account/restaurant_profile.h"
#include <algorithm>

namespace {

// Keeps references to the slip, the restaurant and the content, so it mustn't outlive them.
// billTicket uses it as a temporary for one call.
class BillWriter {
public:
    // Members are set up in the order of their declaration, not of this list: m_bill has to be
    // declared before m_totals, which is computed from it. Rounding is off here since the rounding
    // that gets printed is the bill's own roundOff, and the printed total is the bill's own too.
    BillWriter(EscPos &slip, const Restaurant &restaurant, const BillSlip &content)
        : m_slip(slip), m_restaurant(restaurant), m_profile(RestaurantProfile::of(restaurant)), m_settings(BillingSettings::of(restaurant)),
          m_content(content), m_bill(content.bill), m_totals(computeTotals(m_bill.lines, m_bill.adjusts, Rounding::Off))
    {
    }

    void write(const Raster &logo);

private:
    bool shows(std::string_view key) const { return ReceiptSettings::billShows(m_restaurant, key); }
    bool isVoided() const { return m_bill.status == BillStatus::Voided; }
    bool isUnpaid() const { return m_bill.status == BillStatus::Unpaid; }
    qint64 tip() const { return m_bill.tip ? m_bill.tip->amount : 0; }
    QString amount(qint64 paise) const { return slipAmount(paise, m_restaurant.isIndia()); }
    QString total(qint64 paise) const { return slipTotal(paise, m_restaurant); }

    void voidBanner();
    void restaurant(const Raster &logo);
    void titles();
    void numbers();
    void customer();
    void delivery();
    void items();
    void item(const BillLine &line, bool isWide);
    void sums();
    void taxes();
    void payments();
    void loyalty();
    void payCode();
    qint64 upiAmount() const;
    void code(const QString &above, const QString &link, const QString &below = {});

    EscPos &m_slip;
    const Restaurant &m_restaurant;
    const RestaurantProfile m_profile;
    const BillingSettings m_settings;
    const BillSlip &m_content;
    const Bill &m_bill;
    const BillTotals m_totals;
    // Counts the codes sent as the printer's own, so that only the first one is.
    int m_codes = 0;
};

// The void banner goes above everything, so that nobody takes the slip for a valid bill.
void BillWriter::write(const Raster &logo)
{
    if (isVoided())
        voidBanner();
    restaurant(logo);
    titles();
    m_slip.rule();
    numbers();
    if (m_bill.customer)
        customer();
    if (m_bill.note)
        hang(m_slip, QStringLiteral("Note: "), *m_bill.note);
    // Comes after the customer, who leaves out the address when this section has one.
    if (m_content.delivery)
        delivery();
    m_slip.rule();
    items();
    m_slip.rule();
    sums();
    payments();
    // A voided bill tells no points and carries no codes, as there is nothing left to pay or to
    // rate. The footer still follows.
    if (!isVoided()) {
        if (m_content.loyalty)
            loyalty();
        payCode();
        if (m_content.feedbackUrl)
            code(QStringLiteral("Rate your visit"), *m_content.feedbackUrl);
    }
    if (m_profile.billFooter) {
        m_slip.feed();
        m_slip.title(*m_profile.billFooter);
    }
    m_slip.cut();
}

void BillWriter::voidBanner()
{
    // Date and name share one line, such as a date followed by "by Asha". Either may be missing,
    // and with neither there is no such line.
    QStringList when, lines;
    if (m_bill.voidedAt)
        when << slipDate(*m_bill.voidedAt);
    if (m_bill.voidedBy)
        when << "by " + m_bill.voidedBy->name;
    if (!when.isEmpty())
        lines << when.join(' ');
    if (const QString reason = m_bill.voidReason.value_or(QString()).trimmed(); !reason.isEmpty())
        lines << "Reason: " + reason;
    m_slip.cancelled(lines << QStringLiteral("Not valid for payment"));
}

void BillWriter::restaurant(const Raster &logo)
{
    if (!logo.isNull() && shows("logo"))
        m_slip.raster(logo);
    if (shows("name"))
        bigLine(m_slip, m_restaurant.name);
    m_slip.align(EscPos::Align::Center);
    // Prints a detail only if the profile has it and the bill's settings show it.
    const auto detail = [this](const char *key, const QString &label, const std::optional<QString> &value) {
        if (value && shows(key))
            m_slip.text(label + *value);
    };
    detail("addr", {}, m_profile.address);
    detail("phone", "Ph: ", m_profile.phone);
    detail("email", {}, m_profile.email);
    detail("web", {}, m_profile.website);
    detail("gstin", "GSTIN: ", m_profile.gstin);
    detail("fssai", "FSSAI: ", m_profile.fssai);
    detail("taxid", "Tax ID: ", m_profile.taxId);
    m_slip.align(EscPos::Align::Left);
}

void BillWriter::titles()
{
    // A rate with an amount of 0 doesn't make the bill a taxed one.
    const bool isTaxed = std::ranges::any_of(m_totals.taxByRate, [](const TaxAtRate &tax) { return tax.amount != 0; });
    // The heading stands only above a slip that also shows the GSTIN. Hiding that in the settings
    // takes the heading away too.
    const bool isTaxInvoice = m_restaurant.isIndia() && shows("gstin") && m_profile.gstin && isTaxed;
    if (isTaxInvoice || m_content.reprint)
        m_slip.feed();
    if (isTaxInvoice)
        m_slip.title(QStringLiteral("TAX INVOICE"));
    if (m_content.reprint)
        m_slip.title(QStringLiteral("** REPRINT **"));
}

void BillWriter::numbers()
{
    // The day and the time both come from createdAt, so a reprint shows when the bill was made,
    // not when it is printed.
    pairFit(m_slip, "Bill No: " + m_bill.number, slipDay(m_bill.createdAt));
    const bool hasTable = shows("table") && m_bill.tableLabel;
    pairFit(m_slip, hasTable ? m_bill.typeLabel() + " | Table " + *m_bill.tableLabel : m_bill.typeLabel(), slipTime(m_bill.createdAt));
    // Gathered first, because pairsFit lays them out together: which ones there are depends on the
    // bill and the settings.
    QStringList who;
    if (m_bill.token && shows("token"))
        who << "Token: " + tokenText(m_settings.tokenPrefix, *m_bill.token);
    const auto add = [&](const char *key, const QString &label, const std::optional<Actor> &actor) {
        if (actor && !actor->name.isEmpty() && shows(key))
            who << label + actor->name;
    };
    add("billed", "Billed by: ", m_bill.billedBy);
    add("served", "Served by: ", m_bill.servedBy);
    pairsFit(m_slip, who);
}

void BillWriter::customer()
{
    const BillCustomer &customer = *m_bill.customer;
    // An address made of spaces doesn't count, as delivery() wouldn't print it either. The
    // customer's own is then still needed.
    const bool hasDeliveryAddress = m_content.delivery && !m_content.delivery->address.value_or(QString()).trimmed().isEmpty();
    if (shows("cname"))
        m_slip.text("Customer: " + customer.name);
    if (customer.phone && shows("cphone"))
        m_slip.text("Phone: " + *customer.phone);
    if (customer.address && shows("caddr") && !hasDeliveryAddress)
        m_slip.text(*customer.address);
}

void BillWriter::delivery()
{
    const SlipDelivery &delivery = *m_content.delivery;
    // A blank rider leaves just the heading, without a colon that leads to nothing.
    const QString rider = delivery.rider.value_or(QString()).trimmed();
    m_slip.text(rider.isEmpty() ? QStringLiteral("Delivery") : "Delivery: " + rider);
    const auto detail = [this](const QString &label, const std::optional<QString> &value) {
        if (const QString text = value.value_or(QString()).trimmed(); !text.isEmpty())
            hang(m_slip, label, text);
    };
    detail("Address: ", delivery.address);
    detail("Landmark: ", delivery.landmark);
}

void BillWriter::items()
{
    // Paper wider than 58 mm has room for four columns. On narrower paper an item takes two lines,
    // so the heading names just the item and the amount.
    const bool isWide = m_slip.paper().mm > 58;
    m_slip.bold(true);
    if (isWide)
        m_slip.columns({"Item", "Qty", "Rate", "Amount"});
    else
        m_slip.pair(QStringLiteral("Item"), QStringLiteral("Amount"));
    m_slip.bold(false);
    m_slip.rule();
    for (const BillLine &line : m_bill.lines)
        item(line, isWide);
}

void BillWriter::item(const BillLine &line, bool isWide)
{
    const KotFont font = ReceiptSettings::billFont(m_restaurant);
    const QString name = line.variant ? line.name + " (" + *line.variant + ')' : line.name;
    const QString quantity = qtyText(line.qty) + line.unit.value_or(QString()), sum = amount(line.amount());
    // Bold and size cover the whole row on wide paper, but just the name on narrow paper. They are
    // set back before the line with the quantity, which stays small.
    m_slip.bold(font != KotFont::Small);
    if (font == KotFont::Large)
        m_slip.size({1, 2});
    if (isWide)
        m_slip.columns({name, 'x' + quantity, amount(line.price), sum});
    else
        m_slip.text(name);
    m_slip.size({});
    m_slip.bold(false);
    if (!isWide)
        m_slip.pair("  " + quantity + " x " + amount(line.price), sum);
    if (line.note)
        m_slip.text("  - " + *line.note);
}

void BillWriter::sums()
{
    if (m_settings.itemSummary)
        m_slip.pair("Items: " + QString::number(m_bill.itemCount()), "Qty: " + qtyText(m_bill.qtyCount()));
    // This is the sum before discounts, charges and taxes, as computeTotals gives it. The lines
    // below lead from here to the total.
    m_slip.pair(QStringLiteral("Subtotal"), amount(m_totals.subtotal));
    qint64 saved = 0;
    for (qsizetype i = 0; i < m_bill.adjusts.size(); ++i) {
        const BillAdjust &adjust = m_bill.adjusts[i];
        const bool isCharge = adjust.source == AdjustSource::Charge;
        // adjustAmounts runs parallel to the bill's adjusts, so the same index has to serve both.
        // It holds the money, while adjust.value may be a percentage.
        const qint64 paise = m_totals.adjustAmounts[size_t(i)];
        const QString rate = adjust.percent ? " (" + numberText(adjust.value) + "%)" : QString();
        m_slip.pair(adjust.name + rate, (isCharge ? '+' : '-') + amount(paise));
        // Charges raise the bill and save nothing. With 5000 off and a charge of 2000, saved is
        // 5000, not 3000.
        saved += isCharge ? 0 : paise;
    }
    taxes();
    // The sign is written by hand, so the amount has to go in without its own: -40 becomes '-' and
    // the text for 40.
    if (m_bill.roundOff != 0)
        m_slip.pair(QStringLiteral("Round off"), (m_bill.roundOff > 0 ? '+' : '-') + amount(std::abs(m_bill.roundOff)));

    m_slip.rule(u'=');
    const QString sum = total(m_bill.total);
    // Letters of double width halve what fits on a line. The 6 is "TOTAL" and a space: with 32
    // characters there is room for 16, so a sum of up to 10 characters is printed large. A longer
    // one falls back to normal size.
    const bool isLarge = sum.size() + 6 <= m_slip.paper().chars() / 2;   // beside "TOTAL"
    m_slip.bold(true);
    m_slip.size(isLarge ? EscPos::Size{2, 2} : EscPos::Size{1, 1});
    m_slip.pair(QStringLiteral("TOTAL"), sum);
    m_slip.size({});
    m_slip.bold(false);
    m_slip.rule(u'=');

    // Tip, payments and savings mean nothing on a voided bill, but the total above still tells
    // what it was.
    if (isVoided())
        return;
    if (m_bill.tip) {
        m_slip.pair(QStringLiteral("Tip"), amount(tip()));
        m_slip.bold(true);
        // The tip isn't part of the bill's total, so it is added here. With a total of 50000 and a
        // tip of 2000, an unpaid bill says 52000 TO PAY. Once settled, what was put on account
        // comes off, as it hasn't been paid: with 10000 of that, PAID says 42000.
        m_slip.pair(isUnpaid() ? QStringLiteral("TO PAY") : QStringLiteral("PAID"), total(m_bill.total + tip() - (isUnpaid() ? 0 : putOnAccount(m_bill))));
        m_slip.bold(false);
        m_slip.rule();
    }
    if (saved > 0)
        m_slip.title("You saved " + total(saved) + " on this bill");
}

void BillWriter::taxes()
{
    // Sorted in a copy, as m_totals is const and its order is that of computeTotals.
    std::vector<TaxAtRate> taxes = m_totals.taxByRate;
    std::ranges::sort(taxes, {}, &TaxAtRate::rate);
    for (const TaxAtRate &tax : taxes) {
        const auto line = [this](const QString &name, double rate, qint64 paise) { m_slip.pair(name + " @ " + numberText(rate) + '%', amount(paise)); };
        if (!m_restaurant.isIndia()) {
            line("Tax", tax.rate, tax.amount);
            continue;
        }
        // Half the rate and half the amount go to each. The second half is what remains, so an odd
        // paisa isn't lost: 1805 becomes 902 and 903, which add up to 1805 again.
        line("CGST", tax.rate / 2, tax.amount / 2);
        line("SGST", tax.rate / 2, tax.amount - tax.amount / 2);
    }
}

void BillWriter::payments()
{
    // Falls back to the id where the slip brings no name for an account.
    const auto nameOf = [this](const QString &id) { return m_content.accountNames.value(id, id); };
    // Before a bill is settled, payments come from the slip's paidAlready; after that, from the
    // bill itself. The two are not mixed here.
    if (isUnpaid()) {
        for (const Payment &payment : m_content.paidAlready)
            m_slip.pair("Paid by " + nameOf(payment.account), amount(payment.amount));
        if (!m_content.paidAlready.isEmpty())
            m_slip.pair(QStringLiteral("LEFT TO PAY"), total(upiAmount()));
        // Left out once earlier payments cover the whole bill. Without such payments it is
        // printed, even if nothing is due.
        return upiAmount() > 0 || m_content.paidAlready.isEmpty() ? m_slip.title(QStringLiteral("PAYMENT PENDING")) : void();
    }
    const auto payments = paymentRows(m_bill, nameOf);
    if (payments.size() == 1)
        m_slip.pair(QStringLiteral("Paid by"), payments.first().first);
    if (payments.size() > 1) {
        m_slip.text(QStringLiteral("Paid by"));
        for (const auto &[name, paise] : payments)
            m_slip.pair("  " + name, amount(paise));
    }
    // The cash received is read without a check, so changeGiven has to give nothing for a bill
    // that doesn't hold it.
    if (const auto change = changeGiven(m_bill)) {
        m_slip.pair(QStringLiteral("Cash received"), amount(*m_bill.cashReceived));
        m_slip.pair(QStringLiteral("Change"), amount(*change));
    }
}

void BillWriter::loyalty()
{
    const SlipLoyalty &loyalty = *m_content.loyalty;
    m_slip.rule();
    // Points used or earned are left out at 0. The balances below are optionals, so a 0 there is
    // printed.
    if (loyalty.used > 0)
        m_slip.pair(QStringLiteral("Points used"), QString::number(loyalty.used));
    if (loyalty.earned > 0)
        m_slip.pair(QStringLiteral("Points earned"), QString::number(loyalty.earned));
    if (loyalty.points)
        m_slip.pair(QStringLiteral("Points balance"), QString::number(*loyalty.points));
    if (loyalty.wallet)
        m_slip.pair(QStringLiteral("Wallet balance"), amount(*loyalty.wallet));
}

// The page behind the link takes the total alone. So a tip goes by UPI, where that is possible.
void BillWriter::payCode()
{
    // At most one code to pay by is printed. With a total of 50000 and a tip of 2000, the page
    // would take just 50000, so the UPI code asks for 52000 instead. Without a UPI id, the link is
    // still better than no code.
    if (m_content.payUrl && isUnpaid() && m_bill.total > 0 && (tip() == 0 || !m_content.upiId))
        return code("Scan to pay " + total(m_bill.total) + " online", *m_content.payUrl, QStringLiteral("UPI or card"));
    // On a settled bill this is above 0 only if some money went to the UPI account, so a bill paid
    // in cash gets no code here.
    const qint64 due = upiAmount();
    if (m_content.upiId && due > 0)
        code("Scan to pay " + total(due) + " with UPI", upiLink(*m_content.upiId, m_restaurant.name, due, m_bill.number), *m_content.upiId);
}

// Of a settled bill, what it says was paid by UPI: guests scan their bill for that.
qint64 BillWriter::upiAmount() const
{
    // Total and tip less what has been paid: 50000 + 2000 - 20000 leaves 32000. Someone who paid
    // too much gets 0, not a sum below it, and then no UPI code either.
    if (isUnpaid())
        return std::max(0LL, m_bill.total + tip() - sumOf(m_content.paidAlready));
    qint64 sum = 0;
    for (const Payment &payment : m_bill.moneyIn()) {
        if (payment.account == m_profile.upiAccount)
            sum += payment.amount;
    }
    return sum;
}

void BillWriter::code(const QString &above, const QString &link, const QString &below)
{
    m_slip.feed();
    m_slip.align(EscPos::Align::Center);
    m_slip.text(above);
    // The count goes up only on printers that make codes themselves, since && stops before it
    // otherwise. payCode() runs before the feedback link, so the code to pay by is the one the
    // printer makes when both are there.
    if (m_slip.paper().nativeQr && m_codes++ == 0) {
        m_slip.feed();   // phones need white around a code
        m_slip.qr(link.toUtf8());
    } else {
        m_slip.rasterQr(link.toUtf8());   // many printers remember but one code of their own
    }
    m_slip.align(EscPos::Align::Center);
    if (!below.isEmpty())
        m_slip.text(below);
    m_slip.align(EscPos::Align::Left);
}

}

void billTicket(EscPos &slip, const Restaurant &restaurant, const BillSlip &content, const Raster &logo)
{
    BillWriter(slip, restaurant, content).write(logo);
}
