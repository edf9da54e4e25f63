import QtQuick
import Tillora.Kit
import Tillora.Touch

// Fine stripes and a glow, over which light passes now and then. Still where the system asks for less motion.
PinstripesPicture {
    id: pattern
    anchors.fill: parent
    clip: true
    SheenPicture {
        id: sheen
        x: -width
        width: 0.35 * pattern.width + 0.6 * pattern.height
        height: pattern.height
        color: "white"
    }
    SequentialAnimation {                    // at rest for most of the time, when no picture is drawn
        running: pattern.visible && Motion.decorates
        loops: Animation.Infinite
        onStopped: sheen.x = -sheen.width
        NumberAnimation {
            target: sheen
            property: "x"
            from: -sheen.width
            to: pattern.width
            duration: 3150
            easing { type: Easing.Bezier; bezierCurve: [0.42, 0, 0.58, 1, 1, 1] }
        }
        PauseAnimation { duration: 5850 }
    }
}
