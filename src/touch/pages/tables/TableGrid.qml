pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// The tables of one part of the restaurant, four to twelve in a row; with large text three.
Flow {
    id: grid
    required property var tables             // a model of tables
    readonly property int columns: Fit.columns(12, width, 104 * Math.max(1, Type.scale), 6, Type.scale > 1.1 ? 3 : 4)
    readonly property real each: Math.floor((width - (columns - 1) * 6) / columns * 100) / 100
    signal picked(string tableId)
    signal optionsWanted(string tableId)
    width: parent?.width ?? 0
    spacing: 6
    Repeater {
        model: grid.tables
        TableTile {
            width: grid.each
            height: Math.max(110, width, least)
            onClicked: grid.picked(table.tableId)
            onPressAndHold: grid.optionsWanted(table.tableId)
        }
    }
}
