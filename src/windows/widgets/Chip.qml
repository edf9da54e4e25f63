import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A choice or filter that is on or off. The page says which and listens to clicked.
T.AbstractButton {
    id: chip
    property bool chosen: false
    implicitWidth: Math.ceil(implicitContentWidth) + leftPadding + rightPadding
    implicitHeight: Space.control
    horizontalPadding: Space.medium
    font: Type.body
    opacity: enabled ? 1 : 0.4
    checkable: true
    checked: chosen
    onToggled: checked = Qt.binding(() => chosen)      // what the page says, until it says otherwise
    contentItem: ButtonContent {
        icon: chip.icon.name
        label: chip.text
        font: chip.font
        color: chip.chosen ? WinPalette.successInk : WinPalette.text
    }
    background: Rectangle {
        radius: 4
        color: chip.chosen ? WinPalette.successFill : WinPalette.card
        border.color: chip.chosen ? WinPalette.accent : WinPalette.strokeStrong
        HoverFill {
            anchors.fill: parent
            hovered: chip.hovered
            selected: chip.down
        }
    }
    FocusRing { shown: chip.visualFocus }
}
