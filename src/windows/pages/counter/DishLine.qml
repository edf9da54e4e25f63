import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// A dish as one line of a list.
DishTile {
    id: tile
    gap: 4
    RowLayout {
        anchors { fill: parent; leftMargin: Space.medium; rightMargin: Space.medium }
        spacing: Space.medium
        WinFoodMark { type: tile.foodMark }
        Label {
            Layout.fillWidth: true
            text: tile.name
            font: Type.strong
            Accessible.ignored: true
        }
        WinBadge {
            visible: text !== ""
            text: tile.tag
            tone: tile.tagTone
        }
        Label {
            text: tile.price
            color: tile.active ? WinPalette.textSecondary : WinPalette.dangerInk
            Accessible.ignored: true
        }
        Item {
            Layout.preferredWidth: Math.max(24, count.implicitWidth)
            Layout.preferredHeight: 24
            CountBadge {
                id: count
                anchors.right: parent.right
                count: tile.quantity
                size: 24
            }
            Icon {
                anchors.centerIn: parent
                visible: !count.visible
                name: tile.active ? Icons.add : Icons.unavailable
                color: tile.active ? WinPalette.accentText : WinPalette.textTertiary
            }
        }
    }
}
