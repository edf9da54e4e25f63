pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// The code of the whole menu, and one for each table.
Flow {
    id: grid
    required property var codes              // {tableId, name}
    readonly property int columns: Math.max(1, Math.min(12, Math.floor((width + 10) / 94)))
    readonly property int side: Math.floor((width - (columns - 1) * 10) / columns)
    signal picked(string tableId)
    width: parent?.width ?? 0
    spacing: 10
    Repeater {
        model: grid.codes
        Pressable {
            id: tile
            required property var modelData
            width: grid.side
            height: Math.max(64, name.height + 40)
            text: modelData.name
            Accessible.name: `${modelData.name} QR code`
            onClicked: grid.picked(modelData.tableId)
            background: Rectangle { radius: 8; color: tile.down || tile.hovered ? Colors.fill : Colors.raised; border.color: Colors.line }
            Icon { anchors.horizontalCenter: parent.horizontalCenter; y: 10; name: Icons.qr; size: 16; color: Colors.muted }
            Label {
                id: name
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 4; bottomMargin: 8 }
                horizontalAlignment: Text.AlignHCenter
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 12
                text: tile.modelData.name
                font: Type.strong
                Accessible.ignored: true
            }
            FocusRing { shown: tile.visualFocus; around: 8 }
        }
    }
}
