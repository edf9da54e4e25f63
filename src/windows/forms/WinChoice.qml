import QtQuick
import Tillora.Kit
import Tillora.Windows

// One of several choices that need a line of help each. The page says which is chosen and listens to clicked.
ChoiceButton {
    id: choice
    property string help
    implicitHeight: texts.height + 2 * 10
    background: Rectangle {
        radius: 6
        color: choice.chosen ? WinPalette.successFill : WinPalette.card
        border.width: choice.chosen ? 1.5 : 1
        border.color: choice.chosen ? WinPalette.accent : WinPalette.strokeStrong
        HoverFill {
            anchors.fill: parent
            radius: 6
            hovered: choice.hovered && !choice.chosen
            selected: choice.down
        }
    }
    Column {
        id: texts
        anchors { left: parent.left; leftMargin: Space.medium; right: mark.left; rightMargin: Space.small; top: parent.top; topMargin: 10 }      // in line with those beside it
        Label {
            width: parent.width
            text: choice.text
            font: Type.strong
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: choice.help
        }
    }
    Icon {
        id: mark
        anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        name: choice.chosen ? Icons.check : ""
        color: WinPalette.accentText
    }
    FocusRing { shown: choice.visualFocus; around: 6; inside: true }
}
