import QtQuick
import Tillora.Kit
import Tillora.Windows

// What stands where something could not be loaded.
Item {
    id: block
    required property string message
    property string again: "Try again"
    signal retry()
    implicitWidth: 280
    implicitHeight: reason.height + way.height + 6 + 2 * Space.medium
    Label {
        id: reason
        y: (parent.height - parent.implicitHeight) / 2 + Space.medium
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: block.message
        color: WinPalette.textSecondary
    }
    LinkButton {
        id: way
        anchors { top: reason.bottom; topMargin: 6; horizontalCenter: parent.horizontalCenter }
        text: block.again
        onClicked: block.retry()
    }
}
