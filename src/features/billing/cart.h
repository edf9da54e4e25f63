#pragma once
// A bill while it is being put together. Each operation gives a new cart and leaves the old one as it was.
#include "features/billing/bill_models.h"
#include "features/menu/menu_models.h"

struct Cart {
    OrderType type = OrderType::Billing;
    QList<BillLine> lines = {};
    QList<BillAdjust> adjusts = {};          // points always last
    QStringList takenOff = {};               // by hand: the rules whose offers and charges stay off it
    std::optional<QString> note = {};
    std::optional<BillCustomer> customer = {};
    QString linePrefix = QStringLiteral("L");
    qint64 nextLineNo = 1;                   // line ids are the prefix and a number that is never used again
    std::optional<BillPlatform> platform = {};   // only of a delivery; its markup is in the lines' prices
    std::optional<CartTip> tip = {};         // never of a delivery

    static Cart fromBill(const Bill &bill);

    // At the menu's price, but for what was typed of it: an app's markup isn't on that. Joins a line that it is no different from.
    Cart add(BillLine line, qint64 typed = 0) const;
    Cart addPriced(BillLine line) const;     // at the price that it has
    Cart remove(const QString &lineId) const;
    Cart setQty(const QString &lineId, double qty) const;
    // As someone types it: what the kitchen has stays, and more of it becomes a line of its own that is still to be sent.
    Cart orderQty(const QString &lineId, double qty) const;
    Cart increment(const QString &lineId) const;
    Cart decrement(const QString &lineId) const;

    Cart cleared() const;                    // nothing is on it any more, but the kitchen may know its lines by their ids

    Cart setNote(const std::optional<QString> &text) const;
    Cart setLineNote(const QString &lineId, const QString &text) const;
    Cart addAdjust(const BillAdjust &adjust) const;
    Cart insertAdjust(qsizetype place, const BillAdjust &adjust) const;
    Cart removeAdjustAt(qsizetype place) const;   // it stays off until it is added again, or the next guest's bill begins

    Cart withType(OrderType changed) const;
    Cart withCustomer(std::optional<BillCustomer> changed) const;   // somebody else's points don't pay for it
    Cart withTip(std::optional<CartTip> changed) const;
    Cart withPlatform(std::optional<BillPlatform> changed) const;   // a delivery, priced for that app or for none
    Cart withoutPlatform() const { return platform ? withPlatform(std::nullopt) : *this; }   // at the menu's prices again

    const BillLine *line(const QString &lineId) const;
    double qtyOf(const QString &dishId) const;
    bool isEmpty() const { return lines.isEmpty(); }
    bool operator==(const Cart &) const = default;
};

enum class DishPrompt { None, Variants, Price, Weight };   // what must be asked before a dish is added
DishPrompt promptFor(const Dish &dish);

struct LineChoice {
    QStringList optionIds = {};
    std::optional<qint64> price = {};        // typed at billing
    double qty = 1;
};
BillLine lineForDish(const Dish &dish, const Restaurant &restaurant, const LineChoice &choice = {});
