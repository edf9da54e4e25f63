pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What is ordered, or what came and what it cost.
SettingsForm {
    id: page
    required property string restaurantId
    required property bool isBill
    property string purchaseKey              // empty: a new one
    property bool fillsLow: false
    property string shortOf                  // a purchase: what didn't come with it is ordered again
    property string supplierId
    form: PurchaseForm {
        id: purchase
        restaurantId: page.restaurantId
        isBill: page.isBill
        purchaseKey: page.purchaseKey
        fillsLow: page.fillsLow
        shortOf: page.shortOf
        supplierId: page.supplierId
    }
    title: purchase.title
    saveLabel: purchase.saveLabel
    function pickSupplier(): void {
        const known = Array.from(purchase.suppliers)
        if (known.length === 0)
            return purchase.addSupplier()
        Routes.ask("PickDialog", {title: "Supplier", items: [...known, {value: "", text: "+ New supplier"}], selected: purchase.draft.supplierId || undefined},
                   index => index < known.length ? purchase.set("supplierId", known[index].value) : purchase.addSupplier())
    }
    function pickPayment(): void {
        const ways = [{value: "", text: "Pay later (on the supplier's account)"}, ...Array.from(purchase.accounts).map(account => ({value: account.value, text: `Paid now from ${account.text}`}))]
        Routes.ask("PickDialog", {title: "Payment", items: ways, selected: purchase.draft.payment}, index => purchase.set("payment", ways[index].value))
    }
    SettingsCard {
        Box {
            ValueRow { text: "Supplier"; value: purchase.supplier || "Choose"; prompts: purchase.supplier === ""; detail: purchase.owed; onClicked: page.pickSupplier() }
            ValueRow { visible: !page.isBill; text: "Deliver by"; value: purchase.expected; onClicked: purchase.pickDay() }
        }
    }
    SettingsCard {
        title: "Items"
        help: purchase.hint
        Box {
            visible: lines.count > 0
            Repeater {
                id: lines
                model: purchase.lines
                PurchaseLine {
                    id: line
                    required property string itemId
                    symbol: purchase.symbol
                    onCounted: text => purchase.setQuantity(line.itemId, text)
                    onPriced: text => purchase.setPrice(line.itemId, text)
                    onRemoved: purchase.removeLine(line.itemId)
                }
            }
        }
        Box { visible: purchase.isShort; SwitchRow { field: "keepsRest"; text: "Keep the rest on order"; help: purchase.restHelp } }
        Row {
            id: adds
            readonly property real each: purchase.lowCount > 0 ? (width - 8) / 2 : width
            width: parent.width
            spacing: Space.small
            ActionTile { width: adds.each; icon.name: Icons.add; text: "Add item"; onClicked: purchase.addItem() }
            ActionTile { width: adds.each; visible: purchase.lowCount > 0; text: `Add ${purchase.lowCount} low-stock`; onClicked: purchase.addLow() }
        }
        Item {
            width: parent.width
            height: 32
            visible: purchase.total !== ""
            Label { height: parent.height; text: purchase.totalLabel; font: Type.strong }
            Label { anchors.right: parent.right; height: parent.height; text: purchase.total; font: Type.sheet }
        }
    }
    SettingsCard {
        title: "Bill"
        visible: page.isBill
        Flow {
            id: facts
            readonly property real each: width < 480 ? width : (width - spacing) / 2       // their names take one line
            width: parent.width
            spacing: Space.medium
            FormText { width: facts.each; field: "billNo"; label: "Supplier bill number"; optional: true; placeholderText: "FF/1043" }
            AmountText { width: facts.each; field: "amount"; label: "Bill amount"; optional: true; prefix: purchase.symbol; placeholderText: purchase.linesAmount }
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "Leave empty to use the items total (with tax, if any, type the bill's total)." }
        AmountText { field: "tax"; label: "GST in this bill"; optional: true; prefix: purchase.symbol; help: "For your input tax credit. It is part of the amount above, not added to it." }
        Box { ValueRow { text: "Payment"; value: purchase.payment; onClicked: page.pickPayment() } }
        AmountText {
            visible: purchase.paysNow
            field: "paidNow"
            label: "Paid now"
            prefix: purchase.symbol
            placeholderText: purchase.billAmount
            help: `Leave empty if it was paid in full. The rest stays on ${purchase.supplier}'s account.`
        }
    }
    SettingsCard {
        title: "Note"
        FormText { field: "note"; label: "Note"; optional: true; lines: 2; placeholderText: page.isBill ? "" : "Deliver by 9 am" }
    }
}
