import QtQuick
import Tillora.Windows

// Settings that belong together, with a line between each two.
Item {
    id: group
    default property alias tiles: tiles.data
    width: parent?.width ?? 0
    implicitHeight: tiles.height + 6
    CardSurface {
        width: parent.width
        height: tiles.height + 2
        radius: 6
    }
    Column {
        id: tiles
        x: 1
        y: 1
        width: parent.width - 2
    }
    Rectangle {
        width: parent.width              // over the corners of the tiles
        height: tiles.height + 2
        radius: 6
        color: "transparent"
        border.color: WinPalette.stroke
    }
}
