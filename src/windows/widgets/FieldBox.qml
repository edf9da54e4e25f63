import QtQuick
import Tillora.Windows

// The box of everything that is typed into or chosen from; its lower edge tells where the focus is.
Rectangle {
    id: box
    property bool focused: false
    property bool invalid: false
    property bool hovered: false
    radius: 4
    color: WinPalette.card
    border.color: invalid ? WinPalette.danger : WinPalette.stroke
    HoverFill {
        anchors.fill: parent
        hovered: box.hovered && !box.focused
    }
    Rectangle {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 2; rightMargin: 2 }
        height: box.focused ? 2 : 1
        color: box.invalid ? WinPalette.danger : box.focused ? WinPalette.accent : WinPalette.textTertiary
    }
}
