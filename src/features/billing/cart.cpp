/*
 * Builds and changes the cart of a bill by copying it, altering the copy and returning that. A
 * dish goes through promptFor, which tells what to ask, then lineForDish, which prices it, then
 * add, which puts an app's markup on it and leaves the joining or placing to addPriced. Changes of
 * quantity end in setQty or, for more of a line that was already sent, in addPriced again. The
 * line counter travels from copy to copy, so callers must go on with the cart they got back, or
 * ids repeat.
 */
#include "features/billing/cart.h"
#include "core/money/money.h"
#include <algorithm>

namespace {

std::optional<QString> trimmed(const std::optional<QString> &text)
{
    const QString rest = text.value_or(QString()).trimmed();
    return rest.isEmpty() ? std::nullopt : std::optional(rest);
}

bool hasNote(const BillLine &line)
{
    // A line taken from a bill hasn't passed through setLineNote, so its note may be present and
    // yet empty.
    return line.note && !line.note->isEmpty();
}

bool joins(const BillLine &line, const BillLine &added)
{
    // A line with a KOT number is with the kitchen and must not grow unnoticed. A note on either
    // side or a unit on the added line also keeps them apart.
    return line.kotNo == 0 && !hasNote(line) && !hasNote(added) && !added.unit && line.sameItemAs(added);
}

bool isPoints(const BillAdjust &adjust)
{
    return adjust.source == AdjustSource::Points;
}

// Skips the capital letters in front and reads the rest: "B12" gives 12, and "B1x" gives 0.
qint64 lineNumber(const QString &id)
{
    const auto isLetter = [](QChar letter) { return letter >= u'A' && letter <= u'Z'; };
    const auto digits = std::ranges::find_if_not(id, isLetter);
    return QStringView(digits, id.end()).toInt();   // 0 when it is none
}

}

Cart Cart::fromBill(const Bill &bill)
{
    qint64 last = 0;
    // Counting goes on above the highest number, whatever the prefix: after "A3" and "B7" the next
    // is 8.
    for (const BillLine &line : bill.lines)
        last = std::max(last, lineNumber(line.id));
    return {
        .type = bill.type,
        .lines = bill.lines,
        .adjusts = bill.adjusts,
        .note = bill.note,
        .customer = bill.customer,
        .linePrefix = bill.seriesLetter.isEmpty() ? QStringLiteral("L") : bill.seriesLetter,
        .nextLineNo = last + 1,
        .platform = bill.platform,
        .tip = bill.tip ? std::optional(CartTip::fromBill(*bill.tip)) : std::nullopt,
    };
}

Cart Cart::add(BillLine line, qint64 typed) const
{
    if (platform)
        line.price = typed + platform->markUp(line.price - typed);
    // The typed part is taken out before the markup and put back after it: at a price of 120 with
    // 20 typed, only 100 is marked up.
    return addPriced(std::move(line));
}

Cart Cart::addPriced(BillLine line) const
{
    Cart cart = *this;
    // Searches from the end, so the latest line that fits takes the quantity. It keeps its id, and
    // the counter doesn't move.
    const auto same = std::find_if(cart.lines.rbegin(), cart.lines.rend(), [&](const BillLine &other) { return joins(other, line); });
    if (same != cart.lines.rend()) {
        same->qty = round3(same->qty + line.qty);
        return cart;
    }
    line.id = linePrefix + QString::number(cart.nextLineNo++);
    // The line may be a copy of a sent one, from orderQty, and would otherwise pass for sent too.
    line.kotNo = 0;
    const auto isSameDish = [&line](const BillLine &other) { return other.dishId == line.dishId; };
    const auto sameDish = std::find_if(cart.lines.rbegin(), cart.lines.rend(), isSameDish);
    // The base of a reverse iterator is the place after its element, so the line lands right
    // behind the last one of the same dish, or at the end if there is none.
    cart.lines.insert(sameDish == cart.lines.rend() ? cart.lines.end() : sameDish.base(), std::move(line));
    return cart;
}

Cart Cart::remove(const QString &lineId) const
{
    Cart cart = *this;
    cart.lines.removeIf([&](const BillLine &line) { return line.id == lineId; });
    return cart;
}

Cart Cart::setQty(const QString &lineId, double qty) const
{
    const double rounded = round3(qty);
    // Tested after rounding, so a quantity that rounds to 0 takes the line away as well. Written
    // as a negation, it catches NaN too.
    if (!(rounded > 0))
        return remove(lineId);
    Cart cart = *this;
    for (BillLine &line : cart.lines) {
        if (line.id == lineId)
            line.qty = rounded;
    }
    return cart;
}

Cart Cart::orderQty(const QString &lineId, double qty) const
{
    const BillLine *sent = line(lineId);
    if (!sent || sent->kotNo == 0 || qty - sent->qty <= sameQuantity)
        return setQty(lineId, qty);
    BillLine more = *sent;
    more.qty = round3(qty - sent->qty);
    // With the note gone, the extra can join a line still waiting to be sent. It goes to addPriced
    // because its price already holds any markup, which add would put on again.
    more.note.reset();
    return addPriced(std::move(more));
}

Cart Cart::increment(const QString &lineId) const
{
    const BillLine *found = line(lineId);
    const bool isWeighed = found && found->unit && found->kotNo == 0;   // its weight is typed
    return found && !isWeighed ? orderQty(lineId, found->qty + 1) : *this;
}

Cart Cart::decrement(const QString &lineId) const
{
    const BillLine *found = line(lineId);
    if (!found)
        return *this;
    // A weighed line goes at once, as a step of 1 means nothing for a weight. A counted one goes
    // when it falls from 1 to 0.
    return setQty(lineId, found->unit ? 0 : found->qty - 1);
}

Cart Cart::cleared() const
{
    // Fields not named here return to their defaults. If the counter did too, a new line could get
    // the id of an earlier one.
    return {.type = type, .takenOff = takenOff, .linePrefix = linePrefix, .nextLineNo = nextLineNo};
}

Cart Cart::setNote(const std::optional<QString> &text) const
{
    Cart cart = *this;
    cart.note = trimmed(text);
    return cart;
}

Cart Cart::setLineNote(const QString &lineId, const QString &text) const
{
    Cart cart = *this;
    for (BillLine &line : cart.lines) {
        if (line.id == lineId)
            line.note = trimmed(text);
    }
    return cart;
}

Cart Cart::addAdjust(const BillAdjust &adjust) const
{
    return insertAdjust(adjusts.size(), adjust);
}

Cart Cart::insertAdjust(qsizetype place, const BillAdjust &adjust) const
{
    Cart cart = *this;
    const qsizetype end = std::ranges::find_if(adjusts, isPoints) - adjusts.begin();
    // Points go to the very end and others before them at the latest: with an offer and then
    // points, place 2 becomes 1.
    cart.adjusts.insert(isPoints(adjust) ? adjusts.size() : std::min(place, end), adjust);
    cart.takenOff.removeAll(adjust.id.value_or(QString()));
    return cart;
}

Cart Cart::removeAdjustAt(qsizetype place) const
{
    Cart cart = *this;
    if (place < 0 || place >= adjusts.size())
        return cart;
    const BillAdjust adjust = cart.adjusts.takeAt(place);
    // Remembering the id keeps the rule off until insertAdjust clears it. An adjustment without an
    // id has no rule to remember.
    if (adjust.id && !isPoints(adjust))
        cart.takenOff << *adjust.id;
    return cart;
}

Cart Cart::withCustomer(std::optional<BillCustomer> changed) const
{
    Cart cart = *this;
    // The same id means that only details of the customer changed, so the points stay.
    if (!changed || !customer || changed->id != customer->id)
        cart.adjusts.removeIf(isPoints);
    cart.customer = std::move(changed);
    return cart;
}

Cart Cart::withType(OrderType changed) const
{
    Cart cart = *this;
    cart.type = changed;
    // Keeps the rule that only deliveries have a platform and only other types a tip. Prices
    // aren't touched here: withoutPlatform takes the markup out of them.
    if (changed == OrderType::Delivery)
        cart.tip.reset();
    else
        cart.platform.reset();
    return cart;
}

Cart Cart::withTip(std::optional<CartTip> changed) const
{
    Cart cart = *this;
    cart.tip = type == OrderType::Delivery ? std::nullopt : std::move(changed);
    return cart;
}

Cart Cart::withPlatform(std::optional<BillPlatform> changed) const
{
    Cart cart = withType(OrderType::Delivery);
    // Each price goes from the old platform to the new one, so changed may be moved away only
    // after this loop.
    for (BillLine &line : cart.lines)
        line.price = BillPlatform::reprice(line.price, platform, changed);
    cart.platform = std::move(changed);
    return cart;
}

const BillLine *Cart::line(const QString &lineId) const
{
    // The pointer leads into this cart's own list: it is good only while the cart lives and its
    // lines stay unchanged.
    const auto found = std::ranges::find(lines, lineId, &BillLine::id);
    return found == lines.end() ? nullptr : &*found;
}

double Cart::qtyOf(const QString &dishId) const
{
    double qty = 0;
    for (const BillLine &line : lines) {
        if (line.dishId == dishId)
            qty += line.qty;
    }
    return qty;
}

DishPrompt promptFor(const Dish &dish)
{
    const auto hasOptions = [](const VariantGroup &group) { return !group.options.isEmpty(); };
    // Options are asked for first, even if the dish also has a price to type or a unit; groups
    // without options don't count.
    if (std::ranges::any_of(dish.groups, hasOptions))
        return DishPrompt::Variants;
    if (dish.priceAtBilling)
        return DishPrompt::Price;
    return dish.unit ? DishPrompt::Weight : DishPrompt::None;
}

BillLine lineForDish(const Dish &dish, const Restaurant &restaurant, const LineChoice &choice)
{
    // The id stays empty until addPriced gives one.
    BillLine line{
        .id = {},
        .dishId = dish.id,
        .name = dish.name,
        .qty = round3(choice.qty),
        .price = choice.price.value_or(dish.price),
        .unit = dish.unit,
    };
    QStringList names;
    for (const VariantGroup &group : dish.groups) {   // the menu's order, whatever was ticked first
        for (const VariantOption &option : group.options) {
            if (!choice.optionIds.contains(option.id))
                continue;
            names << option.name;
            line.optionIds << option.id;
            // Options add to a typed price as well as to the menu's: 200 with options of 30 and 20
            // makes 250.
            line.price += option.price;
        }
    }
    if (!names.isEmpty())
        line.variant = names.join(QStringLiteral(", "));
    if (dish.tax && restaurant.taxEnabled()) {
        line.taxRate = dish.tax->rate;
        line.taxInclusive = dish.tax->inclusive;
    }
    return line;
}
