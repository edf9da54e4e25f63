pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// One delivery in a rider's hand, read at arm's length in the sun: nothing on it is grey. What is done with the next stop stands at the
// foot of the page, under the thumb; the others have their buttons here.
Rectangle {
    id: card
    required property var delivery           // see rider_card.h
    property bool full: false                // on its own page
    property bool next: false                // the next stop
    property bool calm: false                // the page has a main action of its own
    property bool busy: false                // something is done already
    readonly property var items: delivery.items ?? []
    readonly property int shown: full ? items.length : Math.min(items.length, 4)
    readonly property bool acts: !full && !next && delivery.acts
    signal opened()
    signal acted()
    signal refused()                         // it could not be delivered
    signal reached(string way)
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + (full ? 0 : delivery.onTheWay ? 18 : 28)
    radius: full ? 0 : 10
    color: full ? "transparent" : Colors.raised
    border.width: full ? 0 : next ? 2 : 1
    border.color: next ? Colors.focus : Colors.line
    Pressable {
        anchors.fill: parent
        enabled: !card.full && !card.busy
        text: `Delivery ${card.delivery.label}`
        onClicked: card.opened()
    }
    Column {
        id: all
        x: card.full ? 0 : 14
        y: card.full ? 0 : 14
        width: parent.width - 2 * x
        spacing: Space.medium
        Column {
            width: parent.width
            spacing: 2
            Item {
                width: parent.width
                height: label.height
                Label { id: label; text: card.delivery.label; font: Type.page }
                Label {
                    anchors { left: label.right; leftMargin: Space.small; right: state.left; rightMargin: Space.small; baseline: label.baseline }
                    text: card.delivery.billNo
                    font: Type.caption
                    color: Colors.muted
                }
                Tag { id: state; anchors { right: parent.right; verticalCenter: parent.verticalCenter } font: Type.smallStrong; margin: 4; text: card.delivery.state; tone: card.delivery.tone }
            }
            Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: card.delivery.name; font: Type.title }
            Label {
                width: parent.width
                visible: text !== ""
                wrapMode: Text.Wrap
                maximumLineCount: card.full ? 6 : 2
                text: card.delivery.address
                font: Type.choice
            }
            Label {
                width: parent.width
                visible: text !== ""
                topPadding: 2
                wrapMode: Text.Wrap
                text: card.delivery.way
                font: Type.strong
                color: card.delivery.hasPin ? Colors.ink : Colors.warning
            }
        }
        Divider { color: Colors.line }
        Column {
            width: parent.width
            Repeater {
                model: card.shown
                Label { required property int index; width: parent?.width ?? 0; wrapMode: card.full ? Text.Wrap : Text.NoWrap; text: card.items[index] ?? "" }
            }
            Label { visible: card.shown < card.items.length; text: `+ ${card.items.length - card.shown} more`; color: Colors.inkSoft }
        }
        Item {
            width: parent.width
            height: Math.max(money.height, note.height)
            Label {
                id: money
                text: card.delivery.money
                font: Type.title
                color: card.delivery.due ? Colors.brand : Colors.inkSoft
            }
            Label {
                id: note
                anchors { left: money.right; leftMargin: Space.medium; right: parent.right; verticalCenter: parent.verticalCenter }
                visible: card.delivery.note !== ""
                wrapMode: card.full ? Text.Wrap : Text.NoWrap
                text: `“${card.delivery.note}”`
                font { family: Type.family; pixelSize: Type.text.pixelSize; italic: true }
            }
        }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.delivery.said; font: Type.strong; color: Colors.warning }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.delivery.reason; font: Type.strong; color: Colors.danger }
        ReachRow {
            visible: card.delivery.moving
            hasPlace: card.delivery.hasPlace
            hasPhone: card.delivery.hasPhone
            leads: card.next || card.full
            onWanted: way => card.reached(way)
        }
        Button {
            width: parent.width
            height: 52
            visible: card.acts
            enabled: !card.busy
            main: card.delivery.ready && !card.calm
            font: Type.strong
            text: card.delivery.action
            Accessible.name: `${card.delivery.label}, ${text}`
            onClicked: card.acted()
        }
        RefuseButton { visible: !card.full && card.delivery.onTheWay; enabled: !card.busy; onClicked: card.refused() }
    }
}
