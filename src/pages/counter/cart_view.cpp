/*
 * Works out the texts, icons and flags of the cart pane from an open bill. The functions only read
 * the flow, so the pane can call them after each change and compare the results with what it
 * shows. Which parts are offered depends on the flow's mode, on whether it has a table and on
 * whether the cart is empty. Amounts are added up in paise and become text at the very end, and
 * tipOn() and toCollect() are shared so that the parts agree on them.
 */
#include "pages/counter/cart_view.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "features/billing/cart_sums.h"
#include "features/billing/payment.h"
#include "features/billing/platform_setup.h"
#include "features/delivery/delivery.h"
#include "features/inventory/stock_commands.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/selling/bill_flow.h"
#include "features/selling/cart_points.h"
#include "pages/counter/cart_lines.h"
#include "pages/widgets/brand.h"

namespace {

const QString dot = QStringLiteral(" · ");

QString symbolOf(const BillFlow &flow)
{
    return currencySymbol(flow.restaurant().currencyCode());
}

// Given the number of lines by saveBar(), not the quantity: one line of 3 teas is "1 item".
QString itemCount(qsizetype count)
{
    return count == 1 ? QStringLiteral("1 item") : QString::number(count) + " items";
}

// Those for new bills, and the one that this bill has.
QVariantList platformChoices(const BillFlow &flow)
{
    // A hidden platform is still listed for a bill that has it, as its choice couldn't be shown
    // otherwise.
    const auto &chosen = flow.cart().platform;
    QVariantList choices{QVariantMap{{"value", ""}, {"text", "Own delivery"}}};
    for (const DeliveryPlatform &platform : platformsOf(flow.restaurant())) {
        if (!platform.hidden || (chosen && chosen->id == platform.id))
            choices << QVariantMap{{"value", platform.id}, {"text", platform.name}};
    }
    // Own delivery alone is no choice, so the list is then empty. It is kept for a bill with a
    // platform, even one that is no longer set up.
    return choices.size() > 1 || chosen ? choices : QVariantList();
}

QStringList newPlatforms(const BillFlow &flow)
{
    QStringList names;
    for (const DeliveryPlatform &platform : suggestedPlatforms(platformsOf(flow.restaurant())))
        names << platform.name;
    return names;
}

// Joins what there is: a tip of 10 percent with no staff reads "Tip · 10% · Pool", and a fixed one
// "Tip · Pool".
QString tipText(const CartTip &tip)
{
    QStringList parts{QStringLiteral("Tip")}, staff;
    if (tip.percent)
        parts << numberText(tip.value) + '%';
    for (const Actor &person : tip.staff)
        staff << person.name;
    parts << (staff.isEmpty() ? QStringLiteral("Pool") : staff.join(QStringLiteral(", ")));
    return parts.join(dot);
}

QString platformOrder(const BillPlatform &platform)
{
    return platform.orderNo.isEmpty() ? "Add " + platform.name + " order number" : platform.name + " order #" + platform.orderNo;
}

}

// True for the KOT of a table unless it is a takeaway, and for a counter bill that has a table.
// get_if gives null in the other modes, so they fall through to the second test.
bool sendsKot(const BillFlow &flow)
{
    const auto *kot = std::get_if<TableKot>(&flow.mode());
    return (kot && !kot->takeaway) || (flow.is<CounterBill>() && flow.table());
}

qint64 tipOn(const BillFlow &flow)
{
    // A tip can stay in the cart where tips aren't allowed; it counts as 0 then. The total doesn't
    // include the tip, so callers add it themselves.
    return flow.cart().tip && flow.tipsAllowed() ? flow.cart().tip->amountOn(flow.totals().total) : 0;
}

qint64 toCollect(const BillFlow &flow)
{
    // With a total of 50000 paise, a tip of 5000 and 20000 already taken, 35000 is left. It can
    // drop to 0 or below, which is why cartHead() tests for more than 0 before it offers the QR.
    return flow.totals().total + tipOn(flow) - flow.moneyTaken();
}

QVariantList orderTypes()
{
    // The order here is the order in the list. Each value is the number that CartPane::pickType()
    // turns back into an OrderType.
    const std::pair<OrderType, const char *> types[] = {
        {OrderType::Billing, "receipt"}, {OrderType::Takeaway, "takeaway"}, {OrderType::Delivery, "delivery"}, {OrderType::DineIn, "tables"}};
    QVariantList all;
    for (const auto &[type, icon] : types)
        all << QVariantMap{{"value", int(type)}, {"text", orderTypeLabel(type)}, {"icon", icon}};
    return all;
}

CartHeadView cartHead(const BillFlow &flow)
{
    const Cart &cart = flow.cart();
    // Printing ends this for a counter bill, and with it putting aside, clearing and changing the
    // type.
    const bool isNew = flow.is<CounterBill>() && !flow.isPrinted();
    const bool hasType = isNew || flow.is<EditBill>(), isDelivery = hasType && cart.type == OrderType::Delivery;
    // Fields must stay in the order in which the struct declares them, or this doesn't compile.
    // The QR is offered for an empty cart too, but once there are lines only while something is
    // left to collect.
    return {
        .title = flow.title(),
        .canPutAside = isNew && !flow.table(),
        .canHold = !cart.isEmpty() && !flow.busy(),
        .canSend = flow.canSendToKitchen(),
        .sendLabel = flow.sendToKitchenLabel(),
        .hasClear = isNew || flow.is<TableKot>(),
        .canClear = !cart.isEmpty(),
        .hasType = hasType,
        .type = int(cart.type),
        .platforms = isDelivery ? platformChoices(flow) : QVariantList(),
        .platform = cart.platform ? cart.platform->id : QString(),
        .platformOrder = cart.platform ? platformOrder(*cart.platform) : QString(),
        .platformFees = platformFeesText(cart, flow.totals().total, symbolOf(flow)).value_or(QString()),
        .table = flow.table() ? flow.table()->name : QString(),
        .canPickTable = flow.canPickType(),
        .newPlatforms = isDelivery ? newPlatforms(flow) : QStringList(),
        .brand = cart.platform ? brandColour(cart.platform->name) : QString(),
        .isOfTable = flow.is<TableBill>(),
        .isResumed = !flow.heldId().isEmpty(),
        .showsQr = !flow.table() && !flow.is<TableKot>() && !cart.platform && cartQrAllowed(flow.restaurant()) && (cart.isEmpty() || toCollect(flow) > 0),
    };
}

CartCustomerView cartCustomer(const BillFlow &flow, const CartPoints &points)
{
    const Cart &cart = flow.cart();
    // A bill with a table and the KOT of a table get neither points nor a choice of customer here.
    const bool isPaidHere = !flow.table() && !flow.is<TableKot>();
    const bool hasPoints = isPaidHere && !cart.isEmpty() && points.isOffered();
    // Only our own delivery needs a customer; an order of a platform goes without one and gives no
    // warning.
    const bool isNeeded = !cart.customer && cart.type == OrderType::Delivery && !cart.platform;
    const CartNote info = flow.customerInfo().value_or(CartNote());
    QStringList details;
    if (cart.customer)
        details = {cart.customer->phone.value_or(QString()), info.text};
    else
        details = {isNeeded ? QStringLiteral("Needed for delivery") : QString()};
    // Takes out the empty parts before the join, so a customer without a phone doesn't get a
    // detail that starts with a dot.
    details.removeAll(QString());
    return {
        .canPick = isPaidHere && (flow.restaurant().canSeeCustomers() || flow.ownDelivery()),
        .name = cart.customer ? cart.customer->name : QString(),
        .initials = cart.customer ? initialsOf(cart.customer->name) : QString(),
        .detail = details.join(dot),
        .warns = isNeeded || info.warn,
        .points = hasPoints ? points.text(LoyaltySettings::of(flow.restaurant()), symbolOf(flow)) : QString(),
        .usesPoints = hasPoints && points.used > 0,
    };
}

CartOptionsView cartOptions(const BillFlow &flow)
{
    const Cart &cart = flow.cart();
    const bool isKot = flow.is<TableKot>();
    const bool isPaidHere = !flow.table() && !isKot, hasSums = isPaidHere && !cart.isEmpty();
    // Says whether discounts are for this bill and this user at all, even with an empty cart.
    // canDiscount also needs a line, and is what CartPane::addDiscount() checks.
    const bool mayDiscount = isPaidHere && flow.restaurant().canDiscount();
    // A fraction because quantities can be parts: lines of 2 and 0.5 add up to 2.5.
    double quantity = 0;
    for (const BillLine &line : cart.lines)
        quantity += line.qty;
    // A tip above 0 means that the cart has one, so tipText() may read it below.
    const qint64 tip = tipOn(flow), total = flow.totals().total;
    return {
        .isEmpty = cart.isEmpty(),
        .lines = "Items" + dot + QString::number(cart.lines.size()),
        .quantity = qtyText(quantity) + " qty",
        .hasOptions = !cart.isEmpty() && !flow.table(),
        .note = cart.note.value_or(QString()),
        .noteAction = isKot ? "Add KOT note" : "Add bill note",
        .noteHint = isKot ? "For the kitchen" : "Printed on the bill only, not sent to the kitchen",
        .hasSums = hasSums,
        .mayDiscount = mayDiscount,
        .canDiscount = hasSums && mayDiscount,
        .saved = flow.totals().discount > 0 ? "You saved " + formatPaise(flow.totals().discount, symbolOf(flow)) + " on this bill" : QString(),
        .total = formatPaise(total, symbolOf(flow)),
        .canTip = hasSums && flow.tipsAllowed(),
        .tip = tip > 0 ? tipText(*cart.tip) : QString(),
        .tipAmount = '+' + formatPaise(tip, symbolOf(flow)),
        .toPay = formatPaise(total + tip, symbolOf(flow)),
    };
}

SaveBarView saveBar(const BillFlow &flow)
{
    const Cart &cart = flow.cart();
    const bool isKot = flow.is<TableKot>();
    // For the save icon the kitchen is tested first, so the takeaway icon is left for the KOT of a
    // takeaway. A KOT has no key for its second button.
    return {
        .count = "Total" + dot + itemCount(cart.lines.size()),
        .items = itemCount(cart.lines.size()),
        .total = formatPaise(flow.totals().total, symbolOf(flow)),
        .enabled = !cart.isEmpty() && !flow.busy(),
        .busy = flow.busy(),
        .save = flow.saveLabel(),
        .saveIcon = sendsKot(flow) ? "kitchen" : isKot ? "takeaway" : "check",
        .secondary = flow.secondaryLabel().value_or(QString()),
        .secondaryIcon = isKot ? "saved" : "printer",
        .secondaryKey = isKot ? "" : "F8",
    };
}

QVariantList kitchenLines(const BillFlow &flow)
{
    // Taken from the flow's sentLines() rather than from the cart, whose own lines CartLineRows
    // shows. Both use lineName(), so a dish reads the same in either list.
    QVariantList lines;
    for (const BillLine &line : flow.sentLines())
        lines << QVariant::fromValue(SentLineView{qtyText(line.qty) + QStringLiteral("×"), lineName(line), "KOT #" + QString::number(line.kotNo)});
    return lines;
}

#include "moc_cart_view.cpp"
