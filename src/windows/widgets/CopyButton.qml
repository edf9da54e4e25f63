import QtQuick
import Tillora.Kit
import Tillora.Windows

// Lies over a row whose value a click copies.
PushButton {
    id: button
    required property string label
    required property string value
    text: `Copy ${label}`
    onClicked: Clipboard.copy(button, label, value)
    background: HoverFill {
        hovered: button.hovered
        selected: button.down
    }
    Icon {
        anchors { right: parent.right; rightMargin: Space.tiny; verticalCenter: parent.verticalCenter }
        name: Icons.copy
        color: WinPalette.textSecondary
    }
    FocusRing { shown: button.visualFocus; inside: true }
}
