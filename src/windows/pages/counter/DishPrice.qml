import QtQuick
import Tillora.Windows

// The foot of a dish's tile: what it costs, and what to know before it is sold.
Item {
    id: foot
    required property DishTile tile
    implicitHeight: 22
    Label {
        id: price
        anchors.verticalCenter: parent.verticalCenter
        text: foot.tile.price
        color: foot.tile.active ? WinPalette.textSecondary : WinPalette.dangerInk
        Accessible.ignored: true
    }
    WinBadge {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: Math.min(implicitWidth, parent.width - price.width)
        visible: text !== ""
        text: foot.tile.tag
        tone: foot.tile.tagTone
    }
}
