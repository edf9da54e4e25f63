import QtQuick
import Tillora.Kit
import Tillora.Windows

// The name of a group of places, or a line where the pane is narrow.
Item {
    id: head
    property string group
    readonly property bool named: group !== "" && group !== "footer"
    readonly property bool compact: width < 100
    width: ListView.view?.width ?? 0
    height: !named ? 0 : compact ? 9 : 36
    Label {
        x: Space.medium
        anchors.verticalCenter: parent.verticalCenter
        visible: head.named && !head.compact
        text: head.group
        font: Type.captionStrong
        color: WinPalette.textSecondary
    }
    Divider {
        y: 4
        x: 8
        width: parent.width - 16
        visible: head.named && head.compact
    }
}
