import QtQuick
import Tillora.Kit
import Tillora.Touch

// Lines that sway slowly behind what greets somebody, for a minute: a device may stand at this screen for days.
WavesPicture {
    anchors.fill: parent
    NumberAnimation on phase { paused: Motion.reduced; loops: 3; from: 0; to: 1; duration: 20000 }
}
