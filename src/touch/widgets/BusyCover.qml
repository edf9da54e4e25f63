import QtQuick
import Tillora.Kit
import Tillora.Touch

// Over a picture that is still on its way.
Rectangle {
    id: cover
    required property bool shown
    anchors.fill: parent
    visible: shown
    radius: Size.radius
    color: "#a6ffffff"
    Icon {
        anchors.centerIn: parent
        name: Icons.ring
        size: 24
        color: Colors.brand
        RotationAnimation on rotation { running: cover.shown && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 360; duration: 1100 }
    }
}
