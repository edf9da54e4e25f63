import QtQuick
import Tillora.Kit
import Tillora.Touch

// A delivery app by its letter and colour.
Rectangle {
    id: mark
    required property string name
    property string brand                    // its colour, where we know it
    property bool hidden: false
    width: 40
    height: 40
    radius: Size.radius
    color: hidden ? Colors.fill : brand !== "" ? brand : Colors.brandSoft
    Label {
        anchors.centerIn: parent
        visible: mark.name !== ""
        text: mark.name.trim().charAt(0).toUpperCase()
        font: Type.title
        color: mark.hidden ? Colors.muted : mark.brand !== "" ? "white" : Colors.brandInk
        Accessible.ignored: true
    }
    Icon { anchors.centerIn: parent; visible: mark.name === ""; name: Icons.receipt; color: Colors.muted }
}
