import QtQuick
import Tillora.Kit
import Tillora.Windows

// The tile that shows the most dishes at once.
DishTile {
    id: tile
    WinFoodMark {
        id: mark
        x: Space.medium
        y: Space.medium + 3
        type: tile.foodMark
    }
    Label {
        anchors { left: tile.foodMark === "" ? parent.left : mark.right; right: parent.right; leftMargin: tile.foodMark === "" ? Space.medium : Space.small; rightMargin: Space.tiny }
        y: Space.medium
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
    CountBadge {                         // over the corner, so that the name keeps its place
        anchors { right: parent.right; top: parent.top; rightMargin: -4; topMargin: -8 }
        count: tile.quantity
        size: 24
    }
}
