import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The page says which one is chosen and listens to clicked.
T.RadioButton {
    id: option
    property bool chosen: false
    implicitWidth: Math.ceil(implicitContentWidth) + leftPadding
    implicitHeight: Space.control
    leftPadding: text === "" ? 20 : 28
    font: Type.body
    opacity: enabled ? 1 : 0.4
    autoExclusive: false
    checked: chosen
    onToggled: checked = Qt.binding(() => chosen)      // what the page says, until it says otherwise
    contentItem: Label {
        text: option.text
        font: option.font
    }
    indicator: Rectangle {
        y: (option.height - height) / 2
        width: 20
        height: 20
        radius: 10
        color: option.chosen ? WinPalette.accent : WinPalette.card
        border.width: option.chosen ? 0 : 1
        border.color: WinPalette.textTertiary
        HoverFill {
            anchors.fill: parent
            radius: 10
            hovered: option.hovered
            selected: option.down
        }
        Rectangle {
            anchors.centerIn: parent
            visible: option.chosen
            width: option.hovered ? 10 : 8
            height: width
            radius: 5
            color: WinPalette.onAccent
        }
        FocusRing { shown: option.visualFocus; around: 10 }
    }
}
