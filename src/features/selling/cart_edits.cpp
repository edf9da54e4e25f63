/*
 * Takes lines and adjustments off an open bill and builds the functions that put them back,
 * besides the questions asked first and the customer's details as a bill holds them. Removals go
 * through BillFlow, and what an undo needs is copied beforehand. An undo works on the cart as it
 * is when called, so later changes survive it.
 */
#include "features/selling/cart_edits.h"
#include "features/offers/offer_models.h"
#include "features/selling/bill_flow.h"
#include <algorithm>

namespace {

constexpr qsizetype longestAddress = 160, longestPhone = 15, longestOrderNo = 40;

bool isPoints(const BillAdjust &adjust)
{
    return adjust.source == AdjustSource::Points;
}

// `putBack` gives the open cart with it, at its old place, unless it is there again.
Undo undoBy(const std::shared_ptr<BillFlow> &flow, std::function<Cart(const Cart &)> putBack)
{
    // Holds the bill weakly: a kept undo doesn't keep a closed bill alive, and does nothing once
    // it is gone.
    return [flow = flow->weak_from_this(), putBack] {
        if (const auto open = flow.lock())
            open->setCart(putBack(open->cart()));
    };
}

}

BillCustomer billCustomerOf(const Customer &customer)
{
    BillCustomer onBill{.id = customer.id, .name = customer.name, .phone = customer.phone, .address = customer.address};
    // A plus sign and 15 digits make 16 characters; without the plus they fit. A longer number
    // isn't cut.
    if (onBill.phone && onBill.phone->size() > longestPhone)
        onBill.phone->remove('+');
    // Line breaks are replaced before the cut, so the added commas and spaces count towards the
    // 160.
    if (onBill.address)
        onBill.address = onBill.address->replace('\n', QLatin1String(", ")).left(longestAddress);
    return onBill;
}

BillCustomer customerAsNow(const BillCustomer &customer, const Customer *record)
{
    if (!record || !record->isKnown())
        return customer;
    BillCustomer now = billCustomerOf(*record);
    // A record without an address doesn't wipe out the one given for this bill.
    if (!now.address)
        now.address = customer.address;
    return now;
}

RemovalQuestion removeLineAsk(const BillLine &line)
{
    return {"Remove " + line.name + '?', line.kotNo != 0 ? QStringLiteral("It was already sent to the kitchen on KOT %1.").arg(line.kotNo)
                                                         : QStringLiteral("It will be taken off this bill.")};
}

RemovalQuestion removeAdjustAsk(const BillAdjust &adjust)
{
    const auto ask = [&adjust](const char *what, const char *effect) {
        return RemovalQuestion{QStringLiteral("Remove this %1?").arg(QLatin1String(what)),
                               QStringLiteral("“%1” will be taken off this bill. %2").arg(adjust.name, QLatin1String(effect))};
    };
    switch (adjust.source) {
    case AdjustSource::Offer: return ask("offer", "The total will go up.");
    case AdjustSource::Discount: return ask("discount", "The total will go up.");
    case AdjustSource::Charge: return ask("charge", "The total will go down.");
    case AdjustSource::Points: break;
    }
    return ask("points", "The points stay with the customer.");
}

Undo removeLine(const std::shared_ptr<BillFlow> &flow, const BillLine &line)
{
    const BillLine *found = flow->cart().line(line.id);
    if (!found)
        return {};
    // The place and the copies are taken before the edit, which may leave `found` pointing at
    // nothing.
    const qsizetype place = found - flow->cart().lines.data();
    const auto putBack = [place, line = *found, takenOff = flow->cart().takenOff](Cart cart) {
        // CartOffers::follow clears takenOff on an empty cart, so undoing the removal of the last
        // line has to bring that list back too.
        if (cart.isEmpty())                  // as if it had never been
            cart.takenOff = takenOff;
        // The place is capped at the end: a line from place 2 goes to place 1 if only one line is
        // left.
        if (!cart.line(line.id))
            cart.lines.insert(std::min(place, cart.lines.size()), line);
        return cart;
    };
    flow->edit(&Cart::remove, line.id);
    return undoBy(flow, putBack);
}

Undo removeAdjust(const std::shared_ptr<BillFlow> &flow, qsizetype place, const BillAdjust &adjust)
{
    const QList<BillAdjust> &adjusts = flow->cart().adjusts;
    // value() gives a default adjustment for a place out of range, so an outdated place falls
    // through to the search.
    const qsizetype found = adjusts.value(place) == adjust ? place : adjusts.indexOf(adjust);   // the list may have changed meanwhile
    if (found < 0)
        return {};
    const auto isSame = [adjust](const BillAdjust &other) {
        return other == adjust || (isPoints(adjust) && isPoints(other));      // a bill takes points once
    };
    const auto putBack = [found, adjust, isSame](const Cart &cart) {
        return std::ranges::any_of(cart.adjusts, isSame) ? cart : cart.insertAdjust(found, adjust);
    };
    flow->edit(&Cart::removeAdjustAt, found);
    return undoBy(flow, putBack);
}

void setPlatformOrderNo(BillFlow &flow, const BillPlatform &platform, const QString &orderNo)
{
    Cart cart = flow.cart();
    if (!cart.platform || cart.platform->id != platform.id)
        return;
    cart.platform = cart.platform->withOrderNo(orderNo.left(longestOrderNo));
    flow.setCart(std::move(cart));
}
