import QtQuick
import Tillora.Kit
import Tillora.Windows

// How a notification will look on the desktop.
Rectangle {
    id: card
    required property var notice         // {from, title, body}
    width: Math.min(420, parent?.width ?? 420)
    implicitHeight: words.height + 2 * Space.medium
    radius: 8
    color: WinPalette.subtle
    border.color: WinPalette.stroke
    WinMonogram {
        id: mark
        x: Space.medium
        y: Space.medium
        accent: true
        text: "T"
    }
    Column {
        id: words
        anchors { left: mark.right; right: parent.right; margins: Space.medium }
        y: Space.medium
        spacing: 2
        Caption {
            width: parent.width
            text: card.notice.from ?? ""
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: card.notice.title ?? ""
            font: Type.strong
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: card.notice.body ?? ""
        }
    }
}
