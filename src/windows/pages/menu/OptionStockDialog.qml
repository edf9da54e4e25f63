import QtQuick
import Tillora.Kit
import Tillora.Windows

// What one option of a dish takes from the stock. The form has each change at once.
Dialog {
    id: dialog
    required property DishForm dish
    maximumWidth: 480
    title: `Extra stock for ${dish.stockOption || "this option"}`
    confirmLabel: "Done"
    cancelLabel: ""
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside
    onConfirmed: close()
    onClosed: destroy()
    Component.onCompleted: open()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: "Used on top of the dish's own stock when this option is chosen."
            color: WinPalette.textSecondary
        }
        WinStockLinksEditor {
            links: dialog.dish.optionStock
            each: "per order"
        }
    }
}
