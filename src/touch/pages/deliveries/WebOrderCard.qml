import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// An order from the website. While nobody has answered it, its guest looks on.
Rectangle {
    id: order
    required property var card               // of a DeliveriesController
    required property DeliveriesController board
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 24
    radius: 8
    color: card.waits ? Colors.warningSoft : Colors.raised
    border.width: card.focused ? 2 : card.waits ? 0 : 1
    border.color: card.focused ? Colors.brand : Colors.line
    Column {
        id: all
        x: 14
        y: 12
        width: parent.width - 2 * x
        spacing: 2
        Item {
            width: parent.width
            height: name.height
            Label { id: name; width: parent.width - pay.width - Space.small; wrapMode: Text.Wrap; text: Fit.parts(order.card.title); font: Type.strong }
            Tag { id: pay; anchors.right: parent.right; y: 2; text: order.card.pay }
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: order.card.state
            font: Type.smallStrong
            color: order.card.alarms ? Colors.danger : order.card.waits ? Colors.warning : order.card.bills !== "" ? Colors.brand : Colors.inkSoft
        }
        Tag { visible: text !== ""; text: order.card.paid; tone: Tint.Warning }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: order.card.givesBack; font: Type.smallStrong; color: Colors.danger }
        Label { width: parent.width; visible: text !== ""; topPadding: 4; wrapMode: Text.Wrap; text: order.card.items.replace(/× /g, "×\u00a0"); font: Type.smallText }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: order.card.note; font { family: Type.family; pixelSize: Type.smallText.pixelSize; italic: true } }
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 3; text: order.card.contact; font: Type.caption; color: Colors.inkSoft }
        Item { width: 1; height: 8 }
        Row {
            id: ways
            readonly property real rest: width - Size.target - spacing
            width: parent.width
            spacing: Space.small
            ActionTile { width: Size.target; height: Size.smaller; horizontalPadding: 0; icon.name: Icons.phone; Accessible.name: "Call"; onClicked: order.board.call(order.card.id) }
            ActionTile {
                width: (ways.rest - ways.spacing) * 0.4
                visible: order.card.waits
                enabled: !order.card.busy
                text: "Reject"
                onClicked: order.board.reject(order.card.id)
            }
            ActionTile {
                width: (ways.rest - ways.spacing) * 0.6
                visible: order.card.waits
                enabled: !order.card.busy
                chosen: true
                icon.name: Icons.check
                text: "Accept"
                onClicked: order.board.accept(order.card.id)
            }
            ActionTile {
                width: ways.rest
                visible: text !== ""
                enabled: !order.card.busy
                chosen: true
                text: order.card.bills
                onClicked: order.board.bill(order.card.id)
            }
            ActionTile { width: ways.rest; visible: order.card.over; text: "Dismiss"; onClicked: order.board.dismiss(order.card.id) }
        }
    }
}
