import QtQuick
import Tillora.Kit
import Tillora.Windows

// The tint over what can be clicked.
Rectangle {
    property bool hovered: false
    property bool selected: false     // or pressed
    radius: 4
    color: selected ? WinPalette.selected : hovered ? WinPalette.hover : "transparent"
    Behavior on color { ColorAnimation { duration: Motion.quick } }
}
