import QtQuick
import Tillora.Kit
import Tillora.Touch

// Whether something is added.
Pressable {
    id: box
    property bool ticked: false
    implicitWidth: Size.target
    implicitHeight: Size.target
    Accessible.role: Accessible.CheckBox
    Accessible.checked: ticked
    Rectangle {
        anchors.centerIn: parent
        width: 22
        height: 22
        radius: 4
        color: box.ticked ? Colors.focus : "transparent"
        border.width: 2
        border.color: box.ticked ? Colors.focus : Colors.edge
        Icon { anchors.centerIn: parent; visible: box.ticked; name: Icons.check; size: 16; color: "white" }
    }
    FocusRing { shown: box.visualFocus; inside: true }
}
