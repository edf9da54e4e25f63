import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The place of what is still to be added.
T.AbstractButton {
    id: tile
    required property string caption
    readonly property WinTileGrid grid: parent as WinTileGrid
    implicitWidth: grid?.share ?? 120
    implicitHeight: grid?.tileHeight ?? 96
    Keys.onReturnPressed: event => grid.press(tile, event)
    Keys.onEnterPressed: event => grid.press(tile, event)
    background: Rectangle {
        radius: 8
        color: "transparent"
        border.color: WinPalette.stroke
        HoverFill { anchors.fill: parent; radius: 8; hovered: tile.hovered; selected: tile.down }
    }
    Column {
        anchors.centerIn: parent
        spacing: Space.tiny
        Icon { anchors.horizontalCenter: parent.horizontalCenter; name: Icons.add; size: 20; color: WinPalette.accentText }
        Label { text: tile.caption; color: WinPalette.textSecondary; Accessible.ignored: true }
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
