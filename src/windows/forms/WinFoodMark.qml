import QtQuick
import Tillora.Windows

// The mark of vegetarian, non-vegetarian and egg dishes; without a type an empty place of the same size.
Item {
    id: mark
    required property string type        // "veg", "nonveg", "egg" or ""
    readonly property color color: type === "veg" ? WinPalette.veg : type === "egg" ? WinPalette.egg : WinPalette.nonVeg
    implicitWidth: 14
    implicitHeight: 14
    Accessible.role: Accessible.Graphic
    Accessible.name: type === "veg" ? "Veg" : type === "egg" ? "Egg" : type === "" ? "" : "Non-veg"
    Accessible.ignored: type === ""
    Rectangle {
        anchors.fill: parent
        visible: mark.type !== ""
        radius: 2
        color: "transparent"
        border.width: 1.4
        border.color: mark.color
        Rectangle {
            anchors.centerIn: parent
            width: 6
            height: 6
            radius: 3
            color: mark.color
        }
    }
}
