#pragma once
#include "core/json/json.h"
#include <QList>

struct StockLink {                       // what one sold unit takes from the stock
    QString itemId;
    double qty = 0;

    static QList<StockLink> listFrom(const Json *value);
    JsonArray toJson() const;
    bool operator==(const StockLink &) const = default;
};
