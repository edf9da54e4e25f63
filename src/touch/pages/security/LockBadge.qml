import QtQuick
import Tillora.Kit
import Tillora.Touch

Rectangle {
    id: badge
    property int size: 48
    implicitWidth: size
    implicitHeight: size
    radius: 6
    color: Colors.focus
    Icon {
        anchors.centerIn: parent
        name: Icons.lock
        size: Math.round(0.46 * badge.size)
        color: "white"
    }
}
