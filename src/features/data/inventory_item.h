#pragma once
// Something the restaurant keeps in stock: an ingredient, or what the kitchen prepares from others.
#include "features/menu/stock_link.h"
#include <QDate>

struct InventoryItem {
    QString id, name = {}, unit = QStringLiteral("pcs");
    double qty = 0;                          // may fall below 0
    qint64 cost = 0;                         // of one unit
    double lowAt = 0;                        // from here on down it should be bought; 0: never
    std::optional<QDate> expiry = {};
    std::optional<QString> supplierId = {};  // the usual one
    std::optional<QString> image = {};
    QList<StockLink> recipe = {};            // what one unit is made of
    bool deleted = false;                    // kept, so that its history and the dishes that use it can name it

    static InventoryItem fromData(const QString &id, const JsonObject &data, bool deleted = false, double qty = 0);
    static InventoryItem fromRow(const QString &id, const JsonObject &row);
    JsonObject toData() const;               // what a person entered: without quantity and deleted
    JsonObject toRow() const;

    std::optional<qint64> daysToExpiry(QDate today) const;
    bool expiringSoon(QDate today) const;    // or expired
    bool isLow() const { return lowAt > 0 && qty <= lowAt; }
    double suggestedBuy() const;             // up to twice the low level
    qint64 value() const;
    bool operator==(const InventoryItem &) const = default;
};

InventoryItem withChanges(InventoryItem stored, const InventoryItem &before, const InventoryItem &after);   // of what people enter
