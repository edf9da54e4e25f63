import QtQuick
import Tillora.Kit
import Tillora.Windows

// The tile with the dish's photo.
DishTile {
    id: tile
    Rectangle {
        id: photo
        x: 2
        y: 2
        width: parent.width - 4
        height: 110
        radius: 6
        color: WinPalette.subtle
        Icon {
            anchors.centerIn: parent
            visible: picture.status !== Image.Ready
            size: 28
            name: Icons.kitchen
            color: WinPalette.textTertiary
        }
        Picture {
            id: picture
            anchors.fill: parent
            radius: 6
            url: tile.photo
        }
        Rectangle {
            x: 6
            y: 6
            width: 20
            height: 20
            radius: 4
            visible: tile.foodMark !== ""
            color: WinPalette.card
            WinFoodMark {
                anchors.centerIn: parent
                type: tile.foodMark
            }
        }
        CountBadge {
            anchors { right: parent.right; top: parent.top; margins: 6 }
            count: tile.quantity
            size: 24
        }
    }
    Label {
        anchors { left: parent.left; right: parent.right; top: photo.bottom; margins: Space.medium; topMargin: Space.small }
        height: 40
        verticalAlignment: Text.AlignTop
        text: tile.name
        font: Type.strong
        wrapMode: Text.Wrap
        maximumLineCount: 2
        Accessible.ignored: true
    }
    DishPrice {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: Space.medium; rightMargin: Space.small; bottomMargin: 10 }
        tile: tile
    }
}
