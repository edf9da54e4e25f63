import QtQuick
import Tillora.Kit

// A part of something that has just opened: it comes up into its place, `after` a moment, so that the parts follow each other.
Column {
    id: rising
    property int after: 0                    // milliseconds
    property int duration: 150
    property real late: 0
    width: parent?.width ?? 0
    opacity: 1 - late
    transform: Translate { y: rising.late * Math.min(24, 0.15 * rising.height) }
    onVisibleChanged: if (visible && !Motion.reduced) arrival.restart()
    SequentialAnimation {
        id: arrival
        PropertyAction { target: rising; property: "late"; value: 1 }
        PauseAnimation { duration: rising.after }
        NumberAnimation { target: rising; property: "late"; to: 0; duration: rising.duration; easing.type: Easing.OutCubic }
    }
}
