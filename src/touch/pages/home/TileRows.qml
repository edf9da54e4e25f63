pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Tiles in rows that are all full; where one would be left alone, the last two rows share.
Column {
    id: grid
    required property var rows               // {text, detail, icon, page}
    required property int columns
    signal opened(string page)
    width: parent?.width ?? 0
    spacing: Space.small

    function sizes(count: int): var {
        if (count <= columns)
            return count > 0 ? [count] : []
        return count === columns + 1 ? [Math.ceil(count / 2), Math.floor(count / 2)] : [columns, ...sizes(count - columns)]
    }

    Repeater {
        model: {
            let at = 0
            return grid.sizes(grid.rows.length).map(size => grid.rows.slice(at, at += size))
        }
        Row {
            id: line
            required property var modelData
            readonly property int most: Math.max(...Array.from(children).map(tile => tile.implicitHeight))
            width: grid.width
            spacing: Space.small
            Repeater {
                model: line.modelData
                MoreTile {
                    required property var modelData
                    required property int index
                    row: modelData
                    width: Math.floor((line.width - (line.modelData.length - 1) * line.spacing + index) / line.modelData.length)     // whole: a border between two pixels can vanish
                    height: line.most
                    onClicked: grid.opened(modelData.page)
                }
            }
        }
    }
}
