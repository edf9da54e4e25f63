pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// One ticket of a running order; or dishes that wait for later, which stand out.
Rectangle {
    id: card
    required property var kot                // see BatchRow
    property bool acts: false                // there is something to press below the dishes
    signal lineTapped(string lineId)
    default property alias actions: buttons.data
    property alias leading: ahead.data        // stands still when one of the others comes or goes
    readonly property bool saved: kot.waits ?? false
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 2
    radius: 8
    color: saved ? Colors.infoSoft : Colors.raised
    border.color: saved ? Qt.alpha(Colors.info, 0.35) : Colors.line
    Column {
        id: all
        x: 1
        y: 1
        width: parent.width - 2
        Item {
            width: parent.width
            height: Math.max(56, words.height + 20)
            Rectangle {
                id: picture
                x: Space.medium
                anchors.verticalCenter: parent.verticalCenter
                width: 32
                height: 32
                radius: Size.radius
                color: card.saved ? Qt.alpha(Colors.info, 0.14) : Colors.fill
                Icon {
                    anchors.centerIn: parent
                    name: card.kot.icon
                    size: 16
                    color: card.saved ? Colors.info : Colors.inkSoft
                }
            }
            Column {
                id: words
                anchors { left: picture.right; leftMargin: 10; right: amount.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
                Row {
                    spacing: 6
                    Label {
                        width: Math.min(implicitWidth, words.width - (warning.visible ? warning.width + 6 : 0))
                        text: card.kot.title
                        font: Type.strong
                        color: card.saved ? Colors.info : Colors.ink
                    }
                    Row {
                        id: warning
                        anchors.verticalCenter: parent.verticalCenter
                        visible: card.kot.notPrinted ?? false
                        spacing: 3
                        Icon { anchors.verticalCenter: parent.verticalCenter; name: Icons.printer; size: 14; color: Colors.warning }
                        Caption { text: "Not printed"; color: Colors.warning }
                    }
                }
                Caption {
                    width: parent.width
                    text: card.kot.detail
                }
            }
            Label {
                id: amount
                anchors { right: parent.right; rightMargin: Space.medium }
                y: words.y
                text: card.kot.amount
                font: Type.strong
            }
        }
        Divider { color: card.saved ? Qt.alpha(Colors.info, 0.2) : Colors.divider }
        Item { width: 1; height: 4 }
        Repeater {
            model: card.kot.lines.length
            KotLine {
                required property int index
                line: card.kot.lines[index] ?? {quantity: "", name: "", amount: ""}
                onClicked: card.lineTapped(line.lineId)
            }
        }
        Row {
            x: Space.medium
            visible: (card.kot.note ?? "") !== ""
            height: note.height + 12
            spacing: 6
            Icon { y: 3; name: Icons.note; size: 15; color: Colors.brand }
            Label {
                id: note
                width: all.width - 45
                wrapMode: Text.Wrap
                text: card.kot.note ?? ""
                font: Type.small
                color: Colors.brand
            }
        }
        Item { width: 1; height: 4 }
        Divider { visible: card.acts; color: card.saved ? Qt.alpha(Colors.info, 0.2) : Colors.divider }
        Item {
            id: foot
            width: parent.width
            height: Math.max(ahead.height, buttons.height) + 8
            visible: card.acts
            Row {
                id: ahead
                anchors { left: parent.left; leftMargin: 4; verticalCenter: parent.verticalCenter }
            }
            Row {
                id: buttons
                anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
            }
        }
    }
}
