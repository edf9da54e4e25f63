pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The tables of one part of the restaurant.
Column {
    id: section
    required property string name
    required property string note
    required property var tables             // a model of tables
    property string chosen                   // the table that shows beside them
    signal opened(string tableId)
    width: parent?.width ?? 0
    spacing: Space.small
    WinGroupLabel {
        title: section.name
        note: section.note
    }
    WinTileGrid {
        id: tiles
        tileWidth: 132
        tileHeight: 124
        Keys.forwardTo: [stop]
        OneStop { id: stop; of: tiles }
        Repeater {
            model: section.tables
            FloorTile {
                chosen: section.chosen !== "" && table.mainTable === section.chosen
                onClicked: section.opened(table.tableId)
            }
        }
    }
}
