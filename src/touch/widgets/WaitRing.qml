import QtQuick
import Tillora.Kit
import Tillora.Touch

// The seconds until something can be pressed.
WaitArc {
    id: ring
    required property int seconds
    required property int of
    width: 28
    height: 28
    part: seconds / of
    color: Colors.brand
    track: Colors.line
    Behavior on part { NumberAnimation { duration: Motion.reduced ? 0 : 900 } }
    Label {
        anchors.centerIn: parent
        text: ring.seconds
        font: Type.tag
        Accessible.ignored: true
    }
}
