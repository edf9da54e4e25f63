pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// In place of a score that would say nothing yet.
Rectangle {
    id: band
    required property int count
    readonly property int enough: 5
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 32
    radius: 8
    color: Colors.band
    Column {
        id: all
        x: 16
        y: 16
        width: parent.width - 2 * x
        spacing: Space.small
        Label { text: "Your score"; font: Type.small; color: "#a9c4b4" }
        Label { width: parent.width; wrapMode: Text.Wrap; text: `Shows after ${band.enough} ratings`; font: Type.section; color: "white" }
        Row {
            id: parts
            width: parent.width
            spacing: 4
            Accessible.role: Accessible.Graphic
            Accessible.name: `${band.count} of ${band.enough} ratings`
            Repeater {
                model: band.enough
                Rectangle { required property int index; width: (parts.width - 16) / 5; height: 8; radius: 4; color: index < band.count ? Colors.accent : "white"; opacity: index < band.count ? 1 : 0.2 }
            }
        }
        Label { width: parent.width; wrapMode: Text.Wrap; text: `${band.count} of ${band.enough} · ${band.enough - band.count} more and you will see your average, trend and what guests mention most.`; font: Type.small; color: "#a9c4b4" }
    }
}
