pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// How the kitchen does, and whose dishes it shows.
Flickable {
    id: strip
    required property KitchenController board
    readonly property bool stacked: width < Fit.medium       // then the figures fill a phone's width, and the stations follow beyond it
    implicitHeight: stacked ? Type.lineHeight(Type.caption.pixelSize) + Type.lineHeight(Type.smallStrong.pixelSize) + 12 : 40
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
                stacked: strip.stacked
                width: stacked ? (strip.width - 2 * Space.large - 3 * row.spacing) / 4 : implicitWidth
                height: strip.height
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
                anchors.verticalCenter: parent?.verticalCenter
                required property var modelData
                text: modelData.text
                chosen: modelData.value === strip.board.station
                onClicked: strip.board.station = modelData.value
            }
        }
    }
}
