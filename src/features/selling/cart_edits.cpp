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

// Puts it back into the list of the open cart, at its old place, unless it is there again.
template <class Item, class IsSame>
Undo putBack(const std::shared_ptr<BillFlow> &flow, QList<Item> Cart::*list, qsizetype place, Item item, IsSame isSame)
{
    return [flow = flow->weak_from_this(), list, place, item, isSame] {
        const auto open = flow.lock();
        if (!open || std::ranges::any_of(open->cart().*list, isSame))
            return;
        Cart cart = open->cart();
        (cart.*list).insert(std::min(place, (cart.*list).size()), item);
        if (const auto points = std::ranges::find_if(cart.adjusts, isPoints); points != cart.adjusts.end())
            std::rotate(points, points + 1, cart.adjusts.end());              // they stay last
        open->setCart(std::move(cart));
    };
}

}

BillCustomer billCustomerOf(const Customer &customer)
{
    BillCustomer onBill{.id = customer.id, .name = customer.name, .phone = customer.phone, .address = customer.address};
    if (onBill.phone && onBill.phone->size() > longestPhone)
        onBill.phone->remove('+');
    if (onBill.address)
        onBill.address = onBill.address->replace('\n', QLatin1String(", ")).left(longestAddress);
    return onBill;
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
    const QList<BillLine> &lines = flow->cart().lines;
    const auto isSame = [id = line.id](const BillLine &other) { return other.id == id; };
    const auto found = std::ranges::find_if(lines, isSame);
    if (found == lines.end())
        return {};
    const Undo undo = putBack(flow, &Cart::lines, found - lines.begin(), *found, isSame);
    flow->edit(&Cart::remove, line.id);
    return undo;
}

Undo removeAdjust(const std::shared_ptr<BillFlow> &flow, qsizetype place, const BillAdjust &adjust)
{
    const QList<BillAdjust> &adjusts = flow->cart().adjusts;
    const qsizetype found = adjusts.value(place) == adjust ? place : adjusts.indexOf(adjust);   // the list may have changed meanwhile
    if (found < 0)
        return {};
    const auto isSame = [adjust](const BillAdjust &other) {
        return other == adjust || (isPoints(adjust) && isPoints(other));      // a bill takes points once
    };
    const Undo undo = putBack(flow, &Cart::adjusts, found, adjust, isSame);
    flow->edit(&Cart::removeAdjustAt, found);
    return undo;
}

void setPlatformOrderNo(BillFlow &flow, const BillPlatform &platform, const QString &orderNo)
{
    Cart cart = flow.cart();
    if (!cart.platform || cart.platform->id != platform.id)
        return;
    cart.platform = cart.platform->withOrderNo(orderNo.left(longestOrderNo));
    flow.setCart(std::move(cart));
}
