pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What went to the kitchen at once, or waits to be sent.
Rectangle {
    id: card
    required property var batch              // see BatchRow
    required property TableController order
    readonly property bool waits: batch.waits ?? false
    readonly property bool notPrinted: batch.notPrinted ?? false
    signal stageWanted(OrderLine row)
    width: parent?.width ?? 0
    implicitHeight: all.height
    radius: 8
    color: waits ? WinPalette.infoFill : WinPalette.subtle
    border.color: WinPalette.stroke
    Column {
        id: all
        width: parent.width
        bottomPadding: 6
        Item {
            width: parent.width
            height: 54
            Icon {
                x: Space.small
                y: 12
                name: card.batch.icon
                color: card.waits ? WinPalette.infoInk : WinPalette.accentText
            }
            Row {
                id: title
                x: 32
                y: 10
                spacing: Space.small
                Label {
                    text: card.batch.title
                    font: Type.strong
                    color: card.waits ? WinPalette.infoInk : WinPalette.text
                }
                WinBadge {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: card.notPrinted
                    text: "Not printed"
                    tone: Tint.Warning
                }
            }
            Caption {
                anchors { left: title.left; top: title.bottom; right: reprint.visible ? reprint.left : amount.left; rightMargin: Space.small }
                text: card.batch.detail
            }
            Button {
                id: reprint
                anchors { right: amount.left; rightMargin: Space.medium }
                y: 12
                height: 28
                visible: card.notPrinted && card.order.canBill
                text: "Reprint"
                Accessible.name: `Reprint ${card.batch.number}`
                onClicked: card.order.reprint(card.batch.batchId)
            }
            WinAmount {
                id: amount
                anchors { right: parent.right; rightMargin: Space.small }
                y: 10
                text: card.batch.amount
            }
        }
        Repeater {
            model: card.batch.lines.length       // so that a line stays where the focus is while its stage changes
            OrderLine {
                id: row
                required property int index
                line: card.batch.lines[index] ?? {quantity: "", name: "", amount: ""}
                onClicked: card.stageWanted(row)
            }
        }
        WinIconLabel {
            x: Space.small
            width: Math.min(implicitWidth, parent.width - 2 * x)
            height: visible ? 32 : 0
            visible: label !== ""
            icon: Icons.note
            label: card.batch.note
            color: WinPalette.accentText
        }
        Item {
            width: parent.width
            height: 44
            visible: card.order.canBill && (card.waits || (card.batch.canServe ?? false))
            Row {
                x: Space.small
                y: 6
                spacing: 6
                enabled: !(card.batch.busy ?? false)
                Button { visible: card.waits; main: true; text: "Send to kitchen"; onClicked: card.order.sendSaved(card.batch.batchId) }
                Button { visible: card.waits; text: "Add to bill"; onClicked: card.order.billSaved(card.batch.batchId) }
                Button { visible: card.batch.canServe ?? false; icon.name: Icons.served; text: "Mark served"; onClicked: card.order.markServed(card.batch.batchId) }
            }
            Button {
                anchors { right: parent.right; rightMargin: -4 }
                y: 6
                visible: card.waits
                enabled: !(card.batch.busy ?? false)
                quiet: true
                danger: true
                text: "Discard"
                onClicked: card.order.discardSaved(card.batch.batchId)
            }
        }
    }
}
