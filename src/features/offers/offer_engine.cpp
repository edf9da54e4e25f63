/*
 * Turns the offers and automatic charges of a restaurant into adjustments for a cart. autoAdjusts
 * checks whether each offer is on and meant for this customer; applied then makes an adjustment
 * for the whole bill or has dealOff work out a sum from the dishes. withAuto puts the result in
 * place of the earlier automatic adjustments, known by the ids from autoRuleIds. Offers don't see
 * each other: each is worked out on the full lines and subtotal. Nothing is kept between calls.
 */
#include "features/offers/offer_engine.h"
#include "core/money/money.h"
#include <algorithm>
#include <array>

namespace {

constexpr qint64 mostUnits = 1'000'000'000;   // so that products of two counts stay in range

qint64 paise(double currencyUnits)
{
    return priceFor(currencyUnits, 100);
}

// Some units at one price.
struct Units {
    qint64 price, count;
};

// All whole units of these dishes, the dearest first.
std::vector<Units> unitsOf(const DishIds &dishes, const QList<BillLine> &lines)
{
    std::vector<Units> units;
    for (const BillLine &line : lines) {
        // The cast cuts off the fraction: 2.5 gives 2, while 0.8 gives 0 and is left out. comboOff
        // relies on no entry having a count of 0.
        const auto count = qint64(std::clamp(line.qty, 0.0, double(mostUnits)));
        if (count > 0 && dishes.contains(line.dishId))
            units.push_back({line.price, count});
    }
    std::ranges::sort(units, std::greater(), &Units::price);
    return units;
}

qint64 countOf(const std::vector<Units> &units)
{
    qint64 count = 0;
    for (const Units &some : units)
        count += some.count;
    return count;
}

DishIds without(DishIds dishes, const DishIds &others)
{
    std::erase_if(dishes, [&others](const QString &id) { return others.contains(id); });
    return dishes;
}

BillAdjust adjustOf(const auto &rule, AdjustSource source, bool percent, double value)
{
    return {.source = source, .percent = percent, .value = value, .name = rule.name, .id = rule.id.isEmpty() ? std::nullopt : std::optional(rule.id)};
}

BillAdjust adjustOf(const auto &rule, AdjustSource source)
{
    const bool percent = rule.amount == Amount::Percent;
    // A percentage stays as it was typed; a fixed amount goes from currency units to paise.
    return adjustOf(rule, source, percent, percent ? rule.value : double(paise(rule.value)));
}

// Other dishes are free, the cheapest of them. Those that also count as bought are either: each free one must leave enough.
qint64 getOthersOff(const Offer &offer, const QList<BillLine> &lines, qint64 buy, qint64 get)
{
    const DishIds onlyFree = without(offer.gets, offer.items), either = without(offer.gets, onlyFree);
    std::vector<std::pair<Units, bool>> candidates;      // and whether they would be bought otherwise
    for (const Units &units : unitsOf(onlyFree, lines))
        candidates.emplace_back(units, false);
    for (const Units &units : unitsOf(either, lines))
        candidates.emplace_back(units, true);
    // At the same price, dishes that are only free go first: taking them uses up no bought unit,
    // so more can be earned.
    std::ranges::sort(candidates, {}, [](const auto &candidate) { return std::pair(candidate.first.price, candidate.second); });

    qint64 bought = countOf(unitsOf(offer.items, lines)), free = 0, off = 0;
    for (const auto &[units, isBought] : candidates) {
        // Every started group of `get` free units needs `buy` bought ones, and a free unit from
        // `items` no longer counts as bought. With buy 2, get 1 and three units of such a dish,
        // one free leaves 2 and needs 2; two free would leave 1 and need 4.
        const auto isEarned = [&](qint64 more) { return (free + more + get - 1) / get * buy <= bought - (isBought ? more : 0); };
        qint64 taken = 0;
        // Finds the largest earned number by halving steps. That works because more free units
        // only raise the need and lower what is left. The steps from 2^30 down add up to more than
        // mostUnits, so every count can be reached.
        for (qint64 step = 1LL << 30; step > 0; step /= 2)
            taken += taken + step <= units.count && isEarned(taken + step) ? step : 0;
        off += priceFor(double(taken), units.price);
        free += taken;
        bought -= isBought ? taken : 0;
    }
    return off;
}

qint64 dealOff(const Offer &offer, const QList<BillLine> &lines)
{
    switch (offer.type) {
    // Gives 0, by which withEarnedDeals leaves a discount on the whole bill alone; applied handles
    // that type itself.
    case OfferType::BillDiscount: break;
    case OfferType::ItemDiscount: return itemDiscountOff(offer, lines);
    case OfferType::BuyXGetY: return buyGetOff(offer, lines);
    case OfferType::ComboPrice: return comboOff(offer, lines);
    case OfferType::FreeItem: return freeItemOff(offer, lines);
    }
    return 0;
}

std::optional<BillAdjust> applied(const Offer &offer, const QList<BillLine> &lines, qint64 subtotal)
{
    if (offer.minBill > 0 && subtotal < paise(offer.minBill))
        return std::nullopt;
    if (offer.type == OfferType::BillDiscount)
        return offer.value > 0 ? std::optional(adjustOf(offer, AdjustSource::Offer)) : std::nullopt;
    // What a deal takes off is passed on as a fixed sum, even if its rule is a percentage.
    const qint64 off = dealOff(offer, lines);
    return off > 0 ? std::optional(adjustOf(offer, AdjustSource::Offer, false, double(off))) : std::nullopt;
}

}

QList<BillAdjust> autoAdjusts(const OfferBook &book, const std::optional<OfferCustomer> &customer, const QList<BillLine> &lines, QDate today,
                              OrderType type)
{
    if (lines.isEmpty())
        return {};
    qint64 subtotal = 0;
    for (const BillLine &line : lines)
        subtotal += line.amount();

    QList<BillAdjust> adjusts;
    for (const Offer &offer : book.offers) {
        const bool isOn = offer.active && offer.orderTypes.contains(type) && offer.days.contains(today.dayOfWeek());
        const auto adjust = isOn && inAudience(offer, customer, today) ? applied(offer, lines, subtotal) : std::nullopt;
        if (adjust)
            adjusts.append(*adjust);
    }
    for (const Adjustment &charge : book.charges) {
        if (charge.active && charge.automatic && charge.orderTypes.contains(type))
            adjusts.append(chargeAdjust(charge));
    }
    return adjusts;
}

QList<BillAdjust> withEarnedDeals(QList<BillAdjust> adjusts, const OfferBook &book, const Bill &sold, const QList<BillLine> &lines)
{
    for (BillAdjust &adjust : adjusts) {
        const auto offer = std::ranges::find_if(book.offers, [&adjust](const Offer &other) { return !other.id.isEmpty() && other.id == adjust.id; });
        const auto given = std::ranges::find(sold.adjusts, adjust.id, &BillAdjust::id);
        const qint64 earned = adjust.percent || offer == book.offers.end() || given == sold.adjusts.end() ? 0 : dealOff(*offer, sold.lines);
        // Starts from what the sold bill gave, not from the current value, so repeated edits don't
        // add up. If 150 was given, and the rule now makes 200 of the sold lines and 100 of those
        // left, 75 remain. Added dishes can't lift it above the 150.
        if (earned > 0)                      // else it was another offer then, or one for the whole bill
            adjust.value = std::min(given->value, double(shareOf(qint64(given->value), double(dealOff(*offer, lines)), double(earned))));
    }
    return adjusts;
}

RuleIds autoRuleIds(const OfferBook &book)
{
    // Paused offers and charges are in it too, so that withAuto takes away what they added before.
    RuleIds ids;
    for (const Offer &offer : book.offers)
        ids.insert(offer.id);
    for (const Adjustment &charge : book.charges) {
        if (charge.automatic)
            ids.insert(charge.id);
    }
    ids.erase(QString());
    return ids;
}

QList<BillAdjust> withAuto(const QList<BillAdjust> &adjusts, const QList<BillAdjust> &autos, const RuleIds &automatic, const RuleIds &dismissed)
{
    QList<BillAdjust> result, points;   // points stay last: they pay for what the others leave
    for (const BillAdjust &adjust : adjusts) {
        // An automatic one is dropped here and comes back only through `autos`, so one that no
        // longer applies disappears.
        if (!adjust.id || !automatic.contains(*adjust.id))
            (adjust.source == AdjustSource::Points ? points : result).append(adjust);
    }
    for (const BillAdjust &adjust : autos) {
        if (!adjust.id || !dismissed.contains(*adjust.id))
            result.append(adjust);
    }
    return result + points;
}

BillAdjust chargeAdjust(const Adjustment &preset, bool discount)
{
    return adjustOf(preset, discount ? AdjustSource::Discount : AdjustSource::Charge);
}

// Without a customer, only offers for everyone apply.
bool inAudience(const Offer &offer, const std::optional<OfferCustomer> &customer, QDate today)
{
    switch (offer.audience) {
    case Audience::Everyone: return true;
    case Audience::Birthday: return customer && customer->birthday && inBirthdayWeek(*customer->birthday, today);
    case Audience::Visits: return customer && customer->visits >= offer.minVisits;
    case Audience::Wallet: return customer && customer->advance > 0;
    }
    return false;
}

bool inBirthdayWeek(const DayOfYear &birthday, QDate today)
{
    // On 30 December, a birthday on 2 January is almost a year back in the current year, but 3
    // days ahead in the next.
    return std::ranges::any_of(std::array{-1, 0, 1}, [&](int years) {   // the week may lie across the new year
        return std::abs(today.daysTo(birthday.in(today.year() + years))) <= 3;
    });
}

qint64 itemDiscountOff(const Offer &offer, const QList<BillLine> &lines)
{
    qint64 off = 0;
    for (const BillLine &line : lines) {
        if (!offer.items.empty() && !offer.items.contains(line.dishId))
            continue;
        const qint64 amount = line.amount();
        // No line goes below zero: where 60 would come off a line of 50, only 50 does. A fixed
        // amount is per unit and counts fractions of one here.
        off += std::min(amount, offer.amount == Amount::Percent ? percentOf(amount, offer.value) : priceFor(line.qty, paise(offer.value)));
    }
    return off;
}

qint64 buyGetOff(const Offer &offer, const QList<BillLine> &lines)
{
    if (offer.items.empty() || offer.buyQty < 1 || offer.getQty < 1)
        return 0;
    const qint64 buy = std::min(offer.buyQty, mostUnits), get = std::min(offer.getQty, mostUnits);

    if (!offer.gets.empty() && offer.gets != offer.items)
        return getOthersOff(offer, lines, buy, get);

    // The same dishes: from the dearest down, in each full group of bought and free units the last ones are free.
    const std::vector<Units> bought = unitsOf(offer.items, lines);
    // Units beyond the last full group are the cheapest and earn nothing. freeAmong counts the
    // free ones among the first so many, so its rise across a price is what is free at it. With
    // buy 2, get 1, one unit at 300 and four at 200, 3 are grouped: freeAmong goes from 0 to 1
    // within the second price, and 200 comes off.
    const qint64 group = buy + get, grouped = countOf(bought) / group * group;
    const auto freeAmong = [&](qint64 first) { return first / group * get + std::max(0LL, first % group - buy); };
    qint64 off = 0, before = 0;
    for (const Units &units : bought) {
        const qint64 after = std::min(before + units.count, grouped);
        off += priceFor(double(freeAmong(after) - freeAmong(before)), units.price);
        before = after;
    }
    return off;
}

qint64 comboOff(const Offer &offer, const QList<BillLine> &lines)
{
    if (offer.items.size() < 2 || !(offer.value > 0))
        return 0;
    std::vector<std::vector<Units>> dishes;   // of each dish the cheapest first, so that the dearest is taken off the end
    for (const QString &dish : offer.items) {
        dishes.push_back(unitsOf({dish}, lines));
        std::ranges::reverse(dishes.back());
    }
    const qint64 price = paise(offer.value);
    qint64 off = 0;
    // Each round takes the dearest units left of every dish and uses up at least one entry, so the
    // loop ends. At a combo price of 250, with two of one dish at 200 and another at 150 and at
    // 100, the rounds save 350 - 250 = 100 and 300 - 250 = 50.
    while (std::ranges::none_of(dishes, &std::vector<Units>::empty)) {
        qint64 separately = 0, combos = mostUnits;
        for (const auto &units : dishes) {
            separately += units.back().price;
            combos = std::min(combos, units.back().count);
        }
        // Dishes that cost less than the combo take off nothing, rather than adding to the bill.
        off += priceFor(double(combos), std::max(0LL, separately - price));
        for (auto &units : dishes) {
            if ((units.back().count -= combos) == 0)
                units.pop_back();
        }
    }
    return off;
}

qint64 freeItemOff(const Offer &offer, const QList<BillLine> &lines)
{
    const std::vector<Units> units = unitsOf(offer.items, lines);
    // One unit is free, the cheapest, as the list runs from the dearest down.
    return units.empty() ? 0 : units.back().price;
}
