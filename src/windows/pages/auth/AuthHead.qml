import QtQuick
import Tillora.Kit
import Tillora.Windows

// What a card of signing in begins with: the way back, help, and what to do.
Column {
    id: head
    property alias title: title.text
    property alias hint: back.hint
    property string line
    signal backWanted()
    signal helpWanted()
    width: parent?.width ?? 0
    spacing: Space.tiny
    Item {
        width: parent.width
        height: back.height + Space.medium
        WinBackLink {
            id: back
            onClicked: head.backWanted()
        }
        IconButton {
            anchors.right: parent.right
            icon.name: Icons.help
            text: "Help and support"
            onClicked: head.helpWanted()
        }
    }
    Label {
        id: title
        width: parent.width
        wrapMode: Text.Wrap
        font: Type.figure
        Accessible.role: Accessible.Heading
    }
    Label {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: head.line
        color: WinPalette.textSecondary
    }
}
