import QtQuick
import Tillora.Windows

// Behind an entry of a list: tinted under the mouse, and marked when chosen.
HoverFill {
    id: fill
    property bool chosen: false
    selected: chosen
    Rectangle {
        anchors { left: parent.left; verticalCenter: parent.verticalCenter }
        width: 3
        height: 16
        radius: 2
        visible: fill.chosen
        color: WinPalette.accent
    }
}
