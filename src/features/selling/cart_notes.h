#pragma once
// What a cashier should know while a cart is put together: that something runs out, that the customer owes.
#include "features/billing/cart.h"
#include "features/data/customer.h"
#include "features/data/inventory_item.h"
#include "features/inventory/stock_usage.h"

struct CartNote {
    QString text;
    bool warn = false;
    bool operator==(const CartNote &) const = default;
};

// By line id, on lines that the kitchen doesn't have. `billed`: those that this bill has already, and has taken from the stock.
QHash<QString, CartNote> stockNotes(const QList<BillLine> &lines, const Menu &menu, const ById<InventoryItem> &items, const QList<BillLine> &billed = {});
bool isOutOfStock(const BillLine &line, const Menu &menu);     // its dish is switched off
QString outOfStockText(const QList<BillLine> &lines, const Menu &menu);   // "Out of stock: Tea, Samosa"; empty: nothing is

// "Owes ₹120 · 40 points". Nothing when there is nothing to say.
std::optional<CartNote> customerNote(const Cart &cart, const std::optional<Customer> &record, qint64 points, const QString &symbol);

QString dishPriceLabel(const Dish &dish, const QString &symbol);   // "₹120", "₹80 – 150", "₹450/kg"
