import QtQuick
import Tillora.Kit
import Tillora.Touch

// A device that waits to be let in.
Rectangle {
    id: card
    required property string title
    required property string text
    readonly property Timer unread: Timer { interval: 400; running: true }   // it may appear under a tap that was meant for another one
    signal answered(bool isAllowed)
    width: parent?.width ?? 0
    height: asks.height + 28
    radius: 8
    color: Colors.warningSoft
    Column {
        id: asks
        x: 14
        y: 14
        width: parent.width - 28
        Label { width: parent.width; wrapMode: Text.Wrap; text: card.title; font: Type.strong; color: Colors.warning }
        Label { width: parent.width; bottomPadding: Space.medium; wrapMode: Text.Wrap; text: card.text; font: Type.caption; color: Colors.inkSoft }
        Row {
            id: answers
            width: parent.width
            spacing: Space.small
            Button { width: (answers.width - 8) * 0.4; soon: true; enabled: !card.unread.running; text: "Deny"; onClicked: card.answered(false) }
            Button { width: (answers.width - 8) * 0.6; chosen: true; soon: true; enabled: !card.unread.running; text: "Allow"; onClicked: card.answered(true) }
        }
    }
}
