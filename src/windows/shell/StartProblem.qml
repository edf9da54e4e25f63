import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Why the program can't open, when there is no till to show it in.
T.ApplicationWindow {
    id: window
    required property string reason
    width: 480
    height: texts.height + close.height + 2 * Space.page + Space.large
    visible: true
    color: WinPalette.layer
    title: "Tillora"
    Column {
        id: texts
        x: Space.page
        y: Space.page
        width: parent.width - 2 * Space.page
        spacing: Space.small
        Label {
            text: "Tillora can't open"
            font: Type.title
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: window.reason
        }
    }
    Button {
        id: close
        anchors { right: parent.right; bottom: parent.bottom; margins: Space.page }
        main: true
        focus: true
        text: "Close"
        onClicked: window.close()
        Keys.onEscapePressed: window.close()
        Keys.onReturnPressed: window.close()
    }
}
