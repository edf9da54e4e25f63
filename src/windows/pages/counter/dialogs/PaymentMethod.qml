import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// One way to pay.
T.AbstractButton {
    id: method
    required property string hint
    property bool chosen: false
    implicitHeight: 52
    checkable: true
    checked: chosen
    onToggled: checked = Qt.binding(() => chosen)      // what the page says, until it says otherwise
    // Enter pays by the chosen method. For whoever has gone to another one with Tab, it chooses that first.
    Keys.onReturnPressed: event => choose(event)
    Keys.onEnterPressed: event => choose(event)

    function choose(event: KeyEvent): void {
        event.accepted = visualFocus && !chosen
        if (event.accepted && !event.isAutoRepeat)
            clicked()
    }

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
