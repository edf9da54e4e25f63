import QtQuick
import Tillora.Kit
import Tillora.Windows

// Something to know about the page, with what can be done about it.
Rectangle {
    id: bar
    property int tone: Tint.Info
    property string title
    property string message
    property string action
    property bool closable: false
    signal acted()
    signal closed()
    implicitWidth: 320
    implicitHeight: Math.max(texts.height + 28, 48)
    radius: 6
    color: tone === Tint.Neutral ? WinPalette.subtle : WinPalette.toneFill[tone]
    border.width: tone === Tint.Neutral ? 1 : 0
    border.color: WinPalette.stroke
    Accessible.role: Accessible.AlertMessage
    Accessible.name: `${title} ${message}`.trim()
    Icon {
        x: Space.medium
        y: 14
        size: 20
        filled: true
        name: [Icons.info, Icons.success, Icons.warning, Icons.error, Icons.info][bar.tone]
        color: WinPalette.toneInk[bar.tone]
    }
    Column {
        id: texts
        anchors { left: parent.left; leftMargin: 44; right: actions.left; rightMargin: Space.medium }
        y: 14
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: bar.title
            font: Type.strong
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: bar.message
        }
    }
    Row {
        id: actions
        anchors { right: parent.right; rightMargin: Space.small }
        y: Math.min((bar.height - height) / 2, 18)       // in the middle of one or two lines
        spacing: Space.small
        Button {
            visible: text !== ""
            text: bar.action
            onClicked: bar.acted()
        }
        IconButton {
            visible: bar.closable
            icon.name: Icons.close
            icon.width: 12
            text: "Close"
            onClicked: bar.closed()
        }
    }
}
