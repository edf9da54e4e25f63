import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// One of the window's own buttons in the title bar. Keys reach what they do through the desktop, not by Tab.
T.Button {
    id: button
    property bool closes: false
    implicitWidth: 46
    implicitHeight: 48
    focusPolicy: Qt.NoFocus
    contentItem: Item {
        Icon {
            anchors.centerIn: parent
            name: button.icon.name
            size: 12
            color: button.closes && button.hovered ? "white" : WinPalette.text
        }
    }
    background: HoverFill {
        radius: 0
        hovered: button.hovered
        selected: button.down
        Rectangle {
            anchors.fill: parent
            visible: button.closes && button.hovered
            color: "#c42b1c"
        }
    }
}
