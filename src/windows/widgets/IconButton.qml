import QtQuick
import Tillora.Kit
import Tillora.Windows

// A button that is only an icon; its text is the tooltip and its name for screen readers.
PushButton {
    id: button
    property color color: WinPalette.text
    property string key              // that does the same
    implicitWidth: Space.control
    implicitHeight: Space.control
    icon.width: 16
    opacity: enabled ? 1 : 0.4
    contentItem: Item {
        Icon {
            anchors.centerIn: parent
            name: button.icon.name
            size: button.icon.width
            filled: button.checked
            color: button.color
        }
    }
    background: HoverFill {
        hovered: button.hovered
        selected: button.down || button.checked
    }
    FocusRing { shown: button.visualFocus }
    Tip {
        text: button.key === "" ? button.text : `${button.text} (${button.key})`
        wanted: button.hovered || button.visualFocus
    }
}
