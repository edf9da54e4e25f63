import QtQuick
import Tillora.Kit
import Tillora.Touch

// Shows whether something of several is chosen; what stands around it is pressed.
Rectangle {
    id: mark
    required property bool ticked
    implicitWidth: 22
    implicitHeight: 22
    radius: 4
    color: ticked ? Colors.focus : "transparent"
    border.width: 2
    border.color: ticked ? Colors.focus : Colors.edge
    Icon { anchors.centerIn: parent; visible: mark.ticked; name: Icons.check; size: 16; color: "white" }
}
