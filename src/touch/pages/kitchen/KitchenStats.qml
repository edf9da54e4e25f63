pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// How the kitchen does, and whose dishes it shows.
Flickable {
    id: strip
    required property KitchenController board
    implicitHeight: 40
    contentWidth: row.width + 2 * Space.large
    boundsBehavior: Flickable.StopAtBounds
    Row {
        id: row
        x: Space.large
        spacing: 6
        Repeater {
            model: strip.board.stats
            KitchenStat {
                required property var modelData
                figure: modelData
            }
        }
        Rectangle {
            anchors.verticalCenter: parent.verticalCenter
            width: 1
            height: 24
            color: Colors.line
        }
        Repeater {
            model: strip.board.stations
            Chip {
                required property var modelData
                text: modelData.text
                chosen: modelData.value === strip.board.station
                onClicked: strip.board.station = modelData.value
            }
        }
    }
}
