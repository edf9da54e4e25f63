pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A purchase order, a supplier's bill, or an order that has come. It has a page of its own: its lines need the width.
WinFormFrame {
    id: page
    required property string restaurantId
    required property bool isBill
    property string purchaseKey          // empty: a new one
    property bool fillsLow: false
    form: PurchaseForm {
        id: purchase
        restaurantId: page.restaurantId
        isBill: page.isBill
        purchaseKey: page.purchaseKey
        fillsLow: page.fillsLow
        isBrief: true
    }
    wide: true
    onFinished: (T.StackView.view as PageStack).leave()
    title: purchase.title
    subtitle: purchase.subtitle
    saveLabel: purchase.saveLabel
    atFoot: Label { anchors.fill: parent; text: purchase.paying }

    WinLabeled {
        label: "Supplier"
        visible: purchase.suppliers.length === 0
        Button { icon.name: Icons.add; text: "Add supplier"; onClicked: purchase.addSupplier() }
    }
    Item {
        width: parent.width
        height: supplier.height
        visible: purchase.suppliers.length > 0
        WinSelect {
            id: supplier
            width: parent.width - another.width - Space.tiny
            field: "supplierId"
            label: "Supplier"
            placeholderText: "Choose"
            autofocus: page.purchaseKey === ""
            options: Array.from(purchase.suppliers).map(known => ({value: known.value, text: known.phone === "" ? known.text : `${known.text} · ${known.phone}`}))
        }
        IconButton { id: another; anchors { right: parent.right; bottom: parent.bottom } icon.name: Icons.add; text: "Add supplier"; onClicked: purchase.addSupplier() }
    }
    WinFormSection {
        title: "Items"
        subtitle: purchase.hint
        trailing: [
            Button { visible: purchase.lowCount > 0; text: `Add ${purchase.lowCount} low-stock`; onClicked: purchase.addLow() },
            Item { width: Space.small; height: 1 },
            Button { icon.name: Icons.add; text: "Add item"; onClicked: purchase.addItem() }
        ]
        CardSurface {
            width: parent.width
            implicitHeight: lines.height + 2
            visible: rows.count > 0
            Column {
                id: lines
                x: 1
                y: 1
                width: parent.width - 2
                Repeater {
                    id: rows
                    model: purchase.lines
                    PurchaseLineRow {
                        id: line
                        required property string itemId
                        required property int index
                        Component.onCompleted: if (index === 0 && page.purchaseKey !== "") startsHere()    // at what has come
                        readonly property Connections adding: Connections {
                            target: purchase
                            function onAdded(itemId: string): void { if (itemId === line.itemId) line.begin() }
                        }
                        symbol: purchase.symbol
                        onCounted: text => purchase.setQuantity(line.itemId, text)
                        onPriced: text => purchase.setPrice(line.itemId, text)
                        onRemoved: purchase.removeLine(line.itemId)
                    }
                }
                Item {
                    width: parent.width
                    height: 48
                    visible: purchase.total !== ""
                    Label { x: Space.medium; anchors.verticalCenter: parent.verticalCenter; text: purchase.totalLabel; font: Type.strong }
                    Label { anchors { right: parent.right; rightMargin: 36; verticalCenter: parent.verticalCenter } text: purchase.total; font: Type.title }
                }
            }
        }
    }
    WinFormSection {
        title: "Bill"
        visible: page.isBill
        FieldPair {
            WinField { field: "billNo"; label: "Supplier bill number"; optional: true; placeholderText: "FF/1043" }
            WinAmountField {
                field: "amount"
                label: "Bill amount"
                optional: true
                prefix: purchase.symbol
                placeholderText: purchase.linesAmount
                help: "Leave empty to use the items total (with tax, if any, type the bill's total)."
            }
        }
        WinSelect {
            field: "payment"
            label: "Paid from"
            placeholderText: "Choose"
            options: [{value: "", text: "Not paid yet (pay later)"}, ...Array.from(purchase.accounts)]
        }
    }
    WinFormSection {
        title: "Note"
        WinTextBox { field: "note"; label: "Note"; optional: true; minLines: 2; maxLines: 4; placeholderText: page.isBill ? "" : "Deliver by 9 am" }
    }
}
