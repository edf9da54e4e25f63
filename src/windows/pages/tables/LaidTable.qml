import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A table where the floor is laid out.
T.AbstractButton {
    id: tile
    required property string tableId
    required property string name
    required property int seats
    required property bool busy              // it has a running order
    readonly property WinTileGrid grid: parent as WinTileGrid
    implicitWidth: grid?.share ?? 120
    implicitHeight: grid?.tileHeight ?? 96
    text: `Edit table ${name}`
    Keys.onReturnPressed: event => grid.press(tile, event)
    Keys.onEnterPressed: event => grid.press(tile, event)
    background: Rectangle {
        radius: 8
        color: WinPalette.card
        border.color: tile.hovered ? WinPalette.strokeStrong : WinPalette.stroke
        HoverFill { anchors.fill: parent; radius: 8; hovered: tile.hovered; selected: tile.down }
    }
    Label {
        x: 12
        y: 10
        width: parent.width - 24
        text: tile.name
        font: Type.title
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 14
        elide: Text.ElideMiddle
        Accessible.ignored: true
    }
    WinIconLabel {
        anchors { left: parent.left; bottom: parent.bottom; margins: 12 }
        visible: tile.seats > 0
        icon: Icons.customers
        iconSize: 14
        label: tile.seats
        color: WinPalette.textSecondary
    }
    TileMark {
        anchors { right: parent.right; bottom: parent.bottom; margins: 12 }
        visible: tile.busy
        icon: Icons.orders
        hint: "Has a running order"
        ink: WinPalette.accentText
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
