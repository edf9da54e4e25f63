import QtQuick
import Tillora.Kit
import Tillora.Windows

// One way to pay.
ChoiceButton {
    id: method
    required property string hint
    implicitHeight: 52
    background: Rectangle {
        radius: 6
        color: method.chosen ? WinPalette.successFill : WinPalette.card
        border.width: method.chosen ? 2 : 1
        border.color: method.chosen ? WinPalette.accent : WinPalette.strokeStrong
        HoverFill {
            anchors.fill: parent
            radius: 6
            hovered: method.hovered && !method.chosen
            selected: method.down
        }
    }
    Item {
        anchors { fill: parent; leftMargin: Space.medium; rightMargin: Space.medium }
        Icon {
            id: icon
            anchors.verticalCenter: parent.verticalCenter
            size: 18
            name: method.icon.name
            color: method.chosen ? WinPalette.accentText : WinPalette.textSecondary
        }
        Column {
            anchors { left: icon.right; leftMargin: Space.medium; right: mark.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            Label {
                width: parent.width
                text: method.text
                font: Type.strong
                Accessible.ignored: true
            }
            Caption {
                width: parent.width
                visible: text !== ""
                text: method.hint
            }
        }
        Icon {
            id: mark
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            name: method.chosen ? Icons.check : ""
            color: WinPalette.accentText
        }
    }
    FocusRing { shown: method.visualFocus; around: 6; inside: true }
}
