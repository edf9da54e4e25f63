import QtQuick
import Tillora.Touch

// What one option of a dish takes from the stock. The form has each change at once.
Sheet {
    id: sheet
    required property DishForm dish
    signal answered(var result)              // never: there is nothing to answer
    title: `Extra stock for ${dish.stockOption || "this option"}`
    subtitle: "Used on top of the dish's own stock when this option is chosen."
    confirmLabel: "Done"
    onConfirmed: accept()
    StockLinksEditor {
        links: sheet.dish.optionStock
        each: "per order"
    }
}
