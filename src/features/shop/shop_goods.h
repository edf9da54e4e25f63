#pragma once
// Products of the shop and how many of each: what a cart holds, and what an order has brought.
#include "core/json/json.h"

struct ShopItem {
    QString productId;
    qint64 quantity = 0;

    bool operator==(const ShopItem &) const = default;
};

// In the order in which they were added; each product once.
struct ShopGoods {
    static constexpr qint64 most = 100'000;              // of one product: what they cost stays a number
    QList<ShopItem> items = {};

    static ShopGoods fromJson(const JsonArray &list);    // without what isn't understood or is less than one
    JsonArray toJson() const;

    qint64 of(const QString &productId) const;           // 0 for what isn't among them
    qint64 count() const;
    bool isEmpty() const { return items.isEmpty(); }
    void set(const QString &productId, qint64 quantity); // 0 or less takes it out
    bool operator==(const ShopGoods &) const = default;
};
