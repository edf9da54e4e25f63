/*
 * Lays one kitchen ticket out as the map of values that its details show. ticketDetails finds the
 * earliest stage among the dishes, then has figures, factRows and lineValues fill the nested lists
 * from the same TicketFacts. The order, bill, delivery and customers in there may be null and
 * their rows then fall away or give way to others, but money is called in each case and has to be
 * set. ticketKind and ticketType also serve the slips of the board, so both places name an order
 * alike.
 */
#include "pages/home/ticket_details.h"
#include "core/money/money.h"
#include "features/orders/bill_texts.h"
#include "features/selling/cart_edits.h"
#include "features/tables/table_texts.h"
#include "pages/widgets/brand.h"
#include "pages/widgets/tint.h"

namespace {

const QString dot = QStringLiteral(" · ");

QString counted(qint64 count, const QString &what)
{
    // One alone goes without the s: "1 item", but "0 items" and "2 items".
    return QString::number(count) + ' ' + what + (count == 1 ? "" : "s");
}

QString ago(qint64 seconds)
{
    const QString text = elapsedText(seconds);
    // Under a minute the text stands by itself; from 60 seconds on " ago" follows.
    return seconds < 60 ? text : text + " ago";
}

QVariantMap figure(const QString &icon, const QString &label, const QString &value, const QString &note = {}, Tint::Kind tone = Tint::Neutral)
{
    return {{"icon", icon}, {"label", label}, {"value", value}, {"note", note}, {"tone", tone}};
}

qint64 amountOf(const KitchenTicket &ticket)
{
    // Adds up the whole ticket, dishes already served included, in paise.
    qint64 sum = 0;
    for (const BillLine &line : ticket.lines)
        sum += line.amount();
    return sum;
}

// Needs a bill; figures() calls it just when there is one.
QVariantMap paidFigure(const TicketFacts &facts)
{
    const Bill &bill = *facts.bill;
    // The list of payments decides. Without an entry the total stands as still to pay; otherwise
    // the ways of paying are joined, as in "Cash + Card".
    if (bill.payments.isEmpty())
        return figure("accounts", "To pay", facts.money(bill.total), "Not paid yet", Tint::Danger);
    QStringList ways;
    for (const auto &[way, amount] : paymentRows(bill, facts.accountName))
        ways << way;
    return figure("accounts", "Paid", facts.money(bill.total), ways.join(" + "));
}

QVariantList figures(const TicketFacts &facts, bool isLate)
{
    const KitchenTicket &ticket = facts.ticket;
    const bool isTable = ticket.isOfTable();
    QVariantList list{figure("clock", isTable ? "KOT sent" : "Ordered", billTime(ticket.at), ago(facts.now - ticket.at), isLate ? Tint::Warning : Tint::Neutral)};
    // An order that guests sent themselves has no member of staff to name. For the others a dash
    // stands in for a missing name, so the figure keeps its place.
    if (ticket.fromQr)
        list << figure("qr", "Sent by", "Guest QR", "From the table");
    else
        list << figure("staff", isTable ? "Sent by" : "Billed by", ticket.by.name.isEmpty() ? QStringLiteral("—") : ticket.by.name);
    // The bill goes first, then the table's order, then the ticket alone. For a table this is what
    // the whole table has not been billed for, which can be more than this KOT.
    if (facts.bill)
        list << paidFigure(facts);
    else if (facts.order)
        list << figure("receipt", "Table total", facts.money(facts.order->unbilledAmount()), counted(facts.order->itemCount(), "item"));
    else
        list << figure("receipt", "This KOT", facts.money(amountOf(ticket)), counted(ticket.lines.size(), "item"));
    return list;
}

QVariantList factRows(const TicketFacts &facts, const QString &title)
{
    QVariantList rows;
    // Drops rows without a value, so the calls below can pass an empty string for what is not
    // known.
    const auto add = [&rows](const QString &icon, const QString &label, const QString &value) {
        if (!value.isEmpty())
            rows << QVariantMap{{"icon", icon}, {"label", label}, {"value", value}};
    };
    const RunOrder *order = facts.order;
    const Bill *bill = facts.bill;
    // The order's waiter goes before the one on the bill; without either the row is dropped.
    add("staff", "Waiter", order ? order->by.name : bill && bill->servedBy ? bill->servedBy->name : QString());
    if (order)
        add("clock", "Table opened", billTime(order->opened()) + " (" + ago(facts.now - order->opened()) + ')');
    // Trimmed for an order without a number: "Order " becomes "Order", and the row still names the
    // platform.
    if (bill && bill->platform)
        add("delivery", bill->platform->name, ("Order " + bill->platform->orderNo).trimmed());
    // Left out when the title already shows the number, as the KOT row below is when the title
    // starts with "KOT".
    if (bill && bill->token && !title.contains(QString::number(*bill->token)))
        add("receipt", "Token", QString::number(*bill->token));
    if (bill && !bill->kotNos.isEmpty() && !title.startsWith("KOT")) {
        QStringList numbers;
        for (const qint64 no : bill->kotNos)
            numbers << QString::number(no);
        add("kitchen", "KOT", numbers.join(", "));
    }
    if (bill)
        add("receipt", "Bill", '#' + bill->number);
    // The customer on the bill goes before the one on the table's order.
    const std::optional<BillCustomer> customer = bill && bill->customer ? bill->customer : order ? order->customer : std::nullopt;
    if (customer) {
        // Combines what the order noted with the customer's present record, or with null if there
        // is no list or no such customer.
        const BillCustomer now = customerAsNow(*customer, facts.customers ? facts.customers->find(customer->id) : nullptr);
        add("customer", "Customer", now.name);
        add("call", "Phone", now.phone.value_or(QString()));
        // For a delivery its own address counts, as it can differ from the customer's. If it has
        // none the row is dropped, and the customer's address does not step in.
        add("place", "Address", (facts.delivery ? facts.delivery->address : now.address).value_or(QString()));
    }
    if (facts.delivery)
        add("delivery", "Delivery", kitchenDeliveryText(*facts.delivery, facts.now));
    return rows;
}

QVariantMap lineValues(const TicketFacts &facts, const BillLine &line, LineStatus overall)
{
    const LineStatus stage = facts.ticket.stageOf(line.id);
    QStringList detail{line.variant.value_or(QString()), facts.money(line.amount())};
    // Without a variant just the amount is left, with no dot before it.
    detail.removeAll(QString());
    // An empty action means there is nothing to press: the person may not move dishes, or this one
    // is served.
    const QString action = !facts.mayMove || stage == LineStatus::Served ? "" : stage == LineStatus::Ready ? "Served" : "Mark ready";
    return {{"lineId", line.id}, {"quantity", kitchenQty(line) + QStringLiteral("×")}, {"name", line.name}, {"detail", detail.join(dot)},
            {"note", line.note.value_or(QString())}, {"stage", int(stage)}, {"differs", stage != overall}, {"done", stage == LineStatus::Served},
            {"action", action}, {"busy", facts.busy.contains(line.id)}};
}

}

QString ticketKind(const KitchenTicket &ticket)
{
    return ticket.platform.isEmpty() ? orderTypeLabel(ticketType(ticket)) : ticket.platform;
}

OrderType ticketType(const KitchenTicket &ticket)
{
    return ticket.isOfTable() ? OrderType::DineIn : ticket.type;
}

QVariantMap ticketDetails(const TicketFacts &facts)
{
    const KitchenTicket &ticket = facts.ticket;
    const bool isTable = ticket.isOfTable();
    const QString title = ticket.heading.isEmpty() ? ticket.label : ticket.heading;
    // Stays Served if no stage has a dish. With two cooking and one ready the loop sets Cooking,
    // as that stage comes first, and collects two counts.
    LineStatus overall = LineStatus::Served;
    QStringList counts;
    for (const LineStatus stage : kitchenStages) {
        const auto count = ticket.linesAt(stage).size();
        if (count == 0)
            continue;
        if (counts.isEmpty())
            overall = stage;                 // the earliest
        counts << QString::number(count) + ' ' + lineStatusLabel(stage).toLower();
    }
    const auto waiting = ticket.linesAt(LineStatus::Queued).size() + ticket.linesAt(LineStatus::Cooking).size();
    const auto ready = ticket.linesAt(LineStatus::Ready).size();

    QStringList notes;
    // Compared after trimming, so a remark that is on both the ticket and the bill shows once, at
    // its first place.
    for (const auto &note : {ticket.note, ticket.orderNote, facts.bill ? facts.bill->note : std::nullopt})
        if (const QString text = note.value_or(QString()).trimmed(); !text.isEmpty() && !notes.contains(text))
            notes << text;
    QVariantList kots, lines;
    // With a single KOT the list stays empty, since the detail line of a table already names it.
    if (const QList<qint64> all = facts.order ? facts.order->kotNos() : QList<qint64>(); all.size() > 1)
        for (const qint64 no : all)
            kots << QVariantMap{{"no", no}, {"isThis", no == ticket.kotNo}};
    for (const BillLine &line : ticket.lines)
        lines << lineValues(facts, line, overall);
    const QString detail = isTable ? (ticket.takeaway ? "Parcel · KOT " : "KOT ") + QString::number(ticket.kotNo) : ticket.subheading;
    // Waiting dishes decide the action before ready ones: one waiting and three ready give "Mark
    // ready", none waiting and three ready give "All served". An order with nothing waiting is not
    // late, however old it is. The sum is the bill's total except for a table, where the dishes of
    // this KOT are added up.
    return {{"ticketId", ticket.id}, {"title", title}, {"kind", ticketKind(ticket)}, {"type", int(ticketType(ticket))}, {"brand", brandColour(ticket.platform)}, {"detail", detail}, {"stage", int(overall)},
            {"figures", figures(facts, waiting > 0 && ticketAge(facts.now - ticket.at) == TicketAge::Late)}, {"notes", notes},
            {"heading", isTable ? "Table details" : "Order details"}, {"facts", factRows(facts, title)}, {"kots", kots}, {"counts", counts.join(dot)}, {"lines", lines},
            {"sumLabel", isTable ? "This KOT" : "Order total"}, {"sum", facts.money(facts.bill && !isTable ? facts.bill->total : amountOf(ticket))},
            {"open", ticket.billId.isEmpty() ? "Open table" : "Open bill"}, {"isServing", waiting == 0},
            {"action", !facts.mayMove ? "" : waiting == 1 ? "Mark ready" : waiting > 1 ? "All ready" : ready == 1 ? "Served" : ready > 1 ? "All served" : ""}};
}
