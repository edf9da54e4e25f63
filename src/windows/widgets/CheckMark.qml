import QtQuick
import Tillora.Kit
import Tillora.Windows

// The square of a CheckBox or CheckRow.
Rectangle {
    property bool checked: false
    property bool hovered: false
    property bool down: false
    implicitWidth: 20
    implicitHeight: 20
    radius: 4
    color: checked ? WinPalette.accent : WinPalette.card
    border.width: checked ? 0 : 1
    border.color: WinPalette.textTertiary
    HoverFill {
        anchors.fill: parent
        hovered: parent.hovered
        selected: parent.down
    }
    Icon {
        anchors.centerIn: parent
        visible: parent.checked
        size: 12
        filled: true
        name: Icons.check
        color: WinPalette.onAccent
    }
}
