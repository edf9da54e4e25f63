import QtQuick
import Tillora.Kit
import Tillora.Windows

// A button that is only an icon; its text is the tooltip and its name for screen readers.
PushButton {
    id: button
    property color color: WinPalette.text
    property string key              // that does the same
    property bool known: false       // pressed since the pointer came: a tooltip would only cover what has opened
    implicitWidth: Space.control
    implicitHeight: Space.control
    icon.width: 16
    opacity: enabled ? 1 : 0.4
    onPressed: known = true
    onHoveredChanged: if (!hovered) known = false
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
        wanted: (button.hovered && !button.known || button.visualFocus) && !button.down
    }
}
