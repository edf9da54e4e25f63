import QtQuick
import Tillora.Kit
import Tillora.Windows

// A device that waits to be let in.
Item {
    id: request
    required property string title
    required property string text
    readonly property Timer unread: Timer { interval: 400; running: true }   // it may appear under a click that was meant for another one
    signal answered(bool isAllowed)
    width: parent?.width ?? 0
    height: bar.height + Space.medium
    Rectangle {
        id: bar
        y: Space.medium
        width: parent.width
        height: Math.max(texts.height, answers.height) + 2 * Space.medium
        radius: 6
        color: WinPalette.warningFill
        Icon { x: Space.large; anchors.verticalCenter: parent.verticalCenter; size: 20; name: Icons.device; color: WinPalette.warningInk }
        Column {
            id: texts
            anchors { left: parent.left; leftMargin: 52; right: answers.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
            Label { width: parent.width; wrapMode: Text.Wrap; text: request.title; font: Type.strong }
            Caption { width: parent.width; wrapMode: Text.Wrap; text: request.text; color: WinPalette.text }
        }
        Row {
            id: answers
            anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
            spacing: Space.small
            Button { soon: true; enabled: !request.unread.running; text: "Deny"; onClicked: request.answered(false) }
            Button { main: true; soon: true; enabled: !request.unread.running; text: "Allow"; onClicked: request.answered(true) }
        }
    }
}
