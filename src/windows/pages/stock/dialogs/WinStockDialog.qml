import QtQuick
import Tillora.Pages
import Tillora.Windows

// Stock that came, went to waste or was counted. What follows from the number shows before it is saved.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string itemId
    required property int action             // StockForm.Action
    form: StockForm {
        id: stock
        restaurantId: dialog.restaurantId
        itemId: dialog.itemId
        action: dialog.action
    }
    readonly property bool spoils: !stock.adds && !stock.counts
    maximumWidth: 520
    title: stock.title
    danger: spoils
    confirmLabel: stock.saving ? "Saving…" : stock.saveLabel
    onAboutToShow: quantity.selectAll()      // another one is typed anew

    WinSegmented {
        width: parent.width
        expand: true
        segments: stock.actions
        selected: stock.draft.action
        onChanged: action => stock.set("action", action)
    }
    Label {
        width: parent.width
        height: 40                           // of two lines: what stands below stays in its place
        verticalAlignment: Text.AlignTop
        wrapMode: Text.Wrap
        color: WinPalette.textSecondary
        text: stock.help
    }
    FieldPair {
        WinAmountField {
            id: quantity
            field: "quantity"
            label: stock.counts ? "Counted quantity" : "Quantity"
            decimals: 3
            placeholderText: "0"
            suffix: stock.unit
            autofocus: true
        }
        WinAmountField { field: "cost"; visible: stock.adds; label: `Cost per ${stock.unit}`; optional: true; prefix: stock.symbol }
    }
    WinChips {
        visible: stock.adds
        options: stock.quick
        selected: stock.draft.quantity
        onChanged: quantity => stock.set("quantity", quantity)
    }
    WinLabeled {
        visible: dialog.spoils
        label: "Reason"
        WinChips { field: "reason"; options: stock.reasons }
    }
    WinField { field: "note"; label: "Note"; optional: true; placeholderText: stock.adds ? "e.g. Bill 4521" : "" }
    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: stock.remark }
    Panel {
        WinKeyValue {
            bold: true
            label: stock.counts ? "Difference" : "New stock"
            value: stock.preview || "–"
        }
    }
}
