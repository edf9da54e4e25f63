#pragma once
// What a scanned or typed code puts on a bill.
#include "features/hardware/scale_label.h"
#include "features/menu/menu_models.h"
#include <variant>

struct DishCode {                            // a barcode of the dish
    Dish dish;
};
struct ScaleCode {                           // a label of a scale that names the dish
    Dish dish;
    std::optional<double> qty = {};          // one of them
    std::optional<qint64> price = {};        // of all that is in the bag
};
struct UnknownCode {
    QString code;
    std::optional<ScaleLabel> label = {};    // that names a dish which isn't there
};
using CodeMatch = std::variant<DishCode, ScaleCode, UnknownCode>;

// A barcode comes before a label. Without a format there are no labels.
CodeMatch matchCode(const Menu &menu, const QString &code, const std::optional<ScaleLabelFormat> &format);
