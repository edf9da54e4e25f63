pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One delivery on the board: whose it is, how it stands, where it goes. What is to be done about it stands beside its money.
Pressable {
    id: ticket
    required property var card               // of a DeliveriesController
    required property DeliveriesController board
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 24
    text: card.title
    Accessible.description: card.status
    onClicked: board.act(card.id, "bill")
    background: Rectangle {
        radius: 8
        color: ticket.down ? Colors.fill : Colors.raised
        border.width: ticket.card.focused ? 2 : 1
        border.color: ticket.card.focused ? Colors.brand : Colors.line
    }
    Column {
        id: all
        x: 14
        y: 12
        width: parent.width - 2 * x
        Item {
            width: parent.width
            height: Math.max(name.height, 24)
            Label { id: name; width: parent.width - 36; wrapMode: Text.Wrap; maximumLineCount: 2; text: Fit.parts(ticket.card.title); font: Type.strong; Accessible.ignored: true }
            IconButton {
                anchors { right: parent.right; rightMargin: -12; verticalCenter: parent.verticalCenter }
                icon.name: Icons.more
                ink: Colors.muted
                text: "More"
                Accessible.description: ticket.card.title
                onClicked: more.open()
                Menu { id: more; options: ticket.card.menu; onPicked: action => ticket.board.act(ticket.card.id, action) }
            }
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: Fit.parts(ticket.card.status)
            font: ticket.card.urgent ? Type.smallStrong : Type.small
            color: ticket.card.urgent ? Colors.danger : Colors.inkSoft
            Accessible.ignored: true
        }
        Row {
            visible: ticket.card.tags.length > 0
            topPadding: 6
            spacing: 6
            Repeater {
                model: ticket.card.tags
                Tag { required property string modelData; text: modelData; tone: modelData === "Website" ? Tint.Success : Tint.Warning }
            }
        }
        Caption { width: parent.width; visible: text !== ""; topPadding: 6; wrapMode: Text.Wrap; maximumLineCount: 3; text: ticket.card.place; Accessible.ignored: true }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            maximumLineCount: 3
            text: ticket.card.items.replace(/× /g, "×\u00a0")
            font: Type.smallText
            color: Colors.inkSoft
            Accessible.ignored: true
        }
        Item {
            readonly property bool beside: ways.width + 100 <= width         // the buttons stand beside the money
            width: parent.width
            height: 10 + (ways.width === 0 ? money.height : beside ? Math.max(money.height, ways.height) : money.height + 8 + ways.height)
            Label {
                id: money
                y: 10
                width: parent.width - (parent.beside && ways.width > 0 ? ways.width + Space.small : 0)
                height: parent.beside && ways.width > 0 ? Math.max(implicitHeight, ways.height) : implicitHeight
                wrapMode: Text.Wrap
                text: Fit.parts(ticket.card.money)
                font: Type.link
                Accessible.ignored: true
            }
            Row {
                id: ways
                anchors { right: parent.right; bottom: parent.bottom }
                spacing: Space.small
                layoutDirection: Qt.RightToLeft
                ActionTile {
                    id: give
                    height: Size.target
                    visible: text !== ""
                    enabled: !ticket.card.busy
                    chosen: ticket.card.isFirst
                    text: ticket.card.assigns
                    Accessible.name: `${text} ${ticket.card.title}`
                    onClicked: ticket.board.assign(ticket.card.id)
                }
                ActionTile {
                    id: deliver
                    height: Size.target
                    visible: ticket.card.failed
                    enabled: !ticket.card.busy
                    text: "Mark delivered"
                    onClicked: ticket.board.markDelivered(ticket.card.id)
                }
                ActionTile {
                    id: ask
                    height: Size.target
                    visible: ticket.card.asksMoney
                    enabled: !ticket.card.busy
                    text: "UPI request"
                    onClicked: ticket.board.requestPayment(ticket.card.id)
                }
                ActionTile {
                    id: call
                    width: Size.target
                    height: Size.target
                    horizontalPadding: 0
                    visible: ticket.card.calls
                    icon.name: Icons.phone
                    Accessible.name: "Call"
                    onClicked: ticket.board.call(ticket.card.id)
                }
            }
        }
        Item { width: 1; height: Space.small; visible: own.visible }
        ActionTile {
            id: own
            width: parent.width
            height: Size.target
            visible: ticket.card.isMine
            chosen: true
            icon.name: Icons.delivery
            text: "Deliver it yourself"
            onClicked: ticket.board.act(ticket.card.id, "deliver")
        }
    }
    FocusRing { shown: ticket.visualFocus; around: 8 }
}
