import QtQuick
import Tillora.Kit
import Tillora.Touch

// Lines that sway slowly behind what greets somebody.
WavesPicture {
    anchors.fill: parent
    NumberAnimation on phase { paused: !Motion.decorates; loops: Animation.Infinite; from: 0; to: 1; duration: 20000 }
}
