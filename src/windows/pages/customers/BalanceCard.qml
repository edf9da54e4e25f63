pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What a customer owes or has paid in advance, and what can be done about it.
Panel {
    id: card
    required property CustomerController customer
    readonly property var balance: customer.balance
    readonly property bool limited: (balance.limit ?? "") !== ""
    tone: balance.sign > 0 ? Tint.Danger : balance.sign < 0 ? Tint.Success : Tint.Neutral
    margin: Space.large
    gap: Space.large
    Item {
        width: parent.width
        height: 36
        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: card.balance.title ?? ""
            font: Type.strong
            color: card.ink
        }
        Label {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            text: card.balance.amount ?? ""
            font: Type.figure
            color: card.balance.sign > 0 ? card.ink : WinPalette.text
        }
    }
    Caption {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: card.balance.hint ?? ""
        color: card.ink
    }
    Column {
        width: parent.width
        visible: card.limited
        topPadding: Space.small
        spacing: Space.small
        WinMeter {
            width: parent.width
            fraction: card.balance.used ?? 0
            ink: card.balance.over ? WinPalette.danger : card.ink
        }
        Item {
            width: parent.width
            height: left.height
            Label {
                id: left
                text: card.balance.left ?? ""
                font: Type.captionStrong
                color: card.balance.over ? WinPalette.dangerInk : card.ink
            }
            Label {
                anchors.right: parent.right
                text: card.balance.limit ?? ""
                font: Type.caption
                color: card.ink
            }
        }
    }
    Flow {
        width: parent.width
        visible: doings.count > 0
        topPadding: Space.medium
        spacing: Space.small
        Repeater {
            id: doings
            model: card.customer.actions
            Button {
                required property var modelData
                main: modelData.value === 0          // money that comes in
                text: modelData.text
                onClicked: card.customer.act(modelData.value)
            }
        }
    }
}
