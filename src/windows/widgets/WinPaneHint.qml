import QtQuick
import Tillora.Kit
import Tillora.Windows

// What stands in a side pane while nothing is chosen.
Item {
    id: hint
    required property string icon
    property string title
    required property string text
    Column {
        anchors.centerIn: parent
        width: Math.min(300, parent.width - 2 * Space.page)
        spacing: Space.small
        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            size: 32
            name: hint.icon
            color: WinPalette.textTertiary
        }
        Label {
            width: parent.width
            visible: text !== ""
            horizontalAlignment: Text.AlignHCenter
            text: hint.title
            font: Type.strong
        }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: hint.text
            color: WinPalette.textSecondary
        }
    }
}
