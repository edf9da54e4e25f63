import QtQuick
import Tillora.Kit
import Tillora.Touch

// Fine stripes and a glow, over which light passes now and then. Still where the system asks for less motion.
PinstripesPicture {
    id: pattern
    anchors.fill: parent
    phase: 1
    NumberAnimation {
        target: pattern
        property: "phase"
        running: !Motion.reduced
        loops: Animation.Infinite
        from: 0
        to: 1
        duration: 9000
        onStopped: pattern.phase = 1
    }
}
