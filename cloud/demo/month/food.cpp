/*
 * Makes up what a party orders and how it pays. order() sends a Waiter through the menu's
 * categories, and he fills a Cart whose lines become the bill. Quantities follow the number of
 * guests and the hour, and all draws come from month.chance, so the order of the calls shapes the
 * result. payment() divides a finished total, and its parts add up to that total again.
 */
#include "cloud/demo/month/month.h"
#include "features/billing/cart.h"

namespace cloud {

namespace {

class Waiter {
public:
    explicit Waiter(Month &month) : m_month(month) {}

    // Some dish of a category, in the size that it mostly goes in.
    void take(const char *categoryId, int quantity)
    {
        // The callers pass quantities that were drawn and may be 0, and rely on this to skip them.
        if (quantity < 1)
            return;
        const QList<Dish> &dishes = m_month.dishesIn(categoryId);
        // The smaller of two draws leans to the front: of four dishes, the first is taken 7 times
        // in 16 and the last once. The category must not be empty.
        const Dish &dish = dishes[std::min(m_month.chance.below(int(dishes.size())), m_month.chance.below(int(dishes.size())))];   // the first ones sell best
        LineChoice choice{.qty = double(quantity)};
        // One option for each group, the last one in 70 of 100 cases, otherwise the first. A group
        // needs at least one option.
        for (const VariantGroup &group : dish.groups)
            choice.optionIds << (m_month.chance.inHundred(70) ? group.options.last() : group.options.first()).id;
        m_cart = m_cart.add(lineForDish(dish, m_month.owner.restaurant, choice));
    }
    const QList<BillLine> &lines() const { return m_cart.lines; }

private:
    Month &m_month;
    Cart m_cart;
};

}

QList<BillLine> order(Month &month, int guests, int hour)
{
    Waiter waiter(month);
    const bool isMealtime = (hour >= 12 && hour < 16) || hour >= 19;
    if (!isMealtime) {
        waiter.take("SOUTH", month.chance.between(0, guests));
        waiter.take("STARTERS", month.chance.inHundred(25));
        // One drink for each guest, so an order between meals isn't empty. At mealtimes the breads
        // see to that. correct() counts on it when it takes the last line.
        waiter.take("DRINKS", guests);
        return waiter.lines();
    }
    waiter.take("STARTERS", month.chance.between(0, guests) / 2);
    waiter.take("TANDOOR", month.chance.between(0, guests) / 2);
    // One curry for two guests, rounded up, so three get two. Each is taken by itself, so that the
    // dishes can differ.
    for (int pot = 0; pot < (guests + 1) / 2; ++pot)
        waiter.take("CURRIES", 1);
    waiter.take("BREADS", month.chance.between(guests, 2 * guests));
    // A single guest would get 0 from the halving, so he has one added.
    waiter.take("RICE", month.chance.between(0, guests) / 2 + (guests == 1));
    waiter.take("SWEETS", month.chance.inHundred(25) ? guests : 0);
    waiter.take("DRINKS", month.chance.between(0, guests));
    return waiter.lines();
}

Payments payment(Month &month, qint64 total)
{
    const int kind = month.chance.below(100);
    if (kind < 54)
        return {{"UPIGPA", total}};
    if (kind < 80)
        return {{"cash", total}};
    // Bills under 200 rupees aren't split; they go on a card instead.
    if (kind < 94 || total < 20000)
        return {{kind % 2 ? "dcard" : "ccard", total}};
    // Cut to whole hundreds, at most half: of 750 rupees, 300 is cash and 450 comes by phone. From
    // 200 rupees on, neither part is 0.
    const qint64 inCash = total / 20000 * 10000;          // half in notes, the rest by phone
    return {{"cash", inCash}, {"UPIGPA", total - inCash}};
}

BillCustomer asOnBill(const Customer &customer)
{
    return {.id = customer.id, .name = customer.name, .phone = customer.phone, .address = customer.address};
}

}
