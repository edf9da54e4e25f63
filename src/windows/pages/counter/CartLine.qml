import QtQuick
import Tillora.Kit
import Tillora.Windows

// One line of the bill, with how many there are.
Item {
    id: row
    required property CartPane cart
    required property int index
    required property string lineId
    required property string name
    required property string foodMark
    required property string amount
    required property string price
    required property string quantity
    required property bool isLast
    required property string kot
    required property string note
    required property string heading
    required property string stock
    required property bool stockIsShort
    implicitHeight: all.height + 1
    visible: index >= 0                  // one that is gone waits to be used again

    Column {
        id: all
        x: Space.large
        width: parent.width - 2 * Space.large
        WinIconLabel {
            height: visible ? 28 : 0
            visible: row.heading !== ""
            icon: row.kot === "" ? Icons.add : Icons.kitchen
            iconSize: 12
            label: row.heading
            font: Type.group
            color: WinPalette.textSecondary
        }
        Item { width: 1; height: Space.small }
        Item {
            width: parent.width
            height: name.height
            WinFoodMark {
                y: 3
                type: row.foodMark
            }
            Label {
                id: name
                x: 24
                width: parent.width - x - amount.width - Space.medium
                text: row.name
                font: Type.strong
                wrapMode: Text.Wrap
                maximumLineCount: 2
            }
            Label {
                id: amount
                anchors.right: parent.right
                text: row.amount
                font: Type.strong
            }
        }
        Item {
            x: 24
            width: parent.width - 24
            height: Math.max(details.y + details.height, stepper.y + stepper.height)
            Flow {
                id: details
                y: stepper.y + 4
                width: parent.width - stepper.width - Space.tiny
                spacing: Space.small
                Caption {
                    height: 22
                    text: `${row.price} × ${row.quantity}`
                }
                WinBadge {
                    visible: text !== ""
                    text: row.kot
                    tone: Tint.Success
                }
                NoteButton {
                    width: Math.min(implicitWidth, details.width)
                    note: row.note
                    onClicked: row.cart.editLineNote(row.lineId)
                }
            }
            QuantityStepper {
                id: stepper
                anchors.right: parent.right
                y: 2
                quantity: row.quantity
                isLast: row.isLast
                onLess: row.cart.takeOne(row.lineId)
                onMore: row.cart.addOne(row.lineId)
                onEdited: row.cart.editQuantity(row.lineId)
            }
        }
        WinIconLabel {
            x: 24
            width: Math.min(implicitWidth, parent.width - 24)
            visible: row.stock !== ""
            icon: Icons.warning
            iconSize: 12
            label: row.stock
            font: Type.caption
            color: row.stockIsShort ? WinPalette.dangerInk : WinPalette.warningInk
        }
        Item { width: 1; height: 6 }
    }
    Divider {
        anchors { left: all.left; right: all.right; bottom: parent.bottom }
    }
}
